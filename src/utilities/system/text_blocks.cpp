#include "utilities/system/text_blocks.h"

#include "engine/core/log.h"
#include "utilities/system/files.h"
#include "utilities/text/pattern.h"
#include "utilities/text/text.h"

std::string TextBlockUtilities::ExtractMainCategory(const std::string& text,
                                                    const std::string& mainCategory) {
  if (text.empty() || mainCategory.empty()) return text;
  const Pattern section(
      "===\\s*" + Pattern::Escape(mainCategory) + "\\s*===\\s*?\\n(.*?)(?=^===|\\z)",
      Pattern::IgnoreCase | Pattern::DotMatchesAll | Pattern::MatchLineEnds);
  if (const auto match = section.Find(text)) return Trim(match->groups[1]);
  Log::Info("no succes main pattern");
  return text;
}

std::string TextBlockUtilities::ExtractSubcategory(const std::string& text,
                                                   const std::string& subCategory) {
  if (text.empty() || subCategory.empty()) return text;
  const Pattern subsection(
      "--\\s*" + Pattern::Escape(subCategory) + "\\s*--[^\\n]*\\n?(.*?)(?=--|===|\\z)",
      Pattern::IgnoreCase | Pattern::DotMatchesAll);
  const auto match = subsection.Find(text);
  return match ? Trim(match->groups[1]) : "";
}

std::string TextBlockUtilities::ExtractMainAndSubCategory(const std::string& text,
                                                          const std::string& mainCategory,
                                                          const std::string& subCategory) {
  return text.empty() ? ""
                      : ExtractSubcategory(ExtractMainCategory(text, mainCategory), subCategory);
}

std::vector<std::string> TextBlockUtilities::ExtractLines(const std::string& text) {
  std::vector<std::string> lines;
  for (const auto& part : Split(text, {"\n", "\r"})) {
    if (auto line = Trim(part); !line.empty()) lines.push_back(std::move(line));
  }
  return lines;
}

std::vector<TextBlockFileData> TextBlockUtilities::ExtractAllFileData(
    const std::string& text, const std::string& prefixFilePath) {
  const auto lines = ExtractLines(text);
  if (lines.empty()) {
    Log::Error(text.empty() ? "no text provided to scrape" : "no lines gotten from text");
  }
  std::vector<TextBlockFileData> files;
  for (const auto& line : lines) {
    if (auto file = ExtractFileDataFromLine(line, prefixFilePath))
      files.push_back(std::move(*file));
  }
  return files;
}

std::optional<TextBlockFileData> TextBlockUtilities::ExtractFileDataFromLine(
    const std::string& line, const std::string& prefixFilePath) {
  const auto trimmed = Trim(line);
  if (trimmed.empty()) {
    Log::Error("No line provided");
    return std::nullopt;
  }
  const auto [fileDenoter, metadataSuffix] = markers();
  if (!trimmed.starts_with(fileDenoter)) return std::nullopt;
  const auto colon = trimmed.find(':');
  if (colon == std::string::npos) {
    Log::Error("Invalid format: missing colon separator");
    return std::nullopt;
  }
  TextBlockFileData file;
  const auto path = Trim(trimmed.substr(colon + 1));
  if (!path.empty()) file.relativeFilePath = IOUtilities::CombinePaths({prefixFilePath, path});
  if (file.relativeFilePath.empty()) return std::nullopt;
  file.relativeMetadataPath =
      IOUtilities::AddFilenameSuffix(file.relativeFilePath, metadataSuffix, "txt");
  file.id = IOUtilities::RemoveFileExtension(file.relativeFilePath);
  return file;
}

std::optional<TextBlockFileData> TextBlockUtilities::ExtractFileDataWithID(
    const std::string& text, const std::string& id, const std::string& prefixFilePath) {
  for (auto& file : ExtractAllFileData(text, prefixFilePath)) {
    if (file.id == id) return std::move(file);
  }
  return std::nullopt;
}
