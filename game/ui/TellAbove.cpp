#include "game/ui/TellAbove.h"

#include <algorithm>
#include <cmath>

#include "game/ui/Alert.h"
#include "game/ui/FloatingNotices.h"
#include "game/ui/MainView.h"

void tellAbove(const std::string& text) {
  constexpr float TOP = 6;
  Node& notice = floatAlert(mainView().topLayer, text);
  notice.position(std::round((stage().width() - notice.width()) / 2), TOP);
}

void tellOutcome(const std::string& text) {
  std::string inOneLine = text;
  std::ranges::replace(inOneLine, '\n', ' ');
  alert(mainView(), text, {.unanswered = [inOneLine] { tellAbove(inOneLine); }});
}
