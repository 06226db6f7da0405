/*
 * Hands messages of the server to the models of chat, friends, mail and profiles by handle(),
 * without drawing their screens, and checks what the models hold afterwards. Where a test must
 * know what listeners are told, it first names the events with note(), and their names then gather
 * in "heard" in the order they came. Both fixtures build short messages with helpers of their own,
 * and a model keeps its state from one message to the next within a test.
 */
#include "engine/render/Markup.h"
#include "game/hero/HeroInfo.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/player/UserModel.h"
#include "game/social/ChatModel.h"
#include "game/social/ChatWords.h"
#include "game/social/HailFellowModel.h"
#include "game/social/MailBoxModel.h"
#include "game/social/RoleInfoModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Chat.h"
#include "proto/Friends.h"
#include "proto/Heroes.h"
#include "proto/player.pb.h"
#include "proto/social.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class ChatTest : public Playing {
 protected:
  // The pieces are JSON texts that name players or things, while "typed" is what a player wrote
  // himself.
  static msg::ChatResMsg line(int channel, const std::vector<std::string>& pieces,
                              const std::string& typed = "") {
    msg::ChatResMsg line;
    line.set_channel(channel);
    for (const std::string& piece : pieces) line.add_appenddata(piece);
    line.set_inputmsg(typed);
    return line;
  }
  // player(8, "Bo") gives {"type":2,"userId":"8","name":"Bo"}. The name goes in as it is, so it
  // must hold no quotation marks.
  static std::string player(int id, const std::string& name) {
    return R"({"type":2,"userId":")" + std::to_string(id) + R"(","name":")" + name + "\"}";
  }
  // Needs at least one line in the list.
  const SingleChatVo& last() const { return chat.chatList.back(); }

  ChatModel& chat = model<ChatModel>();
};

class SocialTest : public Playing {
 protected:
  // The player is number 1, so that tests can tell when he is himself on a list.
  SocialTest() { model<UserModel>().userVo.userId = 1; }

  static void add(google::protobuf::RepeatedPtrField<msg::PersonResMsg>& list, int64_t id, int param = 0) {
    msg::PersonResMsg& person = *list.Add();
    person.set_userid(id);
    person.set_param(param);
  }

  HailFellowModel& fellows = model<HailFellowModel>();
};

}  // namespace

TEST_F(ChatTest, whatPlayersTypeIsNoMarkup) {
  handle(line(ChatChannel::World, {player(8, "Bo")}, "<b>hi"));
  // Escaping the opening bracket is enough to stop a tag, so the closing one stays as typed.
  EXPECT_EQ(last().tidings, lang("chatType4") + "Bo：&lt;b>hi");
  ASSERT_EQ(last().clickVoList.size(), 1);
  EXPECT_EQ(last().clickVoList[0].currencyId, 8);
  EXPECT_EQ(last().clickVoList[0].index, 4) << lang("chatType4");
  EXPECT_EQ(last().clickVoList[0].length, 2);
}

TEST_F(ChatTest, privateLinesLeadToBothPlayers) {
  handle(line(ChatChannel::Private, {player(8, "Bo"), player(9, "Al")}, "hi"));
  ASSERT_EQ(last().clickVoList.size(), 2);
  // The second name starts after the channel's word of 4, the name "Bo" of 2 and one more
  // character.
  EXPECT_EQ(last().clickVoList[1].index, 4 + 2 + 1);
  handle(line(ChatChannel::Private, {player(8, "Bo")}, "hi"));
  // A private line that names only one player is dropped, so the count stays at 1.
  EXPECT_EQ(chat.chatList.size(), 1) << "nobody to speak to";
}

TEST_F(ChatTest, theGamesOwnSentencesAreFilled) {
  const HeroInfo& hero = table<HeroInfo>()[0];
  // The first name looks like a place to be filled. If the names were put in one after another,
  // the hero would land inside it.
  msg::ChatResMsg hired =
      line(ChatChannel::System, {player(8, "{1}"), R"({"type":3,"id":)" + std::to_string(hero.heroId) + "}"});
  hired.set_code(2);
  handle(hired);
  EXPECT_THAT(last().tidings, HasSubstr(">{1}</font>")) << "a name is never filled";
  EXPECT_THAT(last().tidings, HasSubstr(hero.heroName));
  ASSERT_EQ(last().clickVoList.size(), 2);
  EXPECT_EQ(last().clickVoList[1].currencyId, hero.heroId);
  // The first name is 3 characters long, so the second link has to begin beyond its end.
  EXPECT_GT(last().clickVoList[1].index, last().clickVoList[0].index + 3);

  // No sentence has this code, so nothing is added.
  hired.set_code(1'000'000);
  handle(hired);
  EXPECT_EQ(chat.chatList.size(), 1);
}

TEST_F(ChatTest, onlyWhatATableLacksGoesByItsNumber) {
  struct Case {
    const char* piece;
    std::u32string words;
  };
  const Case cases[] = {{R"({"type":1})", U""},
                        {R"({"type":2,"userId":"77"})", U""},
                        {R"({"type":4711,"id":77})", U""},  // of a kind that nobody here knows
                        {R"({"type":3,"id":7777})", U"7777"}};
  for (const auto& [piece, words] : cases) {
    std::u32string text;
    // The markup may come apart into several runs, so their texts are joined before they are
    // compared.
    for (const TextRun& run : readMarkup(chatWord(readJson(piece)).markup, 1, WHITE, false)) text += run.text;
    EXPECT_EQ(text, words) << piece;
  }
}

// The server says it as soon as the fight is decided.
TEST_F(ChatTest, whatTheGameSaysWaitsUntilAFightHasBeenSeen) {
  open(BATTLE);
  handle(line(ChatChannel::Notice, {}, "胜了"));
  EXPECT_THAT(chat.chatList, IsEmpty());
  handle(line(ChatChannel::World, {player(8, "Bo")}, "hi"));
  EXPECT_EQ(chat.chatList.size(), 1) << "players speak on";
  close(BATTLE);
  // The notice held back during the fight is added now, behind what the player said meanwhile.
  ASSERT_EQ(chat.chatList.size(), 2);
  EXPECT_THAT(last().tidings, HasSubstr("胜了"));
}

TEST_F(ChatTest, blockedPlayersAreNotHeard) {
  model<HailFellowModel>().addHailFellow({.userId = 8, .type = FriendList::Blocked});
  handle(line(ChatChannel::World, {player(8, "Bo")}, "hi"));
  EXPECT_THAT(chat.chatList, IsEmpty());
}

TEST_F(ChatTest, keepsTheLastLinesAndTellsOfThoseThatAreShown) {
  note<ChatUpdate>();
  chat.setFirst();
  EXPECT_EQ(heard.size(), 5);
  chat.removeChatType(ChatChannel::World);
  // World lines are hidden by now: they are kept up to the limit, but raise no event, so only the
  // change of the filter is added to the 5 before.
  for (int i = 0; i < 30; ++i) handle(line(ChatChannel::World, {player(8, "Bo")}, std::to_string(i)));
  EXPECT_EQ(heard.size(), 6) << "and of the change";
  EXPECT_EQ(chat.chatList.size(), ChatModel::MAX);
  EXPECT_THAT(chat.filterData(), IsEmpty());
  // Shows the channel again, and the lines that came while it was hidden are there at once.
  chat.addChatType(ChatChannel::World);
  EXPECT_EQ(chat.filterData().size(), ChatModel::MAX);
}

TEST_F(ChatTest, privateWordsOutliveTheChatterOfTheWorld) {
  handle(line(ChatChannel::Private, {player(8, "Bo"), player(9, "Al")}, "hi"));
  for (int i = 0; i < 30; ++i) handle(line(ChatChannel::World, {player(8, "Bo")}, std::to_string(i)));
  EXPECT_EQ(chat.chatList.size(), ChatModel::MAX);
  // The private line is the oldest of 31, yet world lines went before it.
  EXPECT_EQ(chat.chatList.front().channel, ChatChannel::Private);
  EXPECT_THAT(last().tidings, HasSubstr("29"));
  // With more private lines than fit, the oldest of them go too, and the newest stays.
  for (int i = 0; i < 30; ++i)
    handle(line(ChatChannel::Private, {player(8, "Bo"), player(9, "Al")}, std::to_string(i)));
  EXPECT_EQ(chat.chatList.size(), ChatModel::MAX);
  EXPECT_THAT(last().tidings, HasSubstr("29"));
}

TEST_F(SocialTest, friendsChangeByWholeListsOrByChanges) {
  note<HailFellowDataCom, FlowerCom>();
  msg::FriendPopupResMsg lists;
  // Number 2 is both a friend and blocked, and 3 both a friend and a close one. The message has no
  // action, so its lists are taken as whole ones.
  for (const int64_t id : {1, 2, 3}) add(*lists.mutable_list(), id, 1);
  add(*lists.mutable_spelist(), 3);
  add(*lists.mutable_blocklist(), 2);
  handle(lists);
  EXPECT_FALSE(fellows.isStayList(FriendList::Friends, 1)) << "the player himself";
  // The entry on the close list carries 0, so the 1 can only come from the friend list.
  EXPECT_EQ(fellows.getHailFellow(FriendList::Close, 3)->param, 1) << "as the friend entry says";
  EXPECT_EQ(fellows.canList(2), FriendList::Friends);

  msg::FriendPopupResMsg change;
  add(*change.mutable_list(), 2);
  add(*change.mutable_reqlist(), 4);
  add(*change.mutable_flowerlist(), 5, 9);
  // Names the friends as the list that changes. Number 2 is on it already, so being sent again
  // takes him off, and what remains is that he is blocked.
  change.add_action()->set_whitch(FriendList::Friends);
  handle(change);
  EXPECT_EQ(fellows.canList(2), FriendList::Blocked);
  EXPECT_FALSE(fellows.isStayList(FriendList::Requests, 4)) << "no change names that list";
  // Flowers are taken without an action that names them, and have an event of their own.
  EXPECT_EQ(fellows.getHailFellow(FriendList::Flowers, 5)->param, 9);
  EXPECT_THAT(heard, ElementsAre("HailFellowDataCom", "HailFellowDataCom", "FlowerCom"));
}

// Not every server names them all: then whoever isn't named stays.
TEST_F(SocialTest, whoHasLeftMeanwhileIsToldByWholeLists) {
  const auto listed = [this] {
    std::vector<int64_t> ids;
    for (const int kind : {FriendList::Friends, FriendList::Blocked, FriendList::Flowers})
      for (const auto& [id, fellow] : fellows.getHailFellowList(kind)) ids.push_back(id);
    return ids;
  };
  msg::FriendPopupResMsg lists;
  for (const int64_t id : {2, 3}) add(*lists.mutable_list(), id);
  add(*lists.mutable_blocklist(), 4);
  add(*lists.mutable_flowerlist(), 5);
  handle(lists);
  // Stands for a new login, after which the server tells the lists again.
  model<UserModel>().loginOk();

  lists.Clear();
  add(*lists.mutable_list(), 3);
  handle(lists);
  // Without the mark for whole lists, those who aren't named stay, so nobody is lost.
  EXPECT_THAT(listed(), ElementsAre(2, 3, 4, 5));
  lists.set_whole(true);
  handle(lists);
  // Numbers 2 and 4 are gone, as the whole lists no longer name them.
  EXPECT_THAT(listed(), ElementsAre(3, 5)) << "flowers wait until he has looked at them";
}

TEST_F(SocialTest, mailsAreOrderedByNumber) {
  note<MailDataCom, ReadSucc, DeleteMail, GetAwardSucc>();
  MailBoxModel& box = model<MailBoxModel>();
  msg::MailListResMsg mails;
  for (const int64_t id : {9, 100, 10}) mails.add_mail()->set_id(id);
  handle(mails);
  std::vector<int64_t> ids;
  for (const MailVo* mail : box.getMailList()) ids.push_back(mail->id);
  // The highest number comes first. Compared as text, 9 would stand before 100.
  EXPECT_THAT(ids, ElementsAre(100, 10, 9));
  EXPECT_EQ(box.canIsRead(), 3);

  msg::MailActionResMsg done;
  done.set_id(10);
  // The last action meets a mail that has just been deleted: it must raise no second event and
  // leave the count of unread mails at 2.
  for (const int action :
       {MailAction::Read, MailAction::TakeAttachment, MailAction::Delete, MailAction::Read}) {
    done.set_actionid(action);
    handle(done);
  }
  EXPECT_EQ(box.canIsRead(), 2);
  EXPECT_THAT(heard, ElementsAre("MailDataCom", "ReadSucc", "GetAwardSucc", "DeleteMail"));
}

TEST_F(SocialTest, aProfileLeavesThePlayersOwnPortraitAlone) {
  UserVo& user = model<UserModel>().userVo;
  user.sex = "m";
  const std::string face = user.faceImgRes();
  msg::RolerInfoResMsg profile;
  profile.set_name("貂蝉");
  profile.set_sex("w");
  profile.set_heros("900");
  profile.add_herolist()->set_id(ROLE_HERO);
  // The profile lists no hero for container 12, so the item in it belongs to nobody, and one item
  // is left for the hero.
  for (const int container : {ROLE_HERO, 12}) {
    profile.add_item()->set_containerid(container);
    // The item added just before is the last one, which rbegin() reaches.
    profile.mutable_item()->rbegin()->set_signalid(container);
  }
  handle(profile);
  const RoleInfoVo& role = model<RoleInfoModel>().other;
  ASSERT_EQ(role.heroes.size(), 1);
  // The player's own hero goes by the name in the profile.
  EXPECT_EQ(role.heroes[0].roleName, "貂蝉");
  EXPECT_NE(role.heroes[0].headImageRes, face);
  EXPECT_EQ(role.heroes[0].items.size(), 1);
  EXPECT_FALSE(role.adviser || role.book);
  // The profile is of a woman and the player is a man, so a mix-up of the two would show in his
  // portrait.
  EXPECT_EQ(user.faceImgRes(), face);
  EXPECT_EQ(myRoleInfo().sex, "m");
}
