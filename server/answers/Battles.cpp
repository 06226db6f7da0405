#include <algorithm>
#include <limits>
#include <nlohmann/json.hpp>

#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/StorylineMapInfo.h"
#include "proto/Ask.h"
#include "proto/campaign.pb.h"
#include "server/Answers.h"
#include "server/Armies.h"
#include "server/Dice.h"
#include "server/LineUps.h"
#include "server/Rewards.h"
#include "server/Uses.h"

namespace {

constexpr int FIRST_POINT = 20001;  // which the client fights by itself

// Null: no map has this point.
template <class Map>
const Map* mapOf(int point) {
  const auto map = std::ranges::find_if(
      table<Map>(), [point](const Map& map) { return std::ranges::count(map.allPoint, point) > 0; });
  return map == table<Map>().end() ? nullptr : &*map;
}

// 0: it is the last one of its map.
int pointAfter(int point, const std::vector<int>& points) {
  const auto next = std::ranges::find(points, point) + 1;
  return next == points.end() ? 0 : *next;
}

// ---- Before a fight

// Where the player goes next on this map; 0: nowhere today.
int challengeOf(const Campaign& campaign, const ChallengeMapInfo& map) {
  const auto known = campaign.challenges.find(map.mapId);
  if (known != campaign.challenges.end()) return known->second;
  return map.mapId == campaign.challengeMap ? campaign.challengePoint : map.allPoint.front();
}

bool isOpen(const Player& player, const StorylinePointInfo& point) {
  const StorylineMapInfo* map = mapOf<StorylineMapInfo>(point.pointId);
  const Campaign& campaign = player.campaign;
  if (!map || map->mapId > campaign.map || point.unlockLevel > player.level) return false;
  if (map->mapId < campaign.map) return true;
  const auto open = std::ranges::find(campaign.open, point.pointId);
  return open != campaign.open.end() && open <= std::ranges::find(campaign.open, campaign.point);
}

bool isOpen(Player& player, const ChallengePointInfo& point) {
  const ChallengeMapInfo* map = mapOf<ChallengeMapInfo>(point.pointId);
  return map && map->mapId <= player.campaign.challengeMap && map->openLv <= player.level &&
         point.unlockLevel <= player.level && challengeOf(player.campaign, *map) == point.pointId &&
         moraleOf(player) > 0;
}

// Nobody: the player may not fight there.
template <class Point>
Army armyAt(Player& player, int pointId) {
  const Point* point = table<Point>().find(pointId);
  return point && isOpen(player, *point) ? armyOf(*point, player.level) : Army();
}

Army opponents(Player& player, const msg::BattleReqMsg& wish) {
  const int point = wish.battleparams_size() ? wish.battleparams(0) : 0;
  switch (wish.battletype()) {
    case BattleType::Storyline:
      return armyAt<StorylinePointInfo>(player, point);
    case BattleType::Challenge:
      return armyAt<ChallengePointInfo>(player, point);
  }
  return {};
}

// The line-up that comes with the request fights; to save it is a request of its own.
const Answers<msg::BattleReqMsg> begin{[](Session& session, const msg::BattleReqMsg& wish) {
  Player& player = session.player;
  const Army enemies = opponents(player, wish);
  const std::optional<Player> ready = enemies.fighters.empty() ? std::nullopt : linedUp(player, wish);
  if (!ready) return session.refuse();
  const Army army = armyOf(*ready);
  Outcome outcome = fight(wish.battletype(), army, enemies, player.fightNumber);
  player.fight = {wish.battletype(), wish.battleparams(0), powerOf(army),
                  outcome.winner == 1 ? reportOf(outcome.course, army, enemies) : ""};
  msg::BattleResMsg battle;
  battle.set_type(wish.battletype());
  *battle.add_list() = std::move(outcome.course);
  session.send(battle);
}};

// ---- After it

void tellOver(Session& session) {
  msg::BattleOverResMsg over;
  over.set_isover(1);
  session.send(over);
}

// A first win opens points, and leads on to the next one of the map or to the next map.
void winStoryline(Session& session, const StorylinePointInfo& point) {
  Campaign& campaign = session.player.campaign;
  std::vector<int> opened = point.triggerPoints;
  if (const int next = pointAfter(point.pointId, mapOf<StorylineMapInfo>(point.pointId)->allPoint)) {
    campaign.point = next;
    if (!std::ranges::count(opened, next) && !std::ranges::count(campaign.open, next)) opened.push_back(next);
  } else if (const auto* map = table<StorylineMapInfo>().find(campaign.map + 1)) {
    campaign.map = map->mapId;
    campaign.point = map->allPoint.front();
    campaign.storySeen = false;
    campaign.open.clear();
    opened = {campaign.point};
  }
  campaign.open.insert(campaign.open.end(), opened.begin(), opened.end());
  std::vector<int>& functions = session.player.functions;
  functions.insert(functions.end(), point.openFunctionId.begin(), point.openFunctionId.end());

  msg::NextNodesResMsg progress;
  progress.set_battletype(BattleType::Storyline);
  progress.set_chapterid(campaign.map);
  progress.set_nodeid(campaign.point);
  if (!opened.empty()) progress.set_currentlyids(joined(opened));
  session.send(progress);
  give(session, rewardOf(point.awardId), AwardShowType::Campaign);
}

// The last point of a map ends its run, and the first time it opens the next map.
void winChallenge(Session& session, const ChallengePointInfo& point) {
  const ChallengeMapInfo& map = *mapOf<ChallengeMapInfo>(point.pointId);
  Campaign& campaign = session.player.campaign;
  const int next = campaign.challenges[map.mapId] = pointAfter(point.pointId, map.allPoint);
  if (map.mapId == campaign.challengeMap) {
    const auto* following = next ? nullptr : table<ChallengeMapInfo>().find(++campaign.challengeMap);
    campaign.challengePoint = following ? following->allPoint.front() : next;
  }

  msg::NextNodesResMsg progress;
  progress.set_battletype(BattleType::Challenge);
  progress.set_chapterid(campaign.challengeMap);
  progress.set_nodeid(campaign.challengePoint);
  progress.set_rechapterid(map.mapId);
  progress.set_renodeid(next ? next : -1);
  progress.set_lefttimes(next ? 1 : 0);
  progress.set_morale(moraleOf(session.player));
  session.send(progress);
  give(session, rewardOf(point.awardId), AwardShowType::Challenge);
}

// The fight that the player reports, if it is the one that he has fought. Another one awaits him.
DecidedFight finish(Player& player, const msg::IntReqMsg& ask) {
  if (player.fight.type != numberOf(ask, 0) || player.fight.point != numberOf(ask, 1)) return {};
  player.fightNumber = static_cast<uint32_t>(roll(std::numeric_limits<int>::max()));
  return std::exchange(player.fight, {});
}

void keepReport(Session& session, const DecidedFight& fight) {
  const Player& player = session.player;
  session.world.reports.add(fight.type, fight.point,
                            {.player = player.id,
                             .name = player.name,
                             .level = player.level,
                             .power = fight.power,
                             .report = fight.report});
}

const AnswersAsk end(Ask::EndBattle, [](Session& session, const msg::IntReqMsg& ask) {
  Player& player = session.player;
  const DecidedFight fight = finish(player, ask);
  const bool isFirst = numberOf(ask, 0) == BattleType::Storyline && numberOf(ask, 1) == FIRST_POINT;
  if (fight.report.empty() && !isFirst) return tellOver(session);
  if (!fight.report.empty()) keepReport(session, fight);
  if (numberOf(ask, 0) == BattleType::Challenge)
    return winChallenge(session, *table<ChallengePointInfo>().find(fight.point));
  if (numberOf(ask, 1) != player.campaign.point) return tellOver(session);
  winStoryline(session, *table<StorylinePointInfo>().find(player.campaign.point));
});

const AnswersAsk giveUp(Ask::GiveUpBattle, [](Session& session, const msg::IntReqMsg& ask) {
  finish(session.player, ask);
  tellOver(session);
});

// ---- Reports

std::string recordOf(const msg::IntReqMsg& ask, const WonFight& fight) {
  return nlohmann::json{{"0", fight.name},
                        {"1", fight.level},
                        {"2", fight.power},
                        {"3", Reports::name(numberOf(ask, 0), numberOf(ask, 1), fight)}}
      .dump();
}

const AnswersAsk reportsOfPoint(Ask::PointReports, [](Session& session, const msg::IntReqMsg& ask) {
  const PointRecords records = session.world.reports.at(numberOf(ask, 0), numberOf(ask, 1));
  msg::PveRecordResMsg list;
  if (const WonFight* first = records.first()) list.set_fastest(recordOf(ask, *first));
  for (const WonFight* fight : records.weakest()) list.add_lowest(recordOf(ask, *fight));
  for (const WonFight* fight : records.latest()) list.add_latest(recordOf(ask, *fight));
  session.send(list);
});

const AnswersAsk report(Ask::BattleReport, [](Session& session, const msg::IntReqMsg& ask) {
  const std::optional<std::string> json = session.world.reports.named(textOf(ask, 0));
  if (!json) return session.refuse();
  msg::BatReportResMsg report;
  report.set_json(*json);
  session.send(report);
});

}  // namespace
