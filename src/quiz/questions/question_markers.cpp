/*
 * Flies the camera to what a question is about and moves the arrows that point at it. A marker
 * gives its view through GetCamNavigationData, which both the test for being runnable and the step
 * after setup read. The arrow marker switches its arrows on before that flight and off in cleanup,
 * so an asked question needs both steps.
 */
#include "quiz/questions/question_markers.h"

#include <numbers>

#include "body/camera/flight.h"
#include "engine/core/clock.h"
#include "utilities/scene/scene_objects.h"

Task<> FlyToQuestion(CamView view) {
  constexpr float seconds = 2;
  co_await Ref(AutoLocate_Manager::Instance())->AutoNavigateCamTweenAsync(view, seconds, true);
}

Task<> QuizableTemplateInstance::GetPostSetupTask() {
  if (const CamView view = GetCamNavigationData()) co_await FlyToQuestion(view);
}

// A view placed exactly at the origin counts as not filled in and is refused like a missing one.
bool QuizableTemplateInstance::IsRunable() {
  const CamView view = GetCamNavigationData();
  return view && view->Position != Vec3(0);
}

Task<> QuizableTemplateInstanceArrow::GetPostSetupTask() {
  SceneObjectUtilities::SetActive(arrows, true);
  return QuizableTemplateInstance::GetPostSetupTask();
}

Task<> QuizableTemplateInstanceArrow::GetCleanupTask() {
  SceneObjectUtilities::SetActive(arrows, false);
  return QuizableTemplateInstance::GetCleanupTask();
}

CamView QuizableTemplateInstanceArrow::GetCamNavigationData() {
  return autoCamNavigation ? autoCamNavigation->camNavigationData : nullptr;
}

void QuizableTemplateArrowInstanceAnimation::OnStart() {
  startPosition = object->GetTransform().LocalPosition();
}

void QuizableTemplateArrowInstanceAnimation::OnFrame() {
  time += now.gameDelta * speed;
  // The absolute sine repeats once per unit of time: 0 at time 0, the full distance at 0.5, 0
  // again at 1. With a speed of 0.5 one return takes two seconds.
  const float offset = distance * std::abs(std::sin(time * std::numbers::pi_v<float>));
  Transform& arrow = object->GetTransform();
  arrow.SetLocalPosition(startPosition - offset * arrow.Forward());
}
