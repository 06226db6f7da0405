/*
 * Tests what two connected players notice of each other: chat, friendship, blocking, profiles and
 * testers' commands. The fixture brings Tom and Ann into one server and keeps their ids; the
 * static helpers only send a request, and each test then waits for the answer at whichever guest
 * should get it, often an error to the sender.
 */
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Chat.h"
#include "proto/player.pb.h"
#include "proto/social.pb.h"
#include "tests/server/Hosted.h"

using testing::HasSubstr;

namespace {

// Two players who can see each other.
class OthersTest : public Hosted {
 protected:
  OthersTest() {
    tomId = enter(tom, "tom", "关羽");
    annId = enter(ann, "ann", "貂蝉");
  }

  static void act(Guest& guest, int action, int64_t other, const std::string& name = "") {
    msg::FriendReqMsg wish;
    wish.set_act(action);
    wish.set_fuid(other);
    // Without a name the list stays empty, and the other is found by his id alone.
    if (!name.empty()) wish.add_strparams(name);
    guest.send(wish);
  }

  // To the console.
  static void order(Guest& guest, int code, const std::string& name) {
    msg::ChatReqMsg line;
    line.set_channel(ChatChannel::Console);
    line.set_sender(0);
    line.set_code(code);
    line.set_content(name);
    guest.send(line);
  }
  // Does not wait for an answer, since that is an error or new properties depending on the
  // settings.
  static void want(Guest& guest, int kind, int amount) {
    msg::IntReqMsg ask;
    ask.set_msgtype(Ask::Test);
    ask.add_params(kind);
    ask.add_params(amount);
    guest.send(ask);
  }

  static void say(Guest& guest, int channel, const std::string& words, int64_t receiver = 0) {
    msg::ChatReqMsg line;
    line.set_channel(channel);
    line.set_sender(0);
    line.set_receiver(receiver);
    line.set_content(words);
    guest.send(line);
  }

  Guest tom = guest(), ann = guest();
  int64_t tomId, annId;
};

}  // namespace

TEST_F(OthersTest, hearWhatIsSaid) {
  say(tom, ChatChannel::World, "天下大势");
  const auto heard = ann.hear<msg::ChatResMsg>();
  EXPECT_EQ(heard->inputmsg(), "天下大势");
  EXPECT_THAT(heard->appenddata(0), HasSubstr("关羽")) << "whoever the client says it is";

  say(ann, ChatChannel::Private, "嘘", tomId);
  EXPECT_TRUE(tom.hear<msg::ChatResMsg>());
  EXPECT_EQ(tom.hear<msg::ChatResMsg>()->appenddata_size(), 2);
  // Nobody has the id 1, and the one who wrote is told so.
  say(ann, ChatChannel::Private, "嘘", 1);
  EXPECT_TRUE(ann.hear<msg::ErrorResMsg>());
  say(ann, ChatChannel::World, std::string(101, 'x'));
  EXPECT_TRUE(ann.hear<msg::ErrorResMsg>());
}

TEST_F(OthersTest, becomeFriendsWhenBothWantIt) {
  act(tom, FriendAction::Accept, annId);
  EXPECT_TRUE(tom.hear<msg::ErrorResMsg>()) << "nobody has asked";
  // The name decides here; the 1 is no player's id.
  act(tom, FriendAction::AddByName, 1, "貂蝉");
  EXPECT_EQ(ann.hear<msg::FriendPopupResMsg>()->reqlist(0).userid(), tomId);
  act(ann, FriendAction::Accept, tomId);
  EXPECT_EQ(tom.hear<msg::FriendPopupResMsg>()->list(0).userid(), annId);

  act(ann, FriendAction::Block, tomId);
  const auto change = tom.hear<msg::FriendPopupResMsg>();
  EXPECT_EQ(change->action(0).action(), 0) << "the friendship is over";
  // Tom gets his usual answer although Ann has blocked him. That his wish never reached her shows
  // only in her own lists below.
  act(tom, FriendAction::Add, annId);
  EXPECT_TRUE(tom.hear<msg::FriendActionMsg>());
  act(ann, FriendAction::Open, 1);
  std::unique_ptr<msg::FriendPopupResMsg> lists;
  // Messages with actions tell of single changes and may still be waiting from before. The first
  // one without any brings the full lists; the loop also ends if none comes.
  do lists = ann.hear<msg::FriendPopupResMsg>();
  while (lists && lists->action_size());
  ASSERT_TRUE(lists);
  EXPECT_EQ(lists->reqlist_size(), 0);
  EXPECT_EQ(lists->blocklist_size(), 1);
}

TEST_F(OthersTest, showTheirProfile) {
  act(tom, FriendAction::Profile, annId);
  const auto profile = tom.hear<msg::RolerInfoResMsg>();
  EXPECT_EQ(profile->name(), "貂蝉");
  EXPECT_EQ(profile->herolist_size(), 1);
  EXPECT_GT(profile->f(), 0);
}

TEST_F(OthersTest, obeyTestersWhereTheSettingsAllowIt) {
  want(tom, AwardKind::Coin, 5);
  EXPECT_TRUE(tom.hear<msg::ErrorResMsg>());
  order(tom, ChatCode::Block, "貂蝉");
  EXPECT_TRUE(tom.hear<msg::ErrorResMsg>());

  // Starts from the running server's settings and changes one of them. The new server knows no
  // connections, so both guests have to come back before they can ask for anything.
  settings = server->settings();
  settings.takesCommands = true;
  open();
  ASSERT_TRUE(tom.comeBack("tom"));
  ASSERT_TRUE(ann.comeBack("ann"));
  want(tom, AwardKind::Coin, 5);
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), 5);
  order(tom, ChatCode::Block, "貂蝉");
  want(tom, AwardKind::Coin, 5);
  ASSERT_TRUE(tom.hear<msg::PropertiesResMsg>()) << "by then it is so";
  // The console has silenced Ann, so the error goes to her.
  say(ann, ChatChannel::World, "有人吗");
  EXPECT_TRUE(ann.hear<msg::ErrorResMsg>());
}
