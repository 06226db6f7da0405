/*
 * Turns the server's messages about the board into the fields of XiaoYaoYouModel. One handler
 * takes the description of maps, events, goods and enemy strength, one takes which event waits at
 * which point of a map, and one takes the player's own state. The description comes as rows of
 * unnamed columns, which are filtered by length and then read by place. The third handler stores
 * the place and energy first, then what the type of news brings. Events go out after the fields
 * they speak of are written, so that screens can read the model at once.
 */
#include <algorithm>
#include <ranges>

#include "game/core/Bounded.h"
#include "game/core/Cell.h"
#include "game/core/Json.h"
#include "game/core/ServerTime.h"
#include "game/core/Split.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/net/Handles.h"
#include "game/ui/Badges.h"
#include "proto/BoardNews.h"
#include "proto/board.pb.h"

namespace {

using Rows = google::protobuf::RepeatedPtrField<msg::ZillionXmlSingle>;

// The columns have no names, so a row that lacks some of them can't be trusted and is left out.
auto wholeRows(const Rows& rows, int columns) {
  // The number must exceed the highest place that the reader of the row uses: goodOf() reads place
  // 12 and so needs 13 columns. The view refers to the message's rows and must not outlive them.
  return std::views::filter(rows, [columns](const auto& row) { return row.datas_size() >= columns; });
}

// The Cell converts to whatever it initialises, so the type of the field decides whether a column
// is read as a number, a text or a list.
Cell cell(const msg::ZillionXmlSingle& row, int place) { return Cell(row.datas(place)); }

// The name of a picture never leads to another folder or host.
std::string pictureIn(const msg::ZillionXmlSingle& row, int place) {
  const std::string name = cell(row, place);
  // A name with a separator or ".." is dropped as a whole, not trimmed to its last part.
  const bool plain = name.find_first_of("/\\:") == name.npos && name.find("..") == name.npos;
  return plain ? name : "";
}

XYYPointInfo pointOf(const msg::ZillionXmlSingle& row) {
  XYYPointInfo point{.id = cell(row, 0), .coords = cell(row, 2)};
  // "12:2,15:4" gives a way to point 12 in direction 2 and one to point 15 in direction 4. A piece
  // without a colon is skipped.
  const std::string ways = cell(row, 1);
  for (const std::string_view way : split(ways, ','))
    if (const auto fields = split(way, ':'); fields.size() > 1)
      point.connects.push_back({Cell(fields[0]), Cell(fields[1])});
  return point;
}

// A map has all points from its first to its last one.
XYYMapInfo mapOf(const msg::ZillionXmlSingle& row, const Rows& points) {
  XYYMapInfo map{.id = cell(row, 0), .name = pictureIn(row, 1), .w = cell(row, 2), .h = cell(row, 3)};
  const std::vector<int> named = cell(row, 4);
  // Without named points the map stays empty, so isWhole() is false for it.
  if (named.empty()) return map;
  map.startPoint = named.front();
  map.endPoint = named.back();
  for (const auto& pointRow : wholeRows(points, 3)) {
    const int id = cell(pointRow, 0);
    // Just the first and last named points matter: a list of 1, 5 and 9 takes the ids from 1 to 9.
    if (id < map.startPoint || id > map.endPoint) continue;
    map.points.put(id, pointOf(pointRow));
    // Rows behind the end point aren't looked at, so its row has to come after those of the map's
    // other points.
    if (id == map.endPoint) break;
  }
  return map;
}

XYYStoreInfo goodOf(const msg::ZillionXmlSingle& row) {
  return {.id = cell(row, 0),
          .type = cell(row, 1),
          .name = cell(row, 2),
          .icon = pictureIn(row, 3),
          .quality = cell(row, 9),
          .coinCost = cell(row, 10),
          .ybCost = cell(row, 11),
          .number = cell(row, 12)};
}

XYYAttributeInfo attributesOf(const msg::ZillionXmlSingle& row) {
  return {.minlevel = cell(row, 0),
          .maxlevel = cell(row, 1),
          .addAtk = cell(row, 2),
          .addDefence = cell(row, 3),
          .addMagic = cell(row, 4),
          .addHp = cell(row, 5),
          .heroLevel = cell(row, 8),
          .equipmentLevel = cell(row, 9)};
}

const Handles<msg::ZillionXmlResMsg> board{[](const msg::ZillionXmlResMsg& message) {
  XiaoYaoYouModel& game = model<XiaoYaoYouModel>();
  // This ends the life of pointers that nowMap() and getPoint() gave out; fetch them anew after
  // this message.
  game.mapInfos.clear();
  for (const auto& row : wholeRows(message.maps(), 5))
    game.mapInfos.put(cell(row, 0), mapOf(row, message.points()));
  // Events and goods are put by id without clearing, so entries that this message doesn't name
  // stay.
  for (const auto& row : wholeRows(message.events(), 4))
    game.evenInfos.put(cell(row, 0), {cell(row, 0), cell(row, 1), cell(row, 3)});
  for (const auto& row : wholeRows(message.gifts(), 13)) game.storeInfos.put(cell(row, 0), goodOf(row));
  // The bands have no key, so without clearing a second message would double them.
  game.attributeInfos.clear();
  for (const auto& row : wholeRows(message.datas(), 10)) game.attributeInfos.push_back(attributesOf(row));
}};

const Handles<msg::ZillionMapResMsg> events{[](const msg::ZillionMapResMsg& message) {
  // Replaces the events of this one map and creates its entry if there is none. If a point is
  // listed twice, emplace keeps the first.
  std::map<int, int>& events = model<XiaoYaoYouModel>().mapEvents[message.mapid()];
  events.clear();
  for (const msg::ZillionEvent& event : message.events()) events.emplace(event.pointid(), event.eventid());
}};

std::vector<XYYOffer> offersOf(const google::protobuf::RepeatedPtrField<msg::ZillionObject>& list) {
  std::vector<XYYOffer> offers;
  // The order must be kept: the store uses a good's place as its slot, and openAnswer() goes
  // through the questions in turn.
  for (const msg::ZillionObject& offer : list) offers.push_back({offer.id(), offer.status()});
  return offers;
}

std::vector<int> routeOf(const Json& points) {
  std::vector<int> route;
  for (const Json& point : points)
    if (point.is_number_integer()) route.push_back(point);
  return route;
}

void takeRunRoute(const msg::MyZillionaireResMsg& message) {
  // A text that is no array leaves the old route as it is, whereas an empty array clears it.
  if (const Json route = readJson(message.runroute()); route.is_array())
    model<XiaoYaoYouModel>().runRoute = routeOf(route);
}

// Where the server doesn't say since when the next energy grows, it goes on growing as it did.
int64_t nextEnergy(const msg::MyZillionaireResMsg& message) {
  constexpr int64_t WHOLE = XiaoYaoYouModel::ENERGY_TIME;
  if (message.reversetime() > 0) return upTo(MOST_TIME, message.reversetime()) + WHOLE;
  // With 20 minutes left, the next energy is due 20 minutes from now; with full energy left is 0,
  // and a whole hour starts.
  const int64_t left = model<XiaoYaoYouModel>().untilNextEnergy();
  return serverTime() + (left ? left : WHOLE);
}

void takePlace(const msg::MyZillionaireResMsg& message) {
  XiaoYaoYouModel& game = model<XiaoYaoYouModel>();
  // untilNextEnergy() also reads the old reverseTime, so the new value is worked out completely
  // before it is stored.
  game.reverseTime = nextEnergy(message);  // before the energy changes
  game.nowMapId = message.nowmapid();
  game.nowPoint = message.nowpoint();
  game.energy = upTo(MOST_USES, message.energy());
  game.telecontrol = message.telecontrol();
  game.nodeId = Cell(message.nodeid());
  game.timeWait = message.timewait();
  game.fightTimes = message.fighttimes();
  refreshBadge(XIAOYAOYOU);
}

void takeAnswers(const msg::MyZillionaireResMsg& message) {
  model<XiaoYaoYouModel>().answers = offersOf(message.answer());
  emit(XYYAnswerNext{});
}

void takeGoods(const msg::MyZillionaireResMsg& message) {
  model<XiaoYaoYouModel>().goods = offersOf(message.store());
  emit(XYYRefreshStore{});
}

// Where he stands, and where he can go from there.
void takePoint(const msg::MyZillionaireResMsg& message) {
  XiaoYaoYouModel& game = model<XiaoYaoYouModel>();
  // Each route starts at the point where he stands, so the next points are found at index 1.
  game.allRoute.clear();
  for (const std::string& route : message.allroute()) game.allRoute.push_back(routeOf(readJson(route)));
  takeAnswers(message);
  takeGoods(message);
}

const Handles<msg::MyZillionaireResMsg> news{[](const msg::MyZillionaireResMsg& message) {
  // Done for each type of news and before the switch, since screens that hear the events below
  // read the new point.
  takePlace(message);
  switch (message.type()) {
    case BoardNews::Entered:
      takeRunRoute(message);
      takePoint(message);
      emit(XYYEnter{});
      break;
    case BoardNews::Moved:
      takeRunRoute(message);
      break;
    case BoardNews::Arrived:
      // With the route gone, isOnTheWay() is false and getNextAllRouteLine() gives no steps.
      model<XiaoYaoYouModel>().runRoute.clear();
      takePoint(message);
      break;
    case BoardNews::Goods:
      takeGoods(message);
      break;
    case BoardNews::Quiz:
      takeAnswers(message);
      break;
  }
  // Sent for types without a case too, because takePlace() has updated the energy anyway.
  emit(XYYUpdateEnergy{});
}};

}  // namespace
