#pragma once
#include "body/camera/view.h"

class CamNavigation;

// What the user has chosen to see stays in sight when the window changes its size, and comes back
// as it was with the former window.
class WindowChanges {
 public:
  explicit WindowChanges(CamNavigation& navigation) : camera_(navigation) {}

  void Follow();  // in each frame
  Vec3 PositionFor(const CamNavigationData& view) const;

 private:
  bool IsTurned(Vec2 former) const { return window_ == Vec2(former.y, former.x); }
  void Adapt(Vec2 former, Vec2 formerFrustum);
  void Uncover();
  Vec3 FindThingSeen(const CamNavigationData& view) const;

  CamNavigation& camera_;
  Vec2 window_{0};   // its size
  Vec2 frustum_{0};  // at a distance of one, in the last frame
  Vec2 middle_{0};   // of the free view, in the last frame
  double resizeTime_ = 0;
  CamNavigationData chosen_, adapted_;  // by the user in a former window, and for this one
  Vec2 chosenIn_{0};                    // the size of that window
  Vec3 aside_{0};                       // from there, so that no bar covers the selected point
  bool mayBeCovered_ = false;           // that point
};
