#include "interface/media/download_setups.h"

#include "content/transfer/request_processors.h"
#include "content/transfer/requests.h"
#include "interface/layout/layout_elements.h"
#include "utilities/media/audio.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/system/threading.h"

void DownloadSetup::OnEnable() {
  if (downloadEvent) ListenWhileEnabled<&DownloadSetup::Download>(downloadEvent->Notify());
}

void DownloadSetup::ShowState(DownloadState state) {
  const Ref<SceneObject>* objects[] = {&showWhileLoading, &showOnError, &showOnFileNotFoundOrEmpty,
                                       &showOnSucces};
  ShowOnly(*objects[static_cast<size_t>(state)]);
}

void DownloadSetup::ShowOnly(const Ref<SceneObject>& shown) const {
  for (const auto& object :
       {showWhileLoading, showOnError, showOnFileNotFoundOrEmpty, showOnSucces}) {
    if (object) object->SetActive(object == shown);
  }
}

void DownloadSetup::ChangeState(DownloadState state) {
  ShowState(state);
  currentDownloadState = state;
  OnDownloadStateChanges(state);
}

Task<> DownloadSetup::DownloadAndShow() {
  SetLoadingUI();
  source_ = ThreadingUtilities::CancelDisposeAndReturnNewTKS(source_);
  const auto token = source_.GetToken();
  Log::Debug(words_.start);
  auto state = DownloadState::empty;
  try {
    const auto display = co_await Get(token);
    if (display && !token.IsCancelled()) {
      state = DownloadState::succes;
      ShowState(state);  // a picture is fitted into what is shown
      display();
    }
  } catch (const std::exception&) {
    state = StateAfter(std::current_exception(), token);
  }
  if (token.IsCancelled()) co_return;
  ChangeState(state);
  if (layout) layout->Set();
}

DownloadState DownloadSetup::StateAfter(const std::exception_ptr& failure,
                                        const CancellationToken& token) const {
  const auto kind = KindOf(failure);
  if (kind == FailureKind::Cancelled) {
    Log::Info(words_.cancelled);
  } else if (!token.IsCancelled()) {
    Log::Error((kind == FailureKind::FileMissing ? words_.notFound : words_.failed) +
               MessageOf(failure));
  }
  return kind == FailureKind::FileMissing ? DownloadState::empty : DownloadState::error;
}

void FileDownloadSetup::Setup(const std::string& serverUrl, const std::string& cachePath,
                              const std::string& shippedPath) {
  Cancel();
  url = serverUrl;
  localPath = cachePath;
  streamingAssetsPath = shippedPath;
}

ImageDownloadSetup::ImageDownloadSetup()
    : FileDownloadSetup({"try to download img. ", ">>Download canceled",
                         "URL destination not found: ", "failed to download image: "}) {}

void ImageDownloadSetup::OnEnable() {
  FileDownloadSetup::OnEnable();
  if (setLoadingUIEvent) {
    ListenWhileEnabled<&DownloadSetup::SetLoadingUI>(setLoadingUIEvent->Notify());
  }
  if (clickImageEvent) {
    ListenWhileEnabled<&ImageDownloadSetup::OnClickedImage>(clickImageEvent->Notify());
  }
}

Task<std::function<void()>> ImageDownloadSetup::Get(CancellationToken token) {
  const auto texture = co_await GetImgFromUrlOrPathAndSaveProcessor(Path()).ProcessRequest(token);
  if (!texture) co_return nullptr;
  co_return [this, texture] { Display(texture.get()); };
}

void ImageDownloadSetup::Display(Texture* texture) const {
  displayResultOnRawImage->SetTexture(texture);
  const auto* image = &*displayResultOnRawImage->object;
  if (auto* fitter = image->Get<FitRawImageInParentWithAspect>()) fitter->SetSize();
}

TextDownloadSetup::TextDownloadSetup()
    : FileDownloadSetup({"try to download text", "Download canceled",
                         ">URL destination not found: ", ">failed to download: "}) {}

Task<std::function<void()>> TextDownloadSetup::Get(CancellationToken token) {
  auto text = co_await GetTextFromUrlOrPathAndSaveProcessor(Path()).ProcessRequest(token);
  if (text.empty()) co_return nullptr;
  if (text.ends_with('\n')) text.pop_back();  // a label would show it as an empty line
  co_return [this, text] { UILabelUtilities::SetLabelText(textField.Get(), text); };
}

AudioDownloadSetup::AudioDownloadSetup()
    : FileDownloadSetup({"try to download audio", "Download canceled",
                         "URL destination not found: ", "failed to download audio: "}) {}

void AudioDownloadSetup::OnEnable() {
  FileDownloadSetup::OnEnable();
  if (playEvent) ListenWhileEnabled<&AudioDownloadSetup::PlayAudio>(playEvent->Notify());
}

Task<std::function<void()>> AudioDownloadSetup::Get(CancellationToken token) {
  isWanted_ = false;
  if (audioSourcePlayer) {  // it may still hold what was shown before
    audioSourcePlayer->Stop();
    audioSourcePlayer->clip = nullptr;
  }
  GetAudioFromUrlOrPathAndSaveProcessor processor(Path(), SoundFormat::Mpeg);
  const auto clip = co_await processor.ProcessRequest(token);
  if (!clip) co_return nullptr;
  co_return [this, clip] {
    clip_ = clip;
    audioSourcePlayer->clip = clip.get();
    if (playAfterDownload || isWanted_) PlayAudio();
  };
}

void AudioDownloadSetup::PlayAudio() {
  if (!audioSourcePlayer) return;
  if (!audioSourcePlayer->clip && currentDownloadState != DownloadState::loading) Download();
  isWanted_ = !audioSourcePlayer->clip;
  if (isWanted_) return;
  audioSourcePlayer->Stop();
  AudioUtilities::SetAudioSession(AudioSessionState::Playback);
  audioSourcePlayer->Play();
}

MetadataDownloadSetup::MetadataDownloadSetup()
    : DownloadSetup({"try to download metadata", ">>Download canceled",
                     "URL destination not found: ", "failed to download metadata: "}) {}

void MetadataDownloadSetup::OnEnable() {
  DownloadSetup::OnEnable();
  if (setLoadingUIEvent) {
    ListenWhileEnabled<&DownloadSetup::SetLoadingUI>(setLoadingUIEvent->Notify());
  }
}

void MetadataDownloadSetup::ForgetPointers() {
  Cancel();
  videoFilePointer.reset();
  imgFilePointer.reset();
  textFilePointer.reset();
  audioFilePointer.reset();
  assetBundleFilePointer.reset();
}

Task<std::function<void()>> MetadataDownloadSetup::Get(CancellationToken token) {
  if (videoFilePointer) return GetOf(videoFilePointer, std::move(token));
  if (imgFilePointer) return GetOf(imgFilePointer, std::move(token));
  if (textFilePointer) return GetOf(textFilePointer, std::move(token));
  if (audioFilePointer) return GetOf(audioFilePointer, std::move(token));
  return GetOf(assetBundleFilePointer, std::move(token));
}

template <class Pointer>
Task<std::function<void()>> MetadataDownloadSetup::GetOf(std::shared_ptr<Pointer> pointer,
                                                         CancellationToken token) {
  if (pointer) co_await pointer->LoadMetadata(token);
  token.ThrowIfCancelled();
  if (!pointer || !pointer->metadata) {
    for (const auto& label : {captionLabel, shortDescriptionLabel, longDescriptionLabel}) {
      if (label) label->SetText("");
    }
    co_return nullptr;
  }
  co_return [this, metadata = *pointer->metadata] {
    if constexpr (requires { metadata.caption; }) {
      if (captionLabel) captionLabel->SetText(metadata.caption);
    }
    const auto& description = metadata.dataDescription;
    if (shortDescriptionLabel) shortDescriptionLabel->SetText(description.description_short);
    if (longDescriptionLabel) longDescriptionLabel->SetText(description.description_long);
  };
}

void ImageDownloadSetupSyncer::OnCreate() {
  if (SyncEvent) {
    SyncEvent->Notify().Clear();
    ListenForLife<&ImageDownloadSetupSyncer::Sync>(SyncEvent->Notify());
  }
  if (UnsyncEvent) {
    UnsyncEvent->Notify().Clear();
    ListenForLife<&ImageDownloadSetupSyncer::Unsync>(UnsyncEvent->Notify());
  }
}

void ImageDownloadSetupSyncer::Sync() {
  OnDownloadStateChanges(imageDownloadSetupToSyncFrom->currentDownloadState);
  imageDownloadSetupToSyncFrom->OnDownloadStateChanges
      .Add<&ImageDownloadSetupSyncer::OnDownloadStateChanges>(this);
}

void ImageDownloadSetupSyncer::Unsync() {
  imageDownloadSetupToSyncFrom->OnDownloadStateChanges
      .Remove<&ImageDownloadSetupSyncer::OnDownloadStateChanges>(this);
}

void ImageDownloadSetupSyncer::OnDownloadStateChanges(DownloadState state) {
  imageDownloadSetupToSyncTo->ShowState(state);
  if (state != DownloadState::succes) return;
  const auto& image = imageDownloadSetupToSyncFrom->displayResultOnRawImage;
  imageDownloadSetupToSyncTo->Display(image->GetTexture());
}
