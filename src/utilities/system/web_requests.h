#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/core/task.h"

class HttpForm;
class HttpRequest;
class Texture;

// The checks around every request, and the simplest requests.
namespace WebRequestUtilities {

// Throws MalformedAddress or NoInternetConnectionException.
void CheckIfValidRequest(const std::string& url);
// Throws UrlDestinationNotFound, HTTPErrorException or NetworkErrorException.
void CheckIfValidResponseThrowException(const HttpRequest& webRequest);

// Sends the request and waits for a valid answer. Cancelling aborts it, and so does whoever looks
// at it in each frame, by throwing.
Task<> Send(std::shared_ptr<HttpRequest> request, CancellationToken token,
            std::function<void(const HttpRequest&)> eachFrame = {});

Task<std::string> SendWebRequestReturnText(std::string url, CancellationToken token);
Task<std::string> SendWebRequestReturnText(std::string url, HttpForm form, CancellationToken token);
Task<std::shared_ptr<Texture>> SendWebRequestReturnTexture2D(std::string url,
                                                             CancellationToken token);

// Where the local copy of a server's file lies; empty if there is no such place.
std::string ReplaceServerPartWithPersistantDataPath(const std::string& url);

}  // namespace WebRequestUtilities

namespace NetworkUtilities {
Task<bool> HasInternet(int timeoutSeconds, CancellationToken token, std::string testUrl);
}
