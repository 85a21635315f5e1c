#include <cstdio>

#include "app/start.h"
#include "engine/core/log.h"
#include "engine/engine.h"
#include "engine/media/sound.h"
#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/folders.h"
#include "engine/system/window.h"

namespace {

// False if it ended because it can't go on.
bool RunApp(Window& window) {
  try {
    SoundOutput::Open();
    StartApp({.dataFolder = folders.installed});
    Engine::Run(window);
    return true;
  } catch (const std::exception& error) {
    Log::Error(error.what());
    return false;
  }
}

}  // namespace

int main() {
  try {
    device = Device::OfThisMachine();
    folders = Folders::OfThisMachine();
    Window window({.title = application.productName});
    for (bool isRunning = true; isRunning;) {
      // The texts of the app may be what is damaged, so this one stands here.
      isRunning = !RunApp(window) &&
                  window.Ask(
                      "Some files of the app are missing or damaged. If trying again doesn't "
                      "help, please install the app again. Your own notes stay as they are.",
                      "Try again", "Close");
      Engine::Stop();
    }
  } catch (const NoDisplay&) {
    std::fputs("There is no display to show the window on: start the app from a desktop session.\n",
               stderr);
    return 1;
  } catch (const std::exception& error) {
    Log::Error(error.what());
    return 1;
  }
}
