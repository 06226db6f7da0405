/*
 * Keeps the state of the palace's boxes by floor and starts the fight at the point nodeId.
 */
#include "game/training/DiGongModel.h"

#include "game/campaign/InstanceModel.h"
#include "game/core/Cell.h"
#include "game/core/Json.h"
#include "game/formation/FormationModel.h"
#include "game/training/DiGongPointInfo.h"
#include "proto/Battle.h"
#include "proto/Palace.h"

void DiGongModel::setBoxes(std::string_view json) {
  const Json states = readJson(json);
  if (!states.is_object()) return;
  // Floors that aren't named keep the state they had.
  for (const auto& [floor, state] : states.items())
    boxes[Cell(floor)] = static_cast<int>(numberIn(states, floor));
}

int DiGongModel::canBoxState(int floor) const {
  // With passLevel 5, floor 5 is out of reach and floor 4 isn't. A floor within reach that the
  // server hasn't named can be opened.
  if (passLevel <= floor) return PalaceBox::OutOfReach;
  const auto box = boxes.find(floor);
  return box == boxes.end() ? PalaceBox::CanOpen : box->second;
}

void DiGongModel::enterFight() const {
  // A point missing from the table still gives a fight, with no name and level 0.
  const auto* point = table<DiGongPointInfo>().find(nodeId);
  model<FormationModel>().fight = {.type = BattleType::Palace,
                                   .stronghold = nodeId,
                                   .strongholdName = point ? point->pointName : "",
                                   .pointLevel = point ? point->pointLevel : 0,
                                   .battleMapUrl = "ZD_DiGongChangJing.jpg"};
  if (playsForTesting())
    sendTestBattle();
  else
    sendBattle(BattleType::Palace, {nodeId});
}
