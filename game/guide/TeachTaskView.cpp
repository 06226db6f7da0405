/*
 * Lists the tutorial's tasks that bring a reward and lets the player take what a finished one
 * gives. refresh() fetches the tasks from GuideModel and selects the first row, and selecting a
 * row leads to showChosen(), which fills the text, the rewards and the buttons. Taking a reward is
 * answered by a GuideResMsg, the message from which GuideModel renews its list; the
 * GuidListChanged it then emits brings the panel back to refresh().
 */
#include "engine/controls/List.h"
#include "game/award/AwardList.h"
#include "game/award/FloatingGains.h"
#include "game/award/TakeWithRoom.h"
#include "game/core/Language.h"
#include "game/guide/GuidInfo.h"
#include "game/guide/GuideModel.h"
#include "game/net/Questions.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Parts.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/welfare.pb.h"

namespace {

constexpr auto COMMON = "UIResCommonMobile";

// Whatever GuideResMsg comes next counts as the answer, for isAnswer looks at nothing in it.
struct TakeGuideAward {
  int questId;
  auto message() const { return request(Ask::TakeGuideAward, {questId}); }
  bool isAnswer(const msg::GuideResMsg&) const { return true; }
};

// The task must have a row in GuidInfo, as nothing is checked here. Those from getAwardGuid() have
// one, because it drops the others.
const GuidInfo& infoOf(const GuidVo& task) { return *table<GuidInfo>().find(task.questId); }
bool isDone(const GuidVo& task) { return model<GuideModel>().isComplete(task.questId) == GuideModel::Done; }

class TeachTaskItemView : public Node {
 public:
  static constexpr Size SIZE{340, 88};

  TeachTaskItemView() {
    // Two pixels free on each side, 336 by 84 in a row of 340 by 88, so the glow reaches past the
    // plate.
    back_.position(2, 2);
    back_.size(SIZE.width - 4, SIZE.height - 4);
    glow_.size(SIZE.width, SIZE.height);
    glow_.visible(false);
    task_.width(SIZE.width);
    task_.align(Align::Center);
  }
  void show(const GuidVo& task) {
    const std::string state =
        isDone(task) ? "<font color='#2E7D1E'>（已完成）</font>" : "<font color='#990000'>（未完成）</font>";
    task_.markup("<font color='#4A2A14'>" + infoOf(task).task + "</font>" + state);
    // The height depends on the text, so this has to follow markup(). A label 24 high starts at
    // (88 - 24) / 2 = 32.
    task_.y(std::round((SIZE.height - task_.height()) / 2));
  }
  void lit(bool lit) { glow_.visible(lit); }

 private:
  // Members are built in this order and add themselves as children while they are, so the plate
  // comes first and the glow last.
  Node& back_ = adopt(makePicture("img_tmk", COMMON));
  Label& task_ = add<Label>("", TextStyle{.size = 20, .bold = true});
  Node& glow_ = adopt(makePicture("img_guang", COMMON));
};

// The tasks that bring a reward, and what the chosen one is about.
class TeachTaskView : public View {
  static constexpr auto UI_NAME = "UITeaxhTask";
  ELEMENT(Label, lb_dec);
  ELEMENT(Node, con_award);
  ELEMENT(Button, btn_lqjlhbutton);
  ELEMENT(Button, btn_qwzwbutton);

 public:
  TeachTaskView() : View(UI_NAME) {
    lb_dec.wrap();
    tasks_.position(46, 74);
    // Three rows with their gaps take 3 * 88 + 2 * 4 = 272, so a fourth shows in part and hints
    // that the list goes on.
    tasks_.size(TeachTaskItemView::SIZE.width, 348);
    tasks_.rowSize(TeachTaskItemView::SIZE.width, TeachTaskItemView::SIZE.height);
    tasks_.arrange(column({.gap = 4}));
    tasks_.thinBar();
    tasks_.onSelect([this](int row) {
      // NONE is no index, and chosen() would use it as one.
      if (row != tasks_.NONE) showChosen();
    });
    btn_lqjlhbutton.onTap([this] {
      const std::vector<ItemShowVo> award = getAwardList(infoOf(chosen()).awardId);
      // The reward and the quest's id travel by value, because a refresh may replace the rows, and
      // what chosen() refers to, before the answer is there.
      takeWithRoom(*this, award, [award, task = chosen().questId] {
        ask(mainView(), TakeGuideAward{task}, [award](Ending how) {  // this panel may close with the answer
          if (how == Ending::Answered) floatGains(award);
        });
      });
    });
    btn_qwzwbutton.onTap([] { close(TEACH_TASK); });
    on<GuidListChanged>([this](auto&) { refresh(); });
    refresh();
  }

 private:
  void refresh() {
    std::vector<GuidVo> tasks = model<GuideModel>().getAwardGuid();
    // Once the last reward is taken there is nothing to choose, and select(0) would have no row.
    if (tasks.empty()) return close(TEACH_TASK);
    tasks_.data(std::move(tasks));
    tasks_.select(0);
  }

  // Needs a selected row; the reference holds until tasks_ gets new data.
  const GuidVo& chosen() const { return tasks_.data()[static_cast<size_t>(tasks_.selected())]; }

  void showChosen() {
    const GuidInfo& info = infoOf(chosen());
    lb_dec.text("　　" + info.description);
    // Without this the rewards of the task chosen before would stay below the new ones.
    con_award.removeChildren();
    con_award.add<AwardList>(getAwardList(info.awardId), con_award.size(),
                             AwardLooks{AwardLooks::Words::Beside, 56, 48, 155, 18}, tiles({.gap = 6}));
    // Both conditions are opposites, so one of the two buttons shows at a time: take the reward,
    // or close the panel.
    btn_lqjlhbutton.visible(isDone(chosen()));
    btn_qwzwbutton.visible(!isDone(chosen()));
  }

  List<TeachTaskItemView, GuidVo>& tasks_ = add<List<TeachTaskItemView, GuidVo>>();
};

class TeachTaskMainView : public UIPanelBase {
  static constexpr auto UI_NAME = "UITeaxhTasks";
  ELEMENT(Node, con_task);

 public:
  TeachTaskMainView() : UIPanelBase(UI_NAME) { con_task.add<TeachTaskView>(); }
};

const ModuleSpec tasks = module<TeachTaskMainView>(TEACH_TASK, {.layouts = {"UITeaxhTasks", "UITeaxhTask"}});

}  // namespace
