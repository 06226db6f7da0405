/*
 * Makes the rewards that panels show, grants them and keeps those that must wait. A Reward is
 * shared and constant, so afterBattle and inPanel return changed copies. gainReward applies the
 * source award, not the list on display.
 */
#include "game/award/RewardVo.h"

#include <algorithm>

#include "game/item/ItemVo.h"
#include "game/player/UserModel.h"

namespace {

RewardVo rewardOf(const std::optional<AwardInfo>& award) {
  RewardVo reward{.source = award, .login = model<UserModel>().logins};
  if (award) reward.awardItemList = EasyGet::analysisAwards(*award);
  // Stable, so that each half keeps the order of analysisAwards. Unsorted, the list would start a
  // new row at each change between lines and items.
  std::ranges::stable_partition(reward.awardItemList, [](const ItemShowVo& item) { return !item.isItem; });
  return reward;
}

}  // namespace

Reward ordinaryReward(const AwardInfo& award) { return std::make_shared<RewardVo>(rewardOf(award)); }

Reward itemReward(const ItemVo& item) {
  ItemShowVo shown = EasyGet::getItem(item);
  shown.number = item.count;
  // The source stays empty, so gainReward won't add an item that he owns already.
  RewardVo reward = rewardOf({});
  reward.awardItemList.push_back(std::move(shown));
  return std::make_shared<RewardVo>(std::move(reward));
}

Reward battleReward(const std::optional<AwardInfo>& award) {
  return afterBattle(std::make_shared<RewardVo>(rewardOf(award)));
}

Reward afterBattle(const Reward& reward) {
  RewardVo shown = *reward;
  shown.battle = model<InstanceModel>().result;
  // Without a battle result the panel type of the given reward is kept.
  if (shown.battle)
    shown.panelType = shown.battle->isWin ? RewardPanelType::Victory : RewardPanelType::Defeat;
  return std::make_shared<RewardVo>(std::move(shown));
}

Reward inPanel(RewardPanelType panel, const Reward& reward) {
  RewardVo shown = *reward;
  shown.panelType = panel;
  return std::make_shared<RewardVo>(std::move(shown));
}

void gainReward(const RewardVo& reward) {
  model<InstanceModel>().applyNextNodes();
  // What the server told at a later login holds the gain already.
  UserModel& user = model<UserModel>();
  // A reward made when logins was 2 and taken when it is 3 is not added again.
  if (reward.source && reward.login == user.logins) user.updateData(*reward.source);
}

Reward RewardPool::take(int feature) {
  const auto oldest = std::ranges::find(waiting, feature, &Waiting::feature);
  if (oldest == waiting.end()) return nullptr;
  // Moved out first, because erasing destroys the entry that oldest points at.
  const Reward reward = std::move(oldest->reward);
  waiting.erase(oldest);
  return reward;
}

bool RewardPool::isReward(int feature) const {
  return std::ranges::find(waiting, feature, &Waiting::feature) != waiting.end();
}
