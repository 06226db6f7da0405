#include "game/growth/HeroTrainInfo.h"

template const Table<HeroTrainInfo>& table();  // the server alone asks for it
