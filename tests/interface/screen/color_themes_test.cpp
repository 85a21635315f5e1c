/*
 * Checks that choosing a theme carries its colors to whatever shows them. The manager writes the
 * colors of the chosen theme into shared role assets, binders pass a role's color on to an image,
 * a camera or a label, and OnThemeChange tells other listeners. The two themes of the fixture
 * differ only in the color of the link role, so red stands for "day" and blue for "night".
 */
#include "interface/screen/color_themes.h"

#include "tests/support/kit_test.h"

namespace {

constexpr Color red{1, 0, 0, 1}, blue{0, 0, 1, 1};

struct Themes : KitTest {
  void SetUp() override {
    manager = &AddManager<UIColorManager>();
    link = AddRole("text_hyperLink");
    manager->uiColors = {{"text", link}, {"image", AddRole("surface")}};
    AddTheme("day", red);
    AddTheme("night", blue);
  }
  static ColorAsset* AddRole(const std::string& name) {
    const auto role = std::make_shared<ColorAsset>();
    role->name = name;
    Assets::Put("value:" + name, role);
    return role.get();
  }
  void AddTheme(const std::string& name, const Color& linkColor) const {
    const auto theme = std::make_shared<UIColorTheme>();
    theme->name = name;
    // The first entry names no role; Setup must still end with one entry for each role of the
    // manager.
    theme->themeUIColors = {UIColor(), {"", link}};
    theme->themeUIColors.back().color = linkColor;
    Assets::Put("value:" + name, theme);
    manager->themes.emplace_back(theme.get());
  }
  UIColorManager* manager = nullptr;
  ColorAsset* link = nullptr;
};

}  // namespace

TEST_F(Themes, ASwitchReachesRolesElementsAndTextsThatWaitForIt) {
  std::vector<std::string> codes;
  const auto disconnect = UIColorManager::OnThemeChange.Connect(
      manager, [&] { codes.push_back(manager->GetHyperlinkColorCode()); });
  auto& binder = Add<UIImageColorBinder>();
  auto& image = binder.object->Add<Image>();
  binder.uiColor = link;
  EXPECT_EQ(manager->GetHyperlinkColorCode(), "blue");  // no theme yet
  // Four switches give two codes: the second "night" changes nothing and "dusk" is no registered
  // theme, so neither is told and "night" stays current.
  for (const std::string name : {"day", "night", "night", "dusk"}) manager->SetTheme(name);
  EXPECT_EQ(codes, (std::vector<std::string>{"#FF0000FF", "#0000FFFF"}));
  EXPECT_EQ(link->color, blue);
  EXPECT_EQ(image.GetColor().Get(), blue);
  EXPECT_EQ(manager->currentTheme->name, "night");

  // A binder that is off misses the switch and fetches the role's present color when it is turned
  // on again.
  binder.SetEnabled(false);
  manager->SetTheme("day");
  EXPECT_EQ(image.GetColor().Get(), blue);
  binder.SetEnabled(true);
  EXPECT_EQ(image.GetColor().Get(), red);
  // The signal is static and its handler writes to a local vector, so it must be cut off before
  // that vector goes.
  disconnect();
}

TEST_F(Themes, ASwitchReachesACameraAndALabel) {
  auto& camera = Add<Camera>();
  auto& label = Add<Label>();
  camera.object->Add<UICameraBackgroundBinder>().uiColor = link;
  label.object->Add<UIRichTextColorBinder>().uiColor = link;
  manager->SetTheme("night");
  EXPECT_EQ(camera.background.Get(), blue);
  EXPECT_EQ(label.GetColor().Get(), blue);
}

TEST_F(Themes, AThemeTakesOverTheRolesAndKeepsItsColours) {
  UIColorTheme& theme = *manager->themes.front();
  // "old" claims the category that the manager gives to the link role, so it has to give way while
  // the link's red survives.
  theme.themeUIColors.emplace_back("text", AddRole("old"));
  theme.Setup();
  ASSERT_EQ(theme.themeUIColors.size(), 2u);
  EXPECT_EQ(theme.themeUIColors[0].category, "text");
  EXPECT_EQ(theme.themeUIColors[0].color, red);
  EXPECT_EQ(theme.themeUIColors[1].colorAsset->name, "surface");
}
