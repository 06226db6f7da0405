// Two heroes who are won by deeds, and nine who are wanted: what can be done, what asks before gold goes, and
// everything done.

#include "engine/scene/Stage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "proto/Activities.h"
#include "tools/tour/ActivityNews.h"
#include "tools/tour/Tour.h"

namespace {

// The pointer to a member picks which amount to set, so one function serves gold and souls alike.
// It changes only the local model. The event must follow, since a plain assignment tells nobody.
void has(int64_t UserVo::*what, int64_t amount) {
  model<UserModel>().userVo.*what = amount;
  emit(UserBaseDataChange{});
}

// Goes depth first and in the order of children, so the first row with a visible button wins.
// Several rows have a button of the same name, hidden in some. Null means that none is shown.
Node* shownOne(Node& within, std::string_view name) {
  if (within.name() == name && within.shown()) return &within;
  for (int i = 0; i < within.children(); ++i)
    if (Node* found = shownOne(within.child(i), name)) return found;
  return nullptr;
}

// What the button says that some row has.
void ask(Tour& tour, const char* button, const char* picture) {
  // The result is used unchecked: a caller must first bring the activity to a state in which this
  // button is shown.
  tour.tap(*shownOne(stage(), button));
  tour.pass(500ms);
  tour.picture(picture);
  // The alert is taken away and not answered, so nothing is bought and the same button can be
  // asked again.
  removeAlert();
  tour.pass(500ms);
}

void visitZhaoYun(Tour& tour) {
  tellActivity(Activity::Vip7Tasks, {});
  showActivity(tour, Activity::Vip7Tasks, "img_zhaoyun", "215-zhao-yun");
  // Two of the four deeds that the full answer below names are done.
  tellActivity(tour, Activity::Vip7Tasks, {R"({"1":1,"2":1})"}, "215-zhao-yun-half-done");
  ask(tour, "btn_gold", "215-zhao-yun-lack-of-gold");
  // The same button is tapped before and after this line, first without enough gold and then with
  // it.
  has(&UserVo::goldCoin, 2500);
  ask(tour, "btn_gold", "215-zhao-yun-for-gold");
  tellActivity(tour, Activity::Vip7Tasks, {R"({"1":1,"2":1,"3":1,"4":1})"}, "215-zhao-yun-all-done");
  const int level = user().vipLevel;
  model<UserModel>().userVo.vipLevel = 7;
  tellActivity(tour, Activity::Vip7Tasks, {""}, "215-zhao-yun-at-vip-7");
  // The level is put back at once, so that the later visits see the veteran as he was.
  model<UserModel>().userVo.vipLevel = level;
  tour.leave(EXCITING_ACTIVITY.name);
}

void visitDiaoChan(Tour& tour) {
  tellActivity(Activity::ThreeSteps, {""});
  showActivity(tour, Activity::ThreeSteps, "img_renwu", "215-diao-chan");
  tellActivity(tour, Activity::ThreeSteps, {"1,2,"}, "215-diao-chan-last-deed");
  ask(tour, "btn_gold", "215-diao-chan-for-gold");
  // With the souls in hand another button is tapped, btn_lqbutton instead of btn_gold.
  has(&UserVo::purpleSoul, 6000);
  tour.pass(300ms);
  ask(tour, "btn_lqbutton", "215-diao-chan-for-souls");
  tellActivity(tour, Activity::ThreeSteps, {"1,2,3,"}, "215-diao-chan-all-done");
  tour.leave(EXCITING_ACTIVITY.name);
}

void visitWantedMen(Tour& tour) {
  // Each entry is a number, a text and a state, parted by colons. State 0 is still running, 1 is
  // caught and 2 is too late, as the two changed entries below show.
  std::vector<std::string> men = {
      "8059:桃园试炼，还剩4天:0",  "8076:江东猎场，还剩11天:0", "8124:西凉马场，还剩18天:0",
      "8094:水镜山庄，还剩25天:0", "8148:虎牢旧关，还剩32天:0", "8105:东吴水寨，还剩39天:0",
      "8133:南中毒泉，还剩46天:0", "8075:八阵迷图，还剩53天:0", "8147:云台仙山，还剩60天:0"};
  tellActivity(Activity::ChapterHeroes, men);
  showActivity(tour, Activity::ChapterHeroes, "btn_left", "215-wanted-men");
  men[0] = "8059:桃园试炼，奖励已寄:1";
  men[1] = "8076:江东猎场，已过期:2";
  tellActivity(Activity::ChapterHeroes, men);
  tour.pass(300ms);
  tour.picture("215-wanted-men-caught-and-too-late");
  tour.tap("btn_right");
  tour.pass(1500ms);
  tour.picture("215-more-wanted-men");
  tour.leave(EXCITING_ACTIVITY.name);
}

const TourPart heroDeeds(73, [](Tour& tour) {
  tour.playAs("veteran");
  // Must come before the visits, which open these three activities.
  scheduleActivities({Activity::Vip7Tasks, Activity::ThreeSteps, Activity::ChapterHeroes});
  visitZhaoYun(tour);
  visitDiaoChan(tour);
  visitWantedMen(tour);
});

}  // namespace
