#pragma once
#include <string>
#include <vector>

#include "engine/render/camera.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "kit/core/event_kit.h"
#include "kit/core/singleton_asset.h"

// A role of a colour: the shared asset that everything drawn in that role reads, and what a theme
// writes into it.
struct UIColor {
  UIColor() = default;
  UIColor(std::string roleCategory, ColorAsset* asset)
      : category(std::move(roleCategory)), colorAsset(asset) {}

  std::string category;  // "text" or "image"
  Ref<ColorAsset> colorAsset;
  Color color = white;
  RECORD_FIELDS(category, colorAsset, color)
};

class UIColorTheme : public Asset {
 public:
  FIELDS(Asset, textHighlightColorName, themeUIColors)
  std::string textHighlightColorName;  // for authors
  std::vector<UIColor> themeUIColors;

  void SetTheme() const;
  const UIColor* GetHyperlinkColor() const { return Find("text_hyperLink"); }
  const UIColor* GetToggleActiveColor() const { return Find("Icon_toggleActive"); }
  // Takes over the manager's roles and keeps the colours of those that it has: for authors.
  void Setup();

 private:
  const UIColor* Find(const std::string& role) const;
};

// Knows all themes and which one is in use.
class UIColorManager : public SingletonAsset<UIColorManager> {
 public:
  FIELDS(SingletonAsset<>, uiColors, categories, themes)
  std::vector<UIColor> uiColors;  // the roles that every theme has
  std::vector<std::string> categories{"text", "image"};
  std::vector<Ref<UIColorTheme>> themes;

  // What was drawn or written in the old colours is out of date.
  inline static Event<> OnThemeChange;
  Ref<UIColorTheme> currentTheme;  // none until one is set

  Task<> Initialize() override;
  void DeInitialize() override { IsInitialized() = false; }

  void SetTheme(const std::string& theme);  // by name
  void SetTheme(UIColorTheme* theme);
  const UIColor* GetHyperlinkColor() const;
  const UIColor* GetToggleActiveColor() const;
  std::string GetHyperlinkColorCode();  // for markup: "#RRGGBBAA", or "blue" without a theme

 private:
  std::string hyperlinkColorCode_;
};

// Keeps the colour of one element equal to a role. Elements of scene data need none: they name the
// role as their colour.
class UIColorBinder : public Component {
 public:
  FIELDS(Component, uiColor)
  OPERATIONS(Component, SetColor)
  Ref<ColorAsset> uiColor;

  virtual std::string GetEditorPickCategory() const { return ""; }
  void SetColor() { SetColorOf(*uiColor); }
  virtual void SetColorOf(const ColorAsset& asset) = 0;
  void OnEnable() override;

 protected:
  static bool IsSame(const Color& a, const Color& b);
};

template <class Element>
class ElementColorBinder : public UIColorBinder {
 public:
  static constexpr bool isLabel = std::derived_from<Element, AnyLabel>;
  static constexpr bool isCamera = std::same_as<Element, Camera>;

  void VisitFields(FieldVisitor& visit) override {
    UIColorBinder::VisitFields(visit);
    visit(isLabel ? "text" : isCamera ? "camera" : "image", element);
  }
  Ref<Element> element;  // else the one beside it

  std::string GetEditorPickCategory() const override { return isLabel ? "text" : "image"; }
  void SetColorOf(const ColorAsset& asset) override {
    if (!element) element = object->template Get<Element>();
    if constexpr (isCamera) {
      if (!IsSame(element->background, asset.color)) element->background = asset.color;
    } else {
      if (!IsSame(element->GetColor(), asset.color)) element->SetColor(asset.color);
    }
  }
};
using UICameraBackgroundBinder = ElementColorBinder<Camera>;
using UIImageColorBinder = ElementColorBinder<Image>;
using UIRawImageColorBinder = ElementColorBinder<RawImage>;
using UIRichTextColorBinder = ElementColorBinder<Label>;
using UITextColorBinder = ElementColorBinder<PlainLabel>;
