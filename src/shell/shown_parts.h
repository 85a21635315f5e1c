#pragma once
#include <string>
#include <vector>

#include "body/selection/selection_category.h"
#include "engine/ui/image.h"
#include "engine/ui/toggle.h"

// Shows and hides all points, all courses of meridians, all that belongs to one meridian, or
// everything, as one step that can be undone. Its toggle is on while any of it is shown. Showing
// everything also brings back the parts that were hidden one by one.
class ShownParts : public Component {
 public:
  FIELDS(Component, toggle, tag, meridian, dot)
  OPERATIONS(Component, Show, Hide)
  Ref<Toggle> toggle;
  std::string tag;       // "acupoint" or "meridian"; empty: both
  std::string meridian;  // "ST"; empty: all
  Ref<Image> dot;        // in the colour that the meridian has on the body, or grey

  void Show();
  void Hide();

  void OnEnable() override;

 private:
  std::vector<SelectionCategory*> Categories() const;
  void OnToggled(bool on) {
    on ? Show() : Hide();
    ShowState();
  }
  void ShowState();
};

// Shows a sign while there are parts that the user has hidden one by one.
class SignOfHiddenParts : public Component {
 public:
  FIELDS(Component, sign)
  Ref<SceneObject> sign;
  void OnLateFrame() override;
};

// Gives all meridians the colours of their phases, or their own again, as one step.
class FivePhases : public Component {
 public:
  FIELDS(Component, toggle, legend)
  OwnRef<Toggle> toggle;
  Ref<SceneObject> legend;  // shown while it is on
  void OnEnable() override;

 private:
  void OnToggled(bool on);
  void ShowState();
};

// A dot of that legend.
class PhaseDot : public Component {
 public:
  FIELDS(Component, dot, phase)
  OwnRef<Image> dot;
  std::string phase;
  void OnCreate() override;
};
