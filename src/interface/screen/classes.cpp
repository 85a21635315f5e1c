/*
 * Lists the classes of the screen interface by name in a single function, split into those in use
 * and those merely offered to scene data.
 */
#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/screen/color_themes.h"
#include "interface/screen/full_screen.h"
#include "interface/screen/gui_scale.h"
#include "interface/screen/safe_area.h"
#include "interface/screen/screen_events.h"

// Both lists are sorted by character code, so names that begin with a small letter come last.
void AddInterfaceScreenClasses() {
  CLASS(AddUnsafeRectMaskMargins);
  CLASS(DynamicGUIScale);
  CLASS(OnAllScreenChangesEvent);
  CLASS(OnDefaultScreenUIEvent);
  CLASS(OnFullScreenUIEvent);
  CLASS(OnLandscapeScreenOrientation);
  CLASS(OnPortraitDefaultScreenOrientation);
  CLASS(SafeArea);
  CLASS(ScreenEvents);
  // These two are assets, not components: the manager and the themes that it refers to.
  CLASS(UIColorManager);
  CLASS(UIColorTheme);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(AddUnsafeAreaMargins);
  OFFERED(IfScreenOrientationChanged);
  OFFERED(IfScreenResolutionChanged);
  OFFERED(IfWindowSizeChanged);
  OFFERED(OnAllScreenOrientationChanges);
  OFFERED(OnLandscapeLeftScreenOrientation);
  OFFERED(OnLandscapeRightScreenOrientation);
  OFFERED(OnPortraitUpsideDownScreenOrientation);
  OFFERED(OnResolutionChanges);
  OFFERED(OnScreenOrientationChangesEvent);
  OFFERED(OnWindowSizeChanges);
  OFFERED(ResetToOriginalRectSettings);
  OFFERED(ResetToOriginalRectSettingsList);
  OFFERED(SetDefaultScreenUI);
  OFFERED(SetFullScreenUI);
  OFFERED(SetRectToSafeArea);
  // The five binders are aliases of one template, ElementColorBinder, each for another kind of
  // element.
  OFFERED(UICameraBackgroundBinder);
  OFFERED(UIImageColorBinder);
  OFFERED(UIRawImageColorBinder);
  OFFERED(UIRichTextColorBinder);
  OFFERED(UITextColorBinder);
  OFFERED(ifIsFullScreenUI);
  OFFERED(ifLandscape);
  OFFERED(ifLandscapeLeftOrientation);
  OFFERED(ifLandscapeRightOrientation);
  OFFERED(ifPortraitDefaultOrientation);
  OFFERED(ifPortraitUpsideDownOrientation);
  // Differs from IfScreenOrientationChanged above only in its first letter; they are separate
  // names, and both are listed.
  OFFERED(ifScreenOrientationChanged);
  OFFERED(ifUISizeChanged);
}
