/*
 * Prepares the server's folder at the start and reads and writes its files. SetUpFolder completes
 * settings.json and secrets.json, puts default pages where none are, and last writes
 * deployment.json, which is made from the address and the secrets and so needs both.
 * ReadPublicFile looks up what a request asks for and yields nothing for a path that leads out of
 * the public folder. Writing goes through WriteFile, which replaces a file as a whole, so that a
 * reader finds the old bytes or the new ones.
 */
#include "server/folder.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fstream>
#include <nlohmann/json.hpp>
#include <unistd.h>

#include "server/secrets.h"
#include "server/text.h"

namespace server {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::ordered_json;

constexpr std::pair<const char*, size_t> secretLengths[] = {
    {"loginSecret", 21},
    {"registerSecret", 24},
    {"refreshJWTTokenSecret", 32},
    {"updateEmailSecret", 26},
    {"updateSecret", 33},
    {"initiatePasswordResetSecret", 24},
    {"uploadFileToCloudSecret", 25},
    {"editCloudFileSecret", 26},
    {"deleteCloudFileSecret", 26},
    {"checkDownloadPermissionSecret", 25},
    {"uploadContributionSecret", 22},
    {"appsApiSecret", 20},
    {"logsSecret", 21},
    {"trackAppEventSecret", 23},
    {"sendSupportEmailSecret", 21},
};

constexpr const char* firstCatalogue = R"([
  {
    "appID": "acupuncture-viewer",
    "appData": {"appID": "acupuncture-viewer", "appName": "Acupuncture Viewer", "content": {}},
    "tutorials": []
  }
]
)";

// The file's values, and those given for the names that it lacks, which it then gets.
Json ReadAndComplete(const Path& file, Json values) {
  // A missing file counts as an empty object and gets all the values. Broken JSON is parsed to a
  // discarded value, which is no object, so the start ends there and the owner's file isn't
  // overwritten with defaults.
  const Json stored =
      fs::exists(file) ? Json::parse(ReadFile(file), nullptr, false) : Json::object();
  if (!stored.is_object()) throw std::runtime_error(file.string() + " holds no JSON object");
  for (const auto& [name, value] : stored.items()) {
    if (values.contains(name) && values[name].type() != value.type()) {
      throw std::runtime_error(file.string() + ": " + name + " must be a " +
                               values[name].type_name());
    }
    values[name] = value;
  }
  // By now values holds the stored names and the given ones, so the sizes differ only if the file
  // lacked some. With 7 given, a file with 5 of them and 1 unknown name makes 8 against 6 and is
  // written; one with all 7 and the unknown name makes 8 against 8 and keeps its layout.
  if (values.size() != stored.size()) WriteFile(file, values.dump(2) + "\n");
  return values;
}

// Empty unless the address leads to this machine alone.
std::string LoopbackHostOf(const std::string& address) {
  // After the host must come the end or a port, so a longer name that merely begins with localhost
  // doesn't match. A slash at the end wouldn't match either; ReadSettings has removed it.
  for (const std::string host : {"127.0.0.1", "localhost", "[::1]"}) {
    const auto start = "http://" + host;
    if (address == start || address.starts_with(start + ":")) return host;
  }
  return "";
}

constexpr const char* noSupportAddress = "support@localhost";  // but for a try without SMTP

Settings ReadSettings(const Options& options) {
  // What is given here only fills gaps. Once allowLogReading is in the file, the file's value wins
  // over the option.
  const Json values = ReadAndComplete(Path(options.folder) / "settings.json",
                                      {{"publicAddress", ""},
                                       {"supportAddress", noSupportAddress},
                                       {"senderAddress", "no-reply@localhost"},
                                       {"smtpHost", ""},
                                       {"smtpUser", ""},
                                       {"smtpPassword", ""},
                                       {"allowLogReading", options.allowLogReading}});
  Settings settings{.address = values["publicAddress"],
                    .supportAddress = values["supportAddress"],
                    .senderAddress = values["senderAddress"],
                    .smtpHost = values["smtpHost"],
                    .smtpUser = values["smtpUser"],
                    .smtpPassword = values["smtpPassword"],
                    .allowLogReading = values["allowLogReading"]};
  // With a mail server set, the placeholder would be a real recipient, so it is emptied. That
  // happens in memory only, and the notice returns at each start until the file has an address.
  if (!settings.smtpHost.empty() && settings.supportAddress == noSupportAddress) {
    settings.supportAddress = "";
    if (options.log)
      options.log("settings.json has no supportAddress: messages to support are refused");
  }
  // The fallback isn't written to the file, so a different options.address takes effect at the
  // next start.
  if (settings.address.empty()) settings.address = options.address;
  while (settings.address.ends_with('/')) settings.address.pop_back();
  if (!settings.address.starts_with("https://") && !settings.address.starts_with("http://")) {
    throw std::runtime_error("publicAddress must begin with https://");
  }
  if (settings.address.find("www.") != std::string::npos && options.log) {
    options.log("The app drops the \"www.\" of publicAddress: see that it works without it.");
  }
  const bool isSafe = settings.address.starts_with("https://");
  if (!isSafe && LoopbackHostOf(settings.address).empty() && options.log) {
    options.log("No app uses " + settings.address +
                ": settings.json needs a publicAddress that begins with https://");
  }
  return settings;
}

Texts ReadSecrets(const Path& folder) {
  Json fresh;
  // New texts are made at every start, but ReadAndComplete puts the stored ones over them. So a
  // secret stays the same once written, and a name added to secretLengths gets its value at the
  // next start.
  for (const auto& [name, length] : secretLengths) fresh[name] = RandomText(length);
  return ReadAndComplete(folder / "secrets.json", fresh);
}

void WriteDeployment(const Path& folder, const Settings& settings) {
  Json deployment = {{"maker", settings.address}, {"app", settings.address}};
  const auto testHost = LoopbackHostOf(settings.address);
  if (!testHost.empty()) deployment["testHost"] = testHost;
  for (const auto& [name, secret] : settings.secrets) deployment[name] = secret;
  const auto text = deployment.dump(2) + "\n";
  const auto file = DeploymentFileIn(folder);
  // A server whose disk is full still has to start.
  const bool isReadable = access(file.c_str(), R_OK) == 0;
  // ReadFile throws on a file that it may not read, so access is asked first. Such a file is
  // replaced, which takes rights to the folder and not to the file.
  if (!isReadable || ReadFile(file) != text) WriteFile(file, text);
  // All who start the app read a copy, and `cp` keeps the rights.
  std::error_code error;  // somebody else's file stays as it is
  // Needed because mkstemp, through which WriteFile makes its files, lets only their owner read
  // them.
  fs::permissions(file, fs::perms(0644), error);
}

void WriteFirstPublicFiles(const Path& folder) {
  // Skips what exists, so pages that the owner has changed survive a restart.
  const auto write = [&](const std::string& name, const std::string& bytes) {
    if (!fs::exists(folder / name)) WriteFile(folder / name, bytes);
  };
  const auto policy = [&](const std::string& name, const char* title, const std::string& text) {
    write("apps/php/pages/policies/v1/" + name + ".php", WritePage(title, "<p>" + text + "</p>"));
  };
  write("catalogue.json", firstCatalogue);
  write("app/data/changelog_lastupdated.txt", "");
  write("index.html",
        WritePage("Acupuncture Viewer",
                  "<p>This server keeps the app's accounts, backups and contributions.</p>"));
  policy("termsofservice", "Terms of service",
         "Whoever runs this server has not published terms of their own yet.");
  policy("privacypolicy", "Privacy",
         "This server keeps your mail address, a hash of your password, ids of the devices on "
         "which you have signed in, your profile, your backups and what you contribute, until you "
         "delete them or your account. Your contributions and comments are public, with your user "
         "name and picture. Apart from accounts it keeps the mails it has written, the messages "
         "and feedback that you send, and for each start of the app its version, its platform and "
         "an id of the installation. For an hour it remembers, as a hash, from which network a "
         "mail was asked for.");
  policy("disclaimer", "Disclaimer",
         "The app is for study and reference. It replaces neither training nor medical advice. "
         "Contributions are their authors' own and have not been checked.");
  policy("newsletter", "Newsletter",
         "If you subscribe, whoever runs this server may send news to your mail address. You can "
         "end that in your profile at any time.");
}

std::string TypeOf(const Path& file) {
  static const Texts types = {{".html", "text/html; charset=utf-8"},
                              {".php", "text/html; charset=utf-8"},
                              {".txt", "text/plain; charset=utf-8"},
                              {".css", "text/css"},
                              {".json", "application/json"},
                              {".png", "image/png"},
                              {".jpg", "image/jpeg"},
                              {".mp3", "audio/mpeg"},
                              {".mp4", "video/mp4"}};
  // The extension keeps its dot, as the keys do, and is lowered first, so .JPG is found as .jpg.
  const auto type = ValueOf(types, Lower(file.extension()));
  return type.empty() ? "application/octet-stream" : type;
}

[[noreturn]] void Fail(const std::string& what, const Path& file, int reason) {
  throw std::runtime_error(what + " " + file.string() + ": " + std::strerror(reason));
}

std::shared_ptr<std::istream> Open(const Path& file) {
  auto stream = std::make_shared<std::ifstream>(file, std::ios::binary);
  if (!*stream) Fail("could not read", file, errno);
  return stream;
}

// Where it fails, `errno` has the reason.
bool WriteAll(int handle, std::string_view bytes) {
  // A write may take only part: if 4096 of 10000 bytes went out, the next round starts with the
  // remaining 5904.
  while (!bytes.empty()) {
    const ssize_t count = write(handle, bytes.data(), bytes.size());
    if (count < 0) return false;
    bytes.remove_prefix(count);
  }
  // The bytes have to be on the disk before WriteFile renames the file, or a power cut could leave
  // the final name on a file without its content.
  return fsync(handle) == 0;
}

}  // namespace

Settings SetUpFolder(const Options& options) {
  const Path folder = options.folder;
  fs::create_directories(folder / "outbox");
  Settings settings = ReadSettings(options);
  settings.secrets = ReadSecrets(folder);
  WriteFirstPublicFiles(folder / "public");
  WriteDeployment(folder, settings);
  return settings;
}

Path DeploymentFileIn(const Path& folder) { return folder / "deployment.json"; }

std::optional<Reply> ReadPublicFile(const Path& folder, const std::string& path) {
  if (HasControlCharacter(path)) return {};
  std::error_code error;
  const Path root = fs::canonical(folder / "public", error);
  if (error) return {};
  // Without relative_path a leading slash would make the path absolute, and the operator would
  // then drop root altogether.
  Path file = root / Path(path).relative_path();
  if (fs::is_directory(file, error)) file /= "index.html";
  // Resolves links and each "..", so the comparison below sees where the path really leads; root
  // was resolved for the same reason. A file that doesn't exist gives an empty path, which isn't
  // inside. The slash after root keeps out a neighbour such as public2.
  file = fs::canonical(file, error);
  const bool isInside = file.string().starts_with(root.string() + "/");
  if (!isInside || !fs::is_regular_file(file, error)) return {};
  return Reply{.type = TypeOf(file), .file = Open(file)};
}

std::string ReadFile(const Path& file) { return Reply{.file = Open(file)}.Content(); }

void WriteFile(const Path& file, const std::string& bytes) {
  fs::create_directories(file.parent_path());
  // Lies in the same folder because a rename can't cross file systems. mkstemp puts the real name
  // in place of the X's, so beside is right for the rename and for unlink.
  std::string beside = file.string() + ".XXXXXX";
  const int handle = mkstemp(beside.data());
  const bool isWritten = handle >= 0 && WriteAll(handle, bytes);
  // Kept at once, since close and unlink may change errno before Fail reports it.
  const int reason = errno;
  if (handle >= 0) close(handle);
  if (isWritten) return fs::rename(beside, file);
  unlink(beside.c_str());
  Fail("could not write", file, reason);
}

}  // namespace server
