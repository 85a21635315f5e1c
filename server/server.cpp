/*
 * Turns one request into one reply. The path chooses either an endpoint's table of operations or,
 * failing that, a page, a picture or a public file. Operations and pages run on a `Call` made from
 * the shared state, which is finished before the reply is given out. Refusals thrown on the way
 * end in `Handle`, which makes replies of them.
 */
#include "server/server.h"

#include <algorithm>
#include <sstream>

#include "server/operations.h"
#include "server/secrets.h"
#include "server/text.h"

namespace server {
namespace {

using Page = Reply (*)(Call&);

const std::map<std::string, Operations>& Endpoints() {
  static const std::map<std::string, Operations> endpoints = {
      {"/apps/php/users/v2/userAPI.php", AccountOperations()},
      {"/apps/php/users/v2/cloudAPI.php", BackupOperations()},
      {"/apps/php/users/v2/contributionsAPI.php", ContributionOperations()},
      {"/apps/php/apps/v1/appsAPI.php", CatalogueOperations()},
      {"/apps/php/apis/v1/loggingAPI.php", LogOperations()},
      {"/apps/php/apis/v1/analyticsAPI.php", AnalyticsOperations()},
      {"/apps/php/apis/v1/notificationAPI.php", SupportOperations()},
  };
  return endpoints;
}

// Null means that the path is no endpoint. The pointer stays good, as the static map isn't changed
// once it is built.
const Operations* EndpointAt(const std::string& path) {
  const auto found = Endpoints().find(path);
  return found == Endpoints().end() ? nullptr : &found->second;
}

// Run by the constructor, so that a missing secret stops the server at its start and not an app at
// its first signed call.
void CheckSecrets(const Texts& secrets) {
  for (const auto& [path, operations] : Endpoints()) {
    for (const Operation& operation : operations) {
      if (operation.signedFields.empty() || secrets.contains(operation.secret)) continue;
      throw std::runtime_error("secretLengths in server/folder.cpp lacks \"" + operation.secret +
                               "\", with which the call \"" + operation.action + "\" is signed");
    }
  }
}

bool OnlyReads(const Request& request) {
  return request.method == "GET" || request.method == "HEAD";
}

Page PageFor(const Request& request) {
  static const std::map<std::pair<std::string, std::string>, Page> pages = {
      {{"GET", activationPage}, AskToActivate},       {{"POST", activationPage}, Activate},
      {{"GET", newAddressPage}, AskToConfirmAddress}, {{"POST", newAddressPage}, ConfirmAddress},
      {{"GET", newPasswordPage}, AskForPassword},     {{"POST", newPasswordPage}, SetPassword},
      {{"POST", backupPage}, DownloadBackup},
  };
  // Pictures are matched by the start of their path, pages by method and whole path. HEAD isn't in
  // the table, so for a page's path it goes on to the public files.
  if (OnlyReads(request) && request.path.starts_with(picturesFolder)) return ReadPicture;
  const auto found = pages.find({request.method, request.path});
  return found == pages.end() ? nullptr : found->second;
}

void CheckSignature(const Call& call, const Operation& operation) {
  if (operation.signedFields.empty()) return;
  std::string message;
  // The app must join the same values in the same order: "12" and "en" are signed as "12en". A
  // missing field adds nothing.
  for (const char* name : operation.signedFields) message += ValueOf(call.request.fields, name);
  const auto signature = Sign(call.settings.secrets.at(operation.secret), message);
  if (AreSame(signature, ValueOf(call.request.fields, "hash"))) return;
  call.LogOnceAnHour("an app is refused: it has another deployment.json than this server's");
  throw Refusal{"failedHash"};
}

Reply RunOperation(State& state, const Request& request, const Operations& operations) {
  const auto operation =
      std::ranges::find(operations, ValueOf(request.fields, "action"), &Operation::action);
  if (request.method != "POST" || operation == operations.end()) throw Refusal{"unknownAction"};
  // The order matters: the signature is checked before the user, and both before the operation
  // runs. A throw from one of these steps skips `Finish`.
  Call call(state, request, operation->OnlyReads());
  CheckSignature(call, *operation);
  if (operation->access == Access::User) call.Authorize();
  if (operation->access == Access::LogReader && !call.settings.allowLogReading) {
    throw Refusal{"notAllowed"};
  }
  const Answer answer = operation->run(call);
  call.Finish();
  return WriteSuccess(answer);
}

// Whoever asks for a file would take a reply record for that file, so here the status refuses.
int StatusFor(std::string_view key) {
  if (key == "invalidJWTToken") return 401;
  if (key == "notFound") return 404;
  return key == "syncLimitReached" ? 429 : 400;
}

Reply ServeFileOrPage(State& state, const Request& request) {
  if (const Page page = PageFor(request)) {
    Call call(state, request, page == ReadPicture);
    Reply reply = page(call);
    call.Finish();
    return reply;
  }
  auto file =
      OnlyReads(request) ? ReadPublicFile(state.options.folder, request.path) : std::nullopt;
  if (!file) throw Refusal{"notFound"};
  return std::move(*file);
}

}  // namespace

Request Request::To(const std::string& method, const std::string& address) {
  // Without a question mark this is the whole length, and the query comes out empty. The split
  // comes before the decoding, so that a "%3F" in the path doesn't start a query.
  const size_t question = std::min(address.find('?'), address.size());
  std::string path = address.substr(0, question);
  if (const size_t scheme = path.find("://"); scheme != path.npos) {
    path.erase(0, path.find('/', scheme + 3));
  }
  return {.method = method,
          .path = path.empty() ? "/" : DecodePercents(path),
          .query = ReadForm(address.substr(std::min(question + 1, address.size())))};
}

std::string Reply::Content() const {
  if (!file) return body;
  std::ostringstream bytes;
  // Rewinds first, so that a second call gives the same bytes. This moves the position of a stream
  // that copies of the reply share.
  bytes << file->seekg(0).rdbuf();
  return std::move(bytes).str();
}

Server::Server(Options options) : state_(std::make_unique<State>(std::move(options))) {
  CheckSecrets(state_->settings.secrets);
}
// Defined here since `server.h` only declares `State`, and the unique_ptr needs the whole type to
// delete it.
Server::~Server() = default;

Reply Server::Handle(const Request& request) {
  const Operations* endpoint = EndpointAt(request.path);
  try {
    return endpoint ? RunOperation(*state_, request, *endpoint) : ServeFileOrPage(*state_, request);
  } catch (const Refusal& refusal) {
    return WriteRefusal(refusal.key, endpoint ? 200 : StatusFor(refusal.key));
  } catch (const Json::exception& error) {  // its own words may quote what was sent
    // Has to be caught before std::exception, its base, whose branch logs the full message.
    state_->Log("a request failed: JSON error " + std::to_string(error.id));
  } catch (const std::exception& error) {
    state_->Log(std::string("a request failed: ") + error.what());
  }
  // Not 200: the app logs its user out when a check is refused, but bears with a failing server.
  return WriteRefusal("serverError", 500);
}

std::string Server::DeploymentFile() const { return DeploymentFileIn(state_->options.folder); }

std::vector<Mail> Server::Outbox() const {
  const std::lock_guard turn(state_->turn);
  return state_->outbox.Read();
}

}  // namespace server
