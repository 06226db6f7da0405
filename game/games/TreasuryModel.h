#pragma once

#include <string>
#include <vector>

#include "game/award/ItemShowVo.h"
#include "game/core/Model.h"
#include "proto/Treasury.h"

struct TreasuryStateRes {};  // the server has told where the player stands, and what he has turned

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

// A journey through ten houses: in each, one of nine cards is the way out.
class TreasuryModel : public Model {
 public:
  int nowLv = 1;                        // the house
  bool islevelup = false;               // until the scene has shown it
  int moneyGame = 0;                    // cards that can still be turned for coins
  std::vector<TreasuryCardVo> cardVos;  // of a fresh deal all, later those that were turned
  TreasuryGamePhase gamePhase = TreasuryGamePhase::Show;
  void setLevel(int level);
  bool isFresh() const { return moneyGame == CARDS_FOR_COINS; }

  // The player sees the cards of a house once: then they are shuffled, on this device for good.
  TreasuryGamePhase findGamePhase(bool shuffled = false);

  // The next card.
  int getGameCost() const;
  bool isPaidWithGold() const { return moneyGame <= 0; }

  int getResetCardsCost() const;
  int restFreeLife() const;  // fresh starts today
  int restGoldCoinLife() const;
  std::string nowExitResName() const;

  // What the player asks for, one thing after the other. While he waits for an answer, nothing else is sent.
  bool isWaiting() const;
  void cardReq(int position);
  void gameReset();  // another deal
  bool isDealing() const;
  void upLv();
  void reset(bool withGold);  // from the first house on

 private:
  template <class Question>
  void askOnce(const Question& question);
};

// What the player has won at the cards: added silently, or shown.
void realizeAward();
void realizeGemAward();
