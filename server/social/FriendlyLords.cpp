/*
 * Lets the lords act as friends of the players: they accept requests, ask players who have few
 * friends, and send flowers. Each Happening pairs a function that names the moment when something
 * is due, or NEVER, with one that does it. Both reckon from friends.asked, which askToBeFriends
 * sets for whoever receives a request and beAsked for a player whose turn has come.
 */
#include <algorithm>
#include <cstdlib>

#include "engine/platform/Time.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/player/Uses.h"
#include "server/social/Friends.h"

namespace {

// ---- They agree to be friends, as soon as they are here

int64_t agreesAt(const World& world, const Player& player) {
  // Each new request sets asked again and so puts the answer off: with requests at seconds 0 and
  // 3, both are due at second 8.
  const bool isAsked = player.isLord && !player.friends.requests.empty() && world.isHere(player);
  return isAsked ? player.friends.asked + 5 * SECOND : Happening::NEVER;
}

void agree(Session& lord) {
  // A copy, because becomeFriends takes requests off the list while the loop runs.
  const std::vector<int64_t> requests = lord.player.friends.requests;
  for (const int64_t player : requests)
    if (lord.world.known(player)) becomeFriends(lord, lord.world.session(player));
  // Clears what is left, from unknown players or from those whose own list is full; otherwise
  // agreesAt would stay due.
  lord.player.friends.requests.clear();
}

// ---- They ask whoever has few friends

int64_t isAskedAt(const World& world, const Player& player) {
  constexpr size_t ENOUGH = 3;
  const Friends& friends = player.friends;
  // Open requests count like friends, so one friend and two unanswered requests are enough to stop
  // the lords.
  const bool isLonely = !player.isLord && world.isHere(player) && hasFunction(player, "btn_haoyou") &&
                        friends.friends.size() + friends.requests.size() < ENOUGH;
  return isLonely ? friends.asked + 10 * MINUTE : Happening::NEVER;
}

bool wouldAsk(const World& world, const Player& lord, const Player& player) {
  constexpr int NEAR = 5;  // levels
  const Friends& friends = player.friends;
  return lord.isLord && world.isHere(lord) && std::abs(lord.level - player.level) <= NEAR &&
         !isIn(friends.friends, lord.id) && !isIn(friends.requests, lord.id) &&
         !isIn(friends.blocked, lord.id);
}

void beAsked(Session& session) {
  const World& world = session.world;
  std::vector<const Player*> lords = world.everybody();
  std::erase_if(lords, [&](const Player* lord) { return !wouldAsk(world, *lord, session.player); });
  // Set even when no lord suits, so that the next try waits ten minutes.
  session.player.friends.asked = wallClock();
  if (lords.empty()) return;
  const Player& lord = *pick(lords);
  askToBeFriends(session.world.session(lord.id), session);
}

// ---- When

const Happening agreement("lords agree to be friends", agreesAt, agree);
const Happening request("lords want to be friends", isAskedAt, beAsked);

// As many flowers as he got from that player the day before, or one.
int flowersFor(const Player& lord, int64_t player) {
  const auto found = lord.friends.gifts.find(player);
  const FlowerGift gift = found == lord.friends.gifts.end() ? FlowerGift() : found->second;
  // If the player has already sent flowers again today, the entry is today's and yesterday's
  // number has moved to dayBefore. So 9 yesterday bring 9 back either way.
  if (gift.date == dateOf(wallClock() - DAY)) return gift.count;
  return gift.date == dateOf(wallClock()) && gift.dayBefore ? gift.dayBefore : 1;
}

const Habit flowers("flowers", {.times = 1, .from = 8h, .until = 22h}, [](Session& lord) {
  constexpr int MOST = 3;  // gifts of lords a day, for one player
  for (const int64_t id : lord.player.friends.friends) {
    const Player* known = lord.world.known(id);
    if (!known || known->isLord) continue;
    Session& player = lord.world.session(id);
    // The count belongs to the receiver and is shared by all lords. Whoever has had 3 is passed
    // over for the next friend, and the return below ends the round after one gift.
    if (player.player.today.flowersOfLords >= MOST) continue;
    ++player.player.today.flowersOfLords;
    return sendFlowers(lord, player, flowersFor(lord.player, id));
  }
});

}  // namespace
