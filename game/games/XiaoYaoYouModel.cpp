#include "game/games/XiaoYaoYouModel.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "game/player/UserModel.h"

namespace {

std::string clipName(int direction, const char* move) {
  const bool isUp = direction == 2 || direction == 8;
  const bool isMan = model<UserModel>().userVo.sex == "m";
  return std::string(isUp ? "UR" : "DR") + (isMan ? "M" : "W") + "ZhuJue" + move;
}

}  // namespace

const XYYPointInfo* XiaoYaoYouModel::getPoint(int mapId, int pointId) const {
  const XYYMapInfo* map = mapInfos.find(mapId);
  return map ? map->points.find(pointId) : nullptr;
}

const XYYEvenInfo* XiaoYaoYouModel::getMapOneEvent(int mapId, int pointId) const {
  constexpr int START = 1;
  const auto events = mapEvents.find(mapId);
  if (pointId == START || events == mapEvents.end()) return nullptr;
  const auto event = events->second.find(pointId);
  return event == events->second.end() ? nullptr : evenInfos.find(event->second);
}

const XYYAttributeInfo* XiaoYaoYouModel::getAddAttribute(int level) const {
  const auto band = std::ranges::find_if(attributeInfos, [level](const XYYAttributeInfo& info) {
    return info.minlevel <= level && level <= info.maxlevel;
  });
  return band == attributeInfos.end() ? nullptr : &*band;
}

int XiaoYaoYouModel::getAvatarDirection(int from, int to) const {
  constexpr int UP_RIGHT = 2;
  if (const XYYPointInfo* point = getPoint(nowMapId, from))
    for (const XYYPointInfo::Connect& connect : point->connects)
      if (connect.pointId == to) return connect.direction;
  return UP_RIGHT;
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
    if (!start || !end) continue;
    const auto [x, y] = start->coords;
    const auto [toX, toY] = end->coords;
    lines.push_back({.startId = from,
                     .endId = to,
                     .startPoint = start->coords,
                     .endPoint = end->coords,
                     .averagePoint = {std::midpoint(x, toX), std::midpoint(y, toY)},
                     .direction = getAvatarDirection(from, to),
                     .distance = std::hypot(1.0 * toX - x, 1.0 * toY - y)});
  }
  return lines;
}

void XiaoYaoYouModel::brightAllRoute() const {
  for (const std::vector<int>& route : allRoute)
    for (size_t steps = 1; steps < route.size(); ++steps)
      emit(XYYOpenBuildBright{route[steps], static_cast<int>(steps)});
}

void XiaoYaoYouModel::closeAllRoute() const {
  for (const std::vector<int>& route : allRoute)
    for (const int point : route) emit(XYYCloseBuildBright{point});
}

void XiaoYaoYouModel::continueMove() const {
  if (runRoute.empty()) return;
  if (nowPoint == runRoute.front()) {
    closeAllRoute();
    return emit(XYYMoveTo{});
  }
  if (!answers.empty()) return emit(XYYAnswerTo{});
  if (!goods.empty()) return emit(XYYStoreTo{});
  const XYYEvenInfo* event = getMapOneEvent(nowMapId, nowPoint);
  if (timeWait > 0 && event) emit(XYYMiningTo{event->type});
}

void XiaoYaoYouModel::destination() const {
  emit(XYYDestination{});
  emit(XYYPointEvent{nowPoint});
}

std::string getAvatarName(int direction) { return clipName(direction, "Run"); }
std::string getAvatarDJName(int direction) { return clipName(direction, "DJ"); }
