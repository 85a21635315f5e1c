#pragma once
#include <string>

#include "engine/ui/label.h"
#include "kit/values/value_assets.h"

// A text field whose text can come from elsewhere.
struct StringValue {
  std::string constantValue;
  Ref<AnyLabel> label;
  Ref<StringAsset> stringAsset;
  IPathContainer gotPathContainer;
  int index = 0;  // which of these; anything else is an empty text
  RECORD_FIELDS(constantValue, label, stringAsset, gotPathContainer, index)

  std::string Value() const;
};

// The same for long texts.
struct TextValue {
  std::string constantValue;
  Ref<TextAsset> textAsset;
  IGetableValueContainer<TextAsset*> textAssetLocalizer;
  std::string textFilePath;  // of a shipped file
  IPathContainer textFilePathLocalizer;
  int index = 0;
  RECORD_FIELDS(constantValue, textAsset, textAssetLocalizer, textFilePath, textFilePathLocalizer,
                index)

  std::string Value() const;
};
