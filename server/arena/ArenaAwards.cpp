/*
 * Notes an award for the ranked players at 20:00 and lets them take it later. The happening writes
 * date and rank into each such player's list, newest first; takeAward finds an entry by its date,
 * charges for a missed one, and clears its rank. The evening dealt with last is kept in the world,
 * and both the next evening and the term for taking an award are reckoned from it.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "game/arena/ArenaAwardInfo.h"
#include "proto/Arena.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "server/Answers.h"
#include "server/Happenings.h"
#include "server/Rewards.h"
#include "server/Shared.h"
#include "server/arena/Arena.h"
#include "server/arena/Ladder.h"

namespace {

struct ArenaEvening {
  int64_t last = 0;  // that has brought awards; server clock in ms
  bool operator==(const ArenaEvening&) const = default;
};
KEPT(ArenaEvening, last)
const Shared<ArenaEvening> evening("arena-evening");

// The first 20:00 strictly after the time: 19:59 gives the same day, 20:00 sharp the next one.
// That is why the last evening can be passed in without coming out again.
int64_t eveningAfter(int64_t time) {
  LocalTime day = localTime(time);
  day.hour = 20;
  day.minute = day.second = 0;
  if (const int64_t today = sinceEpoch(day); today > time) return today;
  ++day.day;
  return sinceEpoch(day);
}

int64_t nextEvening(const World& world) {
  const int64_t last = evening.of(world).last;
  // A world without an evening so far starts from a day ago, which gives the latest 20:00 that has
  // passed, so its first awards are due at once.
  return eveningAfter(last ? last : wallClock() - DAY);
}

// Also those through which there was no server, one after the other.
const Happening awards("the arena brings awards", nextEvening, [](World& world) {
  constexpr size_t REMEMBERED = 7;
  // Must be read before last is changed, or it would give the evening after. The awards bear this
  // date even when they come late.
  const int64_t now = nextEvening(world);
  evening.change(world).last = now;
  for (const Player* player : world.everybody()) {
    // Lords hold ranks but get no awards.
    const int rank = player->isLord ? 0 : rankOf(world, player->id);
    if (!rank) continue;
    Session& session = world.session(player->id);
    std::vector<LadderAward>& awards = session.player.arena.awards;
    awards.insert(awards.begin(), {dateOf(now), rank});
    if (awards.size() > REMEMBERED) awards.pop_back();
    session.send(awardsTold(session.player));
  }
});

// Whoever takes the latest one right when the next evening comes has not missed it.
bool isMissed(const World& world, const std::vector<LadderAward>& awards, const LadderAward& award) {
  constexpr int64_t GRACE = 30'000;
  // The place is found by address, so the award must be an element of this very list, not a copy.
  // Place 0 is not missed; place 1 is still free within 30 seconds of the evening.
  const auto place = &award - awards.data();
  const bool hasJustCome = wallClock() - evening.of(world).last < GRACE;
  return place > (hasJustCome ? 1 : 0);
}

const AnswersAsk takeAward(Ask::TakeArenaAward, [](Session& session, const msg::IntReqMsg& ask) {
  std::vector<LadderAward>& awards = session.player.arena.awards;
  const auto award = std::ranges::find(awards, numberOf(ask, 0), &LadderAward::date);
  const ArenaAwardInfo* info = award == awards.end() ? nullptr : getArenaAward(award->rank);
  if (!info || (isMissed(session.world, awards, *award) && !pay(session, {.gold = MISSED_ARENA_AWARD})))
    return session.refuse();
  // Rank 0 stays in the list as the mark of an award that was taken, since entries are made with a
  // real rank. The info was looked up before.
  award->rank = 0;
  give(session, {.purse = {.coin = info->coin, .gold = info->yuanbao, .prestige = info->prestige}},
       AwardShowType::Panel);
  session.send(awardsTold(session.player));
});

}  // namespace

msg::LatelyAwardsMsg awardsTold(const Player& player) {
  msg::LatelyAwardsMsg told;
  for (const LadderAward& award : player.arena.awards) {
    msg::LateLyAward& each = *told.add_awards();
    each.set_rank(award.rank);
    each.set_date(static_cast<int>(award.date));
  }
  return told;
}
