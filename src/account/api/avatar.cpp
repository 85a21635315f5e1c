#include "account/api/avatar.h"

#include <cmath>
#include <map>

#include "content/transfer/request_processors.h"
#include "engine/core/clock.h"
#include "engine/scene/scene_object.h"

namespace {

Task<TexturePointer> Load(UniversalPath path, CancellationToken token) {
  return GetImgFromUrlOrPathAndSaveProcessor(std::move(path), {.longestSide = longestAvatarSide})
      .ProcessRequest(std::move(token));
}

// Rows by the same author share one picture. While one of them gets it, the others wait. A server
// that refuses it is left alone for a moment, since rows may ask in each frame.
Task<TexturePointer> LoadOnce(std::string url, CancellationToken token) {
  constexpr double pause = 1;  // second
  struct Avatar {
    std::weak_ptr<void> request;
    std::weak_ptr<Texture> picture;
    double lastFailure = -pause;
  };
  static std::map<std::string, Avatar> avatars;
  auto& avatar = avatars[url];
  while (!avatar.request.expired()) {
    co_await NextFrame{};
    token.ThrowIfCancelled();
  }
  if (const auto shown = avatar.picture.lock()) co_return shown;
  if (std::abs(now.real - avatar.lastFailure) < pause) co_return nullptr;
  const auto request = std::make_shared<int>();
  avatar.request = request;
  const auto picture = co_await Load({url, "", ""}, token);
  avatar.picture = picture;
  if (!picture) avatar.lastFailure = now.real;
  co_return picture;
}

}  // namespace

Task<std::function<void()>> AvatarDownloadSetup::Get(CancellationToken token) {
  const auto picture =
      co_await (Path().GotLocalPath() ? Load(Path(), token) : LoadOnce(url, token));
  if (!picture) co_return nullptr;
  co_return [this, picture] { Display(picture.get()); };
}
