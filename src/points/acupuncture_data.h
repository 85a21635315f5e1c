/*
 * Declares a section whose base class handles the toggle, cancellation and the state objects,
 * while a subclass supplies GetAndDisplayData. Display starts Load without waiting for it, and the
 * status that comes back decides what stays visible.
 */
#pragma once
#include "collections/notes/note_editor.h"
#include "engine/ui/toggle.h"
#include "shell/information_tweening_manager.h"

class SelectionObject;

// Success marks the selection as loaded, Empty shows showOnEmptyOrNull, and Cancelled hides the
// state objects.
enum class DisplayAcupunctureDataRequestStatus { Success, Empty, Cancelled };

// Base of a section of the panel that shows data of the selected point while its toggle is on. It
// is an alternative to PageDisplayer, for sections that move between two parents.
class DisplayAcupunctureData : public Component {
 public:
  FIELDS(Component, informationModeTweeningManager, toggle, reloadEvent, setLayout, scrollRect,
         displayPage, showOnLoading, showOnSucces, showOnError, showOnEmptyOrNull,
         deactivatedParent, activatedParent, saveLoadNotes)
  Ref<InformationTweeningManager> informationModeTweeningManager;
  Ref<Toggle> toggle;
  Ref<MonoEvent> reloadEvent;
  Ref<LayoutSetter> setLayout;
  Ref<ScrollView> scrollRect;
  Ref<SceneObject> displayPage, showOnLoading, showOnSucces, showOnError, showOnEmptyOrNull;
  Ref<SceneObject> deactivatedParent, activatedParent;
  Ref<SaveLoadNotes> saveLoadNotes;

  Event<DisplayAcupunctureData*> OnDisplayData;  // when it really loads

  void Display() { Load().Forget(); }
  void Display(bool toggleState) { toggleState ? Display() : DeActivate(); }
  void OnReloadClicked() { Display(toggle->IsOn()); }
  void Activate();
  void DeActivate();
  void SetLoadingState() { ShowOnly(showOnLoading); }
  void TurnOffUIStates() { ShowOnly({}); }
  void StartSetLayoutRoutine() { StartRoutine(SetLayoutRoutine()); }

  void OnEnable() override;
  void OnDisable() override { source_.Cancel(); }

 protected:
  // Called with a selection set. The token is cancelled when a newer load starts or the component
  // is disabled; after that the returned status is ignored.
  virtual Task<DisplayAcupunctureDataRequestStatus> GetAndDisplayData(CancellationToken token) = 0;
  Ref<SelectionObject> currentSelectionObjectToDisplayFor;

 private:
  Task<> Load();
  void Reload() { Display(); }
  Routine SetLayoutRoutine();
  bool ShowsTheSelection() const;
  void ShowOnly(const Ref<SceneObject>& state) const;
  void ShowSuccess() const;

  // Empty while a load runs and after one that failed, so the next Display loads again.
  Ref<SelectionObject> isLoadedSuccesfullyFor_;
  CancellationSource source_;
  bool isActivated_ = false;
};
