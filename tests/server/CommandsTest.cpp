/*
 * Sends a tester's question and a console command to a server that refuses both, then starts it
 * again with takesCommands set and sees the question obeyed.
 */
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Chat.h"
#include "proto/social.pb.h"
#include "tests/server/Hosted.h"

using CommandsTest = Hosted;

TEST_F(CommandsTest, obeyTestersOnlyWhereTheSettingsAllowIt) {
  Guest tom = guest();
  enter(tom, "tom", "关羽");
  msg::IntReqMsg coins;
  coins.set_msgtype(Ask::Test);
  coins.add_params(AwardKind::Coin);
  coins.add_params(5);
  tom.send(coins);
  EXPECT_TRUE(tom.hear<msg::ErrorResMsg>());
  msg::ChatReqMsg silence;
  silence.set_channel(ChatChannel::Console);
  silence.set_sender(0);
  silence.set_code(ChatCode::Block);
  silence.set_content("关羽");
  tom.send(silence);
  EXPECT_TRUE(tom.hear<msg::ErrorResMsg>());

  // Keeps the running server's settings and changes one. The restart breaks tom's connection, so
  // he has to come back before he asks again.
  settings = server->settings();
  settings.takesCommands = true;
  open();
  ASSERT_TRUE(tom.comeBack("tom"));
  tom.send(coins);
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), 5);
}
