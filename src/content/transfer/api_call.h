#pragma once
#include <string>
#include <vector>

#include "content/transfer/request_processors.h"
#include "kit/core/server_reply.h"

// One call of the web API. Its form holds passwords and tokens, and is never logged.
//   const auto reply = co_await CallApi({.address = PathManager::Get().appsApi_full,
//                                        .fields = {{"action", "getAllAppsContentData"},
//                                                   {"languageISO", language},
//                                                   Signature("appsApiSecret", {language})}});
struct ApiCall {
  std::string address;
  std::vector<HttpForm::Part> fields;  // in their order; a file has a name and a type besides
  std::string bearer;                  // the user's access token, where the operation wants it
  Progress progress;
  CancellationToken token;
};

// The field "hash": the values, signed with the deployment's secret of that name.
HttpForm::Part Signature(const std::string& secretName, const std::vector<std::string>& values);

// Both throw when no answer comes or its status is an error. A refusal is an answer.
Task<PHPRequestResult> CallApi(ApiCall call);     // the progress is that of sending
Task<std::string> DownloadFromApi(ApiCall call);  // the answer's bytes, and their progress
