/*
 * Resizes the running app to small windows and measures whether the bars stay apart and the texts
 * keep within their labels. SetUp switches language and size first, so each test measures under
 * these settings. The tests then select, tap and compare rectangles on the screen, with one unit
 * of slack where rounding could matter.
 */
#include "engine/system/screen.h"
#include "engine/ui/label.h"
#include "settings/setting.h"
#include "tests/support/on_screen.h"
#include "tests/support/running_app.h"

namespace {

// The longest words at the largest size.
struct SmallWindows : RunningApp {
  void SetUp() override {
    Start();
    for (const std::string name : {"languageGerman", "sizeLarge"}) {
      Await(Assets::Find<Setting>("value:" + name)->SetAndSave());
    }
  }
  // Counts only what reaches in by more than one unit on both axes: with a ending at 100, b
  // starting at 99 is still apart, while at 98 it overlaps.
  static bool Overlap(const Rect& a, const Rect& b) {
    return a.x + 1 < b.Right() && b.x + 1 < a.Right() && a.y + 1 < b.Top() && b.y + 1 < a.Top();
  }
  static Rect PlaceOf(const std::string& path) {
    return OnScreen::ScreenRect(Find("Interface/" + path));
  }

  static void ExpectBarsApart() {
    const std::string bars[] = {"TopBar/History", "ViewPill/Buttons", "SelectionOptions/Options",
                                "SelectionBar"};
    for (const auto& one : bars) {
      for (const auto& other : bars) {
        // Comparing the names keeps one order of each pair and drops a bar against itself, so four
        // bars give six pairs.
        if (one >= other || !IsVisible("Interface/" + one) || !IsVisible("Interface/" + other))
          continue;
        EXPECT_FALSE(Overlap(PlaceOf(one), PlaceOf(other))) << one << " and " << other;
      }
    }
  }
};

}  // namespace

TEST_F(SmallWindows, NoBarCoversAnotherOrLeavesTheWindow) {
  Select("KID_26");
  for (const auto& [width, height] : {std::pair(360, 640), {400, 800}, {380, 740}, {640, 360}}) {
    SCOPED_TRACE(width);
    Resize(width, height);
    Settle();
    ExpectBarsApart();
    EXPECT_LE(PlaceOf("SelectionOptions/Options/Pin").Right(), screen.width);
    const auto& code = *Find("Interface/SelectionBar/Title/Names/Top/Plate/Code").Get<Label>();
    EXPECT_GE(code.object->GetRect()->Width() + 1, code.PreferredWidth());
    Tap("Interface/SelectionBar/Title/Details");
    ExpectBarsApart();
    // Closes the details, so that the next size starts from the plain bars.
    Press(Key::Escape);
  }
}

TEST_F(SmallWindows, NoNameOfASettingBreaksInAWord) {
  Resize(360, 640);
  Tap("Interface/TopBar/Menu/Button");
  Tap("Interface/SideMenu/Tabs/Settings");
  int words = 0;
  for (const auto* label : Find("Interface/SideMenu/Pages/Settings").GetAllBelow<Label>(false)) {
    // A name with a space may break there, so just single words are measured; the count at the end
    // proves that some were.
    if (label->object->name != "Name" || label->Text().find(' ') != std::string::npos) continue;
    ++words;
    EXPECT_GE(label->object->GetRect()->Width() + 1, label->PreferredWidth()) << label->Text();
  }
  EXPECT_GE(words, 4);
}

TEST_F(SmallWindows, ALongNameIsSetSmallerAndTheNextOneLargeAgain) {
  Resize(360, 640);
  const auto& name = *Find("Interface/SelectionBar/Title/Names/Top/Name").Get<Label>();
  const float fullSize = name.FontSize();
  for (const std::string part : {"REN", "SP_6", "LI_4"}) {
    Select(part);
    EXPECT_LE(name.PreferredWidth(), name.object->GetRect()->Width()) << part;
  }
  // LI_4 comes last in the list for this: its name has to be back at the size read before the
  // first selection.
  EXPECT_EQ(name.FontSize(), fullSize);
}
