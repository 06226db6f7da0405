#include "game/city/Harvest.h"

#include "engine/scene/Stage.h"
#include "game/economy/ProduceModel.h"

namespace {

struct HarvestBuilding {
  int building;
  auto message() const { return request(Ask::Harvest, {building}); }
  bool isAnswer(const msg::BuildingResMsg& state) const { return state.itemid() == building; }
};

}  // namespace

void harvest(int building) {
  ask(stage(), HarvestBuilding{building},
      [building, amount = model<ProduceModel>().getHarvest(building)](Ending how) {
        emit(Harvested{building, how == Ending::Answered ? amount : 0});
      });
}
