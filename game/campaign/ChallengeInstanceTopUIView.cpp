/*
 * Shows the player's morale above a challenge map and offers him more of it for gold. A tap first
 * puts a question that quotes the price and the purchases left. Once he agrees, the conditions are
 * tested anew against the current models before the request goes out. The label is written at the
 * start and again on UpdateMorale, so a purchase shows there when the news of it arrives.
 */
#include "game/campaign/ChallengeInstanceTopUIView.h"

#include <algorithm>

#include "game/award/AwardImageListUI.h"
#include "game/campaign/ChallengeModel.h"
#include "game/campaign/ChallengePointInfo.h"
#include "game/campaign/InstanceDataMotor.h"
#include "game/core/Language.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/player/VipInfo.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Anchors.h"
#include "game/ui/Modules.h"
#include "game/ui/PopUpLayer.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "proto/connection.pb.h"

namespace {

struct BuyMorale {
  auto message() const { return request(Ask::BuyMorale); }
  bool isAnswer(const msg::IntResMsg& news) const { return news.msgtype() == Told::Morale; }
};

// A VIP level without a row allows none, and the result stops at 0: an allowance of 2 with a count
// of 3 gives 0, not -1.
int purchasesLeft() {
  const VipInfo* vip = table<VipInfo>().find(user().vipLevel);
  return std::max(0, (vip ? vip->moraleBuyNum : 0) - model<VipModel>().getVipFunc(VipFunc::BuyMorale));
}

int priceOfMorale() { return model<VipModel>().calcGoldCoin(VipFunc::BuyMorale).value_or(0); }

class ChallengeInstanceAwardShowView : public View {
  static constexpr auto UI_NAME = "UIChallengeInstanceAwardShow";
  ELEMENT(Node, con_1);
  ELEMENT(Button, btn_ok);

 public:
  ChallengeInstanceAwardShowView() : View(UI_NAME) {
    const auto& points = model<InstanceDataMotor>().pointsData();
    // A map without points falls back to award id 0, since back() must not be called on an empty
    // vector.
    const int award = points.empty() ? 0 : points.back().awardId;
    con_1.add<AwardImageListUI>(getAwardList(award), con_1.size(), Size{60, 60}, 32.f).position(0, -3);
    btn_ok.onTap([this] { remove(); });
  }
};

}  // namespace

ChallengeInstanceTopUIView::ChallengeInstanceTopUIView() : View(UI_NAME) {
  anchor(img_title, Anchor::TopLeft);
  for (Node* part : std::initializer_list<Node*>{&img_bg, &img_morale, &lb_morale, &btn_buyMorale,
                                                 &btn_challengeMapSelect})
    anchor(*part, Anchor::Top);
  const auto showMorale = [this] { lb_morale.text(user().morale); };
  showMorale();
  // The lambda is captured by copy because the local one ends with the constructor.
  on<UpdateMorale>([showMorale](auto&) { showMorale(); });
  btn_buyMorale.onTap([this] { offerMorale(); });
  btn_challengeMapSelect.onTap([] { open(CHALLENGE_SELECT, model<InstanceDataMotor>().mapData().mapId); });
}

void ChallengeInstanceTopUIView::offerMorale() {
  if (waiting<BuyMorale>()) return;  // it has another price by then
  const int price = priceOfMorale(), left = purchasesLeft();
  const std::string question = lang("buyMoraleMsg", {{"value", price}, {"num", left}});
  // The quoted price travels into buyMorale to be compared there; follows yields the question only
  // while price and purchases left are both as quoted.
  alert(*this, question,
        {.mode = AlertMode::ButtonOkAndCancel,
         .agreed = [this, price] { buyMorale(price); },
         .follows = [=] { return priceOfMorale() == price && purchasesLeft() == left ? question : ""; }});
}

// Much can have changed while the question stood.
void ChallengeInstanceTopUIView::buyMorale(int agreed) {
  if (isRested()) return alert(*this, lang("buyMoraleHadFull"));
  if (!purchasesLeft())
    return alert(*this, model<VipModel>().whyNoneLeft("buyMoraleTimeNotEnough", &VipInfo::moraleBuyNum));
  if (priceOfMorale() > user().goldCoin) return alertLackOfGold(*this, priceOfMorale());
  // Only a higher price is asked about again: agreed at 20 and now 40 puts a new question, while
  // now 10 goes straight through.
  if (priceOfMorale() > agreed) return offerMorale();
  ask(BuyMorale());
}

void openAwardShowPanel() { popUp<ChallengeInstanceAwardShowView>(); }
