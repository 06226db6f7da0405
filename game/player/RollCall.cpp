#include "game/player/RollCall.h"

#include <utility>

#include "game/player/UserModel.h"

bool RollCall::isDue() {
  const int now = model<UserModel>().logins;
  return std::exchange(login_, now) != now;
}
