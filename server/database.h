#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

using Id = std::int64_t;

struct Blob {
  std::string_view bytes;
};

// A prepared statement, and the row of its result that it stands on.
class Rows {
 public:
  template <class... Values>
  Rows(sqlite3* database, const char* sql, const Values&... values) : Rows(database, sql) {
    int place = 0;
    (Bind(++place, values), ...);
    Next();
  }
  Rows(const Rows&) = delete;
  ~Rows();

  explicit operator bool() const { return hasRow_; }
  void Next();
  std::int64_t Number(int column) const;
  std::string Text(int column) const;  // also a blob's bytes

 private:
  Rows(sqlite3* database, const char* sql);
  void Bind(int place, std::int64_t number);
  void Bind(int place, std::string_view text);
  void Bind(int place, Blob blob);
  void Check(int result) const;

  sqlite3* database_;
  sqlite3_stmt* statement_ = nullptr;
  bool hasRow_ = false;
};

std::span<const char* const> DatabaseSteps();  // in SQL, the oldest first

// The one file with all that users have stored. Values reach a statement only as its parameters.
// Failures are thrown.
class Database {
 public:
  // Makes the tables or brings them up to date if need be. One that only reads is quick to open,
  // and waits for no other.
  explicit Database(const std::string& file, bool onlyReads = false);
  Database(const Database&) = delete;
  ~Database();

  void Execute(const char* script);

  template <class First, class... Values>
  Rows Query(const char* sql, const First& first, const Values&... values) {
    return Rows(handle_, sql, first, values...);
  }
  // The first column of the first row; 0 without a row.
  template <class... Values>
  std::int64_t Number(const char* sql, const Values&... values) {
    const Rows rows = Query(sql, values...);
    return rows ? rows.Number(0) : 0;
  }
  // Whether a row was added, changed or deleted.
  template <class... Values>
  bool Change(const char* sql, const Values&... values) {
    Query(sql, values...);
    return HasChanged();
  }
  Id LastId() const;
  void RollBack();  // if a transaction is open

 private:
  void TakeSteps();
  bool HasChanged() const;

  sqlite3* handle_ = nullptr;
};

}  // namespace server
