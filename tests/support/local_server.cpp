/*
 * Answers the app's HTTP calls within the process. The constructor puts Answer into answerHttp; it
 * records the call and gives the chosen failure, else a canned reply, else what the server makes
 * of it. Call and the account methods go straight to Handle, so failures and canned replies don't
 * touch them and they don't appear among the recorded calls. Accounts are made through the
 * server's own API, including the link in its mail.
 */
#include "tests/support/local_server.h"

#include <limits>

#include "account/user/user_manager.h"
#include "engine/core/errors.h"
#include "engine/system/device.h"
#include "tests/support/surroundings.h"
#include "utilities/data/json.h"
#include "utilities/system/deployment.h"
#include "utilities/system/device_facts.h"

namespace {

constexpr const char* appID = "acupuncture-viewer";
constexpr const char* userApi = "/apps/php/users/v2/userAPI.php";

// Hands a successful reply through, so that a call that has to succeed can be wrapped in place.
PHPRequestResult Need(const PHPRequestResult& reply) {
  if (!reply.succes) throw Error("the server refused: " + reply.errorCode);
  return reply;
}

}  // namespace

// The server's log callback writes to a member of this object. That member is declared before the
// server, so it exists when the server is made and outlives it.
LocalServer::LocalServer(const std::string& dataFolder)
    : folder(dataFolder),
      server({.folder = dataFolder,
              .clock = [] { return systemTime() / 1000; },
              .log = [this](const std::string& line) { log.push_back(line); },
              .allowLogReading = true,
              .cheapPasswordHashes = true}) {
  // A fixed start lets whatever depends on the date come out the same in each run.
  Surroundings::SetDate("2026-03-14 09:30:00");
  deploymentFile = server.DeploymentFile();
  reachability = [] { return Reachability::LocalNetwork; };
  answerHttp = [this](const HttpCall& call) { return Answer(call); };
}

// The function in answerHttp holds a pointer to this object, so it has to go before the object
// does.
LocalServer::~LocalServer() {
  answerHttp = nullptr;
  deploymentFile.clear();
}

HttpReply LocalServer::Answer(const HttpCall& call) {
  // Recorded before a failure is chosen, so CallsOf also finds calls that got no answer.
  calls.push_back(call);
  switch (failure) {
    case Failure::Unreachable:
      return {.seconds = seconds, .connectionError = "Connection refused"};
    case Failure::Broken:
      return {.status = 500, .seconds = seconds};
    case Failure::Silent:
      // An answer that takes forever never arrives; only a time limit on the caller's side can end
      // the wait.
      return {.seconds = std::numeric_limits<double>::infinity()};
    case Failure::Garbled:
      // The connection works, but the body isn't JSON, so reading it is what fails.
      return {.body = "<html>Something else</html>", .seconds = seconds};
    case Failure::None:
      break;
  }
  // A canned reply keeps its own status and delay; the current value of seconds isn't applied to
  // it.
  const auto given = canned.find(FieldOf(call, "action"));
  if (given != canned.end()) return given->second;
  const auto reply = Handle(call);
  return {.status = reply.status, .body = reply.Content(), .seconds = seconds};
}

// Turns the app's call into a request of the server. Form parts with a file name become files, the
// others fields; if two of a kind share a name, the last one counts.
server::Reply LocalServer::Handle(const HttpCall& call) {
  auto request = server::Request::To(call.method, call.address);
  request.headers = {call.headers.begin(), call.headers.end()};
  for (const auto& part : call.form.parts) {
    (part.fileName.empty() ? request.fields : request.files)[part.name] = part.value;
  }
  return server.Handle(request);
}

// The delay is copied now, so a later change of seconds doesn't reach this reply. Refusing the
// same action again replaces the earlier refusal.
void LocalServer::Refuse(const std::string& action, const std::string& errorKey) {
  PHPRequestResult reply;
  reply.errorCode = errorKey;
  canned[action] = {.body = WriteJson(reply), .seconds = seconds};
}

std::vector<HttpCall> LocalServer::CallsOf(const std::string& action) const {
  auto found = calls;
  std::erase_if(found, [&](const HttpCall& call) { return FieldOf(call, "action") != action; });
  return found;
}

// Gives the first part of that name. A missing field reads like an empty one.
std::string LocalServer::FieldOf(const HttpCall& call, const std::string& name) {
  const auto found = std::ranges::find(call.form.parts, name, &HttpForm::Part::name);
  return found == call.form.parts.end() ? "" : found->value;
}

// Skips Answer, so the reply comes without delay, whatever failure is set.
PHPRequestResult LocalServer::Call(const ApiCall& call) {
  HttpCall post{.method = "POST", .address = call.address, .form = {call.fields}};
  if (!call.bearer.empty()) post.headers = {{"Authorization", "Bearer " + call.bearer}};
  return PHPRequestResult(Handle(post).body);
}

// Registers and then follows the link in the mail, which activates the account. An email without
// "@" becomes the user name as a whole.
void LocalServer::AddAccount(const std::string& email) {
  const auto reply = Call({userApi,
                           {{"action", "register"},
                            {"username", email.substr(0, email.find('@'))},
                            Signature("registerSecret", {email, password}),
                            {"email", email},
                            {"appID", appID},
                            {"password", password},
                            {"subscribeToNewsletter", "False"}}});
  // Registering made no new account here, so FollowLink would open whatever mail came last.
  if (reply.errorCode.ends_with("AlreadyExists")) return;
  Need(reply);
  FollowLink();
}

// Makes sure of the account first, then logs in. The signature covers the same device, app and
// metadata as the fields, so a change to one needs the same change in the other.
PHPRequestResult LocalServer::LogIn(const std::string& email, const std::string& deviceID) {
  AddAccount(email);
  return Need(Call({userApi,
                    {{"action", "login"},
                     Signature("loginSecret", {email, password, deviceID, appID, "{}"}),
                     {"emailOrUsername", email},
                     {"password", password},
                     {"deviceID", deviceID},
                     {"appID", appID},
                     {"sessionChoice", "overwrite"},
                     {"metadata", "{}"}}}));
}

void LocalServer::SignIn(const std::string& email) {
  // The app's own install ID makes the server see this login as one from the app's device.
  UserManager::Get().AcceptLogin(LogIn(email, DeviceUtilities::GetInstallUUID()).payload);
}

std::string LocalServer::TokenOf(const std::string& email) {
  return ReadJson<UserResponseData>(LogIn(email, "elsewhere").payload).userData.jwtToken;
}

server::Mail LocalServer::LastMail() const {
  const auto mails = server.Outbox();
  if (mails.empty()) throw Error("the server has written no mail");
  return mails.back();
}

// Posts to the link without a password to activate an account, or with one to set it. Another mail
// written in between would be followed instead.
void LocalServer::FollowLink(const std::string& newPassword) {
  HttpCall call{.method = "POST", .address = LastMail().Link()};
  if (!newPassword.empty()) call.form.AddField("password", newPassword);
  const int status = Handle(call).status;
  if (status != 200) throw Error("the link of the mail gave the status " + std::to_string(status));
}
