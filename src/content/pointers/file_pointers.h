#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "content/pointers/metadata.h"
#include "kit/values/categorized.h"
#include "kit/values/path_manager.h"
#include "utilities/media/textures.h"

class ModelBundle;
class SoundClip;

struct IFilePointer : virtual Interface {
  virtual std::string GetID() const = 0;
  virtual std::string GetMetdataFilePath() const = 0;
  virtual std::string GetFilePath() const = 0;
};

// Names one content file and the file with its metadata, and gets them on request. T is the
// content, U its metadata. Pointers are shared: lists hold them by std::shared_ptr.
class AnyFilePointer : public Object, public virtual IFilePointer, public virtual IIDable {
 public:
  std::string ID;                          // in its list, as "main" or "pronunciation"
  std::string metadataFilePath, filePath;  // below the folder that its kind knows
  RECORD(AnyFilePointer, ID, metadataFilePath, filePath)

  AnyFilePointer() = default;
  AnyFilePointer(std::string metadataPath, std::string path)
      : AnyFilePointer("", std::move(metadataPath), std::move(path)) {}
  AnyFilePointer(std::string id, std::string metadataPath, std::string path)
      : ID(std::move(id)), metadataFilePath(std::move(metadataPath)), filePath(std::move(path)) {}

  std::string GetID() const override { return ID; }
  std::string GetMetdataFilePath() const override { return metadataFilePath; }
  std::string GetFilePath() const override { return filePath; }

  std::string GetServerFilePath() const { return GetServerPointerFilePath(filePath); }
  std::string GetLocalFilePath() const { return GetLocalPointerFilePath(filePath); }
  std::string GetStreamingFilePath() const { return GetStraemingPointerFilePath(filePath); }
  UniversalPath GetAbsoluteUniversalFilePath() const { return At(filePath); }
  UniversalPath GetAbsoluteUniversalMetadataFilePath() const { return At(metadataFilePath); }

  virtual std::string GetLocalPointerFilePath(const std::string& relativeFilePath) const = 0;
  virtual std::string GetServerPointerFilePath(const std::string& relativeFilePath) const = 0;
  virtual std::string GetStraemingPointerFilePath(const std::string& relativeFilePath) const = 0;

 protected:
  UniversalPath At(const std::string& relativeFilePath) const {
    return {GetServerPointerFilePath(relativeFilePath), GetLocalPointerFilePath(relativeFilePath),
            GetStraemingPointerFilePath(relativeFilePath)};
  }
  Task<> LoadMetadataText(CancellationToken token);
  bool ReadMetadata(const std::string& json);  // false if it isn't sound, or says nothing

 private:
  virtual bool TakeMetadata(const std::string& json) = 0;  // throws for what isn't sound
};

template <class T, class U>
class FilePointer : public AnyFilePointer {
 public:
  using AnyFilePointer::AnyFilePointer;
  std::optional<U> metadata;  // once loaded
  std::optional<T> file;

  virtual Task<T> LoadFile(CancellationToken cancellationToken) = 0;
  // Loads them once. Nothing if there are none, or if they are damaged.
  Task<std::optional<U>> LoadMetadata(CancellationToken cancellationToken) {
    if (!metadata) co_await LoadMetadataText(cancellationToken);
    co_return metadata;
  }
  void SetMetadataFromJson(const std::string& jsonMetadataString) {
    ReadMetadata(jsonMetadataString);
  }

 private:
  bool TakeMetadata(const std::string& json) override {
    metadata = ReadJson<U>(json);
    return WriteJson(*metadata) != WriteJson(U());
  }
};

// The content of a part of the body.
template <class T, class U>
class SelectionObjectFilePointer : public FilePointer<T, U> {
 public:
  using FilePointer<T, U>::FilePointer;
  std::string GetLocalPointerFilePath(const std::string& relativeFilePath) const override {
    return PathAt(PathLocation::Local, relativeFilePath);
  }
  std::string GetServerPointerFilePath(const std::string& relativeFilePath) const override {
    return PathAt(PathLocation::server, relativeFilePath);
  }
  std::string GetStraemingPointerFilePath(const std::string& relativeFilePath) const override {
    return PathAt(PathLocation::Streaming, relativeFilePath);
  }

 private:
  static std::string PathAt(PathLocation place, const std::string& relativeFilePath) {
    return PathManager::Get().GetAbsoluteSelectionObjectPathFromRelativePath(place,
                                                                             relativeFilePath);
  }
};

class GlobalTextFilePointer : public SelectionObjectFilePointer<std::string, TextFileMetadata> {
 public:
  using SelectionObjectFilePointer::SelectionObjectFilePointer;
  Task<std::string> LoadFile(CancellationToken cancellationToken) override;  // once
};
class GlobalImageFilePointer
    : public SelectionObjectFilePointer<TexturePointer, ImageFileMetadata> {
 public:
  using SelectionObjectFilePointer::SelectionObjectFilePointer;
  Task<TexturePointer> LoadFile(CancellationToken cancellationToken) override;
  UniversalPath GetAbsoluteUniversalThumbnailFilePath() const;
};
class GlobalAudioFilePointer
    : public SelectionObjectFilePointer<std::shared_ptr<SoundClip>, AudioFileMetadata> {
 public:
  using SelectionObjectFilePointer::SelectionObjectFilePointer;
  Task<std::shared_ptr<SoundClip>> LoadFile(CancellationToken cancellationToken) override;
};
class GlobalVideoFilePointer : public SelectionObjectFilePointer<std::string, VideoFileMetadata> {
 public:
  using SelectionObjectFilePointer::SelectionObjectFilePointer;
  Task<std::string> LoadFile(CancellationToken cancellationToken) override;  // its bytes
  std::string GetRelativePreviewImageFilePath() const;
  UniversalPath GetAbsoluteUniversalPreviewImageFilePath() const;
};
class GlobalAssetBundleFilePointer
    : public SelectionObjectFilePointer<std::shared_ptr<ModelBundle>, ModelFileMetadata> {
 public:
  using SelectionObjectFilePointer::SelectionObjectFilePointer;
  std::string GetFilePath() const override;  // with the suffix of this platform
  // Always fails: models are loaded by the components that show them.
  Task<std::shared_ptr<ModelBundle>> LoadFile(CancellationToken cancellationToken) override;
};

template <class Pointer>
using FilePointers = std::vector<std::shared_ptr<Pointer>>;

// All that there is about one part of the body, by kind. Copies share their pointers.
class SelectionObjectFilePointerList {
 public:
  DateTime lastUpdated;
  FilePointers<GlobalTextFilePointer> textFilePointers;
  FilePointers<GlobalImageFilePointer> imageFilePointers;
  FilePointers<GlobalAudioFilePointer> audioFilePointers;
  FilePointers<GlobalVideoFilePointer> videoFilePointers;
  FilePointers<GlobalAssetBundleFilePointer> assetBundleFilePointers;
  RECORD(SelectionObjectFilePointerList, lastUpdated, textFilePointers, imageFilePointers,
         audioFilePointers, videoFilePointers, assetBundleFilePointers)

  SelectionObjectFilePointerList() = default;
  explicit SelectionObjectFilePointerList(DateTime updated) : lastUpdated(updated) {}
  explicit SelectionObjectFilePointerList(const std::string& json);  // throws InvalidData

  // From the file of a list: nothing for an empty one, InvalidData for a damaged one.
  static Task<std::shared_ptr<SelectionObjectFilePointerList>> Load(UniversalPath path,
                                                                    CancellationToken token);

  // For tools that write lists. A pointer is there already if its ID or its path is; a path alone
  // is never overwritten.
  void AddOrUpdateTextPointer(std::shared_ptr<GlobalTextFilePointer> pointer, bool overwrite);
  void AddOrUpdateImagePointer(std::shared_ptr<GlobalImageFilePointer> pointer, bool overwrite);
  void AddOrUpdateAudioPointer(std::shared_ptr<GlobalAudioFilePointer> pointer, bool overwrite);
  void AddOrUpdateVideoPointer(std::shared_ptr<GlobalVideoFilePointer> pointer, bool overwrite);
  void AddOrUpdateAssetBundlePointer(std::shared_ptr<GlobalAssetBundleFilePointer> pointer,
                                     bool overwrite);
  // By ID, else by path. False if there is none.
  bool RemoveTextPointer(const std::string& pointerID, const std::string& filePath);
  bool RemoveImagePointer(const std::string& pointerID, const std::string& filePath);
  bool RemoveAudioPointer(const std::string& pointerID, const std::string& filePath);
  bool RemoveVideoPointer(const std::string& pointerID, const std::string& filePath);
  bool RemoveAssetBundlePointer(const std::string& pointerID, const std::string& filePath);

  // None of these throws: the log tells what went wrong.
  std::string ToJson(bool prettyPrint) const;
  static std::optional<SelectionObjectFilePointerList> FromJson(const std::string& json);
  void LoadFromJson(const std::string& json);  // adds to what is there
  void SaveToFile(const std::string& filePath);
  static std::optional<SelectionObjectFilePointerList> LoadFromFile(const std::string& filePath);
};
