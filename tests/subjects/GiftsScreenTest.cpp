/*
 * Plays the screens where gifts are collected, bought or redeemed, and the form for writing to
 * customer service. The gift tests answer with lists of contents and of what has been received,
 * and check which buttons remain. The form talks HTTP to a loopback server inside the test, so its
 * answers, broken lines and late replies can be staged. Both fixtures take alerts away before the
 * stage is torn down, and whoever changes the shared configuration puts it back.
 */
#include "engine/controls/Button.h"
#include "engine/controls/TextInput.h"
#include "game/core/PlatformRun.h"
#include "game/core/TessarConfig.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/CallOutList.h"
#include "game/ui/Modules.h"
#include "game/welfare/CustomerService.h"
#include "proto/Awards.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

class GiftsScreen : public PlayedScreen {
 protected:
  void TearDown() override {
    removeAlert();
    PlayedScreen::TearDown();
  }

  // The screen redraws on its next step, so one step follows the answer; without it the checks
  // would see the old buttons.
  void isMember(int level, bool isYearly) {
    msg::LusterVipResMsg pass;
    pass.set_islustervip(level > 0);
    pass.set_islusteryearvip(isYearly);
    pass.set_lusterviplevel(level);
    pass.set_islusterhighvip(0);
    pass.set_lustervippayway(0);
    answer(pass);
    stage.step();
  }
  // The text is JSON: a key names a kind of gift list and its array the gifts already received. A
  // new text stands in place of the former one, so a gift that is missing from it can be had
  // again.
  void hasReceived(const char* lists) {
    msg::GiftResMsg gifts;
    gifts.set_list(lists);
    answer(gifts);
    stage.step();
  }
  static msg::AwardGiftInfoResMsg contents(int type, const std::vector<std::string>& gifts) {
    msg::AwardGiftInfoResMsg message;
    message.set_type(type);
    for (const std::string& gift : gifts) message.add_awards(gift);
    return message;
  }
  // One number serves as id, award and type, which lets a test find a gift by it. The map sorts by
  // id, and that is the order of the cards. A cdk of 1 makes the gift ask for a code.
  static msg::AwardListResMsg privileges(const std::map<int, int>& cdks) {
    msg::AwardListResMsg list;
    list.set_type(1);
    for (const auto& [id, cdk] : cdks) {
      msg::AwardInfoResMsg& gift = *list.add_list();
      gift.set_id(id);
      gift.set_awardid(id);
      gift.set_type(id);
      gift.set_name("礼包" + std::to_string(id));
      gift.set_cdk(cdk);
    }
    return list;
  }

  // Every gift card has a button of the same name, so counting those that are shown counts the
  // cards on offer.
  int cards(std::string_view button) {
    const auto buttons = all<Button>(stage);
    return static_cast<int>(std::ranges::count_if(
        buttons, [&](const Button* each) { return each->name() == button && each->shown(); }));
  }
  // Takes the first shown button of that name, which is the first card still on offer. The loop
  // returns after its tap, so FAIL is reached when none was found.
  void press(std::string_view button) {
    for (Button* each : all<Button>(stage))
      if (each->name() == button && each->shown()) return tap(*each);
    FAIL() << button;
  }
};

}  // namespace

TEST_F(GiftsScreen, theMembershipShowsWhatCanBeHadAndFollowsAtOnce) {
  open(LUSTER_PASS);
  ASSERT_TRUE(comes("btn_xflpbutton"));
  stage.pass(500ms);
  // One digit for each part in the order of the list, 1 where it is seen. A stranger's "1001000"
  // shows the two buttons for joining and for the yearly membership, and nothing to collect.
  const auto seen = [] {
    std::string seen;
    for (const char* part : {"btn_xflpbutton", "btn_ljlqbutton", "img_yilingquzi", "btn_xfnflpbutton",
                             "btn_lqlpjlbutton", "img_yilingquzi2", "lb_textLv"})
      seen += sees(part) ? '1' : '0';
    return seen;
  };
  EXPECT_EQ(seen(), "1001000") << "a stranger";
  isMember(1, false);
  EXPECT_EQ(seen(), "0101001");
  EXPECT_EQ(textOf("lb_textLv"), "1");
  sent();
  tapOn("btn_ljlqbutton");
  EXPECT_THAT(sent(), ElementsAre(StartsWith("3 08 27 10 02 10 01 10 01 1A")));
  hasReceived(R"({"2":[1]})");
  EXPECT_EQ(seen(), "0011001");
  // A yearly member sees the second gift's button in place of the offer. The first gift remains
  // collected, since the list of received gifts was not touched.
  isMember(3, true);
  EXPECT_EQ(seen(), "0010101");
  tapOn("btn_lqlpjlbutton");
  EXPECT_THAT(sent(), ElementsAre(StartsWith("3 08 27 10 02 10 02 1A")));
  hasReceived(R"({"2":[1,2]})");
  EXPECT_EQ(seen(), "0010011");
  // The list now lacks gift 1, so its button is back while gift 2 stays collected.
  hasReceived(R"({"2":[2]})");
  EXPECT_EQ(seen(), "0100011") << "another day";
}

TEST_F(GiftsScreen, aGiftForGoldIsBoughtOnceAndAfterAQuestion) {
  model<UserModel>().userVo.goldCoin = 60;
  open(GOLDCOIN_AWARD);
  EXPECT_THAT(sent(), ElementsAre("3 08 5D"));
  answer(contents(GiftList::ForGold, {R"({"id":1,"name":"起兵礼包","ybCost":60,"anima":500})",
                                      R"({"id":2,"name":"招贤礼包","ybCost":12345,"heroSoul":100})"}));
  ASSERT_TRUE(comes("btn_goumaibutton"));
  stage.pass(500ms);
  EXPECT_EQ(cards("btn_goumaibutton"), 2);
  EXPECT_TRUE(reads("1万"));
  // The gift brings 500 anima, one more than fits below the maximum. Taking one away further down
  // makes it fit exactly, and the same tap then leads to the question about gold.
  model<UserModel>().userVo.anima = UserVo::MAX_ANIMA - 499;
  press("btn_goumaibutton");
  stage.pass(200ms);
  EXPECT_EQ(textOf("lb_infomation"), lang("ms_fullAnima"));
  dismiss();
  --model<UserModel>().userVo.anima;
  press("btn_goumaibutton");
  stage.pass(200ms);
  EXPECT_EQ(textOf("lb_infomation"), "是否花费60元宝购买起兵礼包？");
  EXPECT_THAT(sent(), IsEmpty());
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 27 10 07 10 01"));
  hasReceived(R"({"7":[1]})");
  EXPECT_EQ(cards("btn_goumaibutton"), 1);
  // The first card has gone, so this press reaches the gift for 12345, which 60 gold cannot pay.
  press("btn_goumaibutton");
  stage.pass(200ms);
  EXPECT_EQ(textOf("lb_infomation"), "元宝不足，请去充值。");
  removeAlert();
  hasReceived(R"({"7":[1,2]})");
  EXPECT_TRUE(isOpen(GOLDCOIN_AWARD));
  EXPECT_TRUE(sees("lb_kong"));
}

TEST_F(GiftsScreen, aPrivilegeMayAskForItsCode) {
  open(PRIVILEGE_AWARD);
  EXPECT_THAT(sent(), ElementsAre("3 08 56"));
  answer(contents(GiftList::Privileges, {R"({"id":1,"coin":20000})", R"({"id":2,"blueSoul":50})"}));
  // The contents alone name no gift to show, and a list of type 2 belongs elsewhere. Cards appear
  // once the list of type 1 is there.
  msg::AwardListResMsg other;
  other.set_type(2);
  answer(other);
  stage.pass(500ms);
  EXPECT_FALSE(find("con_1")) << "that is another list";
  answer(privileges({{1, 0}, {2, 1}}));
  ASSERT_TRUE(comes("btn_duihlbutton"));
  stage.pass(500ms);
  EXPECT_TRUE(reads("×20000"));
  press("btn_ljlqabutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 57 1A 01 31 1A 01 30"));
  // Entering again asks for the list anew, so a gift whose answer was lost is settled by what the
  // server says now: the list without gift 1 takes its card away.
  enterAgain();
  EXPECT_THAT(sent(), ElementsAre("3 08 56")) << "the line may have broken before the answer came";
  answer(privileges({{2, 1}}));
  stage.step();
  EXPECT_EQ(cards("btn_ljlqabutton"), 0);

  press("btn_duihlbutton");
  stage.pass(300ms);
  tapOn("btn_lingqubutton");
  stage.pass(200ms);
  EXPECT_TRUE(isAlertOpen()) << "without a code";
  removeAlert();
  stage.pass(300ms);
  // The field is used again after both alerts, which works because a refused code leaves the
  // dialog open.
  auto& code = dynamic_cast<TextInput&>(*find("txt_code"));
  std::string tooLong;
  // The character takes three bytes in UTF-8, so it cannot be repeated with the string constructor
  // that repeats a single char. 33 of them are refused before anything is sent.
  for (int i = 0; i < 33; ++i) tooLong += "箭";
  code.text(tooLong);
  tapOn("btn_lingqubutton");
  stage.pass(200ms);
  EXPECT_TRUE(isAlertOpen());
  removeAlert();
  stage.pass(300ms);
  EXPECT_THAT(sent(), IsEmpty());
  code.text("桃园结义");
  tapOn("btn_lingqubutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 57 1A 01 32 1A 0C E6 A1 83 E5 9B AD E7 BB 93 E4 B9 89"));
  EXPECT_FALSE(find("txt_code"));
  // Sending closes the dialog but takes no card away; that is left to the next list.
  EXPECT_EQ(cards("btn_duihlbutton"), 1) << "until the server tells another list";
}

namespace {

// The form for questions, with a login server that takes them.
class CustomerServiceForm : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    // The configuration is global. Its copy has to be taken before the lines below change it, and
    // TearDown puts it back. The form is opened last, when address, player and time are in place.
    before_ = tessarConfig();
    tessarConfig().loginServer = "http://127.0.0.1:" + std::to_string(keepers.port()) + "/tessar";
    tessarConfig().signingSalt = "0123456789abcdefghij";
    UserVo& user = model<UserModel>().userVo;
    user.name = "林破虏";
    user.userId = 10001;
    user.serverId = 1;
    setServerTime(1766500000000);
    open(ONLINECUSTOMSERVICE);
    ASSERT_TRUE(comes("btn_fasongbutton"));
    stage.pass(500ms);
  }
  void TearDown() override {
    removeAlert();
    tessarConfig() = before_;
    PlayedScreen::TearDown();
  }

  // Looks the field up at every call. The form is closed and opened again within a test, and a
  // kept reference would then point to a control that is gone.
  static TextInput& words() { return dynamic_cast<TextInput&>(*find("txt_content")); }
  static Button& button() { return dynamic_cast<Button&>(*find("btn_fasongbutton")); }
  // What the player reads after he has tapped the button.
  std::string told() {
    EXPECT_TRUE(soon([] { return isAlertOpen(); }));
    stage.pass(100ms);
    const std::string text = textOf("lb_infomation");
    removeAlert();
    stage.pass(300ms);
    return text;
  }
  // A request may arrive in pieces, so what is heard is gathered until "k=" has come. Looking at
  // single pieces could miss it where it is cut in two.
  std::string question() {
    std::string heard;
    EXPECT_TRUE(soon([&] { return (heard += keepers.heard()).find("k=") != heard.npos; }));
    return heard;
  }
  // The length is counted in bytes, as size() does. Hanging up afterwards keeps the promise of
  // "Connection: close", so the next question comes over a new connection.
  void reply(const std::string& json) {
    keepers.say("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " + std::to_string(json.size()) +
                "\r\n\r\n" + json);
    keepers.hangUp();
  }

  LoopbackServer keepers;

 private:
  TessarConfig before_;
};

}  // namespace

TEST_F(CustomerServiceForm, wordsStayUntilTheyAreTaken) {
  EXPECT_FALSE(sees("lb_kefu")) << "there is nobody else to write to";
  words().text("  ");
  tapOn("btn_fasongbutton");
  EXPECT_EQ(told(), "请先写下您的问题。");

  // The blank, the percent sign and the Chinese characters cannot stand in a form body as they
  // are, so these words put its encoding to use.
  words().text("元宝 50%");
  tapOn("btn_fasongbutton");
  // The button stays off while an answer is outstanding, so a second tap cannot send the question
  // twice. Either kind of failure turns it on again and leaves the words for another try.
  EXPECT_FALSE(button().enabled());
  EXPECT_THAT(question(), AllOf(HasSubstr("POST /tessar/support!commit.mtomobile"), HasSubstr("type=1")));
  reply(R"({"code":11})");
  EXPECT_EQ(told(), "提交失败，请稍后再试。");
  EXPECT_EQ(words().text(), "元宝 50%");
  EXPECT_TRUE(button().enabled());

  tapOn("btn_fasongbutton");
  question();
  // Hangs up without a word. The player reads the same text as for code 11.
  keepers.hangUp();
  EXPECT_EQ(told(), "提交失败，请稍后再试。") << "the line broke";
  EXPECT_TRUE(button().enabled());

  tapOn("btn_fasongbutton");
  question();
  close(ONLINECUSTOMSERVICE);
  // The next question is allowed 60,000 milliseconds after the server time that SetUp set. The
  // test reaches the second question well within that minute, so the form refuses it by itself and
  // the server hears nothing.
  reply(R"({"code":0,"next_time":1766500060000})");
  EXPECT_EQ(told(), "提交成功，您的来信已经收下。") << "wherever he is by then";

  open(ONLINECUSTOMSERVICE);
  ASSERT_TRUE(comes("btn_fasongbutton"));
  stage.pass(500ms);
  words().text("还有一事");
  tapOn("btn_fasongbutton");
  EXPECT_EQ(told(), "您刚刚提交过问题，请稍后再试。");
  EXPECT_EQ(keepers.heard(), "");
}

TEST_F(CustomerServiceForm, theThirdTypeIsSigned) {
  // The first tap opens the list of types; its labels can be tapped once they are shown.
  const auto choose = [this](const char* type) {
    tap(*find("con_type"));
    stage.pass(300ms);
    for (Label* each : all<Label>(*find("con_type")))
      if (each->shown() && each->text() == type) return tap(*each);
    FAIL() << type;
  };
  choose("游戏错误");
  words().text("元宝 50%");
  tapOn("btn_fasongbutton");
  EXPECT_THAT(question(), HasSubstr("type=3"));
}

TEST_F(GiftsScreen, onePlatformHasACustomerServiceOfItsOwn) {
  // This fixture does not look after the configuration, so the test restores it at the end. Its
  // checks are EXPECTs, which do not return early and skip that line.
  const TessarConfig before = tessarConfig();
  const auto offersIt = [this](const char* platform) {
    tessarConfig().platform = platform;
    model<UserModel>().userVo.openMainIconButtonIds = {47, 50};
    open(HELPER);
    EXPECT_TRUE(comes("btn_lusterpasslibao"));
    stage.pass(500ms);
    EXPECT_TRUE(sees("btn_lusterpasslibao"));
    // Has to be read before the screen closes. The other button is checked first so that a missing
    // one means the platform's choice and not a screen that has yet to appear.
    const bool offers = sees("btn_zaixiankefu");
    close(HELPER);
    return offers;
  };
  EXPECT_TRUE(offersIt("mine"));
  EXPECT_FALSE(offersIt("zn"));
  tessarConfig() = before;
}
