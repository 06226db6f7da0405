#include "game/campaign/InstanceModel.h"

#include <utility>

#include "game/core/Cell.h"
#include "game/core/Settings.h"
#include "game/formation/LineUpDraft.h"
#include "game/net/Login.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "proto/Numbers.h"

void InstanceModel::applyNextNodes() {
  const auto next = std::exchange(nextNodes, {});
  if (!next) return;
  UserModel& user = model<UserModel>();
  if (next->battletype() == BattleType::Storyline)
    user.userStorylineVo.updateData(next->chapterid(), next->nodeid(), Cell(next->currentlyids()));
  if (next->battletype() == BattleType::Challenge)
    user.userChallengeVo.updateData(next->chapterid(), next->nodeid(), next->rechapterid(), next->renodeid(),
                                    next->lefttimes(), next->morale());
}

void sendBattle(int battleType, const std::vector<int>& params, int64_t rival, const LineUpDraft* changed) {
  model<InstanceModel>().battleType = battleType;
  msg::BattleReqMsg battle;
  battle.set_battletype(battleType);
  battle.mutable_battleparams()->Add(params.begin(), params.end());
  if (rival) battle.set_relateduid(rival);
  if (changed) changed->addTo(battle);
  ask(BattleRequest{std::move(battle)});
}

bool playsForTesting() {
  const auto account = savedVar<std::string>("debugOpenId", "");
  return !account.empty() && account == ticket().openId;
}

void sendTestBattle() { sendBattle(-1, {222}); }
