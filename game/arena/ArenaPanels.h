#pragma once

#include "game/arena/ArenaModel.h"

// What the arena opens over its scene, whose module loads their layouts. Each goes with the scene.

// Asks whether to fight him. Whoever has to rest, or has fought often enough today, is first offered what he
// lacks.
void challenge(const Owner& scene, const ArenaVo& rival);

std::string awardOf(int rank);                     // of an evening, in words
std::string ranksOf(const ArenaAwardInfo& award);  // "第11~20名"

void openDailyAwards(const Owner& scene);  // of the last evenings
void openAwardTable(const Owner& scene);   // what each rank brings
void openRecords(const Owner& scene);      // how the player's fights went
