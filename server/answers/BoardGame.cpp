/*
 * Runs a board game on a ring of 24 points, with its state in player.boardGame. A roll or a
 * teleport only writes a route; arrive then moves the player to its end and sets off the event of
 * that point. While a route or a wait is pending, no new move can begin. Energy has no timer: grow
 * works out what is due whenever the state is told or a roll is checked. Actions that succeed end
 * by sending the whole state with a code for what happened.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/platform/Time.h"
#include "game/award/AwardItemInfo.h"
#include "game/games/XYYAnswerInfo.h"
#include "game/games/XiaoYaoYouMap.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/BoardNews.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"
#include "proto/board.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Guide.h"
#include "server/Rewards.h"
#include "server/Uses.h"

namespace {

constexpr int MAP = 1, POINTS = 24, DICE = 6;
// MOST_ENERGY limits only what grows with time. Energy that is bought or found on the board may go
// beyond it.
constexpr int MOST_ENERGY = 20, BOUGHT_ENERGY = 5;
// One energy an hour, and a wait of two minutes.
constexpr int64_t GROWTH = 3'600'000, WAIT = 120'000;  // ms
constexpr int ONLY_TOLD = 11;                          // MyZillionaireResMsg.type that opens nothing

// What is on sale at the stores of the board.
constexpr struct {
  // The position in this table, from 0, is what a purchase names and what BoardGame.sold keeps,
  // while the client is told ids from 1. Reordering the rows would change the meaning of both.
  int kind, amount, coin, gold;
} GOODS[] = {
    {AwardKind::StrengthenStone, 20, 20000, 0},
    {AwardKind::Anima, 200, 15000, 0},
    {AwardKind::HeroSoul, 50, 0, 30},
};

// A ring with two bridges.
std::vector<int> waysFrom(int point) {
  // The remainder closes the ring: 23 leads to 24, and 24 to 1. The way along the ring comes
  // first, before a bridge.
  std::vector<int> ways = {point % POINTS + 1};
  if (point == 5) ways.push_back(20);
  if (point == 12) ways.push_back(1);
  return ways;
}

std::array<int, 2> placeOf(int point) {
  // Point 1 lies at the left end, at (160, 470), and point 7 at the top, at (720, 180). As y grows
  // downwards, the numbers run clockwise.
  const double angle = 2 * std::numbers::pi * (point - 1) / POINTS;
  return {static_cast<int>(720 - 560 * std::cos(angle)), static_cast<int>(470 - 290 * std::sin(angle))};
}

// 1 is up, and on clockwise.
int directionOf(int from, int to) {
  const auto [x, y] = placeOf(from);
  const auto [toX, toY] = placeOf(to);
  // With x first and y turned round, atan2 gives 0 for up and grows clockwise. To the left it is
  // negative, hence the + 8: straight left is -2 eighths, which becomes 6 and so direction 7. From
  // point 1 to 2 it is 19 right and 76 up, about 0.3 eighths, so direction 1.
  const double eighths = std::atan2(toX - x, y - toY) / (std::numbers::pi / 4);
  return (static_cast<int>(std::lround(eighths)) + 8) % 8 + 1;
}

int eventAt(int point) {
  // By the remainder below, point 1 would be a Wait.
  if (point == 1) return XYYEvenInfo::Nothing;
  constexpr int EVENTS[] = {XYYEvenInfo::Quiz, XYYEvenInfo::Wait, XYYEvenInfo::Store, XYYEvenInfo::Energy};
  // The remainder by four picks the event: 24 gives Quiz, 5 gives Wait, 6 gives Store and 7 gives
  // Energy.
  return EVENTS[point % std::size(EVENTS)];
}

void add(google::protobuf::RepeatedPtrField<msg::ZillionXmlSingle>& rows,
         const std::vector<std::string>& cells) {
  // Cells carry no names, so only their order tells what they are.
  msg::ZillionXmlSingle& row = *rows.Add();
  for (const std::string& cell : cells) row.add_datas(cell);
}

void addPoints(msg::ZillionXmlResMsg& board) {
  std::vector<int> points;
  for (int point = 1; point <= POINTS; ++point) {
    points.push_back(point);
    // Each way is written as point:direction, with commas between them. Point 1 gets "2:1", and
    // point 5 gets two entries because of its bridge.
    std::string ways;
    for (const int next : waysFrom(point))
      ways +=
          (ways.empty() ? "" : ",") + std::to_string(next) + ":" + std::to_string(directionOf(point, next));
    const auto [x, y] = placeOf(point);
    add(*board.mutable_points(), {std::to_string(point), ways, joined({x, y})});
  }
  add(*board.mutable_maps(), {std::to_string(MAP), "xyy_ditu.jpg", "1440", "900", joined(points)});
}

void addGoods(msg::ZillionXmlResMsg& board) {
  // These ids match the ones that tell() gives for the store, which are the place in GOODS plus
  // one.
  int id = 0;
  for (const auto& [kind, amount, coin, gold] : GOODS) {
    const AwardItemInfo* info = table<AwardItemInfo>().find(kind);
    add(*board.mutable_gifts(), {std::to_string(++id), std::to_string(kind), info ? info->awardName : "",
                                 info ? info->awardImageRes : "", "", "", "", "", "", "2",
                                 std::to_string(coin), std::to_string(gold), std::to_string(amount)});
  }
}

void tellBoard(Session& session) {
  msg::ZillionXmlResMsg board;
  addPoints(board);
  addGoods(board);
  for (int event = XYYEvenInfo::Battle; event <= XYYEvenInfo::Nothing; ++event)
    add(*board.mutable_events(), {std::to_string(event), std::to_string(event), "", "2"});
  add(*board.mutable_datas(), {"1", "100", "1", "1", "1", "1", "", "", "20", "20"});
  session.send(board);

  msg::ZillionMapResMsg events;
  events.set_mapid(MAP);
  for (int point = 1; point <= POINTS; ++point) {
    events.add_events()->set_pointid(point);
    events.mutable_events()->rbegin()->set_eventid(eventAt(point));
  }
  session.send(events);
}

// BoardGame.since is the moment from which the next energy grows, and 0 while there is no room for
// more. With 10 energy and 2.5 hours gone, 2 are added and since moves on by 2 hours, so the half
// hour still counts.
void grow(BoardGame& game) {
  if (game.since) {
    const int64_t grown = (wallClock() - game.since) / GROWTH;
    // Energy may already be above the limit, and the inner max keeps the upper bound from falling
    // below 0, which clamp does not allow.
    game.energy += static_cast<int>(std::clamp<int64_t>(grown, 0, std::max(0, MOST_ENERGY - game.energy)));
    game.since += grown * GROWTH;
  }
  if (game.energy >= MOST_ENERGY)
    game.since = 0;
  else if (!game.since)
    game.since = wallClock();
}

std::string json(const std::vector<int>& route) { return "[" + joined(route) + "]"; }

void addRoutes(std::vector<int> route, msg::MyZillionaireResMsg& message) {
  // A route includes its starting point, so a full one has 7 points for 6 steps. At a bridge the
  // search splits: from point 1 it yields 1 to 7, and also 1, 2, 3, 4, 5, 20, 21.
  if (route.size() > DICE) return message.add_allroute(json(route));
  for (const int next : waysFrom(route.back())) {
    std::vector<int> further = route;
    further.push_back(next);
    addRoutes(std::move(further), message);
  }
}

void tell(Session& session, int news) {
  BoardGame& game = session.player.boardGame;
  // Growth comes first, so that the energy and the time told below belong together.
  grow(game);
  msg::MyZillionaireResMsg message;
  message.set_type(news);
  message.set_nowmapid(MAP);
  message.set_nowpoint(game.point);
  message.set_energy(game.energy);
  message.set_telecontrol(game.teleports);
  message.set_reversetime(game.since ? game.since : wallClock());
  message.set_timewait(game.waitUntil);
  if (!game.route.empty()) message.set_runroute(json(game.route));
  addRoutes({game.point}, message);
  if (game.question) message.add_answer()->set_id(game.question);
  if (eventAt(game.point) == XYYEvenInfo::Store)
    for (int place = 0; place < static_cast<int>(std::size(GOODS)); ++place) {
      message.add_store()->set_id(place + 1);
      message.mutable_store()->rbegin()->set_status(std::ranges::count(game.sold, place) > 0);
    }
  session.send(message);
}

// A wait whose time has passed still keeps the player busy until endWait clears it.
bool isBusy(const BoardGame& game) { return !game.route.empty() || game.waitUntil; }

bool canRoll(Player& player) {
  grow(player.boardGame);
  return !isBusy(player.boardGame) && player.boardGame.energy > 0;
}
const GuideStep rollOnce{GuidActionId::PlayBoardGame, canRoll};

// This name hides the dice inside the namespace, which is why they are called as ::roll.
void roll(Session& session) {
  if (!canRoll(session.player)) return session.refuse();
  BoardGame& game = session.player.boardGame;
  --game.energy;
  game.route = {game.point};
  // One to six steps, each fork decided by chance. The player stays at the old point until the
  // client reports the arrival.
  for (int steps = 1 + ::roll(DICE); steps > 0; --steps) {
    const std::vector<int> ways = waysFrom(game.route.back());
    game.route.push_back(ways[::roll(static_cast<int>(ways.size()))]);
  }
  countGuideStep(session, GuidActionId::PlayBoardGame);
  tell(session, BoardNews::EnergySpent);
  tell(session, BoardNews::Moved);
}

// The way to a point within reach; empty when there is none.
std::vector<int> wayTo(int target, const std::vector<int>& route) {
  // A route of one point is only the start, so standing on the target does not count as a way to
  // it.
  if (route.size() > 1 && route.back() == target) return route;
  if (route.size() > DICE) return {};
  // Searches one branch to its full depth before the next, and stops at the first hit. From 5 to
  // 20, the branch over 6 to 11 fails, and then the bridge gives 5, 20.
  for (const int next : waysFrom(route.back())) {
    std::vector<int> further = route;
    further.push_back(next);
    if (auto way = wayTo(target, further); !way.empty()) return way;
  }
  return {};
}

void teleport(Session& session, int target) {
  BoardGame& game = session.player.boardGame;
  const std::vector<int> way = wayTo(target, {game.point});
  if (isBusy(game) || !game.teleports || way.empty()) return session.refuse();
  --game.teleports;
  game.route = way;
  tell(session, BoardNews::Moved);
}

// Only the end of the route has an effect; the points passed on the way do nothing. The goods sold
// and the open question belong to the visit, so both start afresh.
void arrive(Session& session) {
  BoardGame& game = session.player.boardGame;
  if (game.route.empty()) return session.refuse();
  game.point = game.route.back();
  game.route.clear();
  game.sold.clear();
  game.question = 0;
  const int event = eventAt(game.point);
  if (event == XYYEvenInfo::Wait) game.waitUntil = wallClock() + WAIT;
  if (event == XYYEvenInfo::Quiz) {
    const auto& questions = table<XYYAnswerInfo>();
    game.question = questions[::roll(static_cast<int>(questions.size()))].id;
  }
  if (event == XYYEvenInfo::Energy) game.energy += 2;
  tell(session, BoardNews::Arrived);
  if (event == XYYEvenInfo::Energy) tell(session, BoardNews::EnergyGained);
}

void endWait(Session& session) {
  BoardGame& game = session.player.boardGame;
  // A waitUntil of 0 means that there is no wait to end.
  if (!game.waitUntil || game.waitUntil > wallClock()) return session.refuse();
  game.waitUntil = 0;
  give(session, {.purse = {.coin = 5000, .strengthenStone = 5}}, AwardShowType::BoardGame);
  tell(session, BoardNews::WaitIsOver);
}

void buyGoods(Session& session, int place) {
  BoardGame& game = session.player.boardGame;
  const bool isOnSale = eventAt(game.point) == XYYEvenInfo::Store && place >= 0 &&
                        place < static_cast<int>(std::size(GOODS)) && !std::ranges::count(game.sold, place);
  // Payment is tried last, so nothing is taken for goods that are not on sale here or are already
  // sold on this visit.
  if (!isOnSale || !pay(session, {.coin = GOODS[place].coin, .gold = GOODS[place].gold}))
    return session.refuse();
  game.sold.push_back(place);
  give(session, rewardOf({{GOODS[place].kind, GOODS[place].amount}}), AwardShowType::BoardGame);
  tell(session, BoardNews::Goods);
}

void answerQuiz(Session& session, int option) {
  BoardGame& game = session.player.boardGame;
  const XYYAnswerInfo* question = table<XYYAnswerInfo>().find(game.question);
  if (!question) return session.refuse();
  // Cleared whether the answer is right or wrong, so each question allows one try.
  game.question = 0;
  if (option == question->answer)
    give(session, {.purse = {.coin = 3000, .gold = 1}}, AwardShowType::BoardGame);
  tell(session, BoardNews::Quiz);
}

void buyEnergy(Session& session) {
  if (!buy(session, VipFunc::BuyBoardEnergy, vipOf(session.player).zillBuyEnergy)) return session.refuse();
  session.player.boardGame.energy += BOUGHT_ENERGY;
  tell(session, BoardNews::EnergyGained);
}

void buyTeleport(Session& session) {
  if (!buy(session, VipFunc::BuyTeleport, vipOf(session.player).zillBuyTele)) return session.refuse();
  ++session.player.boardGame.teleports;
  tell(session, BoardNews::TeleportsGained);
}

const AnswersAsk play(Ask::BoardGame, [](Session& session, const msg::IntReqMsg& ask) {
  constexpr int OPEN = 1;
  switch (numberOf(ask, 0)) {
    case BoardAction::Enter:
      tellBoard(session);
      // The board goes out first, then the state. A second number other than 1 refreshes both
      // without opening anything.
      return tell(session, numberOf(ask, 1) == OPEN ? BoardNews::Entered : ONLY_TOLD);
    case BoardAction::Roll:
      return roll(session);
    case BoardAction::Arrived:
      return arrive(session);
    case BoardAction::Teleport:
      return teleport(session, numberOf(ask, 1));
    case BoardAction::WaitIsOver:
      return endWait(session);
    case BoardAction::BuyGoods:
      return buyGoods(session, numberOf(ask, 1));
    case BoardAction::Answer:
      return answerQuiz(session, numberOf(ask, 1));
    case BoardAction::BuyEnergy:
      return buyEnergy(session);
    case BoardAction::BuyTeleport:
      return buyTeleport(session);
  }
  session.refuse();
});

}  // namespace
