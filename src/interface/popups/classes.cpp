#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/popups/back_steps.h"
#include "interface/popups/forms.h"
#include "interface/popups/key_events.h"
#include "interface/popups/loading_screens.h"
#include "interface/popups/notifications.h"
#include "interface/popups/popup_components.h"
#include "interface/popups/popups.h"

void AddInterfacePopupsClasses() {
  BASE_CLASS(FormPopup);
  CLASS(BackStep);
  CLASS(DisplayNotificationPopup);
  CLASS(DisplayNotificationPopupWithCustomButtons);
  CLASS(DisplayPopup);
  CLASS(FormLayer);
  CLASS(KeyEvents);
  CLASS(LoadingScreenManager);
  CLASS(NotificationManager);
  CLASS(OnEnterKeyEvent);
  CLASS(OnRedoKeyCombinationEvent);
  CLASS(OnRetunKeyEvent);
  CLASS(OnTabKeyEvent);
  CLASS(OnUndoKeyCombinationEvent);
  CLASS(OpenPath);
  CLASS(PopupButtonRow);
  CLASS(PopupCard);
  CLASS(PopupScrim);
  CLASS(PopupUIButton);
  CLASS(Pulse);
  CLASS(QuickNotificationPopup);
  CLASS(QuitApp);
  CLASS(ReloadCurrentScene);
  CLASS(ResetScene);
  CLASS(ScrolledMessage);
  CLASS(SetUndoAllCommands);
  CLASS(StringLoadingScreen);
  CLASS(StringNotificationPopup);
  CLASS(SupportEmailCustomPopup);
  CLASS(boolCustomPopup);
  CLASS(stringCustomPopup);
}
