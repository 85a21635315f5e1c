#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/core/log.h"
#include "engine/core/task.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/button.h"
#include "engine/ui/layout.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"

// The labels that popups share, in the present language. Answers are compared with them.
namespace PopupButtons {
std::string Ok();
std::string Yes();
std::string No();
std::string Cancel();
std::string RemindMeLater();
std::string DontAskAgain();
std::string Signup();
std::string Signin();
}  // namespace PopupButtons

// A button that ends its popup, and the label that is the popup's answer.
class PopupUIButton : public Component {
 public:
  FIELDS(Component, button, buttonLabel)
  OwnRef<Button> button;
  Ref<SceneObject> buttonLabel;
};

// A dialog that whoever opens it awaits. It is a template: each time that it is opened, a copy of
// it moves in, waits until something ends it, moves out and is gone.
class Popup : public Component {
 public:
  FIELDS(Component, closeOnEscape, popupUIButtons, tweener)
  OPERATIONS(Component, Close)
  bool closeOnEscape = true;  // so does a tap beside it
  std::vector<Ref<PopupUIButton>> popupUIButtons;
  Ref<TweenableBase> tweener;

  CancellationToken ct;       // that it was opened with
  std::string clickedButton;  // its label

  // For the copy that is open.
  void Close() { closedWithFunction_ = true; }
  Task<> CloseAsync();  // ends when it has moved out
  void Dismiss() { dismissed_ = true; }

  static bool IsAnyOpen();

 protected:
  enum class Ending { Button, Function, Escape };
  Task<Ending> WaitForEnding(CancellationToken token);
  // With several open, whether this one listens to Escape.
  virtual bool HearsEscape() const { return true; }

  // The life of an open copy. Whatever ends it, the copy is gone afterwards and the keyboard back
  // where it was.
  class Opening {
   public:
    explicit Opening(Popup& popup);
    ~Opening();
    Opening(const Opening&) = delete;

    CancellationSource source;  // ends what still waits for the popup

   private:
    Popup& popup_;
  };

  bool IsNewest() const { return !NextNewer(); }  // of all that are open

 private:
  Popup* NextNewer() const;
  void FocusButton() const;
  void ListenForButtons();

  int number_ = 0;  // the later it was opened, the higher
  Ref<SceneObject> focusBefore_;
  bool buttonClicked_ = false, closedWithFunction_ = false, dismissed_ = false;
  bool popupIsClosed_ = false;
  bool openedByKey_ = false, openedByEscape_ = false;
};

// What darkens everything behind a popup. A tap on it is one beside the popup.
class PopupScrim : public Component, public virtual IClickHandler {
 public:
  void OnPointerClick(const PointerEvent&) override { Ref(object->GetAbove<Popup>())->Dismiss(); }
};
// The card of a popup: as large as its content needs, but never larger than its surroundings.
class PopupCard : public Stack {
 public:
  void VisitFields(FieldVisitor& visit) override;
  void Arrange() override;

 private:
  float widest_ = 344;
  bool shrinks_ = false;  // to a narrower content
  float margin_ = 12;
};
// The part of a card that scrolls if there is no room for all of it.
class ScrolledMessage : public LayoutRule {
 public:
  FIELDS(LayoutRule, content)
  Ref<SceneObject> content;
  void Arrange() override;
  Vec2 ContentSize(float width) const override;
};
// Two buttons stand side by side, the first on the right. More of them, or one with a long text,
// stand below each other, the first on top.
class PopupButtonRow : public LayoutRule {
 public:
  FIELDS(LayoutRule, spacing)
  float spacing = 8;
  void Arrange() override;
  Vec2 ContentSize(float width) const override;

 private:
  std::vector<RectTransform*> Buttons() const;
  bool IsColumn(float width) const;
};

enum class PopupState { completed, failed, cancelled };

template <class T>
struct CustomPopupResult {
  CustomPopupResult(std::string button, T data, PopupState state)
      : popupState(state), payload(std::move(data)), buttonPressed(std::move(button)) {}
  CustomPopupResult(T data, PopupState state) : CustomPopupResult("", std::move(data), state) {}

  PopupState popupState;
  T payload;
  std::string buttonPressed;  // empty if no button ended it
};
template <class T>
struct ListPopupResult {
  ListPopupResult(T data, PopupState state) : popupState(state), payload(std::move(data)) {}
  PopupState popupState;
  T payload;
};

// A popup with a content of its own, which answers with what that content has put into it.
class AnyCustomPopup : public Popup {
 public:
  OPERATIONS(Popup, CancelAndClose)
  void CancelAndClose() {
    closedAndCancelledWithFunction_ = true;
    Close();
  }

 protected:
  static SceneObject& Copy(const Popup& popup);  // on top of the first canvas of the scene
  PopupState StateAfter(Ending ending) const;
  // What is written in it isn't lost to the Escape that closes another one above it.
  bool HearsEscape() const override { return IsNewest(); }

 private:
  bool closedAndCancelledWithFunction_ = false;
};

template <class T>
class CustomPopup : public AnyCustomPopup {
 public:
  using Result = CustomPopupResult<T>;

  void Open() { OpenAsync().Forget(); }
  Task<Result> OpenAsync() { return OpenAsync(CancellationToken()); }
  virtual Task<Result> OpenAsync(CancellationToken cancellationToken) {
    cancellationToken.ThrowIfCancelled();
    co_return co_await InstantiatePopup(cancellationToken).OpenNow();
  }
  void SetResultPayload(T payload) { resultPayload_ = std::move(payload); }  // of an open one

 protected:
  CustomPopup& InstantiatePopup(CancellationToken cancellationToken) {
    auto& copy = *Copy(*this).template Get<CustomPopup>();
    copy.ct = std::move(cancellationToken);
    return copy;
  }
  Task<Result> OpenNow() {
    Opening opening(*this);
    Log::Info("try tween in");
    if (tweener) co_await tweener->TweenInAsync(opening.source.GetToken());
    Result result = co_await PopupTasks(opening.source.GetToken());
    opening.source.Cancel();
    if (tweener) co_await tweener->TweenOutAsync();
    co_return result;
  }
  virtual Task<Result> PopupTasks(CancellationToken token) {
    const Ending ending = co_await WaitForEnding(token);
    co_return Result(ending == Ending::Button ? clickedButton : "", resultPayload_,
                     StateAfter(ending));
  }

 private:
  T resultPayload_{};
};

// U is the data that it is set up with.
template <class T, class U>
class CustomPopupsWithSetup : public CustomPopup<T> {
 public:
  using Result = CustomPopupResult<T>;

  virtual void SetupPopup(const U& data) = 0;
  virtual Task<Result> SetupAndOpenAync(U data) {
    return SetupAndOpenAync(std::move(data), CancellationToken());
  }
  virtual Task<Result> SetupAndOpenAync(U data, CancellationToken cancellationToken) {
    cancellationToken.ThrowIfCancelled();
    auto& copy = static_cast<CustomPopupsWithSetup&>(this->InstantiatePopup(cancellationToken));
    copy.SetupPopup(data);
    co_return co_await copy.OpenNow();
  }
};

class boolCustomPopup : public CustomPopup<bool> {};
class stringCustomPopup : public CustomPopup<std::string> {};

struct SupportEmailData {
  std::string fromEmail, message;
};
struct SupportEmailPopupResult {
  SupportEmailPopupResult() = default;
  SupportEmailPopupResult(bool success, std::string answer, SupportEmailData data)
      : sendSuccesfully(success), phpMessage(std::move(answer)), emailData(std::move(data)) {}

  bool sendSuccesfully = false;
  std::string phpMessage;  // the server's answer
  std::string localizedClientErrorText;
  SupportEmailData emailData;
};
class SupportEmailCustomPopup
    : public CustomPopupsWithSetup<SupportEmailPopupResult, SupportEmailData> {
 public:
  FIELDS(CustomPopupsWithSetup, fromEmailField, messageField)
  Ref<SceneObject> fromEmailField, messageField;
  void SetupPopup(const SupportEmailData& data) override;
};

// A popup that scene data opens.
struct IPopup : virtual Interface {
  virtual void Open() = 0;
  virtual Task<> OpenAync(CancellationToken cancellationToken) = 0;
  virtual Task<> OpenAsync() = 0;
  virtual Task<> CloseAsync() = 0;
  virtual void Close() = 0;
};
using IPopupContainer = Ref<IPopup>;
