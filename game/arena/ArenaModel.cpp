/*
 * Answers what the views ask of the arena's data: how a fight went for the player, how long he
 * still rests, which attacks he hasn't looked at and whether an award is due. The answers are
 * worked out at each call from what the server last told. The attacks he has seen are kept on the
 * device: noticeAttacks() saves their times, and unnoticedAttack() counts those in the log that
 * are not among them.
 */
#include "game/arena/ArenaModel.h"

#include <algorithm>
#include <set>

#include "game/core/Bounded.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/core/Settings.h"
#include "game/player/UserModel.h"
#include "game/ui/Badges.h"

namespace {

// When the attacks took place that were looked at on this device, by player. A new world gives their reports
// the same numbers again.
std::string viewedBy() { return "arenaViewed" + user().name; }

}  // namespace

// The result is the attacker's, so it is turned round if the player was attacked: result 1 with
// type 2 is LOST. Whatever is neither 1 nor 2 counts as a draw.
ArenaLogVo::Outcome ArenaLogVo::outcome() const {
  if (result == WON) return type == ATTACKED ? WON : LOST;
  if (result == LOST) return type == ATTACKED ? LOST : WON;
  return DRAW;
}

std::string ArenaLogVo::change() const {
  if (outcome() == DRAW || !rankChange) return lang("arenaRecord_RankUnchanged");
  return lang(outcome() == WON ? "arenaRecord_RankUp" : "arenaRecord_RankDown") + " <font color='#FFCC00'>" +
         std::to_string(rankChange) + "</font>";
}

// A cd 5000 ms ahead gives 5000, one that has passed gives 0.
int64_t ArenaModel::pauseLeft() const { return cd ? std::max<int64_t>(0, Bounded(cd) - serverTime()) : 0; }

const ArenaLogVo* ArenaModel::lastChallengeOf(const std::string& rival) const {
  const auto isIt = [&rival](const auto& entry) {
    return entry.second.type == ArenaLogVo::ATTACKED && entry.second.relatedName == rival;
  };
  // Searched from the back, where the latest fights are. The pointer stays good when others are
  // added, since a map doesn't move its entries.
  const auto last = std::find_if(logHash.rbegin(), logHash.rend(), isIt);
  return last == logHash.rend() ? nullptr : &last->second;
}

int ArenaModel::unnoticedAttack() const {
  const auto viewed = savedVar<std::set<int64_t>>(viewedBy(), {});
  return static_cast<int>(std::ranges::count_if(logHash, [&](const auto& entry) {
    const auto& [time, log] = entry;
    return log.type == ArenaLogVo::WAS_ATTACKED && !viewed.contains(time);
  }));
}

void ArenaModel::noticeAttacks() {
  std::set<int64_t> viewed;
  for (const auto& [time, log] : logHash)
    if (log.type == ArenaLogVo::WAS_ATTACKED) viewed.insert(time);
  // Replaces the earlier set, so times that have left the log are forgotten.
  saveVar(viewedBy(), viewed);
  refreshBadge(ARENA);
}

bool ArenaModel::isNotGetAllAward() const {
  return std::ranges::none_of(latelyAwardsArr, [](const LateLyAwardVo& award) { return award.rank > 0; });
}
