#include "body/details/label_columns.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/render/graphics.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/layout.h"

namespace {

// Units of the interface.
constexpr float rowHeight = 28, besideModel = 16, besideEdge = 6, lineWidth = 1;
constexpr float roomForNames = 130;  // on each side of the model
constexpr float leastApart = 60;     // the two columns
constexpr float beyondModel = 84;    // up and down: steeper lines could not be followed

constexpr float beforeModel = 2, aboveSkin = 0.2f;  // centimetres
constexpr float fadeSeconds = 0.15f, followSpeed = 18;
constexpr float leastFacing = -0.12f;  // just beyond the outline, where its marker has faded
constexpr float keptRank = 0.1f;       // so that labels don't flicker while the model turns

Rect PixelsOf(const RectTransform& rect) {
  const auto corners = rect.WorldCorners();
  return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

bool Cross(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
  const auto side = [](Vec2 from, Vec2 to, Vec2 point) {
    return (to.x - from.x) * (point.y - from.y) - (to.y - from.y) * (point.x - from.x);
  };
  return side(a, b, c) * side(a, b, d) < 0 && side(c, d, a) * side(c, d, b) < 0;
}

// Heights as near to the rising wishes as a least gap lets them be. Those that would touch form a
// block around the middle of their wishes.
std::vector<float> Spread(const std::vector<float>& wishes, float gap, float low, float high) {
  struct Block {
    float start, count;
  };
  std::vector<Block> blocks;
  for (const float wish : wishes) {
    Block block{wish, 1};
    while (true) {
      block.start = std::max(low, std::min(block.start, high - (block.count - 1) * gap));
      if (blocks.empty()) break;
      const auto [start, count] = blocks.back();
      if (start + count * gap <= block.start) break;
      blocks.pop_back();
      const float sum = start * count + (block.start - count * gap) * block.count;
      block = {sum / (count + block.count), count + block.count};
    }
    blocks.push_back(block);
  }
  std::vector<float> heights;
  for (const auto& [start, count] : blocks) {
    for (int i = 0; i < static_cast<int>(count); ++i)
      heights.push_back(start + static_cast<float>(i) * gap);
  }
  return heights;
}

}  // namespace

size_t LabelColumns::Column::Capacity() const {
  return static_cast<size_t>(std::max(0.f, (high - low) / (rowHeight * pixelsPerUnit)));
}

void LabelColumns::OnEnable() {
  ListenWhileEnabled<&LabelColumns::TakeLabels>(TagManager::OnTagChanges);
  TakeLabels();
}

void LabelColumns::TakeLabels() {
  entries_.clear();
  for (const auto& tag : TagManager::allActiveTags) {
    if (auto* label = tag ? tag->object->Get<PointTag>() : nullptr) entries_.push_back({label});
  }
  arrangedFor_ = Mat4(0);
}

void LabelColumns::OnLateFrame() {
  const Camera* camera = Camera::Main();
  if (!camera || entries_.empty()) return;
  const Sight sight{*camera};
  const Rect area = PixelsOf(*room).Intersect(camera->PixelRect());
  if (sight.toPixels != arrangedFor_ || area != area_) {
    arrangedFor_ = sight.toPixels;
    area_ = area;
    Arrange(sight);
  }
  for (Entry& entry : entries_) Move(entry, *camera);
}

void LabelColumns::Arrange(const Sight& sight) {
  const Rect model = MeasureModel(sight);
  const float width = FitPlates(model) + besideEdge * pixelsPerUnit;
  const float gap = besideModel * pixelsPerUnit;
  const auto inside = [&](float x) {
    return std::max(area_.x + width, std::min(x, area_.Right() - width));
  };
  const float apart = leastApart * pixelsPerUnit;  // also if the model is nearly out of sight
  const float leftEdge = inside(std::min(model.x - gap, area_.Right() - width - apart));
  const Column left = ColumnAt(leftEdge, -width, model);
  const Column right =
      ColumnAt(inside(std::max(model.Right() + gap, leftEdge + apart)), width, model);

  HideCoveredMarkers(sight);
  Entries seen = FindSeen(sight);
  std::ranges::stable_sort(seen, std::greater(), &Entry::rank);
  seen.resize(std::min(seen.size(), left.Capacity() + right.Capacity()));

  // Each goes to the nearer column, as long as that has room.
  const auto across = [](const Entry* entry) { return entry->point.x; };
  std::ranges::stable_sort(seen, {}, across);
  const auto middle = std::ranges::lower_bound(seen, (left.edge + right.edge) / 2, {}, across);
  const size_t least = seen.size() - std::min(seen.size(), right.Capacity());
  const auto count = std::clamp(static_cast<size_t>(middle - seen.begin()), least, left.Capacity());
  const auto split = seen.begin() + static_cast<ptrdiff_t>(count);
  Fill(left, {seen.begin(), split}, true);
  Fill(right, {split, seen.end()}, false);
}

// A marker stands well before its skin. One behind an ear would seem to lie on that.
void LabelColumns::HideCoveredMarkers(const Sight& sight) {
  for (MarkerRenderer* marker : object->GetAllBelow<MarkerRenderer>(false)) {
    const Transform& place = marker->object->GetTransform();
    const Vec3 above = place.Position() - place.Forward() * aboveSkin;
    const Ray ray = sight.camera.RayThrough(Vec2(sight.PixelOf(above)));
    marker->opacity = CastRay(ray, glm::dot(above - ray.origin, ray.direction) - aboveSkin) ? 0 : 1;
  }
}

LabelColumns::Entries LabelColumns::FindSeen(const Sight& sight) {
  Entries seen;
  for (Entry& entry : entries_) {
    const Transform& place = entry.label->object->GetTransform();
    entry.point = sight.PixelOf(place.Position());
    const float facing = glm::dot(place.Forward(), sight.camera.RayThrough(entry.point).direction);
    entry.rank = entry.label->comesFirst ? 2 : facing + (entry.isShown ? keptRank : 0);
    entry.isShown = false;
    if (facing > leastFacing && area_.Contains(entry.point) && entry.label->marker->opacity > 0)
      seen.push_back(&entry);
  }
  return seen;
}

Rect LabelColumns::MeasureModel(const Sight& sight) {
  const Mat4 toView = sight.camera.ToView();
  Bounds bounds;  // pixels, and the depth
  for (const auto* shape : object->GetAllBelow<MeshCollider>(false)) {
    if (!shape->mesh) continue;
    const Mat4& toWorld = shape->object->GetTransform().ToWorld();
    const auto& corners = shape->mesh->Corners();
    const auto& triangles = shape->mesh->Triangles();
    for (size_t i = 0; i < triangles.size(); i += 3) {
      const Vec4 place = toWorld * Vec4(corners[triangles[i]].position, 1);
      const float depth = (toView * place).z;
      if (depth > sight.camera.nearest) bounds.Add({Vec2(sight.PixelOf(place)), depth});
    }
  }
  if (bounds.IsEmpty()) bounds.Add({area_.Center(), 0});
  depth_ = std::max(bounds.low.z - beforeModel, sight.camera.nearest * 1.1f);
  return {bounds.low.x, bounds.low.y, bounds.Size().x, bounds.Size().y};
}

float LabelColumns::FitPlates(const Rect& model) const {
  const bool hasNames =
      area_.width - model.width > 2 * (roomForNames + besideModel) * pixelsPerUnit;
  float widest = 0;
  for (const Entry& entry : entries_) {
    entry.label->name->object->SetActive(hasNames);
    widest = std::max(widest, Layout::PreferredSize(*entry.label->plate->object, area_.width).x);
  }
  return widest * pixelsPerUnit;
}

LabelColumns::Column LabelColumns::ColumnAt(float edge, float outwards, const Rect& model) const {
  const float margin = besideEdge * pixelsPerUnit;
  const float beyond = beyondModel * pixelsPerUnit;
  Column column{edge, std::max(area_.y + margin, model.y - beyond),
                std::min(area_.Top() - margin, model.Top() + beyond)};
  for (const auto& each : bars) {
    const Rect bar = PixelsOf(*each);
    if (bar.Right() <= std::min(edge, edge + outwards) || bar.x >= std::max(edge, edge + outwards))
      continue;
    if (bar.Center().y > area_.Center().y) {
      column.high = std::min(column.high, bar.y - margin);
    } else {
      column.low = std::max(column.low, bar.Top() + margin);
    }
  }
  return column;
}

void LabelColumns::Fill(const Column& column, Entries entries, bool isLeft) {
  const float row = rowHeight * pixelsPerUnit;
  std::ranges::stable_sort(entries, {}, [](const Entry* entry) { return entry->point.y; });
  std::vector<float> wishes;
  for (const Entry* entry : entries) wishes.push_back(entry->point.y);
  const auto heights = Spread(wishes, row, column.low + row / 2, column.high - row / 2);
  for (size_t i = 0; i < entries.size(); ++i) {
    Entry& entry = *entries[i];
    entry.aim = {column.edge, heights[i]};
    entry.isShown = true;
    // It doesn't fly across the model.
    if (std::exchange(entry.isLeft, isLeft) != isLeft) entry.label->tag->presence = 0;
  }
  // Two lines that cross change their ends. That shortens them, so it soon comes to rest.
  bool hasChanged = true;
  for (size_t round = 0; round < entries.size() && std::exchange(hasChanged, false); ++round) {
    for (Entry* a : entries) {
      for (Entry* b : entries) {
        if (a >= b || !Cross(a->point, a->aim, b->point, b->aim)) continue;
        std::swap(a->aim, b->aim);
        hasChanged = true;
      }
    }
  }
}

void LabelColumns::Move(Entry& entry, const Camera& camera) const {
  Tag& tag = *entry.label->tag;
  const bool arrives = tag.presence == 0 || glm::distance(entry.end, entry.aim) < 0.5f;
  entry.end =
      arrives ? entry.aim : glm::mix(entry.aim, entry.end, std::exp(-followSpeed * now.realDelta));
  const float step = now.realDelta / fadeSeconds;
  tag.presence = std::clamp(tag.presence + (entry.isShown ? step : -step), 0.f, 1.f);
  if (tag.presence == 0) return;

  const Vec2 end = glm::round(entry.end);  // on whole pixels, the text is sharp
  const Vec3 place = camera.ScreenToWorld({end, depth_});
  const float unit =
      glm::distance(place, camera.ScreenToWorld({end.x + 100 * pixelsPerUnit, end.y, depth_})) /
      100;
  tag.object->GetTransform().SetLocalScale(Vec3(unit));
  tag.tagLineBehaviour->lineThickness = lineWidth * unit;
  tag.tagLineBehaviour->SetRestingPlace(place);
  // As near as the plate, so that no bulge of the model hides the way there.
  const Vec3 start = camera.ScreenToWorld({entry.point, depth_});
  tag.tagLineBehaviour->startPointsParent->GetTransform().SetPosition(start);
  entry.label->plate->SetPivot({entry.isLeft ? 1 : 0, 0.5f});
}
