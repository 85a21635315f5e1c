#pragma once

void AddBodyClasses();

// Each folder lists its own.
void AddBodyCameraClasses();
void AddBodyDetailsClasses();
void AddBodySelectionClasses();
void AddBodyModelClasses();
void AddBodyTapsClasses();
void AddBodyWiringClasses();
void AddBodyWidgetsClasses();
