#pragma once
#include "engine/ui/picking.h"
#include "engine/ui/pointer_events.h"
#include "engine/ui/toggle.h"

enum class MenuPlace { Left, Above, Over, Near, Middle };
ENUMERATORS(MenuPlace, "left", "above", "over", "near", "middle");

// A small menu and the layer that it stands on. The layer covers its canvas, so that a tap beside
// the menu closes it. The other controls of the bar in which its toggle stands can be used
// meanwhile.
class MenuLayer : public Component,
                  public virtual IClickHandler,
                  public virtual ILetsTouchesThrough {
 public:
  FIELDS(Component, toggle, area, card, beside, place)
  OPERATIONS(Component, Close)
  Ref<Toggle> toggle;         // it is open while this is on
  Ref<RectTransform> area;    // the room for the menu
  Ref<SceneObject> card;      // the menu
  Ref<RectTransform> beside;  // what the menu stands left of, above and as wide as, or over
  MenuPlace place = MenuPlace::Middle;  // near: below or else above it, if there is room

  void Close();
  void OnPointerClick(const PointerEvent& event) override {
    if (event.hit == object) Close();  // and not on the menu
  }
  bool LetsThrough(Vec2 screenPosition) const override;
  void OnCreate() override;
  void OnLateFrame() override;

 private:
  void OnToggled(bool on);
};
