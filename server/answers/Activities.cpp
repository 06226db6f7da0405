/*
 * Tells the client how its activities stand and hands out their awards. A claim goes through
 * stepOf, which works out the step meant, then earned, which says what it brings, and then
 * takeAward, which refuses repeats, records the step and pays. The same record of taken steps
 * feeds stateOf, so the state has to be told after the step is written. Steps count from 1, and
 * most awards are read from rows of ActiveParamInfo.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/activity/ActiveParamInfo.h"
#include "game/core/Cell.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/Heroes.h"
#include "server/Rewards.h"
#include "server/Welcome.h"

namespace {

constexpr auto FIRST_RECHARGE = "20131014payaward";

// Whoever only asks leaves no trace in the player's record: clients name any activity.
std::vector<int> taken(const Session& session, int activity) {
  const Player& player = session.player;
  // Online awards lie in the record of the day, apart from the others; takeAward makes the same
  // choice when it writes.
  if (activity == Activity::Online) return player.today.onlineAwards;
  const auto known = player.activities.taken.find(activity);
  return known == player.activities.taken.end() ? std::vector<int>() : known->second;
}

// The awards of an activity, and for some the levels that they ask for.
std::vector<int> numbers(const std::vector<std::string> ActiveParamInfo::*list, const char* row) {
  // The caller picks the column with a member pointer. A missing row gives an empty list, which
  // awardAt then answers with 0.
  const ActiveParamInfo* info = table<ActiveParamInfo>().find(row);
  std::vector<int> numbers;
  if (info)
    for (const std::string& text : info->*list) numbers.push_back(Cell(text));
  return numbers;
}

// The place may come straight from the client, so whatever lies outside the list gives 0. In a
// list of two awards, place 2 gives the second and place 3 gives 0.
int awardAt(const std::vector<int>& awards, int place) {
  return place >= 1 && place <= static_cast<int>(awards.size()) ? awards[place - 1] : 0;
}

// From the seventh login day on it stays at 7, so on day 9 the last gift can still be claimed.
int dayOfSeven(const Player& player) { return std::min(player.activities.loginDays, 7); }

std::string list(const std::vector<int>& steps) { return steps.empty() ? "" : joined(steps) + ","; }

std::string claimedMinutes(const std::vector<int>& steps) {
  // Starting from an object makes an empty list dump as {} and not as null. The keys are minutes,
  // not steps, and a step must be one that ONLINE_MINUTES has.
  nlohmann::json claimed = nlohmann::json::object();
  for (const int step : steps) claimed[std::to_string(ONLINE_MINUTES[step - 1])] = 1;
  return claimed.dump();
}

// 0 he has never bought gold, 1 the gift waits, 2 there is none: he has had it, or no gold is sold.
int firstRecharge(Session& session) {
  // Both reasons for 2 come before the question of gold, so a buyer who has had the gift does not
  // fall back to 1.
  if (!session.world.settings.recharge || !taken(session, Activity::FirstRecharge).empty()) return 2;
  // The comparison turns into 1 or 0.
  return session.player.goldBought > 0;
}

std::vector<std::string> stateOf(Session& session, int activity) {
  const std::vector<int> steps = taken(session, activity);
  switch (activity) {
    case Activity::FirstRecharge:
      return {std::to_string(firstRecharge(session))};
    case Activity::SevenDays:
      // The client reads these by position, so the empty text in the middle holds a place.
      return {list(steps), "", std::to_string(dayOfSeven(session.player))};
    case Activity::Online:
      // Two awards taken and ten minutes online give {"1":2,"2":600}.
      return {nlohmann::json{{"1", steps.size()}, {"2", session.player.today.online}}.dump()};
    case Activity::OnlineClaimed:
      return {claimedMinutes(taken(session, Activity::Online))};
    case Activity::ChapterAwards:
      // Chapter awards are claimed in order, so the last one recorded is also the furthest.
      return {nlohmann::json{{"1", steps.empty() ? 0 : steps.back()}}.dump()};
  }
  return {list(steps)};
}

void tell(Session& session, const std::vector<int>& activities) {
  msg::ActiveInfoResMsg states;
  states.set_actionid(0);
  for (const int activity : activities) {
    msg::OneActive& state = *states.add_activeinfo();
    state.set_activeid(activity);
    for (const std::string& param : stateOf(session, activity)) state.add_param(param);
  }
  session.send(states);
}

const AnswersAsk activities(Ask::Activities, [](Session& session, const msg::IntReqMsg&) {
  msg::ActiveCsvResMsg schedule;
  for (const int activity : {Activity::LevelGifts, Activity::VipLevelGifts, Activity::ChapterAwards}) {
    msg::CsvOneRecord& record = *schedule.add_csvactive();
    record.set_activeid(activity);
    record.set_starttime("2013/1/1/0/0");
    record.set_endtime("2099/12/31/23/59");
    record.set_closetime("2099/12/31/23/59");
    record.set_status(1);
    record.set_timelong(0);
  }
  session.send(schedule);
  tell(session, {Activity::LevelGifts, Activity::FirstRecharge, Activity::SevenDays, Activity::Online,
                 Activity::OnlineClaimed, Activity::ChapterAwards});
});

// What the step of an activity brings; nothing when the player has not reached it.
std::optional<Reward> earned(Session& session, int activity, int step) {
  const Player& player = session.player;
  const std::vector<int> steps = taken(session, activity);
  // For the awards that must be taken in order, the count of those taken gives the number of the
  // next.
  const int next = static_cast<int>(steps.size()) + 1;
  switch (activity) {
    case Activity::LevelGifts: {
      // The two columns run side by side: step 3 asks for the third level in values and brings the
      // third award in counts.
      const auto levels = numbers(&ActiveParamInfo::values, "20131004levelaward");
      const int level = awardAt(levels, step);
      // A level of 0 means that there is no such step, and without this check it would pass for a
      // level that he has reached.
      if (!level || player.level < level) return {};
      return rewardOf(awardAt(numbers(&ActiveParamInfo::counts, "20131004levelaward"), step));
    }
    case Activity::FirstRecharge:
      if (firstRecharge(session) != 1) return {};
      return rewardOf(awardAt(numbers(&ActiveParamInfo::values, FIRST_RECHARGE), step));
    case Activity::SevenDays:
      return rewardOf(awardAt(numbers(&ActiveParamInfo::values, "20131017sevenlogin"), step));
    case Activity::Online: {
      constexpr int EARLY = 2;  // seconds: the client's clock is not quite this one
      // The limit of 5 is tested first because next is then used as an index. With the tolerance,
      // an award due after 10 minutes is given from 598 seconds on.
      if (next > 5 || step != next || player.today.online + EARLY < ONLINE_MINUTES[next - 1] * 60) return {};
      // The third award is 6000 coins and 60 anima.
      return Reward{.purse = {.coin = 2000 * next, .anima = 20 * next}};
    }
    case Activity::ChapterAwards: {
      const auto awards = numbers(&ActiveParamInfo::values, "20131023chapteraward");
      // The last two digits are compared, and the map must be strictly further: step 103 needs a
      // map that ends in 04 or more.
      const bool isPassed = step % 100 < player.campaign.map % 100;
      // The step is the award's own number here, not its place, and it must be the one that comes
      // next in the row.
      if (awardAt(awards, next) != step || !isPassed) return {};
      return rewardOf(step);
    }
  }
  return {};
}

// The seven days and the online awards come in their order: the client names no step, or minutes. The first
// recharge has one step.
int stepOf(Session& session, const msg::IntReqMsg& ask) {
  // The client's second number is used as it comes for the remaining activities, so the checks on
  // it are left to earned.
  const int activity = numberOf(ask, 0);
  if (activity == Activity::SevenDays) return dayOfSeven(session.player);
  if (activity == Activity::FirstRecharge) return 1;
  // Minutes become a place in ONLINE_MINUTES, counted from 1. Minutes that are not in the list
  // give one past the end, which earned refuses.
  if (activity == Activity::Online)
    return static_cast<int>(std::ranges::find(ONLINE_MINUTES, numberOf(ask, 1)) - ONLINE_MINUTES.begin()) + 1;
  return numberOf(ask, 1);
}

// Who comes with the gift, unless the player knows her already.
void bringHero(Session& session) {
  const Player& player = session.player;
  // The same row holds the gift's award in values and the hero in counts.
  const int hero = awardAt(numbers(&ActiveParamInfo::counts, FIRST_RECHARGE), 1);
  // A hero whom he has dismissed counts as known too, so the gift does not bring a second one.
  if (isHere(player, hero) || std::ranges::count(player.dismissed, hero, &Hero::id)) return;
  join(session, {.id = hero});
  session.tell(Told::HeroGranted, {hero});
}

const AnswersAsk takeAward(Ask::TakeActivityAward, [](Session& session, const msg::IntReqMsg& ask) {
  const int activity = numberOf(ask, 0), step = stepOf(session, ask);
  const auto reward = earned(session, activity, step);
  // Both checks are needed: for level gifts and the seven days, earned does not look at whether
  // the step was taken before.
  if (!reward || std::ranges::count(taken(session, activity), step)) return session.refuse();
  Player& player = session.player;
  (activity == Activity::Online ? player.today.onlineAwards : player.activities.taken[activity])
      .push_back(step);
  // By now the step is in the record, so the same claim sent again is refused.
  give(session, *reward, AwardShowType::Panel);
  if (activity == Activity::FirstRecharge) bringHero(session);
  // This comes last because the state is built from the record written above.
  activity == Activity::Online ? tellOnlineAwards(session) : tell(session, {activity});
});

}  // namespace

// Both states are drawn from the same list of online awards, so they are sent together.
void tellOnlineAwards(Session& session) { tell(session, {Activity::Online, Activity::OnlineClaimed}); }

void tellFirstRecharge(Session& session) { tell(session, {Activity::FirstRecharge}); }
