#pragma once

#include "game/core/Table.h"
#include "proto/Treasury.h"

// A house of the treasury.
struct TreasuryLvInfo : Row {
  static constexpr auto TABLE = "treasures";
  static constexpr bool AS_IN_FILE = true;
  int level = column("level");
  std::string resultIcon = column("resultIcon");     // of the way out; empty: "Icon_Coin.png"
  int drawCoin = column("drawCoin");                 // a card while coins pay for it
  Listed<int> yuanbao = columns<int>("yuanbao", 4);  // then the 6th to the 9th card
  int resetCoin = column("resetCoin");               // other cards
  // Our server's alone: what the cards bring, AwardKind::… and how much.
  Listed<ItemCount> cards = column("cards");

  // Of the next card after so many: coins first, then gold.
  int priceAfter(int turned) const {
    if (turned < CARDS_FOR_COINS) return drawCoin;
    const auto place = static_cast<size_t>(turned - CARDS_FOR_COINS);
    return place < yuanbao.size() ? yuanbao[place] : 0;
  }
};
