#include "utilities/system/mail.h"

#include "engine/system/application.h"
#include "engine/system/device.h"
#include "utilities/system/device_facts.h"
#include "utilities/text/pattern.h"
#include "utilities/text/text.h"

bool EmailUtilities::IsValidMailAdress(const std::string& adress) {
  static const Pattern valid(
      R"(\A("[^"]+"|[0-9A-Za-z](\.?[-\w!#$%&'*+/=?^`{}|~])*(?<=[0-9A-Za-z]))@)"
      R"((\[(\d{1,3}\.){3}\d{1,3}\]|([0-9A-Za-z][-\w]*[0-9A-Za-z]\.)+[A-Za-z]{2,6})\z)");
  return valid.IsIn(adress);
}

std::string EmailUtilities::GetEmailMessageWithApplicationInformation(const std::string& message) {
  auto text = "<b>app: </b>" + application.productName + "(v" + application.version + ") <br>" +
              DeviceUtilities::CreateDeviceMetadata().ToEmailString() + "<b>language: </b>" +
              SystemLanguage() + " <br>";
  if (message.empty()) return text;
  const auto escaped =
      ReplaceAll(ReplaceAll(ReplaceAll(message, "&", "&amp;"), "<", "&lt;"), ">", "&gt;");
  return text + "<br>" + ReplaceAll(escaped, "\n", "<br>");
}
