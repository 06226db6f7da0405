// The tournament's stage: from the sign-up through 25 bouts, with the standings between them, to the result.

#include <algorithm>

#include "game/adviser/ArmyAdviserModel.h"
#include "game/arena/GongFuMatchModel.h"
#include "game/arena/GongFuMatchPanels.h"
#include "game/battle/BattleController.h"
#include "game/battle/BattleSceneView.h"
#include "game/battle/FightModel.h"
#include "game/battle/SkillEffect.h"
#include "game/campaign/InstanceMapView.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/formation/FormationModel.h"
#include "game/hero/HeroModel.h"
#include "game/main/MainUIView.h"
#include "game/net/Questions.h"
#include "game/player/MoneyUnit.h"
#include "game/player/UserModel.h"
#include "game/ui/Anchors.h"
#include "game/ui/Backdrop.h"
#include "game/ui/Loading.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/ScreenBorder.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/contest.pb.h"

namespace {

constexpr auto STAGE = "BJ_BiWuTai.jpg", FIELD = "ZD_BiWuDaHui.jpg";

struct EnterTournament {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::EnterTournament); }
  bool isAnswer(const msg::MyTournamentResMsg&) const { return true; }
};

class GongFuMatchTopView : public View {
  static constexpr auto UI_NAME = "UIGongFuMatchTop";
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Node, img_icoyuanbao);
  ELEMENT(Label, lb_moneyValue);
  ELEMENT(Label, lb_YuanBaoValue);

 public:
  GongFuMatchTopView() : View(UI_NAME) {
    setIconTip(img_icoqianbi, "money");
    setIconTip(img_icoyuanbao, "goldCoin");
  }

 private:
  MoneyUnit coins_{lb_moneyValue, MoneyUnit::COIN, {.falls = true}};
  MoneyUnit gold_{lb_YuanBaoValue, MoneyUnit::GOLDCOIN, {.falls = true}};
};

// In each of his bouts the player has the same army and the same adviser.
std::vector<std::string> packsOfPlayer() {
  BattleResList army{.battleType = BattleType::Tournament};
  army.mine.sex = user().sex;
  const FormationModel& formations = model<FormationModel>();
  if (const LineUp* lineUp = formations.getAllFormation().find(formations.currentlyZhenfaId))
    for (int seat = 1; seat <= LineUp::SEATS; ++seat)
      if (const HeroInfo* hero = getHeroInfo(lineUp->heroOn(seat)))
        army.heroes.push_back({.at = {1, seat}, .heroInfo = hero});
  if (const auto& adviser = model<ArmyAdviserModel>().adviser)
    for (const int skill : adviser->skillSeq) army.casts.push_back({.skillId = skill});
  return battlePacks(army, false);
}

// A bout of the player, at twice the usual pace: else nobody would see how it is decided. When it is over,
// what is left of both armies stays on the field.
class GongFuMatchBattleView : public Node {
 public:
  explicit GongFuMatchBattleView(BattleResList fight) : fight_(std::move(fight)) {
    constexpr int PACE = 2;
    onFrame([this] {
      for (int i = 0; i < PACE; ++i) clock_.step();
    });
  }

  Sequence fight(Node& replay) { return controller_.fight(replay); }
  void showEnd() { heroes_.settle(fight_); }

 private:
  const BattleResList fight_;
  Clock clock_;
  BattleAttributeManager heroes_{fight_};
  BattleSceneView& field_ = add<BattleSceneView>(
      fight_, heroes_, clock_, FIELD, FieldExtras{.skills = false, .sounds = false, .shaking = false});
  BattleController controller_{fight_, heroes_, field_, clock_};
};

class GongFuMatchMainView : public Node {
 public:
  GongFuMatchMainView() {
    addBackdrop(ground_, STAGE).touchable(false);
    buildScreenBorder(ground_);
    buzhenBtn_.name("btn_bzbutton");
    buzhenBtn_.position(341, 331);
    anchor(buzhenBtn_, Anchor::Center);
    anchor(topView_, Anchor::Top);
    anchor(panels_, Anchor::Center);
    overlay_.moveTask({306, 0});
    toolTip(buzhenBtn_, tip<TxtTip>(lang("icon_biwu")), TipSide::Up);
    buzhenBtn_.onTap([] { open(ZHENGFA, FormationMode::ForTournament); });
    on<GongFuMatchTold>([this](auto&) { offerLineUp(); });
    on<GongFuMatchOpened>([this](auto&) { begin(); });
    loadQuietly(
        *this, packs_, [](bool) {}, packs_);
    begin();
  }

 private:
  void left() override { keepLoaded({}); }

  // Anew for the next one, below whatever the player has open.
  void begin() {
    for (const Ref<Node>& last : {course_, replay_})
      if (last) last->remove();
    leaveField();
    offerLineUp();
    course_ = play(*this, tournament());
  }

  // Whoever has not signed up stays before the closed list.
  Sequence tournament() {
    show(makeApplyPanel());
    co_await told([this] { return match_.bout || (match_.isJoin && match_.round > 0); });
    panel_->remove();
    do {
      if (match_.bout)
        co_await showBout();
      else if (!match_.isOver())
        co_await pause(500ms);
      show(makeRankPanel());
      co_await told([this] { return match_.bout || match_.isOver(); });
      // To see where his last bout has brought him, or for that one to come: its round may be told first.
      for (auto seen = 0ms; field_ && !match_.bout && seen < 5s; seen += 100ms) co_await pause(100ms);
      co_await told([this] { return match_.bout || match_.rankAward; });
    } while (match_.bout);
    leaveField();
    show(makeOverPanel(*match_.rankAward));
  }

  void leaveField() {
    if (field_) field_->remove();
    showIf(true, {&ground_, &topView_});
  }

  // By the server, which may have been so before. What it says at once counts as a whole.
  Sequence told(std::function<bool()> isSo) {
    while (!isSo()) {
      co_await heard<GongFuMatchTold>();
      co_await pause(0ms);
    }
  }

  // Until it is decided or its time is over. A report that the player opens meanwhile ends it too.
  Sequence showBout() {
    if (panel_) panel_->remove();
    overlay_.foldIcons();
    replay_ = add();
    Node& replay = *replay_;
    play(replay, fight(replay, std::move(*std::exchange(match_.bout, {}))));
    replay.onFrame([this, &replay] {
      if (match_.isBoutOver() || match_.bout || model<FightModel>().hasBegun()) replay.remove();
    });
    offerLineUp();
    co_await gone(replay);
    if (field_) field_->showEnd();
    offerLineUp();
  }

  Sequence fight(Node& replay, BattleResList fight) {
    const std::vector<std::string> packs = battlePacks(fight, false);
    co_await loaded(replay, packs);
    if (field_) field_->remove();
    keepLoaded(packs);
    field_ = fields_.add<GongFuMatchBattleView>(std::move(fight));
    hide({&ground_, &topView_});
    co_await field_->fight(replay);
    replay.remove();
  }

  // Nothing falls over what the player has opened before the stage.
  Wait<> loaded(Node& replay, std::vector<std::string> packs) {
    return Wait<>([this, &replay, packs = std::move(packs)](const Owner&, const std::function<void()>& go) {
      const bool isSeen = shown() && mainView().popLayer.children() == 0;
      (isSeen ? loadBehindView : loadQuietly)(
          replay, packs, [go](bool) { go(); }, packs);
    });
  }

  // And let go of what only the last bout needed.
  void keepLoaded(std::vector<std::string> packs) {
    std::erase_if(packs_, [&](const std::string& pack) { return std::ranges::count(packs, pack) > 0; });
    release(packs_);
    packs_ = std::move(packs);
  }

  void show(std::unique_ptr<Node> panel) {
    if (panel_) panel_->remove();
    panel_ = panels_.adopt(std::move(panel));
  }

  void offerLineUp() {
    buzhenBtn_.visible(!replay_ && !match_.isOver() && (match_.isJoin || !match_.isStopApply));
  }

  GongFuMatchModel& match_ = model<GongFuMatchModel>();
  Node &ground_ = add(), &fields_ = add();
  Button& buzhenBtn_ = adopt(makeButton("btn_bzbutton", "UIResGongFuMatch"));
  GongFuMatchTopView& topView_ = add<GongFuMatchTopView>();
  Node& panels_ = add();
  MiniMainUI& overlay_ = add<MiniMainUI>(Hidden{"btn_zhengzhan", "btn_zhenxing", "notices"});
  Ref<Node> course_, panel_;
  Ref<Node> replay_;  // a bout is on as long as that is there
  Ref<GongFuMatchBattleView> field_;
  std::vector<std::string> packs_ = packsOfPlayer();  // loaded for his bout
};

// Some servers say nothing to that before it begins.
void enter(const Owner& opening, const std::any&, const Continue& go, const GiveUp& giveUp) {
  ask(opening, EnterTournament(),
      [=](Ending how) { how == Ending::Answered || how == Ending::Late ? go() : giveUp(isTold(how)); });
}

void leave() {
  send(request(Ask::LeaveTournament));
  model<GongFuMatchModel>().clear();
}

const ModuleSpec gongFuMatch = module<GongFuMatchMainView>(
    GONGFU_MATCH, {.form = Form::Scene,
                   .layouts = MainUIView::getLoadUIResList(
                       {"UIGongFuMatchApply", "UIGongFuMatchRankInfo", "UIGongFuMatchRank",
                        "UIGongFuMatchTop", "UIGongFuMatchOver", "Battle_comm", "BattleHero_Tip"}),
                   .optional =
                       [](auto&) {
                         return std::vector{landPicture(STAGE), landPicture(FIELD)};
                       },
                   .waitsFor = enter,
                   .entersAgain = true,
                   .again = Again::Nothing,
                   .blanksFirst = false,
                   .closed = leave});

}  // namespace
