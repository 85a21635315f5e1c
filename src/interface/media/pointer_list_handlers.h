#pragma once
#include <memory>
#include <string>
#include <vector>

#include "content/transfer/requests.h"
#include "interface/media/download_galleries.h"
#include "interface/media/metadata_displayers.h"

// Result handlers that show what a part's list points to. No list counts as an empty one, and none
// does its work for a request that was cancelled.

using TextFilePointer = std::shared_ptr<GlobalTextFilePointer>;
using PointerListResult = std::shared_ptr<SelectionObjectFilePointerList>;
using IPointerListHandler = IRequestResultHandler<PointerListResult>;

// These two make an element for each pointer that has metadata, and take the others out of the
// list.
template <class Pointer>
class InstantiatingHandler : public Component, public virtual IPointerListHandler {
 public:
  FIELDS(Component, buttonParent, instantiator, instantiableElement, invokeOnEmptyResult,
         invokeOnGottenResult)
  Ref<SceneObject> buttonParent;
  IInstantiatorContainer<Pointer> instantiator;
  IInstantiableElementContainer<Pointer> instantiableElement;
  IInvokeableContainer invokeOnEmptyResult, invokeOnGottenResult;
  InstantiatedElements<Pointer> instantiatedElements;
};
// Its former buttons stay when the list is empty.
class FilePointerListsResultHandler_InstantiateTextButtons
    : public InstantiatingHandler<TextFilePointer> {
 public:
  Task<> HandleResult(PointerListResult result, CancellationToken token) override;
};
class FilePointerListsResultHandler_InstantiateThumbnailGallery
    : public InstantiatingHandler<ImageFilePointer> {
 public:
  FIELDS(InstantiatingHandler, setupableImageFilePointerList)
  ISetupableContainer<std::vector<ImageFilePointer>> setupableImageFilePointerList;
  Task<> HandleResult(PointerListResult result, CancellationToken token) override;
  std::string GetNumberOfThumbnails() const { return std::to_string(instantiatedElements.size()); }
};

// These two do the same with elements that stand in the scene; pointers beyond them aren't shown.
class FilePointerListsResultHandler_SetTextButtons : public Component,
                                                     public virtual IPointerListHandler {
 public:
  FIELDS(Component, textElements, OnEmptyResult, OnResult)
  std::vector<Ref<SetupTextFilePointerDataOnUI>> textElements;
  Ref<MonoEvent> OnEmptyResult, OnResult;
  Task<> HandleResult(PointerListResult result, CancellationToken token) override;
};
class FilePointerListsResultHandler_SetThumbnailGallery : public Component,
                                                          public virtual IPointerListHandler {
 public:
  FIELDS(Component, gallery, setupableImageFilePointerList, setImageCount, OnEmptyResult,
         OnGottenResult)
  std::vector<Ref<SetupImageFilePointerDataOnUI>> gallery;
  ISetupableContainer<std::vector<ImageFilePointer>> setupableImageFilePointerList;
  ISetableValueContainer<std::string> setImageCount;
  Ref<MonoEvent> OnEmptyResult, OnGottenResult;
  size_t imgCount = 0;  // of the elements that were filled

  Task<> HandleResult(PointerListResult result, CancellationToken token) override;
  std::string GetNumberOfThumbnails() const { return std::to_string(pointerCount_); }

 private:
  size_t pointerCount_ = 0;
};

// Hands each text pointer to whoever asks for its ID.
class FilePointerListsResultHandler_SetupByPointerID : public Component,
                                                       public virtual IPointerListHandler {
 public:
  struct textFilePointerSetupItem {
    std::string id;
    ISetupableContainer<TextFilePointer> setupable;
    Ref<MonoEvent> OnNotFoundID, OnFoundID;
    RECORD_FIELDS(id, setupable, OnNotFoundID, OnFoundID)
  };
  FIELDS(Component, textFilePointerSetupItems, OnGotResult, OnNoResultGotten)
  std::vector<textFilePointerSetupItem> textFilePointerSetupItems;
  Ref<MonoEvent> OnGotResult, OnNoResultGotten;
  Task<> HandleResult(PointerListResult result, CancellationToken token) override;
};

// Base of those that start the downloads of a page, and show one of two objects.
class PointerListPageHandler : public ContentPlaces, public virtual IPointerListHandler {
 public:
  FIELDS(ContentPlaces, pointerListNullOrEmpty, gotPointerList)
  Ref<SceneObject> pointerListNullOrEmpty, gotPointerList;
  Task<> HandleResult(PointerListResult result, CancellationToken token) final;

 private:
  virtual bool Show(const SelectionObjectFilePointerList& list) = 0;  // false if there is nothing
};

class imageGalleryFilesPointerListResultHandler : public PointerListPageHandler {
 public:
  FIELDS(PointerListPageHandler, imageCountLabel, imageCountPrefix, imageDownloadButtonSetups)
  Ref<SceneObject> imageCountLabel;
  LocalizeableStringValue imageCountPrefix;
  std::vector<Ref<ImageDownloadButtonSetup>> imageDownloadButtonSetups;

 private:
  bool Show(const SelectionObjectFilePointerList& list) override;
};

// The text "main" and the sound "pronunciation".
class mainFilePointerListResultHandler : public PointerListPageHandler {
 public:
  FIELDS(PointerListPageHandler, mainTextDownloadSetup, namingAudioDownloadSetup, audioCaptionLabel)
  Ref<TextDownloadSetup> mainTextDownloadSetup;
  Ref<AudioDownloadSetup> namingAudioDownloadSetup;
  Ref<SceneObject> audioCaptionLabel;

 private:
  bool Show(const SelectionObjectFilePointerList& list) override;
  void Fetch(FileDownloadSetup& setup, const AnyFilePointer* pointer) const;
};

// The title of one text, which it loads into a place that several such buttons share.
class TextDownloadButtonSetup : public Component {
 public:
  FIELDS(Component, setupAndDownloadEvent, textDownloadSetup, titleLabels, layout)
  OPERATIONS(Component, DownloadAssociatedTextFile)
  Ref<MonoEvent> setupAndDownloadEvent;
  Ref<TextDownloadSetup> textDownloadSetup;
  std::vector<Ref<SceneObject>> titleLabels;
  Ref<IUISetter> layout;
  TextFilePointer textFilePointer;

  void Setup(TextFilePointer pointer, UniversalPath path);
  void DownloadAssociatedTextFile();
  void OnEnable() override;

 private:
  UniversalPath path_;
};
class wikiTextFilesPointerListResultHandler : public PointerListPageHandler {
 public:
  FIELDS(PointerListPageHandler, textDownloadButtons)
  std::vector<Ref<TextDownloadButtonSetup>> textDownloadButtons;

 private:
  bool Show(const SelectionObjectFilePointerList& list) override;
};
