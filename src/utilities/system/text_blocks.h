#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

// A file that a text refers to.
struct TextBlockFileData {
  std::string id;
  std::string relativeFilePath;
  std::string relativeMetadataPath;
};

// Texts in sections ("=== name ===") and subsections ("-- name --"), with lines that refer to files
// ("FILE: images/location.png"). Names match in any letter case.
namespace TextBlockUtilities {

struct Markers {
  std::string fileDenoter = "FILE:", metadataSuffix = "_metadata";
};
inline std::function<Markers()> markers = [] { return Markers(); };  // the PathManager plugs in

std::string ExtractMainCategory(const std::string& text, const std::string& mainCategory);
std::string ExtractSubcategory(const std::string& text, const std::string& subCategory);
std::string ExtractMainAndSubCategory(const std::string& text, const std::string& mainCategory,
                                      const std::string& subCategory);

std::vector<std::string> ExtractLines(const std::string& text);
std::vector<TextBlockFileData> ExtractAllFileData(const std::string& text,
                                                  const std::string& prefixFilePath = "");
std::optional<TextBlockFileData> ExtractFileDataFromLine(const std::string& line,
                                                         const std::string& prefixFilePath = "");
std::optional<TextBlockFileData> ExtractFileDataWithID(const std::string& text,
                                                       const std::string& id,
                                                       const std::string& prefixFilePath = "");

}  // namespace TextBlockUtilities
