#pragma once

#include "game/campaign/InstanceDataMotor.h"
#include "game/campaign/InstanceModel.h"
#include "game/formation/FormationModel.h"

// Who holds a point of the open map, what he guards, and the way into the fight.
void openEnemyInfoPanel(const InstancePointData& point);

// What the player can do there now: FightEnable::….
int enableOf(const InstancePointData& point);

// The fight that awaits him there, with the soldiers that he will meet.
Fight fightAt(const InstancePointData& point);
