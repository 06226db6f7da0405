#pragma once

#include "game/core/Table.h"

// An award item that is no currency.
struct PropertiesItem {
  int id = 0;    // weapons and armour: their level; other items: their signalId
  int type = 0;  // ItemType::…
  int count = 0;
};

// A bundle of rewards, and what the server says the player has gained or spent. What it does not change is 0.
struct AwardInfo : Row {
  static constexpr auto TABLE = "awardInfo";
  int id = column("id");
  int exp = column("exp");
  int anima = column("anima");  // provisions
  int coin = column("coin");
  int goldCoin = column("goldCoin");
  int battleSoul = column("battleSoul");
  int generalSoulBlue = column("generalSoulBlue");
  int generalSoulPurple = column("generalSoulPurple");
  int generalSoulOrange = column("generalSoulOrange");
  int hoe = column("hoe");
  int minStone = column("minStone");
  int peach = column("peach");
  int prestige = column("prestige");
  int strengthenStone = column("strengthenStone");
  int piece1 = column("piece1");  // the same as gemFragment
  int piece2 = column("piece2");  // the same as gemEssence
  int gemFragment = column("gemFragment");
  int gemEssence = column("gemEssence");
  std::string item1 = column("item1");  // pictures of single items, "0" for none
  std::string item2 = column("item2");
  std::string item3 = column("item3");
  int heroSoul = column("heroSoul");
  Listed<ItemCount> heroItems = column("heroItems");  // star-up materials

  // Only the server's gains have these. Levels are new values.
  int number = 0;    // in the order in which they came
  int showType = 0;  // AwardShowType::…
  int currentLv = 0;
  int currentExp = 0;
  int prestigeLevel = 0;
  int wuSoul = 0;
  std::vector<PropertiesItem> otherItems;
};
