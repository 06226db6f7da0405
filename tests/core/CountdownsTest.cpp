/*
 * Checks that a countdown lives and ends with its own owner, runs on in the background and falls
 * silent when dropped.
 */
#include "game/core/Countdowns.h"

#include "tests/engine/OnStage.h"

namespace {

TEST_F(OnStage, aCountdownIsNotTouchedByTheEndOfAnotherOwner) {
  Node &battle = stage.root().add(), &connection = stage.root().add();
  int over = 0, ticks = 0;
  startCountdown(battle, "anger", 5, [&] { over += 100; });
  startCountdown(
      connection, "ping", 5, [&] { ++over; }, [&] { ++ticks; });
  startCountdown(connection, "ping", 1, [&] { over += 10; });  // it counts already
  battle.remove();
  stage.background(true);
  stage.pass(400ms);
  // A count lasts 100ms, so five are over after 500ms and not yet after 400.
  EXPECT_EQ(over, 0);
  stage.pass(100ms);
  EXPECT_EQ(over, 1);
  EXPECT_EQ(ticks, 5);
  EXPECT_FALSE(countsDown("ping"));

  startCountdown(connection, "ping", 2, [&] { ++over; });
  dropCountdown("ping");
  stage.pass(1s);
  EXPECT_EQ(over, 1);
}

}  // namespace
