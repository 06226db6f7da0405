#pragma once

#include <cstdint>
#include <map>

#include "game/core/Model.h"

struct ProductStateChange {
  int itemId;  // Building::…
};

// What a building of the home city makes. Times are the server's, in ms.
struct ProductVo {
  static constexpr int FARM_PRODUCT = 4;  // harvested in steps
  enum class State { Idle, Producing, Ready };

  int itemId = 0;  // Building::…
  int productId = 0;
  int level = 0;  // of the building
  int64_t produceStartTime = 0;

  State state() const;
  int64_t produceEndTime() const;   // something can be harvested; 0 nothing is being made
  int64_t nongTianEndTime() const;  // the farm gives no more
};

class ProduceModel : public Model {
 public:
  ProduceModel();

  const ProductVo* getCurrentProduct(int building) const;
  void setCurrentProduct(const ProductVo& product);

  // With the building as it is now.
  int getCurrentProductNum(int productId, int building) const;
  int getHarvest(int building) const;  // what it gives now
  int getCurrentCostNum(int productId, int building) const;
  int getCurrentLockLevel(int building) const;  // the player's for the building's next level, 0 it has none

 private:
  struct Known {
    ProductVo product;
    ProductVo::State told;
  };
  void tell(int building);

  std::map<int, Known> products;
};
