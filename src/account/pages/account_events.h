#pragma once
#include <string>

#include "account/user/user_manager.h"
#include "kit/core/event_kit.h"

// Events and conditionals through which scene data follows the account.

class UserEvent : public MonoEvent {
 public:
  UserManager* Source() const { return &UserManager::Get(); }
};
using OnUserRegistredEvent = ForwardedEvent<UserEvent, &UserManager::OnUserRegisterd>;
using OnUserCloudStorageChangesEvent =
    ForwardedEvent<UserEvent, &UserManager::OnCloudStorageChanges>;

template <bool loggedIn>
class LoginStateEvent : public UserEvent {
 public:
  static constexpr int order = afterListeners;
  FIELDS(MonoEvent, runOnEnable)
  bool runOnEnable = false;  // if it is so already

  void OnEnable() override {
    MonoEvent::OnEnable();
    if (runOnEnable && Source()->IsUserLoggedIn() == loggedIn) NotifyNow();
  }

 protected:
  void SubscribeToEvents() override {
    Hear(loggedIn ? Source()->OnUserLogin : Source()->OnUserLogout);
  }
};
using OnUserLoggedInEvent = LoginStateEvent<true>;
using OnUserLoggedOutEvent = LoginStateEvent<false>;

class OnUserUpdatedEvent : public UserEvent {
 public:
  static constexpr int order = afterListeners;
  FIELDS(MonoEvent, RunOnEnableIfDifferentUser)
  bool RunOnEnableIfDifferentUser = false;
  int userIDRanFor = 0;

  int GetUserId() const { return Source()->IsUserLoggedIn() ? Source()->userData.id : -1; }
  void OnUserUpdated() {
    userIDRanFor = GetUserId();
    NotifyNow();
  }
  void OnEnable() override {
    MonoEvent::OnEnable();
    if (RunOnEnableIfDifferentUser && userIDRanFor != GetUserId()) OnUserUpdated();
  }

 protected:
  void SubscribeToEvents() override {
    Hear<&OnUserUpdatedEvent::OnUserUpdated>(Source()->OnUserUpdated);
  }
};

class ifUserLoggedIn : public MonoConditional {
 public:
  bool GetConditionalState() override { return UserManager::Get().IsUserLoggedIn(); }
};

// Since it was last asked. The first answer is yes.
class ifUserLoggedInStateChanged : public MonoConditional {
 public:
  std::string previousUserID;

  bool GetConditionalState() override {
    const auto id = std::to_string(UserManager::Get().userData.id);
    return std::exchange(previousUserID, id) != id;
  }
};
