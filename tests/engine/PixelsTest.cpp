/*
 * Reads picture sizes from hand-written PNG and JPEG heads, and expects no answer where the head
 * is cut short, unknown or malformed.
 */
#include "engine/render/Pixels.h"

#include <gtest/gtest.h>

namespace {

using namespace std::string_literals;

TEST(Pixels, aHeadTellsTheSize) {
  // The s suffix keeps the zero bytes, which would end a plain C string.
  const std::string png = "\x89PNG\r\n\x1A\n\0\0\0\rIHDR\0\0\x75\x30\0\0\0\x09"s;
  const std::string comment = "\xFF\xFE\0\x04xy"s, frame = "\xFF\xC2\0\x11\x08\x01\x02\x03\x04"s;
  EXPECT_EQ(sizeInHead(png), (Size{30000, 9}));
  // A JPEG frame names its height before its width.
  EXPECT_EQ(sizeInHead("\xFF\xD8" + comment + frame), (Size{0x304, 0x102}));
  for (const std::string& unclear : {""s, "GIF89a"s, png.substr(0, 23), "\xFF\xD8"s + comment,
                                     "\xFF\xD8\xFF"s + frame, "\xFF\xD8x"s + frame})
    EXPECT_FALSE(sizeInHead(unclear)) << unclear;
}

}  // namespace
