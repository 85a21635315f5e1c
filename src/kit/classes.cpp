/*
 * Calls the registration functions of the kit in turn, from core to lifecycle.
 */
#include "kit/classes.h"

void AddKitClasses() {
  AddKitCoreClasses();
  AddKitValuesClasses();
  AddKitTweensClasses();
  AddKitDisplaysClasses();
  AddKitCommandsClasses();
  AddKitEventsClasses();
  AddKitActionsClasses();
  AddKitLifecycleClasses();
}
