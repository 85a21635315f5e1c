#pragma once
#include <string>

// Keeps other processes that ask the same away from a folder, until it ends or the process does.
class FolderLock {
 public:
  explicit FolderLock(const std::string& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;

  // False too where the folder can't be made or its file system has no locks.
  bool IsHeldByAnother() const { return isHeldByAnother_; }

 private:
  int handle_ = -1;
  bool isHeldByAnother_ = false;
};
