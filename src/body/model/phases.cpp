/*
 * Finds the colours of phases and meridians through a fixed map and a table of rows.
 */
#include "body/model/phases.h"

#include <map>

#include "utilities/text/text.h"

ColorAsset* ColorOfPhase(const std::string& phase) {
  static const std::map<std::string, std::string> lenders{
      {"wood", "LIV"}, {"fire", "HT"}, {"earth", "ST"}, {"metal", "LU"}, {"water", "BL"}};
  return Assets::Find<ColorAsset>("value:" + lenders.at(phase));
}

ColorAsset* PhaseColorOfMeridian(const std::string& code) {
  for (const auto& row :
       Split(Ref(Assets::Find<TextAsset>("text:tables/phases.csv"))->text, {"\n"})) {
    // The semicolon keeps a code from matching a longer one. What follows must be a bare phase
    // name, since at() throws on any other.
    if (row.starts_with(code + ";")) return ColorOfPhase(row.substr(code.size() + 1));
  }
  return Assets::Find<ColorAsset>("value:" + code);
}
