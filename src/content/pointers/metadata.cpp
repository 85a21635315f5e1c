/*
 * Fills metadata records and picks the parts of them that fit the running app. The constructors
 * move their arguments into the fields. The text lookup depends on the language in appState and
 * the suffix lookup on the platform, so the same record can give different answers on different
 * devices.
 */
#include "content/pointers/metadata.h"

#include "engine/system/device.h"
#include "kit/core/app_state.h"
#include "utilities/system/bundle_names.h"
#include "utilities/system/platform.h"
#include "utilities/text/pattern.h"
#include "utilities/text/text.h"

TextFileMetadata::TextFileMetadata(FileDescriptionMetadata description, FileSourceMetadata source,
                                   std::string heading, std::string shortText, DateTime updated)
    : title(std::move(heading)),
      summary(std::move(shortText)),
      dataSource(std::move(source)),
      dataDescription(std::move(description)) {
  // lastUpdated belongs to the base Metadata, so it can't stand in the initializer list above.
  lastUpdated = updated;
}

ImageFileMetadata::ImageFileMetadata(FileDescriptionMetadata description, FileSourceMetadata source,
                                     std::string heading, std::string line)
    : title(std::move(heading)),
      caption(std::move(line)),
      dataDescription(std::move(description)),
      dataSource(std::move(source)) {}

std::string Metadata::GetLocalizedText(const std::string& input) {
  for (const std::string& language : {appState.languageISO, std::string("en")}) {
    if (language.empty()) continue;
    // The part runs up to the next language tag or the end of the input. A "[1]" in the text
    // doesn't end it, as a tag needs two word characters. "[de][en]Hand" gives an empty text for
    // "de", not the English one, because the tag was found.
    const Pattern part("\\[" + Pattern::Escape(language) + "\\](.*?)(?=\\[\\w{2}(-\\w+)?\\]|$)");
    if (const auto found = part.Find(input)) return Trim(found->groups[1]);
  }
  return input;
}

std::string ModelFileMetadata::FilePlatformSuffix::GetCurrentPlatformSuffix() const {
  switch (PlatformUtilities::GetCurrentPlatform()) {
    case Platform::android:
      return android;
    case Platform::ios:
      return ios;
    case Platform::osx:
      return osx;
    case Platform::windows:
      // This comes before the pointer size, which can't tell a store app from another. Otherwise 4
      // bytes give windows and 8 give windows64.
      if (PlatformUtilities::IsWindowsStoreApp()) return wsa;
      return device.pointerBytes < 8 ? windows : windows64;
    case Platform::webgl:
      return webGL;
    default:
      return AssetBundleUtilities::universalAssetBundleFileSuffix;
  }
}
