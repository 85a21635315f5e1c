/*
 * Declares the page of saved views and the row that stands for one of them. The page keeps the
 * list, the displayer and a flag that tells whether the last load brought anything; a row keeps
 * the path of its picture, by which its waiting steps notice that they are outdated.
 */
#pragma once
#include "collections/views/game_state_form.h"
#include "interface/layout/layout_elements.h"
#include "interface/lists/list_displayers.h"
#include "interface/pages/pages.h"

// The saved views by category, with a search.
class GamestatesPage : public PageDisplayer {
 public:
  FIELDS(PageDisplayer, gameStatesListView, searchInputfield, nothingFoundSearch)
  Ref<ListView> gameStatesListView;
  // Its text outlasts a load and is applied to the list as soon as that is set up.
  Ref<AnyInputField> searchInputfield;
  Ref<SceneObject> nothingFoundSearch;

  void SearchByKeyword(const std::string& keyword);
  void UpdateDisplay();
  void OnCreate() override;

 protected:
  // Stays false after an empty result, so such a page doesn't count as loaded.
  bool IsAlreadyGottenSuccesfully() override { return gottenSuccessfully_; }
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  void OnRestoredDataFromCloud();

  // Filtering works on this shared object, not on a copy.
  std::shared_ptr<GameStatePointers> categorizedGameStateList_;  // the manager's own
  // Made at the first load that finds views, then used again.
  std::unique_ptr<TreeViewDataDisplayer<GameStatePointer>> dataDisplayer_;
  bool gottenSuccessfully_ = false;
};

// A saved view in that list. A tap loads it; a swipe edits or deletes it.
class TreeviewChildUIItem_GameStateFilePointer : public DisplayListElement<GameStatePointer> {
 public:
  FIELDS(DisplayListElement, title, description, date, thumbnail, showOnThumbnailError,
         setThumbnailLayout, editGameStatePopup, sureWantToDeleteThisStateMessage,
         errorDeletingStateMessage, succesDeletedStateMessage, loadingDeleteScreenMessage,
         sureWantToLoadThisStateMessage)
  Ref<Label> title, description, date;
  // May be unset: the row then loads no picture at all.
  Ref<RawImage> thumbnail;
  Ref<SceneObject> showOnThumbnailError;
  Ref<FitRawImageInParentWithAspect> setThumbnailLayout;
  Ref<EditGameState> editGameStatePopup;
  LocalizeableStringValue sureWantToDeleteThisStateMessage, errorDeletingStateMessage;
  LocalizeableStringValue succesDeletedStateMessage, loadingDeleteScreenMessage;
  LocalizeableStringValue sureWantToLoadThisStateMessage;

  void SetItemData(const GameStatePointer& pointer) override;
  Task<> TryToLoadGamestate(GameStatePointer pointer);
  Task<> TryDeleteGamestate(GameStatePointer pointer);

 protected:
  void OnClickEvent(const std::string& id) override;

 private:
  Task<> FillWhenLoaded(GameStatePointer pointer);
  void Fill(const GameStateFilePointer& pointer);
  void ShowThumbnail(const std::string& path);
  Task<> LoadThumbnailInTurn(std::string path);
  void ShowPicture(Texture* picture, bool hasFailed);

  // Empty also after a failed load, so that the same path can be tried again.
  std::string thumbnailPath_;  // of the one that is shown
};
