#include "interface/classes.h"

void AddInterfaceClasses() {
  AddPopupClasses();
  AddListClasses();
  AddDownloadClasses();
}
