#include <cstdio>

#include "app/start.h"
#include "engine/core/log.h"
#include "engine/engine.h"
#include "engine/media/sound.h"
#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/folders.h"
#include "engine/system/window.h"

int main() {
  try {
    device = Device::OfThisMachine();
    folders = Folders::OfThisMachine();
    Window window({.title = application.productName});
    SoundOutput::Open();
    StartApp({.dataFolder = folders.installed});
    Engine::Run(window);
    Engine::Stop();
  } catch (const NoDisplay&) {
    std::fputs("There is no display to show the window on: start the app from a desktop session.\n",
               stderr);
    return 1;
  } catch (const std::exception& error) {
    Log::Error(error.what());
    return 1;
  }
}
