/*
 * Fills the list of stored quiz results, writes each row, and deletes one result or all of them.
 * The page takes the results from the result manager, sets up a list displayer with them, and
 * passes a tapped one on to the page of its questions. Deleting asks the user first, then changes
 * the storage, and only then the list held by the result manager. The page listens to that
 * manager's change event, so rows don't call the page themselves.
 */
#include "quiz/pages/results_overview.h"

#include "engine/render/texture.h"
#include "interface/popups/loading_screens.h"
#include "interface/popups/questions.h"
#include "interface/texts/point_links.h"
#include "quiz/pages/result_names.h"
#include "quiz/run/optional_pieces.h"
#include "quiz/run/quiz_manager.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/formats.h"
#include "utilities/text/text.h"

using optional_piece::Show;
using UILabelUtilities::SetLabelText;

namespace {

// Names "A" and "B" give "<i>A,B</i>". The text for none is used as it is, so it has to bring its
// own tags and spaces.
std::string Listed(const result_names::Names& names, const char* ifNone) {
  return names.empty() ? ifNone : "<i>" + Join(names, ",") + "</i>";
}

// The overview first: it must never name a quiz whose questions are gone.
Task<bool> DeleteStored(QuizResult result) {
  const QuizManager& quiz = QuizManager::Get();
  QuizResults rest = co_await quiz.resultdataManager->GetLatestQuizResultData();
  // If the result is no longer in the list, nothing is saved or deleted, and the false makes the
  // caller tell the user.
  if (!std::erase(rest, result)) co_return false;
  const bool isStored = co_await quiz.storageManager->SaveAllQuizResultDataList(rest);
  // The folder goes only once the shorter list is saved. If just the folder can't be deleted, that
  // is logged and the deletion still counts as done.
  if (isStored && !quiz.storageManager->DeleteQuizQuestionsFolder(result->quizQuestionsFolder)) {
    Log::Error("Failed to delete associated quiz question folder: " + result->quizQuestionsFolder);
  }
  quiz.resultdataManager->OverwriteCurrentQuizResultList(rest);
  co_return true;
}

}  // namespace

void QuizOverviewResultsPage::OnCreate() {
  PageDisplayer::OnCreate();
  ListenForLife<&QuizOverviewResultsPage::QuizResultChanges>(
      QuizManager::Get().resultdataManager->OnQuizResultChanges);
}

void QuizOverviewResultsPage::QuizResultChanges() {
  // IsAlreadyGottenSuccesfully answers with this flag, so it must be cleared before Display. A
  // page that isn't active is only marked here and not drawn.
  gottenSuccesfully_ = false;
  if (object->IsActive()) Display();
}

Task<PageDataRequestStatus> QuizOverviewResultsPage::LoadAndDisplayPageData(CancellationToken) {
  const QuizResults& results = QuizManager::Get().resultdataManager->allQuizResultData;
  // Leaves gottenSuccesfully_ unset, so an empty list doesn't count as gotten.
  if (results.empty()) co_return PageDataRequestStatus::Empty;
  // Made once and then kept: the click handler is added along with it, and adding it at every load
  // would make one tap count several times.
  if (!quizResultDataDisplayer_) {
    quizResultDataDisplayer_.emplace(quizResultsListView.Get())
        .OnClickedItem.Add<&QuizOverviewResultsPage::QuizResultsListDisplayer_OnClickedItem>(this);
  }
  quizResultDataDisplayer_->Setup(results);
  quizResultDataDisplayer_->Display();
  gottenSuccesfully_ = true;
  co_return PageDataRequestStatus::Success;
}

void QuizOverviewResultsPage::QuizResultsListDisplayer_OnClickedItem(const QuizResult& result,
                                                                     const std::string& action,
                                                                     SceneObject*) {
  if (action != "default") return;
  Log::Info("click event: " + action);
  // The page needs its result before OnClickedElement is raised, since a listener may open it
  // right away.
  questionResultsPage->Setup(result);
  OnClickedElement();
}

void QuizResultElement::SetItemData(const QuizResult& result) {
  DisplayListElement::SetItemData(result);
  if (!result) return Log::Error("no result data gotten for element");
  Show(passedGo, result->IsPassed());
  Show(failedGo, !result->IsPassed());
  SetLabelText(finishedQuizInMinLabel.Get(),
               Format("{0}: <b>{1}</b>", {finishedQuizInMinText.Value(), result->GetTimeTaken()}));
  SetLabelText(scoreLabel.Get(), Format("<b>{0}</b> {1} <b>{2}</b> {3}",
                                        {result->nrCorrectlyAnswered, outofText.Value(),
                                         result->totalNrQuestions, correctText.Value()}));
  // Without a date, or if GetStart yields nothing, the label is emptied, so a row that is used
  // again doesn't keep the date of its former result.
  const auto start = result->date.empty() ? std::nullopt : result->GetStart();
  SetLabelText(dateLabel.Get(), start ? DateTimeUtilities::GetTimeSinceString(*start) : "");
  const auto& ids = result->selectionCategoryUniqueIDs;
  // A result without categories passes an empty id on, so that the dot and the icon are still set
  // anew.
  ShowFirstCategory(ids.empty() ? "" : ids.front());
  ShowCategories(*result);
}

void QuizResultElement::ShowFirstCategory(const std::string& id) const {
  if (dot) dot->SetColor(MeridianColor(id));
  if (!selectionCategoryIcon) return;
  const auto* category = SelectionCategoryManager::Get().GetFromIdentifier(id);
  // Null if the category is unknown or has no icon. The null then hides the icon's object in the
  // SetActive call below.
  Texture* icon = category ? category->icon.Get() : nullptr;
  selectionCategoryIcon->SetActive(icon);
  if (icon) UIImageUtilities::SetUIImage(*selectionCategoryIcon, icon);
}

void QuizResultElement::ShowCategories(const QuizResultData& result) const {
  const auto categories = result_names::OfCategories(result);
  SetLabelText(headerLabel.Get(), result_names::Header(categories));
  if (!categoriesLabel) return;
  constexpr const char* all = " <i>all+</i>";
  // The caption is needed only to tell the categories from the lines for regions or tags. With
  // both switches off, the label holds the bare list.
  std::string text = showtags || showBodyCategories ? selectionCategoriesText.Value() + ": " : "";
  text += Listed(categories, " -");
  if (showBodyCategories) {
    text +=
        "\n" + bodypartCategoriesText.Value() + ": " + Listed(result_names::OfRegions(result), all);
  }
  if (showtags) {
    text += "\n" + tagCategoriesText.Value() + ": " + Listed(result_names::OfTags(result), all);
  }
  SetLabelText(categoriesLabel.Get(), text);
}

void QuizResultElement::OnClickEvent(const std::string& id) {
  DisplayListElement::OnClickEvent(id);
  if (id == "swipedRight") DeleteItem();
}

Task<> QuizResultElement::Delete(QuizResult result) const {
  if (!co_await AskToDelete(sureYouWantToDeleteItemText.Value())) co_return;
  // The variable lives until the coroutine ends, and so through the whole deletion.
  const auto screen = co_await LoadingScreenManager::Cover(deletingItemLoadingText.Value());
  if (!co_await DeleteStored(result)) Tell(failedToDeleteItemPopupText.Value());
}

void DeleteAllQuizResults::OnCreate() {
  // The event is optional; without it, only a direct call of DeleteAllResults starts the deletion.
  if (!deleteAllResultsEvent) return;
  ListenForLife<&DeleteAllQuizResults::DeleteAllResults>(deleteAllResultsEvent->Notify());
}

Task<> DeleteAllQuizResults::AskAndDelete() const {
  if (!co_await AskToDelete(sureWantToDeleteAllResultsPopupMssg.Value())) co_return;
  const QuizManager& quiz = QuizManager::Get();
  // On failure the list in memory stays as it is. It is dropped only after the stored data has
  // been deleted.
  if (!quiz.storageManager->DeleteAllQuizData()) co_return Tell(failedPopupMssg.Value());
  quiz.resultdataManager->DeleteLocallyStoredData();
}
