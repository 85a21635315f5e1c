#pragma once
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/scene/component.h"

// What the engine knows of a class of components or assets.
struct ClassInfo {
  std::shared_ptr<DataObject> Create() const;

  DataObject* (*allocate)();
  int order = 0;  // hooks of smaller numbers run first; a class sets "static constexpr int order"
  bool hasFrame = false;
  bool hasLateFrame = false;
  bool isOffered = false;  // no shipped scene data uses it
  std::string name;        // in scene data; empty if it is made by code alone
  std::string place;       // of the line that lists it
};

template <class T>
ClassInfo& ClassOf() {
  static ClassInfo info = [] {
    ClassInfo made{[]() -> DataObject* { return new T(); }};
    if constexpr (requires { T::order; }) made.order = T::order;
    if constexpr (std::derived_from<T, Component>) {
      made.hasFrame = !std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>;
      made.hasLateFrame = !std::is_same_v<decltype(&T::OnLateFrame), void (Component::*)()>;
    }
    return made;
  }();
  return info;
}

// The classes that scene data may name. Each folder lists its own in its classes.cpp, in a function
// like "void AddKitClasses()" that the program calls at its start.
namespace Classes {
// Both throw if the name was listed at another place.
void Add(ClassInfo& info, const std::string& name, const char* file, int line);
void AddBase(References::Fits isDerived, const std::string& name, const char* file, int line);
const ClassInfo* Find(const std::string& name);
References::Fits FindBase(const std::string& name);
std::vector<std::string> Names();
}  // namespace Classes

// CLASS(Image) lists a class under its own name.
#define CLASS(Type) Classes::Add(ClassOf<Type>(), #Type, __FILE__, __LINE__)
// OFFERED(Pulse) lists a class that scene data may name as well, though neither the shipped data
// nor other code uses it yet.
#define OFFERED(Type) CLASS(Type), ClassOf<Type>().isOffered = true
// BASE_CLASS(PageDisplayer) lists a class that scene data does not make. Its name there means the
// object's component that is derived from it, so a template can set fields before the class is
// known.
#define BASE_CLASS(Type) \
  Classes::AddBase(FieldOperations<Ref<Type>>::Fits, #Type, __FILE__, __LINE__)
