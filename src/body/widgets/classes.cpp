#include "body/classes.h"

#include "body/widgets/model_viewer.h"
#include "body/widgets/point_access.h"
#include "body/widgets/point_clouds.h"
#include "body/widgets/point_rows.h"
#include "body/widgets/pointer_list_processor.h"
#include "body/widgets/quick_selection.h"
#include "body/widgets/region_menu.h"
#include "body/widgets/selected_name.h"
#include "engine/scene/classes.h"

void AddBodyWidgetsClasses() {
  CLASS(ButtonCloudBodypartCategories);
  CLASS(ButtonCloudItemBodypartCategory);
  CLASS(ButtonCloudItemSelectionCategories);
  CLASS(ButtonCloudItemSelectionName);
  CLASS(ButtonCloudSelectionCategories);
  CLASS(ButtonCloudSelectionNames);
  CLASS(DisplaySelectionObjectReferenceElement);
  CLASS(GetSelectionPointerListProcessor);
  CLASS(MeridianHeader);
  CLASS(ModelViewer);
  CLASS(OnlyThisRegion);
  CLASS(PointMeridianSelectionSwitcher);
  CLASS(QuickNavigationBodypartItem);
  CLASS(QuickNavigationItemSelectionCategory);
  CLASS(QuickNavigationItemSelectionObject);
  CLASS(QuickNavigationManager);
  CLASS(QuickSelectionCategoryManager);
  CLASS(QuickSelectionNavigationManager);
  CLASS(SelectNextPreviousSelectionObject);
  CLASS(SetQuickNavigationLocateMode);
  CLASS(ShowWholeBody);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(DisplaySearchableSelectionObjectListElement);
  OFFERED(DisplaySearchableSelectionObjectStringListElement);
  OFFERED(SetCurrSelectionObjectLocalizedName);
  OFFERED(SetSelectionObjectLocalizedNameOnText);
  OFFERED(TreeviewParentItem_SelectionCategoryID);
}
