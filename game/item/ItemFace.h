#pragma once

#include <memory>

#include "engine/scene/Node.h"
#include "game/item/ItemVo.h"

// A thing of the player as it lies in cells and slots: its picture and what has become of it, "+12", the star
// of a magic weapon with its number, the mark of a talisman that holds gems.
class ItemFace : public Node {
 public:
  static constexpr float SIDE = 72;  // of the cell around it
  static constexpr float PICTURE = 55;
  explicit ItemFace(const ItemVo& item);

  void lift(bool lifted);  // larger, and nothing but the picture

 private:
  Node& picture_;
  Node& marks_;
};

// In the colour of the stage that this level of a magic weapon belongs to.
std::unique_ptr<Node> makeStar(int level);
