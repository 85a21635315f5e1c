#include "interface/classes.h"

void AddInterfaceClasses() {
  AddInterfaceScreenClasses();
  AddInterfaceLayoutClasses();
  AddInterfacePopupsClasses();
  AddInterfaceTextsClasses();
  AddInterfaceListsClasses();
  AddInterfaceTablesClasses();
  AddInterfacePagesClasses();
  AddInterfaceMediaClasses();
}
