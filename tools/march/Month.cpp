/*
 * Plays one life day by day and records what each day has left. All pastimes are merged into one
 * timetable, which the same resident walks through each day; he moves the clock himself, and his
 * takings are handed over to the evening before he sleeps. The evenings can then be added up by
 * pastime.
 */
#include "tools/march/Month.h"

#include <algorithm>

#include "server/Dice.h"
#include "server/battle/Armies.h"

namespace {

using namespace std::chrono_literals;

struct Appointment {
  std::chrono::minutes hour;
  const Pastime* pastime;
};

std::vector<Appointment> dayOf(const std::vector<Pastime>& pastimes) {
  std::vector<Appointment> day;
  for (const Pastime& pastime : pastimes)
    for (const auto hour : pastime.hours) day.push_back({hour, &pastime});
  // Stable, so that pastimes of the same hour keep the order in which the lists name them.
  std::ranges::stable_sort(day, {}, &Appointment::hour);
  return day;
}

}  // namespace

std::vector<Evening> live(const Life& life) {
  dice().seed(life.luck);
  Resident resident(life.neighbours, life.level);
  std::vector<Pastime> pastimes = pastimesWithOthers();
  for (const auto& others : {pastimesAlone(), pastimesInGames(), pastimesOfGifts()})
    std::ranges::copy(others, std::back_inserter(pastimes));
  // The plan points into `pastimes`, so that list has to be complete by now and must not change
  // any more.
  const std::vector<Appointment> plan = dayOf(pastimes);
  std::vector<Evening> evenings;
  while (resident.day() <= life.days) {
    for (const auto& [hour, pastime] : plan) {
      if (hour > resident.hour()) resident.stayAwayUntil(hour);
      resident.enter(pastime->name);
      pastime->play(resident);
    }
    const Player& player = resident.player;
    evenings.push_back({.level = player.level,
                        .power = powerOf(armyOf(player)),
                        .map = player.campaign.map,
                        .purse = player.purse,
                        .takings = std::exchange(resident.takings, {})});
    // The takings have been emptied before this, so what the night brings counts for the next
    // evening.
    resident.stayAwayUntil(24h);
  }
  return evenings;
}

std::map<std::string, Takings> together(const std::vector<Evening>& evenings) {
  std::map<std::string, Takings> all;
  for (const Evening& evening : evenings)
    for (const auto& [name, takings] : evening.takings) {
      Takings& sum = all[name];
      // Gains and costs are summed apart: 100 coins got and 40 spent stay 100 and 40, and don't
      // become 60.
      for (const auto& [kind, amount] : takings.got) sum.got[kind] += amount;
      for (const auto& [kind, amount] : takings.spent) sum.spent[kind] += amount;
      sum.minutes += takings.minutes;
      sum.fights += takings.fights;
    }
  return all;
}
