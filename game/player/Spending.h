#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/Owner.h"
#include "game/net/Questions.h"
#include "game/ui/Alert.h"

inline constexpr int ASKED_ALWAYS = -1;

// What gold is asked for: a function of VipFunc, about which the player may wish to hear no more questions.
struct Price {
  int function;
  std::function<int64_t()> now;
  const char* lack = LACK_OF_GOLD;  // what he reads who has less

  Price(int function);  // of its next use
  Price(int function, int64_t fixed);
  Price(int function, std::function<int64_t()> now);
  Price orElse(const char* lack) const;
};

// The one way to spend gold. The player is asked before, and who has too little is led to the recharge. In
// the question, %num%, %value% or %price% is the price; when that falls, so do the words, and when it rises
// the question goes: he has not agreed to another one. So it does when it no longer stands.
//   spendGold(*this, price, lang("production_4"), [=] { hurryUp(house); }, [=] { return isBusy(house); });
void spendGold(const Owner& owner, const Price& price, const std::string& question,
               std::function<void()> agreed, std::function<bool()> stands = {});

// Whoever has agreed twice may have had gold for one: he reads so when the other is refused.
void tellLackOfGold(Ending how, int64_t price, const char* text = LACK_OF_GOLD);

// For what is just asked of the server. While that is on its way, the player isn't asked for gold once more:
// he would have it by the time that he agrees, and pay for another one.
//   spendGold(*this, VipFunc::BuyPalaceAttempt, lang("digongxiaof"), BuyAttempts());
template <class Deed>
requires requires(const Deed& deed) { deed.message(); }
void spendGold(const Owner& owner, const Price& price, const std::string& question, const Deed& deed,
               std::function<bool()> stands = {}) {
  const std::string wish = deed.message().SerializeAsString();
  for (const Deed& other : onTheirWay<Deed>())
    if (other.message().SerializeAsString() == wish) return;
  const std::function<void()> agreed = [deed, gold = price.now(), lack = price.lack] {
    ask(model<Questions>(), deed, [gold, lack](Ending how) { tellLackOfGold(how, gold, lack); });
  };
  spendGold(owner, price, question, agreed, std::move(stands));
}
