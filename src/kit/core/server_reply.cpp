#include "kit/core/server_reply.h"

#include "engine/core/log.h"
#include "utilities/data/json.h"
#include "utilities/text/pattern.h"

PHPRequestResult::PHPRequestResult(const std::string& reply) {
  if (reply.empty()) return;
  try {
    *this = ReadJson<PHPRequestResult>(reply);
  } catch (const std::exception&) {
    *this = {};
    Log::Error("failed to convert php request result: " + std::to_string(reply.size()) + " bytes");
  }
}

void PHPRequestResult::LogResult(bool logPayload) const {
  std::string text;
  for (const auto& line : debugLog) {
    if (!line.empty()) text += "\n -" + line;
  }
  if (logPayload) {
    text +=
        "\n payload: " + (payload.empty() ? "empty" : std::to_string(payload.size()) + " bytes");
  }
  text += succes ? "\n -succes: " + succesCode : "\n -failed: " + errorCode;
  const auto head = succes ? "SUCCES(" + succesCode + ")" : "FAILED(" + errorCode + ")";
  static const Pattern token(R"([\w-]{8,}\.[\w-]{8,}\.[\w-]{8,})");
  Log::Debug("PHP result: " + head + token.Replace(text, "***"));
}
