#include "interface/media/metadata_displayers.h"

#include "engine/system/http.h"
#include "interface/media/handling.h"
#include "utilities/text/text.h"

using handling::Notify;

namespace {

void Show(const TextDisplayable& place, const std::string& text,
          const LocalizeableStringValue& fallback = {}) {
  if (place) place->Display(text.empty() && fallback ? fallback.Value() : text);
}

void SetPath(const ISetPathContainer& setter, const std::string& path) {
  if (setter) setter->SetPath(path);
}

}  // namespace

void DataDescriptionMetadataDisplayer::Display(FileDescriptionMetadata data) {
  Show(longDescription, data.description_long, fallbackOnEmptyLongDescription);
  Show(shortDescription, data.description_short, fallbackOnEmptyShortDescription);
}

void DataSourceMetadataDisplayer::Display(FileSourceMetadata data) {
  Show(authorDisplayer, data.author, unknowAuthor);
  Show(sourceUrlDisplayer,
       data.copyrighted || !onlyShowSourceUrlIfCopyrighted ? data.sourceUrl : "");
  SetPath(setSourceUrlOnPath, IsWebAddress(data.sourceUrl) ? data.sourceUrl : "");
}

void ImageMetadataDisplayer::Display(ImageFileMetadata data) {
  FileMetadataDisplayer::Display(std::move(data));
  Notify(OnSetupFinished);
}

void TextMetadataDisplayer::Display(TextFileMetadata data) {
  Show(summaryDisplayer, data.summary);
  FileMetadataDisplayer::Display(std::move(data));
}

void SetupImageFilePointerDataOnUI::Setup(ImageFilePointer pointer) {
  pointer_ = pointer;
  pointer ? Show(*pointer) : Log::Warning("no data gotten to setup..");
  Notify(onSetupFinished);
  if (!invokeAfterSetup) return;
  Log::Info("sutup done!, invoke, active: ");
  invokeAfterSetup->InvokeNow();
}

void SetupImageFilePointerDataOnUI::Show(const GlobalImageFilePointer& pointer) const {
  const auto metadata = pointer.metadata.value_or(ImageFileMetadata());
  if (imageFileMetaDataDisplayable) imageFileMetaDataDisplayable->Display(metadata);
  if (metadata.thumbnailFile && ThumbnailDisplayable) {
    ThumbnailDisplayable->Display(metadata.thumbnailFile);
  }
  if (pointer.metadata) SetPath(setRelativeThumbnailFilePath, metadata.thumbnailPath);
  const auto picture = pointer.file.value_or(nullptr);
  if (picture && fullImageDisplayable) fullImageDisplayable->Display(picture);
  SetPath(setRelativeMainFilePath, pointer.filePath);
  SetPath(setRelativeMetadataFilePath, pointer.metadataFilePath);
}

void SetupTextFilePointerDataOnUI::Setup(std::shared_ptr<GlobalTextFilePointer> pointer) {
  if (!pointer) return Log::Warning("no data gotten to setup..");
  if (textFileMetaDataDisplayable) {
    textFileMetaDataDisplayable->Display(pointer->metadata.value_or(TextFileMetadata()));
  }
  SetPath(setRelativeMainFilePath, pointer->filePath);
  const std::string text = pointer->file.value_or("");
  const bool isEmpty = Trim(text).empty();
  Notify(isEmpty ? OnEmptyResult : OnGottenResult);
  Show(textFileDisplayable, isEmpty ? "" : text);
}

Task<> StepableImageFilePointers::SetStepItem(ImageFilePointer item, bool run) {
  if (run && imageFilePointerSetupable) imageFilePointerSetupable->Setup(std::move(item));
  co_return;
}

void SetStepableImageFilePointersToImageFilePointer::Set() {
  const auto& offerer = getImageFilePointerValueFromContainer;
  auto* sequence = imageFilePointerStepableContainer.Get().Get();
  if (!sequence) return;
  if (const auto pointer = offerer ? offerer->GetValue() : nullptr) {
    sequence->SetToStep(pointer, Run).Forget();
  } else if (auto* steps = dynamic_cast<ISteppable*>(sequence)) {
    steps->SetToStep(0, Run).Forget();
  }
}
