/*
 * Checks three kinds of service on a running server: the daily and yearly gifts of members, the
 * privilege gifts that partly need a code, and the questions that players send to support. The
 * first two go over the game connection, where a request is followed by several messages whose
 * order the tests rely on. The questions go by HTTP to the login server, signed with a salt, and
 * end up in a file that the test reads back.
 */
#include "proto/Account.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Chat.h"
#include "proto/Items.h"
#include "proto/Refusal.h"
#include "proto/Support.h"
#include "proto/item.pb.h"
#include "proto/social.pb.h"
#include "proto/welfare.pb.h"
#include "server/Announce.h"
#include "tests/server/Playing.h"

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

// Gifts of the platform's members, and the player's privileges.
class GiftsTest : public Playing {
 protected:
  // Returns without waiting for an answer, so that several orders can follow each other. The
  // caller chooses numbers that differ.
  void order(int64_t number) {
    msg::PayReqMsg order;
    order.set_token("order");
    order.set_orderid(number);
    tom.send(order);
  }
  // The gift's number and the code both travel as texts. A gift that needs no code still gets one,
  // such as "0".
  void take(const std::string& gift, const std::string& code) {
    msg::IntReqMsg ask;
    ask.set_msgtype(Ask::TakePrivilegeGift);
    ask.add_strparams(gift);
    ask.add_strparams(code);
    tom.send(ask);
  }
  // The functions are read from the snapshot that opens a login, so this connects anew each time.
  std::vector<int> functionsAtLogin() {
    const auto snapshot = tom.comeBack("tom");
    return {snapshot->funcids().begin(), snapshot->funcids().end()};
  }
};

constexpr int PRIVILEGES = 26;  // the function of the main screen

}  // namespace

TEST_F(GiftsTest, aMemberHasAGiftEachDay) {
  // The gifts are pairs of a kind and the numbers taken of it. Here kind 2, membership, has its
  // gift 2, the yearly one, taken already.
  play({{"vipLevel", 2}, {"gifts", {{2, json::array({2})}}}});
  const auto pass = tom.hear<msg::LusterVipResMsg>();
  ASSERT_TRUE(pass);
  EXPECT_TRUE(pass->islustervip());
  EXPECT_FALSE(pass->islusteryearvip());
  EXPECT_EQ(pass->lusterviplevel(), 2);
  EXPECT_EQ(tom.hear<msg::GiftResMsg>()->list(), R"({"2":[2]})");
  // The 8 is a level that the client claims. The gift is paid by the level 2 that the server
  // knows.
  ask(Ask::TakeGift, {GiftType::Membership, MemberGift::Daily, 8});
  const auto gift = tom.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(gift->coin(), 10000) << "of his own level";
  EXPECT_EQ(gift->strengthenstone(), 100);
  // The daily gift adds its 1 to the list, and the yearly mark stays.
  EXPECT_EQ(tom.hear<msg::GiftResMsg>()->list(), R"({"2":[1,2]})");
  // Asking with the true level doesn't help either: the gift is given once a day and not once for
  // each level.
  ask(Ask::TakeGift, {GiftType::Membership, MemberGift::Daily, 2});
  EXPECT_TRUE(refused());
}

TEST_F(GiftsTest, theNextDayBringsItAgain) {
  // The stored day lies in the past, so its mark for the daily gift is dropped when he logs in.
  play({{"vipLevel", 2}, {"today", {{"date", 20200101}, {"hasMemberGift", true}}}});
  EXPECT_EQ(tom.hear<msg::GiftResMsg>()->list(), R"({"2":[]})") << "it is another day";
}

TEST_F(GiftsTest, ordersMakeAMemberAndThenOneOfAYear) {
  play({});
  // The server takes the amount of a recharge when it opens, hence the restart.
  server.reset();
  settings.recharge = 300;
  open();
  ASSERT_TRUE(tom.comeBack("tom"));
  // Reads up to the letters of the login, so that the membership news heard below comes from the
  // orders.
  ASSERT_TRUE(tom.hear<msg::MailListResMsg>());
  ask(Ask::TakeGift, {GiftType::Membership, MemberGift::Daily, 1});
  EXPECT_TRUE(refused()) << "a stranger";
  order(1);
  EXPECT_EQ(tom.hear<msg::LusterVipResMsg>()->lusterviplevel(), 1);
  EXPECT_EQ(tom.hear<msg::ChatResMsg>()->code(), ChatText::BecameMember);
  ask(Ask::TakeGift, {GiftType::Membership, MemberGift::Yearly});
  EXPECT_TRUE(refused()) << "not for a year";
  // Which of the orders makes the year full is left open. The loop reads on until the pass says
  // so, by the fourth at the latest.
  for (int64_t number = 2; number <= 4; ++number) order(number);
  while (!tom.hear<msg::LusterVipResMsg>()->islusteryearvip()) continue;

  ask(Ask::TakeGift, {GiftType::Membership, MemberGift::Yearly});
  const auto lance = tom.hear<msg::ItemInfoResMsg>();
  ASSERT_TRUE(lance);
  EXPECT_EQ(lance->itemtype(), ItemType::MagicWeapon);
  EXPECT_EQ(lance->itemid(), MemberGift::MAGIC_WEAPON);
  // Only the yearly mark is there: the daily gift was refused before he was a member, and he
  // hasn't asked for it since.
  EXPECT_EQ(tom.hear<msg::GiftResMsg>()->list(), R"({"2":[2]})");
  ask(Ask::TakeGift, {GiftType::Membership, MemberGift::Yearly});
  EXPECT_TRUE(refused()) << "once";
}

TEST_F(GiftsTest, aFullBagGetsTheLanceByLetterAndNoEmptyPanel) {
  const json axe = {{"type", ItemType::Weapon}, {"row", 30}};
  // As many axes as the equipment bag has cells, so the lance finds no room.
  play({{"vipLevel", 3}, {"items", std::vector(BagSize::Equip, axe)}});
  ASSERT_TRUE(tom.hear<msg::NoticeResMsg>()) << "the last word of a login";
  ask(Ask::TakeGift, {GiftType::Membership, MemberGift::Yearly});
  // The names of everything up to the gift list show both sides: the letter is there, and no
  // message of gains, which would have nothing to show.
  EXPECT_THAT(tom.hearUntil<msg::GiftResMsg>(),
              AllOf(Contains("msg.MailInfoResMsg"), Not(Contains("msg.PropertiesResMsg"))));
}

TEST_F(GiftsTest, privilegesAreTakenOnceAndSomeForACode) {
  play({{"functions", {PRIVILEGES}}});
  ask(Ask::PrivilegeGifts, {});
  // This one was sent at the login. The next two messages answer the request.
  EXPECT_EQ(tom.hear<msg::AwardGiftInfoResMsg>()->type(), GiftList::ForGold) << "told at the login";
  EXPECT_EQ(tom.hear<msg::AwardGiftInfoResMsg>()->awards_size(), 3) << "the contents come first";
  EXPECT_EQ(tom.hear<msg::AwardListResMsg>()->list_size(), 3);

  // The beginning of the right code is not enough: it has to match as a whole.
  take("2", "桃园");
  EXPECT_EQ(tom.hear<msg::ErrorResMsg>()->errorcode(), Refusal::WrongCode);
  take("2", "草船借箭");
  EXPECT_EQ(tom.hear<msg::ErrorResMsg>()->errorcode(), Refusal::WrongCode) << "of another gift";
  take("2", "桃园结义");
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->bluesoul(), 50);
  EXPECT_EQ(tom.hear<msg::AwardListResMsg>()->list_size(), 2);
  take("2", "桃园结义");
  // A gift already taken has a refusal of its own, even when the code is right.
  EXPECT_EQ(tom.hear<msg::ErrorResMsg>()->errorcode(), Refusal::CodeAlreadyRedeemed);
  EXPECT_THAT(functionsAtLogin(), Contains(PRIVILEGES));

  // The first gift asks for no code, so any text will do here.
  take("1", "0");
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), 20000);
  EXPECT_EQ(tom.hear<msg::AwardListResMsg>()->list_size(), 1);
  take("3", "草船借箭");
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->purplesoul(), 30);
  EXPECT_EQ(tom.hear<msg::AwardListResMsg>()->list_size(), 0);
  // With the last of the three gifts gone, the function is closed and missing from the next login.
  EXPECT_THAT(functionsAtLogin(), Not(Contains(PRIVILEGES))) << "no button leads to an empty panel";
}

TEST_F(GiftsTest, theWelcomeLetterNamesTheGiftThatItsCodeOpens) {
  play({{"functions", {PRIVILEGES}}});
  const std::string letter = tom.hear<msg::MailListResMsg>()->mail(0).content();
  ask(Ask::PrivilegeGifts, {});
  const auto gifts = tom.hear<msg::AwardListResMsg>();
  ASSERT_TRUE(gifts);
  // The name is looked for with its brackets, so that the letter has to name the gift itself.
  // Should it name another one, the code wouldn't fit and no souls would come.
  for (const msg::AwardInfoResMsg& gift : gifts->list())
    if (letter.find("「" + gift.name() + "」") != letter.npos) take(std::to_string(gift.id()), "桃园结义");
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->bluesoul(), 50);
}

TEST_F(GiftsTest, aNewcomerIsSoldNothing) {
  // An empty array, so that he is stored with no function at all and not with those of a fresh
  // player.
  play({{"functions", json::array()}});
  EXPECT_THAT(tom.hearUntil<msg::MailListResMsg>(), Not(Contains("msg.AwardGiftInfoResMsg")));
  EXPECT_THAT(functionsAtLogin(), Not(Contains(PRIVILEGES)));
}

TEST_F(GiftsTest, whoHasComeFurtherHasWhatOpensThereNow) {
  // The stored functions lack the privileges, but his place in the campaign lies behind the point
  // that opens them. The login adds what he has missed.
  play({{"functions", {10, 1}}, {"campaign", {{"map", 301}, {"point", 20013}}}});
  EXPECT_THAT(functionsAtLogin(), Contains(PRIVILEGES)) << "it opens with the point before";
}

TEST_F(GiftsTest, theKeepersTakeQuestionsAtAnEvenPace) {
  const std::string salt = "0123456789abcdefghij";
  // The account is made before the salt is set, since enroll() signs without one.
  guest().enroll("tom");
  settings.salt = salt;
  open();
  // A guest copies the settings when he is made, so this one comes after the server is open with
  // the salt.
  Guest player = guest();
  std::map<std::string, std::string> question = {
      {"name", "林破虏"},      {"uid", "10001"},       {"sid", "1"}, {"type", "3"},
      {"content", "元宝 50%"}, {"t", "1766500000000"}, {"pf", ""}};
  // The old signature is taken out first, because the new one must cover the other fields and not
  // itself.
  const auto commit = [&] {
    question.erase("k");
    question["k"] = signatureOf(question, salt);
    return player.postTo("support!commit", question);
  };
  EXPECT_EQ(player.postTo("support!commit", question)["code"], LoginCode::BadSignature);
  const json taken = commit();
  // A fixed value for exactly these fields and this salt. It catches a change in how the signature
  // is formed, which both sides would otherwise share unnoticed.
  EXPECT_EQ(question["k"], "bdf276e594ad4dd111db494ae7dc17a9");
  EXPECT_EQ(taken["code"], LoginCode::Good);
  // The time is in milliseconds, so the answer may be off by five seconds.
  EXPECT_NEAR(taken["next_time"].get<double>(), wallClock() + MINUTE, 5000);
  question["content"] = " \n";
  EXPECT_EQ(commit()["code"], LoginCode::NoQuestion);
  // The line break inside must not split the entry: the box keeps one line for each question.
  question["content"] = "第二个人\n也有话说";
  question["uid"] = "10002";
  EXPECT_EQ(commit()["code"], LoginCode::NoQuestion) << "nobody has this number";
  question["uid"] = "10001";
  EXPECT_EQ(commit()["code"], LoginCode::Good) << "the first may have been somebody else's";

  const auto box = folder / "questions.jsonl";
  const std::string kept = content(box);
  // Two questions were accepted, so there are two lines. The blank one and the one from an unknown
  // number left none.
  EXPECT_EQ(std::ranges::count(kept, '\n'), 2);
  EXPECT_THAT(kept, HasSubstr("元宝 50%"));
  EXPECT_THAT(kept, Not(HasSubstr(salt)));

  // 5 << 20 is 5,242,880 bytes. A box of this size takes no more, and the question is refused
  // without a change to the file.
  const std::string full(5 << 20, '\n');
  writeWhole(box, full);
  EXPECT_EQ(commit()["code"], LoginCode::OutOfOrder);
  EXPECT_EQ(content(box), full) << "nothing is forgotten";
  // Without the full file there is room again, and what stops the next questions is their number.
  std::filesystem::remove(box);
  int more = 0;
  while (more < 20 && commit()["code"] == LoginCode::Good) ++more;
  // Of the ten, three were used up by what was sent before. The bound of 20 ends the loop even if
  // nothing ever refused.
  EXPECT_EQ(more, 7) << "ten from an address, and then one in a while";
}
