#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/media/content_places.h"
#include "interface/media/crop_image.h"
#include "interface/media/download_galleries.h"
#include "interface/media/download_setups.h"
#include "interface/media/metadata_displayers.h"
#include "interface/media/pinch_zoom_image.h"
#include "interface/media/pointer_list_handlers.h"
#include "interface/media/request_handlers.h"
#include "interface/media/result_handlers.h"
#include "interface/media/simple_handlers.h"

void AddInterfaceMediaClasses() {
  CLASS(AudioDownloadSetup);
  CLASS(CategorizedTextInstantiator);
  CLASS(CategorizedWikiImgInstantiableElement);
  CLASS(CropImageToArea);
  CLASS(DataDescriptionMetadataDisplayer);
  CLASS(DataRequestResultHandlerList_string);
  CLASS(DataRequestResultHandler_GotDataInvoker_string);
  CLASS(DataSourceMetadataDisplayer);
  CLASS(Default_ShowHide_ExceptionHandler);
  CLASS(ExceptionHandlerList);
  CLASS(ExceptionHandlerPopup);
  CLASS(ExceptionHandler_DisplayExceptionString);
  CLASS(ExceptionHandler_Events);
  CLASS(ExceptionHandler_Invokeable);
  CLASS(ExceptionHandler_NetworkingExceptionInvokeables);
  CLASS(ExceptionHandler_ShowHide);
  CLASS(FileMetadataResultHandler_ImageFileMetadata);
  CLASS(FilePointerListsResultHandler_InstantiateTextButtons);
  CLASS(FilePointerListsResultHandler_InstantiateThumbnailGallery);
  CLASS(FilePointerListsResultHandler_SetTextButtons);
  CLASS(FilePointerListsResultHandler_SetThumbnailGallery);
  CLASS(FilePointerListsResultHandler_SetupByPointerID);
  CLASS(ImageDownloadButtonSetup);
  CLASS(ImageDownloadGallery);
  CLASS(ImageDownloadSetup);
  CLASS(ImageDownloadSetupList);
  CLASS(ImageDownloadSetupSyncer);
  CLASS(ImageMetadataDisplayer);
  CLASS(InvokeDataRequestConditional);
  CLASS(ListShowHideLoadingHandler_Mono);
  CLASS(LoadingHandlerList);
  CLASS(LoadingHandler_Events);
  CLASS(LoadingHandler_Invokeables);
  CLASS(LocalTextExceptionHandler_Mono);
  CLASS(LocalizedCategorizedUrl);
  CLASS(LogStringResultHandler_Mono);
  CLASS(MetadataDownloadSetup);
  CLASS(NetworkPopupExceptionHandler_Mono);
  CLASS(NetworkTextExceptionHandler_Mono);
  CLASS(NotesFileResultHandler);
  CLASS(PinchZoomImage);
  CLASS(ResetResetableExceptionHandler);
  CLASS(SelectionDataFolder);
  CLASS(SetStepableImageFilePointersToImageFilePointer);
  CLASS(SetupImageFilePointerDataOnUI);
  CLASS(SetupStringUrlToUrl);
  CLASS(SetupTextFilePointerDataOnUI);
  CLASS(SimpleFullScreenLoadingHandler_Mono);
  CLASS(SimpleImageResultHandler_Mono);
  CLASS(SimplePopupExceptionHandler_Mono);
  CLASS(SimpleShowHideExceptionHandlerFileMissingAdded_Mono);
  CLASS(SimpleShowHideExceptionHandler_Mono);
  CLASS(SimpleShowHideLoadingHandler_Mono);
  CLASS(SimpleStringResultHandler_Mono);
  CLASS(SimpleTextExceptionHandler_Mono);
  CLASS(SimpleTextLoadingHandler_Mono);
  CLASS(StepableGlobalImageFilePointerGallery);
  CLASS(StepableImageFilePointers);
  CLASS(StepableImageGallery);
  CLASS(StringResultHandlerList_Mono);
  CLASS(TextDownloadButtonSetup);
  CLASS(TextDownloadSetup);
  CLASS(TextMetadataDisplayer);
  CLASS(TweenableLoadingHandler_Mono);
  CLASS(UISetterStringResultHandler_Mono);
  CLASS(imageGalleryFilesPointerListResultHandler);
  CLASS(mainFilePointerListResultHandler);
  CLASS(wikiTextFilesPointerListResultHandler);
}
