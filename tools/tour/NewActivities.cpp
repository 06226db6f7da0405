// The three tasks of the week, and what else a server may think up.

#include "game/activity/SemActivityModel.h"
#include "tools/tour/Tour.h"

namespace {

constexpr auto LONG_TEXT =
    "春风又绿江南岸，群雄并起正当时。活动期间，凡主公麾下将士奋勇杀敌、开疆拓土，皆有厚礼相赠，绝不食言；;"
    "<font color='#FFD75A'>一、</font>每日军功满三百，可得钱粮一份；;"
    "<font color='#FFD75A'>二、</font>军功满三千，可得神兵一件，先到先得；;"
    "<font color='#FFD75A'>三、</font>活动结束后，未领取的奖励不再补发。";

void thinkUpMore() {
  // A reference, so what is put in below goes straight into the model that the panel reads.
  OrderedMap<int64_t, SemActivityVo>& all = model<SemActivityModel>().activities;
  // A copy, because the map it comes from is changed below. Its picture addresses are lent to the
  // first two additions. The map must hold at least one activity by now, for begin() is read at
  // once.
  const SemActivityVo task = all.begin()->second;
  const std::vector<SemActivityAwardVo::Award> five = {
      {3, 50000}, {5, 20}, {1, 1, 20}, {2, 1, 20}, {24, 1, 1}};
  all.put(901, {.activityId = 901,
                .title = "春日军功",
                .activityDis = LONG_TEXT,
                .activityIconUrl = task.activityIconUrl,
                .activityTitleUrl = task.activityTitleUrl,
                .awardList = {{five, 1, "军功三百"}, {five, 0, "军功满三千，不限日期"}}});
  all.put(902, {.activityId = 902,
                .title = "战斗经验加倍的周末",
                .activityDis = "周末两日，战斗所得经验加倍。",
                .activityIconUrl = task.activityIconUrl,
                .activityTitleUrl = task.activityTitleUrl});
  // Both pictures are sought on the machine itself, so no outside server is asked for them.
  all.put(903, {.activityId = 903,
                .title = "踏雪寻梅",
                .activityDis = "寻得梅花者，皆有赏赐。",
                .activityIconUrl = "http://127.0.0.1:1/icon.png",
                .activityTitleUrl = "http://127.0.0.1:1/title.png",
                .awardList = {{{{3, 5000}, {22, 3, 1}}, 0, "梅花一枝"}}});
}

void choose(Tour& tour, int row, std::string_view picture) {
  constexpr float PITCH = 57;
  // Rows are 57 apart and are hit 20 below their upper edge: row 0 at y 20, row 3 at 3 * 57 + 20 =
  // 191. The point is measured within the list, so toStage has to turn it into one of the stage
  // before the tap.
  tour.tapAt(Tour::the("con_titles").toStage({120, PITCH * static_cast<float>(row) + 20}));
  tour.pass(700ms);
  tour.picture(picture);
}

void enter(Tour& tour, std::string_view picture) {
  open(SEM_ACTIVITY);
  tour.waitFor("the panel", there("con_title"));
  // The icon arrives later than the panel. The child is asked for its width only when there is
  // one, and a width of zero still counts as not loaded.
  tour.waitFor("its pictures", [] {
    const Node& icon = Tour::the("con_icon");
    return icon.children() && icon.child(0).width() > 0;
  });
  tour.breathe();
  tour.picture(picture);
}

const TourPart newActivities(76, [](Tour& tour) {
  tour.playAs("traveller");
  enter(tour, "218-three-tasks");
  tour.leave(SEM_ACTIVITY.name);

  tour.playAs("veteran");
  // Registered before the panel opens, so the additions go in whenever the data arrives from here
  // on. The owner stays in scope until the part ends.
  const Owner listener;
  on<ActivityDataCom>(listener, [](auto&) { thinkUpMore(); });
  enter(tour, "218-a-claim");
  tour.tap("btn_lqbutton");
  tour.waitFor("the award", there("btn_quedingbutton"));
  tour.pass(500ms);
  tour.tap("btn_quedingbutton");
  tour.pass(700ms);
  tour.picture("218-a-stamp");
  // The week's three tasks fill rows 0 to 2, so rows 3 to 5 are the additions.
  choose(tour, 3, "218-long-text-and-five-rewards");
  choose(tour, 4, "218-no-rewards");
  choose(tour, 5, "218-no-pictures");
  tour.leave(SEM_ACTIVITY.name);
});

}  // namespace
