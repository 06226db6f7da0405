#pragma once

// The icons of what can be gained: Bonus.bonusIds names them, and the texts awardTipsInfo_… explain them.
enum class Icon {
  None = 0,
  Anima = 1,
  BingShuCanJuan = 2,
  Coin = 3,
  Exp = 4,
  GoldCoin = 5,
  GoldHoe = 6,
  Hoe = 7,
  MinStone = 8,
  Prestige = 9,
  StrengthenStone = 10,
  LanHunQiu = 11,
  HongHunQiu = 12,
  ChengHunQiu = 13,
  SuiPian = 14,
  JingHua = 15,
  Gongxun = 16,
  BattleSoul = 17,
  Piece1 = 18,
  Piece2 = 19,
  WuSoul = 20,
  JiangHunShi = 21,
  ZhanDouLi = 22
};
