/*
 * Makes the component types of the content code known to the scene code, in one function that
 * names each of them once. The types come from the headers included above it, and two separate
 * macros tell those in use from those that are merely offered.
 */
#include "content/classes.h"

#include "content/pointers/file_pointer_components.h"
#include "content/requests/data_request.h"
#include "content/requests/data_request_components.h"
#include "content/transfer/request_processor_components.h"
#include "content/transfer/shipped_files.h"
#include "engine/scene/classes.h"

void AddContentClasses() {
  CLASS(FilePointerListsDataRequest_Mono);
  CLASS(StreamingAssetFilesManager);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(BoolDataRequest_Mono);
  OFFERED(CancelDataRequest);
  OFFERED(CategorizedStringDataRequest_Mono);
  OFFERED(DataRequestResultHandler_BoolResultInvokeables);
  OFFERED(DataRequestResultHandler_DisplayString);
  OFFERED(GetAsssetBundleFromUrlOrPathAndSaveProcessor_Mono);
  OFFERED(GetCategorizedTextFromUrlOrPathAndSaveProcessor_Mono);
  // The macros take the type's own identifier, so an unusual spelling has to stay as it is
  // declared.
  OFFERED(GetImgFromUrlOrPathAndSaveProcssor_Mono);
  OFFERED(GetImgFromUrlProcessor_Mono);
  OFFERED(GetTextFromPathProcessor_Mono);
  OFFERED(GetTextFromUrlOrPathAndSaveProcessor_Mono);
  OFFERED(GetTextFromUrlProcessor_Mono);
  OFFERED(GetTextFromUrlWithFormProcessor_Mono);
  OFFERED(GetableStringValue_ImageFilePointerInstantiatorElementsCount);
  OFFERED(IfWebrequestFinishedSuccefully);
  // An alias of InstantiatorMono for picture pointers, listed under the alias like
  // TextFilePointerInsantiator below.
  OFFERED(ImageFilePointerInstantiator);
  OFFERED(InvokeDataRequestStart);
  OFFERED(OnDataRequestAlreadyFinishedSuccesfullyEvent);
  OFFERED(SaveTextToPathProcessor_Mono);
  OFFERED(SetDataRequestLoadingState);
  OFFERED(StringDataRequest_Mono);
  OFFERED(TextFilePointerInsantiator);
  OFFERED(TextureDataRequest_Mono);
}
