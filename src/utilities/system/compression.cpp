/*
 * Packs folders into a zip archive and unpacks one, with libzip. Both directions hold all contents
 * in memory: packing collects the files, builds the archive in a memory buffer and returns its
 * bytes, and unpacking reads every accepted entry before the first file is written. Failures of
 * libzip end in Fail, which throws InvalidData, while the smart pointers release what is still
 * open.
 */
#include "utilities/system/compression.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <memory>
#include <sys/stat.h>
#include <zip.h>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/system/files.h"

namespace {

constexpr int compressionLevel = 3;
// 256 MiB, or 268,435,456 bytes, for all entries of an archive together and not for each.
constexpr size_t mostUnpackedBytes = 256 << 20;
// The library makes no archive without entries; this is one.
constexpr std::string_view emptyArchive{"PK\5\6\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0", 22};

using Archive = std::unique_ptr<zip_t, void (*)(zip_t*)>;

[[noreturn]] void Fail(const std::string& path, const std::string& reason) {
  throw InvalidData("can't use the archive " + path + ": " + reason);
}

// The deleter is zip_discard, so an archive that goes out of scope is dropped without writing
// changes.
Archive Open(const std::string& path, int flags) {
  int code = 0;
  Archive archive(zip_open(path.c_str(), flags, &code), zip_discard);
  if (archive) return archive;
  zip_error_t error;
  zip_error_init_with_code(&error, code);
  // Copied into a string, because the text belongs to the error that zip_error_fini clears.
  const std::string reason = zip_error_strerror(&error);
  zip_error_fini(&error);
  Fail(path, reason);
}

std::string NameBelow(const std::string& root, const std::string& file) {
  // By the text of the paths: a folder of the user's may be a link to another disk.
  const auto normal = [](const std::filesystem::path& path) { return path.lexically_normal(); };
  // With the root "/data", "/data/a/b.txt" becomes "a/b.txt", while "/other/x" becomes
  // "../other/x" and is refused. If no relative path exists, the result is the file's own path,
  // which the test for a leading slash catches.
  const auto name = normal(file).lexically_proximate(normal(root)).generic_string();
  if (name.starts_with("../") || name.starts_with('/'))
    throw Error(file + " doesn't lie below " + root);
  return name;
}

using Contents = std::map<std::string, std::string>;  // by the paths of their files

// In the order of the file system, and then what isn't written yet.
std::vector<std::string> ListFolder(const std::string& folder,
                                    const CompressionUtilities::Unwritten& unwritten) {
  auto paths = Files::ListFiles(folder, Files::Depth::AllLevels);
  // The map is sorted, so a folder's deletion is handled before the texts below it, and a new text
  // in a deleted folder still gets into the list.
  for (const auto& [path, text] : unwritten) {
    std::erase_if(paths, [&](const std::string& each) {
      // The path is erased even if it has a new text, or it would be listed twice. The added slash
      // keeps "/a/bc" when the folder "/a/b" is deleted.
      return each == path || (!text && each.starts_with(path + "/"));
    });
    if (text && path.starts_with(folder + "/")) paths.push_back(path);
  }
  // A folder that isn't on the disk yet is fine as long as an unwritten text lies in it, and an
  // existing empty one gives an empty list.
  if (paths.empty() && !Files::FolderExists(folder)) {
    throw FileNotFound("there is no folder " + folder);
  }
  return paths;
}

// The content has to outlive the closing of the archive.
void Add(zip_t* archive, const std::string& path, const std::string& content,
         const std::string& name) {
  zip_source_t* source = zip_source_buffer(archive, content.data(), content.size(), 0);
  // Once added, the source belongs to the archive. After a failure it is still ours and has to be
  // freed.
  const auto added = source ? zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
  if (added < 0) {
    zip_source_free(source);
    Fail(path, zip_strerror(archive));
  }
  const auto index = static_cast<zip_uint64_t>(added);
  zip_set_file_compression(archive, index, ZIP_CM_DEFLATE, compressionLevel);
  struct stat facts{};  // the same files always give the same archive
  // For a file that isn't on the disk yet stat fails and the zeroed time stays, so the entry
  // doesn't depend on the clock.
  stat(path.c_str(), &facts);
  zip_file_set_mtime(archive, index, facts.st_mtime, 0);
}

std::string ReadEntry(zip_t* archive, zip_uint64_t index, const std::string& archivePath,
                      size_t room) {
  const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> entry(zip_fopen_index(archive, index, 0),
                                                                zip_fclose);
  if (!entry) Fail(archivePath, zip_strerror(archive));
  std::string content;
  std::string buffer(size_t{1} << 16, '\0');
  zip_int64_t count = 0;
  while ((count = zip_fread(entry.get(), buffer.data(), buffer.size())) > 0) {
    content.append(buffer, 0, static_cast<size_t>(count));
    // Checked after each piece of at most 64 KiB, on what has really been unpacked, so an entry is
    // given up soon after it passes the limit.
    if (content.size() > room) Fail(archivePath, "it unpacks to too much");
  }
  // 0 is the end and a negative count an error, so a damaged entry isn't taken for a short one.
  if (count < 0) Fail(archivePath, zip_file_strerror(entry.get()));
  return content;
}

bool LiesInAny(const std::filesystem::path& file, const std::vector<std::string>& folders) {
  return std::ranges::any_of(folders, [&](const std::filesystem::path& folder) {
    // Compared by whole path parts: below "/d/models", "/d/models/a.bin" gives "a.bin" and passes,
    // while "/d/models2/a.bin" gives "../models2/a.bin" and doesn't. The folder itself gives "."
    // and doesn't count either.
    const auto below = file.lexically_normal().lexically_relative(folder.lexically_normal());
    return !below.empty() && below != "." && *below.begin() != "..";
  });
}

std::string Beside(const std::string& path) { return path + ".0.new"; }  // as Files::Write does

// All are written beside their places before the first one takes its place. So a full disk or a
// blocked path doesn't leave old and new files mixed.
void WriteAllOrNone(const Contents& files) {
  try {
    for (const auto& [path, content] : files) Files::Write(Beside(path), content);
    for (const auto& [path, content] : files) {
      // A file can't be renamed onto a folder, so this is found out while nothing has been
      // replaced yet.
      if (Files::FolderExists(path)) throw Error("can't write " + path + ": it is a folder");
    }
  } catch (const Error&) {
    std::error_code ignored;
    // Some of these may never have been written. Their errors are ignored so that the first one is
    // what the caller gets.
    for (const auto& [path, content] : files) std::filesystem::remove(Beside(path), ignored);
    throw;
  }
  // Both names lie in the same folder, so this moves no content and replaces an older file.
  for (const auto& [path, content] : files) std::filesystem::rename(Beside(path), path);
}

}  // namespace

void CompressionUtilities::CreateZipFromFolders(const std::vector<std::string>& foldersToInclude,
                                                const std::string& outputPath,
                                                const std::string& rootFolder) {
  // Packing is complete before the output is touched, so an archive that can't be made leaves an
  // older one as it was.
  Files::Write(outputPath, PackFolders(foldersToInclude, rootFolder));
}

std::string CompressionUtilities::PackFolders(const std::vector<std::string>& foldersToInclude,
                                              const std::string& rootFolder,
                                              const Unwritten& unwritten) {
  // Declared before the archive and so destroyed after it: libzip reads these strings only in
  // zip_close, and a map doesn't move its values when it grows.
  Contents files;
  std::vector<std::string> paths;  // in their order
  for (const auto& folder : foldersToInclude) {
    for (const auto& path : ListFolder(folder, unwritten)) {
      // Folders may overlap. A file is packed once, in the place where it was first met.
      if (files.contains(path)) continue;
      const auto waiting = unwritten.find(path);
      // The text can be taken without a test, since ListFolder has dropped the paths that are to
      // be deleted.
      files[path] = waiting == unwritten.end() ? Files::ReadBytes(path) : *waiting->second;
      paths.push_back(path);
    }
  }
  if (files.empty()) return std::string(emptyArchive);

  const std::string place = "in memory";
  zip_source_t* const output = zip_source_buffer_create(nullptr, 0, 0, nullptr);
  const std::unique_ptr<zip_source_t, void (*)(zip_source_t*)> bytes(output, zip_source_free);
  // There are now two shares, one for the archive and one for bytes, so the buffer can still be
  // read after zip_close.
  zip_source_keep(output);  // the archive gives up its share when it is closed
  Archive archive(zip_open_from_source(output, ZIP_TRUNCATE, nullptr), zip_discard);
  if (!archive) Fail(place, zip_error_strerror(zip_source_error(output)));
  for (const auto& path : paths) {
    Add(archive.get(), path, files.at(path), NameBelow(rootFolder, path));
  }
  if (zip_close(archive.get()) != 0) Fail(place, zip_strerror(archive.get()));
  // A successful zip_close has freed the archive, and discarding it again would free it twice.
  // After a failed one it still exists and the deleter drops it.
  archive.release();

  zip_stat_t facts;
  zip_source_stat(output, &facts);
  std::string packed(facts.size, '\0');
  zip_source_open(output);
  zip_source_read(output, packed.data(), packed.size());
  zip_source_close(output);
  return packed;
}

void CompressionUtilities::DecompressZipToFolder(const std::string& zipFilePath,
                                                 const std::string& outputFolder,
                                                 const std::vector<std::string>& allowedFolders) {
  Log::Info("try unzip: " + zipFilePath + " to: " + outputFolder);
  const auto archive = Open(zipFilePath, ZIP_RDONLY);
  const auto count = static_cast<zip_uint64_t>(zip_get_num_entries(archive.get(), 0));
  Contents files;
  size_t room = mostUnpackedBytes;
  for (zip_uint64_t i = 0; i < count; ++i) {
    const char* entryName = zip_get_name(archive.get(), i, 0);
    const std::string name = entryName ? entryName : "";
    // Entries that end in a slash are folders and have no content to write.
    if (name.empty() || name.ends_with('/')) continue;
    if (name.starts_with('/') || name.starts_with('\\')) {
      Log::Error("skipped the absolute path " + name + " in " + zipFilePath);
      continue;
    }
    // Empty if the name leads out of the output folder, for instance by "..".
    const auto target = Files::JoinInside(outputFolder, name);
    if (target.empty()) continue;
    if (!allowedFolders.empty() && !LiesInAny(target, allowedFolders)) {
      Log::Error("skipped " + name + " in " + zipFilePath + ": it lies in no allowed folder");
      continue;
    }
    // Of two entries with the same target the later one wins.
    files[target] = ReadEntry(archive.get(), i, zipFilePath, room);
    // ReadEntry throws for anything larger than the room, so this can't wrap below zero. After an
    // entry of 200 MiB, 56 MiB are left for the rest.
    room -= files[target].size();
  }
  WriteAllOrNone(files);  // only now is all of it known to be sound
}
