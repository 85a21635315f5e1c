/*
 * Calls each folder's function in turn, so that one call to AddInterfaceClasses adds the classes
 * of them all.
 */
#include "interface/classes.h"

void AddInterfaceClasses() {
  AddInterfaceScreenClasses();
  AddInterfaceLayoutClasses();
  AddInterfacePopupsClasses();
  AddInterfaceTextsClasses();
  AddInterfaceWidgetsClasses();
  AddInterfaceListsClasses();
  AddInterfaceTablesClasses();
  AddInterfacePagesClasses();
  AddInterfaceMediaClasses();
  AddInterfacePlayersClasses();
}
