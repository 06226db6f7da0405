#include <gmock/gmock.h>

#include <cstdlib>
#include <iostream>

#include "engine/platform/Files.h"
#include "game/core/Table.h"

// In a process of its own: a table is read once.
TEST(UnaskedTables, areCheckedAtTheStartToo) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto checkWithoutFiles = [] {
    readFilesFrom({});
    std::cerr << checkTables().missing << std::flush;
    std::_Exit(0);
  };
  for (const std::string table : {"heroTrain", "kivbuyInfo", "protectItemAttribute"})
    EXPECT_EXIT(checkWithoutFiles(), testing::ExitedWithCode(0), "tables/" + table + ".tsv is missing");
}
