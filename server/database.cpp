#include "server/database.h"

#include <sqlite3.h>
#include <stdexcept>

namespace server {
namespace {

constexpr const char* connectionSettings = R"(
PRAGMA journal_mode = WAL;
PRAGMA synchronous = FULL;
PRAGMA foreign_keys = ON;
PRAGMA secure_delete = ON;
PRAGMA cache_size = -65536;  -- KB
PRAGMA journal_size_limit = 0;  -- a copy put in the database's place must find no former journal
)";
// Reads the file's pages where the system keeps them, in place of copies for each connection.
constexpr const char* readerSettings = "PRAGMA mmap_size = 268435456";

// All that is a user's hangs on their row and goes with it. Archives and pictures lie here too, so
// that a kill can't part a file from its record. Ids are never used twice.
//
// Each step runs once in the life of a database, which counts them as its `user_version`. Whatever
// changes, even a column, is a new step at the end: the former ones have run on every server.
constexpr const char* steps[] = {
    // The first servers didn't count, so their tables may be there.
    R"(
CREATE TABLE IF NOT EXISTS users (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  email TEXT NOT NULL UNIQUE COLLATE NOCASE,
  name TEXT UNIQUE COLLATE NOCASE,
  password TEXT NOT NULL,
  activated INTEGER NOT NULL DEFAULT 0,
  newsletter INTEGER NOT NULL DEFAULT 0,
  avatar TEXT, thumbnail TEXT,
  login_limit INTEGER NOT NULL DEFAULT 1,
  storage_megabytes INTEGER NOT NULL DEFAULT 100,
  registered INTEGER, last_login INTEGER, updated INTEGER);
-- To the app, ids below 2 mean that nobody is logged in.
INSERT INTO sqlite_sequence SELECT 'users', 1
  WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = 'users');

CREATE TABLE IF NOT EXISTS pictures (
  name TEXT PRIMARY KEY,
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  bytes BLOB);
CREATE INDEX IF NOT EXISTS pictures_of_user ON pictures (user);

CREATE TABLE IF NOT EXISTS links (
  hash TEXT PRIMARY KEY,
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  page TEXT, email TEXT, expires INTEGER,
  UNIQUE (user, page));

CREATE TABLE IF NOT EXISTS logins (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  device TEXT, app TEXT, refresh_hash TEXT UNIQUE, expires INTEGER,
  UNIQUE (user, device));

CREATE TABLE IF NOT EXISTS access_tokens (
  hash TEXT PRIMARY KEY,
  login INTEGER NOT NULL REFERENCES logins ON DELETE CASCADE,
  expires INTEGER);
CREATE INDEX IF NOT EXISTS access_tokens_of_login ON access_tokens (login);

-- What counts against a limit. Who did it is a hash, for the row may outlive an account by a day.
CREATE TABLE IF NOT EXISTS uses (kind TEXT, who TEXT, expires INTEGER);
CREATE INDEX IF NOT EXISTS uses_by_who ON uses (kind, who);
CREATE INDEX IF NOT EXISTS uses_by_end ON uses (expires);

CREATE TABLE IF NOT EXISTS backups (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  name TEXT UNIQUE, title TEXT, device TEXT, created INTEGER, bytes BLOB);
CREATE INDEX IF NOT EXISTS backups_of_user ON backups (user);

CREATE TABLE IF NOT EXISTS contributions (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  app TEXT, language TEXT, type TEXT, points TEXT, title TEXT, content TEXT,
  created INTEGER, updated INTEGER);
CREATE INDEX IF NOT EXISTS contributions_of_user ON contributions (user);

-- A contribution under each of its points, in the order in which lists ask for it.
CREATE TABLE IF NOT EXISTS listings (
  app TEXT, point TEXT, type TEXT, language TEXT,
  contribution INTEGER REFERENCES contributions ON DELETE CASCADE,
  PRIMARY KEY (app, point, type, language, contribution)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS listings_of_contribution ON listings (contribution);

CREATE TABLE IF NOT EXISTS votes (
  contribution INTEGER REFERENCES contributions ON DELETE CASCADE,
  user INTEGER REFERENCES users ON DELETE CASCADE,
  value INTEGER,
  PRIMARY KEY (contribution, user)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS votes_of_user ON votes (user);

CREATE TABLE IF NOT EXISTS comments (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  contribution INTEGER NOT NULL REFERENCES contributions ON DELETE CASCADE,
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  text TEXT, created INTEGER);
CREATE INDEX IF NOT EXISTS comments_of_contribution ON comments (contribution);
CREATE INDEX IF NOT EXISTS comments_of_user ON comments (user);

CREATE TABLE IF NOT EXISTS reports (
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  contribution INTEGER REFERENCES contributions ON DELETE CASCADE,
  comment INTEGER REFERENCES comments ON DELETE CASCADE,
  reason TEXT, created INTEGER,
  UNIQUE (contribution, user), UNIQUE (comment, user));

CREATE TABLE IF NOT EXISTS logs (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  app TEXT, category TEXT, title TEXT, message TEXT, details TEXT,
  is_read INTEGER NOT NULL DEFAULT 0, created INTEGER);

CREATE TABLE IF NOT EXISTS app_starts (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  app TEXT, device TEXT, platform TEXT, version TEXT, is_first INTEGER, created INTEGER);
)",
    // Where an account has been signed in to. Signing out ends the login and leaves this.
    R"(
CREATE TABLE devices (
  user INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  device TEXT,
  PRIMARY KEY (user, device)) WITHOUT ROWID;
INSERT INTO devices SELECT user, device FROM logins;
)",
};

[[noreturn]] void Fail(sqlite3* database) {
  throw std::runtime_error(std::string("database: ") + sqlite3_errmsg(database));
}

}  // namespace

std::span<const char* const> DatabaseSteps() { return steps; }

Rows::Rows(sqlite3* database, const char* sql) : database_(database) {
  Check(sqlite3_prepare_v2(database, sql, -1, &statement_, nullptr));
}

Rows::~Rows() { sqlite3_finalize(statement_); }

void Rows::Next() {
  const int result = sqlite3_step(statement_);
  hasRow_ = result == SQLITE_ROW;
  if (!hasRow_ && result != SQLITE_DONE) Fail(database_);
}

std::int64_t Rows::Number(int column) const { return sqlite3_column_int64(statement_, column); }

std::string Rows::Text(int column) const {
  const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement_, column));
  return bytes ? std::string(bytes, sqlite3_column_bytes(statement_, column)) : "";
}

void Rows::Bind(int place, std::int64_t number) {
  Check(sqlite3_bind_int64(statement_, place, number));
}
void Rows::Bind(int place, std::string_view text) {
  Check(sqlite3_bind_text64(statement_, place, text.data(), text.size(), SQLITE_TRANSIENT,
                            SQLITE_UTF8));
}
void Rows::Bind(int place, Blob blob) {
  Check(sqlite3_bind_blob64(statement_, place, blob.bytes.data(), blob.bytes.size(),
                            SQLITE_TRANSIENT));
}

void Rows::Check(int result) const {
  if (result != SQLITE_OK) Fail(database_);
}

Database::Database(const std::string& file, bool onlyReads) {
  // The library would count its memory, for which all threads wait for each other again and again.
  [[maybe_unused]] static const int result = sqlite3_config(SQLITE_CONFIG_MEMSTATUS, 0);
  try {
    const int use = onlyReads ? SQLITE_OPEN_READONLY : SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE;
    if (sqlite3_open_v2(file.c_str(), &handle_, use | SQLITE_OPEN_NOMUTEX, nullptr) != SQLITE_OK)
      Fail(handle_);
    sqlite3_busy_timeout(handle_, 5000);
    Execute(onlyReads ? readerSettings : connectionSettings);
    if (onlyReads) return;
    // The files beside the database outlast the server: a full disk has no room for new ones.
    int yes = 1;
    sqlite3_file_control(handle_, nullptr, SQLITE_FCNTL_PERSIST_WAL, &yes);
    TakeSteps();
  } catch (...) {
    sqlite3_close(handle_);
    throw;
  }
}

Database::~Database() { sqlite3_close(handle_); }

void Database::TakeSteps() {
  Execute("BEGIN IMMEDIATE");
  const auto taken =
      Number("SELECT user_version FROM pragma_user_version WHERE user_version > ?", 0);
  const auto known = std::ssize(steps);
  if (taken > known) throw std::runtime_error("the database belongs to a newer server");
  for (auto step = taken; step < known; ++step) {
    Execute(steps[step]);
    // Only now: a server whose disk is full still has to start.
    Execute(("PRAGMA user_version = " + std::to_string(step + 1)).c_str());
  }
  Execute("COMMIT");
}

void Database::Execute(const char* script) {
  if (sqlite3_exec(handle_, script, nullptr, nullptr, nullptr) != SQLITE_OK) Fail(handle_);
}

Id Database::LastId() const { return sqlite3_last_insert_rowid(handle_); }
bool Database::HasChanged() const { return sqlite3_changes(handle_) > 0; }

void Database::RollBack() {
  if (!sqlite3_get_autocommit(handle_))
    sqlite3_exec(handle_, "ROLLBACK", nullptr, nullptr, nullptr);
}

}  // namespace server
