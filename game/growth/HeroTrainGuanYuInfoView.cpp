/*
 * Shows one line of Guan Yu's training: his bonuses, the price of the next level and the list of
 * levels. A tap on the button sends the request, or first offers gold for the souls that are
 * missing; the panel doesn't raise the level itself. The answer goes into HeroTrainModel and comes
 * back as an event that refreshes the panel. A change of the player's data redraws just the price.
 */
#include <map>
#include <sstream>

#include "engine/controls/List.h"
#include "game/core/Language.h"
#include "game/growth/GrowthQuestions.h"
#include "game/growth/HeroTrainGuanYu.h"
#include "game/growth/HeroTrainModel.h"
#include "game/player/MoneyUnit.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/NameColor.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Heroes.h"
#include "proto/VipFunc.h"

namespace {

std::string bonusOf(const HeroTrainProInfo& level) {
  // A level's own text goes before the one put together here, which for type 3 and value 20 is the
  // text hero_train3 followed by "+20".
  if (!level.des.empty()) return level.des;
  std::ostringstream bonus;
  bonus << lang("hero_train" + std::to_string(level.type)) << "+" << level.value;
  return bonus.str();
}

// The row isn't owned: it comes from getLine and has to outlive the list that shows it.
struct LineStep {
  const HeroTrainProInfo* level;
  bool isReached;
};

class GuanYuInfoItem : public View {
  static constexpr auto UI_NAME = "UIHeroTrainGuanYuInfoList";
  ELEMENT(Node, img_ceng);
  ELEMENT(Node, img_huiceng);
  ELEMENT(Node, img_diwanc);
  ELEMENT(Node, img_diweiwanc);
  ELEMENT(Label, lb_txt1);
  ELEMENT(Label, lb_txt2);

 public:
  GuanYuInfoItem() : View(UI_NAME) {
    for (Label* label : {&lb_txt1, &lb_txt2}) label->outline();
    number_.position(50, 15);
  }

  void show(const LineStep& step) {
    showIf(step.isReached, {&img_ceng, &img_diwanc, &lb_txt1});
    showIf(!step.isReached, {&img_huiceng, &img_diweiwanc, &lb_txt2});
    // Both labels get the text though one is hidden, so neither keeps that of an earlier level
    // when the item is shown again.
    for (Label* label : {&lb_txt1, &lb_txt2}) label->text(bonusOf(*step.level));
    showNumber(std::to_string(step.level->level), step.isReached ? "img_" : "img_hui");
  }

 private:
  void showNumber(const std::string& digits, const std::string& colour) {
    constexpr float ROOM = 10;  // that a second digit takes on the left
    number_.removeChildren();
    // A number of two digits starts further left: "7" at 0, "12" at -10, with the 2 where the
    // picture of the 1 ends.
    float x = digits.size() > 1 ? -ROOM : 0;
    for (const char digit : digits) {
      // The digit ends the picture's name: img_7 for a level that is reached, img_hui7 for one
      // that isn't.
      Node& picture = number_.adopt(spare<Node>(colour + digit));
      picture.x(x);
      x += picture.width();
    }
  }

  Node& number_ = add();
};

// One line of Guan Yu's training: fifty levels, each for martial souls.
class HeroTrainGuanYuInfoView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIHeroTrainGuanYuInfo";
  ELEMENT(Button, btn_jihuobutton);
  ELEMENT(Button, btn_hqwhbutton);
  ELEMENT(Node, con_List);
  ELEMENT(Label, lb_LineLv);
  ELEMENT(Label, lb_WuHunConsume);
  ELEMENT(Node, img_jhxh);
  ELEMENT(Node, img_jhxhtu);
  ELEMENT(Node, img_SkillMsgdi);
  ELEMENT(Node, img_long);
  ELEMENT(Label, lb_SkillMsg);
  ELEMENT(Label, lb_ATKValue);
  ELEMENT(Label, lb_FangYuValue);
  ELEMENT(Label, lb_FaLiValue);
  ELEMENT(Label, lb_WuLiValue);
  ELEMENT(Label, lb_ZhiLiValue);
  ELEMENT(Label, lb_TongShuaiValue);
  ELEMENT(Label, lb_HPValue);
  ELEMENT(Label, lb_WuHunVaule);
  ELEMENT(Label, lb_GoldCoinVaule);
  ELEMENT(Node, img_icoyuanshen);
  ELEMENT(Node, img_icoyuanbaozi);
  ELEMENT(Node, img_qianli);
  ELEMENT(Node, img_hong);
  ELEMENT(Node, img_qlzdq);
  ELEMENT(Node, img_qinglong);
  ELEMENT(Node, img_qlyyz);
  ELEMENT(Node, img_huang);
  ELEMENT(Node, img_dayi);
  ELEMENT(Node, img_lan);
  ELEMENT(Node, img_dycq);

 public:
  explicit HeroTrainGuanYuInfoView(int line) : UIPanelBase(UI_NAME), line_(line) {
    img_long.adopt(makeGuanYu({7, 26, 210, 248}));
    setIconTip(img_icoyuanshen, "wuSoul");
    setIconTip(img_icoyuanbaozi, "goldCoin");
    for (Label* label : {&lb_SkillMsg, &lb_WuHunConsume}) label->outline();
    const std::array<std::array<Node*, 3>, 3> pictures = {{{&img_qianli, &img_hong, &img_qlzdq},
                                                           {&img_qinglong, &img_qlyyz, &img_huang},
                                                           {&img_dayi, &img_lan, &img_dycq}}};
    for (int of = 1; const auto& group : pictures) {
      for (Node* picture : group) picture->visible(of == line);
      ++of;
    }
    btn_jihuobutton.onTap([this] { train(); });
    btn_hqwhbutton.onTap([this] { alert(*this, lang(hasOurRules() ? "hero_traintxt7" : "hero_noSouls")); });
    list_.size(410, 200);
    list_.rowSize(ROW.width, ROW.height);
    list_.steps({0, ROW.height});
    list_.thinBar();
    refresh();
    on<HeroTrainUpdate>([this](auto&) { refresh(); });
    on<HeroTrainTold>([this](auto&) { refresh(); });
    on<UserBaseDataChange>([this](auto&) { showPrice(); });
  }

 private:
  static constexpr Size ROW{410, 50};

  int level() const { return model<HeroTrainModel>().getCurrentLvLine(GUAN_YU, line_); }

  void refresh() {
    showBonuses();
    lb_LineLv.text(lineLevel(line_));
    showPrice();
    const HeroTrainProInfo* great = model<HeroTrainModel>().getSpecialUpInfo(GUAN_YU, line_);
    // Without such a level the label is emptied, or the text of an earlier refresh would stay.
    lb_SkillMsg.text(great ? lang("hero_traintxt6", {{"value", great->level}}) + bonusOf(*great) : "");

    std::vector<LineStep> steps;
    for (const HeroTrainProInfo* info : getLine(line_)) steps.push_back({info, info->level <= level()});
    list_.refresh(std::move(steps));
    after(200ms, [this] {  // what was reached last on top, what comes next below it
      // At level 12 this is 11 * 50 = 550, which brings level 12 to the top; at level 0 it stays
      // 0. Near the end the list can't go that far, so farthest() limits it. The level is read
      // when the delay is over, not when it starts.
      const float row = static_cast<float>(std::max(0, level() - 1)) * ROW.height;
      list_.scrollTo({0, std::min(row, list_.farthest().y)}, 1s);
    });
  }

  void showPrice() {
    constexpr Color PAYABLE = 0xFFF2D0;
    // Null when no level is left. The cost is then not read, the label is emptied, and the button
    // goes with its surroundings.
    const HeroTrainProInfo* next = model<HeroTrainModel>().getNextLvLine(GUAN_YU, line_);
    lb_WuHunConsume.text(next ? std::to_string(next->cost) : "");
    colorPrice(lb_WuHunConsume, next && user().wuSoul >= next->cost, PAYABLE);
    showIf(next, {&img_jhxh, &img_jhxhtu, &img_SkillMsgdi, &btn_jihuobutton});
  }

  void showBonuses() {
    const HeroTrainVo* hero = model<HeroTrainModel>().heroList.find(GUAN_YU);
    const std::map<int, Label*> labels = {
        {HeroProperty::Attack, &lb_ATKValue},         {HeroProperty::Defence, &lb_FangYuValue},
        {HeroProperty::Magic, &lb_FaLiValue},         {HeroProperty::Force, &lb_WuLiValue},
        {HeroProperty::Intelligence, &lb_ZhiLiValue}, {HeroProperty::Command, &lb_TongShuaiValue},
        {HeroProperty::Troops, &lb_HPValue}};
    // Until his training is known, the labels stay as they are.
    if (!hero) return;
    for (const auto& [property, bonus] : hero->properties)
      if (const auto label = labels.find(property); label != labels.end()) label->second->text("+" + bonus);
  }

  void train() {
    const HeroTrainProInfo* next = model<HeroTrainModel>().getNextLvLine(GUAN_YU, line_);
    // Nothing is sent when no level is left or while an earlier request waits for its answer.
    if (!next || waiting<TrainHeroLine>()) return;
    // A function rather than a number, so each call measures the lack anew. With a cost of 300 and
    // 220 souls it prices 80; with 300 souls or more it prices 0.
    const auto price = [next] { return goldForSouls(std::max<int64_t>(0, next->cost - user().wuSoul)); };
    // Without a gold price there is nothing to confirm, so the request goes out directly.
    if (!price()) return ask(TrainHeroLine{GUAN_YU, line_});
    spendGold(
        *this, {VipFunc::TrainHeroLine, price}, lang("hero_trainmsg1"),
        [this] {
          ask(TrainHeroLine{GUAN_YU, line_});
        },
        [this, next] { return next == model<HeroTrainModel>().getNextLvLine(GUAN_YU, line_); });
  }

  const int line_;
  // Declared after con_List and the labels, because members are initialised in order and these use
  // them.
  List<GuanYuInfoItem, LineStep>& list_ = con_List.add<List<GuanYuInfoItem, LineStep>>();
  MoneyUnit souls_{lb_WuHunVaule, MoneyUnit::WUHUN, {.falls = true}};
  MoneyUnit gold_{lb_GoldCoinVaule, MoneyUnit::GOLDCOIN, {.falls = true}};
};

// These are the numbers that the buttons of HeroTrainGuanYu pass, and the picture groups above
// cover the same three.
bool isLine(int line) { return line >= 1 && line <= 3; }

const ModuleSpec heroTrainLine = module<HeroTrainGuanYuInfoView>(
    HERO_TRAIN_LINE,
    {.layouts = {"UIHeroTrainGuanYuInfo", "UIHeroTrainGuanYuInfoList"}, .takes = from<int>(isLine)});

}  // namespace
