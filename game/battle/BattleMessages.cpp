/*
 * Takes the server's battles and reports and passes the fights read from them to the models that
 * show them. A battle is given its place before it goes to FightModel, or to the match model for a
 * tournament; a report goes to FightModel directly.
 */
#include "engine/platform/Log.h"
#include "game/arena/GongFuMatchModel.h"
#include "game/battle/BattleReader.h"
#include "game/battle/FightModel.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "proto/Battle.h"

namespace {

bool isOnBoard(int battleType) {
  return battleType == BattleType::BoardPoint || battleType == BattleType::BoardRival;
}

// As the first was asked for, whose answer this is. A slow server's comes when nobody waits for it any more.
Fight placeOf(int battleType) {
  const auto asked = onTheirWay<BattleRequest>();
  if (!asked.empty()) return asked.front().place;
  const Fight& latest = model<FormationModel>().fight;
  // The formation's last fight serves only if its type matches and is not one of the board's;
  // otherwise the place carries the type alone.
  return latest.type == battleType && !isOnBoard(battleType) ? latest : Fight{.type = battleType};
}

const Handles<msg::BattleResMsg> battle{[](const msg::BattleResMsg& message) {
  if (message.list().empty()) throw std::runtime_error("a battle without a fight");
  if (message.list_size() > 1) trace("of a battle's fights only the first is shown");
  BattleResList fight = readFight(message.list(0), message.type());

  fight.place = placeOf(message.type());
  // A lost fight leaves nodeId as it was.
  if (isOnBoard(fight.battleType) && fight.isWon()) model<XiaoYaoYouModel>().nodeId = 0;
  if (fight.battleType == BattleType::Tournament)  // which shows it itself
    return model<GongFuMatchModel>().startBattle(std::move(fight));
  model<FightModel>().enter(std::move(fight));
}};

const Handles<msg::BatReportResMsg> report{
    [](const msg::BatReportResMsg& message) { model<FightModel>().enter(readReport(message.json())); }};

}  // namespace
