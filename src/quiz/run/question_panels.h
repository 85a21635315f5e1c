/*
 * Declares three panels that are used alike: Setup fills one and brings it in, Cleanup takes it
 * out again, and both return tasks that can be awaited and take a token to cancel them. The panels
 * don't know each other, so their order is up to the caller. The picture panel can also switch its
 * surroundings without moving its area.
 */
#pragma once
#include "engine/ui/label.h"
#include "interface/layout/layout_pass.h"
#include "interface/media/download_setups.h"
#include "kit/events/composite_events.h"
#include "kit/tweens/tweenable.h"
#include "quiz/questions/quiz_metadata.h"

// What is shown of a question beside its answers: its text, its explanation and its picture.

class QuizQuestionDisplayer : public Component {
 public:
  FIELDS(Component, questionLabel, OnScreenSizeChangesEvent, tweenable, rectSizeSetter)
  Ref<Label> questionLabel;
  // Without it the size is set only when the text changes.
  IEventContainer OnScreenSizeChangesEvent;
  Ref<TweenableBase> tweenable;
  ILayoutSizeSetterContainer rectSizeSetter;

  Task<> Setup(std::string question, CancellationToken token);
  Task<> Cleanup(CancellationToken token);
  void HardSetQuestionSize();  // only while it stands in
  void OnEnable() override;

 private:
  void SetText(const std::string& text) const;
};

class QuizDescriptionDisplayer : public Component {
 public:
  FIELDS(Component, descriptionLabel, correctAnswerWasLabel, yourAnswerWasLabel, questionLabel,
         showOnCorrectAnswerGiven, showOnWrongAnswerGiven, showOnNoDescriptionFound,
         showOnDescriptionFound, yourAnswerWasStringValue, correctAnswerWasStringValue, tweenable,
         setLayout, secondsToRead)
  Ref<Label> descriptionLabel, correctAnswerWasLabel, yourAnswerWasLabel, questionLabel;
  // Of each pair one is shown and the other hidden: here by whether the given answer is correct,
  // below by whether there is a description.
  Ref<SceneObject> showOnCorrectAnswerGiven, showOnWrongAnswerGiven;
  Ref<SceneObject> showOnNoDescriptionFound, showOnDescriptionFound;
  LocalizeableStringValue yourAnswerWasStringValue, correctAnswerWasStringValue;
  Ref<TweenableBase> tweenable;
  // Its parent is switched on before the layout is set.
  Ref<SetLayout> setLayout;
  float secondsToRead = 0;  // for which the quiz waits when it has come in

  Task<> Setup(std::string description, QuizAnswer given, SharedQuizMetadata metadata,
               CancellationToken token);
  Task<> Cleanup(CancellationToken token);
};

class QuizMediaDisplayer : public Component {
 public:
  FIELDS(Component, mediaAreaTweener, imageDownloadSetup, showIfGotMedia, eventListenerListGotMedia,
         showIfNoMedia, eventListenerListNoMedia)
  Ref<TweenableBase> mediaAreaTweener;
  Ref<ImageDownloadSetup> imageDownloadSetup;
  Ref<SceneObject> showIfGotMedia, showIfNoMedia;
  // The list that fits the state is triggered on each call, even if the state is the same as
  // before.
  Ref<EventListenerList> eventListenerListGotMedia, eventListenerListNoMedia;

  void SetMediaUI(const SharedQuizMetadata& metadata) const;  // which may be missing
  // These two set the state directly, without looking at a question.
  void SetMediaState() const { SetState(true); }
  void SetNoMediaState() const { SetState(false); }
  // Puts the area out at once, without a move, and leaves a running download alone; Cleanup
  // cancels it.
  void HideMediaUI() const;
  Task<> Setup(SharedQuizMetadata metadata, CancellationToken token);
  Task<> Cleanup(CancellationToken token);

 private:
  void SetState(bool gotMedia) const;
};
