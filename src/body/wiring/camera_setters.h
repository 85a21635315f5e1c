#pragma once
#include "body/camera/flight.h"
#include "body/camera/navigation.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "kit/core/event_kit.h"

// Components that move the camera or change what it sees.

class SetToCamNavData : public MonoEventListenerSet {
 public:
  FIELDS(MonoEventListenerSet, camNavigationData, autoLocateTime, zoomOutThenIn)
  IGetableValueContainer<CamView> camNavigationData;
  float autoLocateTime = 0.7f;
  bool zoomOutThenIn = false;
  void Set() override;
};

// Shows the other side of what is seen: the back from the front, and the front from everywhere
// else.
class TurnCameraAround : public MonoEventListenerSet {
 public:
  FIELDS(MonoEventListenerSet, autoLocateTime)
  float autoLocateTime = 0.7f;
  void Set() override;
};

// Sets the camera as it was when somebody kept its settings, and back.
class CamNavigationCommand : public ICommand {
 public:
  CamNavigationCommand(CamNavigation* camNavigation,
                       const CamNavigationSettings& camNavigationSettings)
      : camNavigation_(camNavigation),
        settings_(camNavigationSettings),
        formerSettings_(camNavigation->GetCurrentCamSettings()) {}
  void Do() override { camNavigation_->SetCamSettings(&settings_, false); }
  void Undo() override { camNavigation_->SetCamSettings(&formerSettings_, false); }

 private:
  Ref<CamNavigation> camNavigation_;
  CamNavigationSettings settings_, formerSettings_;
};

// The names of the layers that objects can stand on, by their numbers. It is found as
// "value:renderLayers".
class RenderLayers : public Asset {
 public:
  FIELDS(Asset, names)
  std::vector<std::string> names;

  static std::string NameOf(int layer);  // empty for one that the app doesn't use
};

// Shows and hides the objects of one layer.
class SetCameraRenderLayer : public Component {
 public:
  FIELDS(Component, AddEvent, RemoveEvent, layerToModify)
  OPERATIONS(Component, AddLayer, RemoveLayer)
  Ref<MonoEvent> AddEvent, RemoveEvent;
  uint32_t layerToModify = 0;  // its bit

  void AddLayer() { ShowLayer(true); }
  void RemoveLayer() { ShowLayer(false); }
  static int GetLayerIndex(uint32_t layerMask);   // -1, with an error, if there is none
  static bool LayerIndexIsValid(int layerIndex);  // it has a name

  void OnEnable() override;

 private:
  void ShowLayer(bool visible) const;
};

// For developers.

class FocusOnCurrentSelectedSelectionObject_DevOptions : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, autoLocateTime, autoLocateTimeSlider, outFirstToggle, outFirst)
  float autoLocateTime = 1;
  Ref<Slider> autoLocateTimeSlider;
  Ref<Toggle> outFirstToggle;
  bool outFirst = false;

  void OnStart() override;
  void OnEventTriggered() override { Focus(); }
  void Focus();
};

class RotateCamara_DevOptions : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, rotationSpeedSlider, rotationSpeed)
  Ref<Slider> rotationSpeedSlider;
  float rotationSpeed = 20;  // degrees per second
  bool rotate = false;

  void OnStart() override;
  void OnFrame() override;
  void OnEventTriggered() override { RotateCameraContinuous(); }
  void RotateCameraContinuous() { rotate = !rotate; }
};
