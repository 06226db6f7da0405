/*
 * Plays friendships through between guests on a running server: a guest sends a friend action, and
 * the test reads what reaches either side as list changes, whole lists, notices or errors. Reading
 * uses messages up, so the order of the reads belongs to each test, and the next message often
 * proves that nothing came before it. Days pass only by moving the shared clock, and what the
 * server starts with has to be set before it is opened.
 */
#include "proto/Chat.h"
#include "proto/Friends.h"
#include "server/World.h"
#include "tests/server/Neighbours.h"

using testing::HasSubstr;

namespace {

class FriendsTest : public Neighbours {
 protected:
  // The next change of that list, or of whole ones that name somebody there.
  static std::optional<msg::PersonResMsg> changed(Guest& guest, int list) {
    // Messages in which the wanted list is empty are read and dropped, so changes have to be asked
    // for in the order in which they come. Silence ends the loop, and the caller then gets no
    // person.
    while (const auto lists = guest.hear<msg::FriendPopupResMsg>()) {
      const auto& people = list == FriendList::Friends    ? lists->list()
                           : list == FriendList::Blocked  ? lists->blocklist()
                           : list == FriendList::Requests ? lists->reqlist()
                           : list == FriendList::Close    ? lists->spelist()
                                                          : lists->flowerlist();
      // The person is copied out, since the message is freed on return.
      if (people.size()) return people[0];
    }
    return {};
  }
  // Asks for the lists anew and passes over the changes still waiting: a change carries an action,
  // whole lists carry none. The result is null if no whole lists come.
  static std::unique_ptr<msg::FriendPopupResMsg> wholeLists(Guest& guest) {
    act(guest, FriendAction::Open, 1);
    auto lists = guest.hear<msg::FriendPopupResMsg>();
    while (lists && lists->action_size()) lists = guest.hear<msg::FriendPopupResMsg>();
    return lists;
  }
  // An empty text stands for silence, so a comparison with the expected words fails instead of
  // reading through null.
  static std::string notice(Guest& guest) {
    const auto line = heard(guest, ChatChannel::Notice);
    return line ? line->inputmsg() : "";
  }
  // Both must be connected, as each step waits for what the other side hears. The notice to the
  // one who accepts stays unread, so a test that reads that guest's notices next finds it first.
  static void makeFriends(Guest& one, Guest& other, int64_t oneId, int64_t otherId) {
    act(one, FriendAction::Add, otherId);
    EXPECT_TRUE(changed(other, FriendList::Requests));
    act(other, FriendAction::Accept, oneId);
    EXPECT_TRUE(changed(one, FriendList::Friends));
    EXPECT_THAT(notice(one), HasSubstr("成了您的好友"));
  }
  // The guests are made after the server is opened because they connect by the settings of the
  // running one.
  void meet() {
    open();
    tom.emplace(server->settings());
    ann.emplace(server->settings());
    tomId = enter(*tom, "tom", "关羽");
    annId = enter(*ann, "ann", "貂蝉");
  }
  // Whether today's flowers are spent, as he is told next.
  static int sent(Guest& guest) {
    // Presence of the field counts, not its value: 0 is a real answer, "not yet today", while -1
    // means that nothing was heard.
    auto lists = guest.hear<msg::FriendPopupResMsg>();
    while (lists && !lists->has_sent()) lists = guest.hear<msg::FriendPopupResMsg>();
    return lists ? lists->sent() : -1;
  }

  // Optional, because they can't be made before the server runs, and because resetting one closes
  // its connection.
  std::optional<Guest> tom, ann;
  int64_t tomId = 0, annId = 0;
};

}  // namespace

TEST_F(FriendsTest, everyWishHasItsAnswer) {
  meet();
  act(*tom, FriendAction::AddByName, 1, "无人");
  EXPECT_EQ(tom->hear<msg::FriendActionMsg>()->action(), FriendNews::NobodyOfThatName);
  act(*tom, FriendAction::AddByName, 1, "貂蝉");
  EXPECT_EQ(notice(*tom), "已向貂蝉发出好友申请。");
  EXPECT_EQ(changed(*ann, FriendList::Requests)->userid(), tomId);
  act(*ann, FriendAction::Add, tomId);  // which says yes as well
  EXPECT_EQ(changed(*tom, FriendList::Friends)->userid(), annId);
  EXPECT_EQ(notice(*tom), "貂蝉成了您的好友。");
  // Asking by name only reports the friendship that exists, whereas Add with the id, below, raises
  // it to a close one. The empty close list in between tells the two apart.
  act(*tom, FriendAction::AddByName, 1, "貂蝉");
  EXPECT_THAT(notice(*tom), HasSubstr("已经是"));
  EXPECT_EQ(wholeLists(*tom)->spelist_size(), 0);
  act(*tom, FriendAction::Add, annId);
  EXPECT_EQ(changed(*tom, FriendList::Close)->userid(), annId) << "the menu makes close friends";
  EXPECT_EQ(notice(*ann), "关羽成了您的好友。");
  EXPECT_EQ(notice(*ann), "关羽把您当作密友了。");
  EXPECT_EQ(wholeLists(*ann)->reqlist_size(), 0);
  act(*ann, FriendAction::Accept, tomId);
  EXPECT_TRUE(ann->hear<msg::ErrorResMsg>()) << "nobody has asked";
  ASSERT_TRUE(ann->comeBack("ann"));
  // Remove and Unblock come twice, so that the second finds nothing left to undo and must be
  // answered all the same.
  for (const int action :
       {FriendAction::Add, FriendAction::Remove, FriendAction::Remove, FriendAction::RemoveClose,
        FriendAction::Block, FriendAction::Unblock, FriendAction::Unblock, FriendAction::Refuse}) {
    act(*ann, action, tomId);
    EXPECT_TRUE(ann->hear<msg::FriendActionMsg>())
        << action << " is over, though it may have changed nothing";
  }
}

TEST_F(FriendsTest, whoIsBlockedStaysAFriendAndIsToldOfAtLogin) {
  meet();
  makeFriends(*tom, *ann, tomId, annId);
  act(*ann, FriendAction::Block, tomId);
  EXPECT_EQ(changed(*ann, FriendList::Blocked)->userid(), tomId);
  ASSERT_TRUE(ann->comeBack("ann"));
  // These are the lists sent at login, not asked for: tom stands in both, as blocking has not
  // ended the friendship.
  const auto lists = ann->hear<msg::FriendPopupResMsg>();
  EXPECT_EQ(lists->blocklist_size(), 1);
  EXPECT_EQ(lists->list_size(), 1);

  act(*tom, FriendAction::Remove, annId);
  EXPECT_EQ(notice(*tom), "您与貂蝉不再是好友。");
  act(*tom, FriendAction::AddByName, 1, "貂蝉");
  EXPECT_EQ(notice(*tom), "已向貂蝉发出好友申请。") << "he doesn't learn of it";
  EXPECT_EQ(wholeLists(*ann)->reqlist_size(), 0);
  // Asking tom for friendship lifts her own block on him, as the empty block list shows.
  act(*ann, FriendAction::AddByName, 1, "关羽");
  EXPECT_EQ(notice(*ann), "已向关羽发出好友申请。");
  EXPECT_EQ(wholeLists(*ann)->blocklist_size(), 0);
}

TEST_F(FriendsTest, whoIsBlockedMakesAFriendCloseUnheard) {
  meet();
  makeFriends(*tom, *ann, tomId, annId);
  EXPECT_EQ(notice(*ann), "关羽成了您的好友。");
  act(*ann, FriendAction::Block, tomId);
  EXPECT_THAT(notice(*ann), HasSubstr("已屏蔽"));
  act(*tom, FriendAction::Add, annId);
  EXPECT_EQ(notice(*tom), "貂蝉成了您的密友。");
  // Unblocking serves as a marker: had ann been told of the close friendship, that notice would
  // come before this one.
  act(*ann, FriendAction::Unblock, tomId);
  EXPECT_THAT(notice(*ann), HasSubstr("已取消屏蔽"));
}

TEST_F(FriendsTest, aRequestIsToldOnce) {
  meet();
  for (int time = 0; time < 3; ++time) act(*tom, FriendAction::Add, annId);
  for (int time = 0; time < 3; ++time) EXPECT_EQ(notice(*tom), "已向貂蝉发出好友申请。");
  EXPECT_EQ(changed(*ann, FriendList::Requests)->userid(), tomId);
  // Her request for the lists is the marker here. A second or third telling would arrive first and
  // carry an action.
  act(*ann, FriendAction::Open, 1);
  EXPECT_EQ(ann->hear<msg::FriendPopupResMsg>()->action_size(), 0) << "the next one is her own list";
}

TEST_F(FriendsTest, flowersAreGivenOnceADay) {
  meet();
  act(*tom, FriendAction::SendFlowers, annId, "", {9});
  EXPECT_EQ(tom->hear<msg::PropertiesResMsg>()->yuanbao(), -9);
  EXPECT_EQ(sent(*tom), 1);
  EXPECT_EQ(tom->hear<msg::FriendActionMsg>()->action(), FriendNews::FlowersSent);
  EXPECT_EQ(ann->hear<msg::PropertiesResMsg>()->prestige(), 50);
  EXPECT_EQ(changed(*ann, FriendList::Flowers)->param(), 9);
  act(*tom, FriendAction::SendFlowers, annId, "", {1});
  EXPECT_TRUE(tom->hear<msg::ErrorResMsg>());
  // Tom sends nothing after this jump: the server tells him by itself that he may give again.
  now += 12 * HOUR + MINUTE;
  EXPECT_EQ(sent(*tom), 0) << "a new day";
  act(*tom, FriendAction::SendFlowers, annId, "", {1});
  EXPECT_EQ(sent(*tom), 1);
}

// Each bouquet of 99 is worth 500 prestige until ann has gained 2000 that day. So four givers
// raise her by 500 each, and the fifth by 0.
TEST_F(FriendsTest, flowersRaiseNobodyWithoutEnd) {
  meet();
  constexpr int MOST = 2000, BOUQUET = 500;
  const char* const NAMES[] = {"赵甲", "赵乙", "赵丙", "赵丁", "赵戊"};
  int prestige = 0;
  for (const std::string name : NAMES) {
    Guest giver = guest();
    // The running sum also keeps the accounts apart: giver0, giver500, giver1000 and so on. A
    // bouquet that gains nothing adds 1 for the same reason.
    enter(giver, "giver" + std::to_string(prestige), name);
    act(giver, FriendAction::SendFlowers, annId, "", {99});
    const int gained = ann->hear<msg::PropertiesResMsg>()->prestige();
    EXPECT_EQ(gained, prestige < MOST ? BOUQUET : 0);
    EXPECT_EQ(changed(*ann, FriendList::Flowers)->param(), 99) << "they arrive all the same";
    prestige += gained ? gained : 1;
  }
  const auto gifts = wholeLists(*ann);
  // A gift that counted in full carries no prestige of its own; the fifth, which came after the
  // limit, reads 0.
  EXPECT_FALSE(gifts->flowerlist(0).has_prestige());
  EXPECT_EQ(gifts->flowerlist(4).prestige(), 0) << "and she reads of none";
  now += 13 * HOUR;
  act(*tom, FriendAction::SendFlowers, annId, "", {9});
  EXPECT_EQ(ann->hear<msg::PropertiesResMsg>()->prestige(), 50) << "a new day";
}

TEST_F(FriendsTest, flowersWaitForWhoeverIsAway) {
  meet();
  makeFriends(*tom, *ann, tomId, annId);
  // Key and settings are copied before ann is destroyed, as she can log in again only with both.
  const std::string key = ann->key;
  const Settings there = ann->server();
  ann.reset();
  EXPECT_EQ(changed(*tom, FriendList::Friends)->param(), 0) << "he sees her go";
  act(*tom, FriendAction::SendFlowers, annId, "", {1});
  EXPECT_EQ(sent(*tom), 1);
  // The single flower is worth 10 prestige. Two visits show that it is paid once, since a second
  // payment would make 20, and that the gift stays listed until she looks at it.
  for (int visit = 0; visit < 2; ++visit) {
    ann.emplace(there);
    ann->key = key;
    EXPECT_EQ(ann->comeBack("ann")->prestige(), 10);
    EXPECT_EQ(ann->hear<msg::FriendPopupResMsg>()->flowerlist_size(), 1) << "until she looks";
  }
  act(*ann, FriendAction::LookAtFlowers, tomId);
  EXPECT_EQ(wholeLists(*ann)->flowerlist_size(), 0);
  EXPECT_EQ(changed(*tom, FriendList::Friends)->param(), 1) << "and come";
}

TEST_F(FriendsTest, lordsAgreeAndGiveFlowersBack) {
  // Lords and clock are set before meet(), which opens the server.
  settings.lords = 80;
  now += 10 * HOUR + 30 * MINUTE;  // so late that lords give no more flowers that day
  meet();
  // Ids are tried upwards from 1001 until one has an arrival at most an hour back, so the search
  // counts on there being such a lord.
  int64_t lord = 1001;  // the first who has just come
  while (World::cameAt({.id = lord, .isLord = true}) < now - HOUR) ++lord;
  act(*tom, FriendAction::Add, lord);
  EXPECT_THAT(notice(*tom), HasSubstr("发出好友申请"));
  // Lords answer after a while on the server's clock, so the clock must move before the answer can
  // be heard.
  now += 9 * SECOND;
  const auto friendly = changed(*tom, FriendList::Friends);
  ASSERT_TRUE(friendly);
  EXPECT_EQ(friendly->userid(), lord);
  EXPECT_EQ(friendly->param(), 1);

  act(*tom, FriendAction::SendFlowers, lord, "", {9});
  EXPECT_EQ(sent(*tom), 1);
  now += 5 * SECOND;
  EXPECT_THAT(heard(*tom, ChatChannel::Private)->appenddata(0), HasSubstr(friendly->name())) << "thanks";
  now += 2 * HOUR;
  EXPECT_EQ(sent(*tom), 0);
  act(*tom, FriendAction::SendFlowers, lord, "", {1});  // before he looks at those of the day before
  EXPECT_EQ(sent(*tom), 1);
  // The gift in return is as large as tom's first, 9, although he has sent 1 since.
  now += 22 * HOUR;
  const auto flowers = changed(*tom, FriendList::Flowers);
  ASSERT_TRUE(flowers);
  EXPECT_EQ(flowers->userid(), lord);
  EXPECT_EQ(flowers->param(), 9);
}

TEST_F(FriendsTest, lordsAskWhoeverHasFewFriends) {
  settings.lords = 400;
  // The player lies ready in a folder of prepared ones, which must be written before open().
  settings.players = folder / "prepared";
  std::filesystem::create_directories(settings.players);
  ASSERT_TRUE(writeWhole(settings.players / "lonely.json",
                         R"({"name": "孤独", "sex": "m", "level": 12, "functions": [6]})"));
  open();
  Guest lonely = guest();
  ASSERT_TRUE(lonely.arriveAgain("lonely", "lonely"));
  const auto lord = changed(lonely, FriendList::Requests);
  ASSERT_TRUE(lord);
  // The lord who asks is of a similar level, here from 7 to 17.
  EXPECT_NEAR(lord->level(), 12, 5);
  act(lonely, FriendAction::Accept, lord->userid());
  EXPECT_EQ(changed(lonely, FriendList::Friends)->userid(), lord->userid());
  // Taking over the running server's settings lets the guest find the next one in the same place,
  // with the friendship read back from disk.
  settings = server->settings();
  open();
  ASSERT_TRUE(lonely.comeBack("lonely"));
  EXPECT_EQ(lonely.hear<msg::FriendPopupResMsg>()->list(0).userid(), lord->userid());
}
