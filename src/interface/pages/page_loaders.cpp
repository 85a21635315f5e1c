/*
 * Loads a page's data from a form request, a text file or a pointer list. Each loader answers
 * Success with the data or Empty without, while failures and cancellations leave it as exceptions.
 * The file loaders start with BeginLoad, which notes the paths that count as loaded after a
 * success.
 */
#include "interface/pages/page_loaders.h"

using enum PageDataRequestStatus;

Task<PageDataResponse<std::string>> FormWebrequestPageDisplayer::LoadData(
    CancellationToken localToken) {
  HttpForm form = GetForm();
  GetTextFromUrlWithFormProcessor request(GetUrl(), std::move(form));
  std::string reply = co_await request.ProcessRequest(localToken);
  if (reply.empty()) co_return Empty;
  co_return PageDataResponse(Success, std::move(reply));
}

Task<PageDataResponse<std::string>> TextFileRequestPageDisplayer::LoadData(
    CancellationToken localToken) {
  GetTextFromUrlOrPathAndSaveProcessor request(BeginLoad());
  std::string text = co_await request.ProcessRequest(localToken);
  localToken.ThrowIfCancelled();
  if (text.empty()) co_return Empty;  // the page still holds the former file
  // Only now is the former file given up; a cancelled or empty load leaves its key in place.
  gottenSuccesfullyFor.clear();
  co_return PageDataResponse(Success, std::move(text));
}

Task<PageDataResponse<PointerList>> PointerlistFileRequestPageDisplayer::LoadData(
    CancellationToken localToken) {
  // Cleared before the load, so after a failure or an empty list no file counts as loaded.
  gottenSuccesfullyFor.clear();
  PointerList list = co_await SelectionObjectFilePointerList::Load(BeginLoad(), localToken);
  localToken.ThrowIfCancelled();
  if (!list) co_return Empty;
  co_return PageDataResponse(Success, std::move(list));
}
