#pragma once
#include <stdexcept>
#include <vector>

#include "server/folder.h"

namespace server {

// A folder with one readable file for each mail, numbered in their order.
class Outbox {
 public:
  explicit Outbox(Path folder);
  Path Add(const Mail& mail);  // returns its file
  std::vector<Mail> Read() const;

 private:
  Path folder_;
  std::int64_t lastNumber_ = 0;
};

// Thrown if a mail host was there and let the server in. Strangers can bring that about, and the
// mail may arrive all the same.
struct FailedAtHost : std::runtime_error {
  using std::runtime_error::runtime_error;
};
void SendBySmtp(const Mail& mail, const Settings& settings, Time now);  // throws if it fails

}  // namespace server
