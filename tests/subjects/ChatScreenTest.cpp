/*
 * Plays the chat: typing and sending, lines that arrive, links in them, the player menu, and
 * scrolling while a finger is down. say() types and taps send, and sent() shows the bytes that
 * went out; hear() brings a line from the server through ChatModel to the list on the screen. The
 * words stay in the input until the server sends the player's own line back, so many tests pair
 * say() with hearHimself(). Since sent() empties what it returns, enter() calls it once to drop
 * the requests made by opening the chat.
 */
#include <gmock/gmock.h>

#include "engine/controls/TextInput.h"
#include "game/core/Settings.h"
#include "game/main/MainDownIconsUIView.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/social/ChatModel.h"
#include "game/social/HailFellowModel.h"
#include "game/social/NewsListView.h"
#include "game/social/PlayerMenu.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Chat.h"
#include "proto/Friends.h"
#include "proto/connection.pb.h"
#include "proto/league.pb.h"
#include "proto/social.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

class ChatScreen : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    user.userId = 10001;
    user.level = 20;
  }
  // The variable is saved outside the fixture, so it is cleared here, lest the orders stay
  // switched on for another test.
  ~ChatScreen() override { saveVar("debugWords", nullptr); }

  void enter() {
    open(CHAT);
    ASSERT_TRUE(comes("txt_input"));
    sent();
  }
  void say(const std::string& words) {
    // Words that were refused stay in the input, and typing would add to them, so it is emptied
    // first.
    dynamic_cast<TextInput&>(*find("txt_input")).text("");
    tapOn("txt_input");
    stage.typist()->typed(words);
    tapOn("btn_fasongbutton");
  }
  static std::string written() { return dynamic_cast<TextInput&>(*find("txt_input")).text(); }

  void hear(int channel, int64_t player, const std::string& name, const std::string& words,
            const std::optional<SiLiao>& listener = {}, int32_t answered = BY_ITSELF) {
    const auto piece = [](int64_t id, const std::string& name) {
      return R"({"type":2,"userId":")" + std::to_string(id) + R"(","name":")" + name + "\"}";
    };
    msg::ChatResMsg line;
    line.set_channel(channel);
    line.add_appenddata(piece(player, name));
    if (listener) line.add_appenddata(piece(listener->id, listener->name));
    line.set_inputmsg(words);
    // The wait ends when the newest visible line changes. A line that is filtered out, or reads
    // the same as the one before, lets the wait run to its end, which is no failure; tests that
    // send many lines number them.
    const std::string before = last();
    server.say(frame(line, answered));
    soon([&] { return last() != before; });
    stage.step();
  }
  void hearHimself(int channel, const std::string& words, const std::optional<SiLiao>& listener = {}) {
    // The player's own line comes as the answer to his latest request, while hear() by default
    // brings one that nobody asked for.
    hear(channel, user.userId, "我", words, listener, LATEST);
  }
  static std::string last() {
    const auto lines = model<ChatModel>().filterData();
    return lines.empty() ? "" : lines.back().tidings;
  }

  // The middle of a character in the newest line.
  Point letter(int index) {
    const auto& lines = dynamic_cast<NewsListView&>(find("con_list")->child(0));
    // The newest row has to be in view, as row() may give null, which isWhole() further down
    // allows for.
    const Label& text = dynamic_cast<Label&>(lines.row(lines.count() - 1)->child(0));
    return text.toStage(text.layout().character(index).center());
  }

  // The rows of the menu that is open.
  std::vector<std::string> menu() {
    std::vector<std::string> rows;
    Node& layer = mainView().popLayer;
    // The menu is taken to be the layer opened last, so nothing else may be opened over it before
    // this is read.
    for (const Button* row : all<Button>(layer.child(layer.children() - 1)))
      if (const auto words = all<Label>(const_cast<Button&>(*row)); !words.empty())
        rows.push_back(words[0]->text());
    return rows;
  }

  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

TEST_F(ChatScreen, whatTheFontLacksIsWrittenAllTheSame) {
  enter();
  tapOn("txt_input");
  // These characters take three, four, three and two bytes in UTF-8, so a cut inside one of them
  // would show.
  stage.typist()->typed("好😀한م");
  EXPECT_EQ(written(), "好😀한م");
}

TEST_F(ChatScreen, theWorldHearsOneLineAtATimeFromLevelTwenty) {
  enter();
  say(" hi ");
  tapOn("btn_fasongbutton");
  // The second tap sends nothing while the first line is unanswered. After the channel 4, 91 4E is
  // the varint for user 10001 (0x11 + 0x4E * 128), and 68 69 is "hi": the spaces are cut off for
  // sending but stay in the input.
  EXPECT_THAT(sent(), ElementsAre("16 08 04 10 91 4E 22 02 68 69"));
  // The words match and the line comes as an answer, but the speaker is 77, so the input must not
  // be cleared.
  hear(ChatChannel::World, 77, "阿布", "hi", {}, LATEST);
  EXPECT_EQ(written(), " hi ") << "that was another";
  hearHimself(ChatChannel::World, "hi");
  EXPECT_EQ(written(), "");
  stage.pass(1s);
  say("again");
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_EQ(last(), lang("chatAction2"));
  EXPECT_EQ(written(), "again") << "he need not type it twice";

  // The wait between lines holds for the world channel; a whisper goes out at once, with 4D naming
  // listener 77.
  whisper(77, "阿布");
  say("hi");
  EXPECT_THAT(sent(), ElementsAre("16 08 06 10 91 4E 18 4D 22 02 68 69"));
  hearHimself(ChatChannel::Private, "hi", {{77, "阿布"}});

  // The pause rules out the wait as the reason, so the refusal below can come from level 19 alone.
  stage.pass(5s);
  user.level = 19;
  tapOn("img_shousuo");
  ASSERT_TRUE(reads("同盟"));
  tap(*all<Button>(*find("con_popup"))[0]);
  say("hi");
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_EQ(last(), lang("chatAction5"));
}

TEST_F(ChatScreen, nobodyHearsWordsToNobody) {
  enter();
  tapOn("img_shousuo");
  tap(*all<Button>(*find("con_popup"))[1]);
  EXPECT_EQ(textOf("lb_name"), "私聊");
  say("hi");
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_EQ(written(), "hi") << "the words stay";
  EXPECT_EQ(last(), lang("chatToNobody"));
  tapOn("img_shousuo");
  tapOn("img_shousuo");
  EXPECT_EQ(find("con_popup")->children(), 0) << "a second tap closes it";
}

TEST_F(ChatScreen, wordsToOneWhoHasLeftStay) {
  enter();
  whisper(77, "阿布");
  say("hi");
  // An error ends the wait for an answer but keeps the words, so the next tap can send them again.
  answer(msg::ErrorResMsg());
  EXPECT_EQ(written(), "hi");
  tapOn("btn_fasongbutton");
  hear(ChatChannel::Private, 77, "阿布", "hi", {{10001, "我"}});
  EXPECT_EQ(written(), "hi") << "that was the other";
  hearHimself(ChatChannel::Private, "hi", {{77, "阿布"}});
  EXPECT_EQ(written(), "");
}

TEST_F(ChatScreen, privateWordsAreMarkedUntilTheChatIsOpened) {
  open(HOME);
  ASSERT_TRUE(comes("btn_chat"));
  const auto isMarked = [] { return find("btn_chat")->find("badge") != nullptr; };
  hear(ChatChannel::World, 77, "阿布", "hi");
  // Neither a world line nor the player's own whisper sets the mark; a whisper from somebody else
  // does.
  hear(ChatChannel::Private, 10001, "我", "hi", {{77, "阿布"}});
  EXPECT_FALSE(isMarked());
  hear(ChatChannel::Private, 77, "阿布", "hi", {{10001, "我"}});
  EXPECT_TRUE(isMarked());
  enter();
  EXPECT_FALSE(isMarked());
}

TEST_F(ChatScreen, aNameLeadsToItsPlayer) {
  enter();
  hear(ChatChannel::World, 77, "阿布", "hi");
  EXPECT_EQ(last(), "【世界】阿布：hi");
  const int layers = mainView().popLayer.children();
  // Counting from 0, the brackets and the channel take 0 to 3, the name 4 and 5, the colon 6. So 7
  // is the "h" of the words, and 5 is the second character of the name.
  tap(letter(7));
  EXPECT_EQ(mainView().popLayer.children(), layers) << "that is no link";

  const Point finger = letter(5);
  press(finger);
  move(finger + Point{0, 40});
  stage.step();
  lift(finger + Point{0, 40});
  EXPECT_EQ(mainView().popLayer.children(), layers) << "who scrolls means no line";

  tap(finger);
  EXPECT_THAT(menu(), ElementsAre("查看资料", "发送私聊", "添加好友", "屏蔽玩家"));
  const Rect place = mainView().popLayer.child(layers).bounds(stage);
  EXPECT_EQ(place.width, 76);
  EXPECT_EQ(place.height, 102);
  EXPECT_NEAR(place.x, finger.x + 10, 1);
  EXPECT_NEAR(place.center().y, finger.y, 1);
  // The rows begin 8 below the top and are 22 high. Two rows down and 10 into the next hits the
  // third, which adds a friend; 4D in the request is player 77.
  tap({place.x + 40, place.y + 8 + 2 * 22 + 10});
  EXPECT_THAT(sent(), ElementsAre("22 08 03 18 4D"));
}

TEST_F(ChatScreen, aFightThatIsTalkedAboutCanBeWatched) {
  enter();
  constexpr int WON_IN_ARENA = 15;
  msg::ChatResMsg line;
  line.set_channel(ChatChannel::System);
  line.set_code(WON_IN_ARENA);
  for (const char* piece : {R"({"type":2,"userId":"77","name":"阿布"})",
                            R"({"type":2,"userId":"78","name":"云"})", R"({"type":18,"id":12})"})
    line.add_appenddata(piece);
  answer(line);
  // The line has three links, and the last one belongs to the fight. Its id 12 goes out as text,
  // the bytes 31 32.
  tap(letter(model<ChatModel>().chatList.back().clickVoList.back().index));
  EXPECT_THAT(sent(), ElementsAre("3 08 2B 1A 02 31 32"));
}

TEST_F(ChatScreen, aCallLeadsToTheTreeUnlessHeReadsSomethingElseByThen) {
  enter();
  msg::ChatResMsg call;
  call.set_channel(ChatChannel::League);
  call.set_code(ChatCode::CallToWater);
  for (const char* piece : {R"({"type":2,"userId":"77","name":"阿布"})", R"({"type":16,"id":0})"})
    call.add_appenddata(piece);
  answer(call);
  msg::MyLeagueResMsg mine;
  mine.set_leagueid(3);
  handle(mine);
  msg::LeagueActionSucResMsg isOpen;
  isOpen.set_action(LeagueAction::Open);
  // The round in which he goes elsewhere has to come first: the other one opens the water view,
  // and nothing closes it afterwards.
  for (const bool goesOn : {true, false}) {
    tap(letter(model<ChatModel>().chatList.back().clickVoList.back().index));
    EXPECT_THAT(sent(), ElementsAre("13 08 01"));
    if (goesOn) open(MAIL_BOX);
    stage.pass(1s);
    answer(isOpen);
    // The local message hides the function of the same name, hence the leading colons.
    EXPECT_EQ(::isOpen(OPEN_BUND_WATER), !goesOn);
    close(MAIL_BOX);
    stage.steps(2);
  }
}

TEST_F(ChatScreen, linesThatComeLeaveAloneWhatIsTouched) {
  for (int i = 0; i < 30; ++i) hear(ChatChannel::World, 77, "阿布", std::to_string(i));
  enter();
  stage.pass(100ms);
  const Node& list = find("con_list")->child(0);
  EXPECT_LE(list.bounds(stage).bottom(), find("txt_input")->bounds(stage).y)
      << "all of them fit in the frame";

  const Point finger = letter(5);
  press(finger);
  // The line arrives between press and lift and pushes the others along; the tap must still count
  // for the name that was pressed.
  hear(ChatChannel::World, 78, "云", "now");
  lift(finger);
  EXPECT_THAT(menu(), Contains("查看资料"));
  for (size_t i = 0; i < ChatModel::MAX; ++i) hear(ChatChannel::World, 78, "云", std::to_string(i));
  EXPECT_THAT(menu(), Contains("查看资料")) << "the menu stays, though its line has gone";
}

TEST_F(ChatScreen, theNewestLineIsWhole) {
  std::string longWords;
  for (int i = 0; i < 60; ++i) longWords += "长";
  // i % 3 == 1 holds for 19, so the newest line is a long one. The numbers at the end keep
  // neighbouring lines different, which hear() needs to notice them.
  for (int i = 0; i < 20; ++i)
    hear(ChatChannel::World, 77, "阿布", (i % 3 == 1 ? longWords : "hi") + std::to_string(i));
  enter();
  auto& list = dynamic_cast<NewsListView&>(find("con_list")->child(0));
  const auto isWhole = [&list] {
    const Node* newest = list.row(list.count() - 1);
    // A height over 30 shows that the long line is laid out in full and not as a single row.
    return newest && newest->bounds(list).bottom() <= list.height() && newest->bounds(list).height > 30;
  };
  EXPECT_TRUE(isWhole());
  hear(ChatChannel::World, 77, "阿布", longWords + "1");
  EXPECT_TRUE(isWhole());
  tapOn("img_shijie");
  tapOn("img_shijie");
  hear(ChatChannel::World, 77, "阿布", longWords + "2");
  EXPECT_TRUE(isWhole()) << "the list follows again";
}

TEST_F(ChatScreen, linesThatComeWaitForTheHandThatDragsThem) {
  for (int i = 0; i < 20; ++i) hear(ChatChannel::World, 77, "阿布", std::to_string(i));
  enter();
  stage.pass(100ms);
  auto& list = dynamic_cast<NewsListView&>(find("con_list")->child(0));
  const Point finger = middle(list);
  press(finger);
  move(finger + Point{0, 10});
  hear(ChatChannel::World, 78, "云", "one");
  // Read after the new line came, so that the next 5 of movement must shift the list by exactly 5,
  // without a jump to the end.
  const Point at = list.scrolled();
  move(finger + Point{0, 15});
  EXPECT_EQ(list.scrolled(), at - (Point{0, 5}));
  hear(ChatChannel::World, 78, "云", "two");
  stage.pass(100ms);
  lift(finger + Point{0, 15});
  stage.pass(1s);
  EXPECT_EQ(list.scrolled(), list.farthest()) << "he reads the newest";
}

TEST_F(ChatScreen, aHandThatCatchesTheLinesKeepsThem) {
  for (int i = 0; i < 20; ++i) hear(ChatChannel::World, 77, "阿布", std::to_string(i));
  enter();
  stage.pass(100ms);
  auto& list = dynamic_cast<NewsListView&>(find("con_list")->child(0));
  const Point finger = middle(list);
  press(finger);
  move(finger - Point{0, 60});
  stage.step();
  lift(finger - Point{0, 60});  // they glide back to their end
  stage.step();
  // The press comes after one step of the glide, so it catches the list on its way. From then on
  // the finger leads: the new line must not pull the list to its end, and dragging down by 30 has
  // to scroll back.
  press(finger);
  hear(ChatChannel::World, 78, "云", "now");
  const Point at = list.scrolled();
  move(finger + Point{0, 30});
  EXPECT_LT(list.scrolled().y, at.y);
}

TEST_F(ChatScreen, newsForEverybodyGoWithTheirChannel) {
  enter();
  msg::NoticeResMsg news;
  news.add_list()->set_content("今晚维护");
  answer(news);
  EXPECT_EQ(last(), "今晚维护");
  // Unticking the system channel hides the news, which shows that it was filed there.
  tapOn("img_xitong");
  EXPECT_NE(last(), "今晚维护");
}

TEST_F(ChatScreen, whatIsSaidAloudIsReadWhereverHeLooks) {
  msg::ChatResMsg line;
  line.set_channel(ChatChannel::Notice);
  line.set_inputmsg("背包已满，物品已寄到邮箱。");
  handle(line);
  stage.steps(2);
  EXPECT_FALSE(isAlertOpen());
  line.set_aloud(true);
  handle(line);
  stage.steps(2);
  EXPECT_TRUE(isAlertOpen());
}

TEST_F(ChatScreen, theMenuFollowsWhatTheyAreToEachOther) {
  constexpr int64_t OTHER = 77;
  HailFellowModel& fellows = model<HailFellowModel>();
  struct Case {
    std::vector<int> lists;
    std::vector<std::string> rows;
  };
  // Being on the Requests list alone changes nothing against a stranger. Blocked swaps the entry
  // for blocking with the one that lifts it, and with no friendship it is the sole entry. Close
  // takes away the offer to become close, and by itself brings the one to end it.
  const Case cases[] = {
      {{}, {"添加好友", "屏蔽玩家"}},
      {{FriendList::Requests}, {"添加好友", "屏蔽玩家"}},
      {{FriendList::Blocked}, {"取消屏蔽"}},
      {{FriendList::Friends}, {"添加密友", "删除好友", "屏蔽玩家", "赠送鲜花"}},
      {{FriendList::Friends, FriendList::Close}, {"删除好友", "屏蔽玩家", "赠送鲜花"}},
      {{FriendList::Friends, FriendList::Blocked}, {"添加密友", "删除好友", "赠送鲜花", "取消屏蔽"}},
      {{FriendList::Close}, {"取消密友", "赠送鲜花"}}};
  for (const auto& [lists, rows] : cases) {
    for (const int list : lists) fellows.addHailFellow({.userId = OTHER, .type = list});
    showPlayerMenu(stage, OTHER, "阿布", {200, 200});
    std::vector<std::string> shown = menu();
    ASSERT_GE(shown.size(), 2);
    // The first two rows, for viewing and whispering, are the same for everybody and are skipped;
    // the ASSERT above keeps begin() + 2 within the vector.
    EXPECT_EQ(std::vector(shown.begin() + 2, shown.end()), rows);
    tap({5, 5});
    // The model is shared by the rounds, so each one takes back what it added.
    for (const int list : lists) fellows.removeHailFellow(list, OTHER);
  }
  const int layers = mainView().popLayer.children();
  showPlayerMenu(stage, user.userId, "我", {200, 200});
  EXPECT_EQ(mainView().popLayer.children(), layers) << "he knows himself";
}

TEST_F(ChatScreen, whatIsNotTickedIsNotShown) {
  enter();
  hear(ChatChannel::World, 77, "阿布", "hi");
  const auto rows = [] { return dynamic_cast<NewsListView&>(find("con_list")->child(0)).count(); };
  const int all = rows();
  tapOn("img_shijie");
  EXPECT_EQ(rows(), all - 1);
  tapOn("img_shijie");
  EXPECT_EQ(rows(), all);
}

TEST_F(ChatScreen, theNewestLinesStandBesideTheButtonWhileTheBarIsFolded) {
  model<ChatModel>().setFirst();
  open(HOME);
  ASSERT_TRUE(comes("btn_open"));
  // The test starts from the folded bar. A tap on a button that is already turned would unfold it.
  if (find("btn_open")->rotation() == 0) tapOn("btn_open");
  stage.pass(500ms);
  EXPECT_TRUE(reads(lang("chatOne4")));
  EXPECT_TRUE(reads(lang("chatOne5")));
  hear(ChatChannel::World, 77, "阿布", "天下大势，分久必合，合久必分");
  // The strip has no room for the whole line: the last four characters give way to dots.
  EXPECT_TRUE(reads("【世界】阿布：天下大势，分久必合，..."));

  const auto* strip = all<Label>(*find("btn_chat")->parent()->find("news")).back();
  EXPECT_GE(strip->toStage({0, 0}).x, 0);
  tapOn("btn_open");
  stage.pass(350ms);
  // Unfolding the bar pushes the strip out past the left edge, and folding it brings the strip
  // back.
  EXPECT_LT(strip->toStage({0, 0}).x, -200);
  tapOn("btn_open");
  stage.pass(350ms);
  EXPECT_GE(strip->toStage({0, 0}).x, 0);
}

TEST_F(ChatScreen, ordersAreWordsWhereTheDeviceAllowsNone) {
  enter();
  say("#:shie:貂蝉,x");
  // While debugWords is not set, the order goes out as plain words on channel 4.
  EXPECT_THAT(sent(), ElementsAre(StartsWith("16 08 04")));
  saveVar("debugWords", true);
  say("#:id");
  // This order is answered on the device: the id is put into the input and can then be sent like
  // other words.
  EXPECT_EQ(written(), "10001");
  tapOn("btn_fasongbutton");
  sent();
  say("#:shie:貂蝉,x");
  // The order now becomes a request of its own, with 07 in place of channel 04; the six bytes
  // after 22 06 are the two characters of the name in UTF-8.
  EXPECT_THAT(sent(), ElementsAre("16 08 07 10 91 4E 22 06 E8 B2 82 E8 9D 89 28 65"));
  say("#:open:nothing");
  // An unknown name leaves the chat open, whereas a known one replaces it.
  EXPECT_TRUE(isOpen(CHAT));
  say("#:open:zhenfa");
  EXPECT_TRUE(isOpen(ZHENGFA));
  EXPECT_FALSE(isOpen(CHAT));
}
