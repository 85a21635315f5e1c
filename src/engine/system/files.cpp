/*
 * Reads, writes, lists and removes files, and reports failures as exceptions that name the path,
 * with FileNotFound for a missing one. Write never touches the old file until the new content is
 * complete: it fills a numbered neighbour ending in ".new" and renames it. RemoveUnfinished knows
 * such leftovers by their names. The questions Exists and FolderExists don't throw but answer
 * false, and JoinInside answers a refused path with an empty text.
 */
#include "engine/system/files.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <random>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/core/utf8.h"

namespace {

[[noreturn]] void Fail(const std::string& what, const std::string& path, int code) {
  const auto message = what + " " + path + ": " + std::strerror(code);
  // ENOTDIR means that a part of the path which should be a folder is a file, so nothing can exist
  // below it.
  if (code == ENOENT || code == ENOTDIR) throw FileNotFound(message);
  throw Error(message);
}

void Check(const std::error_code& error, const std::string& what, const std::string& path) {
  if (error) Fail(what, path, error.value());
}

constexpr std::string_view unfinished = ".new";  // behind a number

bool IsUnfinished(std::string_view path) {
  if (!path.ends_with(unfinished)) return false;
  path.remove_suffix(unfinished.size());
  const auto end = path.find_last_not_of("0123456789");
  // Demands a dot and at least one digit before the ending: "notes.json.123.new" is unfinished,
  // "notes.new" is an ordinary file.
  return end != path.npos && end + 1 < path.size() && path[end] == '.';
}

// An open file that closes itself.
class Handle {
 public:
  // Doesn't throw: after a failed open the number is negative and errno tells why, so the caller
  // has to check. O_CLOEXEC keeps the file from being inherited by programs that are started.
  Handle(const std::string& path, int flags, mode_t mode = 0)
      : number_(open(path.c_str(), flags | O_CLOEXEC, mode)) {}
  ~Handle() {
    if (number_ >= 0) close(number_);
  }
  Handle(const Handle&) = delete;
  Handle& operator=(const Handle&) = delete;
  int Number() const { return number_; }

 private:
  int number_;
};

void WriteAll(const Handle& file, std::string_view content, const std::string& path) {
  while (!content.empty()) {
    // write may take less than it was given: if 4 of 10 bytes go out, the loop offers the other 6.
    // An interrupted call is simply repeated.
    const auto written = write(file.Number(), content.data(), content.size());
    if (written < 0 && errno != EINTR) Fail("can't write", path, errno);
    if (written > 0) content.remove_prefix(static_cast<size_t>(written));
  }
  // The content has to be on the disk before Write renames the file; otherwise a power cut could
  // leave the new name with incomplete content.
  if (fsync(file.Number()) != 0) Fail("can't write", path, errno);
}

std::vector<std::string> List(const std::string& folder, Files::Depth depth, bool wantFolders) {
  std::vector<std::string> found;
  std::vector<std::string> folders;
  std::error_code error;
  std::filesystem::directory_iterator entries(folder, error);
  // A folder that doesn't exist counts as empty; other errors throw at the Check below.
  if (error == std::errc::no_such_file_or_directory || error == std::errc::not_a_directory)
    return found;
  for (; !error && entries != std::filesystem::directory_iterator(); entries.increment(error)) {
    std::error_code gone;  // what vanishes while we look is neither file nor folder
    std::error_code unknown;
    const bool isFolder = entries->is_directory(gone);
    // One that the system tells nothing of, since it can't be reached for now, still is there.
    const bool isFile = entries->is_regular_file(unknown) ||
                        (unknown && unknown != std::errc::no_such_file_or_directory);
    if (isFolder ? wantFolders : !wantFolders && isFile) found.push_back(entries->path().string());
    // A link may lead back up, so links are listed but not entered.
    if (isFolder && !entries->is_symlink(gone)) folders.push_back(entries->path().string());
  }
  Check(error, "can't list", folder);
  if (depth == Files::Depth::TopLevel) return found;
  // Goes deeper only after this level is read, so a level's own entries come before those below
  // it. The order within a level is whatever the system gives.
  for (const auto& below : folders) {
    const auto more = List(below, depth, wantFolders);
    found.insert(found.end(), more.begin(), more.end());
  }
  return found;
}

}  // namespace

// Works on the text alone, so nothing has to exist yet. "a/../b" becomes "b" below the root, while
// "a/../../b" becomes "../b" and is refused.
std::string Files::JoinInside(const std::string& root, const std::string& relative) {
  auto slashed = relative;
  std::ranges::replace(slashed, '\\', '/');
  // An absolute path on the right of the / operator would replace the root, so leading slashes go.
  // A path of nothing but slashes becomes empty and means the root itself.
  slashed.erase(0, slashed.find_first_not_of('/'));
  const auto inner = std::filesystem::path(slashed).lexically_normal();
  const bool leaves = !inner.empty() && *inner.begin() == "..";
  // A zero character is refused because system calls would end the path there.
  if (root.empty() || leaves || slashed.find('\0') != std::string::npos) {
    Log::Error("refused the path \"" + relative + "\" below \"" + root + "\"");
    return "";
  }
  if (inner.empty() || inner == ".") return root;
  return (std::filesystem::path(root) / inner).string();
}

bool Files::Exists(const std::string& path) {
  std::error_code error;
  return std::filesystem::is_regular_file(path, error);
}

bool Files::FolderExists(const std::string& path) {
  std::error_code error;
  return std::filesystem::is_directory(path, error);
}

std::string Files::ReadText(const std::string& path) {
  auto text = ReadBytes(path);
  // Drops the UTF-8 byte order mark, which would otherwise be the first character of the text.
  if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
  return RepairUtf8(text);
}

std::string Files::ReadBytes(const std::string& path) {
  const Handle file(path, O_RDONLY);
  struct stat facts{};
  if (file.Number() < 0 || fstat(file.Number(), &facts) != 0) Fail("can't read", path, errno);
  std::string content(static_cast<size_t>(facts.st_size), '\0');
  size_t filled = 0;
  while (filled < content.size()) {
    const auto got = read(file.Number(), content.data() + filled, content.size() - filled);
    if (got < 0 && errno != EINTR) Fail("can't read", path, errno);
    // The file has become shorter since fstat; the resize below cuts the unfilled rest. What is
    // appended after fstat isn't read.
    if (got == 0) break;
    if (got > 0) filled += static_cast<size_t>(got);
  }
  content.resize(filled);
  return content;
}

void Files::Write(const std::string& path, std::string_view content, Readers readers) {
  const auto folder = std::filesystem::path(path).parent_path().string();
  if (!folder.empty()) CreateFolders(folder);
  // In the same folder, since rename can only replace a file in one step within a file system.
  // O_EXCL makes a number that is already taken fail instead of overwriting that file.
  const auto beside = path + "." + std::to_string(std::random_device()()).append(unfinished);
  const Handle file(beside, O_WRONLY | O_CREAT | O_EXCL,
                    readers == Readers::OnlyOwner ? 0600 : 0666);
  if (file.Number() < 0) Fail("can't write", path, errno);
  try {
    // Gets the final path for its messages, so that errors name the file the caller asked for.
    WriteAll(file, content, path);
    if (rename(beside.c_str(), path.c_str()) != 0) Fail("can't write", path, errno);
  } catch (...) {
    unlink(beside.c_str());
    throw;
  }
  // The new name is on the disk only when its folder is.
  fsync(Handle(folder.empty() ? "." : folder, O_RDONLY | O_DIRECTORY).Number());
}

// Must not run during a Write below this folder: the file in progress has the same kind of name
// and would be deleted.
void Files::RemoveUnfinished(const std::string& folder) {
  for (const auto& path : ListFiles(folder, Depth::AllLevels)) {
    if (IsUnfinished(path)) Delete(path);
  }
}

std::string Files::SetAside(const std::string& path) {
  auto aside = path + ".damaged";
  // Keeps earlier damaged files, which rename would replace: after "a.json.damaged" come
  // "a.json.damaged2" and "a.json.damaged3".
  for (int i = 2; Exists(aside) || FolderExists(aside); ++i)
    aside = path + ".damaged" + std::to_string(i);
  if (rename(path.c_str(), aside.c_str()) != 0) Fail("can't rename", path, errno);
  return aside;
}

void Files::Delete(const std::string& path) {
  std::error_code error;
  // Takes a folder with all its content; a path that doesn't exist is no error.
  std::filesystem::remove_all(path, error);
  Check(error, "can't delete", path);
}

void Files::CreateFolders(const std::string& path) {
  std::error_code error;
  // Makes missing parents too, and a folder that is already there is no error, so Write can call
  // this each time.
  std::filesystem::create_directories(path, error);
  Check(error, "can't create", path);
}

std::vector<std::string> Files::ListFiles(const std::string& folder, Depth depth) {
  return List(folder, depth, false);
}

std::vector<std::string> Files::ListFolders(const std::string& folder, Depth depth) {
  return List(folder, depth, true);
}
