/*
 * Takes the app from nothing to its scene: it clears the remains of a broken-off run, adds the
 * classes, sets the folder of the assets and loads the scene. The classes come before the scene,
 * which is built from them. That StartApp has returned doesn't mean that the app is ready;
 * IsAppReady tells that.
 */
#include "app/start.h"

#include "account/classes.h"
#include "app/connections.h"
#include "body/classes.h"
#include "collections/classes.h"
#include "content/classes.h"
#include "contributions/classes.h"
#include "developer/classes.h"
#include "drawing/classes.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/engine.h"
#include "engine/scene/asset.h"
#include "engine/scene/scenes.h"
#include "engine/scene/world.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "interface/classes.h"
#include "kit/classes.h"
#include "kit/lifecycle/start_up.h"
#include "localization/classes.h"
#include "points/classes.h"
#include "quiz/classes.h"
#include "services/classes.h"
#include "settings/classes.h"
#include "shell/classes.h"
#include "utilities/classes.h"

void AddAppClasses() {
  Engine::Start();
  AddUtilityClasses();
  AddKitClasses();
  AddContentClasses();
  AddLocalizationClasses();
  AddInterfaceClasses();
  AddBodyClasses();
  AddShellClasses();
  AddSettingsClasses();
  AddCollectionsClasses();
  AddPointsClasses();
  AddQuizClasses();
  AddDrawingClasses();
  AddServicesClasses();
  AddAccountClasses();
  AddContributionsClasses();
  AddDeveloperClasses();
  // Comes before any asset or scene is loaded, so that their code finds the functions plugged in.
  ConnectFloors();
}

// The app may have been killed while it wrote.
static void RemoveUnfinishedFiles() {
  // Without a folder, "temp" would be joined to an empty path and could mean a folder that isn't
  // the app's.
  if (folders.persistent.empty()) return;
  try {
    Files::Delete(Files::JoinInside(folders.persistent, "temp"));
    Files::RemoveUnfinished(folders.persistent);
    Files::RemoveUnfinished(folders.preferences);
  } catch (const Error& error) {
    // Remains on the disk are no reason not to start. The first error skips the rest of the
    // cleaning until the next start.
    Log::Warning(error.what());
  }
}

void StartApp(const StartOptions& options) {
  // Has to come first: later it could take files that this run is still writing.
  RemoveUnfinishedFiles();
  AddAppClasses();
  Assets::SetFolder(options.dataFolder + "/assets");
  Scenes::Load(options.scene);
}

bool IsAppReady() {
  auto* start = world.GetFirst<InitializeAssetsCatelogue>();
  return start && start->IsInitialized();
}
