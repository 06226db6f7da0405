#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <vector>

#include "game/award/AwardInfo.h"
#include "game/award/ItemShowVo.h"
#include "game/campaign/InstanceModel.h"
#include "game/core/Model.h"

enum class RewardPanelType { Ordinary, Victory, Defeat, RepeatBattle };

// What a reward panel shows. What it brings is the player's when he takes it.
struct RewardVo {
  RewardPanelType panelType = RewardPanelType::Ordinary;
  std::optional<AwardInfo> source;
  std::optional<BattleInfo> battle;
  std::vector<ItemShowVo> awardItemList;  // first the lines "+500", then the items
  std::string news;                       // markup: what a victory has changed when there is nothing to take
  int login = 0;                          // that it came after
};
using Reward = std::shared_ptr<const RewardVo>;

Reward ordinaryReward(const AwardInfo& award);
Reward itemReward(const ItemVo& item);  // the player owns it already
Reward battleReward(const std::optional<AwardInfo>& award = {});

Reward afterBattle(const Reward& reward);  // the same as the end of the fight that he watches shows it
Reward inPanel(RewardPanelType panel, const Reward& reward);  // the same as that panel shows it

struct RewardExit {};  // a panel was taken or left
struct RepeatBattle {  // the player wants to see the fight once more before he takes it
  Reward reward;
};

void gainReward(const RewardVo& reward);

// Rewards that wait until their feature is ready to show them: AwardShowType::….
class RewardPool : public Model {
 public:
  static constexpr int BATTLE = 0;  // in place of a feature: the battle that the player still watches

  void keep(int feature, Reward reward) { waiting.push_back({feature, std::move(reward)}); }
  Reward take(int feature);  // the one that waits longest; null: none does
  bool isReward(int feature) const;

 private:
  struct Waiting {
    int feature;
    Reward reward;
  };
  std::deque<Waiting> waiting;
};
