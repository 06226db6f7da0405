/*
 * Carries the server's messages about activities into the models and then tells the views. The
 * handlers are constants at file scope, one for each kind of message: schedule, states,
 * invitations, and the activities of SemActivityModel, whole or singly. Each writes to its model
 * before it emits an event or refreshes a badge, so that whoever listens reads the new values.
 */
#include <algorithm>

#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/SemActivityModel.h"
#include "game/core/Cell.h"
#include "game/core/Format.h"
#include "game/core/Split.h"
#include "game/net/Handles.h"
#include "game/net/News.h"
#include "game/net/WholeList.h"
#include "game/ui/Badges.h"
#include "game/welfare/OnLineModel.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/social.pb.h"
#include "proto/welfare.pb.h"

namespace {

// These have places of their own on the main screen.
bool isListed(int activeID) {
  // Their schedule is never stored, which keeps them out of openActivities(). Their states are
  // still taken in by the handler further down.
  static const int unlisted[] = {Activity::Login, Activity::OnlineClaimed, Activity::FirstRecharge,
                                 Activity::Score, Activity::Invitations,   Activity::SevenDays};
  return !std::ranges::count(unlisted, activeID);
}

const Handles<msg::ActiveCsvResMsg> schedule{[](const msg::ActiveCsvResMsg& message) {
  ExcitingActivityModel& activities = model<ExcitingActivityModel>();
  // The loop after this one only adds or overwrites, so what is gone has to be removed here, or it
  // would stay listed until its close_time.
  for (const int64_t id :
       goneFrom(activities.activeInfoHash, message, message.csvactive(), &msg::CsvOneRecord::activeid))
    activities.activeInfoHash.remove(static_cast<int>(id));
  for (const msg::CsvOneRecord& active : message.csvactive()) {
    const int id = static_cast<int>(active.activeid());
    if (!isListed(id)) continue;
    // The times come as text and are stored as numbers, since isNow() compares them with the
    // server's time.
    activities.activeInfoHash.put(id, {.active_id = id,
                                       .start_time = getTimerFromStr(active.starttime()),
                                       .end_time = getTimerFromStr(active.endtime()),
                                       .close_time = getTimerFromStr(active.closetime()),
                                       .timelong = active.timelong()});
  }
  refreshBadge(EXCITING_ACTIVITY);
}};

// Copies the first parameter to where other code looks for it. For ThreeDays and ChapterAwards an
// empty one leaves the earlier value standing; for the other three it is passed on even when
// empty. A chapter text of {"1": 5} sets the award id to 5.
void apply(int activeID, const ActiveVo& active) {
  ExcitingActivityModel& activities = model<ExcitingActivityModel>();
  const std::string first = active.param(0);
  if (activeID == Activity::GoldSpent) activities.costIngot = Cell(first);
  if (activeID == Activity::OnlineClaimed) model<OnLineModel>().setOnlineData(first);
  if (activeID == Activity::Online) model<OnLineModel>().setProgress(first);
  if (activeID == Activity::ThreeDays && !first.empty()) activities.threeDayData = readJson(first);
  if (activeID == Activity::ChapterAwards && !first.empty())
    activities.currentCustompassAwardId = static_cast<int>(numberIn(readJson(first), "1"));
}

const Handles<msg::ActiveInfoResMsg> states{[](const msg::ActiveInfoResMsg& message) {
  ExcitingActivityModel& activities = model<ExcitingActivityModel>();
  for (const int64_t id :
       goneFrom(activities.activeHash, message, message.activeinfo(), &msg::OneActive::activeid))
    activities.activeHash.erase(static_cast<int>(id));
  for (const msg::OneActive& state : message.activeinfo()) {
    const int activeID = static_cast<int>(state.activeid());
    // Whatever is not 0 counts as closed.
    const ActiveVo active{{state.param().begin(), state.param().end()}, state.isclose() != 0};
    // Stored before apply() and the event, so a listener finds the new state of this activity.
    // Those further on in the same message still have their old one at that moment.
    activities.activeHash[activeID] = active;
    apply(activeID, active);
    emit(UpdateActivity{activeID});
    if (activeID == Activity::FirstRecharge) refreshBadge(FIRST_RECHARGE_GIFT);
    if (activeID == Activity::SevenDays) refreshBadge(LANDING_AWARD);
  }
  // Once after the loop, because this badge stands for many activities; the two above belong to
  // one each.
  refreshBadge(EXCITING_ACTIVITY);
}};

const Handles<msg::InviteFriendResMsg> invitations{[](const msg::InviteFriendResMsg& message) {
  ExcitingActivityModel& activities = model<ExcitingActivityModel>();
  // Only a flag of 1 makes this false, the same value that the news of a due award sets below.
  activities.isGetTodayReward = message.bonusflag() != 1;
  for (const std::string_view row : split(message.bonus(), ';')) {
    // An empty row holds no pair of numbers to read.
    if (row.empty()) continue;
    const std::array<int, 2> reward = Cell(row);
    activities.friendRewardStates.put(reward[0], reward[1]);
  }
  // Names are only added, and one that is already known is not repeated; a friend missing from the
  // message stays.
  for (const std::string& name : message.friends())
    if (!std::ranges::count(activities.friends, name)) activities.friends.push_back(name);
  emit(UpdateFriendInviteSuccess{});
}};

const News invitationAward(Told::InvitationAwardIsDue, [](const msg::IntResMsg&) {
  model<ExcitingActivityModel>().isGetTodayReward = false;
  emit(UpdateInviteRewardSuccess{});
});

// "3:100,18:1:25"
std::vector<SemActivityAwardVo::Award> awardsOf(const std::string& text) {
  std::vector<SemActivityAwardVo::Award> awards;
  for (const std::string_view award : split(text, ',')) {
    const auto fields = split(award, ':');
    // Of "3:100,18:1:25" the first award has two fields and keeps the default itemId; the second
    // is made from 18 and 1 and gets itemId 25. A piece without a colon, such as "7", is dropped,
    // so empty text gives no awards.
    if (fields.size() < 2) continue;
    SemActivityAwardVo::Award& shown = awards.emplace_back(Cell(fields[0]), Cell(fields[1]));
    if (fields.size() > 2) shown.itemId = Cell(fields[2]);
  }
  return awards;
}

SemActivityVo activityOf(const msg::NewActive& message) {
  // Unlike in the schedule above, the times are taken over just as they were sent.
  SemActivityVo activity{.activityId = message.no(),
                         .title = message.name(),
                         .activityDis = message.activedesc(),
                         .activityIconUrl = message.activeiconurl(),
                         .activityTitleUrl = message.titleiconurl(),
                         .startTime = message.starttime(),
                         .endTime = message.endtime(),
                         .bonusStartTime = message.bonusstarttime(),
                         .bonusEndTime = message.bonusendtime()};
  // A bonus without ids gets no row. One whose ids all turn out unreadable still gets its row,
  // with state and description but an empty list of awards.
  for (const msg::Bonus& bonus : message.bonus())
    if (!bonus.bonusids().empty())
      activity.awardList.push_back({awardsOf(bonus.bonusids()), bonus.state(), bonus.bonusdesc()});
  return activity;
}

const Handles<msg::NewActiveListResMsg> madeUp{[](const msg::NewActiveListResMsg& message) {
  SemActivityModel& made = model<SemActivityModel>();
  // The message is the whole list: clearing first lets go of activities that it no longer names.
  // The event comes only after the list is filled again.
  made.activities.clear();
  for (const msg::NewActive& activity : message.activeinfo())
    made.activities.put(activity.no(), activityOf(activity));
  emit(ActivityDataCom{});
}};

// Brings a single activity, stored under its own number while the others stay. It has its own
// event, so that views can tell it from a new list.
const Handles<msg::NewActive> oneMadeUp{[](const msg::NewActive& message) {
  model<SemActivityModel>().activities.put(message.no(), activityOf(message));
  emit(UpdateOneData{});
}};

}  // namespace
