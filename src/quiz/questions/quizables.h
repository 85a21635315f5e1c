#pragma once
#include "kit/values/categorized.h"
#include "quiz/questions/question_markers.h"
#include "quiz/questions/quiz_choice.h"
#include "quiz/questions/quizable_question.h"

// Ties one question to one part of the body.
class Quizable : public Component {
 public:
  FIELDS(Component, uniqueID, associatedSelectionObject, quizType, quizTag,
         showAssociatedSelectionCategory, showAllSelectionCategories,
         showAssociatedSelectionObjects, selectAssociatedSelectionObject)
  std::string uniqueID;
  Ref<SelectionObject> associatedSelectionObject;
  Ref<QuizType> quizType;
  Ref<QuizTag> quizTag;
  // What is shown with the part.
  bool showAssociatedSelectionCategory = true;
  bool showAllSelectionCategories = true;       // its like in those that the user has chosen
  bool showAssociatedSelectionObjects = true;   // those that share its options
  bool selectAssociatedSelectionObject = true;  // else it is only listed as selected

  virtual SharedQuestion GetQuizableQuestion() = 0;
  virtual bool IsRunable();
  virtual bool IsSetupCorrectlyInEditor();  // for checks of scene data
  void SetQuizVisibilitySettings() const;

  // What a quiz looks at, so that none of its questions tells the answer of another.
  virtual bool AsksForName() const { return false; }
  virtual std::string Explanation() { return ""; }  // as far as it is known before the question
  bool isToldByNames = false;                       // by that of its point, as an answer elsewhere

 protected:
  virtual Task<> GetSetupTask();

  // An operation of this quizable as a step of its question, which may outlive it.
  template <class Self, class Result>
  std::function<Result()> AsStep(Result (Self::*operation)()) {
    return [self = Ref(static_cast<Self*>(this)), operation] { return ((*self).*operation)(); };
  }

 private:
  void ShowCategories() const;
};

// A question whose content is written, in each of its languages.
class JsonMetadataQuizable : public Quizable {
 public:
  FIELDS(Quizable, supportedLanguages, correctAnswer, metadataAsset)
  std::vector<std::string> supportedLanguages;
  std::string correctAnswer;  // a note for authors
  Ref<QuizMetadataAsset> metadataAsset;

  SharedQuestion GetQuizableQuestion() override;
  bool IsRunable() override;
  bool IsSetupCorrectlyInEditor() override;
  std::string Explanation() override;

 protected:
  virtual Task<> GetPostSetupTask() = 0;
  virtual Task<> GetCleanupTask() = 0;

 private:
  Task<SharedQuizMetadata> LoadMetadata() { co_return metadataAsset->GetLocalizedValue(); }
  const char* WhyNotRunable() const;  // nothing if it is
};

// About its point.
class JsonQuizable : public JsonMetadataQuizable {
 protected:
  Task<> GetPostSetupTask() override;
  Task<> GetCleanupTask() override { co_return; }
};

// About what a marker shows.
class InstantiatedQuizable : public JsonMetadataQuizable {
 public:
  FIELDS(JsonMetadataQuizable, quizableTemplateInstance)
  Ref<QuizableTemplateInstance> quizableTemplateInstance;

  bool IsRunable() override;
  bool IsSetupCorrectlyInEditor() override;

 protected:
  Task<> GetSetupTask() override;
  Task<> GetPostSetupTask() override { return quizableTemplateInstance->GetPostSetupTask(); }
  Task<> GetCleanupTask() override;
};

class ManualQuizable : public Component {};
class CategorizedQuizables : public CategorizedMono<Ref<Quizable>> {};

struct IQuizable : virtual Interface {
  virtual std::string& UniqueID() = 0;
  virtual Ref<SelectionObject>& AssociatedSelectionObject() = 0;
  virtual Ref<::QuizType>& QuizType() = 0;
  virtual Ref<::QuizTag>& QuizTag() = 0;
  virtual SharedQuestion GetQuizableQuestion() = 0;
};
using IQuizableContainer = Ref<IQuizable>;
