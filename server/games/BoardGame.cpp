/*
 * Answers what the client asks for in the board game: entering, moving, buying, and what waits at
 * a point. A throw or teleport sets a route and the player counts as walking until the client
 * reports his arrival, which empties the route and sets off what waits at its last point. While a
 * route is set, or something holds him at his point, he cannot move on. Energy is brought up to
 * date whenever boardEnergy is asked.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "game/games/BoardPointInfo.h"
#include "proto/Ask.h"
#include "proto/BoardNews.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/games/Board.h"
#include "server/guide/Guide.h"
#include "server/player/Uses.h"

namespace {

constexpr int DIE = 6;  // its sides
constexpr int64_t GROWTH = HOUR;

std::vector<int> waysFrom(int point) {
  const BoardPointInfo* row = table<BoardPointInfo>().find(point);
  // A point without a row leads straight to the last one, so a route can go on from there.
  return row ? row->next : Listed<int>{LAST_BOARD_POINT};
}

void addRoutes(std::vector<int> route, std::vector<std::vector<int>>& routes) {
  // A new lap starts on the last point, so standing there ends a route only after at least one
  // step.
  const bool isAtEnd = route.size() > 1 && route.back() == LAST_BOARD_POINT;
  // The start is part of the route: six steps make seven points.
  if (route.size() > DIE || isAtEnd) return routes.push_back(std::move(route));
  for (const int next : waysFrom(route.back())) {
    std::vector<int> further = route;
    further.push_back(next);
    addRoutes(std::move(further), routes);
  }
}

// ---- Throws

bool canMove(const BoardGame& game) { return game.route.empty() && !isHeldAtPoint(game); }

bool canThrow(Player& player) { return canMove(player.boardGame) && boardEnergy(player) > 0; }
const GuideStep throwOnce{GuidActionId::PlayBoardGame, [](Player& player) {
                            return hasFunction(player, "btn_xyybutton") && canThrow(player);
                          }};

void walk(Session& session, std::vector<int> route) {
  BoardGame& game = session.player.boardGame;
  // Asked before leavePoint gets hold of the player.
  const bool isNewLap = game.point == LAST_BOARD_POINT;
  leavePoint(session.player);
  game.route = std::move(route);
  if (isNewLap) tellBoard(session);  // its enemies are others
  tellOnBoard(session, BoardNews::Moved);
}

void throwDie(Session& session) {
  // Also brings the energy up to date, so that the next line takes one from the true amount.
  if (!canThrow(session.player)) return session.refuse();
  --session.player.boardGame.energy;
  std::vector<int> route = pick(boardRoutes(session.player.boardGame.point));
  const size_t steps = 1 + roll(DIE);
  // Keeps the start and the thrown steps: a 3 leaves four points. A route that reaches the end
  // sooner is shorter already, and the rest of the throw is lost.
  route.resize(std::min(route.size(), 1 + steps));
  countGuideStep(session, GuidActionId::PlayBoardGame);
  walk(session, std::move(route));
}

void teleport(Session& session, int target) {
  BoardGame& game = session.player.boardGame;
  if (!canMove(game) || !game.teleports) return session.refuse();
  for (std::vector<int> route : boardRoutes(game.point)) {
    // The search skips the start, so he cannot teleport to where he stands unless a way leads back
    // there. Targets farther than a die can reach are on none of the routes and are refused, and
    // the teleport is not used up.
    const auto found = std::find(route.begin() + 1, route.end(), target);
    if (found == route.end()) continue;
    --game.teleports;
    route.erase(found + 1, route.end());
    return walk(session, std::move(route));
  }
  session.refuse();
}

void arrive(Session& session) {
  BoardGame& game = session.player.boardGame;
  if (game.route.empty()) return session.refuse();
  // The route is emptied before arriveAt runs, so he no longer counts as walking, and a second
  // report of the same arrival is refused.
  arriveAt(session, std::exchange(game.route, {}).back());
  tellOnBoard(session, BoardNews::Arrived);
}

// ---- What it asks for

void buyEnergy(Session& session) {
  constexpr int BOUGHT = 10;
  const int before = boardEnergy(session.player);
  if (!buy(session, VipFunc::BuyBoardEnergy, vipOf(session.player).zillBuyEnergy)) return session.refuse();
  // May go beyond what grows by itself: 15 become 25, and nothing more grows until he is below 20
  // again.
  session.player.boardGame.energy = before + BOUGHT;
  tellOnBoard(session, BoardNews::EnergyGained);
}

void buyTeleport(Session& session) {
  if (!buy(session, VipFunc::BuyTeleport, vipOf(session.player).zillBuyTele)) return session.refuse();
  ++session.player.boardGame.teleports;
  tellOnBoard(session, BoardNews::TeleportsGained);
}

// A visit keeps its landscape, also over a broken connection.
void open(Session& session, bool comesBack) {
  constexpr int AUTUMN = 40, WINTER = 60;  // levels of the robbers
  BoardGame& game = session.player.boardGame;
  // Writes the level down, so that from now on it no longer follows the player's own.
  game.level = robbersLevel(session.player);
  // Each comparison adds 1 when true: level 39 gives landscape 1, level 40 gives 2 and level 60
  // gives 3.
  if (!comesBack) game.map = 1 + (game.level >= AUTUMN) + (game.level >= WINTER);
  tellBoard(session);
  tellOnBoard(session, BoardNews::Entered);
}

// After a login, whether or not he has the game yet.
void tellOnly(Session& session) {
  tellBoard(session);
  tellOnBoard(session, BoardNews::Told);
}

const AnswersAsk play(Ask::BoardGame, [](Session& session, const msg::IntReqMsg& ask) {
  constexpr int OPEN = 1;
  const int action = numberOf(ask, 0), what = numberOf(ask, 1);
  // Has to come before the switch, where Enter would begin a visit and might change the landscape.
  if (action == BoardAction::Enter && what != OPEN) return tellOnly(session);
  switch (action) {
    case BoardAction::Enter:
      return open(session, numberOf(ask, 2));
    case BoardAction::Roll:
      return throwDie(session);
    case BoardAction::Arrived:
      return arrive(session);
    case BoardAction::Teleport:
      return teleport(session, what);
    case BoardAction::WaitIsOver:
      return endWait(session);
    case BoardAction::BuyGoods:
      return buyFromMerchant(session, what, numberOf(ask, 2));
    case BoardAction::Answer:
      return answerRiddle(session, what);
    case BoardAction::BuyEnergy:
      return buyEnergy(session);
    case BoardAction::BuyTeleport:
      return buyTeleport(session);
  }
  session.refuse();
});

}  // namespace

std::vector<std::vector<int>> boardRoutes(int from) {
  std::vector<std::vector<int>> routes;
  addRoutes({from}, routes);
  return routes;
}

int boardEnergy(Player& player) {
  BoardGame& game = player.boardGame;
  if (game.since) {
    const int64_t grown = (wallClock() - game.since) / GROWTH;
    // Growth fills up to the limit and no further. The inner max keeps the upper bound from
    // falling below 0 when bought energy exceeds the limit, as clamp needs its bounds in order.
    game.energy +=
        static_cast<int>(std::clamp<int64_t>(grown, 0, std::max(0, MOST_BOARD_ENERGY - game.energy)));
    // Moves on by whole hours only, so the rest is not lost: after two and a half hours 10 become
    // 12, and the half hour counts towards the next.
    game.since += grown * GROWTH;
  }
  // A full store stops the clock, and 0 marks that. Once energy has been spent, the next call
  // starts it from that moment, so time spent full earns nothing.
  if (game.energy >= MOST_BOARD_ENERGY)
    game.since = 0;
  else if (!game.since)
    game.since = wallClock();
  return game.energy;
}
