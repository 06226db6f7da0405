/*
 * Plays out many days of study with an adviser, copying the player back out of the world after
 * each request so that the next day builds on his progress.
 */
#include "proto/Ask.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "tests/server/OwnWorld.h"
#include "tests/server/Prepared.h"

namespace {

class AdviserTest : public OwnWorld {
 protected:
  // With pages alone, as often as he may.
  int levelAfter(int days, int vipLevel) {
    constexpr int ID = 10001, PLENTY = 100;
    Player player = prepared("champion");
    player.id = ID;
    player.vipLevel = vipLevel;
    player.adviser = {};
    for (int day = 0; day < days; ++day) {
      player.purse.peach = PLENTY;
      player.today.uses.clear();
      world->settle(player);
      msg::IntReqMsg study;
      study.set_msgtype(Ask::OfferToAdviser);
      study.add_params(1);
      // Goes on until a request leaves the peaches unchanged; starting at 101 against a purse of
      // 100 lets the first one through.
      for (int peaches = PLENTY + 1; std::exchange(peaches, player.purse.peach) != player.purse.peach;) {
        EXPECT_TRUE(world->act("test", [&] { answer(world->session(ID), study); }));
        player = *world->known(ID);
      }
    }
    return player.adviser.level;
  }
};

}  // namespace

TEST_F(AdviserTest, halfAYearOfStudiesLeadsToHisFiftiethLevel) {
  dice().seed(1);
  EXPECT_GE(levelAfter(165, 0), 50);
  EXPECT_LT(levelAfter(40, 10), 50) << "there is something left to learn";
}
