/*
 * Finds the present text of a field that can draw on several sources. The index picks the source,
 * which is asked anew at each call, so nothing is kept here. A source that is not set gives an
 * empty text, as does an unknown index.
 */
#include "kit/values/text_values.h"

#include "engine/core/errors.h"
#include "utilities/system/files.h"

namespace {

std::string ReadShippedFile(const std::string& path) {
  if (path.empty()) return "";
  const auto folder = IOUtilities::GetPathFromEnum(DefaultBasePaths::StreamingAssets);
  try {
    // A read without a result and one that throws an Error both end as an empty text, so callers
    // cannot tell them from an empty file.
    return IOUtilities::ReadFile(IOUtilities::CombinePaths({folder, path})).value_or("");
  } catch (const Error&) {
    return "";
  }
}

}  // namespace

std::string StringValue::Value() const {
  switch (index) {
    case 0:
      return constantValue;
    case 1:
      return label ? label->Text() : "";
    case 2:
      return stringAsset ? stringAsset->value : "";
    case 3:
      return gotPathContainer ? gotPathContainer->GetPath() : "";
    default:
      return "";
  }
}

std::string TextValue::Value() const {
  const auto textOf = [](const TextAsset* asset) { return asset ? asset->text : ""; };
  switch (index) {
    case 0:
      return constantValue;
    case 1:
      return textOf(textAsset.Get());
    case 2:
      return textOf(textAssetLocalizer ? textAssetLocalizer->GetValue() : nullptr);
    case 3:
      return ReadShippedFile(textFilePath);
    case 4:
      return textFilePathLocalizer ? textFilePathLocalizer->GetPath() : "";
    default:
      return "";
  }
}
