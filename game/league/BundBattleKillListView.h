#pragma once

#include <vector>

#include "game/ui/View.h"

// Who in the player's league has won most duels this evening.
class BundBattleKillListView : public View {
  static constexpr auto UI_NAME = "UIBundBattleKill";
  ELEMENT(Node, img_jisha);
  ELEMENT(Node, con_list);

 public:
  BundBattleKillListView();
  void setView();

 private:
  struct Row {
    Label &name, &kills;
  };
  std::vector<Row> rows_;
};
