#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/media/content_places.h"
#include "interface/media/crop_image.h"
#include "interface/media/download_galleries.h"
#include "interface/media/download_setups.h"
#include "interface/media/metadata_displayers.h"
#include "interface/media/pinch_zoom_image.h"
#include "interface/media/request_handlers.h"

void AddInterfaceMediaClasses() {
  CLASS(AudioDownloadSetup);
  CLASS(CropImageToArea);
  CLASS(DataDescriptionMetadataDisplayer);
  CLASS(DataSourceMetadataDisplayer);
  CLASS(ExceptionHandlerList);
  CLASS(ExceptionHandlerPopup);
  CLASS(ExceptionHandler_DisplayExceptionString);
  CLASS(ExceptionHandler_Events);
  CLASS(ExceptionHandler_Invokeable);
  CLASS(ExceptionHandler_NetworkingExceptionInvokeables);
  CLASS(ExceptionHandler_ShowHide);
  CLASS(ImageDownloadButtonSetup);
  CLASS(ImageDownloadGallery);
  CLASS(ImageDownloadSetup);
  CLASS(ImageDownloadSetupList);
  CLASS(ImageDownloadSetupSyncer);
  CLASS(ImageMetadataDisplayer);
  CLASS(LoadingHandlerList);
  CLASS(LoadingHandler_Events);
  CLASS(LoadingHandler_Invokeables);
  CLASS(MetadataDownloadSetup);
  CLASS(NetworkPopupExceptionHandler_Mono);
  CLASS(PinchZoomImage);
  CLASS(SelectionDataFolder);
  CLASS(SetStepableImageFilePointersToImageFilePointer);
  CLASS(SetupImageFilePointerDataOnUI);
  CLASS(SetupStringUrlToUrl);
  CLASS(SetupTextFilePointerDataOnUI);
  CLASS(SimpleFullScreenLoadingHandler_Mono);
  CLASS(StepableGlobalImageFilePointerGallery);
  CLASS(StepableImageFilePointers);
  CLASS(StepableImageGallery);
  CLASS(TextDownloadSetup);
  CLASS(TextMetadataDisplayer);
}
