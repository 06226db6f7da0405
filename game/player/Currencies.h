#pragma once

#include "game/award/AwardInfo.h"
#include "game/player/UserVo.h"
#include "proto/Awards.h"
#include "proto/player.pb.h"

// What the player has in plain numbers: where a gain and he himself have it, and how the server tells the
// change and, at a login, the whole. Experience has a rule of its own.
struct CurrencyRow {
  int kind;  // AwardKind::…
  int AwardInfo::*gain;
  int64_t UserVo::*amount;
  int32_t (msg::PropertiesResMsg::*change)() const;
  int32_t (msg::PlayerInfoResMsg::*total)() const;
  bool (msg::PlayerInfoResMsg::*isTold)() const;
};

#define CURRENCY(kind, gain, amount, field)                                            \
  {                                                                                    \
    AwardKind::kind, &AwardInfo::gain, &UserVo::amount, &msg::PropertiesResMsg::field, \
        &msg::PlayerInfoResMsg::field, &msg::PlayerInfoResMsg::has_##field             \
  }
inline constexpr CurrencyRow CURRENCIES[] = {
    CURRENCY(Coin, coin, coin, coin),
    CURRENCY(Gold, goldCoin, goldCoin, yuanbao),
    CURRENCY(Anima, anima, anima, anima),
    CURRENCY(Peach, peach, peach, peach),
    CURRENCY(Prestige, prestige, prestige, prestige),
    CURRENCY(BattleSoul, battleSoul, battleSoul, battlesoul),
    CURRENCY(HeroSoul, heroSoul, heroSoul, herosoul),
    CURRENCY(BlueSoul, generalSoulBlue, blueSoul, bluesoul),
    CURRENCY(PurpleSoul, generalSoulPurple, purpleSoul, purplesoul),
    CURRENCY(OrangeSoul, generalSoulOrange, orangeSoul, orangesoul),
    CURRENCY(WuSoul, wuSoul, wuSoul, wusoul),
    CURRENCY(StrengthenStone, strengthenStone, strengthenStone, strengthenstone),
    CURRENCY(Merit, minStone, minStone, minstone),
    CURRENCY(Hoe, hoe, hoe, hoe),
    CURRENCY(Piece1, piece1, piece1, piece1),
    CURRENCY(Piece2, piece2, piece2, piece2),
};
#undef CURRENCY
