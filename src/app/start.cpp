#include "app/start.h"

#include "engine/engine.h"
#include "engine/scene/asset.h"
#include "engine/scene/scenes.h"

void StartApp(const StartOptions& options) {
  Engine::Start();
  Assets::SetFolder(options.dataFolder + "/assets");
  Scenes::Load(options.scene);
}

bool IsAppReady() { return !Scenes::ActiveName().empty(); }
