#pragma once
#include <map>
#include <string>
#include <vector>

#include "content/transfer/api_call.h"
#include "server/server.h"

// The real server without a socket, for as long as this lives: the app is online, has the server's
// deployment, and both go by the clock of the frames. Make it before the app starts. What can't be
// done throws.
class LocalServer {
 public:
  static constexpr const char* password = "long enough";  // of the accounts that it makes

  explicit LocalServer(const std::string& folder);
  ~LocalServer();

  enum class Failure { None, Unreachable, Broken, Silent, Garbled };
  Failure failure = Failure::None;
  double seconds = 0.05;                    // that an answer takes
  std::map<std::string, HttpReply> canned;  // in the place of the server's own, by action
  void Refuse(const std::string& action, const std::string& errorKey);

  std::vector<HttpCall> calls;  // of the app, oldest first
  std::vector<HttpCall> CallsOf(const std::string& action) const;
  static std::string FieldOf(const HttpCall& call, const std::string& name);

  // An activated account, whose user name is what stands before the "@". One that is there stays.
  void AddAccount(const std::string& email);
  // Both make the account if need be, and end its other login.
  void SignIn(const std::string& email);          // the app, without forms and popups
  std::string TokenOf(const std::string& email);  // the access token of a login elsewhere

  PHPRequestResult Call(const ApiCall& call);  // at once, as somebody else than the app
  server::Mail LastMail() const;
  void FollowLink(const std::string& newPassword = "");  // of the last mail

  std::string folder;
  std::vector<std::string> log;  // the server's
  server::Server server;

 private:
  HttpReply Answer(const HttpCall& call);
  server::Reply Handle(const HttpCall& call);
  PHPRequestResult LogIn(const std::string& email, const std::string& deviceID);
};
