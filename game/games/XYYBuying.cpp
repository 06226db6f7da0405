#include "game/games/XYYBuying.h"

#include "game/core/Language.h"
#include "game/net/Questions.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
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

// Who has too little gold is told so first, whether or not there is anything left for him today.
template <class What>
void offer(const Owner& scene, int function, int VipInfo::*most, const char* question) {
  const int left = model<VipModel>().usesLeft(function, most);
  const Price price = function;
  if (left <= 0 && model<UserModel>().userVo.goldCoin >= price.now()) return alert(scene, lang("xyy_msg1"));
  spendGold(scene, price, lang(question, {{"num", left}}), [] { ask(What()); });
}

}  // namespace

void buyBoardEnergy(const Owner& scene) {
  offer<Energy>(scene, VipFunc::BuyBoardEnergy, &VipInfo::zillBuyEnergy, "xyy_msg2");
}

void buyTeleport(const Owner& scene) {
  offer<Teleport>(scene, VipFunc::BuyTeleport, &VipInfo::zillBuyTele, "xyy_msg3");
}
