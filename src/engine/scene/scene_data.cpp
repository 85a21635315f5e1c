/*
 * Reads JSON records by folder and name and builds scene objects from them in small steps.
 * SceneData caches each folder at its first use until Forget. SceneBuilder takes a scene or a
 * template with its templates expanded, makes all roots with their children and components, and
 * only then fills in the fields, so that addresses can lead to objects that come later in the
 * data. Errors in single fields records are logged and the build goes on.
 */
#include "engine/scene/scene_data.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/core/errors.h"
#include "engine/core/json_text.h"
#include "engine/core/log.h"
#include "engine/scene/addresses.h"
#include "engine/scene/asset.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/templates.h"
#include "engine/system/files.h"

namespace {

using Records = std::map<std::string, Json>;

Json ReadDocument(const std::filesystem::path& path) {
  try {
    return ParseJson(Files::ReadText(path));
  } catch (const Error& error) {
    // Adds the path, which the parser does not get to see.
    throw InvalidData("cannot read " + path.string() + ": " + error.what());
  }
}

std::map<std::string, Records>& Folders() {
  static std::map<std::string, Records> folders;
  return folders;
}

// All records of a folder: each file there is a mapping of names.
Records& FolderRecords(const std::string& folder) {
  const auto known = Folders().find(folder);
  // References into a std::map stay valid while other folders are added, so the records that Find
  // points to last until Forget.
  if (known != Folders().end()) return known->second;
  Records records;
  // With an error code, a folder that cannot be opened gives an empty range instead of an
  // exception.
  std::error_code none;
  for (const auto& file :
       std::filesystem::recursive_directory_iterator(Assets::Folder() + "/" + folder, none)) {
    if (file.path().extension() != ".json") continue;
    Json document = ReadDocument(file.path());
    for (auto& [name, record] : document.items()) {
      if (name == "@") continue;
      if (const auto first = records.find(name); first != records.end()) {
        // The record read first stays. Directory iteration has no fixed order, so which of the two
        // that is may vary.
        Log::Error(SceneData::PlaceOf(record) + "\"" + name + "\" stands twice in " + folder +
                   ", also at " + SceneData::PlaceOf(first->second) + "one needs another name");
      } else {
        records[name] = std::move(record);
      }
    }
  }
  // Stored only once all files are read: if one of them throws, nothing is cached and the next
  // call starts anew.
  return Folders()[folder] = std::move(records);
}

struct Anchors {
  const char* name;
  Vec4 anchors;  // left, bottom, right, top
  Vec2 pivot;
};
// Edges stretch along their side, corners and centres are points.
constexpr Anchors anchorNames[] = {
    {"fill", {0, 0, 1, 1}, {0.5, 0.5}},
    {"top", {0, 1, 1, 1}, {0.5, 1}},
    {"bottom", {0, 0, 1, 0}, {0.5, 0}},
    {"left", {0, 0, 0, 1}, {0, 0.5}},
    {"right", {1, 0, 1, 1}, {1, 0.5}},
    {"middle", {0, 0.5, 1, 0.5}, {0.5, 0.5}},
    {"center", {0.5, 0.5, 0.5, 0.5}, {0.5, 0.5}},
    {"top-left", {0, 1, 0, 1}, {0, 1}},
    {"top-center", {0.5, 1, 0.5, 1}, {0.5, 1}},
    {"top-right", {1, 1, 1, 1}, {1, 1}},
    {"center-left", {0, 0.5, 0, 0.5}, {0, 0.5}},
    {"center-right", {1, 0.5, 1, 0.5}, {1, 0.5}},
    {"bottom-left", {0, 0, 0, 0}, {0, 0}},
    {"bottom-center", {0.5, 0, 0.5, 0}, {0.5, 0}},
    {"bottom-right", {1, 0, 1, 0}, {1, 0}},
};

// A value of -1 means that the data does not give it, so 0 remains usable for spans, pivots and
// sizes.
struct RectData {
  std::string anchors;
  Vec4 span{-1};
  Vec2 pivot{-1};
  Vec2 at{0};
  Vec2 size{-1};
  float width = -1, height = -1;
  Vec4 margins{0};
  Vec3 rotation{0};
  Vec3 scale{1};
  RECORD_FIELDS(anchors, span, pivot, at, size, width, height, margins, rotation, scale)
};

// rect: {anchors: bottom, height: 64, margins: [12, 0, 12, 12]}
//   anchors: a name from the table above, or span: [left, bottom, right, top] from 0 to 1
//   at: how far the pivot stands inwards from the anchor (right and down from "top-left")
//   margins: left, top, right, bottom, on the sides that the anchors stretch along
void PlaceRect(RectTransform& rect, const Json& data, const References& references) {
  RectData fields;
  if (!data.is_null()) {
    field_data::ReadRecord(data, references,
                           [&](FieldVisitor& visit) { fields.VisitFields(visit); });
  }
  // Entry 6 of the table is "center" and entry 0 is "fill", so reordering the table changes these
  // defaults. A width makes the rectangle a centred one, while a height alone leaves it filling
  // its parent.
  Anchors anchors = anchorNames[fields.size.x >= 0 || fields.width >= 0 ? 6 : 0];
  if (!fields.anchors.empty()) {
    const auto named = std::ranges::find_if(
        anchorNames, [&](const auto& each) { return fields.anchors == each.name; });
    if (named == std::end(anchorNames)) {
      field_data::Fail("there are no anchors \"" + fields.anchors + "\"");
    }
    anchors = *named;
  }
  // A span replaces only the anchors; the pivot still comes from the named or default entry unless
  // it is given too. Only the first number is tested to see whether there is one.
  if (fields.span.x >= 0) anchors.anchors = fields.span;
  if (fields.pivot.x >= 0) anchors.pivot = fields.pivot;
  const Vec2 low(anchors.anchors.x, anchors.anchors.y), high(anchors.anchors.z, anchors.anchors.w);
  rect.SetAnchorMin(low);
  rect.SetAnchorMax(high);
  rect.SetPivot(anchors.pivot);
  const Vec2 size{fields.width >= 0 ? fields.width : fields.size.x,
                  fields.height >= 0 ? fields.height : fields.size.y};
  // Margins come as left, top, right, bottom, so x and w belong to the low corner, z and y to the
  // high one.
  const Vec2 lowMargin(fields.margins.x, fields.margins.w),
      highMargin(fields.margins.z, fields.margins.y);
  Vec2 delta, position;
  for (int axis = 0; axis < 2; ++axis) {
    const float pivot = anchors.pivot[axis];
    // Positions grow right and up, so at is negated where inwards means left or down. With
    // "top-left" and at [10, 20], x has its anchor at 0 and gives 10, y has it at 1 and gives -20.
    // A stretched side has no single anchor and goes by the pivot.
    const bool inwardsIsDown = low[axis] == high[axis] ? low[axis] > 0.5f : pivot > 0.5f;
    const float at = (inwardsIsDown ? -1.f : 1.f) * fields.at[axis];
    if (low[axis] == high[axis]) {
      // A size that is not given is -1 and becomes 0. Margins have no effect on this axis.
      delta[axis] = std::max(0.f, size[axis]);
      position[axis] = at;
    } else {
      // The size is relative to the stretch of the anchors, so margins make it negative. Margins
      // of 20 left and 10 right give -30, and with a pivot of 0.5 the position is 20 - 15 = 5, the
      // shift of the centre.
      delta[axis] = -lowMargin[axis] - highMargin[axis];
      position[axis] = at + lowMargin[axis] + delta[axis] * pivot;
    }
  }
  rect.SetSizeDelta(delta);
  rect.SetAnchoredPosition(position);
  rect.SetLocalAngles(fields.rotation);
  rect.SetLocalScale(fields.scale);
}

// Keys of an object's record that do not name components; AddComponents takes all others for class
// names.
constexpr const char* objectKeys[] = {"@",   "rect",  "transform", "active",
                                      "tag", "layer", "children"};

}  // namespace

const Json* SceneData::Find(const std::string& folder, const std::string& name) {
  const Records& records = FolderRecords(folder);
  const auto found = records.find(name);
  return found == records.end() ? nullptr : &found->second;
}
std::string SceneData::PlaceOf(const Json& data) {
  // Null and other data that is no object has no place and gives an empty text.
  const auto place = data.is_object() ? data.find("@") : data.end();
  return place == data.end() ? "" : place->get<std::string>() + ": ";
}
std::vector<std::string> SceneData::Names(const std::string& folder) {
  std::vector<std::string> names;
  for (const auto& [name, record] : FolderRecords(folder)) names.push_back(name);
  return names;
}
void SceneData::Forget() { Folders().clear(); }

// The state of one build. toMake and pending point into document, so it must stay unchanged and in
// place while the build runs; the builder holds this through a pointer and can itself be moved.
struct SceneBuilder::Work {
  struct Pending {
    std::shared_ptr<SceneObject> object;
    Component* component;  // nothing: the object's own place
    const Json* data;
  };
  Json document;
  std::vector<std::pair<std::string, const Json*>> toMake;  // roots
  size_t made = 0, filled = 0;
  std::vector<Pending> pending;
  std::vector<std::shared_ptr<SceneObject>> roots;

  void Report(const Json& data, const std::string& object, const std::string& message) {
    Log::Error(SceneData::PlaceOf(data) + object + ": " + message);
  }

  std::shared_ptr<SceneObject> Make(const std::string& name, const Json& data,
                                    SceneObject* parent) {
    // Children of a rectangle are rectangles too, even if their data has no "rect".
    const bool isRect = data.contains("rect") || (parent && parent->GetRect());
    const auto object = SceneObject::Make(name, isRect);
    if (parent) parent->Attach(object);
    // Handled apart, since value() throws on JSON that is no object. The place is still queued, so
    // a rectangle gets its default layout.
    if (data.is_null()) {
      pending.push_back({object, nullptr, &data});
      return object;
    }
    object->active_ = data.value("active", true);
    object->tag = data.value("tag", "");
    // The layer is inherited from the parent, the tag is not.
    object->layer = data.value("layer", parent ? parent->layer : 0);
    pending.push_back({object, nullptr, &data});
    AddComponents(object, data);
    if (const auto children = data.find("children"); children != data.end()) {
      for (const auto& [childName, child] : children->items()) {
        if (childName != "@") Make(childName, child, object.get());
      }
    }
    return object;
  }

  // What stands under the name of a base class is read first, so a class's own entry wins.
  void AddComponents(const std::shared_ptr<SceneObject>& object, const Json& data) {
    // Taken after the object's own place was queued, so that one is still filled before its
    // components. It is an index because push_back may move the elements.
    const auto first = std::ssize(pending);
    std::vector<std::string> others;
    for (const auto& [key, value] : data.items()) {
      if (std::ranges::find(objectKeys, key) != std::end(objectKeys)) continue;
      // "Image~2" is looked up as "Image", and each such key adds a component of its own.
      if (const ClassInfo* info = Classes::Find(key.substr(0, key.find('~')))) {
        pending.push_back({object, &object->Add(*info), &value});
      } else {
        others.push_back(key);
      }
    }
    // Runs after the loop above, because a base name can only be matched once all components of
    // the object exist.
    for (const std::string& key : others) {
      if (Component* derived = FindComponent(*object, key)) {
        // Each entry goes to the same spot, so of several base names the last one handled is read
        // first.
        pending.insert(pending.begin() + first, {object, derived, &data[key]});
      } else if (Classes::FindBase(key.substr(0, key.find('~')))) {
        Report(data, object->name, "no component is derived from \"" + key + "\"");
      } else {
        Report(data, object->name, "there is no class \"" + key + "\"");
      }
    }
  }

  void Fill(const Pending& each) {
    // Addresses from the roots are looked up among those of this build, which need not be in the
    // world yet.
    const Addresses addresses(*each.object, &roots);
    try {
      if (!each.component) return FillPlace(*each.object, *each.data, addresses);
      const Json empty = Json::object();
      field_data::ReadRecord(each.data->is_null() ? empty : *each.data, addresses,
                             [&](FieldVisitor& visit) { each.component->VisitFields(visit); });
    } catch (const std::exception& error) {
      const std::string name = each.component ? "#" + each.component->Class().name : "";
      Report(*each.data, each.object->Path() + name, error.what());
    }
  }

  static void FillPlace(SceneObject& object, const Json& data, const References& references) {
    if (RectTransform* rect = object.GetRect()) {
      // Without a "rect" the layout gets null data, which means "fill" with no margins.
      const auto place = data.is_object() ? data.find("rect") : data.end();
      return PlaceRect(*rect, place == data.end() ? Json() : *place, references);
    }
    if (!data.is_object() || !data.contains("transform")) return;
    field_data::ReadRecord(data["transform"], references,
                           [&](FieldVisitor& visit) { object.GetTransform().VisitFields(visit); });
  }

  // One root, or one record of fields.
  bool StepOnce() {
    // No record is filled until all roots are made. The counter rises before the work, so a step
    // that throws is not repeated.
    if (made < toMake.size()) {
      const auto& [name, data] = toMake[made++];
      roots.push_back(Make(name, *data, nullptr));
    } else if (filled < pending.size()) {
      Fill(pending[filled++]);
    }
    return made == toMake.size() && filled == pending.size();
  }
};

SceneBuilder::SceneBuilder(std::unique_ptr<Work> work) : work_(std::move(work)) {}
SceneBuilder::SceneBuilder(SceneBuilder&&) noexcept = default;
SceneBuilder::~SceneBuilder() = default;

SceneBuilder SceneBuilder::OfScene(const std::string& name) {
  auto work = std::make_unique<Work>();
  work->document = ReadDocument(Assets::Folder() + "/scenes/" + name + ".json");
  for (auto& [root, data] : work->document.items()) {
    if (root == "@") continue;
    // Expanded before its address is stored, so Make sees the final data.
    data = ExpandTemplates(std::move(data));
    work->toMake.emplace_back(root, &data);
  }
  return SceneBuilder(std::move(work));
}

SceneBuilder SceneBuilder::OfTemplate(const std::string& name) {
  auto work = std::make_unique<Work>();
  if (!SceneData::Find("templates", name))
    throw InvalidData("there is no template \"" + name + "\"");
  // Goes through the same expansion as a template named within a scene.
  work->document = ExpandTemplates({{"template", name}});
  work->toMake.emplace_back(name, &work->document);
  return SceneBuilder(std::move(work));
}

bool SceneBuilder::Step(double seconds) {
  const auto start = std::chrono::steady_clock::now();
  while (!work_->StepOnce()) {
    // Checked after a step, so each call does at least one if work is left, even with a limit of
    // 0, and may overrun by the length of a step.
    if (std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() > seconds) {
      return false;
    }
  }
  return true;
}

float SceneBuilder::Progress() const {
  // Making roots adds to pending, so the value can fall. With two roots that queue 1 and 97
  // records, it is 1/3 after the first and 2/100 after the second. With nothing to do it is 0, as
  // the divisor is kept at 1 or more.
  const auto done = static_cast<float>(work_->made + work_->filled);
  return done /
         static_cast<float>(std::max<size_t>(1, work_->toMake.size() + work_->pending.size()));
}
const std::vector<std::shared_ptr<SceneObject>>& SceneBuilder::Roots() const {
  return work_->roots;
}
