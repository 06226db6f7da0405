#include "proto/connection.pb.h"
#include "tests/net/Scribble.h"
#include "tests/subjects/Playing.h"

namespace {

using AnyAnswerTest = Playing;

}  // namespace

// What a function cannot use it skips, or throws and is traced: the game goes on.
TEST_F(AnyAnswerTest, doesNoHarm) {
  Scribble scribble(1, 1'000'000);
  for (int round = 0; round < 40; ++round) {
    for (int id = 5001; id < 5200; ++id) {
      const auto message = newMessage(id);
      if (!message) continue;
      scribble.fill(*message);
      guarded("message", [&] { handle(*message); });
    }
    for (int told = 0; told < 101; ++told) {
      msg::IntResMsg news;
      scribble.fill(news);
      news.set_msgtype(told);
      guarded("message", [&] { handle(news); });
    }
    stage.pass(100ms);
  }
}
