#pragma once
#include <memory>
#include <string>
#include <vector>

#include "body/selection/selection_category.h"
#include "collections/groups/selection_groups.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "interface/lists/list_displayers.h"
#include "interface/pages/pages.h"
#include "kit/events/quillary_button.h"
#include "localization/interface_localizers.h"

// A small list in which a point is found by a few letters: all points, the favourites, or the
// user's own groups and the points of one of them. A tap on a point selects it and closes the page.
class QuickSearchPageDisplayer_acupuncture : public PageDisplayer {
 public:
  FIELDS(PageDisplayer, groupToggle, favoritesToggle, allToggle, addCustomButton,
         selectionCategoriesToUse, favoritesListView, allPointsListView, groupsListView,
         groupPointsListView, returnButton, groupTitle, groupCautions, searchField,
         showIfSearchNothingFound, nothingFoundHint, nothingFoundHints, noItemsYetGrpLabel,
         noItemsYetPointsLabel, somethingWentWrong)
  // The first one that is on says what is listed.
  Ref<Toggle> groupToggle, favoritesToggle, allToggle;
  Ref<SceneObject> addCustomButton;  // to what the user can add to
  SelectionCategories selectionCategoriesToUse;
  Ref<ListView> favoritesListView, allPointsListView, groupsListView, groupPointsListView;
  Ref<QuillaryButton> returnButton;  // from the points of a group
  Ref<Label> groupTitle, groupCautions;
  Ref<AnyInputField> searchField;
  Ref<SceneObject> showIfSearchNothingFound, noItemsYetGrpLabel, noItemsYetPointsLabel;
  Ref<LocalizeLabel> nothingFoundHint;
  std::vector<LocalizeableStringValue> nothingFoundHints;  // for all points, favourites and groups
  LocalizeableStringValue somethingWentWrong;

  void SearchByKeyword(const std::string& keyword);
  void SelectFirst(const std::string& keyword);  // of what the keyword has found
  void ResetSearch();
  void TurnOffLists();

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;

 protected:
  bool IsAlreadyGottenSuccesfully() override { return false; }
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  using Point = std::shared_ptr<SelectionObjectReference>;
  template <class T>
  struct List {
    std::shared_ptr<SearchableListData<T>> data;
    std::unique_ptr<ListDataDisplayer<T>> displayer;
  };
  // Shows a list in its view; rows tell their clicks to an operation of this page.
  template <auto Clicked, class T>
  PageDataRequestStatus Show(List<T>& list, std::vector<T> items, const Ref<ListView>& view);
  PageDataRequestStatus LoadGroupList();
  PageDataRequestStatus LoadFavoritesList();
  PageDataRequestStatus LoadAllList();
  bool ShowsGroups() const { return groupToggle && groupToggle->IsOn(); }
  bool ShowsFavorites() const {
    return !ShowsGroups() && favoritesToggle && favoritesToggle->IsOn();
  }
  SearchableListData<Point>* ShownPoints() const;  // that can be searched, or nothing
  void ClickPoint(const Point& point, const std::string& action, SceneObject*);
  void PointCombinationList_OnClickedItem(const SelectionGroup& group, const std::string& action,
                                          SceneObject*);
  void OnOpenMainMenu() { TweenOutVoid(); }

  List<Point> all_, favorites_, groupPoints_;
  List<SelectionGroup> groups_;
};
