#include "engine/core/object.h"

#include <cstdlib>
#include <cxxabi.h>

std::string ClassName(const std::type_info& type) {
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
  return name ? name.get() : type.name();
}

MissingReference::MissingReference(const std::type_info& wanted, const void* reference)
    : logic_error((fieldOf ? fieldOf(reference) : "") + "a reference to " + ClassName(wanted) +
                  " is unset or its object is gone") {}
