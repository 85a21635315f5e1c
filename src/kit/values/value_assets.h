/*
 * Lets components draw numbers, texts, curves and materials from shared assets. SwitchableValue
 * holds a constant or a reference to such an asset and chooses between them at each call of Value,
 * so a changed asset shows at the next read. FieldOperations fills it from scene data, where
 * NamesAsset makes the choice. Counters and action events share in the same way: components that
 * refer to one asset see the same number or the same event.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/core/curve.h"
#include "engine/render/material.h"
#include "engine/scene/asset.h"
#include "engine/scene/scene_object.h"
#include "kit/core/event_kit.h"

// Values that a designer sets once and several components share. ColorAsset and Tint, its field,
// belong to the engine.

template <class T>
struct IGotSwitchableValue : virtual Interface {
  // Returns by value, so changing the result does not change the asset.
  virtual T GetValue() = 0;
};
template <class T>
class AssetValue : public Asset, public virtual IGotSwitchableValue<T> {};

class FloatAsset : public AssetValue<float> {
 public:
  FIELDS(Asset, value)
  float value = 0;
  float GetValue() override { return value; }
};

class AnimationCurveAsset : public AssetValue<AnimationCurve> {
 public:
  FIELDS(Asset, animationCurve)
  AnimationCurve animationCurve;
  AnimationCurve GetValue() override { return animationCurve; }
};

class StringAsset : public AssetValue<std::string> {
 public:
  FIELDS(Asset, value)
  std::string value;
  std::string GetValue() override { return value; }
};

class StringListAsset : public Asset {
 public:
  FIELDS(Asset, value)
  std::vector<std::string> value;
};

class MaterialAsset : public Asset {
 public:
  FIELDS(Asset, material)
  Ref<Material> material;
};
using Materials = std::vector<Ref<Material>>;
class MaterialListAsset : public Asset, public virtual IGetableValue<Materials> {
 public:
  FIELDS(Asset, materials)
  Materials materials;
  // Copies the list but not the materials: its references still lead to the shared ones.
  Materials GetValue() override { return materials; }
};

struct IGotSceneObjectReference : virtual Interface {
  virtual SceneObject* GetSceneObject() = 0;
};
class SceneObjectAsset : public Asset, public virtual IGotSceneObjectReference {
 public:
  FIELDS(Asset, sceneObject)
  Ref<SceneObject> sceneObject;
  SceneObject* GetSceneObject() override { return sceneObject.Get(); }
};

class intAsset : public Asset {
 public:
  FIELDS(Asset, value)
  int value = 0;
};
class intAssetCountable : public intAsset, public virtual ICountable {
 public:
  OPERATIONS(intAsset, Add, Subtract, ResetNow)
  int GetCurrentCount() override { return value; }
  // The number changes before the event fires, so listeners already read the new count. There is
  // no limit in either direction; Subtract can go below zero.
  void Add(int amount) override {
    value += amount;
    OnValueAdded()();
  }
  void Subtract(int amount) override {
    value -= amount;
    OnValueSubtracted()();
  }
  // Fires neither event, so whoever shows the count has to read it again.
  void ResetNow() override { value = 0; }
};

class IntAssetConditional : public MonoConditional {
 public:
  // The field below has the name of its type, so its declaration needs the word class to reach the
  // type.
  FIELDS(MonoConditional, intAsset, intTrueAbove)
  Ref<class intAsset> intAsset;
  int intTrueAbove = 0;
  // The limit itself does not count: with intTrueAbove at 0, a value of 0 is false and 1 is true.
  // Without an asset the answer is false.
  bool GetConditionalState() override { return intAsset && intAsset->value > intTrueAbove; }
};

// A notification that components of different scenes share.
struct IActionEvent : virtual Interface {
  Event<>& Action() { return action_; }

 private:
  Event<> action_;
};
using IActionEventContainer = Ref<IActionEvent>;

class ActionAsset : public Asset, public virtual IActionEvent {
 public:
  OPERATIONS(Asset, Raise)
  void Raise() { Action()(); }
};

class ConfiguredEvent_BasedOnActionEvent : public Component {
 public:
  FIELDS(Component, configuredEvent, actionEventContainers)
  OPERATIONS(Component, RaiseConfiguredEvent)
  Callbacks configuredEvent;
  std::vector<IActionEventContainer> actionEventContainers;

  void RaiseConfiguredEvent() { configuredEvent(); }
  void OnEnable() override;
};

// A value that is typed into its component or taken from an asset. Scene data writes the value
// itself or "value:name". It is read at each use.
template <class T>
struct SwitchableValue {
  SwitchableValue() = default;
  SwitchableValue(T value) : constantValue(std::move(value)) {}
  // The index is 1 even for a null asset, so Value then gives none and not the constant.
  SwitchableValue(AssetValue<T>* asset) : index(1), switchableValue(asset) {}

  T Value() const {
    if (index == 0) return constantValue;
    return index == 1 && switchableValue ? switchableValue->GetValue() : none;
  }
  // Replaces the whole object, so the index returns to 0 and the asset is let go. Writing
  // constantValue alone would have no effect while the index is 1.
  void SetToConstantValue(T value) { *this = SwitchableValue(std::move(value)); }

  T constantValue{};
  int index = 0;  // 0 the constant, 1 the asset, anything else nothing
  Ref<AssetValue<T>> switchableValue;

 private:
  static const T none;
};
template <class T>
const T SwitchableValue<T>::none{};
// A specialization must be declared before the first use that would instantiate the general one.
// It is inline because several files include this header.
template <>
inline const AnimationCurve SwitchableValue<AnimationCurve>::none{{}};

using FloatValue = SwitchableValue<float>;
using AnimationCurveValue = SwitchableValue<AnimationCurve>;
using ColorValue = Tint;

bool NamesAsset(const Json& data);
template <class T>
struct FieldOperations<SwitchableValue<T>> {
  using Value = SwitchableValue<T>;
  static void Read(Value& field, const Json& data, const References& references) {
    // For a float, 0.5 is read as the constant, while "value:fadeTime" sets the index to 1 and is
    // resolved as a reference. Only the chosen side is read.
    field.index = NamesAsset(data) ? 1 : 0;
    if (field.index == 0) {
      FieldOperations<T>::Read(field.constantValue, data, references);
    } else {
      FieldOperations<Ref<AssetValue<T>>>::Read(field.switchableValue, data, references);
    }
  }
  // A copy refers to the same asset as its source, so both go on sharing the value.
  static void Copy(Value& to, const Value& from, const Twins&) { to = from; }
  static void Complete(Value&, const References&) {}
  static std::string Show(const Value& field) { return FieldOperations<T>::Show(field.Value()); }
};
