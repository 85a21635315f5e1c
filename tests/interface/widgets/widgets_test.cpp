/*
 * Plays touches, key presses and typed letters into small scenes and checks where rows rest, which
 * events fire and what fields and labels hold. Widgets starts the engine, registers the classes
 * and points to the assets, and Swiping adds a scrolling list with one swipeable row on top of
 * that. Input goes through the shared input state and takes effect as frames are stepped, so the
 * tests wait a frame, or 0.3 seconds for a row to settle, before they read a result. Many tests
 * carry state from one expectation to the next, so the order of their lines matters.
 */
#include <gmock/gmock.h>

#include "engine/engine.h"
#include "interface/classes.h"
#include "interface/texts/text_links.h"
#include "interface/widgets/button_clouds.h"
#include "interface/widgets/field_focus.h"
#include "interface/widgets/input_fields.h"
#include "interface/widgets/swipeable_element.h"
#include "kit/classes.h"
#include "tests/support/interface_fixture.h"
#include "tests/support/kit_test.h"
#include "tests/support/places.h"

using testing::ElementsAre;

namespace {

struct Widgets : InterfaceTest {
  void SetUp() override {
    InterfaceTest::SetUp();
    Engine::Start();
    AddKitClasses();
    AddInterfaceClasses();
    Assets::SetFolder(DataFolder() + "/assets");
  }
  template <class Field = InputField>
  Field& AddField(float top = 0) {
    return Add("Field", {0, top, 300, 44}).Add<Field>();
  }
  // The template is looked up in the asset folder that SetUp has set, and the result is
  // dereferenced at once, so the name must belong to a shipped template.
  static SceneObject& Copy(const std::string& name, SceneObject& parent) {
    return SceneObject::Copy(*Assets::Find<SceneObject>("template:" + name), &parent);
  }
  // Gives the field one letter per frame. Clearing the input at the end keeps the last letter from
  // being typed again when a later key press or step runs a frame.
  static void Type(const std::string& text) {
    for (const char letter : text) {
      input.typed = letter;
      Step();
    }
    input.typed.clear();
  }
};

// The shipped row, with areas of 72, at the top of a list that scrolls.
struct Swiping : Widgets {
  void SetUp() override {
    Widgets::SetUp();
    SceneObject& window = Add("List", {0, 0, 400, 300});
    list = &window.Add<ScrollView>();
    // The content is 900 high in a window of 300, which leaves 600 to scroll. The paging and
    // vertical drag tests depend on that surplus.
    list->content = Add("Content", {0, 0, 400, 900}, &window).GetRect();
    row = Copy("swipe-row", *list->content->object).Get<SwipeableElement>();
    row->Setup(list);
    Step();
  }
  // Drags along the row from x = 200, to the left when way is negative, and returns where the row
  // has come to rest. The drag is relative to the current place, so the result depends on what
  // earlier swipes left open.
  float Swipe(float way) {
    Drag({200, 28}, {200 + way, 28});
    StepFor(0.3);
    return Place();
  }
  template <class Swipe>
  Event<>& Heard() {
    auto& event = row->object->Add<Swipe>();
    // The event gets its row before it is enabled, and the caller receives the notifier to count
    // on.
    event.swiper = row;
    KitTest::Enable(event);
    return event.Notify();
  }
  float Place() const { return row->listItem->AnchoredPosition().x; }
  ScrollView* list = nullptr;
  SwipeableElement* row = nullptr;
};

// Leaves the label without text, so a tag's width comes from its padding alone and the expected
// places don't depend on the font's letter widths.
struct WordTag : ButtonCloudItem<std::string> {
  void SetupItemData(const std::string&) override {}
};
struct Words : ButtonCloudInstantiated<std::string> {};

}  // namespace

TEST_F(Swiping, AShortDragOpensAnAreaAndALongOneTakesItsAction) {
  // Right and left name the side of the area, not the way of the finger: a drag to the left
  // uncovers the right area and counts as right.
  Counter right(Heard<OnSwipeAllTheWay>()), left(Heard<OnFullSwipeLeft>());
  Counter tapped(row->onRightAreaEvent);
  EXPECT_EQ(Swipe(-30), -72);
  // The list is 400 wide, so the open right area of 72 covers x from 328 to 400 and the tap at 370
  // lands in it.
  Tap({370, 28});
  EXPECT_EQ(tapped.count, 1);
  EXPECT_EQ(Swipe(-30), -72);
  // From -72 a drag of 30 back is enough to close the row, and it does not go on to open the left
  // area.
  EXPECT_EQ(Swipe(30), 0);
  EXPECT_EQ(Swipe(160), 72);  // the rubber band keeps it below 1.66 widths
  // This tap is below the row, elsewhere in the list, and closes the area that is still open.
  Tap({200, 200});
  StepFor(0.3);
  EXPECT_EQ(Place(), 0);
  EXPECT_EQ(left.count + right.count, 0);
  // Past the area the row follows at half speed, as the next test's -136 for a drag of 200 shows:
  // 72 + 128 / 2. A drag of 170 thus reaches 72 + 98 / 2 = 121, beyond 1.66 * 72 = 119.52, while
  // the earlier 160 stopped at 116. After the action the row closes by itself.
  EXPECT_EQ(Swipe(-170), 0);
  EXPECT_EQ(right.count, 1);
  EXPECT_EQ(Swipe(170), 0);
  EXPECT_EQ(left.count, 1);
}

TEST_F(Swiping, ADragThatComesBackTakesNoActionAndARecycledRowIsClosed) {
  Counter right(row->OnFullSwipeRight);
  Touch({300, 28}, TouchPhase::Began);
  Touch({100, 28}, TouchPhase::Moved);
  EXPECT_EQ(Place(), -136);
  // The finger returns to 50 left of its start before it lifts. The place at release decides, not
  // the farthest one, so the area opens but its action is not taken.
  Touch({250, 28}, TouchPhase::Moved);
  Touch({250, 28}, TouchPhase::Ended);
  StepFor(0.3);
  EXPECT_EQ(right.count, 0);
  EXPECT_EQ(Place(), -72);
  // Enabling the row again stands for its reuse. It must be closed at once, so no time is stepped
  // before the place is read.
  KitTest::Enable(*row);
  EXPECT_EQ(Place(), 0);
}

TEST_F(Swiping, AVerticalDragScrollsTheList) {
  Touch({200, 50}, TouchPhase::Began);
  Touch({190, 20}, TouchPhase::Moved);
  // The first move was mainly vertical, 30 up against 10 sideways, and that settles the direction.
  // This one goes 90 sideways and still must not move the row.
  Touch({100, 0}, TouchPhase::Moved);
  EXPECT_EQ(Place(), 0);
  EXPECT_GT(list->content->AnchoredPosition().y, 0);
}

TEST_F(Swiping, TheKeyboardReachesBothActionsAndLeavesTheRowClosed) {
  Counter right(row->onRightAreaEvent), left(row->onLeftAreaEvent);
  Add("Next", {0, 400, 50, 50}).Add<Button>();
  const auto placeAfter = [this](std::initializer_list<Key> keys) {
    for (const Key key : keys) Press(key);
    StepFor(0.3);
    return Place();
  };
  // Delete comes before Tab has reached the row and must do nothing, which the right count of 0
  // further down confirms.
  EXPECT_EQ(placeAfter({Key::Delete, Key::Right, Key::Tab, Key::Right}), -72);
  EXPECT_EQ(placeAfter({Key::Left}), 0);
  EXPECT_EQ(placeAfter({Key::Left, Key::Return}), 0);
  EXPECT_EQ(left.count, 1);
  EXPECT_EQ(right.count, 0);
  // Return takes the action of the open area and closes the row, then Delete takes the right
  // action straight from the closed row. That makes two.
  EXPECT_EQ(placeAfter({Key::Right, Key::Return, Key::Delete}), 0);
  EXPECT_EQ(right.count, 2);
  EXPECT_EQ(events->Selected(), row->listItem->object.Get());
  // Moving on with Tab closes an area that was left open, without a further action.
  EXPECT_EQ(placeAfter({Key::Right, Key::Tab, Key::Tab}), 0);
}

TEST_F(Swiping, DeleteSparesARowThatIsOutOfSight) {
  list->object->Add<RectMask>();
  Counter right(row->onRightAreaEvent);
  // PageDown moves the selected row out of the masked window. It stays the target of the keys, so
  // Delete has to check that it can be seen, and PageUp makes it work again.
  for (const Key key : {Key::Tab, Key::PageDown, Key::Delete}) Press(key);
  EXPECT_EQ(right.count, 0);
  for (const Key key : {Key::PageUp, Key::Delete}) Press(key);
  EXPECT_EQ(right.count, 1);
}

TEST_F(Widgets, TheLinksOfATextAreStopsOfTheKeyboard) {
  auto& links = *Copy("bullet", *canvas).GetBelow<RichTextLinkClickHandler>();
  std::vector<std::string> followed;
  links.OnLinkClicked.Connect(
      &links, [&](const std::string& id, const std::string&, int) { followed.push_back(id); });
  links.label->SetText("<link=a>One</link>\nthen <link=b>two</link>");
  Step();
  for (const Key key : {Key::Tab, Key::Tab, Key::Return}) Press(key);
  Tap({30, 10});
  // This point is on the second line but to the right of its text, so no link is followed and the
  // list below has no second "b".
  Tap({300, 34});
  links.label->SetText("<link=c>Three</link>");
  Step();
  for (const Key key : {Key::Tab, Key::Tab, Key::Return}) Press(key);
  // The second Tab reaches "b" and the tap hits "a". After the text is replaced the stops must
  // come from the new text, or "c" would not be followed.
  EXPECT_THAT(followed, ElementsAre("b", "a", "c"));
}

TEST_F(Widgets, TagsWrapAndTellTheirData) {
  SceneObject& source = Add("Tag", {0, 0, 10, 10});
  auto& tag = source.Add<WordTag>();
  tag.label = &source.Add<Label>();
  tag.itemRect = source.GetRect();
  tag.padding = {40, 30};
  const float height = 30 + tag.label->PreferredHeight();
  auto& cloud = Add("Cloud", {0, 0, 100, 5}).Add<Words>();
  cloud.parentRectTransform = cloud.object->GetRect();
  cloud.buttonCloudItemTemplate = &tag;
  cloud.Setup({"a", "b", "c"});
  // Tags are 40 wide with gaps of 10. The second spans 50 to 90, the third would end at 140 and
  // wraps in a cloud of 100. At a width of 200 all three fit in one row, so the height shrinks to
  // that of one tag.
  EXPECT_EQ(cloud.items[1]->itemRect->AnchoredPosition(), Vec2(50, 0));
  EXPECT_EQ(cloud.items[2]->itemRect->AnchoredPosition(), Vec2(0, -height - 10));
  EXPECT_EQ(cloud.parentRectTransform->Height(), 2 * height + 10);
  cloud.parentRectTransform->SetWidth(200);
  Step();
  EXPECT_EQ(cloud.parentRectTransform->Height(), height);

  std::vector<std::string> deleted;
  cloud.OnTagDeleted.Connect(&cloud, [&](const std::string& word) { deleted.push_back(word); });
  cloud.SetActiveStateAllItems(true);
  // Called without a value on an active tag, this turns it off, so "c" is absent from the
  // activated data.
  cloud.items[2]->SetActiveState();
  cloud.items[0]->DeleteTagItem();
  EXPECT_THAT(deleted, ElementsAre("a"));
  EXPECT_THAT(cloud.GetAllData(), ElementsAre("b", "c"));
  EXPECT_THAT(cloud.GetActivatedData(), ElementsAre("b"));
  // The deleted tag has left the items, so index 0 is now "b", already moved up to the origin
  // without a frame in between.
  EXPECT_EQ(cloud.items[0]->itemRect->AnchoredPosition(), Vec2(0));
}

TEST_F(Widgets, ADateIsFormedWhileItIsTyped) {
  auto& field = AddField();
  field.object->Add<DateInputValidator>();
  field.Activate();
  Step();
  Type("20x2-3");
  // The "x" and the typed hyphen are dropped. The hyphen shown is added by the validator once the
  // year has four digits.
  EXPECT_EQ(field.Text(), "2023-");
  Type("0");
  Press(Key::Backspace);
  // Backspace takes the "0" together with the hyphen before it, otherwise the added hyphen would
  // be in the way of deleting the year.
  EXPECT_EQ(field.Text(), "2023");
  Type("05129");
  // Eight digits fill the date, so the final 9 is ignored.
  EXPECT_EQ(field.Text(), "2023-05-12");
  field.SetCaret(7);
  Type("7");
  // The caret stood before the second hyphen. The digit skips it and replaces the 1 instead of
  // being inserted, leaving the caret at 9. Only the form is kept, not the calendar, as a day of
  // 72 is accepted.
  EXPECT_EQ(field.Text(), "2023-05-72");
  EXPECT_EQ(field.Caret(), 9);
  field.SetCaret(0);
  Type("1");
  EXPECT_EQ(field.Text(), "1023-05-72");
}

TEST_F(Widgets, TabGoesThroughTheFieldsThatCanBeUsed) {
  InputField* fields[] = {&AddField(0), &AddField(50), &AddField(100)};
  // This field is not in the manager's list, so Tab must not reach it even though it can be used.
  AddField(150);
  fields[1]->SetInteractable(false);
  auto& tabs = canvas->Add<TabInputFieldManager>();
  tabs.fields = {fields[0], fields[1], fields[2]};
  Step();
  EXPECT_TRUE(fields[0]->IsTyping());
  Press(Key::Tab);
  EXPECT_TRUE(fields[2]->IsTyping());
  tabs.wrap = false;
  Press(Key::Tab);
  EXPECT_TRUE(fields[2]->IsTyping());
  tabs.wrap = true;
  Press(Key::Tab);
  EXPECT_TRUE(fields[0]->IsTyping());
  // Shift stays held for the press and reverses the way, wrapping from the first field to the
  // last.
  input.keysHeld = {Key::LeftShift};
  Press(Key::Tab);
  EXPECT_TRUE(fields[2]->IsTyping());

  auto& next = canvas->Add<MoveToNextInputField>();
  next.inputFields = tabs.fields;
  next.MoveToNextInputFieldNow();
  EXPECT_TRUE(fields[0]->IsTyping());
  auto& activate = canvas->Add<ActivateInputfield>();
  activate.inputfield = fields[0];
  // With this flag, activating a field that is already being typed in ends the typing.
  activate.reverseIfAlreadyActivated = true;
  activate.ActivateInputfieldNow();
  EXPECT_FALSE(fields[0]->IsTyping());
}

TEST_F(Widgets, WhatStandsBesideAFieldFollowsIt) {
  auto& field = AddField<RichTextInputField_autoActivationDeactivationDisables>();
  field.characterLimit = 200;
  auto& count = field.object->Add<CharacterCountDisplay>();
  count.inputField = &field;
  auto& label = Add("Count", {0, 100, 100, 20}).Add<Label>();
  count.counterLabel = label.object;
  auto& height = field.object->Add<SetRectHeightToPreferedInputfieldHeight>();
  height.inputField = &field;
  height.rectTransformToSet = label.object->GetRect();
  height.padding = 100;
  KitTest::Enable(height);
  field.object->Add<ShowOnInputfieldSelected>().showOnSelected = label.object;

  Tap({50, 20});
  // This kind of field ignores taps until its interaction is enabled, so the same tap works only
  // after EnableInteraction.
  EXPECT_FALSE(field.IsTyping());
  Tap({350, 700});
  field.EnableInteraction(true);
  Tap({50, 20});
  Type("hello");
  // The trailing space separates the limit from a closing word, which is empty here.
  EXPECT_EQ(label.Text(), "5 / 200 ");
  EXPECT_EQ(label.GetRect().Height(), 100 + field.PreferredHeight());
  Tap({350, 700});
  EXPECT_FALSE(label.object->IsActive());
  // The emoji counts as 2, its length in UTF-16 units, and a limit of 0 is shown as endless.
  EXPECT_EQ(CharacterCount("😀", 0, "used"), "2 / ∞ used");
}

TEST_F(Widgets, AViewScrollsWithTheCaretAndWithADragOverItsField) {
  SceneObject& window = Add("View", {0, 0, 300, 100});
  auto& view = window.Add<ScrollView>();
  auto& field = Add("Field", {0, 0, 300, 400}, &window).Add<PlainInputField>();
  field.multiLine = true;
  view.content = field.object->GetRect();
  auto& follower = window.Add<ScrollToTransform>();
  follower.scrollRect = &view;
  follower.inputField = &field;
  field.Activate();
  for (int line = 0; line < 10; ++line) {
    // Checked before each Return: the first lines fit into the view, so it must not scroll until
    // the caret needs it.
    EXPECT_TRUE(line > 2 || view.content->AnchoredPosition().y == 0);
    Press(Key::Return);
    world.StepEndOfFrame();
  }
  const float scrolled = view.content->AnchoredPosition().y;
  // The caret's y is negative downwards, and the view's lower edge is at scrolled + 100 in the
  // content. The caret must not be below that edge.
  EXPECT_GE(scrolled + 100, -follower.GetCaretPosition().y);

  // The cover lies over the view and takes the drag in its place, then hands it on to the scroll
  // view.
  Add("Cover", {0, 0, 300, 100}).Add<ScrollableInputfield>().scrollRect = &view;
  Drag({100, 90}, {100, 10});
  EXPECT_GT(view.content->AnchoredPosition().y, scrolled);
}
