#pragma once
#include <vector>

#include "engine/ui/canvas.h"
#include "kit/core/event_kit.h"

// Chooses how many units the window holds: the larger the screen, the more, so that elements keep a
// size that suits hands and eyes.
class DynamicGUIScale : public Component {
 public:
  FIELDS(Component, canvasScalersToSet, desiredResolution_landscape, desiredResolution_portrait,
         standardScreenSize, baseMultiplier, exponent, multiplier)
  OPERATIONS(Component, UpdateUIScale)
  std::vector<Ref<CanvasScaler>> canvasScalersToSet;
  Vec2 desiredResolution_landscape{0}, desiredResolution_portrait{0};  // of the standard screen
  float standardScreenSize = 5;                                        // its diagonal in inches
  float baseMultiplier = 1;
  float exponent = 0.6f;
  float multiplier = 1;  // the user's: a larger one makes elements smaller. Then UpdateUIScale.

  Vec2 targetResolution_landscape{0}, targetResolution_portrait{0};

  inline static Event<> OnUIScaleChanged;
  static DynamicGUIScale* Instance();  // the scene's

  void UpdateUIScale();
  void OnEnable() override;
  void OnStart() override { UpdateUIScale(); }

 private:
  void getUIScale();
  void SetUIScale() const;
};

// Whether the user has changed the size since the last question.
class ifUISizeChanged : public MonoConditional {
 public:
  bool GetConditionalState() override;

 private:
  float previousUIMultiplier_ = 0;
};
