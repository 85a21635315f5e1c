#pragma once
#include <string>
#include <vector>

#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "localization/interface_localizers.h"

// Colours in markup that follow the theme: of links, of what may do harm, and behind what a search
// has found.
std::string ColorLinks(const std::string& text);
std::string ColorCaution(const std::string& text);  // the whole
std::string ColorMatches(const std::string& text);  // marked by StringUtilities

// Reports clicks on the links of a label, with id, visible text and place among them.
class RichTextLinkClickHandler : public Component, public virtual IClickHandler {
 public:
  FIELDS(Component, label, linkButton)
  OwnRef<Label> label;
  // A template. A copy lies over each link, for the keyboard, the mouse and a finger's width.
  Ref<Button> linkButton;

  Event<const std::string&, const std::string&, int> OnLinkClicked;

  void SetText(const std::string& text);  // and makes the label as high as its text
  void OnPointerClick(const PointerEvent& event) override;
  void OnCreate() override;
  void OnLateFrame() override;
  void OnRectChanged() override { PlaceButtons(); }

 private:
  void Report(int index);
  void PlaceButtons();
  void AddButton();

  std::vector<Ref<Button>> buttons_;
  std::string placedFor_;  // the text
};

// Colours what is underlined in a label, each time that it has been translated.
class UnderlineColorizer : public Component {
 public:
  FIELDS(Component, runAfterLocalization, color, text)
  OwnRef<LocalizeUI> runAfterLocalization;
  ColorValue color;
  OwnRef<Label> text;

  void ColorUnderlinedText();
  void OnCreate() override;
};

// Turns a label in the 3D scene towards the camera, about the axes that are on.
class TextFaceCamera : public Component {
 public:
  FIELDS(Component, rotateLocalX, rotateLocalY, rotateLocalZ, flip)
  bool rotateLocalX = false, rotateLocalY = true, rotateLocalZ = false;
  bool flip = true;

  void RotateToCamera();
  void OnStart() override;
  void OnLateFrame() override { RotateToCamera(); }

 private:
  Quat initialLocalRotation_{1, 0, 0, 0};
};

// A piece of text with a caption of its own, and objects that stand for its presence.
class LabelSegmentDisplayer : public Component {
 public:
  FIELDS(Component, label, showIfGotTextElseHide, showIfNoTextElseHide, prefix_optional, boldPrefix,
         addEqualsPrefix)
  OwnRef<Label> label;
  Ref<SceneObject> showIfGotTextElseHide, showIfNoTextElseHide;
  LocalizeableStringValue prefix_optional;
  bool boldPrefix = true;
  bool addEqualsPrefix = true;  // a colon

  void Setup(const std::string& text) { text_ = text; }
  void Display();
  void Hide() { ShowPresence(false); }

 private:
  void ShowPresence(bool hasText) const;

  std::string text_;
};

// Spreads texts over the segments that there are.
class LabelSegmentListDisplayer : public Component {
 public:
  FIELDS(Component, labelSegmentDisplayers, showIfGotAnyTextsElseHide)
  std::vector<Ref<LabelSegmentDisplayer>> labelSegmentDisplayers;
  Ref<SceneObject> showIfGotAnyTextsElseHide;

  void Setup(std::vector<std::string> texts) { texts_ = std::move(texts); }
  void Display();

 private:
  std::vector<std::string> texts_;
};
