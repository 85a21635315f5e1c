/*
 * Names the classes for downloads, image galleries and the handling of exceptions and loading, in
 * a single function that has to be called before any of its entries take effect.
 */
#include "engine/scene/classes.h"
#include "interface/classes.h"
#include "interface/download_galleries.h"
#include "interface/download_setups.h"
#include "interface/pinch_zoom_image.h"
#include "interface/request_handlers.h"

void AddDownloadClasses() {
  CLASS(AudioDownloadSetup);
  // Entries follow byte order, in which capitals come before the underscore: ExceptionHandlerPopup
  // stands before ExceptionHandler_Events.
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
  CLASS(LoadingHandlerList);
  CLASS(LoadingHandler_Events);
  CLASS(LoadingHandler_Invokeables);
  CLASS(MetadataDownloadSetup);
  CLASS(NetworkPopupExceptionHandler_Mono);
  CLASS(PinchZoomImage);
  CLASS(SimpleFullScreenLoadingHandler_Mono);
  CLASS(StepableGlobalImageFilePointerGallery);
  CLASS(StepableImageGallery);
  CLASS(TextDownloadSetup);
}
