/*
 * Checks how times are written and dates read, how text is trimmed, and how a language table fills
 * its placeholders.
 */
#include "game/core/Format.h"

#include <gtest/gtest.h>

#include "engine/platform/Time.h"
#include "game/core/Language.h"

namespace {

TEST(Format, times) {
  // These are 90061 whole seconds: hours go on past 24, and the 999ms left over are dropped.
  EXPECT_EQ(msToNormativeString(90'061'999), "25:01:01");
  EXPECT_EQ(getTimeStrFromSecond(125, "mm:ss"), "02:05");
  EXPECT_EQ(getTimeStrFromSecond(3'725, "h时m分ss秒"), "01时02分05秒");
}

TEST(Format, readsADateInTheDevicesTimeZone) {
  // The zone is 480 minutes ahead of UTC, so half past eight there is 0:30 UTC, 30 minutes after
  // the epoch.
  driveWallClock([] { return int64_t{0}; }, std::chrono::minutes(480));
  EXPECT_EQ(getTimerFromStr("1970/1/1/8/30"), 30 * 60'000);
  EXPECT_EQ(getTimerFromStr("1970/1/1/9"), 60 * 60'000);
  EXPECT_EQ(getTimerFromStr("1970/1"), -1);
  EXPECT_EQ(getTimerFromStr("soon"), -1);
  driveWallClock(nullptr);
}

TEST(Format, trims) {
  EXPECT_EQ(trim(" \t赵 云\r\n"), "赵 云");
  EXPECT_EQ(trim(" "), "");
}

TEST(Language, fillsPlaceholders) {
  ASSERT_TRUE(readLanguage("<lang id='zh'><text id='price'>花费%value%元宝，100%有效，%who%</text></lang>"));
  EXPECT_EQ(lang("price", {{"value", 20}}), "花费20元宝，100%有效，%who%");
  EXPECT_EQ(lang("price", {{"value", 2.5}, {"who", "主公"}}), "花费2.5元宝，100%有效，主公");
  EXPECT_EQ(lang("unknown"), "");
  EXPECT_FALSE(readLanguage("not a table"));
  ASSERT_TRUE(readLanguage("\xEF\xBB\xBF<lang id='zh'>\r\n<text id='greeting'>主公</text>\r\n</lang>"));
  // Neither the failed read nor the second table has taken away the first one's texts.
  EXPECT_NE(lang("price"), "");
}

}  // namespace
