/*
 * Registers the page classes with the scene system, PageDisplayer as a base class.
 */
#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/pages/page_switching.h"
#include "interface/pages/pages.h"

void AddInterfacePagesClasses() {
  BASE_CLASS(PageDisplayer);
  CLASS(PageSwitchItem);
  CLASS(PageSwitchManager);
  CLASS(Reparent_pageDisplayerOption);
}
