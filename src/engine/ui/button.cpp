/*
 * Passes a click to OnClick first and then to calls.
 */
#include "engine/ui/button.h"

void Button::Click() {
  if (!IsActiveAndEnabled() || !IsInteractable()) return;
  OnClick();
  calls();
}
