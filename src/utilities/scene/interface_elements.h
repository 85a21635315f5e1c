#pragma once
#include <string>
#include <vector>

#include "engine/core/geometry.h"

class AnyDropdown;
class AnyInputField;
class AnyLabel;
class Canvas;
class Label;
class PlainLabel;
class RectTransform;
class SceneObject;
class ScrollView;
class Sprite;
class Texture;
struct RectTransformValue;

// Read and write interface elements of whatever kind an object carries. Where none fits, an error
// in the log names the object, and the answer is empty.

namespace UILabelUtilities {

void SetLabelText(SceneObject* object, const std::string& text);  // nothing for no object
void SetLabelText(AnyLabel& label, const std::string& text);
void SetLabelText(AnyInputField& field, const std::string& text);
void SetTypedText(SceneObject* object, const std::string& text);  // never read as markup
std::string GetLabelText(const SceneObject& object);
std::string GetLabelText(const AnyLabel& label);
std::string GetLabelText(const AnyInputField& field);
std::string GetLabelText(const AnyDropdown& dropdown);
void IncrementLabelText(SceneObject& object, const std::string& text);

bool HasLabelComponent(const SceneObject& object);
Color GetLabelColor(const SceneObject& object);  // white without a label
Color GetLabelColor(const AnyLabel& label);
void SetLabelColor(const SceneObject& object, const Color& color);
void SetColor(AnyLabel& label, const Color& color);

void CopySettings(const Label* source, Label* destination);         // all but the text
void SetStyle(AnyLabel& label, int styles, bool overwriteCurrent);  // TextStyleBits
void RemoveStyle(AnyLabel& label, int styles);

}  // namespace UILabelUtilities

// What changes an object's dropdowns changes all kinds that it carries.
namespace UIDropDownUtilities {

std::string GetCurrentDropDownOption(const AnyDropdown& dropdown);
std::string GetCurrentDropDownOption(const SceneObject& object);
std::vector<std::string> GetDropDownOptions(const AnyDropdown& dropdown);
std::vector<std::string> GetDropDownOptions(const SceneObject& object);
void SetDropDownOptions(AnyDropdown& dropdown, const std::vector<std::string>& texts);
void SetDropDownOptions(const SceneObject& object, const std::vector<std::string>& texts);
void SetToDropDownValue(AnyDropdown& dropdown, int index);
void SetToDropDownValue(const SceneObject& object, int index);
void SetToDropDownOption(AnyDropdown& dropdown, const std::string& text);
void SetToDropDownOption(const SceneObject& object, const std::string& text);

}  // namespace UIDropDownUtilities

namespace UIImageUtilities {
void SetUIImage(const SceneObject& object, Sprite* sprite);
void SetUIImage(const SceneObject& object, Texture* texture);
Texture* GetUIImage(const SceneObject& object);  // nothing for what is drawn anew each frame
}  // namespace UIImageUtilities

namespace ScrollviewUtilities {

// Anchors a rectangle to an area of the screen, in pixels. Edges that don't follow it take the
// screen's or stay where they are.
void ConfromToRect(RectTransform& rect, const Rect& area, bool conformLeft, bool conformRight,
                   bool conformBottom, bool conformTop, bool nonConformUseScreenSize);
float GetHeightForFitText(const PlainLabel& label, const std::string& text);
Canvas* GetRootCanvas(const SceneObject& object);
// The position at which the item stands in the middle.
Vec2 GetHorizontalNomalPositionToCenterItem(const ScrollView& scrollView,
                                            const RectTransform& content,
                                            const RectTransform& item);

}  // namespace ScrollviewUtilities

namespace RectTransformUtilities {
std::vector<RectTransform*> GetDirectChildren(const RectTransform& rect, bool includeInactive);
std::vector<RectTransform*> GetAllChildren(const RectTransform& rect, bool includeInactive);
// The first argument receives the settings.
void CopyRectSettings(RectTransform& from, const RectTransform& to);
void CopyRectSettings(RectTransform& from, const RectTransformValue& to);
}  // namespace RectTransformUtilities
