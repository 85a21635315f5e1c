#include "interface/media/download_galleries.h"

#include <algorithm>

#include "utilities/scene/interface_elements.h"
#include "utilities/system/threading.h"

namespace {

using Pointer = std::shared_ptr<GlobalImageFilePointer>;

// What a viewer shows of an item.
Task<StepableImageGalleryItem> PictureOf(StepableImageGalleryItem item) { co_return item; }
Task<StepableImageGalleryItem> PictureOf(Pointer pointer) {
  try {
    co_await pointer->LoadMetadata({});
  } catch (const std::exception& error) {
    Log::Warning(std::string("could not get img metadata: ") + error.what());
  }
  const auto& metadata = pointer->metadata;
  co_return StepableImageGalleryItem(pointer->GetAbsoluteUniversalFilePath(),
                                     metadata ? metadata->dataDescription.description_long : "");
}

ImageFileMetadata MetadataOf(const StepableImageGalleryItem& item) {
  return ImageFileMetadata({.description_long = item.description});
}
ImageFileMetadata MetadataOf(const Pointer& pointer) {
  return pointer->metadata.value_or(ImageFileMetadata());
}

template <class T>
int IndexOf(const std::vector<T>& list, const T& item) {
  const auto found = std::ranges::find(list, item);
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

// One component for each picture, as far as there are any.
using Displayers = std::vector<Ref<ImageDownloadSetup>>;
ImageDownloadSetup* DisplayerAt(const Displayers& displayers, size_t index) {
  if (index < displayers.size() && displayers[index]) return displayers[index].Get();
  Log::Error("need more image displayers to display all data");
  return nullptr;
}

void HideAll(const Displayers& displayers) {
  for (const auto& displayer : displayers) {
    if (displayer) displayer->object->SetActive(false);
  }
}

void DownloadAll(const Displayers& displayers, size_t count) {
  HideAll(displayers);
  for (size_t i = 0; i < count; ++i) {
    auto* displayer = DisplayerAt(displayers, i);
    if (!displayer) return;
    displayer->object->SetActive(true);
    displayer->DownloadImage();
  }
}

}  // namespace

template <class Item>
void StepablePictures<Item>::SetLoadingState() {
  imageDownloadSetup->SetLoadingUI();
  UILabelUtilities::SetLabelText(imageLongDescriptionLabel.Get(), "...");
}

template <class Item>
Task<> StepablePictures<Item>::SetStepItem(Item item, bool run) {
  source_ = ThreadingUtilities::CancelDisposeAndReturnNewTKS(source_);
  const auto token = source_.GetToken();
  UILabelUtilities::SetLabelText(countLabel.Get(), this->CountText());
  if (countLabel) countLabel->SetActive(this->GetTotalNrOfSteps() > 1);
  const auto picture = co_await PictureOf(item);
  if (token.IsCancelled() || !this->object) co_return;  // another one is to be seen by now
  if (descriptionParent) descriptionParent->SetActive(!picture.description.empty());
  UILabelUtilities::SetLabelText(imageLongDescriptionLabel.Get(), picture.description);
  if (metadataDisplayer) metadataDisplayer->Display(MetadataOf(item));
  if (run) {
    imageDownloadSetup->SetupImage(picture.url, picture.localpath, picture.streamingAssetsPath);
    imageDownloadSetup->DownloadImage();
  }
  if (descriptionScroller) descriptionScroller->SetNormalizedPosition({1, 1});
  if (layoutSetter) layoutSetter->Set();
}
template class StepablePictures<StepableImageGalleryItem>;
template class StepablePictures<Pointer>;

void ImageDownloadGallery::OnCreate() {
  for (const auto& thumbnail : thumbnailDisplayers) {
    if (thumbnail) ListenForLife<&ImageDownloadGallery::OnClickedThumbnail>(thumbnail->OnClicked);
  }
}

void ImageDownloadGallery::Setup(FilePointers<GlobalImageFilePointer> pointers) {
  globalImageFilePointers = std::move(pointers);
  for (size_t i = 0; i < globalImageFilePointers.size(); ++i) {
    auto* displayer = DisplayerAt(thumbnailDisplayers, i);
    if (!displayer) return;
    displayer->SetupImage(globalImageFilePointers[i]->GetAbsoluteUniversalThumbnailFilePath());
    if (auto* caption = displayer->object->Get<MetadataDownloadSetup>()) {
      caption->Setup(globalImageFilePointers[i]);
      caption->DownloadMetadata();
    }
  }
}

void ImageDownloadGallery::Download() {
  if (noImagesFound) noImagesFound->SetActive(globalImageFilePointers.empty());
  DownloadAll(thumbnailDisplayers, globalImageFilePointers.size());
}

void ImageDownloadGallery::Reset() {
  globalImageFilePointers.clear();
  HideAll(thumbnailDisplayers);
}

void ImageDownloadGallery::OnClickedThumbnail(ImageDownloadSetup* thumbnail) {
  const int index = IndexOf(thumbnailDisplayers, Ref(thumbnail));
  if (stepableGallery) {
    stepableGallery->Setup(globalImageFilePointers);
    stepableGallery->SetToStep(index, false).Forget();
    stepableGallery->Display();
  }
  OnClicked(index);
}

void ImageDownloadSetupList::OnEnable() {
  for (const auto& image : imageDownloadSetups) {
    if (image) ListenWhileEnabled<&ImageDownloadSetupList::OnClickedImage>(image->OnClicked);
  }
}

void ImageDownloadSetupList::AddItem(const std::string& serverpath, const std::string& localPath,
                                     const std::string& streamingPath) {
  serverpaths.push_back(serverpath);
  localPaths.push_back(localPath);
  streamingPaths.push_back(streamingPath);
}

void ImageDownloadSetupList::Setup() {
  if (noImagesFound) noImagesFound->SetActive(serverpaths.empty());
  for (size_t i = 0; i < serverpaths.size(); ++i) {
    auto* displayer = DisplayerAt(imageDownloadSetups, i);
    if (!displayer) return;
    if (i >= localPaths.size()) return Log::Error("need more local paths to display all data");
    if (i >= streamingPaths.size()) {
      return Log::Error("need more streamings patsh to display all data");
    }
    displayer->SetupImage(serverpaths[i], localPaths[i], streamingPaths[i]);
  }
}

void ImageDownloadSetupList::Setup(std::vector<std::string> servers,
                                   std::vector<std::string> locals,
                                   std::vector<std::string> shipped) {
  serverpaths = std::move(servers);
  localPaths = std::move(locals);
  streamingPaths = std::move(shipped);
  Setup();
}

void ImageDownloadSetupList::Download() { DownloadAll(imageDownloadSetups, serverpaths.size()); }

void ImageDownloadSetupList::Reset() {
  serverpaths.clear();
  localPaths.clear();
  streamingPaths.clear();
  HideAll(imageDownloadSetups);
}

void ImageDownloadSetupList::OnClickedImage(ImageDownloadSetup* image) {
  OnClicked(IndexOf(imageDownloadSetups, Ref(image)));
}

void ImageDownloadButtonSetup::OnEnable() {
  using This = ImageDownloadButtonSetup;
  if (downloadThumbnailEvent) {
    ListenWhileEnabled<&This::DownloadThumbnail>(downloadThumbnailEvent->Notify());
  }
  if (openImageGalleryEvent) {
    ListenWhileEnabled<&This::OpenImageGallery>(openImageGalleryEvent->Notify());
  }
}

void ImageDownloadButtonSetup::Setup(Pointer pointer,
                                     FilePointers<GlobalImageFilePointer> allPointers,
                                     const std::string& thumbnailUrl,
                                     const std::string& thumbnailPath,
                                     const std::string& shippedThumbnailPath) {
  imgFilePointer = std::move(pointer);
  allImgFilePointers = std::move(allPointers);
  serverPath = thumbnailUrl;
  localPath = thumbnailPath;
  streamingAssetsPath = shippedThumbnailPath;
  if (!imgFilePointer || !imgFilePointer->metadata) return;
  const auto& metadata = *imgFilePointer->metadata;
  UILabelUtilities::SetLabelText(titleLabel.Get(), metadata.title);
  UILabelUtilities::SetLabelText(shortDescriptionLabel.Get(),
                                 metadata.dataDescription.description_long);
}

void ImageDownloadButtonSetup::DownloadThumbnail() {
  if (!imgFilePointer) return thumbnailImageDownloadSetup->SetNotFoundEmptyUI();
  thumbnailImageDownloadSetup->SetupImage(serverPath, localPath, streamingAssetsPath);
  thumbnailImageDownloadSetup->DownloadImage();
}

void ImageDownloadButtonSetup::OpenImageGallery() {
  std::vector<StepableImageGalleryItem> items;
  int ownStep = 0;
  for (const auto& pointer : allImgFilePointers) {
    if (!pointer) continue;
    if (pointer == imgFilePointer) ownStep = static_cast<int>(items.size());
    const auto description =
        pointer->metadata ? pointer->metadata->dataDescription : FileDescriptionMetadata();
    const bool isShort = description.description_long.empty();
    items.emplace_back(PathsOf(pointer->filePath),
                       isShort ? description.description_short : description.description_long);
  }
  stepableImageGallery->Setup(std::move(items));
  stepableImageGallery->SetToStep(ownStep, false).Forget();
}
