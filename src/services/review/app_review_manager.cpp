/*
 * Decides at startup whether the user is asked about the app, and turns the answers into a stored
 * record. Initialize loads that record or begins a new one; a start that continues a sequence is
 * counted, and once enough days and starts have passed the question is launched and waits for a
 * calm moment in the scene. The answers then settle the matter for this version, restart the
 * count, or lead on to the store or the feedback form. All steps share data_, and those that
 * change its contents save it at once, so the next start resumes from there.
 */
#include "services/review/app_review_manager.h"

#include <charconv>

#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "interface/popups/notifications.h"
#include "interface/popups/questions.h"
#include "localization/localizeable_keys.h"
#include "services/catalogue/apps_data_manager.h"
#include "services/catalogue/cached_files.h"
#include "services/catalogue/other_apps.h"
#include "services/logs/logs_manager.h"
#include "utilities/data/xml.h"
#include "utilities/system/files.h"
#include "utilities/text/formats.h"

namespace {

using Labels = LocalizeableKeys::buttons;
using Texts = LocalizeableKeys::rating;

constexpr double millisecondsOfDay = 24 * 60 * 60 * 1000;
constexpr int pauseMilliseconds = 2500;

std::string NowAsText() { return std::to_string(ToBinary(DateTime::Now())); }

// The whole text must be one number. For "12x" parsing stops at the x, so end falls short of the
// text's end and nothing is returned; empty text fails with an error.
std::optional<DateTime> DateIn(const std::string& text) {
  int64_t binary = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), binary);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return FromBinary(binary);
}

std::string StoreLink() { return StoreLinkOf(AppsDataManager::Get().GetCurrentAppData()); }

// The managers start in the loading scene, which has no popups.
bool CanAsk() {
  auto* languages = LocalizationManager::Instance();
  return (!languages || languages->IsInitialized()) && NotificationManager::Instance() &&
         !Popup::IsAnyOpen();
}

// Needs a notification manager in the scene, which CanAsk checks. The parameters are taken by
// value because the coroutine still uses them after it has been suspended.
Task<std::string> Choose(std::string question, std::vector<std::string> buttons) {
  const auto popup = NotificationManager::Instance()->defaultStringNotification;
  co_return (co_await popup->OpenAsync(question, buttons)).buttonPressed;
}

}  // namespace

Task<> AppReviewManager::Initialize() {
  if (disable) co_return Log::Info("app review manager disabled");
  data_ = LoadData();
  if (!data_) {
    // A new sequence already counts the present start as its first, so CountStart is not called as
    // well.
    StartNewSequence();
  } else if (data_->applicationVersion != application.version) {
    // The version is compared before isRated, so a rating of an older version doesn't block the
    // question for a new one. If new versions are not to ask, the old record stays as it is and
    // later starts end here too.
    showAgainOnNewVersion ? StartNewSequence() : Log::Info("new version, not showing review again");
  } else if (data_->isRated) {
    Log::Info("already rated this version");
  } else if (!DateIn(data_->sequenceStarted)) {
    Log::Warning("the review sequence has no date");
    StartNewSequence();
  } else {
    CountStart();
  }
  IsInitialized() = true;
}

void AppReviewManager::CountStart() {
  if (data_->timesOpened < std::numeric_limits<int>::max()) ++data_->timesOpened;
  // Saved before the question is launched, so this start counts even if the app is closed while
  // waiting.
  SaveData(*data_);
  if (!ShouldShowReview()) {
    Log::Info(Format(
        "review conditions not met — days: {0:F1} / {1} opens: {2} / {3}",
        {DaysSinceStart(), showAfter_days, data_->timesOpened, onlyIfAppOpenedMoreThenNrTimes}));
  } else if (!StoreLink().empty()) {
    ShowRatingPopup();
  }
}

// Both limits must be exceeded, not just reached. With 7 and 7, a sequence that began at one start
// passes the count at its eighth, and then only if more than seven days have gone by.
bool AppReviewManager::ShouldShowReview() const {
  return data_ && DaysSinceStart() > showAfter_days &&
         data_->timesOpened > onlyIfAppOpenedMoreThenNrTimes;
}

// Fractions count: 36 hours are 129,600,000 ms, which gives 1.5 days. Without a readable date the
// result is 0.
float AppReviewManager::DaysSinceStart() const {
  const auto start = data_ ? DateIn(data_->sequenceStarted) : std::nullopt;
  if (!start) return 0;
  const auto passed = static_cast<double>(DateTime::Now().milliseconds - start->milliseconds);
  return static_cast<float>(passed / millisecondsOfDay);
}

Task<> AppReviewManager::AskAtCalmMoment() {
  if (disable) co_return;
  while (!CanAsk()) co_await NextFrame{};
  // Another popup may open during the pause, so the conditions are checked again afterwards.
  co_await Milliseconds(pauseMilliseconds);
  while (!CanAsk()) co_await NextFrame{};
  co_await AskHowItIs();
}

Task<> AppReviewManager::AskHowItIs() {
  const auto question = data_ && data_->hasEverRated ? Texts::wantToWriteReviewForNewVersionPopup()
                                                     : Texts::happyWithAppPopup();
  const auto answer = co_await Choose(question, {Labels::yesILikeIt(), Labels::noIDontLikeIt(),
                                                 Labels::askMeLater(), Labels::close()});
  if (answer == Labels::yesILikeIt()) {
    // Nothing is marked yet. If the app ends before the second popup is answered, the record is
    // unchanged and a later start can ask again.
    SendFeedback("Feedback (happy)", "user was happy with app");
    co_await HandleHappy();
  } else if (answer == Labels::noIDontLikeIt()) {
    SendFeedback("Feedback (unhappy)", "user was NOT happy with app");
    HandleUnhappy();
    MarkAsRated();
  } else if (answer == Labels::askMeLater()) {
    SnoozeReview();
  } else {
    // Closing the popup settles this version just as an answer does.
    MarkAsRated();
  }
}

Task<> AppReviewManager::HandleHappy() {
  const auto answer = co_await Choose(Texts::wantToWriteReviewPopup(),
                                      {Labels::yesSure(), Labels::maybeLater(), Labels::close()});
  if (answer == Labels::yesSure()) {
    OpenAppStore();
  } else if (answer == Labels::maybeLater()) {
    SnoozeReview();
  } else {
    MarkAsRated();
  }
}

void AppReviewManager::HandleUnhappy() const {
  const auto popups = NotificationManager::Instance();
  if (popups && FeedbackPopup) SceneObject::Copy(*FeedbackPopup, popups->object.Get()).MakeLast();
}

void AppReviewManager::OpenAppStore() {
  const auto link = StoreLink();
  if (link.empty()) return Log::Warning("no app store link found");
  // Marked before the link is opened, so the record is written before the user leaves the app.
  // Without a link the method has already returned and the record is untouched.
  MarkAsRated();
  OpenLink(link).Forget();
  SendFeedback("Feedback (rating)", "user opens appstore page");
}

void AppReviewManager::StartNewSequence() {
  Log::Info("starting new review sequence");
  // The right side is built before the assignment, so hasEverRated is still read from the old
  // record, while isRated falls back to false.
  data_ = RatingSequenceData{.applicationVersion = application.version,
                             .sequenceStarted = NowAsText(),
                             .timesOpened = 1,
                             .hasEverRated = data_ && data_->hasEverRated};
  SaveData(*data_);
}

// Means that the question is settled, not that a rating was given: an unhappy answer and a closed
// popup end here too.
void AppReviewManager::MarkAsRated() {
  if (!data_) return;
  data_->isRated = data_->hasEverRated = true;
  SaveData(*data_);
  Log::Info("marked as rated");
}

void AppReviewManager::SnoozeReview() {
  if (!data_) return;
  data_->sequenceStarted = NowAsText();
  data_->timesOpened = 1;
  SaveData(*data_);
  Log::Info("review snoozed");
}

void AppReviewManager::DestroyRatingSequenceData() {
  if (!Files::Exists(FilePath())) return;
  Files::Delete(FilePath());
  data_.reset();
  Log::Info("review data deleted");
}

std::string AppReviewManager::FilePath() {
  return IOUtilities::CombinePaths({folders.persistent, reviewDataFolder, "RatingData.xml"});
}

void AppReviewManager::SaveData(const RatingSequenceData& data) {
  try {
    XMLUtilities::SerializeAndSaveXml(data, FilePath(), true);
  } catch (const std::exception& error) {
    Log::Error(std::string("failed to save review data: ") + error.what());
  }
}

// A missing file and an unreadable one look the same to Initialize, which then starts a new
// sequence and overwrites the file.
std::optional<RatingSequenceData> AppReviewManager::LoadData() {
  if (!Files::Exists(FilePath())) return {};
  try {
    return XMLUtilities::DeserializeXmlFromPath<RatingSequenceData>(FilePath());
  } catch (const std::exception& error) {
    Log::Error(std::string("failed to load review data: ") + error.what());
    return {};
  }
}

void AppReviewManager::SendFeedback(const std::string& kind, const std::string& message,
                                    const std::string& details) {
  const auto title = kind + " - " + AppsDataManager::Get().currentAppID;
  LogsManager::Get().AddLog("user", title, message, details).Forget();
}
