// The shared forms, and the way back through what lies over the body.
#include <gmock/gmock.h>

#include "engine/system/screen.h"
#include "interface/lists/text_forms.h"
#include "tests/support/on_screen.h"
#include "tests/support/running_app.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct Forms : RunningApp {
  // Every answer is added to the list, so the tests see a missing call, a second one and a wrong
  // order alike. The callback refers to the fixture and must not outlive it.
  auto Keep() {
    return [this](std::string text) { answers.push_back(std::move(text)); };
  }
  // The keys are released before settling, so that the next call counts as a new press and not as
  // one long hold.
  static void PressUndo() {
    input.keysDown = input.keysHeld = {Key::LeftControl, static_cast<Key>('Z')};
    StepFrames();
    input.keysDown = input.keysHeld = {};
    Settle();
  }
  std::vector<std::string> answers;
};

}  // namespace

TEST_F(Forms, AnEmptyTextIsRefusedAndCancelCallsNobody) {
  const auto form = StringInputPopup::Instance();
  form->Setup("Rename", "A title");
  form->Open(Keep());
  Settle();
  // The field is still empty, so this brings up a notice, which OK takes away; the form stays open
  // behind it.
  TapText("Rename");
  TapText("OK");
  Tap(*form->inputField->object);
  Type("knee");
  EXPECT_THAT(answers, IsEmpty());
  TapText("Cancel");
  EXPECT_FALSE(form->object->IsActive());

  form->Open("heel", Keep());
  Settle();
  // Lands behind "heel", so a form that opens with a text has its caret at the end and needs no
  // tap first.
  Type("s");
  Press(Key::Return);
  EXPECT_THAT(answers, ElementsAre("heels"));
  EXPECT_FALSE(form->object->IsActive());
}

TEST_F(Forms, ASecondTapWhileItLeavesDoesNothing) {
  const auto form = StringInputPopup::Instance();
  form->Open("knee", Keep());
  Settle();
  form->doneEvent->NotifyNow();
  // Two frames on, the form is still on its way out, the moment when a second tap can reach it.
  StepFrames(2);
  form->inputField->SetText(
      "");  // what was just saved may be refused now, as a title that is taken
  form->doneEvent->NotifyNow();
  Settle();
  EXPECT_THAT(answers, ElementsAre("knee"));
  // An empty text would normally be refused with a notice; here none may appear.
  EXPECT_EQ(Text("Interface/Popups"), "");
}

TEST_F(Forms, LimitsAreCountedFromTheOpeningAndEndWithIt) {
  const auto form = TextInputPopup::Instance();
  form->Setup("Send");
  form->SetCharacterInputLimits(5, 8);
  form->Open("abc", Keep());
  Settle();
  EXPECT_THAT(Text(*form->object), HasSubstr("3 / 8 characters"));
  // Three characters are fewer than the 5 demanded, so nothing is sent and the notice names the
  // limit.
  TapText("Send");
  EXPECT_THAT(Text("Interface/Popups"), HasSubstr(": 5"));
  TapText("OK");
  Tap(*form->inputField->object);
  // "abc" and these eight letters would make 11, but typing stops at the upper limit of 8, which
  // leaves "abcdefgh".
  Type("defghijk");
  TapText("Send");

  // No limits are set for this opening, so the counter is hidden and even an empty text is
  // accepted.
  form->Open(Keep());
  Settle();
  EXPECT_FALSE(form->characterLimitFeedback->object->IsActive());
  TapText("Send");
  EXPECT_THAT(answers, ElementsAre("abcdefgh", ""));
}

TEST_F(Forms, AProposalIsShownAndTakenAsItWasTyped) {
  const auto form = StringInputWithPredefinedValuesPopup::Instance();
  form->Setup("Add");
  form->Open("", {"Calms", "<b>Warms</b> a <lt>"}, Keep());
  Settle();
  TapText("Choose from mine");
  // Finds the second proposal alone: the search ignores case and takes the brackets as plain
  // characters, not as markup.
  Type("<B>w");
  EXPECT_EQ(Text(*form->recyclingListView->object), "<b>Warms</b> a <lt>");
  Tap(*form->recyclingListView->ShownRow(0)->object);
  TapText("Add");
  EXPECT_THAT(answers, ElementsAre("<b>Warms</b> a <lt>"));
}

TEST_F(Forms, ADropDownFillsTheField) {
  auto& form = SceneObject::Create("Form").Add<StringInputWithPredefinedDropdownPopup>();
  form.inputField = StringInputPopup::Instance()->inputField;
  SceneObject& element =
      SceneObject::Copy(*Assets::Find<SceneObject>("template:drop-down"), world.Find("Interface"));
  form.dropdown = element.Get<Dropdown>();
  // Called by hand, after the field and the drop-down are in place.
  form.OnCreate();
  form.Open("", {"one", "two"}, Keep());
  form.dropdown->SetIndex(1);
  EXPECT_EQ(form.inputField->Text(), "two");
  form.Open(Keep());
  EXPECT_EQ(form.inputField->Text(), "");
  Tap(element);
  TapText("-");  // the only option, which it shows already
  EXPECT_EQ(form.inputField->Text(), "-");
}

TEST_F(Forms, EscapeClosesTheTopmostAndUndoWaitsBehindThem) {
  // Leaves one step that can be undone, by which the end of the test tells whether undo came
  // through.
  Select("ST_36");
  const auto form = StringInputWithPredefinedValuesPopup::Instance();
  form->Open("", {"Calms"}, Keep());
  Settle();
  TapText("Choose from mine");
  Press(Key::Escape);
  EXPECT_FALSE(form->predefinedValueSelectionArea->IsActive());
  PressUndo();
  Tell("Wait");
  Settle();
  PressUndo();
  // Takes away the message, which lies on top; the form goes only with the next Escape.
  Press(Key::Escape);
  EXPECT_TRUE(form->object->IsActive());
  Press(Key::Escape);
  EXPECT_FALSE(form->object->IsActive());
  // Both earlier presses of undo came while something was open and must have had no effect on the
  // selection.
  EXPECT_TRUE(IsVisible("Interface/SelectionBar"));
  PressUndo();
  EXPECT_FALSE(IsVisible("Interface/SelectionBar"));
}

TEST_F(Forms, ACardStaysAboveTheKeyboard) {
  TextInputPopup::Instance()->Open(Keep());
  screen.keyboardIsVisible = true;
  screen.keyboardHeight = 400;
  Settle();
  // Screen heights count from the bottom, so the lower edge of the button has to be at 400 or
  // above to clear the keyboard.
  EXPECT_GE(OnScreen::ScreenRect(FindText("Cancel")).y, 400);
}
