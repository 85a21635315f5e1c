/*
 * Switches the colours of the interface by writing a theme's values into shared colour assets. The
 * manager finds the theme, lets it write its colours and then raises OnThemeChange, on which
 * enabled binders copy the new colour to their elements. Roles are matched by asset, and the two
 * looked up for links and toggles by the asset's name.
 */
#include "interface/screen/color_themes.h"

#include <algorithm>

#include "engine/core/redraw.h"
#include "utilities/text/colors.h"

namespace {

constexpr const char* noTheme = "current theme is null!";

}  // namespace

void UIColorTheme::SetTheme() const {
  Log::Debug("set ui color theme: " + name);
  for (const UIColor& role : themeUIColors) {
    if (role.colorAsset) role.colorAsset->color = role.color;
  }
  RequestSceneDraw();
}

const UIColor* UIColorTheme::Find(const std::string& role) const {
  if (themeUIColors.empty()) {
    Log::Error("theme does not have associated colors..");
    return nullptr;
  }
  const auto found = std::ranges::find_if(themeUIColors, [&](const UIColor& each) {
    return each.colorAsset && each.colorAsset->name == role;
  });
  return found == themeUIColors.end() ? nullptr : &*found;
}

// With red for A and blue for B in the theme, and B and C in the manager, the result is blue for B
// and the default white for C. Roles match by asset, so a changed category is just taken over.
void UIColorTheme::Setup() {
  Log::Debug("update theme color items, to match manager: " + name);
  const auto& roles = UIColorManager::Get().uiColors;
  for (const UIColor& role : roles) {
    bool isNew = true;
    for (UIColor& own : themeUIColors) {
      if (own.colorAsset != role.colorAsset) continue;
      own.category = role.category;
      isNew = false;
    }
    if (!isNew) continue;
    Log::Debug("found new color to add to theme");
    themeUIColors.emplace_back(role.category, role.colorAsset.Get());
  }
  std::erase_if(themeUIColors, [&](const UIColor& own) {
    return std::ranges::find(roles, own.colorAsset, &UIColor::colorAsset) == roles.end();
  });
}

Task<> UIColorManager::Initialize() {
  IsInitialized() = false;
  currentTheme = nullptr;
  hyperlinkColorCode_.clear();
  co_return;
}

void UIColorManager::SetTheme(const std::string& theme) {
  Log::Info("set theme: " + theme);
  const auto found = std::ranges::find_if(
      themes, [&](const Ref<UIColorTheme>& each) { return each && each->name == theme; });
  if (found == themes.end()) return Log::Error("failed to load theme by name, could not find");
  // Only this way by name skips a theme that is already set; the overload below writes it again
  // and raises the event.
  if (*found == currentTheme) return Log::Info("already set this theme, dont set twice");
  SetTheme(found->Get());
}

void UIColorManager::SetTheme(UIColorTheme* theme) {
  if (!theme) return;
  currentTheme = theme;
  hyperlinkColorCode_.clear();  // before anybody asks for the new one
  // The assets have to hold the new colours before OnThemeChange, since its listeners read them at
  // once.
  theme->SetTheme();
  IsInitialized() = true;
  OnThemeChange();
}

const UIColor* UIColorManager::GetHyperlinkColor() const {
  if (currentTheme) return currentTheme->GetHyperlinkColor();
  Log::Error(noTheme);
  return nullptr;
}
const UIColor* UIColorManager::GetToggleActiveColor() const {
  if (currentTheme) return currentTheme->GetToggleActiveColor();
  Log::Error(noTheme);
  return nullptr;
}

std::string UIColorManager::GetHyperlinkColorCode() {
  if (!hyperlinkColorCode_.empty()) return hyperlinkColorCode_;
  const UIColor* link = GetHyperlinkColor();
  // A missing theme was already logged by GetHyperlinkColor, so this reports only a theme without
  // the role.
  if (currentTheme && !link) Log::Error("hyperlink ui color is null!");
  // The fallback isn't stored, so the next call after a theme is set finds the real colour.
  if (!link) return "blue";
  hyperlinkColorCode_ = "#" + ToHexWithAlpha(link->color);
  return hyperlinkColorCode_;
}

void UIColorBinder::OnEnable() {
  ListenWhileEnabled<&UIColorBinder::SetColor>(UIColorManager::OnThemeChange);
  // Makes up for theme changes that were missed while the binder was disabled.
  SetColor();
}

bool UIColorBinder::IsSame(const Color& a, const Color& b) {
  const Vec4 way(a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a);
  // Compares the squared distance over all four channels, so colours within about 0.00001 are the
  // same. A single step of 1/255 in one channel gives about 0.000015 squared and counts as
  // different.
  return glm::dot(way, way) < 9.99999944e-11f;
}
