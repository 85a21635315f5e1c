#pragma once
#include "body/selection/selection_object.h"
#include "interface/pages/page_loaders.h"

// A page about the selected part, from one of the part's lists of files.
class SelectionObjectDataPageDisplayer : public PointerlistFileRequestPageDisplayer {
 public:
  FIELDS(PointerlistFileRequestPageDisplayer, SelectionObjectPointerListsCategory)
  SelectionObjectPointerListsCategories SelectionObjectPointerListsCategory{};

 protected:
  std::string GetServerPath() override { return GetPath(PathLocation::server); }
  std::string GetLocalPath() override { return GetPath(PathLocation::Local); }
  std::string GetStreamingPath() override { return GetPath(PathLocation::Streaming); }

  Ref<SelectionObject> selectionObjectDipslay;  // the part that the latest path was for

 private:
  std::string GetPath(PathLocation location);
};
