/*
 * Checks the models behind recruiting without a screen: server messages are handed to handle(),
 * and the models are read afterwards. Much of it concerns messages that come twice or leave fields
 * out, which must neither double nor erase what is known. note() names the events to record, and
 * they appear in heard in the order they were emitted.
 */
#include "game/core/ServerTime.h"
#include "game/hero/HeroExtractModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/HeroSoulModel.h"
#include "game/hero/RecruitModel.h"
#include "game/player/UserModel.h"
#include "proto/Heroes.h"
#include "proto/Souls.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class RecruitTest : public Playing {
 protected:
  // The first row of the table stands for a hero in general; level, challenge and id are taken
  // from it, so the tests do not depend on who it is.
  const RecruitHeroInfo& hero = table<RecruitHeroInfo>()[0];
  RecruitModel& recruits = model<RecruitModel>();

  int state() const { return recruits.stateOf(hero); }
};

// Tuples of type, count and fullness, which matchers can compare and print.
std::vector<std::tuple<int, int, bool>> told(const std::vector<SoulBall>& balls) {
  std::vector<std::tuple<int, int, bool>> all;
  for (const SoulBall& ball : balls) all.emplace_back(ball.soulType, ball.soulCount, ball.isFull);
  return all;
}

}  // namespace

TEST_F(RecruitTest, heroesComeAndGo) {
  note<RecruitComplete, LeaveComplete>();
  UserModel& user = model<UserModel>();
  EXPECT_EQ(state(), RecruitState::Locked);
  user.userVo.level = hero.viewLevel;
  // Passing the hero's point means standing beyond it, hence one more than its number.
  user.userChallengeVo.challengeMapId = hero.pointId + 1;
  EXPECT_EQ(state(), RecruitState::Open);

  msg::HeroHireResMsg hired;
  hired.add_heros(ROLE_HERO);
  hired.add_heros(hero.heroId);
  // The same message twice must not list the hero twice, though the event is emitted both times.
  // The list holds one entry for two ids, as the player's own hero is not counted in it.
  for (int i = 0; i < 2; ++i) handle(hired);
  EXPECT_EQ(state(), RecruitState::InSquad);
  EXPECT_EQ(model<HeroModel>().getHeroList().size(), 1);

  msg::HeroHireResMsg left;
  left.add_absentheros(hero.heroId);
  handle(left);
  EXPECT_EQ(state(), RecruitState::Left);
  EXPECT_EQ(model<HeroModel>().getHeroVo(hero.heroId), nullptr);
  EXPECT_THAT(heard, ElementsAre("RecruitComplete", "RecruitComplete", "LeaveComplete"));
}

TEST_F(RecruitTest, aHeroWhoIsToldWithoutHisTrainingKeepsHisStars) {
  msg::HeroListResMsg list;
  msg::HeroInfoResMsg& told = *list.add_hero();
  told.set_id(hero.heroId);
  told.set_train("[35,2]");
  handle(list);
  // Clearing removes the field from the message, which is not the same as sending an empty
  // training. Attack is taken over, while level 35 and star 2 from "[35,2]" stay.
  told.clear_train();
  told.set_attack(700);
  handle(list);
  const HeroVo& now = *model<HeroModel>().getHeroVo(hero.heroId);
  EXPECT_EQ(now.attack, 700);
  EXPECT_EQ(now.star, 2);
  EXPECT_EQ(now.trainLevel, 35);
}

TEST_F(RecruitTest, aSearchWhoseTimeIsLeftOutIsFreeAtOnce) {
  setServerTime(wallClock());
  const HeroExtractModel& search = model<HeroExtractModel>();
  EXPECT_FALSE(search.isYuanbaoFree()) << "nobody has said so";
  // Both fields are left out and read as 0. For a time that means it has already come, for a
  // number of free searches that there are none, so the same message frees one search and not the
  // other.
  msg::HeroLotteryResMsg found;
  handle(found);
  EXPECT_TRUE(search.isYuanbaoFree());
  EXPECT_FALSE(search.isCoinFree()) << "none is left";
  found.set_freecoin(1);
  found.set_freeyuanbaotime(serverTime() + MINUTE);
  handle(found);
  EXPECT_FALSE(search.isYuanbaoFree());
  EXPECT_TRUE(search.isCoinFree());
}

TEST_F(RecruitTest, soulBallsGrowOrBurst) {
  msg::InitHeroSoulResMsg begun;
  for (int count : {5, 5, 5}) {
    begun.add_herosoul()->set_soultype(SoulKind::Blue);
    begun.mutable_herosoul()->rbegin()->set_soulcount(count);
  }
  // The second message replaces the balls of the first; appending would give six.
  for (int i = 0; i < 2; ++i) handle(begun);
  EXPECT_EQ(model<HeroSoulModel>().soulArr.size(), 3);

  msg::GrowHeroSoulResMsg grown;
  // Each ball starts at 5. One list holds the count after the first step, the other the count
  // after the last, and isFull marks a step that fell below the one before. The first ball falls
  // from 5 to 3 at once; the second grows to 7 and then falls to 2; the third stays at 5, and an
  // equal count is no fall.
  for (const std::vector<int>& steps : {std::vector{3}, {7, 2}, {5, 5}}) {
    grown.add_herosoul()->set_soultype(SoulKind::Blue);
    grown.mutable_herosoul()->rbegin()->mutable_soulcount()->Add(steps.begin(), steps.end());
  }
  handle(grown);
  EXPECT_THAT(told(model<HeroSoulModel>().cookDataArr),
              ElementsAre(std::tuple(3, 3, true), std::tuple(3, 7, false), std::tuple(3, 5, false)));
  EXPECT_THAT(told(model<HeroSoulModel>().soulArr),
              ElementsAre(std::tuple(3, 3, false), std::tuple(3, 2, true), std::tuple(3, 5, false)));
}
