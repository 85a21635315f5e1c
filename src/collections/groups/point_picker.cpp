/*
 * Loads the points of the chosen categories into a searchable list and passes a clicked one on.
 * The page builds the list at the first display and again after a change of language; searching
 * then filters the list that is there. The popup connects its input field to the search, and keeps
 * the listener of the latest Open for the next click.
 */
#include "collections/groups/point_picker.h"

#include "kit/core/app_state.h"

// The references are the page's own, so that its search marks nothing in other lists.
bool PointListPage::IsAlreadyGottenSuccesfully() {
  return displayer_ && language_ == appState.languageISO;
}

Task<PageDataRequestStatus> PointListPage::LoadAndDisplayPageData(CancellationToken) {
  if (IsAlreadyGottenSuccesfully()) co_return PageDataRequestStatus::Success;
  language_ = appState.languageISO;
  SelectionObjectReferences points;
  for (const auto& category : selectionCategoriesToUse) {
    if (!category) continue;
    for (const auto& point : category->GetSelectionObjectReferences()) {
      points.push_back(std::make_shared<SelectionObjectReference>(point->completeCleanName));
    }
  }
  // If this happens at the first load, there is still no displayer, so the next display tries
  // again.
  if (points.empty()) co_return PageDataRequestStatus::Empty;
  points_ = std::make_shared<SearchableListData<Point>>(std::move(points));
  displayer_ = std::make_unique<ListDataDisplayer<Point>>(selectionObjectsListView.Get());
  // The click passes on a copy of the shared pointer, so the point lives until its handler
  // returns, even if the list is replaced meanwhile.
  displayer_->OnClickedItem.Connect(
      this, [this](const Point& point, const auto&, auto*) { OnPointClicked(Point(point)); });
  displayer_->Setup(points_, showIfNothingFound.Get());
  displayer_->Display();
  co_return PageDataRequestStatus::Success;
}

void PointListPage::Search(const std::string& keyword) {
  if (points_) points_->FilterByKeyword(keyword);
}

void PointListPage::ClickFirst(const std::string& keyword) {
  // Without the test for an empty keyword, confirming an empty field would choose the first point
  // of the unfiltered list.
  if (!keyword.empty() && points_ && points_->GetListCount() > 0) {
    OnPointClicked(points_->GetListItem(0));
  }
}

void AddSelectionObjectPopup::OnCreate() {
  PointListPage::OnCreate();
  instance_ = this;
  ListenForLife<&PointListPage::Search>(searchInputfield->OnValueChanged);
  ListenForLife<&PointListPage::ClickFirst>(searchInputfield->OnEntered);
}

void AddSelectionObjectPopup::Open(std::function<void(const Point&)> listener) {
  searchInputfield->SetText("");
  TweenInVoid();
  Display();
  if (IsAlreadyGottenSuccesfully()) selectionObjectsListView->MoveTo(0);
  selectionChosenListener_ = std::move(listener);
}

void AddSelectionObjectPopup::OnPointClicked(const Point& point) {
  TweenOutVoid();
  // The listener is copied before the call, because it may open the popup again and so replace the
  // stored one while it is still running.
  if (const auto listener = selectionChosenListener_) listener(point);
}
