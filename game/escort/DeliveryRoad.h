#pragma once

#include <array>
#include <map>

#include "game/escort/DeliveryCar.h"
#include "game/ui/DragScrollSprite.h"

// The road with all its carts, which the player drags to and fro. Where a cart is follows from when it set
// off.
class DeliveryRoad : public DragScrollSprite {
 public:
  DeliveryRoad();

  static std::vector<std::string> pictures();  // of the road and its carts
  void showOwnCar();

 private:
  static constexpr int TRACKS = 5;

  void refresh();
  void addCar(const CurrentDeliveryVo& cart);
  void drive();

  std::array<Node*, TRACKS> tracks_;
  std::map<int64_t, DeliveryCar*> cars_;  // by owner
};
