#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/core/operations.h"

// Authored data that everybody shares: found by name, one object for all, alive for the whole run.
// What a run changes in it is seen by all its readers and never reaches the authored data.
class Asset : public DataObject {
 public:
  virtual void OnLoad() {}
  virtual void OnUnload() {}

  std::string name;
};

// Assets by kind and name, as "value:accent" or "template:row". Each is loaded when it is first
// used.
namespace Assets {
using Loader = std::function<std::shared_ptr<Object>(const std::string& name)>;
void AddKind(const std::string& kind, Loader loader);

// Nothing, with an error in the log, if it cannot be loaded.
Object* Find(const std::string& address);
template <class T>
T* Find(const std::string& address) {
  return dynamic_cast<T*>(Find(address));
}
void Put(const std::string& address, std::shared_ptr<Object> asset);  // made by code
bool IsAsset(const Object* object);
void UnloadAll();

// The folder of everything that is found by name.
void SetFolder(const std::string& folder);
const std::string& Folder();
}  // namespace Assets

// A shipped text: "text:tables/functions".
class TextAsset : public Asset {
 public:
  std::string text;  // its bytes as they are
};

// A colour by its role. A theme writes into these, and everything drawn with them follows.
class ColorAsset : public Asset {
 public:
  FIELDS(Asset, color)
  Color color;
};

// A colour in scene data: "#0C6656", a shared colour by name ("accent") or a share of its alpha
// ("text 5%"). It is read at each drawing.
class Tint {
 public:
  Tint(Color color = white) : color_(color) {}
  Tint(ColorAsset* asset, float share = 1) : asset_(asset), share_(share) {}
  Color Get() const;
  operator Color() const { return Get(); }

 private:
  Color color_;
  Ref<ColorAsset> asset_;
  float share_ = 1;
};
template <>
struct FieldOperations<Tint> {
  static void Read(Tint& field, const Json& data, const References& references);
  static void Copy(Tint& to, const Tint& from, const Twins&) { to = from; }
  static void Complete(Tint&, const References&) {}
  static std::string Show(const Tint& field) { return field_data::Show(field.Get()); }
};
