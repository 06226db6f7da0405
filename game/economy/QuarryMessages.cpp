/*
 * Copies what the server says about a dig or a choice into QuarryModel and emits QuarryDugRes. On
 * UserBaseDataChange the model also works out how many stones have come since the last one.
 */
#include "game/economy/QuarryModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "proto/item.pb.h"

namespace {

const Handles<msg::MiningResMsg> dug{[](const msg::MiningResMsg& message) {
  QuarryModel& quarry = model<QuarryModel>();
  quarry.stone = message.stone();
  quarry.multi = message.multi();
  quarry.isSelect = message.isselect() != 0;
  emit(QuarryDugRes{});
}};

}  // namespace

QuarryModel::QuarryModel() : stones_(user().strengthenStone) {
  on<UserBaseDataChange>([this](auto&) {
    const int64_t stones = user().strengthenStone;
    // exchange() stores the new total and returns the old one: 120 after 100 makes found 20, and a
    // change that leaves the stones alone makes it 0.
    found = stones - std::exchange(stones_, stones);
  });
}
