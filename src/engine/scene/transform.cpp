/*
 * Keeps local placements and derives world matrices, rectangle sizes and anchor points from them
 * on demand. Setters store a value only if it differs and then call Changed, which raises one
 * counter shared by all transforms. ToWorld and Size keep their last result with the count it was
 * made at, and compute it again, parents first, when the count has moved on. World setters convert
 * to local values through the parent.
 */
#include "engine/scene/transform.h"

#include "engine/core/redraw.h"
#include "engine/scene/scene_object.h"

// One count for all: a change anywhere outdates each cached matrix and size, so no change has to
// be passed down to children. Code that alters a placement without Changed leaves stale results
// behind.
uint64_t Transform::placements_ = 1;

void Transform::Changed() {
  ++placements_;
  // A component that has no object yet counts as not flat.
  const bool isFlat = object && object->GetRect();
  isFlat ? RequestDraw() : RequestSceneDraw();
}

void Transform::VisitFields(FieldVisitor& visit) {
  visit("position", position_);
  visit("rotation", rotation_);
  visit("scale", scale_);
}

void Transform::SetLocalPosition(Vec3 position) {
  if (position_ == position) return;
  position_ = position;
  Changed();
}
void Transform::SetLocalRotation(Quat rotation) {
  if (rotation_ == rotation) return;
  rotation_ = rotation;
  Changed();
}
void Transform::SetLocalScale(Vec3 scale) {
  if (scale_ == scale) return;
  scale_ = scale;
  Changed();
}

Transform* Transform::Parent() const {
  const SceneObject* parent = object ? object->Parent() : nullptr;
  return parent ? &parent->GetTransform() : nullptr;
}

const Mat4& Transform::ToWorld() const {
  if (toWorldAt_ != placements_) {
    const Transform* parent = Parent();
    toWorld_ = parent ? parent->ToWorld() * ToParent() : ToParent();
    toWorldAt_ = placements_;
  }
  return toWorld_;
}

Quat Transform::Rotation() const {
  const Transform* parent = Parent();
  // Normalized at each level, so that rounding doesn't build up along a deep chain.
  return parent ? glm::normalize(parent->Rotation() * rotation_) : rotation_;
}

Vec3 Transform::PointFromWorld(Vec3 point) const {
  // A flat interface may have a scale of 0 on z, and still be touched.
  Mat4 toWorld = ToWorld();
  // A z column of length 0 leaves the matrix without an inverse. The normal of the x and y columns
  // takes its place: (2,0,0) and (0,3,0) give (0,0,6). Where these give no normal either, plain z
  // is used.
  if (glm::length(Vec3(toWorld[2])) < 1e-9f) {
    const Vec3 normal = glm::cross(Vec3(toWorld[0]), Vec3(toWorld[1]));
    toWorld[2] = Vec4(glm::length(normal) > 0 ? normal : Vec3(0, 0, 1), 0);
  }
  return Vec3(glm::inverse(toWorld) * Vec4(point, 1));
}

// The scale is the length of each column relative to the parent: a column of length 4 under an
// unrotated parent scaled by 2 gives 2.
void Transform::SetToWorld(const Mat4& placement, Quat rotation) {
  SetPosition(Vec3(placement[3]));
  SetRotation(rotation);
  const Transform* parent = Parent();
  const Mat4 local = parent ? glm::inverse(parent->ToWorld()) * placement : placement;
  SetLocalScale(
      {glm::length(Vec3(local[0])), glm::length(Vec3(local[1])), glm::length(Vec3(local[2]))});
}

void Transform::SetPosition(Vec3 position) {
  const Transform* parent = Parent();
  SetLocalPosition(parent ? parent->PointFromWorld(position) : position);
}

void Transform::SetRotation(Quat rotation) {
  const Transform* parent = Parent();
  SetLocalRotation(parent ? glm::normalize(glm::inverse(parent->Rotation()) * rotation) : rotation);
}

void RectTransform::VisitFields(FieldVisitor& visit) {
  Transform::VisitFields(visit);
  visit("anchorMin", anchorMin_);
  visit("anchorMax", anchorMax_);
  visit("pivot", pivot_);
  visit("anchoredPosition", anchoredPosition_);
  visit("sizeDelta", sizeDelta_);
  visit("depth", depth_);
}

void RectTransform::Set(Vec2& field, Vec2 value) {
  if (field == value) return;
  field = value;
  Changed();
}
// Moves the lower edges and leaves the upper ones. With pivot 0.5, width 100 and position 0, the
// edges are -50 and 50; a change of 10 gives width 90 and position 5, so -40 and 50.
void RectTransform::SetOffsetMin(Vec2 offset) {
  const Vec2 change = offset - OffsetMin();
  SetSizeDelta(sizeDelta_ - change);
  SetAnchoredPosition(anchoredPosition_ + change * (Vec2(1) - pivot_));
}
// The mirror case: the same rectangle with a change of 10 gets width 110 and position 5, so -50
// and 60.
void RectTransform::SetOffsetMax(Vec2 offset) {
  const Vec2 change = offset - OffsetMax();
  SetSizeDelta(sizeDelta_ + change);
  SetAnchoredPosition(anchoredPosition_ + change * pivot_);
}

RectTransform* RectTransform::ParentRect() const {
  const SceneObject* parent = object ? object->Parent() : nullptr;
  return parent ? parent->GetRect() : nullptr;
}

// The anchors take a share of the parent and sizeDelta_ adds to it: a parent 200 wide, anchors
// 0.25 and 0.75 and a delta of 20 give 120. With equal anchors, or no parent rectangle, the delta
// is the whole size.
Vec2 RectTransform::Size() const {
  if (sizeAt_ != Placements()) {
    const RectTransform* parent = ParentRect();
    size_ = sizeDelta_ + (parent ? parent->Size() * (anchorMax_ - anchorMin_) : Vec2(0));
    sizeAt_ = Placements();
  }
  return size_;
}

// Only the difference goes into the delta, so the parent's share stays: from width 120 with delta
// 20, asking for 150 gives delta 50.
void RectTransform::SetWidth(float width) {
  SetSizeDelta({sizeDelta_.x + width - Width(), sizeDelta_.y});
}
void RectTransform::SetHeight(float height) {
  SetSizeDelta({sizeDelta_.x, sizeDelta_.y + height - Height()});
}

// The origin is the pivot: a size of 100 by 40 with pivot (0.5, 0) has its corner at (-50, 0).
Rect RectTransform::LocalRect() const {
  const Vec2 size = Size(), corner = -size * pivot_;
  return {corner.x, corner.y, size.x, size.y};
}

// The point between the anchors at this pivot, measured from the parent's pivot. Anchors 0 and 1
// with pivot 0.25, in a parent 200 wide with pivot 0.5, give 200 * (0.25 - 0.5) = -50.
Vec2 RectTransform::AnchorPoint() const {
  const RectTransform* parent = ParentRect();
  if (!parent) return Vec2(0);
  const Vec2 anchor = anchorMin_ + (anchorMax_ - anchorMin_) * pivot_;
  return parent->Size() * (anchor - parent->Pivot());
}

Vec3 RectTransform::LocalPosition() const {
  return Vec3(AnchorPoint() + anchoredPosition_, depth_);
}
// The inverse of LocalPosition: x and y are stored relative to the anchor point, z as the depth.
void RectTransform::SetLocalPosition(Vec3 position) {
  SetAnchoredPosition(Vec2(position) - AnchorPoint());
  if (depth_ == position.z) return;
  depth_ = position.z;
  Changed();
}

// The order is low left, high left, high right, low right.
std::array<Vec3, 4> RectTransform::WorldCorners() const {
  const Rect rect = LocalRect();
  return {PointToWorld({rect.x, rect.y, 0}), PointToWorld({rect.x, rect.Top(), 0}),
          PointToWorld({rect.Right(), rect.Top(), 0}), PointToWorld({rect.Right(), rect.y, 0})};
}
