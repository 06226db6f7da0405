#pragma once

#include <fstream>
#include <string>
#include <string_view>

#include "engine/platform/Files.h"
#include "tests/engine/Folder.h"

// A folder whose files come before the game's, and where the device's records are kept.
class TestFolder {
 public:
  TestFolder() {
    const std::filesystem::path root = PROJECT_ROOT;
    readFilesFrom({path, root / "build/art", root / "assets"});
    keepRecordsIn(path / "records");
  }

  void write(const std::string& name, std::string_view text) const {
    const std::filesystem::path file = path / name;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << text;
  }

 private:
  Folder folder_;

 public:
  const std::filesystem::path path = folder_;
};
