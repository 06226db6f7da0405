#pragma once

#include <filesystem>

// Two servers on the same folder would overwrite each other's players. The system ends the lock with the
// program, however that ends.
class FolderLock {
 public:
  explicit FolderLock(const std::filesystem::path& folder);  // throws when another server has it
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;

 private:
  int file_;
};
