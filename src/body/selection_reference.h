#pragma once
#include <string>

#include "body/selection_object.h"

// Names a part without holding it, so that lists of parts can be stored and searched.
class SelectionObjectReference {
 public:
  SelectionObjectReference() = default;
  explicit SelectionObjectReference(std::string cleanName)
      : completeCleanName(std::move(cleanName)) {}
  explicit SelectionObjectReference(SelectionObject& part);

  std::string completeCleanName;
  std::string id;  // empty if it was made from a name
  RECORD(SelectionObjectReference, completeCleanName, id)

  const std::string& GetID() const { return id; }
  bool Matches(const SelectionObjectReference& other) const;
  SelectionObject* GetAssociatedSelectionObject();
  int CompareTo(const SelectionObjectReference* other) const;
};
