/*
 * Makes the sound and video players known to the scene code and ties three asset kinds to their
 * readers. Each reader asks for the assets folder when it loads, so the folder may still change
 * after registration.
 */
#include "engine/media/classes.h"

#include "engine/media/pictures.h"
#include "engine/media/sound.h"
#include "engine/media/video.h"
#include "engine/render/texture.h"
#include "engine/scene/asset.h"
#include "engine/scene/classes.h"
#include "engine/system/files.h"

void AddMediaClasses() {
  CLASS(SoundPlayer);
  CLASS(VideoPlayer);
  Assets::AddKind("texture", [](const std::string& name) {
    return Pictures::Read(Assets::Folder() + "/" + name);
  });
  Assets::AddKind("sound", [](const std::string& name) {
    return SoundClip::Read(Assets::Folder() + "/" + name);
  });
  Assets::AddKind("video", [](const std::string& name) {
    return std::make_shared<VideoClip>(Files::ReadBytes(Assets::Folder() + "/" + name));
  });
}
