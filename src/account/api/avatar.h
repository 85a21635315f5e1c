#pragma once
#include "interface/media/download_setups.h"

// What a user looks like. Servers keep no larger pictures, so the app decodes none.
constexpr int longestAvatarSide = 512, longestThumbnailSide = 128;  // pixels

// Shows the picture of a user, or what has become of it.
class AvatarDownloadSetup : public ImageDownloadSetup {
 protected:
  Task<std::function<void()>> Get(CancellationToken token) override;
};
