/*
 * Names the classes for popups, notifications, page switching, color themes, and key and screen
 * events in a single function. It does no other work: what an entry does is up to CLASS, and how a
 * class behaves is up to its own header.
 */
#include "engine/scene/classes.h"
#include "interface/classes.h"
#include "interface/color_themes.h"
#include "interface/key_events.h"
#include "interface/loading_screens.h"
#include "interface/notifications.h"
#include "interface/page_switching.h"
#include "interface/pages.h"
#include "interface/popup_components.h"
#include "interface/popups.h"
#include "interface/screen_events.h"

void AddPopupClasses() {
  CLASS(DisplayNotificationPopup);
  CLASS(DisplayNotificationPopupWithCustomButtons);
  CLASS(DisplayPopup);
  // Not the same class as ifScreenOrientationChanged near the end: C++ names differ by case, so
  // both entries are needed and neither can stand in for the other.
  CLASS(IfScreenOrientationChanged);
  CLASS(IfScreenResolutionChanged);
  CLASS(IfWindowSizeChanged);
  CLASS(KeyEvents);
  CLASS(LoadingScreenManager);
  CLASS(NotificationManager);
  CLASS(OnAllScreenChangesEvent);
  CLASS(OnAllScreenOrientationChanges);
  CLASS(OnEnterKeyEvent);
  CLASS(OnLandscapeLeftScreenOrientation);
  CLASS(OnLandscapeRightScreenOrientation);
  CLASS(OnLandscapeScreenOrientation);
  CLASS(OnPortraitDefaultScreenOrientation);
  CLASS(OnPortraitUpsideDownScreenOrientation);
  CLASS(OnRedoKeyCombinationEvent);
  CLASS(OnResolutionChanges);
  // The entry has to repeat the declared name letter for letter; changing the spelling here alone
  // would name another type.
  CLASS(OnRetunKeyEvent);
  CLASS(OnScreenOrientationChangesEvent);
  CLASS(OnTabKeyEvent);
  CLASS(OnUndoKeyCombinationEvent);
  CLASS(OnWindowSizeChanges);
  CLASS(OpenPath);
  CLASS(PageSwitchItem);
  CLASS(PageSwitchManager);
  CLASS(PopupButtonRow);
  CLASS(PopupCard);
  CLASS(PopupScrim);
  CLASS(PopupUIButton);
  CLASS(Pulse);
  CLASS(QuickNotificationPopup);
  CLASS(QuitApp);
  CLASS(ReloadCurrentScene);
  CLASS(Reparent_pageDisplayerOption);
  CLASS(ResetScene);
  CLASS(ScreenEvents);
  CLASS(ScrolledMessage);
  CLASS(SetUndoAllCommands);
  CLASS(StringLoadingScreen);
  CLASS(StringNotificationPopup);
  CLASS(SupportEmailCustomPopup);
  CLASS(UICameraBackgroundBinder);
  CLASS(UIColorManager);
  CLASS(UIColorTheme);
  CLASS(UIImageColorBinder);
  CLASS(UIRawImageColorBinder);
  CLASS(UIRichTextColorBinder);
  CLASS(UITextColorBinder);
  // From here on the names begin with small letters, which byte order puts after the capitals. A
  // new entry such as one beginning with "if" belongs here, not beside IfWindowSizeChanged.
  CLASS(boolCustomPopup);
  CLASS(ifLandscape);
  CLASS(ifLandscapeLeftOrientation);
  CLASS(ifLandscapeRightOrientation);
  CLASS(ifPortraitDefaultOrientation);
  CLASS(ifPortraitUpsideDownOrientation);
  CLASS(ifScreenOrientationChanged);
  CLASS(stringCustomPopup);
}
