#pragma once
#include <functional>
#include <string>

#include "quiz/questions/quiz_metadata.h"

// One question of a quiz: the steps that its maker supplies, each of which may be missing, and the
// content that was loaded last. A step fails if its token is cancelled before or during it.
class QuizableQuestion : public Object {
 public:
  using Step = std::function<Task<>()>;
  using Loader = std::function<Task<SharedQuizMetadata>()>;

  explicit QuizableQuestion(std::string uniqueID) : id(std::move(uniqueID)) {}

  std::string id;
  Step setupTask;      // prepares the scene
  Step postSetupTask;  // when the content is there
  Step cleanupTask;
  Loader loadMetadataTask;
  SharedQuizMetadata metadata;

  void SetupMetadataTask(Loader load) { loadMetadataTask = std::move(load); }
  void SetupQuestionSetupTasks(Step setup, Step postSetup) {
    setupTask = std::move(setup);
    postSetupTask = std::move(postSetup);
  }
  void SetupCleanupTask(Step cleanup) { cleanupTask = std::move(cleanup); }

  Task<> SetupQuestion(CancellationToken token) { return Run(setupTask, token); }
  Task<> PostSetupQuestion(CancellationToken token) { return Run(postSetupTask, token); }
  Task<> CleanupQuestion(CancellationToken token) { return Run(cleanupTask, token); }
  Task<> LoadQuestionMetadata(CancellationToken token);
  bool IsMetadataValid() const;

 private:
  static Task<> Run(Step step, CancellationToken token);
};
using SharedQuestion = std::shared_ptr<QuizableQuestion>;
