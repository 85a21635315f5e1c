/*
 * Adds theme-coloured markup to texts, makes the links in a label clickable, and shows text
 * segments with captions. A click on the label itself and one on a button laid over a link both
 * end in Report, which fires OnLinkClicked. The buttons follow the label: they are placed again
 * when its text or rectangle changes. The segment displayers take their text through Setup and
 * show it only on Display. The rest colours underlined text after localization and turns 3D labels
 * to the camera.
 */
#include "interface/texts/text_links.h"

#include <cmath>

#include "engine/core/log.h"
#include "engine/render/camera.h"
#include "engine/text/fonts.h"
#include "interface/screen/color_themes.h"
#include "utilities/text/colors.h"
#include "utilities/text/pattern.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/text.h"

namespace {

// Gives the names link, match and caution, which the markup below uses, their colours from the
// current theme. It registers for theme changes first and then sets the colours once itself, as no
// change may come.
class MarkupColors : public Object {
 public:
  MarkupColors() {
    UIColorManager::OnThemeChange.Add<&MarkupColors::Update>(this);
    Update();
  }

 private:
  void Update() {
    Set("link", "value:text_hyperLink");
    Set("match", "value:mark");
    Set("caution", "value:warn");
  }
  static void Set(const std::string& name, const std::string& role) {
    if (const auto* asset = Assets::Find<ColorAsset>(role))
      Fonts::SetMarkupColor(name, asset->color);
  }
};
// The static is built on the first call and lives until the program ends, so the theme listener is
// added only once.
void KeepMarkupColors() { static MarkupColors colors; }

}  // namespace

std::string ColorLinks(const std::string& text) {
  // The lazy match ends at the nearest closing tag, so two links in one text are wrapped
  // separately, and a link may run over a line break.
  static const Pattern link("<link=[^>]+>.*?</link>", Pattern::DotMatchesAll);
  if (text.find("<link=") == std::string::npos) return text;
  KeepMarkupColors();
  // "<link=ST_36>ST 36</link>" becomes "<color=link><nobr><link=ST_36>ST
  // 36</link></nobr></color>".
  return link.Replace(text, [](const Pattern::Match& match) {
    return "<color=link><nobr>" + std::string(match.groups[0]) + "</nobr></color>";
  });
}

std::string ColorCaution(const std::string& text) {
  KeepMarkupColors();
  return "<color=caution>" + text + "</color>";
}

std::string ColorMatches(const std::string& text) {
  if (text.find("<b><color=red>") == std::string::npos) return text;
  KeepMarkupColors();
  return ReplaceAll(ReplaceAll(text, "<b><color=red>", "<mark=match>"), "</color></b>", "</mark>");
}

void RichTextLinkClickHandler::OnCreate() {
  if (label) {
    label->raycastTarget = true;  // the text templates let touches through
  } else {
    Log::Error("the link click handler of " + object->name + " needs a rich-text label");
  }
}

void RichTextLinkClickHandler::SetText(const std::string& text) {
  if (!label) return Log::Error("the label of " + object->name + " is not assigned");
  label->SetText(text);
  // The height is measured after the text is set, since it depends on the new text.
  label->GetRect().SetHeight(label->PreferredHeight());
}

void RichTextLinkClickHandler::OnPointerClick(const PointerEvent& event) {
  if (label) Report(label->LinkAt(event.position));
}

// Indices outside the current links are dropped, which covers a click beside any link as well as a
// button whose link is gone.
void RichTextLinkClickHandler::Report(int index) {
  if (index < 0 || index >= std::ssize(label->Layout()->links)) return;
  // A copy, so id and text stay valid even if a listener gives the label a new text.
  const TextLayout::Link link = label->Layout()->links[static_cast<size_t>(index)];
  Log::Debug(object->name + ": clicked link '" + link.id + "' with text '" + link.text + "'");
  OnLinkClicked(link.id, link.text, index);
}

void RichTextLinkClickHandler::OnLateFrame() {
  if (label && linkButton && label->Text() != placedFor_) PlaceButtons();
}

// A link that goes on in the next line has its button on the first piece.
void RichTextLinkClickHandler::PlaceButtons() {
  if (!label || !linkButton) return;
  // Noted before the early return, so a text without links is not searched again each frame.
  placedFor_ = label->Text();
  if (buttons_.empty() && placedFor_.find("<link=") == std::string::npos) return;
  const auto layout = label->Layout();
  while (buttons_.size() < layout->links.size()) AddButton();
  // Buttons are never removed, only hidden. If a text with five links gives way to one with two,
  // buttons 2 to 4 are switched off and wait for reuse.
  for (size_t i = 0; i < buttons_.size(); ++i) {
    const bool isShown = i < layout->links.size() && !layout->links[i].rects.empty();
    buttons_[i]->object->SetActive(isShown);
    if (!isShown) continue;
    constexpr Vec2 margin(2, 0);
    const Rect& piece = layout->links[i].rects.front();
    // Link pieces count y downwards and local positions upwards, hence the minus. The margin
    // widens both sides: a piece at x 10 and 50 wide gets a button from 8 to 62.
    const Vec2 corner = label->Origin() + Vec2(piece.x, -piece.y) - margin;
    RectTransform& rect = *buttons_[i]->object->GetRect();
    rect.SetSizeDelta(piece.Size() + 2.f * margin);
    rect.SetLocalPosition({corner, 0});
  }
}

void RichTextLinkClickHandler::AddButton() {
  auto* button = SceneObject::Copy(*linkButton->object, &*label->object).Get<Button>();
  button->OnClick.Connect(this,
                          [this, index = static_cast<int>(buttons_.size())] { Report(index); });
  buttons_.emplace_back(button);
}

void UnderlineColorizer::OnCreate() {
  if (!runAfterLocalization) return;
  ListenForLife<&UnderlineColorizer::ColorUnderlinedText>(runAfterLocalization->OnLocalized);
}

// Wraps whatever the label holds at this moment. It counts on fresh text, because a second run
// over its own result would add another pair of colour tags.
void UnderlineColorizer::ColorUnderlinedText() {
  static const Pattern underlined("<u>.*?</u>", Pattern::DotMatchesAll);
  if (!text) return;
  const std::string opening = "<color=#" + ToHex(color) + ">";
  text->SetText(underlined.Replace(text->Text(), [&](const Pattern::Match& match) {
    return opening + std::string(match.groups[0]) + "</color>";
  }));
}

void TextFaceCamera::OnStart() { initialLocalRotation_ = object->GetTransform().LocalRotation(); }

void TextFaceCamera::RotateToCamera() {
  const Camera* camera = Camera::Main();
  if (!camera) return;
  Transform& place = object->GetTransform();
  // Each frame starts again from the first rotation; otherwise the turns below would add up from
  // frame to frame.
  place.SetLocalRotation(initialLocalRotation_);
  // The direction is taken once, in the label's own axes before any turn, and all three angles are
  // derived from it.
  const Vec3 way =
      place.DirectionFromWorld(camera->object->GetTransform().Position() - place.Position());
  if (rotateLocalY) place.Turn({0, glm::degrees(std::atan2(way.x, way.z)) + (flip ? 180 : 0), 0});
  if (rotateLocalX) {
    place.Turn({-glm::degrees(std::atan2(way.y, std::hypot(way.x, way.z))), 0, 0});
  }
  if (rotateLocalZ) place.Turn({0, 0, glm::degrees(std::atan2(way.y, way.x))});
}

void LabelSegmentDisplayer::ShowPresence(bool hasText) const {
  if (showIfGotTextElseHide) showIfGotTextElseHide->SetActive(hasText);
  if (showIfNoTextElseHide) showIfNoTextElseHide->SetActive(!hasText);
}

// Text of blanks alone counts as absent for the two objects, though the label is still set. The
// colon goes on before the bold tags, so "Dose" becomes "<b>Dose:</b>"; an empty prefix gets
// neither.
void LabelSegmentDisplayer::Display() {
  ShowPresence(!Trim(text_).empty());
  std::string prefix = prefix_optional ? prefix_optional.Value() : "";
  if (!prefix.empty() && addEqualsPrefix) prefix += ":";
  if (!prefix.empty() && boldPrefix) prefix = "<b>" + prefix + "</b>";
  label->SetText(prefix + ColorLinks(text_));
}

void LabelSegmentListDisplayer::Display() {
  if (showIfGotAnyTextsElseHide) showIfGotAnyTextsElseHide->SetActive(!texts_.empty());
  // All segments are hidden first, so those left over from a longer list do not stay visible.
  for (const auto& segment : labelSegmentDisplayers) segment->Hide();
  for (size_t i = 0; i < texts_.size(); ++i) {
    // With five texts and three segments, the first three are shown before the error ends the
    // loop.
    if (i >= labelSegmentDisplayers.size()) {
      return Log::Error("need more labelSegementdisplayer to display all data");
    }
    labelSegmentDisplayers[i]->Setup(texts_[i]);
    labelSegmentDisplayers[i]->Display();
  }
}
