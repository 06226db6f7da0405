#include "game/campaign/InstanceModel.h"

#include <utility>

#include "game/core/Cell.h"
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
