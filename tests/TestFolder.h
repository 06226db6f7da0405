#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

#include "engine/platform/Files.h"

// A folder of its own for each test, which comes before the game's files.
class TestFolder {
 public:
  TestFolder() {
    std::filesystem::remove_all(path);
    std::filesystem::create_directories(path);
    std::filesystem::path root = PROJECT_ROOT;
    readFilesFrom({path, root / "build/art", root / "assets"});
    keepRecordsIn(path / "records");
  }
  ~TestFolder() { std::filesystem::remove_all(path); }

  void write(const std::string& name, std::string_view text) const {
    std::filesystem::path file = path / name;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << text;
  }

  const std::filesystem::path path =
      std::filesystem::temp_directory_path() /
      ("tessar-" + std::string(testing::UnitTest::GetInstance()->current_test_info()->test_suite_name()) +
       "-" + testing::UnitTest::GetInstance()->current_test_info()->name());
};
