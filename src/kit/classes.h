#pragma once

void AddKitClasses();

// By family, each in a source of its own: so many classes in one take half a minute to compile.
void AddEventClasses();
void AddValueClasses();
void AddSetterClasses();
void AddCommandClasses();
void AddDisplayClasses();
void AddTweenClasses();
