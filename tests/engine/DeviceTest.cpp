/*
 * Checks that openAddress refuses files, scripts, paths, options and an empty address.
 */
#include "engine/platform/Device.h"

#include <gtest/gtest.h>

TEST(Device, opensNothingButWebPages) {
  for (const char* address : {"file:///etc/passwd", "javascript:alert(1)", "/bin/sh", "--help", ""})
    EXPECT_FALSE(device().openAddress(address)) << address;
}
