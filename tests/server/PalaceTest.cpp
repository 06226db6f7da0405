/*
 * Tests the palace through a guest on a server: its floors, the attempts of a day and the boxes.
 * Each test prepares a player and enters with him, then sends requests and reads the answers,
 * where a refusal matters as much as an award. The helpers set the floor he has reached and how
 * many fights he has already had today.
 */
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/Chat.h"
#include "proto/Items.h"
#include "proto/Refusal.h"
#include "proto/campaign.pb.h"
#include "proto/item.pb.h"
#include "proto/social.pb.h"
#include "tests/server/Fighting.h"
#include "tests/server/Prepared.h"

using namespace testing;

namespace {

class PalaceTest : public Fighting {
 protected:
  // He is far too strong for the floor.
  void standOn(int floor, int fights = 0) {
    Player player = prepared("champion");
    player.palace.floor = floor;
    // The count needs today's date beside it, or it would be taken for that of an earlier day.
    player.today = {.date = dateOf(wallClock()), .palaceFights = fights};
    playAs(player);
  }
  std::unique_ptr<msg::TempleResMsg> palace() { return tom.hear<msg::TempleResMsg>(); }
  void openBox(int floor) { ask(Ask::OpenPalaceBox, {floor}); }
};

}  // namespace

TEST_F(PalaceTest, aFloorIsWonWithTheBattle) {
  // He has to fight on 14 next, so 15 is refused although he could win there.
  standOn(14);
  begin(BattleType::Palace, 15);
  EXPECT_TRUE(refused()) << "one after the other";
  begin(BattleType::Palace, 14);
  const auto fight = battle();
  ASSERT_TRUE(fight);
  EXPECT_EQ(fight->list(0).eh(0).id(), 1504);
  const auto award = tom.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(award->type(), AwardShowType::Palace);
  EXPECT_EQ(award->coin(), 2400);
  EXPECT_EQ(award->piece1(), 20);
  EXPECT_EQ(award->piece2(), 3);
  const auto next = palace();
  EXPECT_EQ(next->passlevel(), 15);
  // One of five is used up.
  EXPECT_EQ(next->leavetimes(), 4);

  const auto after = tom.comeBack("tom");  // the wire was cut while he watched
  // The coins are his before he reports the end of the battle, so losing the connection costs him
  // nothing. EndBattle then only shows the palace again and does not pay twice.
  EXPECT_EQ(after->coin(), prepared("champion").purse.coin + 2400);
  ask(Ask::EndBattle, {BattleType::Palace, 14});
  EXPECT_EQ(palace()->passlevel(), 15);
  EXPECT_TRUE(isOver());
}

TEST_F(PalaceTest, fiveAttemptsADayAndFiveMoreForGold) {
  standOn(14, 5);
  begin(BattleType::Palace, 14);
  EXPECT_TRUE(refused());
  ask(Ask::BuyPalaceAttempt, {});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -20);
  // All five were used; 20 gold bring five more.
  EXPECT_EQ(palace()->leavetimes(), 5);
  begin(BattleType::Palace, 14);
  EXPECT_TRUE(battle());
}

TEST_F(PalaceTest, theYoungWaitBeforeAFloor) {
  Player player = prepared("veteran");
  // At level 30 this would be floor 21, which is still too early for him.
  player.palace.floor = player.level - 9;
  playAs(player);
  begin(BattleType::Palace, player.palace.floor);
  EXPECT_TRUE(refused());
}

TEST_F(PalaceTest, aBoxHoldsOneGem) {
  standOn(88);
  openBox(70);
  const auto gem = tom.hear<msg::ItemInfoResMsg>();
  EXPECT_EQ(gem->itemtype(), ItemType::Gem);
  EXPECT_EQ(tom.hear<msg::ChatResMsg>()->code(), 32);
  // 1 stands for a box that was opened; after the refresh below it is 0 again.
  EXPECT_EQ(json::parse(palace()->boxes())["70"], 1);
  const auto shown = tom.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(shown->type(), AwardShowType::Panel);
  EXPECT_EQ(shown->otheritems(0).id(), gem->signalid());
  // Already opened, not reached yet, no box on such a floor, and then numbers outside the palace.
  for (const int floor : {70, 90, 15, 0, -10, 210}) {
    openBox(floor);
    EXPECT_TRUE(refused()) << floor;
  }

  ask(Ask::RefreshPalaceBoxes, {});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -160);
  EXPECT_EQ(json::parse(palace()->boxes())["70"], 0);
  openBox(70);
  EXPECT_TRUE(palace());
  ask(Ask::RefreshPalaceBoxes, {});
  EXPECT_TRUE(refused()) << "once a day";
}

TEST_F(PalaceTest, aFullBagKeepsTheBoxShut) {
  Player player = prepared("champion");
  // One gem in each cell, so that not a single one is free.
  for (int cell = 0; cell < BagSize::Gem; ++cell)
    player.items.push_back(
        {.id = ++player.lastItem, .type = ItemType::Gem, .row = 1, .container = Bag::Gem, .cell = cell});
  playAs(player);
  openBox(10);
  EXPECT_EQ(tom.hear<msg::ErrorResMsg>()->errorcode(), Refusal::GemBagFull);
  ask(Ask::RefreshPalaceBoxes, {});
  EXPECT_TRUE(refused()) << "all are full";
}
