#pragma once

void AddInterfaceClasses();

// By family, each in a source of its own: they compile side by side.
void AddPopupClasses();
void AddListClasses();
void AddDownloadClasses();
