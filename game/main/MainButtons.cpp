#include "game/main/MainButtons.h"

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
