/*
 * Sends news of robberies and arrivals and keeps what the owner has not looked at yet. The
 * tellOwner functions send a piece of news at once and store it in the player's road;
 * tellEscortNews sends both stored lists again when he enters the road. An entry goes when the
 * client reports it as seen by its number, or when newer ones push it out. What a robber is told
 * is not stored.
 */
#include "server/escort/Escorts.h"

namespace {

// If he never looks.
template <class News>
void add(std::vector<News>& unread, News news) {
  // The 21st entry pushes out the oldest, so the list stays bounded and in order of time.
  constexpr size_t MOST = 20;
  unread.push_back(std::move(news));
  if (unread.size() > MOST) unread.erase(unread.begin());
}

// Cart, start and coins come from the arrival and not from the player, whose escort has been reset
// by the time he is told.
msg::overTransResMsg told(const Player& owner, const Arrival& arrival) {
  msg::overTransResMsg home;
  home.set_transid(arrival.number);
  home.set_userid(owner.id);
  home.set_vehicleid(arrival.cart);
  home.set_createtime(arrival.since);
  home.set_coin(arrival.coin);
  return home;
}

// The same robbery reads differently for each side: with 900 coins taken the robber gets type 1
// and the owner type 2, both with result 1. With no coins the result is 2.
msg::TransLogResMsg told(const Robbery& robbery, bool isRobber) {
  msg::TransLogResMsg log;
  log.set_reportid(robbery.report);
  log.set_relatedname(robbery.other);
  log.set_type(isRobber ? 1 : 2);
  log.set_result(robbery.coin ? 1 : 2);
  log.set_createtime(robbery.time);
  log.set_robcoin(robbery.coin);
  return log;
}

}  // namespace

void tellRobber(Session& robber, const Robbery& robbery) { robber.send(told(robbery, true)); }

void tellOwner(Session& owner, const Robbery& robbery) {
  owner.send(told(robbery, false));
  add(owner.player.road.robberies, robbery);
}

void tellOwner(Session& owner, const Arrival& arrival) {
  owner.send(told(owner.player, arrival));
  add(owner.player.road.arrived, arrival);
}

void tellEscortNews(Session& session) {
  msg::TransAllLogResMsg robberies;
  for (const Robbery& robbery : session.player.road.robberies)
    *robberies.add_loglist() = told(robbery, false);
  // Both lists are sent even when they are empty.
  robberies.set_whole(true);
  session.send(robberies);
  msg::overTransAllResMsg arrivals;
  for (const Arrival& arrival : session.player.road.arrived)
    *arrivals.add_overlist() = told(session.player, arrival);
  arrivals.set_whole(true);
  session.send(arrivals);
}

// Seeing the same report twice, or one that has been pushed out, changes nothing.
void seeRobbery(Session& session, int64_t report) {
  std::erase_if(session.player.road.robberies, [=](const Robbery& seen) { return seen.report == report; });
}

void seeArrival(Session& session, int64_t cart) {
  std::erase_if(session.player.road.arrived, [=](const Arrival& seen) { return seen.number == cart; });
}
