/*
 * Lets the server's fight() decide random battles and replays each course with the client's
 * BattleController, to see that both end with the same survivors, health and anger. Draw makes the
 * armies out of the game's tables. readFight() turns the course into what the client plays, and
 * BattleAttributeManager keeps the state of the fighters while the controller goes through it.
 * EmptyField shows nothing, but looks into that state at each attack.
 */
#include <gmock/gmock.h>

#include <numeric>
#include <random>
#include <set>

#include "game/adviser/ArmyAdviserSkillInfo.h"
#include "game/battle/BattleController.h"
#include "game/battle/BattleReader.h"
#include "proto/Battle.h"
#include "server/battle/Fight.h"
#include "tests/subjects/Playing.h"

namespace {

// A field where everything is over at once. The states that it shows must fit what is done.
struct EmptyField : BattleStage {
  explicit EmptyField(const BattleAttributeManager& heroes) : heroes(heroes) {}

  // A coroutine that returns at once, so the controller has no movement to wait for.
  static Sequence nothing() { co_return; }
  Sequence runUp(BattleSeat, BattleSeat) override { return nothing(); }
  Sequence spring(BattleSeat) override { return nothing(); }
  Sequence goHome(BattleSeat) override { return nothing(); }
  Sequence suffer(BattleSeat, int) override { return nothing(); }
  Sequence fall(BattleSeat, int) override { return nothing(); }
  // Looks at the attacker as the client knows him just before the blow. A stunned one must not
  // strike, and a sealed one must not use a skill that has a maxAngerValue. A skillId of 0 is not
  // looked up, and one that the table lacks passes as well.
  Sequence attack(Blow blow, std::function<void()>) override {
    EXPECT_FALSE(heroes.has(blow.who, Buff::Stunned)) << blow.who.key();
    const SkillInfo* skill = blow.skillId ? table<SkillInfo>().find(blow.skillId) : nullptr;
    EXPECT_FALSE(skill && skill->maxAngerValue && heroes.has(blow.who, Buff::Sealed)) << blow.who.key();
    return nothing();
  }
  Sequence cast(CommanderVo, std::function<void()>) override { return nothing(); }

  // Only a reference, so the manager must outlive the field. It shows the state at the time of
  // each blow, not a copy from the start.
  const BattleAttributeManager& heroes;
};

// Armies of anybody, who can do anything.
class Draw {
 public:
  // Keeps pointers to rows of the tables, not copies. The skills without a maxAngerValue serve as
  // the ordinary blow, while the special skill may be any row.
  Draw() {
    for (const HeroInfo& hero : table<HeroInfo>())
      if (hero.maxAnger == 4) heroes_.push_back(&hero);  // enough for each skill
    for (const SkillInfo& skill : table<SkillInfo>())
      if (!skill.maxAngerValue) plain_.push_back(&skill);
  }

  // Shuffles the seats 0 to 15 and keeps the first 1 to 8 of them, so no army is empty and no two
  // fighters share a seat. The five adviser skills may repeat.
  Army army() {
    Army army{.owner = "somebody", .adviserLevel = below(2)};
    for (int i = 0; i < 5; ++i) army.adviserSkills.push_back(row<ArmyAdviserSkillInfo>().skillId);
    std::vector<int> seats(16);
    std::iota(seats.begin(), seats.end(), 0);
    std::ranges::shuffle(seats, dice_);
    seats.resize(static_cast<size_t>(1 + below(8)));
    for (const int seat : seats) army.fighters.push_back(fighter(seat));
    return army;
  }

 private:
  // Gives 0 to sides - 1. A sides of 0 would divide by zero.
  int below(int sides) { return static_cast<int>(dice_() % static_cast<unsigned>(sides)); }
  template <class RowType>
  const RowType& row() {
    return table<RowType>()[dice_() % table<RowType>().size()];
  }

  Fighter fighter(int seat) {
    const HeroInfo& hero = *heroes_[dice_() % heroes_.size()];
    const CorpsInfo& troops = row<CorpsInfo>();
    // From 0.00 to 0.39 in steps of a hundredth. With the 0.8 added, hit runs up to 1.19, so
    // values above 1 are tried too.
    const auto share = [this] { return below(40) / 100.0; };
    Fighter fighter{.id = hero.heroId,
                    .seat = seat,
                    .troops = &troops,
                    .blow = plain_[dice_() % plain_.size()],
                    .skill = &row<SkillInfo>(),
                    .maxAnger = hero.maxAnger};
    // Values in braces are worked out in the order written. To move a line changes which draw each
    // value gets, and so the fights that follow.
    fighter.values = {.attack = 100 + below(300),
                      .defence = 100 + below(300),
                      .magic = 100 + below(300),
                      .troops = 500 + below(1500),
                      .initiative = 1 + below(50),
                      .hit = 0.8 + share(),
                      .dodge = share(),
                      .block = share(),
                      .crit = share(),
                      .firstStrike = share(),
                      .killing = below(40),
                      .lastSoldier = below(60),
                      .sacrifice = below(20)};
    // At least 101 are left: the fewest troops are 500, and at most 399 are taken away.
    fighter.soldiers = fighter.values.troops - below(400);
    // From 0 to 4, which never exceeds the maxAnger of 4 that the chosen heroes have.
    fighter.anger = below(5);
    return fighter;
  }

  // The seed is fixed, so each run draws the same numbers and a failure can be found again.
  std::mt19937 dice_{7};
  std::vector<const HeroInfo*> heroes_;
  std::vector<const SkillInfo*> plain_;
};

}  // namespace

// Watched to its end, a fight leaves the field as the server says that it does.
TEST_F(Playing, theReplayCountsAsTheServerDoes) {
  // Also enough for each skill in the table to hit at least once, which the last loop demands.
  // Fewer fights may leave a rare one out.
  constexpr int FIGHTS = 1000;
  Draw draw;
  std::set<int> skills;
  for (uint32_t number = 0; number < FIGHTS; ++number) {
    const Outcome outcome = fight(BattleType::Arena, draw.army(), draw.army(), number);
    for (const msg::BattleResult& action : outcome.course.bre())
      for (const msg::AttackResult& hit : action.atk()) skills.insert(hit.sid());

    const BattleResList told = readFight(outcome.course, BattleType::Arena);
    BattleAttributeManager heroes(told);
    // The manager listens to itself here: a change of health by nothing must not be announced.
    heroes.on<HeroHpChange>(heroes, [](const HeroHpChange& told) { EXPECT_NE(told.change, 0); });
    Clock clock;
    EmptyField field(heroes);
    BattleController controller(told, heroes, field, clock);
    // The clock is stepped by hand, so the fight takes no real time. The loop ends when the
    // reference to the replay becomes empty.
    const Ref<Node> replay = play(stage.root(), controller.fight(stage.root()));
    while (replay) clock.step();
    stage.step();

    EXPECT_EQ(told.whoIsWin, outcome.winner);
    for (const auto& fighter : heroes.fighters()) {
      const BattleHeroVo* survivor = told.survivor(fighter.hero.at);
      // Must stop the test when it fails, since the lines below read the survivor. The number and
      // the seat in the message tell which fight to repeat.
      ASSERT_EQ(fighter.lives, survivor != nullptr) << number << " " << fighter.hero.at.key();
      if (!survivor) continue;
      ASSERT_EQ(fighter.hp, survivor->health) << number << " " << fighter.hero.at.key();
      ASSERT_EQ(fighter.anger, survivor->rage) << number << " " << fighter.hero.at.key();
    }
  }
  for (const SkillInfo& skill : table<SkillInfo>())
    EXPECT_TRUE(skills.contains(skill.skillId)) << skill.skillId;
}
