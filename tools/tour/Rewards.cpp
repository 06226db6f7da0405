// What the player wins, as he sees it.

#include "game/award/RewardVo.h"
#include "game/core/Resources.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "proto/Items.h"
#include "tools/tour/Tour.h"

namespace {

const TourPart rewards(8, [](Tour& tour) {
  // Nobody is played here, so the pack with the common pictures is asked for by hand before the
  // panel opens.
  tour.load({pack("UIResCommonMobile")});
  // Made up on the spot: four kinds of goods and one weapon, with no battle behind them.
  AwardInfo award;
  award.exp = 120;
  award.coin = 5000;
  award.strengthenStone = 20;
  award.anima = 30;
  award.otherItems = {{12, ItemType::Weapon, 1}};
  open(REWARD, ordinaryReward(award));
  tour.waitFor("the reward", [] { return mainView().popLayer.find("btn_quedingbutton") != nullptr; });
  tour.pass(500ms);
  tour.picture("008-reward");
  tour.tap("btn_quedingbutton");
});

}  // namespace
