/*
 * Declares the parts of the quiz menu. QuizSetupPage offers categories, regions and tags as
 * buttons, and StartQuizWithSettings turns the active ones into a running quiz. The two don't call
 * each other: what they share is the button clouds, which each refers to by itself.
 * SetQuizSettings and the category toggle stand apart from this and react to their own toggles.
 */
#pragma once
#include "body/widgets/point_clouds.h"
#include "engine/render/camera.h"
#include "interface/pages/pages.h"
#include "kit/commands/show_hide.h"
#include "quiz/questions/quiz_choice.h"
#include "quiz/run/quiz_displayer.h"

// Supplies the text of a tag's button. It is read from the tag at each call, so setting up the
// button again gives the text of the present language.
class ButtonCloudItemQuizTag : public ButtonCloudChoice<Ref<QuizTag>> {
 protected:
  std::string TextOf(const Ref<QuizTag>& tag) const override { return tag->categoryName.Value(); }
};
class ButtonCloudQuizTags : public ButtonCloudInstantiated<Ref<QuizTag>> {};

// Offers what a quiz can be about. At first the first category, all regions and all tags are on.
class QuizSetupPage : public PageDisplayer {
 public:
  FIELDS(PageDisplayer, selectionCategoriesToUse, selectionCategoryButtonCloud, bodypartTosUse,
         bodypartsButtonCloud, quizTagsToUse, quizTagsCloud)
  SelectionCategories selectionCategoriesToUse;
  Ref<ButtonCloudSelectionCategories> selectionCategoryButtonCloud;
  BodypartCategories bodypartTosUse;
  Ref<ButtonCloudBodypartCategories> bodypartsButtonCloud;
  QuizTags quizTagsToUse;
  Ref<ButtonCloudQuizTags> quizTagsCloud;

  void OnCreate() override;

 protected:
  bool IsAlreadyGottenSuccesfully() override { return isSetup_; }
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  void ShowInNewLanguage();

  // Turns true at the first load and stays so, which keeps the user's choice from being
  // overwritten by the initial one.
  bool isSetup_ = false;
};

// Starts a quiz with what the user has chosen.
class StartQuizWithSettings : public Component {
 public:
  FIELDS(Component, startQuizEvent, quizDisplayer, selectionCategoryButtonCloud,
         bodypartsButtonCloud, quizTagsCloud, showAllAcuPoints, showMeridians,
         showSceneObjectsDuring, hideSceneObjectsDuring, storeResults, screenshotCamera)
  Ref<MonoEvent> startQuizEvent;
  Ref<QuizDisplayer> quizDisplayer;
  // These three must be the clouds that QuizSetupPage fills, or there is no choice to read.
  Ref<ButtonCloudSelectionCategories> selectionCategoryButtonCloud;
  Ref<ButtonCloudBodypartCategories> bodypartsButtonCloud;
  Ref<ButtonCloudQuizTags> quizTagsCloud;
  // Meridians need showMeridians in any case. If it is on, showAllAcuPoints brings all of them,
  // not just those of the chosen categories.
  Ref<Toggle> showAllAcuPoints, showMeridians;
  // The fixed part of what is shown and hidden; ShownAndHidden adds the parts of the body for each
  // quiz.
  std::vector<Ref<SceneObject>> showSceneObjectsDuring, hideSceneObjectsDuring;
  bool storeResults = true;
  Ref<Camera> screenshotCamera;

  void StartQuiz();
  void OnCreate() override;

 private:
  // Reads the toggles when it is called, so a later change doesn't affect a quiz that has started.
  std::shared_ptr<ShowHideSceneObjects> ShownAndHidden(const SelectionCategories& chosen) const;
};

// The switches for sound and vibration, which are off until the user turns them on.
class SetQuizSettings : public Component {
 public:
  FIELDS(Component, soundToggle, vibrationToggle)
  Ref<Toggle> soundToggle, vibrationToggle;

  void SoundToggleChanged(bool state);
  void VibrationToggleChanged(bool state);
  void OnCreate() override;
};

// A toggle that stands for one category.
class QuizSetupSelectionCategoryToggle : public Component {
 public:
  FIELDS(Component, selectionCategory, toggle, label)
  Ref<SelectionCategory> selectionCategory;
  OwnRef<Toggle> toggle;
  Ref<Label> label;
  // Raised when the toggle goes on, and again at each enabling while it is on, so listeners must
  // cope with the same category twice. Switching off raises nothing.
  Event<SelectionCategory*> OnActivated;

  void OnToggleChanges(bool state);
  // Label and category are used without a check, so both have to be set.
  void OnCreate() override { label->SetText(selectionCategory->longName.Value()); }
  void OnEnable() override;
};
