#pragma once
#include "body/camera/view.h"
#include "body/selection/selection_object.h"
#include "engine/core/task.h"
#include "engine/scene/scene_object.h"

// The flight that leads to each question. It fails in a scene without flights.
Task<> FlyToQuestion(CamView view);

// Shows the place that a question is about, where that is no selected point.
class QuizableTemplateInstance : public Component {
 public:
  FIELDS(Component, associatedSelectionObject)
  Ref<SelectionObject> associatedSelectionObject;

  virtual Task<> GetSetupTask() { co_return; }
  virtual Task<> GetPostSetupTask();
  virtual Task<> GetCleanupTask() { co_return; }
  virtual bool IsSetupCorrectlyInEditor() { return IsRunable(); }
  virtual bool IsRunable();
  virtual CamView GetCamNavigationData() = 0;
};

class QuizableTemplateInstanceArrow : public QuizableTemplateInstance {
 public:
  FIELDS(QuizableTemplateInstance, autoCamNavigation, arrows)
  Ref<SceneObjectCamNavigationData> autoCamNavigation;
  std::vector<Ref<SceneObject>> arrows;  // on while the question is asked

  Task<> GetPostSetupTask() override;
  Task<> GetCleanupTask() override;
  CamView GetCamNavigationData() override;
};

// Lets an arrow draw back along its own axis and return, again and again.
class QuizableTemplateArrowInstanceAnimation : public Component {
 public:
  FIELDS(Component, speed, distance)
  float speed = 0.5f;  // returns per second
  float distance = 0.5f;
  Vec3 startPosition{0};
  float time = 0;

  void OnStart() override;
  void OnFrame() override;
};
