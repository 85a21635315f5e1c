#pragma once
#include <functional>
#include <memory>
#include <string>

#include "content/pointers/file_pointers.h"
#include "engine/media/sound.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "kit/core/event_kit.h"
#include "kit/values/path_manager.h"

enum class DownloadState { loading, error, empty, succes };

// Gets something and shows it, or what has become of it: one of four objects is to be seen. There
// is one download at a time. The latest wins, and one that was replaced or cancelled changes
// nothing any more.
class DownloadSetup : public Component {
 public:
  FIELDS(Component, downloadEvent, showWhileLoading, showOnError, showOnSucces,
         showOnFileNotFoundOrEmpty, layout)
  OPERATIONS(Component, Download, Cancel, SetLoadingUI, SetNotFoundEmptyUI, TurnOffAllUIStates)
  Ref<MonoEvent> downloadEvent;
  Ref<SceneObject> showWhileLoading, showOnError, showOnSucces, showOnFileNotFoundOrEmpty;
  Ref<IUISetter> layout;  // after each download

  Event<DownloadState> OnDownloadStateChanges;
  DownloadState currentDownloadState = DownloadState::loading;

  void Download() { DownloadAndShow().Forget(); }
  void Cancel() { source_.Cancel(); }
  void SetLoadingUI() { ChangeState(DownloadState::loading); }
  // Tells nobody. What is still on its way would be for something else, and is cancelled.
  void SetNotFoundEmptyUI() {
    Cancel();
    ShowOnly(showOnFileNotFoundOrEmpty);
  }
  void TurnOffAllUIStates() { ShowOnly({}); }
  void ShowState(DownloadState state);

  void OnEnable() override;
  void OnDestroy() override { Cancel(); }

 protected:
  // How it stands in the log.
  struct Words {
    const char *start, *cancelled, *notFound, *failed;
  };
  explicit DownloadSetup(Words words) : words_(words) {}
  // Gives what displays the thing that it got, or nothing if there is none.
  virtual Task<std::function<void()>> Get(CancellationToken token) = 0;

 private:
  Task<> DownloadAndShow();
  DownloadState StateAfter(const std::exception_ptr& failure, const CancellationToken& token) const;
  void ChangeState(DownloadState state);
  void ShowOnly(const Ref<SceneObject>& shown) const;

  Words words_;
  CancellationSource source_;
};

// One file, by the three places where it may be.
class FileDownloadSetup : public DownloadSetup {
 public:
  FIELDS(DownloadSetup, url, localPath, streamingAssetsPath)
  std::string url, localPath, streamingAssetsPath;

  void Setup(const std::string& serverUrl, const std::string& cachePath,
             const std::string& shippedPath);
  void Setup(const UniversalPath& path) {
    Setup(path.serverPath, path.localPath, path.streamingPath);
  }

 protected:
  using DownloadSetup::DownloadSetup;
  UniversalPath Path() const { return {url, localPath, streamingAssetsPath}; }
};

class ImageDownloadSetup : public FileDownloadSetup {
 public:
  FIELDS(FileDownloadSetup, setLoadingUIEvent, clickImageEvent, displayResultOnRawImage)
  OPERATIONS(FileDownloadSetup, DownloadImage, OnClickedImage)
  Ref<MonoEvent> setLoadingUIEvent, clickImageEvent;
  Ref<RawImage> displayResultOnRawImage;
  Event<ImageDownloadSetup*> OnClicked;

  ImageDownloadSetup();
  void SetupImage(const std::string& serverUrl, const std::string& cachePath,
                  const std::string& shippedPath) {
    Setup(serverUrl, cachePath, shippedPath);
  }
  void SetupImage(const UniversalPath& path) { Setup(path); }
  void DownloadImage() { Download(); }
  void OnClickedImage() { OnClicked(this); }
  void Display(Texture* texture) const;

  void OnEnable() override;

 protected:
  Task<std::function<void()>> Get(CancellationToken token) override;
};

class TextDownloadSetup : public FileDownloadSetup {
 public:
  FIELDS(FileDownloadSetup, textField)
  OPERATIONS(FileDownloadSetup, DownloadText)
  Ref<SceneObject> textField;  // a label or an input field

  TextDownloadSetup();
  void DownloadText() { Download(); }

 protected:
  Task<std::function<void()>> Get(CancellationToken token) override;
};

class AudioDownloadSetup : public FileDownloadSetup {
 public:
  FIELDS(FileDownloadSetup, playAfterDownload, playEvent, audioSourcePlayer)
  OPERATIONS(FileDownloadSetup, DownloadAudio, PlayAudio)
  bool playAfterDownload = false;
  Ref<MonoEvent> playEvent;
  Ref<SoundPlayer> audioSourcePlayer;

  AudioDownloadSetup();
  void DownloadAudio() { Download(); }
  void PlayAudio();  // from the beginning; one that couldn't be had is tried again

  void OnEnable() override;

 protected:
  Task<std::function<void()>> Get(CancellationToken token) override;

 private:
  std::shared_ptr<SoundClip> clip_;
  bool isWanted_ = false;  // as soon as it is there
};

// Shows what is written about the file of one pointer.
class MetadataDownloadSetup : public DownloadSetup {
 public:
  FIELDS(DownloadSetup, setLoadingUIEvent, captionLabel, shortDescriptionLabel,
         longDescriptionLabel)
  OPERATIONS(DownloadSetup, DownloadMetadata)
  Ref<MonoEvent> setLoadingUIEvent;
  Ref<Label> captionLabel, shortDescriptionLabel, longDescriptionLabel;

  // At most one of them is set.
  std::shared_ptr<GlobalImageFilePointer> imgFilePointer;
  std::shared_ptr<GlobalVideoFilePointer> videoFilePointer;
  std::shared_ptr<GlobalTextFilePointer> textFilePointer;
  std::shared_ptr<GlobalAudioFilePointer> audioFilePointer;
  std::shared_ptr<GlobalAssetBundleFilePointer> assetBundleFilePointer;

  MetadataDownloadSetup();
  void Setup(std::shared_ptr<GlobalVideoFilePointer> pointer) {
    ForgetPointers();
    videoFilePointer = std::move(pointer);
  }
  void Setup(std::shared_ptr<GlobalImageFilePointer> pointer) {
    ForgetPointers();
    imgFilePointer = std::move(pointer);
  }
  void Setup(std::shared_ptr<GlobalTextFilePointer> pointer) {
    ForgetPointers();
    textFilePointer = std::move(pointer);
  }
  void Setup(std::shared_ptr<GlobalAudioFilePointer> pointer) {
    ForgetPointers();
    audioFilePointer = std::move(pointer);
  }
  void Setup(std::shared_ptr<GlobalAssetBundleFilePointer> pointer) {
    ForgetPointers();
    assetBundleFilePointer = std::move(pointer);
  }
  void DownloadMetadata() { Download(); }

  void OnEnable() override;

 protected:
  Task<std::function<void()>> Get(CancellationToken token) override;

 private:
  void ForgetPointers();
  template <class Pointer>
  Task<std::function<void()>> GetOf(std::shared_ptr<Pointer> pointer, CancellationToken token);
};

// Shows on one picture what another one shows.
class ImageDownloadSetupSyncer : public Component {
 public:
  FIELDS(Component, SyncEvent, UnsyncEvent, imageDownloadSetupToSyncFrom,
         imageDownloadSetupToSyncTo)
  OPERATIONS(Component, Sync, Unsync)
  Ref<MonoEvent> SyncEvent, UnsyncEvent;  // nobody else hears them
  Ref<ImageDownloadSetup> imageDownloadSetupToSyncFrom, imageDownloadSetupToSyncTo;

  void Sync();
  void Unsync();
  void OnDownloadStateChanges(DownloadState state);
  void OnCreate() override;
};
