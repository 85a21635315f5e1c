#pragma once
#include <string>
#include <vector>

#include "body/selection/selection_category.h"
#include "engine/ui/toggle.h"

// Shows and hides all points, all courses of meridians, all that belongs to one meridian, or
// everything, as one step that can be undone. Its toggle is on while any of it is shown.
class ShownParts : public Component {
 public:
  FIELDS(Component, toggle, tag, meridian)
  OPERATIONS(Component, Show, Hide)
  Ref<Toggle> toggle;
  std::string tag;       // "acupoint" or "meridian"; empty: both
  std::string meridian;  // "ST"; empty: all

  void Show();
  void Hide();

  void OnCreate() override;

 private:
  std::vector<SelectionCategory*> Categories() const;
  void OnToggled(bool on) {
    on ? Show() : Hide();
    ShowState();
  }
  void ShowState();
};
