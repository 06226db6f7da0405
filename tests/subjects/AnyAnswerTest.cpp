/*
 * Floods the message handlers with arbitrary content and then calls the getters that screens use,
 * to show that no state a server could send brings the game down. Nothing checks a result: the
 * test passes if it gets to the end. Models are not reset between rounds, so each round builds on
 * the mixture left by the earlier ones.
 */
#include <limits>

#include "game/escort/GoldOreModel.h"
#include "game/games/TreasuryModel.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/growth/DanceSoulModel.h"
#include "game/growth/HeroStars.h"
#include "game/growth/HeroTrainModel.h"
#include "game/hero/HeroModel.h"
#include "game/item/ItemModel.h"
#include "game/league/BundModel.h"
#include "game/player/VipModel.h"
#include "game/social/RoleInfoModel.h"
#include "game/training/TrainingModel.h"
#include "game/training/WorldBossModel.h"
#include "game/welfare/DailyModel.h"
#include "game/welfare/OnLineModel.h"
#include "proto/connection.pb.h"
#include "tests/net/Scribble.h"
#include "tests/subjects/Playing.h"

namespace {

class AnyAnswerTest : public Playing {
 protected:
  void hearAnything(Scribble& scribble) {
    // Numbers without a message type give null and are skipped. Each message is guarded by itself,
    // so one that throws does not keep the rest from being handled.
    for (int id = 5001; id < 5200; ++id) {
      const auto message = newMessage(id);
      if (!message) continue;
      scribble.fill(*message);
      guarded("message", [&] { handle(*message); });
    }
    for (int told = 0; told < 101; ++told) {
      msg::IntResMsg news;
      scribble.fill(news);
      // Set after fill, which would otherwise overwrite it. This way each type from 0 to 100 gets
      // its turn in every round.
      news.set_msgtype(told);
      guarded("message", [&] { handle(news); });
    }
    // Gives work that the handlers put off a chance to run on this state.
    stage.pass(100ms);
  }
};

// What screens read.
void lookAtEverything() {
  // No guard here: unlike a handler, a getter that throws fails the test. Ids come from the
  // models' own lists, so the lookups reach whatever the messages left there.
  const BundModel& league = model<BundModel>();
  for (int slot = 1; slot <= 8; ++slot) getBundAwardNum(slot, league.bundInfo.level);
  for (const MyBundMemberVo& member : league.members) getOnTime(member.loginTime);
  league.getIncidentArr();
  for (const auto& [id, hero] : model<HeroModel>().getHeroList()) {
    getPropertyGrowValue(hero);
    getHeroUpStarProInfo(1, hero.trainLevel);
  }
  for (const auto& [id, hero] : model<HeroTrainModel>().heroList)
    for (const auto& [line, level] : hero.lines) {
      model<HeroTrainModel>().getNextLvLine(id, line);
      model<HeroTrainModel>().getSpecialUpInfo(id, line);
    }
  for (const auto& [id, gem] : model<ItemModel>().gemstones) gem.totalExp();
  for (const auto& [id, quest] : model<DailyModel>().questV) quest.percent();
  for (int function = 0; function < 40; ++function) model<VipModel>().calcGoldCoin(function, 10);
  model<GoldOreModel>().getSurplusNum();
  model<TreasuryModel>().restFreeLife();
  model<TreasuryModel>().restGoldCoinLife();
  model<TreasuryModel>().getGameCost();
  model<XiaoYaoYouModel>().getNextAllRouteLine();
  model<OnLineModel>().getNextTime();
  model<TrainingModel>().lvVos();
  model<WorldBossModel>().buffNum();
  model<WorldBossModel>().getCoolLastTime();
  myRoleInfo();
}

}  // namespace

// What a function cannot use it skips, or throws and is traced: the game goes on.
TEST_F(AnyAnswerTest, doesNoHarm) {
  // The second limit lets values come up to the edge of int, where sums and products in the
  // getters are most likely to overflow.
  for (const int most : {1'000'000, std::numeric_limits<int>::max()}) {
    Scribble scribble(1, most);
    for (int round = 0; round < 40; ++round) {
      hearAnything(scribble);
      lookAtEverything();
    }
  }
}
