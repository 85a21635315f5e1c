#pragma once
#include <exception>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "content/transfer/api_call.h"
#include "localization/type_localizers.h"

// What the user sees of a call of the web API: a loading screen, then a popup with the outcome.

enum class ErrorKeys { Trimmed, AsReceived };

// A text that is left out shows nothing.
struct ApiTexts {
  LocalizeableStringValue loading, success;
  std::vector<std::pair<std::string, LocalizeableStringValue>> refusals;  // by error key
  LocalizeableStringValue otherRefusal;
  ErrorKeys keys = ErrorKeys::Trimmed;
};

// Ends when the popup is closed. A rejected access token shows none and throws
// InvalidJWTTokenException, so that the token can be renewed.
Task<PHPRequestResult> CallAndTell(ApiCall call, ApiTexts texts);
// To delete what is gone already succeeds: the answer to a first try may have got lost.
Task<PHPRequestResult> DeleteAndTell(ApiCall call, ApiTexts texts);

// Its two halves, for operations that are more than one call. The loading screen has gone when the
// first one ends, however it ends.
using ApiWork = std::function<Task<PHPRequestResult>(Progress progress)>;
Task<PHPRequestResult> BehindLoadingScreen(LocalizeableStringValue text, ApiWork work);
Task<PHPRequestResult> BehindLoadingScreen(LocalizeableStringValue text, ApiCall call);
Task<> TellOutcome(PHPRequestResult reply, ApiTexts texts);

// Whether the connection is to blame for a failure, and not what the server answered.
bool IsOfConnection(const std::exception_ptr& failure);
