#pragma once
#include <memory>
#include <string>

#include "content/pointers/file_pointers.h"
#include "kit/displays/instantiators.h"
#include "kit/displays/stepable.h"
#include "localization/type_localizers.h"

// Components that spread what is written about a file over whatever displays texts. Any of their
// fields may be left out. What a record doesn't say is cleared, so that nothing stays of the last.

using TextDisplayable = IDisplayableContainer<std::string>;
using ImageFilePointer = std::shared_ptr<GlobalImageFilePointer>;

class DataDescriptionMetadataDisplayer : public Component,
                                         public virtual IDisplayable<FileDescriptionMetadata> {
 public:
  FIELDS(Component, longDescription, fallbackOnEmptyLongDescription, shortDescription,
         fallbackOnEmptyShortDescription)
  TextDisplayable longDescription, shortDescription;
  LocalizeableStringValue fallbackOnEmptyLongDescription, fallbackOnEmptyShortDescription;
  void Display(FileDescriptionMetadata data) override;
};

class DataSourceMetadataDisplayer : public Component,
                                    public virtual IDisplayable<FileSourceMetadata> {
 public:
  FIELDS(Component, authorDisplayer, unknowAuthor, onlyShowSourceUrlIfCopyrighted,
         sourceUrlDisplayer, setSourceUrlOnPath)
  TextDisplayable authorDisplayer, sourceUrlDisplayer;
  LocalizeableStringValue unknowAuthor;
  bool onlyShowSourceUrlIfCopyrighted = true;
  ISetPathContainer setSourceUrlOnPath;  // gets web addresses only, since they may be opened
  void Display(FileSourceMetadata data) override;
};

// What pictures and texts both have.
template <class Record>
class FileMetadataDisplayer : public Component, public virtual IDisplayable<Record> {
 public:
  FIELDS(Component, titleDisplayer, fileSourceDisplayer, fileDescriptionDisplayer)
  TextDisplayable titleDisplayer;
  IDisplayableContainer<FileSourceMetadata> fileSourceDisplayer;
  IDisplayableContainer<FileDescriptionMetadata> fileDescriptionDisplayer;
  void Display(Record data) override {
    if (titleDisplayer) titleDisplayer->Display(data.title);
    if (fileSourceDisplayer) fileSourceDisplayer->Display(data.dataSource);
    if (fileDescriptionDisplayer) fileDescriptionDisplayer->Display(data.dataDescription);
  }
};
class ImageMetadataDisplayer : public FileMetadataDisplayer<ImageFileMetadata> {
 public:
  FIELDS(FileMetadataDisplayer, OnSetupFinished)
  Ref<MonoEvent> OnSetupFinished;
  void Display(ImageFileMetadata data) override;
};
class TextMetadataDisplayer : public FileMetadataDisplayer<TextFileMetadata> {
 public:
  FIELDS(FileMetadataDisplayer, summaryDisplayer)
  TextDisplayable summaryDisplayer;
  void Display(TextFileMetadata data) override;
};

// Rows for one pointer. They show what it holds already, and pass on the paths of the rest.
class SetupImageFilePointerDataOnUI : public InstantiableElementMono<ImageFilePointer>,
                                      public virtual IGetableValue<ImageFilePointer> {
 public:
  FIELDS(Component, imageFileMetaDataDisplayable, ThumbnailDisplayable, fullImageDisplayable,
         setRelativeThumbnailFilePath, setRelativeMainFilePath, setRelativeMetadataFilePath,
         invokeAfterSetup, onSetupFinished)
  IDisplayableContainer<ImageFileMetadata> imageFileMetaDataDisplayable;
  IDisplayableContainer<TexturePointer> ThumbnailDisplayable, fullImageDisplayable;
  ISetPathContainer setRelativeThumbnailFilePath, setRelativeMainFilePath;
  ISetPathContainer setRelativeMetadataFilePath;
  IInvokeableContainer invokeAfterSetup;
  Ref<MonoEvent> onSetupFinished;

  void Setup(ImageFilePointer pointer) override;
  ImageFilePointer GetValue() override { return pointer_; }

 private:
  void Show(const GlobalImageFilePointer& pointer) const;

  ImageFilePointer pointer_;
};

class SetupTextFilePointerDataOnUI
    : public InstantiableElementMono<std::shared_ptr<GlobalTextFilePointer>> {
 public:
  FIELDS(Component, textFileMetaDataDisplayable, textFileDisplayable, setRelativeMainFilePath,
         OnGottenResult, OnEmptyResult)
  IDisplayableContainer<TextFileMetadata> textFileMetaDataDisplayable;
  TextDisplayable textFileDisplayable;
  ISetPathContainer setRelativeMainFilePath;
  Ref<MonoEvent> OnGottenResult, OnEmptyResult;

  void Setup(std::shared_ptr<GlobalTextFilePointer> pointer) override;
};

class SetupStringUrlToUrl : public Component {};

// Steps through pictures by handing one after the other to such a row.
class StepableImageFilePointers : public StepableBase<ImageFilePointer> {
 public:
  FIELDS(StepableBase<>, imageFilePointerSetupable)
  Kept<ISetupableContainer<ImageFilePointer>> imageFilePointerSetupable;

 protected:
  Task<> SetStepItem(ImageFilePointer item, bool run) override;
};

// Moves such a sequence to the picture that another component offers, else to its first one.
class SetStepableImageFilePointersToImageFilePointer : public SetterListener {
 public:
  FIELDS(SetterListener, getImageFilePointerValueFromContainer, imageFilePointerStepableContainer,
         Run)
  Kept<IGetableValueContainer<ImageFilePointer>> getImageFilePointerValueFromContainer;
  Kept<ISpecificStepableContainer<ImageFilePointer>> imageFilePointerStepableContainer;
  bool Run = false;
  void Set() override;
};
