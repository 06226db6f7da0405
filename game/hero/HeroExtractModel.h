#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/core/Model.h"
#include "game/core/ServerTime.h"
#include "proto/Heroes.h"

struct GetHeroSuccess {};  // a search has ended

// What a search for heroes has found.
struct HeroExtractVo {
  int type = 0;    // LotteryPrize::…
  int itemid = 0;  // a hero, who may stand for the souls of one that the player has, or a material
  int itemcount = 0;
  bool isHighlighted = false;
  int star = 0;
};

class HeroExtractModel : public Model {
 public:
  HeroExtractModel();

  SearchKind latest = SearchKind::Coins;  // what the player has searched with last
  std::vector<HeroExtractVo> seekFruitList;
  int freeCoin = 0;  // searches
  int freeYuanbao = 0;
  std::optional<int64_t> freeCoinTime;  // the server's clock in ms, 0 for whoever never had one; none: untold
  std::optional<int64_t> freeYuanbaoTime;

  // Then a search may be free or not, as the server decides.
  bool isUntold() const { return !freeCoinTime; }
  bool isCoinFree() const { return freeCoin > 0 && hasCome(freeCoinTime); }
  bool isYuanbaoFree() const { return hasCome(freeYuanbaoTime); }
  bool isFree() const { return isCoinFree() || isYuanbaoFree(); }

 private:
  static bool hasCome(const std::optional<int64_t>& time) { return time && *time <= serverTime(); }

  bool wasFree_ = false;  // a second ago
};
