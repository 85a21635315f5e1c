#pragma once
#include "engine/scene/component.h"

// Where a scene object stands. Every object has one, always its first component. One unit is a
// centimetre in the 3D scene, a unit of its canvas in the interface.
class Transform : public Component {
 public:
  void VisitFields(FieldVisitor& visit) override;  // position, rotation, scale

  virtual Vec3 LocalPosition() const { return position_; }
  virtual void SetLocalPosition(Vec3 position);
  Quat LocalRotation() const { return rotation_; }
  void SetLocalRotation(Quat rotation);
  Vec3 LocalAngles() const { return AnglesFromRotation(rotation_); }
  void SetLocalAngles(Vec3 degrees) { SetLocalRotation(RotationFromAngles(degrees)); }
  Vec3 LocalScale() const { return scale_; }
  void SetLocalScale(Vec3 scale);

  Vec3 Position() const { return Vec3(ToWorld()[3]); }
  void SetPosition(Vec3 position);
  Quat Rotation() const;
  void SetRotation(Quat rotation);
  Vec3 Angles() const { return AnglesFromRotation(Rotation()); }
  void SetAngles(Vec3 degrees) { SetRotation(RotationFromAngles(degrees)); }

  Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }
  Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
  Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
  void LookAlong(Vec3 direction, Vec3 up = {0, 1, 0}) {
    SetRotation(RotationTowards(direction, up));
  }
  void Turn(Vec3 degrees) {
    SetLocalRotation(rotation_ * RotationFromAngles(degrees));
  }  // own axes

  Mat4 ToParent() const { return Placement(LocalPosition(), rotation_, scale_); }
  const Mat4& ToWorld() const;
  Vec3 PointToWorld(Vec3 local) const { return Vec3(ToWorld() * Vec4(local, 1)); }
  Vec3 PointFromWorld(Vec3 world) const;
  Vec3 DirectionFromWorld(Vec3 world) const { return glm::inverse(Rotation()) * world; }

  Transform* Parent() const;
  // Takes the local placement that puts it here under its present parent.
  void SetToWorld(const Mat4& placement, Quat rotation);

  // Counts every change of any placement: what is computed from placements is good for one number.
  static uint64_t Placements() { return placements_; }

 protected:
  void Changed();

 private:
  friend class SceneObject;
  static uint64_t placements_;
  Vec3 position_{0};
  Quat rotation_{1, 0, 0, 0};
  Vec3 scale_{1};
  mutable Mat4 toWorld_{1};
  mutable uint64_t toWorldAt_ = 0;
};

// The place of an interface element: a rectangle that is anchored to its parent's. Its size is
// size delta + parent's size x anchor span. Writing an anchor or the pivot leaves position and size
// delta as they are; writing one offset leaves the other.
class RectTransform : public Transform {
 public:
  void VisitFields(FieldVisitor& visit) override;

  Vec2 AnchorMin() const { return anchorMin_; }
  void SetAnchorMin(Vec2 anchor) { Set(anchorMin_, anchor); }
  Vec2 AnchorMax() const { return anchorMax_; }
  void SetAnchorMax(Vec2 anchor) { Set(anchorMax_, anchor); }
  Vec2 Pivot() const { return pivot_; }
  void SetPivot(Vec2 pivot) { Set(pivot_, pivot); }
  Vec2 AnchoredPosition() const { return anchoredPosition_; }
  void SetAnchoredPosition(Vec2 position) { Set(anchoredPosition_, position); }
  Vec2 SizeDelta() const { return sizeDelta_; }
  void SetSizeDelta(Vec2 size) { Set(sizeDelta_, size); }

  Vec2 OffsetMin() const { return anchoredPosition_ - sizeDelta_ * pivot_; }  // lower left
  void SetOffsetMin(Vec2 offset);
  Vec2 OffsetMax() const { return anchoredPosition_ + sizeDelta_ * (Vec2(1) - pivot_); }
  void SetOffsetMax(Vec2 offset);

  Vec2 Size() const;
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  void SetWidth(float width);  // keeps the anchors
  void SetHeight(float height);
  Rect LocalRect() const;  // measured from the pivot

  // Of the pivot, measured from the parent's pivot.
  Vec3 LocalPosition() const override;
  void SetLocalPosition(Vec3 position) override;

  std::array<Vec3, 4> WorldCorners() const;  // bottom left, top left, top right, bottom right

  RectTransform* ParentRect() const;

  Vec2 laidOutSize{-1};  // the size that its components have heard of

 private:
  void Set(Vec2& field, Vec2 value);
  Vec2 AnchorPoint() const;  // from the parent's pivot

  Vec2 anchorMin_{0.5f}, anchorMax_{0.5f}, pivot_{0.5f};
  Vec2 anchoredPosition_{0}, sizeDelta_{100};
  float depth_ = 0;
  mutable Vec2 size_{0};
  mutable uint64_t sizeAt_ = 0;
};
