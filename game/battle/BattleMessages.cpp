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

const Handles<msg::BattleResMsg> battle{[](const msg::BattleResMsg& message) {
  if (message.list().empty()) throw std::runtime_error("a battle without a fight");
  if (message.list_size() > 1) trace("of a battle's fights only the first is shown");
  BattleResList fight = readFight(message.list(0), message.type());

  const auto asked = onTheirWay<BattleRequest>();  // this is the answer to the first of them
  fight.place = asked.empty() ? Fight{.type = message.type()} : asked.front().place;
  if (isOnBoard(fight.battleType) && fight.isWon()) model<XiaoYaoYouModel>().nodeId = 0;
  if (fight.battleType == BattleType::Tournament)  // which shows it itself
    return model<GongFuMatchModel>().startBattle(std::move(fight));
  model<FightModel>().enter(std::move(fight));
}};

const Handles<msg::BatReportResMsg> report{
    [](const msg::BatReportResMsg& message) { model<FightModel>().enter(readReport(message.json())); }};

}  // namespace
