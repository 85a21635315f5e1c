#pragma once
#include <cerrno>
#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>
#include <system_error>

// Writes a whole file, and the folders that it lacks. What fails is thrown with the file's name and
// the system's reason. Half a file doesn't stay: ninja would take it for a finished one.
inline void WriteFile(const std::filesystem::path& path, std::string_view content) {
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
  std::ofstream file(path, std::ios::binary);
  file << content;
  file.close();
  if (file) return;
  const std::error_code reason(errno, std::generic_category());
  std::error_code ignored;
  std::filesystem::remove(path, ignored);
  throw std::system_error(reason, "can't write " + path.string());
}
