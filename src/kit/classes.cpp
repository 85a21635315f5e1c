#include "kit/classes.h"

void AddKitClasses() {
  AddEventClasses();
  AddValueClasses();
  AddSetterClasses();
  AddCommandClasses();
  AddDisplayClasses();
  AddTweenClasses();
}
