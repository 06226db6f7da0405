/*
 * Plays the campaign's maps from the player's place to the story, reward or next map that a win
 * brings. stand() writes progress into the user model, openMap() shows a map, and win() hands over
 * the message that the server would send after a battle. What follows comes in a fixed order:
 * rewards, then the story, then the new points, and some steps wait for a touch, which tapsUntil()
 * and listen() supply. The tests check that order, also when the map is closed or the line breaks
 * in between.
 */
#include <gmock/gmock.h>

#include "game/award/RewardVo.h"
#include "game/campaign/AfterWin.h"
#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/ChallengePointInfo.h"
#include "game/campaign/InstanceEnemyInfoPanel.h"
#include "game/campaign/InstanceMapView.h"
#include "game/campaign/InstanceModel.h"
#include "game/campaign/StorylineMapInfo.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/formation/FormationModel.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroExtractModel.h"
#include "game/main/MainButtons.h"
#include "game/main/NewFunctions.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/ModuleSpec.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

// The maps of the campaign as a player sees and taps them; what the server would say is handed over.
class CampaignMap : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    // Wins are followed up by listeners that this call sets up; without it win() would change the
    // progress but no story or map would come of it.
    followWins();
  }

  // Where the player stands, with all points before it and those that opened with it.
  void stand(int map, int point, int lastOpen, int level = 5) {
    user.userVo.level = level;
    std::vector<int> open;
    // Relies on ids that rise along the map: standing at 20013 with 20016 as the last open one
    // takes in everything up to 20016. Call it before openMap(), which shows what is written here.
    for (const int id : table<StorylineMapInfo>().find(map)->allPoint)
      if (id <= lastOpen) open.push_back(id);
    user.userStorylineVo = {map, point, open, false};
  }
  InstanceMapView& openMap(int map) {
    open(STORYLINE, map);
    // Both conditions are needed when another map was open before: its view may still be there
    // while the data already belongs to the new one, or the other way round.
    EXPECT_TRUE(soon([map] { return !all<InstanceMapView>(mainView()).empty() && shownMap() == map; }));
    return *all<InstanceMapView>(mainView()).front();
  }
  static int shownMap() { return model<InstanceDataMotor>().mapData().mapId; }

  static void win(int map, int next, const std::string& opened) {
    msg::NextNodesResMsg progress;
    progress.set_battletype(BattleType::Storyline);
    progress.set_chapterid(map);
    progress.set_nodeid(next);
    progress.set_currentlyids(opened);
    handle(progress);
    // The message alone just stores the progress; this is the step that a finished battle would
    // take to put it into effect.
    model<InstanceModel>().applyNextNodes();
  }
  // What introduces itself waits for a touch.
  template <class Condition>
  bool tapsUntil(Condition condition) {
    // Taps before each look, so the touch that fulfils the condition is the last one and nothing
    // behind it is tapped by accident.
    return soon([&] {
      tap({400, 200});
      return condition();
    });
  }
  void listen() {
    // Waiting for the opening first matters: a dialogue that has not come yet would otherwise pass
    // for one that is over.
    EXPECT_TRUE(tapsUntil([] { return isOpen(STORY_DIALOGUE); }));
    EXPECT_TRUE(tapsUntil([] { return !isOpen(STORY_DIALOGUE); }));
  }

  static const InstancePointData& point(int id) { return *model<InstanceDataMotor>().getPointData(id); }
  // The flag is chosen by a pointer to member, and the ids keep the order of the map's data, on
  // which the ElementsAre checks rely.
  static std::vector<int> pointsThat(bool InstancePointData::*flag) {
    std::vector<int> ids;
    for (const InstancePointData& each : model<InstanceDataMotor>().pointsData())
      if (each.*flag) ids.push_back(each.pointId);
    return ids;
  }

  UserModel& user = model<UserModel>();
};

}  // namespace

TEST_F(CampaignMap, opensWhereThePlayerStands) {
  stand(301, 20013, 20013);
  EXPECT_EQ(openMap(301).corner(), (Point{420, 30}));
  // The ids run from 20001, so an open 20013 makes thirteen points.
  EXPECT_THAT(pointsThat(&InstancePointData::ifVisible), SizeIs(13));
  EXPECT_THAT(pointsThat(&InstancePointData::ifClick), SizeIs(13));
  EXPECT_THAT(pointsThat(&InstancePointData::ifShowPop), ElementsAre(20013));

  // The two looks, after 5.9 and 6.1 seconds, close in on the moment when the name goes.
  stage.pass(5900ms);
  EXPECT_TRUE(sees("img_tiao")) << "its name";
  stage.pass(200ms);
  EXPECT_FALSE(sees("img_tiao"));
}

TEST_F(CampaignMap, opensWhereSomebodyStandsWhenAllAreBeaten) {
  // The player is already on map 303, so nobody on 302 is next. The map must still scroll to a
  // place with somebody in it: 800 by 450 is the part in view.
  stand(303, 20052, 20052);
  const Point corner = openMap(302).corner();
  EXPECT_TRUE((Rect{0, 0, 800, 450}).contains(point(20049).position - corner));
}

TEST_F(CampaignMap, aNewPlayerReadsItsNameWhenHeIsBackFromTheFirstBattle) {
  stand(301, 20001, 20001, 1);
  user.userStorylineVo.storylineOpenMovieFlag = true;
  openMap(301);
  EXPECT_TRUE(tapsUntil([] { return isOpen(BATTLE); }));
  const auto isRead = [] {
    const Node* name = find("img_tiao");
    // The name fades together with its parent, so a node that exists may still be transparent;
    // fully shown means an alpha of 1.
    return name && name->parent()->alpha() == 1;
  };
  stage.pass(3s);
  EXPECT_FALSE(isRead());
  close(BATTLE);
  EXPECT_TRUE(soon(isRead));
}

TEST_F(CampaignMap, whoeverIsTappedOffersTheOneWayThatThereIs) {
  constexpr int TRAINING = 37;
  model<UserModel>().userVo.openMainIconButtonIds = {TRAINING};
  // Beaten, current and locked points are compared on the map where he stands, then a point on a
  // map that he has left. The last two differ just in the level: at 80 he is sent to practise, at
  // 81 he may attack.
  const struct {
    int map, stands, level, point;
    const char* way;
  } cases[] = {{301, 20013, 5, 20013, "btn_attack"},    {301, 20013, 5, 20012, "btn_refight"},
               {301, 20013, 5, 20014, "btn_see"},       {302, 20030, 12, 20013, "btn_refight"},
               {328, 20570, 80, 20570, "btn_practise"}, {328, 20570, 81, 20570, "btn_attack"}};
  for (const auto& [map, stands, level, tapped, way] : cases) {
    SCOPED_TRACE(way + (" at " + std::to_string(tapped)));
    stand(map, stands, stands, level);
    openMap(tapped == 20570 ? 328 : 301);
    openEnemyInfoPanel(point(tapped));
    for (const char* button : {"btn_attack", "btn_refight", "btn_see", "btn_practise"})
      EXPECT_EQ(sees(button), button == std::string(way)) << button;
    tapOn("btn_guanbibutton");
  }
}

TEST_F(CampaignMap, theTaskStandsStillBesideAnEnemyWhoseWordsRiseAndSink) {
  // Gives the guide a task to show; without it there would be no button beside the enemy.
  model<GuideModel>().setGuidArr({{GuidActionId::LightBookStar, GuidActionId::LightBookStar, 0}});
  stand(303, 20055, 20055, 19);
  openMap(303);
  stage.pass(8s);  // until its name has gone
  ASSERT_TRUE(sees("btn_chengzrwbutton"));
  int changes = 0;
  bool isPointedAt = hintInSight().has_value();
  for (const auto end = stage.clock().now() + 3000; stage.clock().now() < end; stage.step())
    changes += std::exchange(isPointedAt, hintInSight().has_value()) != isPointedAt;
  EXPECT_EQ(changes, 0);
}

TEST_F(CampaignMap, theFirstWinLeadsToTheFirstHero) {
  stand(301, 20001, 20001, 1);
  openMap(301);
  win(301, 20002, "20002");
  listen();
  EXPECT_TRUE(tapsUntil([] { return isOpen(HERO_EXTRACT); }));
  EXPECT_TRUE(comes("lb_coinmiefen"));
  // The server has already opened 20002, but the map holds it back until the hero's panel is
  // closed.
  EXPECT_THAT(pointsThat(&InstancePointData::ifVisible), ElementsAre(20001)) << "he is still sought";
  tapOn("btn_guanbibutton");
  stage.pass(100ms);
  EXPECT_THAT(pointsThat(&InstancePointData::ifVisible), ElementsAre(20001, 20002));
}

TEST_F(CampaignMap, theFirstHeroMayBeFoundAgainstTheGuidesAdvice) {
  GuideModel& guide = model<GuideModel>();
  guide.setGuidArr({{GuidActionId::FirstSearch, GuidActionId::FirstSearch, 0}});
  stand(301, 20001, 20001, 1);
  openMap(301);
  win(301, 20002, "20002");
  listen();
  // Sends the event itself on each call, since it can be heard before anybody was found. The first
  // round shows that the event alone opens nothing; it takes isSomebodyNew as well.
  const auto isNextThere = [] {
    emit(GetHeroSuccess{});
    return pointsThat(&InstancePointData::ifVisible) == std::vector{20001, 20002};
  };
  stage.pass(3s);
  EXPECT_FALSE(isNextThere()) << "nobody was found";
  guide.isSomebodyNew = true;
  EXPECT_TRUE(tapsUntil(isNextThere)) << "for gold, and the lesson means coins";
}

TEST_F(CampaignMap, aWinTellsItsStoriesAndOpensWhatComesNext) {
  stand(301, 20002, 20002);
  openMap(301);
  std::vector<int> functions;
  // Declared after the list that its handler fills, so it is destroyed first and the handler can't
  // outlive the list.
  const Owner listener;
  on<OpenFunctionIcon>(listener,
                       [&](const OpenFunctionIcon& opened) { functions.push_back(opened.button.id); });

  // Three points open but 20003 is the next one to fight: all three become visible, while 20004
  // and 20005 can't be clicked yet.
  win(301, 20003, "20003,20004,20005");
  EXPECT_THAT(pointsThat(&InstancePointData::ifVisible), ElementsAre(20001, 20002))
      << "the story comes first";
  user.userVo.openMainIconButtonIds.push_back(1);  // his line breaks meanwhile, and the next login knows it
  listen();
  EXPECT_THAT(functions, ElementsAre(1)) << "what is new is shown to him all the same";
  // The login has entered the button already, and the win must not enter it a second time.
  EXPECT_EQ(std::ranges::count(user.userVo.openMainIconButtonIds, 1), 1);
  EXPECT_TRUE(tapsUntil([] { return isOpen(STORY_DIALOGUE); }))
      << "and another one when the points are there";
  EXPECT_THAT(pointsThat(&InstancePointData::ifVisible), ElementsAre(20001, 20002, 20003, 20004, 20005));
  listen();
  EXPECT_EQ(point(20003).speakPopup, "有饭吃，谁愿意造反？");
  EXPECT_THAT(pointsThat(&InstancePointData::ifShowPop), ElementsAre(20003));
  EXPECT_THAT(pointsThat(&InstancePointData::ifClick), ElementsAre(20001, 20002, 20003));

  stage.pass(2s);
  const Rect figure = find("20004")->bounds(stage);
  tap({figure.center().x, figure.bottom() - 4});  // his neighbour's bubble covers the rest
  EXPECT_FALSE(sees("btn_attack"));
  tapOn("20003");
  EXPECT_TRUE(sees("btn_attack"));
}

// Some servers tell after each fight where the player stands.
TEST_F(CampaignMap, whoeverStaysWhereHeIsHasWonNothing) {
  // The message names the point where he stands and opens nothing, so neither story nor button may
  // follow from it.
  stand(301, 20002, 20002);
  openMap(301);
  win(301, 20002, "");
  stage.pass(2s);
  EXPECT_FALSE(isOpen(STORY_DIALOGUE) || isOpen(HERO_EXTRACT));
  EXPECT_THAT(user.userVo.openMainIconButtonIds, IsEmpty());
  EXPECT_THAT(pointsThat(&InstancePointData::ifShowPop), ElementsAre(20002));
}

TEST_F(CampaignMap, whatAWinBringsComesBeforeItsStory) {
  stand(301, 20013, 20013);
  openMap(301);
  win(301, 20014, "20014");
  // The reward opens right after the win, before the story has had its turn, and the story has to
  // stand back. The level-up joins the queue behind it.
  open(REWARD, std::make_shared<const RewardVo>());
  ASSERT_TRUE(comes("btn_quedingbutton"));
  stage.pass(1s);
  EXPECT_FALSE(isOpen(STORY_DIALOGUE));
  open(LEVEL_UP);
  tapOn("btn_quedingbutton");
  stage.pass(1s);
  EXPECT_TRUE(isOpen(LEVEL_UP));
  EXPECT_FALSE(isOpen(STORY_DIALOGUE));
  tap(*find("20012"));
  EXPECT_FALSE(sees("btn_refight")) << "nobody marches off meanwhile";
  // Nobody taps here: the level-up goes by itself and makes room for the story.
  EXPECT_TRUE(soon([] { return isOpen(STORY_DIALOGUE); }));
  EXPECT_FALSE(isOpen(LEVEL_UP));
}

// 20029 is the last point of its map, so the next one, 20030, belongs to 302. The story of the won
// point comes first, then the button that leads on, then the story of the new map.
TEST_F(CampaignMap, theLastWinLeadsToTheNextMapWithItsStoryOnce) {
  stand(301, 20029, 20029, 12);
  openMap(301);
  win(302, 20030, "20030");
  listen();
  EXPECT_TRUE(tapsUntil([] { return sees("btn_enter"); }));
  tapOn("btn_enter");
  EXPECT_TRUE(soon([] { return shownMap() == 302 && isOpen(STORY_DIALOGUE); }));
  listen();
  // Built in the form in which sent() lists its requests, so the two can be compared. It must
  // appear once, and not again when the map is opened a second time.
  const std::string seen = "3 " + hex(encode(request(Ask::StorySeen)));
  EXPECT_THAT(sent(), Contains(seen).Times(1));
  openMap(302);
  stage.pass(1s);
  EXPECT_FALSE(isOpen(STORY_DIALOGUE));
  EXPECT_THAT(sent(), Not(Contains(seen)));

  openMap(301);
  // The win belongs to 302 while 301 is on view, so it gives no reason to lead him on from here.
  win(302, 20031, "20031");
  stage.pass(1s);
  EXPECT_FALSE(sees("btn_enter")) << "this one has led him on from no map";
}

TEST_F(CampaignMap, theChallengesOpenWithTheirFirstMap) {
  constexpr int AMBUSH = 20059, CITY = 9, CHALLENGES = 22, EARLY = 12;
  const ChallengeMapInfo& first = *table<ChallengeMapInfo>().begin();
  // Makes sure of the premise first: a player of level 12 can enter the first challenge map and
  // all of its points, so the button does not open in vain.
  EXPECT_LE(first.openLv, EARLY);
  for (const int each : first.allPoint) EXPECT_LE(table<ChallengePointInfo>().find(each)->unlockLevel, EARLY);
  stand(303, AMBUSH, AMBUSH, EARLY);
  user.userVo.openMainIconButtonIds = {CITY};
  openMap(303);
  win(303, AMBUSH + 1, "20060");
  EXPECT_TRUE(soon([] { return isFunctionIntroduced(); }));
  EXPECT_THAT(user.userVo.openMainIconButtonIds, ElementsAre(CITY, CHALLENGES));
  EXPECT_TRUE(tapsUntil([] { return !isFunctionIntroduced(); }));
  // Open and visible are two things: the button now belongs to the player, but this map does not
  // show it.
  EXPECT_TRUE(isButtonOpen("btn_tiaozhan"));
  EXPECT_FALSE(sees("btn_tiaozhan")) << "this map never has it: it flew home";
}

TEST_F(CampaignMap, theLastWinOfAllTellsTheEnding) {
  stand(328, 20570, 20570, 90);
  openMap(328);
  // No next point and nothing opened mean that the campaign is over. The last enemy stays
  // clickable, without a bubble, and the button leads to the choice of maps.
  win(328, 0, "");
  listen();
  EXPECT_TRUE(tapsUntil([] { return sees("btn_enter"); }));
  EXPECT_THAT(pointsThat(&InstancePointData::ifShowPop), IsEmpty());
  EXPECT_TRUE(point(20570).ifClick) << "whoever likes to fights there again";
  EXPECT_EQ(all<Image>(*find("btn_enter")).front()->picture().area,
            partOf("btn_again", "UIResFightPass").area)
      << "no next chapter is promised";
  tapOn("btn_enter");
  EXPECT_TRUE(soon([] { return isOpen(STORYLINE_SELECT); }));
}

TEST_F(CampaignMap, aWinWhoseMapHasGoneGoesOnAllTheSame) {
  for (const bool isGoneBefore : {true, false}) {
    // Both rounds share one user, so the button from the first must go, or the second would find
    // it there and prove nothing.
    user.userVo.openMainIconButtonIds.clear();
    stand(301, 20002, 20002);
    openMap(301);
    // In the first round the map is gone before the win arrives, in the second it closes right
    // after; the stories and the new button must come either way.
    if (isGoneBefore) open(HOME);  // while the server still decides
    win(301, 20003, "20003,20004,20005");
    if (!isGoneBefore) open(HOME);
    listen();  // to both stories
    EXPECT_THAT(user.userVo.openMainIconButtonIds, ElementsAre(1));
    openMap(301);
    EXPECT_THAT(pointsThat(&InstancePointData::ifShowPop), ElementsAre(20003));
  }
}

TEST_F(CampaignMap, theLineUpShowsTheSoldiersOfTheFight) {
  // The points up to 20016 are open, but the fight has to take its stronghold from the point that
  // was tapped.
  stand(301, 20013, 20016);
  openMap(301);
  tapOn("20013");
  tapOn("btn_attack");
  const Fight& fight = model<FormationModel>().fight;
  EXPECT_EQ(fight.stronghold, 20013);
  std::vector<int> soldiers;
  // Picks out the enemies that share one hero id. Both must have 1760, so a bonus counted for the
  // first alone would show up here.
  for (const FormationVo& enemy : fight.enemies)
    if (enemy.heroId == 1025) soldiers.push_back(enemy.hp);
  EXPECT_THAT(soldiers, ElementsAre(1760, 1760)) << "those of one name share what the first one adds";
}
