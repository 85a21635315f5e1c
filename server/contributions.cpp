/*
 * Answers requests about contributions, their votes, comments and reports. ContributionOperations
 * ties request names to handlers, which take values from the Call, run SQL through call.db and
 * return an Answer or throw a Refusal. Edits and deletions name the logged-in user in their SQL,
 * so somebody else's row counts as missing. Lists of contributions and counts by type go through
 * the table listings, which WriteContent derives from a contribution's points and must rebuild
 * whenever these change.
 */
#include <set>

#include "server/operations.h"
#include "server/text.h"

namespace server {
namespace {

constexpr Limit newContributions{"contribution", 100, day, "syncLimitReached"};
constexpr Limit newComments{"comment", 300, day, "syncLimitReached"};
constexpr size_t mostPoints = 100, longestText = 200, longestContent = 4000;

// Reading

// All that others learn of an author, from three columns.
Json ReadAuthor(const Rows& row, int first) {
  Json author;
  author["id"] = row.Number(first);
  author["username"] = row.Text(first + 1);
  author["avatarThumbnailImageUrl"] = row.Text(first + 2);
  return author;
}

// The four columns that `ReadFeedback` reads, of the contribution c as the user ?1 sees it.
#define FEEDBACK_COLUMNS                                                    \
  "(SELECT count(*) FROM votes WHERE contribution = c.id AND value = 1), "  \
  "(SELECT count(*) FROM votes WHERE contribution = c.id AND value = -1), " \
  "(SELECT count(*) FROM comments WHERE contribution = c.id), "             \
  "(SELECT value FROM votes WHERE contribution = c.id AND user = ?1) "

// The names stand in the order of FEEDBACK_COLUMNS. Where the user has no vote the last column is
// NULL, which Number reads as 0, so userVoteValue is 1, -1 or 0.
Json ReadFeedback(const Rows& row, int first) {
  Json feedback;
  for (const char* name : {"likeCount", "dislikeCount", "commentCount", "userVoteValue"}) {
    feedback[name] = row.Number(first++);
  }
  return feedback;
}

// Bound to the column order of ListContributions: 0 to 8 are the contribution's, 9 to 11 the
// author's, 12 to 15 the feedback.
Json ReadContribution(const Rows& row) {
  Json entry;
  entry["id"] = row.Number(0);
  // Parse throws on anything but JSON, also on the NULL that Upload's INSERT leaves here. No list
  // meets that NULL, since listings get their rows only after WriteContent has set the points.
  entry["selectionIDs"] = Json::parse(row.Text(1));
  entry["type"] = row.Text(2);
  entry["title"] = row.Text(3);
  entry["content"] = row.Text(4);
  entry["appID"] = row.Text(5);
  entry["languageISO"] = row.Text(6);
  entry["status"] = "approved";
  entry["createdAt"] = WriteDate(row.Number(7));
  entry["updatedAt"] = WriteDate(row.Number(8));
  entry["userID"] = row.Number(9);
  entry["associatedUserData"] = ReadAuthor(row, 9);
  entry["associatedFeedbackData"] = ReadFeedback(row, 12);
  return entry;
}

// The newest of a list, and few by each author, so that nobody can bury what others wrote. It reads
// ids and authors, best from an index.
#define NEWEST(SOURCE)                                                                           \
  "(SELECT id FROM (SELECT id, row_number() OVER (PARTITION BY user ORDER BY id DESC) AS place " \
  "FROM " SOURCE ") WHERE place <= 20 ORDER BY id DESC LIMIT 300) "

// FEEDBACK_COLUMNS takes the user as ?1, so userID is bound first. Where it gives no number, -1
// matches no user and userVoteValue becomes 0. NEWEST picks at most 20 ids by one author: of 25
// that match, the 5 oldest stay out. The join promises no order, hence the second ORDER BY.
Answer ListContributions(Call& call) {
  auto row = call.db.Query(
      "SELECT c.id, c.points, c.type, c.title, c.content, c.app, c.language, c.created, c.updated, "
      "u.id, u.name, u.thumbnail, " FEEDBACK_COLUMNS "FROM " NEWEST(
          "(SELECT c.id, c.user FROM listings l JOIN contributions c ON c.id = l.contribution "
          "WHERE l.app = ?2 AND l.point = ?3 AND l.type = ?4 AND l.language = ?5)")
      "JOIN contributions c USING (id) JOIN users u ON u.id = c.user ORDER BY c.id DESC",
      ReadNumber(call.Field("userID")).value_or(-1), call.Field("appID"), call.Field("selectionID"),
      call.Field("type"), call.Field("languageISO"));
  Json list = Json::array();
  for (; row; row.Next()) list.push_back(ReadContribution(row));
  return list.empty() ? Answer{.code = "noItemsFound"} : Answer{WriteJson(list)};
}

// The request names no language, so all of them count.
Answer CountByType(Call& call) {
  // A contribution has one row for each of its points, so it counts once here. The limits of
  // NEWEST don't apply: 25 by one author count as 25, though a list shows 20.
  auto row =
      call.db.Query("SELECT type, count(*) FROM listings WHERE app = ? AND point = ? GROUP BY type",
                    call.Field("appID"), call.Field("selectionID"));
  Json counts = Json::object();
  for (; row; row.Next()) counts[row.Text(0)] = row.Number(1);
  return {WriteJson(counts)};
}

// NEWEST keeps the latest comments, and the outer ORDER BY then has them read from old to new. An
// unknown contribution gets the same code as one without comments.
Answer ListComments(Call& call) {
  const Id contribution = call.Number("contributionID");
  auto row = call.db.Query(
      "SELECT c.id, c.text, c.created, u.id, u.name, u.thumbnail FROM " NEWEST(
          "comments WHERE contribution = ?")
      "JOIN comments c USING (id) JOIN users u ON u.id = c.user ORDER BY c.id",
      contribution);
  Json list = Json::array();
  for (; row; row.Next()) {
    list.push_back({{"id", row.Number(0)},
                    {"contributionID", contribution},
                    {"userID", row.Number(3)},
                    {"commentText", row.Text(1)},
                    {"createdAt", WriteDate(row.Number(2))},
                    {"status", "approved"},
                    {"associatedUserData", ReadAuthor(row, 3)}});
  }
  return list.empty() ? Answer{.code = "noCommentsFound"} : Answer{WriteJson(list)};
}

// Contributions

// In their order, each once: a point selected on both sides of the body comes twice.
Json PointsIn(const Json& record, const char* member) {
  const auto sent = record.find(member);
  if (sent == record.end() || !sent->is_array() || sent->empty()) throw Refusal{"missingFields"};
  Json points = Json::array();
  std::set<std::string> seen;
  for (const Json& point : *sent) {
    const std::string name = point.is_string() ? point.get<std::string>() : "";
    if (name.empty() || name.size() > longestName || HasControlCharacter(name)) {
      throw Refusal{"invalidField"};
    }
    // Insert tells whether the name is new: a, b, a gives a, b. WriteContent needs this, for the
    // key of listings takes a point only once for each contribution.
    if (seen.insert(name).second) points.push_back(name);
  }
  // Counted without the repeats: 60 points sent twice pass as 60, while 101 different ones are
  // refused.
  if (points.size() > mostPoints) throw Refusal{"fieldTooLong"};
  return points;
}

std::string RequiredIn(const Json& record, const char* name, size_t mostCharacters) {
  auto text = TextIn(record, name, mostCharacters);
  if (text.empty()) throw Refusal{"missingFields"};
  return text;
}

// The record that a type has as its content, in JSON. Whatever else was sent in it is dropped.
std::string ContentIn(const Json& record, const std::string& type) {
  // The content is a JSON text inside the record. With false as its last argument parse returns a
  // discarded value instead of throwing; that is no object, so broken JSON ends as invalidField.
  const Json sent = Json::parse(RequiredIn(record, "content", longestContent), nullptr, false);
  if (!sent.is_object()) throw Refusal{"invalidField"};
  if (type != "combination") {
    return WriteJson({{"content", RequiredIn(sent, "content", longestText)}});
  }
  Json group = {{"selection", PointsIn(sent, "selection")}};
  for (const char* name : {"id", "title", "description", "source", "category", "subcategory"}) {
    group[name] = TextIn(sent, name, longestContent);
  }
  return WriteJson(group);
}

std::string TypeIn(const Json& record) {
  static const std::set<std::string> types = {
      "general", "clinical_experience", "combination", "qa", "technique", "classical_reference"};
  auto type = TextIn(record, "type", longestName);
  if (!types.contains(type)) throw Refusal{"invalidField"};
  return type;
}

// Stores what an author can change, and lists the contribution under its points.
void WriteContent(Call& call, Id id, const Json& record) {
  // One query finds whether the contribution is this user's and which type its content must
  // follow. As the type comes from the row, an edit can't change it.
  const auto known = call.db.Query("SELECT type FROM contributions WHERE id = ? AND user = ?", id,
                                   call.login.user);
  if (!known) throw Refusal{"noRowsUpdated"};
  // The arguments are worked out before the statement runs, so a refusal by PointsIn or ContentIn
  // leaves the stored row as it was.
  call.db.Change(
      "UPDATE contributions SET points = ?, title = ?, content = ?, updated = ? "
      "WHERE id = ?",
      WriteJson(PointsIn(record, "selectionIDs")), TextIn(record, "title", 500),
      ContentIn(record, known.Text(0)), call.now, id);
  // The old rows go first, since an edit may have dropped points. The INSERT reads the points back
  // from the row, so it must follow the UPDATE; three points make three rows.
  call.db.Change("DELETE FROM listings WHERE contribution = ?", id);
  call.db.Change(
      "INSERT INTO listings SELECT c.app, point.value, c.type, c.language, c.id "
      "FROM contributions c, json_each(c.points) point WHERE c.id = ?",
      id);
}

// Whoever never got the answer to an upload sends it again, and means one text.
void DropIfThereAlready(Call& call, Id id) {
  // Must run after WriteContent: until then points, title and content are NULL, and NULL equals
  // nothing. Of equal contributions the lower id stays, and the new one's listings go with it by
  // cascade. Times aren't compared, since a repeat differs in them.
  call.db.Change(
      "DELETE FROM contributions AS new WHERE id = ? AND EXISTS (SELECT 1 FROM contributions c "
      "WHERE c.user = new.user AND c.id < new.id AND (c.app, c.language, c.type, c.points, "
      "c.title, c.content) = (new.app, new.language, new.type, new.points, new.title, "
      "new.content))",
      id);
}

Answer Upload(Call& call) {
  const Json record = call.Record("contributionDataJson");
  call.Spend(newContributions, std::to_string(call.login.user));
  // The listings refer to the contribution's id, so its row goes in first, still without points or
  // text. WriteContent may yet refuse the record, so the caller must be able to undo this INSERT.
  call.db.Change(
      "INSERT INTO contributions (user, app, language, type, created) VALUES (?, ?, ?, ?, ?)",
      call.login.user, call.login.app, RequiredIn(record, "languageISO", longestName),
      TypeIn(record), call.now);
  const Id id = call.db.LastId();
  WriteContent(call, id, record);
  DropIfThereAlready(call, id);
  return {};
}

Answer Edit(Call& call) {
  const Json record = call.Record("contributionDataJson");
  WriteContent(call, IdIn(record, "id"), record);
  return {};
}

Answer Delete(Call& call) {
  if (!call.db.Change("DELETE FROM contributions WHERE id = ? AND user = ?",
                      call.Number("contributionID"), call.login.user)) {
    throw Refusal{"notFound"};
  }
  return {};
}

// Number gives 0 without a row, and ids start above 0, so 0 means that there is none. Without this
// check an unknown id would break a foreign key and end as a database error.
Id FindContribution(Call& call) {
  const Id id =
      call.db.Number("SELECT id FROM contributions WHERE id = ?", call.Number("contributionID"));
  if (!id) throw Refusal{"notFound"};
  return id;
}

Answer Vote(Call& call) {
  const Id contribution = FindContribution(call);
  const auto value = call.Number("likeDislikeValue");
  if (value != 1 && value != -1) throw Refusal{"invalidField"};
  // There is one row for each user and contribution. After a 1, a -1 replaces it; a second 1 fails
  // the WHERE, changes no row and is refused.
  if (!call.db.Change("INSERT INTO votes VALUES (?1, ?2, ?3) "
                      "ON CONFLICT DO UPDATE SET value = ?3 WHERE value != ?3",
                      contribution, call.login.user, value)) {
    throw Refusal{"userAlreadyLikedDisliked"};
  }
  const auto row = call.db.Query("SELECT " FEEDBACK_COLUMNS "FROM contributions c WHERE c.id = ?2",
                                 call.login.user, contribution);
  return {WriteJson(ReadFeedback(row, 0))};
}

// Comments

Answer UploadComment(Call& call) {
  const auto text = RequiredIn(call.Record("commentDataJson"), "commentText", longestText);
  call.Spend(newComments, std::to_string(call.login.user));
  const Id contribution = FindContribution(call);
  // The same again, soon after, is what the app sends if it never got the first answer.
  const auto last = call.db.Query(
      "SELECT text FROM comments WHERE contribution = ? AND user = ? AND created > ? "
      "ORDER BY id DESC LIMIT 1",
      contribution, call.login.user, call.now - 10 * minute);
  // Only the user's latest comment here within ten minutes counts: a, a is stored once, but a, b,
  // a as three.
  if (last && last.Text(0) == text) return {};
  call.db.Change("INSERT INTO comments (contribution, user, text, created) VALUES (?, ?, ?, ?)",
                 contribution, call.login.user, text, call.now);
  return {};
}

Answer EditComment(Call& call) {
  const Json record = call.Record("commentDataJson");
  if (!call.db.Change("UPDATE comments SET text = ? WHERE id = ? AND user = ?",
                      RequiredIn(record, "commentText", longestText), IdIn(record, "id"),
                      call.login.user)) {
    throw Refusal{"noRowsUpdated"};
  }
  return {};
}

Answer DeleteComment(Call& call) {
  if (!call.db.Change("DELETE FROM comments WHERE id = ? AND user = ?", call.Number("commentID"),
                      call.login.user)) {
    throw Refusal{"notFound"};
  }
  return {};
}

// Reports

// Of a contribution or a comment; the other id is 0.
Answer AddReport(Call& call, Id contribution, Id comment) {
  // nullif makes the absent id NULL, since 0 would break the foreign key. NULLs don't clash in a
  // UNIQUE, so a user can report many comments, but each only once: a second INSERT is ignored and
  // changes nothing.
  if (!call.db.Change("INSERT OR IGNORE INTO reports VALUES (?, nullif(?, 0), nullif(?, 0), ?, ?)",
                      call.login.user, contribution, comment, call.Field("reason", longestName),
                      call.now)) {
    throw Refusal{"userAlreadyReported"};
  }
  return {};
}

Answer Report(Call& call) { return AddReport(call, FindContribution(call), 0); }

Answer ReportComment(Call& call) {
  const Id id = call.db.Number("SELECT id FROM comments WHERE id = ?", call.Number("commentID"));
  if (!id) throw Refusal{"notFound"};
  return AddReport(call, 0, id);
}

}  // namespace

Operations ContributionOperations() {
  using enum Access;
  // The handlers open to Anybody don't touch call.login; one that uses it has to ask for User.
  return {
      {"getContributionTypeCount", CountByType, Anybody},
      {"getSelelectionContributions", ListContributions, Anybody},
      {"getComments", ListComments, Anybody},
      {"uploadContribution", Upload, User, {"contributionDataJson"}},
      {"editContribution", Edit, User},
      {"deleteContribution", Delete, User},
      {"reportContribution", Report, User},
      {"uploadFeedback", Vote, User},
      {"uploadComment", UploadComment, User},
      {"editComment", EditComment, User},
      {"deleteComment", DeleteComment, User},
      {"reportComment", ReportComment, User},
  };
}

}  // namespace server
