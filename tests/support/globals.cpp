/*
 * Puts global variables back to fixed starting values, so that one test leaves nothing to the
 * next. ResetAppGlobals does this for the app's own variables and hooks; ResetGlobals calls it and
 * then resets the system, the deployment file and the gallery's picker.
 */
#include "tests/support/globals.h"

#include "account/user/user_cloud_storage_manager.h"
#include "body/details/model_animations.h"
#include "engine/media/gallery.h"
#include "engine/render/graphics.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "interface/screen/full_screen.h"
#include "interface/screen/screen_events.h"
#include "interface/texts/point_links.h"
#include "kit/core/app_state.h"
#include "localization/localization_manager.h"
#include "localization/type_localizers.h"
#include "settings/interface_settings.h"
#include "utilities/system/deployment.h"
#include "utilities/system/text_blocks.h"
#include "utilities/text/translation.h"

// Only variables that headers define, so that the tests of the lowest floor can link this too.
void ResetAppGlobals() {
  appState = {};
  // The new object stands at the old address, so nothing may use appEvents between these two
  // lines.
  std::destroy_at(&appEvents);  // events can't be assigned
  std::construct_at(&appEvents);
  graphicsSettings = {};
  for (RenderEffect* effect : RenderEffects()) effect->isActive = true;
  reportMissingTexts = false;
  UserCloudStorageManager::dateLastDownloadedCloudData.reset();
  ScreenEvents::currentOrientation = ScreenOrientation::Undefined;
  UIEvents::isFullScreenUI = false;
  AnimationManager::setToPlayState.clear();
  AnimationManager::setToPauseState.clear();

  translator = nullptr;
  // Unlike the hooks set to null here, this one gets a function that returns a fresh Markers, so
  // it can still be called after a reset.
  TextBlockUtilities::markers = [] { return TextBlockUtilities::Markers(); };
  pointAccess = {};
  LocalizationManager::singleSelection = nullptr;
  SetLanguageSetting::getAllAppsData = nullptr;
  Preferences::tellUnwritten = nullptr;
  Preferences::tellUnread = nullptr;
}

void ResetGlobals() {
  ResetAppGlobals();
  ResetSystem();
  deploymentFile.clear();
  Gallery::picker = nullptr;
}
