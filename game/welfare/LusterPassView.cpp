/*
 * Shows the daily and yearly gifts of members, with a list of what each level brings. What is
 * shown comes from LusterPassModel and from the received gifts in AwardModel, and refresh()
 * derives it anew after either GiftReceived or MembershipUpdate. A claim changes nothing in the
 * view itself: it goes to the server, and the buttons follow when one of those events arrives.
 */
#include <numeric>

#include "engine/controls/List.h"
#include "engine/platform/Device.h"
#include "game/award/AwardModel.h"
#include "game/award/ItemIcon.h"
#include "game/award/TakeGift.h"
#include "game/core/Language.h"
#include "game/core/TessarConfig.h"
#include "game/net/Login.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/View.h"
#include "game/welfare/FillMoney.h"
#include "game/welfare/GiftModel.h"
#include "proto/Awards.h"

namespace {

// What a member of that level gets each day.
class LusterPassItem : public View {
  static constexpr auto UI_NAME = "UILusterPassItem";
  ELEMENT(Node, img_own);
  ELEMENT(Label, lb_lv);
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_text1);

 public:
  LusterPassItem() : View(UI_NAME) {
    for (Label* words : {&lb_lv, &lb_text, &lb_text1}) words->outline();
  }

  void show(int level) {
    const LusterPassModel& pass = model<LusterPassModel>();
    // The level alone is not enough: a player whose membership is off may still have a level in
    // the model.
    img_own.visible(pass.isLusterVip && pass.lusterVipLevel == level);
    lb_lv.text(lang("lusterPass_level", {{"value", level}}));
    // Amounts grow in proportion to the level: level 3 brings three times COINS and, below, three
    // times STONES.
    lb_text.text(lang("lusterPass_lvInfo", {{"value", level * MemberGift::COINS}}));
    lb_text1.text(lang("lusterPass_lvInfo2", {{"value", level * MemberGift::STONES}}));
  }
};

// Members of the platform have a gift each day, and those for a year a magic weapon besides.
class LusterPassView : public View {
  static constexpr auto UI_NAME = "UILusterPass";
  ELEMENT(Button, btn_guanbibutton);
  ELEMENT(Button, btn_xflpbutton);
  ELEMENT(Button, btn_xfnflpbutton);
  ELEMENT(Button, btn_ljlqbutton);
  ELEMENT(Button, btn_lqlpjlbutton);
  ELEMENT(Node, img_yilingquzi);
  ELEMENT(Node, img_yilingquzi2);
  ELEMENT(Node, img_lv1);
  ELEMENT(Label, lb_textLv);
  ELEMENT(Node, img_lv2);
  ELEMENT(Node, con_list);
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_fabao);

 public:
  LusterPassView() : View(UI_NAME) {
    lb_textLv.outline();
    btn_guanbibutton.onTap([this] { remove(); });
    btn_xflpbutton.onTap([] { join(tessarConfig().vipPage); });
    btn_xfnflpbutton.onTap([] { join(tessarConfig().vipYearPage); });
    // The level is read at the tap, not when the view is built, so a claim carries the level the
    // model holds by then.
    btn_ljlqbutton.onTap([] { claim({MemberGift::Daily, model<LusterPassModel>().lusterVipLevel}); });
    btn_lqlpjlbutton.onTap([] { claim({MemberGift::Yearly}); });
    const ItemShowVo lance = EasyGet::getFabao(MemberGift::MAGIC_WEAPON);
    con_1.adopt(makeIcon(lance, con_1.size()));
    lb_fabao.text(lance.name);
    lb_fabao.color(lance.qualityColor());
    lb_fabao.outline();
    // The list gets its size, row size and arrangement before refresh() first fills it.
    levels_.size(con_list.size());
    levels_.rowSize(con_list.width(), 20);
    levels_.arrange(column({.gap = 7, .padding = {.top = 4}}));
    refresh();
    on<GiftReceived>([this](auto&) { refresh(); });
    on<MembershipUpdate>([this](auto&) { refresh(); });
  }

 private:
  // Where the platform has no page for it, the game's own shop sells it.
  static void join(const std::string& page) {
    // Both branches of the conditional must agree in type, so the result of openAddress is cast to
    // void.
    page.empty() ? platformPay() : void(device().openAddress(page));
  }

  static void claim(const std::vector<int>& which) {
    // The login's openKey and pf go along with the claim. The list holds the kind of gift first
    // and, for the daily one, the level after it.
    ask(TakeGift{GiftType::Membership, which, {ticket().openKey, ticket().pf}});
  }

  // Sets each control from the models without regard to what was shown before, so it can run at
  // any time and in any order of events.
  void refresh() {
    const LusterPassModel& pass = model<LusterPassModel>();
    const bool isMember = pass.isLusterVip, isYearly = pass.isLusterYearVip;
    const AwardModel& awards = model<AwardModel>();
    const bool hasDaily = awards.isGiftReceived(GiftType::Membership, MemberGift::Daily);
    const bool hasYearly = awards.isGiftReceived(GiftType::Membership, MemberGift::Yearly);
    lb_textLv.text(pass.lusterVipLevel);
    showIf(isMember, {&img_lv1, &lb_textLv, &img_lv2});
    btn_xflpbutton.visible(!isMember);
    // For the daily gift one of three controls shows: the join button to others, the claim button
    // to a member who has not had it, the mark to one who has.
    btn_ljlqbutton.visible(isMember && !hasDaily);
    img_yilingquzi.visible(isMember && hasDaily);
    btn_xfnflpbutton.visible(!isYearly);
    // The yearly gift needs both flags, so a yearly flag without membership offers no claim.
    btn_lqlpjlbutton.visible(isMember && isYearly && !hasYearly);
    img_yilingquzi2.visible(isYearly && hasYearly);
    // Makes the levels 1, 2, 3 and so on up to HIGHEST, one row for each. They are rebuilt each
    // time so that the rows mark the player's own level anew.
    std::vector<int> levels(MemberGift::HIGHEST);
    std::iota(levels.begin(), levels.end(), 1);
    levels_.refresh(std::move(levels));
  }

  // Declared after con_list, since it is made inside it. It exists before the constructor's body
  // sets its size.
  List<LusterPassItem, int>& levels_ = con_list.add<List<LusterPassItem, int>>();
};

const ModuleSpec lusterPass =
    module<LusterPassView>(LUSTER_PASS, {.layouts = {"UILusterPass", "UILusterPassItem"}});

}  // namespace
