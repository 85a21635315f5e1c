/*
 * Checks the helpers that read and change labels, dropdowns, images, scroll views and rectangles.
 * Each test hangs fresh objects below the fixture's canvas, calls a helper on the object or its
 * component, and reads the component back. Several objects carry two components of similar use,
 * which shows which one a helper prefers and whether the other is left alone. Calls that find
 * nothing to work on are expected to log and return, not to throw.
 */
#include "utilities/scene/interface_elements.h"

#include <gmock/gmock.h>

#include "engine/core/log.h"
#include "engine/render/render_texture.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include "tests/support/interface_fixture.h"
#include "tests/support/places.h"

using testing::ElementsAre;

namespace {
class InterfaceElementsTest : public InterfaceTest {
 protected:
  void SetUp() override {
    Assets::SetFolder(DataFolder() + "/assets");
    InterfaceTest::SetUp();
  }
  // All objects made here share the name "element", which the log message checked further down
  // quotes.
  SceneObject& Make() { return SceneObject::CreateRect("element", canvas); }
};
}  // namespace

TEST_F(InterfaceElementsTest, TheRichTextKindComesFirst) {
  using namespace UILabelUtilities;
  SceneObject& element = Make();
  // The plain label is added first on purpose: the kind decides which label is used, not the order
  // in which they were added.
  auto& plain = element.Add<PlainLabel>();
  auto& rich = element.Add<Label>();
  SetLabelText(&element, "a");
  IncrementLabelText(element, "b");
  EXPECT_EQ(rich.Text(), "ab");
  EXPECT_EQ(plain.Text(), "");
  // Colour follows the same choice as text, so the plain label keeps its white.
  SetLabelColor(element, black);
  EXPECT_EQ(GetLabelColor(rich), black);
  EXPECT_EQ(GetLabelColor(plain), white);
}

TEST_F(InterfaceElementsTest, TextGoesIntoFieldsAndComesFromDropdowns) {
  using namespace UILabelUtilities;
  SceneObject& field = Make();
  field.Add<InputField>();
  SetLabelText(&field, "typed");
  EXPECT_EQ(field.Get<InputField>()->Text(), "typed");
  EXPECT_EQ(GetLabelText(field), "typed");
  SceneObject& dropdown = Make();
  dropdown.Add<Dropdown>().SetOptions({"one", "two"});
  // Options are counted from 0, so 1 selects "two". Reading the text of a dropdown gives the
  // selected option.
  UIDropDownUtilities::SetToDropDownValue(dropdown, 1);
  EXPECT_EQ(GetLabelText(dropdown), "two");

  // A dropdown can be read as text but not written. Three calls without a usable target follow,
  // and together they leave two lines in the log, none of them throwing.
  LogRecorder log;
  SetLabelText(&dropdown, "x");
  EXPECT_EQ(GetLabelText(Make()), "");
  SetLabelText(nullptr, "x");
  EXPECT_EQ(log.lines.size(), 2u);
  EXPECT_TRUE(log.Has("could not find label component on go: element"));
}

TEST_F(InterfaceElementsTest, StylesAreBits) {
  auto& label = Make().Add<Label>();
  label.SetStyleBits(TextItalic);
  // With false as the last argument the new bit joins those already set, so italic survives.
  UILabelUtilities::SetStyle(label, TextBold, false);
  EXPECT_EQ(label.StyleBits(), TextBold | TextItalic);
  UILabelUtilities::RemoveStyle(label, TextItalic);
  auto& other = Make().Add<Label>();
  // The source comes first and the receiver second. Bold alone arrives because italic was removed
  // before copying.
  UILabelUtilities::CopySettings(&label, &other);
  EXPECT_EQ(other.StyleBits(), TextBold);
}

TEST_F(InterfaceElementsTest, BothDropdownsOfAnObjectFollow) {
  using namespace UIDropDownUtilities;
  SceneObject& element = Make();
  auto& rich = element.Add<Dropdown>();
  auto& plain = element.Add<PlainDropdown>();
  SetDropDownOptions(element, {"a", "b"});
  SetToDropDownOption(element, "b");
  // Neither "A", which differs from "a" in case, nor the index -1 changes the selection. With two
  // options the highest index is 1, so a sum of 2 proves that both dropdowns still stand on "b".
  SetToDropDownOption(element, "A");
  SetToDropDownValue(element, -1);
  EXPECT_EQ(rich.Index() + plain.Index(), 2);
  // An empty list clears the plain dropdown but leaves the rich one as it was. The object
  // therefore still reports "b", while the plain dropdown, asked directly, has no current option
  // and gives an empty text.
  SetDropDownOptions(element, {});
  EXPECT_THAT(rich.Options(), ElementsAre("a", "b"));
  EXPECT_TRUE(plain.Options().empty());
  EXPECT_EQ(GetCurrentDropDownOption(element), "b");
  EXPECT_EQ(GetCurrentDropDownOption(plain), "");
}

TEST_F(InterfaceElementsTest, PicturesGoWhereTheyFit) {
  using namespace UIImageUtilities;
  Texture texture(4, 4);
  SceneObject& element = Make();
  element.Add<Image>();
  SetUIImage(element, &texture);
  // The sprite made for the texture turns about its middle, not about a corner.
  EXPECT_EQ(element.Get<Image>()->GetSprite()->pivot, Vec2(0.5f));
  EXPECT_EQ(GetUIImage(element), &texture);

  RenderTexture drawn(4, 4);
  // Once a raw image is present it is the one asked. It shows a render texture, which is not
  // returned as a picture, and the texture of the other image is not given in its place.
  element.Add<RawImage>().SetTexture(&drawn);
  EXPECT_EQ(GetUIImage(element), nullptr);
  LogRecorder log;
  // A missing texture and an object without an image are one error each.
  SetUIImage(element, static_cast<Texture*>(nullptr));
  SetUIImage(Make(), &texture);
  EXPECT_EQ(log.Count(LogLevel::Error), 2);
}

TEST_F(InterfaceElementsTest, ScrollsAnItemToTheMiddle) {
  SceneObject& viewObject = Add("view", {0, 0, 100, 100});
  auto& view = viewObject.Add<ScrollView>();
  SceneObject& content = SceneObject::Create("content", &viewObject);
  RectTransform& all = *content.GetRect();
  // Anchors and pivot at the top left make positions inside the content run right and down from
  // that corner, so the item stands 250 to the right and 150 below it.
  all.SetAnchorMin({0, 1});
  all.SetAnchorMax({0, 1});
  all.SetPivot({0, 1});
  all.SetSizeDelta({500, 500});
  view.content = &all;
  RectTransform& item = *SceneObject::Create("item", &content).GetRect();
  item.SetSizeDelta({50, 50});
  item.SetLocalPosition({250, -150, 0});

  view.horizontal = view.vertical = true;
  const auto center = [&] {
    return ScrollviewUtilities::GetHorizontalNomalPositionToCenterItem(view, all, item);
  };
  // The content is 500 wide and the view 100, which leaves 400 to scroll. Centring x 250 puts the
  // left edge at 200, and 200 / 400 = 0.5. Centring 150 below the top scrolls 100 down, and as 1
  // means the top, 1 - 100 / 400 = 0.75.
  EXPECT_EQ(center(), Vec2(0.5f, 0.75f));
  view.SetNormalizedPosition(center());
  // Corners 0 and 2 lie opposite each other, so their mean is the middle of the item. At x 50 it
  // stands halfway across the view.
  const auto corners = item.WorldCorners();
  EXPECT_NEAR((corners[0].x + corners[2].x) / 2, 50, 0.01f);
  EXPECT_NEAR((corners[0].y + corners[2].y) / 2, 750, 0.01f);
  // Content of 80 fits into a view of 100, which leaves no distance to divide by, so the present
  // position is returned.
  all.SetSizeDelta({80, 80});
  EXPECT_EQ(center(), view.NormalizedPosition());
}

TEST_F(InterfaceElementsTest, FollowsAnAreaOfTheScreen) {
  screen.Resize(1000, 2000);
  RectTransform& rect = *Make().GetRect();
  // Anchors are shares of the screen, so a height of 1900 out of 2000 puts the upper one at 0.95.
  ScrollviewUtilities::ConfromToRect(rect, {0, 0, 1000, 1900}, false, false, false, true, true);
  EXPECT_EQ(rect.AnchorMin(), Vec2(0));
  EXPECT_EQ(rect.AnchorMax(), Vec2(1, 0.95f));
  // Only the first flag is set, and it moves the left edge alone: 100 / 1000 = 0.1. The other
  // edges keep their anchors although the new area differs at the right and at the top.
  ScrollviewUtilities::ConfromToRect(rect, {100, 0, 800, 2000}, true, false, false, false, false);
  EXPECT_EQ(rect.AnchorMin(), Vec2(0.1f, 0));
  EXPECT_EQ(rect.AnchorMax(), Vec2(1, 0.95f));
}

TEST_F(InterfaceElementsTest, TheFirstRectangleReceives) {
  SceneObject& one = Add("one", {10, 20, 30, 40});
  SceneObject& two = Make();
  // The receiver comes first and the source second, so a swap would change "one" instead.
  RectTransformUtilities::CopyRectSettings(*two.GetRect(), *one.GetRect());
  EXPECT_EQ(two.GetRect()->WorldCorners(), one.GetRect()->WorldCorners());
  two.SetActive(false);
  // With false, inactive children are left out. The search for the canvas below starts from the
  // same inactive object and still succeeds.
  EXPECT_THAT(RectTransformUtilities::GetDirectChildren(*canvas->GetRect(), false),
              ElementsAre(one.GetRect()));
  EXPECT_EQ(ScrollviewUtilities::GetRootCanvas(two), canvas->Get<Canvas>());
}
