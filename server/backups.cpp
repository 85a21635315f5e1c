/*
 * Keeps users' archives in the database and lets them list, rename, delete and download their own.
 * Queries name the signed-in user beside the id or name of a backup, so somebody else's looks like
 * a missing one. Uploads and downloads draw on one daily limit, and a refusal undoes the use along
 * with the rest of the transaction.
 */
#include "server/operations.h"
#include "server/secrets.h"
#include "server/text.h"

namespace server {
namespace {

constexpr int mostBackups = 5;
constexpr std::int64_t largestBackup = 20 * megabyte;
constexpr Limit transfers{"transfer", 20, day, "syncLimitReached"};  // up and down together

std::string Owner(const Call& call) { return std::to_string(call.login.user); }

std::string ReadTitle(const Call& call) {
  auto title = WithoutBlanks(call.Field("title", 500));
  if (title.empty()) throw Refusal{"emptyTitle"};
  return title;
}

// The backup must not be stored yet, since its size is added to what is there. With 50 megabytes
// allowed and 40 taken, 10 more fit exactly and 11 are refused.
void CheckRoomFor(Call& call, std::int64_t size) {
  const auto row = call.db.Query(
      "SELECT count(*), sum(length(bytes)), (SELECT storage_megabytes FROM users WHERE id = ?1) "
      "FROM backups WHERE user = ?1",
      call.login.user);
  if (size > largestBackup) throw Refusal{"FileTooLarge"};
  if (row.Number(0) >= mostBackups) throw Refusal{"uploadLimitReached"};
  if (row.Number(1) + size > row.Number(2) * megabyte) throw Refusal{"storageLimitReached"};
}

Answer Upload(Call& call) {
  const auto title = ReadTitle(call);
  const auto archive = ValueOf(call.request.files, "fileToUpload");
  if (archive.empty()) throw Refusal{"missingFields"};
  // Comes before the search for a repeated upload, so a repetition counts as a transfer too.
  call.Spend(transfers, Owner(call));
  // Whoever never got the answer to an upload sends it again, and needs no room for another.
  if (call.db.Number("SELECT count(*) FROM backups WHERE user = ? AND title = ? AND bytes = ?",
                     call.login.user, title, Blob{archive})) {
    return {};
  }
  CheckRoomFor(call, std::ssize(archive));
  call.db.Change(
      "INSERT INTO backups (user, name, title, device, created, bytes) VALUES (?, ?, ?, ?, ?, ?)",
      call.login.user, RandomText(24) + ".zip", title, call.Field("metadata", 4000), call.now,
      Blob{archive});
  return {};
}

// Newest first. An empty list is still a success, with a code of its own and no payload.
Answer List(Call& call) {
  Json list = Json::array();
  for (auto row = call.db.Query("SELECT id, name, title, created, device, length(bytes) "
                                "FROM backups WHERE user = ? ORDER BY id DESC",
                                call.login.user);
       row; row.Next()) {
    list.push_back({{"id", row.Text(0)},
                    {"fileUrl", row.Text(1)},
                    {"title", row.Text(2)},
                    {"date", WriteDate(row.Number(3))},
                    {"metadata", row.Text(4)},
                    {"fileSize", row.Text(5)}});
  }
  return list.empty() ? Answer{.code = "noUploadsFound"} : Answer{WriteJson(list)};
}

Answer Rename(Call& call) {
  // Change tells how many rows it touched; none means that the user has no such backup.
  if (!call.db.Change("UPDATE backups SET title = ? WHERE id = ? AND user = ?", ReadTitle(call),
                      call.Number("id"), call.login.user)) {
    throw Refusal{"notFound"};
  }
  return {};
}

Answer Delete(Call& call) {
  if (!call.db.Change("DELETE FROM backups WHERE id = ? AND user = ?", call.Number("id"),
                      call.login.user)) {
    throw Refusal{"notFound"};
  }
  return {};
}

Answer CheckDownloadPermission(Call& call) {
  // Only asks. The use is counted when DownloadBackup runs.
  call.Check(transfers, Owner(call));
  return {};
}

}  // namespace

Operations BackupOperations() {
  using enum Access;
  return {
      {"uploadFileToCloud", Upload, User, {"title", "metadata"}},
      {"getCloudFileList", List, User},
      {"editCloudFile", Rename, User, {"id", "title"}},
      {"deleteCloudFile", Delete, User, {"id"}},
      {"checkDownloadPermission", CheckDownloadPermission, User, {"userID", "appID"}},
  };
}

Reply DownloadBackup(Call& call) {
  // This isn't in the table above and has to authorize by itself, before Owner reads the login.
  call.Authorize();
  call.Spend(transfers, Owner(call));
  const auto row = call.db.Query("SELECT bytes FROM backups WHERE name = ? AND user = ?",
                                 call.Field("fileUrl"), call.login.user);
  if (!row) throw Refusal{"notFound"};
  return {200, "application/zip", row.Text(0)};
}

}  // namespace server
