#pragma once
#include <optional>

#include "content/pointers/file_pointers.h"
#include "content/transfer/requests.h"
#include "kit/displays/stepable.h"
#include "quiz/run/quiz_displayer.h"

// Questions that stand in files of their own, outside any quiz: a list of them, and a gallery that
// asks one at a time.

struct StepablQuizGalleryItem {
  std::string _metadataFilePath;  // below the folder of questions
  friend bool operator==(const StepablQuizGalleryItem&, const StepablQuizGalleryItem&) = default;
};

class StepableQuizGallery : public StepableBase<StepablQuizGalleryItem> {
 public:
  FIELDS(StepableBase<>, quizDisplayer, countLabel, errorPage, errorPageLabel, succesPage,
         setLayout, tweenDescription, unknownErrorMssg, failedLoadingDataMssg,
         internetConnectionErrorMssg)
  Ref<QuizDisplayer> quizDisplayer;
  Ref<SceneObject> countLabel, errorPage, errorPageLabel, succesPage;
  Ref<IUISetter> setLayout;
  Ref<TweenableBase> tweenDescription;
  LocalizeableStringValue unknownErrorMssg, failedLoadingDataMssg, internetConnectionErrorMssg;

  void CancelLoadingCurrentStep() override { ctSource_.Cancel(); }
  void OnDestroy() override { ctSource_.Cancel(); }

 protected:
  Task<> SetStepItem(StepablQuizGalleryItem item, bool run) override;

 private:
  Task<> Ask(std::string path, CancellationToken token);
  void ShowError(const std::optional<std::string>& text) const;  // none: the question

  CancellationSource ctSource_;
};

// The row of one question file. It opens the gallery with all files of its list.
class QuizResultDisplayElement : public Component {
 public:
  FIELDS(Component, questionLabel, showOnSucces, showOnLoading, showOnError, retryLoadEvent,
         openQuizEvent, stepableQuizGallery)
  Ref<SceneObject> questionLabel, showOnSucces, showOnLoading, showOnError;
  Ref<MonoEvent> retryLoadEvent, openQuizEvent;
  Ref<StepableQuizGallery> stepableQuizGallery;

  void Setup(int index, FilePointers<GlobalTextFilePointer> textFilePointers);
  void RetryLoad() { Load().Forget(); }
  void OpenQuizGallery();
  void OnEnable() override;
  void OnDestroy() override { ctSource_.Cancel(); }

 private:
  Task<> Load();
  void ShowOnly(const Ref<SceneObject>& state) const;

  int index_ = 0;
  FilePointers<GlobalTextFilePointer> globalTextFilePointers_;
  CancellationSource ctSource_;
};

// Gives each text file of a pointer list a row.
class QuizFilePointerListResultHandler
    : public Component,
      public virtual IRequestResultHandler<std::shared_ptr<SelectionObjectFilePointerList>> {
 public:
  FIELDS(Component, pointerListNullOrEmpty, gotPointerList, nrOfQuizzesString, NrOfQuizesText,
         quizResultDisplayElements)
  Ref<SceneObject> pointerListNullOrEmpty, gotPointerList;
  LocalizeableStringValue nrOfQuizzesString;
  Ref<SceneObject> NrOfQuizesText;
  std::vector<Ref<QuizResultDisplayElement>> quizResultDisplayElements;

  Task<> HandleResult(std::shared_ptr<SelectionObjectFilePointerList> list,
                      CancellationToken token) override;
};
