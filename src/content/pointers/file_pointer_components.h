/*
 * Gives names to the instantiators for picture and text files, and provides the number of picture
 * instances as text for whatever displays a string.
 */
#pragma once
#include <memory>
#include <string>

#include "content/pointers/file_pointers.h"
#include "kit/displays/instantiators.h"

// Rows for the files of a part.
using ImageFilePointerInstantiator = InstantiatorMono<std::shared_ptr<GlobalImageFilePointer>>;
using TextFilePointerInsantiator = InstantiatorMono<std::shared_ptr<GlobalTextFilePointer>>;

class GetableStringValue_ImageFilePointerInstantiatorElementsCount
    : public Component,
      public virtual IGetableValue<std::string> {
 public:
  FIELDS(Component, instantiatorContainer)
  IInstantiatorContainer<std::shared_ptr<GlobalImageFilePointer>> instantiatorContainer;
  // Counted anew at each call. Without a container the text is empty, while a container without
  // instances gives "0".
  std::string GetValue() override {
    return instantiatorContainer ? std::to_string(instantiatorContainer->GetInstances().size())
                                 : "";
  }
};
