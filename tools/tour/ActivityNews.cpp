/*
 * Stands in for the server: builds its messages about activities and passes them to the game's own
 * handlers, so that pictures don't depend on the day of the tour. scheduleActivities() sets which
 * activities are open, tellActivity() the state of one.
 */
#include "tools/tour/ActivityNews.h"

#include "game/activity/ExcitingActivityModel.h"
#include "game/core/ServerTime.h"
#include "game/net/Handles.h"
#include "proto/welfare.pb.h"
#include "tools/tour/Tour.h"

void showActivity(Tour& tour, int activity, const char* element, const char* picture) {
  open(EXCITING_ACTIVITY, activity);
  tour.waitFor("the page", there(element));
  tour.pass(500ms);
  tour.picture(picture);
}

void scheduleActivities(const std::vector<int>& open, int64_t since) {
  // Nothing of an earlier schedule stays in the model when the new one arrives.
  model<ExcitingActivityModel>().activeInfoHash.clear();
  msg::ActiveCsvResMsg schedule;
  for (const int activity : open) {
    msg::CsvOneRecord& record = *schedule.add_csvactive();
    record.set_activeid(activity);
    record.set_starttime("2013/1/1/0/0");
    record.set_endtime("2099/12/31/23/59");
    record.set_closetime("2099/12/31/23/59");
    record.set_status(1);
    // Counted back from the server's time: a since of 36 hours puts it 36 hours ago, and 0 puts it
    // at this moment.
    record.set_timelong(serverTime() - since);
  }
  handle(schedule);
}

void tellActivity(int activity, const std::vector<std::string>& params) {
  msg::ActiveInfoResMsg states;
  states.set_actionid(0);
  msg::OneActive& state = *states.add_activeinfo();
  state.set_activeid(activity);
  // The pages read the params by position, so their order counts.
  for (const std::string& param : params) state.add_param(param);
  handle(states);
}

void tellActivity(Tour& tour, int activity, const std::vector<std::string>& params, const char* picture) {
  tellActivity(activity, params);
  tour.pass(300ms);
  tour.picture(picture);
}
