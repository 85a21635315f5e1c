#pragma once
#include <string>

namespace EmailUtilities {
bool IsValidMailAdress(const std::string& adress);
// The user's plain text as HTML, below what is known of app and device.
std::string GetEmailMessageWithApplicationInformation(const std::string& message);
}  // namespace EmailUtilities
