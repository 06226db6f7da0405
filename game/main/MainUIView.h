#pragma once

#include <string>
#include <vector>

#include "game/ui/View.h"

// Elements of the main screen that a scene does without.
using Hidden = std::vector<std::string>;

class MainDownIconsUIView;

// The controls that lie over the city and the maps: the way to nearly every feature. Each scene has its own.
class MainUIView : public View {
  static constexpr auto UI_NAME = "UIMain";
  ELEMENT(Button, btn_chat);
  ELEMENT(Node, con_userInfo);
  ELEMENT(Node, con_upIcon);
  ELEMENT(Node, con_downIcon);

 public:
  explicit MainUIView(const Hidden& hidden = {});
  void foldIcons();             // those of the lower bar, which would hide what happens below them
  void foldRow();               // only those at the foot: the way out stays
  void moveNotices(Point way);  // to where the scene has nothing to tap
  void moveTask(Point way);     // nor anything to read

  // The layouts that a scene's module loads for it, with the scene's own.
  static std::vector<std::string> getLoadUIResList(std::vector<std::string> ofTheScene = {});

 private:
  void move(std::string_view part, Point way);

  Ref<MainDownIconsUIView> downIcons_;
};

// What scenes of a single feature keep of it: the lower bar, without the ways into the campaign's lists, and
// without what the scene names itself.
class MiniMainUI : public MainUIView {
 public:
  explicit MiniMainUI(const Hidden& more = {"btn_chat"});
};
