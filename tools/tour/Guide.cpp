// The tutorial's guide: a task to do, one that is done and its reward, the way into the helper panel, and
// what helps after a lost fight.

#include "game/guide/GuidRemindView.h"
#include "game/guide/GuideModel.h"
#include "game/ui/Modules.h"
#include "proto/GuidActionId.h"
#include "tools/tour/Tour.h"

namespace {

// Hands the tasks to the model directly, so the guide shows what the tour needs and not how far
// the player has really come. The pause lets it settle before a picture.
void give(Tour& tour, std::vector<GuidVo> tasks) {
  model<GuideModel>().setGuidArr(std::move(tasks));
  tour.pass(700ms);
}

void goHome(Tour& tour) {
  open(HOME);
  tour.waitFor("the city", there("btn_open"));
  tour.pass(2s);
}

const TourPart guide(44, [](Tour& tour) {
  tour.playAs("veteran");
  goHome(tour);
  // Neither task has a nowCount here, so both still have to be done and the button leads to the
  // first.
  give(tour, {{.questId = GuidActionId::StrengthenEquipment, .actionId = GuidActionId::StrengthenEquipment},
              {.questId = GuidActionId::DigInQuarry, .actionId = GuidActionId::DigInQuarry}});
  tour.picture("104-a-task");
  tour.tap("btn_chengzrwbutton");
  tour.pass(700ms);
  tour.picture("104-the-way-to-it");

  // The first task is still open and the other two carry a count of 1.
  give(tour,
       {{.questId = GuidActionId::DigInQuarry, .actionId = GuidActionId::DigInQuarry},
        {.questId = GuidActionId::LightBookStar, .actionId = GuidActionId::LightBookStar, .nowCount = 1},
        {.questId = GuidActionId::TrainGem, .actionId = GuidActionId::TrainGem, .nowCount = 1}});
  tour.tap("btn_chengzrwbutton");
  tour.pass(700ms);
  tour.picture("104-by-the-helper");
  tour.tap("btn_helper");
  tour.waitFor("the helper panel", there("btn_guanbibutton"));
  tour.pass(1s);
  tour.picture("104-in-the-helper");
  tour.tap("btn_guanbibutton");
  tour.pass(300ms);

  // The open task is left out, so a counted one comes first and the button for its reward can be
  // tapped.
  give(tour,
       {{.questId = GuidActionId::LightBookStar, .actionId = GuidActionId::LightBookStar, .nowCount = 1},
        {.questId = GuidActionId::TrainGem, .actionId = GuidActionId::TrainGem, .nowCount = 1}});
  tour.picture("104-a-reward-waits");
  tour.tap("btn_lingqujianglibutton");
  tour.waitFor("the tasks", there("btn_lqjlhbutton"));
  tour.pass(700ms);
  tour.picture("104-rewards-of-tasks");
  tour.tap("btn_guanbibutton");
  // An empty list takes the tasks away before the reminder is shown.
  give(tour, {});

  emit(OpenRemind{GuidRemindType::LightBookStar});
  tour.pass(300ms);
  tour.picture("104-a-reminder");
  emit(OpenHoist{});
  tour.waitFor("the panel", there("lb_gbzx"));
  tour.pass(500ms);
  tour.picture("104-ways-to-strength");
  close(GUID_HOIST);

  // The same panel is opened by the same event a second time, because another player sees other
  // ways in it.
  tour.playAs("traveller");
  emit(OpenHoist{});
  tour.waitFor("the panel", there("lb_gbzx"));
  tour.pass(500ms);
  tour.picture("104-ways-of-a-beginner");
  close(GUID_HOIST);
});

}  // namespace
