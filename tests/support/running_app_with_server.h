#pragma once
#include "tests/support/local_server.h"
#include "tests/support/running_app.h"
#include "tests/support/surroundings.h"

// The running app, online, with the real server behind it:
//   server.SignIn("mei@example.org");
//   server.failure = LocalServer::Failure::Broken;
//   Surroundings::SkipMinutes(20);
class RunningAppWithServer : public RunningApp {
 protected:
  void SwitchDevice(const std::string& name);  // starts the app there; the first is "desktop"

  // Waits for a popup and presses the button with that label. Gives what the popup said.
  static std::string Answer(const std::string& button = "OK");

  LocalServer server{scratch / "server"};
};
