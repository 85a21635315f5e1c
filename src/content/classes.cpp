#include "content/classes.h"

#include "content/pointers/file_pointer_components.h"
#include "content/requests/data_request.h"
#include "content/requests/data_request_components.h"
#include "content/transfer/request_processor_components.h"
#include "content/transfer/shipped_files.h"
#include "engine/scene/classes.h"

void AddContentClasses() {
  CLASS(BoolDataRequest_Mono);
  CLASS(CancelDataRequest);
  CLASS(CategorizedStringDataRequest_Mono);
  CLASS(DataRequestResultHandler_BoolResultInvokeables);
  CLASS(DataRequestResultHandler_DisplayString);
  CLASS(FilePointerListsDataRequest_Mono);
  CLASS(GetAsssetBundleFromUrlOrPathAndSaveProcessor_Mono);
  CLASS(GetCategorizedTextFromUrlOrPathAndSaveProcessor_Mono);
  CLASS(GetImgFromUrlOrPathAndSaveProcssor_Mono);
  CLASS(GetImgFromUrlProcessor_Mono);
  CLASS(GetTextFromPathProcessor_Mono);
  CLASS(GetTextFromUrlOrPathAndSaveProcessor_Mono);
  CLASS(GetTextFromUrlProcessor_Mono);
  CLASS(GetTextFromUrlWithFormProcessor_Mono);
  CLASS(GetableStringValue_ImageFilePointerInstantiatorElementsCount);
  CLASS(IfWebrequestFinishedSuccefully);
  CLASS(ImageFilePointerInstantiator);
  CLASS(InvokeDataRequestStart);
  CLASS(OnDataRequestAlreadyFinishedSuccesfullyEvent);
  CLASS(SaveTextToPathProcessor_Mono);
  CLASS(SetDataRequestLoadingState);
  CLASS(StreamingAssetFilesManager);
  CLASS(StringDataRequest_Mono);
  CLASS(TextFilePointerInsantiator);
  CLASS(TextureDataRequest_Mono);
}
