#pragma once
#include <string>

namespace server {

std::string RandomText(size_t length);  // letters and digits
std::string NewToken();
std::string HashToken(const std::string& token);
std::string Sign(const std::string& secret, const std::string& message);  // HMAC-SHA-256, in hex
bool AreSame(const std::string& a, const std::string& b);                 // in constant time

// A hash names its own salt and cost, so the cost can rise without locking anybody out.
std::string HashPassword(const std::string& password, bool cheaply);
bool IsPassword(const std::string& password, const std::string& hash);

}  // namespace server
