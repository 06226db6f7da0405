#include "game/main/TaskButton.h"

#include "engine/controls/Label.h"
#include "engine/scene/Stage.h"
#include "game/award/FloatingGains.h"
#include "game/campaign/InstanceDataMotor.h"
#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuidInfo.h"
#include "game/guide/Guide.h"
#include "game/guide/GuideModel.h"
#include "game/main/IconBadges.h"
#include "game/main/MainUpIconsUIView.h"
#include "game/main/NewFunctions.h"
#include "game/main/SystemNewsView.h"
#include "game/ui/Modules.h"

namespace {

// Scenes with a matter of their own, and what the player has just reached.
bool isBusy() {
  return isFunctionIntroduced() || isOpen(LEVEL_UP) || isOpen(DIGONG) || isOpen(GONGXUN) || isOpen(GOLDORE) ||
         isOpen(XIAOYAOYOU) || isOpen(CHALLENGE);
}

constexpr Point ARROW{TaskButton::ROOM.width - 14, 14};

// What it is about, and the task itself, side by side to the left of the arrow.
void write(Node& button, const std::string& about, const std::string& task) {
  constexpr float GAP = 8, ARROW_RADIUS = 14;
  Label& small = button.add<Label>(about, TextStyle{.size = 14, .color = 0xFFE9A8, .outline = 1});
  Label& large =
      button.add<Label>(task, TextStyle{.size = 18, .color = 0xFFFFFF, .bold = true, .outline = 1});
  float x = std::round((ARROW.x - ARROW_RADIUS - small.width() - GAP - large.width()) / 2);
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
    visible(!isBusy() && !areGainsInSight() && !(task_ && isWayShown(task_)));
    makeWay();
    pointAtIt();
  });
  nextFrame([this] { goOn(); });
}

// Whoever was on his way to a task when this scene began is led on at once.
void TaskButton::goOn() {
  offer();
  if (task_ && isBetweenTasks() && task_ == model<GuideModel>().currentGuidId) carryTask(task_);
}

void TaskButton::offer() {
  removeChildren();
  button_ = nullptr;
  const GuidInfo* info = taskToOffer();
  const bool isDone = info && model<GuideModel>().isComplete(info->id) == GuideModel::Done;
  task_ = info && !isDone ? info->id : 0;
  if (!info) return;
  Button& button = adopt(bar_.spare<Button>(isDone ? "btn_lingqujianglibutton" : "btn_chengzrwbutton"));
  button.size(ROOM.width, ROOM.height);
  addArrow(button, ARROW);  // what an enemy says may keep the tutorial's away
  write(button, lang(isDone ? "xinshourenwu_done" : "xinshourenwu_task"), info->task);
  button.onTap([task = task_] { task ? void(carryTask(task)) : open(TEACH_TASK); });
  button_ = &button;
}

// A long second row of icons reaches as far as this. What an enemy says below them is to be read, too.
void TaskButton::makeWay() {
  constexpr float BELOW_ICONS = 56, BELOW_WORDS = 130;
  if (!button_) return;
  const Point corner = toStage({});
  const AreIconsThere icons{{corner.x, corner.y, ROOM.width, ROOM.height}};
  emit(icons);
  const IsEnemyHeard words{{corner.x, corner.y + BELOW_ICONS, ROOM.width, ROOM.height}};
  if (icons.isTaken) emit(words);
  button_->y(words.isTaken ? BELOW_WORDS : icons.isTaken ? BELOW_ICONS : 0);
}

// Where the land ends, the next enemy can't come to the middle of the screen, and speaks right below.
void TaskButton::pointAtIt() {
  if (!button_ || !isBetweenTasks()) return;
  constexpr float ASIDE = 60, BELOW = 55;  // where the box of the arrow lies
  const Rect button = button_->bounds(stage());
  const IsEnemyHeard heard{{button.x - ASIDE, button.y, button.width + 2 * ASIDE, button.height + BELOW}};
  emit(heard);
  if (heard.isTaken || isNewsInSight()) return closeGuid(*this);
  invite(*this, *button_, lang(task_ ? "xinshourenwu_start" : "xinshourenwu_getaward"));
}
