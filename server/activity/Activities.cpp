#include <nlohmann/json.hpp>

#include "proto/ActivityGifts.h"
#include "proto/Awards.h"
#include "proto/Items.h"
#include "server/activity/ActivityRow.h"
#include "server/item/Items.h"

using nlohmann::json;

// What the activity centre gives for getting on. What the steps ask for and bring stands in
// assets/tables/activeParam.tsv.

namespace {

using Steps = std::vector<ActivityStep>;

const RunsActivity levelGifts(
    {.id = Activity::LevelGifts, .name = "等级礼包", .when = hisDays(1), .steps = [](const Session& session) {
       return stepsOf("20131004levelaward", session.player.level);
     }});

const RunsActivity adviserGifts({.id = Activity::AdviserGifts,
                                 .name = "军师助阵",
                                 .when = hisDays(2),
                                 .steps = [](const Session& session) {
                                   return stepsOf("20131006commanderaward", session.player.adviser.level);
                                 }});

// ---- For those who have come far

Span untilTaken(const Session& session) {
  return session.player.activities.taken.contains(Activity::VipGift) ? Span() : hisDays(7)(session);
}

Steps magicWeapon(const Session& session) {
  return {{.number = 1, .isReached = VipGift::isFor(session.player.level, session.player.vipLevel)}};
}

void bringMagicWeapon(Session& session, int) {
  if (const auto item = receive(session, {.type = ItemType::MagicWeapon, .row = VipGift::MagicWeapon}))
    give(session, {.things = {gainOf(*item)}}, AwardShowType::Panel);
}

const RunsActivity privilege({.id = Activity::VipGift,
                              .name = "豪杰特权",
                              .when = untilTaken,
                              .steps = magicWeapon,
                              .afterwards = bringMagicWeapon});

// ---- Recruiting

// Whoever has won so many heroes besides himself by the end of a day. One of the steps can be missed.
Steps recruits(const Session& session) {
  constexpr int LAST_DAYS[] = {1, 3, 7};
  const Player& player = session.player;
  Steps steps =
      stepsOf("20131002recruit", static_cast<int>(player.heroes.size() + player.dismissed.size()) - 1);
  for (ActivityStep& step : steps) {
    step.chain = step.number;
    if (player.activities.loginDays > LAST_DAYS[step.number - 1]) step.isReached = false;
  }
  return steps;
}

const RunsActivity recruit(
    {.id = Activity::Recruit, .name = "招贤纳士", .when = hisDays(1, 7), .steps = recruits});

// ---- The goals of three days

// His level, his good weapons and armour, and the next star of his book.
std::array<int, 3> goalsOf(const Player& player) {
  constexpr int GOOD = 30;
  const auto isGood = [](const Item& item) {
    return (item.type == ItemType::Weapon || item.type == ItemType::Armor) && item.row >= GOOD;
  };
  return {player.level, static_cast<int>(std::ranges::count_if(player.items, isGood)), player.star};
}

// Each day has its own chain. Claims count days and goals from 0 on.
Steps threeDays(const Session& session) {
  constexpr int TENS = 10;  // the goals of the second day are 21 to 24
  Steps all;
  for (int day = 0; const int has : goalsOf(session.player)) {
    const std::string number = std::to_string(day + 1);
    for (ActivityStep& step : stepsOf("20131022threedays" + number, has)) {
      step.claim = {day, step.number - 1};
      step.number += (day + 1) * TENS;
      step.chain = day;
      all.push_back(std::move(step));
    }
    ++day;
  }
  return all;
}

std::vector<std::string> progress(const Session& session, const std::vector<int>& taken) {
  json state;
  for (int day = 1; const int has : goalsOf(session.player)) {
    const auto goals = std::ranges::count_if(taken, [&](int step) { return step / 10 == day; });
    state[std::to_string(day)] = has;
    state[std::to_string(day + 3)] = (1 << goals) - 1;  // a bit for each
    ++day;
  }
  return {state.dump()};
}

const RunsActivity threeDaysGoals({.id = Activity::ThreeDays,
                                   .name = "三日目标",
                                   .when = hisDays(3, 9),
                                   .steps = threeDays,
                                   .state = progress});

// ---- Chapters

// A step is its award: its last two digits are the chapter. No map follows the last one, where its page could
// offer the award.
Steps chapterAwards(const Session& session) {
  const Campaign& campaign = session.player.campaign;
  const int chapter = campaign.map % 100;
  Steps steps;
  for (const int award : activityValues("20131023chapteraward"))
    steps.push_back({.number = award,
                     .claim = {award},
                     .isReached = award % 100 < chapter || campaign.isOver,
                     .reward = rewardOf(award),
                     .comesByLetter = award % 100 >= chapter});
  return steps;
}

const RunsActivity chapters({.id = Activity::ChapterAwards,
                             .name = "通关章节",
                             .when = hisDays(1),
                             .steps = chapterAwards,
                             .state = [](const Session&, const std::vector<int>& taken) {
                               const int last = taken.empty() ? 0 : taken.back();
                               return std::vector<std::string>{json{{"1", last}}.dump()};
                             }});

}  // namespace
