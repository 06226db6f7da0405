#pragma once

#include "game/core/Table.h"

// What a VIP level allows. All but the first four are counts for one day.
struct VipInfo : Row {
  static constexpr auto TABLE = "vip";
  int level = column("level");
  int needPayAmount = column("needPayAmount");  // all recharges together
  int gift = column("gift");                    // an award
  int offLineHour = column("offLineHour");      // seconds, whatever its name says
  int moneyTreeNum = column("moneyTreeNum");
  int offerUpFreeNum = column("offerUpFreeNum");  // the adviser's studies with peaches
  int offerUpYBNum = column("offerUpYBNum");      // … and with gold
  int msCollectNum = column("msCollectNum");      // merit field
  int moraleBuyNum = column("moraleBuyNum");
  int hoeBuyNum = column("hoeBuyNum");
  int goldHoeBuyNum = column("goldHoeBuyNum");
  int ugBuyNum = column("ugBuyNum");  // underground palace
  int arenaBuyNum = column("arenaBuyNum");
  int bossBuyTimes = column("bossBuyTimes");
  int goldMineTimes = column("goldMineTimes");
  int treasuresLifeNum = column("treasuresLifeNum");
  int zillBuyEnergy = column("zillBuyEnergy");  // board game
  int zillBuyTele = column("zillBuyTele");
  int exp2soul = column("exp2soul");
  int purpleSoul = column("purpleSoul");                // free purple soul trainings
  int refreshVehicleNum = column("refreshVehicleNum");  // free cart refreshes
  int buyTransRob = column("buyTransRob");
  int buyTransFood = column("buyTransFood");
  int slEnergyBuyNum = column("slEnergyBuyNum");  // training mode
};
