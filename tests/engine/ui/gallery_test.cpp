// Every control in every state, in both themes and for both sizes.
#include "engine/ui/dropdown.h"
#include "engine/ui/icon.h"
#include "engine/ui/input_field.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "tests/support/picture_test.h"

namespace {

// One line of the picture: a template shown once in each state. The measures are only printed
// beside it and compared with nothing, so they have to be kept in step with the template by hand.
struct Sample {
  std::string title;
  std::string measures;
  std::string control;  // its template
  std::string text;
  std::string icon;
  // Of the line, not of the control, which is centred in it.
  float height = 64;
  float width = 0;  // 0: its own
};

// The main button has to stay first, because the test reads its colours from the first line. The
// heights add up to 988, so from 60 on the lines end at 1048 of the canvas's 1158, and one more of
// 64 fits.
const std::vector<Sample> samples{
    {"Main button", "44 high, radius 12, side 18, 15 semibold", "main-button", "Create"},
    {"Second button", "Same, inset fill", "second-button", "Create"},
    {"Text button", "Same, no fill", "text-button", "Create"},
    {"Delete button", "Same, error fill", "delete-button", "Create"},
    {"Icon button", "44 x 44, radius 12, icon 24", "icon-toggle", "", "star_border"},
    {"Bar button", "56 high, radius 10, icon 23, text 11", "bar-toggle", "Meridians", "timeline",
     76},
    {"View option", "36 high in a 44 bar, radius 10, icon 20", "view-option", "X-ray", "blur_on"},
    {"Point chip", "32 high, at least 60 wide, radius 10", "point-chip", "ST 36"},
    {"Tab", "44 high, side 12, line 3 high", "tab", "Location"},
    {"Switch", "48 x 28, knob 22", "switch"},
    {"Text field", "44 high, radius 12, side 12, border 1", "text-field", "Name", "", 64, 132},
    {"Drop-down", "44 high, radius 12, icon 22", "drop-down", "English", "", 64, 132},
    {"Quiz answer", "52 high, radius 14", "quiz-answer", "P 6 Nèiguān", "", 72, 136},
    {"List row", "56 high, line 1 below", "list-row", "", "", 72, 140},
    {"Slider", "Line 4, knob 22", "slider"},
};

// StateCount has to stay last, as it bounds the loops, and stateNames follows the same order.
enum State { Normal, Hover, Pressed, Selected, Disabled, Focus, StateCount };
constexpr const char* stateNames[] = {"Normal",   "Hover",    "Pressed",
                                      "Selected", "Disabled", "Focus"};

// The ring, for many at once.
struct Ring : Graphic {
  // The control is used unchecked, so a Ring belongs on an object that has one, as in Show.
  void Paint(Painter& painter) override { object->Get<Control>()->PaintFocus(painter); }
};

// Sets what a state needs for real, such as the text of a field, then hands the look to ShowState.
// Focus gets a Ring and otherwise the same four zeros as Normal. The casts give null for other
// kinds of control, which skips their step.
void Show(Control& control, State state) {
  if (state == Disabled) control.SetInteractable(false);
  if (state == Focus) control.object->Add<Ring>();
  auto* toggle = dynamic_cast<Toggle*>(&control);
  if (state == Selected && toggle) toggle->SetOn(true);
  auto* field = dynamic_cast<AnyInputField*>(&control);
  if (state == Selected && field) field->SetText("Tired legs");
  if (auto* slider = dynamic_cast<Slider*>(&control))
    slider->SetValue(state == Pressed ? 0.55f : 0.4f);
  control.ShowState({.selected = state == Selected ? 1.f : 0.f,
                     .disabled = state == Disabled ? 1.f : 0.f,
                     .hovered = state == Hover ? 1.f : 0.f,
                     .pressed = state == Pressed ? 1.f : 0.f});
}

}  // namespace

class Gallery : public PictureTest {
 protected:
  // Puts text and icon where the kind of control keeps them. Fields and drop-downs return early,
  // so the general step at the end doesn't touch their labels. In that step an empty text leaves
  // the template's own.
  static void Fill(SceneObject& element, const Sample& sample) {
    if (element.Get<AnyInputField>()) {
      // The text goes into the hint; the field itself gets none until Show writes into the
      // selected one.
      return element.Child("Hint").Get<Label>()->SetText(sample.text);
    }
    if (auto* dropdown = element.Get<AnyDropdown>()) return dropdown->SetOptions({sample.text});
    if (sample.title == "List row") {
      Write("text-control", "SP 6", element, {10, 18}, 40);
      Write("text-reading", "Sānyīnjiāo", element, {55, 6}, 100);
      Write("text-second", "Meeting…", element, {55, 30}, 100);
    }
    if (auto* icon = element.GetBelow<Icon>(); icon && !sample.icon.empty()) {
      icon->SetName(sample.icon);
      if (sample.icon == "star_border") icon->selectedName = "star";
    }
    if (auto* label = element.GetBelow<Label>(); label && !sample.text.empty()) {
      label->SetText(sample.text);
    }
  }
  static void AddSample(SceneObject& page, const Sample& sample, float y) {
    SceneObject& line = SceneObject::Create("Line", &page);
    line.Add<Image>().SetColor(Tint(Assets::Find<ColorAsset>("value:stroke")));
    PlaceFromTopLeft(line, {24, y, 1132, 1});
    // Both texts stand around the middle of the line: for y 60 and height 64 at 75 and 95.
    Write("text-control", sample.title, page, {24, y + sample.height / 2 - 17}, 200);
    Write("text-bar", sample.measures, page, {24, y + sample.height / 2 + 3}, 214);
    for (int state = 0; state < StateCount; ++state) {
      // Columns are 152 apart, so the widest set width, 140, leaves 12 between two controls.
      SceneObject& element = Use(sample.control, page, {252 + 152 * static_cast<float>(state), 0});
      if (sample.width > 0) element.GetRect()->SetWidth(sample.width);
      Fill(element, sample);
      Show(*element.Get<Control>(), static_cast<State>(state));
      RectTransform& rect = *element.GetRect();
      // The height is known only once the control is there, so its place is set afterwards: 44
      // high in a line of 64 at y 60 gives 60 + 10 = 70. Anchored positions count upwards, hence
      // the minus below.
      const float middle = y + (sample.height - rect.Height()) / 2;
      rect.SetAnchoredPosition({rect.AnchoredPosition().x, -middle});
    }
  }
  static SceneObject& AddTo(SceneObject& stack, const std::string& source,
                            const std::string& text) {
    SceneObject& copy = Use(source, stack, {0, 0});
    Fill(copy, {.text = text});
    return copy;
  }
};

TEST_F(Gallery, ControlsInAllStates) {
  for (const std::string theme : {"light", "dark"}) {
    ApplyTheme(theme);
    SceneObject& canvas = Start(1180, 1158);
    Write("text-heading", "Controls", canvas, {24, 28}, 200);
    for (int i = 0; i < StateCount; ++i) {
      Write("text-section", stateNames[i], canvas, {252 + 152 * static_cast<float>(i), 30}, 100);
    }
    float y = 60;
    for (const Sample& sample : samples) {
      AddSample(canvas, sample, y);
      y += sample.height;
    }
    const Texture& picture = Draw("controls-" + theme);
    const auto fillOf = [&](State state) {  // of the main button
      // The picture has two pixels to a unit and is read from the lower edge. 92 is the middle of
      // the first line (60 + 32), and 260 is 8 inside the button's left edge, beside its text.
      // Pressed, for example, is read at x 2 * (260 + 304) = 1128.
      return picture.GetPixel(2 * (260 + 152 * state), picture.Height() - 2 * 92);
    };
    EXPECT_EQ(fillOf(Normal), Assets::Find<ColorAsset>("value:accent")->color);
    EXPECT_EQ(fillOf(Pressed), Assets::Find<ColorAsset>("value:accentHi")->color);
    EXPECT_EQ(fillOf(Disabled), Assets::Find<ColorAsset>("value:inset")->color);
    // The next theme starts from an empty world, as colours are taken while the canvas is built.
    world.Clear();
  }
}

// What a page looks like that uses them.
TEST_F(Gallery, APageOnAPhoneAndOnADesktop) {
  const Vec2 sizes[] = {{400, 800}, {1180, 760}};
  for (const std::string theme : {"light", "dark"}) {
    for (const Vec2 size : sizes) {
      ApplyTheme(theme);
      SceneObject& canvas = Start(static_cast<int>(size.x), static_cast<int>(size.y));
      SceneObject& page = Use("scroll-page", canvas, {0, 0});
      PlaceFromTopLeft(page, {0, 0, 400, size.y});
      SceneObject& content = page.Child("Content");
      content.Get<Stack>()->spacing = 16;
      AddTo(content, "text-title", "Saved view");
      AddTo(
          content, "text-reading",
          "A view keeps the side, the distance and what is shown. It comes back with one tap, and "
          "nothing else changes.");
      AddTo(content, "text-field", "Title");
      SceneObject& choice = AddTo(content, "segment-switch", "");
      for (const char* text : {"Slow", "Normal", "Fast"}) AddTo(choice, "segment", text);
      // Index 1 is "Normal", so the segments have to be added before this.
      choice.GetInChildren<Toggle>()[1]->SetOn(true);
      AddTo(content, "drop-down", "")
          .Get<AnyDropdown>()
          ->SetOptions({"English", "Deutsch", "中文"});
      AddTo(content, "main-button", "Save this view").Get<Stack>()->SetFit(Fit::None);
      AddTo(content, "second-button", "Cancel").Get<Stack>()->SetFit(Fit::None);
      // Texts can be compared with their places only after the layout.
      Layout::Run();
      ExpectTextsToFit(page);
      // Only the wide size shows the list open, and after the check of the texts, which therefore
      // doesn't cover it.
      if (size.x > size.y) content.GetBelow<AnyDropdown>()->Open();
      Draw("page-" + theme + "-" + std::to_string(static_cast<int>(size.x)));
      world.Clear();
    }
  }
}
