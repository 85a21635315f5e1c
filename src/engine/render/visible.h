/*
 * Turns changes of scene state into requests for a new picture. A wrapped value is compared at
 * each assignment and asks only if it differs, while the lists of components ask at every Add and
 * Remove. Outside code reads the value as const, so a change has to come through assignment, and
 * reading or copying a field ends in one too.
 */
#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "engine/core/fields.h"
#include "engine/core/redraw.h"

// A field of something that can be seen: another value asks for a new picture.
template <class T>
class Visible {
 public:
  Visible(T value = {}) : value_(std::move(value)) {}
  Visible(const Visible&) = default;
  Visible& operator=(const Visible& other) { return *this = other.value_; }
  Visible& operator=(T value) {
    if (!(value_ == value)) RequestSceneDraw();
    // Comes after the comparison, since moving may leave value without its content.
    value_ = std::move(value);
    return *this;
  }
  operator const T&() const { return value_; }
  const T& Get() const { return value_; }
  const T& operator*() const { return value_; }
  const T* operator->() const { return &value_; }

 private:
  T value_;
};
template <class T>
struct FieldOperations<Visible<T>> {
  static void Read(Visible<T>& field, const Json& data, const References& references) {
    T value = field;
    FieldOperations<T>::Read(value, data, references);
    field = std::move(value);
  }
  static void Copy(Visible<T>& to, const Visible<T>& from, const Twins& twins) {
    T value{};
    FieldOperations<T>::Copy(value, from, twins);
    to = std::move(value);
  }
  static void Complete(Visible<T>&, const References&) {}
  static std::string Show(const Visible<T>& field) { return FieldOperations<T>::Show(field); }
};

// The enabled components of one kind, which together make up the picture.
template <class T>
class Shown {
 public:
  static const std::vector<T*>& All() { return all_; }
  static void Add(T* one) {
    all_.push_back(one);
    RequestSceneDraw();
  }
  static void Remove(T* one) {
    // Removes each entry equal to one and keeps the order of the others.
    std::erase(all_, one);
    RequestSceneDraw();
  }

 private:
  inline static std::vector<T*> all_;
};
