#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "body/selection/selection_category.h"
#include "collections/groups/selection_group.h"
#include "collections/notes/note.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/icon.h"
#include "engine/ui/input_field.h"
#include "interface/lists/list_displayers.h"
#include "interface/pages/pages.h"
#include "localization/interface_localizers.h"

// The side menu's search through points, combinations, point groups, functions, indications and
// notes, each a tree of its own. A tap on a point or a note selects the point; one on any other
// entry lists its points on a second page.
class ExtendedSearchPageDisplayer_acupuncture : public PageDisplayer {
 public:
  ExtendedSearchPageDisplayer_acupuncture();
  ~ExtendedSearchPageDisplayer_acupuncture() override;
  void VisitFields(FieldVisitor& visit) override;
  OPERATIONS(PageDisplayer, CollapseAll, ExpandAll, FoldOrUnfold)

  std::vector<LocalizeableStringValue> dropDownOptions;
  Ref<AnyDropdown> categoryDropdown;
  Ref<AnyInputField> searchInputfield;
  Ref<SceneObject> showIfSearchNothingFound, showIfNoNotesYet;
  Ref<LocalizeLabel> nothingFoundHint;
  std::vector<LocalizeableStringValue> nothingFoundHints;  // for each of the dropdown's options
  Ref<SceneObject> primaryPage, secundaryPage;
  Ref<MonoEvent> returnButtonSecundaryList;
  Ref<Label> secundaryPage_infoLabel, secundaryPage_cautionsLabel;
  Ref<MonoEvent> collapseAllEvent, expandAllEvent;
  Ref<Icon> foldIcon;  // says what FoldOrUnfold would do
  LocalizeableStringValue somethingWentWrong;
  SelectionCategories selectionCategoriesToUse;
  Ref<ListView> allPointsListView, pointCombinationMainListView, pointCombinationSubListView;
  Ref<ListView> pointGroupsListView, notesListView, functionsMainListView, indicationsMainListView;

  void SetCategories();
  void SearchByKeyword(const std::string& keyword);
  void ResetSearch();
  void TurnOffLists();
  void CollapseAll();
  void ExpandAll();
  void FoldOrUnfold();
  void UpdateListDisplay();
  bool SelectSelectionObject(const std::string& completeCleanName);  // and closes the menu

  void OnCreate() override;
  void OnEnable() override;
  void OnLateFrame() override;

 protected:
  bool IsAlreadyGottenSuccesfully() override { return false; }
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  enum class DataSet { Points, Combinations, PointGroups, Functions, Indications, Notes };
  using Point = std::shared_ptr<SelectionObjectReference>;
  struct AnyTree;  // a data set with its displayer
  template <class T>
  struct Tree;

  DataSet Chosen() const { return static_cast<DataSet>(categoryDropdown->Index()); }
  AnyTree* ChosenTree() const;  // nothing until it has been shown
  PageDataRequestStatus ShowChosenSet();
  // False if there is nothing in it. Its rows tell their clicks to an operation of this page.
  template <auto Clicked, class T>
  bool Show(std::shared_ptr<SearchableCategorizedList<T>> data, const Ref<ListView>& view);
  std::shared_ptr<SelectionObjectList> AllPoints() const;

  // The first also serves the other lists of points, the third functions and indications.
  void AllPointsList_OnClickedItem(const Point& point, const std::string& action, SceneObject* row);
  void NotesList_OnClickedItem(const std::shared_ptr<Note>& note, const std::string& action,
                               SceneObject* row);
  void PointCombinationList_OnClickedItem(const SelectionGroup& entry, const std::string& action,
                                          SceneObject* row);
  void OnLanguageChanged();
  void OnNotesChanged();

  std::map<DataSet, std::unique_ptr<AnyTree>> trees_;
  std::shared_ptr<SelectionObjectList> pointGroups_;
  std::unique_ptr<ListDataDisplayer<Point>> entryDisplayer_;
};
