#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>

#include "tests/fuzz/Wire.h"

// Where the fuzzer starts, and what it once found.
TEST(Wire, SurvivesTheSeeds) {
  int seeds = 0;
  for (const auto& file : std::filesystem::directory_iterator(PROJECT_ROOT "/tests/fuzz/seeds")) {
    std::ifstream bytes(file.path(), std::ios::binary);
    readWire(std::string(std::istreambuf_iterator(bytes), {}));
    ++seeds;
  }
  EXPECT_GT(seeds, 0);
}
