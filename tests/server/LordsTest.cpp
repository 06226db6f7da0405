/*
 * Creates the lords and checks them as a population: their spread over the levels, their names and
 * histories, the variety of their armies, and whether strength grows with level. The fixture makes
 * them anew for each test and has to name the folders to read from first.
 */
#include "server/Lords.h"

#include <ranges>

#include "engine/Unicode.h"
#include "engine/platform/Files.h"
#include "proto/Battle.h"
#include "tests/server/Plausible.h"

using namespace testing;

namespace {

// Everybody, by level. tools/player-odds tells how they fight.
class LordsTest : public Test {
 protected:
  static std::vector<Player> everybody() {
    readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
    return lords(1000);
  }
  static bool beats(const Player& one, const Player& other, uint32_t luck) {
    return fight(BattleType::Arena, armyOf(one), armyOf(other), luck).winner == 1;
  }
  // The view refers to all, so it must not outlive the fixture.
  auto ofLevel(int level) const {
    return all | std::views::filter([level](const Player& lord) { return lord.level == level; });
  }

  const std::vector<Player> all = everybody();
};

}  // namespace

TEST_F(LordsTest, liveAtEveryLevel) {
  for (int level = 6; level <= 85; ++level) EXPECT_EQ(std::ranges::distance(ofLevel(level)), 5) << level;
  std::set<int> levels;
  for (const Player& lord : lords(40)) levels.insert(lord.level);
  EXPECT_EQ(levels.size(), 40u) << "fewer are spread evenly";
  EXPECT_EQ(lords(0).size(), 0u);
}

TEST_F(LordsTest, haveNamesOfTheirOwn) {
  std::set<std::string> names;
  for (const Player& lord : all) {
    EXPECT_TRUE(names.insert(lord.name).second) << lord.name;
    EXPECT_THAT(characters(lord.name).size(), AllOf(Ge(2u), Le(4u))) << lord.name;
  }
  // Five lords at each of the 80 levels from 6 to 85 make 400, so the bounds lie around one half.
  EXPECT_THAT(std::ranges::count(all, "w", &Player::sex), AllOf(Gt(150), Lt(250)));
}

TEST_F(LordsTest, couldHavePlayedLikeThis) {
  for (const Player& lord : all) {
    expectPlausible(lord);
    EXPECT_TRUE(lord.isLord);
    // Finds a date such as 20270114 standing alone, or twelve digits in a row, as in a time in
    // milliseconds.
    EXPECT_THAT(written(lord), Not(ContainsRegex("[^0-9]2027[0-9]{4}[^0-9]|[0-9]{12}")))
        << "he remembers a day of his march";
  }
}

// Of a player's neighbours, that is.
TEST_F(LordsTest, leadArmiesOfTheirOwn) {
  constexpr size_t NEAR = 20;
  std::vector<std::string> armies;
  for (const Player& lord : all) {
    std::string army = std::to_string(lord.formation) + ' ' + std::to_string(lord.roleSkill);
    // The set sorts the ids, so the same heroes in other seats count as the same army.
    std::set<int> heroes;
    for (const Fighter& fighter : armyOf(lord).fighters) heroes.insert(fighter.id);
    for (const int hero : heroes) army += ' ' + std::to_string(hero);
    // Looks back at 19 armies at most, fewer near the beginning, so any 20 lords in a row differ.
    const auto before = armies.end() - static_cast<long>(std::min(NEAR - 1, armies.size()));
    EXPECT_EQ(std::find(before, armies.end(), army), armies.end()) << lord.level << ": " << army;
    armies.push_back(army);
  }
}

TEST_F(LordsTest, beatWhoStandsThreeLevelsBelow) {
  constexpr uint32_t TRIES = 5;
  for (int from = 10; from < 80; from += 10) {
    int wins = 0, fights = 0;
    for (int level = from; level < from + 10; level += 2)
      for (const Player& lord : ofLevel(level))
        for (const Player& other : ofLevel(level - 3))
          for (uint32_t luck = 1; luck <= TRIES; ++luck) ++fights, wins += beats(lord, other, luck);
    // Five levels, five lords against five others and five tries make 625 fights, of which 468
    // have to be won.
    EXPECT_GE(wins, fights * 3 / 4) << from;
  }
}
