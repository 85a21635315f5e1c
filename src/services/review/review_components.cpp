/*
 * Connects elements of the scene to AppReviewManager: a form whose text goes to the remote log, a
 * menu entry that opens the store page, and a reset that deletes the stored record. Button events
 * are connected on creation and lead to the manager's methods.
 */
#include "services/review/review_components.h"

#include "engine/system/application.h"
#include "interface/popups/questions.h"
#include "services/review/app_review_manager.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/text.h"

void AppReviewFeedback::OnCreate() {
  tweener->HardSetTweenOut();
  tweener->TweenInVoid();
  ListenForLife<&AppReviewFeedback::Close>(closeEvent->Notify());
  for (const auto& item : feedbackItems) {
    // The item is captured as a copy, since the loop's reference is gone when the event fires.
    item.monoEvent->Notify().Connect(this, [this, item] { Send(item); });
  }
}

void AppReviewFeedback::Send(const FeedbackItem& item) {
  const auto text = UILabelUtilities::GetLabelText(*item.feedbackmssg);
  // Blank text is not sent, and a second press while the form moves out is ignored.
  if (Trim(text).empty() || tweener->IsCurrentlyTweeningOut()) return;
  AppReviewManager::SendFeedback("Feedback", text, "feedback received: " + text);
  Close();
}

void ReviewOurAppItem::OnCreate() {
  ListenForLife<&ReviewOurAppItem::OpenReviewPage>(openReviewPageEvent->Notify());
}

void ReviewOurAppItem::OnEnable() {
  reviewUsLabel->SetText(ReplaceAll(reviewUsText.Value(), "[App Name]", application.productName));
}

Task<> ReviewOurAppItem::AskAndOpen() const {
  const auto question = openReviewPageMessagePopup ? openReviewPageMessagePopup.Value() : "";
  // Without a question text the store opens directly; otherwise a refusal ends it here.
  if (!question.empty() && !co_await Ask(question)) co_return;
  AppReviewManager::Get().OpenAppStore();
}

void ResetAppStoreRatingSequencData::ResetNow() {
  AppReviewManager::Get().DestroyRatingSequenceData();
}
