/*
 * Answers the questions that the board's screens ask about maps, ways, offers and energy, from
 * fields that the message handlers fill. Lookups give null for what isn't there, and their
 * pointers lead into the model's own containers. Energy is not counted up in a field: it is worked
 * out from the last told value, the time when the next one was due and the server's clock.
 */
#include "game/games/XiaoYaoYouModel.h"

#include <algorithm>
#include <numeric>

#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/player/UserModel.h"
#include "game/ui/Badges.h"

namespace {

std::string clipName(int direction, const char* move) {
  // For a man running, 2 and 8 both give "URMZhuJueRun"; other directions give "DRMZhuJueRun".
  const bool isUp = direction == 2 || direction == 8;
  const bool isMan = user().sex == "m";
  return std::string(isUp ? "UR" : "DR") + (isMan ? "M" : "W") + "ZhuJue" + move;
}

}  // namespace

XiaoYaoYouModel::XiaoYaoYouModel() {
  on<TimeUpdate>([this](auto&) {
    // exchange stores the new value and returns the old one, so the badge is refreshed just when
    // the number changes and not at each tick.
    const int before = std::exchange(shownEnergy_, energyNow());
    if (before != shownEnergy_) refreshBadge(XIAOYAOYOU);
  });
}

const XYYPointInfo* XiaoYaoYouModel::getPoint(int mapId, int pointId) const {
  const XYYMapInfo* map = mapInfos.find(mapId);
  return map ? map->points.find(pointId) : nullptr;
}

const XYYEvenInfo* XiaoYaoYouModel::getMapOneEvent(int mapId, int pointId) const {
  constexpr int START = 1;
  const auto events = mapEvents.find(mapId);
  // Point 1 has no event, even if the server lists one. Otherwise the point leads to an event id,
  // and that to its description; a gap in either gives null.
  if (pointId == START || events == mapEvents.end()) return nullptr;
  const auto event = events->second.find(pointId);
  return event == events->second.end() ? nullptr : evenInfos.find(event->second);
}

const XYYAttributeInfo* XiaoYaoYouModel::getAddAttribute(int level) const {
  const auto band = std::ranges::find_if(attributeInfos, [level](const XYYAttributeInfo& info) {
    // Both ends belong to the band, and if bands overlap the first one wins.
    return info.minlevel <= level && level <= info.maxlevel;
  });
  return band == attributeInfos.end() ? nullptr : &*band;
}

int XiaoYaoYouModel::getAvatarDirection(int from, int to) const {
  constexpr int UP_RIGHT = 2;
  if (const XYYPointInfo* point = getPoint(nowMapId, from))
    for (const XYYPointInfo::Connect& connect : point->connects)
      if (connect.pointId == to) return connect.direction;
  // Callers can't tell a missing way from one that leads up right; beside() relies on this not
  // counting as left.
  return UP_RIGHT;
}

bool XiaoYaoYouModel::isWhole() const {
  const XYYMapInfo* map = nowMap();
  // The start needs no event, and the player's own point must be on the map.
  return map && map->points.find(nowPoint) && std::ranges::all_of(map->points, [&](const auto& point) {
           return point.first == map->startPoint || getMapOneEvent(map->id, point.first);
         });
}

const XYYOffer* XiaoYaoYouModel::openAnswer() const {
  enum { Open = 0, Over = 2 };
  for (const XYYOffer& answer : answers) {
    if (answer.status == Open) return &answer;
    // Statuses 1, 0, 2 give the second question; 1, 2, 0 give null, as nothing behind an ended one
    // counts.
    if (answer.status == Over) break;
  }
  return nullptr;
}

bool XiaoYaoYouModel::closeStore() const { return std::ranges::count(goods, 0, &XYYOffer::status); }

std::vector<int> XiaoYaoYouModel::getNextAllRoutePoint() const {
  std::vector<int> points;
  for (const std::vector<int>& route : allRoute)
    if (route.size() > 1) points.push_back(route[1]);
  return points;
}

std::vector<XYYLineVo> XiaoYaoYouModel::getNextAllRouteLine() const {
  std::vector<XYYLineVo> lines;
  for (size_t i = 1; i < runRoute.size(); ++i) {
    const int from = runRoute[i - 1], to = runRoute[i];
    const XYYPointInfo *start = getPoint(nowMapId, from), *end = getPoint(nowMapId, to);
    // An unknown point drops both the step to it and the step from it.
    if (!start || !end) continue;
    const auto [x, y] = start->coords;
    const auto [toX, toY] = end->coords;
    lines.push_back({.endPoint = end->coords,
                     .averagePoint = {std::midpoint(x, toX), std::midpoint(y, toY)},
                     .direction = getAvatarDirection(from, to)});
  }
  return lines;
}

std::set<int> XiaoYaoYouModel::pointsInReach() const {
  std::set<int> points;
  for (const std::vector<int>& route : allRoute) points.insert(route.begin(), route.end());
  // The routes start with his own point, which is no goal.
  points.erase(nowPoint);
  return points;
}

int64_t XiaoYaoYouModel::grown() const {
  if (energy >= MOST_ENERGY || serverTime() < reverseTime) return 0;
  // The first energy comes at reverseTime itself, hence the 1: with 15 told and two and a half
  // hours gone since then, 3 have grown. The total stops at 20, while a higher told value is kept.
  return std::min<int64_t>(MOST_ENERGY - energy, 1 + (serverTime() - reverseTime) / ENERGY_TIME);
}

int XiaoYaoYouModel::energyNow() const { return energy + static_cast<int>(grown()); }

int64_t XiaoYaoYouModel::untilNextEnergy() const {
  // In that example the next is due at reverseTime plus three hours, so half an hour is left.
  return energyNow() < MOST_ENERGY ? reverseTime + grown() * ENERGY_TIME - serverTime() : 0;
}

std::string getAvatarName(int direction) { return clipName(direction, "Run"); }
std::string getAvatarDJName(int direction) { return clipName(direction, "DJ"); }
