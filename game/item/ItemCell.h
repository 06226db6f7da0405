#pragma once

#include "engine/controls/Button.h"
#include "game/item/ItemFace.h"

class ItemCell;

// What hangs from the finger.
struct LiftedItem {
  ItemVo item;
  ItemCell& from;
};

// A place of one thing, in a bag or on a hero. A tap selects the thing; a finger that rests on it lifts it
// off.
class ItemCell : public Node {
 public:
  ItemCell();

  void show(const ItemVo& place);  // its signalId is -1 when nothing lies there
  const ItemVo& place() const { return place_; }
  bool isEmpty() const { return place_.signalId < 0; }

  // To a place that a lifted thing was let go over. It is not to be seen here until the server has decided.
  void send(const ItemVo& lifted, int container, int cell);

 private:
  void mark();
  void follow(const Touch& touch);
  void carryOff(const Touch& touch);
  void look();

  ItemVo place_{.signalId = -1};
  Button& frame_;
  Node& thing_;
  Node& glow_;
  ItemFace* face_ = nullptr;
  bool isHeld_ = false, isCarried_ = false, isSent_ = false;
};
