/*
 * Plays the challenge screens: the list of maps, the map with its challengers, and the rules on
 * level, runs left and morale. stand() writes the player's level and place into UserModel, a
 * screen is opened, and the server's part comes in through answer() or win(). The tests then look
 * at the nodes on the stage, at the points in InstanceDataMotor and at the requests that sent()
 * returns.
 */
#include "engine/controls/Label.h"
#include "game/award/RewardVo.h"
#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/ChallengeModel.h"
#include "game/campaign/ChallengePointInfo.h"
#include "game/campaign/ChallengeSelectMapData.h"
#include "game/campaign/InstanceDataMotor.h"
#include "game/campaign/InstanceMapView.h"
#include "game/core/Language.h"
#include "game/guide/GuideModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"
#include "proto/campaign.pb.h"
#include "tests/subjects/PlayedScreen.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

constexpr int PEACH_GARDEN = 1, HUNTING_GROUND = 2;

void stand(int level, int map, int point) {
  UserModel& user = model<UserModel>();
  user.userVo.level = level;
  user.userChallengeVo.challengeMapId = map;
  user.userChallengeVo.challengeNowPointId = point;
}

msg::ChallengeListResMsg listOf(int map, int point, int runsLeft) {
  msg::ChallengeListResMsg list;
  msg::ChallengeInfo& info = *list.add_list();
  info.set_chapterid(map);
  info.set_nodeid(point);
  info.set_lefttimes(runsLeft);
  return list;
}

// "f" finished, "o" the player's own, "x" not yet to be entered, "L" for a higher level, "-" nothing.
std::string looksOf(const std::vector<ChallengeSelectMapData>& rows) {
  std::string looks;
  for (const ChallengeSelectMapData& row : rows) {
    const bool isLocked = row.mapInfo && row.mapInfo->openLv > model<UserModel>().userVo.level;
    // The order matters. A row without a map is settled first, and a lock outranks the flags:
    // level 48 on map 7 gives ffffffL, although the player has reached that map.
    looks += !row.mapInfo ? '-' : isLocked ? 'L' : row.ifFinish ? 'f' : row.ifNoEnter ? 'x' : 'o';
  }
  return looks;
}

class ChallengeScreen : public PlayedScreen {
 protected:
  // Builds a request in the form that sent() returns, so the two can be compared as text.
  static std::string asks(int what) { return "3 " + hex(encode(request(what))); }

  void openMap(int map) {
    open(CHALLENGE, map);
    // A failed ASSERT leaves just this helper; the test that called it goes on.
    ASSERT_TRUE(soon([this] { return stage.find("btn_challengeMapSelect") != nullptr; }));
  }

  // As the reward panel does when it is taken.
  static void win(int map, int point, int foughtMap, int nextThere, int runsLeft) {
    msg::NextNodesResMsg next;
    next.set_battletype(BattleType::Challenge);
    next.set_chapterid(map);
    next.set_nodeid(point);
    next.set_rechapterid(foughtMap);
    next.set_renodeid(nextThere);
    next.set_lefttimes(runsLeft);
    handle(next);
    // The models move on before RewardExit goes out, so whoever answers the event reads the new
    // place.
    model<InstanceModel>().applyNextNodes();
    emit(RewardExit{});
  }

  // Those who can be fought, each with his bubble.
  static std::vector<int> challengers() {
    std::vector<int> ids;
    for (const InstancePointData& point : model<InstanceDataMotor>().pointsData()) {
      // These checks run with each call: a point can be tapped exactly when it has its bubble.
      EXPECT_TRUE(point.ifVisible);
      EXPECT_EQ(point.ifClick, point.ifShowPop);
      if (point.ifClick) ids.push_back(point.pointId);
    }
    return ids;
  }
};

}  // namespace

TEST_F(Playing, theListOfChallengesShowsWhatTheLevelHasOpened) {
  // Maps are listed up to the first one above the player's level, and blanks fill the rows to six
  // or twelve: level 20 on map 2 gives one finished map, one locked and four blanks. chosen counts
  // from 0. It is the player's own map, or the last finished one where his own is locked or past
  // the end, unless toShow names another: map 2 gives row 1.
  struct {
    int level, map;
    std::optional<int> toShow;
    const char* looks;
    int chosen;
  } const cases[] = {{62, 4, {}, "fffoxxxxL---", 3},  {99, 4, 2, "fffoxxxxx---", 1},
                     {99, 10, {}, "fffffffff---", 8}, {48, 7, {}, "ffffffL-----", 5},
                     {20, 2, {}, "fL----", 0},        {10, 1, {}, "oL----", 0}};
  for (const auto& each : cases) {
    stand(each.level, each.map, 1);
    const auto rows = listChallengeMaps();
    EXPECT_EQ(looksOf(rows), each.looks);
    EXPECT_EQ(rowToShow(rows, each.toShow), each.chosen) << each.looks;
  }
}

TEST_F(ChallengeScreen, theListIsAskedForOnceInEachLogin) {
  stand(25, HUNTING_GROUND, 8);
  open(CHALLENGE_SELECT);
  // sent() hands over what has gone out since the last call, so the empty result further down
  // proves that opening the list again asks nothing.
  EXPECT_THAT(sent(), ElementsAre(asks(Ask::Challenges)));
  EXPECT_FALSE(stage.find("btn_go"));
  answer(listOf(PEACH_GARDEN, -1, 0));
  ASSERT_TRUE(soon([this] { return stage.find("btn_go") != nullptr; }));
  close(CHALLENGE_SELECT);
  open(CHALLENGE_SELECT, PEACH_GARDEN);
  ASSERT_TRUE(soon([this] { return stage.find("btn_go") != nullptr; }));
  EXPECT_THAT(sent(), IsEmpty());

  tapOn("btn_go");
  EXPECT_TRUE(isOpen(CHALLENGE_SELECT)) << "no run is left";
  emit(UserLoginDataOk{});
  // A login may send other requests too, hence Contains and not ElementsAre.
  EXPECT_THAT(sent(), Contains(asks(Ask::Challenges))) << "an open list shows what the server says now";
  answer(listOf(PEACH_GARDEN, -1, 1));
  EXPECT_EQ(textOf("lb_leftTimes"), "1");
}

// The way there ends here, and no arrow leads away again.
TEST_F(ChallengeScreen, theTutorialWantsAFight) {
  constexpr int LESSON = GuidActionId::OpenChallenges;
  model<GuideModel>().setGuidArr({{LESSON, LESSON, 0}});
  model<GuideModel>().currentGuidId = LESSON;
  model<ChallengeModel>().setMapValueMap({});
  stand(20, PEACH_GARDEN, 1);
  openMap(PEACH_GARDEN);
  stage.pass(1s);
  EXPECT_EQ(hint(), lang("guidtiaozhan2"));
  obey();
  EXPECT_TRUE(sees("btn_attack"));
}

TEST_F(ChallengeScreen, nobodyPointsAtSomebodyWhoIsNotThere) {
  constexpr int LESSON = GuidActionId::OpenChallenges, ELSEWHERE = 99;
  model<GuideModel>().setGuidArr({{LESSON, LESSON, 0}});
  model<ChallengeModel>().setMapValueMap({});
  stand(20, PEACH_GARDEN, ELSEWHERE);
  openMap(PEACH_GARDEN);
  stage.pass(1s);
  EXPECT_FALSE(hintInSight());
}

TEST_F(ChallengeScreen, aMapThatIsShutSaysWhatIsLacking) {
  const auto says = [this](const std::string& word) {
    const bool isSaid = soon([&] { return reads(word); });
    // The box is closed even if the words did not come, so that it does not cover the next step.
    if (Node* ok = find("btn_ok")) tap(*ok);
    return isSaid;
  };
  // An empty set of values counts as a list received, so btn_go comes without an answer from the
  // server.
  model<ChallengeModel>().setMapValueMap({});
  stand(19, HUNTING_GROUND, 8);
  open(CHALLENGE_SELECT, HUNTING_GROUND);
  ASSERT_TRUE(comes("btn_go"));
  stage.pass(500ms);
  tapOn("btn_go");
  EXPECT_TRUE(says(lang("instanceChallengeMapLevel", {{"lv", 25}})));
  close(CHALLENGE_SELECT);

  // Before, the map was reached but level 19 fell short of 25. Now the level is enough and the
  // player still stands on the first map, so the other message is due.
  stand(25, PEACH_GARDEN, 1);
  open(CHALLENGE_SELECT);
  ASSERT_TRUE(comes("btn_go"));
  stage.pass(500ms);
  for (const Label* name : all<Label>(stage))
    if (name->text() == "江东猎场") tap(*name);
  stage.pass(500ms);
  EXPECT_FALSE(find("btn_ok")) << "what it brings is to be read";
  tapOn("btn_go");
  EXPECT_TRUE(says(lang("instanceChallengeMapNotOpen")));
}

TEST_F(ChallengeScreen, whatTheySayEndsOnTheScreen) {
  for (const ChallengeMapInfo& map : table<ChallengeMapInfo>()) {
    holdMap<ChallengePointInfo>(BattleType::Challenge, map);
    auto& land = stage.root().add<InstanceMapView>();
    land.moveTo({200, 60});
    for (const int point : map.allPoint) {
      // The bounds are in stage coordinates, so the view's offset of 200 is counted in.
      const Rect call = land.callOf(point).bounds(stage);
      EXPECT_TRUE(call.x >= 0 && call.right() <= stage.width()) << point;
    }
    land.remove();
  }
}

TEST_F(ChallengeScreen, eachWinLeadsOnAndTheLastOneBackToTheList) {
  stand(25, PEACH_GARDEN, 6);
  model<ChallengeModel>().setMapValueMap({});
  openMap(PEACH_GARDEN);
  EXPECT_THAT(challengers(), ElementsAre(6));
  win(PEACH_GARDEN, 7, PEACH_GARDEN, 7, 1);
  EXPECT_THAT(challengers(), ElementsAre(7));
  EXPECT_FALSE(isOpen(CHALLENGE_SELECT));

  // The win that ends the first map moves the player to the second, while -1 and 0 say that the
  // first has no next point and no run. That leaves nobody to fight and brings up the list.
  win(HUNTING_GROUND, 8, PEACH_GARDEN, -1, 0);
  EXPECT_THAT(challengers(), IsEmpty());
  ASSERT_TRUE(soon([this] { return stage.find("lb_leftTimes") != nullptr; }));
  EXPECT_EQ(textOf("lb_leftTimes"), "0");

  answer(listOf(PEACH_GARDEN, -1, 1));  // as the server tells it at midnight
  EXPECT_EQ(textOf("lb_leftTimes"), "1");
  // With a run left, -1 means a fresh start, so the first challenger can be fought again.
  EXPECT_THAT(challengers(), ElementsAre(1));
}

// Other servers leave him on the last map when he has won it.
TEST_F(ChallengeScreen, theLastMapEndsToo) {
  constexpr int MAP = 9, LAST = 63;
  stand(99, MAP, LAST);
  model<ChallengeModel>().setMapValueMap({});
  openMap(MAP);
  // The player's place does not change with this win, so the end of the map has to be read from -1
  // and 0 and not from a higher map number.
  win(MAP, LAST, MAP, -1, 0);
  EXPECT_THAT(challengers(), IsEmpty());
  EXPECT_TRUE(soon([] { return isOpen(CHALLENGE_SELECT); }));
  answer(listOf(MAP, -1, 0));
  EXPECT_THAT(challengers(), IsEmpty());
}

TEST_F(ChallengeScreen, aMapThatIsNoneLeavesTheSceneAsItIs) {
  openMap(PEACH_GARDEN);
  open(CHALLENGE, 10);  // where the player stands who has finished the ninth
  stage.pass(1s);
  EXPECT_TRUE(stage.find("btn_challengeMapSelect"));
  EXPECT_EQ(model<InstanceDataMotor>().mapData().mapId, PEACH_GARDEN);
}

TEST_F(ChallengeScreen, whoeverIsTiredDoesNotFight) {
  stand(20, PEACH_GARDEN, 1);
  openMap(PEACH_GARDEN);
  const struct {
    int morale, most;
    bool fights;
  } cases[] = {{0, 0, true}, {0, 30, false}, {1, 30, true}};  // in the first, nobody has told him of any
  for (const auto& [morale, most, fights] : cases) {
    model<UserModel>().updateMorale(morale, most);
    tapOn("1");
    tapOn("btn_attack");
    stage.pass(100ms);
    EXPECT_EQ(isOpen(ZHENGFA), fights);
    close(ZHENGFA);
    stage.pass(500ms);
    // A refusal leaves a box on the screen, which must be closed before the next round taps the
    // map.
    if (fights) continue;
    EXPECT_EQ(textOf("lb_txt"), "士气不足，请先休整。");
    EXPECT_THAT(sent(), IsEmpty());
    tapOn("btn_ok");
  }
}

TEST_F(ChallengeScreen, moraleIsBoughtWhenItIsLackingAndCanBePaid) {
  stand(20, PEACH_GARDEN, 1);
  openMap(PEACH_GARDEN);
  UserModel& user = model<UserModel>();
  // The rows show the order of the checks, which come after the player has confirmed: full morale,
  // then purchases used, then gold. The first row would fail all three and is told of the full
  // morale; the second would fail two. 19 gold is one short, and 20 is just enough.
  const struct {
    int morale, bought, gold;
    const char* answer;  // none: it is bought
  } cases[] = {{30, 1, 0, "buyMoraleHadFull"},
               {29, 1, 0, "buyMoraleTimeNotEnough"},
               {29, 0, 19, "goldBuyNotice"},
               {29, 0, 20, nullptr}};
  for (const auto& [morale, bought, gold, notice] : cases) {
    user.updateMorale(morale, 30);
    user.userVo.goldCoin = gold;
    model<VipModel>().addVipFunc(VipFunc::BuyMorale, bought);
    EXPECT_EQ(textOf("lb_morale"), std::to_string(morale));
    tapOn("btn_buyMorale");
    stage.pass(100ms);
    EXPECT_THAT(textOf("lb_infomation"), HasSubstr("购买士气"));
    tapOn("btn_quedingbutton");
    stage.pass(100ms);
    if (notice) {
      EXPECT_EQ(textOf("lb_infomation"), lang(notice));
      EXPECT_THAT(sent(), IsEmpty());
      // The notice has to go before the next round taps btn_buyMorale.
      removeAlert();
      stage.step();
    } else {
      EXPECT_FALSE(isAlertOpen());
      EXPECT_THAT(sent(), ElementsAre(asks(Ask::BuyMorale)));
    }
  }
}
