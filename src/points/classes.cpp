/*
 * Passes the classes of the points headers to the registration macros in a single call. The list
 * is alphabetical after OwnEntryTable, which alone goes through BASE_CLASS.
 */
#include "points/classes.h"

#include "engine/scene/classes.h"
#include "points/extended_search.h"
#include "points/meeting_points.h"
#include "points/own_entries.h"
#include "points/point_groups.h"
#include "points/quick_search.h"
#include "points/table_pages.h"
#include "points/text_pages.h"

void AddPointsClasses() {
  BASE_CLASS(OwnEntryTable);
  CLASS(AddPointFunction);
  CLASS(AddPointIndication);
  // The macro takes the class's identifier, so this spelling has to match the declaration and
  // change together with it.
  CLASS(DispalyMeridianIntroductionData);
  CLASS(DisplayMeridianChannelData);
  CLASS(DisplayPointGroupSelectionData);
  CLASS(DisplayPointIntroductionData);
  CLASS(DisplayPointLocationData);
  CLASS(DisplayPointTechniqueData);
  CLASS(EditablePointFunctionSimpleTableDisplayer);
  CLASS(EditablePointIndicationSimpleTableDisplayer);
  CLASS(ExtendedSearchPageDisplayer_acupuncture);
  CLASS(MeetingPointManager);
  CLASS(PointCombinationManager);
  CLASS(PointFunctionsManager);
  CLASS(PointFunctionsPageDisplayer);
  CLASS(PointGroupManager);
  CLASS(PointIndicationsManager);
  CLASS(PointIndicationsPageDisplayer);
  CLASS(PointMeridianGroupManager);
  CLASS(QuickSearchPageDisplayer_acupuncture);
}
