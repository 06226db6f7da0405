/*
 * Keeps the road's timetable and ranks players by what their carts have earned on a date. One
 * shared time, that of the last turn, drives it: nextHour looks for the next opening, closing or
 * midnight after it, and the happening then stores the present time and compares the two dates.
 * Within one date the road has opened or closed, which everybody here is told; with a new date the
 * old one is ranked and rewarded by letter. The same ranking, cut to ten rows, is what clients see
 * of the present day.
 */
#include <algorithm>
#include <functional>
#include <ranges>

#include "engine/platform/Time.h"
#include "game/escort/DeliveryRankAwardInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "server/Announce.h"
#include "server/Happenings.h"
#include "server/Hours.h"
#include "server/Rewards.h"
#include "server/Shared.h"
#include "server/escort/Escorts.h"
#include "server/social/Letters.h"

namespace {

// ---- Who has earned most that day

std::vector<const Player*> byEarnings(const World& world, int64_t date) {
  // Serves as filter and as sort key: 0 counts as false, so whoever earned nothing that date drops
  // out. Equal earnings keep the order of everybody().
  const auto earned = [date](const Player* player) { return earnedOn(date, *player); };
  std::vector<const Player*> carriers = world.everybody();
  std::erase_if(carriers, std::not_fn(earned));
  std::ranges::stable_sort(carriers, std::greater(), earned);
  return carriers;
}

// ---- Midnight

void award(Session& carrier, size_t rank) {
  // Ranks from 11 on share one row of the table, while the letter still names the true rank: the
  // 57th gets the award of row 11.
  constexpr size_t NOT_LISTED = 11;
  const auto* row = table<DeliveryRankAwardInfo>().find(static_cast<int>(std::min(rank, NOT_LISTED)));
  const Purse award = rewardOf(row ? row->awardid : 0).purse;
  writeLetter(carrier,
              {.title = "押镖排行奖励",
               .content = "主公，您昨日押镖共得" + std::to_string(carrier.player.road.earned) +
                          "钱币，获得第" + std::to_string(rank) + "名。奖励随信奉上，今日再接再厉！",
               .attachment = {{AwardKind::Coin, award.coin}, {AwardKind::Prestige, award.prestige}}});
}

void endDay(World& world, int64_t date) {
  size_t rank = 0;
  for (const Player* carrier : byEarnings(world, date)) {
    ++rank;
    // Lords keep their places in the ranking but get no letter, so a player behind two lords is
    // third.
    if (!carrier->isLord) award(world.session(carrier->id), rank);
  }
  for (Session* each : world.everybodyHere()) tellEscorts(*each);
  tellRoad(world, rankingOfCarriers(world));
}

// ---- Its hours

void openOrClose(World& world) {
  const bool isOpen = isRoadOpen(wallClock());
  for (Session* each : world.everybodyHere()) each->tell(isOpen ? Told::EscortsBegin : Told::EscortsEnd);
  if (isOpen) announce(world, ChatText::EscortsBegin, {Piece::escort()});
}

struct RoadHours {
  int64_t last = 0;  // when something has begun or ended there; server clock in ms
  bool operator==(const RoadHours&) const = default;
};
KEPT(RoadHours, last)
const Shared<RoadHours> hours("road-hours");

int64_t nextHour(const World& world) {
  const int64_t last = hours.of(world).last;
  // Nothing recorded yet: a time long past makes the happening due at once, and its first run
  // records the present.
  if (!last) return 0;
  return std::min({Hours::nextOf(Hours::ESCORTS, last), Hours::nextOf(Hours::ESCORTS_END, last),
                   Hours::nextOf(Hours::MIDNIGHT, last)});
}

const Happening turns("the road opens, closes and counts", nextHour, [](World& world) {
  // The earlier time is needed after the new one is stored, since its date is the day to be
  // ranked. A turn shortly after midnight thus rewards yesterday, not the day that has just begun.
  const int64_t now = wallClock(), before = std::exchange(hours.change(world).last, now);
  dateOf(now) == dateOf(before) ? openOrClose(world) : endDay(world, dateOf(before));
});

}  // namespace

msg::TransFoodRankResMsg rankingOfCarriers(const World& world) {
  constexpr size_t LISTED = 10;
  msg::TransFoodRankResMsg ranking;
  const int64_t today = dateOf(wallClock());
  for (const Player* carrier : byEarnings(world, today) | std::views::take(LISTED)) {
    msg::TransRankObject& row = *ranking.add_ranklist();
    row.set_userid(carrier->id);
    // The row is already in the list, so its size is the rank, counted from 1.
    row.set_rank(ranking.ranklist_size());
    row.set_name(carrier->name);
    row.set_coin(earnedOn(today, *carrier));
  }
  return ranking;
}
