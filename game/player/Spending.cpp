/*
 * Asks the player before gold is spent, and tells him when he has too little. A price is a
 * function and not a number, because it can change while the question is open. spendGold reads it
 * once to compare it with his gold and to word the question, and the alert's follows reads it
 * again and gives the new wording, or an empty text when the question has to go.
 */
#include "game/player/Spending.h"

#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/MainView.h"

namespace {

// A price that no table names is the server's to tell: he is asked for gold, and not for 0.
std::string withPrice(std::string question, int64_t gold) {
  for (const std::string_view name : {"%num%", "%value%", "%price%"})
    if (const auto at = question.find(name); at != question.npos)
      question.replace(at, name.size(), gold ? std::to_string(gold) : "");
  return question;
}

}  // namespace

// A function without a price counts as 0, which withPrice turns into a question that names no
// number.
Price::Price(int function)
    : Price(function, [function] { return model<VipModel>().calcGoldCoin(function).value_or(0); }) {}
Price::Price(int function, int64_t fixed) : Price(function, [fixed] { return fixed; }) {}
Price::Price(int function, std::function<int64_t()> now) : function(function), now(std::move(now)) {}

Price Price::orElse(const char* lack) const {
  Price price = *this;
  price.lack = lack;
  return price;
}

void spendGold(const Owner& owner, const Price& price, const std::string& question,
               std::function<void()> agreed, std::function<bool()> stands) {
  const int64_t gold = price.now();
  if (user().goldCoin < gold) return alertLackOfGold(owner, gold, price.lack);
  const bool maySwitchOff = price.function != ASKED_ALWAYS;
  alert(owner, withPrice(question, gold),
        {.mode = maySwitchOff ? AlertMode::ReConsumeMoney : AlertMode::ConsumeMoney,
         .functionId = price.function,
         .agreed = std::move(agreed),
         .follows = [price, gold, question, stands = std::move(stands)] {
           const int64_t now = price.now();
           // A question for 50 stays when the price falls to 40, and goes when it rises to 60. It
           // also goes at 0, unless it was 0 from the start.
           const bool isStillFor = now == gold || (now > 0 && now < gold);
           return isStillFor && (!stands || stands()) ? withPrice(question, now) : "";
         }});
}

void tellLackOfGold(Ending how, int64_t price, const char* text) {
  if (how == Ending::Refused && !isTold(how) && user().goldCoin < price)
    alertLackOfGold(mainView(), price, text);
}
