#pragma once
#include <string>
#include <vector>

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"

class DropdownMenu;

// Shows the chosen one of several texts and opens a menu of all.
class AnyDropdown : public Control, public virtual IClickHandler, public virtual ISubmitHandler {
 public:
  void VisitFields(FieldVisitor& visit) override;
  OPERATIONS(Control, SetIndex, Open, Close)

  const std::vector<std::string>& Options() const { return options_; }
  // Keeps the index, or takes the last one, and tells nobody.
  void SetOptions(std::vector<std::string> options);
  int Index() const { return index_; }
  void SetIndex(int index);  // told if it changes
  void SetIndexSilently(int index);
  std::string SelectedText() const;
  void Refresh();  // shows the selected text again

  Event<int> OnValueChanged;
  bool tellsEachChoice = false;  // also that of the option which it shows already

  void Open();
  void Close();
  void Choose(int index);  // in the open menu
  bool IsSelected() const override { return static_cast<bool>(opened_); }

  void OnCreate() override { Refresh(); }
  void OnDisable() override;
  void OnPointerClick(const PointerEvent&) override { Open(); }
  void OnSubmit() override { Open(); }

 private:
  bool Change(int index);

  std::vector<std::string> options_;
  int index_ = 0;
  Ref<AnyLabel> label_;
  Ref<SceneObject> menu_;  // a template with a DropdownMenu
  Ref<DropdownMenu> opened_;
};
class Dropdown : public AnyDropdown {};
class PlainDropdown : public AnyDropdown {};

// The opened list. It covers its canvas, so that a tap beside the panel closes it.
class DropdownMenu : public Component, public virtual IClickHandler {
 public:
  FIELDS(Component, panel, rows, row)
  Ref<RectTransform> panel;
  Ref<ScrollView> rows;
  Ref<SceneObject> row;  // a template with a DropdownRow

  void Show(AnyDropdown& owner);
  void OnPointerClick(const PointerEvent&) override;
  void OnFrame() override;
  void OnRectChanged() override { PlacePanel(); }

 private:
  void PlacePanel();

  Ref<AnyDropdown> owner_;
};

class DropdownRow : public Button {
 public:
  FIELDS(Button, label)
  Ref<AnyLabel> label;
  bool isChosen = false;
  bool IsSelected() const override { return isChosen; }
};
