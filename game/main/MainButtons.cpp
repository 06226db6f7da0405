#include "game/main/MainButtons.h"

#include <algorithm>

#include "game/player/UserModel.h"

bool isButtonOpen(std::string_view btn) {
  const MainIconButtonInfo* info = getMainIconButtonInfoByButtonName(btn);
  const auto& open = model<UserModel>().userVo.openMainIconButtonIds;
  return !info || (info->ifOpen && std::ranges::count(open, info->id));
}

Wait<> announced(const MainIconButtonInfo& button) {
  return Wait<>([&button](const Owner& wait, const std::function<void()>& go) {
    on<OpenFunctionIconOver>(wait, [&button, go](const OpenFunctionIconOver& over) {
      if (over.id == button.id) go();
    });
    bool isTaken = false;
    emit(OpenFunctionIcon{button, isTaken});
    if (!isTaken) go();
  });
}
