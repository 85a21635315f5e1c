#pragma once
#include <mutex>
#include <nlohmann/json.hpp>
#include <optional>

#include "server/database.h"
#include "server/folder.h"
#include "server/mail.h"
#include "server/places.h"
#include "server/server.h"

namespace server {

using Json = nlohmann::json;

constexpr Time minute = 60, hour = 60 * minute, day = 24 * hour;
constexpr std::int64_t megabyte = 1024 * 1024;
constexpr size_t longestName = 100;      // of what names an app, a device, a point or the like
constexpr int mostWaitingForWork = 200;  // of `Call::WhileOthersRun`

struct Limit;

struct State {
  explicit State(Options given);
  void Log(const std::string& line) const;
  void LogOnceAnHour(const std::string& what, const std::string& details, Time now);

  const Options options;
  const Settings settings;
  std::mutex turn;  // for the two below
  Database database;
  Outbox outbox;
  Places slowWork, reading;  // for each core that they may use

  // A connection for a call that only reads, which waits for no other.
  std::shared_ptr<Database> TakeReader();

 private:
  std::mutex readersTurn_;
  std::vector<std::unique_ptr<Database>> readers_;  // those that nobody uses
  std::mutex toldTurn_;
  std::map<std::string, Time> told_;  // when the log last said so
};

// Thrown to end a call with this error key.
struct Refusal {
  const char* key;
};

// What a call that succeeds answers.
struct Answer {
  std::string payload;
  const char* code = "ok";
};

// How often one may do a thing.
struct Limit {
  const char* kind;
  int count;
  Time period;
  const char* refusal;
};

struct Login {
  Id id = 0, user = 0;
  std::string device, app;
};

// One request while it is answered. Unless it only reads, it has the database to itself, in a
// transaction that is undone unless the call reaches `Finish`.
class Call {
  const std::shared_ptr<Database> reader_;  // if it only reads

 public:
  Call(State& state, const Request& request, bool onlyReads);
  ~Call();

  const Request& request;
  const Settings& settings;
  const Options& options;
  Database& db;
  const Time now;
  Login login;  // set by `Authorize`

  // These refuse what is too long or isn't what they read. A missing field is an empty one.
  std::string Field(const std::string& name, size_t mostCharacters = 32000) const;
  std::string Required(const std::string& name, size_t mostCharacters = longestName) const;
  std::int64_t Number(const std::string& name) const;
  Json Record(const std::string& name) const;

  std::string TokenHash() const;  // of the bearer token
  void Authorize();               // by the same
  void Check(const Limit& limit, const std::string& who);
  Id Spend(const Limit& limit, const std::string& who);  // checks, and counts one use
  void SpendAsSender(const Limit& limit);                // nothing if the sender isn't known
  void GiveBack(Id use);
  void Forgive(const Limit& limit, const std::string& who);  // all their uses
  // Once the call is finished. A mail that has to arrive and doesn't is the call's failure all the
  // same. If no mail host was to be had, that gives back what the call has spent, and calls `undo`.
  void Send(Mail mail, bool hasToArrive = true);
  std::function<void()> undo;

  void Commit();  // what was written so far stays, also after a refusal
  // Commits, and lets other calls run while this one waits for its turn at slow work and does it.
  // What was read before may have changed.
  void WhileOthersRun(const std::function<void()>& work);
  void Finish();

  // The details may differ each time.
  void LogOnceAnHour(const std::string& what, const std::string& details = "") const;

 private:
  void Deliver(const Mail& mail);
  void TakeBack(const Path& copy);

  State& state_;
  std::vector<Id> spent_;
  std::unique_lock<std::mutex> turn_;
  std::optional<Mail> mail_;
  bool hasToArrive_ = true;
};

// Members of a record that was sent. A missing one is empty or 0; another kind is refused.
std::string TextIn(const Json& record, const char* name, size_t mostCharacters);
Id IdIn(const Json& record, const char* name);

std::string WriteJson(const Json& json);
Reply WriteSuccess(const Answer& answer);
Reply WriteRefusal(const char* key, int status = 200);

}  // namespace server
