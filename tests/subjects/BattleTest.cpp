/*
 * Plays battle reports written as JSON without drawing anything. readReport makes a BattleResList
 * of the text, a Replay lets the controller act it out on the test's clock, and a Notebook takes
 * the place of the field, writing down the steps and telling when a blow lands. The tests compare
 * the order of the notes, and the health and anger of the heroes, with what the report says. Some
 * tests at the end go through FightModel, which keeps a second battle waiting until the first is
 * left.
 */
#include "game/battle/BattleController.h"

#include "game/award/RewardVo.h"
#include "game/battle/BattleReader.h"
#include "game/battle/FightModel.h"
#include "game/battle/KeepCurrent.h"
#include "game/player/UserModel.h"
#include "tests/subjects/Playing.h"
#include "tests/subjects/TenActions.h"

namespace {

using testing::ElementsAre;

constexpr auto SOME_TIME = 100ms;

// A field that shows nothing and writes down what it is told.
struct Notebook : BattleStage {
  explicit Notebook(Clock& clock) : clock(clock) {}

  // The step is written down before the wait, so the notes stand in the order in which steps
  // begin. The text is taken by value because the coroutine needs it after the caller's temporary
  // is gone. With hangs set a step lasts a day, longer than any test runs.
  Sequence note(std::string what) {
    notes.push_back(std::move(what));
    co_await pause(clock, hangs ? 24h : SOME_TIME);
  }
  Sequence runUp(BattleSeat who, BattleSeat target) override {
    return note(who.key() + " to " + target.key());
  }
  Sequence spring(BattleSeat who) override { return note(who.key() + " springs"); }
  Sequence goHome(BattleSeat who) override { return note(who.key() + " home"); }
  Sequence suffer(BattleSeat who, int) override { return note(who.key() + " suffers"); }
  Sequence fall(BattleSeat who, int) override { return note(who.key() + " falls"); }
  Sequence attack(Blow blow, std::function<void()> lands) override {
    // Taken down before the wait, so numbers has the order in which blows begin, while their
    // landing is told only afterwards.
    numbers.push_back(blow.attackNumber);
    co_await note(blow.who.key() + " strikes " + blow.target.key());
    lands();
    // If the second call took health again, the totals would no longer agree with the report.
    lands();  // twice is once
  }
  Sequence cast(CommanderVo cast, std::function<void()> lands) override {
    co_await note("adviser " + std::to_string(cast.camp));
    lands();
  }

  Clock& clock;
  std::vector<std::string> notes;
  std::vector<int> numbers;  // of the blows
  bool hangs = false;
};

// A fight on a clock that the test drives.
struct Replay {
  explicit Replay(BattleResList told) : fight(std::move(told)) {
    // The Ref turns empty when the node that plays the fight is gone, and toEnd takes that as the
    // end.
    over = play(stage().root(), controller.fight(stage().root()));
  }
  void toEnd() {
    while (over) stage().step();
  }
  // Camps are 1 and 2 and seats count from 1, whereas pos in a report counts from 0: pos 5 is seat
  // 6. The seat must be taken, as the fighter is not checked for null.
  int hp(int camp, int seat) const { return heroes.fighter({camp, seat})->hp; }
  int anger(int camp, int seat) const { return heroes.fighter({camp, seat})->anger; }

  // The order of these members matters, as they are built from top to bottom: heroes needs fight,
  // notebook needs clock, and controller needs all four.
  BattleResList fight;
  BattleAttributeManager heroes{fight};
  Clock clock{stage().clock()};
  Notebook notebook{clock};
  BattleController controller{fight, heroes, notebook, clock};
  Ref<Node> over;
};

struct Battles : Playing {
  // The reader finds the player's own side by this name, so it must be the one in the reports.
  Battles() { model<UserModel>().userVo.name = "玄德"; }
};

// The same battle, told by him who is attacked.
std::string turned(std::string json) {
  // Swaps two texts in one pass. After a replacement the position moves behind the new text (the
  // loop's own step makes up for the minus 1), otherwise what has just been swapped would be
  // swapped back.
  auto exchange = [&](const std::string& one, const std::string& other) {
    for (size_t at = 0; (at = json.find_first_of(one[0] == '"' ? "\"" : one.substr(0, 1), at)) != json.npos;
         ++at) {
      if (json.compare(at, one.size(), one) == 0)
        json.replace(at, one.size(), other), at += other.size() - 1;
      else if (json.compare(at, other.size(), other) == 0)
        json.replace(at, other.size(), one), at += one.size() - 1;
    }
  };
  // The closing quote is part of the key, so mH is not found within mHRe, which needs an exchange
  // of its own.
  exchange("\"mH\"", "\"eH\"");
  exchange("\"mHRe\"", "\"eHRe\"");
  exchange("\"sd\":1", "\"sd\":2");
  // The names differ in form, a player with letter and level against a bare number, so they are
  // replaced one by one. 7 is the length of the number with its quotes.
  json.replace(json.find("玄德,m,10"), std::string("玄德,m,10").size(), "小乔,w,9");
  json.replace(json.find("\"20002\""), 7, "\"玄德,m,10\"");
  return json;
}

TEST_F(Battles, aFightGoesAsTheServerSays) {
  struct Row {
    int mine2, mine5, enemy2, enemy6, anger2, anger5;
    bool operator==(const Row&) const = default;
  };
  // Health of our seats 2 and 5 and of the enemy's 2 and 6, then the anger of our two. From the
  // first row to the second, our seat 2 drops from 1000 to 800.
  const std::vector<Row> rows = {{1000, 800, 600, 700, 1, 1}, {800, 800, 600, 700, 1, 1},
                                 {800, 800, 600, 450, 1, 1},  {800, 650, 600, 450, 1, 1},
                                 {800, 650, 300, 450, 2, 1},  {800, 650, 300, 450, 2, 1},
                                 {800, 600, 300, 200, 2, 0},  {800, 450, 300, 150, 2, 0},
                                 {800, 450, 0, 150, 3, 0},    {800, 400, 0, 0, 3, 0}};
  // Whichever side tells it, the player's heroes must end up in camp 1, so the same rows hold for
  // both texts.
  for (const std::string& json : {std::string(TEN_ACTIONS), turned(TEN_ACTIONS)}) {
    Replay replay(readReport(json));
    auto row = [&] {
      return Row{replay.hp(1, 2), replay.hp(1, 5),    replay.hp(2, 2),
                 replay.hp(2, 6), replay.anger(1, 2), replay.anger(1, 5)};
    };
    std::vector<Row> all;
    while (replay.over) {
      stage.step();
      if (all.empty() || all.back() != row()) all.push_back(row());
    }
    size_t next = 0;  // each row is passed, in this order
    // States between two rows are passed over. The inner loop lets one state stand for two equal
    // rows, like the fifth and sixth, where none of the six numbers changes.
    for (const Row& now : all)
      while (next < rows.size() && rows[next] == now) ++next;
    EXPECT_EQ(next, rows.size());

    std::vector<std::string> keys;
    // The middle number of the keys runs on from 1 to 11 over attacks, strikes and rounds; it does
    // not start anew.
    for (const BattleVo& action : replay.fight.actions)
      for (const auto* hits : {&action.attacks, &action.strikes})
        for (const BattleAttackResultVo& hit : *hits) keys.push_back(hit.skillIndex);
    EXPECT_THAT(keys, ElementsAre("1_1_1", "1_2_2", "1_3_1", "1_4_2", "2_5_1", "2_6_2", "2_7_1", "2_8_2",
                                  "2_9_1", "3_10_1", "3_11_1"));
    EXPECT_EQ(replay.fight.whoIsWin, BattleResList::Mine);
    EXPECT_TRUE(battleInfo(replay.fight).isWin) << "whoever has begun it";
    // Ours lose 1000 - 800 and 800 - 400, together 600. The enemy loses the 900 and 700 he came
    // with, together 1600.
    EXPECT_EQ(replay.fight.mine.lossHP, 600);
    EXPECT_EQ(replay.fight.enemy.lossHP, 1600);

    // This has to be a copy, since settle works on the fighters themselves. settle brings in the
    // report's final state, so after a correct replay health and lives stay as they were; anger is
    // compared only for those who live.
    const auto before = replay.heroes.fighters();
    replay.heroes.settle(replay.fight);
    for (size_t i = 0; i < before.size(); ++i) {
      const auto& after = replay.heroes.fighters()[i];
      EXPECT_EQ(before[i].hp, after.hp);
      EXPECT_EQ(before[i].lives, after.lives);
      EXPECT_TRUE(!after.lives || before[i].anger == after.anger);
    }
  }
}

TEST_F(Battles, theActorRunsUpStrikesAndGoesHome) {
  Replay replay(readReport(TEN_ACTIONS));
  replay.toEnd();
  const auto& notes = replay.notebook.notes;
  ASSERT_GT(notes.size(), 8u);
  // One full exchange: 1_2 is home again before 2_2 sets out against him.
  EXPECT_THAT(std::vector(notes.begin(), notes.begin() + 8),
              ElementsAre("1_2 to 2_2", "1_2 strikes 2_2", "2_2 suffers", "1_2 home", "2_2 to 1_2",
                          "2_2 strikes 1_2", "1_2 suffers", "2_2 home"));
}

TEST_F(Battles, inTheFirstOneTheLastSoldierWins) {
  Replay replay(readFirstBattle(readFile("config/firstBattle.json").value_or("")));
  EXPECT_EQ(replay.fight.mine.name, "玄德");
  EXPECT_EQ(replay.fight.mine.currentHP, 46430);
  while (replay.heroes.lives({1, 2})) stage.step();
  // With seat 2 fallen, seat 12 stands alone. He sinks to 1 health and still outlasts the enemy;
  // only settle raises the camp to the 11750 of the result.
  EXPECT_THAT(replay.heroes.living(1), ElementsAre(BattleSeat{1, 12}));
  stage.pass(2s);
  EXPECT_EQ(replay.hp(1, 12), 1);
  replay.toEnd();
  EXPECT_EQ(replay.heroes.hpOf(2), 0);
  replay.heroes.settle(replay.fight);
  EXPECT_EQ(replay.heroes.hpOf(1), 11750) << "all who are left, as the stars count them";
}

TEST_F(Battles, whoKeepsALastSoldierFallsByNoKindOfResult) {
  for (const char* kind : {"sRe", "sEx"})
    for (const char* time : {"1", "2"}) {
      // The blow takes 500 from an enemy who has 300, but the same hit carries a spe entry with
      // state 112, and the closing list has him at 1. Whichever list holds the loss, and whether t
      // is 1 or 2, he must live on with 1.
      const std::string json = R"({"bt":1,"mN":"玄德,m,10","eN":"20002",
        "mH":[{"id":10,"hp":900,"mhp":900,"pos":0}],"eH":[{"id":1007,"hp":300,"mhp":900,"pos":0}],
        "bRe":[{"rd":1,"sd":1,"aid":0,"atk":[{"did":0,"sId":110,")" +
                               std::string(kind) + R"(":[{"pos":0,"sd":2,"t":)" + time + R"(,"hp":"-500"}],
          "spe":[{"pos":0,"sd":2,"t":2,"hp":"1","bId":112,"rd":2}]}]}],
        "mHRe":[{"id":10,"hp":900,"mhp":900,"pos":0}],"eHRe":[{"id":1007,"hp":1,"mhp":900,"pos":0}]})";
      Replay replay(readReport(json));
      replay.toEnd();
      EXPECT_TRUE(replay.heroes.lives({2, 1})) << kind << ", " << time;
      EXPECT_EQ(replay.hp(2, 1), 1);
    }
}

TEST_F(Battles, advisersCastBeforeTheRoundsFirstAction) {
  // In cl a colon parts the two sides, and a bar parts level and skills: ours is 51 with skills 5
  // and 4, the enemy's is 3 with skill 1.
  const std::string json = R"({"bt":1,"mN":"玄德,m,10","eN":"20002","cl":"51|5,4:3|1",
    "mH":[{"id":10,"hp":900,"mhp":1000,"pos":0}],"eH":[{"id":1007,"hp":900,"mhp":900,"pos":0}],
    "com":[{"rd":2,"sd":1,"did":0,"sId":4,"sRe":[{"pos":0,"sd":1,"hp":"80"}]},
           {"rd":2,"sd":2,"did":0,"sId":1,"sRe":[],"sEx":[{"pos":0,"sd":2,"bId":101,"rd":2}]},
           {"rd":2,"sd":1,"did":0,"sId":2,"sRe":[{"pos":0,"sd":2,"hp":"-500"}]}],
    "bRe":[{"rd":1,"sd":1,"aid":0,"atk":[{"did":0,"sId":110,"sRe":[{"pos":0,"sd":2,"t":2,"hp":"-100"}]}]},
           {"rd":2,"sd":2,"aid":0,"atk":[{"did":0,"sId":1900,"sRe":[{"pos":0,"sd":1,"t":2,"sts":1}]}]}],
    "mHRe":[{"id":10,"hp":980,"mhp":1000,"pos":0}],"eHRe":[{"id":1007,"hp":800,"mhp":900,"pos":0}]})";
  Replay replay(readReport(json));
  EXPECT_EQ(replay.fight.whoIsWin, BattleResList::Draw);
  EXPECT_EQ(replay.fight.adviser(1)->skills.size(), 2u);
  EXPECT_EQ(replay.fight.adviser(2)->lv, 3);
  replay.toEnd();
  // The last blow has a status and no loss of health, so nobody suffers between the strike and the
  // way home.
  EXPECT_THAT(replay.notebook.notes,
              ElementsAre("1_1 to 2_1", "1_1 strikes 2_1", "2_1 suffers", "1_1 home", "adviser 1",
                          "adviser 2", "2_1 to 1_1", "2_1 strikes 1_1", "2_1 home"));
  // The first cast heals 900 + 80 = 980. The enemy loses only the 100 of the first round and not
  // the 500 of the third cast.
  EXPECT_EQ(replay.hp(1, 1), 980);
  EXPECT_EQ(replay.hp(2, 1), 800);  // of a round's casts only two play
}

TEST_F(Battles, nothingThatIsShownHoldsThemUp) {
  Replay replay(readReport(TEN_ACTIONS));
  // No step ends in time and no blow is reported as landed, yet the fight must finish within five
  // minutes with the usual losses, so the controller may not depend on the field's answer.
  replay.notebook.hangs = true;
  stage.pass(5min);
  EXPECT_FALSE(replay.over);
  EXPECT_EQ(replay.hp(1, 5), 400);
  EXPECT_EQ(replay.heroes.hpOf(2), 0);
}

TEST_F(Battles, whoeverFallsByAStrikeDoesNotAct) {
  std::string json = TEN_ACTIONS;
  // This must match the report letter for letter; if it is not found, replace throws.
  const std::string strike = R"("ste":[{"did":5,"sId":1900,"sRe":[{"pos":5,"sd":2,"t":2,"hp":"-50"}]}])";
  json.replace(json.find(strike), strike.size(),
               R"("ste":[{"did":5,"sId":1900,"sRe":[{"pos":5,"sd":2,"t":2,"hp":"-5000"}]}])");
  Replay replay(readReport(json));
  while (replay.heroes.lives({2, 6})) stage.step();
  // In the unchanged report the strike takes 2_6 from 200 to 150 and his own blow brings 1_5 from
  // 600 to 450. Raised to 5000 the strike fells him first, so 1_5 keeps his 600.
  EXPECT_EQ(replay.hp(1, 5), 600);
  stage.pass(1s);
  EXPECT_EQ(replay.hp(1, 5), 600);
  EXPECT_EQ(std::ranges::count(replay.notebook.notes, "2_6 strikes 1_5"), 1);  // in the round before
}

TEST_F(Battles, aStrikeComesFromTheOtherSideAlsoBeforeHelpForTheOwn) {
  const std::string json = R"({"bt":1,"mN":"玄德,m,10","eN":"20002",
    "mH":[{"id":10,"hp":900,"mhp":900,"pos":0},{"id":23,"hp":500,"mhp":900,"pos":1}],
    "eH":[{"id":1007,"hp":900,"mhp":900,"pos":1}],
    "bRe":[{"rd":1,"sd":1,"aid":0,"atk":[{"did":1,"sId":111,"sRe":[{"pos":1,"sd":1,"t":2,"hp":"100"}]},
                                         {"did":1,"sId":1900,"sRe":[{"pos":1,"sd":2,"t":2,"hp":"-100"}]},
                                         {"did":1,"sId":1900,"sRe":[{"pos":1,"sd":2,"t":2,"hp":"-100"}]}],
            "ste":[{"did":0,"sId":1900,"sRe":[{"pos":0,"sd":1,"t":2,"hp":"-50"}]}]}],
    "mHRe":[{"id":10,"hp":850,"mhp":900,"pos":0},{"id":23,"hp":600,"mhp":900,"pos":1}],
    "eHRe":[{"id":1007,"hp":700,"mhp":900,"pos":1}]})";
  Replay replay(readReport(json));
  replay.toEnd();
  const auto& notes = replay.notebook.notes;
  ASSERT_GT(notes.size(), 2u);
  // The action begins with help for 1_2, but the strike must come from 2_2, the first target on
  // the other side, and before the help.
  EXPECT_THAT(std::vector(notes.begin(), notes.begin() + 3),
              ElementsAre("2_2 strikes 1_1", "1_1 suffers", "1_1 strikes 1_2"));
  // The strike is 1, the help is 1, and the two blows of skill 1900 are 1 and 2, so the count
  // begins anew with another skill.
  EXPECT_THAT(replay.notebook.numbers, ElementsAre(1, 1, 1, 2)) << "he shouts for his skill, and for a blow";
  EXPECT_EQ(replay.hp(1, 1), 850);
}

TEST_F(Battles, statesComeGoAndReplaceEachOther) {
  const BattleResList fight = readReport(TEN_ACTIONS);
  BattleAttributeManager heroes(fight);
  const BattleSeat hero{1, 2};
  note<BuffCame, BuffWent>();
  // A negative id takes the state away again.
  auto give = [&](int id, int turns) {
    heroes.changeHeroBuff({{.at = hero, .buffId = id, .round = turns}}, BattleSkillVo::After);
  };
  auto has = [&] {
    std::vector<int> ids;
    for (const BuffVo& buff : heroes.fighter(hero)->buffs) ids.push_back(buff.id);
    return ids;
  };
  give(101, 1);
  give(117, 0);
  give(101, 2);  // the same again only lasts longer
  EXPECT_THAT(heard, ElementsAre("BuffCame", "BuffCame"));
  give(106, 1);  // of one type with 101
  EXPECT_THAT(has(), ElementsAre(117, 106));
  // 117 was given no turns and goes at this count; 106 was given one and stays.
  heroes.setBufferTime(hero);  // 117 has had its turns
  EXPECT_THAT(has(), ElementsAre(106));
  give(-106, 0);
  EXPECT_THAT(has(), ElementsAre());
  // When 106 takes the place of 101, the old state goes before the new one comes.
  EXPECT_THAT(heard, ElementsAre("BuffCame", "BuffCame", "BuffWent", "BuffCame", "BuffWent", "BuffWent"));
}

TEST_F(Battles, oneWaitsUntilTheOtherHasBeenLeft) {
  auto arrive = [](const char* enemy) {
    msg::BattleResMsg battle;
    battle.set_type(1);
    battle.add_list()->set_mn("玄德,m,10");
    battle.mutable_list(0)->set_en(enemy);
    handle(battle);
  };
  int refreshed = 0;
  // The refresh is held back as long as a battle is on or waiting, and then runs once for both.
  keepCurrent<UserBaseDataChange>(stage.root(), [&] { ++refreshed; });
  arrive("20002");
  arrive("20003");
  FightModel& fights = model<FightModel>();
  EXPECT_EQ(fights.battleResList().enemy.strongholdId, 20002);
  fights.leave();
  stage.step();
  EXPECT_EQ(fights.battleResList().enemy.strongholdId, 20003);
  EXPECT_EQ(refreshed, 0) << "that one is decided too";
  fights.leave();
  stage.step();
  EXPECT_FALSE(fights.isFight());
  EXPECT_EQ(refreshed, 1) << "whether a scene has shown it or not";
}

TEST_F(Battles, whoeverHasANameAndALevelIsAPlayer) {
  std::string json = turned(TEN_ACTIONS);
  // Only the letter is taken out. The text still has a name and a level and must not be read as
  // the number of a stronghold.
  json.replace(json.find("玄德,m,"), std::string("玄德,m,").size(), "玄德,,");
  const BattleResList fight = readReport(json);
  EXPECT_TRUE(fight.isDefence);
  EXPECT_EQ(fight.mine.name, "玄德");
  EXPECT_EQ(fight.enemy.name, "小乔");
}

TEST_F(Battles, whatIsWonLaterHasNothingToDoWithTheLastOne) {
  FightModel& fights = model<FightModel>();
  BattleResList lost = readReport(TEN_ACTIONS);
  // The report is made into a live battle that was lost. Once it is left, an award that comes
  // later must not take its kind from that defeat.
  lost.isReport = false;
  lost.whoIsWin = BattleResList::Enemy;
  fights.enter(lost);
  fights.leave();
  EXPECT_EQ(battleReward(AwardInfo())->panelType, RewardPanelType::Ordinary);
}

TEST_F(Battles, aFieldWithoutSuchASeatIsRefused) {
  // There are 16 seats and pos counts from 0 to 15, so these two lie just outside on either side.
  for (const char* fault : {R"("pos":16)", R"("pos":-1)"}) {
    std::string json = TEN_ACTIONS;
    json.replace(json.find(R"("pos":1)"), 7, fault);
    EXPECT_THROW(readReport(json), std::runtime_error) << fault;
  }
  EXPECT_THROW(readReport("no report"), std::runtime_error);
}

}  // namespace
