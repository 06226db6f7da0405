/*
 * Plays the HERO_TRAIN screen, where a hero first has four deeds to be done and is trained
 * afterwards. The helpers build the server's messages: quests() tells how far the deeds are,
 * training() the level of one line. A test sets the player's means with has(), opens the screen on
 * a list of heroes, taps, and checks the alert text and the bytes sent. The list is answered
 * before the screen opens, so the screen starts from known heroes.
 */
#include <gmock/gmock.h>

#include "engine/controls/List.h"
#include "game/growth/HeroTrainModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Heroes.h"
#include "proto/connection.pb.h"
#include "proto/hero.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int DIAO_CHAN = 300, WANG_YUN = 2;
// Places in the hero list are tapped by coordinates, so these must move with the layout.
constexpr Point SECOND_HERO{140, 195}, FOURTH_HERO{140, 365};

// Writes the lists as text: quests(300, 2) gives the ids "[3001,3002,3003,3004]" and the detail
// "[1,1]", with one mark per finished deed. finish is set only when all four are done.
msg::HuDetailResMsg quests(int heroId, int done) {
  msg::HuDetailResMsg told;
  told.set_heroid(heroId);
  std::string ids, marks;
  for (int quest = 1; quest <= 4; ++quest) {
    ids += (quest > 1 ? "," : "") + std::to_string(heroId * 10 + quest);
    if (quest <= done) marks += quest > 1 ? ",1" : "1";
  }
  told.set_quests("[" + ids + "]");
  told.set_detail("[" + marks + "]");
  told.set_finish(done == 4);
  return told;
}

msg::HtHeroResMsg training(int line, int level) {
  msg::HtHeroResMsg told;
  told.set_heroid(GUAN_YU);
  told.add_lines()->set_line(line);
  told.mutable_lines(0)->set_level(level);
  return told;
}

class SpecialHeroes : public PlayedScreen {
 protected:
  // Emits the change after writing it, so a screen that is already open hears of the new amounts
  // too.
  void has(const std::function<void(UserVo&)>& change) {
    change(model<UserModel>().userVo);
    emit(UserBaseDataChange{});
  }
  void openScreen(const std::vector<msg::HuDetailResMsg>& heroes) {
    msg::HeroUpgradeResMsg all;
    for (const msg::HuDetailResMsg& hero : heroes) *all.add_list() = hero;
    answer(all);
    open(HERO_TRAIN);
    ASSERT_TRUE(comes("con_HeroInfo"));
    stage.pass(1s);
    sent();
  }
  // Counts what lies in the four places; the tests expect one child for each finished deed.
  int marks() {
    int marks = 0;
    for (const char* place : {"con_1", "con_2", "con_3", "con_4"})
      marks += find("con_HeroInfo")->find(place)->children();
    return marks;
  }
  void closeAlert() {
    removeAlert();
    stage.pass(500ms);
  }
};

}  // namespace

TEST_F(SpecialHeroes, diaoChanComesForThreeDeedsAndGoldInPlaceOfTheFourth) {
  // Coins and stones cover the second and third deed. 3999 souls fall short for the fourth, and
  // the 1000 gold is exactly what replaces it.
  has([](UserVo& user) {
    user.coin = 100'000, user.strengthenStone = 1'000, user.heroSoul = 3'999, user.goldCoin = 1'000;
  });
  openScreen({quests(DIAO_CHAN, 0)});
  tapOn("btn_ljwchbutton");
  EXPECT_TRUE(reads("需要先拥有武将王允。"));
  EXPECT_THAT(sent(), IsEmpty());
  closeAlert();

  meet({ROLE_HERO, WANG_YUN});
  // Here done is the count after the answer. The first deed is sent without a question, so a
  // second tap checks that it goes out once; the next two ask before they take anything.
  for (const int done : {1, 2, 3}) {
    tapOn("btn_ljwchbutton");
    if (done == 1) {
      tapOn("btn_ljwchbutton");
    } else {
      EXPECT_TRUE(reads(done == 2 ? "是否上交100000钱币？" : "是否上交1000个强化石？"));
      EXPECT_THAT(sent(), IsEmpty());
      tapOn("btn_quedingbutton");
    }
    EXPECT_THAT(sent(), ElementsAre(asked(91, {DIAO_CHAN, 0}))) << done;
    answer(quests(DIAO_CHAN, done));
    EXPECT_EQ(marks(), done);
  }
  EXPECT_FALSE(sees("btn_ljwchbutton"));
  tapOn("btn_ljwcbutton");
  EXPECT_TRUE(reads("材料不足，是否花费1000元宝完成？"));
  tapOn("btn_quedingtwobutton");
  // 5B is 91, the same request as before, and AC 02 is the varint 44 + 2 × 128 = 300, DIAO_CHAN.
  // The closing 1 stands where the unpaid deeds sent 0.
  EXPECT_THAT(sent(), ElementsAre("3 08 5B 10 AC 02 10 01"));
  answer(quests(DIAO_CHAN, 4));
  EXPECT_EQ(marks(), 4);
  EXPECT_FALSE(sees("btn_ljwcbutton") || sees("btn_ljwchbutton"));
}

TEST_F(SpecialHeroes, whatIsMissingIsNamedAndNothingIsPaid) {
  struct Case {
    int heroId, done;
    const char* text;
  };
  has([](UserVo& user) { user.coin = user.strengthenStone = user.heroSoul = user.goldCoin = 0; });
  // Here done counts the deeds already finished, so each row tries the next one with empty
  // pockets. Only the first row names Case, and the list takes its type from it.
  for (const auto& [heroId, done, text] : {Case{GUAN_YU, 1, "钱币不足，是否前往兑换？"},
                                           {GUAN_YU, 2, "元宝不足，请去充值。"},
                                           {DIAO_CHAN, 2, "强化石不足，可在采石场和铁匠铺获得。"},
                                           {DIAO_CHAN, 3, "元宝不足，请去充值。"}}) {
    openScreen({quests(heroId, done)});
    // A deed that can only be paid with gold shows the other button, so the one in sight is
    // tapped.
    tapOn(sees("btn_ljwchbutton") ? "btn_ljwchbutton" : "btn_ljwcbutton");
    EXPECT_TRUE(reads(text)) << heroId << " " << done;
    EXPECT_THAT(sent(), IsEmpty());
    closeAlert();
    tapOn("btn_close");
    // Closing takes a while, and the next round must not open the screen over the old one.
    EXPECT_TRUE(soon([] { return !isOpen(HERO_TRAIN); }));
  }
}

TEST_F(SpecialHeroes, whoeverKnowsNobodySeesFourEmptyPlaces) {
  openScreen({});
  EXPECT_TRUE(sees("img_jijiangkaif"));
  // Tapping an empty place must change nothing.
  tap(FOURTH_HERO);
  EXPECT_TRUE(sees("img_jijiangkaif"));
  answer([] {
    msg::HeroUpgradeResMsg all;
    *all.add_list() = quests(GUAN_YU, 0);
    *all.add_list() = quests(DIAO_CHAN, 0);
    return all;
  }());
  EXPECT_FALSE(sees("img_jijiangkaif")) << "told anew after a reconnection";
  // The places follow the order of the list, so DIAO_CHAN, added second, lies here.
  tap(SECOND_HERO);
  EXPECT_TRUE(sees("img_biaotidiaoc"));
  answer(quests(GUAN_YU, 4));
  EXPECT_TRUE(sees("btn_dibutton1")) << "his deeds are done: he trains";
}

TEST_F(SpecialHeroes, goldMakesUpForMissingMartialSouls) {
  // With no martial souls the whole price falls to gold, and 3 is exactly enough.
  has([](UserVo& user) { user.wuSoul = 0, user.goldCoin = 3; });
  openScreen({quests(GUAN_YU, 4)});
  tapOn("btn_dibutton1");
  ASSERT_TRUE(comes("lb_LineLv"));
  stage.pass(1s);
  EXPECT_EQ(textOf("lb_SkillMsg"), "特训到10层，小有所成：攻击提高33");
  tapOn("btn_jihuobutton");
  EXPECT_TRUE(reads("武魄不足，是否花费3元宝补足？"));
  EXPECT_TRUE(sees("img_dagoukuang")) << "he can wish not to be asked again";
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 5A 10 88 04 10 01"));
  answer(training(1, 1));
  EXPECT_EQ(textOf("lb_LineLv"), "1/50");
  EXPECT_TRUE(sees("img_diwanc")) << "the first row lights up";
  EXPECT_EQ(textOf("lb_WuHunConsume"), "38");

  // 28 of the 38 needed leaves a gap, and without gold there is nothing to fill it.
  has([](UserVo& user) { user.wuSoul = 28, user.goldCoin = 0; });
  tapOn("btn_jihuobutton");
  EXPECT_TRUE(reads("元宝不足，请去充值。"));
  closeAlert();
  has([](UserVo& user) { user.wuSoul = 38; });
  tapOn("btn_jihuobutton");
  msg::ErrorResMsg no;
  no.set_errorcode(0);
  answer(no);
  tapOn("btn_jihuobutton");
  EXPECT_THAT(sent(), SizeIs(1)) << "a refusal leaves no dead button";
  // Level 50 is the last: with "50/50" both the button and the price have to go.
  answer(training(1, 50));
  EXPECT_EQ(textOf("lb_LineLv"), "50/50");
  EXPECT_FALSE(sees("btn_jihuobutton") || sees("img_jhxh"));
}
