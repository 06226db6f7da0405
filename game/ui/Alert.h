#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/Owner.h"

// The box that asks the player to confirm, or tells him a fact. There is one at a time: a fact that comes
// while one stands is told at the upper edge of the screen, a question is dropped, and whoever waits for an
// answer hears that there will be none. What has come of a wish is told in the name of mainView(), wherever
// the player is by then.
//   alert(*this, lang("home_1"));
//   alert(*this, lang("bundBattleCionGuWu"),
//         {.mode = AlertMode::ButtonOkAndCancel, .agreed = [] { ask(CheerForCoins()); }});
// Before gold is spent, spendGold() asks.

enum class AlertMode {
  ReConsumeMoney,  // gold is to be spent, and the player may wish not to be asked again
  ConsumeMoney,
  LackMoney,  // leads to the recharge
  OnlyButtonOk,
  OnlyButtonCancel,
  ConsumeMoneyOnlyBtnOk,
  ButtonOkAndCancel,
  QianBiBuZu  // coins are lacking: leads to the money tree
};

struct AlertOptions {
  AlertMode mode = AlertMode::OnlyButtonOk;
  int functionId = -1;  // what the gold is spent on; where the player is not asked any more, he has agreed
  std::function<void()> agreed, refused;
  std::function<void()> unanswered;  // it never came up, or went by itself
  bool isLock = true;                // nothing else can be touched
  // The text as it is by now. When there is none any more the box goes, and nobody has agreed.
  std::function<std::string()> follows;
};

// The text may have markup: what players typed goes into it escaped(). The box goes when its owner ends.
void alert(const Owner& owner, std::string text, AlertOptions options = {});
inline constexpr auto LACK_OF_GOLD = "goldBuyNotice";  // the text, where a room has none of its own
// The price goes into the text. 0: the server has refused something, and doesn't say what it costs.
void alertLackOfGold(const Owner& owner, int64_t price = 0, const char* text = LACK_OF_GOLD);
void alertLackOfCoins(const Owner& owner);

bool isAlertOpen();
void removeAlert();  // without an answer

// By the box, or whether to reconnect: whatever goes on by itself waits, and makes room.
bool isPlayerAsked();

// What the box has to know of the rest of the game, and whom it tells.
struct AlertLinks {
  std::function<bool(int functionId)> asksFirst = [](int) { return true; };
  std::function<void(int functionId)> askNoMore = [](int) {};
  std::function<bool()> canExchange = [] { return true; };  // the money tree is open to the player
};
AlertLinks& alertLinks();
