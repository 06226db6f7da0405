#include "engine/platform/Log.h"

#include <gtest/gtest.h>

#include <string>
#include <thread>

TEST(Log, handsEveryLineToTheListener) {
  static std::string heard;
  traceTo([](std::string_view line) { heard = line; });
  trace("the gate opens");
  traceTo(nullptr);
  trace("nobody listens");
  EXPECT_EQ(heard, "the gate opens");
}

// A listener keeps what it hears where its own thread reads it.
TEST(Log, keepsOtherThreadsFromTheListener) {
  static int lines;
  traceTo([](std::string_view) { ++lines; });
  std::thread([] { trace("a client leaves"); }).join();
  traceTo(nullptr);
  EXPECT_EQ(lines, 0);
}
