/*
 * Checks small components that read or change a single interface element: conditionals, copying of
 * colors, dropdown options, pictures, labels and scroll views. Each test adds components to a
 * scene, links them to their elements through public fields, triggers them directly and reads the
 * element back. Several trigger a component twice or undo it, to show what it remembers between
 * calls.
 */
#include "kit/actions/element_helpers.h"

#include "engine/render/texture.h"
#include "engine/system/input.h"
#include "tests/support/kit_test.h"
#include "tests/support/places.h"

using ElementHelpers = KitTest;

TEST_F(ElementHelpers, ConditionalsAnswerAlsoWithoutTheirElements) {
  const LogRecorder log;
  auto& colors = Add<ifImageColorsMatch>();
  auto& empty = Add<ifLabelIsEmpty>();
  auto& within = Add<ifPointerPositionWithinRect>();
  // With no element set, the color and pointer checks answer false, while the checks for something
  // empty or without a texture answer true.
  EXPECT_FALSE(colors.GetConditionalState() || within.GetConditionalState());
  EXPECT_TRUE(empty.GetConditionalState() && Add<ifRawImageWithoutTexture>().GetConditionalState());

  auto& copy = Add<CopyImageColor>();
  copy.sourceImage = colors.image01 = &Add<Image>();
  copy.targetImage = colors.image02 = &Add<Image>();
  // A difference of 0.01 in alpha alone already counts as another color.
  colors.image01->SetColor(white.WithAlpha(0.99f));
  EXPECT_FALSE(colors.GetConditionalState());
  copy.OnEventTriggered();
  EXPECT_TRUE(colors.GetConditionalState());

  auto& label = Add<Label>();
  label.SetText(" ");
  empty.label = label.object;
  // A single space is text, so the label is not empty.
  EXPECT_FALSE(empty.GetConditionalState());

  within.rectTransform = label.object->GetRect();
  input.mousePosition = {10, 10};
  EXPECT_TRUE(within.GetConditionalState());
  // The mouse is still inside at (10, 10), but a touch takes precedence over it as the pointer.
  input.touches = {{0, {500, 500}}};
  EXPECT_FALSE(within.GetConditionalState());
}

TEST_F(ElementHelpers, ATypedCategoryBecomesAnOption) {
  Assets::SetFolder(DataFolder() + "/assets");  // with the fonts
  auto& adder = Add<AddGamestateCategory>();
  auto& changed = Add<OnDropDownValueChanged>();
  auto& field = Add<InputField>();
  changed.dropdown = &Add<Dropdown>();
  Enable(changed);
  const Counter changes(changed.Notify());
  adder.categoryToAdd = &field;
  adder.dropdown = changed.dropdown.Get();
  adder.setToNewAddedCategory = true;
  for (const char* text : {"Head", "", "Legs", "Head"}) {
    field.SetText(text);
    adder.OnEventTriggered();
  }
  // The empty text adds nothing, while a repeated name is added again.
  EXPECT_EQ(adder.dropdown->Options(), (std::vector<std::string>{"Head", "Legs", "Head"}));
  EXPECT_EQ(adder.dropdown->Index(), 0);
  // The first "Head" leaves the index at 0 and fires nothing. "Legs" moves it to 1, and the second
  // "Head" selects the first option of that name, back at 0, which makes two changes.
  EXPECT_EQ(changes.count, 2);
}

TEST_F(ElementHelpers, APictureIsFadedSizedAndDestroyed) {
  auto& image = Add<RawImage>();
  const auto texture = std::make_shared<Texture>(400, 200);
  image.SetTexture(texture.get());
  image.SetColor(white.WithAlpha(0));
  auto& alpha = Add<SetRawImageAlpha>();
  alpha.rawImage = &image;
  alpha.Set();
  // The second Set must not store the already changed alpha as the original, or ResetNow would
  // return 1 instead of 0.
  alpha.Set();
  EXPECT_EQ(image.GetColor().Get(), white);
  alpha.ResetNow();
  EXPECT_EQ(image.GetColor().Get().a, 0);

  auto& size = image.object->Add<SetUIImageSizeBasedOnTexture>();
  size.SetSize();
  // The relative size keeps the 2:1 shape of the 400 by 200 texture. With SetRelative off, the
  // rect takes the texture's own size.
  EXPECT_EQ(image.GetRect().Size(), Vec2(200, 100));
  size.SetRelative = false;
  size.SetSize();
  EXPECT_EQ(image.GetRect().Size(), Vec2(400, 200));

  auto& destroyer = Add<DestroyUIImage>();
  destroyer.UIImage = image.object;
  destroyer.OnEventTriggered();
  EXPECT_FALSE(texture->IsAlive());
  // The texture is marked as destroyed although this test still owns the object. A count of 1
  // shows that nobody else shares it.
  EXPECT_EQ(texture.use_count(), 1);
}

TEST_F(ElementHelpers, ALabelTakesStyleAlignmentAndSize) {
  auto& label = Add<Label>();
  auto& style = Add<SetFontStyle>();
  auto& alignment = Add<SetTextAlignement>();
  auto& size = Add<SetFontSizeWithSlider>();
  style.textComponent = alignment.textComponent = size.textComponent = &label;
  size.fontSizeSlider = &Add<Slider>();
  size.fontSizeSlider->SetLimits(10, 40);
  // Italic is set before the component adds bold, so the reset can be seen to restore the earlier
  // style and not a plain one.
  label.SetStyleBits(TextItalic);
  style.selectedStyle = TextBold;
  style.Set();
  alignment.Set();
  Step();
  // The size follows the slider's lower limit after one frame, before anyone moves it. Later
  // changes of the value arrive without a step.
  EXPECT_EQ(label.FontSize(), 10);
  size.fontSizeSlider->SetValue(22);
  EXPECT_EQ(label.FontSize(), 22);
  EXPECT_EQ(label.Style().alignment, TextAlignment::Center);
  EXPECT_EQ(label.StyleBits(), TextItalic | TextBold);
  style.ResetNow();
  EXPECT_EQ(label.StyleBits(), TextItalic);
}

TEST_F(ElementHelpers, OnlyDragsBounce) {
  auto& view = Add<ScrollView>();
  auto& toggle = view.object->Add<MouseScrollElasticToggle>();
  input.hasMouse = true;
  toggle.OnScroll({});
  EXPECT_EQ(view.movement, ScrollMovement::Clamped);
  toggle.OnBeginDrag({});
  // No end of the drag was reported, so this scroll falls within it and must not switch the view
  // back to clamped.
  toggle.OnScroll({});
  EXPECT_EQ(view.movement, ScrollMovement::Elastic);
}
