#include "account/api/avatar.h"

#include <map>

#include "content/transfer/request_processors.h"
#include "engine/scene/scene_object.h"

namespace {

Task<TexturePointer> Load(UniversalPath path, CancellationToken token) {
  return GetImgFromUrlOrPathAndSaveProcessor(std::move(path), {.longestSide = longestAvatarSide})
      .ProcessRequest(std::move(token));
}

// Rows by the same author share one picture. While one of them gets it, the others wait.
Task<TexturePointer> LoadOnce(std::string url, CancellationToken token) {
  struct Avatar {
    std::weak_ptr<void> request;
    std::weak_ptr<Texture> picture;
  };
  static std::map<std::string, Avatar> avatars;
  auto& avatar = avatars[url];
  while (!avatar.request.expired()) {
    co_await NextFrame{};
    token.ThrowIfCancelled();
  }
  if (const auto shown = avatar.picture.lock()) co_return shown;
  const auto request = std::make_shared<int>();
  avatar.request = request;
  const auto picture = co_await Load({url, "", ""}, token);
  avatar.picture = picture;
  co_return picture;
}

}  // namespace

Task<std::function<void()>> AvatarDownloadSetup::Get(CancellationToken token) {
  const auto picture =
      co_await (Path().GotLocalPath() ? Load(Path(), token) : LoadOnce(url, token));
  if (!picture) co_return nullptr;
  co_return [this, picture] { Display(picture.get()); };
}
