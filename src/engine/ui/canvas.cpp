/*
 * Paints trees of interface elements and fits screen canvases to the window. Enabled canvases are
 * kept in one list, from which Layers picks and sorts those that are drawn apart. PaintAll paints
 * the screen's layers, while world canvases are painted through Paint with the matrix they are
 * given. Both use TreePainter, which walks down the objects and leaves inner layers to their own
 * turn. CanvasScaler works out the scale, and the canvas turns it into its rectangle's size.
 */
#include "engine/ui/canvas.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/core/redraw.h"
#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/painter.h"
#include "engine/scene/scene_object.h"
#include "engine/system/screen.h"
#include "engine/ui/control.h"
#include "engine/ui/event_system.h"

namespace {

// Plain pointers without ownership: OnEnable adds them and OnDisable must take them out.
std::vector<Canvas*> enabledCanvases;

// Its place among all objects: the sibling indices from the root down.
std::vector<int> TreePlace(const SceneObject* object) {
  // Compared element by element, these give the order of painting: {0, 2} comes before its child
  // {0, 2, 1}, and that before {0, 3}.
  std::vector<int> place;
  for (; object; object = object->Parent()) place.push_back(object->SiblingIndex());
  std::ranges::reverse(place);
  return place;
}

float AlphaAbove(const SceneObject& object) {
  float alpha = 1;
  // Starts at the parent, because Paint pushes the object's own group. Two groups of 0.5 above
  // give 0.25.
  for (auto* node = object.Parent(); node; node = node->Parent()) {
    const VisualParts parts(*node);
    if (parts.group) alpha *= parts.group->Alpha();
  }
  return alpha;
}

// Only the keyboard's users need the focus ring, but whoever writes sees where.
const SceneObject* ObjectWithRing() {
  const EventSystem* events = EventSystem::Current();
  const SceneObject* selected = events ? events->Selected() : nullptr;
  const auto* control = selected ? selected->Get<Control>() : nullptr;
  return control && (events->FocusIsVisible() || control->IsTyping()) ? selected : nullptr;
}

class TreePainter {
 public:
  TreePainter(Painter& painter, const SceneObject* focused)
      : painter_(painter), focused_(focused) {}

  void PaintLayer(const Canvas& canvas, const Mat4& worldToScreen) {
    worldToScreen_ = worldToScreen;
    // A layer isn't reached through its ancestors, so their transparency has to be brought in
    // here.
    painter_.PushAlpha(AlphaAbove(*canvas.object));
    Paint(*canvas.object, true);
    painter_.PopAlpha();
  }

 private:
  void Paint(const SceneObject& object, bool isLayer) {
    if (!object.IsActiveSelf() || !object.GetRect()) return;
    const VisualParts parts(object);
    // Such a canvas gets its own turn from Layers and would be painted twice. isLayer exempts the
    // one whose turn it is.
    if (!isLayer && parts.canvas && parts.canvas->IsLayer()) return;
    // Leaves before anything is pushed, so that pushes and pops stay paired.
    if (parts.group && parts.group->Alpha() <= 0) return;

    if (parts.group) painter_.PushAlpha(parts.group->Alpha());
    if (!parts.graphics.empty() || parts.mask) Place(object);
    for (Graphic* graphic : parts.graphics) graphic->Paint(painter_);
    // Pushed after the object's own graphics, so the mask cuts only its children. It is popped
    // before the focus ring, which may therefore reach beyond the mask.
    if (parts.mask) painter_.PushClip(parts.mask->LocalRect(), parts.mask->Radii());
    for (const auto& child : object.Children()) Paint(*child, false);
    if (parts.mask) painter_.PopClip();
    if (&object == focused_) PaintFocus(object);
    if (parts.group) painter_.PopAlpha();
  }
  void PaintFocus(const SceneObject& object) {
    // The children have set placements of their own since, so this one is set again.
    Place(object);
    if (const auto* control = object.Get<Control>()) control->PaintFocus(painter_);
  }
  void Place(const SceneObject& object) {
    painter_.SetPlacement(worldToScreen_ * object.GetRect()->ToWorld());
  }

  Painter& painter_;
  const SceneObject* focused_;
  Mat4 worldToScreen_{1};
};

}  // namespace

Canvas* Canvas::Of(const SceneObject& object) { return object.GetAbove<Canvas>(); }

Canvas* Canvas::Outer() const {
  // Begins at the parent, so that a canvas is never its own outer one.
  const SceneObject* parent = object->Parent();
  return parent ? Of(*parent) : nullptr;
}

Canvas& Canvas::Root() const {
  const Canvas* root = this;
  while (const Canvas* outer = root->Outer()) root = outer;
  return const_cast<Canvas&>(*root);
}

bool Canvas::IsLayer() const {
  const Canvas* outer = Outer();
  // Only the nearest outer canvas counts: with orders 0, 5 and 5 from the root down, the third is
  // drawn within the second.
  return !outer || outer->sortingOrder.Get() != sortingOrder.Get();
}

Rect Canvas::PixelRect() const {
  const auto corners = object->GetRect()->WorldCorners();
  const auto toPixels = [toScreen = WorldToScreen()](Vec3 corner) {
    const Vec4 point = toScreen * Vec4(corner, 1);
    // A camera's perspective leaves w different from 1; with the identity matrix of a screen
    // canvas the division changes nothing.
    return Vec2(point) / point.w;
  };
  const Vec2 low = toPixels(corners[0]), size = toPixels(corners[2]) - low;
  return {low.x, low.y, size.x, size.y};
}

Camera* Canvas::GetCamera() const { return Root().standsInWorld ? Camera::Main() : nullptr; }
Mat4 Canvas::WorldToScreen() const {
  const Camera* camera = GetCamera();
  // No camera also means a world canvas while there is no main one; its world coordinates then
  // pass for pixels.
  return camera ? camera->ToPixels() : Mat4(1);
}
int Canvas::Layer() const { return object->layer; }
Vec3 Canvas::Center() const {
  const auto corners = object->GetRect()->WorldCorners();
  return (corners[0] + corners[2]) / 2.f;
}
void Canvas::Paint(Painter& painter, const Mat4& toPixels) {
  TreePainter(painter, nullptr).PaintLayer(*this, toPixels);
}

void Canvas::SetScaleFactor(float factor) {
  scaleFactor_ = factor;
  FitToScreen();
}

void Canvas::FitToScreen() {
  if (standsInWorld || !IsRoot()) return;
  pixelsPerUnit = scaleFactor_;  // markers on the body have the interface's measure
  RectTransform& rect = *object->GetRect();
  const Vec2 window(screen.width, screen.height);
  const Vec2 size = window / scaleFactor_;
  // This runs with every frame, so a rectangle that fits already is left alone.
  if (rect.SizeDelta() == size && rect.LocalScale().x == scaleFactor_) return;
  rect.SetAnchorMin(Vec2(0));
  rect.SetAnchorMax(Vec2(0));
  rect.SetPivot(Vec2(0.5f));
  rect.SetSizeDelta(size);
  // Anchors at 0 and a pivot in the middle make this the centre. A window of 800 by 1600 at factor
  // 2 gives a size of 400 by 800, centred on (400, 800) and scaled by 2 to fill the window.
  rect.SetAnchoredPosition(window / 2.f);
  rect.SetLocalScale(Vec3(scaleFactor_));
}

void Canvas::OnEnable() {
  FitToScreen();
  enabledCanvases.push_back(this);
  if (standsInWorld) Shown<ScenePainting>::Add(this);
}

void Canvas::OnDisable() {
  std::erase(enabledCanvases, this);
  // standsInWorld must still be what it was in OnEnable, or Add and Remove wouldn't match.
  if (standsInWorld) Shown<ScenePainting>::Remove(this);
}

std::vector<Canvas*> Canvas::Layers() {
  struct Layer {
    Canvas* canvas;
    std::vector<int> place;
  };
  std::vector<Layer> layers;
  for (Canvas* canvas : enabledCanvases) {
    if (canvas->IsLayer()) layers.push_back({canvas, TreePlace(&*canvas->object)});
  }
  std::ranges::stable_sort(layers, [](const Layer& a, const Layer& b) {
    const auto rank = [](const Layer& layer) {
      // false sorts before true, so world canvases come first: one with order 9 is still below a
      // screen canvas with order 0. Equal ranks are settled by the place in the tree.
      return std::tuple(!layer.canvas->Root().standsInWorld, layer.canvas->sortingOrder.Get());
    };
    return std::tuple(rank(a), a.place) < std::tuple(rank(b), b.place);
  });
  std::vector<Canvas*> canvases;
  for (const Layer& layer : layers) canvases.push_back(layer.canvas);
  return canvases;
}

void Canvas::PaintAll(Painter& painter) {
  TreePainter tree(painter, ObjectWithRing());
  for (const Canvas* canvas : Layers()) {
    if (!canvas->Root().standsInWorld) tree.PaintLayer(*canvas, Mat4(1));
  }
}

void CanvasScaler::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("referenceResolution", referenceResolution_);
  visit("match", match_);
}

void CanvasScaler::SetReferenceResolution(Vec2 units) {
  referenceResolution_ = units;
  Apply();
}

void CanvasScaler::Apply() {
  auto* canvas = object->Get<Canvas>();
  // The resolution is a divisor, so neither side may be 0.
  if (!canvas || referenceResolution_.x <= 0 || referenceResolution_.y <= 0) return;
  const Vec2 ratio = Vec2(screen.width, screen.height) / referenceResolution_;
  // A weighted geometric mean: for 400 by 800 units in a window of 800 by 800, the ratios 2 and 1
  // with match 0.5 give 1.4142, which is rounded to 1448 / 1024.
  const float exact = std::pow(ratio.x, 1 - match_) * std::pow(ratio.y, match_);
  const float scale = std::round(exact * 1024) / 1024;  // so that a whole ratio stays whole
  // A window without any extent gives 0, by which FitToScreen would divide.
  if (scale > 0 && scale != canvas->ScaleFactor()) canvas->SetScaleFactor(scale);
}

void CanvasGroup::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("alpha", alpha_);
  visit("interactable", interactable_);
  visit("touchable", touchable);
}

void CanvasGroup::SetAlpha(float alpha) {
  // An unchanged value asks for no new drawing, so it may be set with every frame.
  if (alpha == alpha_) return;
  alpha_ = alpha;
  RequestDraw();
}

void RectMask::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("padding", padding_);
  visit("radii", radii_);
}

void RectMask::SetPadding(Vec4 padding) {
  padding_ = padding;
  RequestDraw();
}

Rect RectMask::LocalRect() const {
  const Rect rect = object->GetRect()->LocalRect();
  // The far sides lose both paddings, as the origin has moved: a width of 100 with 10 on the left
  // and 20 on the right leaves 70, beginning 10 further in.
  return {rect.x + padding_.x, rect.y + padding_.y, rect.width - padding_.x - padding_.z,
          rect.height - padding_.y - padding_.w};
}
