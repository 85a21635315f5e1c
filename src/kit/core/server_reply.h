#pragma once
#include <string>
#include <vector>

#include "utilities/data/record.h"

// What every operation of the web API answers.
struct PHPRequestResult {
  PHPRequestResult() = default;
  explicit PHPRequestResult(const std::string& reply);  // one that can't be read is no success

  bool succes = false;
  std::string succesCode, errorCode;
  std::vector<std::string> debugLog;
  std::string payload;  // JSON, if the operation gives data
  RECORD(PHPRequestResult, succes, succesCode, errorCode, debugLog, payload)

  // In debug builds. Replies can carry what opens an account, so no more than the size of the
  // payload is told, and tokens in other lines are masked.
  void LogResult(bool logPayload) const;
};
