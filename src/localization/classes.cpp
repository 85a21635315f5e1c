#include "localization/classes.h"

#include "engine/scene/classes.h"
#include "localization/localization_components.h"

void AddLocalizationClasses() {
  CLASS(AudioClipLocalizer);
  CLASS(DataPathLocalizer_manual);
  CLASS(GetableStringValue_FromLocalizeableStringValue);
  CLASS(LocalizationManager);
  CLASS(LocalizeImageWithSprite);
  CLASS(LocalizeImageWithTexture);
  CLASS(LocalizeLabel);
  CLASS(LocalizeLabelSetable);
  CLASS(LocalizedCategorizedPath);
  CLASS(LocalizedCategorizedTextAsset);
  CLASS(OnAllLocalizationDependentChangesEvent);
  CLASS(OnInitializedLocalizationManager);
  CLASS(OnLanguageChangedEvent);
  CLASS(OnLocalizedUI);
  CLASS(PathLocalizer);
  CLASS(PrefixGetableStringWithLocalizeableValueMono);
  CLASS(SpriteLocalizer);
  CLASS(StringLocalizer);
  CLASS(SuffixGetableStringWithLocalizeableValueMono);
  CLASS(TextAssetLocalizer);
  CLASS(Texture2DLocalizer);
  CLASS(UrlLocalizer);
  CLASS(UrlLocalizerWithPrefix);
  CLASS(ifLanguageChanged);
  CLASS(ifLocalizationManagerInitialized);
  Assets::AddKind("key", [](const std::string& key) {
    const auto localizer = std::make_shared<StringLocalizer>();
    localizer->name = localizer->key = key;
    return localizer;
  });
}
