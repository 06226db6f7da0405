/*
 * Declares the label that follows a currency, and pairs each amount in UserVo with the icon that
 * floats beside its changes.
 */
#pragma once

#include "engine/controls/Label.h"
#include "game/player/UserVo.h"
#include "game/ui/NumberHelp.h"

struct Currency {
  int64_t UserVo::*amount;
  Icon icon;
};

// Lets a label follow what the player has of a currency. Gains rise from it.
//   MoneyUnit coins{lb_qianbi, MoneyUnit::COIN};
class MoneyUnit : public Lease {
 public:
  static constexpr Currency COIN{&UserVo::coin, Icon::Coin};
  static constexpr Currency GOLDCOIN{&UserVo::goldCoin, Icon::GoldCoin};
  static constexpr Currency BATTLE_SOUL{&UserVo::battleSoul, Icon::BattleSoul};
  static constexpr Currency PIECE1{&UserVo::piece1, Icon::Piece1};
  static constexpr Currency PIECE2{&UserVo::piece2, Icon::Piece2};
  static constexpr Currency STRENGTHEN_STONE{&UserVo::strengthenStone, Icon::StrengthenStone};
  static constexpr Currency GONGXUN{&UserVo::minStone, Icon::Gongxun};
  static constexpr Currency WUHUN{&UserVo::wuSoul, Icon::WuSoul};
  static constexpr Currency ZHANDUOLI{&UserVo::fightForce, Icon::ZhanDouLi};

  // By default a gain floats and a loss only changes the text.
  struct Floats {
    bool falls = false, rises = true;
  };
  enum class Digits { Few, All };  // 27万, or as it is
  // Passes Floats() on from here because compilers such as GCC and Clang refuse it as a default
  // argument, while the class that holds its member initialisers is still incomplete.
  MoneyUnit(Label& label, const Currency& currency) : MoneyUnit(label, currency, Floats()) {}
  MoneyUnit(Label& label, const Currency& currency, Floats floats, Digits digits = Digits::Few);

 private:
  void refresh();
  int64_t now() const;

  Label& label_;
  Currency currency_;
  Floats floats_;
  Digits digits_;
  // The amount at the last refresh. It must stay below currency_, which now() reads while this is
  // being initialised.
  int64_t last_;
};
