#pragma once

#include <vector>

#include "engine/controls/Scroller.h"
#include "game/formation/LineUpDraft.h"

// All heroes of the player, to be put on the field by a tap, and a place to take one off it.
class PartnerListView : public Scroller {
 public:
  static constexpr int TAKE_DOWN = 0;
  PartnerListView(const LineUpDraft& draft, std::function<void(int heroId)> tapped);

  void refresh();  // who stands on the field is dimmed where he is
  void changed();  // somebody has come up or gone
  void follow();   // or joined the player, or left him
  void opened();
  const Node* firstFree();  // null: everybody stands on the field

 private:
  struct Entry {
    int heroId;
    bool isUpBattle = false;
  };
  void callRoll();
  void sort();
  void makeCells();
  void show();

  const LineUpDraft& draft_;
  std::function<void(int)> tapped_;
  std::vector<Entry> entries_;             // as they are shown
  bool isSort_ = true, wasOpened_ = true;  // at first, too
};
