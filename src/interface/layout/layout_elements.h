#pragma once
#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "interface/layout/layout_pass.h"

// What a layout pass runs: elements that tell sizes, that take sizes and that place others. All
// sizes are in the canvas's units.

class GridLayoutSizeGetter : public Component, public virtual ILayoutSizeGetter {
 public:
  FIELDS(Component, gridLayoutGroup, padding)
  OwnRef<GridLayout> gridLayoutGroup;
  int padding = 0;
  Vec2 GetSize() override;
};

class RectSizeGetter : public Component, public virtual ILayoutSizeGetter {
 public:
  FIELDS(Component, rect, padding)
  OwnRef<RectTransform> rect;
  Vec2 padding{0};
  Vec2 GetSize() override { return rect ? rect->Size() + padding : Vec2(0); }
};

class RichTextSizeGetter : public Component, public virtual ILayoutSizeGetter {
 public:
  FIELDS(Component, text, padding)
  OwnRef<Label> text;
  Vec2 padding{0};
  Vec2 GetSize() override;
};

// Counts the empty lines at the end, too: the next word will stand there.
class RichTextInputSizeGetter : public Component, public virtual ILayoutSizeGetter {
 public:
  FIELDS(Component, inputfield, padding)
  OwnRef<InputField> inputfield;
  Vec2 padding{0};
  Vec2 GetSize() override;
};

// What the device's own bars and edges cover, on the chosen sides together.
class UnsafeScreenAreaSizeGetter : public Component, public virtual ILayoutSizeGetter {
 public:
  FIELDS(Component, top, bottom, left, right)
  bool top = false, bottom = false, left = false, right = false;
  Vec2 GetSize() override;
};

enum class SetWidthHeightTypeEnum { width, height, both };
ENUMERATORS(SetWidthHeightTypeEnum, "width", "height", "both");

// Makes a rectangle as large as its active children say together, and those of its own object.
class RectSizeSetter : public Component, public virtual ILayoutSizeSetter {
 public:
  FIELDS(Component, dynamic, rectToSet, includeChildren, setType, minSize, maxSize, onlyUseBiggest)
  OPERATIONS(Component, SetSize)
  bool dynamic = true;  // asks anew who there is at each pass
  OwnRef<RectTransform> rectToSet;
  std::vector<Ref<SceneObject>> includeChildren;
  SetWidthHeightTypeEnum setType = SetWidthHeightTypeEnum::width;
  Vec2 minSize{0}, maxSize{0};  // 0 or less: no upper limit
  bool onlyUseBiggest = false;  // not the sum

  void SetSize() override;
  void GetLayoutSizeGettersDynamically();

 private:
  std::vector<ILayoutSizeGetterContainer> sizeGetters_;
  bool gotSizeGetters_ = false;
};

// Gives a rectangle what others leave of a whole.
class LeftOverRectSizeSetter : public MonoEventListener, public virtual ILayoutSizeSetter {
 public:
  FIELDS(MonoEventListener, dynamicRectSizeGetters, totalRectSizeGetter, rectToSet, setType)
  Kept<std::vector<ILayoutSizeGetterContainer>> dynamicRectSizeGetters;
  Kept<ILayoutSizeGetterContainer> totalRectSizeGetter;
  OwnRef<RectTransform> rectToSet;
  SetWidthHeightTypeEnum setType = SetWidthHeightTypeEnum::width;

  void OnEventTriggered() override { SetSize(); }
  void SetSize() override;
};

// Lets a rectangle begin below something else.
class RectTopSizeSetter : public Component, public virtual ILayoutSizeSetter {
 public:
  FIELDS(Component, rectToUseForTopValueContainer, rectToSet)
  Kept<ILayoutSizeGetterContainer> rectToUseForTopValueContainer;
  OwnRef<RectTransform> rectToSet;
  void SetSize() override;
};

// Fits a picture into a rectangle, or covers it, in the picture's own proportions.
class FitRawImageInParentWithAspect : public Component, public virtual ILayoutSizeSetter {
 public:
  FIELDS(Component, rawImage, FitInto, SetParentAspectToImageAspectFirst_heightBased, alwaysFit,
         FitThisRect)
  OPERATIONS(Component, SetSize)
  OwnRef<RawImage> rawImage;
  Ref<RectTransform> FitInto;
  bool SetParentAspectToImageAspectFirst_heightBased = false;
  bool alwaysFit = false;          // all of it is seen, at most in its own size; else it covers
  Ref<RectTransform> FitThisRect;  // in place of the picture's own

  void SetSize() override;  // at the end of the frame; until then the picture is hidden
  void OnDisable() override { Unhide(); }

 private:
  Routine FitLater();
  void Fit() const;
  Vec2 FittedSize(Vec2 picture) const;
  void Unhide();

  std::optional<Tint> hiddenColor_;
};

// Sets rectangles one after the other.
class LayoutSpacer : public Component, public virtual ILayoutSpacer {
 public:
  FIELDS(Component, recttransformToUseList, recttransformToUse, Spacing, alignElements)
  std::vector<Ref<RectTransform>> recttransformToUseList;
  GetListDynamicallyTypeEnum recttransformToUse =
      GetListDynamicallyTypeEnum::GetDynamicallyFromDirectChildren;
  float Spacing = 0;
  bool alignElements = false;  // in one line; else each keeps its place across

  void SpaceLayout() override;
  void GetLayoutSizeSettersDynamically();

 protected:
  virtual Vec2 Direction() const = 0;
};
class HorizontalLayoutSpacer : public LayoutSpacer {
 public:
  FIELDS(LayoutSpacer, alignFromRight)
  bool alignFromRight = false;

 protected:
  Vec2 Direction() const override { return {alignFromRight ? -1 : 1, 0}; }
};
class VerticalLayoutSpacer : public LayoutSpacer {
 protected:
  Vec2 Direction() const override { return {0, -1}; }
};

class SetLeftRightOffsetRectTransform : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, rectTransform, left, right)
  Ref<RectTransform> rectTransform;
  float left = 0, right = 0;
  void OnEventTriggered() override;
};

class SetRectSizeSetterMaxValue : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, maxSize, rectSizeSetter)
  Vec2 maxSize{0};
  Ref<RectSizeSetter> rectSizeSetter;
  void OnEventTriggered() override { rectSizeSetter->maxSize = maxSize; }
};

// Lays one rectangle over another, wherever that stands.
class OverlayRectTransform : public Component {
 public:
  FIELDS(Component, from, to)
  OPERATIONS(Component, Overlay)
  OwnRef<RectTransform> from;
  Ref<RectTransform> to;
  void Overlay();
};

class RectSizeGetterConstraint : public Component {};  // only marks its object
