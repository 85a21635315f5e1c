#pragma once
#include <optional>
#include <vector>

#include "body/camera/view.h"

class CamNavigation;

// What the user's fingers and mouse do with the camera: they turn the body, drag it and zoom. Each
// gesture that has changed the view becomes a step that can be undone.
class CamHands {
 public:
  explicit CamHands(CamNavigation& navigation) : camera_(navigation) {}

  void Step();
  void LetGo();  // of everything at once, as if there had been no press
  bool HoldBody() const { return !hands_.empty(); }
  bool MayOnlyTap() const { return press_ && press_->mayBeTap && !press_->isOnInterface; }

 private:
  // A finger, or the mouse with the buttons that it holds.
  struct Hand {
    int id;
    Vec2 position;
    bool letsGo;  // in this frame, here
  };
  using Hands = std::vector<Hand>;
  struct Press {
    double time;
    Vec2 begin;
    bool isOnInterface;
    CamView view;  // from before
    bool mayBeTap = true;
  };

  static Hands Find();
  static Vec2 MiddleOf(const Hands& hands);
  static float SpreadOf(const Hands& hands);

  void StepPress();
  void EndPress();
  void Move(const Hands& hands);
  void Hold(Hands hands);
  void TakeHold();
  bool AreOrbiting() const;
  void Orbit(Vec2 moved);
  void Drag(const Hands& hands);
  void StepWheel();
  void EndWheel();
  void Record(const CamView& from) const;

  Vec3 FindContact(Vec2 position) const;
  void KeepBodyInSight() const;

  CamNavigation& camera_;
  std::optional<Press> press_;
  Hands hands_;           // as they were in the last frame
  bool hasHold_ = false;  // they have moved since they came down
  Vec3 held_{0};          // what is to stay under them
  float heldDistance_ = 0, heldSpread_ = 0;
  CamView viewBeforeWheel_;
  double lastWheelTime_ = 0;
};
