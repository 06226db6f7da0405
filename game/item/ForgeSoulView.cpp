/*
 * Runs the screen on which experience becomes battle souls, a limited number of times a day. Tries
 * left and price are worked out afresh from the user, the VIP level and today's uses whenever they
 * are needed, so the view keeps no copy that could go stale. Both buttons pass canForge before
 * anything is sent, and the events for the count and the user's data bring the labels up to date.
 */
#include "game/core/Language.h"
#include "game/item/ForgeSoulCostInfo.h"
#include "game/net/Questions.h"
#include "game/player/MoneyUnit.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/player/VipInfo.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NameColor.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "proto/player.pb.h"

namespace {

// The question to the server. Its answer is a general message about gains, recognised by a
// positive amount of battle souls.
struct ForgeSoul {
  enum Way { ForGold = 0, ForExperience = 1 } way;
  auto message() const { return request(Ask::ForgeSoul, {way}); }
  bool isAnswer(const msg::PropertiesResMsg& gains) const { return gains.battlesoul() > 0; }
};

int usesToday() { return model<VipModel>().getVipFunc(VipFunc::ForgeSoul); }

// A VIP level without a row allows nothing. Uses beyond the allowance count as none left: 3
// allowed and 5 used gives 0, not -2.
int restTime() {
  const VipInfo* vip = table<VipInfo>().find(user().vipLevel);
  return std::max(0, (vip ? vip->exp2soul : 0) - usesToday());
}

// The price of the next try, hence the + 1. After two uses the third row counts: with exp 10 there
// and a player of level 20 it is (10 + 20) * (10 + 20) * 5 = 4500. Past the end of the table it is
// 0, so canForge looks at the tries left first.
int getNowCostExp() { return forgeSoulCost(usesToday() + 1, user().level); }

// Turns experience into battle souls, so often a day. For gold it yields more.
class ForgeSoulView : public View {
  static constexpr auto UI_NAME = "UIForgeSoul";
  ELEMENT(Button, btn_ptlhbutton);
  ELEMENT(Button, btn_yblhbutton);
  ELEMENT(Label, lb_text2);
  ELEMENT(Label, lb_text3);
  ELEMENT(Label, lb_text4);

 public:
  ForgeSoulView() : View(UI_NAME) {
    btn_ptlhbutton.onTap([this] {
      if (canForge()) ask(ForgeSoul{ForgeSoul::ForExperience});
    });
    btn_yblhbutton.onTap([this] {
      if (canForge()) forgeForGold();
    });
    refresh();
    on<ForgeSoulCountChanged>([this](auto&) { refresh(); });
    on<UserBaseDataChange>([this](auto&) { refresh(); });
  }

 private:
  void refresh() {
    lb_text2.text(lang("forgeSoul_time", {{"value", restTime()}}));
    lb_text3.text(user().exp);
    lb_text4.text(getNowCostExp());
    constexpr Color PAYABLE = 0xFFF2D0;
    colorPrice(lb_text4, getNowCostExp() <= user().exp, PAYABLE);
  }

  // Holds for both ways: the one for gold needs the experience as well. Of two obstacles the
  // player reads only the first, the lack of tries.
  bool canForge() {
    if (waiting<ForgeSoul>()) return false;  // the next one costs more than he reads here
    const char* obstacle = restTime() == 0                ? "forgeSoul_noRestTime"
                           : getNowCostExp() > user().exp ? "forgeSoul_noEnoughExp"
                                                          : nullptr;
    if (obstacle) alert(*this, lang(obstacle));
    return !obstacle;
  }

  void forgeForGold() {
    spendGold(*this, {VipFunc::ForgeSoul, Price(VipFunc::ForgeSoulForGold).now},
              lang("forgeSoul_goldCoinTurn"), ForgeSoul{ForgeSoul::ForGold});
  }
};

class ForgeSoulMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIForgeSouls";
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_text1);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Node, img_icobattlesoul);
  ELEMENT(Button, btn_wenhaobutton);

 public:
  ForgeSoulMainView() : UIPanelBase(UI_NAME) {
    setIconTip(img_icoyuanbao, "goldCoin");
    setIconTip(img_icobattlesoul, "battleSoul");
    setHelp(btn_wenhaobutton, 15);
    con_1.add<ForgeSoulView>();
  }

 private:
  ELEMENT(Node, con_1);
  // Takes lb_text, as souls_ takes lb_text1, so both must stay declared below the labels.
  MoneyUnit gold_{lb_text, MoneyUnit::GOLDCOIN, {.falls = true, .rises = false}};
  MoneyUnit souls_{lb_text1, MoneyUnit::BATTLE_SOUL};
};

const ModuleSpec forgeSoul =
    module<ForgeSoulMainView>(FORGE_SOUL, {.layouts = {"UIForgeSouls", "UIForgeSoul"}});

}  // namespace
