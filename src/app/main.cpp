#include <cstdio>
#include <filesystem>

#include "app/start.h"
#include "engine/core/log.h"
#include "engine/engine.h"
#include "engine/system/application.h"
#include "engine/system/window.h"

int main() {
  try {
    Window window({.title = application.productName});
    StartApp({.dataFolder = std::filesystem::canonical("/proc/self/exe").parent_path() / "data"});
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
