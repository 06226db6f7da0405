/*
 * Shows the player's training energy and sells him more. A label follows UpdateEnergy, with gains
 * floating up to it first, and a purchase passes two checks before gold is asked for.
 */
#include "game/training/TrainingEnergy.h"

#include "engine/scene/Tween.h"
#include "game/core/Language.h"
#include "game/net/Questions.h"
#include "game/player/Spending.h"
#include "game/player/VipModel.h"
#include "game/training/TrainingModel.h"
#include "game/ui/Alert.h"
#include "game/ui/NumberHelp.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "proto/campaign.pb.h"

namespace {

// From this much energy on, none is sold.
constexpr int FULL = 20;

struct BuyEnergy {
  auto message() const { return request(Ask::BuyTrainingEnergy); }
  bool isAnswer(const msg::TrialResMsg&) const { return true; }
};

int energy() { return model<TrainingModel>().energy; }

}  // namespace

void showEnergy(Node& view, Label& label, Point from, float top) {
  const auto show = [&label] { label.text(energy()); };
  show();
  view.on<UpdateEnergy>([&view, show, from, top, shown = energy()](auto&) mutable {
    // New minus old, with the new value remembered in the same step: 12 shown and 15 now gives 3.
    // A loss or no change is written at once.
    const int gain = energy() - std::exchange(shown, energy());
    if (gain <= 0) return show();
    Node& number = view.adopt(getNumList(gain));
    number.touchable(false);
    number.position(from.x, from.y);
    // show() reads the energy when the number arrives, so overlapping gains both end on the latest
    // value.
    tween(number, 1s, Ease::Out).y(top).then([&number, show] {
      number.remove();
      show();
    });
  });
}

void buyEnergy(const Owner& owner) {
  if (energy() >= FULL) return alert(owner, lang("training_buyEnergyLimit"));
  if (model<VipModel>().usesLeft(VipFunc::BuyTrainingEnergy, &VipInfo::slEnergyBuyNum) <= 0)
    return alert(owner, lang("training_buyEnergyVipLimit"));
  spendGold(owner, VipFunc::BuyTrainingEnergy, lang("training_buyEnergy"), BuyEnergy());
}
