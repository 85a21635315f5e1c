#pragma once
#include <vector>

#include "body/selection/selection_category.h"
#include "body/selection/selection_object.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "interface/layout/strip_centering.h"
#include "kit/core/event_kit.h"

// Ways from one part of the body to the next without touching it: a menu of categories, a strip of
// the parts beside the selected one, and a step forth or back.

// An entry, which leads to a part. Its toggle shows whether it is on; a toggle group around the
// entries keeps it to one.
class QuickNavigationItemBase : public Component,
                                public virtual IClickHandler,
                                public virtual ISubmitHandler {
 public:
  FIELDS(Component, centerOnChildItem, button, icon, label)
  Ref<CenterOnChildItem> centerOnChildItem;
  OwnRef<Toggle> button;
  Ref<SceneObject> icon;
  Ref<Label> label;

  Event<> OnClicked;

  virtual void SetToggleState(bool state) { button->SetOnSilently(state); }
  virtual bool GetCurrentToggleState() const { return button->IsOn(); }
  virtual void OnClick();
  void AutoScroll(bool hardSet);

  void OnPointerClick(const PointerEvent&) override { OnSubmit(); }
  void OnSubmit() override {
    if (button->IsInteractable()) OnClick();
  }
};

class QuickNavigationItemSelectionCategory : public QuickNavigationItemBase {
 public:
  void Setup(SelectionCategory* selectionCategory);
  void OnClick() override;
  // Selects a part of the category, if possible on the side of the present selection.
  void SetSelectionCategory();
  SelectionCategory* GetSelectionCategory() const { return selectionCategory_.Get(); }

 private:
  Ref<SelectionCategory> selectionCategory_;
};

class QuickNavigationItemSelectionObject : public QuickNavigationItemBase {
 public:
  void Setup(SelectionObject* selectionObject);
  void OnClick() override;
  void SelectSelectionObject();
  SelectionObject* GetSelectionObject() const { return selectionObject_.Get(); }

 private:
  Ref<SelectionObject> selectionObject_;
};

class QuickSelectionCategoryManager : public Component {
 public:
  FIELDS(Component, openMenuEvent, closeMenuEvent, menu, menuShadow, setToRect_top,
         setToRect_bottom, turnsOver, selectionCategories, selectionCategoryButton)
  OPERATIONS(Component, OpenMenu, CloseMenu)
  Ref<MonoEvent> openMenuEvent, closeMenuEvent;
  Ref<SceneObject> menu, menuShadow;
  IUISetterContainer setToRect_top, setToRect_bottom;
  bool turnsOver = true;  // with the last entry first while the panel is enlarged
  SelectionCategories selectionCategories;
  std::vector<Ref<QuickNavigationItemSelectionCategory>> selectionCategoryButton;  // one for each

  void Setup();
  void OpenMenu();  // and closes it the next time
  void CloseMenu() { menu->SetActive(false); }
  void ReorderButtons(bool reverse);
  void HighlightCurrentCategory();

  void OnCreate() override;
};

// The strip of the parts that belong together with the selected one.
class QuickSelectionNavigationManager : public Component {
 public:
  FIELDS(Component, setSelectionObjectButtons, centerChildItem, content)
  // More are made of the first one as they are needed.
  std::vector<Ref<QuickNavigationItemSelectionObject>> setSelectionObjectButtons;
  Ref<CenterOnChildItem> centerChildItem;
  Ref<RectTransform> content;

  void Setup();
  void OnCreate() override;
  void OnEnable() override { Highlight(true); }  // a hidden strip doesn't scroll
  void OnRectChanged() override { Highlight(true); }

 private:
  void Rebuild();
  void Highlight(bool hardSet);
  void ShowInNewLanguage();

  Ref<SelectionCategory> currentSetSelectionCategory_;
  Ref<SelectionObject> currentSetSelectionObject_;
  SelectionObjectSide currentSelectionObjectSide_ = SelectionObjectSide::none;
};

class SelectNextPreviousSelectionObject : public Component {
 public:
  FIELDS(Component, NextEvent, PreviousEvent)
  OPERATIONS(Component, SelectNext, SelectPrevious)
  Ref<MonoEvent> NextEvent, PreviousEvent;

  void SelectNext() { Select(1); }
  void SelectPrevious() { Select(-1); }
  void OnEnable() override;

 private:
  static void Select(int step);
};
