/*
 * Checks what a login snapshot does to the player's data, his storyline and the requests for
 * morale. The fixture fills a snapshot with a plain state; a test changes some fields, passes it
 * to handle() and reads the shared UserModel or the events it noted. The same snapshot can be
 * handled again, as after a reconnection, and what has changed since the last one is then told as
 * an event. Requests for morale are counted from the trace lines.
 */
#include "engine/platform/Log.h"
#include "game/award/RewardVo.h"
#include "game/core/ServerTime.h"
#include "game/hero/HeroSoulModel.h"
#include "game/player/UserModel.h"
#include "proto/Battle.h"
#include "proto/connection.pb.h"
#include "proto/player.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

// Outlives the single test, so the constructor sets it back to 0. The trace callback can reach it
// without a capture.
int asked = 0;  // for morale

class LoginTest : public Playing {
 protected:
  LoginTest() {
    asked = 0;
    traceTo([](std::string_view line) { asked += line.ends_with(" 99)"); });
    snapshot.set_name("tom");
    snapshot.set_sex("w");
    snapshot.set_anima(9000);
    snapshot.set_viplevel(2);
    snapshot.set_testviplevel(5);
    snapshot.set_servertime(1'000'000);
    snapshot.set_testvipexpired(2'000'000);
    snapshot.set_zzchapterid(301);
    snapshot.set_zzcurrentlyids("101,102");
  }
  // Takes the callback off again, so that lines traced after the test no longer reach the counter.
  ~LoginTest() override { traceTo(nullptr); }

  msg::PlayerInfoResMsg snapshot;
  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

TEST_F(LoginTest, tellsWhoThePlayerIs) {
  snapshot.set_heroitems(R"({"101":4,"102":1})");
  handle(snapshot);
  EXPECT_EQ(user.name, "tom");
  EXPECT_EQ(user.faceImgRes(), "Face_WZhanShi.png");
  // The snapshot brings 9000, which is cut to the limit of 8000.
  EXPECT_EQ(user.anima, 8000);
  EXPECT_EQ(user.vipLevel, 5) << "a trial runs";
  EXPECT_THAT(user.heroItems, ElementsAre(ItemCount{101, 4}, ItemCount{102, 1}));
  EXPECT_THAT(model<UserModel>().userStorylineVo.storylineOpenPointIdList, ElementsAre(101, 102));
  EXPECT_TRUE(model<UserModel>().userStorylineVo.storylineOpenMovieFlag);
  EXPECT_GE(serverTime(), 1'000'000);
}

TEST_F(LoginTest, isWholeWhateverItsMaterialsLookLike) {
  note<UserLoginDataOk, UserBaseDataChange>();
  // Something has to be there beforehand, or the first unreadable text could leave old materials
  // behind unnoticed.
  user.heroItems = {{7, 7}};
  for (const char* materials : {"", "{", "[1]", "{\"a\":{}}"}) {
    snapshot.set_heroitems(materials);
    handle(snapshot);
    EXPECT_TRUE(user.heroItems.empty()) << materials;
  }
  // The first login tells one event, the three that follow tell two each: 1 + 3 * 2 = 7.
  // Unreadable materials hold back none of them.
  EXPECT_THAT(heard,
              ElementsAre("UserLoginDataOk", "UserLoginDataOk", "UserBaseDataChange", "UserLoginDataOk",
                          "UserBaseDataChange", "UserLoginDataOk", "UserBaseDataChange"));
}

TEST_F(LoginTest, keepsWhatTheServerDoesNotName) {
  user.blueSoul = user.heroSoul = 12;
  model<HeroSoulModel>().soulArr = {{3, 5}};
  handle(snapshot);
  // The snapshot sets neither number. A missing blueSoul keeps the old 12, whereas a missing
  // heroSoul is read as 0.
  EXPECT_EQ(user.blueSoul, 12);
  EXPECT_EQ(user.heroSoul, 0) << "none is not told";
  EXPECT_EQ(model<HeroSoulModel>().soulArr.size(), 1);
}

TEST_F(LoginTest, aWinIsToldWithItsRewardAlsoAfterAReconnection) {
  note<UserStorylineDataChange>();
  snapshot.set_zznodeid(102);
  handle(snapshot);
  msg::NextNodesResMsg won;
  won.set_battletype(BattleType::Storyline);
  won.set_chapterid(301);
  won.set_nodeid(103);
  won.set_currentlyids("103");
  handle(won);
  // From here the news of the win waits for gainReward(). The snapshot in between already lists
  // 103 but must not tell it early, nor may it make the later event disappear.
  const Reward reward = ordinaryReward({});

  snapshot.set_zznodeid(103);
  snapshot.set_zzcurrentlyids("101,102,103");
  handle(snapshot);
  EXPECT_THAT(heard, IsEmpty());
  gainReward(*reward);
  EXPECT_THAT(heard, ElementsAre("UserStorylineDataChange"));
  const UserStorylineVo& storyline = model<UserModel>().userStorylineVo;
  EXPECT_EQ(storyline.storylineNowPointId, 103);
  EXPECT_THAT(storyline.storylineOpenPointIdList, ElementsAre(101, 102, 103));
}

TEST_F(LoginTest, aWinWhoseAnswerWasLostIsTold) {
  handle(snapshot);
  std::vector<int> opened;
  // Declared after the list its callback writes to, so it is destroyed first.
  const Owner listener;
  on<UserStorylineDataChange>(listener, [&](const auto& change) { opened = change.openPointList; });
  snapshot.set_zznodeid(103);
  snapshot.set_zzcurrentlyids("101,102,103");
  handle(snapshot);
  // No win was handled before, so the snapshot itself tells the difference: 101 and 102 were
  // known, 103 is new.
  EXPECT_THAT(opened, ElementsAre(103));
  EXPECT_THAT(model<UserModel>().userStorylineVo.storylineOpenPointIdList, ElementsAre(101, 102, 103));
}

TEST_F(LoginTest, moraleIsAskedForWhenItIsDue) {
  handle(snapshot);
  stage.pass(3s);
  EXPECT_EQ(asked, 0);
  // With 3 of 5 and a time that has come, two seconds bring two requests. Once morale stands at 5
  // they stop.
  model<UserModel>().updateMorale(3, 5, serverTime());
  stage.pass(2s);
  EXPECT_EQ(asked, 2);
  model<UserModel>().updateMorale(5);
  stage.pass(2s);
  EXPECT_EQ(asked, 2);
}
