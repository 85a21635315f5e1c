/*
 * Reads and writes the text, colours, options, pictures and anchors of interface parts. Overloads
 * that take an object look up which kind of part it carries and hand the work to an overload for
 * that part or to the part itself. Text and colour go to the first kind found, in a fixed order,
 * while changes to dropdowns reach both kinds. A lookup that finds no part to read gives an empty
 * text, an empty list, white or null. The functions keep no state between calls, so the parts
 * themselves hold all that changes.
 */
#include "utilities/scene/interface_elements.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/render/render_texture.h"
#include "engine/scene/scene_object.h"
#include "engine/system/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "utilities/scene/transform_values.h"
#include "utilities/text/rich_text.h"

namespace {

// Acts on the first part of these kinds, in their order; false if the object has none.
template <class... Kinds, class Act>
bool OnFirst(const SceneObject& object, const Act& act) {
  // Takes the result of one lookup, which may be null, and tells whether there was a part to act
  // on.
  const auto actOn = [&](auto* part) {
    if (part) act(*part);
    return part != nullptr;
  };
  // The fold over || stops at the first hit, so later kinds are not even looked up. An object with
  // both a Label and an InputField has just the Label changed when Label is listed first.
  return (actOn(object.Get<Kinds>()) || ...);
}

void MissesPart(const SceneObject& object, const std::string& part) {
  Log::Error("could not find " + part + " component on go: " + object.name);
}

// Unlike OnFirst, this doesn't stop after a hit and doesn't report whether there was one. An
// object with both kinds has act called twice, and one with neither is passed over.
template <class Act>
void OnEachDropdown(const SceneObject& object, const Act& act) {
  if (auto* dropdown = object.Get<Dropdown>()) act(*dropdown);
  if (auto* dropdown = object.Get<PlainDropdown>()) act(*dropdown);
}

// The normalised position on one axis that brings a place of the content to the view's middle.
float Center(float place, float view, float content, float present) {
  // Half the view is taken off because the position describes the view's edge, not its middle.
  // With a view of 100 and a content of 300, a place of 200 gives (200 - 50) / 200 = 0.75, while a
  // place of 20 gives -0.15 and is clamped to 0. Equal sizes would divide by zero, so the present
  // position is kept.
  return content == view ? present
                         : std::clamp((place - view * 0.5f) / (content - view), 0.0f, 1.0f);
}

}  // namespace

void UILabelUtilities::SetLabelText(SceneObject* object, const std::string& text) {
  if (!object) return;
  // The inner call resolves to the label or the input field overload by the kind of part, so it
  // does not come back to this function.
  const bool found = OnFirst<Label, InputField, PlainLabel, PlainInputField>(
      *object, [&](auto& part) { SetLabelText(part, text); });
  if (!found) MissesPart(*object, "label");
}

void UILabelUtilities::SetLabelText(AnyLabel& label, const std::string& text) {
  label.SetText(text);
}
void UILabelUtilities::SetLabelText(AnyInputField& field, const std::string& text) {
  field.SetText(text);
}

// Only a Label gets the converted text. SetLabelText tries Label first, so the text is converted
// exactly when a Label will receive it; other kinds get it unchanged. The check for an object
// comes before the lookup, and SetLabelText then returns early for null.
void UILabelUtilities::SetTypedText(SceneObject* object, const std::string& text) {
  SetLabelText(object, object && object->Get<Label>() ? AsTyped(text) : text);
}

// Dropdowns count as well here, and answer with the text of the selected option. The text stays
// empty if no kind is found.
std::string UILabelUtilities::GetLabelText(const SceneObject& object) {
  std::string text;
  const bool found =
      OnFirst<Label, InputField, Dropdown, PlainLabel, PlainInputField, PlainDropdown>(
          object, [&](const auto& part) { text = GetLabelText(part); });
  if (!found) MissesPart(object, "label");
  return text;
}

std::string UILabelUtilities::GetLabelText(const AnyLabel& label) { return label.Text(); }
std::string UILabelUtilities::GetLabelText(const AnyInputField& field) { return field.Text(); }
std::string UILabelUtilities::GetLabelText(const AnyDropdown& dropdown) {
  return dropdown.SelectedText();
}

// Reads and writes through separate lookups, so an object with no text part at all logs two
// errors.
void UILabelUtilities::IncrementLabelText(SceneObject& object, const std::string& text) {
  SetLabelText(&object, GetLabelText(object) + text);
}

// Logs nothing, so it suits a check before calls that would report a missing label.
bool UILabelUtilities::HasLabelComponent(const SceneObject& object) {
  return object.Get<AnyLabel>() != nullptr;
}

// Looks at labels alone: an object with just an input field logs the error and gives white.
Color UILabelUtilities::GetLabelColor(const SceneObject& object) {
  Color color = white;
  const bool found =
      OnFirst<Label, PlainLabel>(object, [&](const auto& label) { color = GetLabelColor(label); });
  if (!found) MissesPart(object, "label");
  return color;
}

Color UILabelUtilities::GetLabelColor(const AnyLabel& label) { return label.GetColor(); }

// The object can be const because only its label changes, and a const object still hands out parts
// that can be modified.
void UILabelUtilities::SetLabelColor(const SceneObject& object, const Color& color) {
  const bool found =
      OnFirst<Label, PlainLabel>(object, [&](auto& label) { SetColor(label, color); });
  if (!found) MissesPart(object, "label");
}

void UILabelUtilities::SetColor(AnyLabel& label, const Color& color) { label.SetColor(color); }

void UILabelUtilities::CopySettings(const Label* source, Label* destination) {
  if (!source || !destination) {
    Log::Error("can't copy label settings, source or destination label is not assigned");
    return;
  }
  // A copy of the destination's own style, so whatever is not assigned below keeps its value. The
  // label takes the changed style in one step at SetStyle.
  auto style = destination->Style();
  const auto& other = source->Style();
  style.font = other.font;
  style.size = other.size;
  style.weight = other.weight;
  style.bits = other.bits;
  style.alignment = other.alignment;
  style.wrap = other.wrap;
  style.wrappingRatio = other.wrappingRatio;
  destination->SetStyle(style);
  destination->SetVerticalAlignment(source->GetVerticalAlignment());
  destination->SetColor(source->GetColor());
}

// Without overwriting, the new bits join those present: 1 and 2 give 3. With overwriting, the
// result is just 2.
void UILabelUtilities::SetStyle(AnyLabel& label, int styles, bool overwriteCurrent) {
  label.SetStyleBits(overwriteCurrent ? styles : label.StyleBits() | styles);
}
// Clears the given bits and leaves the others: removing 2 from 3 leaves 1. Bits that were not set
// make no difference.
void UILabelUtilities::RemoveStyle(AnyLabel& label, int styles) {
  label.SetStyleBits(label.StyleBits() & ~styles);
}

std::string UIDropDownUtilities::GetCurrentDropDownOption(const AnyDropdown& dropdown) {
  return dropdown.SelectedText();
}

std::string UIDropDownUtilities::GetCurrentDropDownOption(const SceneObject& object) {
  std::string option;
  const bool found = OnFirst<Dropdown, PlainDropdown>(
      object, [&](const auto& dropdown) { option = dropdown.SelectedText(); });
  if (!found) MissesPart(object, "dropdown");
  return option;
}

std::vector<std::string> UIDropDownUtilities::GetDropDownOptions(const AnyDropdown& dropdown) {
  return dropdown.Options();
}

std::vector<std::string> UIDropDownUtilities::GetDropDownOptions(const SceneObject& object) {
  std::vector<std::string> options;
  const bool found = OnFirst<Dropdown, PlainDropdown>(
      object, [&](const auto& dropdown) { options = dropdown.Options(); });
  if (!found) MissesPart(object, "dropdown");
  return options;
}

void UIDropDownUtilities::SetDropDownOptions(AnyDropdown& dropdown,
                                             const std::vector<std::string>& texts) {
  // Only a PlainDropdown accepts an empty list. For another kind the cast gives null, and an empty
  // list leaves its present options in place.
  const bool canBeEmpty = dynamic_cast<PlainDropdown*>(&dropdown) != nullptr;
  if (!texts.empty() || canBeEmpty) dropdown.SetOptions(texts);
}
void UIDropDownUtilities::SetDropDownOptions(const SceneObject& object,
                                             const std::vector<std::string>& texts) {
  OnEachDropdown(object, [&](AnyDropdown& dropdown) { SetDropDownOptions(dropdown, texts); });
}

// A negative index is logged and leaves the selection as it was.
void UIDropDownUtilities::SetToDropDownValue(AnyDropdown& dropdown, int index) {
  if (index < 0) {
    Log::Error("could not set drop down to index: " + std::to_string(index));
    return;
  }
  dropdown.SetIndex(index);
}
void UIDropDownUtilities::SetToDropDownValue(const SceneObject& object, int index) {
  OnEachDropdown(object, [&](AnyDropdown& dropdown) { SetToDropDownValue(dropdown, index); });
}

void UIDropDownUtilities::SetToDropDownOption(AnyDropdown& dropdown, const std::string& text) {
  // The match is exact, including letter case, and the first of equal texts wins: in a, b, b the
  // text b gives index 1.
  const auto option = std::ranges::find(dropdown.Options(), text);
  if (option == dropdown.Options().end()) {
    Log::Error("could not set drop down to index: " + text);
    return;
  }
  // Iterators from separate calls of Options() can be compared and subtracted because it hands out
  // a reference to one and the same list. The distance from its start is the index.
  dropdown.SetIndex(static_cast<int>(option - dropdown.Options().begin()));
}
void UIDropDownUtilities::SetToDropDownOption(const SceneObject& object, const std::string& text) {
  OnEachDropdown(object, [&](AnyDropdown& dropdown) { SetToDropDownOption(dropdown, text); });
}

// Image is tried first, so a RawImage beside it does no harm; alone, it can't show a sprite and
// gets its own error message.
void UIImageUtilities::SetUIImage(const SceneObject& object, Sprite* sprite) {
  if (auto* image = object.Get<Image>()) {
    image->SetSprite(sprite);
  } else if (object.Get<RawImage>()) {
    Log::Error("cannot set sprite on raw image component");
  } else {
    Log::Error("no valid component found to place sprite on");
  }
}

// RawImage comes first because it takes a texture directly. An Image needs a sprite made from the
// texture, which is logged as a warning but still done. Null is turned away before that, since
// making the sprite dereferences the texture.
void UIImageUtilities::SetUIImage(const SceneObject& object, Texture* texture) {
  if (!texture) {
    Log::Error("trying to set null texture");
  } else if (auto* rawImage = object.Get<RawImage>()) {
    rawImage->SetTexture(texture);
  } else if (auto* image = object.Get<Image>()) {
    Log::Warning(
        "have to create a sprite, trying to put texture2d on image component, not possible");
    image->SetSprite(Sprite::Of(*texture));
  } else {
    Log::Error("no valid component found to place textureß on");
  }
}

// The raw image's texture has precedence; the image is asked only if there is no raw image or it
// holds no texture.
Texture* UIImageUtilities::GetUIImage(const SceneObject& object) {
  const auto* rawImage = object.Get<RawImage>();
  const auto* image = object.Get<Image>();
  Texture* texture = rawImage ? rawImage->GetTexture() : nullptr;
  if (!texture && image) texture = image->MainTexture();
  // The cast picks out render textures, for which the answer is null. A null texture fails the
  // cast too and is returned as it is.
  return dynamic_cast<RenderTexture*>(texture) ? nullptr : texture;
}

void ScrollviewUtilities::ConfromToRect(RectTransform& rect, const Rect& area, bool conformLeft,
                                        bool conformRight, bool conformBottom, bool conformTop,
                                        bool nonConformUseScreenSize) {
  const Vec2 size{screen.width, screen.height};
  // Anchors are fractions of the screen, from 0 to 1. On a screen 1000 wide, an area that starts
  // at 100 gives a left anchor of 0.1. Both corners are worked out before either is set, so edges
  // that stay are read from the unchanged rectangle.
  Vec2 low = nonConformUseScreenSize ? Vec2(0) : rect.AnchorMin();
  Vec2 high = nonConformUseScreenSize ? Vec2(1) : rect.AnchorMax();
  if (conformLeft) low.x = area.x / size.x;
  if (conformRight) high.x = area.Right() / size.x;
  if (conformBottom) low.y = area.y / size.y;
  if (conformTop) high.y = area.Top() / size.y;
  rect.SetAnchorMax(high);
  rect.SetAnchorMin(low);
}

float ScrollviewUtilities::GetHeightForFitText(const PlainLabel& label, const std::string& text) {
  return label.PreferredHeight(text);
}

Canvas* ScrollviewUtilities::GetRootCanvas(const SceneObject& object) {
  const Canvas* canvas = Canvas::Of(object);
  return canvas ? &canvas->Root() : nullptr;
}

Vec2 ScrollviewUtilities::GetHorizontalNomalPositionToCenterItem(const ScrollView& scrollView,
                                                                 const RectTransform& content,
                                                                 const RectTransform& item) {
  Vec2 position = scrollView.NormalizedPosition();
  const Vec2 view = scrollView.object->GetRect()->Size();
  const Vec2 all = content.Size();
  // One scrolling axis on which the content is smaller than the view is enough to leave the whole
  // position alone. It also ensures that Center never gets a content smaller than the view, which
  // would make its divisor negative.
  const bool fits =
      (scrollView.horizontal && all.x < view.x) || (scrollView.vertical && all.y < view.y);
  if (fits) return position;

  const Vec3 place = item.LocalPosition();
  if (scrollView.horizontal) {
    // Moves from the item's pivot to its middle. With the pivot at the left edge, an item at 200
    // with a width of 100 has its middle at 250.
    const float middle = std::abs(place.x + item.Width() * std::abs(0.5f - item.Pivot().x));
    position.x = Center(middle, view.x, all.x, position.x);
  }
  if (scrollView.vertical) {
    // Measured from the content's lower edge; a pivot at its top measures downwards.
    const float distance = std::abs(place.y);
    // With a content 1000 high, a view of 200 and an item 300 below the top, the place is 1000 -
    // 300 = 700 and the position (700 - 100) / 800 = 0.75.
    const bool hangsFromTop = content.Pivot().y == 1;
    position.y = Center(hangsFromTop ? all.y - distance : distance, view.y, all.y, position.y);
  }
  return position;
}

std::vector<RectTransform*> RectTransformUtilities::GetDirectChildren(const RectTransform& rect,
                                                                      bool includeInactive) {
  std::vector<RectTransform*> children;
  for (const auto& child : rect.object->Children()) {
    const bool isWanted = includeInactive || child->IsActive();
    // Children without a rectangle are left out, so the list can be shorter than the number of
    // children.
    if (isWanted && child->GetRect()) children.push_back(child->GetRect());
  }
  return children;
}

std::vector<RectTransform*> RectTransformUtilities::GetAllChildren(const RectTransform& rect,
                                                                   bool includeInactive) {
  // TransformUtilities::GetAllChildren rests on the same call and is declared to start with the
  // node itself, so expect the given rectangle in the list too.
  return rect.object->GetAllBelow<RectTransform>(includeInactive);
}

void RectTransformUtilities::CopyRectSettings(RectTransform& from, const RectTransform& to) {
  from.SetLocalAngles(to.LocalAngles());
  from.SetLocalScale(to.LocalScale());
  from.SetAnchorMax(to.AnchorMax());
  from.SetAnchorMin(to.AnchorMin());
  from.SetOffsetMax(to.OffsetMax());
  from.SetOffsetMin(to.OffsetMin());
  from.SetAnchoredPosition(to.AnchoredPosition());
  from.SetPivot(to.Pivot());
}

void RectTransformUtilities::CopyRectSettings(RectTransform& from, const RectTransformValue& to) {
  to.ApplyTo(from);
}
