#pragma once
#include <memory>

#include "content/pointers/file_pointers.h"
#include "content/transfer/requests.h"

// Gets a list of the selected part's files, with the metadata of all that have any. Nothing without
// a selection or a list.
class GetSelectionPointerListProcessor
    : public Component,
      public virtual IRequestProcessor<std::shared_ptr<SelectionObjectFilePointerList>> {
 public:
  FIELDS(Component, category)
  SelectionObjectPointerListsCategories category{};

  Task<std::shared_ptr<SelectionObjectFilePointerList>> ProcessRequest(
      CancellationToken token) override;
};
