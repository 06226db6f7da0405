#include "game/games/TreasuryTryReset.h"

#include "game/core/Language.h"
#include "game/games/TreasuryModel.h"
#include "game/player/Spending.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/VipFunc.h"

void tryReset(const Owner& owner) {
  TreasuryModel& treasury = model<TreasuryModel>();
  if (treasury.isWaiting()) return;  // he may be elsewhere by then
  if (treasury.nowLv == 1) return alert(owner, lang("treasury_isLv1"));
  if (treasury.restFreeLife() > 0)  // costs no gold, but the way that he has come
    return alert(owner, lang("treasury_restart", {{"level", treasury.nowLv}}),
                 {.mode = AlertMode::ButtonOkAndCancel, .agreed = [&treasury] { treasury.reset(false); }});
  const VipModel& vip = model<VipModel>();
  if (treasury.restGoldCoinLife() <= 0)
    return alert(owner, vip.whyNoneLeft("treasury_buyEnergyVipLimit", &VipInfo::treasuresLifeNum));
  // Midnight brings free ones: then the question goes.
  const auto price = [&treasury, &vip] {
    return treasury.restFreeLife() ? 0 : vip.calcGoldCoin(VipFunc::TreasuryForGold).value_or(0);
  };
  spendGold(owner, {VipFunc::TreasuryForGold, price}, lang("treasury_reset"), [&treasury] {
    treasury.reset(true);
    close(TREASURY_GAME);
  });
}
