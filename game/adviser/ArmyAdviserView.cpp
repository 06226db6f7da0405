/*
 * Puts the adviser's page together from three parts: what he does now and with the next level, his
 * skills, and the study. ArmyAdviserMainView adds them to its containers and itself looks after
 * the pages and gold at hand. It hands the parts nothing: ArmyAdviserDesView, for one, reads the
 * model itself and redraws at each ArmyAdviserUpdate.
 */
#include "game/adviser/ArmyAdviserModel.h"
#include "game/adviser/ArmyAdviserRankView.h"
#include "game/adviser/ArmySkillView.h"
#include "game/core/Language.h"
#include "game/player/MoneyUnit.h"
#include "game/player/UserModel.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"

namespace {

// What the adviser does for the army, and what he will with his next star.
class ArmyAdviserDesView : public View {
  static constexpr auto UI_NAME = "UIArmyAdviserDes";
  ELEMENT(Node, con_icon);
  ELEMENT(Node, con_curRank);
  ELEMENT(Label, lb_xinji);
  ELEMENT(Label, lb_yinyong);
  ELEMENT(Label, lb_yinyongdes);
  ELEMENT(Label, lb_renxing);
  ELEMENT(Label, lb_renxingdes);
  ELEMENT(Node, img_xiayijizi);
  ELEMENT(Node, con_privRank);
  ELEMENT(Label, lb_xinji1);
  ELEMENT(Node, lb_yingyongzi1);
  ELEMENT(Label, lb_yingyong1);
  ELEMENT(Node, lb_renxingzi1);
  ELEMENT(Label, lb_renxing1);
  ELEMENT(Label, lb_top);

 public:
  ArmyAdviserDesView() : View(UI_NAME) {
    lb_top.text(lang("armyAdviser_7"));
    // The adviser may be known already, so the view is filled once before it waits for the event.
    refresh();
    on<ArmyAdviserUpdate>([this](auto&) { refresh(); });
  }

 private:
  void refresh() {
    // Until the server has told of an adviser, one of level 0 without skills takes his place.
    const ArmyAdviserVo adviser = model<ArmyAdviserModel>().adviser.value_or(ArmyAdviserVo());
    curRank_.load(titleImage(adviser.level));
    if (const ArmyAdviserLevelInfo* now = adviser.lvInfo()) showNow(*now);
    // Comes after showNow(), so that level 0 reads as no stars whatever star text the table may
    // have for it.
    if (!adviser.level) lb_xinji.text("0星");
    showNext(adviser.nextLevel());
  }

  void showNow(const ArmyAdviserLevelInfo& level) {
    icon_.load(level.icon);
    lb_xinji.text(level.star);
    lb_yinyong.text(level.heroic);
    lb_renxing.text(level.tenacity);
    // A heroic of 40 gives num 40, num1 1 and percent 4. The divisors are floating, so that 25
    // comes out as 2.5 percent and not as 2.
    lb_yinyongdes.markup(
        lang("armyAdviser_1",
             {{"num", level.heroic}, {"num1", level.heroic / 40.0}, {"percent", level.heroic / 10.0}}));
    lb_renxingdes.markup(
        lang("armyAdviser_2",
             {{"num", level.tenacity}, {"num1", level.tenacity}, {"percent", level.tenacity / 10.0}}));
  }

  // Null means the top: the pictures and captions of the next level are hidden and lb_top appears.
  // The three value labels are not in the list of what is hidden, so they are emptied instead.
  // privRank_ keeps its old picture, as its container is hidden.
  void showNext(const ArmyAdviserLevelInfo* level) {
    showIf(level != nullptr, {&img_xiayijizi, &con_privRank, &lb_yingyongzi1, &lb_renxingzi1});
    lb_top.visible(!level);
    lb_xinji1.text(level ? level->star : "");
    lb_yingyong1.text(level ? std::to_string(level->heroic) : "");
    lb_renxing1.text(level ? std::to_string(level->tenacity) : "");
    if (level) privRank_.load(titleImage(level->level));
  }

  static DisplayImageLoader& pictureIn(Node& place) {
    return place.add<DisplayImageLoader>("", place.size());
  }

  // These must stay below the elements: members are initialised in the order of their declaration,
  // and each of these is added to a container above.
  DisplayImageLoader& icon_ = pictureIn(con_icon);
  DisplayImageLoader& curRank_ = pictureIn(con_curRank);
  DisplayImageLoader& privRank_ = pictureIn(con_privRank);
};

class ArmyAdviserMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIArmyAdvisers";
  ELEMENT(Node, img_icocanjuan);
  ELEMENT(Label, lb_canjuan);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_yuanbao);
  ELEMENT(Button, btn_wenhaobutton);
  ELEMENT(Node, con_des);
  ELEMENT(Node, con_skill);
  ELEMENT(Node, con_rank);

 public:
  ArmyAdviserMainView() : UIPanelBase(UI_NAME) {
    setIconTip(img_icocanjuan, "canjuan");
    setIconTip(img_icoyuanbao, "goldCoin");
    setHelp(btn_wenhaobutton, 5);
    con_des.add<ArmyAdviserDesView>();
    con_skill.add<ArmySkillView>();
    con_rank.add<ArmyAdviserRankView>();
    showPages();
    on<UserBaseDataChange>([this](auto&) { showPages(); });
  }

 private:
  void showPages() { lb_canjuan.text(user().peach); }

  MoneyUnit gold_{lb_yuanbao, MoneyUnit::GOLDCOIN, {.falls = true, .rises = false}};
};

// The parts are built in the constructor of the main view, so their layouts are listed here along
// with its own.
const ModuleSpec armyAdviser = module<ArmyAdviserMainView>(
    ARMY_ADVISER, {.layouts = {"UIArmyAdvisers", "UIArmyAdviserDes", "UIArmySkill", "UIArmyAdviser"}});

}  // namespace
