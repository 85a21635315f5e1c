/*
 * Registers the localization components under their names and adds the asset kind "key", with
 * which scene data can name a translated text directly instead of describing a localizer for it.
 */
#include "localization/classes.h"

#include "engine/scene/classes.h"
#include "localization/localization_components.h"

void AddLocalizationClasses() {
  CLASS(HiddenInEnglish);
  CLASS(LocalizationManager);
  CLASS(LocalizeLabel);
  CLASS(OnLanguageChangedEvent);
  CLASS(StringLocalizer);
  CLASS(TextAssetLocalizer);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(AudioClipLocalizer);
  OFFERED(DataPathLocalizer_manual);
  OFFERED(GetableStringValue_FromLocalizeableStringValue);
  OFFERED(LocalizeImageWithSprite);
  OFFERED(LocalizeImageWithTexture);
  OFFERED(LocalizeLabelSetable);
  OFFERED(LocalizedCategorizedPath);
  OFFERED(LocalizedCategorizedTextAsset);
  OFFERED(OnAllLocalizationDependentChangesEvent);
  OFFERED(OnInitializedLocalizationManager);
  OFFERED(OnLocalizedUI);
  OFFERED(PathLocalizer);
  OFFERED(PrefixGetableStringWithLocalizeableValueMono);
  OFFERED(SpriteLocalizer);
  OFFERED(SuffixGetableStringWithLocalizeableValueMono);
  OFFERED(Texture2DLocalizer);
  OFFERED(UrlLocalizer);
  OFFERED(UrlLocalizerWithPrefix);
  OFFERED(ifLanguageChanged);
  OFFERED(ifLocalizationManagerInitialized);

  Assets::AddKind("key", [](const std::string& key) {
    // Builds a new localizer at each call, with the key as its name, too: "favsTitle" gives one
    // whose name and key are both favsTitle. Whether a text exists for the key is not checked
    // here.
    const auto localizer = std::make_shared<StringLocalizer>();
    localizer->name = localizer->key = key;
    return localizer;
  });
}
