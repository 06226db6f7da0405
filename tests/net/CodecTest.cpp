/*
 * Checks how messages turn into bytes and back: the exact wire form, which input is refused and
 * with what words, and the compression of battle reports. Most cases spell out protobuf bytes in
 * hex, where a tag is the field number times eight plus the wire type. The last test compares the
 * numbers written in the .proto files with those the program can look up.
 */
#include "proto/Codec.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <set>

#include "proto/Zip.h"
#include "proto/battle.pb.h"
#include "proto/connection.pb.h"
#include "proto/formation.pb.h"
#include "tests/net/Hex.h"

using testing::ElementsAre;
using testing::ThrowsMessage;

namespace {

constexpr int INT_REQ = 3;

msg::IntReqMsg intReq(const std::string& hex) {
  // The cast to a reference throws if another type comes out, and the copy outlives the pointer
  // that decode returns.
  return dynamic_cast<const msg::IntReqMsg&>(*decode(INT_REQ, bytes(hex)));
}

}  // namespace

TEST(Codec, WritesEachNumberOfAListByItself) {
  msg::IntReqMsg request;
  EXPECT_EQ(hex(encode(request)), "08 00") << "a number that must be there and is not set";

  request.set_msgtype(2);
  request.add_params(1);
  request.add_params(20001);
  // The tag 10 stands before each number instead of once before a packed block. 20001 takes three
  // bytes: 0x21 + (0x1C << 7) + (1 << 14) = 33 + 3584 + 16384.
  EXPECT_EQ(hex(encode(request)), "08 02 10 01 10 A1 9C 01");
}

TEST(Codec, RefusesToWriteWithoutANeededText) {
  EXPECT_THAT([] { encode(msg::PayReqMsg()); },
              ThrowsMessage<std::runtime_error>("Bad data format: PayReqMsg.token is not set."));

  // The missing field sits in a list entry, so the check has to go down into nested messages, and
  // the error names the inner type.
  msg::ZhenfaResMsg inner;
  inner.add_list()->set_id(1);
  EXPECT_THAT([&] { encode(inner); },
              ThrowsMessage<std::runtime_error>("Bad data format: Zhenfa.position is not set."));
}

TEST(Codec, ReadsListsInBothForms) {
  // 12 04 opens a packed block of four bytes with 1 and 20001, and 10 05 adds a single 5 to the
  // same list.
  EXPECT_THAT(intReq("08 02 12 04 01 A1 9C 01 10 05").params(), ElementsAre(1, 20001, 5));
}

// 3A 01 78 is field 7 with the text "x". It survives the round trip but moves behind the known
// fields.
TEST(Codec, KeepsWhatItDoesNotKnow) { EXPECT_EQ(hex(encode(intReq("3A 01 78 08 02"))), "08 02 3A 01 78"); }

TEST(Codec, AcceptsMissingFields) { EXPECT_FALSE(intReq("").has_msgtype()); }

TEST(Codec, RefusesWhatIsNoMessage) {
  // In order: a field given twice, the same inside a nested message, a group, a tag without a
  // value, a text shorter than its length, a number longer than the ten bytes a varint may have,
  // and field number 0.
  struct {
    int id;
    std::string body, why;
  } cases[] = {
      {INT_REQ, "08 02 08 03", "IntReqMsg.msgType cannot be set twice."},
      {5001, "08 01 12 04 38 01 38 01", "OnceBattleRes.bt cannot be set twice."},
      {INT_REQ, "0B 0C", "IntReqMsg has a field of an unknown kind."},
      {INT_REQ, "08", "IntReqMsg breaks off."},
      {INT_REQ, "1A 05 61", "IntReqMsg breaks off."},
      {INT_REQ, "08 FF FF FF FF FF FF FF FF FF FF 01", "IntReqMsg breaks off."},
      {INT_REQ, "00 00", "IntReqMsg can't be read."},
  };
  for (const auto& [id, body, why] : cases)
    EXPECT_THAT([&] { decode(id, bytes(body)); },
                ThrowsMessage<std::runtime_error>("Bad data format: " + why));
  // An unknown number is no error: the caller gets null and can skip the message.
  EXPECT_EQ(decode(4999, "anything"), nullptr);
}

TEST(Codec, ZipsReportsAlone) {
  msg::BatReportResMsg report;
  report.set_json(std::string(200'000, ' ') + "{}");
  const std::string body = encode(report);
  EXPECT_LT(body.size(), 1000);
  EXPECT_EQ(dynamic_cast<const msg::BatReportResMsg&>(*decode(5058, body)).json(), report.json());
  // Half a stream, bytes that are no gzip, and 64 MiB packed into little all have to throw instead
  // of giving a partial report.
  EXPECT_THROW(decode(5058, body.substr(0, body.size() / 2)), std::runtime_error);
  EXPECT_THROW(decode(5058, "no gzip"), std::runtime_error);
  EXPECT_THROW(decode(5058, zip(std::string(64 << 20, 'x'))), std::runtime_error) << "a bomb";
}

// A new file of messages is easily forgotten in the list that the numbers are found by.
TEST(Messages, AreFoundByTheNumberInTheirFile) {
  std::set<int> ids;
  for (const auto& file : std::filesystem::directory_iterator(PROJECT_ROOT "/proto")) {
    if (file.path().extension() != ".proto") continue;
    std::ifstream text(file.path());
    for (std::string line; std::getline(text, line);) {
      const size_t at = line.find("option (id) = ");
      // 14 is the length of the searched text, and stoi stops at the semicolon behind the number.
      if (at != std::string::npos) ids.insert(std::stoi(line.substr(at + 14)));
    }
  }
  // The set swallows duplicates, so two messages with one number also make this count fail. It has
  // to be raised with each new message.
  EXPECT_EQ(ids.size(), 133);
  for (const int id : ids) {
    const auto message = newMessage(id);
    ASSERT_NE(message, nullptr) << id;
    EXPECT_EQ(idOf(*message), id);
  }
}
