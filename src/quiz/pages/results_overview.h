/*
 * Declares the page that lists stored results, the row for one of them, and the component that
 * deletes them all. A tap travels from the list to the page, which hands the result to the
 * question page and raises OnClickedElement; OnQuizOverviewItemClicked passes that on as a
 * MonoEvent. Rows and the delete button work on the quiz managers, and the page learns of changes
 * through QuizResultChanges.
 */
#pragma once
#include "engine/ui/image.h"
#include "interface/lists/list_displayers.h"
#include "quiz/pages/question_results.h"

// Lists the stored results, newest first.
class QuizOverviewResultsPage : public PageDisplayer {
 public:
  FIELDS(PageDisplayer, questionResultsPage, quizResultsListView)
  Ref<SetQuestionResultsPage> questionResultsPage;  // gets the one that is tapped
  Ref<ListView> quizResultsListView;
  // Raised after questionResultsPage has got its result, so a listener can display that page at
  // once.
  Event<> OnClickedElement;

  void QuizResultChanges();
  void OnCreate() override;

 protected:
  bool IsAlreadyGottenSuccesfully() override { return gottenSuccesfully_; }
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  void QuizResultsListDisplayer_OnClickedItem(const QuizResult& result, const std::string& action,
                                              SceneObject* row);

  // Set by a load that found results, and cleared by QuizResultChanges to have them loaded again.
  bool gottenSuccesfully_ = false;
  // Empty until the first load that finds results. It stays afterwards, together with its click
  // handler.
  std::optional<ListDataDisplayer<QuizResult>> quizResultDataDisplayer_;
};

// Turns the page's own event into a MonoEvent, so that components which take a Ref<MonoEvent> can
// react to a tapped result.
class OnQuizOverviewItemClicked : public MonoEvent {
 public:
  FIELDS(MonoEvent, quizOverviewResultsPage)
  OwnRef<QuizOverviewResultsPage> quizOverviewResultsPage;
  void OnCreate() override {
    ListenForLife<&MonoEvent::NotifyNow>(quizOverviewResultsPage->OnClickedElement);
  }
};

// The row of one result. A swipe deletes it, if the user is sure.
class QuizResultElement : public DisplayListElement<QuizResult> {
 public:
  FIELDS(DisplayListElement, headerLabel, dateLabel, scoreLabel, finishedQuizInMinLabel,
         categoriesLabel, passedGo, failedGo, selectionCategoryIcon, dot, finishedQuizInMinText,
         outofText, correctText, selectionCategoriesText, bodypartCategoriesText, tagCategoriesText,
         sureYouWantToDeleteItemText, deletingItemLoadingText, failedToDeleteItemPopupText,
         showBodyCategories, showtags)
  Ref<SceneObject> headerLabel, dateLabel, scoreLabel, finishedQuizInMinLabel, categoriesLabel;
  // SetItemData shows one of them and hides the other, depending on IsPassed.
  Ref<SceneObject> passedGo, failedGo;
  // Icon and dot may each be left unset; ShowFirstCategory checks for that.
  Ref<SceneObject> selectionCategoryIcon;  // both are for the first category
  Ref<Image> dot;
  LocalizeableStringValue finishedQuizInMinText, outofText, correctText;
  LocalizeableStringValue selectionCategoriesText, bodypartCategoriesText, tagCategoriesText;
  LocalizeableStringValue sureYouWantToDeleteItemText, deletingItemLoadingText,
      failedToDeleteItemPopupText;
  // Each adds a line of its own, and either one also puts a caption before the categories.
  bool showBodyCategories = false, showtags = false;  // in the label of categories

  void SetItemData(const QuizResult& result) override;
  // The item is read here, before the user is asked, and nothing waits for the outcome.
  void DeleteItem() { Delete(GetItemData()).Forget(); }

 protected:
  void OnClickEvent(const std::string& id) override;

 private:
  void ShowCategories(const QuizResultData& result) const;
  // Accepts an empty id, for a result without categories.
  void ShowFirstCategory(const std::string& id) const;
  Task<> Delete(QuizResult result) const;  // the row may show another one meanwhile
};

// Deletes all stored quiz data once the user agrees. If the storage fails, a popup says so and the
// list in memory is kept.
class DeleteAllQuizResults : public Component {
 public:
  FIELDS(Component, deleteAllResultsEvent, sureWantToDeleteAllResultsPopupMssg, failedPopupMssg)
  Ref<MonoEvent> deleteAllResultsEvent;
  LocalizeableStringValue sureWantToDeleteAllResultsPopupMssg, failedPopupMssg;

  void DeleteAllResults() { AskAndDelete().Forget(); }
  void OnCreate() override;

 private:
  Task<> AskAndDelete() const;
};

// Pictures for categories. Rows take theirs from the categories themselves.
struct QuizResultCategoryImageItem {
  std::string id;
  Ref<Texture> texture;
  RECORD_FIELDS(id, texture)
};
class QuizResultCategoryImage : public Component {
 public:
  FIELDS(Component, image, items)
  Ref<SceneObject> image;
  std::vector<QuizResultCategoryImageItem> items;
  void SetCategorySelectionCategoryImage(const std::string& /*selectionCategoryUniqueID*/) {}
};
