#pragma once
#include <string>

#include "body/wiring/selection_events.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"

// What stands in the bars of the selection.

// Shows the names of the selected part, and its meridian.
class SelectionTitle : public Component {
 public:
  FIELDS(Component, plate, code, arrow, name, characters, second, dot, meridian, onlyForPoints)
  OPERATIONS(Component, SelectMeridian)
  Ref<Image> plate;    // behind the code, in the meridian's colour; a button while it is a point's
  Ref<Graphic> arrow;  // says so
  Ref<Label> code, name, characters, second;
  Ref<Image> dot;
  Ref<Label> meridian;
  Ref<SceneObject> onlyForPoints;

  void Show();
  void SelectMeridian();  // of the selected point, on its side
  void OnCreate() override;
};

// Keeps a toggle equal to whether the selected part is shown in one of its ways: "xray". What the
// toggle does stands beside it.
class SelectionOptionState : public Component {
 public:
  FIELDS(Component, toggle, option)
  OwnRef<Toggle> toggle;
  std::string option;

  void OnCreate() override;

 private:
  void ShowSelection();
  void OnSet(const std::string& name) { toggle->SetOnSilently(name == option); }
  void OnUnset(const std::string& name) {
    if (name == option) toggle->SetOnSilently(false);
  }
};

// Switched on, it keeps the way in which the selected part is shown for the next ones. It can only
// be switched on while there is such a way.
class SelectionOptionPin : public Component {
 public:
  FIELDS(Component, toggle, setter)
  OwnRef<Toggle> toggle;
  OwnRef<SetPersistantSelectionOption> setter;
  void OnCreate() override;

 private:
  void OnToggled(bool on);
  void OnOptionSet(const std::string&) { toggle->SetInteractable(true); }
  // The part still names its option when this is told.
  void OnOptionUnset(const std::string&) { toggle->SetInteractable(toggle->IsOn()); }
  void ShowState();
};
