// The ladder of the day: five levels, one after the other, and then the boss.

#include "engine/platform/Cursor.h"
#include "engine/scene/Gestures.h"
#include "game/battle/FightModel.h"
#include "game/core/Language.h"
#include "game/guide/GuidRemindView.h"
#include "game/main/MainButtons.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/training/TrainingEnergy.h"
#include "game/training/TrainingModel.h"
#include "game/training/TrainingPointInfo.h"
#include "game/training/TrainingSceneInfo.h"
#include "game/ui/Alert.h"
#include "game/ui/Closed.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/campaign.pb.h"

namespace {

constexpr Size PORTRAIT{100, 200};

struct PassLevel {
  int chapter;
  auto message() const { return request(Ask::PassTraining, {chapter}); }
  // Any TrialResMsg ends the wait, whatever it holds.
  bool isAnswer(const msg::TrialResMsg&) const { return true; }
};

const TrainingModel& training() { return model<TrainingModel>(); }

// When he has taken what the last fight brought.
Sequence tellPassed() {
  // The ladder goes first, so that neither the reward nor the message has to share the screen with
  // it.
  close(TRAINING_UI);
  co_await untilClosed(REWARD);
  // Serves both endings of the box, confirmed or gone without an answer. Only a player who still
  // stands on the drill ground is sent home; anywhere else he stays where he is.
  const auto leave = [] {
    if (isOpen(TRAINING_SCENE)) open(HOME);
  };
  alert(mainView(), lang("training_passed"), {.agreed = leave, .unanswered = leave});
}

// The panel makes room for the line-up, and comes back unless the boss has fallen.
Sequence fightBoss() {
  // battle() comes before close(), and the rest waits for the line-up to close. That happens when
  // the fight is requested as well as when the player gives up, so the steps below have to tell
  // the two apart.
  training().battle(training().bossNodeId, training().trainingLv);
  close(TRAINING_UI);
  co_await untilClosed(ZHENGFA);
  while (waiting<BattleRequest>()) co_await heard<Ended<BattleRequest>>();  // he has closed it himself
  bool isWon = false;
  // No fight means that he turned back or that the request led to none. isWon then stays false,
  // and the ladder opens again.
  if (model<FightModel>().isFight()) {
    const BattleLeft left = co_await heard<BattleLeft>();
    // The type is checked too, so that a win in some other kind of battle does not pass for the
    // boss's fall.
    isWon = left.isWin && left.battleType == BattleType::Training;
  }
  if (isWon) {
    co_await tellPassed();
  } else {
    co_await untilAdvised();
    open(TRAINING_UI);
  }
}

class TrainingLvView : public View {
  static constexpr auto UI_NAME = "UITrainingLv";
  ELEMENT(Node, img_lv1);
  ELEMENT(Node, img_lv2);
  ELEMENT(Node, img_lv3);
  ELEMENT(Node, img_lv4);
  ELEMENT(Node, img_lv5);
  ELEMENT(Node, img_liang);
  ELEMENT(Node, img_kaishi);
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_lv);
  ELEMENT(Label, lb_exp);
  ELEMENT(Node, img_baoxiangliang);
  ELEMENT(Node, img_baoxiangan);
  ELEMENT(Node, img_yilingquzi);

 public:
  TrainingLvView() : View(UI_NAME) {
    for (Label* words : {&lb_lv, &lb_exp}) words->outline();
    onTap(*this, [this](Touch&) {
      // Only the level whose turn it is reacts to a tap.
      if (state_ != TrainingLvVo::State::Open) return;
      close(TRAINING_UI);
      // If the drill ground is already open, closing the ladder is enough: the scene hears
      // ModuleClosed and shows the current level.
      if (!isOpen(TRAINING_SCENE)) open(TRAINING_SCENE);
    });
  }

  void show(const TrainingLvVo& level) {
    state_ = level.state;
    Node* const numbers[] = {&img_lv1, &img_lv2, &img_lv3, &img_lv4, &img_lv5};
    // The counter runs along with the five nodes, so lvNum 3 shows img_lv3 alone, and a number
    // outside 1 to 5 shows none of them.
    for (int number = 1; Node * each : numbers) each->visible(number++ == level.lvNum);
    portrait_.load(level.resName);
    lb_lv.text(lang("training_level", {{"value", level.level}}));
    lb_exp.text("+" + std::to_string(level.exp));
    // A Locked card keeps lb_exp and img_baoxiangliang like an Open one, but is shaded and lacks
    // img_liang and img_kaishi. Inside this method isOpen is the local flag and hides the function
    // of that name.
    const bool isTaken = state_ == TrainingLvVo::State::Closed, isOpen = state_ == TrainingLvVo::State::Open;
    showIf(!isTaken, {&lb_exp, &img_baoxiangliang});
    showIf(isTaken, {&img_baoxiangan, &img_yilingquzi});
    showIf(isOpen, {&img_liang, &img_kaishi});
    portrait_.tint(isOpen ? WHITE : SHADED);
    cursor(isOpen ? HAND : "");
  }

 private:
  static constexpr Color SHADED = 0x8C8478;

  // Locked until the first show(), so a tap before that does nothing.
  TrainingLvVo::State state_ = TrainingLvVo::State::Locked;
  DisplayImageLoader& portrait_ = con_1.add<DisplayImageLoader>("", PORTRAIT);
};

class TrainingBossView : public View {
  static constexpr auto UI_NAME = "UITrainingBoss";
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_name);
  ELEMENT(Label, lb_lv);
  ELEMENT(Node, img_icoqianbi);
  ELEMENT(Label, lb_coin);
  ELEMENT(Button, btn_kstzbutton);

 public:
  // Everything is read once, here. TrainingUiView builds a new view at each refresh instead of
  // updating this one.
  TrainingBossView() : View(UI_NAME) {
    const int boss = training().bossNodeId;
    // The boss's picture is the icon of the chapter that has him as its last point.
    for (const TrainingSceneInfo& chapter : table<TrainingSceneInfo>())
      if (chapter.nodeIds.back() == boss) con_1.add<DisplayImageLoader>(chapter.icon, PORTRAIT);
    if (const auto* point = table<TrainingPointInfo>().find(boss)) lb_name.text(point->pointName);
    lb_lv.text(lang("training_level", {{"value", training().trainingLv}}));
    // A thousand for each level: at level 35 the label reads "+35000". The row below hides it
    // unless hasOurRules() holds.
    lb_coin.text("+" + std::to_string(training().trainingLv * 1000));
    showIf(hasOurRules(), {&img_icoqianbi, &lb_coin});
    btn_kstzbutton.onTap([this] { challenge(); });
  }

 private:
  void challenge() {
    constexpr int TOO_STRONG = 10;
    // The gap is measured from the player's level: at level 40 he may challenge a boss of level
    // 49, but not one of level 50.
    if (training().trainingLv - user().level >= TOO_STRONG) return alert(*this, lang("training_lowLevel"));
    // Played on the main view, because fightBoss() closes the panel that this button belongs to
    // and has to go on afterwards.
    play(mainView(), fightBoss());
  }
};

class TrainingUiView : public UIPanelBase {
  static constexpr auto UI_NAME = "UITraining";
  ELEMENT(Label, lb_text);
  ELEMENT(Button, btn_goumaibutton);
  ELEMENT(Button, btn_wenhaobutton);
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Node, con_3);
  ELEMENT(Node, con_4);
  ELEMENT(Node, con_5);
  ELEMENT(Node, con_boss);
  ELEMENT(Button, btn_kstgbutton);

 public:
  TrainingUiView() : UIPanelBase(UI_NAME) {
    // The slots own the cards; cards_ only points to them, in the order of the levels. It must be
    // filled before the first refresh().
    for (Node* slot : slots()) cards_.push_back(&slot->add<TrainingLvView>());
    showEnergy(*this, lb_text, {270, 130}, 80);
    setHelp(btn_wenhaobutton, 1);
    btn_goumaibutton.onTap([this] { buyEnergy(*this); });
    btn_kstgbutton.onTap([this] { passLevel(); });
    on<UpdateLvs>([this](auto&) { refresh(); });
    refresh();
  }

 private:
  static constexpr Color BEHIND_THE_BOSS = 0x808080;

  std::array<Node*, 5> slots() const { return {&con_1, &con_2, &con_3, &con_4, &con_5}; }

  void refresh() {
    // Once all is passed there is nothing left to draw: tellPassed() closes this panel.
    if (training().passed) return (void)play(mainView(), tellPassed());
    const std::vector<TrainingLvVo> levels = training().lvVos();
    for (size_t i = 0; i < cards_.size(); ++i) {
      // Slots beyond the end of the list are hidden, so fewer than five levels do no harm.
      cards_[i]->visible(i < levels.size());
      if (i < levels.size()) cards_[i]->show(levels[i]);
      cards_[i]->tint(training().isBoss() ? BEHIND_THE_BOSS : WHITE);
    }
    con_boss.removeChildren();
    if (training().isBoss()) con_boss.add<TrainingBossView>();
    const auto now = training().nowLvVo();
    // lvNum counts from 1, so level 2 puts the button under slots()[1], which is con_2. Without a
    // current level, or with a number above 5, it goes to the middle slot, con_3.
    const Node& above = now && now->lvNum <= 5 ? *slots()[static_cast<size_t>(now->lvNum - 1)] : con_3;
    // Rounded to a whole pixel: a centre of 300 and a width of 91 give 254.5, which becomes 255.
    btn_kstgbutton.x(std::round(above.bounds().center().x - btn_kstgbutton.width() / 2));
  }

  void passLevel() {
    constexpr int VIP = 4, WHOLE = 4;
    if (user().vipLevel < VIP) return alert(*this, lang("training_lowVip"), {.mode = AlertMode::LackMoney});
    // Points already beaten lower the energy needed. At index 1 it takes 4 - 1 = 3, so a player
    // with 2 is offered more. A negative index counts as 0, and the whole 4 are asked for.
    const int won = std::max(0, training().nowNodeIndex(training().nowChapterId));
    if (training().energy < WHOLE - won) return buyEnergy(*this);
    ask(PassLevel{training().nowChapterId});
  }

  std::vector<TrainingLvView*> cards_;
};

bool isThere(const std::any&) {
  // Asked for after everything is passed, the ladder stays shut and the player gets the closing
  // message instead.
  if (training().passed) play(mainView(), tellPassed());
  return !training().passed && !training().chapterIds.empty();
}

const ModuleSpec ladder = module<TrainingUiView>(
    TRAINING_UI, {.layouts = {"UITraining", "UITrainingLv", "UITrainingBoss"}, .takes = isThere});

}  // namespace
