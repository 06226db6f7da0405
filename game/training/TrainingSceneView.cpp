// The drill ground: the three points of the current level.

#include <algorithm>

#include "game/battle/FightModel.h"
#include "game/core/Language.h"
#include "game/guide/GuidRemindView.h"
#include "game/main/MainUIView.h"
#include "game/training/ChapterMap.h"
#include "game/training/TrainingEnergy.h"
#include "game/training/TrainingModel.h"
#include "game/training/TrainingPointInfo.h"
#include "game/training/TrainingSceneInfo.h"
#include "game/ui/Anchors.h"
#include "game/ui/Closed.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/ScreenBorder.h"
#include "game/ui/Tips.h"
#include "proto/Battle.h"

namespace {

const TrainingModel& training() { return model<TrainingModel>(); }

class TrainingTip : public BaseTip {
 public:
  TrainingTip(const std::string& name, int level) {
    const TextStyle words{.size = 14}, bold{.size = 14, .bold = true};
    line(name + "  Lv:" + std::to_string(level), bold);
    line(lang("training_tip"), words, 180);
  }
};

class TrainingPopup : public View {
  static constexpr auto UI_NAME = "UITrainingDefeatedPopup";
  ELEMENT(Label, lb_text);
  ELEMENT(Button, btn_quedingbutton);

 public:
  TrainingPopup() : View(UI_NAME) {
    lb_text.outline();
    lb_text.wrap();
    lb_text.text(lang("training_defeated"));
    btn_quedingbutton.onTap([this] { remove(); });
  }
};

class TrainingSceneUIView : public View {
  static constexpr auto UI_NAME = "UITrainingScene";
  ELEMENT(Label, lb_text);
  ELEMENT(Button, btn_goumaibutton);
  ELEMENT(Button, btn_xunlian2button);
  ELEMENT(Button, btn_wenhaobutton);

 public:
  TrainingSceneUIView() : View(UI_NAME) {
    showEnergy(*this, lb_text, {lb_text.x() - 10, lb_text.y() + 50}, lb_text.y() + 20);
    setHelp(btn_wenhaobutton, 1);
    btn_goumaibutton.onTap([this] { buyEnergy(*this); });
    btn_xunlian2button.onTap([] { open(TRAINING_UI); });
    anchor(*this, Anchor::Top);
  }
};

class TrainingSceneView : public Node {
 public:
  // The members at the end of the class are initialised first, so the map is added before the
  // border and the views here.
  TrainingSceneView() {
    buildScreenBorder(*this);
    add<MiniMainUI>();
    add<TrainingSceneUIView>();
    on<UpdateLvs>([this](auto&) { follow(); });
    on<Ended<BattleRequest>>([this](auto&) { follow(); });
    on<BattleLeft>([this](const BattleLeft& left) { comeBack(left); });
    // Closing the ladder is what moves the ground on to the next level: until then follow() leaves
    // a beaten level_ as it is.
    on<ModuleClosed>([this](const ModuleClosed& closed) {
      if (closed.module == TRAINING_UI.name) showCurrent();
    });
  }

 private:
  // Before the boss it is the last one still.
  static TrainingLvVo current() {
    const std::vector<TrainingLvVo> levels = training().lvVos();
    // With no levels at all this gives a default TrainingLvVo, so level_ can be read without a
    // test.
    return training().nowLvVo().value_or(levels.empty() ? TrainingLvVo() : levels.back());
  }

  void showCurrent() {
    // level_ has to be set before isWon_, since isWon() looks for the level that level_ names.
    level_ = current();
    isWon_ = isWon();
    map_.refresh();
  }

  bool isWon() const {
    // Both id and level must match. A level that is missing from the list counts as not won.
    return std::ranges::any_of(training().lvVos(), [this](const TrainingLvVo& level) {
      return level.id == level_.id && level.level == level_.level &&
             level.state == TrainingLvVo::State::Closed;
    });
  }

  // Whom the player has beaten lie there until he has seen which level comes next.
  void follow() {
    // During a fight the map stays as it was. comeBack() calls this again when the player has left
    // the fight.
    if (model<FightModel>().isFight()) return;
    if (!isWon() || isOpen(TRAINING_UI)) return showCurrent();
    map_.refresh();
    // The exchange hands back the old value, so only the first call after a win opens the ladder.
    // If two updates follow one win, the first finds false and plays showLadder(), the second
    // finds true and only refreshes the map.
    if (!std::exchange(isWon_, true)) play(*this, showLadder());
  }

  // When he has taken what the last fight brought.
  static Sequence showLadder() {
    co_await pause(0ms);
    co_await untilClosed(REWARD);
    open(TRAINING_UI);
  }

  void comeBack(const BattleLeft& left) {
    // Watching a report of a fight changes nothing here.
    if (left.battleType != BattleType::Training || left.isReport) return;
    follow();
    const bool isBoss = left.stronghold == training().bossNodeId;
    // A lost boss fight gets no popup, because fightBoss() in the ladder's file waits for the same
    // event and opens the ladder again itself.
    if (!left.isWin && !isBoss) play(*this, tellLoss());
  }

  // After the guide, who may have some advice.
  Sequence tellLoss() {
    co_await untilAdvised();
    co_await untilClosed(TRAINING_UI);
    // Bound to this scene, so that the popup does not outlive it.
    closeWith(popUp<TrainingPopup>(), *this);
  }

  std::vector<ChapterPoint> points() {
    constexpr Point PLACES[] = {{299, 252}, {422, 319}, {439, 233}};
    std::vector<ChapterPoint> points;
    const TrainingSceneInfo* chapter = table<TrainingSceneInfo>().find(level_.id);
    // The index of the point whose turn it is; a negative one is taken to mean that all are
    // beaten. With 1, place 0 is Defeated, place 1 Fightable and place 2 Locked; with -1 all three
    // are Defeated.
    const int next = training().nowNodeIndex(level_.id);
    for (int i = 0; const Point at : PLACES) {
      // Counted before the continue below, so that a point without a table row does not shift the
      // others to wrong places or states.
      const int place = i++;
      const auto* info = chapter ? table<TrainingPointInfo>().find(chapter->nodeIds[place]) : nullptr;
      if (!info) continue;
      points.push_back({.at = at,
                        .modelRes = info->modelRes.empty() ? "DaQiao" : info->modelRes,
                        .state = next < 0 || place < next ? ChapterPoint::Defeated
                                 : place == next          ? ChapterPoint::Fightable
                                                          : ChapterPoint::Locked,
                        .tip = tip<TrainingTip>(info->pointName, level_.level),
                        .fight = [this, point = info->pointId] { fight(point); }});
    }
    return points;
  }

  // One unit of energy is enough to start; with none left the player is offered more instead.
  void fight(int point) { training().energy > 0 ? training().battle(point, level_.level) : buyEnergy(*this); }

  // The order of these three matters: isWon() reads level_, and the map's callback reaches level_
  // through points().
  TrainingLvVo level_ = current();
  bool isWon_ = isWon();
  ChapterMap& map_ = add<ChapterMap>("XL_YanWuChang.jpg", [this] { return points(); });
};

// The scene does not accept being opened while the model has no chapters.
const ModuleSpec drillGround = module<TrainingSceneView>(
    TRAINING_SCENE, {.form = Form::Scene,
                     .layouts = MainUIView::getLoadUIResList({"UITrainingScene", "UITrainingDefeatedPopup"}),
                     .takes = [](const std::any&) { return !training().chapterIds.empty(); }});

}  // namespace
