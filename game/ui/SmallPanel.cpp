#include "game/ui/SmallPanel.h"

#include "game/ui/Modules.h"

void openSmallPanel(std::string text, std::function<void()> pressed) {
  open(COMMON_SMALL_PANEL, std::make_shared<const SmallPanelText>(std::move(text), std::move(pressed)));
}
