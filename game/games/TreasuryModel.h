#pragma once

#include <string>
#include <vector>

#include "game/award/ItemShowVo.h"
#include "game/core/Model.h"

struct TreasuryStateRes {};

struct TreasuryCardVo : ItemShowVo {
  static constexpr int EXIT = 999;  // its id

  bool isGained = false;  // it was turned
  int position = 0;       // 0 to 8
};

enum class TreasuryGamePhase {
  Show,    // all cards lie face up
  NoExit,  // they were shuffled, and the way out is not found yet
  Exited
};

// A climb through levels: on each, one of nine cards is the way out.
class TreasuryModel : public Model {
 public:
  static constexpr int FRESH_DEAL = 5, FREE_LIVES = 2;

  int nowLv = 1;
  bool islevelup = false;               // until the scene has shown it
  int moneyGame = 0;                    // cards that can still be turned for coins
  std::vector<TreasuryCardVo> cardVos;  // of a fresh deal all, later those that were turned
  void setLevel(int level);

  // The player sees the cards of a deal once: then they are shuffled, on this device for good.
  TreasuryGamePhase findGamePhase(bool shuffled = false) const;

  // The next card.
  int getGameCost() const;
  bool isPaidWithGold() const { return moneyGame <= 0; }

  int getResetCardsCost() const;
  int restFreeLife() const;  // fresh starts today
  int restGoldCoinLife() const;
  std::string nowExitResName() const;

  void cardReq(int position) const;  // unless one is being turned
  void gameReset() const;            // another deal
  void upLv() const;
  void reset(bool withGold) const;  // from the first level on
};

// What the player has won at the cards: added silently, or shown.
void realizeAward();
void realizeGemAward();
