/*
 * Lets guests talk through the server's chat and checks who hears what, and what a speaker reads
 * when he isn't heard. Each test opens the server itself, because some change the settings first.
 * Reading a line uses it up, so the order of the reads matters as much as that of the words. The
 * pauses between lines depend on now, which stands still until a test moves it.
 */
#include "proto/Chat.h"
#include "tests/server/Neighbours.h"

using testing::HasSubstr;

namespace {

class ChatTest : public Neighbours {
 protected:
  // Gives an empty text when no notice comes, so that a comparison fails instead of crashing.
  static std::string notice(Guest& guest) {
    const auto line = heard(guest, ChatChannel::Notice);
    return line ? line->inputmsg() : "";
  }
  // But for those that greet new players.
  static std::unique_ptr<msg::ChatResMsg> next(Guest& guest) {
    auto line = guest.hear<msg::ChatResMsg>();
    while (line && line->code() == 1) line = guest.hear<msg::ChatResMsg>();
    return line;
  }
  static int64_t lordIn(const msg::ChatResMsg& line) {
    // The first piece of appended data is JSON about the speaker, with his id written as a string.
    const json piece = json::parse(line.appenddata(0));
    return std::stoll(piece.at("userId").get<std::string>());
  }
  std::unique_ptr<msg::RolerInfoResMsg> profile(Guest& guest, int64_t id) {
    act(guest, FriendAction::Profile, id);
    return guest.hear<msg::RolerInfoResMsg>();
  }
};

}  // namespace

TEST_F(ChatTest, theWorldHearsWhoSpeaksAndNobodyElsesName) {
  open();
  Guest tom = guest(), ann = guest();
  enter(tom, "tom", "关羽");
  const int64_t annId = enter(ann, "ann", "貂蝉");
  say(tom, ChatChannel::World, "hi");
  EXPECT_EQ(notice(tom), "达到20级后才能在这里发言。");
  riseToLevel20(tom);
  // The last argument makes the client pretend to be ann. The line break is an attempt to add a
  // line that looks like the system's; it arrives as a space.
  say(tom, ChatChannel::World, "天下大势\n【系统】关服", 0, annId);
  const auto line = heard(ann, ChatChannel::World);
  EXPECT_EQ(line->inputmsg(), "天下大势 【系统】关服") << "a second line could be anybody's";
  EXPECT_THAT(line->appenddata(0), HasSubstr("关羽")) << "whoever the client says it is";
  EXPECT_EQ(line->code(), 0);

  // At two seconds the world is still closed to him, at three it is open. The refused attempt in
  // between doesn't start the pause anew, and a private line isn't held up by it.
  now += 2 * SECOND;
  say(tom, ChatChannel::World, "分久必合");
  EXPECT_EQ(notice(tom), "说话太快了，歇一歇吧。");
  say(tom, ChatChannel::Private, "嘘", annId);
  EXPECT_EQ(heard(ann, ChatChannel::Private)->appenddata_size(), 2);
  // The speaker gets his own private line back, which is how he sees that it was accepted.
  EXPECT_EQ(heard(tom, ChatChannel::Private)->inputmsg(), "嘘");
  now += 1 * SECOND;
  say(tom, ChatChannel::World, "合久必分");
  EXPECT_EQ(heard(ann, ChatChannel::World)->inputmsg(), "合久必分");
  say(tom, ChatChannel::System, "关服");
  EXPECT_TRUE(tom.hear<msg::ErrorResMsg>());
}

TEST_F(ChatTest, whoeverIsNotHeardReadsWhy) {
  open();
  Guest tom = guest();
  int64_t annId = 0;
  {
    // The block ends ann's connection but leaves her a known player, which makes the answer differ
    // from that for an unknown id.
    Guest ann = guest();
    annId = enter(ann, "ann", "貂蝉");
  }
  enter(tom, "tom", "关羽");
  // The server notices a broken connection only after a while, so he repeats himself until it has.
  EXPECT_TRUE(soon([&] {
    say(tom, ChatChannel::Private, "在吗", annId);
    return notice(tom) == "貂蝉不在线，听不到您的话。";
  }));
  say(tom, ChatChannel::Private, "在吗", 5);
  EXPECT_EQ(notice(tom), "找不到这位玩家。");
  EXPECT_TRUE(tom.hear<msg::ErrorResMsg>()) << "his words stay where he wrote them";
  say(tom, ChatChannel::League, "浇水啦");
  EXPECT_THAT(notice(tom), HasSubstr("同盟"));
  EXPECT_TRUE(tom.hear<msg::ErrorResMsg>());
  // Here the console's command is obeyed. Tom is still below level 20, yet he reads of his silence
  // and not of his level, so the silence is checked first.
  msg::ChatReqMsg silence;
  silence.set_channel(ChatChannel::Console);
  silence.set_sender(0);
  silence.set_code(ChatCode::Block);
  silence.set_content("关羽");
  tom.send(silence);
  say(tom, ChatChannel::World, "有人吗");
  EXPECT_THAT(notice(tom), HasSubstr("禁言"));
}

TEST_F(ChatTest, whoFloodsSomebodyHasToRest) {
  open();
  Guest tom = guest(), ann = guest();
  enter(tom, "tom", "关羽");
  const int64_t annId = enter(ann, "ann", "貂蝉");
  // Ten lines pass at once while the clock stands still, and each of the 200 after them costs a
  // notice and an error.
  constexpr int AT_ONCE = 10, MORE = 200;
  for (int line = 1; line <= AT_ONCE + MORE; ++line)
    say(tom, ChatChannel::Private, std::to_string(line), annId);
  for (int refused = 0; refused < MORE; ++refused) {
    ASSERT_EQ(notice(tom), "说话太快了，歇一歇吧。");
    ASSERT_TRUE(tom.hear<msg::ErrorResMsg>());
  }
  // Three seconds earn him one line and no more: the next, on a new connection, is refused again.
  // The count belongs to the player, not to his connection.
  now += 3 * SECOND;
  say(tom, ChatChannel::Private, "对不起", annId);
  for (int line = 1; line <= AT_ONCE; ++line)
    EXPECT_EQ(heard(ann, ChatChannel::Private)->inputmsg(), std::to_string(line));
  EXPECT_EQ(heard(ann, ChatChannel::Private)->inputmsg(), "对不起");
  ASSERT_TRUE(tom.comeBack("tom"));
  say(tom, ChatChannel::Private, "我又来了", annId);
  EXPECT_EQ(notice(tom), "说话太快了，歇一歇吧。") << "also on another line";
}

TEST_F(ChatTest, whoeverIsBlockedIsNotHeard) {
  open();
  Guest tom = guest(), ann = guest();
  const int64_t tomId = enter(tom, "tom", "关羽"), annId = enter(ann, "ann", "貂蝉");
  riseToLevel20(tom);
  act(ann, FriendAction::Block, tomId);
  EXPECT_EQ(notice(ann), "已屏蔽关羽，他的话不再显示。");
  say(tom, ChatChannel::Private, "在吗", annId);
  EXPECT_EQ(heard(tom, ChatChannel::Private)->inputmsg(), "在吗") << "he doesn't learn of it";
  say(tom, ChatChannel::World, "有人吗");
  EXPECT_EQ(heard(tom, ChatChannel::World)->inputmsg(), "有人吗");
  act(ann, FriendAction::Unblock, tomId);
  EXPECT_EQ(notice(ann), "已取消屏蔽关羽。");
  now += 3 * SECOND;
  say(tom, ChatChannel::World, "听得到吗");
  // Uses next() and not the world's channel alone, so that either of the two blocked lines would
  // turn up here in place of this one.
  EXPECT_EQ(next(ann)->inputmsg(), "听得到吗");
}

TEST_F(ChatTest, everybodyHearsOfDeeds) {
  open();
  Guest tom = guest(), ann = guest();
  enter(tom, "tom", "关羽");
  enter(ann, "ann", "貂蝉");
  const auto line = heard(tom, ChatChannel::System);
  ASSERT_TRUE(line);
  // Code 1 is the greeting of a new player, the one that next() passes over.
  EXPECT_EQ(line->code(), 1);
  EXPECT_THAT(line->appenddata(0), HasSubstr("貂蝉"));
}

TEST_F(ChatTest, lordsKeepTheWorldFromFallingSilent) {
  // Has to be set before open(), since the server starts with these settings.
  settings.lords = 80;
  open();
  Guest tom = guest();
  const int64_t tomId = tom.arrive("tom")->userid();
  ASSERT_TRUE(next(tom)) << "somebody speaks up as soon as he is there";
  takeRole(tom, "关羽");
  now += 10 * MINUTE;
  std::vector<std::unique_ptr<msg::ChatResMsg>> lines;
  // Waits for the first line before tom sends his own, so that the server has noticed the ten
  // minutes. His private line to himself then marks the end: whatever was said in that time comes
  // before it.
  lines.push_back(next(tom));
  say(tom, ChatChannel::Private, "都说完了", tomId);
  for (auto line = next(tom); line && line->channel() != ChatChannel::Private; line = next(tom))
    lines.push_back(std::move(line));
  EXPECT_GE(lines.size(), 8u);
  EXPECT_LE(lines.size(), 12u);

  std::set<int> channels;
  for (const auto& line : lines) {
    channels.insert(line->channel());
    const auto lord = profile(tom, lordIn(*line));
    ASSERT_TRUE(lord);
    EXPECT_THAT(line->appenddata(0), HasSubstr(lord->name()));
    // Lords below level 20 may appear in lines without words of their own, but they can't speak
    // freely, just like players.
    EXPECT_FALSE(line->has_inputmsg() && lord->lv() < 20);
    // A brace left in the text would be a placeholder that nobody filled in.
    EXPECT_EQ(line->inputmsg().find('{'), std::string::npos);
  }
  EXPECT_EQ(channels, (std::set<int>{ChatChannel::System, ChatChannel::World}));
}

TEST_F(ChatTest, lordsAnswerWhoeverWhispersToThem) {
  settings.lords = 80;
  open();
  Guest tom = guest();
  tom.arrive("tom");
  // Whoever speaks first is sure to be a lord, as tom is the only guest.
  const int64_t lord = lordIn(*next(tom));
  takeRole(tom, "关羽");
  say(tom, ChatChannel::Private, "Hi", lord);
  // This is the echo of his own words. It has to be read first, or it would be taken for the
  // answer.
  EXPECT_EQ(heard(tom, ChatChannel::Private)->inputmsg(), "Hi");
  now += 5 * SECOND;  // and it takes the server a second to see it
  const auto answer = heard(tom, ChatChannel::Private);
  ASSERT_TRUE(answer);
  EXPECT_EQ(lordIn(*answer), lord);
  EXPECT_NE(answer->inputmsg(), "Hi");
}
