/*
 * Plays the escort road against a clock that the tests move by hand: carts, robberies, their news,
 * and the panels from which the player sends his own cart. SetUp() opens the road from one hour
 * before to one hour after the start, and enter() brings up the screen with the given carts and a
 * fresh state(). From there a test usually answers with a changed state, taps, and compares
 * question() or the bytes in sent(). Times in the messages are absolute milliseconds, so moving
 * now makes pauses run out and carts advance without word from the server.
 */
#include <gmock/gmock.h>

#include "game/battle/BattleReader.h"
#include "game/battle/FightModel.h"
#include "game/escort/DeliveryCar.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/social/HailFellowModel.h"
#include "game/training/TrainingModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Badges.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/Escorts.h"
#include "proto/Friends.h"
#include "proto/VipFunc.h"
#include "proto/connection.pb.h"
#include "proto/player.pb.h"
#include "proto/road.pb.h"
#include "tests/subjects/BelowTask.h"
#include "tests/subjects/TenActions.h"
#include "tests/subjects/TimedScreen.h"

using namespace testing;

namespace {

constexpr int64_t OWN = 1, OTHER = 10'031;

class RoadScreen : public TimedScreen {
 protected:
  RoadScreen() : TimedScreen(1'800'000'000'000) {}
  void SetUp() override {
    TimedScreen::SetUp();
    user.userId = OWN;
    user.goldCoin = 1000;
    msg::TheTimeResMsg times;
    // set_time() writes to a place that must exist, so the list is filled with zeros first. The
    // second opening of the day keeps its zeros, which leaves one window to think about.
    for (int i = 0; i <= EventTime::SecondEscortsEnd; ++i) times.add_time(0);
    times.set_time(EventTime::FirstEscorts, now - HOUR);
    times.set_time(EventTime::FirstEscortsEnd, now + HOUR);
    answer(times);
  }

  // A player with three escorts and three robberies left and no pause running. The coins of the
  // carts are 32'500 times 1, 1.2, 1.5, 2, 2.5 and 3. Tests copy this and change what they are
  // about.
  msg::TransInfoResMsg state() const {
    msg::TransInfoResMsg state;
    state.set_transcount(3);
    state.set_robcount(3);
    state.set_robcd(0);
    state.set_coin(0);
    state.set_vehicleid(1);
    state.set_transcd(0);
    state.set_bufcount(0);
    for (const int coins : {32'500, 39'000, 48'750, 65'000, 81'250, 97'500}) {
      state.add_vehiclelevel(25);
      state.add_vehiclecoin(coins);
    }
    state.set_friendid(0);
    state.set_friends("");
    state.set_autotype(0);
    state.set_battlenum(40'859);
    return state;
  }

  msg::OneTransResMsg cart(int64_t owner, int track, int64_t underWay) const {
    msg::OneTransResMsg cart;
    // Ten times the owner, so that the number of a cart and that of its owner can be told apart in
    // what is sent.
    cart.set_transid(owner * 10);
    cart.set_userid(owner);
    cart.set_friendid(0);
    cart.set_vehicleid(1);
    cart.set_username("霸王");
    cart.set_userlevel(37);
    // Counts backwards from now: a larger underWay means an earlier start and a cart that is
    // further along.
    cart.set_createtime(now - underWay);
    cart.set_robedtime(0);
    cart.set_robedcount(0);
    cart.set_coin(32'500);
    cart.set_rate(100);
    cart.set_trackid(track);
    return cart;
  }

  msg::TransAllLogResMsg robberies(const std::vector<int>& reports) const {
    msg::TransAllLogResMsg robberies;
    for (const int report : reports) {
      msg::TransLogResMsg& log = *robberies.add_loglist();
      log.set_reportid(report);
      log.set_relatedname("霸王");
      log.set_type(DeliveryLogVo::WAS_ROBBED);
      log.set_result(1);
      log.set_createtime(now);
      // A quarter of the 32'500 coins that cart() carries, the same share that the robbery
      // question offers.
      log.set_robcoin(8125);
    }
    return robberies;
  }

  void tell(const std::vector<msg::OneTransResMsg>& carts) {
    msg::TransAllFoodResMsg road;
    for (const auto& cart : carts) *road.add_translist() = cart;
    answer(road);
  }

  // The state told here has no pause and full counts, so a test that needs another one answers
  // with it afterwards. The final sent() drops what opening has asked for.
  void enter(const std::vector<msg::OneTransResMsg>& carts = {}) {
    open(DELIVERY);
    tell(carts);
    answer(state());
    ASSERT_TRUE(comes("btn_ksybbutton"));
    stage.pass(3s);
    sent();
  }

  // The state comes before the confirmation. Two tests below cover a state without a confirmation
  // and one that comes after it.
  void confirm(int action, const msg::TransInfoResMsg& state) {
    answer(state);
    msg::TransActionResMsg done;
    done.set_actionid(action);
    answer(done);
  }

  // The reason travels in the first message; the error behind it has code 0 and says nothing by
  // itself.
  void refuse(int why) {
    msg::TransActionResMsg words;
    words.set_actionid(why);
    answer(words);
    msg::ErrorResMsg no;
    no.set_errorcode(0);
    answer(no);
    stage.pass(100ms);
  }

  std::vector<float> lit() {  // where the light is that shows his next cart
    std::vector<float> places;
    for (const Node* light : all<Node>(stage))
      if (light->name() == "light" && light->shown()) places.push_back(light->toStage({0, 0}).x);
    return places;
  }
  std::vector<DeliveryCar*> cars() { return all<DeliveryCar>(stage); }
  std::vector<int> places() {
    std::vector<int> places;
    for (const DeliveryCar* car : cars()) places.push_back(static_cast<int>(car->x()));
    return places;
  }

  // What the box says after a tap there.
  std::string askedFor(std::string_view button) {
    tapOn(button);
    stage.pass(100ms);
    return question();
  }
  // The word "nothing" stands for no box at all, so a test can compare both cases in the same way.
  std::string question() const { return isAlertOpen() ? textOf("lb_infomation") : "nothing"; }
  // A cart's node bears the user id of its owner as its name. The tap lands a little inside it,
  // not on its corner.
  std::string askedByCar(std::string_view owner) {
    tap(find(owner)->toStage({30, 50}));
    stage.pass(100ms);
    return question();
  }
  void agree() {
    tapOn("btn_quedingtwobutton");
    stage.pass(100ms);
  }

  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

TEST_F(RoadScreen, cartsStandWhereTheirTimePutsThem) {
  // The positions fit a road from 310 to 3786 that takes 30 minutes: after 10 minutes 310 + 3476 /
  // 3 = 1468, after one more 1584. The second cart is 5 ms behind the first on the same track and
  // would cover it, so it is kept 150 behind. The cart of three hours stays at the end.
  enter({cart(2, 2, 600 * SECOND), cart(3, 2, 600 * SECOND - 5), cart(4, 0, 0), cart(5, 1, 3 * HOUR)});
  EXPECT_THAT(places(), UnorderedElementsAre(1468, 1318, 310, 3786));
  EXPECT_THAT(find("2")->y(), AllOf(Ge(361), Le(399)));
  now += 60 * SECOND;
  stage.pass(100ms);
  EXPECT_THAT(places(), UnorderedElementsAre(1584, 1434, 425, 3786)) << "and nobody has said so";
}

TEST_F(RoadScreen, theTaskLiesOverNothing) {
  enter();
  EXPECT_EQ(belowTask(), "");
}

TEST_F(RoadScreen, everyTrackIsDrawnAndTheNearestServesForAnyOther) {
  // Track 77 is beyond the last and lands on the lowest one, track -5 on the uppermost.
  enter({cart(2, 4, 0), cart(3, 77, 5 * MINUTE), cart(4, -5, 5 * MINUTE)});
  ASSERT_THAT(cars(), SizeIs(3));
  EXPECT_GT(find("2")->y(), 540);
  EXPECT_GT(find("3")->y(), 540);
  EXPECT_LT(find("4")->y(), 280);
}

TEST_F(RoadScreen, showsWhateverTheServerTells) {
  enter({cart(2, 0, 0)});
  // A list that comes while the road is open adds to what is there: 1 + 2 carts, then one more,
  // then one fewer.
  tell({cart(3, 0, MINUTE), cart(4, 1, MINUTE)});
  EXPECT_THAT(places(), SizeIs(3)) << "a whole list, while it is open";
  answer(cart(5, 2, 0));
  EXPECT_THAT(places(), SizeIs(4));
  msg::CloseTransResMsg gone;
  // The number of the cart, which is ten times owner 3.
  gone.add_transid(30);
  answer(gone);
  EXPECT_THAT(places(), SizeIs(3));
}

TEST_F(RoadScreen, aRobbedCartIsSpareForAMinute) {
  auto robbed = cart(2, 0, MINUTE);
  // One second short of the minute, so that a single second later the cart can be robbed.
  robbed.set_robedtime(now - 59 * SECOND);
  enter({robbed});
  EXPECT_FALSE(sees("img_dao"));
  EXPECT_EQ(askedByCar("2"), lang("yunbiao_baohuqijie"));
  dismiss();
  now += SECOND;
  stage.pass(100ms);
  EXPECT_TRUE(sees("img_dao"));
  EXPECT_TRUE(reads("37"));
  EXPECT_EQ(askedByCar("2"), "确定要劫霸王（37级）的镖车吗？得手可劫走8125钱币。");
  sent();
  tapOn("btn_quedingbutton");
  // Field 3, after 18, holds the owner 2, whereas the cart's own number is 20.
  EXPECT_THAT(sent(), ElementsAre("2 08 14 10 14 18 02")) << "by the owner's number";
}

TEST_F(RoadScreen, aCartThatWasRobbedTwiceIsSpareForGood) {
  auto robbed = cart(2, 0, 10 * MINUTE);
  robbed.set_robedcount(2);
  // Five minutes are well past the protection of one minute, so what spares the cart is the count.
  robbed.set_robedtime(now - 5 * MINUTE);
  enter({robbed});
  EXPECT_FALSE(sees("img_dao"));
  EXPECT_EQ(askedByCar("2"), "这辆镖车已被劫过两次，放过它吧。");
  EXPECT_FALSE(reads("劫镖可得：8125钱币"));
}

TEST_F(RoadScreen, whatFellowsAddToACartIsNotToRob) {
  auto accompanied = cart(2, 0, MINUTE);
  // 44'800 at a rate of 140 percent is 32'000 without the fellows, and a quarter of that is 8000.
  // A quarter of the full sum would be 11'200.
  accompanied.set_coin(44'800);
  accompanied.set_rate(140);
  enter({accompanied});
  EXPECT_THAT(askedByCar("2"), HasSubstr("得手可劫走8000钱币"));
  EXPECT_TRUE(reads("劫镖可得：8000钱币"));
}

TEST_F(RoadScreen, thePauseBetweenRobberiesCostsTwoGoldAMinute) {
  auto resting = state();
  // 61 seconds count as two begun minutes and cost 4 gold, so 3 is refused and 4 is enough.
  resting.set_robcd(now + 61 * SECOND);
  enter({cart(2, 0, MINUTE)});
  // Has to come after enter(), whose own state knows no pause.
  answer(resting);
  user.goldCoin = 3;
  EXPECT_EQ(askedByCar("2"), lang("goldBuyNotice"));
  dismiss();
  user.goldCoin = 4;
  EXPECT_THAT(askedFor("btn_ertiaobutton"), HasSubstr("花费4元宝"));
  sent();
  agree();
  EXPECT_THAT(sent(), ElementsAre("23 08 09"));
  now += 61 * SECOND;
  stage.pass(2s);
  EXPECT_FALSE(sees("btn_ertiaobutton")) << "it is over by itself";
}

TEST_F(RoadScreen, noPauseIsSoldToWhoeverHasNoRobberyLeft) {
  auto over = state();
  over.set_robcd(now + MINUTE);
  // With no robbery left the pause is of no matter, so its button stays away and the used-up count
  // is told instead. At VIP level 10 a further robbery is offered first.
  over.set_robcount(0);
  enter({cart(2, 0, MINUTE)});
  answer(over);
  EXPECT_FALSE(sees("btn_ertiaobutton"));
  EXPECT_EQ(askedByCar("2"), "今天的劫镖次数已用完。");
  dismiss();
  user.vipLevel = 10;
  EXPECT_THAT(askedByCar("2"), HasSubstr("购买一次劫镖")) << "before he pays for the pause";
  EXPECT_FALSE(sees("btn_ertiaobutton"));
}

// What ours says with these numbers, and how much it lets a robber take, is nobody else's.
TEST_F(RoadScreen, anotherServerHasItsOwnSayOnRobberies) {
  server.say(playerInfo(0, false));
  ASSERT_TRUE(soon([] { return !hasOurRules(); }));
  user.goldCoin = 1000;
  setServerTime(now);
  enter({cart(2, 0, MINUTE)});
  auto over = state();
  over.set_robcount(0);
  answer(over);
  // No robbery is left by our count, yet the question comes, and without an amount. The refusal,
  // too, is shown in its own words, where our rules would offer to buy gold.
  EXPECT_EQ(askedByCar("2"), "确定要劫霸王（37级）的镖车吗？");
  EXPECT_TRUE(reads(lang("yunbiao_tips2")));
  dismiss();
  refuse(EscortRefusal::NoGold);
  EXPECT_EQ(question(), lang("yunbiao_action_34"));
  EXPECT_FALSE(sees("btn_qwczbutton"));
}

TEST_F(RoadScreen, itsButtonIsMarkedWhileTheRoadIsOpen) {
  std::vector<int> marks;
  stage.pass(1s);
  // The event says that the mark is to be drawn anew, not how; the number is read from the model
  // at that moment.
  on<RefreshBadge>(stage, [&marks](const RefreshBadge& refresh) {
    if (refresh.module == DELIVERY.name) marks.push_back(model<DeliveryModel>().escortsNow());
  });
  answer(state());
  stage.pass(2s);
  // Reaches the end of the window exactly. No message follows, so the change to 0 has to come from
  // the clock.
  now += HOUR;
  stage.pass(2s);
  EXPECT_EQ(marks.front(), 3);
  EXPECT_EQ(marks.back(), 0) << "nobody says that it has closed";
}

TEST_F(RoadScreen, friendsAndTheOwnCartAreSpared) {
  enter({cart(OWN, 0, MINUTE)});
  EXPECT_EQ(askedByCar("1"), "nothing");
  tell({cart(OTHER, 0, MINUTE)});
  auto accompanied = state();
  // The cart belongs to the friend who accompanies the player. Tapping it gives a reason, while
  // tapping the own cart gives no answer at all.
  accompanied.set_friendid(OTHER);
  answer(accompanied);
  EXPECT_EQ(askedByCar("10031"), lang("yunbiao_haoyouxianzhi"));
}

TEST_F(RoadScreen, tellsHowTheRobberyWentAndNoOlderOne) {
  enter();
  // Leaves an escort battle and returns what the player is told then. isReport stands for a
  // replay, which must not use up the waiting log.
  const auto fight = [this](bool isReport) {
    emit(BattleLeft{BattleType::Escort, true, false, isReport});
    stage.pass(100ms);
    return question();
  };
  msg::TransLogResMsg log;
  log.set_reportid(7);
  log.set_relatedname("霸王");
  log.set_type(DeliveryLogVo::ROBBED);
  log.set_result(1);
  log.set_createtime(now);
  log.set_robcoin(8125);
  answer(log);
  EXPECT_EQ(fight(true), "nothing") << "he has only watched";
  EXPECT_EQ(fight(false), "成功劫得霸王的镖车，获得8125钱币！");
  dismiss();
  // The same log is still the latest one, but it has been told and is not repeated.
  EXPECT_EQ(fight(false), "nothing") << "an old one";

  log.set_reportid(8);
  // Result 2 is a failed robbery. The log still carries 8125 coins, and the text must not mention
  // them.
  log.set_result(2);
  answer(log);
  open(HOME);
  ASSERT_TRUE(comes("btn_chat"));
  EXPECT_EQ(fight(false), "没能劫下霸王的镖车。") << "he has left the road meanwhile";
  dismiss();

  log.set_reportid(9);
  answer(log);
  model<TrainingModel>().chapterIds = {1};
  open(TRAINING_UI);
  // The open training panel holds the news back; closing it brings them, so they are delayed and
  // not lost.
  EXPECT_EQ(fight(false), "nothing") << "he has followed the guide's advice";
  close(TRAINING_UI);
  stage.pass(100ms);
  EXPECT_NE(question(), "nothing");
}

TEST_F(RoadScreen, aRobberyIsSeenBeforeWhatItBrings) {
  enter({cart(OTHER, 0, MINUTE)});
  const std::string before = textOf("lb_qianbi");
  BattleResList fight = readReport(TEN_ACTIONS);
  // Marks the fight as one of his own, so that its results have to wait for its end.
  fight.isReport = false;
  fight.battleType = BattleType::Escort;
  model<FightModel>().enter(fight);
  msg::PropertiesResMsg loot;
  loot.set_coin(8125);
  answer(loot);
  auto robbed = cart(OTHER, 0, MINUTE);
  robbed.set_robedtime(now);
  answer(robbed);
  auto resting = state();
  resting.set_robcount(2);
  answer(resting);
  // The model has the loot at once, while the labels and the cart keep their old look. If they
  // moved now, the outcome would be known before the fight was seen.
  EXPECT_EQ(user.coin, 8125);
  EXPECT_EQ(textOf("lb_qianbi"), before);
  EXPECT_TRUE(find("img_dao")->visible());
  EXPECT_EQ(textOf("surplusJiBiaoNum"), "3");
  close(BATTLE);
  stage.pass(100ms);
  EXPECT_EQ(textOf("lb_qianbi"), "8125");
  EXPECT_FALSE(find("img_dao")->visible());
  EXPECT_EQ(textOf("surplusJiBiaoNum"), "2");
}

TEST_F(RoadScreen, theStartSaysWhyThereIsNone) {
  enter();
  auto none = state();
  none.set_transcount(0);
  // No escort is left for the day. Raising the VIP level alone, with no new state, turns the
  // refusal into an offer.
  answer(none);
  EXPECT_EQ(askedFor("btn_ksybbutton"), lang("yunbiao_yunbiaostate1"));
  dismiss();
  user.vipLevel = 10;
  EXPECT_THAT(askedFor("btn_ksybbutton"), HasSubstr("购买一次押镖")) << "the VIP level has risen";
  dismiss();
  // Gives three escorts again, so that the closed road remains as the reason.
  answer(state());
  now += HOUR;
  EXPECT_EQ(askedFor("btn_ksybbutton"), "镖路每天07:00至09:00开放，到时再来吧。");
}

TEST_F(RoadScreen, aLightFindsTheCartThatWasDrawn) {
  enter();
  tapOn("btn_ksybbutton");
  ASSERT_TRUE(comes("btn_kshsbutton"));
  const auto lasts = [this](int kind) {
    auto drawn = state();
    drawn.set_vehicleid(kind);
    confirm(EscortAction::DrawCart, drawn);
    const Button& start = dynamic_cast<Button&>(*find("btn_kshsbutton"));
    EXPECT_FALSE(start.enabled());
    // Counts steps until the start button works again, with a limit so that a light that never
    // halts fails the test instead of hanging it.
    int steps = 0;
    while (!start.enabled() && steps < 300) stage.step(), ++steps;
    return steps;
  };
  const int answered = 30;  // steps that answer() takes
  // One answer() is added, not two, because the confirmation is the last that confirm() sends and
  // the light runs from there. Cart 5 lies further along the row than cart 1 and takes longer.
  EXPECT_THAT(lasts(1) + answered, AllOf(Ge(40), Le(60)));
  EXPECT_THAT(lasts(5) + answered, AllOf(Ge(70), Le(100)));
}

TEST_F(RoadScreen, theLightIsOnTheCartThatWasDrawnBehindABrokenLine) {
  enter();
  tapOn("btn_ksybbutton");
  ASSERT_TRUE(comes("btn_kshsbutton"));
  const std::vector<float> first = lit();
  ASSERT_EQ(first.size(), 1);
  auto drawn = state();
  drawn.set_vehicleid(3);
  // The state comes without a confirmation, so there is no run of the light to wait for: it is on
  // the third cart at once, more than 200 to the right.
  answer(drawn);
  EXPECT_THAT(lit(), ElementsAre(Gt(first[0] + 200)));
}

TEST_F(RoadScreen, theLightFindsACartThatIsToldBehindItsConfirmation) {
  enter();
  tapOn("btn_ksybbutton");
  ASSERT_TRUE(comes("btn_kshsbutton"));
  const std::vector<float> first = lit();
  msg::TransActionResMsg done;
  done.set_actionid(EscortAction::DrawCart);
  // The confirmation comes while the old cart is still the known one. The light may not settle
  // there; it has to end at the cart told afterwards.
  answer(done);
  auto drawn = state();
  drawn.set_vehicleid(3);
  answer(drawn);
  stage.pass(5s);
  EXPECT_THAT(lit(), ElementsAre(Gt(first.at(0) + 200)));
}

TEST_F(RoadScreen, aFriendGoesAlong) {
  model<HailFellowModel>().addHailFellow(
      {.userId = OTHER, .name = "子龙", .type = FriendList::Friends, .fightForce = 52'000});
  model<HailFellowModel>().addHailFellow({.userId = 10'032, .name = "云长", .type = FriendList::Friends});
  enter();
  auto tired = state();
  // The friends who have already gone along today, by number; one of the two drops out of the
  // choice.
  tired.set_friends("10032");
  answer(tired);
  tapOn("btn_ksybbutton");
  ASSERT_TRUE(comes("btn_kshsbutton"));
  tapOn("btn_xzmybutton");
  ASSERT_TRUE(comes("btn_querenbutton"));
  EXPECT_TRUE(reads("战斗力：52000"));
  EXPECT_FALSE(reads("云长")) << "he has been on the road today";
  tap({400, 145});
  // The list is told anew after the choice was made. The friend who was picked has to stay picked
  // although the rows have been rebuilt.
  model<HailFellowModel>().addHailFellow({.userId = 10'033, .name = "孟起", .type = FriendList::Friends});
  emit(HailFellowDataCom());  // the list that it has asked for
  tapOn("btn_querenbutton");
  EXPECT_EQ(textOf("lb_miyou"), "子龙");
  sent();
  tapOn("btn_kshsbutton");
  // Field 1 is the action 7; field 2 is text of five characters, 31 30 30 33 31, which is "10031",
  // the friend's number.
  EXPECT_THAT(sent(), ElementsAre("23 08 07 12 05 31 30 30 33 31"));
  answer(cart(OWN, 0, 0));
  EXPECT_FALSE(sees("btn_kshsbutton"));
  EXPECT_FALSE(sees("btn_ksybbutton"));
}

TEST_F(RoadScreen, whoeverLinesUpForTheRoadComesBackToHisCart) {
  enter();
  tapOn("btn_ksybbutton");
  ASSERT_TRUE(comes("btn_qwbzbutton"));
  tapOn("btn_qwbzbutton");
  // The panel of the carts gives way to the line-up and has to return by itself when that closes.
  ASSERT_TRUE(comes("btn_baocunzxbutton"));
  EXPECT_FALSE(sees("btn_kshsbutton"));
  close(ZHENGFA);
  stage.pass(100ms);
  EXPECT_TRUE(sees("btn_kshsbutton"));
}

TEST_F(RoadScreen, theRestOfTheDayGoesOffByItself) {
  enter();
  tapOn("btn_zdhsbutton");
  ASSERT_TRUE(comes("btn_quedingbutton"));
  const auto tick = [this](std::string_view box) { tapOn(box); };
  tick("con_1");
  // The second choice replaces the first: what is sent is 32, the character "2", and neither both
  // nor the earlier one.
  tick("con_2");
  sent();
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("23 08 0B 12 01 32"));
  refuse(EscortRefusal::NoGold);
  EXPECT_EQ(question(), lang("goldBuyNotice"));
  dismiss();
  // A refusal leaves the panel and its choice as they were, so the same request can go out again.
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("23 08 0B 12 01 32")) << "the panel has stayed";
  auto automatic = state();
  automatic.set_autotype(2);
  confirm(EscortAction::SetAutomatic, automatic);
  EXPECT_FALSE(sees("btn_zdhsbutton"));
  tapOn("btn_qxzdhsbutton");
  // Cancelling is the same action with the text "0".
  EXPECT_THAT(sent(), ElementsAre("23 08 0B 12 01 30"));
}

// Not every server confirms what he does by its number.
TEST_F(RoadScreen, hisStateTellsThatItIsDone) {
  enter();
  tapOn("btn_zdhsbutton");
  ASSERT_TRUE(comes("btn_quedingbutton"));
  tapOn("con_1");
  tapOn("btn_quedingbutton");
  auto automatic = state();
  automatic.set_autotype(1);
  // No confirmation follows. That the state now has the chosen type is enough to close the panel.
  answer(automatic);
  EXPECT_FALSE(sees("btn_quedingbutton"));
  answer(state());

  tapOn("btn_ksybbutton");
  ASSERT_TRUE(comes("btn_kshsbutton"));
  tapOn("btn_kshsbutton");
  // Fifteen minutes put the cart near 2048, half-way along the road, so the view has to scroll to
  // bring it to the middle.
  answer(cart(OWN, 0, 15 * MINUTE));
  stage.pass(2s);
  EXPECT_FALSE(sees("btn_kshsbutton"));
  EXPECT_NEAR(find("1")->toStage({0, 0}).x, stage.width() / 2, 1) << "he sees it set off";
}

// The server reckons likewise: whoever is on his way home has fewer to send.
TEST_F(RoadScreen, onlyCartsThatCanStillLeaveAreForSale) {
  enter();
  // Sets the time by its distance from the end of the window. onTheWay is how long his cart is
  // still out, with 0 for none.
  const auto price = [this](milliseconds beforeTheEnd, int64_t onTheWay) {
    now = 1'800'000'000'000 + HOUR - beforeTheEnd.count();
    stage.pass(100ms);
    auto underWay = state();
    underWay.set_transcd(onTheWay ? now + onTheWay : 0);
    answer(underWay);
    tapOn("btn_zdhsbutton");
    EXPECT_TRUE(comes("btn_quedingbutton"));
    // The price is looked up inside the panel of the confirm button and not on the whole stage.
    const Node& panel = *find("btn_quedingbutton")->parent();
    const std::string price = dynamic_cast<Label&>(*panel.find("lb_text2")).text();
    tapOn("btn_guanbibutton");
    stage.pass(500ms);
    return price;
  };
  // The prices fit journeys of 30 minutes, with 150, 300 and 400 for one, two and three carts.
  // With 61 minutes left carts leave after 0, 30 and 60; with 59 the third is too late. A cart
  // still out for 20 minutes leaves room for starts at 20 and 50, one out for 30 for a single
  // start.
  EXPECT_EQ(price(61min, 0), "400");
  EXPECT_EQ(price(59min, 0), "300");
  EXPECT_EQ(price(59min, 20 * MINUTE), "300");
  EXPECT_EQ(price(59min, 30 * MINUTE), "150");
  EXPECT_EQ(price(15min, 0), "150");
}

TEST_F(RoadScreen, nothingLiesOverTheFightForWhichHeHasAsked) {
  enter();
  tapOn("btn_ksybbutton");
  ASSERT_TRUE(comes("btn_kshsbutton"));
  BattleResList fight = readReport(TEN_ACTIONS);
  fight.isReport = false;
  fight.battleType = BattleType::Escort;
  model<FightModel>().enter(fight);
  EXPECT_FALSE(sees("btn_kshsbutton"));
  ASSERT_TRUE(comes("btn_jieguobutton"));
  close(BATTLE);
  stage.pass(100ms);
  // The panel was hidden for the fight and not closed, so it is back without another tap.
  EXPECT_TRUE(sees("btn_kshsbutton"));
}

TEST_F(RoadScreen, newsOfCartsWaitInTheCity) {
  open(HOME);
  ASSERT_TRUE(comes("btn_chat"));
  answer(robberies({7, 8}));
  stage.pass(5s);
  sent();
  tapOn("jian");
  ASSERT_TRUE(comes("btn_chakanbutton"));
  EXPECT_EQ(textOf("lb_txt"), "您的镖车遭霸王拦劫，<br/>损失8125钱币。");
  tapOn("btn_guanbibutton");
  // Closing the news reports it as read by its number: 37 is the character "7". The next tap on
  // the same sign brings report 8.
  EXPECT_THAT(sent(), ElementsAre("23 08 0E 12 01 37"));
  tapOn("jian");
  ASSERT_TRUE(comes("btn_chakanbutton"));
  tapOn("btn_chakanbutton");
  // Looking at the fight asks for report "8", the 38 at the end. It was the last one, so the sign
  // goes.
  EXPECT_THAT(sent(), ElementsAre("3 08 2B 10 14 1A 01 38"));
  EXPECT_FALSE(sees("jian"));
}

// The road tells them to whoever looks at it anew, and had set out to before he read them.
TEST_F(RoadScreen, newsThatHeHasReadComeNoMore) {
  enter();
  answer(robberies({7, 8}));
  stage.pass(5s);
  // Both ways out of the notice count as reading it, one for each of the two reports. The same
  // list sent again must not bring the sign back.
  for (const char* way : {"btn_guanbibutton", "btn_chakanbutton"}) {
    tapOn("jian");
    ASSERT_TRUE(comes(way));
    tapOn(way);
  }
  answer(robberies({7, 8}), BY_ITSELF);
  stage.pass(5s);
  EXPECT_FALSE(sees("jian"));
}

// Whoever has left the road still reads why no cart of his is on it.
TEST_F(RoadScreen, refusalsReachThePlayerWhereverHeIs) {
  enter();
  open(HOME);
  ASSERT_TRUE(comes("btn_chat"));
  // The box does not depend on the road being open; the player is in the city by now.
  refuse(EscortRefusal::PartnerIsTired);
  EXPECT_EQ(question(), lang("yunbiao_action_33"));
}

TEST_F(RoadScreen, newsThatTheServerTellsNoMoreAreGone) {
  open(HOME);
  ASSERT_TRUE(comes("btn_chat"));
  answer(robberies({7}));
  stage.pass(5s);
  EXPECT_TRUE(sees("jian"));
  msg::TransAllLogResMsg none = robberies({});
  // Marks the list as complete, so an empty one means that no news is left.
  none.set_whole(true);
  answer(none);
  EXPECT_FALSE(sees("jian"));
}

TEST_F(RoadScreen, theRankingShowsThePrestigeOfEachPlace) {
  user.name = "霸王";
  open(DELIVERY);
  msg::TransFoodRankResMsg ranking;
  for (const char* name : {"云长", "霸王"}) {
    msg::TransRankObject& row = *ranking.add_ranklist();
    // The row is already added when its size is read, so the rows get 1 and 2 as user id and rank,
    // and 97'500 and 48'750 coins.
    row.set_userid(ranking.ranklist_size());
    row.set_rank(ranking.ranklist_size());
    row.set_name(name);
    row.set_coin(97'500 / ranking.ranklist_size());
  }
  answer(ranking);
  answer(state());
  ASSERT_TRUE(comes("btn_ksybbutton"));
  tapOn("btn_phbbutton");
  ASSERT_TRUE(comes("lb_shengw"));
  // The player's own place is found by his name: the first row bears his user id 1, yet the rank
  // shown is that of the second.
  EXPECT_EQ(textOf("lb_rank"), "2");
  EXPECT_TRUE(reads("48750"));
  EXPECT_EQ(textOf("lb_shengw"), "400");
}
