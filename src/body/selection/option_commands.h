#pragma once
#include "body/selection/selection_object.h"

// What options do to parts. A command keeps its parts, and undoes on them what it did, whatever
// happened in between.

// Shows parts with the material for parts that are seen through.
class FadeSelectionObjects : public virtual IState {
 public:
  FadeSelectionObjects() = default;
  FadeSelectionObjects(SelectionObjects selectionObjects, bool keepSelectable);
  void Fade();
  void UnFade();
  std::shared_ptr<State> GetState() override;
  void SetState(const State* state) override;

 private:
  void CastShadows(ShadowCasting mode);
  SelectionObjects selectionObjects_, selectionObjectsShadowOn_;
  bool keepSelectable_ = false;  // they can still be tapped
};

// Hides parts. With one of the flags it shows or hides them without a change of their own flags,
// and leaves them as these say on the way back.
class HideSelectionObjects : public virtual IState {
 public:
  HideSelectionObjects() = default;
  explicit HideSelectionObjects(SelectionObjects selectionObjects, bool alwaysUnhide = false,
                                bool alwaysHide = false)
      : selectionObjects_(std::move(selectionObjects)),
        alwaysUnhide_(alwaysUnhide),
        alwaysHide_(alwaysHide) {}
  void Hide();
  void UnHide();
  std::shared_ptr<State> GetState() override;
  void SetState(const State* state) override;

 private:
  SelectionObjects selectionObjects_;
  bool alwaysUnhide_ = false, alwaysHide_ = false;
};

// Puts parts into their default state, which hides them.
class HideSelectionObjectsRegardless {
 public:
  HideSelectionObjectsRegardless() = default;
  explicit HideSelectionObjectsRegardless(SelectionObjects selectionObjects)
      : selectionObjects_(std::move(selectionObjects)) {}
  void Hide();
  void UnHide();

 private:
  SelectionObjects selectionObjects_;
};

// Both ways of such an operation as one command.
template <class Operation, auto Forth, auto Back>
class PartsCommand : public ICommand {
 public:
  template <class... Arguments>
  explicit PartsCommand(Arguments... arguments) : operation(std::move(arguments)...) {}
  void Do() override { (operation.*Forth)(); }
  void Undo() override { (operation.*Back)(); }

 protected:
  Operation operation;
};
template <class Operation, auto Forth, auto Back>
class StoredPartsCommand : public PartsCommand<Operation, Forth, Back>, public virtual IState {
 public:
  using PartsCommand<Operation, Forth, Back>::PartsCommand;
  std::shared_ptr<State> GetState() override { return this->operation.GetState(); }
  void SetState(const State* state) override { this->operation.SetState(state); }
};
using FadeSelectionObjectsCommand =
    StoredPartsCommand<FadeSelectionObjects, &FadeSelectionObjects::Fade,
                       &FadeSelectionObjects::UnFade>;
using HideSelectionObjectsCommand =
    StoredPartsCommand<HideSelectionObjects, &HideSelectionObjects::Hide,
                       &HideSelectionObjects::UnHide>;
using HideSelectionObjectsRegardlessCommand =
    PartsCommand<HideSelectionObjectsRegardless, &HideSelectionObjectsRegardless::Hide,
                 &HideSelectionObjectsRegardless::UnHide>;
