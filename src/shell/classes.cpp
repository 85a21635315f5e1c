/*
 * Registers the classes of the shell folder in one call, with CLASS for the first group and
 * OFFERED for those that no shipped scene uses.
 */
#include "shell/classes.h"

#include "engine/scene/classes.h"
#include "shell/information_events.h"
#include "shell/loading_scene_tweening_manager.h"
#include "shell/screen_frame.h"
#include "shell/selection_bar.h"
#include "shell/shown_parts.h"
#include "shell/side_menu_tweening_manager.h"
#include "shell/small_menus.h"

void AddShellClasses() {
  CLASS(ConditionalIfInformationLevelOpen);
  CLASS(FivePhases);
  CLASS(InformationTweeningManager);
  CLASS(LoadingSceneTweeningManager);
  CLASS(MenuLayer);
  CLASS(MenuTab);
  CLASS(OnRectSizeChanging);
  CLASS(PhaseDot);
  CLASS(ScreenFrame);
  CLASS(SelectionOptionPin);
  CLASS(SelectionOptionState);
  CLASS(SelectionTitle);
  CLASS(ShownParts);
  CLASS(SideMenuFrame);
  CLASS(SideMenuTweeningManager);
  CLASS(SignOfHiddenParts);
  CLASS(TweenShare);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(InformationDisplayerManager);
  // This and the next one derive from InformationEvent, which is in neither list itself: it holds
  // their shared fields and check but subscribes to nothing.
  OFFERED(OnInformationAreaResizing);
  OFFERED(OnInformationTweeningLevelChanges);
}
