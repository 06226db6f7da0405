#include "game/main/MainUIView.h"

#include "game/main/MainDownIconsUIView.h"
#include "game/ui/Anchors.h"

MainUIView::MainUIView(const Hidden& hidden) : View(UI_NAME) {
  for (const std::string& name : hidden)
    if (Node* part = find(name)) part->visible(false);
  anchor(con_downIcon, Anchor::BottomRight);
  con_downIcon.add<MainDownIconsUIView>(hidden);
}

std::vector<std::string> MainUIView::getLoadUIResList(std::vector<std::string> ofTheScene) {
  ofTheScene.insert(ofTheScene.end(), {"UIMain", "UIMainDownIcons"});
  return ofTheScene;
}
