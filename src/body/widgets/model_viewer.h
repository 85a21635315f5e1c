#pragma once
#include "body/details/model_gallery.h"
#include "body/wiring/isolation_mode.h"
#include "engine/ui/scroll_view.h"

// Gives the whole screen to the models of a gallery, and afterwards leaves all as it was. Its
// object is always active.
class ModelViewer : public Component {
 public:
  FIELDS(Component, gallery, isolation, tweener, page, playIcon, pauseIcon, stepButtons)
  OPERATIONS(Component, Open, Close, PlayOrPause)
  OwnRef<StepableModelGallery> gallery;
  OwnRef<EnterExitIsolationMode> isolation;
  OwnRef<TweenableBase> tweener;  // brings its bars in and out
  Ref<ScrollView> page;           // from which it is opened, and which keeps its place
  Ref<SceneObject> playIcon, pauseIcon;
  std::vector<Ref<Control>> stepButtons;  // they need a second model

  void Open();  // at the gallery's present step
  void Close();
  void PlayOrPause();

  void OnCreate() override;
  void OnDestroy() override;

 private:
  Routine ComeBack();
  void ShowPlayState();

  bool isOpen_ = false;
  Vec2 pagePosition_{0};
};
