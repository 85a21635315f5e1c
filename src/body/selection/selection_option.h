#pragma once
#include "body/selection/selection_object.h"
#include "kit/values/categorized.h"

// A named way of showing a part in its surroundings: hidden, seen through, alone. It gives a new
// command each time it is set, or nothing if it lacks what it needs; taking the option away undoes
// that command.
class SelectionOption : public Component, public virtual IGetableValue<Command> {};
using ISelectionOptionContainer = Ref<SelectionOption>;

class CategorizedSelectionOptions : public CategorizedMono<ISelectionOptionContainer> {};

// Options of the part itself.
class SelfOption : public SelectionOption {
 public:
  FIELDS(SelectionOption, selectionObject)
  OwnRef<SelectionObject> selectionObject;
  Command GetValue() override;

 protected:
  virtual Command CommandFor(const SelectionObjects& parts) = 0;
  virtual const char* Complaint() const = 0;
};
class FadeSelectionObjectsCommandReference : public SelfOption {
 public:
  FIELDS(SelfOption, keepSelectable)
  bool keepSelectable = true;

 protected:
  Command CommandFor(const SelectionObjects& parts) override;
  const char* Complaint() const override {
    return "assing a selection object to use the fade command on";
  }
};
class HideSelectionObjectCommandReference : public SelfOption {
 protected:
  Command CommandFor(const SelectionObjects& parts) override;
  const char* Complaint() const override {
    return "assing a selection object to use the hidden command on";
  }
};

// Options of what is around the part. Whatever the candidates' source gives first is kept.
class SurroundingsOption : public SelectionOption {
 public:
  FIELDS(SelectionOption, getableSelectionListTopParent, includeShared_selectionObject,
         selectionObject)
  Kept<IGetableValueContainer<SelectionObjects>> getableSelectionListTopParent;
  bool includeShared_selectionObject = true;
  OwnRef<SelectionObject> selectionObject;
  SelectionObjects spared;  // are no candidates

 protected:
  SelectionObjects OwnGroup() const;
  // The visible candidates that aren't among these.
  SelectionObjects Others(const SelectionObjects& exceptions) const;
};
class FadeOtherSelectionObjectsCommandReference : public SurroundingsOption {
 public:
  FIELDS(SurroundingsOption, keepFadedSelectionObjectsSelectable)
  bool keepFadedSelectionObjectsSelectable = false;
  Command GetValue() override;
};
class HideOtherSelectionObjectsCommandReference : public SurroundingsOption {
 public:
  Command GetValue() override;
};
class RelevantIsolationSelectionObjectsCommandReference : public SurroundingsOption {
 public:
  FIELDS(SurroundingsOption, includShared_selectionObjectToShow, selectionObjectsToShow)
  bool includShared_selectionObjectToShow = false;
  SelectionObjects selectionObjectsToShow;  // grows by what belongs to them
  Command GetValue() override;

 private:
  void AddSharedToShow();
  void AddToShow(const Ref<SelectionObject>& part);
};

// Options with things that are no parts of the body.
class InstantiateSelectionOption : public SelectionOption {
 public:
  FIELDS(SelectionOption, ObjToInstantiate, parent)
  Ref<SceneObject> ObjToInstantiate, parent;
  Command GetValue() override;
};
class ShowHideSelectionOption : public SelectionOption {
 public:
  FIELDS(SelectionOption, show, hide)
  std::vector<Ref<SceneObject>> show, hide;
  Command GetValue() override;
};
class ShowHideFadeInstantiateSelectionObjectsCommand : public Component {};
