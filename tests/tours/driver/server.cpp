// The steps of tours with a server, and those that stand in for other devices and the date.
#include "engine/engine.h"
#include "engine/scene/world.h"
#include "engine/system/files.h"
#include "interface/popups/notifications.h"
#include "tests/support/local_server.h"
#include "tests/support/sample_catalogue.h"
#include "tests/support/surroundings.h"
#include "tests/tours/driver/tour.h"

namespace tours {
namespace {

// A step written without a value, such as "account:" alone, counts as empty text; a list or a map
// in its place still throws.
std::string TextIn(const YAML::Node& node) { return node.IsNull() ? "" : node.as<std::string>(); }

// The pointer is null until SetServer has filled it. Each step that needs the server gets it
// through here, so a script in the wrong order ends with a message and not with a null access.
LocalServer& ServerOf(const Tour& tour) {
  if (!tour.server) throw StepFailed("the step \"server: on\" has to come first");
  return *tour.server;
}

// The first use makes the server and restarts the app, whichever state is asked for. Later uses
// only switch the failure of the same server while the app runs on.
void SetServer(Tour& tour, const YAML::Node& node) {
  using enum LocalServer::Failure;
  static const std::map<std::string, LocalServer::Failure> failures{{"on", None},
                                                                    {"unreachable", Unreachable},
                                                                    {"broken", Broken},
                                                                    {"silent", Silent},
                                                                    {"garbled", Garbled}};
  const auto failure = failures.find(TextIn(node));
  if (failure == failures.end()) throw StepFailed("a server can't be " + TextIn(node));
  // Has to be asked before the pointer is filled. The restart comes last, so that with "server:
  // unreachable" the app already starts with that failure in place.
  const bool isNew = !tour.server;
  if (isNew) tour.server = std::make_shared<LocalServer>(tour.scratch / "server");
  tour.server->failure = failure->second;
  if (isNew) tour.Restart();
}

void AddAccount(Tour& tour, const YAML::Node& node) { ServerOf(tour).AddAccount(TextIn(node)); }
void FollowLink(Tour& tour, const YAML::Node& node) { ServerOf(tour).FollowLink(TextIn(node)); }
void SignIn(Tour& tour, const YAML::Node& node) {
  ServerOf(tour).SignIn(TextIn(node));
  tour.Frame();
}

// Both keys may be left out: "to" then falls back to the mail's own address, which equals itself,
// and "contains" to empty text, which is found in any body.
void ExpectMail(Tour& tour, const YAML::Node& node) {
  const auto mail = ServerOf(tour).LastMail();
  if (mail.to != node["to"].as<std::string>(mail.to)) throw StepFailed("it went to " + mail.to);
  if (mail.body.find(node["contains"].as<std::string>("")) == mail.body.npos) {
    throw StepFailed("it reads " + mail.body);
  }
}

void PublishCatalogue(Tour& tour, const YAML::Node&) { Publish(ServerOf(tour), SampleCatalogue()); }

void SetDate(Tour&, const YAML::Node& node) { Surroundings::SetDate(TextIn(node)); }
void SkipMinutes(Tour&, const YAML::Node& node) { Surroundings::SkipMinutes(node.as<double>()); }

// Stops the app while the old device is still in place; Restart then stops the engine once more
// and starts the app on the new device.
void SwitchDevice(Tour& tour, const YAML::Node& node) {
  Engine::Stop();
  Surroundings::UseDevice(tour.scratch, TextIn(node));
  tour.Restart();
}

void SetPlatform(Tour& tour, const YAML::Node& node) {
  Surroundings::SetPlatform(TextIn(node));
  tour.Restart();
}

// Decides what the next choice of a file yields: an empty path for "none", a file of plain text
// under a picture's name for "damaged", or a picture of a size such as 640x480. The damaged file
// lies in the scratch folder and goes with it.
void PickPicture(Tour& tour, const YAML::Node& node) {
  const auto what = TextIn(node);
  if (what == "none") return Surroundings::PickFile("");
  if (what == "damaged") {
    Files::Write(tour.scratch / "damaged.png", "no picture");
    return Surroundings::PickFile(tour.scratch / "damaged.png");
  }
  const Vec2 size = ReadSize(what);
  Surroundings::PickPicture(static_cast<int>(size.x), static_cast<int>(size.y));
}

// Only notes the text. It is compared with the log after the whole script, so the step may stand
// before or after whatever causes the error.
void ExpectError(Tour& tour, const YAML::Node& node) {
  tour.expectedErrors.push_back(TextIn(node));
}

// Waits for a popup, expects a text in it, and presses the button with a label.
void AnswerPopup(Tour& tour, const YAML::Node& node) {
  // 3600 frames of 1/60 s are one minute on the tour's clock; a popup that is already there costs
  // no frame.
  for (int frame = 0; frame < 60 * 60 && !NotificationManager::IsPopupActive(); ++frame)
    tour.Frame();
  if (!NotificationManager::IsPopupActive()) throw StepFailed("no popup came");
  tour.Frames(0.4);
  const auto popup = world.GetAll<StringNotificationPopup>(false).back()->object->Path();
  // Builds an "expect" and a "tap" step as a script would hold them and runs them through
  // Tour::Run. The "in" keeps the tap inside this popup, so an equal label elsewhere is not taken.
  YAML::Node script;
  script[0]["expect"]["object"] = popup;
  script[0]["expect"]["contains"] = node["says"];
  script[1]["tap"]["in"] = popup;
  script[1]["tap"]["text"] = node["press"].as<std::string>("OK");
  tour.Run(script, "popup");
  tour.Frames(0.5);
}

// Building this constant enters the names in the table that Tour::Run searches, which happens
// before main; nothing else refers to it.
const Steps steps{{"popup", AnswerPopup},
                  {"server", SetServer},
                  {"account", AddAccount},
                  {"sign-in", SignIn},
                  {"follow-link", FollowLink},
                  {"expect-mail", ExpectMail},
                  {"date", SetDate},
                  {"catalogue", PublishCatalogue},
                  {"skip-minutes", SkipMinutes},
                  {"device", SwitchDevice},
                  {"platform", SetPlatform},
                  {"picked-picture", PickPicture},
                  {"expect-error", ExpectError}};

}  // namespace
}  // namespace tours
