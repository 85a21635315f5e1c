/*
 * Types, selects, copies and scrolls in a real input field, one simulated frame at a time. Writing
 * gives each test a field of 200 by 44 in the upper left corner and records its OnValueChanged in
 * changes and its OnEndEdit in ends. Input is set on the shared input object, then Step or Press
 * runs a frame, and the helpers clear what they set. After Activate the tests step once before
 * they type.
 */
#include "engine/ui/input_field.h"

#include "engine/ui/scroll_view.h"
#include "tests/support/interface_fixture.h"
#include "tests/support/places.h"

namespace {

struct Writing : InterfaceTest {
  void SetUp() override {
    Assets::SetFolder(DataFolder() + "/assets");
    InterfaceTest::SetUp();
    field = &AddField({0, 0, 200, 44});
    field->OnValueChanged.Connect(&listener,
                                  [this](const std::string& text) { changes.push_back(text); });
    field->OnEndEdit.Connect(&listener, [this](const std::string& text) { ends.push_back(text); });
  }
  void TearDown() override {
    InterfaceTest::TearDown();
    // textInput outlives the test, so it is reset for the next one.
    textInput = {};
  }
  InputField& AddField(const Rect& place, SceneObject* parent = nullptr) {
    return Add("Field", place, parent).Add<InputField>();
  }

  // The text is cleared after one frame, or the next Step would type it again.
  static void Type(const std::string& text) {
    input.typed = text;
    Step();
    input.typed.clear();
  }
  // This replaces keysHeld, so it holds one key; two at once are set by hand.
  static void Hold(Key key, Key pressed) {
    input.keysHeld = {key};
    Press(pressed);
    input.keysHeld.clear();
  }
  static Key Letter(char letter) { return static_cast<Key>(letter); }

  Object listener;
  std::vector<std::string> changes, ends;
  InputField* field = nullptr;
};
using Texts = std::vector<std::string>;

}  // namespace

TEST_F(Writing, TypesAtTheCaretAndTellsIt) {
  Type("lost");
  EXPECT_EQ(field->Text(), "");
  Tap({20, 20});
  EXPECT_TRUE(field->IsTyping());
  EXPECT_TRUE(textInput.isWanted);
  Type("Zúsān");
  Press(Key::Left);
  Press(Key::Left);
  Press(Key::Backspace);
  // A line break typed into a field of one line becomes a space, and both characters are told as
  // one change.
  Type("\u0073\n");
  EXPECT_EQ(field->Text(), "Zús ān");
  EXPECT_EQ(changes, (Texts{"Zúsān", "Zúān", "Zús ān"}));
  Tap({20, 300});
  EXPECT_FALSE(field->IsTyping());
  EXPECT_FALSE(textInput.isWanted);
  EXPECT_EQ(ends, Texts{"Zús ān"});
}

TEST_F(Writing, SettingTextTellsOnlyRealChanges) {
  field->SetText("a");
  field->SetText("a");
  field->SetTextSilently("b");
  EXPECT_EQ(changes, Texts{"a"});
  EXPECT_EQ(field->Text(), "b");
  // \xFF is no valid UTF-8 and shows as the replacement character, while <b> is shown as written
  // and not read as markup.
  field->SetText("\xFF<b>");
  EXPECT_EQ(field->TextLabel().Layout()->visibleText, "\uFFFD<b>");
}

TEST_F(Writing, ControlZBringsBackWhatWasOverwrittenButNoOtherText) {
  const auto undo = [&] {
    Hold(Key::LeftControl, Letter('Z'));
    return field->Text();
  };
  field->SetText("Old");
  Tap({190, 20});
  for (const auto* key : {" ", "a", "n", "d", " ", "n", "e", "w"}) Type(key);
  Hold(Key::LeftControl, Letter('A'));
  Type("x");
  EXPECT_EQ(undo(), "Old and new");
  EXPECT_EQ(changes.back(), "Old and new");
  // Keys typed one by one are undone by words: " new" goes in one step.
  EXPECT_EQ(undo(), "Old and");
  input.keysHeld = {Key::LeftControl, Key::LeftShift};
  Press(Letter('Z'));
  input.keysHeld.clear();
  EXPECT_EQ(field->Text(), "Old and new");
  Press(Key::Backspace);
  Press(Key::Backspace);
  EXPECT_EQ(undo(), "Old and new");
  // A text set from outside drops the history, or undo would bring the former text back here.
  field->SetTextSilently("Of another point");
  EXPECT_EQ(undo(), "Of another point");
}

TEST_F(Writing, KeysSelectCopyAndReplace) {
  Clipboard::Set("");
  field->SetText("one two three");
  field->Activate();
  Step();
  // The steps build on one another. The caret starts at the end, 13. Control and Left bring it to
  // 8, where the selection is then anchored: Home selects 0 to 8, Right shrinks this to 1 to 8,
  // and End turns it round to 8 to 13.
  const struct {
    Key held, pressed;
    std::string selected;
  } steps[] = {{Key::LeftControl, Key::Left, ""},
               {Key::LeftShift, Key::Home, "one two "},
               {Key::LeftShift, Key::Right, "ne two "},
               {Key::LeftShift, Key::End, "three"},
               {Key::LeftControl, Letter('A'), "one two three"}};
  for (const auto& step : steps) {
    Hold(step.held, step.pressed);
    EXPECT_EQ(field->SelectedText(), step.selected);
  }
  Hold(Key::LeftControl, Letter('X'));
  EXPECT_EQ(field->Text(), "");
  Hold(Key::LeftControl, Letter('V'));
  Hold(Key::LeftControl, Letter('V'));
  EXPECT_EQ(field->Text(), "one two threeone two three");
  Hold(Key::LeftControl, Key::Backspace);
  EXPECT_EQ(field->Text(), "one two threeone two ");

  // Positions outside the text are drawn in to its ends, and Left then goes to the start of the
  // selection.
  field->SelectText(100, -3);
  EXPECT_EQ(field->SelectedText(), field->Text());
  Press(Key::Left);
  EXPECT_EQ(field->Caret(), 0);
}

TEST_F(Writing, ValidatorAndLimitDecideOnTypedCharacters) {
  field->validate = [](const std::string&, int, char32_t character) {
    return character >= '0' && character <= '9' ? character : U'\0';
  };
  field->characterLimit = 4;
  field->Activate();
  Step();
  // The limit lets the first four characters through, 1a2b, and the validator leaves 12 of them.
  // Each accepted digit is told by itself.
  Type("1a2b3");
  EXPECT_EQ(changes, (Texts{"1", "12"})) << "the limit counts what was typed";
  field->validate = nullptr;
  // The x makes three, and the second character needs two units where one is left.
  Type("x\U0001F600");
  EXPECT_EQ(field->Text(), "12x") << "a character of two units isn't split";
  field->SetText("longer than that");
  EXPECT_EQ(field->Text(), "longer than that");
}

TEST_F(Writing, ReturnEndsOneLineAndFeedsSeveral) {
  field->Activate();
  Step();
  Press(Key::Return);
  EXPECT_FALSE(field->IsTyping());
  EXPECT_EQ(ends.size(), 1);

  InputField& note = AddField({0, 100, 200, 70});
  note.multiLine = note.grows = true;
  note.Activate();
  Step();
  for (const char* line : {"one", "two", "three", "four"}) {
    Type(line);
    Press(Key::Return);
  }
  EXPECT_EQ(note.Text(), "one\ntwo\nthree\nfour\n");
  const float lineHeight = note.TextLabel().LineHeight();
  // The last line break opens a fifth, empty line, which counts for the field but not for
  // PreferredHeight.
  EXPECT_NEAR(note.object->GetRect()->Height(), 5 * lineHeight + 20, 0.1f);
  EXPECT_NEAR(note.PreferredHeight(), 4 * lineHeight, 0.1f);
  // Up and End lead from the empty last line to 18, behind "four", in column 4. In "three", which
  // starts at 8, the same column is 8 + 4 = 12.
  Press(Key::Up);
  Press(Key::End);
  Press(Key::Up);
  EXPECT_EQ(note.Caret(), 12) << "the caret keeps its column";
  note.SetText("");
  EXPECT_EQ(note.object->GetRect()->Height(), 70);
}

TEST_F(Writing, TheCaretIsAlwaysSeen) {
  field->SetText("This text is much longer than the field that it has to be written into");
  field->Activate();
  Step();
  const auto caretPlace = [&] { return textInput.cursor.x; };
  // The text keeps 12 from both edges, so the caret at the end of a long text stands at 188.
  EXPECT_NEAR(caretPlace(), 200 - 12, 3);
  Press(Key::Home);
  EXPECT_NEAR(caretPlace(), 12, 3);
  Press(Key::End);
  field->SetText("short");
  Step();
  EXPECT_LT(caretPlace(), 60);
  EXPECT_GT(caretPlace(), 40);
}

TEST_F(Writing, PasswordsShowDotsAndStayOutOfTheClipboard) {
  Clipboard::Set("before");
  field->isPassword = true;
  field->SetText("gehéim");
  EXPECT_EQ(field->TextLabel().Text(), "••••••");
  field->Activate();
  Step();
  Press(Key::Left);
  Press(Key::Left);
  Press(Key::Backspace);
  EXPECT_EQ(field->Text(), "gehim");
  Hold(Key::LeftControl, Letter('A'));
  Hold(Key::LeftControl, Letter('C'));
  EXPECT_EQ(Clipboard::Get(), "before");
}

TEST_F(Writing, AnInputMethodComposesAtTheCaret) {
  field->SetText("ab");
  field->Activate();
  Step();
  Press(Key::Left);
  input.composing = "zu";
  // While something is being composed, Backspace leaves the field's own text alone.
  Press(Key::Backspace);
  EXPECT_EQ(field->TextLabel().Text(), "azub");
  EXPECT_EQ(field->Text(), "ab");
  input.composing.clear();
  Type("足");
  EXPECT_EQ(field->TextLabel().Text(), "a足b");
  input.composing = "san";
  Step();
  // Leaving the field takes the unfinished text over at the caret, behind the character typed
  // before.
  Tap({20, 300});
  EXPECT_EQ(ends, Texts{"a足sanb"});
}

TEST_F(Writing, AFingerScrollsWhatTheFieldStandsIn) {
  SceneObject& view = Add("View", {0, 100, 400, 200});
  SceneObject& content = Add("Content", {0, 0, 400, 1000}, &view);
  view.Add<ScrollView>().content = content.GetRect();
  InputField& inside = AddField({0, 0, 300, 100}, &content);
  inside.SetText("word and more");
  Drag({100, 180}, {100, 130});
  EXPECT_FALSE(inside.IsTyping());
  EXPECT_GT(content.GetRect()->AnchoredPosition().y, 20);

  // Twice on a word selects it.
  const float top = 150 - content.GetRect()->AnchoredPosition().y;
  // The place is 50 below the field's upper edge however far the drag has scrolled; after 30, for
  // example, top is 120.
  Tap({20, top});
  Tap({20, top});
  EXPECT_EQ(inside.SelectedText(), "word");
}

TEST_F(Writing, TheMouseSelectsByDragging) {
  field->SetText("word and more");
  input.hasMouse = true;
  const auto at = [](float x) { return Vec2(x, 800 - 22); };
  input.mousePosition = at(13);
  input.buttonDown[0] = input.buttonHeld[0] = true;
  Step();
  // The press lasts one frame while the button stays held, which makes the following moves a drag.
  input.buttonDown[0] = false;
  for (const float x : {30.f, 100.f, 190.f}) {
    input.mousePosition = at(x);
    Step();
  }
  EXPECT_EQ(field->SelectedText(), "word and more");
  input.buttonUp[0] = true;
  Step();
  EXPECT_EQ(field->SelectedText(), "word and more");
}

TEST_F(Writing, AClickGoesOnWritingAfterEscape) {
  field->SetText("word");
  field->Activate();
  field->Deactivate();
  input.hasMouse = true;
  input.mousePosition = {13, 800 - 22};
  input.buttonDown[0] = true;
  Step();
  input.buttonDown[0] = false;
  input.buttonUp[0] = true;
  Step();
  EXPECT_TRUE(field->IsTyping());
  EXPECT_EQ(field->Caret(), 0);
}

TEST_F(Writing, ALabelMeasuresAtOnceAndFindsLinks) {
  auto& label = Add("Label", {0, 100, 80, 200}).Add<Label>();
  label.SetText("Go to <link=\"ST 36\">Zúsānlǐ</link>");
  // Measured without a Step. In a width of 80 the text breaks in two and the link lies in the
  // second line, so 27 below the upper edge hits it and 9 doesn't.
  const float one = label.PreferredHeight();
  EXPECT_GT(label.PreferredWidth(), 80);
  EXPECT_NEAR(one, 2 * label.LineHeight(), 0.1f);
  EXPECT_NEAR(label.PreferredHeight("x"), label.LineHeight(), 0.1f);
  EXPECT_EQ(label.LinkAt({10, 800 - 100 - 27}), 0);
  EXPECT_EQ(label.LinkAt({10, 800 - 100 - 9}), -1);
  EXPECT_EQ(label.Layout()->links[0].id, "ST 36");
  label.SetStyle({.size = 20, .lineHeight = 30});
  label.SetFontSize(10);
  // The line height follows the font size in proportion: 10 * 30 / 20 = 15.
  EXPECT_EQ(label.LineHeight(), 15);
}
