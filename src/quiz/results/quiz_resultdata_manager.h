#pragma once
#include "engine/core/event.h"
#include "quiz/questions/quizable_question.h"
#include "quiz/results/quiz_storage.h"

class Camera;

// The results in memory: all that are stored, and the recording of the running quiz.
class QuizResultdataManager : public Asset {
 public:
  FIELDS(Asset, storageManager)
  Ref<QuizStorageManager> storageManager;

  QuizResult currentQuizResultData;
  QuestionResults currentQuizQuestionResultDataList;
  QuizResults allQuizResultData;  // newest first
  Event<> OnQuizResultChanges;

  void StartQuizResultsRecording(QuizResult quizResultData);
  // Questions count from 1. The answer is kept even if its pictures can't be.
  Task<> AddNewQuestionResultDataForCurrentQuestion(Ref<Camera> screenshotCamera,
                                                    SharedQuestion question, QuizAnswer given,
                                                    int currentQuestionNumber);
  void IncrementNrCorrectlyAnswered();
  void FinalizeQuizRecording();  // notes the time taken
  bool GotRecordedData() const;
  void ClearCurrentRecording();
  QuizResult GetCopyCurrentQuizResultData() const;

  // These change the list alone, not its file.
  Task<> LoadStoredResultDataList();  // never fails
  QuizResults GetCopyAllQuizResultData() const { return allQuizResultData; }
  // To be changed and saved. Together with those of its file, if that is another one by now.
  Task<QuizResults> GetLatestQuizResultData() const;
  void AddQuizResultList(QuizResult quizResultData);
  void RemoveResultDataFromList(const QuizResult& quizResultDataToRemove);
  void OverwriteCurrentQuizResultList(QuizResults quizResultDataList);
  void DeleteLocallyStoredData();

  void Initialize() {}
  void DeInitialize() {}
};
