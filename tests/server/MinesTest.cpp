/*
 * Checks the gold mines: how coins gather in a hole, who may occupy, rob or harvest it, how many
 * tries a day allows, and how a robbery divides the coins. Each Digger logs in as a prepared
 * player, sends requests and reads the answers, so a test has to take the messages in the order in
 * which they come. Coins gather when a test moves now, and the last test starts a second server
 * from a copy of the first one's folder.
 */
#include "game/player/VipInfo.h"
#include "proto/Battle.h"
#include "proto/Mines.h"
#include "proto/Refusal.h"
#include "proto/VipFunc.h"
#include "proto/battle.pb.h"
#include "proto/road.pb.h"
#include "server/Dice.h"
#include "tests/server/Neighbours.h"
#include "tests/server/Prepared.h"

using namespace testing;

namespace {

constexpr auto TOM = "challenger", STRONG = "champion", OTHER = "veteran";

// Mines without lords, and players who are connected, at noon.
class MinesTest : public Neighbours {
 protected:
  MinesTest() {
    settings.players = PROJECT_ROOT "/server/prepared";
    // A fixed seed makes chance fall alike in each run. It is set, like the players to start from,
    // before the server opens.
    dice().seed(1);
    open();
  }

  struct Digger : Guest {
    // Inside the constructor, name is the parameter, the key of the prepared record and of the
    // account. The field of that name gets the player's own name instead.
    Digger(const Settings& server, const std::string& name) : Guest(server), name(prepared(name).name) {
      const auto player = arriveAgain(name, name);
      id = player->userid();
      // The coins as told on arrival, which shows what was credited while he was away.
      coin = player->coin();
    }
    void ask(const std::vector<int>& params, int what = Ask::GoldMine) {
      msg::IntReqMsg ask;
      ask.set_msgtype(what);
      ask.mutable_params()->Add(params.begin(), params.end());
      send(ask);
    }
    // The holes as they are told after that.
    msg::GoldMineListResMsg holes(const std::vector<int>& params) {
      ask(params);
      return *hear<msg::GoldMineListResMsg>();
    }
    std::vector<std::string> overview() {
      ask({MineAction::Overview});
      return heardTold(Told::GoldMine);
    }
    std::vector<std::string> heardTold(int told) {
      // Passes over numbers of other kinds and gives an empty list when nothing more comes.
      auto news = hear<msg::IntResMsg>();
      while (news && news->msgtype() != told) news = hear<msg::IntResMsg>();
      if (!news) return {};
      return {news->strparams().begin(), news->strparams().end()};
    }
    int refusal() { return hear<msg::ErrorResMsg>()->errorcode(); }
    // Tells how many tries are used up, not how many are left, or -1 if the mine is not in the
    // list.
    int tries() {
      const auto uses = hear<msg::ConsumeListResMsg>();
      for (const auto& use : uses->list())
        if (use.funcid() == VipFunc::GoldMine) return use.nowcount();
      return -1;
    }
    void rob(int64_t holder, int level, bool isDouble = false) {
      msg::BattleReqMsg wish;
      wish.set_battletype(BattleType::GoldMine);
      wish.set_relateduid(holder);
      wish.add_battleparams(level);
      wish.add_battleparams(isDouble);
      send(wish);
    }

    std::string name;
    int64_t id = 0;
    int coin = 0;
  };
  Digger digger(const std::string& name) const { return Digger(server->settings(), name); }
};

}  // namespace

TEST(Mines, aHoleFillsEveryFiveMinutes) {
  // A hole starts with 50 coins, gains 400 for each full five minutes, twice that if doubled, and
  // holds 40'000 at most. So 17 minutes doubled are three steps of 800, and with the 50 they make
  // 2450.
  const auto coins = [](int64_t held, bool isDouble) { return coinsInHole(held, 400, isDouble, 50, 40'000); };
  EXPECT_EQ(coins(17 * MINUTE, true), 2450);
  EXPECT_EQ(coins(5 * MINUTE - SECOND, true), 50);
  EXPECT_EQ(coins(5 * MINUTE, true), 850);
  EXPECT_EQ(coins(500 * MINUTE, false), 40'000);
  // Eight million steps of 800 are 6.4 billion coins, more than 32 bits can hold, so the limit has
  // to work before the number is narrowed.
  EXPECT_EQ(coins(40'000'000 * MINUTE, true), 40'000);
  EXPECT_EQ(coins(-MINUTE, false), 50) << "the clock was set back";
}

TEST_F(MinesTest, everybodySeesWhoDigsWhere) {
  Digger tom = digger(TOM), strong = digger(STRONG);
  // The first text counts the occupied holes on each of the seven levels, the second is the level
  // where the player digs himself, or -1.
  EXPECT_THAT(strong.overview(), ElementsAre("0,0,0,0,0,0,0", "-1", ""));
  EXPECT_EQ(tom.holes({MineAction::Holes, 3}).goldmine_size(), 12);
  const msg::GoldMineListResMsg own = strong.holes({MineAction::Occupy, 3, 5, 1});
  EXPECT_EQ(own.goldmine(5).userid(), strong.id);
  // Tom looked at level 3 last, so he is told of the change there without asking.
  const auto seen = tom.hear<msg::GoldMineListResMsg>();
  ASSERT_TRUE(seen);
  EXPECT_EQ(seen->goldmine(5).name(), strong.name);
  EXPECT_EQ(seen->goldmine(5).gold(), 13'200);
  EXPECT_EQ(seen->goldmine(5).begintime(), now);
  EXPECT_EQ(seen->goldmine(4).userid(), 0);
  EXPECT_THAT(strong.overview(), ElementsAre("0,0,1,0,0,0,0", "3", ""));
  for (const int level : {0, 8, -1}) {
    tom.ask({MineAction::Holes, level});
    EXPECT_EQ(tom.refusal(), 0) << level;
  }
  // The twelve holes are numbered from 0, so 12 is just past the end.
  tom.ask({MineAction::Occupy, 3, 12});
  EXPECT_EQ(tom.refusal(), 0) << "there is no such hole";
}

TEST_F(MinesTest, ofTwoWhoWantAFreeHoleTheSecondKeepsHisTry) {
  Digger tom = digger(TOM), strong = digger(STRONG);
  EXPECT_EQ(strong.holes({MineAction::Occupy, 2, 5}).goldmine(5).userid(), strong.id);
  tom.ask({MineAction::Occupy, 2, 5});
  EXPECT_EQ(tom.refusal(), Refusal::MineOccupied);
  tom.ask({MineAction::Occupy, 2, 6});
  // The count is 1 after this success, so the refusal before it took no try.
  EXPECT_EQ(tom.tries(), 1);
  tom.ask({MineAction::Occupy, 2, 7});
  EXPECT_EQ(tom.refusal(), Refusal::HoldsAnotherMine);
  tom.rob(strong.id, 2);
  EXPECT_EQ(tom.refusal(), Refusal::HoldsAnotherMine);
  // He digs on level 2, so there is nothing of his to harvest on level 3.
  tom.ask({MineAction::Harvest, 3});
  EXPECT_EQ(tom.refusal(), Refusal::MineHarvested);
}

TEST_F(MinesTest, triesAreThoseOfTheDay) {
  // The number depends on the VIP level, so it is read from the table rather than written here.
  const int tries = table<VipInfo>().find(prepared(TOM).vipLevel)->goldMineTimes;
  Digger tom = digger(TOM);
  want(tom, AwardKind::Gold, 10'000);
  for (int i = 1; i <= tries; ++i) {
    tom.ask({MineAction::Occupy, 2, 0});
    EXPECT_EQ(tom.tries(), i);
    // Leaves the hole, for whoever holds one cannot occupy another.
    tom.ask({MineAction::Harvest, 2});
  }
  tom.ask({MineAction::Occupy, 2, 0});
  EXPECT_EQ(tom.refusal(), 0);
  for (int i = 0; i < MINE_ATTEMPTS_FOR_SALE; ++i) {
    tom.ask({MineAction::BuyAttempt});
    // Buying leaves the count of used tries as it is and raises what is allowed, so the next one
    // makes tries + 1.
    EXPECT_EQ(tom.tries(), tries);
  }
  tom.ask({MineAction::BuyAttempt});
  EXPECT_EQ(tom.refusal(), 0);
  tom.ask({MineAction::Occupy, 2, 0});
  EXPECT_EQ(tom.tries(), tries + 1);
}

TEST_F(MinesTest, theWinnerTakesHisShareAndTheLoserTheRest) {
  Digger strong = digger(STRONG);
  int64_t id = 0;
  {
    Digger tom = digger(TOM);
    id = tom.id;
    tom.holes({MineAction::Occupy, 2, 3});
    // Two hours are 24 steps of 400, so 9600 coins lie in the hole: 1920, a fifth, for the winner
    // and 7680 for tom. His connection ends here, so he is robbed while away.
    now += 2 * HOUR;
  }
  strong.holes({MineAction::Holes, 2});
  strong.rob(0, 2);
  EXPECT_EQ(strong.refusal(), Refusal::MineHarvested) << "nobody digs there";
  strong.rob(id, 3);
  EXPECT_EQ(strong.refusal(), Refusal::MineHarvested) << "he digs elsewhere";
  strong.rob(id, 2, true);
  ASSERT_TRUE(strong.hear<msg::BattleResMsg>());
  const auto gain = strong.hear<msg::PropertiesResMsg>();
  ASSERT_TRUE(gain);
  EXPECT_EQ(gain->type(), AwardShowType::GoldMine);
  EXPECT_EQ(gain->coin(), 1920);
  // The double yield applies to the winner's own digging from now on and is charged apart from the
  // loot.
  EXPECT_EQ(strong.hear<msg::PropertiesResMsg>()->yuanbao(), -PRICE_OF_DOUBLE_YIELD);
  const msg::GoldMineResMsg hole = strong.hear<msg::GoldMineListResMsg>()->goldmine(3);
  EXPECT_EQ(hole.userid(), strong.id);
  EXPECT_EQ(hole.isdouble(), 1);
  EXPECT_EQ(hole.accumulategold(), 0);

  now += DAY;
  Digger tom = digger(TOM);
  // His share was credited in his absence, so it is already among the coins he is told of on
  // arrival.
  EXPECT_EQ(tom.coin, prepared(TOM).purse.coin + 7680);
  EXPECT_THAT(tom.heardTold(Told::GoldMineRobbed),
              ElementsAre(AllOf(HasSubstr(strong.name), HasSubstr("1920"), HasSubstr("7680"))));
  ASSERT_TRUE(tom.comeBack(TOM));
  tom.ask({MineAction::Overview});
  // Reads on until the overview is answered, so a second report of the robbery would turn up on
  // the way.
  for (int told = 0; told != Told::GoldMine;) {
    told = tom.hear<msg::IntResMsg>()->msgtype();
    EXPECT_NE(told, Told::GoldMineRobbed) << "he knows it";
  }
}

TEST_F(MinesTest, aBeatenRobberPaysIntoTheHole) {
  Digger tom = digger(TOM), strong = digger(STRONG);
  strong.holes({MineAction::Occupy, 2, 3});
  now += 2 * HOUR;
  tom.rob(strong.id, 2, true);
  const auto payment = tom.hear<msg::PropertiesResMsg>();
  ASSERT_TRUE(payment);
  EXPECT_EQ(payment->type(), AwardShowType::None);
  EXPECT_EQ(payment->coin(), -480);
  // He asked for a double yield, but the loser is not charged for it. The fight still uses up a
  // try.
  EXPECT_EQ(payment->yuanbao(), 0);
  EXPECT_EQ(tom.tries(), 1);
  // Completes a 25th step, so the harvest holds the 9600, the robber's 480 and another 400.
  now += 5 * MINUTE;
  strong.ask({MineAction::Harvest, 2});
  const auto harvest = strong.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(harvest->type(), AwardShowType::Panel);
  EXPECT_EQ(harvest->coin(), 9600 + 480 + 400);
}

// What stood on the disk when he heard of his fight is what any crash leaves.
TEST_F(MinesTest, aWonFightOutlivesTheServer) {
  const Folder left;
  int64_t toms = 0, strongs = 0;
  int before = 0;
  {
    Digger tom = digger(TOM), strong = digger(STRONG);
    toms = tom.id;
    strongs = strong.id;
    before = strong.coin;
    tom.holes({MineAction::Occupy, 2, 3});
    now += 2 * HOUR;
    strong.rob(tom.id, 2);
    ASSERT_TRUE(strong.hear<msg::BattleResMsg>());
    // Copied while the server still runs, so nothing that it saves on stopping can get into the
    // copy.
    std::filesystem::copy(folder, left, std::filesystem::copy_options::recursive);
  }
  server.reset();
  settings.folder = left;
  open();
  Digger tom = digger(TOM), strong = digger(STRONG);
  EXPECT_EQ(tom.id, toms);
  EXPECT_EQ(tom.coin, prepared(TOM).purse.coin + 7680);
  EXPECT_EQ(strong.coin, before + 1920);
  EXPECT_EQ(strong.holes({MineAction::Holes, 2}).goldmine(3).userid(), strongs);
  server.reset();  // before its folder
}
