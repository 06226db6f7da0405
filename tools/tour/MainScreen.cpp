// The main screen: folded, with all its functions and marks, one that opens, and the panels that it leads to.

#include "engine/scene/Stage.h"
#include "game/core/ServerTime.h"
#include "game/main/MainButtons.h"
#include "game/main/OnHookManage.h"
#include "game/main/SystemNews.h"
#include "game/net/ServerClock.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Badges.h"
#include "game/ui/Modules.h"
#include "proto/VipFunc.h"
#include "tools/tour/ActivityNews.h"
#include "tools/tour/Tour.h"

namespace {

void showPanel(Tour& tour, const Module<>& panel, std::string_view picture) {
  open(panel);
  tour.waitFor("the panel", there("btn_guanbibutton"));
  tour.pass(800ms);
  tour.picture(picture);
  tour.tap("btn_guanbibutton");
  tour.pass(100ms);
}

void openFunction(Tour& tour, int id, std::string_view picture) {
  play(stage(), [](int id) -> Sequence { co_await announced(*table<MainIconButtonInfo>().find(id)); }(id));
  tour.pass(900ms);
  tour.picture(picture);
  tour.tapAt({400, 300});
  tour.pass(2500ms);
}

// What comes next is there to be seen until the last of it has opened.
const TourPart preview(14, [](Tour& tour) {
  tour.goOnAs("traveller");
  showPanel(tour, GAMEWJFA, "060-preview");
});

const TourPart traveller(21, [](Tour& tour) {
  tour.playAs("traveller");
  showPanel(tour, HELPER, "061-helper-of-a-beginner");
});

const TourPart mainScreen(24, [](Tour& tour) {
  tour.playAs("veteran");
  open(HOME);
  tour.waitFor("the city", there("con_upIcon"));
  model<SystemNewsModel>().waiting = {{.content = "今日10:00押镖开始，勿忘！"}};
  emit(SystemNewsCom{});
  tour.pass(9s);
  model<VipModel>().addVipFunc(VipFunc::Salary, 0);  // the veteran has taken his
  emit(VipCountUpData{});
  refreshBadge(SALARY);
  tour.picture("062-main-screen");
  tour.tap("btn_open");
  tour.pass(500ms);
  tour.picture("063-main-screen-folded");
  openFunction(tour, 3, "064-a-function-opens");
  openFunction(tour, 35, "065-one-for-the-helper");

  model<OnHookManage>().start();
  tour.waitFor("the training", [] { return model<OnHookManage>().isHook(); });
  emit(IdleTraining{serverTime() - 1'000'000});  // as if he had been away for long
  tour.pass(200ms);
  tour.picture("066-training");
  model<OnHookManage>().end();
  tour.pass(300ms);
  tour.picture("067-what-it-brought");

  showPanel(tour, HELPER, "068-helper");
  showPanel(tour, REPUTATION, "069-salary-is-due");
  UserVo& user = model<UserModel>().userVo;
  const int64_t prestige = std::exchange(user.prestige, user.prestige + 5000);
  showPanel(tour, REPUTATION, "069-next-level-is-reached");
  user.prestige = prestige;
});

// After a week one gift comes by itself. Everything else waits behind its mark.
const TourPart returned(90, [](Tour& tour) {
  tour.playAs("returned");
  tour.waitFor("the gift", there("btn_get"));
  tour.pass(500ms);
  tour.picture("320-welcome-back");
  tour.tap("btn_get");
  tour.waitFor("what it brings", there("btn_quedingbutton"));
  tour.tap("btn_quedingbutton");
  tour.pass(500ms);
  tour.picture("321-after-a-week");
  showActivity(tour, 0, "imgReward", "323-what-ends-first");
});

}  // namespace
