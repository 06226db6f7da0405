/*
 * Builds the recruitment's main page: three lists of cards under tabs, the player's souls, the
 * size of the squad and the guide for a beginner. Events about heroes, souls and upgrades lead to
 * refresh, which fills all three lists from RecruitModel. A tab only changes which list is
 * visible, and a card's EnterDetail puts the detail page in place of the lists until it is left.
 */
#include <algorithm>

#include "engine/controls/List.h"
#include "engine/controls/Tabs.h"
#include "game/campaign/ChallengeMapInfo.h"
#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/RecruitHeroDetailView.h"
#include "game/hero/RecruitHeroRender.h"
#include "game/hero/Recruiting.h"
#include "game/player/UserModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"

namespace {

class RecruitMainCenterFrameView : public View {
  static constexpr auto UI_NAME = "UIRecruitMainCenterFrame";
  ELEMENT(Node, img_lanse);
  ELEMENT(Label, lb_blueSoulCount);
  ELEMENT(Node, img_hongse);
  ELEMENT(Label, lb_purpleSoulCount);
  ELEMENT(Button, btn_heroSoul);
  ELEMENT(Button, btn_purple);
  ELEMENT(Button, btn_blue);
  ELEMENT(Button, btn_special);
  ELEMENT(Node, con_heroList);
  ELEMENT(Button, btn_zuojtbutton);
  ELEMENT(Button, btn_youjtbutton);
  ELEMENT(Label, lb_nobody);
  ELEMENT(Label, lb_team);

 public:
  RecruitMainCenterFrameView() : View(UI_NAME) {
    setIconTip(img_lanse, "lanhun");
    setIconTip(img_hongse, "zihun");
    btn_heroSoul.onTap([] {
      close(RECRUIT);
      open(HEROSOUL);
    });
    btn_zuojtbutton.onTap([this] { turn(-1); });
    btn_youjtbutton.onTap([this] { turn(1); });
    // Checked on every frame because a list also moves by dragging and during the animation of
    // turn.
    onFrame([this] { showWhetherMoreFollow(); });
    // The lists must be filled first, as the next step compares the heroes in them.
    refresh();
    openAtTheNearest();
    if (isTaught_) after(100ms, [this] { teach(tabs_.chosen()); });  // the cards are there by then
    on<RecruitComplete>([this](auto&) { refresh(); });
    on<LeaveComplete>([this](auto&) { refresh(); });
    on<UpdateUpStarInfo>([this](auto&) { refresh(); });
    on<UserBaseDataChange>([this](auto&) { refresh(); });
    on<GuidListChanged>([this](auto&) { isTaught_ = isLessonRunning(); });
  }

 private:
  using Heroes = List<RecruitHeroRender, RecruitHeroVo>;
  // The values are places in lists() and in the buttons of tabs_, so all three must keep the same
  // order.
  enum Tab { Purple, Blue, Special };

  static bool isLessonRunning() { return model<GuideModel>().isRunning(GuidActionId::RecruitHero); }

  Heroes& makeList() {
    constexpr float IN_SIGHT = 6;
    Heroes& list = con_heroList.add<Heroes>();
    list.size(con_heroList.size());
    // Six cards fit the width, cut to whole units so that they never need more than there is: 700
    // gives 116 each.
    list.rowSize(std::trunc(con_heroList.width() / IN_SIGHT), con_heroList.height());
    list.arrange(strip());
    list.vertical(false);
    list.horizontal(true);
    return list;
  }

  // How near somebody is: he can be had now, or once there are souls for him, or later.
  static int nearness(const RecruitHeroVo& hero) {
    const RecruitSouls* souls = soulsFor(hero.info);
    // Comes before the purse is read, as souls may be null. At a price of 50, an open hero gives 2
    // with 60 souls and 1 with 40.
    if (!souls || !hero.is(RecruitState::Open)) return 0;
    return user().*souls->owned >= hero.info.heroSoul ? 2 : 1;
  }
  // Of equally near heroes the first is taken. An empty list gives its end, which must not be
  // dereferenced, so callers that do so check count() before.
  static auto nearest(const Heroes& list) { return std::ranges::max_element(list.data(), {}, nearness); }
  static int placeOfNearest(const Heroes& list) {
    return static_cast<int>(nearest(list) - list.data().begin());
  }

  void openAtTheNearest() {
    const auto all = lists();
    // An empty list counts as -1 and loses to one with heroes, even if all of those are locked. A
    // tie goes to the earlier tab.
    const auto best = std::ranges::max_element(
        all, {}, [](const Heroes* list) { return list->count() ? nearness(*nearest(*list)) : -1; });
    tabs_.choose(static_cast<int>(best - all.begin()));
    // The hidden lists are moved too, so each tab opens at its nearest hero.
    for (Heroes* list : all)
      if (list->count()) list->scrollToRow(placeOfNearest(*list));
  }

  // ---- The list is longer than the screen is wide

  Heroes& shownList() { return *lists()[static_cast<size_t>(tabs_.chosen())]; }

  void turn(int pages) {
    Heroes& list = shownList();
    const float way = con_heroList.width() * static_cast<float>(pages);
    // Stops at the ends: in a list 600 wide, scrolled to 500 of at most 900, a turn to the right
    // ends at 900 and one to the left at 0.
    list.scrollTo({std::clamp(list.scrolled().x + way, 0.f, list.farthest().x), 0}, 300ms);
  }

  void showWhetherMoreFollow() {
    // A margin of one unit keeps an arrow from staying on over a fraction left by scrolling.
    btn_zuojtbutton.visible(shownList().scrolled().x > 1);
    btn_youjtbutton.visible(shownList().scrolled().x < shownList().farthest().x - 1);
  }

  void showTab(int tab) {
    for (int each = Purple; Heroes * list : lists()) list->visible(each++ == tab);
    // Reads which list is visible, so it follows the loop.
    showWhetherEmpty();
    if (isTaught_) teach(tab);
  }

  // A beginner finds whom he can have among the blue heroes.
  void teach(int tab) {
    // The lesson first points at the blue tab. Choosing that leads through showTab back here, now
    // for the card.
    if (tab != Blue) return openGuid(*this, btn_blue, lang("guidZhaoMu1"), GuidActionId::RecruitHero);
    const int place = placeOfNearest(blueHeroList);
    // Scrolled into sight before the card is looked up; if there is still no card or button, the
    // guide is simply not opened.
    blueHeroList.scrollToRow(place);
    const Node* card = blueHeroList.row(place);
    if (const Node* button = card ? card->find("btn_recruit") : nullptr)
      openGuid(*this, *button, lang("guidZhaoMu2"), GuidActionId::RecruitHero);
  }

  void showWhetherEmpty() {
    // A hidden list does not count, so the message concerns the chosen tab alone.
    const bool isEmpty =
        std::ranges::none_of(lists(), [](const Heroes* list) { return list->visible() && list->count(); });
    lb_nobody.visible(isEmpty);
    if (isEmpty) lb_nobody.text(whoComesNext());
  }

  // Only purple heroes keep a beginner waiting.
  static std::string whoComesNext() {
    const RecruitHeroInfo* next = nullptr;
    for (const RecruitHeroInfo& hero : table<RecruitHeroInfo>())
      if (hero.heroQuality == RecruitHeroInfo::PURPLE && hero.viewLevel > user().level &&
          (!next || hero.viewLevel < next->viewLevel))
        next = &hero;
    const HeroInfo* hero = next ? getHeroInfo(next->heroId) : nullptr;
    if (!hero) return "";
    const auto* map = table<ChallengeMapInfo>().find(next->pointId);
    const bool isWon = next->pointId < model<UserModel>().userChallengeVo.challengeMapId;
    // The challenge is named only while it still has to be passed; otherwise the level is all that
    // is missing.
    return lang("recruit_nobody", {{"level", next->viewLevel}, {"name", hero->heroName}}) +
           (map && !isWon ? '\n' + map->mapDesc : "");
  }

  void refresh() {
    const RecruitModel& recruits = model<RecruitModel>();
    purpleHeroList.refresh(recruits.heroesOf(RecruitHeroInfo::PURPLE));
    blueHeroList.refresh(recruits.heroesOf(RecruitHeroInfo::BLUE));
    specialHeroList.refresh(recruits.heroesOf(RecruitHeroInfo::SPECIAL));
    showWhetherEmpty();
    lb_blueSoulCount.text(user().blueSoul);
    lb_purpleSoulCount.text(user().purpleSoul);
    lb_team.text(lang("recruit_teamTitle") + std::to_string(recruits.squadSize()) + "/" +
                 std::to_string(RecruitModel::MAXRECRUITHEROS));
  }

  std::array<Heroes*, 3> lists() { return {&purpleHeroList, &blueHeroList, &specialHeroList}; }

  // Members are initialised in this order: the lists and isTaught_ come before tabs_, whose
  // callback uses them.
  Heroes &purpleHeroList = makeList(), &blueHeroList = makeList(), &specialHeroList = makeList();
  bool isTaught_ = isLessonRunning();
  Tabs tabs_{{btn_purple, btn_blue, btn_special}, [this](int tab) { showTab(tab); }};
};

// Whoever can join the player's squad. One of them on a page of his own hides the others.
class RecruitView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIRecruitMain";

 public:
  RecruitView() : UIPanelBase(UI_NAME) {
    anchor(add<RecruitMainCenterFrameView>(), Anchor::Center);
    on<EnterDetail>([this](const EnterDetail& chosen) {
      // The page keeps a reference to the hero's row, not to the event, which ends with this call.
      auto& detail = popUp<RecruitHeroDetailView>(chosen.hero);
      closeWith(detail, *this);
      // The lists were only hidden, so they come back with their tab and scroll position.
      detail.onLeft(*this, [this] { visible(true); });
      visible(false);
    });
  }
};

// The layouts of the cards and of the detail page are listed as well, since both are opened from
// within this module.
const ModuleSpec recruit =
    module<RecruitView>(RECRUIT, {.layouts = {"UIRecruitMain", "UIRecruitMainCenterFrame", "UIRecruitHero",
                                              "UIRecruitHeroDetail", "UIRecruitHeroDetailCenterFrame"}});

}  // namespace
