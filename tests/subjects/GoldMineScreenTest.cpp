/*
 * Plays the gold mine screen with its list of seven levels, the holes of a chosen level, and the
 * dialogs for taking, robbing and harvesting a hole. Tests set up what the server would say with
 * tellOverview() and holesWith(), tap through the screen, and compare labels, questions and sent
 * bytes. A list of holes carries the level selected when it was built, so going to a level comes
 * before building its answer. The clock belongs to the fixture, and the coins in a hole follow
 * from it.
 */
#include <gmock/gmock.h>

#include "game/battle/FightModel.h"
#include "game/escort/GoldOreInfo.h"
#include "game/escort/GoldOreModel.h"
#include "game/escort/GoldOreQuestions.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/Mines.h"
#include "proto/VipFunc.h"
#include "proto/player.pb.h"
#include "proto/road.pb.h"
#include "tests/subjects/TimedScreen.h"

using namespace testing;

namespace {

constexpr int64_t OWN = 1, OTHER = 10'023;

class GoldMineScreen : public TimedScreen {
 protected:
  GoldMineScreen() : TimedScreen(1'800'000'000'000) {}
  void SetUp() override {
    TimedScreen::SetUp();
    // The user id decides which hole counts as his own. The coins just cover a lost robbery and
    // the gold just covers a double yield, so taking one away makes either too dear.
    user.userId = OWN;
    user.name = "子龙";
    user.coin = 1000;
    user.goldCoin = 20;
  }

  // Three texts in a fixed order: the diggers of levels 1 to 7, the level where the player himself
  // digs, and his league. An own level of "-1" means that he digs nowhere.
  void tellOverview(const std::string& own, const std::string& league = "龙虎") {
    msg::IntResMsg overview;
    overview.set_msgtype(Told::GoldMine);
    for (const std::string& text : {std::string("1,9,12,7,12,8,4"), own, league})
      overview.add_strparams(text);
    answer(overview);
  }

  void enter(const std::string& own = "-1") {
    open(GOLDORE);
    tellOverview(own);
    ASSERT_TRUE(comes("btn_wfsmbutton"));
    stage.pass(1s);
  }

  static msg::GoldMineListResMsg holes(int count) {
    msg::GoldMineListResMsg list;
    // The level is read at the time of the call. A list built before the player moves on therefore
    // still belongs to the level he left.
    list.set_level(model<GoldOreModel>().selectedType);
    for (int i = 0; i < count; ++i) {
      msg::GoldMineResMsg& hole = *list.add_goldmine();
      // One loop can hold these setters because they share one signature. The values are set even
      // though they are zero, so the fields are present in the message.
      for (const auto set :
           {&msg::GoldMineResMsg::set_gold, &msg::GoldMineResMsg::set_win, &msg::GoldMineResMsg::set_lose,
            &msg::GoldMineResMsg::set_accumulategold, &msg::GoldMineResMsg::set_isdouble})
        (hole.*set)(0);
      hole.set_name("");
      hole.set_leaguename("");
      hole.set_userid(0);
      hole.set_begintime(0);
    }
    return list;
  }
  // The start is given as a time ago and turned into a moment by the fixture's clock; before is
  // what the hole held already. The other eleven holes stay free.
  msg::GoldMineListResMsg holesWith(int index, int64_t owner, int64_t since, int before = 0,
                                    bool isDouble = false) const {
    msg::GoldMineListResMsg list = holes(12);
    msg::GoldMineResMsg& hole = *list.mutable_goldmine(index);
    hole.set_userid(owner);
    hole.set_name(owner == OWN ? "子龙" : "霸王");
    hole.set_begintime(now - since);
    hole.set_accumulategold(before);
    hole.set_isdouble(isDouble);
    hole.set_gold(6600);
    return list;
  }

  // The levels stand side by side, wherever the list is scrolled to.
  void goTo(int level) {
    // The cards share one name, so a level is found by its place among them: level 3 is the card
    // at index 2. The count is checked first, since a missing card would shift the rest or lead
    // past the end.
    std::vector<Node*> cards;
    for (Node* each : all<Node>(stage))
      if (each->name() == "img_dia") cards.push_back(each);
    ASSERT_THAT(cards, SizeIs(7));
    tap(*cards[static_cast<size_t>(level - 1)]);
    stage.pass(100ms);
  }
  void tapHole(int index) {
    tapOn("btn_kdds" + std::to_string(index));
    stage.pass(300ms);
  }
  // Gives a word of its own when no alert is open, so that a missing question cannot pass for an
  // empty text.
  std::string question() const { return isAlertOpen() ? textOf("lb_infomation") : "nothing"; }
  // Clears the alert away again, so the button can be tapped once more. A question that is to be
  // confirmed needs a second tap without this helper.
  std::string askedFor(std::string_view button) {
    tapOn(button);
    stage.pass(100ms);
    const std::string asked = question();
    removeAlert();
    stage.step();
    return asked;
  }

  UserVo& user = model<UserModel>().userVo;
  VipModel& vip = model<VipModel>();
};

}  // namespace

TEST_F(GoldMineScreen, tellsOfEachLevelWhatItYieldsAndHowFullItIs) {
  enter("0");
  std::vector<std::string> yields, diggers, flags;
  for (const Label* label : all<Label>(stage)) {
    if (label->name() == "lb_cion") yields.push_back(label->text());
    if (label->name() == "lb_nans") diggers.push_back(label->text());
  }
  EXPECT_THAT(yields, ElementsAre("1.08万/小时", "0.48万/小时", "0.66万/小时", "0.84万/小时", "1.08万/小时",
                                  "1.44万/小时", "1.92万/小时"));
  // The first level shows the league's name instead of a count. The others set the diggers told
  // above against the room that the level has, which is 12, 8 or 4.
  EXPECT_THAT(diggers, ElementsAre("龙虎", "9/12", "12/12", "7/12", "12/12", "8/8", "4/4"));
  EXPECT_TRUE(reads("收益加成：10%"));
}

TEST_F(GoldMineScreen, opensWhereThePlayerDigs) {
  enter("3");
  EXPECT_FALSE(sees("btn_wfsmbutton"));
  EXPECT_TRUE(waiting<LookAtHoles>());
  answer(holesWith(11, OTHER, HOUR));
  EXPECT_TRUE(reads("霸王"));
  tapOn("btn_guanbibutton");
  stage.pass(100ms);
  EXPECT_TRUE(sees("btn_wfsmbutton"));
  int flags = 0;
  for (const Node* each : all<Node>(stage)) flags += each->name() == "img_qizi" && each->shown();
  EXPECT_EQ(flags, 1);
  // Looking at the holes right away has cost no further request: the one sent on opening is all
  // that went out.
  EXPECT_THAT(sent(), ElementsAre("3 08 58 10 00"));
}

TEST_F(GoldMineScreen, holesThatNameNoLevelAreThoseHeHasAskedFor) {
  enter();
  goTo(2);
  tapOn("btn_guanbibutton");
  stage.pass(100ms);
  goTo(3);
  msg::GoldMineListResMsg second = holesWith(11, OTHER, HOUR), third = holesWith(5, OWN, HOUR);
  second.clear_level();
  third.clear_level();
  // Without a level the list goes to the oldest question still open, which is the one about level
  // 2. The player is at level 3 by now, so its holes must not be shown.
  answer(second, 0);
  EXPECT_TRUE(model<GoldOreModel>().holes.empty()) << "of the level that he has left";
  // Settles the question about level 2. Otherwise the third list, which names no level either,
  // would be taken for its answer too.
  model<Questions>().hear(&second, model<Questions>().whichIsAnsweredBy(&second));
  answer(third);
  EXPECT_TRUE(reads("子龙"));
}

TEST_F(GoldMineScreen, whoeverLooksAtTheLevelsHearsThatHisHoleIsLost) {
  enter();
  // The model keeps the words and the event tells the screen that there are some, so the words
  // have to be there first.
  model<GoldOreModel>().addRobbery("霸王夺走了您的矿洞！");
  emit(GoldOreBeiLueDuo{});
  ASSERT_TRUE(comes("gold"));
  stage.pass(1s);
  tapOn("gold");
  stage.pass(100ms);
  EXPECT_EQ(question(), "霸王夺走了您的矿洞！");
}

TEST_F(GoldMineScreen, showsTheListForALevelThatIsNone) {
  for (const char* level : {"0", "8", "-7"}) {
    enter(level);
    EXPECT_TRUE(sees("btn_wfsmbutton")) << level;
    close(GOLDORE);
    stage.pass(1s);
  }
}

TEST_F(GoldMineScreen, looksAgainAfterAFightWhereTheServerDoesNotTell) {
  enter();
  goTo(3);
  answer(holesWith(5, OTHER, HOUR));
  // Brings the socket to where answers no longer name their request. It arrives over the line, so
  // the test waits until the model shows it before the fight ends.
  server.say(playerInfo(0, false));
  ASSERT_TRUE(soon([] { return !model<GameSocket>().namesAnswered(); }));
  sent();
  // Leaving the won battle has to make the screen ask for level 3 again by itself, since no list
  // comes unasked.
  emit(BattleLeft{.battleType = BattleType::GoldMine, .isWin = true});
  EXPECT_THAT(sent(), ElementsAre("3 08 58 10 01 10 03"));
  answer(holesWith(5, OWN, 0));
  EXPECT_TRUE(reads("子龙"));
}

TEST_F(GoldMineScreen, countsTheCoinsOfAHole) {
  enter();
  goTo(2);
  // Level 2 yields 400 for each full five minutes. 17 minutes hold three of them, doubled 2400,
  // and with the 50 from before 2450. One second short of five minutes adds nothing. After 8 hours
  // and 20 minutes a hundred steps make 40,000, where the hole is full and stays so.
  const struct {
    int64_t since;
    int before;
    bool isDouble;
    int coins;
  } cases[] = {{17 * MINUTE, 50, true, 2450},
               {5 * MINUTE - SECOND, 50, true, 50},
               {5 * MINUTE, 50, true, 850},
               {2 * HOUR, 0, false, 9600},
               {8 * HOUR + 15 * MINUTE, 0, false, 39'600},
               {8 * HOUR + 20 * MINUTE, 0, false, 40'000},
               {9 * HOUR + 20 * MINUTE, 0, false, 40'000}};
  for (const auto& [since, before, isDouble, coins] : cases) {
    answer(holesWith(5, OTHER, since, before, isDouble));
    EXPECT_TRUE(reads("本次收益：" + std::to_string(coins))) << since / MINUTE;
  }
  answer(holesWith(5, OTHER, 5 * MINUTE - SECOND, 50));
  // Moving the clock completes the five minutes, and passing time on the stage lets the screen
  // count again. No answer comes in between.
  now += SECOND;
  stage.pass(1100ms);
  EXPECT_TRUE(reads("本次收益：450")) << "and nobody has said so";
}

TEST_F(GoldMineScreen, offersAHoleWhenItIsKnownWhoDigsThere) {
  enter();
  goTo(2);
  // Built while level 2 is selected and delivered at level 3, this is the answer that comes too
  // late.
  const msg::GoldMineListResMsg late = holesWith(0, OTHER, HOUR);
  tapOn("btn_guanbibutton");
  stage.pass(100ms);
  goTo(3);
  answer(late);
  EXPECT_FALSE(reads("霸王")) << "he digs in the mine that the player has left";
  // Level 3 has not been answered, so nobody knows whether the hole is free, and a tap on it
  // offers nothing.
  tapHole(0);
  EXPECT_FALSE(sees("btn_zlbutton"));
  answer(holes(12));
  tapHole(0);
  EXPECT_TRUE(sees("btn_zlbutton"));
}

TEST_F(GoldMineScreen, offersAHoleNoMoreWhenSomebodyElseDigsThere) {
  enter();
  goTo(2);
  answer(holes(12));
  tapHole(5);
  // A change in hole 6 leaves the offer for hole 5 open. The next list puts a digger into hole 5
  // itself and closes it.
  answer(holesWith(6, OTHER, 0));
  EXPECT_TRUE(sees("btn_zlbutton"));
  answer(holesWith(5, OTHER, 0));
  EXPECT_FALSE(sees("btn_zlbutton"));
}

TEST_F(GoldMineScreen, aFreeHoleIsTakenForDoubleYield) {
  enter();
  goTo(2);
  answer(holes(12));
  tapHole(5);
  user.goldCoin = 19;
  EXPECT_EQ(askedFor("btn_sbzlbutton"), "元宝不足，请去充值。");
  user.goldCoin = 20;
  sent();
  tapOn("btn_sbzlbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 58 10 02 10 02 10 05 10 01"));
  // The dialog closes on sending, but the coins above the hole wait for the answer that says the
  // yield is doubled.
  EXPECT_FALSE(sees("btn_sbzlbutton"));
  EXPECT_FALSE(sees("mov"));
  answer(holesWith(5, OWN, 0, 0, true));
  EXPECT_TRUE(sees("mov")) << "coins float above it";
  EXPECT_TRUE(reads("子龙"));
}

TEST_F(GoldMineScreen, whoeverRobsHasToBeAbleToPayForADefeat) {
  enter();
  goTo(3);
  // The robber has just begun, so the 20,000 from before are what the hole holds. A won fight is
  // said to bring 4000, a fifth of it, and a lost one to cost 1000.
  answer(holesWith(2, OTHER, 0, 20'000));
  tapHole(2);
  // The card at place 3 is called level 2, as the count in the names starts behind the league's
  // mine.
  EXPECT_EQ(textOf("lb_dengji"), "2级金矿");
  EXPECT_TRUE(reads("霸王"));
  EXPECT_TRUE(reads("20000/55000"));
  EXPECT_EQ(textOf("lb_chenggongqianbi"), "4000");
  EXPECT_EQ(textOf("lb_shibaiqianbi"), "1000");
  EXPECT_EQ(textOf("lb_tongmeng"), "无");
  // One coin less than a defeat costs, and the fight is refused before it begins.
  user.coin = 999;
  EXPECT_EQ(askedFor("btn_zlbutton"), lang("goldore_zzzs1"));
  user.coin = 1000;
  sent();
  tapOn("btn_zlbutton");
  EXPECT_THAT(sent(), ElementsAre("2 08 10 10 03 10 00 18 A7 4E"));
  tapHole(2);
  // A fight has been asked for and its end has not been seen, so a second attempt at the same hole
  // must send nothing.
  tapOn("btn_sbzlbutton");
  EXPECT_THAT(sent(), IsEmpty()) << "he has not seen how that fight ends";
}

TEST_F(GoldMineScreen, withoutAnAttemptNothingElseIsAsked) {
  enter();
  goTo(2);
  answer(holesWith(0, OTHER, HOUR));
  // With neither coins nor gold any check of the price would speak up first. The alert about
  // attempts therefore shows that these are looked at before money, for the dug hole 0 as well as
  // the free hole 1.
  user.coin = 0;
  user.goldCoin = 0;
  vip.addVipFunc(VipFunc::BuyGoldMine, 4);
  // Four bought attempts and two besides make 6, so 6 uses leave none. With 9 the rest would be
  // below zero, which has to count as none too.
  for (const int used : {6, 9}) {  // the rest of a VIP level that he had
    vip.addVipFunc(VipFunc::GoldMine, used);
    for (const int hole : {0, 1}) {
      tapHole(hole);
      EXPECT_EQ(askedFor("btn_sbzlbutton"), lang("goldore_zzzs2"));
      tapOn("btn_chabutton");
    }
  }
  // With five bought there is nothing more to buy, and the player gets another answer than before.
  vip.addVipFunc(VipFunc::BuyGoldMine, 5);
  tapHole(1);
  EXPECT_EQ(askedFor("btn_zlbutton"), lang("goldore_zzzs3"));
}

TEST_F(GoldMineScreen, thePlayerHarvestsHisOwn) {
  enter("2");
  // One minute is less than a five-minute step, so the hole holds nothing yet. Harvesting is met
  // with a question and sends nothing.
  answer(holesWith(5, OWN, MINUTE));
  tapHole(5);
  sent();
  EXPECT_EQ(askedFor("btn_cjbutton"), lang("goldore_zzzs13")) << "he would leave it for nothing";
  EXPECT_THAT(sent(), IsEmpty());
  tapOn("btn_chabutton");
  answer(holesWith(5, OWN, 59 * MINUTE));
  tapHole(5);
  EXPECT_EQ(textOf("lb_zhanlingshijie"), "59分钟");
  tapOn("btn_chabutton");
  // The time is told in minutes below an hour and as "60 or more" after it, while the coins stop
  // at the 40,000 that the hole can hold.
  answer(holesWith(5, OWN, 9 * HOUR));
  tapHole(5);
  EXPECT_EQ(textOf("lb_zhanlingshijie"), "60分钟以上");
  EXPECT_EQ(textOf("lb_shouyi"), "40000");
  sent();
  tapOn("btn_cjbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 58 10 03 10 02"));
  EXPECT_FALSE(sees("btn_cjbutton"));
  answer(holes(12));
  EXPECT_FALSE(reads("子龙"));
  tapHole(5);
  EXPECT_TRUE(reads("0/40000")) << "it is as empty as any other";
}

TEST_F(GoldMineScreen, theRulesSayHowLongEachMineFills) {
  const std::map<int, std::string> words = {{500, "八小时二十分"}, {560, "同盟金矿要九小时二十分"}};
  for (const GoldOreInfo& mine : table<GoldOreInfo>()) {
    int minutes = 0;
    while (coinsInHole(minutes * MINUTE, mine.coinPerTime, false, 0, mine.maxCoin) < mine.maxCoin) ++minutes;
    ASSERT_TRUE(words.contains(minutes)) << mine.level << " takes " << minutes;
    EXPECT_THAT(lang("goldOre_wenhao"), HasSubstr(words.at(minutes)));
  }
}

TEST_F(GoldMineScreen, fiveAttemptsADayAreForSale) {
  enter();
  vip.addVipFunc(VipFunc::BuyGoldMine, 5);
  // Five are bought already, yet with 79 gold he hears about the gold: the price of 80 is checked
  // before the number for sale.
  user.goldCoin = 79;
  EXPECT_EQ(askedFor("btn_gmcsbutton"), lang("goldBuyNotice"));
  user.goldCoin = 80;
  EXPECT_EQ(askedFor("btn_gmcsbutton"), lang("goldore_zzzs9"));
  vip.addVipFunc(VipFunc::BuyGoldMine, 4);
  EXPECT_EQ(askedFor("btn_gmcsbutton"), "是否花费80元宝购买一次占领？");
  tapOn("btn_gmcsbutton");
  stage.pass(100ms);
  sent();
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 58 10 04"));
  msg::ConsumeListResMsg uses;
  msg::ComsumeResMsg& bought = *uses.add_list();
  bought.set_funcid(VipFunc::BuyGoldMine);
  bought.set_nowcount(5);
  answer(uses);
  // Five bought and none used leave 7, as two attempts come on top of the bought ones.
  EXPECT_EQ(textOf("lb_icon"), "7");
}

TEST_F(GoldMineScreen, aRobberyIsHisThatWasToldBeforeHisName) {
  GoldOreModel& mines = model<GoldOreModel>();
  // Puts the player back to before his login, without a name. The robbery told in that state must
  // survive the name's arrival and the login.
  model<UserModel>().logins = 0;
  user.name = "";
  mines.addRobbery("霸王夺走了您的矿洞！");
  user.name = "子龙";
  model<UserModel>().loginOk();
  EXPECT_THAT(mines.robberies(), ElementsAre("霸王夺走了您的矿洞！"));
  // Takes the robbery out again, so the model is not left with one that was never read.
  mines.dropRobbery();
}

TEST_F(GoldMineScreen, oneIconTellsOfAllRobberies) {
  open(HOME);
  ASSERT_TRUE(comes("btn_chat"));
  for (const char* text : {"<霸王>抢了你的矿洞", "云长抢了你的矿洞"}) {
    msg::IntResMsg robbery;
    robbery.set_msgtype(Told::GoldMineRobbed);
    robbery.add_strparams(text);
    answer(robbery);
  }
  stage.pass(5s);
  const auto icons = [this] {
    return std::ranges::count_if(all<Node>(stage), [](const Node* each) { return each->name() == "gold"; });
  };
  EXPECT_EQ(icons(), 1);
  // Reading a robbery removes it, oldest first, and the icon stays until the last is read. The
  // brackets in the name are escaped, as the label would otherwise take them for markup.
  EXPECT_EQ(askedFor("gold"), escaped("<霸王>抢了你的矿洞"));
  EXPECT_EQ(icons(), 1);
  EXPECT_EQ(askedFor("gold"), "云长抢了你的矿洞");
  EXPECT_EQ(icons(), 0);
}
