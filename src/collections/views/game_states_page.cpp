/*
 * Shows the saved views by category and lets the user search, load, edit or delete them. The page
 * takes the manager's list, hands it to a tree view and filters it by the text of the search
 * field; events of the manager make it display anew. Each row first shows what is known, then
 * fills itself again when the metadata arrive, and gets its picture last, one picture a frame over
 * all rows. Since a row can be given another view while it waits, the steps after a wait check
 * that they still apply.
 */
#include "collections/views/game_states_page.h"

#include "collections/views/game_state_manager.h"
#include "engine/core/clock.h"
#include "interface/popups/loading_screens.h"
#include "shell/side_menu_tweening_manager.h"

void GamestatesPage::OnCreate() {
  PageDisplayer::OnCreate();
  GameStateManager& manager = GameStateManager::Get();
  ListenForLife<&GamestatesPage::UpdateDisplay>(manager.OnGameStateSaved);
  ListenForLife<&GamestatesPage::UpdateDisplay>(manager.OnGameStateEdited);
  ListenForLife<&GamestatesPage::UpdateDisplay>(manager.OnGameStateDeleted);
  ListenForLife<&GamestatesPage::OnRestoredDataFromCloud>(appEvents.onRestoredDataFromCloud);
  ListenForLife<&GamestatesPage::SearchByKeyword>(searchInputfield->OnValueChanged);
}

void GamestatesPage::SearchByKeyword(const std::string& keyword) {
  // There is no list before the first load. What is typed until then is picked up at the end of
  // LoadAndDisplayPageData.
  if (categorizedGameStateList_) categorizedGameStateList_->FilterByKeyword(keyword, true, true);
}

void GamestatesPage::UpdateDisplay() {
  // Cleared before Display, because IsAlreadyGottenSuccesfully reports this flag and the old
  // result no longer counts.
  gottenSuccessfully_ = false;
  Display();
  searchInputfield->SetText("");
}

void GamestatesPage::OnRestoredDataFromCloud() {
  gottenSuccessfully_ = false;
  searchInputfield->SetText("");
  // Unlike UpdateDisplay, this leaves a page that isn't active alone; the cleared flag marks its
  // content as outdated.
  if (IsActiveAndEnabled()) Display();
}

Task<PageDataRequestStatus> GamestatesPage::LoadAndDisplayPageData(CancellationToken localToken) {
  co_await Milliseconds(200, localToken);
  categorizedGameStateList_ = GameStateManager::Get().categorizedGameStatePointers;
  // A missing list and an empty one are treated alike: the page reports Empty and the flag stays
  // false.
  gottenSuccessfully_ = categorizedGameStateList_ && !categorizedGameStateList_->IsEmpty();
  if (!gottenSuccessfully_) co_return PageDataRequestStatus::Empty;
  if (!dataDisplayer_) {
    dataDisplayer_ =
        std::make_unique<TreeViewDataDisplayer<GameStatePointer>>(gameStatesListView.Get());
  }
  if (showOnSucces) showOnSucces->SetActive(true);
  dataDisplayer_->Setup(categorizedGameStateList_, nothingFoundSearch.Get());
  SearchByKeyword(searchInputfield->Text());  // displays it, with what was typed meanwhile
  co_return PageDataRequestStatus::Success;
}

using Row = TreeviewChildUIItem_GameStateFilePointer;

void Row::SetItemData(const GameStatePointer& pointer) {
  DisplayListElement::SetItemData(pointer);
  const Task<> loading = FillWhenLoaded(pointer);
  // If the load ended at once with metadata, FillWhenLoaded has filled the row already. Otherwise
  // it is filled here with a dash and the sort date, either until the metadata come or for good if
  // there are none.
  if (!loading.IsDone() || !pointer->metadata) Fill(*pointer);
}

Task<> Row::FillWhenLoaded(GameStatePointer pointer) {
  if (!co_await pointer->LoadMetadata({})) co_return Log::Error("failed to get metadata");
  // The row may have been given another view during the wait, and a late answer must not overwrite
  // that one.
  if (IsAlive() && GetItemData() == pointer) Fill(*pointer);
}

// A view without metadata is known by its date alone.
void Row::Fill(const GameStateFilePointer& pointer) {
  const auto& metadata = pointer.metadata;
  ShowText(title, metadata ? metadata->GetDisplayTitle() : "-");
  ShowText(description, metadata ? metadata->GetDisplayDescription() : "");
  ShowText(date, FormatDate(metadata ? metadata->created : pointer.sortDate, "dd/MM/yyyy, HH:mm"));
  if (thumbnail)
    ShowThumbnail(metadata ? pointer.GetLocalPointerFilePath(metadata->thumbnailPath) : "");
}

void Row::ShowThumbnail(const std::string& path) {
  // The same picture is not loaded twice. An empty path goes on even if it was empty before, so
  // that a picture left in the row is removed.
  if (std::exchange(thumbnailPath_, path) == path && !path.empty()) return;
  ShowPicture(nullptr, path.empty());
  if (!path.empty()) LoadThumbnailInTurn(path).Forget();
}

// A key in the search can fill all rows anew, and their pictures together take longer than a frame.
Task<> Row::LoadThumbnailInTurn(std::string path) {
  // Shared by all rows: the first to find an older number here claims the frame, the others wait
  // for the next. Three rows that start in frame 9 load in frames 10, 11 and 12.
  static long frameOfLastPicture = -1;
  do {
    co_await NextFrame{};
    // Asked after each wait, so a row that has moved on to another path gives up its turn.
    if (!IsAlive() || thumbnailPath_ != path) co_return;
  } while (std::exchange(frameOfLastPicture, now.frame) == now.frame);
  TexturePointer picture;
  try {
    picture = Texture2DUtilities::LoadTextureFromPath(path);
  } catch (const Error& error) {
    Log::Error(std::string("failed to get thumbnail: ") + error.what());
  }
  // Forgetting the path lets a later fill try the same picture again, which ShowThumbnail would
  // otherwise skip.
  if (!picture) thumbnailPath_.clear();
  ShowPicture(picture.get(), !picture);
}

// No picture and no failure means that it is still awaited: both the thumbnail and the error sign
// are hidden.
void Row::ShowPicture(Texture* picture, bool hasFailed) {
  thumbnail->SetTexture(picture);
  thumbnail->object->SetActive(picture != nullptr);
  if (showOnThumbnailError) showOnThumbnailError->SetActive(hasFailed);
  if (picture && setThumbnailLayout) setThumbnailLayout->SetSize();
}

void Row::OnClickEvent(const std::string& id) {
  // Taken before the base class handles the click, so that the actions below keep to the view that
  // was clicked.
  const GameStatePointer pointer = GetItemData();
  DisplayListElement::OnClickEvent(id);
  if (id == "default") TryToLoadGamestate(pointer).Forget();
  if (id == "swipedLeft") editGameStatePopup->EditGamestate(pointer);
  if (id == "swipedRight") TryDeleteGamestate(pointer).Forget();
}

Task<> Row::TryToLoadGamestate(GameStatePointer pointer) {
  if (!co_await Ask(sureWantToLoadThisStateMessage.Value())) co_return;
  co_await GameStateManager::Get().Load(pointer);
  if (const auto menu = SideMenuTweeningManager::Instance()) menu->SetMainMenu(false);
}

Task<> Row::TryDeleteGamestate(GameStatePointer pointer) {
  if (!co_await AskToDelete(sureWantToDeleteThisStateMessage.Value())) co_return;
  auto screen = co_await LoadingScreenManager::Cover(loadingDeleteScreenMessage.Value());
  const bool isDeleted = GameStateManager::Get().DeleteGameState(pointer.get());
  co_await Milliseconds(10);
  // The loading screen is let go before either message is shown.
  screen.reset();
  if (!isDeleted) co_return Tell(errorDeletingStateMessage.Value());
  Announce(succesDeletedStateMessage.Value());
}
