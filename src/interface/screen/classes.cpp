#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/screen/color_themes.h"
#include "interface/screen/full_screen.h"
#include "interface/screen/gui_scale.h"
#include "interface/screen/safe_area.h"
#include "interface/screen/screen_events.h"

void AddInterfaceScreenClasses() {
  CLASS(AddUnsafeAreaMargins);
  CLASS(AddUnsafeRectMaskMargins);
  CLASS(DynamicGUIScale);
  CLASS(IfScreenOrientationChanged);
  CLASS(IfScreenResolutionChanged);
  CLASS(IfWindowSizeChanged);
  CLASS(OnAllScreenChangesEvent);
  CLASS(OnAllScreenOrientationChanges);
  CLASS(OnDefaultScreenUIEvent);
  CLASS(OnFullScreenUIEvent);
  CLASS(OnLandscapeLeftScreenOrientation);
  CLASS(OnLandscapeRightScreenOrientation);
  CLASS(OnLandscapeScreenOrientation);
  CLASS(OnPortraitDefaultScreenOrientation);
  CLASS(OnPortraitUpsideDownScreenOrientation);
  CLASS(OnResolutionChanges);
  CLASS(OnScreenOrientationChangesEvent);
  CLASS(OnWindowSizeChanges);
  CLASS(ResetToOriginalRectSettings);
  CLASS(ResetToOriginalRectSettingsList);
  CLASS(SafeArea);
  CLASS(ScreenEvents);
  CLASS(SetDefaultScreenUI);
  CLASS(SetFullScreenUI);
  CLASS(SetRectToSafeArea);
  CLASS(UICameraBackgroundBinder);
  CLASS(UIColorManager);
  CLASS(UIColorTheme);
  CLASS(UIImageColorBinder);
  CLASS(UIRawImageColorBinder);
  CLASS(UIRichTextColorBinder);
  CLASS(UITextColorBinder);
  CLASS(ifIsFullScreenUI);
  CLASS(ifLandscape);
  CLASS(ifLandscapeLeftOrientation);
  CLASS(ifLandscapeRightOrientation);
  CLASS(ifPortraitDefaultOrientation);
  CLASS(ifPortraitUpsideDownOrientation);
  CLASS(ifScreenOrientationChanged);
  CLASS(ifUISizeChanged);
}
