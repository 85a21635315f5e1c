#pragma once
#include "interface/popups/notifications.h"
#include "kit/lifecycle/loadables.h"

// Components that ask or inform on their event, or cover the screen while they work.

class DisplayNotificationPopup : public DisplayerListener {
 public:
  FIELDS(DisplayerListener, message)
  LocalizeableStringValue message;
  void Display() override;
};

// Each button has its own event and action.
class DisplayNotificationPopupWithCustomButtons : public DisplayerListener {
 public:
  FIELDS(DisplayerListener, message, buttonString1, notifyEvent1, invoke1, buttonString2,
         notifyEvent2, invoke2, buttonString3, notifyEvent3, invoke3)
  LocalizeableStringValue message;
  LocalizeableStringValue buttonString1, buttonString2, buttonString3;
  IEventContainer notifyEvent1, notifyEvent2, notifyEvent3;
  IInvokeableContainer invoke1, invoke2, invoke3;
  void Display() override { AskAndAct().Forget(); }

 private:
  Task<> AskAndAct();
};

class DisplayPopup : public Component, public virtual IDisplayer {
 public:
  FIELDS(Component, popup)
  OPERATIONS(Component, Display)
  IPopupContainer popup;
  void Display() override {
    if (popup) popup->Open();
  }
};

// Asks before it opens an address or a file with the program that the system has for it.
class OpenPath : public SetterListener {
 public:
  FIELDS(SetterListener, pathContainer, showPopup)
  Kept<IPathContainer> pathContainer;
  bool showPopup = true;
  void Set() override {
    if (pathContainer) Open(pathContainer->GetPath()).Forget();
  }

 private:
  Task<> Open(std::string path) const;
};

// The way back out of the app. A closed window is asked about only if something would be lost, and
// then above all else that is open.
class QuitApp : public Component {
 public:
  FIELDS(Component, SureWantToQuitQuestionMessage, question)
  OPERATIONS(Component, Quit)
  LocalizeableStringValue SureWantToQuitQuestionMessage;
  Ref<NotificationPopup<std::string>> question;  // otherwise the usual one
  void Quit() { SaveAndQuit(true).Forget(); }
  void OnStart() override;

 private:
  void OnClose() { SaveAndQuit(false).Forget(); }
  Task<> SaveAndQuit(bool alwaysAsks);

  CancellationSource asked_;
};

// Takes back everything that was done to the body.
class SetUndoAllCommands : public Component, public virtual IUISetter {
 public:
  OPERATIONS(Component, Set)
  void Set() override { UndoAll().Forget(); }

 private:
  static Task<> UndoAll();
};

// Starts the scene anew if the user really wants that.
class ResetScene : public ResetterListener {
 public:
  void ResetNow() override { AskAndReset().Forget(); }

 private:
  static Task<> AskAndReset();
};
class ReloadCurrentScene : public Component, public virtual ILoadable {
 public:
  FIELDS(Component, showLoadingScreen)
  bool showLoadingScreen = false;  // without it nothing is loaded
  Task<> Load() override;
};
