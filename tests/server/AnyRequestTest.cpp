/*
 * Sends arbitrary requests from a rich player and from a bare one, and checks that the server goes
 * on answering, that the rich one's file can be loaded again and that the other's does not grow. A
 * request for a role follows each burst, and its answer shows that the burst has been dealt with.
 */
#include "proto/Items.h"
#include "proto/Messages.h"
#include "tests/net/Scribble.h"
#include "tests/server/Playing.h"

namespace {

using AnyRequestTest = Playing;

}  // namespace

// Whoever owns something of everything asks for whatever there is, and for what there is not.
TEST_F(AnyRequestTest, doesNoHarm) {
  json items;
  for (int type = ItemType::Weapon; type <= ItemType::Gem; ++type)
    for (int row = 1; row <= 4; ++row) {
      const int bag = type == ItemType::Gem        ? Bag::Gem
                      : type == ItemType::Talisman ? Bag::Talisman
                                                   : Bag::Equip;
      // Rows stop at 4, so type * 10 + row is a different number for each item: type 3 in row 2
      // gives 32.
      const int number = type * 10 + row;
      items.push_back({{"id", number}, {"type", type}, {"row", row}, {"container", bag}, {"cell", number}});
    }
  // With each of these currencies at its largest 32-bit value, gaining even 1 would pass the
  // limit.
  json purse;
  for (const char* currency : {"coin", "gold", "anima", "peach", "prestige", "battleSoul", "heroSoul",
                               "blueSoul", "purpleSoul", "orangeSoul", "wuSoul", "strengthenStone", "merit",
                               "hoe", "gemFragments", "gemEssence", "magicFragments"})
    purse[currency] = INT32_MAX;
  play({{"level", 60},
        {"vipLevel", 10},
        {"purse", purse},
        {"items", items},
        {"heroes", {{{"id", ROLE_HERO}}, {{"id", 1}}}}});

  Scribble scribble(1, INT32_MAX);
  for (int round = 0; round < 40; ++round) {
    for (int id = 2; id < 24; ++id) {
      const auto message = newMessage(id);
      if (!message || message->GetTypeName() == "msg.UserLoginReqMsg") continue;
      scribble.fill(*message);
      guarded("scribble", [&] { tom.send(*message); });  // some cannot be written
    }
    for (int what = 0; what < 130; ++what) {
      msg::IntReqMsg wish;
      scribble.fill(wish);
      // Set after the filling, which may have changed it, so that each round asks for all of 0 to
      // 129.
      wish.set_msgtype(what);
      tom.send(wish);
    }
    msg::ChooseSexReqMsg role;
    role.set_name("张飞");
    role.set_sex("m");
    tom.send(role);
    ASSERT_TRUE(tom.hear<msg::ChooseSexResMsg>()) << "still there after round " << round;
  }
  open();
  EXPECT_TRUE(tom.comeBack("tom")) << "and the player's file can be read";
}

// Each answer writes the player's whole record: who could swell his own would slow down everybody.
TEST_F(AnyRequestTest, leavesNothingBehindThatGrows) {
  play({});
  int number = 1'000'000;
  msg::ChooseSexReqMsg role;  // is answered when all that is behind it
  role.set_name("张飞");
  role.set_sex("m");
  const auto sizeAfterAskingForNothing = [&] {
    constexpr int TIMES = 20;
    for (int what = 0; what < 130; ++what) {
      for (int i = 0; i < TIMES; ++i, ++number) ask(what, {number, number, number});
      tom.send(role);
      EXPECT_TRUE(tom.hear<msg::ChooseSexResMsg>()) << what;
    }
    return content(folder / "players/10001.json").size();
  };
  const size_t before = sizeAfterAskingForNothing();
  // The first burst may leave what a player can have once. The second brings 2600 requests with
  // new numbers, still seven digits long, so longer numbers cannot explain a growth.
  EXPECT_LT(sizeAfterAskingForNothing(), before + 100);
}
