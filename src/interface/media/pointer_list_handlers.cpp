/*
 * Takes the file pointers that a request has brought and spreads them over elements of the
 * interface. Some handlers drop pointers without metadata, make or fill an element for each of the
 * rest, and report an empty or a gotten result; one goes by ID instead. The others derive from
 * PointerListPageHandler, whose HandleResult calls their Show and lets its answer choose which of
 * two objects appears.
 */
#include "interface/media/pointer_list_handlers.h"

#include <algorithm>
#include <fmt/format.h>

#include "engine/ui/toggle.h"
#include "interface/media/handling.h"
#include "utilities/text/rich_text.h"

using namespace handling;
using UILabelUtilities::SetLabelText;
using List = SelectionObjectFilePointerList;

namespace {

constexpr auto hasMetadata = [](const auto& pointer) { return pointer && pointer->metadata; };

// Erases from the list that result shares, not from a copy, so whoever else holds it loses the
// entries without metadata too. Returned is a copy of what is left, or an empty collection if
// there is no list.
template <class Pointers>
Pointers KeepShowable(const PointerListResult& list, Pointers List::* kind) {
  if (!list) return {};
  std::erase_if((*list).*kind, std::not_fn(hasMetadata));
  return (*list).*kind;
}

// Null entries are passed over, the first of equal IDs wins, and the result is null if none has
// it.
template <class Pointer>
std::shared_ptr<Pointer> WithID(const FilePointers<Pointer>& pointers, const std::string& id) {
  const auto found =
      std::ranges::find_if(pointers, [&](const auto& each) { return each && each->ID == id; });
  return found == pointers.end() ? nullptr : *found;
}

void HideAll(const auto& elements) {
  for (const auto& element : elements) {
    if (element) element->object->SetActive(false);
  }
}

// Shows and fills the element of each pointer's number, from the last to the first, and counts
// them.
size_t Fill(const auto& elements, const auto& pointers, const auto& fill) {
  size_t filled = 0;
  // The index is unsigned, so it is tested before it is lowered: 3 elements and 5 pointers give 2,
  // 1, 0. A pointer without metadata leaves its element untouched, hence hidden if HideAll ran
  // before, and later pointers don't move up.
  for (size_t i = std::min(elements.size(), pointers.size()); i-- > 0;) {
    if (!elements[i] || !hasMetadata(pointers[i])) continue;
    elements[i]->object->SetActive(true);
    fill(*elements[i], pointers[i]);
    ++filled;
  }
  return filled;
}
constexpr auto setUp = [](auto& element, const auto& pointer) { element.Setup(pointer); };

}  // namespace

Task<> FilePointerListsResultHandler_InstantiateTextButtons::HandleResult(PointerListResult result,
                                                                          CancellationToken token) {
  const auto pointers = KeepShowable(result, &List::textFilePointers);
  if (token.IsCancelled()) co_return;
  if (pointers.empty()) co_return Invoke(invokeOnEmptyResult);
  LogFailureOf([&] {
    instantiatedElements =
        instantiator->CreateInstances(pointers, &*instantiableElement, buttonParent.Get());
  });
  // What is invoked next finds elements that have been there for a frame.
  co_await NextFrame{};
  Invoke(invokeOnGottenResult);
}

Task<> FilePointerListsResultHandler_InstantiateThumbnailGallery::HandleResult(
    PointerListResult result, CancellationToken token) {
  const auto pointers = KeepShowable(result, &List::imageFilePointers);
  if (token.IsCancelled()) co_return;
  // Reached only if the request wasn't cancelled, so a cancelled one leaves the gallery as it was.
  // An empty list takes the old elements away, unlike with the text buttons above.
  instantiatedElements.clear();
  if (pointers.empty()) {
    if (instantiator) instantiator->DestroyCurrentInstances();
    co_return Invoke(invokeOnEmptyResult);
  }
  LogFailureOf([&] {
    if (!instantiator) return;
    instantiatedElements =
        instantiator->CreateInstances(pointers, instantiableElement.Get(), buttonParent.Get());
  });
  co_await NextFrame{};
  if (setupableImageFilePointerList) setupableImageFilePointerList->Setup(pointers);
  Invoke(invokeOnGottenResult);
}

Task<> FilePointerListsResultHandler_SetTextButtons::HandleResult(PointerListResult result,
                                                                  CancellationToken token) {
  const auto pointers = KeepShowable(result, &List::textFilePointers);
  // Hiding all of them first clears the elements beyond the new list: with 4 elements and 2
  // pointers, the last two stay hidden.
  HideAll(textElements);
  if (token.IsCancelled()) co_return;
  LogFailureOf([&] {
    Fill(textElements, pointers, setUp);
    Notify(pointers.empty() ? OnEmptyResult : OnResult);
  });
}

Task<> FilePointerListsResultHandler_SetThumbnailGallery::HandleResult(PointerListResult result,
                                                                       CancellationToken token) {
  const auto pointers = KeepShowable(result, &List::imageFilePointers);
  // With 12 pointers and 8 elements to fill, GetNumberOfThumbnails says 12, while imgCount and
  // setImageCount get 8.
  pointerCount_ = pointers.size();
  HideAll(gallery);
  imgCount = 0;
  if (token.IsCancelled()) co_return;
  LogFailureOf([&] {
    if (pointers.empty()) return Notify(OnEmptyResult);
    imgCount = Fill(gallery, pointers, setUp);
    if (setupableImageFilePointerList) setupableImageFilePointerList->Setup(pointers);
    if (setImageCount) setImageCount->SetValue(std::to_string(imgCount));
    Notify(OnGottenResult);
  });
}

Task<> FilePointerListsResultHandler_SetupByPointerID::HandleResult(PointerListResult result,
                                                                    CancellationToken token) {
  if (token.IsCancelled()) co_return;
  LogFailureOf([&] {
    // Without texts the items get no events of their own. Otherwise each item does, and
    // OnGotResult follows even if no ID was found. Pointers without metadata count here too.
    if (!result || result->textFilePointers.empty()) return Notify(OnNoResultGotten);
    Log::Info(fmt::format("result: {} texts", result->textFilePointers.size()));
    for (const auto& item : textFilePointerSetupItems) {
      const auto pointer = WithID(result->textFilePointers, item.id);
      if (!pointer) Log::Warning("Could not find pointer with ID: " + item.id);
      if (pointer && item.setupable) item.setupable->Setup(pointer);
      Notify(pointer ? item.OnFoundID : item.OnNotFoundID);
    }
    Notify(OnGotResult);
  });
}

Task<> PointerListPageHandler::HandleResult(PointerListResult result, CancellationToken token) {
  if (token.IsCancelled()) co_return;
  LogFailureOf([&] {
    // Both objects are hidden while Show works, so that just one of them is switched on
    // afterwards. Without a list, Show isn't called.
    SetActive({pointerListNullOrEmpty, gotPointerList}, false);
    SetActive(result && Show(*result) ? gotPointerList : pointerListNullOrEmpty, true);
  });
}

bool imageGalleryFilesPointerListResultHandler::Show(const List& list) {
  const auto& pointers = list.imageFilePointers;
  Log::Info(fmt::format("pointer list gotten: {}", pointers.size()));
  if (std::ranges::none_of(pointers, hasMetadata)) return false;
  HideAll(imageDownloadButtonSetups);
  const size_t filled =
      Fill(imageDownloadButtonSetups, pointers, [&](auto& button, const auto& pointer) {
        Log::Info("--full image pointer: " + pointer->filePath);
        Log::Info("--thumbnail image path: " + pointer->metadata->thumbnailPath);
        const UniversalPath path = PathsOf(pointer->metadata->thumbnailPath);
        button.Setup(pointer, pointers, path.serverPath, path.localPath, path.streamingPath);
        button.DownloadThumbnail();
      });
  // With a prefix the label counts the filled buttons, without one all pointers: for 5 pointers,
  // one of them lacking metadata, and enough buttons, that is 4 or 5.
  SetLabelText(imageCountLabel.Get(), imageCountPrefix
                                          ? fmt::format("{}: {}", imageCountPrefix.Value(), filled)
                                          : std::to_string(pointers.size()));
  return true;
}

bool mainFilePointerListResultHandler::Show(const List& list) {
  Log::Info(fmt::format("result: {} texts", list.textFilePointers.size()));
  if (list.textFilePointers.empty()) return false;
  // A list that has texts but none with this ID still counts as found; Fetch then has the setup
  // show its own empty state.
  Fetch(*mainTextDownloadSetup, WithID(list.textFilePointers, "main").get());
  const auto sound = WithID(list.audioFilePointers, "pronunciation");
  SetLabelText(audioCaptionLabel.Get(),
               hasMetadata(sound) ? AsTyped(sound->metadata->caption) : "");
  Fetch(*namingAudioDownloadSetup, sound.get());
  return true;
}

void mainFilePointerListResultHandler::Fetch(FileDownloadSetup& setup,
                                             const AnyFilePointer* pointer) const {
  if (!pointer) return setup.SetNotFoundEmptyUI();
  setup.Setup(PathsOf(pointer->filePath));
  setup.Download();
}

void TextDownloadButtonSetup::OnEnable() {
  if (!setupAndDownloadEvent) return;
  ListenWhileEnabled<&TextDownloadButtonSetup::DownloadAssociatedTextFile>(
      setupAndDownloadEvent->Notify());
}

// The pointer must not be null, as its members are read for each label. A text without metadata
// leaves the labels with what they showed before.
void TextDownloadButtonSetup::Setup(TextFilePointer pointer, UniversalPath path) {
  textFilePointer = std::move(pointer);
  path_ = std::move(path);
  for (const auto& label : titleLabels) {
    if (label && textFilePointer->metadata) {
      SetLabelText(label.Get(), AsTyped(textFilePointer->metadata->title));
      Log::Info("textfilePointer.metadata.title: " + textFilePointer->metadata->title);
    } else {
      Log::Info("metadata null: " + textFilePointer->filePath);
    }
  }
  if (layout) layout->Set();
}

void TextDownloadButtonSetup::DownloadAssociatedTextFile() {
  // The path is handed over right before loading rather than in Setup, because another button may
  // have used the shared place since.
  textDownloadSetup->Setup(path_);
  textDownloadSetup->DownloadText();
}

bool wikiTextFilesPointerListResultHandler::Show(const List& list) {
  if (std::ranges::none_of(list.textFilePointers, hasMetadata)) return false;
  if (!textDownloadButtons.empty() && textDownloadButtons.front()) {
    // The first button's toggle, if it has one, is put on for each list that has something to
    // show.
    if (auto* toggle = textDownloadButtons.front()->object->Get<Toggle>())
      toggle->SetOnSilently(true);
  }
  HideAll(textDownloadButtons);
  Fill(textDownloadButtons, list.textFilePointers, [&](auto& button, const auto& pointer) {
    Log::Info("setup pointer: " + pointer->filePath);
    button.Setup(pointer, PathsOf(pointer->filePath));
  });
  return true;
}
