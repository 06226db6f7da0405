#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/platform/Time.h"
#include "game/core/Model.h"
#include "game/games/XiaoYaoYouMap.h"

// What the board's screens follow.
struct XYYEnter {};         // the server has told all of it: the player goes on from there
struct XYYUpdateEnergy {};  // energy, teleports, or that there is something to do where he stands
struct XYYAnswerNext {};
struct XYYRefreshStore {};

// A step of the way that the last throw gave.
struct XYYLineVo {
  std::array<int, 2> endPoint{}, averagePoint{};
  int direction = 0;
};

// A question or a good at the point where the player stands.
struct XYYOffer {
  int id = 0;
  int status = 0;  // 0 open; questions 2 over, goods 1 sold
};

class XiaoYaoYouModel : public Model {
 public:
  XiaoYaoYouModel();

  // The board.
  OrderedMap<int, XYYMapInfo> mapInfos;
  OrderedMap<int, XYYEvenInfo> evenInfos;
  OrderedMap<int, XYYStoreInfo> storeInfos;
  std::vector<XYYAttributeInfo> attributeInfos;
  std::map<int, std::map<int, int>> mapEvents;  // by map and point: what waits there
  const XYYMapInfo* nowMap() const { return mapInfos.find(nowMapId); }
  const XYYPointInfo* getPoint(int mapId, int pointId) const;
  const XYYEvenInfo* getMapOneEvent(int mapId, int pointId) const;
  const XYYAttributeInfo* getAddAttribute(int level) const;
  int getAvatarDirection(int from, int to) const;
  bool isWhole() const;  // there is a map, with something at each of its points

  // The player on it. Times are the server's, in ms.
  int nowMapId = 0, nowPoint = 0;
  int telecontrol = 0;   // dice that let him choose the point
  int64_t timeWait = 0;  // until then he waits at the point, 0 he does not
  int64_t nodeId = 0;    // whom he fights there: an XYYNodeInfo, or a player
  int fightTimes = 0;
  std::vector<XYYOffer> answers, goods;
  const XYYEvenInfo* eventHere() const { return getMapOneEvent(nowMapId, nowPoint); }
  const XYYOffer* openAnswer() const;  // the question that comes next; null: it is over
  bool closeStore() const;             // leaves something behind that he could still buy

  // Throws cost energy, which grows by itself until there is enough of it.
  static constexpr int MOST_ENERGY = 20;
  static constexpr int64_t ENERGY_TIME = HOUR;  // that one takes
  int energy = 0;                               // as the server told it last
  int64_t reverseTime = 0;                      // when the next one was due then
  int energyNow() const;
  int64_t untilNextEnergy() const;  // ms; 0: no more comes

  // The ways, as points from where he stands.
  std::vector<int> runRoute;  // that he walks
  std::vector<std::vector<int>> allRoute;
  std::vector<int> getNextAllRoutePoint() const;
  std::vector<XYYLineVo> getNextAllRouteLine() const;
  std::set<int> pointsInReach() const;
  bool isOnTheWay() const { return !runRoute.empty() && runRoute.front() == nowPoint; }

 private:
  int64_t grown() const;  // since the server told of it

  int shownEnergy_ = 0;
};

// The figure of the player on the board.
std::string getAvatarName(int direction);
std::string getAvatarDJName(int direction);  // standing
