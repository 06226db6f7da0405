/*
 * Checks how a reported win moves the player's place in the storyline and the challenges. A
 * NextNodesResMsg enters through handle() and is held by InstanceModel until applyNextNodes()
 * writes it to UserModel and ChallengeModel; some tests skip that path and call updateData()
 * themselves. The tests set the models by hand and read them back, and open no screen.
 */
#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/ChallengeModel.h"
#include "game/campaign/InstanceModel.h"
#include "game/campaign/StorylineMapInfo.h"
#include "game/player/UserModel.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/connection.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class CampaignTest : public Playing {
 protected:
  // Both are references into the shared model, so assigning to storyline replaces the state that
  // the handlers write to.
  UserModel& user = model<UserModel>();
  UserStorylineVo& storyline = user.userStorylineVo;
};

}  // namespace

TEST_F(CampaignTest, aWinOpensTheNextPoints) {
  storyline = {.storylineMapId = 1, .storylineNowPointId = 102, .storylineOpenPointIdList = {101, 102}};
  EXPECT_FALSE(storyline.checkIfCanBattlePoint(1, 103));
  // 101 is missing from the new list and yet stays open: on the same map, new points join the old
  // ones.
  storyline.updateData(1, 103, {103});
  EXPECT_TRUE(storyline.checkIfCanBattlePoint(1, 101));
  EXPECT_TRUE(storyline.checkIfCanBattlePoint(1, 103));
  EXPECT_FALSE(storyline.checkIfCanBattlePoint(1, 104));
  EXPECT_FALSE(storyline.storylineOpenMovieFlag);
}

TEST_F(CampaignTest, theNextMapBeginsAnew) {
  note<UserStorylineDataChange, UserStorylineFinishMap>();
  storyline = {.storylineMapId = 1, .storylineNowPointId = 103, .storylineOpenPointIdList = {101, 102, 103}};
  storyline.updateData(2, 201, {201});
  EXPECT_THAT(storyline.storylineOpenPointIdList, ElementsAre(201));
  EXPECT_TRUE(storyline.storylineOpenMovieFlag);
  EXPECT_THAT(heard, ElementsAre("UserStorylineDataChange", "UserStorylineFinishMap"));
  // Map 1 lies below the current map 2, so the open list does not matter there, and even 999
  // passes.
  EXPECT_TRUE(storyline.checkIfCanBattlePoint(1, 999)) << "maps that are done stay open";

  storyline.updateData(3, 301);
  EXPECT_THAT(storyline.storylineOpenPointIdList, ElementsAre(301));
}

TEST_F(CampaignTest, whoHasWonAllMayFightAnywhere) {
  const int last = table<StorylineMapInfo>().highest().mapId;
  // Point 0, point -1 and a map past the table are three ways to say that nothing is left. The map
  // must stay at last, and 103, which the open list lacks, has to pass.
  for (const auto& [map, point] : {std::pair(last, 0), {last, -1}, {last + 1, 7}}) {
    storyline = {.storylineMapId = last, .storylineNowPointId = 102, .storylineOpenPointIdList = {101, 102}};
    msg::NextNodesResMsg next;
    next.set_battletype(BattleType::Storyline);
    next.set_chapterid(map);
    next.set_nodeid(point);
    handle(next);
    model<InstanceModel>().applyNextNodes();
    EXPECT_EQ(storyline.storylineMapId, last);
    EXPECT_TRUE(storyline.checkIfCanBattlePoint(last, 103)) << map << " " << point;
  }
}

TEST_F(CampaignTest, progressWaitsForTheReward) {
  storyline = {.storylineMapId = 301, .storylineNowPointId = 101, .storylineOpenPointIdList = {101}};
  msg::NextNodesResMsg next;
  next.set_battletype(BattleType::Storyline);
  next.set_chapterid(301);
  next.set_nodeid(102);
  next.set_currentlyids("102,103");
  handle(next);
  EXPECT_EQ(storyline.storylineNowPointId, 101);
  // The second call finds no win waiting and must leave the result as it is.
  for (int i = 0; i < 2; ++i) model<InstanceModel>().applyNextNodes();
  EXPECT_EQ(storyline.storylineNowPointId, 102);
  EXPECT_THAT(storyline.storylineOpenPointIdList, ElementsAre(101, 102, 103));

  next.set_nodeid(103);
  next.clear_currentlyids();
  handle(next);
  // Nobody calls applyNextNodes() this time; the win has to take effect by itself within the
  // second.
  stage.pass(1s);
  EXPECT_EQ(storyline.storylineNowPointId, 103) << "he has taken the reward before";
}

TEST_F(CampaignTest, whatIsToldWhileTheRewardWaitsIsNewer) {
  msg::NextNodesResMsg won;
  won.set_battletype(BattleType::Challenge);
  won.set_chapterid(3);
  won.set_nodeid(301);
  won.set_rechapterid(2);
  won.set_renodeid(-1);
  won.set_lefttimes(0);
  won.set_morale(4);
  // The win is held until applyNextNodes() below, so the list and the morale that arrive meanwhile
  // are newer. Map 2 must end with 201 and 1, not the win's -1 and 0, and morale with 5, not 4.
  // The step to map 3 still counts, as nothing newer contradicts it.
  handle(won);
  msg::ChallengeListResMsg ofTheNewDay;
  msg::ChallengeInfo& map = *ofTheNewDay.add_list();
  map.set_chapterid(2);
  map.set_nodeid(201);
  map.set_lefttimes(1);
  handle(ofTheNewDay);
  msg::IntResMsg morale;
  morale.set_msgtype(Told::Morale);
  for (const int number : {5, 30, 600'000}) morale.add_params(number);
  handle(morale);
  model<InstanceModel>().applyNextNodes();
  EXPECT_EQ(user.userChallengeVo.challengeMapId, 3);
  EXPECT_EQ(model<ChallengeModel>().getMapValue(2)->nowFightPointId, 201);
  EXPECT_EQ(model<ChallengeModel>().getMapValue(2)->remainFightTime, 1);
  EXPECT_EQ(user.userVo.morale, 5);
}

TEST_F(CampaignTest, aWonChallengeChangesOnlyWhatItNames) {
  ChallengeModel& challenges = model<ChallengeModel>();
  user.userVo.morale = 9;
  challenges.setMapValue({.mapId = 2, .nowFightPointId = 201, .remainFightTime = 3});
  msg::NextNodesResMsg next;
  next.set_battletype(BattleType::Challenge);
  next.set_chapterid(2);
  next.set_nodeid(202);
  handle(next);
  model<InstanceModel>().applyNextNodes();
  EXPECT_EQ(user.userChallengeVo.challengeNowPointId, 202);
  EXPECT_EQ(user.userVo.morale, 9);
  // The message names no fought map, and an unset number reads as 0 in protobuf; no entry for map
  // 0 may come of that.
  EXPECT_EQ(challenges.getMapValue(0), nullptr);

  next.set_rechapterid(2);
  next.set_renodeid(202);
  next.set_morale(8);
  handle(next);
  model<InstanceModel>().applyNextNodes();
  EXPECT_EQ(challenges.getMapValue(2)->nowFightPointId, 202);
  // The message leaves lefttimes unset, so the 3 runs stay instead of dropping to 0.
  EXPECT_EQ(challenges.getMapValue(2)->remainFightTime, 3);
  EXPECT_EQ(user.userVo.morale, 8);
}

TEST_F(CampaignTest, aWonChallengeDoesNotStandForTheWholeList) {
  ChallengeModel& challenges = model<ChallengeModel>();
  user.userChallengeVo.updateData(2, 201, 1, -1, 0, 7);
  EXPECT_EQ(user.userVo.morale, 7);
  EXPECT_EQ(challenges.getMapValue(1)->remainFightTime, 0);
  // The win made an entry for map 1, but a single entry must not pass for the server's list.
  EXPECT_FALSE(challenges.isListed());

  const int first = table<ChallengeMapInfo>()[0].mapId, last = table<ChallengeMapInfo>().highest().mapId;
  msg::ChallengeListResMsg list;
  list.add_list()->set_chapterid(first);
  list.mutable_list(0)->set_nodeid(5);
  list.mutable_list(0)->set_lefttimes(2);
  handle(list);
  EXPECT_TRUE(challenges.isListed());
  EXPECT_EQ(challenges.getMapValue(first)->nowFightPointId, 5);
  // The list does not name this map. A map left out gets -1 and one run.
  EXPECT_EQ(challenges.getMapValue(last)->nowFightPointId, -1);
  EXPECT_EQ(challenges.getMapValue(last)->remainFightTime, 1);
}
