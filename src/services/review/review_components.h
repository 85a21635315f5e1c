#pragma once
#include <vector>

#include "engine/ui/label.h"
#include "kit/tweens/tweenable.h"
#include "localization/type_localizers.h"

struct FeedbackItem {
  Ref<MonoEvent> monoEvent;
  Ref<SceneObject> feedbackmssg;  // a label or an input field
  RECORD_FIELDS(monoEvent, feedbackmssg)
};

// The form for a user who doesn't like the app. It moves in when it is created, and sends one
// answer.
class AppReviewFeedback : public Component {
 public:
  FIELDS(Component, feedbackItems, tweener, closeEvent)
  OPERATIONS(Component, Close)
  std::vector<FeedbackItem> feedbackItems;
  Ref<TweenableBase> tweener;
  Ref<MonoEvent> closeEvent;

  void Close() { tweener->TweenOutVoid(); }
  void OnCreate() override;

 private:
  void Send(const FeedbackItem& item);
};

// An entry of a menu that leads to the app's page in the store.
class ReviewOurAppItem : public Component {
 public:
  FIELDS(Component, openReviewPageEvent, reviewUsLabel, reviewUsText, openReviewPageMessagePopup)
  Ref<MonoEvent> openReviewPageEvent;
  Ref<Label> reviewUsLabel;
  LocalizeableStringValue reviewUsText;  // may hold "[App Name]"
  LocalizeableStringValue openReviewPageMessagePopup;

  void OpenReviewPage() { AskAndOpen().Forget(); }
  void OnCreate() override;
  void OnEnable() override;  // the language may have changed

 private:
  Task<> AskAndOpen() const;
};

class ResetAppStoreRatingSequencData : public Component, public virtual IUIResetter {
 public:
  OPERATIONS(Component, ResetNow)
  void ResetNow() override;
};
