/*
 * Checks the server from outside, through guests on real connections: logins and roles, what is on
 * disk when an answer arrives, and how it treats clients that are silent, greedy or send garbage.
 * Some handlers and a happening exist only for these tests and let them stall the server, make
 * part of its work fail or record whose turn it was. They share globals with the test's own
 * thread, so the order of locking, waiting and reading matters. Tests that crash a server or limit
 * its files start a small one beside the hosted one.
 */
#include <sys/resource.h>

#include <atomic>
#include <list>
#include <mutex>
#include <optional>

#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Friends.h"
#include "proto/battle.pb.h"
#include "proto/social.pb.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/Happenings.h"
#include "tests/server/Hosted.h"
#include "tests/subjects/SmallServer.h"

using testing::HasSubstr;

namespace {

class GameServerTest : public Hosted {
 protected:
  // Gives the server's verdict: 1 for a role that stands, 2 for a name or sex it won't take, 3 for
  // a name somebody else has, and -1 if no answer came.
  static int choose(Guest& guest, const std::string& name, const std::string& sex = "w") {
    msg::ChooseSexReqMsg wish;
    wish.set_name(name);
    wish.set_sex(sex);
    guest.send(wish);
    auto answer = guest.hear<msg::ChooseSexResMsg>();
    return answer ? answer->issuc() : -1;
  }
};

// While a test holds this, the handler below waits for it and the server gets no further, so
// requests pile up unread. The handler lets go at once when it gets the lock.
std::mutex slow;
const Answers<msg::PxgResMsg> takesItsTime{[](auto&, auto&) { std::lock_guard until(slow); }};

constexpr int ASK_WHAT_FAILS_IN_PART = 9001;
// Sends 1 before, 2 and 3 inside and 4 after a part that throws. What was sent within the part
// must be dropped with it, while the handler itself goes on.
const AnswersAsk failsInPart(ASK_WHAT_FAILS_IN_PART, [](Session& session, const msg::IntReqMsg&) {
  const auto say = [&session](int word) {
    msg::BattleOverResMsg told;
    told.set_isover(word);
    session.send(told);
  };
  say(1);
  session.world.attempt("test", [&] {
    say(2);
    say(3);
    throw std::runtime_error("test");
  });
  say(4);
});

constexpr int ASK_IN_TURN = 9002;
// Filled by the server and read by the test without a lock, which works because the test first
// waits for the answers to all 301 requests.
std::vector<int64_t> askedInTurn;  // by whom
const AnswersAsk inTurn(ASK_IN_TURN, [](Session& session, const msg::IntReqMsg&) {
  askedInTurn.push_back(session.player.id);
  session.refuse();
});

// Longer than a part of what happens by itself may last: the server lets others have their turn after it.
std::atomic<int64_t> longOneAt = Happening::NEVER;
// Due when longOneAt says so. It sets itself back to NEVER only after its sleep, so a test that
// sees NEVER again knows that it has run.
const Happening longOne(
    "takes long in a test", [](const World&) { return longOneAt.load(); },
    [](World&) {
      std::this_thread::sleep_for(10ms);
      longOneAt = Happening::NEVER;
    });

}  // namespace

TEST_F(GameServerTest, showsANewPlayerWhereToBegin) {
  Guest tom = guest();
  auto player = tom.arrive("tom");
  ASSERT_TRUE(player);
  EXPECT_EQ(player->sex(), "");
  EXPECT_EQ(player->level(), 1);
  EXPECT_EQ(player->expmax(), 100);
  EXPECT_EQ(player->zzchapterid(), 301);
  EXPECT_EQ(player->zzcurrentlyids(), "20001");
  EXPECT_THAT(player->funcids(), testing::Not(testing::Contains(9))) << "the home city opens later";
}

TEST_F(GameServerTest, whoHasNoRoleCanOnlyMakeOne) {
  Guest tom = guest(), nobody = guest();
  const int64_t id = enter(tom, "tom", "张飞");
  ASSERT_TRUE(nobody.arrive("nobody"));
  msg::FriendReqMsg wish;
  wish.set_act(FriendAction::Add);
  wish.set_fuid(id);
  // The same wish is sent before and after the role is made, so only the role can explain the
  // different answers.
  nobody.send(wish);
  EXPECT_TRUE(nobody.hear<msg::ErrorResMsg>());
  EXPECT_EQ(choose(nobody, "关羽"), 1);
  nobody.send(wish);
  EXPECT_EQ(nobody.hear<msg::ChatResMsg>()->inputmsg(), "已向张飞发出好友申请。");
}

TEST_F(GameServerTest, nobodyHearsOfAPartThatHasFailed) {
  Guest tom = guest();
  enter(tom, "tom", "张飞");
  msg::IntReqMsg ask;
  ask.set_msgtype(ASK_WHAT_FAILS_IN_PART);
  tom.send(ask);
  EXPECT_EQ(tom.hear<msg::BattleOverResMsg>()->isover(), 1);
  // A 2 here would mean that messages leave before their part has succeeded.
  EXPECT_EQ(tom.hear<msg::BattleOverResMsg>()->isover(), 4);
}

TEST_F(GameServerTest, waitsForTheGatewaysGreeting) {
  Guest tom = guest();
  ASSERT_TRUE(tom.arrive("tom"));
  ASSERT_TRUE(tom.connect());
  // Raw bytes instead of a frame. The login follows on the same connection, but only after the
  // server has answered the greeting.
  tom.say("pxg_l7_forward\r\nHost: 127.0.0.1:7111\r\n\r\n");
  ASSERT_TRUE(tom.hear<msg::PxgResMsg>());
  tom.sendLogin("tom", tom.key);
  EXPECT_TRUE(tom.hear<msg::PlayerInfoResMsg>());
}

TEST_F(GameServerTest, createsARoleOnce) {
  Guest tom = guest(), tim = guest();
  ASSERT_TRUE(tom.arrive("tom"));
  ASSERT_TRUE(tim.arrive("tim"));
  // Refused are an empty name, a space, seven Latin letters, five Chinese characters, markup and a
  // byte that is not UTF-8. Four Chinese characters pass below.
  for (std::string name : {"", "张 飞", "abcdefg", "关羽张飞赵", "<b>", "\xFF"})
    EXPECT_EQ(choose(tom, name), 2) << name;
  EXPECT_EQ(choose(tom, "张飞", "x"), 2);
  EXPECT_EQ(choose(tom, "关羽张飞"), 1);
  // The second name is confirmed but not taken: on coming back the player still has the first.
  EXPECT_EQ(choose(tom, "赵云"), 1) << "an answer may have been lost, but the role stands";
  EXPECT_EQ(choose(tim, "关羽张飞"), 3);

  auto player = tom.comeBack("tom");
  ASSERT_TRUE(player);
  EXPECT_EQ(player->name(), "关羽张飞");
  EXPECT_EQ(player->sex(), "w");
}

TEST_F(GameServerTest, leavesUnreadWhatLiesInAClosedConnection) {
  Guest tom = guest();
  enter(tom, "tom", "赵云");
  // Optional, so that the connection can be closed in the middle of the test.
  std::optional<Guest> tim(std::in_place, server->settings());
  ASSERT_TRUE(tim->arrive("tim"));
  {
    std::lock_guard isSlow(slow);
    msg::PxgResMsg work;
    work.set_sid(1);
    tom.send(work);
    // Gives the server time to get stuck in the handler. Otherwise it might read tim's wish before
    // his connection closes.
    std::this_thread::sleep_for(100ms);
    msg::ChooseSexReqMsg wish;
    wish.set_name("张飞");
    wish.set_sex("m");
    tim->send(wish);
    // When the lock is released, the server finds both the wish and the end of the connection. It
    // must drop the wish, or the name would be taken.
    tim.reset();  // he was told that the line broke
  }
  Guest ann = guest();
  ASSERT_TRUE(ann.arrive("ann"));
  EXPECT_EQ(choose(ann, "张飞"), 1) << "nobody has the name";
}

TEST_F(GameServerTest, letsOthersAskBesideWhoeverAsksWithoutEnd) {
  Guest tom = guest(), ann = guest();
  enter(tom, "tom", "赵云");
  const int64_t annId = enter(ann, "ann", "貂蝉");
  msg::IntReqMsg ask;
  ask.set_msgtype(ASK_IN_TURN);
  {
    std::lock_guard isSlow(slow);
    msg::PxgResMsg work;
    work.set_sid(1);
    tom.send(work);
    std::this_thread::sleep_for(100ms);
    for (int i = 0; i < 300; ++i) tom.send(ask);
    ann.send(ask);
    // Lets all requests arrive before the server goes on, so that it really has to choose between
    // the two guests.
    std::this_thread::sleep_for(100ms);
  }
  ASSERT_TRUE(ann.hear<msg::ErrorResMsg>());
  for (int i = 0; i < 300; ++i) ASSERT_TRUE(tom.hear<msg::ErrorResMsg>());
  // The index is the number of tom's requests handled before hers. Served strictly as they came,
  // it would be 300; if she were missing, 301.
  EXPECT_LT(std::ranges::find(askedInTurn, annId) - askedInTurn.begin(), 100);
}

TEST_F(GameServerTest, remembersPlayersWhenItStartsAgain) {
  Guest tom = guest();
  ASSERT_TRUE(tom.arrive("tom"));
  ASSERT_EQ(choose(tom, "张飞", "m"), 1);
  // Copied before open() replaces the server, so that the new one listens where tom looks for it
  // and uses the same folder.
  settings = server->settings();
  open();
  // Waits until the old connection has ended, so that coming back can only reach the new server.
  ASSERT_TRUE(tom.left());
  auto player = tom.comeBack("tom");
  ASSERT_TRUE(player) << "the key must outlive the server, or nobody could reconnect";
  EXPECT_EQ(player->name(), "张飞");
}

TEST_F(GameServerTest, givesNobodyThePlayerOfALostAccount) {
  Guest tom = guest(), tim = guest();
  const int64_t id = enter(tom, "tom", "张飞");
  settings = server->settings();
  // Stopped first, so that the account disappears between two lives of the server and not under a
  // running one.
  server.reset();
  ASSERT_TRUE(std::filesystem::remove(folder / "accounts/tom.json"));
  open();
  const auto player = tim.arrive("tim");
  ASSERT_TRUE(player);
  // The player's file is still there without its account. The id must not be handed out again, or
  // tim would get tom's role.
  EXPECT_GT(player->userid(), id);
  EXPECT_EQ(player->name(), "");
}

TEST_F(GameServerTest, confirmsOnlyWhatIsOnDisk) {
  Guest tom = guest();
  auto player = tom.arrive("tom");
  ASSERT_TRUE(player);
  const std::filesystem::path file = folder / "players" / (std::to_string(player->userid()) + ".json");
  ASSERT_EQ(choose(tom, "张飞"), 1);
  // Read right after the answer, without waiting: the file has to be written before the client is
  // told.
  EXPECT_THAT(content(file), HasSubstr("张飞"));

  msg::IntReqMsg gift;
  gift.set_msgtype(Ask::TakeGift);
  gift.add_params(GiftType::NewRole);
  gift.add_params(1);
  tom.send(gift);
  ASSERT_TRUE(tom.hear<msg::GiftResMsg>());
  EXPECT_EQ(json::parse(content(file))["purse"]["coin"], 7000);
}

TEST_F(GameServerTest, survivesItsKilling) {
  // The folder can serve only one server at a time, so the hosted one makes way.
  server.reset();
  // What a save cut short leaves behind. The next start has to clear it away.
  const auto draft = folder / "players/10001.json.draft-x1y2z3";
  std::ofstream(draft) << "{";
  // Each life makes one player and crashes as soon as the role is confirmed. The next life must
  // know that player, so life 3 looks for tom2 and then makes tom3.
  for (int life = 0; life <= 10; ++life) {
    const SmallServer mortal(folder);
    EXPECT_FALSE(std::filesystem::exists(draft));
    const auto nameOf = [](int life) { return "tom" + std::to_string(life); };
    const Settings there{.loginPort = mortal.loginPort()};
    if (life > 0) {
      EXPECT_EQ(Guest(there).arriveAgain(nameOf(life - 1))->name(), nameOf(life - 1));
    }
    Guest tom(there);
    ASSERT_TRUE(tom.arrive(nameOf(life)));
    ASSERT_EQ(choose(tom, nameOf(life)), 1);
    mortal.crash();
  }
}

// A disk that takes nothing: a folder stands where the log would. Nor does it take what happens by itself
// meanwhile, of which only a part is done.
TEST_F(GameServerTest, confirmsNothingWhileTheDiskFails) {
  Guest tom = guest();
  ASSERT_TRUE(tom.arrive("tom"));
  const auto log = folder / "unfinished.json", away = folder / "away";
  std::filesystem::rename(log, away);
  std::filesystem::create_directory(log);
  // Due at once, so that the long happening runs while the log can't be written.
  longOneAt = wallClock();
  // Waits up to about two seconds for the happening to run, then leaves the disk broken for
  // another half second before putting the log back. The thread is joined at the end of the test.
  std::jthread repair([&] {
    // It does not happen where the server waits for the disk already.
    for (int i = 0; i < 2000 && longOneAt != Happening::NEVER; ++i) std::this_thread::sleep_for(1ms);
    std::this_thread::sleep_for(500ms);
    std::filesystem::remove(log);
    std::filesystem::rename(away, log);
  });
  EXPECT_EQ(choose(tom, "张飞"), 1);
  // An answer given too early would find the folder still standing here.
  EXPECT_TRUE(std::filesystem::is_regular_file(log)) << "as soon as it works again";
}

TEST_F(GameServerTest, sharesNeitherPlayersNorPorts) {
  // The first attempt fails because the folder is in use, the second, with a folder of its own,
  // because the port is.
  EXPECT_THROW(Server{settings}, std::runtime_error);
  Folder other;
  settings.folder = other;
  settings.loginPort = server->settings().loginPort;
  EXPECT_THROW(Server{settings}, std::runtime_error);
}

TEST_F(GameServerTest, saysWhyAFolderCannotBeUsed) {
  const auto whyNot = [this] {
    try {
      // Made only for what its constructor throws. A server that does start is gone again at once,
      // and the empty text fails the checks.
      Server{settings};
    } catch (const std::runtime_error& fault) {
      return std::string(fault.what());
    }
    return std::string();
  };
  EXPECT_THAT(whyNot(), HasSubstr("another server"));
  const Folder other;
  settings.folder = other;
  std::filesystem::create_directories(other / "lock");  // as little of a file as one that nobody may write
  EXPECT_THAT(whyNot(), HasSubstr("no player can be kept"));
}

TEST_F(GameServerTest, refusesWhoHasNoKey) {
  Guest tom = guest(), thief = guest();
  ASSERT_TRUE(tom.arrive("tom"));
  ASSERT_TRUE(thief.connect());
  thief.sendLogin("tom", "guessed");
  EXPECT_TRUE(thief.hear<msg::ReLoginResMsg>());
  EXPECT_TRUE(thief.left());
  EXPECT_EQ(choose(tom, "张飞"), 1) << "tom must not notice";
}

TEST_F(GameServerTest, endsAConnectionThatSpeaksOutOfTurn) {
  Guest tom = guest();
  ASSERT_TRUE(tom.arrive("tom"));
  std::string ping = pack({12345, 18, ""});
  tom.say(ping);
  EXPECT_TRUE(tom.left());
}

TEST_F(GameServerTest, unzipsNothing) {
  Guest tom = guest();
  ASSERT_TRUE(tom.arrive("tom"));
  msg::BatReportResMsg bomb;
  bomb.set_json(std::string(4'000'000, ' '));
  // Tom has logged in already, so it is this message that costs him the connection and not a
  // missing login.
  tom.send(bomb);
  EXPECT_TRUE(tom.left());
}

TEST_F(GameServerTest, endsOnlyTheConnectionThatSendsGarbage) {
  Guest tom = guest();
  ASSERT_TRUE(tom.arrive("tom"));
  const std::string garbage[] = {std::string(8, '\0'), std::string(5000, '\xFF'),
                                 "p" + std::string(1000, 'x'), pack({1, 3, ""})};
  // Each piece goes over a connection of its own, since the first would end a shared one.
  for (const std::string& bytes : garbage) {
    Guest other = guest();
    ASSERT_TRUE(other.connect());
    other.say(bytes);
    EXPECT_TRUE(other.left()) << bytes.substr(0, 20);
  }
  Guest half = guest();
  ASSERT_TRUE(half.connect());
  half.say("GET / HTTP/1.1\r\n\r\n");  // looks like the beginning of a long frame
  // Answered while the other frame is still incomplete: waiting for its rest must not hold up
  // anybody else.
  EXPECT_EQ(choose(tom, "张飞"), 1);
}

TEST_F(GameServerTest, takesTheLatestConnectionOfAPlayer) {
  Guest tom = guest();
  ASSERT_TRUE(tom.arrive("tom"));
  Guest same = guest();
  // With the key of the first connection this is the same player, not a stranger, so the newer
  // connection wins.
  same.key = tom.key;
  ASSERT_TRUE(same.comeBack("tom"));
  EXPECT_TRUE(tom.hear<msg::ReLoginResMsg>()) << "and says why";
  EXPECT_TRUE(tom.left());
  EXPECT_EQ(choose(same, "张飞"), 1);
}

// Each file that is saved needs a descriptor, as does each client.
TEST_F(GameServerTest, savesHoweverManyIdleClientsThereAre) {
  const SmallServer small(folder / "small");
  // The limit comes after the start. With 80 idle clients against 64 descriptors, saving works
  // only if some of them are dropped.
  small.limitFiles(64);
  Guest tom({.loginPort = small.loginPort()});
  ASSERT_TRUE(tom.arrive("tom"));
  std::list<Guest> idle;
  for (int i = 0; i < 80; ++i) ASSERT_TRUE(idle.emplace_back(tom.server()).connect());
  EXPECT_EQ(choose(tom, "张飞"), 1);
  EXPECT_TRUE(Guest(tom.server()).arrive("tim")) << "they make room";
}

TEST_F(GameServerTest, takesAsManyClientsAsItMay) {
  rlimit usual{};
  getrlimit(RLIMIT_NOFILE, &usual);
  // Only the soft limit is lowered. A process may raise that again up to the hard one, which stays
  // as it was.
  const rlimit few{64, usual.rlim_max};
  setrlimit(RLIMIT_NOFILE, &few);
  const SmallServer small(folder / "small");
  // Put back as soon as the small server has started, since the test needs descriptors for its own
  // 80 connections.
  setrlimit(RLIMIT_NOFILE, &usual);
  Guest tom({.loginPort = small.loginPort()});
  ASSERT_TRUE(tom.arrive("tom"));
  std::list<Guest> idle;
  for (int i = 0; i < 80; ++i) ASSERT_TRUE(idle.emplace_back(tom.server()).connect());
  // The oldest idle client would be the first to go, so its login shows that none was dropped.
  idle.front().sendLogin("tom", tom.key);
  EXPECT_TRUE(idle.front().hear<msg::PlayerInfoResMsg>()) << "nobody had to make room";
}

TEST_F(GameServerTest, letsSilentNeighboursMakeRoom) {
  const SmallServer small(folder / "small");
  Guest tom({.loginPort = small.loginPort()});
  ASSERT_TRUE(tom.arrive("tom"));
  std::list<Guest> silent;
  for (int i = 0; i < 250; ++i) ASSERT_TRUE(silent.emplace_back(tom.server()).connect());
  Guest tim(tom.server());
  ASSERT_TRUE(tim.arrive("tim"));
  // The longest silent goes and the latest stays.
  EXPECT_TRUE(silent.front().left());
  EXPECT_TRUE(silent.back().isConnected());
  EXPECT_EQ(choose(tom, "张飞"), 1) << "whoever has logged in does not count";
}

TEST_F(GameServerTest, waitsForALoginSomeSeconds) {
  // Settings count only from the next open(), hence the restart.
  settings.loginWithin = 100ms;
  open();
  Guest tom = guest(), silent = guest(), chatty = guest();
  ASSERT_TRUE(tom.arrive("tom"));
  ASSERT_TRUE(silent.connect());
  ASSERT_TRUE(chatty.connect());
  // Chatty keeps sending but never logs in. Its messages must not extend the time it has for that.
  EXPECT_TRUE(soon([&] {
    chatty.send(msg::PingReqMsg());
    return !chatty.isConnected();
  }));
  EXPECT_TRUE(silent.left());
  EXPECT_EQ(choose(tom, "张飞"), 1);
}

TEST_F(GameServerTest, pingsAndMissesWhoeverIsSilent) {
  settings.pingEvery = 20ms;
  open();
  Guest tom = guest();
  ASSERT_TRUE(tom.arrive("tom"));
  // Ten answered rounds show that answering keeps the connection alive; only then does tom fall
  // silent.
  for (int i = 0; i < 10; ++i) {
    ASSERT_TRUE(tom.hear<msg::PingResMsg>());
    tom.send(msg::PingReqMsg());
  }
  EXPECT_TRUE(tom.left()) << "nobody has answered the last pings";
}

TEST_F(GameServerTest, hostsManyPlayersAtOnce) {
  std::vector<std::unique_ptr<Guest>> guests;
  for (int i = 0; i < 12; ++i) {
    guests.push_back(std::make_unique<Guest>(server->settings()));
    ASSERT_TRUE(guests.back()->arrive("guest" + std::to_string(i)));
  }
  // Roles are chosen only after all twelve have arrived, so that they are connected at the same
  // time.
  for (int i = 0; i < 12; ++i) EXPECT_EQ(choose(*guests[i], "a" + std::to_string(i)), 1);
}
