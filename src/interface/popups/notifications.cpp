/*
 * Opens popups and short notices as copies of their templates, below the scene's
 * NotificationManager. For a popup, OpenNow in the header calls SetData, SetButtons and MoveIn in
 * that order; a notice spends its whole life in OpenAsync here. The scene can go while a coroutine
 * waits, so references are tested after a wait before the copy is used again.
 */
#include "interface/popups/notifications.h"

#include <algorithm>
#include <string_view>

#include "engine/core/errors.h"
#include "engine/ui/canvas.h"
#include "interface/popups/questions.h"
#include "kit/core/app_state.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/text.h"

namespace {

// A copy below the scene's manager, above all that were opened before it.
SceneObject& CopyOnTop(const SceneObject& original, int place) {
  SceneObject& copy = SceneObject::Copy(const_cast<SceneObject&>(original),
                                        &*NotificationManager::Instance()->object);
  copy.MakeLast();
  // Added to the template's own order: 100 with place 2 gives 102.
  if (auto* canvas = copy.Get<Canvas>()) canvas->sortingOrder = canvas->sortingOrder + place;
  return copy;
}

void ShowText(SceneObject* label, const std::string& text) {
  if (!label) return;
  label->SetActive(!text.empty());
  if (!text.empty()) UILabelUtilities::SetLabelText(label, text);
}

// Stacks the notices downwards from the newest. With the menu closed and plates 50 and 40 high,
// the first stands at 0, the second at -58 and a third at -106.
void MakeRoomFor(const QuickNotificationPopup& newest) {
  constexpr float gap = 8, aboveFirstButton = 60;
  if (!newest.plate) return;
  // The newest has only just got its text, so its height is right only after a layout.
  Layout::Run(*newest.object);
  auto notices = newest.object->Parent()->GetInChildren<QuickNotificationPopup>();
  std::erase_if(notices, [](const auto* notice) { return !notice->plate; });
  // CopyOnTop makes each copy the last child; reversed, the newest comes first.
  std::ranges::reverse(notices);
  // A page of the menu has its first button where bare body is otherwise, and above it its title.
  float place = appState.mainMenuIsOpen ? aboveFirstButton : 0;
  for (size_t i = 0; i < notices.size(); ++i) {
    notices[i]->plate->ParentRect()->SetAnchoredPosition({0, place});
    place -= notices[i]->plate->Height() + gap;
    // Leave only sets a flag; the notice's own coroutine sees it and moves the plate out.
    if (i > 1) notices[i]->Leave();  // three would hide the selected point
  }
}

// 50 characters give 3 seconds; 20 would give 1.2 and are raised to 2. Counting UTF-16 units
// rather than bytes keeps accented text from staying longer than plain text.
double SecondsToRead(const std::string& text) {
  constexpr double forEachCharacter = 0.06, least = 2;
  return std::max(least, forEachCharacter * static_cast<double>(Utf16Length(text)));
}

// Our own texts end their title with "<br>". Without that, a short one is all title and any other
// has none.
std::pair<std::string, std::string> TitleAndText(const std::string& message) {
  constexpr std::string_view mark = "<br>";
  constexpr size_t longestTitle = 80;  // bytes
  // Only the first mark divides: "Saved.<br>All is kept" becomes "Saved" and "All is kept", and
  // further marks stay in the text.
  const size_t end = message.find(mark);
  if (end == std::string::npos) {
    const bool isShort = message.size() <= longestTitle && message.find('\n') == std::string::npos;
    if (isShort) return {message, ""};
    return {"", message};
  }
  std::string title = Trim(message.substr(0, end));
  // Cut by the length of the stop in bytes, since the second one takes three in UTF-8.
  for (const std::string fullStop : {".", "。"}) {
    if (title.ends_with(fullStop)) title.resize(title.size() - fullStop.size());
  }
  return {title, Trim(message.substr(end + mark.size()))};
}

}  // namespace

SceneObject& NotificationPopupBase::Copy(const Popup& popup) {
  // The copy isn't counted yet, as OpenNow makes its Active later: the first popup adds 0, and one
  // opened over it adds 1.
  return CopyOnTop(*popup.object, numberOfNotificationPopupsActive);
}

// Names belong to places by index, so an empty one hides its button without moving the others:
// {"Yes", "", "No"} fills the first and third. Names beyond the last place are dropped, and the
// warning tells the first of them.
void NotificationPopupBase::SetButtons(const std::vector<std::string>& buttonNames) const {
  if (buttonNames.size() > popupUIButtons.size()) {
    Log::Warning("a popup has no place for the button " + buttonNames[popupUIButtons.size()]);
  }
  for (size_t i = 0; i < popupUIButtons.size(); ++i) {
    const std::string name = i < buttonNames.size() ? buttonNames[i] : "";
    popupUIButtons[i]->button->object->SetActive(!name.empty());
    if (!name.empty()) UILabelUtilities::SetLabelText(popupUIButtons[i]->buttonLabel.Get(), name);
  }
}

Task<> NotificationPopupBase::MoveIn(CancellationToken token) {
  while (object && !initialized_) co_await NextFrame{};
  if (object && tweener) co_await tweener->TweenInAsync(token);
  // Throwing ends OpenNow here, before it would wait for buttons that no longer exist.
  if (!object) throw OperationCancelled("the scene of a popup is gone");
}

void StringNotificationPopup::SetData(const std::string& data) {
  // Without a place for a title the message is shown whole, mark included.
  if (!titleLabel) return UILabelUtilities::SetLabelText(messageLabel.Get(), data);
  const auto [title, text] = TitleAndText(data);
  ShowText(titleLabel.Get(), title);
  ShowText(messageLabel.Get(), text);
}

Task<> QuickNotificationPopup::OpenAsync(std::string text, std::string heading,
                                         CancellationToken token) {
  token.ThrowIfCancelled();
  SceneObject& object = CopyOnTop(*this->object, numberOfQuickNotificationsActive++);
  // As a local it removes the notice on every way out, including a cancellation that throws from
  // one of the waits.
  const struct Removal {
    Ref<SceneObject> notice;
    ~Removal() {
      if (notice) notice->Destroy();
    }
  } removal{&object};
  auto& copy = *object.Get<QuickNotificationPopup>();
  copy.ct = token;
  copy.message = text;
  copy.title = heading;
  copy.tweener->HardSetTweenOut();
  ShowText(copy.notificationTitleLabel.Get(), heading);
  ShowText(copy.notificationLabel.Get(), text);
  // Held apart from the copy, which is a plain reference and may be gone after a wait. Testing
  // this first tells whether the copy can still be read.
  const Ref<TweenableBase> tweener = copy.tweener;
  co_await NextFrame{};  // who opens it may close the menu right after
  if (!tweener) co_return;
  MakeRoomFor(copy);
  co_await tweener->TweenInAsync(token);
  // The time to read starts once the notice has fully come in.
  const double end = now.real + SecondsToRead(text + heading);
  while (tweener && !copy.leaves_ && now.real < end) co_await NextFrame{};
  if (tweener) co_await tweener->TweenOutAsync(token);
}

Task<> NotificationManager::AskAndOpen(std::string url, bool showUrl) const {
  if (url.empty()) {
    Log::Error("empty url");
    co_return;
  }
  std::string question = sureWantToOpenLinkMessage.Value();
  if (showUrl) question += " (" + AsTyped(url) + ")?";
  if (co_await Ask(question)) co_await OpenLink(url);
}
