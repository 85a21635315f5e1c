#pragma once
#include "kit/core/singleton_asset.h"
#include "quiz/questions/quiz_choice.h"
#include "quiz/results/quiz_resultdata_manager.h"
#include "quiz/run/quiz_effects.h"
#include "quiz/run/quiz_run.h"
#include "quiz/run/quiz_setup.h"

// Through it the pieces of the quiz find each other. It comes up when the body is in the scene.
class QuizManager : public SingletonAsset<QuizManager> {
 public:
  FIELDS(SingletonAsset<>, setupManager, resultdataManager, storageManager, runingManager,
         effectsManager, quizTypes, quizTags)
  Ref<QuizSetupManager> setupManager;
  Ref<QuizResultdataManager> resultdataManager;
  Ref<QuizStorageManager> storageManager;
  Ref<QuizRuningManager> runingManager;
  Ref<QuizEffectsManager> effectsManager;
  QuizTypes quizTypes;
  QuizTags quizTags;

  Quizables AllQuizables;  // of the scene, inactive ones too

  Task<> Initialize() override;
  void DeInitialize() override;

  QuizTag* GetQuizTagByID(const std::string& uniqueID) const;
  QuizType* GetQuizType(const std::string& uniqueID) const;
  Quizables GetQuizablesByUniqueID(const std::vector<std::string>& uniqueIDs) const;  // known ones
};

inline void PlayQuizEffect(QuizEffectsTypes type) {
  QuizManager::Get().effectsManager->SetEffect(type);
}
