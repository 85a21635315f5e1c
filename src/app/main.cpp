/*
 * Answers an option on the console, or else runs the app in a window until the user leaves it. Run
 * first finds the device and the folders, then locks the folder of the user's files, and only then
 * makes the window. A failed start or run can be tried again in that same window. The exit code is
 * 0 after a normal end, 1 after a failure or if another instance holds the lock, and 2 for an
 * unknown option.
 */
#include <cstdio>
#include <string_view>

#include "app/start.h"
#include "app/start_texts.h"
#include "engine/core/log.h"
#include "engine/engine.h"
#include "engine/media/pictures.h"
#include "engine/media/sound.h"
#include "engine/render/texture.h"
#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/folder_lock.h"
#include "engine/system/folders.h"
#include "engine/system/window.h"
#include "utilities/system/deployment.h"

namespace {

constexpr const char* help = R"(Usage: acupuncture-viewer [--help | --version]

Shows the acupuncture points and meridians on a 3D body.

Notes, favourites and all else of your own lie in $XDG_DATA_HOME/acupuncture-viewer
(~/.local/share/acupuncture-viewer), the settings in $XDG_CONFIG_HOME/acupuncture-viewer.
The deployment.json of a server for accounts and backups lies beside the notes, or where
ACUPUNCTURE_VIEWER_DEPLOYMENT says.
)";

int Answer(std::string_view option) {
  if (option == "--version") {
    std::printf("%s %s\n", application.productName.c_str(), application.version.c_str());
    return 0;
  }
  // Help that was asked for is the output; after an unknown option it is an error message, and so
  // goes to stderr.
  const bool isAsked = option == "--help";
  std::fputs(help, isAsked ? stdout : stderr);
  return isAsked ? 0 : 2;
}

// Answers why it can't go on, or nothing once the user has left it.
std::string RunApp(Window& window) {
  try {
    const auto icon = Pictures::Read(folders.installed + "/assets/icon.png");
    window.SetIcon(icon->Width(), icon->Height(), icon->Pixels().data());
    SoundOutput::Open();
    UseDeploymentOfThisMachine();
    StartApp({.dataFolder = folders.installed});
    Engine::Run(window);
    return "";
  } catch (const std::exception& error) {
    Log::Error(error.what());
    return error.what();
  }
}

bool WantsToTryAgain(Window& window, const std::string& failure) {
  const StartTexts texts = GetStartTexts();
  std::fprintf(stderr, "%s\n", texts.damagedFiles.c_str());  // a system without fonts shows no box
  return window.Ask(texts.damagedFiles + "\n\n" + failure, texts.tryAgain, texts.close);
}

int Run() {
  // The lock below needs the folders, so these globals are set first.
  device = Device::OfThisMachine();
  folders = Folders::OfThisMachine();
  // Two instances would overwrite each other's files with stale copies.
  const FolderLock lock(folders.persistent);
  if (lock.IsHeldByAnother()) {
    Window::Say(GetStartTexts().runningAlready);
    return 1;
  }
  Window window({.title = application.productName});
  while (true) {
    const std::string failure = RunApp(window);
    const bool triesAgain = !failure.empty() && WantsToTryAgain(window, failure);
    // StartApp starts the engine anew in each round, so each round has to end with a stop, even if
    // the start broke off halfway.
    Engine::Stop();
    if (!triesAgain) return failure.empty() ? 0 : 1;
  }
}

}  // namespace

int main(int count, char** arguments) {
  // Only the first argument is looked at, and the app doesn't start with one.
  if (count > 1) return Answer(arguments[1]);
  try {
    return Run();
  } catch (const NoDisplay&) {
    std::fputs("There is no display to show the window on: start the app from a desktop session.\n",
               stderr);
  } catch (const NoGraphics& error) {
    Log::Error(error.what());
    Window::Say(GetStartTexts().noGraphics);
  } catch (const std::exception& error) {
    Log::Error(error.what());
  }
  return 1;
}
