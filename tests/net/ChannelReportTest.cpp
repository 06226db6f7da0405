/*
 * Checks the reports about players and their chat that go to a channel's HTTP address, here the
 * loopback server. Nothing may leave before the report is opened, and afterwards each request has
 * to carry the expected signature without giving away the signing key.
 */
#include "game/net/ChannelReport.h"

#include "tests/net/Online.h"

using testing::HasSubstr;

namespace {

const ReportedPlayer zhaoYun{.server = 7, .level = 12, .name = "赵云", .sex = "m"};

class ChannelReportTest : public Online {
 protected:
  void SetUp() override {
    channelReport() = {.address = "http://127.0.0.1:" + std::to_string(server.port()) + "/api",
                       .gameKey = "k",
                       .signingKey = "secret"};
  }

  std::string request() {
    std::string heard;
    // A request may arrive in pieces, so this gathers them until the signature shows up and then
    // takes whatever still follows.
    soon([&] { return (heard += server.heard()).find("sign=") != std::string::npos; });
    return heard + silence();
  }
};

}  // namespace

TEST_F(ChannelReportTest, IsSilentUntilItIsOpened) {
  reportPlayer(zhaoYun);
  reportChat(zhaoYun, ReportedChannel::World, "hello");
  EXPECT_EQ(silence(), "");
}

TEST_F(ChannelReportTest, SignsWhatItTells) {
  channelReport().open = true;
  reportPlayer(zhaoYun);
  const std::string player = request();
  EXPECT_THAT(player, HasSubstr("POST /api/player "));
  EXPECT_THAT(player, HasSubstr("server_id=S7"));
  EXPECT_THAT(player, HasSubstr("sign=7445352f80ce98741fe63ed68a5bbefd"));
  EXPECT_THAT(player, testing::Not(HasSubstr("secret")));

  // The fake server serves one client at a time, so the next request needs the old connection
  // gone.
  server.hangUp();
  // The time is pinned for the chat report so that its signature can be compared with a constant.
  driveWallClock([] { return 1'700'000'000'999; });
  reportChat(zhaoYun, ReportedChannel::World, "hello");
  EXPECT_THAT(request(), HasSubstr("sign=a2d57c82d00dac65a20dc2bad759de98"));
  driveWallClock({});
}
