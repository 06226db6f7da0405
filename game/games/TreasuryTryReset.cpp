#include "game/games/TreasuryTryReset.h"

#include "game/core/Language.h"
#include "game/games/TreasuryModel.h"
#include "game/player/Spending.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/VipFunc.h"

void tryReset(const Owner& owner) {
  TreasuryModel& treasury = model<TreasuryModel>();
  if (treasury.nowLv == 1) return alert(owner, lang("treasury_isLv1"));
  if (treasury.restFreeLife() > 0) return treasury.reset(false);
  if (treasury.restGoldCoinLife() <= 0) return alert(owner, lang("treasury_buyEnergyVipLimit"));
  spendGold(owner, VipFunc::TreasuryForGold, lang("treasury_reset"), [&treasury] {
    treasury.reset(true);
    close(TREASURY_GAME);
  });
}
