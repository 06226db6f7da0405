/*
 * Starts the battles at the point where the player stands. A rival is fought at once, while
 * enemies from the table first go into FormationModel for the line-up, from which startFight()
 * sends the battle. The first fight against such enemies is free; a repeated one, and any with a
 * rival, needs energy, and without it the player is offered some instead.
 */
#include "game/games/XYYFights.h"

#include "game/arena/ArenaModel.h"
#include "game/battle/FightModel.h"
#include "game/campaign/InstanceModel.h"
#include "game/core/Language.h"
#include "game/formation/FormationModel.h"
#include "game/games/XYYBuying.h"
#include "game/games/XYYNodeInfo.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/net/GameSocket.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "game/ui/TellAbove.h"
#include "proto/Battle.h"

namespace {

const XiaoYaoYouModel& game() { return model<XiaoYaoYouModel>(); }

// The node's lists run in parallel, and formation sets how many enemies there are. Places count
// from 0 in the table and from 1 in the line-up. Hit points lose their fraction: 2 * 150.75 gives
// 301.
std::vector<FormationVo> enemiesOf(const XYYNodeInfo& node, double soldiers) {
  std::vector<FormationVo> enemies;
  for (size_t i = 0; i < node.formation.size(); ++i)
    enemies.push_back({.heroId = node.generals[i],
                       .position = node.formation[i] + 1,
                       .hp = static_cast<int>(node.addHp[i] * soldiers),
                       .nuQi = node.initialAnger[i]});
  return enemies;
}

// In the season that the board shows.
std::string battlefield() {
  enum { Spring = 1, Winter = 3 };
  if (game().nowMapId == Spring) return "ZZ_ZD_ZhanDao.jpg";
  return game().nowMapId == Winter ? "TZ_ZD_XueDiChangJing.jpg" : "";
}

void fightRival(const Owner& scene) {
  // Checked before the fight is written, so a refusal leaves FormationModel as it was.
  if (game().energyNow() <= 0) return buyBoardEnergy(scene);
  model<FormationModel>().fight = {.type = BattleType::BoardRival, .battleMapUrl = ARENA_FIELD};
  sendBattle(BattleType::BoardRival, {1}, game().nodeId);
}

}  // namespace

void lineUpAgainstNode() {
  const int id = static_cast<int>(game().nodeId);
  const XYYNodeInfo* node = table<XYYNodeInfo>().find(id);
  const XYYAttributeInfo* strength = game().getAddAttribute(user().level);
  // Without a row for the node or for the player's level, nothing is written and no line-up opens.
  if (!node || !strength) return;
  model<FormationModel>().fight = {.type = BattleType::BoardPoint,
                                   .stronghold = id,
                                   .strongholdName = node->pointName,
                                   .pointLevel = strength->heroLevel,
                                   .enemies = enemiesOf(*node, strength->addHp),
                                   .battleMapUrl = battlefield()};
  open(ZHENGFA, FormationMode::BeforeBattle);
}

void fightHere(const Owner& scene) {
  const XYYEvenInfo* event = game().eventHere();
  if (!event) return;
  const bool isRival = event->type == XYYEvenInfo::Duel, isFirst = game().fightTimes <= 0;
  const auto fight = [&scene, isRival] { isRival ? fightRival(scene) : lineUpAgainstNode(); };
  // A first fight starts unasked, except a duel under our rules, which asks xyy_msg8. With
  // fightTimes at 1 or more, either kind names its price and asks xyy_msg5.
  if (isFirst && !(isRival && hasOurRules())) return fight();
  if (!isFirst) tellAbove(lang("xyy_fightPrice"));
  const std::string question = lang(isFirst ? "xyy_msg8" : "xyy_msg5");
  alert(scene, question,
        {.mode = AlertMode::ButtonOkAndCancel, .agreed = fight, .follows = untilBattleBegins(question)});
}

void startFight(const Owner& scene) {
  const bool isFree = game().fightTimes <= 0;
  // With no energy the first fight still goes ahead. A later one ends here with the offer, and the
  // player has to start it again after buying.
  if (!isFree && game().energyNow() <= 0) return buyBoardEnergy(scene);
  sendBattle(BattleType::BoardPoint, {static_cast<int>(game().nodeId)});
}
