/*
 * Shows the day's quests, the actions of the chosen one and its chest, and asks the server for the
 * award. The choice is kept in DailyModel::nowQuestId, so it outlasts the board. Update events
 * only book a refresh() for the next frame, which reads the model anew and finds the chosen row by
 * its quest id. A tap on the chest sends a question, and the chest is redrawn as open once the
 * model says that the award is gained.
 */
#include <algorithm>

#include "engine/controls/List.h"
#include "engine/scene/Stage.h"
#include "game/arena/GongFuMatchModel.h"
#include "game/award/ItemIcon.h"
#include "game/award/RewardVo.h"
#include "game/award/TakeWithRoom.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/main/MainButtons.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Parts.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "game/welfare/DailyActionInfo.h"
#include "game/welfare/DailyModel.h"
#include "game/welfare/DailyQuestInfo.h"
#include "proto/Ask.h"
#include "proto/welfare.pb.h"

namespace {

constexpr auto PACK = "UIResDaily", COMMON = "UIResCommonMobile";

// The answer is an ordinary list of quests, so it counts only if this quest is in it with its
// award gained. A list that merely tells of progress doesn't end the question.
struct TakeDailyAward {
  int questId;
  auto message() const { return request(Ask::TakeDailyAward, {questId}); }
  bool isAnswer(const msg::DailyQuestResMsg& told) const {
    return std::ranges::any_of(
        told.quests(), [this](const auto& quest) { return quest.questid() == questId && quest.isfinish(); });
  }
};

int awardOf(int quest) {  // an AwardInfo
  const DailyQuestInfo* info = table<DailyQuestInfo>().find(quest);
  return info ? info->award : 0;
}

// Some servers only say that the chest is open. What was in it is his all the same.
void takeUntold(int quest) {
  // The question and the timer are given mainView() and not the board, which goTo() can close in
  // the meantime.
  ask(mainView(), TakeDailyAward{quest}, [quest](Ending how) {
    if (how != Ending::Answered) return;
    // Looks half a second to both sides of the answer. If that comes at 10000, the check runs at
    // about 10500, and a gain at 9800 means that the award was told already, while one at 9300 is
    // older and the award is shown here.
    const double before = stage().steadyClock().now() - 500;  // what comes along with the answer is the award
    stage().steadyClock().after(mainView(), 500ms, [=] {
      const AwardInfo* award = table<AwardInfo>().find(awardOf(quest));
      if (award && model<UserModel>().gainedAt < before) open(REWARD, ordinaryReward(*award));
    });
  });
}

// Where each action is done, by its row in the table.
constexpr const char* PLACES[] = {"",
                                  REPUTATION.name,
                                  MONEY_TREE.name,
                                  HOME.name,
                                  ARMY_ADVISER.name,
                                  QUARRY.name,
                                  HEROSOUL.name,
                                  GONGXUN.name,
                                  ARENA.name,
                                  TRAINING_UI.name,
                                  BUND.name,
                                  BUND.name,
                                  DAY_SIGN.name,
                                  HAILFELLOW.name,
                                  DIGONG.name,
                                  FORGE_SOUL.name,
                                  TREASURY.name,
                                  WORLD_BOSS.name,
                                  DELIVERY.name,
                                  GONGFU_MATCH.name};

// Action 12 leads to DAY_SIGN. Zero, negative ids and those past the end of PLACES give an empty
// place, which the callers take for an action without a screen.
std::string_view placeOf(int action) {
  return action > 0 && action < std::ssize(PLACES) ? PLACES[action] : "";
}

// The board makes room for the screen.
void goTo(int action) {
  const std::string_view place = placeOf(action);
  if (place.empty()) return;
  close(DAILY);
  // The board is closed by now, so the alert needs mainView() to stand on.
  if (place == GONGFU_MATCH.name && !model<GongFuMatchModel>().isOpen)
    return alert(mainView(), GongFuMatchModel::whyClosed());
  // Home is skipped when it is open already; there it is enough that the board has gone.
  if (place != HOME.name || !isOpen(HOME)) openModule(place, None());
}

// Sorted copies. questToShow() relies on the order by id, both for equal progress and for which
// quest is next.
std::vector<DailyQuestVo> questsById() {
  std::vector<DailyQuestVo> quests;
  for (const auto& [id, quest] : model<DailyModel>().questV) quests.push_back(quest);
  std::ranges::sort(quests, {}, &DailyQuestVo::id);
  return quests;
}

// The one whose award still waits stays. Then comes the one that is nearest to its end, or the next to begin.
int questToShow() {
  const std::vector<DailyQuestVo> quests = questsById();
  const auto shown = std::ranges::find(quests, model<DailyModel>().nowQuestId, &DailyQuestVo::id);
  const DailyQuestVo* now = shown == quests.end() ? nullptr : &*shown;
  if (now && !now->awardGained) return now->id;
  const DailyQuestVo *best = nullptr, *next = nullptr;
  for (const DailyQuestVo& quest : quests) {
    const int percent = quest.percent();
    // Strictly more, so a quest at 0% is not chosen here and equal progress goes to the lower id.
    // A finished quest with its award waiting wins: of 0%, 40% and 100% it takes the last.
    if (!quest.awardGained && percent > (best ? best->percent() : 0)) best = &quest;
    if (!next && percent != 100) next = &quest;
  }
  if (best) return best->id;
  if (next) return next->id;
  // Here each quest is finished and its award taken. The present choice stays, or else the last
  // quest is shown; 0 stands for no quests at all.
  return now ? now->id : quests.empty() ? 0 : quests.back().id;
}

std::string percentString(const DailyQuestVo& quest) { return std::to_string(quest.percent()) + "%"; }

class DailyQuestView : public View {
  static constexpr auto UI_NAME = "UIDailyMenuItem";
  ELEMENT(Button, btn_anniubutton);
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_text);
  ELEMENT(Node, img_jiang);

 public:
  DailyQuestView() : View(UI_NAME) { lb_text.outline(); }
  void show(const DailyQuestVo& quest) {
    constexpr const char* WORDS[] = {"img_zcjbzi", "img_tsslzi", "img_jjqczi", "img_tmxzzi", "img_mrclzi"};
    con_1.removeChildren();
    // There are words for the ids 1 to 5. A quest with another id keeps its button without them.
    if (quest.id >= 1 && quest.id <= std::ssize(WORDS)) con_1.adopt(makePicture(WORDS[quest.id - 1], PACK));
    lb_text.text(percentString(quest));
    img_jiang.visible(quest.percent() == 100 && !quest.awardGained);
  }
  void selected(bool selected) { btn_anniubutton.enabled(!selected); }
};

class DailyActionView : public View {
  static constexpr auto UI_NAME = "UIDailyTaskItem";
  ELEMENT(Node, img_hongsejb);
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_text1);
  ELEMENT(Label, lb_text2);
  ELEMENT(Label, lb_text3);
  ELEMENT(Button, btn_canyu1button);

 public:
  DailyActionView() : View(UI_NAME) {
    img_hongsejb.visible(false);
    btn_canyu1button.onTap([this] { goTo(action_); });
  }
  void show(int action) {
    action_ = action;
    const DailyActionInfo* info = table<DailyActionInfo>().find(action);
    const DailyActionVo& done = model<DailyModel>().actionV[action];
    lb_text.text(info ? info->action : "");
    lb_text1.text(std::to_string(done.nowCount) + "/" + std::to_string(done.needCount));
    const bool isDone = done.nowCount == done.needCount;
    // Other servers ask for nothing that he can't do.
    const bool isOpen = placeOf(action).empty() || isRoomOpen(placeOf(action)) || !hasOurRules();
    // Just one of the three is seen: 3/3 shows lb_text2, while 1/3 shows the button if the place
    // is open and lb_text3 if not.
    lb_text2.visible(isDone);
    lb_text3.visible(!isDone && !isOpen);
    btn_canyu1button.visible(!isDone && isOpen);
  }
  void selected(bool selected) { img_hongsejb.visible(selected); }

 private:
  int action_ = 0;
};

// The quests of the day, what the chosen one consists of, and the chest that it opens.
class DailyView : public View {
  static constexpr auto UI_NAME = "UIDaily";
  ELEMENT(Node, con_1);
  ELEMENT(Node, con_2);
  ELEMENT(Node, con_3);
  ELEMENT(Node, con_words);
  ELEMENT(Label, lb_text);
  ELEMENT(Label, lb_text1);
  ELEMENT(Button, btn_djkuang2button);
  ELEMENT(Node, img_lingqu);
  ELEMENT(Node, img_lingqubx);
  ELEMENT(Node, img_yilingqubx);

 public:
  DailyView() : View(UI_NAME) {
    btn_djkuang2button.touchable(false);
    if (Node* sample = find("img_icoqianbizi")) {  // the words of each award take its place
      con_words.position(sample->x(), sample->y());
      sample->visible(false);
    }
    img_lingqu.touchable(false);
    lb_text1.touchable(false);
    lb_text1.outline();
    quests_.size(con_1.size());
    quests_.arrange(column({.gap = 32}));
    quests_.rowSize(190, 42);
    quests_.onSelect([this](int row) { choose(row); });
    actions_.size(con_2.size());
    actions_.arrange(column({.gap = 4}));
    actions_.thinBar();
    img_lingqubx.onTouch([this](const Touch& touch) {
      if (touch.phase != Phase::Began) return;
      // Without img_lingqu nothing can be claimed, but the server is asked all the same, and its
      // refusal brings up sayThatItIsShut().
      if (!img_lingqu.visible()) return takeAward(shown());  // it is shut, and says so
      // The quest is copied into the callback, because the player may have chosen another one
      // before it runs.
      takeWithRoom(*this, getAwardList(awardOf(shown())), [this, quest = shown()] { takeAward(quest); });
    });
    // A new board moves on from a quest whose award is taken. refresh() alone would keep it, since
    // it only looks whether the quest still exists.
    model<DailyModel>().nowQuestId = questToShow();
    refresh();
    on<DailyQuestUpdate>([this](auto&) { refreshSoon(); });
    on<DailyActionUpdate>([this](auto&) { refreshSoon(); });
  }

 private:
  static int& shown() { return model<DailyModel>().nowQuestId; }

  // One message tells of many, and while it is read the model has only some of them.
  void refreshSoon() {
    // The first event books the redraw; those after it find the flag up and add nothing until
    // refresh() lowers it.
    if (!std::exchange(isStale_, true)) nextFrame([this] { refresh(); });
  }

  void refresh() {
    isStale_ = false;
    if (!model<DailyModel>().questV.find(shown())) shown() = questToShow();  // the first have just come
    quests_.refresh(questsById());
    const auto row = std::ranges::find(quests_.data(), shown(), &DailyQuestVo::id);
    if (row == quests_.data().end()) return showNothing();
    // The row is looked up again each time, for new quests can shift it while the id stays the
    // same.
    quests_.select(static_cast<int>(row - quests_.data().begin()));
    // Called directly, because choose() turns back when the quest is the one already shown, and
    // its new counts would not be drawn.
    show(*row);
  }

  void choose(int row) {
    // NONE is no index into the data, so it has to be caught before the row is used as one.
    if (row == quests_.NONE) return;
    const DailyQuestVo& quest = quests_.data()[static_cast<size_t>(row)];
    // Choosing the shown quest again leaves its list of actions as it is, without emptying it
    // first.
    if (std::exchange(shown(), quest.id) == quest.id) return;
    actions_.data({});  // from the top, and none of the new ones is chosen
    show(quest);
  }

  // Before the server has told of any.
  void showNothing() {
    hide({&lb_text, &lb_text1, &img_lingqu, &img_lingqubx, &img_yilingqubx, &btn_djkuang2button});
  }

  void show(const DailyQuestVo& quest) {
    std::vector<int> actions = quest.actions;
    std::ranges::sort(actions);
    actions_.refresh(std::move(actions));
    showAward(quest);

    // At 60% the shut chest stands with the percentage. At 100% the percentage gives way to
    // img_lingqu, and once the award is gained img_yilingqubx takes the place of both chest
    // pictures.
    const bool isDone = quest.percent() == 100;
    lb_text1.text(percentString(quest));
    lb_text1.visible(!isDone);
    img_lingqubx.visible(!quest.awardGained);
    img_lingqu.visible(isDone && !quest.awardGained);
    img_yilingqubx.visible(quest.awardGained);
  }

  // Only the first item of the award is drawn. Without items the frame and the number are hidden,
  // and both places stay empty.
  void showAward(const DailyQuestVo& quest) {
    con_3.removeChildren();
    con_words.removeChildren();
    const std::vector<ItemShowVo> awards = getAwardList(awardOf(quest.id));
    btn_djkuang2button.visible(!awards.empty());
    lb_text.visible(!awards.empty());
    if (awards.empty()) return;
    const ItemShowVo& award = awards.front();
    con_3.adopt(makeIcon(award, {55, 55}));
    lb_text.text("×" + std::to_string(award.number));
    const std::string words = award.wordsImage();
    if (words.empty()) return;
    Node& name = con_words.adopt(makePicture(words, COMMON));
    // Centres the picture: one 60 wide in a place of 100 starts at 20.
    name.x((con_words.width() - name.width()) / 2);
  }

  void takeAward(int quest) {
    ask(*this, TakeDailyAward{quest}, [this, quest](Ending how) {
      // The notice points at the chest on screen, so it is left out when the player has meanwhile
      // turned to another quest.
      if (how == Ending::Refused && quest == shown()) sayThatItIsShut();
    });
    if (!hasOurRules()) takeUntold(quest);
  }

  void sayThatItIsShut() {
    constexpr float GAP = 6;
    Node& words = floatAlert(*this, lang("daily_notDone"));
    const Rect chest = img_lingqubx.bounds();
    // Ends 6 before the chest's left edge: for a chest at 300 and words 120 wide, x is 174.
    words.position(chest.x - words.width() - GAP, chest.y);  // above what the chest holds
  }

  bool isStale_ = false;
  // Both lists have to be declared after con_1 and con_2, since members are built in the order of
  // declaration and these are added to them.
  List<DailyQuestView, DailyQuestVo>& quests_ = con_1.add<List<DailyQuestView, DailyQuestVo>>();
  List<DailyActionView, int>& actions_ = con_2.add<List<DailyActionView, int>>();
};

class DailyBaseView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIDailyBase";
  ELEMENT(Node, con_1);
  ELEMENT(Button, btn_wenhaobutton);

 public:
  DailyBaseView() : UIPanelBase(UI_NAME) {
    con_1.add<DailyView>();
    setHelp(btn_wenhaobutton, 7);
  }
};

// The views inside the frame are built from layouts of their own, so these are named here along
// with UIDailyBase.
const ModuleSpec daily = module<DailyBaseView>(
    DAILY, {.layouts = {"UIDailyBase", "UIDaily", "UIDailyMenuItem", "UIDailyTaskItem"}});

}  // namespace
