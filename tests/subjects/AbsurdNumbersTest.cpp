#include <google/protobuf/message.h>

#include <limits>

#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Opening.h"
#include "proto/Awards.h"
#include "proto/Buildings.h"
#include "proto/VipFunc.h"
#include "proto/home.pb.h"
#include "proto/player.pb.h"
#include "tests/subjects/PlayedScreen.h"

namespace {

void fill(google::protobuf::Message& message, int number) {
  const auto& values = *message.GetReflection();
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    const auto* field = message.GetDescriptor()->field(i);
    if (field->is_repeated()) continue;
    if (field->cpp_type() == field->CPPTYPE_INT32) values.SetInt32(&message, field, number);
    if (field->cpp_type() == field->CPPTYPE_INT64) values.SetInt64(&message, field, int64_t{number} << 32);
  }
}

class AbsurdNumbers : public PlayedScreen, public testing::WithParamInterface<int> {
 protected:
  void hear(int number) {
    msg::PlayerInfoResMsg player;
    fill(player, number);
    player.set_name("关羽");
    player.set_sex("m");
    handle(player);
    msg::ConsumeListResMsg uses;
    for (int function = VipFunc::MoneyTree; function <= VipFunc::Last; ++function) {
      uses.add_list()->set_funcid(function);
      uses.mutable_list()->rbegin()->set_nowcount(number);
    }
    handle(uses);
    for (int type = Building::Coin; type <= Building::StrengthenStones; ++type) {
      msg::BuildingResMsg building;
      fill(building, number);
      building.set_itemid(type);
      building.set_productid(type == Building::Anima ? 4 : 1);
      handle(building);
    }
    msg::PropertiesResMsg gains;
    fill(gains, number);
    gains.set_type(AwardShowType::None);
    handle(gains);
  }
};

}  // namespace

// The sanitizers tell what leaves its range.
TEST_P(AbsurdNumbers, harmNoScreen) {
  hear(GetParam());
  model<UserModel>().userVo.openMainIconButtonIds.clear();
  for (int function = 1; function <= 60; ++function)
    model<UserModel>().userVo.openMainIconButtonIds.push_back(function);
  open(HOME);
  ASSERT_TRUE(comes("btn_open"));
  for (const std::string_view module : moduleNames()) {
    SCOPED_TRACE(module);
    if (!openByText(module, "1")) openByText(module);
    stage.pass(1s);
    removeAlert();
    closeModule(module);
    stage.pass(100ms);
  }
}

INSTANTIATE_TEST_SUITE_P(Ends, AbsurdNumbers,
                         testing::Values(std::numeric_limits<int>::max(), std::numeric_limits<int>::min()));
