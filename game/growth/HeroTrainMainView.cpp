/*
 * Builds a screen of heroes with upgrade quests: a list of faces and, for the chosen row, the
 * panel that belongs to that hero. Ids go from the model's heroUpgradeHash through showHeroes into
 * the list, and from the selected row through showPanel into con_HeroInfo. Model events enter by
 * way of showHeroes and celebrate, and both end at the panel. The pair shown_ remembers what the
 * panel holds, so repeated calls do not rebuild it.
 */
#include "engine/controls/List.h"
#include "game/growth/HeroDegreeView.h"
#include "game/growth/HeroTrainGuanYu.h"
#include "game/growth/HeroTrainModel.h"
#include "game/hero/HeroModel.h"
#include "game/player/MoneyUnit.h"
#include "game/ui/ButtonLineItem.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"

namespace {

constexpr int NOBODY = 0;  // a place for a hero who is still to come

class HeroTrainFace : public View {
  static constexpr auto UI_NAME = "UIHeroTrainItem";
  ELEMENT(Node, img_HeroHead);
  ELEMENT(Node, img_meiyouren);
  ELEMENT(Label, lb_Name);

 public:
  HeroTrainFace() : View(UI_NAME) {
    head_.position(img_HeroHead.x() + EDGE, img_HeroHead.y() + EDGE);
    lb_Name.outline();
  }

  // NOBODY and an id for which getHeroInfo gives null look alike: no portrait, and question marks
  // for a name.
  void show(int heroId) {
    const HeroInfo* hero = heroId == NOBODY ? nullptr : getHeroInfo(heroId);
    img_meiyouren.visible(!hero);
    head_.visible(hero);
    if (hero) head_.load(hero->headImageRes);
    lb_Name.text(hero ? hero->heroName : "?????");
  }

 private:
  static constexpr float EDGE = 3, SIDE = 70;
  DisplayImageLoader& head_ = add<DisplayImageLoader>("", Size{SIDE, SIDE});
};

class HeroTrainItem : public ButtonLineItem {
 public:
  static constexpr Size SIZE{225, 85};
  HeroTrainItem() : ButtonLineItem(SIZE.width, SIZE.height) {}
  void show(int heroId) { face_.show(heroId); }

 private:
  HeroTrainFace& face_ = add<HeroTrainFace>();
};

// The heroes who can rise to a higher form, and what each has to do for it.
class HeroTrainMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIHeroTrainMain";
  ELEMENT(Node, con_HeroList);
  ELEMENT(Node, con_HeroInfo);
  ELEMENT(Node, img_jijiangkaif);
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_WuHunVaule);
  ELEMENT(Label, lb_GoldCoinVaule);

 public:
  HeroTrainMainView() : UIPanelBase(UI_NAME) {
    setIconTip(img_icoqianbi, "money");
    setIconTip(img_icoyuanbao, "goldCoin");
    list_.size(235, 348);
    list_.rowSize(HeroTrainItem::SIZE.width, HeroTrainItem::SIZE.height);
    list_.thinBar();
    // Has to be set before showHeroes, which selects a row.
    list_.onSelect([this](int) { showPanel(); });
    showHeroes();
    on<HeroTrainTold>([this](auto&) { showHeroes(); });
    on<HeroDegreeUpdate>([this](const HeroDegreeUpdate& update) { celebrate(update.heroId); });
  }

 private:
  void showHeroes() {
    constexpr size_t LEAST = 4;
    std::vector<int> heroes;
    for (const auto& [heroId, quests] : model<HeroTrainModel>().heroUpgradeHash) heroes.push_back(heroId);
    // Short lists are filled up to four rows: heroes 7 and 9 give {7, 9, 0, 0}, while five heroes
    // stay five.
    heroes.resize(std::max(heroes.size(), LEAST), NOBODY);
    // With the same ids the player's selection is kept; only the panel may need another look,
    // because quests can have moved on.
    if (heroes == list_.data()) return showPanel();
    list_.data(heroes);
    list_.select(0);
  }

  // Whoever has done everything shows what comes next.
  void celebrate(int heroId) {
    const HeroUpgradeVo* quests = model<HeroTrainModel>().heroUpgradeHash.find(heroId);
    const auto hero = std::ranges::find(list_.data(), heroId);
    // An empty quest list counts as done too, since areAllDone only compares done with its size.
    if (!quests || !quests->areAllDone() || hero == list_.data().end()) return;
    list_.select(static_cast<int>(hero - list_.data().begin()));
    showPanel();
  }

  void showPanel() {
    // A negative selection means no row, which is treated like a placeholder row.
    const int heroId = list_.selected() < 0 ? NOBODY : list_.data()[static_cast<size_t>(list_.selected())];
    const HeroUpgradeVo* quests = model<HeroTrainModel>().heroUpgradeHash.find(heroId);
    const bool isTraining = heroId == GUAN_YU && quests && quests->areAllDone();
    img_jijiangkaif.visible(heroId == NOBODY);
    // exchange returns the old pair by value, while shown_ is compared by reference after it has
    // taken the new one, so this is old against new. For hero 520 the step from {520, false} to
    // {520, true} replaces the panel although the hero is the same.
    if (std::exchange(shown_, {heroId, isTraining}) == shown_) return;
    con_HeroInfo.removeChildren();
    if (isTraining)
      con_HeroInfo.add<HeroTrainGuanYu>();
    else if (HeroDegreeView::isThere(heroId))
      con_HeroInfo.add<HeroDegreeView>(heroId);
  }

  List<HeroTrainItem, int>& list_ = con_HeroList.add<List<HeroTrainItem, int>>();
  std::pair<int, bool> shown_{NOBODY, false};  // whose panel, and whether it is that of his training
  MoneyUnit coins_{lb_WuHunVaule, MoneyUnit::COIN, {.falls = true}};
  MoneyUnit gold_{lb_GoldCoinVaule, MoneyUnit::GOLDCOIN, {.falls = true}};
};

const ModuleSpec heroTrain = module<HeroTrainMainView>(
    HERO_TRAIN, {.layouts = {"UIHeroTrainMain", "UIHeroTrainItem", "UIHeroTrainGuanyu", "UIHeroGuanYuDegree",
                             "UIHeroTrainZhaoYun", "UIHeroTrainDiaochan"}});

}  // namespace
