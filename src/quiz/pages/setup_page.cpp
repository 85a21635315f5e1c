/*
 * Fills the page on which a quiz is chosen, starts the quiz, and keeps the switches for sound and
 * vibration. The page fills three clouds of buttons; StartQuizWithSettings later reads the active
 * buttons, gets a setup from the setup manager, adds the objects to show and hide, and gives it to
 * the running manager. The clouds have to be filled before a start finds anything in them. Sound
 * and vibration take another way, to the effects manager and the preferences.
 */
#include "quiz/pages/setup_page.h"

#include "body/selection/selection_manager.h"
#include "engine/system/preferences.h"
#include "quiz/run/quiz_manager.h"

namespace {

constexpr const char *soundKey = "quizSoundEnabled", *vibrationKey = "quizVibrationEnabled";

// The line "ST" belongs to the category "ST_points", though it mostly stands in one of its own.
bool BelongsToAny(const SelectionObject& line, const SelectionCategories& categories) {
  return std::ranges::any_of(categories, [&](const auto& category) {
    // The line "ST" looks for the prefix "ST_" and so finds "ST_points". The underscore keeps a
    // line "S" from matching the same category. Null categories are passed over.
    return category && (category->uniqueID.starts_with(line.completeCleanName + "_") ||
                        std::ranges::count(line.selectionCategories, category) > 0);
  });
}

// Sets up the existing buttons again with the data they already hold, so that only their texts are
// made anew. The size comes last, as the new texts can be longer or shorter.
template <class T>
void WriteAnew(ButtonCloudInstantiated<T>& cloud) {
  for (const auto& item : cloud.items) {
    // A cast to a reference throws std::bad_cast if a button is of another type, so a cloud of T
    // may hold only items of T.
    auto& tag = dynamic_cast<ButtonCloudItem<T>&>(*item);
    tag.Setup(tag.GetItemData(), &cloud);
  }
  cloud.SetSize();
}

}  // namespace

void QuizSetupPage::OnCreate() {
  PageDisplayer::OnCreate();
  ListenForLife<&QuizSetupPage::ShowInNewLanguage>(LocalizationManager::Get().OnNewLanguageLoaded);
}

void QuizSetupPage::ShowInNewLanguage() {
  WriteAnew(*selectionCategoryButtonCloud);
  WriteAnew(*bodypartsButtonCloud);
  WriteAnew(*quizTagsCloud);
}

Task<PageDataRequestStatus> QuizSetupPage::LoadAndDisplayPageData(CancellationToken) {
  // Nothing in this class clears it again, so the page counts as gotten from here on and a later
  // visit needn't reset the user's choice.
  isSetup_ = true;
  selectionCategoryButtonCloud->Setup(selectionCategoriesToUse);
  // The list of categories can be empty, and front() must not be called then.
  if (const auto& tags = selectionCategoryButtonCloud->items; !tags.empty()) {
    tags.front()->SetActiveState(true);
  }
  bodypartsButtonCloud->Setup(bodypartTosUse);
  bodypartsButtonCloud->SetActiveStateAllItems(true);
  quizTagsCloud->Setup(quizTagsToUse);
  quizTagsCloud->SetActiveStateAllItems(true);
  co_return PageDataRequestStatus::Success;
}

void StartQuizWithSettings::OnCreate() {
  if (startQuizEvent) ListenForLife<&StartQuizWithSettings::StartQuiz>(startQuizEvent->Notify());
}

void StartQuizWithSettings::StartQuiz() {
  // The button can still be hit while the menu closes, for either of these.
  if (QuizRuningManager::IsRunning || appState.drawingModeIsOn) return;
  const QuizManager& quiz = QuizManager::Get();
  const QuizSetup setup = quiz.setupManager->GetQuizSetupData(
      selectionCategoryButtonCloud->GetActivatedData(), bodypartsButtonCloud->GetActivatedData(),
      {}, quizTagsCloud->GetActivatedData(), quizDisplayer.Get());
  // A missing setup or one that can't run ends the start quietly, before anything in the scene is
  // changed.
  if (!setup || !setup->IsRunable()) return;
  // Has to be in the setup before RunQuiz gets it. The categories are those of the finished setup,
  // not read from the buttons again.
  setup->showHideSceneObjectsBeforeQuestion = ShownAndHidden(setup->selectionCategories);
  quiz.runingManager->RunQuiz(setup, screenshotCamera.Get(), storeResults);
}

std::shared_ptr<ShowHideSceneObjects> StartQuizWithSettings::ShownAndHidden(
    const SelectionCategories& chosen) const {
  // Both lists are copies, so the parts added for this quiz don't pile up in the component's own
  // fields.
  const auto shown = std::make_shared<std::vector<Ref<SceneObject>>>(showSceneObjectsDuring);
  const auto hidden = std::make_shared<std::vector<Ref<SceneObject>>>(hideSceneObjectsDuring);
  const bool showsAll = showAllAcuPoints->IsOn();
  for (const auto& part : SelectionManager::Get().allSelectionObjects) {
    if (!part) continue;
    if (part->visibilityTag == "acupoint" && showsAll) shown->push_back(part->object);
    if (part->visibilityTag != "meridian") continue;
    // With meridians switched off, each one is hidden, even if all points are to be shown. With
    // them on and only "ST_points" chosen, the line "ST" is shown, while a line outside that
    // category goes into neither list and stays as it is.
    if (!showMeridians->IsOn()) {
      hidden->push_back(part->object);
    } else if (showsAll || BelongsToAny(*part, chosen)) {
      shown->push_back(part->object);
    }
  }
  return std::make_shared<ShowHideSceneObjects>(shown, hidden);
}

void SetQuizSettings::OnCreate() {
  soundToggle->SetOn(Preferences::GetInt(soundKey) == 1);
  vibrationToggle->SetOn(Preferences::GetInt(vibrationKey) == 1);
  QuizEffectsManager& effects = *QuizManager::Get().effectsManager;
  effects.enableSounds = soundToggle->IsOn();
  effects.enableVibrations = vibrationToggle->IsOn();
  // Listening starts only after the toggles have their stored values; otherwise setting them would
  // run the handlers and write the preferences back. That is why the effects manager is set by
  // hand above.
  ListenForLife<&SetQuizSettings::SoundToggleChanged>(soundToggle->OnValueChanged);
  ListenForLife<&SetQuizSettings::VibrationToggleChanged>(vibrationToggle->OnValueChanged);
}

void SetQuizSettings::SoundToggleChanged(bool state) {
  QuizManager::Get().effectsManager->enableSounds = state;
  // The bool is stored as 1 or 0, which fits the comparison with 1 in OnCreate.
  Preferences::SetInt(soundKey, state);
}

void SetQuizSettings::VibrationToggleChanged(bool state) {
  QuizManager::Get().effectsManager->enableVibrations = state;
  Preferences::SetInt(vibrationKey, state);
}

void QuizSetupSelectionCategoryToggle::OnEnable() {
  ListenWhileEnabled<&QuizSetupSelectionCategoryToggle::OnToggleChanges>(toggle->OnValueChanged);
  // Changes made while this was disabled were not heard, and a toggle that is already on sends no
  // event, so its present state is passed on by hand.
  OnToggleChanges(toggle->IsOn());
}

void QuizSetupSelectionCategoryToggle::OnToggleChanges(bool state) {
  if (state) OnActivated(selectionCategory.Get());
}
