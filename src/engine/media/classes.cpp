#include "engine/media/classes.h"

#include "engine/media/pictures.h"
#include "engine/media/sound.h"
#include "engine/render/texture.h"
#include "engine/scene/asset.h"
#include "engine/scene/classes.h"

void AddMediaClasses() {
  CLASS(SoundPlayer);
  Assets::AddKind("texture", [](const std::string& name) {
    return Pictures::Read(Assets::Folder() + "/" + name);
  });
  Assets::AddKind("sound", [](const std::string& name) {
    return SoundClip::Read(Assets::Folder() + "/" + name);
  });
}
