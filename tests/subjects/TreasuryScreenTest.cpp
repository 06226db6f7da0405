/*
 * Plays the treasury card game through its screen: taps go in, the frames sent to the server are
 * compared as hex bytes, and the server's answers are fed back as messages. The stage's time is
 * moved by hand with `stage.pass`, so a test can look at the moment between two animations. The
 * screen tests start with `enter`, or with `enterShuffled` when the cards should already lie face
 * down. `sent()` empties what it returns, so an expectation sees just the frames since the last
 * call. The road test at the end needs no screen and checks the way and the pictures of the cart.
 */
#include <gmock/gmock.h>

#include "game/core/Settings.h"
#include "game/games/TreasuryCartoon.h"
#include "game/games/TreasuryLvInfo.h"
#include "game/games/TreasuryModel.h"
#include "game/item/ItemModel.h"
#include "game/main/MainIconButtonInfo.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/InReach.h"
#include "game/ui/Modules.h"
#include "game/ui/PopUpLayer.h"
#include "proto/Awards.h"
#include "proto/Items.h"
#include "proto/VipFunc.h"
#include "proto/player.pb.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/BelowTask.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int EXIT = TreasuryCardVo::EXIT;
// After the leading 3 comes protobuf: 08 4B is field 1, the kind of request, and 10 04 is field 2,
// here the card's place. Card 5 would end in 10 05.
constexpr auto ASKS_WHERE = "3 08 4A", TURNS_MIDDLE = "3 08 4B 10 04";

class TreasuryScreen : public PlayedScreen {
 protected:
  void SetUp() override {
    // The base class sets up first; the purse is filled afterwards. The tests count on these sums,
    // such as enough coins for a new deal.
    PlayedScreen::SetUp();
    user.coin = 100'000;
    user.goldCoin = 1000;
    user.vipLevel = 1;
    forget();
  }
  void TearDown() override {
    forget();
    PlayedScreen::TearDown();
  }
  // Called before and after each test, so that a level saved by one cannot make another begin with
  // shuffled cards.
  void forget() const { saveVar("treasuryWashed" + user.name, nullptr); }

  // Nine cards that nobody has turned; the last one is the way out.
  static msg::TreasureResMsg fresh(int level) {
    msg::TreasureResMsg state;
    state.set_level(level);
    state.set_lefttimes(5);
    for (int place = 0; place < TREASURY_CARDS; ++place)
      put(state, place, place == TREASURY_CARDS - 1 ? EXIT : AwardKind::Piece1);
    return state;
  }
  // `lefttimes` falls by one for each turned card and stops at 0.
  static msg::TreasureResMsg turned(int level, const std::vector<int>& kinds) {
    msg::TreasureResMsg state;
    state.set_level(level);
    state.set_lefttimes(std::max(0, CARDS_FOR_COINS - static_cast<int>(kinds.size())));
    // The size is read before `put` adds the card, so the kinds land in places 0, 1, 2 and so on.
    // A test that needs another place passes no kinds and calls `put` itself.
    for (const int kind : kinds) put(state, state.bonusitems_size(), kind);
    return state;
  }
  static void put(msg::TreasureResMsg& state, int place, int kind, int count = 4) {
    msg::BonusItem& card = *state.add_bonusitems();
    card.set_id(place);
    card.set_type(kind);
    card.set_count(count);
  }

  // Opening the screen asks the server for the state, and the cards come with the answer. Nothing
  // else may have been sent before, as the first frame is compared exactly. The second that passes
  // lets the screen settle, and the last `sent()` throws away what came meanwhile.
  void enter(const msg::TreasureResMsg& state) {
    open(TREASURY);
    EXPECT_THAT(sent(), ElementsAre(ASKS_WHERE));
    answer(state);
    ASSERT_TRUE(comes("btn_xpbutton"));
    stage.pass(1s);
    sent();
  }
  // The saved value is the level itself, so it vouches for the cards of that house alone.
  void enterShuffled(const msg::TreasureResMsg& state) {
    saveVar("treasuryWashed" + user.name, state.level());
    enter(state);
  }
  static Node& card(int place) { return *find("card" + std::to_string(place)); }
  // The way out has a picture of its own, so both have to be counted.
  static int facesUp() { return count("img_anmizn") + count("img_chukou"); }
  static int backs() { return count("img_liangmian"); }
  static int count(const std::string& part) {
    int seen = 0;
    for (int place = 0; place < TREASURY_CARDS; ++place) seen += card(place).find(part)->shown();
    return seen;
  }
  // Reads the last card, which must therefore still be face down.
  std::string price() { return dynamic_cast<Label&>(*card(8).find("lb_text")).text(); }
  // The answer arrives, and no time passes after it.
  void tell(const msg::TreasureResMsg& state) {
    bool isTold = false;
    // The listener writes to a local variable, so its lease has to end with this function. It must
    // be in place before the server speaks, or the event could be missed.
    const Lease listening(stage);
    on<TreasuryStateRes>(listening, [&](auto&) { isTold = true; });
    server.say(frame(state));
    ASSERT_TRUE(soon([&] { return isTold; }));
  }
  // The reward travels in a message apart from the card's state, and the screen may hold it back
  // until the card has turned.
  void gain(int fragments) {
    msg::PropertiesResMsg gain;
    gain.set_type(AwardShowType::TreasuryCards);
    gain.set_piece1(fragments);
    answer(gain);
  }
  using PlayedScreen::tap;
  // This overload would hide those of the base class, and `tap(card(place))` would not compile
  // without the using-declaration.
  void tap(int place) { tap(card(place)); }

  UserVo& user = model<UserModel>().userVo;
  TreasuryModel& treasury = model<TreasuryModel>();
};

}  // namespace

TEST_F(TreasuryScreen, theFacesAreSeenOnceAndThenShuffled) {
  enter(fresh(1));
  EXPECT_EQ(facesUp(), 9);
  // While the faces are up a tap must not reach the server, or he could pick what he sees.
  tap(4);
  EXPECT_THAT(sent(), IsEmpty());

  tapOn("btn_xpbutton");
  stage.pass(100ms);
  EXPECT_FALSE(sees("btn_xpbutton"));
  tap(4);
  EXPECT_THAT(sent(), IsEmpty()) << "they still fly";
  stage.pass(4s);
  EXPECT_EQ(backs(), 9);
  EXPECT_EQ(price(), "3000");

  // Coming back to the same house must not show the faces again: the shuffle is remembered, and
  // the backs lie there at once.
  tapOn("btn_guanbibutton");
  stage.pass(1s);
  tapOn("btn_fangtenbutton");
  ASSERT_TRUE(comes("btn_xpbutton"));
  EXPECT_EQ(backs(), 9);
}

TEST_F(TreasuryScreen, oneCardTurnsAfterTheOther) {
  enterShuffled(fresh(1));
  user.piece1 = 10;
  // The request goes out on the press already, and the lift must not send a second one.
  press(middle(card(4)));  // the finger is still down
  EXPECT_THAT(sent(), ElementsAre(TURNS_MIDDLE));
  lift(middle(card(4)));
  // The first card has no answer yet, so a second one is not asked for.
  tap(5);
  EXPECT_THAT(sent(), IsEmpty());

  // The reward comes before the card's state and is kept until the card has turned: 10 stays 10 at
  // first and then becomes 14.
  gain(4);
  msg::TreasureResMsg state = turned(1, {});
  state.set_lefttimes(4);
  put(state, 4, AwardKind::Piece1);
  tell(state);
  tap(5);
  EXPECT_EQ(user.piece1, 10) << "he has not seen it yet";
  stage.pass(1s);
  EXPECT_EQ(user.piece1, 14);
  EXPECT_THAT(sent(), IsEmpty()) << "it still turned";
  EXPECT_EQ(facesUp(), 1);
  EXPECT_EQ(textOf("lb_text3"), "4");
  tap(5);
  EXPECT_THAT(sent(), ElementsAre("3 08 4B 10 05"));
}

TEST_F(TreasuryScreen, whoHasLeftTheCardsGetsHisRewardAtOnce) {
  enterShuffled(fresh(1));
  user.piece1 = 10;
  tap(4);
  // With the screen closed no card will turn, so a reward that waited for it would never be paid.
  tapOn("btn_guanbibutton");
  stage.pass(200ms);
  gain(4);
  EXPECT_EQ(user.piece1, 14);
}

TEST_F(TreasuryScreen, whatALoginHasToldCountsNoSecondTime) {
  mainView().on<UserLoginDataOk>([](auto&) { enterAgain(); });
  enterShuffled(fresh(1));
  tap(4);
  gain(4);
  sent();
  user.piece1 = 14;
  server.say(playerInfo(0));
  EXPECT_THAT(sent(), Contains(ASKS_WHERE));
  // This is the total that already holds the four fragments. If the held reward survived the
  // login, turning the card would make it 18.
  user.piece1 = 14;
  msg::TreasureResMsg state = turned(1, {});
  state.set_lefttimes(4);
  put(state, 4, AwardKind::Piece1);
  tell(state);
  stage.pass(1s);
  EXPECT_TRUE(card(4).find("img_anmizn")->shown());
  EXPECT_EQ(user.piece1, 14);
}

TEST_F(TreasuryScreen, afterFiveCardsGoldPaysOrOthersCome) {
  // Five turned cards leave `lefttimes` at 0, and from there the price is in gold.
  enterShuffled(turned(1, std::vector(5, 14)));
  EXPECT_EQ(price(), "1");
  EXPECT_TRUE(card(8).find("img_icoyuanbao")->shown());
  ASSERT_TRUE(sees("btn_czcsbutton"));

  user.goldCoin = 0;
  tap(8);
  EXPECT_EQ(question(), "元宝不足，请去充值。");
  dismiss();
  user.goldCoin = 1;
  tap(8);
  EXPECT_EQ(question(), "是否花费1元宝翻开这张牌？");
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 4B 10 08"));
  // The refusal ends the wait for the card, so that the next button works again.
  answer(msg::ErrorResMsg());

  // 9999 coins do not pay for a new deal, while the 100000 from SetUp do in the next test.
  user.coin = 9999;
  tapOn("btn_czcsbutton");
  EXPECT_EQ(question(), lang("ms_coinLack"));
  tapOn("btn_quedingbutton");
  stage.pass(200ms);
  EXPECT_TRUE(isOpen(MONEY_TREE));
  EXPECT_FALSE(isOpen(TREASURY_GAME));
}

TEST_F(TreasuryScreen, onlyTheAnswerToADealShuffles) {
  enterShuffled(turned(1, std::vector(5, 14)));
  tapOn("btn_czcsbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 4C"));
  // A refused deal must be forgotten. Otherwise the next state, which holds the same five cards,
  // would be taken for the new deal and shuffled.
  answer(msg::ErrorResMsg());
  stage.pass(100ms);
  answer(turned(1, std::vector(5, 14)));
  stage.pass(200ms);
  EXPECT_EQ(facesUp(), 5);

  tapOn("btn_czcsbutton");
  // This time the state answers the deal, so the cards fly at once and the way out must not show
  // even for a moment.
  answer(fresh(1));
  EXPECT_EQ(count("img_chukou"), 0) << "nobody sees the new faces";
  EXPECT_FALSE(sees("btn_xpbutton"));
  stage.pass(4s);
  EXPECT_EQ(backs(), 9);
}

TEST_F(TreasuryScreen, noButtonLiesOverTheHouseWhereHeIs) {
  // The buttons are named backwards: level 1 is house ten, level 2 is house nine and level 10 is
  // house one.
  constexpr const char* HOUSES[] = {"ten",  "nine", "eight", "seven", "six",
                                    "five", "four", "three", "two",   "one"};
  // Every icon button is opened, so that any of them could lie in the way.
  for (const MainIconButtonInfo& button : table<MainIconButtonInfo>())
    user.openMainIconButtonIds.push_back(button.id);
  enter(fresh(1));
  close(TREASURY_GAME);
  stage.pass(1s);
  EXPECT_THAT(belowTask(), Not(HasSubstr("lb_"))) << "his purse";
  for (int level = 1; level <= TREASURY_HOUSES; ++level) {
    if (level > 1) answer(fresh(level));
    stage.pass(5s);  // the cart has arrived
    close(TREASURY_GAME);
    stage.pass(1s);
    ASSERT_TRUE(sees("btn_zhengzhan"));
    const Node& house = *find("btn_fang" + std::string(HOUSES[level - 1]) + "button");
    const Rect place = house.bounds(stage);
    // Nine points at 10, 50 and 90 percent of each side, so a button that covers only a corner is
    // found too.
    for (const float x : {.1f, .5f, .9f})
      for (const float y : {.1f, .5f, .9f})
        EXPECT_TRUE(isInReach(house, {place.x + x * place.width, place.y + y * place.height}))
            << level << " at " << x << ", " << y;
  }
}

TEST_F(TreasuryScreen, theCartBringsHimToTheNextHouse) {
  enterShuffled(turned(1, {14, EXIT}));
  tapOn("btn_qjbutton");
  // Going on sends 1 and 0; the way back to the start sends 0 and 0.
  EXPECT_THAT(sent(), ElementsAre("3 08 4D 10 01 10 00"));
  stage.pass(100ms);
  EXPECT_FALSE(isOpen(TREASURY_GAME));
  tell(fresh(2));
  // `tell` lets no time pass, so these 1300 ms count from the start of the drive and end just
  // before the arrival.
  stage.pass(1300ms);
  EXPECT_FALSE(isOpen(TREASURY_GAME)) << "it drives for 1.33 seconds";
  ASSERT_TRUE(comes("btn_xpbutton"));
  stage.pass(200ms);
  EXPECT_EQ(facesUp(), 9);
}

TEST_F(TreasuryScreen, theCartOpensNothingOverWhatHeReads) {
  enterShuffled(turned(1, {14, EXIT}));
  tapOn("btn_qjbutton");
  tell(fresh(2));
  // Lies over the map while the cart arrives. The game must stay closed then, and he goes in later
  // by the house's own button.
  Node& letter = popUp<Fill>(300.f, 200.f);
  stage.pass(3s);
  EXPECT_FALSE(isOpen(TREASURY_GAME));
  letter.remove();
  stage.pass(200ms);
  tapOn("btn_fangninebutton");
  ASSERT_TRUE(comes("btn_xpbutton"));
}

TEST_F(TreasuryScreen, behindTheLastWayOutLiesAGem) {
  enterShuffled(turned(10, {14, EXIT}));
  tapOn("btn_qjbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 4D 10 01 10 00"));
  const ItemVo gem{
      .signalId = 7, .containerId = Bag::Gem, .itemType = ItemType::Gem, .itemId = 45, .count = 1};
  // The reward message names the gem only by its `signalId`, so the item has to be in the bag
  // before the panel can show its name.
  model<ItemModel>().putItem(gem);
  msg::PropertiesResMsg hoard;
  hoard.set_type(AwardShowType::Panel);
  msg::PropertiesItem& gain = *hoard.add_otheritems();
  gain.set_id(gem.signalId);
  gain.set_type(gem.itemType);
  gain.set_count(gem.count);
  // Both frames go out in one piece: the state of the first house arrives right behind the reward
  // and must wait until the panel is closed.
  server.say(frame(hoard) + frame(fresh(1)));
  ASSERT_TRUE(comes("btn_quedingbutton"));
  EXPECT_TRUE(reads(gem.baseItemInfo()->name));
  stage.pass(1s);
  EXPECT_FALSE(sees("btn_xpbutton")) << "he looks at it first";
  tapOn("btn_quedingbutton");
  ASSERT_TRUE(comes("btn_xpbutton"));
  EXPECT_EQ(facesUp(), 9) << "of the first house";
}

TEST_F(TreasuryScreen, aFreshStartIsFreeTwiceADay) {
  saveVar("treasuryWashed" + user.name, 1);  // he has shuffled in the first house
  enter(fresh(2));
  tapOn("btn_guanbibutton");
  stage.pass(4s);
  if (isOpen(TREASURY_GAME)) close(TREASURY_GAME);  // the cart has arrived
  tapOn("btn_hdqdbutton");
  EXPECT_EQ(question(), "确定要离开第2层，回到第一层吗？这次免费。");
  EXPECT_THAT(sent(), IsEmpty()) << "the way that he has come is dear";
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 4D 10 00 10 00"));
  // The 1 saved at the beginning must not count any more. If it did, these new cards of the first
  // house would be taken for shuffled ones.
  answer(fresh(1));
  ASSERT_TRUE(comes("btn_xpbutton"));
  EXPECT_EQ(facesUp(), 9) << "he had not shuffled in the second house";
  close(TREASURY_GAME);
  stage.pass(100ms);
  tapOn("btn_hdqdbutton");
  EXPECT_EQ(question(), lang("treasury_isLv1"));
  dismiss();

  // Two uses are now on record, so nothing is left for free and the question names a price.
  // Without a VIP level he is not even asked.
  model<VipModel>().addVipFunc(VipFunc::TreasuryFree, 2);
  answer(fresh(3));
  stage.pass(4s);
  close(TREASURY_GAME);
  stage.pass(100ms);
  tapOn("btn_hdqdbutton");
  EXPECT_EQ(question(), "是否花费50元宝回到起点？");
  dismiss();
  user.vipLevel = 0;
  tapOn("btn_hdqdbutton");
  EXPECT_EQ(question(), lang("treasury_buyEnergyVipLimit"));
}

TEST_F(TreasuryScreen, theLastHouseOffersTheWayBack) {
  enterShuffled(turned(10, {14}));
  EXPECT_TRUE(sees("btn_fhqdbutton"));
  EXPECT_FALSE(sees("btn_czcsbutton"));
  // The last house offers no new deal even when the five cards are used up. The next card costs 4
  // here against 1 in the first house.
  answer(turned(10, std::vector(5, 14)));
  stage.pass(5s);
  EXPECT_FALSE(sees("btn_czcsbutton"));
  EXPECT_EQ(price(), "4");
}

TEST_F(TreasuryScreen, largeRewardsAreToldInTenThousands) {
  msg::TreasureResMsg state = turned(1, {});
  state.set_lefttimes(3);
  put(state, 0, AwardKind::Piece1, 99'999);
  put(state, 1, AwardKind::Piece1, 500'000);
  enterShuffled(state);
  // Each digit or sign is a child node of its own: 99999 takes five, and 500000 becomes 50 and one
  // sign.
  const auto signs = [](int place) { return card(place).find("con_2")->child(0).children(); };
  EXPECT_EQ(signs(0), 5);
  EXPECT_EQ(signs(1), 3) << "50 and a sign for ten thousand";
}

TEST(TreasuryRoad, aCartTurnsWithItsLeg) {
  std::vector<std::vector<int>> directions;
  for (int level = 2; level <= TREASURY_HOUSES; ++level) {
    auto& way = directions.emplace_back();
    // Each leg's direction comes from its angle. The road to the last house has two legs, so the
    // cart has to turn on the way.
    for (const auto& [from, to] : TreasuryConfigScene::getPathByTarLv(level))
      way.push_back(getCartoonDirect(std::atan2(to.y - from.y, to.x - from.x)));
  }
  EXPECT_THAT(directions,
              ElementsAre(ElementsAre(6), ElementsAre(6), ElementsAre(1), ElementsAre(6), ElementsAre(6),
                          ElementsAre(6), ElementsAre(8), ElementsAre(1), ElementsAre(2, 8)));
  const auto last = TreasuryConfigScene::getPathByTarLv(TREASURY_HOUSES);
  EXPECT_NEAR((last[0].to - last[0].from).length(), 155.9, 0.1);
  EXPECT_EQ(getCartoonResName(8), "URMaChe");
  EXPECT_EQ(getCartoonResName(6), "DRMaChe");
  // He starts in the first house, so no road leads there.
  EXPECT_THAT(TreasuryConfigScene::getPathByTarLv(1), IsEmpty());
}
