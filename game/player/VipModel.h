#pragma once

#include <map>
#include <optional>

#include "game/core/Model.h"

struct ForgeSoulCountChanged {};
struct UpdateStateRes {};  // which functions ask before gold is spent
struct VipCountUpData {};  // how often any function was used today

// What the player does for gold or only so often a day. Functions are VipFunc::….
class VipModel : public Model {
 public:
  int getVipFunc(int func) const;  // uses today
  bool isHasTips(int func) const;  // asks before gold is spent
  // What so many uses more cost; nothing: they are not for sale.
  std::optional<int> calcGoldCoin(int func, int uses = 1) const;

  void addVipFunc(int func, int count) { used[func] = count; }
  std::map<int, int> funcTipMap;  // 0 asks, as does a function that is not in here

 private:
  std::map<int, int> used;
};
