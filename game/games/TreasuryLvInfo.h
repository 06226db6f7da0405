#pragma once

#include "game/core/Table.h"

// A level of the treasury's card game.
struct TreasuryLvInfo : Row {
  static constexpr auto TABLE = "treasures";
  int level = column("level");
  std::string resultIcon = column("resultIcon");          // of the exit card; empty: "Icon_Coin.png"
  int drawCoin = column("drawCoin");                      // a card while coin turns are left
  std::vector<int> yuanbao = columns<int>("yuanbao", 4);  // then the 6th to the 9th card
  int resetCoin = column("resetCoin");
};
