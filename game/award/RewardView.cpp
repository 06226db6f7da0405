/*
 * Registers the module that shows a reward and picks its panel by panelType: the ordinary one is
 * built here, the others come from makeBattlePanel. The ordinary panel lists what the reward
 * brings and grants it when its button is tapped.
 */
#include "game/award/BattleRewardPanels.h"
#include "game/award/ItemIcon.h"
#include "game/award/RewardListPanel.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/View.h"

namespace {

class OrdinaryRewardPanel : public View {
  static constexpr auto UI_NAME = "UIOrdinaryReward";
  ELEMENT(Button, btn_quedingbutton);

 public:
  explicit OrdinaryRewardPanel(const Reward& reward) : View(UI_NAME) {
    listRewards(*this, reward->awardItemList, {24, 78, 208, 144});
    // The captured shared pointer keeps the reward alive as long as the handler. The gain comes
    // before RewardExit, so that listeners find it already applied, and the panel goes last.
    btn_quedingbutton.onTap([this, reward] {
      gainReward(*reward);
      emit(RewardExit{});
      remove();
    });
  }
};

std::unique_ptr<Node> makePanel(const std::any& argument) {
  const auto& reward = std::any_cast<const Reward&>(argument);
  if (reward->panelType == RewardPanelType::Ordinary) return std::make_unique<OrdinaryRewardPanel>(reward);
  return makeBattlePanel(reward);
}

const ModuleSpec reward{
    REWARD.name,
    {.layouts = {"UIOrdinaryReward", "UIBattleShengLi", "UIBattleShiBai", "UIRepeatBattle"},
     .again = Again::Another,
     .kind = PanelKind::Question,  // its gold counts when he takes it, and he may want to spend it
     .isNews = true},
    makePanel,
    argumentOf<Reward>};

}  // namespace
