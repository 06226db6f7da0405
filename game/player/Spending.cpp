#include "game/player/Spending.h"

#include "game/player/UserModel.h"
#include "game/ui/Alert.h"

void spendGold(const Owner& owner, int function, const std::function<int64_t()>& price,
               const std::string& question, std::function<void()> agreed) {
  const int64_t asked = price();
  if (model<UserModel>().userVo.goldCoin < asked) return alertLackOfGold(owner);
  alert(owner, question,
        {.mode = AlertMode::ReConsumeMoney,
         .functionId = function,
         .agreed = std::move(agreed),
         .holds = [price, asked] { return price() == asked; }});
}
