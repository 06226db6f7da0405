#pragma once

#include "game/item/ItemCell.h"

struct StartDragTalism {};  // something of a bag hangs from the finger

// A cell of the talisman screen's bags. What a hero wears, or a talisman holds, comes off when it is let go
// here.
class HufuListItemRender : public ItemCell {
 public:
  HufuListItemRender();

 private:
  void receive(const LiftedItem& lifted);
  void lifted() override { emit(StartDragTalism{}); }
  void pointed(bool now) override;
};

// A hero: whether he is in the line-up, and whether he wears a talisman. One that is let go over him he puts
// on.
class HeroListItemRender : public Node {
 public:
  HeroListItemRender();
  void show(int heroId);
  void selected(bool selected);

 private:
  void mark();

  int heroId_ = 0;
  Button& frame_;
  Node &face_, &glow_, &img_zhenshangzi_, &img_lanbs_;
};
