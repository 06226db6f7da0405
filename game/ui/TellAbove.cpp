#include "game/ui/TellAbove.h"

#include <cmath>

#include "game/ui/FloatingNotices.h"
#include "game/ui/MainView.h"

void tellAbove(const std::string& text) {
  constexpr float TOP = 6;
  Node& notice = floatAlert(mainView().topLayer, text);
  notice.position(std::round((stage().width() - notice.width()) / 2), TOP);
}
