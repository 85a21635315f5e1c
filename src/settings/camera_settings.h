#pragma once
#include <vector>

#include "settings/setting.h"

// How the camera follows the hand.

class CameraRotationSpeedSetting : public NumberSetting {
 public:
  FIELDS(NumberSetting, rotationSpeed)
  int rotationSpeed = 20;
  bool GetCurrentState() override;

 protected:
  std::vector<Stored> Values() const override { return {{"camRotationSpeed", rotationSpeed}}; }
  void Apply() override;
};

class ScrolldirectionSetting : public NumberSetting {
 public:
  FIELDS(NumberSetting, reverseZoomScroll)
  bool reverseZoomScroll = true;  // in force until another one is stored
  bool GetCurrentState() override;

 protected:
  std::vector<Stored> Values() const override {
    return {{"reverseZoomScroll", reverseZoomScroll, 1}};
  }
  void Apply() override;
};

// One asset that switches to and fro: whether camera moves can be undone.
class SetCamNavigationUndosSetting : public Setting {
 public:
  Task<> Load() override;
  void Save() override;
  Task<> SetNow() override;
  bool GetCurrentState() override;
};
