/*
 * Runs one request against the shared database, from the transaction's start to the mail sent
 * after its end. A writing Call holds the State's turn while its transaction is open; a reading
 * one borrows a connection of its own. WhileOthersRun and Deliver give the turn up for slow
 * things, and the destructor rolls back only if the turn is still held. Limits are rows in the
 * uses table, which Spend adds and which GiveBack, Forgive or time removes.
 */
#include "server/call.h"

#include <algorithm>
#include <arpa/inet.h>
#include <ctime>
#include <sched.h>

#include "server/secrets.h"
#include "server/text.h"

namespace server {
namespace {

// The length is in characters, not bytes.
std::string Checked(std::string text, size_t mostCharacters) {
  if (CountCharacters(text) > mostCharacters) throw Refusal{"fieldTooLong"};
  if (!IsText(text)) throw Refusal{"invalidField"};
  return text;
}

std::string HeaderOf(const Request& request, const std::string& lowerName) {
  for (const auto& [name, value] : request.headers) {
    if (Lower(name) == lowerName) return value;
  }
  return "";
}

// The scheme may be in any case, while the token keeps its own: "BEARER aB" gives "aB". Another
// scheme gives an empty token.
std::string BearerOf(const Request& request) {
  const std::string scheme = "bearer ";
  const auto value = HeaderOf(request, "authorization");
  return Lower(value).starts_with(scheme) ? value.substr(scheme.size()) : "";
}

// Where the request began: behind a proxy on this machine, only that can tell.
std::string SenderOf(const Request& request) {
  const auto& sender = request.sender;
  const bool isProxy =
      sender.starts_with("127.") || sender.starts_with("::ffff:127.") || sender == "::1";
  // The header counts only if the connection comes from this machine, as others could write
  // anything into it.
  const auto address = isProxy ? HeaderOf(request, "x-real-ip") : sender;
  in6_addr bytes;
  const bool isLong =
      inet_pton(AF_INET6, address.c_str(), &bytes) == 1 && !IN6_IS_ADDR_V4MAPPED(&bytes);
  // IPv4 addresses, also in their IPv6 form, and unreadable texts are used as they are.
  if (!isLong) return address;
  // Whoever has one of these addresses has all that begin with the same half.
  std::fill_n(bytes.s6_addr + 8, 8, 0);
  char network[INET6_ADDRSTRLEN];
  return inet_ntop(AF_INET6, &bytes, network, sizeof network);
}

// The payload is a string, so handlers that answer with JSON put it here as text within the
// record.
Reply WriteRecord(int status, bool isSuccess, const Answer& answer, const char* errorKey) {
  const Json record = {{"succes", isSuccess},
                       {"succesCode", answer.code},
                       {"errorCode", errorKey},
                       {"debugLog", Json::array()},
                       {"payload", answer.payload}};
  return {status, "application/json", WriteJson(record)};
}

// Counts the cores that this process may use, which can be fewer than the machine has.
int CountCores() {
  cpu_set_t cores;
  return sched_getaffinity(0, sizeof cores, &cores) == 0 ? CPU_COUNT(&cores) : 1;
}

std::string DatabaseFileIn(const Path& folder) { return folder / "database.sqlite"; }

}  // namespace

// Members are built in the order of their declaration, so the folder is set up before the database
// in it is opened.
State::State(Options given)
    : options(std::move(given)),
      settings(SetUpFolder(options)),
      database(DatabaseFileIn(options.folder)),
      outbox(Path(options.folder) / "outbox"),
      slowWork(std::max(1, CountCores() - 1)),  // one is left to all other calls
      reading(CountCores()) {}

void State::Log(const std::string& line) const {
  if (options.log) options.log(line);
}

// The first text is the key and is never forgotten, so whatever varies belongs in the details.
// Told at second 1000, it is silent until 4599 and told again from 4600 on.
void State::LogOnceAnHour(const std::string& what, const std::string& details, Time now) {
  const std::lock_guard lock(toldTurn_);
  const auto [told, isFirst] = told_.try_emplace(what, now);
  if (!isFirst && now < told->second + hour) return;
  told->second = now;
  Log(details.empty() ? what : what + ": " + details);
}

// Waits while as many readers are at work as there are cores. Idle connections are used again, so
// a new one is opened only if none is left.
std::shared_ptr<Database> State::TakeReader() {
  auto place = reading.Take();
  std::unique_ptr<Database> reader;
  {
    const std::lock_guard lock(readersTurn_);
    if (!readers_.empty()) {
      reader = std::move(readers_.back());
      readers_.pop_back();
    }
  }
  if (!reader) reader = std::make_unique<Database>(DatabaseFileIn(options.folder), true);
  // The deleter takes the connection back instead of closing it, after ending its transaction. It
  // also holds the place, which is freed with it, and it uses the State, which must live longer.
  return {reader.release(), [this, place = std::move(place)](Database* used) {
            used->RollBack();
            const std::lock_guard lock(readersTurn_);
            readers_.emplace_back(used);
          }};
}

Call::Call(State& state, const Request& request, bool onlyReads)
    : reader_(onlyReads ? state.TakeReader() : nullptr),
      request(request),
      settings(state.settings),
      options(state.options),
      db(reader_ ? *reader_ : state.database),
      now(options.clock ? options.clock() : std::time(nullptr)),
      state_(state),
      turn_(state.turn, std::defer_lock) {
  // The time was taken before this wait and stays the same for the whole call, also across
  // WhileOthersRun.
  if (!onlyReads) turn_.lock();
  db.Execute(onlyReads ? "BEGIN" : "BEGIN IMMEDIATE");
}

Call::~Call() {
  // Without the turn the shared connection may be in another call's transaction, which must not be
  // rolled back. A reader's is ended by the deleter in TakeReader.
  if (turn_) db.RollBack();
}

std::string Call::Field(const std::string& name, size_t mostCharacters) const {
  return Checked(ValueOf(request.fields, name), mostCharacters);
}

std::string Call::Required(const std::string& name, size_t mostCharacters) const {
  auto text = Field(name, mostCharacters);
  if (text.empty()) throw Refusal{"missingFields"};
  return text;
}

std::int64_t Call::Number(const std::string& name) const {
  const auto number = ReadNumber(Required(name));
  if (!number) throw Refusal{"invalidField"};
  return *number;
}

Json Call::Record(const std::string& name) const {
  // The false makes broken JSON give a discarded value instead of an exception. That is no object
  // either, so one test refuses both.
  Json record = Json::parse(Field(name), nullptr, false);
  if (!record.is_object()) throw Refusal{"invalidField"};
  return record;
}

std::string Call::TokenHash() const { return HashToken(BearerOf(request)); }

void Call::Authorize() {
  // Both the token and its login must be unexpired, and a deleted login leaves nothing to join.
  const auto row = db.Query(
      "SELECT l.id, l.user, l.device, l.app FROM access_tokens t JOIN logins l ON l.id = t.login "
      "WHERE t.hash = ?1 AND t.expires > ?2 AND l.expires > ?2",
      TokenHash(), now);
  if (!row) throw Refusal{"invalidJWTToken"};
  login = {row.Number(0), row.Number(1), row.Text(2), row.Text(3)};
}

void Call::Check(const Limit& limit, const std::string& who) {
  // Lower case makes spellings of one address count together.
  const auto used =
      db.Number("SELECT count(*) FROM uses WHERE kind = ? AND who = ? AND expires > ?", limit.kind,
                HashToken(Lower(who)), now);
  // With a count of 5, the fifth use passes because 4 are there, and the sixth is refused.
  if (used < limit.count) return;
  LogOnceAnHour("a limit refuses somebody: " + std::string(limit.kind) + ", " +
                std::to_string(limit.count) + (limit.period == day ? " a day" : " an hour"));
  throw Refusal{limit.refusal};
}

Id Call::Spend(const Limit& limit, const std::string& who) {
  Check(limit, who);
  // Clears expired uses of all kinds.
  db.Change("DELETE FROM uses WHERE expires <= ?", now);
  db.Change("INSERT INTO uses VALUES (?, ?, ?)", limit.kind, HashToken(Lower(who)),
            now + limit.period);
  // Remembered so that TakeBack can return them if the mail fails.
  return spent_.emplace_back(db.LastId());
}

void Call::SpendAsSender(const Limit& limit) {
  const auto sender = SenderOf(request);
  if (!sender.empty()) Spend(limit, sender);
}

void Call::GiveBack(Id use) { db.Change("DELETE FROM uses WHERE rowid = ?", use); }

void Call::Forgive(const Limit& limit, const std::string& who) {
  db.Change("DELETE FROM uses WHERE kind = ? AND who = ?", limit.kind, HashToken(Lower(who)));
}

void Call::Send(Mail mail, bool hasToArrive) {
  mail_ = std::move(mail);
  hasToArrive_ = hasToArrive;
}

// The turn is kept, so no other call gets in between the two transactions.
void Call::Commit() { db.Execute("COMMIT; BEGIN IMMEDIATE"); }

// With 3 places for slow work, 90 calls may wait; from 7 places on the bound is 200.
void Call::WhileOthersRun(const std::function<void()>& work) {
  // The app waits ten seconds, in which a core hashes some thirty passwords. This comes before the
  // commit, so that what the call has counted against a limit is undone.
  if (state_.slowWork.Waiting() >= std::min(mostWaitingForWork, 30 * state_.slowWork.count)) {
    throw std::runtime_error("too many passwords came at once");
  }
  // All writing calls share one connection, so the transaction has to end before another call gets
  // the turn.
  db.Execute("COMMIT");
  turn_.unlock();
  {
    // Taken without the turn, so that waiting here holds up nobody. The block frees it before the
    // call waits for the turn again.
    const auto place = state_.slowWork.Take();
    work();
  }
  turn_.lock();
  db.Execute("BEGIN IMMEDIATE");
}

void Call::Finish() {
  // Before the mail, so that no mail speaks of a change that failed to be stored.
  db.Execute("COMMIT");
  if (mail_) Deliver(*mail_);
}

void Call::Deliver(const Mail& mail) {
  Path copy;
  try {
    copy = state_.outbox.Add(mail);
    // The outbox is used under the turn, but talking to a mail host may take long and must not
    // stop other calls.
    turn_.unlock();
    if (!settings.smtpHost.empty()) return SendBySmtp(mail, settings, now);
    if (options.showMail) options.showMail(mail);
    return;
  } catch (const FailedAtHost& error) {
    // The host was reached, so the uses stay counted and undo isn't called.
    state_.Log(std::string("a mail could not be sent: ") + error.what());
  } catch (const std::exception& error) {
    LogOnceAnHour("a mail could not be sent", error.what());
    if (hasToArrive_) TakeBack(copy);
  }
  if (hasToArrive_) throw Refusal{"emailSendFailed"};
}

void Call::TakeBack(const Path& copy) {
  // The turn is still held if the outbox itself failed. Then there is no copy, and the error of
  // removing it is ignored.
  if (!turn_) turn_.lock();
  std::error_code error;
  std::filesystem::remove(copy, error);
  // The call's own transaction was committed in Finish, so its effects have to be reversed in a
  // new one.
  db.Execute("BEGIN IMMEDIATE");
  for (const Id use : spent_) GiveBack(use);
  if (undo) undo();
  db.Execute("COMMIT");
}

void Call::LogOnceAnHour(const std::string& what, const std::string& details) const {
  state_.LogOnceAnHour(what, details, now);
}

// Null counts as missing here, whereas IdIn refuses it.
std::string TextIn(const Json& record, const char* name, size_t mostCharacters) {
  const auto member = record.find(name);
  if (member == record.end() || member->is_null()) return "";
  if (!member->is_string()) throw Refusal{"invalidField"};
  return Checked(*member, mostCharacters);
}

Id IdIn(const Json& record, const char* name) {
  const auto member = record.find(name);
  if (member == record.end()) return 0;
  if (!member->is_number_integer()) throw Refusal{"invalidField"};
  return *member;
}

// Invalid UTF-8 is replaced; by default, dump would throw.
std::string WriteJson(const Json& json) {
  return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

Reply WriteSuccess(const Answer& answer) { return WriteRecord(200, true, answer, ""); }
// The default status is 200, so the app has to look at the record to see a refusal.
Reply WriteRefusal(const char* key, int status) {
  return WriteRecord(status, false, {.code = ""}, key);
}

}  // namespace server
