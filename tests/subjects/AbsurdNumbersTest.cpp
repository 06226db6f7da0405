/*
 * Feeds the screens and models numbers from the ends of their range and tables without rows, to
 * see that nothing breaks. One fixture fills server messages with such a number, hands them to the
 * models and then opens the modules one after another. The same walk is done in a child process
 * whose tables are cut down to their first line. The last test tells single models a number and
 * reads back what they hold, to see where it is believed and where it is bounded.
 */
#include <google/protobuf/message.h>

#include <cstdlib>
#include <filesystem>
#include <limits>

#include "game/campaign/StorylineMapInfo.h"
#include "game/games/TreasuryModel.h"
#include "game/growth/HeroUpStarInfo.h"
#include "game/hero/HeroExtractModel.h"
#include "game/hero/HeroModel.h"
#include "game/item/ItemModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/training/GongxunModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Opening.h"
#include "proto/Awards.h"
#include "proto/Buildings.h"
#include "proto/Items.h"
#include "proto/VipFunc.h"
#include "proto/battle.pb.h"
#include "proto/campaign.pb.h"
#include "proto/hero.pb.h"
#include "proto/home.pb.h"
#include "proto/item.pb.h"
#include "proto/player.pb.h"
#include "proto/welfare.pb.h"
#include "tests/TestFolder.h"
#include "tests/subjects/PlayedScreen.h"
#include "tests/subjects/Playing.h"

namespace {

// Goes through the fields by reflection, so a new number in a message is filled without a change
// here; strings, lists, enums and nested messages stay as they are. A 64-bit field gets the number
// moved up by 32 bits: the smallest int becomes -2^63, the smallest 64-bit value there is, and 1
// becomes 4,294,967,296.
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
  // What has to keep its meaning is set after fill, which would overwrite it: the kind of
  // building, its product and the type of the gains.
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

  // Tries a module with the text 1 first, and without a text if that does not open it. Alert and
  // module are removed before the next one comes, and the trace names the module in whatever
  // fails.
  void openAll() {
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
};

}  // namespace

// The sanitizers tell what leaves its range.
TEST_P(AbsurdNumbers, harmNoScreen) {
  hear(GetParam());
  openAll();
}

INSTANTIATE_TEST_SUITE_P(Ends, AbsurdNumbers,
                         testing::Values(std::numeric_limits<int>::max(), std::numeric_limits<int>::min()));

// Each has its first line, and nobody else's rows. In a process of its own: a table is read once.
TEST(EmptyTables, harmNoScreen) {
  // This style starts the test program anew for the child, so no table that an earlier test has
  // read is there already.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  // Made by hand and not by the test framework, so it defines TestBody, calls SetUp itself and
  // keeps away from GetParam, for it has no parameter.
  struct Screens : AbsurdNumbers {
    void TestBody() override {
      SetUp();
      hear(1);
      openAll();
    }
  };
  const auto look = [] {
    const TestFolder folder;
    for (const auto& table : std::filesystem::directory_iterator(PROJECT_ROOT "/assets/tables")) {
      const std::string whole = readWhole(table.path()).value();
      folder.write("tables/" + table.path().filename().string(), whole.substr(0, whole.find('\n') + 1));
    }
    checkTables();  // reads them all, before the screens bring their own
    Screens().TestBody();
    // Expectations that fail in the child don't reach the parent by themselves: they become exit
    // code 1 here, and the parent asks for 0.
    std::_Exit(testing::Test::HasFailure());
  };
  EXPECT_EXIT(look(), testing::ExitedWithCode(0), "");
}

namespace {

// What the models hold after a server has told them so much.
int levelOfMagicWeapon(int told) {
  msg::MagicStageResMsg weapon;
  weapon.set_signalid(7);
  weapon.set_level(told);
  handle(weapon);
  return model<ItemModel>().magicWeapons.find(7)->level;
}

int cellInBag(int told) {
  msg::ItemInfoResMsg item;
  item.set_signalid(7);
  item.set_containerid(Bag::Equip);
  item.set_containerindex(told);
  handle(item);
  return model<ItemModel>().getItem(7)->containerIndex;
}

// There must be an item before it can be moved, so it is put into cell 0 first.
int cellAfterMove(int told) {
  cellInBag(0);
  msg::ItemMoveResMsg moves;
  moves.add_itemmove()->set_signalid(7);
  moves.mutable_itemmove(0)->set_tocontainerid(Bag::Equip);
  moves.mutable_itemmove(0)->set_tocontainerindex(told);
  handle(moves);
  return model<ItemModel>().getItem(7)->containerIndex;
}

// The stars are the second number of the text: told 3, it is [1,3].
int starsOfHero(int told) {
  msg::HeroListResMsg heroes;
  heroes.add_hero()->set_id(4);
  heroes.mutable_hero(0)->set_train("[1," + std::to_string(told) + "]");
  handle(heroes);
  return model<HeroModel>().getHeroVo(4)->star;
}

int starsOfFind(int told) {
  msg::HeroLotteryResMsg finds;
  finds.add_result()->set_star(told);
  handle(finds);
  return model<HeroExtractModel>().seekFruitList.at(0).star;
}

int house(int told) {
  msg::TreasureResMsg treasury;
  treasury.set_level(told);
  handle(treasury);
  return model<TreasuryModel>().nowLv;
}

// Needs at least 1: the text has one comma fewer than the number told and then a 4, so 16 puts the
// guard behind fifteen commas. 0 means that no guard was taken in.
int seatOfGuard(int told) {
  msg::SkyGodResMsg field;
  field.set_center(std::string(static_cast<size_t>(told) - 1, ',') + "4");
  handle(field);
  const auto& guards = model<GongxunModel>().pointInfos.back().enemies;
  return guards.empty() ? 0 : guards.front().position;
}

int mapAtLogin(int told) {
  msg::PlayerInfoResMsg player;
  player.set_zzchapterid(told);
  handle(player);
  return model<UserModel>().userStorylineVo.storylineMapId;
}

}  // namespace

// Other servers know more levels, maps and cells than these tables, or fewer.
TEST_F(Playing, aServerIsBelievedWithinReason) {
  const int firstMap = table<StorylineMapInfo>()[0].mapId,
            lastMap = table<StorylineMapInfo>().highest().mapId;
  // Some numbers are pulled to the nearest bound, as house 11 to 10 and map 999 to the last map. A
  // cell too far away becomes -1 instead, and a guard on seat 17 is left out.
  const struct {
    int (*hear)(int told);
    int told, held;
  } cases[] = {{levelOfMagicWeapon, 0, 1},
               {levelOfMagicWeapon, 9, 9},
               {cellInBag, 2'000'000'000, -1},
               {cellInBag, 99, 99},
               {cellAfterMove, 1'000'000, -1},
               {starsOfHero, 2'000'000'000, TOP_STAR},
               {starsOfHero, 3, 3},
               {starsOfFind, 2'000'000'000, TOP_STAR},
               {house, 0, 1},
               {house, 11, 10},
               {seatOfGuard, 16, 16},
               {seatOfGuard, 17, 0},
               {mapAtLogin, 0, firstMap},
               {mapAtLogin, 999, lastMap}};
  // The cases run on the same models, so what one leaves behind is there for the next.
  for (int number = 0; const auto& [hear, told, held] : cases)
    EXPECT_EQ(hear(told), held) << "case " << number++ << ", told " << told;
}
