/*
 * Carries a popup from its opening to its end. An Opening numbers it and takes the keyboard,
 * WaitForEnding watches frame by frame for a button, a call or Escape, and the end of the Opening
 * destroys the popup and passes the keyboard on. The numbers put popups that are open together in
 * order. The layout rules work out heights from the width at hand, and custom popups add the
 * copying onto a canvas and the reading of an ending as a state.
 */
#include "interface/popups/popups.h"

#include <algorithm>
#include <cmath>

#include "engine/core/errors.h"
#include "engine/scene/world.h"
#include "engine/system/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "interface/popups/back_steps.h"
#include "localization/localization_manager.h"
#include "utilities/scene/interface_elements.h"

namespace {

// Answers are compared with these texts, so a button has to be labelled by the same function that
// its answer is checked with.
std::string TextOf(const std::string& key, const std::string& otherwise) {
  const auto* manager = LocalizationManager::Instance();
  return manager ? manager->Localize(key) : otherwise;
}

}  // namespace

std::string PopupButtons::Ok() { return TextOf("ok", "ok"); }
std::string PopupButtons::Yes() { return TextOf("yes", "yes"); }
std::string PopupButtons::No() { return TextOf("no", "no"); }
std::string PopupButtons::Cancel() { return TextOf("cancel", "cancel"); }
std::string PopupButtons::RemindMeLater() { return TextOf("remindmelater", "remindmelater"); }
std::string PopupButtons::DontAskAgain() { return TextOf("dontaskagain", "dontaskagain"); }
// The two are shown together, as one button, and each reads the other's key.
std::string PopupButtons::Signup() { return TextOf("signin", "sign up"); }
std::string PopupButtons::Signin() { return TextOf("signup", "log in"); }

bool Popup::IsAnyOpen() { return world.GetFirst<Popup>() != nullptr; }

// Finds the lowest number above its own. A popup that was never opened still has number 0 and so
// doesn't count as newer.
Popup* Popup::NextNewer() const {
  auto newer = world.GetAll<Popup>(false);
  std::erase_if(newer, [this](const auto* each) { return each->number_ <= number_; });
  const auto next = std::ranges::min_element(newer, {}, &Popup::number_);
  return next == newer.end() ? nullptr : *next;
}

// The flag is set by ~Opening, after the tween out, so this wait ends only for a copy that is
// open.
Task<> Popup::CloseAsync() {
  Close();
  while (!popupIsClosed_) co_await NextFrame{};
}

// Whoever pressed Escape once too often has the last button under the next key: it changes nothing.
void Popup::FocusButton() const {
  auto* events = EventSystem::Current();
  // Opening cleared the selection, so whatever is selected by now was chosen since and keeps the
  // keyboard.
  if (!events || !openedByKey_ || events->Selected()) return;
  auto shown = popupUIButtons;
  std::erase_if(shown, [](const auto& each) { return !each->object->IsActive(); });
  if (!shown.empty()) events->Focus(*(openedByEscape_ ? shown.back() : shown.front())->button);
}

void Popup::ListenForButtons() {
  for (const auto& each : popupUIButtons) {
    each->button->OnClick.Connect(this, [this, label = each->buttonLabel] {
      // A button without a label still ends the popup, with an empty answer.
      clickedButton = label ? UILabelUtilities::GetLabelText(*label) : "";
      buttonClicked_ = true;
    });
  }
}

// Of several endings in one frame, a button counts most.
Task<Popup::Ending> Popup::WaitForEnding(CancellationToken token) {
  FocusButton();
  ListenForButtons();
  dismissed_ = false;  // by a tap that was meant for something else
  // A Close() during the tween in has already set its flag, which isn't reset here, so the loop is
  // then skipped.
  while (!buttonClicked_ && !closedWithFunction_) {
    // Input is read only after a new frame has begun, so the Escape that opened the popup doesn't
    // close it as well.
    co_await NextFrame{};
    token.ThrowIfCancelled();
    // The scene may have gone during the wait, so this comes before anything that needs the
    // object.
    if (!object) throw OperationCancelled("the scene of a popup is gone");
    if (buttonClicked_ || closedWithFunction_) break;
    const bool isLeft = dismissed_ || (input.WentDown(Key::Escape) && HearsEscape());
    if (closeOnEscape && isLeft) co_return Ending::Escape;
  }
  co_return buttonClicked_ ? Ending::Button : Ending::Function;
}

Popup::Opening::Opening(Popup& popup) : source(popup.ct), popup_(popup) {
  static int opened = 0;
  popup.number_ = ++opened;
  if (auto* events = EventSystem::Current()) {
    popup.openedByEscape_ = input.WentDown(Key::Escape);
    popup.openedByKey_ = events->KeysAreUsed() || popup.openedByEscape_;
    // Has to be read before the selection is cleared below.
    popup.focusBefore_ = events->Selected();
    events->Select(nullptr);  // what lies behind the popup loses the keyboard
  }
}

// Runs on a normal end as well as on an exception. What is needed from the popup is read before
// its object is destroyed.
Popup::Opening::~Opening() {
  source.Cancel();
  popup_.popupIsClosed_ = true;
  if (!popup_.object) return;
  Popup* const newer = popup_.NextNewer();
  const auto focus = popup_.focusBefore_;
  popup_.object->Destroy();
  if (newer) {
    // If popups 1, 2 and 3 are open and 2 closes first, 3 takes over what 2 remembered, since its
    // own memory may point into 2.
    newer->focusBefore_ = focus;  // it has the keyboard, and gives it back in the end
  } else if (EventSystem::Current()) {
    BackStep::GiveKeyboardTo(focus.Get(), false);
  }
}

void PopupCard::VisitFields(FieldVisitor& visit) {
  Stack::VisitFields(visit);
  visit("widest", widest_);
  visit("shrinks", shrinks_);
  visit("margin", margin_);
}
void PopupCard::Arrange() {
  RectTransform& rect = *object->GetRect();
  // In a parent 360 wide with a margin of 12, 336 remain, which is less than the default widest of
  // 344, so the card becomes 336 wide.
  const Vec2 room = rect.ParentRect()->Size() - Vec2(2 * margin_);
  const float width = std::min(room.x, widest_);
  // Rounded up, so that the content isn't squeezed by a fraction: 200.3 becomes 201. The height
  // below is then measured at this final width.
  const float wanted = shrinks_ ? std::min(width, std::ceil(ContentSize(width).x)) : width;
  const Vec2 size(wanted, std::min(room.y, ContentSize(wanted).y));
  if (rect.Size() != size) {
    rect.SetWidth(size.x);
    rect.SetHeight(size.y);
  }
  Stack::Arrange();
}

void ScrolledMessage::Arrange() {
  // The content gets its full height even where the visible part is lower; the difference is what
  // can be scrolled.
  content->GetRect()->SetHeight(ContentSize(object->GetRect()->Width()).y);
}
Vec2 ScrolledMessage::ContentSize(float width) const {
  return Layout::PreferredSize(*content, width);
}

std::vector<RectTransform*> PopupButtonRow::Buttons() const {
  std::vector<RectTransform*> buttons;
  for (const auto& child : object->Children()) {
    if (child->IsActiveSelf()) buttons.push_back(child->GetRect());
  }
  return buttons;
}
// At width 300 and spacing 8 each of two buttons has 146; one that prefers more puts both in a
// column. A single button counts as a column too and so fills the width.
bool PopupButtonRow::IsColumn(float width) const {
  const auto buttons = Buttons();
  if (buttons.size() != 2) return true;
  return std::ranges::any_of(buttons, [&](const RectTransform* button) {
    return Layout::PreferredSize(*button->object, width).x > (width - spacing) / 2;
  });
}
Vec2 PopupButtonRow::ContentSize(float width) const {
  const auto buttons = Buttons();
  if (buttons.empty()) return {width, 0};
  const auto rows = static_cast<float>(IsColumn(width) ? buttons.size() : 1);
  // The first button's height stands for every row. Three buttons 40 high with spacing 8 need 3 *
  // 48 - 8 = 136, as no gap follows the last.
  return {width, rows * (buttons.front()->Height() + spacing) - spacing};
}
void PopupButtonRow::Arrange() {
  const float width = object->GetRect()->Width();
  const bool isColumn = IsColumn(width);
  float place = 0;
  for (RectTransform* button : Buttons()) {
    // Measured from the upper right corner, so places grow to the left or downwards. In a row 300
    // wide the second button lies at -(146 + 8) = -154.
    button->SetPivot({1, 1});
    button->SetAnchorMin({1, 1});
    button->SetAnchorMax({1, 1});
    button->SetWidth(isColumn ? width : (width - spacing) / 2);
    button->SetAnchoredPosition(isColumn ? Vec2(0, -place) : Vec2(-place, 0));
    place += (isColumn ? button->Height() : button->Width()) + spacing;
  }
}

SceneObject& AnyCustomPopup::Copy(const Popup& popup) {
  for (const Canvas* canvas : world.GetAll<Canvas>(false)) {
    // Only a canvas at the root of the scene that isn't placed in the world can hold a popup.
    if (canvas->object->Parent() || canvas->standsInWorld) continue;
    SceneObject& copy = SceneObject::Copy(*popup.object, &*canvas->object);
    copy.MakeLast();
    return copy;
  }
  throw Error("there is no canvas for a popup");
}

// Escape is always a cancellation, a button only if its label is the present "cancel" text, and a
// call only if it came through CancelAndClose.
PopupState AnyCustomPopup::StateAfter(Ending ending) const {
  const bool isCancelled = ending == Ending::Button     ? clickedButton == PopupButtons::Cancel()
                           : ending == Ending::Function ? closedAndCancelledWithFunction_
                                                        : true;
  return isCancelled ? PopupState::cancelled : PopupState::completed;
}

void SupportEmailCustomPopup::SetupPopup(const SupportEmailData& data) {
  UILabelUtilities::SetLabelText(fromEmailField.Get(), data.fromEmail);
  UILabelUtilities::SetLabelText(messageField.Get(), data.message);
}
