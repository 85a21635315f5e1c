/*
 * Holds the descriptive records of text, image, audio, video and model files and turns them into
 * JSON and back. Each kind derives from MetadataFile with itself as the argument and so gets the
 * reading and writing, while its RECORD list names the fields that take part. LoadFromFile goes
 * through FromJson to a new object, whereas LoadFromJson reads into an existing one. Description
 * and source are records of their own, nested in each kind.
 */
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/core/log.h"
#include "engine/system/files.h"
#include "utilities/data/json.h"
#include "utilities/system/bundle_names.h"

// What is written about a content file, in a file beside it.

struct Metadata {
  // This base has no RECORD, so each kind has to list both dates in its own for them to be saved.
  DateTime created, lastUpdated;

  // Of "[en]Hand[de]Arm" the part for the present language, else the English one, else all of it.
  static std::string GetLocalizedText(const std::string& input);
};

// A kind of Metadata by its own name: struct TextFileMetadata : MetadataFile<TextFileMetadata>.
// Reading throws InvalidData for what isn't sound.
template <class Self>
struct MetadataFile : Metadata {
  // The cast shows WriteJson the fields of the derived kind and not just those of the base. It
  // holds only if Self is the very class that derives from this one.
  std::string ToJson(bool prettyPrint) const {
    return WriteJson(static_cast<const Self&>(*this),
                     prettyPrint ? JsonStyle::Indented : JsonStyle::Compact);
  }
  void LoadFromJson(const std::string& json) { AddFromJson(json, static_cast<Self&>(*this)); }
  void SaveToFile(const std::string& filePath) const { Files::Write(filePath, ToJson(true)); }
  static Self FromJson(const std::string& json) { return ReadJson<Self>(json); }
  // A missing file is logged and gives an empty optional, while unsound content throws out of
  // FromJson, so a caller has two kinds of failure to handle.
  static std::optional<Self> LoadFromFile(const std::string& filePath) {
    if (Files::Exists(filePath)) return FromJson(Files::ReadText(filePath));
    Log::Error("File not found: " + filePath);
    return {};
  }
};

struct FileDescriptionMetadata {
  std::string description_long, description_short;
  RECORD(FileDescriptionMetadata, description_long, description_short)
};
struct FileSourceMetadata {
  std::string sourceUrl, author;
  bool copyrighted = false;
  std::string copyrightType;
  RECORD(FileSourceMetadata, author, sourceUrl, copyrighted, copyrightType)
};

struct TextFileMetadata : MetadataFile<TextFileMetadata> {
  // Has to be asked for, since declaring the constructor below suppresses the implicit one.
  TextFileMetadata() = default;
  explicit TextFileMetadata(FileDescriptionMetadata description, FileSourceMetadata source = {},
                            std::string heading = "", std::string shortText = "",
                            DateTime updated = {});

  std::string title, summary;
  FileSourceMetadata dataSource;
  FileDescriptionMetadata dataDescription;
  RECORD(TextFileMetadata, created, lastUpdated, title, summary, dataSource, dataDescription)
};
struct ImageFileMetadata : MetadataFile<ImageFileMetadata> {
  ImageFileMetadata() = default;
  // Only the description is required. The dates and both thumbnail fields aren't set from here.
  explicit ImageFileMetadata(FileDescriptionMetadata description, FileSourceMetadata source = {},
                             std::string heading = "", std::string line = "");

  std::string title, caption, thumbnailPath;
  FileDescriptionMetadata dataDescription;
  FileSourceMetadata dataSource;
  // Naming the class inside the type also declares it, and a shared_ptr may point to an incomplete
  // type, so this header needs no texture header.
  std::shared_ptr<class Texture> thumbnailFile;  // in memory only
  RECORD(ImageFileMetadata, created, lastUpdated, title, caption, thumbnailPath, dataDescription,
         dataSource)
};
// Has no constructor with arguments, unlike the text and image kinds: it is filled field by field
// or from JSON.
struct AudioFileMetadata : MetadataFile<AudioFileMetadata> {
  std::string title, caption;
  FileDescriptionMetadata dataDescription;
  FileSourceMetadata dataSource;
  RECORD(AudioFileMetadata, created, lastUpdated, title, caption, dataDescription, dataSource)
};
struct VideoFileMetadata : MetadataFile<VideoFileMetadata> {
  std::string title, caption, previewImagePath;
  FileDescriptionMetadata dataDescription;
  FileSourceMetadata dataSource;
  RECORD(VideoFileMetadata, created, lastUpdated, title, caption, previewImagePath, dataDescription,
         dataSource)
};
struct ModelFileMetadata : MetadataFile<ModelFileMetadata> {
  // What a model's file name ends in on each platform.
  struct FilePlatformSuffix {
    // Each field starts with the app's usual ending and can be replaced for a single model. The
    // universal ending, used on platforms without a field here, can't be replaced in this way.
    std::string ios = AssetBundleUtilities::iosAssetBundleFileSuffix;
    std::string android = AssetBundleUtilities::androidAssetBundleFileSuffix;
    std::string osx = AssetBundleUtilities::osxAssetBundleFileSuffix;
    std::string wsa = AssetBundleUtilities::windowsStoreAppAssetBundleFileSuffix;
    std::string windows64 = AssetBundleUtilities::windows64AssetBundleFileSuffix;
    std::string windows = AssetBundleUtilities::windowsAssetBundleFileSuffix;
    std::string webGL = AssetBundleUtilities::webGLAssetBundleFileSuffix;
    RECORD(FilePlatformSuffix, ios, android, osx, wsa, windows64, windows, webGL)

    std::string GetCurrentPlatformSuffix() const;
  };
  std::string title, caption, previewImagePath;
  std::string templateModelName;  // of the model inside the bundle
  FilePlatformSuffix filePlatformSuffix;
  FileDescriptionMetadata dataDescription;
  FileSourceMetadata dataSource;
  RECORD(ModelFileMetadata, created, lastUpdated, title, caption, previewImagePath,
         templateModelName, filePlatformSuffix, dataDescription, dataSource)
};
