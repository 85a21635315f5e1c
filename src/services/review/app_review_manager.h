#pragma once
#include <optional>
#include <string>

#include "engine/scene/scene_object.h"
#include "kit/core/singleton_asset.h"
#include "utilities/data/record.h"

// How far the way to the question has come, for one version of the app.
struct RatingSequenceData {
  std::string applicationVersion;
  std::string sequenceStarted;  // the 64-bit form of a date, in decimal
  int timesOpened = 0;
  bool isRated = false;       // nothing more is asked about this version
  bool hasEverRated = false;  // of any version
  RECORD(RatingSequenceData, applicationVersion, sequenceStarted, timesOpened, isRated,
         hasEverRated)
};

// Asks whether the user likes the app, once it has been in use for some days and starts. A happy
// user is led to the store, an unhappy one to a form. Without a store the starts are only counted.
class AppReviewManager : public SingletonAsset<AppReviewManager> {
 public:
  FIELDS(SingletonAsset<>, disable, showAfter_days, onlyIfAppOpenedMoreThenNrTimes,
         showAgainOnNewVersion, FeedbackPopup)
  bool disable = false;
  float showAfter_days = 7;
  int onlyIfAppOpenedMoreThenNrTimes = 7;
  bool showAgainOnNewVersion = true;
  Ref<SceneObject> FeedbackPopup;  // a template

  Task<> Initialize() override;
  void DeInitialize() override { IsInitialized() = false; }

  bool ShouldShowReview() const;
  float DaysSinceStart() const;
  void ShowRatingPopup() { AskAtCalmMoment().Forget(); }
  Task<> HandleHappy();
  void HandleUnhappy() const;
  void OpenAppStore();

  void StartNewSequence();
  void MarkAsRated();
  void SnoozeReview();  // days and starts count anew
  void DestroyRatingSequenceData();

  static std::string FilePath();
  static void SaveData(const RatingSequenceData& data);
  static std::optional<RatingSequenceData> LoadData();

  // An entry of the remote log, whose title is the kind and the app. Nobody waits for it.
  static void SendFeedback(const std::string& kind, const std::string& message,
                           const std::string& details = "");

 private:
  void CountStart();
  Task<> AskAtCalmMoment();
  Task<> AskHowItIs();

  std::optional<RatingSequenceData> data_;
};
