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
  CLASS(DataDescriptionMetadataDisplayer);
  CLASS(DataSourceMetadataDisplayer);
  CLASS(ImageDownloadGallery);
  CLASS(ImageDownloadSetup);
  CLASS(ImageDownloadSetupList);
  CLASS(ImageMetadataDisplayer);
  CLASS(LoadingHandler_Invokeables);
  CLASS(MetadataDownloadSetup);
  CLASS(PinchZoomImage);
  CLASS(SelectionDataFolder);
  CLASS(StepableGlobalImageFilePointerGallery);
  CLASS(StepableImageGallery);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(CategorizedTextInstantiator);
  OFFERED(CategorizedWikiImgInstantiableElement);
  OFFERED(CropImageToArea);
  OFFERED(DataRequestResultHandlerList_string);
  OFFERED(DataRequestResultHandler_GotDataInvoker_string);
  OFFERED(Default_ShowHide_ExceptionHandler);
  OFFERED(ExceptionHandlerList);
  OFFERED(ExceptionHandlerPopup);
  OFFERED(ExceptionHandler_DisplayExceptionString);
  OFFERED(ExceptionHandler_Events);
  OFFERED(ExceptionHandler_Invokeable);
  OFFERED(ExceptionHandler_NetworkingExceptionInvokeables);
  OFFERED(ExceptionHandler_ShowHide);
  OFFERED(FileMetadataResultHandler_ImageFileMetadata);
  OFFERED(FilePointerListsResultHandler_InstantiateTextButtons);
  OFFERED(FilePointerListsResultHandler_InstantiateThumbnailGallery);
  OFFERED(FilePointerListsResultHandler_SetTextButtons);
  OFFERED(FilePointerListsResultHandler_SetThumbnailGallery);
  OFFERED(FilePointerListsResultHandler_SetupByPointerID);
  OFFERED(ImageDownloadButtonSetup);
  OFFERED(ImageDownloadSetupSyncer);
  OFFERED(InvokeDataRequestConditional);
  OFFERED(ListShowHideLoadingHandler_Mono);
  OFFERED(LoadingHandlerList);
  OFFERED(LoadingHandler_Events);
  OFFERED(LocalTextExceptionHandler_Mono);
  OFFERED(LocalizedCategorizedUrl);
  OFFERED(LogStringResultHandler_Mono);
  OFFERED(NetworkPopupExceptionHandler_Mono);
  OFFERED(NetworkTextExceptionHandler_Mono);
  OFFERED(NotesFileResultHandler);
  OFFERED(ResetResetableExceptionHandler);
  OFFERED(SetStepableImageFilePointersToImageFilePointer);
  OFFERED(SetupImageFilePointerDataOnUI);
  OFFERED(SetupStringUrlToUrl);
  OFFERED(SetupTextFilePointerDataOnUI);
  OFFERED(SimpleFullScreenLoadingHandler_Mono);
  OFFERED(SimpleImageResultHandler_Mono);
  OFFERED(SimplePopupExceptionHandler_Mono);
  OFFERED(SimpleShowHideExceptionHandlerFileMissingAdded_Mono);
  OFFERED(SimpleShowHideExceptionHandler_Mono);
  OFFERED(SimpleShowHideLoadingHandler_Mono);
  OFFERED(SimpleStringResultHandler_Mono);
  OFFERED(SimpleTextExceptionHandler_Mono);
  OFFERED(SimpleTextLoadingHandler_Mono);
  OFFERED(StepableImageFilePointers);
  OFFERED(StringResultHandlerList_Mono);
  OFFERED(TextDownloadButtonSetup);
  OFFERED(TextDownloadSetup);
  OFFERED(TextMetadataDisplayer);
  OFFERED(TweenableLoadingHandler_Mono);
  OFFERED(UISetterStringResultHandler_Mono);
  OFFERED(imageGalleryFilesPointerListResultHandler);
  OFFERED(mainFilePointerListResultHandler);
  OFFERED(wikiTextFilesPointerListResultHandler);
}
