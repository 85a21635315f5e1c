#include "utilities/system/web_requests.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/media/pictures.h"
#include "engine/render/texture.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/http.h"
#include "utilities/data/exceptions.h"
#include "utilities/text/text.h"

namespace {

// The end of the request, whatever its outcome.
Task<> Finish(std::shared_ptr<HttpRequest> request, CancellationToken token,
              std::function<void(const HttpRequest&)> eachFrame = {}) {
  request->Send().Forget();
  while (!request->IsDone()) {
    if (token.IsCancelled()) request->Abort();
    token.ThrowIfCancelled();
    if (eachFrame) eachFrame(*request);
    co_await NextFrame{};
  }
}

Task<std::string> GetBody(std::string url, HttpRequest (*make)(const std::string&, HttpForm),
                          HttpForm form, CancellationToken token) {
  token.ThrowIfCancelled();
  WebRequestUtilities::CheckIfValidRequest(url);
  const auto request = std::make_shared<HttpRequest>(make(url, std::move(form)));
  co_await WebRequestUtilities::Send(request, token);
  co_return request->Body();
}

HttpRequest Get(const std::string& url, HttpForm) { return HttpRequest::Get(url); }
HttpRequest Post(const std::string& url, HttpForm form) {
  return HttpRequest::Post(url, std::move(form));
}

}  // namespace

void WebRequestUtilities::CheckIfValidRequest(const std::string& url) {
  if (url.empty() || !IsWellFormedAddress(url)) {
    throw MalformedAddress("url is not correct.. (" + url + ")");
  }
  if (reachability() == Reachability::None) {
    throw NoInternetConnectionException("no internet connection found");
  }
}

void WebRequestUtilities::CheckIfValidResponseThrowException(const HttpRequest& webRequest) {
  const auto& error = webRequest.ErrorText();
  switch (webRequest.Outcome()) {
    case HttpOutcome::Success:
      return;
    case HttpOutcome::ProtocolError:
      if (ToLower(error).find("not found") != std::string::npos) {
        throw UrlDestinationNotFound("file not found: " + error);
      }
      throw HTTPErrorException("webrequest http error: " + error);
    case HttpOutcome::ConnectionError:
      throw NetworkErrorException("webrequest networking error: " + error);
    case HttpOutcome::DataProcessingError:
      throw NetworkErrorException("data processing error: " + error);
    case HttpOutcome::Unfinished:
      break;
  }
  throw NetworkErrorException("request was not succesfull: " + error);
}

Task<> WebRequestUtilities::Send(std::shared_ptr<HttpRequest> request, CancellationToken token,
                                 std::function<void(const HttpRequest&)> eachFrame) {
  co_await Finish(request, token, std::move(eachFrame));
  CheckIfValidResponseThrowException(*request);
}

Task<std::string> WebRequestUtilities::SendWebRequestReturnText(std::string url,
                                                                CancellationToken token) {
  return GetBody(std::move(url), Get, {}, std::move(token));
}

Task<std::string> WebRequestUtilities::SendWebRequestReturnText(std::string url, HttpForm form,
                                                                CancellationToken token) {
  return GetBody(std::move(url), Post, std::move(form), std::move(token));
}

Task<std::shared_ptr<Texture>> WebRequestUtilities::SendWebRequestReturnTexture2D(
    std::string url, CancellationToken token) {
  const auto bytes = co_await SendWebRequestReturnText(std::move(url), std::move(token));
  auto texture = std::make_shared<Texture>(1, 1);
  try {
    Pictures::Decode(bytes, *texture);
  } catch (const InvalidData&) {
    throw NetworkErrorException("data processing error", std::current_exception());
  }
  co_return texture;
}

std::string WebRequestUtilities::ReplaceServerPartWithPersistantDataPath(const std::string& url) {
  for (const std::string marker : {"com", "app", "nl"}) {
    const auto place = url.rfind(marker);
    if (place == std::string::npos) continue;
    return Files::JoinInside(folders.persistent, url.substr(place + marker.size()));
  }
  Log::Info("");
  return "";
}

Task<bool> NetworkUtilities::HasInternet(int timeoutSeconds, CancellationToken token,
                                         std::string testUrl) {
  if (reachability() == Reachability::None) co_return false;
  const auto request = std::make_shared<HttpRequest>(HttpRequest::Head(testUrl));
  request->SetTimeout(timeoutSeconds);
  co_await Finish(request, token);
  const auto outcome = request->Outcome();
  co_return outcome == HttpOutcome::Success || outcome == HttpOutcome::DataProcessingError;
}
