#include "collections/favourites/favorite_controls.h"

#include "body/selection/selection_manager.h"
#include "interface/popups/questions.h"
#include "interface/texts/point_links.h"
#include "kit/core/app_state.h"

namespace {

using Favorites = FavoriteSelectionObjectsManager;

void AnnounceAbout(const std::string& point, const LocalizeableStringValue& message) {
  Announce(AsTyped(PointTitle(point)) + " " + message.Value());
}

// The favourite is a reference of its own: the list that offered the point marks its search in it.
bool AddByName(const std::string& point) {
  return Favorites::Get().AddAsFavorite(std::make_shared<SelectionObjectReference>(point));
}

Task<> AskAndRemove(Favorites::Favorite point, LocalizeableStringValue question,
                    LocalizeableStringValue removed) {
  if (!co_await AskToDelete(question.Value())) co_return;
  if (Favorites::Get().RemoveAsFavorite(point)) AnnounceAbout(point->completeCleanName, removed);
}

}  // namespace

void AddCurrentSelectionAsFavoriteToggle::OnEnable() {
  using This = AddCurrentSelectionAsFavoriteToggle;
  ListenWhileEnabled<&This::OnToggled>(toggle->OnValueChanged);
  ListenWhileEnabled<&This::Refresh>(SelectionManager::Get().OnEachSelection);
  ListenWhileEnabled<&This::Refresh>(Favorites::Get().OnFavoriteChanges);
  ListenWhileEnabled<&This::Refresh>(appEvents.onCloudItemRestored);  // after the manager
  Refresh();
}

void AddCurrentSelectionAsFavoriteToggle::Refresh() {
  toggle->SetOnSilently(Favorites::Get().IsFavorite(SelectionManager::Get().GetSingleSelection()));
}

void AddCurrentSelectionAsFavoriteToggle::OnToggled(bool on) {
  SelectionObject* point = SelectionManager::Get().GetSingleSelection();
  if (!point) {  // the bar can still be pressed while it leaves
    Log::Info("no selection found cannot add fac");
    return toggle->SetOnSilently(false);
  }
  if (on ? Favorites::Get().AddAsFavorite(point) : Favorites::Get().RemoveAsFavorite(point)) {
    AnnounceAbout(point->completeCleanName,
                  on ? addedSuccesfullyMssg : quickRemovedNotificationMssg);
  }
}

void AddFavorite::OnCreate() {
  if (addEvent) ListenForLife<&AddFavorite::OpenPicker>(addEvent->Notify());
}

void AddFavorite::OpenPicker() {
  AddSelectionObjectPopup::Instance()->Open([self = Ref(this)](const auto& point) {
    if (self) self->OnPointChosen(point);
  });
}

void AddFavorite::OnPointChosen(const PointListPage::Point& point) const {
  if (!point) return Log::Error("chosen item is null");
  if (Favorites::Get().IsFavorite(point)) return Remark(alreadyIncludedInFavsMssg.Value());
  const std::string& name = point->completeCleanName;
  if (AddByName(name)) AnnounceAbout(name, addedSuccesfullyMssg);
}

void AddFavoritePopupManager::OnCreate() {
  PointListPage::OnCreate();
  if (!searchField) return;
  ListenForLife<&PointListPage::Search>(searchField->OnValueChanged);
  ListenForLife<&PointListPage::ClickFirst>(searchField->OnEntered);
  if (tweener) ListenForLife<&AddFavoritePopupManager::ClearSearch>(tweener->OnTweenOutEnd);
}

void AddFavoritePopupManager::OnPointClicked(const Point& point) {
  if (!point) return Log::Error("obj null");
  if (Favorites::Get().IsFavorite(point) || AddByName(point->completeCleanName)) {
    AnnounceAbout(point->completeCleanName, quickAddedNotificationMssg);
  }
  TweenOutVoid();
}

void DeleteAllFavorites::OnEnable() {
  if (deleteAllEvent) ListenWhileEnabled<&DeleteAllFavorites::DeleteAll>(deleteAllEvent->Notify());
  ListenWhileEnabled<&DeleteAllFavorites::Refresh>(Favorites::Get().OnFavoriteChanges);
  Refresh();
}
void DeleteAllFavorites::Refresh() {
  if (button) button->SetInteractable(Favorites::Get().GotFavorites());
}
void DeleteAllFavorites::DeleteAll() { Favorites::Get().RemoveAllFavorites().Forget(); }

void FavoriteSelectionListElement::SetItemData(const Favorites::Favorite& item) {
  DisplaySelectionObjectReferenceElement::SetItemData(item);
  if (dot && item) dot->SetColor(MeridianColor(item->completeCleanName));
}

void FavoriteSelectionListElement::OnClickEvent(const std::string& id) {
  const auto point = GetItemData();
  DisplaySelectionObjectReferenceElement::OnClickEvent(id);
  if (id != "swipedRight") return;
  AskAndRemove(point, sureWantToRemoveFavoriteMssg, quickRemovedNotificationMssg).Forget();
}

void RemoveFavorite::OnStart() {
  if (auto* row = object->Get<DisplaySelectionObjectReferenceElement>()) {
    ListenForLife<&RemoveFavorite::OnRowAction>(row->OnClickedElement);
  }
}

void RemoveFavorite::OnRowAction(const PointListPage::Point& point, const std::string& action,
                                 SceneObject*) {
  if (action != "swipeableRight") return;
  AskAndRemove(point, sureWantToRemoveFavoriteMssg, quickRemovedNotificationMssg).Forget();
}
