/*
 * Lets armies fight by calling fight() directly, without a server, and checks the outcome and the
 * course it tells. The last argument is the number chance starts from, so the same armies and
 * number give the same fight, and a test over many numbers gives the same share of wins in each
 * run. Most armies are built by hand from fighter(); others come from armyOf(), which needs the
 * tables the fixture reads. In the course, losses are negative numbers.
 */
#include "server/battle/Fight.h"

#include <gmock/gmock.h>

#include <functional>

#include "engine/platform/Files.h"
#include "game/battle/SkillScope.h"
#include "proto/Battle.h"
#include "proto/Frame.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "server/battle/Armies.h"

using namespace testing;

namespace {

struct FightTest : Test {
  FightTest() { readFilesFrom({PROJECT_ROOT "/assets"}); }

  // Somebody who always hits, and has no luck.
  Fighter fighter(int seat = 0, int soldiers = 5000) {
    // Troops and blow are pointers into the fixture, so changing blow_ later changes it for
    // everyone made here. The soldiers are both his full strength and what he begins with; a test
    // may lower the latter.
    Fighter fighter{.id = 10, .seat = seat, .troops = &troops_, .blow = &blow_, .soldiers = soldiers};
    fighter.values = {.attack = 300, .defence = 200, .magic = 200, .troops = soldiers, .hit = 1};
    return fighter;
  }
  static SkillInfo blow() {
    SkillInfo blow;
    blow.skillId = 1900;
    blow.kind = SkillKind::Weapons;
    blow.power = 100;
    blow.effectObject = SkillSide::Other;
    blow.effectScope = SkillScope::Single;
    blow.attackAimRule = 1;
    return blow;
  }

  CorpsInfo troops_;
  SkillInfo blow_ = blow();
};

// What side 1's first blow costs.
int firstBlow(const Army& first, const Army& second, uint32_t number) {
  const Outcome outcome = fight(BattleType::Storyline, first, second, number);
  // Finds the first action of side 1 and turns its loss around: "-270" becomes 270. It is 0 if
  // that side never acts.
  for (const msg::BattleResult& action : outcome.course.bre())
    if (action.sd() == 1) return -std::stoi(action.atk(0).sre(0).hp());
  return 0;
}

// Heroes with strengthened equipment, on these seats of the first formation.
Player playerWith(int level, const std::vector<int>& heroes, const std::vector<int>& seats) {
  // Integer divisions: level 24 gives 21 stars and row 13 for the equipment, level 40 gives 35 and
  // row 21.
  Player player{.name = "刘备", .sex = "m", .level = level, .heroes = {}, .star = level * 7 / 8};
  player.lineUps = {{1, std::vector<int>(16, -1)}};
  // heroes[i] sits on seats[i], so both lists need the same length. The other seats keep their -1
  // and stay empty.
  for (size_t i = 0; i < heroes.size(); ++i) {
    player.heroes.push_back({.id = heroes[i]});
    player.lineUps[0].seats[static_cast<size_t>(seats[i])] = heroes[i];
    for (const int type : {ItemType::Weapon, ItemType::Armor})
      player.items.push_back({.type = type, .row = level * 13 / 24, .container = heroes[i]});
  }
  return player;
}

constexpr int HIMSELF = ROLE_HERO, ZHOU_CANG = 1, WANG_YUN = 2, LIAO_HUA = 3, CHENG_PU = 4;

double shareOfWins(const Army& first, const Army& second, int tries) {
  int wins = 0;
  // Counts the fights won by the first army over the numbers from 0 up. A draw has winner 0 and so
  // doesn't count for either.
  for (int number = 0; number < tries; ++number)
    wins += fight(BattleType::Storyline, first, second, static_cast<uint32_t>(number)).winner == 1;
  return 1.0 * wins / tries;
}

}  // namespace

TEST_F(FightTest, aBlowIsWorthWhatTheValuesSay) {
  struct Case {
    const char* what;
    std::function<void(HeroValues& own, HeroValues& other)> change;
    int least, most;
  };
  // The bounds follow from the first case, 270 give or take 5 percent. Half of 256 to 284 is 128
  // to 142, one and a half times is 384 to 426, and 30 percent less is 179 to 199. A hundred
  // points more tenacity than heroic take off a tenth: 230 to 256.
  const Case cases[] = {
      {"300 against 200", [](HeroValues&, HeroValues&) {}, 256, 284},
      {"blocked", [](HeroValues&, HeroValues& other) { other.block = 1; }, 128, 142},
      {"critical", [](HeroValues& own, HeroValues&) { own.crit = 1; }, 384, 426},
      {"50 heroic against 150 tenacity",
       [](HeroValues& own, HeroValues& other) { own.heroic = 50, other.tenacity = 150; }, 230, 256},
      {"less harm", [](HeroValues&, HeroValues& other) { other.lessHarm = 0.3; }, 179, 199}};
  for (const Case& each : cases)
    for (uint32_t number = 0; number < 50; ++number) {
      // Both are built anew for each number, as the change is made in their values.
      Army first{"a", {fighter()}, 0, {}}, second{"b", {fighter()}, 0, {}};
      each.change(first.fighters[0].values, second.fighters[0].values);
      EXPECT_THAT(firstBlow(first, second, number), AllOf(Ge(each.least), Le(each.most))) << each.what;
    }
}

TEST_F(FightTest, whatHelpsAHeroHelpsHimWin) {
  const std::vector<int> seats = {5, 2, 9, 1, 6};
  const Army army = armyOf(playerWith(24, {HIMSELF, ZHOU_CANG, WANG_YUN, LIAO_HUA, CHENG_PU}, seats));
  // An army against itself has to win about half, otherwise the side alone would decide and the
  // comparisons below would mean little.
  EXPECT_THAT(shareOfWins(army, army, 2000), AllOf(Ge(0.47), Le(0.53)));

  const auto wins = [&](const std::function<void(HeroValues&)>& help) {
    Army helped = army;
    for (Fighter& fighter : helped.fighters) {
      help(fighter.values);
      // Has to follow the change: with more troops in the values but the old number of soldiers,
      // he would enter the fight incomplete.
      fighter.soldiers = fighter.values.troops;
    }
    return shareOfWins(helped, army, 1000);
  };
  // A tenth more of each of these, where the rates below get five points of a hundred.
  for (int HeroValues::*value :
       {&HeroValues::attack, &HeroValues::defence, &HeroValues::magic, &HeroValues::troops})
    EXPECT_GT(wins([value](HeroValues& values) { values.*value += values.*value / 10; }), 0.5);
  for (double HeroValues::*rate :
       {&HeroValues::hit, &HeroValues::dodge, &HeroValues::block, &HeroValues::crit, &HeroValues::noCrit,
        &HeroValues::firstStrike, &HeroValues::moreHarm, &HeroValues::lessHarm})
    EXPECT_GT(wins([rate](HeroValues& values) { values.*rate += 0.05; }), 0.5);
  for (int HeroValues::*value : {&HeroValues::heroic, &HeroValues::tenacity})
    EXPECT_GT(wins([value](HeroValues& values) { values.*value += 50; }), 0.5);
  // These have to show more clearly, above the 0.53 that equal armies were allowed.
  for (int HeroValues::*gift : {&HeroValues::lastStand, &HeroValues::finishing, &HeroValues::killing,
                                &HeroValues::lastSoldier, &HeroValues::sacrifice, &HeroValues::steadiness})
    EXPECT_GT(wins([gift](HeroValues& values) { values.*gift += 20; }), 0.53) << "of a magic weapon";
  EXPECT_GT(wins([](HeroValues& values) { values.initiative *= 2; }), 0.5);
}

// By a blow or without one, alone or with others.
TEST_F(FightTest, whoeverHasAGiftForHisFallHasItHoweverHeFalls) {
  constexpr int FIRE = 2, SURVIVOR = 0, FRIEND = 4;
  SkillInfo poisoned = blow(), wide = blow();
  poisoned.states = {Buff::Poisoned};
  poisoned.chance = 100;
  wide.effectScope = SkillScope::All;
  struct Way {
    const char* what;
    std::function<void(Army& others, Fighter& he)> prepare;
  };
  // Each way prepares the fall of the one on seat 0, who has few soldiers. The second strikes his
  // friend as well; the last gives the other army an adviser of level 100 who casts a fire.
  const Way ways[] = {{"a blow", [](Army& others, Fighter&) { others.fighters[0].values.attack = 50'000; }},
                      {"a blow at all",
                       [&](Army& others, Fighter&) {
                         others.fighters[0].values.attack = 50'000;
                         others.fighters[0].blow = &wide;
                       }},
                      {"poison", [&](Army& others, Fighter&) { others.fighters[0].blow = &poisoned; }},
                      {"a strike before his own",
                       [](Army& others, Fighter& he) {
                         others.fighters[0].values.firstStrike = 1;
                         he.soldiers = 100;
                       }},
                      {"a cast", [](Army& others, Fighter& he) {
                         others = {"a", {others.fighters[0]}, 100, {FIRE}};
                         others.fighters[0].values.magic = 50'000;
                         he.soldiers = 5;
                       }}};
  for (const Way& way : ways)
    for (uint32_t number = 0; number < 20; ++number) {
      Army others{"a", {fighter()}, 0, {}}, own{"b", {fighter(SURVIVOR), fighter(FRIEND)}, 0, {}};
      own.fighters[0].soldiers = 300;
      own.fighters[1].soldiers = 2000;
      for (Fighter& each : own.fighters) each.values.attack = 0;
      way.prepare(others, own.fighters[0]);
      // Fights and passes every result in the course to the check: those of the advisers' casts
      // and those of each hit in both lists of an action.
      const auto told = [&](auto check) {
        const msg::OnceBattleRes course = fight(BattleType::Arena, others, own, number).course;
        const auto all = [&](const auto& results) { std::ranges::for_each(results, check); };
        for (const msg::Commander& cast : course.com()) all(cast.sre()), all(cast.sex());
        for (const msg::BattleResult& action : course.bre())
          for (const auto* hits : {&action.ste(), &action.atk()})
            for (const msg::AttackResult& hit : *hits) all(hit.sre()), all(hit.sex()), all(hit.spe());
        return course;
      };

      for (Fighter& each : own.fighters) each.values.lastSoldier = 100;
      // A loss of 0 may not be told, not even when he has a single soldier left to lose.
      const auto course = told([&](const msg::SkillResult& result) { EXPECT_NE(result.hp(), "0"); });
      EXPECT_EQ(course.ehre_size(), 2) << "after " << way.what;
      for (const msg::BattleResult& action : course.bre())
        EXPECT_TRUE(action.atk_size()) << "whoever survives " << way.what << " acts";

      for (Fighter& each : own.fighters) each.values.lastSoldier = 0;
      // The friend gains 10 percent of the 5000 troops in the values, which is 500. Of the
      // soldiers present it would be 30 or 200. With 2000 of 5000 left he has room for it.
      own.fighters[0].values.sacrifice = 10;
      std::vector<std::string> gifts;
      told([&](const msg::SkillResult& result) {
        // The other army has nobody on seat 4, so the seat is enough to know the friend by.
        if (result.pos() == FRIEND && !result.hp().empty() && !result.hp().starts_with('-'))
          gifts.push_back(result.hp());
      });
      // The text is compared, not the pointers. When the blow strikes all, the friend falls too
      // and nobody is left to receive the gift. The bool then serves as the count: one gift of
      // 500, or an empty list.
      const bool isAlone = std::string_view(way.what) != "a blow at all";
      EXPECT_EQ(gifts, std::vector<std::string>(isAlone, "500")) << "by " << way.what;
    }
}

TEST_F(FightTest, seatsDecide) {
  const Army lu = armyOf(*table<StorylinePointInfo>().find(20069), 24);
  // In ascending order, because next_permutation stops after the last one. From here it passes
  // through all 120 orders.
  std::vector<int> seats = {1, 2, 5, 6, 9};
  double best = 0, worst = 1;
  do {
    const Player player = playerWith(40, {HIMSELF, ZHOU_CANG, WANG_YUN, LIAO_HUA, CHENG_PU}, seats);
    const double wins = shareOfWins(armyOf(player), lu, 60);
    best = std::max(best, wins);
    worst = std::min(worst, wins);
  } while (std::ranges::next_permutation(seats).found);
  EXPECT_GE(best, 2 * worst);
  EXPECT_GT(best, 0.5);
}

TEST_F(FightTest, anAdviserTakesAQuarterOfAnArmyAtMost) {
  constexpr int FIRE = 2, GREAT_FIRE = 6, SKY_ON_FIRE = 10, DRUMS = 1;
  // 10900 soldiers together, so a quarter is 2725.
  const Army target{"b", {fighter(0), fighter(1), fighter(5, 900)}, 0, {}};
  for (const std::vector<int>& skills :
       {std::vector{SKY_ON_FIRE, GREAT_FIRE, FIRE}, {FIRE}, {DRUMS, SKY_ON_FIRE}}) {
    Army army{"a", {fighter(), fighter(1)}, 100, skills};
    // With so much magic the fires would take far more if nothing held them back. The limit is for
    // the whole fight: three fires share the quarter that one may take alone.
    for (Fighter& each : army.fighters) each.values.magic = 50'000;
    double taken = 0;
    const msg::OnceBattleRes course = fight(BattleType::Arena, army, target, 1).course;
    for (const msg::Commander& cast : course.com())
      for (const msg::SkillResult& result : cast.sre()) taken -= std::stoi(result.hp());
    // What the fires go on to cost later is told with the actions, so it is added to what the
    // casts took at once.
    for (const msg::BattleResult& action : course.bre()) taken -= action.poi();
    EXPECT_THAT(taken / (5000 + 5000 + 900), AllOf(Gt(0.15), Le(0.25))) << skills[0];
  }
}

TEST_F(FightTest, anotherFireMakesTheFirstNoWeaker) {
  constexpr int GREAT_FIRE = 6, DRUMS = 1, SKY_ON_FIRE = 10;
  const Army target{"b", {fighter(0), fighter(1)}, 0, {}};
  const auto firstFire = [&](const std::vector<int>& skills) {
    Army army{"a", {fighter()}, 100, skills};
    army.fighters[0].values.magic = 50'000;
    return fight(BattleType::Arena, army, target, 1).course.com(0).sre(0).hp();
  };
  // The quarter isn't divided among the fires beforehand. With the same number for chance, the
  // first takes exactly what it would take alone.
  EXPECT_EQ(firstFire({GREAT_FIRE, DRUMS, SKY_ON_FIRE}), firstFire({GREAT_FIRE}));
}

TEST_F(FightTest, theLongestFightsFitTheirFrameTwice) {
  enum { CaiWenji = 11, HuangYueying = 14, CaoRen = 21, HuaTuo = 9, XiaoQiao = 20, ZuoCi = 25, SimaYi = 28 };
  const std::vector<int> seats = {0, 1, 2, 3, 4, 5, 6, 7};
  const std::vector<int> heroes = {HIMSELF, CaoRen, CaiWenji, HuangYueying, HuaTuo, XiaoQiao, ZuoCi, SimaYi};
  Player player = playerWith(100, heroes, seats);
  player.roleSkill = 1910;  // a shield for everybody
  // Without this function the adviser would stay out of the army. The fights would be shorter and
  // prove nothing, hence the check of his level.
  player.functions = {4};   // the adviser's
  player.adviser = {.level = 60, .skills = {10, 8, 7, 9, 3}};
  const Army army = armyOf(player);
  ASSERT_EQ(army.adviserLevel, 60);
  size_t longest = 0;
  // Eight heroes and an adviser with five skills on each side; the longest of a thousand fights
  // has to fit in half a frame.
  for (uint32_t number = 0; number < 1000; ++number)
    longest = std::max(longest, fight(BattleType::Arena, army, army, number).course.ByteSizeLong());
  EXPECT_LT(2 * longest, LONGEST_FRAME);
}

TEST_F(FightTest, oneThatIsTooLongForItsFrameEndsAsADraw) {
  // Sixteen on each side strike all sixteen of the others, so each action tells of many results.
  // Nobody falls with two billion soldiers, a number that still fits an int.
  blow_.effectScope = SkillScope::All;
  Army army{"a", {}, 0, {}};
  for (int seat = 0; seat < 16; ++seat) army.fighters.push_back(fighter(seat, 2'000'000'000));
  const Outcome outcome = fight(BattleType::Arena, army, army, 1);
  // A draw, as neither side is beaten when the room runs out.
  EXPECT_EQ(outcome.winner, 0);
  EXPECT_THAT(outcome.course.ByteSizeLong(), AllOf(Gt(LONGEST_FRAME / 2), Lt(LONGEST_FRAME - 20)));
  const int rounds = outcome.course.bre().rbegin()->rd();
  // All 32 are alive, so each round has 32 actions; a remainder would mean that it stopped in the
  // middle of one.
  EXPECT_EQ(outcome.course.bre_size(), 32 * rounds) << "whole rounds alone";
  // Adds up the losses told for seat 0 of side 1. The rest has to be the number at the end, so
  // nothing may be counted there that was cut from the course.
  int soldiers = 2'000'000'000;
  for (const msg::BattleResult& action : outcome.course.bre())
    for (const msg::SkillResult& result : action.atk(0).sre())
      if (result.pos() == 0 && result.sd() == 1) soldiers += std::stoi(result.hp());
  EXPECT_EQ(outcome.course.mhre(0).hp(), soldiers) << "they are told as they stand then";
}
