/*
 * Keeps what each building is making and announces changes of its state. Single and listed
 * messages both go through put() into setCurrentProduct(). The state is worked out from the start
 * time, the table and the server's clock whenever it is needed; told only remembers what was last
 * announced, so that TimeUpdate can notice when time alone has moved a building on. The getters
 * for numbers give 0 when the building or the table row is unknown.
 */
#include "game/economy/ProduceModel.h"

#include <utility>
#include <vector>

#include "game/core/Bounded.h"
#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/economy/BuildingInfo.h"
#include "game/economy/ProductInfo.h"
#include "game/net/Handles.h"
#include "proto/home.pb.h"

namespace {

void put(const msg::BuildingResMsg& message) {
  // The level later serves as an index into the table's lists and the time goes into sums, so both
  // are bounded on the way in.
  model<ProduceModel>().setCurrentProduct({message.itemid(), message.productid(),
                                           upTo(MOST_LEVEL, message.level()),
                                           upTo(MOST_TIME, message.producetime())});
}

const Handles<msg::BuildingResMsg> building{put};

const Handles<msg::BuildingListResMsg> buildings{[](const msg::BuildingListResMsg& message) {
  for (const msg::BuildingResMsg& building : message.list()) put(building);
}};

}  // namespace

ProductVo::State ProductVo::state() const {
  const int64_t end = produceEndTime();
  if (!end) return State::Idle;
  // The end itself still counts as Producing: with an end of 60,000 the state turns Ready at
  // 60,001.
  return end < serverTime() ? State::Ready : State::Producing;
}

int64_t ProductVo::produceEndTime() const {
  const ProductInfo* info = table<ProductInfo>().find(productId);
  if (!produceStartTime || !info) return 0;
  // With timeUnit 600 and timeLimit 3600 the farm has its first yield 600,000 ms after the start,
  // while nongTianEndTime() gives 3,600,000 ms. The LL keeps the product from overflowing an int.
  return produceStartTime + 1000LL * (productId == FARM_PRODUCT ? info->piece() : info->timeLimit);
}

int64_t ProductVo::nongTianEndTime() const {
  const ProductInfo* info = table<ProductInfo>().find(productId);
  if (!produceStartTime || !info) return 0;
  return produceStartTime + 1000LL * info->timeLimit;
}

ProduceModel::ProduceModel() {
  on<TimeUpdate>([this](auto&) {
    // Each change is announced once, because tell() sets told to the present state and the next
    // tick finds them equal.
    for (const auto& [building, known] : products)
      if (known.told != known.product.state()) tell(building);
  });
}

const ProductVo* ProduceModel::getCurrentProduct(int building) const {
  const auto known = products.find(building);
  return known == products.end() ? nullptr : &known->second.product;
}

void ProduceModel::setCurrentProduct(const ProductVo& product) {
  // Creates the entry for a new building, which tell() needs because at() throws without one. News
  // is announced even if the state is the same, since level or product may differ.
  products[product.itemId].product = product;
  tell(product.itemId);
}

void ProduceModel::tell(int building) {
  Known& known = products.at(building);
  known.told = known.product.state();
  emit(ProductStateChange{building});
}

int ProduceModel::getCurrentProductNum(int productId, int building) const {
  const ProductInfo* info = table<ProductInfo>().find(productId);
  const ProductVo* current = getCurrentProduct(building);
  // Levels count from 1 and the list from 0, so level 3 reads entry 2.
  return info && current ? info->productNum[current->level - 1] : 0;
}

int ProduceModel::getHarvest(int building) const {
  const ProductVo* current = getCurrentProduct(building);
  const ProductInfo* info = current ? table<ProductInfo>().find(current->productId) : nullptr;
  if (!info) return 0;
  // With 100 for the whole run, timeLimit 3600 and timeUnit 600, 1,500 seconds make 2 of 6 pieces:
  // 2 * 100 / 6 gives 33.
  return info->harvest(info->productNum[current->level - 1], serverTime() - current->produceStartTime);
}

int ProduceModel::getCurrentCostNum(int productId, int building) const {
  const ProductInfo* info = table<ProductInfo>().find(productId);
  const ProductVo* current = getCurrentProduct(building);
  return info && current ? info->cost[current->level - 1] : 0;
}

int ProduceModel::getCurrentLockLevel(int building) const {
  const BuildingInfo* info = table<BuildingInfo>().find(building);
  const ProductVo* current = getCurrentProduct(building);
  // Not reduced by 1 as in the other getters: at level 3, entry 3 belongs to level 4, the next
  // one.
  return info && current ? info->unlockLevel[current->level] : 0;
}
