/*
 * Declares one entry point and the functions behind it, one for each folder.
 */
#pragma once

void AddKitClasses();

// Each folder lists its own.
void AddKitCoreClasses();
void AddKitValuesClasses();
void AddKitTweensClasses();
void AddKitDisplaysClasses();
void AddKitCommandsClasses();
void AddKitEventsClasses();
void AddKitActionsClasses();
void AddKitLifecycleClasses();
