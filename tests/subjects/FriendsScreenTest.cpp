/*
 * Plays the friends panel and the sending and receiving of flowers, comparing requests byte by
 * byte and reading the texts on the screen. enter opens the panel, checks that it asks for the
 * lists and delivers them, and change later tells of a single person who joins or leaves a list.
 * Taps answer at once, but popups and alerts need some stage time before they can be read or
 * tapped. The player's gold and name are set directly through user.
 */
#include <gmock/gmock.h>

#include "engine/controls/TextInput.h"
#include "game/player/UserModel.h"
#include "game/social/ChatModel.h"
#include "game/social/HailFellowModel.h"
#include "game/social/NewsListView.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Friends.h"
#include "proto/social.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

class FriendsScreen : public PlayedScreen {
 protected:
  // The meaning of param depends on the list: for friends it can say that they are offline, for
  // flowers it is how many were sent.
  static void add(google::protobuf::RepeatedPtrField<msg::PersonResMsg>& list, int64_t id,
                  const std::string& name, int param = 1) {
    msg::PersonResMsg& person = *list.Add();
    person.set_userid(id);
    person.set_name(name);
    person.set_param(param);
  }

  // The panel as it opens with these friends.
  void enter(const msg::FriendPopupResMsg& lists) {
    open(HAILFELLOW);
    EXPECT_THAT(sent(), ElementsAre("22 08 01 18 01"));
    answer(lists);
    ASSERT_TRUE(comes("con_friends"));
    stage.pass(300ms);
  }
  void change(int list, int64_t id, const std::string& name, bool isAdded) {
    msg::FriendPopupResMsg change;
    // Blocked people travel in a field of their own. Adding or removing is told by the action
    // beside the person, since the person looks the same in both cases.
    add(list == FriendList::Blocked ? *change.mutable_blocklist() : *change.mutable_list(), id, name);
    change.add_action()->set_action(isAdded);
    change.mutable_action(0)->set_whitch(list);
    answer(change);
  }
  void write(const std::string& name) {
    auto& field = dynamic_cast<TextInput&>(*find("txt_name"));
    // The field is emptied first because typing adds to what is there, and the tap gives it the
    // typist.
    field.text("");
    tap(field);
    stage.typist()->typed(name);
  }
  void agree() {
    ASSERT_TRUE(comes("btn_quedingbutton"));
    tapOn("btn_quedingbutton");
    stage.pass(300ms);
  }

  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

TEST_F(FriendsScreen, aFriendIsChosenTalkedToAndBlocked) {
  msg::FriendPopupResMsg lists;
  add(*lists.mutable_list(), 300, "貂蝉");
  add(*lists.mutable_list(), 301, "赵云", HailFellowVo::OFFLINE);
  enter(lists);
  EXPECT_TRUE(reads("在线") && reads("离线"));
  EXPECT_FALSE(sees("btn_tjpbbutton"));

  tap(find("con_friends")->toStage({90, 40}));
  EXPECT_EQ(textOf("lb_name"), "貂蝉");
  tapOn("img_shousuo");
  // The first button of the popup turns the talk to the whole world, and the friend is no longer
  // the one who is addressed.
  tap(*all<Button>(*find("con_popup"))[0]);
  EXPECT_EQ(textOf("lb_name"), "世界");
  tap(find("con_friends")->toStage({90, 40}));
  EXPECT_EQ(textOf("lb_name"), "貂蝉") << "a touch on a friend always means him";
  tapOn("btn_tjpbbutton");
  // AC 02 is the varint 300, the friend's id. The number after 08 tells blocking, 06, from lifting
  // the block, 07.
  EXPECT_THAT(sent(), ElementsAre("22 08 06 18 AC 02"));
  change(FriendList::Blocked, 300, "貂蝉", true);
  EXPECT_FALSE(sees("btn_tjpbbutton"));
  tapOn("btn_qxpbbutton");
  EXPECT_THAT(sent(), ElementsAre("22 08 07 18 AC 02"));
  change(FriendList::Blocked, 300, "貂蝉", false);
  tapOn("btn_tjpbbutton");
  EXPECT_THAT(sent(), ElementsAre("22 08 06 18 AC 02")) << "the lists have answered the first wish";

  change(FriendList::Friends, 300, "貂蝉", false);
  EXPECT_FALSE(sees("btn_qxpbbutton")) << "who is no friend any more is not chosen";

  // The first friend is gone, so the other has moved up to this height. The finger goes down on
  // him, slides 90 to the right and is lifted there, which still chooses him.
  const Point left = find("con_friends")->toStage({40, 40}), right = left + Point{90, 0};
  press(left);
  move(right);
  lift(right);
  EXPECT_TRUE(sees("btn_tjpbbutton"));
  EXPECT_EQ(textOf("lb_name"), "赵云") << "the words go to whoever is chosen, however the finger slid";
}

TEST_F(FriendsScreen, theNewestWordsAreWholeFromTheStart) {
  for (int i = 0; i < 25; ++i) model<ChatModel>().sendSystemNews("天下大势");
  enter({});
  auto& lines = dynamic_cast<NewsListView&>(find("con_list")->child(0));
  EXPECT_GT(lines.farthest().y, 0);
  // The list has more lines than fit and has to open at its end, where the newest are.
  EXPECT_EQ(lines.scrolled().y, lines.farthest().y);
  EXPECT_EQ(lines.y(), 0) << "nobody is chosen who would stand above them";
}

TEST_F(FriendsScreen, theWordsOfAFriendStayWhileHeIsAnswered) {
  // Every fourth text is 200 letters long and breaks into several lines, so the rows differ in
  // height and the end of the list cannot be found from their number.
  for (int i = 0; i < 20; ++i) model<ChatModel>().sendSystemNews(i % 4 ? "天下大势" : std::string(200, 'm'));
  model<ChatModel>().sendSystemNews("在吗？");
  msg::FriendPopupResMsg lists;
  add(*lists.mutable_list(), 300, "貂蝉");
  enter(lists);
  tap(find("con_friends")->toStage({90, 40}));
  stage.step();
  auto& lines = dynamic_cast<NewsListView&>(find("con_list")->child(0));
  const Node* words = lines.row(lines.count() - 1);
  ASSERT_TRUE(words);
  // The lower edge of the newest row must not lie below the list once a friend has been chosen.
  EXPECT_LE(words->bounds(lines).bottom(), lines.height());
}

TEST_F(FriendsScreen, whoAsksIsAnswered) {
  msg::FriendPopupResMsg lists;
  add(*lists.mutable_reqlist(), 300, "貂蝉");
  add(*lists.mutable_reqlist(), 301, "赵云");
  enter(lists);
  EXPECT_FALSE(sees("btn_tybutton"));
  tapOn("btn_dtbutton");
  EXPECT_TRUE(sees("#300"));
  press("btn_tybutton");
  // An answered request is hidden before the server confirms it, so the next press means the next
  // person: 300 is accepted and 301, AD 02, is refused.
  EXPECT_FALSE(sees("#300")) << "who waits for his answer need not be answered again";
  press("btn_jjbutton");
  EXPECT_THAT(sent(), ElementsAre("22 08 08 18 AC 02", "22 08 09 18 AD 02"));
  EXPECT_FALSE(sees("btn_tybutton"));
  // An error ends the waiting, and a request that was hidden can be answered again.
  answer(msg::ErrorResMsg());
  EXPECT_TRUE(sees("#301"));
}

TEST_F(FriendsScreen, requestsStayWhileAFriendIsTouched) {
  msg::FriendPopupResMsg lists;
  add(*lists.mutable_list(), 299, "张飞");
  add(*lists.mutable_reqlist(), 300, "貂蝉");
  enter(lists);
  tapOn("btn_dtbutton");
  tap(find("con_friends")->toStage({90, 40}));
  // The requests stay in front, but the touch has chosen the friend: his name and button are there
  // after the change of tabs.
  EXPECT_TRUE(sees("btn_tybutton"));
  EXPECT_FALSE(sees("btn_tjpbbutton"));
  tapOn("btn_hybutton");
  EXPECT_TRUE(sees("btn_tjpbbutton"));
  EXPECT_EQ(textOf("lb_name"), "张飞");
}

TEST_F(FriendsScreen, aNameIsAskedFor) {
  user.name = "张三";
  enter({});
  tapOn("btn_tjhybutton");
  // A name has room for eight Latin letters or four Chinese characters, which count double.
  // Blanks, brackets and hyphens are dropped.
  for (const auto& [typed, kept] : std::map<std::string, std::string>{
           {"abcdefgh9", "abcdefgh"}, {"一二三四五", "一二三四"}, {"a b[-c", "abc"}}) {
    write(typed);
    EXPECT_EQ(dynamic_cast<TextInput&>(*find("txt_name")).text(), kept);
  }
  for (const auto& [name, why] :
       std::map<std::string, std::string>{{"", "shuruhaoyoumingc"}, {"张三", "haoyouJianJiaMy"}}) {
    write(name);
    tapOn("btn_tianjiabutton");
    stage.pass(300ms);
    EXPECT_TRUE(reads(lang(why))) << name;
    agree();
  }
  EXPECT_THAT(sent(), IsEmpty());
  write("貂蝉");
  tapOn("btn_tianjiabutton");
  // The second 22 begins the name and 06 is its length in bytes: two characters of three UTF-8
  // bytes each.
  EXPECT_THAT(sent(), ElementsAre("22 08 02 18 01 22 06 E8 B2 82 E8 9D 89"));

  msg::FriendActionMsg nobody;
  nobody.set_action(FriendNews::NobodyOfThatName);
  answer(nobody);
  stage.pass(300ms);
  EXPECT_TRUE(reads("找不到这位玩家。"));
}

TEST_F(FriendsScreen, flowersGoOutOnceADay) {
  open(SENDFLOWER, {300, "貂蝉"});
  ASSERT_TRUE(comes("btn_huabbutton"));
  sent();
  stage.pass(300ms);
  // Nine flowers cost 9 gold, so 8 is just too little and 9 just enough.
  user.goldCoin = 8;
  tapOn("btn_huabbutton");
  stage.pass(300ms);
  EXPECT_TRUE(reads(lang("goldBuyNotice")));
  removeAlert();
  stage.pass(300ms);
  user.goldCoin = 9;
  tapOn("btn_huabbutton");
  EXPECT_THAT(sent(), ElementsAre("22 08 0B 18 AC 02 10 09"));

  close(SENDFLOWER);
  // The gold can run out between the tap and the answer. The error must then explain itself
  // although the flower screen is closed.
  user.goldCoin = 8;
  answer(msg::ErrorResMsg());
  stage.pass(300ms);
  EXPECT_TRUE(reads(lang("goldBuyNotice"))) << "it was spent a moment before";
  removeAlert();
  user.goldCoin = 99;
  open(SENDFLOWER, {300, "貂蝉"});
  ASSERT_TRUE(comes("btn_huacbutton"));
  stage.pass(300ms);
  tapOn("btn_huacbutton");
  sent();
  msg::FriendPopupResMsg today;
  // This marks the day's flowers as sent, so the next tap gets an explanation and no request.
  today.set_sent(1);
  answer(today);
  msg::FriendActionMsg done;
  done.set_action(FriendNews::FlowersSent);
  answer(done);
  stage.pass(300ms);
  EXPECT_TRUE(reads("貂蝉收到了您的鲜花！"));
  agree();
  tapOn("btn_huaabutton");
  stage.pass(300ms);
  EXPECT_TRUE(reads("您今天已经送过花了"));
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(FriendsScreen, flowersWaitToBeLookedAt) {
  msg::FriendPopupResMsg flowers;
  int64_t sender = 300;
  for (const auto& [name, count] :
       std::vector<std::pair<std::string, int>>{{"赵云", 1}, {"貂蝉", 9}, {"吕布", 99}, {"张飞", 1}})
    add(*flowers.mutable_flowerlist(), sender++, name, count);
  open(HOME);
  ASSERT_TRUE(comes("btn_open"));
  answer(flowers);
  stage.pass(300ms);
  const Node& box = *find("btn_songhua2button")->parent();
  std::vector<Point> places;
  for (int i = 0; i < box.children(); ++i) places.push_back(box.child(i).position());
  // The buttons fill a column of three, 65 apart, and the fourth begins the next column.
  EXPECT_EQ(places, (std::vector<Point>{{0, 0}, {0, 65}, {0, 130}, {65, 0}}));

  sent();
  tapOn("btn_songhua2button");
  // AD 02 is 301, the sender of the nine flowers. His button goes away with the tap, without
  // waiting for an answer.
  EXPECT_THAT(sent(), ElementsAre("22 08 0C 18 AD 02"));
  stage.pass(300ms);
  EXPECT_TRUE(reads("貂蝉送给您9朵鲜花。"));
  EXPECT_FALSE(find("btn_songhua2button"));
  agree();
  EXPECT_THAT(rising(), ElementsAre("+50"));
  stage.pass(3s);
  // The server may name the prestige itself, and then that number rises instead of the usual one
  // for the flowers.
  flowers.mutable_flowerlist(2)->set_prestige(20);
  answer(flowers);
  stage.pass(300ms);
  tapOn("btn_songhua3button");
  stage.pass(300ms);
  agree();
  EXPECT_THAT(rising(), ElementsAre("+20")) << "the day had room for no more";
}
