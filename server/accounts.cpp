/*
 * Answers the app's calls about accounts and logins, and serves the pages behind the links in
 * mails. Handlers run inside a Call, and a Refusal undoes what hasn't been committed, so they may
 * refuse after they have written. Mailed links join two requests: SendLink stores a token's hash,
 * and a later request finds it with FindLink and uses it up with EndLinks. Hashing a password lets
 * other calls run, so Register, CheckPassword and SetPassword read again afterwards what they rely
 * on. A login has one refresh token and short-lived access tokens, which are stored as hashes.
 */
#include "server/operations.h"
#include "server/pictures.h"
#include "server/secrets.h"
#include "server/text.h"

namespace server {
namespace {

// Refreshing adds an access token but doesn't move the end of the login, so a login ends 30 days
// after signing in, however often it is used.
constexpr Time accessTokenLife = 15 * minute, loginLife = 30 * day;
// Each use expires by itself an hour after it was counted. With ten unexpired ones the eleventh
// try is refused, even with the right password.
constexpr Limit wrongPasswords{"wrong password", 10, hour, "tooManyAttempts"};
constexpr Limit passwords{"password", 200, hour, "tooManyAttempts"};  // right ones cost time too
// Activations, new addresses and password resets count together here, since SendLink spends on
// this for each of them.
constexpr Limit mails{"mail to one address", 5, hour, "emailSendFailed"};
// Or anybody could have the server write to any number of strangers. A whole school may be one
// sender. Resets don't count here, so that nobody can keep users from them.
constexpr Limit mailsToNewAddresses{"mail to a new address", 2500, hour, "emailSendFailed"};
constexpr Limit thoseOfOneSender{"mail to a new address by one sender", 500, hour,
                                 "emailSendFailed"};
// What follows a "+" is no part of a mailbox. A class may share one.
constexpr Limit mailsToOneMailbox{"mail to new addresses of one mailbox", 50, hour,
                                  "emailSendFailed"};
// In bytes and for each picture, so a profile may bring twice as much.
constexpr size_t largestPicture = 2 * megabyte;

// Links in mails

struct LinkMail {
  // Serves twice: as the path in the link and as the key in the links table. FindLink compares it
  // with the path of the request, so a token for one page doesn't open another.
  const char* page;
  Time life;
  const char *subject, *text;
};
// Its life also decides when ForgetAbandonedAccounts removes an account, so the two can't drift
// apart.
constexpr LinkMail activationMail{activationPage, day, "Activate your account",
                                  "Open this link within a day to activate your account:"};
// Until the link is used, the new address stands only in the link's row, not in the user's.
constexpr LinkMail newAddressMail{newAddressPage, day, "Confirm your new address",
                                  "Open this link within a day to use this address from now on:"};
constexpr LinkMail newPasswordMail{newPasswordPage, hour, "Choose a new password",
                                   "Open this link within an hour to choose a new password:"};

// The link replaces the user's former one to the same page.
void SendLink(Call& call, const LinkMail& mail, Id user, const std::string& email) {
  // Comes first, so that a refused mail leaves the former link working.
  call.Spend(mails, email);
  const auto token = NewToken();
  // The row holds the address that the mail goes to. ConfirmAddress takes the new address from
  // here, not from the request.
  call.db.Change("INSERT OR REPLACE INTO links VALUES (?, ?, ?, ?, ?)", HashToken(token), user,
                 mail.page, email, call.now + mail.life);
  const auto link = call.settings.address + mail.page + "?token=" + token;
  // This only stores the mail. It goes out in Finish, after the commit, so the link's row is there
  // before anybody can open the link. A call keeps one mail: a second Send would replace the
  // first.
  call.Send({.to = email,
             .subject = std::string("Acupuncture Viewer: ") + mail.subject,
             .body = mail.text + ("\n\n" + link) +
                     "\n\nIf you didn't ask for this, you can ignore this mail.\n"});
}

// Somebody else may have made the change.
void TellFormerAddress(Call& call, const std::string& email) {
  const auto& support = call.settings.supportAddress;
  const auto whatToDo =
      support.empty() ? "" : "\nIf you didn't ask for this, write to " + support + ".\n";
  // The false at the end means that the mail need not arrive: the change of address stands even if
  // the former mailbox can't be reached.
  call.Send({.to = email,
             .subject = "Acupuncture Viewer: Your address has changed",
             .body = "Your account has another mail address from now on.\n" + whatToDo},
            false);
}

// The address is the one that the mail went to, which for a change of address differs from the
// user's present one.
struct Link {
  Id user;
  std::string email;
};

// The link by which the request came, if it still works.
std::optional<Link> FindLink(Call& call) {
  // Only looks, so a page may be opened several times before its button is pressed. At the very
  // second of expiry the link is already dead.
  const auto row =
      call.db.Query("SELECT user, email FROM links WHERE hash = ? AND page = ? AND expires > ?",
                    HashToken(ValueOf(call.request.query, "token")), call.request.path, call.now);
  if (!row) return {};
  return Link{row.Number(0), row.Text(1)};
}

// Links that were asked for with a former password or sent to a former address must stop working.
void EndLinks(Call& call, Id user) { call.db.Change("DELETE FROM links WHERE user = ?", user); }

// The titles and html passed here are fixed texts. Keep that in mind before adding anything that a
// request brought.
Reply Page(int status, const std::string& title, const std::string& html) {
  return {status, "text/html; charset=utf-8", WritePage(title, html)};
}

// FindLink doesn't tell a used link from an expired or unknown one, so the text covers them all.
// Activate deletes the link it uses, so a second opening ends here although the account is active.
Reply DeadLinkPage(const Call& call) {
  const bool mayBeActive = call.request.path == activationPage;
  return Page(410, "This link no longer works",
              std::string("<p>It has been used or has expired. You can ask for a new one in the "
                          "app.</p>") +
                  (mayBeActive ? "<p>If you have opened it before, just sign in.</p>" : ""));
}

// Programs that look for harmful mails open each link. Only a press of this button does something.
Reply ButtonPage(Call& call, const char* title, const char* button) {
  if (!FindLink(call)) return DeadLinkPage(call);
  // The form names no action, so the browser posts to the same address, token included, and the
  // handler of the post can find the link again.
  return Page(200, title,
              "<form method=\"post\"><p><button>" + std::string(button) + "</button></form>");
}

// The status is 200 when the form is first shown and 400 when SetPassword shows it again. The
// minlength is a help in the browser; IsLongEnough decides, and the two numbers must agree.
Reply PasswordPage(int status) {
  return Page(status, "Choose a new password", R"(<form method="post">
<p><label>At least 8 characters<br>
<input type="password" name="password" minlength="8" autocomplete="new-password" required></label>
<p><button>Save</button>
</form>)");
}

// What users enter

std::string ReadAddress(const Call& call, const char* field) {
  // Blanks go before the check, so the address is stored in the form that CheckPassword and
  // InitiatePasswordReset look for.
  auto email = WithoutBlanks(call.Field(field));
  if (!IsMailAddress(email)) throw Refusal{"invalidEmailAdres"};
  return email;
}

// Callers take 0 to mean nobody. An account that waits for activation doesn't count as an owner.
Id OwnerOf(Call& call, const std::string& email) {
  return call.db.Number("SELECT id FROM users WHERE email = ? AND activated", email);
}

// For a mail to an address that is nobody's yet.
void SpendOnNewAddress(Call& call, const std::string& email) {
  // Before the limits, so that asking for a taken address uses up nothing.
  if (OwnerOf(call, email)) throw Refusal{"emailAlreadyExists"};
  // SendLink counts this one later. Checking it here already keeps Register from hashing a
  // password for a mail that would be refused.
  call.Check(mails, email);
  // For "a+b@c" plus is 1 and at is 3, which leaves "a@c". Without a "+" find gives npos, the
  // largest size_t, so the comparison fails and this limit is skipped, as it is for a "+" behind
  // the "@".
  const size_t plus = email.find('+'), at = email.find('@');
  if (plus < at) call.Spend(mailsToOneMailbox, email.substr(0, plus) + email.substr(at));
  call.SpendAsSender(thoseOfOneSender);
  // The empty name makes all callers share one count, so this bounds the whole server.
  call.Spend(mailsToNewAddresses, "");
}

// An account that was never activated has no claim to its address.
void FreeAddress(Call& call, const std::string& email) {
  // Callers must have asked OwnerOf first: this leaves an activated account in place.
  call.db.Change("DELETE FROM users WHERE email = ? AND NOT activated", email);
}

// Nor to its name, once no link can activate it any more.
void ForgetAbandonedAccounts(Call& call) {
  // The bounds fit those of the link. For an account registered at second 1000 the link works
  // until 87399, and from 87400 on the account may go.
  call.db.Change("DELETE FROM users WHERE NOT activated AND registered <= ?",
                 call.now - activationMail.life);
}

// Both callers run ForgetAbandonedAccounts first, or a name held by a dead registration would
// still count as taken.
void SetName(Call& call, Id user, const std::string& entered) {
  const auto name = WithoutBlanks(entered);
  const size_t length = CountCharacters(name);
  // FindCredentials looks for one entry among addresses and names alike. Without the ban on "@"
  // somebody could take another user's address as a name.
  const bool isValid =
      length >= 3 && length <= 20 && name.find('@') == name.npos && !HasControlCharacter(name);
  if (!name.empty() && !isValid) throw Refusal{"invalidUsername"};
  // Leaving out the user's own row lets a profile be saved with its name unchanged. An empty name
  // matches nobody, since it is stored as null.
  if (call.db.Number("SELECT id FROM users WHERE name = ? AND id != ?", name, user)) {
    throw Refusal{"usernameAlreadyExists"};
  }
  // An empty entry removes the name. As null, it can be missing for many users at once.
  call.db.Change("UPDATE users SET name = nullif(?, '') WHERE id = ?", name, user);
}

bool IsLongEnough(const std::string& password) { return CountCharacters(password) >= 8; }

// Commits what the call has written so far and gives up the database while it hashes. Callers must
// check again whatever they read before.
std::string HashOf(Call& call, const std::string& password) {
  std::string hash;
  call.WhileOthersRun([&] { hash = HashPassword(password, call.options.cheapPasswordHashes); });
  return hash;
}

// The profile

// The user's record, and the list of the columns that it holds.
Json ReadProfile(Call& call, Id user) {
  // The numbers below follow the order of these columns, so a new column belongs at the end.
  const auto row = call.db.Query(
      "SELECT name, email, registered, last_login, updated, avatar, thumbnail, login_limit, "
      "storage_megabytes, newsletter FROM users WHERE id = ?",
      user);
  return {{"userData",
           {{"id", user},
            {"username", row.Text(0)},
            {"email", row.Text(1)},
            {"registrationDate", WriteDate(row.Number(2))},
            {"lastLoginDate", WriteDate(row.Number(3))},
            {"lastUpdated", WriteDate(row.Number(4))},
            {"avatarImageUrl", row.Text(5)},
            {"avatarThumbnailImageUrl", row.Text(6)},
            {"sessionLimit", row.Text(7)},
            {"cloudStorageLimit", row.Text(8)},
            {"subscribedToNewsletter", row.Number(9) != 0}}},
          {"activeFields",
           {"user_id", "username", "email", "registration_date", "last_login_date", "last_updated",
            "avatar_image_url", "avatar_thumbnail_image_url", "session_limit",
            "cloud_storage_limit", "subscribed_to_newsletter"}}};
}

// Each picture gets a new name, so that no cache shows the former one.
std::string AddPicture(Call& call, const char* part, int longestSide) {
  // The size is checked before the picture is examined. A side of 0 stands for bytes that aren't
  // an acceptable picture.
  const auto bytes = ValueOf(call.request.files, part);
  if (bytes.size() > largestPicture) throw Refusal{"FileTooLarge"};
  const int side = SideOfPlainJpeg(bytes);
  if (side == 0 || side > longestSide) throw Refusal{"invalidImage"};
  auto name = "avatars/" + RandomText(24) + ".jpg";
  call.db.Change("INSERT INTO pictures VALUES (?, ?, ?)", name, call.login.user, Blob{bytes});
  return name;
}

Answer UpdateProfile(Call& call) {
  const Id user = call.login.user;
  const Json wanted = call.Record("userDataJson");
  // Has to come before SetName, so that abandoned names are free.
  ForgetAbandonedAccounts(call);
  // The 1000 only bounds the input; SetName applies the real length. A record without a username
  // removes the name.
  SetName(call, user, TextIn(wanted, "username", 1000));
  const auto newsletter = wanted.find("subscribedToNewsletter");
  // Anything but a plain true, a missing member included, ends the newsletter.
  call.db.Change("UPDATE users SET newsletter = ?, updated = ? WHERE id = ?",
                 newsletter != wanted.end() && *newsletter == true, call.now, user);
  // Without files the pictures stay. With files both are replaced together, and if either is
  // refused, the deletion is undone along with the rest.
  if (!call.request.files.empty()) {
    call.db.Change("DELETE FROM pictures WHERE user = ?", user);
    call.db.Change("UPDATE users SET avatar = ?, thumbnail = ? WHERE id = ?",
                   AddPicture(call, "avatar", 512), AddPicture(call, "avatarThumbnail", 128), user);
  }
  return {WriteJson(ReadProfile(call, user))};
}

// The account

Answer Register(Call& call) {
  // Cheap checks come first, then the limits, then the slow hash. The password is kept exactly as
  // entered, blanks included, as CheckPassword does too.
  const auto email = ReadAddress(call, "email");
  const auto password = call.Field("password");
  if (!IsLongEnough(password)) throw Refusal{"invalidPassword"};
  SpendOnNewAddress(call, email);
  // This commits the uses counted above, so they stay even if the name is refused further down.
  const auto hash = HashOf(call, password);
  if (OwnerOf(call, email)) throw Refusal{"emailAlreadyExists"};  // by now
  // Replaces an earlier registration of this address that was never activated, and its password
  // with it.
  FreeAddress(call, email);
  ForgetAbandonedAccounts(call);
  // The fourth value fills both registered and updated. The column activated isn't set here;
  // Activate sets it to 1.
  call.db.Change(
      "INSERT INTO users (email, password, newsletter, registered, updated) "
      "VALUES (?1, ?2, ?3, ?4, ?4)",
      email, hash, call.Field("subscribeToNewsletter") == "True", call.now);
  // Must be read before SendLink inserts a row of its own.
  const Id user = call.db.LastId();
  SetName(call, user, call.Field("username"));
  SendLink(call, activationMail, user, email);
  // Runs after the commit, in a transaction of its own, if no mail host was to be had. The user's
  // id is captured by value because this function has returned by then; the call itself still
  // exists.
  call.undo = [&call, user] { call.db.Change("DELETE FROM users WHERE id = ?", user); };
  return {};
}

Answer UpdateEmail(Call& call) {
  // The account keeps its present address until ConfirmAddress runs. Asking again with another
  // address replaces the former link.
  const auto email = ReadAddress(call, "pendingEmail");
  SpendOnNewAddress(call, email);
  SendLink(call, newAddressMail, call.login.user, email);
  return {};
}

Answer InitiatePasswordReset(Call& call) {
  // An account that waits for activation counts as unknown here, so a reset can't stand in for the
  // activation link. The mail goes to the address as stored, not as entered.
  const auto row = call.db.Query("SELECT id, email FROM users WHERE email = ? AND activated",
                                 WithoutBlanks(call.Field("email")));
  if (!row) throw Refusal{"emailAvailable"};
  SendLink(call, newPasswordMail, row.Number(0), row.Text(1));
  return {};
}

// Whoever never got the answer asks again, with a token that has gone with the account.
Answer DeleteAccount(Call& call) {
  // The operation is open to anybody because a repeated call brings a token that no longer
  // authorizes. The first call is authorized below, before anything is deleted.
  constexpr const char* kind = "deleted account";
  if (call.db.Number("SELECT count(*) FROM uses WHERE kind = ? AND who = ? AND expires > ?", kind,
                     call.TokenHash(), call.now)) {
    return {};
  }
  call.Authorize();
  // Notes all access tokens of this login, since the app may repeat the call with another one than
  // it sent first. It must come before the deletion, after which there would be no tokens to copy.
  call.db.Change("INSERT INTO uses SELECT ?, hash, ? FROM access_tokens WHERE login = ?", kind,
                 call.now + 15 * minute, call.login.id);
  call.db.Change("DELETE FROM users WHERE id = ?", call.login.user);
  return {};
}

// Logins

struct Credentials {
  // A copy from one moment. CheckPassword compares it with a fresh one after the hashing.
  Id user;
  std::string email, passwordHash;
  bool isActivated;
};

Credentials FindCredentials(Call& call, const std::string& emailOrName) {
  // Names hold no "@", so an entry can't be one user's address and another's name. Accounts not
  // yet activated are found too.
  const auto row = call.db.Query(
      "SELECT id, email, password, activated FROM users WHERE email = ?1 OR name = ?1",
      emailOrName);
  if (!row) throw Refusal{"userNotFound"};
  return {row.Number(0), row.Text(1), row.Text(2), row.Number(3) != 0};
}

// Whose wrong passwords count together. A device that has been signed in counts alone, or strangers
// who know a user's name could lock the user out.
std::string GuesserOf(const std::string& email, const std::string& device) {
  return email + " " + device;
}
std::string GuesserAt(Call& call, const Credentials& known, const std::string& device) {
  // All devices that never signed in to this account share one count. The stored address is used
  // rather than the entry, so guesses by name and by address add up.
  const bool isTheirs = call.db.Number("SELECT count(*) FROM devices WHERE user = ? AND device = ?",
                                       known.user, device);
  return GuesserOf(known.email, isTheirs ? device : "");
}

// Clears the shared count and that of each known device, or a user who has just chosen a new
// password could still be locked out.
void ForgiveGuesses(Call& call, Id user, const std::string& email) {
  call.Forgive(wrongPasswords, GuesserOf(email, ""));
  for (auto row = call.db.Query("SELECT device FROM devices WHERE user = ?", user); row;
       row.Next()) {
    call.Forgive(wrongPasswords, GuesserOf(email, row.Text(0)));
  }
}

Id CheckPassword(Call& call, const std::string& device) {
  const auto who = WithoutBlanks(call.Field("emailOrUsername"));
  const auto password = call.Field("password");
  if (who.empty() || password.empty()) throw Refusal{"missingCredentials"};
  const Credentials known = FindCredentials(call, who);
  // It counts as wrong until it proves right, or guesses sent side by side would pass the limit.
  const Id attempt = call.Spend(wrongPasswords, GuesserAt(call, known, device));
  // Stays counted even when the password is right, unlike the attempt above, which is given back.
  call.Spend(passwords, known.email);
  bool isRight = false;
  // The check works on the copy in known, since the database belongs to other calls meanwhile. The
  // attempt is committed by then, so a refusal below doesn't erase it.
  call.WhileOthersRun([&] { isRight = IsPassword(password, known.passwordHash); });
  // If the password was changed during the check, the hashes differ and the former password is
  // refused although it matched. If the account is gone, this throws userNotFound.
  const bool isStillTheirs = FindCredentials(call, who).passwordHash == known.passwordHash;
  if (!isRight || !isStillTheirs) throw Refusal{"incorrectPassword"};
  call.GiveBack(attempt);
  // Later refusals, such as sessionLimitReached, undo what isn't committed. Without this the right
  // password would go on counting as a wrong one.
  call.Commit();
  // Comes after the password, so only somebody who knows it learns this.
  if (!known.isActivated) throw Refusal{"accountNotActivated"};
  return known.user;
}

// Expired logins take no room. Their rows stay, so that their devices learn why they ended.
void MakeRoomForLogin(Call& call, Id user, const std::string& device) {
  // A device has one login for each user: signing in again replaces it and needs no room.
  call.db.Change("DELETE FROM logins WHERE user = ? AND device = ?", user, device);
  // Leaves one place for the new login. With a limit of 3 and logins 4, 5 and 7, the offset of 2
  // passes over 7 and 5, and 4 is deleted. SQLite takes an OFFSET only after a LIMIT, and -1 means
  // none.
  const bool hasEndedOthers = call.db.Change(
      "DELETE FROM logins WHERE id IN (SELECT id FROM logins WHERE user = ?1 AND expires > ?2 "
      "ORDER BY id DESC LIMIT -1 OFFSET (SELECT login_limit - 1 FROM users WHERE id = ?1))",
      user, call.now);
  // The refusal brings them back.
  if (hasEndedOthers && call.Field("sessionChoice") != "overwrite") {
    throw Refusal{"sessionLimitReached"};
  }
}

// Former tokens live on: of two refreshes side by side, the app may keep either answer.
std::string AddAccessToken(Call& call, Id login) {
  auto token = NewToken();
  // Only this login's expired tokens go.
  call.db.Change("DELETE FROM access_tokens WHERE login = ? AND expires <= ?", login, call.now);
  call.db.Change("INSERT INTO access_tokens VALUES (?, ?, ?)", HashToken(token), login,
                 call.now + accessTokenLife);
  return token;
}

Answer LogIn(Call& call) {
  // Read before the password is checked, so that an incomplete call costs no attempt.
  const auto device = call.Required("deviceID"), app = call.Required("appID");
  const Id user = CheckPassword(call, device);
  MakeRoomForLogin(call, user, device);
  // From now on GuesserAt counts this device by itself. The row outlives the login, also after
  // LogOut.
  call.db.Change("INSERT OR IGNORE INTO devices VALUES (?, ?)", user, device);
  const auto refreshToken = NewToken();
  call.db.Change(
      "INSERT INTO logins (user, device, app, refresh_hash, expires) VALUES (?, ?, ?, ?, ?)", user,
      device, app, HashToken(refreshToken), call.now + loginLife);
  // LastId is the login just inserted, so no other insert may come between.
  const auto accessToken = AddAccessToken(call, call.db.LastId());
  // Before ReadProfile, so that the answer already shows this login.
  call.db.Change("UPDATE users SET last_login = ? WHERE id = ?", call.now, user);
  Json profile = ReadProfile(call, user);
  profile["userData"]["jwtToken"] = accessToken;
  profile["userData"]["refreshToken"] = refreshToken;
  return {WriteJson(profile)};
}

Answer RefreshToken(Call& call) {
  const auto user = call.Number("userID");
  // The token works only together with its own user and device.
  const auto row = call.db.Query(
      "SELECT id, expires FROM logins WHERE refresh_hash = ? AND user = ? AND device = ?",
      HashToken(call.Field("refreshToken")), user, call.Field("deviceID"));
  // Tells the app whether to sign in again or to forget an account that is gone.
  if (!row) {
    const bool isThere = call.db.Number("SELECT count(*) FROM users WHERE id = ?", user);
    throw Refusal{isThere ? "sessionEnded" : "userNotFound"};
  }
  if (row.Number(1) <= call.now) throw Refusal{"expired"};
  return {AddAccessToken(call, row.Number(0))};
}

Answer CheckSession(Call& call) {
  // The token is valid here but may belong to a login from another device.
  if (call.Field("deviceID") != call.login.device) throw Refusal{"sessionEnded"};
  // The address may have changed, since that waits for the link in a mail.
  return {WriteJson(ReadProfile(call, call.login.user))};
}

Answer LogOut(Call& call) {
  // Enough to stop its access tokens too, because Authorize joins them to the login.
  call.db.Change("DELETE FROM logins WHERE id = ?", call.login.id);
  return {};
}

}  // namespace

// The handlers marked User read call.login without authorizing anybody, so whoever runs this table
// has to call Authorize before them.
Operations AccountOperations() {
  using enum Access;
  return {
      {"register", Register, Anybody, {"email", "password"}},
      {"login", LogIn, Anybody, {"emailOrUsername", "password", "deviceID", "appID", "metadata"}},
      {"refreshJWTToken", RefreshToken, Anybody, {"refreshToken", "userID", "appID", "deviceID"}},
      {"checkSession", CheckSession, User},
      {"logout", LogOut, User},
      {"update", UpdateProfile, User, {"userDataJson"}},
      {"updateEmail", UpdateEmail, User, {"pendingEmail"}},
      {"initiatePasswordReset", InitiatePasswordReset, Anybody, {"email"}},
      {"deleteAccount", DeleteAccount, Anybody},
  };
}

Reply AskToActivate(Call& call) { return ButtonPage(call, "Activate your account", "Activate"); }

Reply Activate(Call& call) {
  const auto link = FindLink(call);
  if (!link) return DeadLinkPage(call);
  // Ends the user's links to all pages, not just this one.
  EndLinks(call, link->user);
  call.db.Change("UPDATE users SET activated = 1 WHERE id = ?", link->user);
  return Page(200, "Your account is ready", "<p>You can now sign in to the app.</p>");
}

Reply AskToConfirmAddress(Call& call) {
  return ButtonPage(call, "Confirm your new address", "Confirm");
}

Reply ConfirmAddress(Call& call) {
  const auto link = FindLink(call);
  if (!link) return DeadLinkPage(call);
  // Up to a day has passed since UpdateEmail checked this, and somebody else may have activated an
  // account with the address.
  if (OwnerOf(call, link->email)) {
    return Page(409, "This address is taken", "<p>Another account uses it by now.</p>");
  }
  // The former address has to be read before the update below overwrites it.
  TellFormerAddress(call,
                    call.db.Query("SELECT email FROM users WHERE id = ?", link->user).Text(0));
  EndLinks(call, link->user);
  // Somebody may have registered this address without activating it; that account gives way.
  FreeAddress(call, link->email);
  call.db.Change("UPDATE users SET email = ?, updated = ? WHERE id = ?", link->email, call.now,
                 link->user);
  return Page(200, "Your address has changed", "<p>Use it the next time you sign in.</p>");
}

Reply AskForPassword(Call& call) { return FindLink(call) ? PasswordPage(200) : DeadLinkPage(call); }

Reply SetPassword(Call& call) {
  // A dead link is turned away before it costs a slow hash.
  if (!FindLink(call)) return DeadLinkPage(call);
  const auto password = call.Field("password");
  // The link isn't used up, so the form can be sent again.
  if (!IsLongEnough(password)) return PasswordPage(400);
  const auto hash = HashOf(call, password);
  const auto link = FindLink(call);  // another call may have used it meanwhile
  if (!link) return DeadLinkPage(call);
  EndLinks(call, link->user);
  // Signs out all devices, including those that got in with the former password.
  call.db.Change("DELETE FROM logins WHERE user = ?", link->user);
  call.db.Change("UPDATE users SET password = ?, updated = ? WHERE id = ?", hash, call.now,
                 link->user);
  // The link's address is still the account's, since ConfirmAddress ends older links. Wrong
  // guesses are counted under that address.
  ForgiveGuesses(call, link->user, link->email);
  return Page(200, "Your password has changed", "<p>Sign in to the app with the new one.</p>");
}

Reply ReadPicture(Call& call) {
  // Expects a path that begins with picturesFolder; the rest must equal the name that AddPicture
  // made up.
  const auto row = call.db.Query("SELECT bytes FROM pictures WHERE name = ?",
                                 call.request.path.substr(picturesFolder.size()));
  if (!row) throw Refusal{"notFound"};
  return {200, "image/jpeg", row.Text(0)};
}

}  // namespace server
