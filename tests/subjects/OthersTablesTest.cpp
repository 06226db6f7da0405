/*
 * Checks that the game still reads its tables when columns are missing, reordered or empty.
 * without() rewrites real tables in that way, a child process reads them from a test folder and
 * prints a few values, and the parent compares that output and the exit code.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <map>

#include "game/activity/ThreeDays.h"
#include "game/award/ItemShowVo.h"
#include "game/campaign/ChallengeMapInfo.h"
#include "game/core/Split.h"
#include "game/economy/MysticalStoreItemInfo.h"
#include "game/hero/SkillInfo.h"
#include "proto/Awards.h"
#include "tests/TestFolder.h"

namespace {

// The game's own table without some of its columns, the others the other way round, and an empty one.
std::string without(const std::vector<std::string_view>& missing, const std::string& table) {
  const std::string whole = readFile("tables/" + table + ".tsv").value();
  const auto names = split(std::string_view(whole).substr(0, whole.find('\n')), '\t');
  std::string rest;
  // The last byte is taken for the closing newline and left off, so it starts no further line.
  for (const auto line : split(std::string_view(whole).substr(0, whole.size() - 1), '\n')) {
    const auto cells = split(line, '\t');
    // Cells go out from right to left, each followed by a tab: id, name, kind without kind becomes
    // name, id and an empty last cell. Names and cells share the index, so no line may have more
    // cells than the header.
    for (size_t i = cells.size(); i-- > 0;)
      if (std::ranges::find(missing, names[i]) == missing.end()) rest += std::string(cells[i]) + "\t";
    rest += "\n";
  }
  return rest;
}

}  // namespace

// In a process of its own: a table is read once.
TEST(OthersTables, letTheGameStartAndSayWhatIsInThem) {
  // This style runs the test binary anew for the child, so no table read by an earlier test is
  // still in memory.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto start = [] {
    std::string read;
    {
      // The inner block ends the folder's life before std::_Exit, which runs no destructors.
      const TestFolder folder;
      for (const auto& [table, missing] : std::map<std::string, std::vector<std::string_view>>{
               {"skill", {"kind", "power", "states", "chance", "ownStates", "followUp", "trait"}},
               {"buff", {"value", "turns"}},
               {"mstore2", {"itemType", "level"}},
               {"challengeChapter", {"battleSceneRes"}},
               {"awardType", {"awardFieldName"}}})
        folder.write("tables/" + table + ".tsv", without(missing, table));
      folder.write("tables/activeParam.tsv",
                   "id\tparam_value\tparam_count\n20131006commanderaward\t10,20,35,50\t\n");
      // The list of what is missing comes first and must be empty, as the expected text goes
      // straight on to the skill's name.
      read = checkTables().missing + table<SkillInfo>().begin()->skillName + " " +
             table<ChallengeMapInfo>().begin()->battleSceneRes + " " +
             table<MysticalStoreItemInfo>().find(1)->name + " " +
             std::to_string(EasyGet::analysisAwards({.wuSoul = 5}).size()) + " " +
             std::to_string(goalsOf("20131006commanderaward").size()) + " " +
             std::to_string(goalsOfDay(3).size());
    }
    std::cerr << "They read: " << read << "." << std::flush;
    std::_Exit(0);
  };
  EXPECT_EXIT(start(), testing::ExitedWithCode(0),
              "They read: 扛刀怒劈 TZ_ZD_XueDiChangJing.jpg 强化石 1 4 4\\.");
}
