/*
 * Puts together the answers that take more than one step, afresh on each call: tagged text, joined
 * text and the toggles below an object.
 */
#include "kit/values/getable_values.h"

#include "utilities/text/colors.h"

std::string AddTagToGetableString::GetValue() {
  if (!getableStringValue) return "";
  std::string value = tagValue;
  // The color counts only when tagValue is empty; with neither, the tag opens as its bare name.
  if (value.empty() && tageValueFromColor) value = "#" + ToHexWithAlpha(tageValueFromColor->color);
  const std::string opening = value.empty() ? tagname : tagname + "=" + value;
  return "<" + opening + ">" + getableStringValue->GetValue() + "</" + tagname + ">";
}

std::string CombineGetablesStringValues::GetValue() {
  const auto& sources = values.Get();
  std::string text;
  for (size_t i = 0; i < sources.size(); ++i) {
    if (!sources[i]) continue;
    text += sources[i]->GetValue();
    // A missing source adds neither text nor break, but an empty text still gets its break.
    if (newLineEach && i + 1 < sources.size()) text += "\n";
  }
  return text;
}

std::vector<Ref<Toggle>> GetableToggleListValue_FromChildren::GetValue() {
  if (!parent) return {};
  const auto toggles = parent->GetAllBelow<Toggle>();
  return {toggles.begin(), toggles.end()};
}
