#pragma once

void AddBodyClasses();

// By family, each in a source of its own: they compile side by side.
void AddSelectionClasses();
void AddCategoryClasses();
void AddCameraClasses();
