/*
 * Loads shared assets at their first use and keeps them in one registry under their full address,
 * such as "value:accent". Assets::Find looks there first, else splits the address at its colon and
 * lets the kind choose a loader. A failure ends in the log and a null result. The registry holds
 * shared ownership, so the plain pointers it hands out rely on the entry staying until UnloadAll.
 */
#include "engine/scene/asset.h"

#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/scene/classes.h"
#include "engine/scene/scene_data.h"
#include "engine/scene/scene_object.h"

namespace {

struct Registry {
  std::string folder;
  std::map<std::string, Assets::Loader> kinds;
  std::map<std::string, std::shared_ptr<Object>> loaded;
};
Registry& All() {
  static Registry registry;
  return registry;
}

// Assets refer to each other by address alone; "." is the asset itself.
struct AssetReferences : References {
  Object* self;
  explicit AssetReferences(Object* object) : self(object) {}
  Object* Find(const std::string& address, Fits fits) const override {
    Object* found = address == "." ? self : Assets::Find(address);
    // A scene object that does not fit itself, as a template's root may not, is replaced by its
    // first component that does.
    if (auto* object = dynamic_cast<SceneObject*>(found); object && !fits(object)) {
      for (const auto& component : object->Components()) {
        if (fits(component.get())) return component.get();
      }
    }
    return found && fits(found) ? found : nullptr;
  }
};

// From {Class: {fields}}. It is known before its fields are read: assets may refer to each other in
// circles.
std::shared_ptr<Object> FromRecord(const std::string& kind, const std::string& name,
                                   const Json& record) {
  for (const auto& [className, data] : record.items()) {
    if (className == "@") continue;
    const ClassInfo* info = Classes::Find(className);
    if (!info) throw InvalidData("there is no class \"" + className + "\"");
    const auto asset = std::dynamic_pointer_cast<Asset>(info->Create());
    if (!asset) throw InvalidData(className + " is no kind of asset");
    asset->name = name;
    // If a refers to b and b back to a, the inner lookup of a finds this entry instead of loading
    // a again without end. It may get an asset whose fields are still being read.
    Assets::Put(kind + ":" + name, asset);
    const Json empty = Json::object();
    // A class without any fields stands as null in the data and is read like an empty record, so
    // its defaults remain.
    field_data::ReadRecord(data.is_null() ? empty : data, AssetReferences(asset.get()),
                           [&](FieldVisitor& visit) { asset->VisitFields(visit); });
    asset->OnLoad();
    // Returns within the loop: one record makes one asset, of the first class it names.
    return asset;
  }
  throw InvalidData("the record names no class");
}

std::shared_ptr<Object> LoadRecord(const std::string& kind, const std::string& folder,
                                   const std::string& name) {
  const Json* record = SceneData::Find(folder, name);
  if (!record) throw InvalidData("there is no such asset");
  try {
    return FromRecord(kind, name, *record);
  } catch (const InvalidData& error) {
    throw InvalidData(SceneData::PlaceOf(*record) + error.what());
  }
}

std::shared_ptr<Object> LoadTemplate(const std::string& name) {
  SceneBuilder builder = SceneBuilder::OfTemplate(name);
  // The time limit is so large that a single call builds the whole template. It has exactly one
  // root, which front() takes.
  builder.Step(1e9);
  return builder.Roots().front();
}

std::shared_ptr<Object> LoadText(const std::string& name) {
  std::ifstream file(Assets::Folder() + "/" + name, std::ios::binary);
  if (!file) throw FileNotFound("there is no such file");
  std::ostringstream bytes;
  bytes << file.rdbuf();
  const auto asset = std::make_shared<TextAsset>();
  const size_t slash = name.rfind('/');
  // "tables/functions.txt" becomes "functions.txt" here and "functions" on the next line. Without
  // a slash or a dot the respective step keeps the whole name.
  asset->name = name.substr(slash == std::string::npos ? 0 : slash + 1);
  asset->name = asset->name.substr(0, asset->name.rfind('.'));
  asset->text = bytes.str();
  return asset;
}

std::shared_ptr<Object> Load(const std::string& kind, const std::string& name) {
  if (kind == "value") return LoadRecord(kind, "values", name);
  if (kind == "manager") return LoadRecord(kind, "managers", name);
  if (kind == "template") return LoadTemplate(name);
  if (kind == "text") return LoadText(name);
  const auto loader = All().kinds.find(kind);
  if (loader == All().kinds.end()) throw InvalidData("there is no such kind of asset");
  return loader->second(name);
}

}  // namespace

void Assets::AddKind(const std::string& kind, Loader loader) {
  All().kinds[kind] = std::move(loader);
}

Object* Assets::Find(const std::string& address) {
  const auto known = All().loaded.find(address);
  if (known != All().loaded.end()) return known->second.get();
  const size_t colon = address.find(':');
  try {
    if (colon == std::string::npos) throw InvalidData("an asset's address has a kind");
    const auto asset = Load(address.substr(0, colon), address.substr(colon + 1));
    // For records this repeats the entry that FromRecord made; for the other kinds it is the first
    // one.
    Put(address, asset);
    return asset.get();
  } catch (const std::exception& error) {
    // Removes the entry that a record gets before its fields are read, so a half-read asset is not
    // found later. Failures are not remembered: the next Find tries again.
    All().loaded.erase(address);
    Log::Error("cannot load " + address + ": " + error.what());
    return nullptr;
  }
}

void Assets::Put(const std::string& address, std::shared_ptr<Object> asset) {
  All().loaded[address] = std::move(asset);
}

bool Assets::IsAsset(const Object* object) {
  for (const auto& [address, asset] : All().loaded) {
    if (asset.get() == object) return true;
  }
  return false;
}

void Assets::UnloadAll() {
  // The registry is emptied first, so a hook that looks up an asset cannot disturb this loop. The
  // local map keeps the objects alive until the end.
  const auto loaded = std::exchange(All().loaded, {});
  for (const auto& [address, object] : loaded) {
    if (auto* asset = dynamic_cast<Asset*>(object.get())) asset->OnUnload();
  }
  // A second loop, so that during all unload hooks the other assets of the map are not yet marked
  // dead by this function.
  for (const auto& [address, object] : loaded) object->MarkDead();
  SceneData::Forget();
}

void Assets::SetFolder(const std::string& folder) {
  All().folder = folder;
  // The cached records came from the former folder. Assets that are loaded already stay.
  SceneData::Forget();
}
const std::string& Assets::Folder() { return All().folder; }

Color Tint::Get() const {
  if (!asset_) return color_;
  // Computed at each call, so a changed shared colour shows at once. An alpha of 0.8 with a share
  // of 0.05 gives 0.04.
  return asset_->color.WithAlpha(asset_->color.a * share_);
}

void FieldOperations<Tint>::Read(Tint& field, const Json& data, const References& references) {
  if (data.is_array() || field_data::TextOf(data).starts_with('#')) {
    Color color;
    FieldOperations<Color>::Read(color, data, references);
    field = color;
    return;
  }
  const std::string text = field_data::TextOf(data);
  const size_t space = text.find(' ');
  // In "text 5%" the number is read from the space on: strtof skips the blank, takes 5 and stops
  // at the percent sign, which gives 0.05. Without a space the share is 1.
  const float share =
      space == std::string::npos ? 1 : std::strtof(text.c_str() + space, nullptr) / 100;
  auto* asset = Assets::Find<ColorAsset>("value:" + text.substr(0, space));
  if (!asset) field_data::Fail("there is no colour \"" + text + "\"");
  field = Tint(asset, share);
}
