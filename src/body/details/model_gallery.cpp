/*
 * Fills a page of model buttons from a list of file pointers and opens a gallery on the same list.
 * The handler takes the list, switches between the filled and the empty display and gives each
 * button its pointer together with the whole list. A button can then load its own model at once,
 * or turn the list into gallery items and open the gallery at its own. The gallery passes the
 * paths of its current item to the download setup.
 */
#include "body/details/model_gallery.h"

#include <algorithm>
#include <fmt/format.h>

#include "engine/ui/toggle.h"
#include "interface/media/handling.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/rich_text.h"

using handling::SetActive;
using UILabelUtilities::SetLabelText;

namespace {

using Pointers = FilePointers<GlobalAssetBundleFilePointer>;

std::string Readable(const std::string& written) {
  return AsTyped(Metadata::GetLocalizedText(written));
}

}  // namespace

Task<> StepableModelGallery::SetStepItem(StepableModelGalleryItem item, bool run) {
  Log::Debug("set to model file: " + item.url);
  Log::Debug("set to model file: " + item.description);
  SetLabelText(countLabel.Get(), CountText());
  SetLabelText(imageLongDescriptionLabel.Get(), item.description);
  // Without run only the texts change and the display waits at 0%; nothing is fetched.
  if (run) {
    // Has to come before DownloadAsset, which takes no arguments and uses what is stored here.
    modelDownloadSetup->Setup(item.url, item.localpath, item.streamingAssetsPath,
                              item.templateName);
    modelDownloadSetup->DownloadAsset();
  } else {
    modelDownloadSetup->SetToLoadingState();
  }
  // Last, when the labels already have their new texts.
  if (setLayout) setLayout->Set();
  co_return;
}

void AssetDownloadButtonSetup::OnEnable() {
  using This = AssetDownloadButtonSetup;
  if (openAssetBundleGalleryEvent) {
    ListenWhileEnabled<&This::OpenAssetBundleGallery>(openAssetBundleGalleryEvent->Notify());
  }
  if (downloadAssetEvent) ListenWhileEnabled<&This::DownloadAsset>(downloadAssetEvent->Notify());
}

// Null without a pointer or without metadata. The result points into the metadata, so it holds
// only as long as the button keeps that pointer.
const ModelFileMetadata* AssetDownloadButtonSetup::Record() const {
  return assetBundleFilePointer && assetBundleFilePointer->metadata
             ? &*assetBundleFilePointer->metadata
             : nullptr;
}

void AssetDownloadButtonSetup::Setup(std::shared_ptr<GlobalAssetBundleFilePointer> pointer,
                                     Pointers allPointers, UniversalPath bundle,
                                     const UniversalPath& preview) {
  assetBundleFilePointer = std::move(pointer);
  allAssetBundleFilePointers = std::move(allPointers);
  assetPath_ = std::move(bundle);
  // Read after the members are replaced, since Record looks at the new pointer.
  const ModelFileMetadata* record = Record();
  const bool hasPreview = record && !record->previewImagePath.empty();
  if (previewImageSetup) {
    previewImageSetup->object->SetActive(hasPreview);
    // Set even without a preview, so that the path of the model shown before doesn't stay behind.
    previewImageSetup->SetupImage(preview);
    if (hasPreview) previewImageSetup->DownloadImage();
  }
  SetActive(showIfNoPreviewImgElseHide, !hasPreview);
  // Without metadata the toggle and the labels stay as they were.
  if (!record) return;
  if (auto* toggle = object->Get<Toggle>()) toggle->SetOn(false);
  ShowTexts(*record);
}

void AssetDownloadButtonSetup::ShowTexts(const ModelFileMetadata& record) const {
  SetLabelText(shortDescriptionLabel.Get(), Readable(record.dataDescription.description_short));
  // Without the title its copy isn't filled either.
  if (!titleLabel) return;
  for (const auto& label : {titleLabel, titleLabelCopy}) {
    SetLabelText(label.Get(), Readable(record.title));
    // Hidden only if the flag is set and there is a preview to show instead.
    SetActive(label, !onlyShowTitleIfGotNoPreviewImage || record.previewImagePath.empty());
  }
}

void AssetDownloadButtonSetup::DownloadAsset() {
  if (!assetDownloadSetup || !Record()) return;
  assetDownloadSetup->Setup(assetPath_.serverPath, assetPath_.localPath, assetPath_.streamingPath,
                            Record()->templateModelName);
  assetDownloadSetup->DownloadAsset();
}

void AssetDownloadButtonSetup::OpenAssetBundleGallery() {
  std::vector<StepableModelGalleryItem> items;
  // Stays at the first item if the button's own model is skipped below.
  int ownStep = 0;
  for (const auto& pointer : allAssetBundleFilePointers) {
    if (!pointer) continue;
    if (!pointer->metadata || pointer->metadata->templateModelName.empty()) {
      Log::Error("did not get template name, skip since cannot load this");
      continue;
    }
    // Counts the items kept so far, not the place in the list: if the second of four models is
    // skipped, the fourth gets step 2.
    if (pointer == assetBundleFilePointer) ownStep = static_cast<int>(items.size());
    const UniversalPath path = PathsOf(pointer->GetFilePath());
    // Bound by position, so this relies on the long text being declared before the short one.
    const auto& [longText, shortText] = pointer->metadata->dataDescription;
    items.push_back({path.serverPath, path.localPath, path.streamingPath,
                     Readable(longText.empty() ? shortText : longText),
                     pointer->metadata->templateModelName});
  }
  stepableModelGallery->Setup(std::move(items));
  // The false keeps the gallery from loading the model as it opens.
  stepableModelGallery->SetToStep(ownStep, false).Forget();
}

Task<> AssetBundleFielsPointerListResultHandler::HandleResult(
    std::shared_ptr<SelectionObjectFilePointerList> result, CancellationToken token) {
  // A null result is treated like an empty list.
  const Pointers pointers = result ? result->assetBundleFilePointers : Pointers();
  Log::Info(fmt::format("pointer list gotten: {}", pointers.size()));
  if (token.IsCancelled()) co_return;
  handling::LogFailureOf([&] { Show(pointers); });
}

void AssetBundleFielsPointerListResultHandler::Show(const Pointers& pointers) const {
  // Both displays go off first, so that exactly one is on at the end.
  SetActive(pointerListNullOrEmpty, false);
  SetActive(gotPointerList, false);
  const bool hasAny =
      std::ranges::any_of(pointers, [](auto& each) { return each && each->metadata; });
  if (hasAny) {
    const size_t filled = FillButtons(pointers);
    SetLabelText(assetsCountLabel.Get(),
                 assetsCountPrefix ? fmt::format("{}: {}", assetsCountPrefix.Value(), filled)
                                   : std::to_string(pointers.size()));
  }
  SetActive(hasAny ? gotPointerList : pointerListNullOrEmpty, true);
  if (const auto& event = hasAny ? OnGotPointerList : OnPointerListEmptyOrNull) event->NotifyNow();
}

size_t AssetBundleFielsPointerListResultHandler::FillButtons(const Pointers& pointers) const {
  // Buttons left over from a longer list would otherwise keep showing its models.
  for (const auto& button : assetDownloadButtonSetups) {
    if (button) button->object->SetActive(false);
  }
  size_t filled = 0;
  // Runs from the last shared index down to 0; the test comes before the decrement, so the
  // unsigned index ends properly. With five models and three buttons it visits 2, 1 and 0, and the
  // other two models are reached through the gallery only.
  for (size_t i = std::min(pointers.size(), assetDownloadButtonSetups.size()); i-- > 0;) {
    const auto& pointer = pointers[i];
    const auto& button = assetDownloadButtonSetups[i];
    // A model without metadata leaves its button off; later models don't move up.
    if (!pointer || !pointer->metadata || !button) continue;
    ++filled;
    button->object->SetActive(true);
    button->Setup(pointer, pointers, PathsOf(pointer->GetFilePath()),
                  PathsOf(pointer->metadata->previewImagePath));
  }
  return filled;
}
