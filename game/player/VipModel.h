#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/core/Model.h"
#include "game/player/VipInfo.h"

struct ForgeSoulCountChanged {};
struct UpdateStateRes {};  // which functions ask before gold is spent
struct VipCountUpData {};  // how often any function was used today

// What the player does for gold or only so often a day. Functions are VipFunc::….
class VipModel : public Model {
 public:
  int getVipFunc(int func) const;  // uses today
  // Uses left today, of those that the player's VIP level allows. Below 0 when that has been higher.
  int usesLeft(int func, int VipInfo::*most) const;
  bool canRise(int VipInfo::*most) const;  // a higher VIP level allows more
  // For whoever has none left: a text that advises a higher VIP level, unless none allows more.
  std::string whyNoneLeft(const char* advice, int VipInfo::*most) const;
  bool isHasTips(int func) const;  // asks before gold is spent
  // Whether they do is the player's choice, and counts before the server has heard of it.
  void askBeforeSpending(bool asks, const std::vector<int>& functions);
  void addFuncTip(int func, int tip);  // what the server says of it
  // What so many uses more cost; nothing: they are not for sale.
  std::optional<int> calcGoldCoin(int func, int uses = 1) const;

  void addVipFunc(int func, int count) { used[func] = count; }
  int showLv = 1;                 // the level whose privileges the player looks at
  std::map<int, int> funcTipMap;  // 0 asks, as does a function that is not in here

 private:
  std::map<int, int> used;
};
