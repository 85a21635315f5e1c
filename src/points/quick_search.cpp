/*
 * Fills one page with one of three lists, picked by the toggles: the user's groups, the
 * favourites, or the points of the chosen categories. A change of a toggle, of the groups or of
 * the favourites calls Display again; the load then resets the search, hides the views and fills
 * one list through Show. Typed text goes to the data of that list, and Enter takes the same path
 * as a tap on its first row. A tap on a group puts the points of that group in place of the list
 * until the return button displays the page anew.
 */
#include "points/quick_search.h"

#include "body/selection/selection_manager.h"
#include "collections/favourites/favorites_manager.h"
#include "engine/ui/event_system.h"
#include "interface/popups/questions.h"
#include "interface/texts/point_links.h"
#include "shell/side_menu_tweening_manager.h"
#include "utilities/text/text.h"

using Page = QuickSearchPageDisplayer_acupuncture;
using enum PageDataRequestStatus;

namespace {

// A SceneObject is switched itself, while for any other type it is the object that the component
// sits on. An unset reference is skipped, so callers needn't check the optional parts of the page.
template <class T>
void Activate(const Ref<T>& element, bool active) {
  if (!element) return;
  if constexpr (std::is_same_v<T, SceneObject>) {
    element->SetActive(active);
  } else {
    element->object->SetActive(active);
  }
}

}  // namespace

void Page::OnCreate() {
  PageDisplayer::OnCreate();
  for (const auto& toggle : {groupToggle, favoritesToggle, allToggle}) {
    if (toggle) ListenForLife<&PageDisplayer::Display>(toggle->OnValueChanged);
  }
  ListenForLife<&Page::SearchByKeyword>(searchField->OnValueChanged);
  ListenForLife<&Page::SelectFirst>(searchField->OnEntered);
  if (returnButton) ListenForLife<&PageDisplayer::Display>(returnButton->OnClick);
  if (auto* groups = SelectionObjectGroupManager::Instance()) {
    ListenForLife<&PageDisplayer::Display>(groups->OnChanges);
  }
  if (auto* favorites = FavoriteSelectionObjectsManager::Instance()) {
    ListenForLife<&PageDisplayer::Display>(favorites->OnFavoriteChanges);
  }
}

void Page::OnEnable() {
  PageDisplayer::OnEnable();
  // A tap on a group turns the return button on and the search field off, and the page may have
  // been closed in that state. These two lines undo it.
  Activate(returnButton, false);
  Activate(searchField, true);
  ListenWhileEnabled<&Page::OnOpenMainMenu>(SideMenuTweeningManager::OnOpenMainMenu);
}

// The arrow key leads from the field to what was found, past the switch between them.
void Page::OnFrame() {
  if (!searchField->IsTyping() || !input.WentDown(Key::Down)) return;
  const auto* view = showOnSucces->GetBelow<ListView>(false);
  const ListRow* row = view ? view->ShownRow(0) : nullptr;
  if (!row) return;
  // The actions of a swiped row come before its own button.
  const auto controls = row->object->GetAllBelow<Control>(false);
  if (auto* events = EventSystem::Current(); events && !controls.empty()) {
    events->Focus(*controls.back());
  }
}

// Clicked is a template argument, so each list is bound to its handler at compile time. An empty
// list returns before its view is turned on, but its data has been replaced by then, so that a
// search can't reach the items of an earlier load.
template <auto Clicked, class T>
PageDataRequestStatus Page::Show(List<T>& list, std::vector<T> items, const Ref<ListView>& view) {
  // Has to be read here, because items is moved from before the result is needed.
  const bool isEmpty = items.empty();
  for (const T& item : items) item->ClearHighlight();  // the menu's search shares some
  list.data = std::make_shared<SearchableListData<T>>(std::move(items));
  if (isEmpty) return Empty;
  // The displayer is made at the first load that has items and then kept. Adding the handler at
  // each load instead would run it several times for one tap.
  if (!list.displayer) {
    list.displayer = std::make_unique<ListDataDisplayer<T>>(view.Get());
    list.displayer->OnClickedItem.template Add<Clicked>(this);
  }
  Activate(view, true);
  list.displayer->Setup(list.data, showIfSearchNothingFound.Get());
  list.displayer->Display();
  return Success;
}

Task<PageDataRequestStatus> Page::LoadAndDisplayPageData(CancellationToken /*localToken*/) {
  ResetSearch();
  TurnOffLists();
  Activate(searchField, true);
  const bool showsOwn = ShowsGroups() || ShowsFavorites();
  // With no toggle on there is nothing to list. allToggle is read only if the other two are off or
  // unset.
  if (!showsOwn && !allToggle->IsOn()) co_return Error;
  Activate(addCustomButton, showsOwn);
  Activate(ShowsGroups() ? noItemsYetGrpLabel : noItemsYetPointsLabel, true);
  // The hints are ordered as all points, favourites, groups, so that groups take index 2 and
  // favourites 1. A shorter list makes at() throw.
  nothingFoundHint->Show(nothingFoundHints.at(ShowsGroups() ? 2 : ShowsFavorites() ? 1 : 0));
  co_return ShowsGroups() ? LoadGroupList()
  : ShowsFavorites()      ? LoadFavoritesList()
                          : LoadAllList();
}

PageDataRequestStatus Page::LoadGroupList() {
  return Show<&Page::PointCombinationList_OnClickedItem>(
      groups_, SelectionObjectGroupManager::Get().GetAllSelectionGroups(), groupsListView);
}

PageDataRequestStatus Page::LoadFavoritesList() {
  return Show<&Page::ClickPoint>(favorites_, FavoriteSelectionObjectsManager::Get().GetFavorites(),
                                 favoritesListView);
}

PageDataRequestStatus Page::LoadAllList() {
  std::vector<Point> points;
  for (const auto& category : selectionCategoriesToUse) {
    if (!category) continue;
    const auto& ofCategory = category->GetSelectionObjectReferences();
    points.insert(points.end(), ofCategory.begin(), ofCategory.end());
  }
  return Show<&Page::ClickPoint>(all_, std::move(points), allPointsListView);
}

// Gives nullptr while groups are listed, and also before the first load. The groups toggle stays
// on while the points of one group are shown, so those points are not searched.
auto Page::ShownPoints() const -> SearchableListData<Point>* {
  if (ShowsFavorites()) return favorites_.data.get();
  return !ShowsGroups() && allToggle->IsOn() ? all_.data.get() : nullptr;
}

void Page::SearchByKeyword(const std::string& keyword) {
  if (ShowsGroups() && groups_.data) groups_.data->FilterByKeyword(keyword);
  if (auto* points = ShownPoints()) points->FilterByKeyword(keyword);
}

void Page::SelectFirst(const std::string& keyword) {
  // Without this, Enter in an empty field would select the first point of the unfiltered list.
  if (keyword.empty()) return;
  if (ShowsGroups()) {
    if (groups_.data && groups_.data->GetListCount() > 0) {
      PointCombinationList_OnClickedItem(groups_.data->GetListItem(0), "default", nullptr);
    }
  } else if (const auto* points = ShownPoints(); points && points->GetListCount() > 0) {
    ClickPoint(points->GetListItem(0), "default", nullptr);
  }
}

void Page::ResetSearch() {
  // Set silently, so that SearchByKeyword doesn't run for the cleared field; the lists that can be
  // searched are cleaned directly below.
  searchField->SetTextSilently("");
  if (groups_.data) groups_.data->CleanList();
  if (favorites_.data) favorites_.data->CleanList();
  if (all_.data) all_.data->CleanList();
}

// Callers turn on what they need after this call: the load does so with a label for missing items,
// a tap on a group with the return button.
void Page::TurnOffLists() {
  for (const auto& view :
       {favoritesListView, allPointsListView, groupsListView, groupPointsListView}) {
    Activate(view, false);
  }
  Activate(showIfSearchNothingFound, false);
  Activate(noItemsYetGrpLabel, false);
  Activate(noItemsYetPointsLabel, false);
  Activate(returnButton, false);
}

void Page::ClickPoint(const Point& point, const std::string& action, SceneObject*) {
  if (action != "default") return;
  // The page stays open if the point could not be selected.
  if (SelectionManager::Get().SearchSelect(point->completeCleanName, true)) TweenOutVoid();
}

void Page::PointCombinationList_OnClickedItem(const SelectionGroup& group,
                                              const std::string& action, SceneObject*) {
  if (action != "default") return;
  if (!group || group->selection.empty()) {
    Log::Error("data is null");
    return Tell(somethingWentWrong.Value());
  }
  // This has to come before the return button is turned on, since it turns that button off as
  // well. A group without points has returned above, so the list stays as it was.
  TurnOffLists();
  ResetSearch();
  TurnOffUIStates();
  Activate(searchField, false);
  Activate(returnButton, true);
  Activate(addCustomButton, false);
  ShowAsHeader(*group, groupTitle, groupCautions);
  Show<&Page::ClickPoint>(groupPoints_, group->GetSelectionObjectReferences(), groupPointsListView);
  // The status from Show is dropped here, as no load is waiting for it. The success state is
  // therefore turned on by hand, after TurnOffUIStates.
  showOnSucces->SetActive(true);
}
