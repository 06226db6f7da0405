#include "game/player/Spending.h"

#include "game/player/UserModel.h"
#include "game/ui/Alert.h"

void spendGold(const Owner& owner, int function, int64_t price, const std::string& question,
               std::function<void()> agreed) {
  if (model<UserModel>().userVo.goldCoin < price) return alertLackOfGold(owner);
  alert(owner, question,
        {.mode = AlertMode::ReConsumeMoney, .functionId = function, .agreed = std::move(agreed)});
}
