#pragma once
#include <memory>
#include <string>
#include <vector>

#include "interface/popups/popups.h"
#include "localization/type_localizers.h"

struct NotificationPopupResult {
  std::string
      buttonPressed;  // a label; that of Cancel if no button was; "None" if it went by itself
};

class NotificationPopupBase : public Popup {
 public:
  inline static int numberOfNotificationPopupsActive = 0;
  void OnStart() override { initialized_ = true; }

 protected:
  // One more is open for as long as this lives.
  struct Active {
    Active() { ++numberOfNotificationPopupsActive; }
    ~Active() { --numberOfNotificationPopupsActive; }
    Active(const Active&) = delete;
  };
  // On top of the others below the scene's NotificationManager.
  static SceneObject& Copy(const Popup& popup);
  void SetButtons(const std::vector<std::string>& buttonNames) const;
  Task<> MoveIn(CancellationToken token);  // after its first frame

 private:
  bool initialized_ = false;  // it has been laid out, so that it can move
};

// Shows a message and buttons with the given labels, the first for what the user most likely wants,
// and answers with the label of the one that was pressed:
//   const auto answer = co_await NotificationManager::Instance()->defaultStringNotification
//                           ->OpenAsync(question, {PopupButtons::Yes(), PopupButtons::No()});
//   if (answer.buttonPressed == PopupButtons::Yes()) ...
template <class T>
class NotificationPopup : public NotificationPopupBase {
 public:
  using Result = NotificationPopupResult;
  using ButtonNames = std::vector<std::string>;  // an empty one skips its place

  void Open(T notificationData, ButtonNames buttonNames) {
    OpenAsync(std::move(notificationData), std::move(buttonNames)).Forget();
  }
  Task<Result> OpenAsync(T notificationData, ButtonNames buttonNames) {
    return OpenAsync(std::move(notificationData), false, 0, {}, std::move(buttonNames));
  }
  // Goes by itself after so many milliseconds.
  Task<Result> OpenAutoCloseAsync(T notificationData, int autoCloseDelay, ButtonNames buttonNames) {
    return OpenAsync(std::move(notificationData), true, autoCloseDelay, {}, std::move(buttonNames));
  }
  Task<Result> OpenAsync(T notificationData, bool autoClose, int autoCloseDelay,
                         CancellationToken ct, ButtonNames buttonNames) {
    ct.ThrowIfCancelled();
    auto& copy = *Copy(*this).template Get<NotificationPopup>();
    copy.ct = std::move(ct);
    copy.notificationData_ = std::move(notificationData);
    copy.buttonNames_ = std::move(buttonNames);
    copy.autoClose = autoClose;
    copy.autoCloseDelay = autoCloseDelay;
    co_return co_await copy.OpenNow();
  }

  bool autoClose = false;
  int autoCloseDelay = 1000;

 protected:
  virtual void SetData(const T& data) = 0;

  Task<Result> OpenNow() {
    Opening opening(*this);
    auto active = std::make_unique<Active>();
    if (tweener) tweener->HardSetTweenOut();
    SetData(notificationData_);
    SetButtons(buttonNames_);
    co_await MoveIn(opening.source.GetToken());
    Result result = co_await PopupTasks(opening.source.GetToken());
    active.reset();
    opening.source.Cancel();
    if (tweener) co_await tweener->TweenOutAsync();
    co_return result;
  }
  virtual Task<Result> PopupTasks(CancellationToken token) {
    if (autoClose) {
      co_await Milliseconds(autoCloseDelay);
      co_return Result{"None"};
    }
    const Ending ending = co_await WaitForEnding(token);
    co_return Result{ending == Ending::Button ? clickedButton : PopupButtons::Cancel()};
  }

 private:
  T notificationData_{};
  ButtonNames buttonNames_;
};

// What stands before the first "<br>" of its message is the title, if there is a place for one.
class StringNotificationPopup : public NotificationPopup<std::string> {
 public:
  FIELDS(NotificationPopup, messageLabel, titleLabel)
  Ref<SceneObject> messageLabel, titleLabel;

 protected:
  void SetData(const std::string& data) override;
};

// A short message that comes, stays as long as it takes to read and goes, or sooner if it is
// tapped. Two stand below each other; the third sends the first away.
class QuickNotificationPopup : public Component, public virtual IClickHandler {
 public:
  FIELDS(Component, tweener, notificationTitleLabel, notificationLabel, plate)
  Ref<TweenableBase> tweener;
  Ref<SceneObject> notificationTitleLabel, notificationLabel;
  Ref<RectTransform> plate;  // its parent moves down for a newer notice

  CancellationToken ct;
  std::string message, title;
  inline static int numberOfQuickNotificationsActive = 0;  // since the start: the newest is on top

  void Open(const std::string& text, const std::string& heading = "") {
    OpenAsync(text, heading, {}).Forget();
  }
  Task<> OpenAsync(std::string text, std::string heading, CancellationToken token);
  void Leave() { leaves_ = true; }
  void OnPointerClick(const PointerEvent&) override { Leave(); }

 private:
  bool leaves_ = false;
};

// Where popups and notices appear, and the templates of the usual ones. A scene has one.
class NotificationManager : public Component {
 public:
  FIELDS(Component, defaultStringNotification, deleteNotification, quickNotification, quickRemark,
         sureWantToOpenLinkMessage)
  Ref<NotificationPopup<std::string>> defaultStringNotification;
  Ref<NotificationPopup<std::string>> deleteNotification;  // its first button deletes something
  Ref<QuickNotificationPopup> quickNotification;
  Ref<QuickNotificationPopup> quickRemark;  // without the sign of success
  LocalizeableStringValue sureWantToOpenLinkMessage;

  static Ref<NotificationManager> Instance() { return instance_; }  // of the latest scene
  static bool IsPopupActive() {
    return NotificationPopupBase::numberOfNotificationPopupsActive > 0;
  }

  void OpenUrlWithPopup(const std::string& url, bool showUrl) { AskAndOpen(url, showUrl).Forget(); }
  void OnCreate() override { instance_ = this; }

 private:
  Task<> AskAndOpen(std::string url, bool showUrl) const;

  inline static Ref<NotificationManager> instance_;
};
