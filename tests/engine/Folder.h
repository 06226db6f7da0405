/*
 * Creates a uniquely named temporary directory and deletes it, content included, in the
 * destructor.
 */
#pragma once

#include <unistd.h>

#include <filesystem>
#include <string>

// An empty folder that lives as long as its test.
class Folder {
 public:
  Folder() {
    // mkdtemp replaces the six X in place, so the string must be modifiable.
    std::string name = std::filesystem::temp_directory_path() / "tessar-test-XXXXXX";
    path_ = mkdtemp(name.data());
  }
  ~Folder() { std::filesystem::remove_all(path_); }
  // Two owners would both delete the directory.
  Folder(const Folder&) = delete;
  Folder& operator=(const Folder&) = delete;

  std::filesystem::path operator/(const std::filesystem::path& name) const { return path_ / name; }
  operator const std::filesystem::path&() const { return path_; }

 private:
  std::filesystem::path path_;
};
