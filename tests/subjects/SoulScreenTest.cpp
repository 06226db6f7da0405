/*
 * Plays the HEROSOUL screen as a user would: the tests tap named buttons, feed in server messages
 * and compare what is shown with the requests that went out. A request reads as a leading number
 * and the hex bytes of a protobuf message, so "10 08 64" carries field 1 = 0x64 = 100. Player data
 * sits in the shared UserModel, which the tests write directly or change through messages. sent()
 * hands over what has gone out since its last call, so stale requests must be drained before an
 * expectation counts them.
 */
#include <gmock/gmock.h>

#include "engine/controls/Button.h"
#include "game/hero/HeroSoulModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "game/ui/Parts.h"
#include "proto/Souls.h"
#include "proto/connection.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr auto GROW = "UIResMovieGrowEffectBall", EXPLODE = "UIResMovieExplodeEffectBall";

class SoulScreen : public PlayedScreen {
 protected:
  // Returns a reference into the model, so a test changes the player himself. Such a write emits
  // no event: do it before opening the screen, or send a message afterwards.
  static UserVo& user() { return model<UserModel>().userVo; }

  // A failed ASSERT_TRUE leaves only this helper, not the test that called it. The last call drops
  // the requests made by opening.
  void openSouls() {
    open(HEROSOUL);
    ASSERT_TRUE(comes("btn_gain"));
    stage.pass(100ms);
    sent();
  }
  // Lays one blue ball per count, in the order given: {3, 4} makes two balls, and {} says that
  // none is left.
  static msg::InitHeroSoulResMsg training(const std::vector<int>& counts) {
    msg::InitHeroSoulResMsg balls;
    for (const int count : counts) {
      balls.add_herosoul()->set_soultype(SoulKind::Blue);
      balls.mutable_herosoul()->rbegin()->set_soulcount(count);
    }
    return balls;
  }
  // The outer list holds the balls, the inner one the successive counts of a ball. {{5, 3}, {4}}
  // gives the first ball growcount 2 with 5 and then 3, the second growcount 1 with 4.
  static msg::GrowHeroSoulResMsg growth(const std::vector<std::vector<int>>& steps) {
    msg::GrowHeroSoulResMsg grown;
    for (const std::vector<int>& counts : steps) {
      msg::HeroSoulCountResMsg& ball = *grown.add_herosoul();
      ball.set_soultype(SoulKind::Blue);
      ball.set_growcount(static_cast<int>(counts.size()));
      ball.mutable_soulcount()->Add(counts.begin(), counts.end());
    }
    return grown;
  }
  // The amounts are changes, not totals: gain(5) and then gain(60) bring the player to 65, and a
  // negative amount takes souls away.
  void gain(int blue, int purple = 0) {
    msg::PropertiesResMsg gains;
    gains.set_bluesoul(blue);
    gains.set_purplesoul(purple);
    answer(gains);
  }
  void refuse() {
    msg::ErrorResMsg no;
    no.set_errorcode(0);
    answer(no);
  }

  // The balls are the children of con_1, so the list is empty when none lie there and otherwise
  // follows the order of the training.
  static std::vector<float> scales() {
    std::vector<float> all;
    for (int i = 0; i < find("con_1")->children(); ++i) all.push_back(find("con_1")->child(i).scaleX());
    return all;
  }
  // Recognises an effect by its first texture, compared with that of a fresh clip from the pack.
  // The cast to a reference throws if the child is no Clip.
  static bool plays(const char* pack) {  // over the first ball
    const auto& effect = dynamic_cast<Clip&>(find("con_2")->child(0));
    return effect.film().frame(0).texture == makeClip("", pack)->film().frame(0).texture;
  }
  static bool isOn(std::string_view button) { return dynamic_cast<Button&>(*find(button)).enabled(); }
};

}  // namespace

TEST_F(SoulScreen, theFirstBlueTrainingOfADayIsFreeAndWhatTheBallsHoldIsGained) {
  user().level = 1;
  user().coin = 2000;
  openSouls();
  EXPECT_EQ(textOf("lb_needMoney_blue"), "免费");
  tapOn("btn_blue");
  tapOn("btn_blue");
  EXPECT_THAT(sent(), ElementsAre("7 08 03")) << "and a hasty finger pays once";
  // The counts add up to 60 and cover the sizes: 2 and 3 give .55, 4 gives .6, 5 .7, 7 .8, 11 .9,
  // while 13 and 15 share the largest, 1.
  answer(training({3, 4, 5, 7, 11, 13, 15, 2}));
  EXPECT_THAT(scales(), ElementsAre(.55f, .6f, .7f, .8f, .9f, 1, 1, .55f));
  EXPECT_EQ(textOf("lb_type_collect"), "蓝魂×60");

  // The free training is used up, and 2000 coins don't pay for the next: an alert must come up
  // instead of a request.
  tapOn("btn_continue");
  stage.pass(100ms);
  EXPECT_EQ(textOf("lb_infomation"), "钱币不足，可在招财树下换取。");
  EXPECT_THAT(sent(), IsEmpty());
  tapOn("btn_quedingbutton");

  gain(5);
  EXPECT_THAT(scales(), SizeIs(8)) << "souls from elsewhere leave the balls alone";
  tapOn("btn_gain");
  EXPECT_THAT(sent(), ElementsAre("9 08 01"));
  // The label must wait for the flight to end: it stays at the 5 from before and reaches 5 + 60 =
  // 65 only when "+60" rises.
  gain(60);
  EXPECT_THAT(rising(), IsEmpty()) << "the balls are on their way";
  EXPECT_EQ(textOf("lb_blueSoulCount"), "5");
  ASSERT_TRUE(soon([this] { return !rising().empty(); }));
  EXPECT_THAT(rising(), ElementsAre("+60"));
  EXPECT_EQ(textOf("lb_blueSoulCount"), "65");
  EXPECT_TRUE(sees("btn_blue"));
}

TEST_F(SoulScreen, aBallSwellsAndBurstsInTheTwoStepsOfATraining) {
  user().coin = 3000;
  // Handled before the screen opens, so that it comes up with the two balls already lying there.
  handle(training({3, 4}));
  openSouls();
  tapOn("btn_continue");
  EXPECT_FALSE(isOn("btn_gain"));
  // The first step shows the first count of each ball, 5 as .7 and 4 as .6. The buttons stay
  // locked until the last step is over.
  answer(growth({{5, 3}, {4}}));
  EXPECT_TRUE(plays(GROW));
  EXPECT_THAT(scales(), ElementsAre(.7f, .6f));
  EXPECT_FALSE(isOn("btn_continue"));
  // In the second step the first ball drops from 5 to 3, hence from .7 to .55. The other had one
  // step only and keeps .6.
  stage.pass(1s);
  EXPECT_TRUE(plays(EXPLODE));
  EXPECT_THAT(scales(), ElementsAre(.55f, .6f));
  EXPECT_TRUE(isOn("btn_continue"));
}

TEST_F(SoulScreen, noAnswerLeavesNoDeadButton) {
  user().coin = 3000;
  handle(training({3, 4}));
  openSouls();
  for (const char* button : {"btn_continue", "btn_gain"}) {
    tapOn(button);
    EXPECT_FALSE(isOn("btn_gain"));
    refuse();
    EXPECT_TRUE(isOn("btn_continue") && isOn("btn_gain")) << button;
  }
  // The refusal has ended the wait for collected souls, so a later gain must not be taken for
  // their arrival and clear the balls.
  gain(5);
  EXPECT_THAT(scales(), SizeIs(2)) << "that collection is over";

  model<HeroSoulModel>().begin(training({}));  // the answer was lost with the connection: a login tells it
  emit(UserLoginDataOk{});
  EXPECT_TRUE(sees("btn_blue"));
  EXPECT_THAT(scales(), IsEmpty());
}

TEST_F(SoulScreen, aServerThatTellsOfNoSoulsIsAskedForThemAllTheSame) {
  // This login names neither blue nor purple souls, so the client has no count to go by.
  msg::PlayerInfoResMsg login;
  login.set_name("tom");
  login.set_sex("m");
  login.set_zzcurrentlyids("");
  login.set_userid(1);
  login.set_servertime(1);
  login.set_msgcheckcode(0);
  answer(login);
  msg::PropertiesResMsg anything;
  anything.set_coin(0);
  // Once an answer without souls arrives and once nothing at all. Either way the screen must be
  // back at the training after seven seconds.
  for (const bool saysSomething : {true, false}) {
    handle(training({3, 4}));
    openSouls();
    tapOn("btn_gain");
    if (saysSomething) answer(anything);
    stage.pass(7s);
    EXPECT_TRUE(sees("btn_blue")) << saysSomething;
    close(HEROSOUL);
    stage.step();
  }
  openSouls();
  tapOn("btn_exchange");
  stage.step();
  // Both the soul screen and the exchange window have a btn_exchange. Searching from the parent of
  // lb_orange finds the one in the window.
  tap(*find("lb_orange")->parent()->find("btn_exchange"));
  EXPECT_THAT(sent(), ElementsAre("10 08 64"));
}

TEST_F(SoulScreen, whoeverLeavesWhileHeCollectsFindsTheNextTraining) {
  // The three orders of events: the answer finds the screen closed, the screen is open again
  // before the answer, or the answer comes ten seconds late, beyond the seven of the test above.
  const struct {
    bool isBackInTime;
    milliseconds delay;  // of the answer
  } cases[] = {{false, 0s}, {true, 0s}, {false, 10s}};
  for (const auto& [isBackInTime, delay] : cases) {
    SCOPED_TRACE(std::to_string(isBackInTime) + " " + std::to_string(delay.count()));
    handle(training({3, 4}));
    openSouls();
    tapOn("btn_gain");
    close(HEROSOUL);
    stage.step();
    if (isBackInTime) openSouls();
    stage.pass(delay);
    gain(7);
    if (!isBackInTime) openSouls();
    EXPECT_TRUE(soon([] { return sees("btn_blue"); }));
    EXPECT_THAT(scales(), IsEmpty());
    close(HEROSOUL);
    stage.step();
  }
}

TEST_F(SoulScreen, purpleSoulsAreForTheFortiethLevelOrVips) {
  // The rows stand on the edges: level 39 is closed and 40 open, VIP 1 opens it even at level 1
  // but pays, and VIP 2 has a free one.
  const struct {
    int level, vip;
    bool isOpen;
    const char* price;
  } cases[] = {
      {39, 0, false, "40级或VIP1开启"}, {40, 0, true, "50000"}, {1, 1, true, "50000"}, {1, 2, true, "免费"}};
  for (const auto& [level, vip, isOpen, price] : cases) {
    user().level = level;
    user().vipLevel = vip;
    openSouls();
    EXPECT_EQ(isOn("btn_purple"), isOpen);
    EXPECT_EQ(sees("btn_batchCollect"), isOpen);
    EXPECT_EQ(textOf("lb_needMoney_purple"), price);
    close(HEROSOUL);
    stage.step();
  }
}

TEST_F(SoulScreen, whatAHigherLevelOpensOpensAtOnce) {
  openSouls();
  EXPECT_FALSE(isOn("btn_purple"));
  msg::PropertiesResMsg news;
  news.set_viplevel(1);
  answer(news);
  EXPECT_TRUE(isOn("btn_purple"));
  EXPECT_TRUE(sees("btn_batchCollect"));

  // Set back silently, so that the same message counts as a rise from 0 to 1 a second time, now
  // with balls lying there.
  user().vipLevel = 0;
  answer(training({3, 4}));
  EXPECT_FALSE(isOn("btn_oneKey"));
  answer(news);
  EXPECT_TRUE(isOn("btn_oneKey"));
  EXPECT_FALSE(sees("btn_batchCollect")) << "it has another time";
}

TEST_F(SoulScreen, allBallsAreTakenForGold) {
  // Taking all costs 60 gold: 59 is one short, and the 60 set further down is just enough.
  user().goldCoin = 59;
  handle(training({3, 4, 5, 7, 11, 13, 15, 2}));
  openSouls();
  tapOn("btn_oneKey");
  EXPECT_TRUE(reads("VIP1开启一键收取"));
  close(HEROSOUL);
  stage.step();
  user().vipLevel = 1;
  openSouls();
  tapOn("btn_oneKey");
  stage.pass(100ms);
  EXPECT_EQ(textOf("lb_infomation"), "元宝不足，请去充值。");
  tapOn("btn_quxiaobutton");
  user().goldCoin = 60;
  tapOn("btn_oneKey");
  stage.pass(100ms);
  EXPECT_THAT(sent(), IsEmpty()) << "the player is asked first";
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("9 08 02"));
  // The balls add up to 60, but the server grants 120: label and floating text must follow the
  // answer, not the balls.
  gain(120);
  EXPECT_EQ(textOf("lb_type_collect"), "蓝魂×120");
  ASSERT_TRUE(soon([this] { return !rising().empty(); }));
  EXPECT_THAT(rising(), ElementsAre("+120"));
}

TEST_F(SoulScreen, aHundredBlueSoulsAreTenPurpleOnes) {
  user().blueSoul = 100;
  openSouls();
  tapOn("btn_exchange");
  stage.step();
  EXPECT_FALSE(sees("btn_recruit")) << "the screen makes way";
  const Node& exchange = *find("lb_orange")->parent()->find("btn_exchange");
  tap(exchange);
  tap(exchange);
  EXPECT_THAT(sent(), ElementsAre("10 08 64"));
  gain(-100, 10);
  EXPECT_THAT(rising(), UnorderedElementsAre("-100", "+10"));
  EXPECT_EQ(textOf("lb_blue"), "0");
  EXPECT_EQ(textOf("lb_purple"), "10");

  user().blueSoul = 100;
  tap(exchange);
  // The souls vanish between request and refusal, so the lack of them can be given as the reason
  // although the player had enough when he tapped.
  user().blueSoul = 0;
  refuse();
  EXPECT_EQ(question(), "蓝魂不足100个，无法兑换。") << "they went elsewhere";
  dismiss();
  sent();

  user().blueSoul = 7;
  model<UserModel>().loginOk();
  model<UserModel>().loginOk();
  EXPECT_EQ(textOf("lb_blue"), "7") << "a new login tells it, not a gain";

  tap(exchange);
  stage.pass(100ms);
  EXPECT_EQ(textOf("lb_infomation"), "蓝魂不足100个，无法兑换。");
  EXPECT_THAT(sent(), IsEmpty());
  tapOn("btn_quedingbutton");
  tapOn("btn_cancel");
  stage.step();
  EXPECT_TRUE(sees("btn_recruit"));
  EXPECT_EQ(textOf("lb_purpleSoulCount"), "10");
}

TEST_F(SoulScreen, whatTheBallsHeldRisesThoughSoulsAreExchangedMeanwhile) {
  user().blueSoul = 100;
  handle(training({3, 4}));
  openSouls();
  tapOn("btn_exchange");
  stage.step();
  tap(*find("lb_orange")->parent()->find("btn_exchange"));
  // Kept because the collection below becomes the latest request, while the answer sent by hand
  // must belong to this older one.
  const int32_t exchange = model<GameSocket>().latest();
  tapOn("btn_cancel");
  stage.step();
  tapOn("btn_gain");
  msg::PropertiesResMsg souls;
  souls.set_bluesoul(-100);
  souls.set_purplesoul(10);
  server.say(frame(souls, exchange));
  sent();
  // The exchange changed the blue souls while a collection was pending. That must neither clear
  // the balls nor float as their yield.
  stage.pass(3s);
  EXPECT_THAT(rising(), IsEmpty());
  EXPECT_THAT(scales(), SizeIs(2)) << "they lie there still";
  gain(7);
  ASSERT_TRUE(soon([this] { return !rising().empty(); }));
  EXPECT_THAT(rising(), ElementsAre("+7"));
}

TEST_F(SoulScreen, fullTrainingsAreBoughtByTheDozen) {
  user().level = 40;
  // 99 trainings cost 99 × 50000 = 4950000 coins, which he has, and 99 × 60 = 5940 gold, of which
  // he is one short.
  user().coin = 4'950'000;
  user().goldCoin = 5939;
  openSouls();
  tapOn("btn_batchCollect");
  stage.step();
  tap(*find("lb_trainCount"));
  ASSERT_TRUE(stage.typist());
  // The count is held between 1 and 99: 0 becomes 1, giving 120 souls, and 150 becomes 99, giving
  // 99 × 120 = 11880.
  const struct {
    const char *typed, *souls, *coins, *gold;
  } cases[] = {{"0", "120", "50000", "60"}, {"150", "11880", "4950000", "5940"}};
  for (const auto& [typed, souls, coins, gold] : cases) {
    stage.key({.key = Key::Backspace, .down = true});
    stage.typist()->typed(typed);
    stage.step();
    EXPECT_EQ(textOf("lb_gainCount"), souls);
    EXPECT_EQ(textOf("lb_needMoney"), coins);
    EXPECT_EQ(textOf("lb_needIngot"), gold);
  }
  tapOn("btn_plus");
  EXPECT_EQ(textOf("lb_gainCount"), "11880");
  tapOn("btn_batchTrain");
  stage.pass(100ms);
  EXPECT_EQ(textOf("lb_infomation"), "钱币或元宝不足，无法多次培养。");
  tapOn("btn_quedingbutton");
  // One fewer is affordable: 98 × 60 = 5880 gold. The request carries 0x62 = 98, and 98 × 120 =
  // 11760 souls come back.
  tapOn("btn_minus");
  tapOn("btn_batchTrain");
  EXPECT_THAT(sent(), ElementsAre("9 08 03 10 62"));
  gain(0, 11'760);
  EXPECT_THAT(rising(), ElementsAre("+11760"));
  EXPECT_EQ(textOf("lb_gainCount"), "120");

  // The finished purchase above put the count back to 1. Here it is raised to 2 before the answer
  // comes, and that choice must survive: 2 × 120 = 240.
  tapOn("btn_batchTrain");
  tapOn("btn_plus");
  gain(0, 120);
  EXPECT_EQ(textOf("lb_gainCount"), "240") << "he has chosen anew";
}
