#pragma once
#include <string>

#include "engine/scene/component.h"

// Carries routines of others.
class EmptyComponent : public Component {};

// For tools that edit scene data; in the app they do nothing.
class SetSynchornisationContextOnAppQuitInEditor : public Component {};
struct ConditionalHideAttribute {
  std::string ConditionalSourceField;  // the field on which it depends whether another is shown
  bool HideInInspector = false;
};
