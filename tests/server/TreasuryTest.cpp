/*
 * Checks the treasury, ten houses of nine cards each, in which a player pays to turn cards until
 * he finds the way out to the next house. Most tests write a player who already stands in a house
 * with some cards turned, send one request and read the price, the reward and the new state in the
 * order in which they are heard. One test asks a world directly, without a connection, because it
 * needs hundreds of deals.
 */
#include "game/item/GemstoneInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Items.h"
#include "proto/VipFunc.h"
#include "proto/item.pb.h"
#include "proto/social.pb.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/welfare/DailyQuests.h"
#include "tests/server/OwnWorld.h"
#include "tests/server/Playing.h"
#include "tests/server/Prepared.h"

using namespace testing;

namespace {

// The number of a card, not of a place: cards holds at each place the number of the card that lies
// there, and turned holds places.
constexpr int WAY_OUT = 8;

class TreasuryTest : public Playing {
 protected:
  using State = std::unique_ptr<msg::TreasureResMsg>;

  static Player champion() {
    Player player = prepared("champion");
    player.purse.coin = 1'000'000;
    player.purse.gold = 1000;
    return player;
  }
  // Who stands in a house and has turned so many of its cards; the way out is the first or the last of all.
  static Player inHouse(int house, int turned, bool isOutFound) {
    Player player = champion();
    player.treasury = {.house = house, .cards = {0, 1, 2, 3, 4, 5, 6, 7, WAY_OUT}};
    // Reversed, the way out lies at place 0, so one turned card is enough to find it. Otherwise it
    // lies at place 8, which turning five from the front does not reach.
    if (isOutFound) std::ranges::reverse(player.treasury.cards);
    for (int place = 0; place < turned; ++place) player.treasury.turned.push_back(place);
    return player;
  }

  State state() { return tom.hear<msg::TreasureResMsg>(); }
  State askWhere() {
    ask(Ask::Treasury, {});
    return state();
  }
  State turn(int place) {
    ask(Ask::TurnCard, {place});
    return state();
  }
  // Points into the message, so the caller has to keep that alive; null when no way out is among
  // the cards shown.
  static const msg::BonusItem* wayOut(const msg::TreasureResMsg& state) {
    const auto& cards = state.bonusitems();
    const auto card = std::ranges::find(cards, AwardKind::TreasuryExit, &msg::BonusItem::type);
    return card == cards.end() ? nullptr : &*card;
  }
};

// Without a wire and a disk.
class TreasuryWorldTest : public OwnWorld {
 protected:
  void ask(int what, int param = 0) {
    msg::IntReqMsg ask;
    ask.set_msgtype(what);
    ask.add_params(param);
    ASSERT_TRUE(world->act("test", [&] { answer(world->session(10001), ask); }));
  }
  const Treasury& treasury() const { return world->known(10001)->treasury; }
};

}  // namespace

TEST_F(TreasuryTest, showsNineCardsAndForgetsNoneThatIsTurned) {
  playAs(champion());
  const State dealt = askWhere();
  EXPECT_EQ(dealt->level(), 1);
  EXPECT_EQ(dealt->lefttimes(), 5);
  ASSERT_EQ(dealt->bonusitems_size(), 9);
  EXPECT_TRUE(wayOut(*dealt));
  EXPECT_EQ(askWhere()->SerializeAsString(), dealt->SerializeAsString()) << "they lie still";

  ask(Ask::TurnCard, {4});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), -3000);
  const State turned = state();
  EXPECT_EQ(turned->lefttimes(), 4);
  ASSERT_EQ(turned->bonusitems_size(), 1);
  EXPECT_EQ(turned->bonusitems(0).id(), 4);
  // One that is turned already, and the two numbers just outside 0 to 8.
  for (const int place : {4, 9, -1}) {
    ask(Ask::TurnCard, {place});
    EXPECT_TRUE(refused()) << place;
  }

  open();
  EXPECT_EQ(tom.comeBack("tom")->coin(), champion().purse.coin - 3000) << "paid once";
  EXPECT_EQ(askWhere()->SerializeAsString(), turned->SerializeAsString());
}

TEST_F(TreasuryTest, aCardBringsWhatItShows) {
  Player player = inHouse(10, 1, true);
  playAs(player);
  ask(Ask::TurnCard, {5});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), -30'000);
  const auto reward = tom.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(reward->type(), AwardShowType::TreasuryCards);
  // Cards are listed in the order of turning: 0 is the way out that inHouse has turned, 1 is the
  // one just paid for. A kind that is not in the map below makes at() throw, which fails the test
  // too.
  const auto card = state()->bonusitems(1);
  const std::map<int, int> gains = {{AwardKind::Piece1, reward->piece1()},
                                    {AwardKind::Piece2, reward->piece2()},
                                    {AwardKind::StrengthenStone, reward->strengthenstone()},
                                    {AwardKind::Merit, reward->minstone()},
                                    {AwardKind::BattleSoul, reward->battlesoul()},
                                    {AwardKind::HeroSoul, reward->herosoul()},
                                    {AwardKind::PurpleSoul, reward->purplesoul()}};
  EXPECT_EQ(gains.at(card.type()), card.count());
}

// Another house stands for a table that has changed.
TEST_F(TreasuryTest, aTurnedCardStaysWhatItWas) {
  playAs(inHouse(2, 0, false));
  const std::string turned = turn(4)->bonusitems(0).SerializeAsString();
  // Changes the house in the saved file from 2 to 9 and keeps the turned card. Only if the card
  // was saved as it was shown can it come back the same.
  Player player = readPlayer(content(folder / "players/10001.json"));
  player.treasury.house = 9;
  playAgain(player);
  EXPECT_EQ(askWhere()->bonusitems(0).SerializeAsString(), turned);
}

TEST_F(TreasuryTest, theLastFourCardsCostGold) {
  playAs(inHouse(10, 5, true));
  for (const int gold : {4, 5, 7, 9}) {
    // This is simply the number of cards turned so far, so the places are 5, 6, 7 and 8. The five
    // turns for coins are used up, hence no times are left and each has its price in gold.
    const int place = 5 + static_cast<int>(askWhere()->bonusitems_size()) - 5;
    ask(Ask::TurnCard, {place});
    EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -gold);
    EXPECT_EQ(state()->lefttimes(), 0);
  }
}

// He always picks the place where he has seen the way out.
TEST_F(TreasuryWorldTest, whereACardLayTellsNothing) {
  constexpr int DEALS = 900;
  dice().seed(50);
  Player player = prepared("champion");
  player.id = 10001;
  int found = 0;
  for (int deal = 0; deal < DEALS; ++deal) {
    // Puts the player back as he was before any deal, so each round begins with new cards, and the
    // daily count at the end is 1 and not 900.
    world->settle(player);
    ask(Ask::Treasury);
    // A copy, because treasury() refers to the living player, whose cards are expected to be mixed
    // again at the first turn.
    const std::vector<int> seen = treasury().cards;
    const auto place = static_cast<int>(std::ranges::find(seen, WAY_OUT) - seen.begin());
    ask(Ask::TurnCard, place);
    found += treasury().cards.at(treasury().turned.at(0)) == WAY_OUT;
  }
  // With a chance of 1/9 the mean is 100 and the deviation is the root of 900 * 1/9 * 8/9, about
  // 9.4; three of them make 28.
  EXPECT_NEAR(found, DEALS / 9, 28);  // three standard deviations
  EXPECT_EQ(world->known(10001)->today.quests.done.at(DailyAction::HuntForTreasure), 1);
}

TEST_F(TreasuryTest, otherCardsComeForCoinsWhenTheOwnAreTurned) {
  playAs(inHouse(2, 5, false));
  // Five cards are turned and the way out is not among them, in a house before the last: the two
  // tests below each break one of these conditions and are refused.
  ask(Ask::DealCards, {});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), -20'000);
  const State dealt = state();
  EXPECT_EQ(dealt->level(), 2);
  EXPECT_EQ(dealt->lefttimes(), 5);
  ask(Ask::DealCards, {});
  EXPECT_TRUE(refused()) << "none of them is turned";
}

TEST_F(TreasuryTest, noOtherCardsComeInTheLastHouse) {
  playAs(inHouse(10, 5, false));
  ask(Ask::DealCards, {});
  EXPECT_TRUE(refused());
}

TEST_F(TreasuryTest, noOtherCardsComeWhenTheWayOutIsFound) {
  playAs(inHouse(3, 5, true));
  ask(Ask::DealCards, {});
  EXPECT_TRUE(refused());
}

TEST_F(TreasuryTest, theWayOutLeadsToTheNextHouse) {
  playAs(inHouse(4, 2, true));
  // The first number is 1 for going on and 0 for starting again in the first house. The second
  // says whether he agrees to pay gold, which matters once the free starts are used up.
  ask(Ask::MoveInTreasury, {1, 0});
  const State next = state();
  EXPECT_EQ(next->level(), 5);
  EXPECT_EQ(next->lefttimes(), 5);
  ask(Ask::MoveInTreasury, {1, 0});
  EXPECT_TRUE(refused()) << "it is not found there yet";
}

TEST_F(TreasuryTest, behindTheTenthHouseLiesTheHoard) {
  playAs(inHouse(10, 1, true));
  ask(Ask::MoveInTreasury, {1, 0});
  EXPECT_EQ(tom.hear<msg::ChatResMsg>()->code(), 31);
  const auto gem = tom.hear<msg::ItemInfoResMsg>();
  EXPECT_EQ(gem->itemtype(), ItemType::Gem);
  EXPECT_EQ(table<GemstoneInfo>().find(gem->itemid())->quality, 4);
  EXPECT_EQ(state()->level(), 1);
  ask(Ask::MoveInTreasury, {0, 0});
  EXPECT_TRUE(refused()) << "he stands there already";
}

TEST_F(TreasuryTest, aFullBagGetsTheHoardByLetter) {
  Player player = inHouse(10, 1, true);
  // Each gem needs an id and a cell of its own. Counting lastItem up with them keeps it at the
  // highest id given out.
  for (int cell = 0; cell < BagSize::Gem; ++cell)
    player.items.push_back(
        {.id = ++player.lastItem, .type = ItemType::Gem, .row = 1, .container = Bag::Gem, .cell = cell});
  playAs(player);
  ask(Ask::MoveInTreasury, {1, 0});
  EXPECT_EQ(tom.hear<msg::MailInfoResMsg>()->title(), "背包已满");
  EXPECT_EQ(state()->level(), 1);
}

TEST_F(TreasuryTest, twoFreshStartsAreFree) {
  Player player = inHouse(3, 2, false);
  player.vipLevel = 1;
  // One free start is used, so this is the second. The uses carry today's date because they are
  // counted by the day.
  player.today = {.date = dateOf(wallClock()), .uses = {{VipFunc::TreasuryFree, 1}}};
  playAs(player);
  ask(Ask::MoveInTreasury, {0, 0});
  EXPECT_EQ(state()->level(), 1);
}

TEST_F(TreasuryTest, theNextOneCostsGold) {
  Player player = inHouse(3, 2, false);
  player.vipLevel = 1;
  player.today = {.date = dateOf(wallClock()), .uses = {{VipFunc::TreasuryFree, 2}}};
  playAs(player);
  ask(Ask::MoveInTreasury, {0, 0});
  EXPECT_TRUE(refused());
  ask(Ask::MoveInTreasury, {0, 1});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -50);
  EXPECT_EQ(state()->level(), 1);
}
