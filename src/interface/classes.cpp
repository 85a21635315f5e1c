#include "interface/classes.h"

#include "engine/scene/classes.h"
#include "interface/bullet_lists.h"
#include "interface/gui_scale.h"
#include "interface/layout_pass.h"
#include "interface/list_displayers.h"
#include "interface/strip_centering.h"
#include "interface/table_stack.h"

void AddInterfaceClasses() {
  CLASS(CenterOnChildItem);
  CLASS(CenterOnChildItemNow);
  CLASS(CenterToggledChildItem);
  CLASS(SetCenterToggledChildTogglesUsed);
}
