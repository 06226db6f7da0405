/*
 * Plays two shops, STORE with its tabs and MYSTICAL_STORE with goods that change. The tests feed
 * in the palace floor, the bag and the lists of goods, tap, and compare texts and request bytes.
 * Much of it is about order: purchases and refreshes go out one at a time, and what the player has
 * agreed to waits until the answer before it has come. Where a test needs to see what an answer
 * sets off, it sends that answer with server.say() and then reads sent().
 */
#include <map>

#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/core/Settings.h"
#include "game/economy/MysticalStoreModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Awards.h"
#include "proto/Items.h"
#include "proto/campaign.pb.h"
#include "proto/item.pb.h"
#include "proto/player.pb.h"
#include "proto/store.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

class StoreScreen : public PlayedScreen {
 protected:
  // The goods are kept in saved settings. Clearing them keeps one test's goods from turning up in
  // the next.
  ~StoreScreen() override { saveVar("mysticalStoreData", nullptr); }

  void has(int64_t coins, int64_t gold = 0, int64_t essence = 0) {
    UserVo& user = model<UserModel>().userVo;
    user.coin = coins;
    user.goldCoin = gold;
    user.piece2 = essence;
    emit(UserBaseDataChange{});
  }
  // The floor named is the one he has yet to pass: what needs floor 5 is still closed at 5 and
  // open at 6.
  void standBefore(int floor) {
    msg::TempleResMsg palace;
    palace.set_passlevel(floor);
    palace.set_leavetimes(0);
    palace.set_boxes("{}");
    palace.set_nodeid(floor);
    palace.set_refreshbox(0);
    answer(palace);
  }
  // Without a tab the store shows whatever it opens with, which lets a test check that the last
  // choice was kept.
  void openStore(const char* tab = nullptr) {
    open(STORE);
    ASSERT_TRUE(comes("btn_goumai1button"));
    stage.pass(500ms);
    if (tab) tapOn(tab);
  }
  void closeStore() {
    tapOn("btn_guanbibutton");
    stage.pass(500ms);
  }

  // The labels of that name that are seen, row by row.
  std::vector<std::string> read(std::string_view label) {
    // The map sorts by y and then x, so texts come top to bottom and left to right, however the
    // nodes are nested. Two labels at one spot would count as one.
    stage.step();
    std::map<std::pair<float, float>, std::string> byPlace;
    for (const Label* each : all<Label>(stage))
      if (each->name() == label && each->shown())
        byPlace[{each->bounds(stage).y, each->bounds(stage).x}] = each->text();
    std::vector<std::string> texts;
    for (const auto& [place, text] : byPlace) texts.push_back(text);
    return texts;
  }
  std::string asked() {
    stage.pass(100ms);
    return textOf("lb_infomation");
  }

  // The field is called seconds but is filled with milliseconds. Positions count from 0 in the
  // order of the ids, and purchases name goods by that position.
  static msg::MysticalStoreResMsg mysticalGoods(const std::vector<int>& ids, int ms = 3'599'000) {
    msg::MysticalStoreResMsg goods;
    goods.set_seconds(ms);
    for (const int id : ids) {
      msg::MysticalStoreItem& item = *goods.add_list();
      item.set_position(goods.list_size() - 1);
      item.set_itemid(id);
      item.set_issold(0);
      item.set_ps("");
    }
    return goods;
  }
  // Counts only the buttons for coins that are shown, so the index is not the position in the
  // list: with {1, 4, 16, ...} order(1) buys 16. It confirms the question too, and at() throws if
  // there are too few.
  void order(int which) {  // of the goods for coins
    std::vector<Button*> buttons = all<Button>(stage);
    std::erase_if(buttons,
                  [](Button* each) { return each->name() != "btn_2goumaibutton" || !each->shown(); });
    tap(*buttons.at(static_cast<size_t>(which)));
    stage.pass(300ms);
    tapOn("btn_quedingbutton");
    stage.pass(300ms);
  }
  void openMysticalStore() {
    open(MYSTICAL_STORE);
    answer(mysticalGoods({1, 4, 16, 28, 5, 6, 7, 8, 9, 10, 11, 12}));
    ASSERT_TRUE(comes("btn_shuaxinbutton"));
    stage.pass(500ms);
  }
};

}  // namespace

TEST_F(StoreScreen, gemsStandByColour) {
  has(50'000);
  standBefore(1);
  openStore("btn_baoshibutton");
  EXPECT_THAT(read("lb_name"), ElementsAre("赤焰枢石", "金曜枢石", "碧海枢石", "赤焰枢石", "金曜枢石",
                                           "碧海枢石", "赤焰枢玉", "金曜枢玉", "碧海枢玉"));
  sent();
  tapOn("btn_goumai1button");
  stage.pass(300ms);
  EXPECT_EQ(textOf("lb_item"), "赤焰枢石");
  EXPECT_EQ(textOf("lb_notice"), "花费5万钱币购买");
  tapOn("btn_quedingbutton");
  // The varint E7 07 is 103 + 7 × 128 = 999. The 50000 coins he has are just the price.
  EXPECT_THAT(sent(), ElementsAre("3 08 32 10 03 10 E7 07 10 01"));
  EXPECT_FALSE(reads("+1"));
  msg::PropertiesResMsg price;
  price.set_type(AwardShowType::None);
  price.set_coin(-50'000);
  answer(price);
  // Opening the store asked for a list before the purchase was sent, so the second of these
  // answers is the one that settles the purchase.
  for (int i = 0; i < 2; ++i) answer(msg::StoreResMsg());  // the first tells what can be bought back
  EXPECT_TRUE(soon([this] { return reads("+1"); })) << "what he has bought floats by";
}

TEST_F(StoreScreen, thePalaceOpensWhatItSells) {
  openStore("btn_baoshibutton");
  EXPECT_EQ(asked(), "地宫开启后才有出售。");
  removeAlert();
  EXPECT_THAT(read("lb_name"), ElementsAre("武器", "防具")) << "he stays where he was";
  closeStore();

  // First before floor 5, where the goods of this tab are still closed, then past it at 6.
  standBefore(5);
  openStore("btn_hufubutton");
  tapOn("img_3k");
  EXPECT_EQ(dynamic_cast<Label&>(*find("con_req")->find("lb_text")).text(), "5");
  EXPECT_THAT(read("lb_name"), IsEmpty());
  closeStore();

  standBefore(6);
  openStore();
  EXPECT_THAT(read("lb_name"), ElementsAre("石虎符")) << "he finds it as he left it";
}

TEST_F(StoreScreen, whoeverLacksSomethingIsLedToIt) {
  // The gem costs 50000, so he is led from the store to the money tree.
  has(2000);
  standBefore(1);
  openStore("btn_baoshibutton");
  tapOn("btn_goumai1button");
  EXPECT_EQ(asked(), "钱币不足，是否前往兑换？");
  tapOn("btn_quedingbutton");
  stage.pass(300ms);
  EXPECT_FALSE(isOpen(STORE));
  EXPECT_TRUE(isOpen(MONEY_TREE));
}

TEST_F(StoreScreen, aFullBagIsSaid) {
  has(50'000);
  msg::ItemListResMsg gems;
  // Fills every cell with a gem of its own. The coins suffice, so the bag alone is the reason for
  // the refusal.
  for (int cell = 0; cell < BagSize::Gem; ++cell) {
    msg::ItemInfoResMsg& gem = *gems.add_item();
    gem.set_signalid(20'000 + cell);
    gem.set_itemtype(ItemType::Gem);
    gem.set_itemid(1);
    gem.set_count(1);
    gem.set_containerid(Bag::Gem);
    gem.set_containerindex(cell);
  }
  answer(gems);
  standBefore(1);
  openStore("btn_baoshibutton");
  tapOn("btn_goumai1button");
  EXPECT_EQ(asked(), "宝石背包已满。");
}

TEST_F(StoreScreen, whoeverBuysFasterThanTheServerAnswersGetsAllOfIt) {
  has(1'000'000);
  openStore();
  answer(msg::StoreResMsg());  // what he can buy back
  // Buys the same thing twice without any answer. Only the first order goes out, and the second
  // must follow even though the store has been closed.
  for (int i = 0; i < 2; ++i) {
    tapOn("btn_goumai1button");
    stage.pass(300ms);
    tapOn("btn_quedingbutton");
    stage.pass(100ms);
  }
  close(STORE);
  stage.pass(500ms);
  const std::vector<std::string> first = sent();
  EXPECT_THAT(first, SizeIs(1));
  server.say(frame(msg::StoreResMsg()));
  std::vector<std::string> second;
  soon([&] { return !(second = sent()).empty(); });
  EXPECT_EQ(second, first);
}

TEST_F(StoreScreen, soldMagicWeaponsCanBeBoughtBack) {
  has(1000);
  openStore();
  EXPECT_THAT(sent(), ElementsAre("3 08 31"));
  msg::StoreResMsg sold;
  sold.add_fblist(4);
  answer(sold);
  tapOn("btn_huigoubutton");
  EXPECT_EQ(read("lb_name").size(), 1);
  tapOn("btn_goumai1button");
  stage.pass(300ms);
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 32 10 04 10 03"));
  // An answer with an empty list clears the shelf.
  answer(msg::StoreResMsg());
  EXPECT_THAT(read("lb_name"), IsEmpty());
  closeStore();
  openStore();
  EXPECT_THAT(sent(), IsEmpty()) << "the list is known";
  emit(UserLoginDataOk{});
  EXPECT_THAT(sent(), Contains("3 08 31")) << "until the next login, also while the store is open";
}

TEST_F(StoreScreen, whatIsBoughtBackTwiceIsGoneTheSecondTime) {
  has(10'000);
  openStore("btn_huigoubutton");
  msg::StoreResMsg sold;
  sold.add_fblist(4);
  answer(sold);
  // Read now, because the shelf is empty by the time the alert names the goods.
  const std::string name = read("lb_name").at(0);
  for (int i = 0; i < 2; ++i) {
    tapOn("btn_goumai1button");
    stage.pass(300ms);
    tapOn("btn_quedingbutton");
    stage.pass(300ms);
  }
  // The first answer settles the first order and empties the shelf. The error then belongs to the
  // second, which can only fail for goods already taken back.
  answer(msg::StoreResMsg());
  EXPECT_FALSE(isAlertOpen());
  answer(msg::ErrorResMsg());
  EXPECT_EQ(asked(), name + "已经不在货架上了。");
}

TEST_F(StoreScreen, mysticalGoodsSayWhatTheyAre) {
  openMysticalStore();
  // 3'599'000 ms are 59:59, and the label is expected to show two seconds more.
  EXPECT_EQ(textOf("lb_countDown"), "01:00:01");
  const std::vector<std::string> amounts = read("lb_text1");  // the player's coins are the first
  EXPECT_THAT(std::vector(amounts.begin() + 1, amounts.begin() + 5),
              ElementsAre("×20", "×50", "×60", "×20万"));
  closeStore();
  open(MYSTICAL_STORE);
  ASSERT_TRUE(comes("btn_shuaxinbutton"));
  EXPECT_THAT(sent(), IsEmpty()) << "while the countdown runs it knows its goods";
}

// Provisions beyond the most that he can have would be lost.
TEST_F(StoreScreen, provisionsNeedRoomToo) {
  has(1'000'000);
  // There is room for 999 and the goods hold 1000. Taking one away below makes them fit exactly.
  model<UserModel>().userVo.anima = UserVo::MAX_ANIMA - 999;
  open(MYSTICAL_STORE);
  answer(mysticalGoods({22}));
  ASSERT_TRUE(comes("btn_2goumaibutton"));
  stage.pass(500ms);
  tapOn("btn_2goumaibutton");
  EXPECT_EQ(asked(), "粮仓放不下这么多粮草，先用掉一些。");
  removeAlert();
  stage.pass(300ms);
  --model<UserModel>().userVo.anima;
  tapOn("btn_2goumaibutton");
  stage.pass(300ms);
  EXPECT_EQ(textOf("lb_item"), "粮草 × 1000");
  tapOn("btn_quedingbutton");
  // Filled up after he agreed, so the server's refusal has to be explained by the room there is
  // now.
  model<UserModel>().userVo.anima = UserVo::MAX_ANIMA;  // a harvest came first
  answer(msg::ErrorResMsg());
  EXPECT_EQ(asked(), "粮仓放不下这么多粮草，先用掉一些。");
}

TEST_F(StoreScreen, theQuestionClosesWhenItsGoodsHaveGone) {
  has(1'000'000);
  openMysticalStore();
  tapOn("btn_2goumaibutton");
  stage.pass(300ms);
  EXPECT_EQ(textOf("lb_item"), "强化石 × 20");
  // Item 1 stays in place here and moves to position 1 in the next list, and the question must
  // stay open. Only the third list lacks it.
  answer(mysticalGoods({1, 5, 16, 28, 4, 6, 7, 8, 9, 10, 11, 12}));
  answer(mysticalGoods({2, 1, 5, 16, 28, 4, 6, 7, 8, 9, 10, 11}));
  EXPECT_TRUE(find("lb_item")) << "they have only moved";
  answer(mysticalGoods({2, 3, 5, 16, 28, 4, 6, 7, 8, 9, 10, 11}));
  stage.pass(300ms);
  EXPECT_FALSE(find("lb_item"));
  EXPECT_EQ(asked(), "强化石已经不在货架上了。");
}

TEST_F(StoreScreen, goodsAreBoughtWhereTheyLieWhenOthersHaveCome) {
  has(1'000'000, 1000);
  openMysticalStore();
  tapOn("btn_shuaxinbutton");
  stage.pass(300ms);
  tapOn("btn_quedingtwobutton");
  // Taken right after the refresh, so that the late answer can be given to exactly this request.
  const int32_t refresh = model<GameSocket>().latest();
  stage.pass(300ms);
  tapOn("btn_2goumaibutton");
  stage.pass(300ms);
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 4E")) << "nobody knows yet what lies there";
  closeStore();
  // The order held back goes out now. Item 1 was at position 0 when he agreed and lies at 1 in
  // this list, so the request names 1.
  server.say(frame(mysticalGoods({2, 1, 16, 28, 5, 6, 7, 8, 9, 10, 11, 12}), refresh));
  EXPECT_THAT(sent(), ElementsAre("3 08 29 10 01")) << "he has agreed, and may have left";
}

TEST_F(StoreScreen, whoeverHasAgreedToGoodsThatAreGoneIsTold) {
  has(1'000'000, 1000);
  openMysticalStore();
  tapOn("btn_shuaxinbutton");
  stage.pass(300ms);
  tapOn("btn_quedingtwobutton");
  const int32_t refresh = model<GameSocket>().latest();
  stage.pass(300ms);
  tapOn("btn_2goumaibutton");
  stage.pass(300ms);
  tapOn("btn_quedingbutton");
  closeStore();
  // Item 1 is in this list no more. The waiting order must be dropped, not sent for whatever lies
  // at its old place.
  server.say(frame(mysticalGoods({2, 3, 16, 28, 5, 6, 7, 8, 9, 10, 11, 12}), refresh));
  EXPECT_THAT(sent(), ElementsAre("3 08 4E"));
  EXPECT_EQ(asked(), "强化石已经不在货架上了。");
}

// The answer to the first may bring new goods: nothing else that could is to be on its way then.
TEST_F(StoreScreen, theSecondOfTwoQuickOrdersIsForWhatHeHasAgreedTo) {
  has(1'000'000, 1000);
  openMysticalStore();
  for (const int which : {0, 1}) order(which);
  EXPECT_THAT(sent(), ElementsAre("3 08 29 10 00"));
  // The second order was for item 16, at position 2 when he agreed. In this list it has moved to
  // position 5, and the request must name that.
  server.say(frame(mysticalGoods({2, 3, 14, 1, 4, 16, 28, 5, 6, 7, 8, 9})));
  EXPECT_THAT(sent(), ElementsAre("3 08 29 10 05")) << "where it lies by now";

  // The order before this one has no answer yet, so this one is still waiting when the connection
  // breaks, and must not be sent afterwards.
  order(0);
  reconnect();
  sent();
  answer(mysticalGoods({2, 3, 14, 1, 4, 16, 28, 5, 6, 7, 8, 9}));
  EXPECT_THAT(sent(), IsEmpty()) << "what the server hasn't heard of went with the line";
}

TEST_F(StoreScreen, othersComeWhenHeHasAllThatHeHasAgreedTo) {
  has(1'000'000, 1000);
  openMysticalStore();
  for (const int which : {0, 1}) order(which);
  // The refresh is agreed to while two orders are open. The second tap must not ask again,
  // although nothing has been sent for the first.
  for (int tap = 0; tap < 2; ++tap) {
    tapOn("btn_shuaxinbutton");
    stage.pass(300ms);
    EXPECT_EQ(isAlertOpen(), tap == 0) << "he pays once";
    if (isAlertOpen()) tapOn("btn_quedingtwobutton");
  }
  EXPECT_THAT(sent(), ElementsAre("3 08 29 10 00"));
  // Each answer lets one request go: first the order for item 16 at position 2, then the refresh.
  for (const char* next : {"3 08 29 10 02", "3 08 4E"}) {
    server.say(frame(mysticalGoods({1, 4, 16, 28, 5, 6, 7, 8, 9, 10, 11, 12})));
    EXPECT_THAT(sent(), ElementsAre(next));
  }
}

TEST_F(StoreScreen, newGoodsCanBeSeenBeforeTheyAreChanged) {
  has(0, 1000);
  openMysticalStore();
  // The second round shows that the button works again once the half second after new goods is
  // over.
  for (const int first : {2, 3}) {
    tapOn("btn_shuaxinbutton");
    stage.pass(300ms);
    tapOn("btn_quedingtwobutton");
    EXPECT_THAT(sent(), ElementsAre("3 08 4E"));
    tapOn("btn_shuaxinbutton");  // the server is slow
    stage.pass(300ms);
    EXPECT_FALSE(isAlertOpen());
    answer(mysticalGoods({first, 1, 16, 28, 5, 6, 7, 8, 9, 10, 11, 12}));
    emit(NewItemsGrounding{});
    tapOn("btn_shuaxinbutton");  // and a hasty finger a moment too late
    stage.pass(500ms);
    EXPECT_FALSE(isAlertOpen());
  }
}

TEST_F(StoreScreen, whoeverSleptInTheStoreFindsNewGoods) {
  openMysticalStore();
  // 4'000'000 ms is more than the 3'599'000 the goods had left, so their countdown has run out.
  setServerTime(serverTime() + 4'000'000);
  stage.pass(30s);  // it has asked in vain
  sent();
  emit(UserLoginDataOk{});
  EXPECT_THAT(sent(), Contains("3 08 28"));
}

TEST_F(StoreScreen, asksASilentServerFourTimes) {
  int ticks = 0;
  // Listens to the game's own clock, so the test counts in the ticks it emits and not in frames.
  const Lease listening(stage);
  on<TimeUpdate>(listening, [&](auto&) { ++ticks; });
  sent();
  open(MYSTICAL_STORE);
  EXPECT_THAT(sent(), ElementsAre("3 08 28"));
  ticks = 0;
  std::vector<int> askedAt;
  // The screen should close by itself; 40 ticks only end the loop if it never does.
  while (isOpen(MYSTICAL_STORE) && ticks < 40) {
    const int before = ticks;
    while (ticks == before) stage.step();
    if (!sent().empty()) askedAt.push_back(ticks);
  }
  // With the request at opening these make four. After the first wait of 7 ticks it asks every 6,
  // and 6 after the last, at 25, it gives up and closes.
  EXPECT_THAT(askedAt, ElementsAre(7, 13, 19));
  EXPECT_EQ(ticks, 25);
  open(MYSTICAL_STORE);
  EXPECT_THAT(sent(), ElementsAre("3 08 28")) << "and once more for whoever tries again";
}
