/*
 * Fills and moves the frame that forms share, and fits the layer under a form to the part of the
 * screen that stays visible. FormLayer starts afresh in OnEnable; OnLateFrame then fits the area,
 * reveals the selected element if the height has changed, and once per opening activates the first
 * field.
 */
#include "interface/popups/forms.h"

#include <algorithm>

#include "engine/system/screen.h"
#include "engine/ui/event_system.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "interface/popups/popups.h"
#include "interface/screen/safe_area.h"

void FormPopup::OnCreate() {
  if (doneEvent) ListenForLife<&FormPopup::OnDoneClicked>(doneEvent->Notify());
  // Kept from the start, because Setup overwrites the icon and a later form without one needs the
  // authored sprite.
  if (topTitleIcon) originalSprite_ = topTitleIcon->GetSprite();
}

void FormPopup::Setup(const std::string& buttonText, const std::string& topTitleText,
                      Sprite* icon) {
  if (buttonLabel) buttonLabel->SetText(buttonText);
  if (topTitleLabel) topTitleLabel->SetText(topTitleText);
  Sprite* shown = icon ? icon : originalSprite_.Get();
  if (topTitleIcon && shown) topTitleIcon->SetSprite(shown);
}

void FormPopup::TweenIn() {
  if (tweener) tweener->TweenInVoid();
}
void FormPopup::TweenOut() {
  if (tweener && !tweener->IsTweenedOut()) tweener->TweenOutVoid();
}

void FormLayer::OnEnable() {
  isNew_ = true;
  FitArea();
  for (auto* view : object->GetAllBelow<ScrollView>()) view->SetNormalizedPosition({0, 1});
  if (auto* events = EventSystem::Current()) events->Select(nullptr);
}

// The field is enabled after its layer, so it can only be activated here.
void FormLayer::OnLateFrame() {
  FitArea();
  RevealFocus();
  // The exchange comes first, so the one chance is used up even if a popup is open or there is no
  // field.
  if (!std::exchange(isNew_, false) || !firstField || Popup::IsAnyOpen()) return;
  firstField->Activate();
  firstField->SetCaret(static_cast<int>(firstField->Text().size()));
}

void FormLayer::FitArea() const {
  const Canvas* canvas = Canvas::Of(*object);
  if (!area || !canvas) return;
  const Vec4 covered = UnsafeMargins(canvas);
  const float keyboard = screen.keyboardIsVisible ? screen.keyboardHeight : 0;
  // The keyboard's height is divided by the scale to get canvas units, and it overlaps the lower
  // margin instead of adding to it: 600 at scale 2 is 300, which with a margin of 34 gives 300,
  // not 334.
  area->SetOffsetMin({covered.x, std::max(covered.y, keyboard / canvas->ScaleFactor())});
  area->SetOffsetMax({-covered.z, -covered.w});
}

// When the keyboard comes or the device is turned, what is being written stays in sight.
void FormLayer::RevealFocus() {
  if (!area || std::exchange(roomHeight_, area->Height()) == area->Height()) return;
  const auto* events = EventSystem::Current();
  const SceneObject* selected = events ? events->Selected() : nullptr;
  auto* view = selected && selected->IsBelow(*object) ? selected->GetAbove<ScrollView>() : nullptr;
  if (!view) return;
  // The area has just changed, so positions must be laid out again before Reveal measures them.
  Layout::Run(*object);
  view->Reveal(*selected->GetRect());
}
