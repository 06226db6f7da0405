/*
 * Checks the envelope around each message: two bytes of length, four of check value, two of
 * message number, then the body. Packing is compared byte by byte, and cutting has to cope with a
 * stream that arrives in arbitrary pieces.
 */
#include "proto/Frame.h"

#include <gtest/gtest.h>

#include "tests/net/Hex.h"

TEST(Frame, CarriesTheCheckOfEverySecondByte) {
  struct {
    uint32_t count;
    int id;
    std::string body, frame;
  } cases[] = {
      {7, 18, "", "00 08 00 00 00 07 00 12"},
      {5, 3, "08 20", "00 0A 00 00 00 0D 00 03 08 20"},
      {1, 3, "08 96 01 10 96 01", "00 0E FF FF FF A0 00 03 08 96 01 10 96 01"},
      {INT32_MAX, 3, "01 00", "00 0A 80 00 00 00 00 03 01 00"},
  };
  for (const auto& [count, id, body, frame] : cases)
    EXPECT_EQ(hex(pack({checkValue(count, bytes(body)), id, bytes(body)})), frame);
}

TEST(Frame, HasALongestLength) {
  // The length includes the head of eight bytes, so this body just fits and one more byte doesn't.
  const std::string body(LONGEST_FRAME - 8, 'x');
  FrameCutter cutter;
  cutter.add(pack({0, 5001, body}));
  EXPECT_EQ(cutter.next()->body, body);
  EXPECT_THROW(pack({0, 5001, body + "x"}), std::length_error);
}

TEST(FrameCutter, GivesFramesOutAsTheyGetWhole) {
  const std::string two = pack({1, 5051, "a"}) + pack({2, 5013, "bc"});
  FrameCutter cutter;
  std::string got;
  for (const char byte : two) {
    cutter.add({&byte, 1});
    while (const auto frame = cutter.next()) got += std::to_string(frame->id) + frame->body + " ";
  }
  EXPECT_EQ(got, "5051a 5013bc ");
}

TEST(FrameCutter, RefusesALengthThatNoFrameHas) {
  // The two length bytes are enough to refuse a frame. Anything below 8 couldn't even hold the
  // head.
  for (const char* head : {"00 00", "00 07", "FF FF"}) {
    FrameCutter cutter;
    cutter.add(bytes(head));
    EXPECT_THROW(cutter.next(), std::runtime_error) << head;
  }
}
