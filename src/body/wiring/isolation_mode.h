#pragma once
#include <string>

#include "body/camera/view.h"
#include "body/selection/selection_object.h"
#include "kit/commands/command_manager.h"

// Sets the selected part aside as the isolated one, with an option and a flight to it, and later
// puts selection, options and view back. Its object must stay active until the mode has been left.
class EnterExitIsolationMode : public Component {
 public:
  FIELDS(Component, EnterIsolation, ExitIsolation, selectionOptionToSet)
  OPERATIONS(Component, EnterIsolationMode, ExitIsolationMode)
  IEventContainer EnterIsolation, ExitIsolation;
  std::string selectionOptionToSet;

  void EnterIsolationMode();  // without a selection, for the part that was isolated last
  void ExitIsolationMode() { StartRoutine(ExitAtEndOfFrame()); }
  void OnEnable() override;

 private:
  Routine ExitAtEndOfFrame();
  void Exit();
  void EndPause() { pause_.reset(); }

  std::string selectionOptionThatWasSet_, persistantSelectionOptionThatWasSet_;
  Ref<SelectionObject> selectionObject_;
  CamView camNavDataBeforeOnEnteringIsolation_;
  std::optional<UndoPause> pause_;  // as long as the mode lasts, whoever ends it
};
