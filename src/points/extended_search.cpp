/*
 * Shows the data set chosen in the dropdown as a searchable tree and opens an entry's points on a
 * second page. A display runs LoadAndDisplayPageData, which clears the search, hides the lists,
 * waits a frame and fills the chosen set through Show. The trees are made on first showing and
 * kept in trees_ by data set; search, folding and layout updates reach the chosen one through
 * ChosenTree. Since the dropdown's index is cast to DataSet, options, hints and enumerators must
 * share one order.
 */
#include "points/extended_search.h"

#include <algorithm>

#include "body/selection/selection_manager.h"
#include "collections/favourites/favorites_manager.h"
#include "collections/groups/selection_groups.h"
#include "collections/notes/note_manager.h"
#include "collections/notes/note_opener.h"
#include "interface/popups/questions.h"
#include "interface/screen/screen_events.h"
#include "points/point_groups.h"
#include "points/point_table.h"
#include "shell/side_menu_tweening_manager.h"

using Page = ExtendedSearchPageDisplayer_acupuncture;

namespace {

// A group that is named comes before those that only hold a point of such a name, and first of all
// one with a word that begins so.
void SortByName(SelectionObjectList& groups, const std::string& keyword) {
  const auto& known = PointGroupManager::Get().GetAllPointGroups();
  const PlainLetters letters(keyword);
  std::ranges::sort(groups.items, {}, [&](const auto& group) {
    const PlainLetters name(group.category);
    // False sorts before true. A group with a word that begins with the keyword gets (false,
    // false), one that merely contains it (true, false), any other (true, true). Ties follow the
    // order of the known groups; a title not among them gets end() and comes last.
    return std::tuple(!name.HasWordWith(letters), !name.Contains(letters),
                      std::ranges::find(known, group.category, &PointGroupData::title));
  });
}

}  // namespace

// Hides the item type, so that one map can hold the trees of points, groups and notes.
struct Page::AnyTree {
  virtual ~AnyTree() = default;
  virtual void Filter(const std::string& keyword) = 0;
  virtual void SetExpanded(bool expanded) = 0;
  virtual bool IsFolded() const = 0;
  virtual void UpdateList() = 0;
};

template <class T>
struct Page::Tree : AnyTree {
  explicit Tree(ListView* view) : displayer(view) {}
  void Filter(const std::string& next) override {
    // exchange stores the new keyword and returns the old one, so a repeated keyword costs no
    // second filtering.
    if (std::exchange(keyword, next) != next) data->FilterByKeyword(next, true, true);
  }
  void SetExpanded(bool expanded) override {
    expanded ? displayer.ExpandAll() : displayer.CollapseAll();
  }
  bool IsFolded() const override {
    // An empty list doesn't count as folded.
    return displayer.GetTotalItemCount() > 0 && !displayer.IsAnyExpanded();
  }
  void UpdateList() override { displayer.UpdateList(); }

  // Set by Show right after the tree is made. Standing before displayer, it is destroyed after it.
  std::shared_ptr<SearchableCategorizedList<T>> data;
  TreeViewDataDisplayer<T> displayer;
  std::string keyword;
};

// Both are defined here because the map's unique_ptr needs AnyTree complete, and the header only
// declares it.
Page::ExtendedSearchPageDisplayer_acupuncture() = default;
ExtendedSearchPageDisplayer_acupuncture::~ExtendedSearchPageDisplayer_acupuncture() = default;

FIELDS_OF(Page, PageDisplayer, dropDownOptions, categoryDropdown, searchInputfield,
          showIfSearchNothingFound, nothingFoundHint, nothingFoundHints, showIfNoNotesYet,
          primaryPage, secundaryPage, returnButtonSecundaryList, secundaryPage_infoLabel,
          secundaryPage_cautionsLabel, collapseAllEvent, expandAllEvent, foldIcon,
          somethingWentWrong, selectionCategoriesToUse, allPointsListView,
          pointCombinationMainListView, pointCombinationSubListView, pointGroupsListView,
          notesListView, functionsMainListView, indicationsMainListView)

void Page::OnCreate() {
  PageDisplayer::OnCreate();
  ListenForLife<&Page::Display>(categoryDropdown->OnValueChanged);
  ListenForLife<&Page::SearchByKeyword>(searchInputfield->OnValueChanged);
  // Coming back from the second page takes a full display, since opening an entry cleared the
  // search and hid the lists.
  if (returnButtonSecundaryList) ListenForLife<&Page::Display>(returnButtonSecundaryList->Notify());
  if (collapseAllEvent) ListenForLife<&Page::CollapseAll>(collapseAllEvent->Notify());
  if (expandAllEvent) ListenForLife<&Page::ExpandAll>(expandAllEvent->Notify());
}

void Page::OnEnable() {
  PageDisplayer::OnEnable();
  // The language may have changed while the page was disabled and not listening.
  SetCategories();
  ListenWhileEnabled<&Page::UpdateListDisplay>(ScreenEvents::OnAllScreenChanges);
  ListenWhileEnabled<&Page::OnLanguageChanged>(LocalizationManager::Get().OnNewLanguageLoaded);
  ListenWhileEnabled<&Page::OnNotesChanged>(NoteManager::OnNoteChanges);
}

void Page::OnLanguageChanged() {
  SetCategories();
  Display();
}

void Page::OnNotesChanged() {
  // Other sets don't show notes, and choosing Notes reads them afresh.
  if (Chosen() == DataSet::Notes) Display();
}

void Page::SetCategories() {
  std::vector<std::string> names;
  for (const auto& option : dropDownOptions) names.push_back(option.Value());
  categoryDropdown->SetOptions(std::move(names));
}

Task<PageDataRequestStatus> Page::LoadAndDisplayPageData(CancellationToken localToken) {
  ResetSearch();
  TurnOffLists();
  primaryPage->SetActive(true);
  secundaryPage->SetActive(false);
  co_await NextFrame{};
  // A newer display may have cancelled this one during the frame; throwing here keeps it from
  // filling a list.
  localToken.ThrowIfCancelled();
  nothingFoundHint->Show(nothingFoundHints.at(static_cast<size_t>(Chosen())));
  if (showOnSucces) showOnSucces->SetActive(true);  // rows are measured as they are filled
  const auto status = ShowChosenSet();
  SearchByKeyword(searchInputfield->Text());  // what was typed meanwhile
  co_return status;
}

// Point groups alone report Empty. Notes have a hint of their own, and the other sets return
// Success whatever Show says.
PageDataRequestStatus Page::ShowChosenSet() {
  switch (Chosen()) {
    case DataSet::Points:
      Show<&Page::AllPointsList_OnClickedItem>(AllPoints(), allPointsListView);
      break;
    case DataSet::Combinations:
      Show<&Page::PointCombinationList_OnClickedItem>(
          PointCombinationManager::Get().GetPointCombitionsAndCustomPointCombinations(),
          pointCombinationMainListView);
      break;
    case DataSet::PointGroups:
      // Kept, so that SortByName can reorder the very list the tree shows.
      if (!pointGroups_) pointGroups_ = PointGroupManager::Get().GetCategorizedListData();
      if (Show<&Page::AllPointsList_OnClickedItem>(pointGroups_, pointGroupsListView)) break;
      return PageDataRequestStatus::Empty;
    case DataSet::Functions:
      Show<&Page::PointCombinationList_OnClickedItem>(
          PointFunctionsManager::Get().GetCustomAndPredifined(), functionsMainListView);
      break;
    case DataSet::Indications:
      Show<&Page::PointCombinationList_OnClickedItem>(
          PointIndicationsManager::Get().GetCustomAndPredifined(), indicationsMainListView);
      break;
    case DataSet::Notes:
      showIfNoNotesYet->SetActive(
          !Show<&Page::NotesList_OnClickedItem>(NoteManager::Get().GetNotes(), notesListView));
      break;
  }
  return PageDataRequestStatus::Success;
}

template <auto Clicked, class T>
bool Page::Show(std::shared_ptr<SearchableCategorizedList<T>> data, const Ref<ListView>& view) {
  if (data->IsEmpty()) return false;
  for (const T& item : data->GetAllItems()) item->ClearHighlight();  // the quick list shares some
  auto& known = trees_[Chosen()];
  if (!known) {
    auto made = std::make_unique<Tree<T>>(view.Get());
    // Added only when the tree is made; adding it on each showing would call the page several
    // times per tap.
    made->displayer.OnClickedItem.template Add<Clicked>(this);
    known = std::move(made);
  }
  // The cast holds because ShowChosenSet shows each data set with one item type.
  auto& tree = static_cast<Tree<T>&>(*known);
  tree.data = std::move(data);
  // Text typed during the awaited frame may have filtered the old list by "st". Without clearing,
  // Filter would take "st" as already applied and leave the new list whole.
  tree.keyword.clear();
  tree.displayer.Setup(tree.data, showIfSearchNothingFound.Get());
  tree.displayer.Display();
  return true;
}

std::shared_ptr<SelectionObjectList> Page::AllPoints() const {
  auto points = FavoriteSelectionObjectsManager::Get().GetFavoritesSearchableCategorizedList();
  for (const auto& category : selectionCategoriesToUse) {
    if (!category) continue;
    points->AddCategory(category->longName.Value(), category->GetSelectionObjectReferences(), true);
  }
  return points;
}

Page::AnyTree* Page::ChosenTree() const {
  // find, unlike [], adds no null entry for a set that hasn't been shown.
  const auto found = trees_.find(Chosen());
  return found == trees_.end() ? nullptr : found->second.get();
}

void Page::SearchByKeyword(const std::string& keyword) {
  // Sorted first, so the filter runs over the groups in their new order.
  if (pointGroups_ && Chosen() == DataSet::PointGroups) SortByName(*pointGroups_, keyword);
  if (AnyTree* tree = ChosenTree()) tree->Filter(keyword);
}

// A tree shows itself when its filter goes, so the lists have to be turned off after this.
void Page::ResetSearch() {
  searchInputfield->SetTextSilently("");
  if (pointGroups_) SortByName(*pointGroups_, "");
  // All trees, not only the chosen one, so that none keeps an old filter when its set is chosen
  // later.
  for (const auto& [set, tree] : trees_) tree->Filter("");
}

void Page::TurnOffLists() {
  for (const auto& view :
       {allPointsListView, pointCombinationMainListView, pointCombinationSubListView,
        pointGroupsListView, notesListView, functionsMainListView, indicationsMainListView}) {
    // All seven views are used unchecked and have to be assigned.
    view->object->SetActive(false);
  }
  showIfSearchNothingFound->SetActive(false);
  showIfNoNotesYet->SetActive(false);
}

void Page::CollapseAll() {
  if (AnyTree* tree = ChosenTree()) tree->SetExpanded(false);
}
void Page::ExpandAll() {
  if (AnyTree* tree = ChosenTree()) tree->SetExpanded(true);
}
void Page::FoldOrUnfold() {
  // One open header is enough to collapse: with one of three open, the first call folds it and the
  // next unfolds all three.
  if (const AnyTree* tree = ChosenTree()) tree->IsFolded() ? ExpandAll() : CollapseAll();
}
void Page::UpdateListDisplay() {
  if (AnyTree* tree = ChosenTree()) tree->UpdateList();
}

// Headers fold and unfold without a word to the page.
void Page::OnLateFrame() {
  const AnyTree* tree = ChosenTree();
  const std::string name = tree && tree->IsFolded() ? "unfold_more" : "unfold_less";
  // Runs each frame, so the icon is set only when its name changes.
  if (foldIcon && foldIcon->name != name) foldIcon->SetName(name);
}

bool Page::SelectSelectionObject(const std::string& completeCleanName) {
  // On failure the menu stays open.
  if (!SelectionManager::Get().SearchSelect(completeCleanName, true)) return false;
  if (const auto menu = SideMenuTweeningManager::Instance()) menu->SetMainMenu(false);
  return true;
}

void Page::AllPointsList_OnClickedItem(const Point& point, const std::string&, SceneObject*) {
  SelectSelectionObject(point->completeCleanName);
}

void Page::NotesList_OnClickedItem(const std::shared_ptr<Note>& note, const std::string&,
                                   SceneObject*) {
  const NoteCategory page = note->category;  // the row may be gone with the menu
  const auto opener = NoteOpener::Instance();
  // The note is opened only after its point was selected; without an opener the tap still selects.
  if (SelectSelectionObject(note->associatedSelectionObjectCompleteCleanName) && opener) {
    opener->Open(page);
  }
}

void Page::PointCombinationList_OnClickedItem(const SelectionGroup& clicked, const std::string&,
                                              SceneObject*) {
  const SelectionGroup entry = clicked;  // its row gets another one when the filter goes
  if (!entry || entry->selection.empty()) {
    Log::Error("data is null");
    return Tell(somethingWentWrong.Value());
  }
  ResetSearch();
  TurnOffLists();
  TurnOffUIStates();
  primaryPage->SetActive(false);
  secundaryPage->SetActive(true);
  ShowAsHeader(*entry, secundaryPage_infoLabel, secundaryPage_cautionsLabel);
  if (!entryDisplayer_) {
    // Made once and refilled for later entries, so the click handler is added once.
    entryDisplayer_ = std::make_unique<ListDataDisplayer<Point>>(pointCombinationSubListView.Get());
    entryDisplayer_->OnClickedItem.Add<&Page::AllPointsList_OnClickedItem>(this);
  }
  entryDisplayer_->Setup(entry->GetSelectionObjectReferences());
  entryDisplayer_->Display();
  if (showOnSucces) showOnSucces->SetActive(true);
}
