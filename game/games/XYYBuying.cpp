#include "game/games/XYYBuying.h"

#include "game/core/Language.h"
#include "game/net/Questions.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/TellAbove.h"
#include "proto/Ask.h"
#include "proto/BoardNews.h"
#include "proto/VipFunc.h"
#include "proto/board.pb.h"

namespace {

template <int ACTION, int NEWS>
struct Purchase {
  auto message() const { return request(Ask::BoardGame, {ACTION}); }
  bool isAnswer(const msg::MyZillionaireResMsg& news) const { return news.type() == NEWS; }
};
using Energy = Purchase<BoardAction::BuyEnergy, BoardNews::EnergyGained>;
using Teleport = Purchase<BoardAction::BuyTeleport, BoardNews::TeleportsGained>;

// Who has too little gold is told so first, whether or not there is anything left for him today, and above
// that, what he has run out of. Who has paid already is about to have some.
template <class What>
void offer(const Owner& scene, int function, int VipInfo::*most, const char* question, const char* lack) {
  if (waiting<What>()) return;
  const VipModel& vip = model<VipModel>();
  const int left = vip.usesLeft(function, most);
  const Price price = function;
  const LangValue amount{"amount", hasOurRules() ? lang("xyy_energyBought") : ""};
  const bool canPay = user().goldCoin >= price.now();
  if (canPay && left <= 0) return alert(scene, vip.whyNoneLeft("xyy_msg1", most));
  if (!canPay) tellAbove(lang(lack, {{"value", price.now()}, amount}));
  spendGold(scene, price, lang(question, {{"num", left}, amount}), What());
}

}  // namespace

void buyBoardEnergy(const Owner& scene) {
  offer<Energy>(scene, VipFunc::BuyBoardEnergy, &VipInfo::zillBuyEnergy, "xyy_msg2", "xyy_noEnergy");
}

void buyTeleport(const Owner& scene) {
  offer<Teleport>(scene, VipFunc::BuyTeleport, &VipInfo::zillBuyTele, "xyy_msg3", "xyy_noTeleport");
}
