#include "engine/platform/Log.h"

#include <gtest/gtest.h>

#include <string>

TEST(Log, handsEveryLineToTheListener) {
  static std::string heard;
  traceTo([](std::string_view line) { heard = line; });
  trace("the gate opens");
  traceTo(nullptr);
  trace("nobody listens");
  EXPECT_EQ(heard, "the gate opens");
}
