#pragma once
#include <filesystem>
#include <optional>
#include <string>

#include "server/server.h"

// The server's data folder, apart from database and outbox.
namespace server {

using Path = std::filesystem::path;

struct Settings {
  std::string address;                        // as users reach the server, without a closing slash
  std::string supportAddress, senderAddress;  // the first may be empty: nobody gives support
  std::string smtpHost, smtpUser, smtpPassword;
  bool allowLogReading = false;
  Texts secrets;  // by their names in the deployment file
};

// Makes what is missing in the folder, writes the deployment file and reads the settings.
Settings SetUpFolder(const Options& options);
Path DeploymentFileIn(const Path& folder);

// Nothing for a path that names no file inside "public".
std::optional<Reply> ReadPublicFile(const Path& folder, const std::string& path);

std::string ReadFile(const Path& file);
void WriteFile(const Path& file, const std::string& bytes);  // whole or not at all; for its owner

}  // namespace server
