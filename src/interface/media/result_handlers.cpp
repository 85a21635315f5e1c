/*
 * Turns the text or picture that a request delivers into changes of the scene: labels, shown
 * objects, layouts and events. Apart from the logging one, the handlers look at the token first,
 * so that a cancelled request leaves the scene as it is. The notes page is filled in two ways, by
 * a result and by the OnFileNotFound event, and both end in SetPage.
 */
#include "interface/media/result_handlers.h"

#include "utilities/text/rich_text.h"
#include "utilities/text/text.h"

using namespace handling;
using UILabelUtilities::SetLabelText;

Task<> LogStringResultHandler_Mono::HandleResult(std::string result, CancellationToken) {
  Log::Info("result: " + result);
  co_return;
}

Task<> SimpleStringResultHandler_Mono::HandleResult(std::string result, CancellationToken token) {
  if (token.IsCancelled()) co_return;
  // Trimming only decides which case it is: "  a" reaches the label with its blanks, while "  "
  // becomes "".
  const bool isEmpty = Trim(result).empty();
  SetLabelText(label.Get(), isEmpty ? "" : result);
  SetActive(showIfEmptyResultElseHide, isEmpty);
  SetActive(showIfNotEmptyResultElseHide, !isEmpty);
  co_await NextFrame{};
  OnSetResult();
}

Task<> UISetterStringResultHandler_Mono::HandleResult(std::string, CancellationToken token) {
  if (setterContainer && !token.IsCancelled()) setterContainer->Set();
  co_return;
}

void NotesFileResultHandler::OnEnable() {
  if (OnFileNotFound)
    ListenWhileEnabled<&NotesFileResultHandler::FileNotFound>(OnFileNotFound->Notify());
}

Task<> NotesFileResultHandler::HandleResult(std::string result, CancellationToken token) {
  if (!token.IsCancelled()) LogFailureOf([&] { SetPage(result); });
  co_return;
}

void NotesFileResultHandler::SetPage(const std::string& notes) {
  notesPage->SetActive(true);
  // Only a text without any character gets the default, which is why FileNotFound passes "".
  // Blanks count as notes here.
  SetLabelText(notesTextlabel.Get(),
               notes.empty() ? noNoteFoundDefaultText.Value() : AsTyped(notes));
  // The layout goes first, since the scroll position is relative to the size of the content, which
  // the new text changes.
  if (setLayout) setLayout->Set();
  if (scrollRect) scrollRect->SetNormalizedPosition({0, 0});
}

Task<> FileMetadataResultHandler_ImageFileMetadata::HandleResult(std::string result,
                                                                 CancellationToken token) {
  if (token.IsCancelled() || Trim(result).empty()) co_return;
  try {
    const auto record = ReadJson<std::optional<ImageFileMetadata>>(result);
    if (!record) co_return;
    // Still inside the try, so a record that can be read but not displayed also ends in OnFail.
    if (ImageMetadataDisplayer) ImageMetadataDisplayer->Display(*record);
    Notify(OnSucces);
  } catch (const std::exception&) {
    Notify(OnFail);
  }
}

Task<> SimpleImageResultHandler_Mono::HandleResult(TexturePointer result, CancellationToken token) {
  if (token.IsCancelled()) co_return;
  // A pointer can outlast its texture, so both are checked.
  const bool isThere = result && result->IsAlive();
  if (isThere && textureDisplayableContainer) textureDisplayableContainer->Display(result);
  Notify(isThere ? OnSucces : OnFailed);
  Invoke(isThere ? invokeAfterDsiplayTexture : invokeOnNoTextureGotten);
}
