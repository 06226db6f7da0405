#include <algorithm>

#include "engine/controls/List.h"
#include "engine/controls/Tabs.h"
#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/RecruitHeroDetailView.h"
#include "game/hero/RecruitHeroRender.h"
#include "game/player/UserModel.h"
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
    lb_nobody.text(lang("recruit_nobody"));
    refresh();
    tabs_.choose(firstWithSomebody());
    if (isTaught_) after(100ms, [this] { teach(tabs_.chosen()); });  // the cards have their places by then
    on<RecruitComplete>([this](auto&) { refresh(); });
    on<LeaveComplete>([this](auto&) { refresh(); });
    on<UpdateUpStarInfo>([this](auto&) { refresh(); });
    on<UserBaseDataChange>([this](auto&) { refresh(); });
    on<GuidListChanged>([this](auto&) {
      if (!isTaught_ || isLessonRunning()) return;
      isTaught_ = false;
      deleteGuid();
    });
  }

 private:
  using Heroes = List<RecruitHeroRender, RecruitHeroVo>;
  enum Tab { Purple, Blue, Special };

  static bool isLessonRunning() { return model<GuideModel>().isRunning(GuidActionId::RecruitHero); }

  Heroes& makeList() {
    constexpr float IN_SIGHT = 6;
    Heroes& list = con_heroList.add<Heroes>();
    list.size(con_heroList.width(), con_heroList.height());
    list.rowSize(std::trunc(con_heroList.width() / IN_SIGHT), con_heroList.height());
    list.arrange(strip());
    list.vertical(false);
    list.horizontal(true);
    list.choice(Choice::None);
    return list;
  }

  int firstWithSomebody() {
    const auto all = lists();
    const auto first = std::ranges::find_if(all, [](const Heroes* list) { return list->count() > 0; });
    return first == all.end() ? Purple : static_cast<int>(first - all.begin());
  }

  void showTab(int tab) {
    for (int each = Purple; Heroes * list : lists()) list->visible(each++ == tab);
    showWhetherEmpty();
    if (isTaught_) teach(tab);
  }

  // A beginner finds whom he can have among the blue heroes.
  void teach(int tab) {
    if (tab != Blue) return openGuid(*this, btn_blue, lang("guidZhaoMu1"), {.pointsLeft = true});
    const int place = placeToRecruit();
    blueHeroList.scrollToRow(place);
    const Node* card = blueHeroList.row(place);
    const Node* button = card ? card->find("btn_recruit") : nullptr;
    if (!button) return deleteGuid();
    const bool isLeft = button->bounds(con_heroList).x < con_heroList.width() / 2;  // the hint turns inwards
    openGuid(*this, *button, lang("guidZhaoMu2"), {.pointsLeft = isLeft, .isUp = false});
  }

  // The first one whom he can pay for, or else whom he does not have.
  int placeToRecruit() {
    const auto& heroes = blueHeroList.data();
    const auto isOpen = [](const RecruitHeroVo& hero) { return hero.state == RecruitState::Open; };
    auto best = std::ranges::find_if(heroes, [isOpen](const RecruitHeroVo& hero) {
      return isOpen(hero) && hero.info.heroSoul <= model<UserModel>().userVo.blueSoul;
    });
    if (best == heroes.end()) best = std::ranges::find_if(heroes, isOpen);
    return best == heroes.end() ? 0 : static_cast<int>(best - heroes.begin());
  }

  void showWhetherEmpty() {
    lb_nobody.visible(
        std::ranges::none_of(lists(), [](const Heroes* list) { return list->visible() && list->count(); }));
  }

  void refresh() {
    const RecruitModel& recruits = model<RecruitModel>();
    purpleHeroList.refresh(recruits.heroesOf(RecruitHeroInfo::PURPLE));
    blueHeroList.refresh(recruits.heroesOf(RecruitHeroInfo::BLUE));
    specialHeroList.refresh(recruits.heroesOf(RecruitHeroInfo::SPECIAL));
    showWhetherEmpty();
    const UserVo& user = model<UserModel>().userVo;
    lb_blueSoulCount.text(std::to_string(user.blueSoul));
    lb_purpleSoulCount.text(std::to_string(user.purpleSoul));
    lb_team.text(lang("recruit_teamTitle") + std::to_string(model<HeroModel>().getHeroList().size()) + "/" +
                 std::to_string(RecruitModel::MAXRECRUITHEROS));
  }

  std::array<Heroes*, 3> lists() { return {&purpleHeroList, &blueHeroList, &specialHeroList}; }

  Heroes &purpleHeroList = makeList(), &blueHeroList = makeList(), &specialHeroList = makeList();
  bool isTaught_ = isLessonRunning();
  Tabs tabs_{{btn_purple, btn_blue, btn_special}, [this](int tab) { showTab(tab); }};
};

// Whoever can join the player's squad. One of them on a page of his own hides the others.
class RecruitView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIRecruitMain";
  ELEMENT(Node, con_centerFrame);

 public:
  RecruitView() : UIPanelBase(UI_NAME) {
    con_centerFrame.add<RecruitMainCenterFrameView>();
    on<EnterDetail>([this](const EnterDetail& chosen) {
      auto& detail = popUp<RecruitHeroDetailView>(chosen.hero);
      closeWith(detail, *this);
      detail.onLeft(*this, [this] { visible(true); });
      visible(false);
    });
  }
};

const ModuleSpec recruit =
    module<RecruitView>(RECRUIT, {.layouts = {"UIRecruitMain", "UIRecruitMainCenterFrame", "UIRecruitHero",
                                              "UIRecruitHeroDetail", "UIRecruitHeroDetailCenterFrame"}});

}  // namespace
