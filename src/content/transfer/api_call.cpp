/*
 * Carries out an ApiCall by posting its fields as a form, with the bearer and token passed along.
 * CallApi wraps the answer's text in a PHPRequestResult, while DownloadFromApi hands back the
 * bytes as they came.
 */
#include "content/transfer/api_call.h"

#include "utilities/data/cryptography.h"
#include "utilities/system/deployment.h"

HttpForm::Part Signature(const std::string& secretName, const std::vector<std::string>& values) {
  return {"hash",
          CryptographyUtilities::ComputeHmacSha256Hash(DeploymentSetting(secretName), values)};
}

Task<PHPRequestResult> CallApi(ApiCall call) {
  // The call is taken by value, so its fields can be moved into the form without touching the
  // caller's copy.
  GetTextFromUrlWithFormProcessor processor(call.address, {std::move(call.fields)}, {},
                                            call.progress);
  const PHPRequestResult reply(co_await processor.ProcessRequest(call.token, call.bearer));
  reply.LogResult(false);
  co_return reply;
}

Task<std::string> DownloadFromApi(ApiCall call) {
  GetBytesFromUrlWithFormProcessor processor(call.address, {std::move(call.fields)}, call.progress);
  return processor.ProcessRequest(call.token, call.bearer);
}
