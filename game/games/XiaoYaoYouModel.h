#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/core/Model.h"
#include "game/games/XiaoYaoYouMap.h"

// What the board's screens follow.
struct XYYMoveTo {};
struct XYYMoveLine {};
struct XYYPlayDice {};
struct XYYDestination {};
struct XYYPointEvent {
  int point;
};
struct XYYAnswerTo {};
struct XYYAnswerNext {};
struct XYYStoreTo {};
struct XYYRefreshStore {};
struct XYYMiningTo {
  int eventType;  // XYYEvenInfo::…
};
struct XYYOpenBuildBright {
  int point;
  int steps;
};
struct XYYCloseBuildBright {
  int point;
};
struct XYYUpdateEnergy {};
struct XYYSubtractEnergy {};
struct XYYUpdateTele {};

// A step of the way that the last throw gave.
struct XYYLineVo {
  int startId = 0, endId = 0;
  std::array<int, 2> startPoint{}, endPoint{}, averagePoint{};
  int direction = 0;
  double distance = 0;
};

// A question or a good at the point where the player stands.
struct XYYOffer {
  int id = 0;
  int status = 0;  // 0 open; questions 2 over, goods 1 sold
};

class XiaoYaoYouModel : public Model {
 public:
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

  // The player on it. Times are the server's, in ms.
  int nowMapId = 0, nowPoint = 0;
  int energy = 0, oldEnergy = 0;            // now, and before the last news
  int telecontrol = 0, oldTelecontrol = 0;  // dice that let him choose the point
  int64_t reverseTime = 0;                  // when the next energy comes
  int64_t timeWait = 0;                     // until then he waits at the point, 0 he does not
  int64_t nodeId = 0;                       // whom he fights there: an XYYNodeInfo, or a player
  int fightTimes = 0;
  std::vector<XYYOffer> answers, goods;
  bool closeStore() const;  // leaves something behind that he could still buy

  // The ways, as points from where he stands.
  std::vector<int> runRoute;  // that he walks
  std::vector<std::vector<int>> allRoute;
  std::vector<int> getNextAllRoutePoint() const;
  std::vector<XYYLineVo> getNextAllRouteLine() const;
  void brightAllRoute() const;  // where a chosen number of steps leads
  void closeAllRoute() const;

  void continueMove() const;  // goes on where the player left off
  void destination() const;
};

// The figure of the player on the board.
std::string getAvatarName(int direction);
std::string getAvatarDJName(int direction);  // standing
