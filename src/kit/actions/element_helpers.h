/*
 * Conditions that answer a yes-or-no question about an interface element stand here beside
 * listeners that change one. In most of the listeners the fired event is passed on to a public
 * operation, so a direct call and an event take the same path. Where a change can be undone, the
 * way back is ResetNow, which works from what the component holds in its own fields.
 */
#pragma once
#include "engine/scene/scene_object.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"

// Small components that ask about pictures, labels, drop-downs and scroll views, or change them.
// Those whose references are missing do nothing.

class ifImageColorsMatch : public MonoConditional {
 public:
  FIELDS(MonoConditional, image01, image02)
  Ref<Image> image01, image02;
  bool GetConditionalState() override;
};
class ifLabelIsEmpty : public MonoConditional {
 public:
  FIELDS(MonoConditional, label)
  Ref<SceneObject> label;
  bool GetConditionalState() override;
};
class ifPointerPositionWithinRect : public MonoConditional {  // the first finger, else the mouse
 public:
  FIELDS(MonoConditional, rectTransform)
  Ref<RectTransform> rectTransform;
  bool GetConditionalState() override;
};
class ifRawImageWithoutTexture : public MonoConditional {
 public:
  FIELDS(MonoConditional, rawImage)
  Ref<RawImage> rawImage;
  // A missing reference counts as a missing texture: the answer is true for an unassigned rawImage
  // as well as for one that shows nothing.
  bool GetConditionalState() override { return !rawImage || !rawImage->GetTexture(); }
};

class OnDropDownValueChanged : public MonoEvent {
 public:
  FIELDS(MonoEvent, dropdown)
  OwnRef<Dropdown> dropdown;

 protected:
  void SubscribeToEvents() override {
    // Without a dropdown there is nothing to hear, so the event then stays silent.
    if (dropdown) Hear(dropdown->OnValueChanged);
  }
};

// Adds what was typed into a field to the options of a drop-down.
class AddGamestateCategory : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, categoryToAdd, dropdown, setToNewAddedCategory, tweener)
  OPERATIONS(MonoEventListener, AddCategory)
  Ref<AnyInputField> categoryToAdd;
  Ref<AnyDropdown> dropdown;
  bool setToNewAddedCategory = false;
  Ref<TweenableBase> tweener;  // moves out afterwards
  void AddCategory();
  void OnEventTriggered() override { AddCategory(); }
};

class CopyImageColor : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, sourceImage, targetImage)
  OPERATIONS(MonoEventListener, CopyColor)
  Ref<Image> sourceImage, targetImage;
  void CopyColor() {
    // A single copy at the moment of the call. If the source changes its colour later, the target
    // keeps the old one until the next event.
    if (sourceImage && targetImage) targetImage->SetColor(sourceImage->GetColor());
  }
  void OnEventTriggered() override { CopyColor(); }
};

// Destroys the texture that an image of either kind shows.
class DestroyUIImage : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, UIImage)
  OPERATIONS(MonoEventListener, DestroyImage)
  Ref<SceneObject> UIImage;
  void DestroyImage();
  void OnEventTriggered() override { DestroyImage(); }
};

class SetRawImageAlpha : public MonoEventListenerSetReset {
 public:
  FIELDS(MonoEventListenerSetReset, rawImage, alpha, originalAlpha)
  Ref<RawImage> rawImage;
  // 1 is opaque, 0 is invisible.
  float alpha = 1;
  // An alpha is never negative, so -1 can stand for "not taken yet".
  float originalAlpha = -1;  // taken at the first Set
  void Set() override;
  void ResetNow() override {
    // Before the first Set the value is still -1 and the test fails, so an early reset leaves the
    // picture alone. An original alpha of 0 passes the test and is restored.
    if (rawImage && originalAlpha >= 0) SetAlpha(originalAlpha);
  }

 private:
  // Const because it changes the picture and not this component. ResetNow hands it the stored
  // value.
  void SetAlpha(float share) const;
};

class SetFontStyle : public MonoEventListenerSetReset {
 public:
  FIELDS(MonoEventListenerSetReset, textComponent, selectedStyle, overwriteCurrentStyles)
  OPERATIONS(MonoEventListenerSetReset, SetStyle, RemoveStyle)
  Ref<Label> textComponent;
  int selectedStyle = 0;  // TextStyleBits
  bool overwriteCurrentStyles = false;
  void SetStyle();
  void RemoveStyle();
  void Set() override { SetStyle(); }
  void ResetNow() override { RemoveStyle(); }
};

class SetTextAlignement : public SetterListener {
 public:
  FIELDS(SetterListener, textComponent, selectedAlignment, selectedVerticalAlignment)
  Ref<Label> textComponent;
  TextAlignment selectedAlignment = TextAlignment::Center;
  VerticalAlignment selectedVerticalAlignment = VerticalAlignment::Middle;
  void Set() override;
};

class SetFontSizeWithSlider : public Component {
 public:
  FIELDS(Component, textComponent, fontSizeSlider)
  OPERATIONS(Component, SetFontSize)
  Ref<Label> textComponent;
  Ref<Slider> fontSizeSlider;
  // Takes a float, as a slider delivers it, and is also listed as an operation, so it can be
  // called without the slider.
  void SetFontSize(float size) {
    if (textComponent) textComponent->SetFontSize(size);
  }
  void OnStart() override;
};

class SetUIImageSizeBasedOnTexture : public Component {
 public:
  FIELDS(Component, SetRelative, rawImage)
  OPERATIONS(Component, SetSize)
  bool SetRelative = true;  // it keeps its height and takes only the proportions
  OwnRef<RawImage> rawImage;
  void SetSize();
};

// The wheel stops at the ends of the scroll view on its object; drags may go beyond them.
class MouseScrollElasticToggle : public Component,
                                 public virtual IScrollHandler,
                                 public virtual IDragHandler {
 public:
  FIELDS(Component, scrollRect)
  OwnRef<ScrollView> scrollRect;
  // Read at creation, before a wheel turn or a drag reaches this component, so it is the movement
  // that the scroll view was configured with.
  void OnCreate() override { originalMovementType_ = scrollRect->movement; }
  void OnScroll(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent&) override { SetDragging(true); }
  // Nothing to do for the moves in between: the state changes at the start and at the end of a
  // drag.
  void OnDrag(const PointerEvent&) override {}
  void OnEndDrag(const PointerEvent&) override { SetDragging(false); }

 private:
  void SetDragging(bool isDragging);

  // Elastic holds only until OnCreate has read the real setting.
  ScrollMovement originalMovementType_ = ScrollMovement::Elastic;
  bool isDragging_ = false;
};
