/*
 * Turns the board game of a player into messages for him. tellBoard sends the tables behind the
 * game, which are points, goods, events and enemies, and then which event lies at which point.
 * tellOnBoard sends the changing state: where he stands, his energy, the routes from there,
 * riddles and offers. Both read session.player.boardGame, so whoever changes the game has to do so
 * before calling them. Most of the content travels as rows of text cells, filled by the helpers
 * above the two.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "game/economy/MysticalStoreItemInfo.h"
#include "game/games/BoardPointInfo.h"
#include "proto/board.pb.h"
#include "server/Answers.h"
#include "server/games/Board.h"

namespace {

constexpr int MAPS = 3;  // of the same points

using Rows = google::protobuf::RepeatedPtrField<msg::ZillionXmlSingle>;

// The cells carry no names, so only their order tells them apart. An empty cell holds its place
// and can't be dropped.
void add(Rows* rows, const std::vector<std::string>& cells) {
  rows->Add()->mutable_datas()->Assign(cells.begin(), cells.end());
}

std::string text(int number) { return std::to_string(number); }

// 2 up and right, 4 down and right, 6 down and left, 8 up and left.
int directionOf(const BoardPointInfo& from, const BoardPointInfo& to) {
  // place[1] grows downwards. Points straight above or below count as left, points at the same
  // height as down: from 5,5 the way to 5,3 is 8 and the way to 3,5 is 6.
  const bool isRight = to.place[0] > from.place[0], isUp = to.place[1] < from.place[1];
  return isRight ? (isUp ? 2 : 4) : (isUp ? 8 : 6);
}

// Gives each neighbour with its direction, such as "7:2,9:4". Each number in next must have a row
// of its own, since the result of find is used unchecked.
std::string waysFrom(const BoardPointInfo& point) {
  std::string ways;
  for (const int next : point.next)
    ways += (ways.empty() ? "" : ",") + text(next) + ":" +
            text(directionOf(point, *table<BoardPointInfo>().find(next)));
  return ways;
}

void addPoints(msg::ZillionXmlResMsg& board) {
  std::vector<int> points;
  for (const BoardPointInfo& point : table<BoardPointInfo>()) {
    // Gathered on the way, because every map below repeats the full list of points.
    points.push_back(point.pointId);
    add(board.mutable_points(),
        {text(point.pointId), waysFrom(point), joined({point.place[0], point.place[1]})});
  }
  for (int map = 1; map <= MAPS; ++map)
    add(board.mutable_maps(), {text(map), "xyy_ditu" + text(map) + ".jpg", "1440", "900", joined(points)});
}

// Leaves out rows with an itemType, as anyGoods does, so whatever the merchant can offer is
// described here. The prices come from merchantsPrice, which buyFromMerchant charges too.
void addGoods(msg::ZillionXmlResMsg& board) {
  for (const MysticalStoreItemInfo& goods : table<MysticalStoreItemInfo>()) {
    const Purse price = merchantsPrice(goods);
    if (!goods.itemType)
      add(board.mutable_gifts(),
          {text(goods.id), "0", goods.name, goods.icon, "", "", "", "", "", text(goods.quality),
           text(price.coin), text(price.gold), text(goods.number)});
  }
}

// An event for each kind, of the same number.
void addEvents(msg::ZillionXmlResMsg& board) {
  // tellBoard names events by the type of a point, so a type above 11 would have no event here.
  constexpr int KINDS = 11;
  for (int kind = 1; kind <= KINDS; ++kind)
    add(board.mutable_events(), {text(kind), text(kind), "", text(ENERGY_OF_AN_INN)});
}

// For players of every level, since they are only his.
void addEnemies(msg::ZillionXmlResMsg& board, int level) {
  constexpr auto LOWEST = "1", HIGHEST = "1000";
  add(board.mutable_datas(), {LOWEST, HIGHEST, "1", "1", "1", text(level), "", "", text(level), text(level)});
}

// Riddles are answered in order, so the first ones are the answered ones: with answered at 2 the
// statuses are 1, 1, 0, 0, 0. Without a question nothing is added.
void addRiddles(const BoardGame& game, msg::MyZillionaireResMsg& message) {
  int place = 0;
  for (const int riddle : riddlesFor(game)) {
    msg::ZillionObject& told = *message.add_answer();
    told.set_id(riddle);
    told.set_status(place++ < game.answered);
  }
}

void addOffers(const BoardGame& game, msg::MyZillionaireResMsg& message) {
  for (int place = 0; place < std::ssize(game.goods); ++place) {
    msg::ZillionObject& told = *message.add_store();
    told.set_id(game.goods[place]);
    // Sold offers are known by their place, not by their goods: sold = {1, 4} marks the second and
    // the fifth.
    told.set_status(std::ranges::count(game.sold, place) > 0);
  }
}

std::string json(const std::vector<int>& route) { return "[" + joined(route) + "]"; }

}  // namespace

void tellBoard(Session& session) {
  const BoardGame& game = session.player.boardGame;
  msg::ZillionXmlResMsg board;
  addPoints(board);
  addGoods(board);
  addEvents(board);
  addEnemies(board, robbersLevel(session.player));
  session.send(board);

  // The second message refers to points by number, so it follows the one that describes them.
  msg::ZillionMapResMsg events;
  events.set_mapid(game.map);
  for (const BoardPointInfo& point : table<BoardPointInfo>()) {
    // Type 0 means that nothing happens at the point.
    if (!point.type) continue;
    msg::ZillionEvent& event = *events.add_events();
    event.set_pointid(point.pointId);
    event.set_eventid(point.type);
  }
  session.send(events);
}

// The number in news only labels the message; the whole state goes out whatever it is.
void tellOnBoard(Session& session, int news) {
  const int energy = boardEnergy(session.player);
  const BoardGame& game = session.player.boardGame;
  msg::MyZillionaireResMsg message;
  message.set_type(news);
  message.set_nowmapid(game.map);
  message.set_nowpoint(game.point);
  message.set_energy(energy);
  // Without a start time the present moment is sent.
  message.set_reversetime(game.since ? game.since : wallClock());
  message.set_telecontrol(game.teleports);
  message.set_runroute(json(game.route));
  for (const std::vector<int>& route : boardRoutes(game.point)) message.add_allroute(json(route));
  message.set_timewait(game.waitUntil);
  if (game.opponent) message.set_nodeid(std::to_string(game.opponent));
  message.set_fighttimes(game.fights);
  addRiddles(game, message);
  addOffers(game, message);
  session.send(message);
}
