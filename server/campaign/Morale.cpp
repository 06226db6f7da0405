/*
 * Keeps a player's morale, which refills with time but without a timer: grow works out what has
 * been gained since the stored start whenever the points are read, bought, spent or told. So the
 * stored points may lag behind, and whoever needs them goes through moraleOf.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "server/Answers.h"
#include "server/Welcome.h"
#include "server/player/Uses.h"

namespace {

constexpr int MOST = 30, BOUGHT = 10;
constexpr int64_t GROWTH = 10 * MINUTE;  // for a point

// Morale grows by itself while it is not full.
void grow(Morale& morale) {
  if (morale.since) {
    int64_t points = (wallClock() - morale.since) / GROWTH;
    // Buying at 29 leaves 39, so the room is held at 0 or more: clamp needs an upper bound not
    // below its lower one.
    morale.points += static_cast<int>(std::clamp<int64_t>(points, 0, std::max(0, MOST - morale.points)));
    // Only whole points move the start: after 25 minutes 2 are added, and the 5 minutes over still
    // count.
    morale.since += points * GROWTH;
  }
  if (morale.points >= MOST) {
    morale.since = 0;
  } else if (!morale.since) {
    morale.since = wallClock();
  }
}

const AnswersAsk isDue(Ask::MoraleIsDue,
                       [](Session& session, const msg::IntReqMsg&) { tellMorale(session); });

const AnswersAsk buyMorale(Ask::BuyMorale, [](Session& session, const msg::IntReqMsg&) {
  Morale& morale = session.player.morale;
  grow(morale);
  if (morale.points >= MOST || !buy(session, VipFunc::BuyMorale, vipOf(session.player).moraleBuyNum))
    return session.refuse();
  morale.points += BOUGHT;
  tellMorale(session);
});

}  // namespace

int moraleOf(Player& player) {
  grow(player.morale);
  return player.morale.points;
}

void spendMorale(Session& session) {
  grow(session.player.morale);
  // The caller must know that a point is left. From 30 this leaves 29, and grow in tellMorale
  // starts the clock.
  --session.player.morale.points;
  tellMorale(session);
}

void tellMorale(Session& session) {
  Morale& morale = session.player.morale;
  grow(morale);
  int untilNext = morale.since ? static_cast<int>(morale.since + GROWTH - wallClock()) : -1;
  session.tell(Told::Morale, {morale.points, MOST, untilNext});
}
