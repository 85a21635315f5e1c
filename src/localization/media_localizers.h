/*
 * Ties the one-item-per-language list to pictures, textures, sounds and text files, and gives each
 * a field type to hold it. Only text files need a class, because they are also read through
 * IGetableValue.
 */
#pragma once
#include "engine/media/sound.h"
#include "engine/render/texture.h"
#include "engine/ui/image.h"
#include "localization/type_localizers.h"

using SpriteLocalizer = TypeLocalizerBaseWithLanguages<Ref<Sprite>>;
using Texture2DLocalizer = TypeLocalizerBaseWithLanguages<Ref<Texture>>;
using AudioClipLocalizer = TypeLocalizerBaseWithLanguages<Ref<SoundClip>>;
class TextAssetLocalizer : public TypeLocalizerBaseWithLanguages<Ref<TextAsset>>,
                           public virtual IGetableValue<TextAsset*> {
 public:
  /* Looks the language up on every call, so nothing is cached here. */
  TextAsset* GetValue() override { return GetLocalizedValue().Get(); }
};

using LocalizeableSpriteValue = LocalizeableValueBase<SpriteLocalizer, Ref<Sprite>>;
using LocalizeableTexture2DValue = LocalizeableValueBase<Texture2DLocalizer, Ref<Texture>>;
using LocalizeableTextAssetValue = LocalizeableValueBase<TextAssetLocalizer, Ref<TextAsset>>;
using LocalizeableAudioClipValue = LocalizeableValueBase<AudioClipLocalizer, Ref<SoundClip>>;
