/*
 * Shows how far a special hero has come in his quests and asks the server to pass the next one.
 * The count of passed quests is read from the model whenever it is needed, and as an index it also
 * names the quest that comes next. Both buttons lead to passNext, which sends the request, has the
 * cost confirmed first or offers gold. The panel is redrawn when the model or the player's data
 * report a change, not by the tap itself.
 */
#include "game/growth/HeroDegreeView.h"

#include "game/core/Language.h"
#include "game/growth/GrowthQuestions.h"
#include "game/growth/HeroTrainGuanYu.h"
#include "game/growth/HeroTrainModel.h"
#include "game/hero/HeroModel.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"

struct HeroDegree {
  int heroId;
  const char* layout;
  bool goldBuysStones = true;
};

namespace {

constexpr HeroDegree DEGREES[] = {
    {GUAN_YU, "UIHeroGuanYuDegree"}, {501, "UIHeroTrainZhaoYun"}, {300, "UIHeroTrainDiaochan", false}};
// Compared with the count of passed quests: a count of 2 means that PayStones is next. Its place
// is con_3, since the layout counts from 1.
enum Quest : size_t { OwnHero, PayCoins, PayStones, PaySouls };

const HeroDegree* degreeOf(int heroId) {
  const auto* degree = std::ranges::find(DEGREES, heroId, &HeroDegree::heroId);
  return degree == std::end(DEGREES) ? nullptr : degree;
}

HeroUpgradeVo questsOf(int heroId) {
  const HeroUpgradeVo* quests = model<HeroTrainModel>().heroUpgradeHash.find(heroId);
  return quests ? *quests : HeroUpgradeVo();
}

}  // namespace

bool HeroDegreeView::isThere(int heroId) { return degreeOf(heroId); }

// The lookup is dereferenced unchecked, so isThere must hold for the hero.
HeroDegreeView::HeroDegreeView(int heroId) : HeroDegreeView(*degreeOf(heroId)) {}

HeroDegreeView::HeroDegreeView(const HeroDegree& degree)
    : View(degree.layout),
      degree_(degree),
      btn_ljwchbutton(element<Button>("btn_ljwchbutton")),
      btn_ljwcbutton(element<Button>("btn_ljwcbutton")) {
  if (degree.heroId == GUAN_YU) adopt(makeGuanYu({3, 65, 254, 300}), 0);
  for (Button* button : {&btn_ljwchbutton, &btn_ljwcbutton}) button->onTap([this] { passNext(); });
  refresh();
  on<HeroDegreeUpdate>([this](auto&) { refresh(); });
  on<HeroTrainTold>([this](auto&) { refresh(); });
  on<UserBaseDataChange>([this](auto&) { refresh(); });
}

Node& HeroDegreeView::place(size_t quest) {
  return element<Node>(("con_" + std::to_string(quest + 1)).c_str());
}

void HeroDegreeView::refresh() {
  const HeroUpgradeVo quests = questsOf(degree_.heroId);
  for (size_t quest = OwnHero; quest <= PaySouls; ++quest) {
    // Without this, each refresh would add another mark to the passed quests.
    place(quest).removeChildren();
    if (quest < quests.done) place(quest).adopt(spare<Node>("img_wanc"));
  }
  const HeroUpgradeQuestInfo* next = quests.nextQuest();
  // Short means a lack that gold can make up. With 30 stones of 50, Guan Yu gets the gold button,
  // but hero 300 keeps the plain one and passNext tells him of the lack. Missing coins leave the
  // plain button too.
  const bool isShort = next && ((quests.done == PayStones && degree_.goldBuysStones &&
                                 user().strengthenStone < next->strengthenStoneCost) ||
                                (quests.done == PaySouls && user().heroSoul < next->heroSoulCost));
  btn_ljwchbutton.visible(next && !isShort);
  btn_ljwcbutton.visible(next && isShort);
  if (!next || quests.done > PaySouls) return;
  for (Button* button : {&btn_ljwchbutton, &btn_ljwcbutton})
    button->position(place(quests.done).x(), place(quests.done).y());
}

void HeroDegreeView::passNext() {
  const HeroUpgradeVo quests = questsOf(degree_.heroId);
  const HeroUpgradeQuestInfo* next = quests.nextQuest();
  if (!next || waiting<AdvanceHero>()) return;
  switch (quests.done) {
    case OwnHero:
      // The second pair of brackets sends the request at once, as there is no cost to confirm.
      if (model<HeroModel>().getHeroVo(next->heroId)) return asks(false)();
      if (const HeroInfo* hero = getHeroInfo(next->heroId))
        alert(*this, lang("hero_traintxt2", {{"value", hero->heroName}}));
      return;
    case PayCoins:
      if (user().coin < next->coinCost) return alertLackOfCoins(*this);
      return handOver(next->coinCost, "hero_traintxt8");
    case PayStones:
      if (!degree_.goldBuysStones && user().strengthenStone < next->strengthenStoneCost)
        return alert(*this, lang("hero_traintxt3"));
      return pay(user().strengthenStone, next->strengthenStoneCost, "hero_traintxt9", next->goldCoin);
    case PaySouls:
      return pay(user().heroSoul, next->heroSoulCost, "hero_traintxt10", next->goldCoin);
  }
}

// The gold price doesn't depend on how much is missing: 49 souls of 50 cost as much gold as none.
// The last function compares the quest counts, so an offer made for one quest doesn't hold for the
// next.
void HeroDegreeView::pay(int64_t owned, int cost, std::string_view question, int gold) {
  if (owned >= cost) return handOver(cost, question);
  const size_t quest = questsOf(degree_.heroId).done;
  spendGold(*this, {ASKED_ALWAYS, gold}, lang("hero_traintxt5"), asks(true),
            [this, quest] { return questsOf(degree_.heroId).done == quest; });
}

// It is a large part of what he has.
void HeroDegreeView::handOver(int cost, std::string_view question) {
  alert(*this, lang(question, {{"value", cost}}),
        {.mode = AlertMode::ButtonOkAndCancel, .agreed = asks(false)});
}

// He may have passed this quest by the time that he agrees.
std::function<void()> HeroDegreeView::asks(bool forGold) {
  // The count is noted when the function is made, not when it runs. If it has gone from 2 to 3 by
  // then, nothing is sent.
  return [this, forGold, quest = questsOf(degree_.heroId).done] {
    if (questsOf(degree_.heroId).done == quest) ask(AdvanceHero{degree_.heroId, forGold});
  };
}
