#pragma once
#include "engine/ui/image.h"
#include "engine/ui/pointer_events.h"

// Takes the colour under the pointer from a picture.
class ColorPicker : public Component, public virtual IPressHandler, public virtual IDragHandler {
 public:
  FIELDS(Component, colorTextureImage, selectedColorImage)
  Ref<Image> colorTextureImage;
  Ref<Image> selectedColorImage;  // shows what is picked

  Event<Color> onColorSelected;  // when the pointer is let go

  void SetColor(Color color);  // shows and reports it

  void OnCreate() override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent&) override {}
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent&) override {}

 private:
  void Pick(Vec2 position) const;

  Ref<Texture> colorTexture_;
  bool isDragging_ = false;
};
