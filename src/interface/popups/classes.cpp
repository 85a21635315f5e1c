/*
 * Lists the popup, form, key and loading screen components for the engine by class name, in one
 * function that sorts them under three macros.
 */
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
  // OnDoneClicked is pure virtual here, so only derived forms can be made.
  BASE_CLASS(FormPopup);
  CLASS(BackStep);
  CLASS(FormLayer);
  CLASS(KeyEvents);
  CLASS(LoadingScreenManager);
  CLASS(NotificationManager);
  // This name and the two below it are aliases of StaticEvent over KeyEvents' static events, not
  // classes of their own.
  CLASS(OnEnterKeyEvent);
  CLASS(OnRedoKeyCombinationEvent);
  CLASS(OnUndoKeyCombinationEvent);
  CLASS(PopupButtonRow);
  CLASS(PopupCard);
  CLASS(PopupScrim);
  CLASS(PopupUIButton);
  CLASS(Pulse);
  CLASS(QuickNotificationPopup);
  CLASS(QuitApp);
  CLASS(ScrolledMessage);
  CLASS(StringLoadingScreen);
  CLASS(StringNotificationPopup);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(DisplayNotificationPopup);
  OFFERED(DisplayNotificationPopupWithCustomButtons);
  OFFERED(DisplayPopup);
  // Spelt like its alias in key_events.h; the two have to change together.
  OFFERED(OnRetunKeyEvent);
  OFFERED(OnTabKeyEvent);
  OFFERED(OpenPath);
  OFFERED(ReloadCurrentScene);
  OFFERED(ResetScene);
  OFFERED(SetUndoAllCommands);
  OFFERED(SupportEmailCustomPopup);
  OFFERED(boolCustomPopup);
  OFFERED(stringCustomPopup);
}
