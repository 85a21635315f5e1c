#pragma once
#include <string>

#include "content/pointers/file_pointers.h"
#include "content/transfer/request_processors.h"
#include "engine/system/http.h"
#include "interface/pages/pages.h"
#include "kit/values/path_manager.h"

// Pages that get their data from a server or from a content file. A class for a page says from
// where, and displays them.

class FormWebrequestPageDisplayer : public DataPageDisplayer<std::string> {
 protected:
  virtual std::string GetUrl() = 0;
  virtual HttpForm GetForm() = 0;
  Task<PageDataResponse<std::string>> LoadData(CancellationToken localToken) override;
};

// What one content file holds. The page remembers which file stands on it.
template <class T>
class FileRequestPageDisplayer : public DataPageDisplayer<T> {
 protected:
  virtual std::string GetServerPath() = 0;
  virtual std::string GetLocalPath() = 0;
  virtual std::string GetStreamingPath() = 0;  // of the shipped copy

  bool IsAlreadyGottenSuccesfully() override {
    return !gottenSuccesfullyFor.empty() && gottenSuccesfullyFor == KeyOf(GetPaths());
  }
  // What was asked for in the meantime doesn't count: the page shows what its load began with.
  void PageDataRequestStatusChanges(PageDataRequestStatus status) override {
    if (status == PageDataRequestStatus::Success) gottenSuccesfullyFor = KeyOf(loaded_);
  }
  UniversalPath BeginLoad() {
    loaded_ = GetPaths();
    return loaded_;
  }

  // For a file that isn't what the page needs.
  void ForgetLoadedCopy() const { ForgetCopy(loaded_); }

  std::string gottenSuccesfullyFor;

 private:
  UniversalPath GetPaths() { return {GetServerPath(), GetLocalPath(), GetStreamingPath()}; }
  static std::string KeyOf(const UniversalPath& paths) {
    return paths.localPath + paths.serverPath + paths.streamingPath;
  }
  UniversalPath loaded_;
};

class TextFileRequestPageDisplayer : public FileRequestPageDisplayer<std::string> {
 protected:
  Task<PageDataResponse<std::string>> LoadData(CancellationToken localToken) override;
};

using PointerList = std::shared_ptr<SelectionObjectFilePointerList>;
class PointerlistFileRequestPageDisplayer : public FileRequestPageDisplayer<PointerList> {
 protected:
  Task<PageDataResponse<PointerList>> LoadData(CancellationToken localToken) override;
};
