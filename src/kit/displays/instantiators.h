/*
 * Turns a list of data into scene objects, one copied row for each item that is present.
 * CreateInstances clears the former rows, copies the template's object under the given parent,
 * lets the element on the copy take its item through Setup and keeps it in the list that
 * GetInstances hands out. A call replaces the whole list and reuses no row. The template of the
 * last call is remembered, since a later removal still needs its place in the scene.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/core/busy.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/scene/scene_object.h"
#include "kit/core/event_kit.h"
#include "utilities/scene/interface_elements.h"

// Lists of rows: a copy of a template element for each item of data.

template <class T>
struct IInstantiableElement : virtual ISetupable<T> {
  // The word class is needed because the method hides the type of the same name in here.
  virtual class RectTransform* RectTransform() const = 0;
  virtual float GetElementHeight() = 0;
  int& elementID() { return elementID_; }  // the place of its item in the data

 private:
  int elementID_ = 0;
};
template <class T>
using IInstantiableElementContainer = Ref<IInstantiableElement<T>>;
template <class T>
using InstantiatedElements = std::vector<IInstantiableElementContainer<T>>;

template <class T>
struct IInstantiator : virtual Interface {
  // What they return is the live list of the present elements; for no data, an empty one.
  virtual const InstantiatedElements<T>& CreateInstances(
      const std::vector<T>& data, IInstantiableElement<T>* elementToInstantiate,
      SceneObject* parentTo) = 0;
  virtual const InstantiatedElements<T>& CreateInstances(const std::vector<T>& data) = 0;
  virtual void DestroyCurrentInstances() = 0;
  virtual const InstantiatedElements<T>& GetInstances() const = 0;
};
template <class T>
using IInstantiatorContainer = Ref<IInstantiator<T>>;

template <class T>
class InstantiableElementMono : public Component, public virtual IInstantiableElement<T> {
 public:
  class RectTransform* RectTransform() const override { return object->GetRect(); }
  float GetElementHeight() override { return RectTransform()->Height(); }
};

template <class T>
class InstantiatorMono : public Component, public virtual IInstantiator<T> {
 public:
  FIELDS(Component, elementToInstantiateContainer, parentElementsTo, invokeAfterCreatedElements,
         invokeAfterDestroyedElements)
  OPERATIONS(Component, DestroyCurrentInstances)
  IInstantiableElementContainer<T> elementToInstantiateContainer;
  Ref<SceneObject> parentElementsTo;
  IInvokeableContainer invokeAfterCreatedElements, invokeAfterDestroyedElements;

  const InstantiatedElements<T>& CreateInstances(const std::vector<T>& data) override {
    return CreateInstances(data, elementToInstantiateContainer.Get(), parentElementsTo.Get());
  }
  const InstantiatedElements<T>& CreateInstances(const std::vector<T>& data,
                                                 IInstantiableElement<T>* elementToInstantiate,
                                                 SceneObject* parentTo) override {
    // Static because the caller gets a reference that must outlive the call. It stays empty,
    // whereas a reference to the member shows later rows as well.
    static const InstantiatedElements<T> none;
    // Checked before anything is changed, so the throw leaves the present rows in place.
    if (elementToInstantiate && !elementToInstantiate->RectTransform()) {
      throw Error("the template of the rows of " + object->name + " has no rect");
    }
    const Busy creating(creatingInstances_);
    // Set before the clearing, as Remove parks the old rows under the parent of this template.
    elementToInstantiate_ = elementToInstantiate;
    DestroyCurrentInstances();
    if (data.empty()) return none;
    for (size_t i = 0; i < data.size(); ++i) {
      // A missing item gets no row but still counts: {"a", "", "c"} gives two rows with the
      // elementIDs 0 and 2, so a row's place in the list can differ from its item's place in the
      // data.
      if (!IsMissing(data[i])) CreateInstance(data[i], static_cast<int>(i), parentTo);
    }
    // Fired once the list is complete. Empty data has returned before this, while a list of
    // nothing but missing items still gets here.
    if (invokeAfterCreatedElements) invokeAfterCreatedElements->InvokeNow();
    return instantiatedElements_;
  }

  void DestroyCurrentInstances() override {
    if (instantiatedElements_.empty()) return;
    // The member is emptied first, so whatever runs during the removal already finds no rows.
    for (const auto& element : std::exchange(instantiatedElements_, {})) {
      if (element && element->RectTransform()) Remove(*element->RectTransform()->object);
    }
    // A rebuild is not reported as a destruction, only a clearing outside of CreateInstances.
    if (!creatingInstances_ && invokeAfterDestroyedElements) {
      invokeAfterDestroyedElements->InvokeNow();
    }
  }
  const InstantiatedElements<T>& GetInstances() const override { return instantiatedElements_; }

 private:
  // A text that is absent is an empty one.
  static bool IsMissing(const T& item) {
    if constexpr (std::is_same_v<T, std::string>) {
      return item.empty();
    } else if constexpr (requires { item == nullptr; }) {
      return item == nullptr;
    } else {
      // Types that can't be compared with nullptr have no missing value: a 0 in a list of int gets
      // its row.
      return false;
    }
  }

  void CreateInstance(const T& item, int index, SceneObject* parentTo) {
    SceneObject& copy =
        SceneObject::Copy(*elementToInstantiate_->RectTransform()->object, parentTo);
    auto* element = copy.Get<IInstantiableElement<T>>();
    if (!element) {
      Log::Error("no element to set up on a copy of: " + copy.name);
      copy.Destroy();
      return;
    }
    instantiatedElements_.emplace_back(element);  // so that it goes with the others if it fails now
    element->Setup(item);
    // Name and elementID follow after Setup, so a Setup can't rely on either.
    copy.name = "index_" + std::to_string(index);
    element->elementID() = index;
  }

  // It leaves the list at once, although it lives until the end of the frame.
  void Remove(SceneObject& copy) {
    SceneObject* parkingPlace =
        elementToInstantiate_ ? elementToInstantiate_->RectTransform()->object->Parent() : nullptr;
    // If the template has another parent than the rows, this takes the old row out from among the
    // new ones.
    if (parkingPlace) copy.SetParent(parkingPlace);
    copy.Destroy();
  }

  InstantiatedElements<T> instantiatedElements_;
  IInstantiableElementContainer<T> elementToInstantiate_;
  bool creatingInstances_ = false;
};

class StringInstantiator : public InstantiatorMono<std::string> {};
class StringInstantiableElement : public InstantiableElementMono<std::string> {
 public:
  FIELDS(Component, displayStringOnLabel)
  Ref<SceneObject> displayStringOnLabel;
  void Setup(std::string text) override {
    UILabelUtilities::SetLabelText(displayStringOnLabel.Get(), text);
  }
};
