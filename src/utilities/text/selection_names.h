#pragma once
#include <string>
#include <vector>

// Names of body parts carry markers: the side ("_L_", "(r)"), front or back, top or bottom, details
// and layers. Parts are found, paired and labelled by these rules.
namespace SelectionObjectUtilities {

bool GotLTagInName(const std::string& selectionName);
bool GotRTagInName(const std::string& selectionName);
bool GotLRTagInName(const std::string& selectionName);
bool GotFrontBackTag(const std::string& selectionName);
bool GotTopBottomTag(const std::string& selectionName);
bool GotDetailsLayersTag(const std::string& selectionName);

std::string RemoveLRTag(const std::string& selectionName);
std::string RemoveLeftRightTag(const std::string& selectionName);
std::string RemoveBackFrontTag(const std::string& selectionName);  // top and bottom, too
std::string RemoveDetailsLayersTag(const std::string& selectionName);
std::string RemoveAnteriorPosterior(const std::string& selectionName);

std::string CleanSpecialCharactersSelectionName(const std::string& selectionName);
std::string CleanNameComplete(const std::string& selectionName);  // what parts are indexed by
std::string CleanNameLeaveLRTag(const std::string& selectionName);
std::string CleanNameForDisplaying(const std::string& selectionName);

std::string GetLRMirroredName(const std::string& selectionName);
std::string GetFrontBackMirroredName(const std::string& selectionName);
std::string GetTopBottomMirroredName(const std::string& selectionName);
std::string AddUnderscoredLTagToName(const std::string& selectionName);
std::string AddUnderscoredRTagToName(const std::string& selectionName);

// Whether a name is that of the other side's part, or the same without its side.
bool IsMirrorNamed(const std::string& name, const std::string& other);
bool IsSimilairNamed(const std::string& name, const std::string& other);

template <class Part>
std::vector<Part*> FindNamed(const Part* original, const std::vector<Part*>& parts,
                             bool (*fits)(const std::string&, const std::string&)) {
  std::vector<Part*> found;
  for (Part* part : parts) {
    if (!original || part == original || !part) continue;
    if (fits(original->object->name, part->object->name)) found.push_back(part);
  }
  return found;
}
template <class Part>
std::vector<Part*> GetMirrorNamedSelectionObjects_flipTags(
    const Part* originalSelectionObject, const std::vector<Part*>& findMirroredInList) {
  return FindNamed(originalSelectionObject, findMirroredInList, IsMirrorNamed);
}
template <class Part>
std::vector<Part*> GetSimilairNamedSelectionObjects_withoutTags(
    const Part* originalSelectionObject, const std::vector<Part*>& findSimilairInList) {
  return FindNamed(originalSelectionObject, findSimilairInList, IsSimilairNamed);
}

}  // namespace SelectionObjectUtilities
