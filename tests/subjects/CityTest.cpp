/*
 * Plays the city screen against a scripted server: building states are handed in, a finger taps,
 * the bytes sent are compared, and an answer shows what the player gets to see. SetUp holds the
 * clock still and makes the buildings idle; a test then overrides the states it needs, calls enter
 * and acts. Reading sent also empties it, so a comparison covers what has gone out since the last
 * one. The last two tests check the price of finishing early and the size of an early harvest
 * without a screen.
 */
#include <gmock/gmock.h>

#include "engine/platform/Time.h"
#include "game/city/Harvest.h"
#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/economy/ProductInfo.h"
#include "game/guide/Guide.h"
#include "game/guide/GuideModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/DragScrollSprite.h"
#include "game/ui/Modules.h"
#include "proto/Buildings.h"
#include "proto/GuidActionId.h"
#include "proto/connection.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int FARM_CROP = 4, GOLD_OF_4_HOURS = 2;

class CityScreen : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    // The clock reads now through this fixture, so adding to now moves the time. TearDown has to
    // take the function out again before the fixture is gone.
    driveWallClock([this] { return now; });
    setServerTime(now);
    UserVo& user = model<UserModel>().userVo;
    user.anima = user.goldCoin = 1000;
    user.openMainIconButtonIds = {9, 11};
    for (int building = Building::Coin; building <= Building::StrengthenStones; ++building)
      handle(state(building, 0));
  }
  void TearDown() override {
    PlayedScreen::TearDown();
    driveWallClock({});
  }

  // A building at level 1 whose work began age before now: with 3 * HOUR, four hours of gold have
  // one left. Product 0 means idle, and its start is then 0.
  msg::BuildingResMsg state(int building, int product, int64_t age = 0) const {
    msg::BuildingResMsg state;
    state.set_itemid(building);
    state.set_level(1);
    state.set_productid(product);
    state.set_producetime(product ? now - age : 0);
    return state;
  }

  // Opens the city, waits for the smithy and drops what the opening has sent, so that a test sees
  // its own messages alone. The corner brings the farm or the mine into reach.
  DragScrollSprite& enter(std::optional<Point> corner = {}) {
    open(HOME);
    EXPECT_TRUE(comes("img_JZ_TieJiangPu"));
    stage.pass(1s);
    sent();
    DragScrollSprite& land = *all<DragScrollSprite>(stage).at(0);
    if (corner) land.moveTo(*corner);
    return land;
  }
  void refuse() {
    removeAlert();
    stage.steps(2);
  }
  static bool isFree(const char* building) { return find(building)->touchable(); }

  int64_t now = 1'800'000'000'000;
};

}  // namespace

// A slip of 30 is a drag, one of 29 still a tap. Both move the land, to x 190 and 191, but PRODUCE
// opens after 29 alone. 30 comes first because the panel is left open.
TEST_F(CityScreen, aFingerThatSlipsALittleDragsTheCityAndStillTaps) {
  DragScrollSprite& land = enter();
  EXPECT_EQ(land.corner(), (Point{220, 88}));
  for (const float way : {30.f, 29.f}) {
    land.moveTo({220, 98});
    const Point smithy = find("img_JZ_TieJiangPu")->bounds(stage).center();
    press(smithy);
    move(smithy + Point{way, 0});
    stage.step();
    EXPECT_EQ(land.corner().x, 220 - way);
    lift(smithy + Point{way, 0});
    stage.pass(100ms);
    EXPECT_EQ(isOpen(PRODUCE), way == 29) << way;
    EXPECT_EQ(find("img_JZ_TieJiangPu")->tint(), WHITE);
  }
}

// The field holds 150 after 150 minutes, and there is room for 100, so the harvest has to be
// confirmed. Declining sends nothing and leaves the farm free for another tap.
TEST_F(CityScreen, aFullGranaryLetsTheFarmWait) {
  handle(state(Building::Anima, FARM_CROP, 150 * MINUTE));
  enter(Point{0, 196});
  model<UserModel>().userVo.anima = UserVo::MAX_ANIMA - 100;
  tapOn("img_JZ_NongTian");
  EXPECT_TRUE(reads("粮仓只放得下100粮草，多出的会浪费。现在就收获吗？"));
  tapOn("btn_quxiaobutton");
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_TRUE(isFree("img_JZ_NongTian"));
  tapOn("img_JZ_NongTian");
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 12 10 02"));
}

// Another alert takes the screen while the farm is pressed, so the farm's own question cannot
// follow the lift. The farm must not stay locked for want of an answer.
TEST_F(CityScreen, theFarmHearsAgainWhenItsQuestionNeverComesUp) {
  handle(state(Building::Anima, FARM_CROP, 150 * MINUTE));
  enter(Point{0, 196});
  model<UserModel>().userVo.anima = UserVo::MAX_ANIMA - 100;
  const Point farm = middle(*find("img_JZ_NongTian"));
  press(farm);
  alert(stage, "何进来访。");
  stage.steps(3);
  lift(farm);
  stage.steps(3);
  EXPECT_TRUE(isFree("img_JZ_NongTian"));
}

// There is room at the tap, so nothing is asked, but it shrinks to 100 before the answer. Of the
// 150 harvested, 100 count as gained.
TEST_F(CityScreen, theFarmTellsWhenBoughtProvisionsHaveTakenTheRoom) {
  handle(state(Building::Anima, FARM_CROP, 150 * MINUTE));
  enter(Point{0, 196});
  int gained = -1;
  on<Harvested>(stage, [&](const Harvested& harvested) { gained = harvested.amount; });
  tapOn("img_JZ_NongTian");
  model<UserModel>().userVo.anima = UserVo::MAX_ANIMA - 100;
  answer(state(Building::Anima, FARM_CROP));
  EXPECT_EQ(gained, 100);
  EXPECT_TRUE(reads("粮仓已满，放不下更多粮草。"));
}

// Room for 200 takes a yield of 150 once but not twice. If the building's answer counted the yield
// again, it would show in gained or as a full granary.
TEST_F(CityScreen, theFarmsYieldMayComeBeforeTheAnswer) {
  server.say(playerInfo(0, false));
  ASSERT_TRUE(soon([] { return !model<GameSocket>().namesAnswered(); }));
  setServerTime(now);
  model<UserModel>().userVo.anima = UserVo::MAX_ANIMA - 200;
  handle(state(Building::Anima, FARM_CROP, 150 * MINUTE));
  enter(Point{0, 196});
  int gained = -1;
  on<Harvested>(stage, [&](const Harvested& harvested) { gained = harvested.amount; });
  tapOn("img_JZ_NongTian");
  msg::PropertiesResMsg yield;
  yield.set_anima(150);
  answer(yield);
  answer(state(Building::Anima, FARM_CROP));
  EXPECT_EQ(gained, 150);
  EXPECT_FALSE(reads("粮仓已满，放不下更多粮草。"));
}

// The answer names the same product with a fresh start: the field goes on by itself, so no choice
// of product opens, and the next tap finds nothing to harvest yet.
TEST_F(CityScreen, theFarmGivesWhatHasGrownSoFar) {
  handle(state(Building::Anima, FARM_CROP, 150 * MINUTE));
  enter(Point{0, 196});
  int gained = -1;
  on<Harvested>(stage, [&](const Harvested& harvested) { gained = harvested.amount; });
  tapOn("img_JZ_NongTian");
  EXPECT_THAT(sent(), ElementsAre("3 08 12 10 02"));
  EXPECT_FALSE(isFree("img_JZ_NongTian")) << "it is asked for once";
  answer(state(Building::Anima, FARM_CROP));
  EXPECT_EQ(gained, 150);
  EXPECT_TRUE(sees("iconType")) << "the gain floats";
  EXPECT_TRUE(isFree("img_JZ_NongTian"));
  EXPECT_FALSE(isOpen(PRODUCE));

  tapOn("img_JZ_NongTian");
  EXPECT_TRUE(comes("producNumLab")) << "it grows again";
  EXPECT_EQ(textOf("producNumLab"), "+30");
  EXPECT_TRUE(sees("btn_shouhuo2button"));
  tapOn("btn_shouhuo2button");
  EXPECT_THAT(sent(), IsEmpty()) << "nothing yet";
}

// Five hours have passed on work of four, so the gold is ready. A refusal must show no gain and
// free the mine, after which its sign sends the same request.
TEST_F(CityScreen, aHarvestThatIsRefusedCanBeAskedForAgain) {
  handle(state(Building::Coin, GOLD_OF_4_HOURS, 5 * HOUR));
  enter(Point{0, 0});
  const Point mine = find("img_JZ_JinKuang")->bounds(stage).center() + Point{0, 30};  // below its sign
  tap(mine);
  EXPECT_THAT(sent(), ElementsAre("3 08 12 10 01"));
  EXPECT_TRUE(isOpen(PRODUCE)) << "the next product can be chosen at once";
  close(PRODUCE);
  answer(msg::ErrorResMsg());
  EXPECT_FALSE(sees("iconType"));
  EXPECT_TRUE(isFree("img_JZ_JinKuang"));
  tap(*find("img_kehuoquzi"));
  EXPECT_THAT(sent(), ElementsAre("3 08 12 10 01"));
}

// Three of four hours fill three quarters of the bar's 198, which is 148.5 and is cut to 148.
TEST_F(CityScreen, aPanelTellsHowFarTheWorkIsAndWhatItsEndCosts) {
  handle(state(Building::Coin, GOLD_OF_4_HOURS, 3 * HOUR));
  enter(Point{0, 0});
  tapOn("img_JZ_JinKuang");
  ASSERT_TRUE(comes("img_jindutiao"));
  EXPECT_EQ(find("img_jindutiao")->width(), 148);
  EXPECT_EQ(textOf("textTime"), "01:00:00");
  tapOn("btn_jiasuwancbutton");
  ASSERT_TRUE(isAlertOpen());
  EXPECT_FALSE(sees("btn_shouhuo2button"));

  now += HOUR;
  // The clock alone changes nothing on the screen; this event makes the open panel and its
  // question look at the time again.
  emit(TimeUpdate{});
  stage.steps(2);
  EXPECT_FALSE(isAlertOpen()) << "nothing is left to pay for";
  EXPECT_EQ(find("img_jindutiao")->width(), 198);
  EXPECT_FALSE(sees("btn_jiasuwancbutton"));
  tapOn("btn_shouhuo2button");
  EXPECT_THAT(sent(), ElementsAre("3 08 12 10 01"));
  EXPECT_FALSE(isOpen(PRODUCTION));
}

// Gold ends work from the running panel, or through the box ticked in PRODUCE before choosing.
// Either panel is closed before the answer comes, and the gain must rise all the same.
TEST_F(CityScreen, whatGoldHasFinishedRisesAlsoOverAClosedPanel) {
  handle(state(Building::Coin, GOLD_OF_4_HOURS, 3 * HOUR));
  enter(Point{0, 0});
  tapOn("img_JZ_JinKuang");
  ASSERT_TRUE(comes("btn_jiasuwancbutton"));
  stage.pass(500ms);
  tapOn("btn_jiasuwancbutton");
  stage.pass(100ms);
  tapOn("btn_quedingtwobutton");
  close(PRODUCTION);
  answer(state(Building::Coin, 0));
  EXPECT_THAT(rising(), SizeIs(1));
  // Lets the first gain go, so that the one counted below is the second alone.
  stage.pass(3s);

  open(PRODUCE, Building::Coin);
  ASSERT_TRUE(comes("con_products"));
  stage.pass(500ms);
  tap(*find("img_dagoukuang"));
  tap(*find("con_products")->child(0).find("btn_chanpin"));
  close(PRODUCE);
  answer(state(Building::Coin, 0));
  EXPECT_THAT(rising(), SizeIs(1));
}

// These states come unasked. One of another building, or of the same work, leaves the panel open;
// product 0 for its own building closes it.
TEST_F(CityScreen, aPanelGoesWhenItsWorkHasEndedBehindABrokenLine) {
  handle(state(Building::Coin, GOLD_OF_4_HOURS, 3 * HOUR));
  enter(Point{0, 0});
  open(PRODUCTION, Building::Coin);
  ASSERT_TRUE(comes("btn_jiasuwancbutton"));
  handle(state(Building::Anima, FARM_CROP));
  handle(state(Building::Coin, GOLD_OF_4_HOURS, 3 * HOUR));
  EXPECT_TRUE(isOpen(PRODUCTION));
  handle(state(Building::Coin, 0));
  EXPECT_FALSE(isOpen(PRODUCTION)) << "nothing is left to pay for";
}

// The second row costs 150 provisions and, with the box ticked, 8 gold, one for each half hour of
// four hours. One short of either brings an alert and sends nothing. In the messages 96 01 is the
// 150 as a varint: 0x16 + 128.
TEST_F(CityScreen, whoeverLacksProvisionsOrGoldIsTold) {
  UserVo& user = model<UserModel>().userVo;
  enter();
  tapOn("img_JZ_TieJiangPu");
  ASSERT_TRUE(comes("con_products"));
  const auto choose = [&](int row) { tap(*find("con_products")->child(row).find("btn_chanpin")); };
  user.anima = 149;
  choose(1);
  EXPECT_TRUE(isAlertOpen());
  refuse();
  user.anima = 150;
  user.goldCoin = 7;
  tap(*find("img_dagoukuang"));
  EXPECT_TRUE(reads("立即完成：8元宝"));
  choose(1);
  EXPECT_TRUE(isAlertOpen()) << "four hours cost 8";
  refuse();
  EXPECT_THAT(sent(), IsEmpty());
  user.goldCoin = 8;
  choose(1);
  EXPECT_THAT(sent(), ElementsAre("3 08 19 10 02 10 05 10 0C 10 96 01"));
  answer(state(Building::StrengthenStones, 0));
  EXPECT_TRUE(isOpen(PRODUCE));
  tap(*find("img_dagoukuang"));
  choose(1);
  EXPECT_THAT(sent(), ElementsAre("3 08 11 10 05 10 0C 10 96 01"));
  tapOn("img_JZ_TieJiangPu");
  EXPECT_FALSE(isOpen(PRODUCE)) << "it has not heard of that yet";
  user.anima = 149;  // another building has taken them
  // This error carries no reason, so the game finds one by comparing the price with the 149 he has
  // left.
  answer(msg::ErrorResMsg());
  EXPECT_EQ(question(), lang("home_1"));
}

// The order carries the price he has read, 34 being hex for 52. Level 3 raises it to 64 while the
// order is under way, so after the refusal he is told the new price.
TEST_F(CityScreen, aBuildingThatRisesTakesNoMoreThanHeHasRead) {
  const auto rise = [this](int level) {
    msg::BuildingResMsg smithy = state(Building::StrengthenStones, 0);
    smithy.set_level(level);
    handle(smithy);
  };
  enter();
  tapOn("img_JZ_TieJiangPu");
  ASSERT_TRUE(comes("con_products"));
  rise(2);
  EXPECT_TRUE(reads("消耗粮草：52"));
  EXPECT_TRUE(reads("×4"));
  EXPECT_EQ(textOf("lb_des"), "铁匠铺 2级（主公20级时铁匠铺自动升级）");
  tap(*find("con_products")->child(0).find("btn_chanpin"));
  EXPECT_THAT(sent(), ElementsAre("3 08 11 10 05 10 0B 10 34")) << "the server is told";
  rise(3);
  answer(msg::ErrorResMsg());
  EXPECT_EQ(question(), "铁匠铺升级了，现在需要64粮草。");
  dismiss();

  msg::BuildingResMsg mine = state(Building::Coin, GOLD_OF_4_HOURS);
  handle(mine);
  open(PRODUCTION, Building::Coin);
  ASSERT_TRUE(comes("numLab"));
  mine.set_level(2);
  handle(mine);
  EXPECT_EQ(textOf("numLab"), "×13500");
}

// The hints lead to the smithy and then to its first product. The panel outlasts the order and
// closes when the guide moves on to its next quest.
TEST_F(CityScreen, theFirstProductionIsALesson) {
  GuideModel& guide = model<GuideModel>();
  followGuide();
  guide.setGuidArr({{.questId = GuidActionId::VisitHome, .actionId = GuidActionId::VisitHome}});
  guide.currentGuidId = GuidActionId::VisitHome;
  enter();
  EXPECT_EQ(hint(), lang("guid_home"));
  obey();
  ASSERT_TRUE(comes("con_products"));
  stage.pass(500ms);
  EXPECT_EQ(hint(), lang("guid_home1"));
  obey();
  EXPECT_THAT(sent(), ElementsAre("3 08 11 10 05 10 0B 10 28"));
  EXPECT_TRUE(isOpen(PRODUCE));
  guide.setGuidArr({{.questId = GuidActionId::BackToCampaign, .actionId = GuidActionId::BackToCampaign}});
  EXPECT_FALSE(isOpen(PRODUCE));
  stage.pass(500ms);
  EXPECT_EQ(hint(), lang("guid_btn_zhengzhan"));
}

TEST_F(CityScreen, aLessonThatIsLeftUndoneIsOfferedAgain) {
  followGuide();
  model<GuideModel>().setGuidArr({{.questId = GuidActionId::VisitHome, .actionId = GuidActionId::VisitHome}});
  enter();
  tapOn("btn_chengzrwbutton");
  stage.pass(500ms);
  EXPECT_FALSE(sees("btn_chengzrwbutton"));
  tapOn("img_JZ_TieJiangPu");
  ASSERT_TRUE(comes("con_products"));
  close(PRODUCE);
  EXPECT_EQ(hint(), lang("guid_home"));
}

// Whole minutes are counted first, then the half hours begun, with 1 as the least. 31 minutes cost
// 2, but a moment less counts as 30 and costs 1.
TEST(ProductInfoTest, eachHalfHourThatHasBegunCostsGold) {
  for (const auto& [minutes, price] :
       std::map<int64_t, int>{{0, 1}, {10, 1}, {30, 1}, {31, 2}, {60, 2}, {61, 3}, {240, 8}})
    EXPECT_EQ(priceToFinish(minutes * MINUTE), price) << minutes;
  EXPECT_EQ(priceToFinish(31 * MINUTE - 1), 1);
  EXPECT_EQ(priceToFinish(-HOUR), 1);
}

// The product's times are in seconds: 28800 in steps of 3600 makes 8 pieces of 100 each. 59
// minutes hold none, 150 minutes hold two, hence 200.
TEST(ProductInfoTest, onlyWholePiecesCanBeHarvestedEarly) {
  ProductInfo crop;
  crop.timeLimit = 28800;
  crop.timeUnit = 3600;
  EXPECT_EQ(crop.harvest(800, 59 * MINUTE), 0);
  EXPECT_EQ(crop.harvest(800, 150 * MINUTE), 200);
  EXPECT_EQ(crop.harvest(800, 8 * HOUR), 800);
  // A unit of 0 or less, or one longer than the run, cannot divide it, so nothing is given before
  // the end.
  for (const int wrong : {0, -1, 28801}) {
    crop.timeUnit = wrong;
    EXPECT_EQ(crop.harvest(800, 7 * HOUR), 0) << "a run without pieces is one";
    EXPECT_EQ(crop.harvest(800, 8 * HOUR), 800);
  }
}
