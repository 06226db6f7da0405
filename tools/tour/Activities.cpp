// The activity centre: its list with marks, and each page with something to take and with everything taken.

#include "proto/Activities.h"
#include "engine/platform/Time.h"
#include "tools/tour/ActivityNews.h"
#include "tools/tour/Tour.h"

namespace {

// Every call sends the same five activities, so only the time since the player's first day differs
// from one picture to the next.
void schedule(int64_t since) {
  scheduleActivities({Activity::Recruit, Activity::LevelGifts, Activity::AdviserGifts, Activity::ThreeDays,
                      Activity::ChapterAwards},
                     since);
}

// What tellActivity() sends for a page before and after everything is taken. The form of the
// params differs by activity: lists with commas, JSON, or two params for Recruit.
struct Station {
  int activity;
  std::vector<std::string> waiting, taken;
  const char* picture;
};

void visitPages(Tour& tour) {
  const Station stations[] = {{Activity::LevelGifts, {"1,"}, {"1,2,3,4,5,6,7,"}, "213-levels"},
                              {Activity::AdviserGifts, {""}, {"1,2,3,4,"}, "213-adviser"},
                              {Activity::ChapterAwards, {R"({"1":901})"}, {R"({"1":928})"}, "213-chapters"},
                              {Activity::ThreeDays,
                               {R"({"1":30,"2":2,"3":22,"4":3,"5":1,"6":0})"},
                               {R"({"1":30,"2":4,"3":41,"4":15,"5":15,"6":15})"},
                               "213-three-days"},
                              {Activity::Recruit, {"1,", "2,"}, {"1,2,3,", ""}, "213-recruits"}};
  // All pages get their waiting state before the first is opened, so none of them starts from what
  // an earlier visit or the server left.
  for (const Station& station : stations) tellActivity(station.activity, station.waiting);
  for (const Station& station : stations) {
    open(EXCITING_ACTIVITY, station.activity);
    tour.waitFor("the page", there("lb_task"));
    tour.pass(500ms);
    tour.picture(station.picture);
    // Told while the page is open, so the second picture shows the page following the news, not
    // one opened afresh.
    tellActivity(station.activity, station.taken);
    tour.pass(300ms);
    tour.picture(std::string(station.picture) + "-all-taken");
    tour.leave(EXCITING_ACTIVITY.name);
  }
}

// Shows one page under two schedules: 12 hours after the player's first day began, and 8 days
// after, sent while the page stays open.
void visitRecruits(Tour& tour) {
  // visitPages() left the recruits as taken, so their state is told anew.
  tellActivity(Activity::Recruit, {"", ""});
  schedule(12 * HOUR);
  open(EXCITING_ACTIVITY, Activity::Recruit);
  tour.waitFor("the page", there("lb_task"));
  tour.pass(500ms);
  tour.picture("213-recruits-with-time-left");
  schedule(8 * 24 * HOUR);
  tour.pass(300ms);
  tour.picture("213-recruits-too-late");
  tour.leave(EXCITING_ACTIVITY.name);
}

// The list is pictured before schedule() replaces the activities with the tour's own five. Each
// visit leaves the activity centre again, so that the next can open it on another page.
const TourPart activities(71, [](Tour& tour) {
  tour.playAs("challenger");
  open(EXCITING_ACTIVITY);
  tour.waitFor("the list", there("imgReward"));
  tour.pass(500ms);
  tour.picture("213-what-waits-comes-first");
  tour.leave(EXCITING_ACTIVITY.name);
  schedule(36 * HOUR);
  visitPages(tour);
  visitRecruits(tour);
  // Trial is not among the five that schedule() sends; its page is opened directly by its number.
  open(EXCITING_ACTIVITY, Activity::Trial);
  tour.waitFor("the page", there("btn_challenge"));
  tour.pass(500ms);
  tour.picture("213-mountain-of-the-immortals");
  tour.leave(EXCITING_ACTIVITY.name);
});

}  // namespace
