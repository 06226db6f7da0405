#include "game/main/TaskButton.h"

#include "engine/controls/Label.h"
#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuidInfo.h"
#include "game/guide/Guide.h"
#include "game/guide/GuideModel.h"
#include "game/main/NewFunctions.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"

namespace {

// Scenes with a matter of their own, and what the player has just reached.
bool isBusy() {
  return isFunctionIntroduced() || isOpen(LEVEL_UP) || isOpen(DIGONG) || isOpen(GONGXUN) || isOpen(GOLDORE) ||
         isOpen(XIAOYAOYOU) || isOpen(CHALLENGE);
}

// What it is about, and the task itself, side by side: the button is low, so that it covers little of a map.
void write(Node& button, const std::string& about, const std::string& task) {
  constexpr float GAP = 8;
  Label& small = button.add<Label>(about, TextStyle{.size = 14, .color = 0xFFE9A8});
  Label& large =
      button.add<Label>(task, TextStyle{.size = 18, .color = 0xFFFFFF, .bold = true, .outline = 1});
  float x = std::round((button.width() - small.width() - GAP - large.width()) / 2);
  for (Label* words : {&small, &large}) {
    words->position(x, std::round((button.height() - words->height()) / 2));
    words->touchable(false);
    x += words->width() + GAP;
  }
}

}  // namespace

TaskButton::TaskButton(const View& bar) : bar_(bar) {
  name("xinshourenwu");
  on<GuiComplete>([this](auto&) { offer(); });
  on<StorylinePointFinish>([this](auto&) { offer(); });
  onFrame([this] {
    visible(!isBusy());
    if (!hint_.empty() && isInView()) point();
  });
  on<OpenGuid>([this](auto&) { hint_.clear(); });  // the way to the task is shown already
  nextFrame([this] { offer(); });
}

void TaskButton::offer() {
  removeChildren();
  hint_.clear();
  const GuidInfo* info = taskToOffer();
  if (!info) return;
  const int task = info->id;
  const bool isDone = model<GuideModel>().isComplete(task) == GuideModel::Done;
  constexpr Size ROOM{233, 44};
  Button& button = adopt(bar_.spare<Button>(isDone ? "btn_lingqujianglibutton" : "btn_chengzrwbutton"));
  button.size(ROOM.width, ROOM.height);
  write(button, lang(isDone ? "xinshourenwu_done" : "xinshourenwu_task"), info->task);
  button.onTap([this, task, isDone] {
    deleteGuid();
    if (isDone) return open(TEACH_TASK);
    if (carryTask(task)) removeChildren();  // until it is offered again
  });
  hint_ = lang(isDone ? "xinshourenwu_getaward" : "xinshourenwu_start");
  if (isInView()) point();
}

// Other screens may have a box of their own, and there is only one: this one waits until they have closed.
bool TaskButton::isInView() const { return shown() && !mainView().popLayer.children(); }

// Beside the middle of the screen, where an enemy calls.
void TaskButton::point() {
  openGuid(child(0), {120, -112}, std::exchange(hint_, ""), {.pointsLeft = true, .isUp = false});
}
