/*
 * Plays the windows for signing in, the seven-day awards and the compensation against a scripted
 * server. The tell methods build the server's messages and hand them over as answers; a test tells
 * a state, enters the window, taps and compares what was sent, then tells the next state and looks
 * at the window again. Ticks and marks have no text, so they are counted by the picture they draw.
 * Several tests send a new state to an open window, which has to follow without being reopened.
 */
#include <gmock/gmock.h>

#include "game/activity/ExcitingActivityModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/welfare/GiftModel.h"
#include "game/welfare/SignModel.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

// Signing in, the seven days, and the gift that makes up for something.
class DailyGifts : public PlayedScreen {
 protected:
  // The params are the days signed, the boxes opened and the number of today, the lists parted by
  // commas: {"1,4", "", "4"} leaves days 2 and 3 missed. isDone false is a refusal.
  void tellSign(int news, const std::vector<std::string>& params, bool isDone = true) {
    msg::SignInfoResMsg message;
    message.set_actionid(news);
    message.set_issuccess(isDone);
    for (const std::string& param : params) message.add_paraminfo(param);
    answer(message);
  }
  // taken lists the days already collected, each followed by a comma. Day 0 means that the seven
  // days are over.
  void tellLogin(const std::string& taken, int day) {
    msg::ActiveInfoResMsg message;
    message.set_actionid(0);
    msg::OneActive& state = *message.add_activeinfo();
    state.set_activeid(Activity::SevenDays);
    for (const std::string& param : {taken, std::string(), std::to_string(day)}) state.add_param(param);
    answer(message);
  }
  void tellRecharge(int gold, bool isTaken) {
    msg::IntResMsg message;
    message.set_msgtype(Told::SevenDayAward);
    message.add_params(gold);
    message.add_params(isTaken);
    answer(message);
  }
  // The list is JSON; the numbers under "6" are the seven-day awards already received.
  void tellReceived(const std::string& list) {
    msg::GiftResMsg message;
    message.set_list(list);
    answer(message);
  }
  void tellCompensation(bool isClosed) {
    msg::CompenInfoResMsg message;
    msg::OneCompen& gift = *message.add_compeninfo();
    gift.set_compenid(3);
    for (const char* award : {"2:20000", "4:200", "9:20"}) gift.add_param(award);
    gift.set_isclose(isClosed);
    // The four setters have the same shape, so one loop gives them all the same text, which the
    // test does not look at.
    for (const auto set :
         {&msg::OneCompen::set_starttime<const char*>, &msg::OneCompen::set_endtime<const char*>,
          &msg::OneCompen::set_title<const char*>, &msg::OneCompen::set_content<const char*>})
      (gift.*set)("致歉");
    answer(message);
  }
  // A failed ASSERT leaves this method but not the test that called it. What the opening has sent
  // is dropped at the end.
  template <class Room>
  void enter(const Room& room, std::string_view sign) {
    open(room);
    ASSERT_TRUE(comes(sign));
    stage.pass(500ms);
    sent();
  }
  // How many pictures of a part are to be seen.
  int64_t count(const char* part, const char* pack) {
    const Picture picture = partOf(part, pack);
    const auto images = all<Image>(stage);
    // Two images show the same part when both texture and area agree, since parts of one pack can
    // share a texture. Hidden images do not count.
    return std::ranges::count_if(images, [&](const Image* each) {
      return each->shown() && each->picture().texture == picture.texture &&
             each->picture().area == picture.area;
    });
  }
  int64_t ticks() { return count("img_qiandaogou", "UIResDaySign"); }
};

}  // namespace

TEST_F(DailyGifts, aSignedDayIsTickedAndSaysWhatItBrings) {
  model<UserModel>().userVo.userId = 10001;
  model<UserModel>().userVo.vipLevel = 1;
  tellSign(SignNews::State, {"", "", "1"});
  enter(DAY_SIGN, "btn_qiandaobutton");
  EXPECT_EQ(ticks(), 0);
  EXPECT_FALSE(sees("btn_buqianbutton"));
  tapOn("btn_qiandaobutton");
  // 91 4E is the userId 10001 as a varint: 0x11 + 0x4E * 128 = 17 + 9984.
  EXPECT_THAT(sent(), ElementsAre("19 08 01 10 91 4E 1A 00"));
  // The refusal lists day 1 as signed all the same, so the award window has to go by isDone. The
  // button must then work again.
  tellSign(SignNews::Signed, {"1", "", "1"}, false);
  stage.pass(500ms);
  EXPECT_FALSE(isOpen(SIGN_AWARD)) << "no day was signed";
  tapOn("btn_qiandaobutton");
  EXPECT_THAT(sent(), SizeIs(1));
  tellSign(SignNews::Signed, {"1", "", "1"});
  stage.pass(500ms);
  EXPECT_EQ(ticks(), 1);
  // The next box comes with the fifth signed day: 5 - 1 = 4 days from now.
  for (const char* words : {"×1万", "×2", "×10", "×5", "4天以后领取"}) EXPECT_TRUE(reads(words)) << words;
  tapOn("btn_quedingbutton");
  EXPECT_FALSE(sees("btn_qiandaobutton"));
  EXPECT_FALSE(sees("btn_buqianbutton"));
  close(DAY_SIGN);
}

// Making up for a day costs 10 gold: with 9 he is told so, with 10 he is asked first. A tap while
// the request is under way asks nothing. The answer finds the window closed and still shows the
// award, with three days signed and so 5 - 3 = 2 to go.
TEST_F(DailyGifts, missedDaysAreMadeUpForWithGold) {
  tellSign(SignNews::State, {"1,4", "", "4"});
  enter(DAY_SIGN, "btn_buqianbutton");
  EXPECT_EQ(ticks(), 2);
  model<UserModel>().userVo.goldCoin = 9;
  tapOn("btn_buqianbutton");
  EXPECT_TRUE(reads(lang("goldBuyNotice")));
  removeAlert();
  stage.pass(500ms);
  model<UserModel>().userVo.goldCoin = 10;
  tapOn("btn_buqianbutton");
  EXPECT_THAT(sent(), IsEmpty()) << "he is asked";
  stage.pass(500ms);
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre(StartsWith("19 08 03")));
  tapOn("btn_buqianbutton");
  EXPECT_EQ(question(), "") << "it is on its way";
  close(DAY_SIGN);
  tellSign(SignNews::Signed, {"1,2,4", "", "4"});
  EXPECT_TRUE(soon([this] { return reads("2天以后领取"); })) << "he hears of it wherever he is";
}

TEST_F(DailyGifts, theFifthDayOpensOneBoxAndAChest) {
  tellSign(SignNews::State, {"1,2,3,4", "", "5"});
  enter(DAY_SIGN, "btn_qiandaobutton");
  tapOn("btn_qiandaobutton");
  tellSign(SignNews::Signed, {"1,2,3,4,5", "", "5"});
  // Follows the signing at once, so both awards have to be shown and neither may push the other
  // out.
  tellSign(SignNews::AwardTaken, {"1,2,3,4,5", "1", "5"});
  stage.pass(500ms);
  EXPECT_TRUE(reads("×30000"));
  EXPECT_TRUE(reads("×20"));
  EXPECT_EQ(count("img_yilingqubx", "UIResDaySign"), 1);
  close(DAY_SIGN);
}

TEST_F(DailyGifts, theSignInFollowsMidnight) {
  tellSign(SignNews::State, {"1", "", "1"});
  enter(DAY_SIGN, "lb_txt1");
  EXPECT_FALSE(sees("btn_qiandaobutton"));
  tellSign(SignNews::State, {"1", "", "2"});
  EXPECT_TRUE(sees("btn_qiandaobutton"));
  close(DAY_SIGN);
}

// On day 3 with day 1 taken, day 2 has expired and day 3 is due. Once all is over, the seven days
// less the two taken leave five expired.
TEST_F(DailyGifts, sevenDaysShowHowEachWentAndFollowMidnight) {
  tellLogin("1,", 3);
  enter(LANDING_AWARD, "btn_lingqubutton");
  EXPECT_EQ(count("img_yilingqu", "UIResLanding"), 1);
  EXPECT_EQ(count("img_yiguoqi", "UIResLanding"), 1);
  EXPECT_EQ(textOf("lb_txt1"), "× 100");
  EXPECT_EQ(textOf("lb_txt2"), "× 40");
  tapOn("btn_lingqubutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 C9 D9 CC 09"));
  tellLogin("1,3,", 3);
  EXPECT_FALSE(sees("btn_lingqubutton"));
  tellLogin("1,3,", 4);
  EXPECT_TRUE(sees("btn_lingqubutton"));
  EXPECT_EQ(textOf("lb_txt1"), "× 5万");
  EXPECT_EQ(textOf("lb_txt2"), "× 50");
  tellLogin("1,3,", 0);
  EXPECT_FALSE(sees("btn_lingqubutton"));
  EXPECT_EQ(count("img_yiguoqi", "UIResLanding"), 5);
  close(LANDING_AWARD);
}

// With two awards received the third is next, and it takes 100 gold: 99 is refused without a
// request.
TEST_F(DailyGifts, aRechargeBringsTheNextOfSevenAwards) {
  tellReceived(R"({"6":[1,2]})");
  open(SEVEN_DAY_AWARD);
  ASSERT_TRUE(soon([&] { return std::ranges::count(sent(), "3 08 5C"); }));
  stage.pass(500ms);
  EXPECT_FALSE(sees("btn_lingqubutton")) << "nobody knows yet what is due";
  tellRecharge(99, false);
  ASSERT_TRUE(comes("btn_lingqubutton"));
  stage.pass(500ms);
  EXPECT_EQ(count("img_yilingqu", "UIResLanding"), 2);
  EXPECT_EQ(textOf("lb_txt1"), "× 11万");
  tapOn("btn_lingqubutton");
  EXPECT_TRUE(reads(lang("sevenDay_lack")));
  removeAlert();
  stage.pass(500ms);
  tellRecharge(100, false);
  sent();
  tapOn("btn_lingqubutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 27 10 06 10 01"));
  tellRecharge(100, true);
  tellReceived(R"({"6":[1,2,3]})");
  // Today's award is taken, so the third stays in view and the fourth is not offered yet.
  EXPECT_EQ(textOf("lb_txt1"), "× 11万");
  EXPECT_FALSE(sees("btn_lingqubutton"));
  close(SEVEN_DAY_AWARD);
}

// Three awards leave the fourth place hidden. Closing the window gives nothing up, as it opens
// again without a new message; the answer to the claim closes it for good.
TEST_F(DailyGifts, aCompensationIsClaimedOrLeft) {
  tellCompensation(false);
  enter(BACK_GIFT, "btn_get");
  EXPECT_EQ(find("img_d1")->bounds(*find("img_dadikuang")).x, 63);
  EXPECT_FALSE(sees("img_d4"));
  tapOn("btn_guanbibutton");
  EXPECT_FALSE(isOpen(BACK_GIFT));
  enter(BACK_GIFT, "btn_get");
  tapOn("btn_get");
  EXPECT_THAT(sent(), ElementsAre("3 08 3A 10 03"));
  tellCompensation(true);
  EXPECT_FALSE(isOpen(BACK_GIFT));
  EXPECT_FALSE(model<GiftModel>().isReward());
}

TEST_F(DailyGifts, theMonthHasRoomForItsLastDay) {
  // January 2027 begins on a Friday, so in weeks from Sunday the 31st stands alone in a sixth row,
  // below the 30th. The 17th is a Sunday, with the 18th to its right. Today is the third day,
  // which makes the 18th the first.
  setServerTime(
      sinceEpoch({.year = 2027, .month = 1, .day = 20, .hour = 12, .minute = 0, .second = 0, .weekday = 0}));
  tellSign(SignNews::State, {"1,3", "", "3"});  // the 18th and the 20th
  enter(SIGN, "lb_month");
  EXPECT_EQ(ticks(), 2);
  EXPECT_EQ(model<SignModel>().day, 3);
  const auto labels = all<Label>(*find("con_1"));
  const auto number = [&](const char* day) {
    return (*std::ranges::find_if(labels, [&](const Label* each) { return each->text() == day; }))
        ->bounds(stage);
  };
  EXPECT_GT(number("31").y, number("30").bottom());
  EXPECT_GT(number("18").x, number("17").x);
  close(SIGN);
}
