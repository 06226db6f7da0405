/*
 * Plays the rooms of a league where a member gives, waters the tree and turns the wheel, and
 * checks prices, requests and what happens when answers come late, fail or find the room closed.
 * The usual path is the same: handle puts new data into the models, then an action message from
 * end makes the open room look at them again, so the data must come first. Between a press and its
 * answer a room counts the request as pending, and several tests close it, break the line or end
 * the membership in just that gap.
 */
#include <gmock/gmock.h>

#include "game/league/BundModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/social/ChatModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/league.pb.h"
#include "proto/player.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int64_t PLAYER = 5, FELLOW = 7, STRANGER = 9;

class LeagueDeeds : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    user.userId = PLAYER;
    msg::LeagueMembersResMsg members;
    for (const auto& [id, name] : {std::pair{PLAYER, "赵云"}, {FELLOW, "貂蝉"}}) {
      msg::LeagueMember& member = *members.add_members();
      member.set_userid(id);
      member.set_name(name);
    }
    handle(members);
    handle(league());
    handle(membership(400));
  }

  // watering lists the ids of those who have watered, with 0 for the fairy; gifts lists pairs of
  // an id and the kind of gift, so "7|2" is gift 2 from FELLOW. No name is set, which shows in the
  // farewell text further down.
  static msg::LeagueInfoResMsg league(const std::string& watering = "", const std::string& gifts = "") {
    msg::LeagueInfoResMsg league;
    league.set_leagueid(3);
    league.set_level(3);
    league.set_exp(120);
    league.set_flag(2);
    league.set_watering(watering);
    league.set_devotemembers(gifts);
    return league;
  }
  static msg::MyLeagueResMsg membership(int contribution, bool hasDonated = false) {
    msg::MyLeagueResMsg mine;
    mine.set_leagueid(3);
    mine.set_devotecurrent(contribution);
    mine.set_isdevotetime(hasDonated);
    return mine;
  }
  static msg::PropertiesResMsg souls(int number) {
    msg::PropertiesResMsg prize;
    prize.set_type(AwardShowType::LeagueWheel);
    prize.set_battlesoul(number);
    return prize;
  }

  // Waits until the sign is seen and then throws away what was sent on opening, so that a test's
  // first look at sent starts from nothing.
  void enter(const Module<>& panel, std::string_view sign) {
    open(panel);
    ASSERT_TRUE(comes(sign));
    stage.pass(300ms);
    sent();
  }
  static msg::LeagueActionSucResMsg ended(int action) {
    msg::LeagueActionSucResMsg done;
    done.set_action(action);
    return done;
  }
  void end(int action) { answer(ended(action)); }
  void draw(int slot) {
    msg::LeagueAwardResMsg drawn;
    drawn.set_type(slot);
    answer(drawn);
  }
  // The field that is lit, from 1 on; 0 none.
  int lit() {
    // Counts the lights in the order of the stage, dark ones included, and stops at the first that
    // is shown.
    int slot = 0;
    for (const Node* light : all<Node>(stage)) {
      if (light->name() != "img_hufuguangquan") continue;
      ++slot;
      if (light->shown()) return slot;
    }
    return 0;
  }

  // A reference into the model, so coins and gold set through it are what the rooms read.
  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

TEST_F(LeagueDeeds, eachGiftHasItsPrice) {
  // Each gift is tried just below its price and at it: 1000 coins, 100'000 coins, 80 gold. The
  // other currency is no help, as 100'000 coins with 79 gold shows.
  const struct {
    const char* button;
    int64_t coins, gold;
    std::string tells, asks;
  } cases[] = {{"btn_cjjxbutton", 999, 0, lang("bund_ccc21"), ""},
               {"btn_cjjxbutton", 1000, 0, "", "13 08 10 10 01"},
               {"btn_ptjxbutton", 99'999, 99, lang("bund_ccc21"), ""},
               {"btn_ptjxbutton", 100'000, 0, "", "13 08 10 10 02"},
               {"btn_gjjxbutton", 100'000, 79, lang("goldBuyNotice"), ""},
               {"btn_gjjxbutton", 0, 80, "", "13 08 10 10 03"}};
  enter(BUND_DONATE, "btn_cjjxbutton");
  for (const auto& [button, coins, gold, tells, asks] : cases) {
    user.coin = coins;
    user.goldCoin = gold;
    press(button);
    EXPECT_EQ(isAlertOpen() ? textOf("lb_infomation") : "", tells) << button;
    removeAlert();
    stage.step();
    if (asks.empty()) {
      EXPECT_THAT(sent(), IsEmpty()) << button;
    } else {
      EXPECT_THAT(sent(), ElementsAre(asks));
      // The membership still says that nothing was given today, so this answer brings the buttons
      // back for the next row.
      end(LeagueAction::Donate);
    }
  }
}

TEST_F(LeagueDeeds, whoseGoldHasGoneMeanwhileReadsWhyNothingIsGiven) {
  user.goldCoin = 80;
  enter(BUND_DONATE, "btn_gjjxbutton");
  press("btn_gjjxbutton");
  // The gold was enough when the request went out. After the error the price is compared again,
  // and 79 against 80 explains the refusal.
  user.goldCoin = 79;
  answer(msg::ErrorResMsg());
  stage.pass(100ms);
  EXPECT_EQ(textOf("lb_infomation"), lang("goldBuyNotice"));
}

TEST_F(LeagueDeeds, whoGaveStandsInTheList) {
  enter(BUND_DONATE, "btn_cjjxbutton");
  EXPECT_EQ(textOf("lb_level"), "3级");
  EXPECT_TRUE(reads("120/27000"));
  EXPECT_FALSE(sees("img_jryjxzi") || reads("貂蝉"));
  // FELLOW is a member and appears by name; 9 is not among the members and appears as one who has
  // left.
  handle(league("", "7|2,9|3"));
  end(LeagueAction::Donate);
  EXPECT_TRUE(reads("貂蝉") && reads(lang("bund_hasLeft")));
  EXPECT_TRUE(sees("btn_cjjxbutton")) << "others have given, not he";
  handle(membership(500, true));
  end(LeagueAction::Donate);
  EXPECT_TRUE(sees("img_jryjxzi"));
  EXPECT_FALSE(sees("btn_cjjxbutton") || sees("btn_ptjxbutton") || sees("btn_gjjxbutton"));
}

TEST_F(LeagueDeeds, whoHasGivenIsOfferedNothingElseMeanwhile) {
  user.coin = 1000;
  enter(BUND_DONATE, "btn_cjjxbutton");
  press("btn_cjjxbutton");
  // The sign appears before any answer. It also outlasts closing and reopening the room, so the
  // pending gift is not kept by the panel alone; only the error takes it back.
  EXPECT_TRUE(sees("img_jryjxzi"));
  close(BUND_DONATE);
  enter(BUND_DONATE, "img_jryjxzi");
  EXPECT_FALSE(sees("btn_gjjxbutton"));
  answer(msg::ErrorResMsg());
  EXPECT_TRUE(sees("btn_gjjxbutton"));
}

TEST_F(LeagueDeeds, theTreeIsWateredForNothingOnce) {
  enter(OPEN_BUND_WATER, "btn_djggbutton");
  press("btn_djggbutton");
  EXPECT_THAT(sent(), ElementsAre("13 08 11 10 01"));
  // List and result arrive before the action that makes the room show them. The player's own 5 in
  // the list is what removes the free watering afterwards.
  handle(league("7,0,5"));
  msg::LeagueWaterResMsg result;
  result.set_devote(50);
  answer(result);
  end(LeagueAction::Water);
  EXPECT_EQ(textOf("lb_infomation"), "浇灌成功，获得50点贡献！");
  press("btn_quedingbutton");
  EXPECT_TRUE(reads("貂蝉") && reads("仙人") && reads("赵云"));
  EXPECT_FALSE(sees("btn_djggbutton"));
  EXPECT_FALSE(model<BundModel>().prevWatering) << "he has read it";

  user.goldCoin = 9;
  press("btn_zhxrbutton");
  EXPECT_EQ(textOf("lb_infomation"), lang("goldBuyNotice"));
  press("btn_quxiaobutton");
  user.goldCoin = 10;
  press("btn_zhxrbutton");
  press("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("13 08 11 10 02"));
  press("btn_zhxrbutton");
  EXPECT_FALSE(isAlertOpen()) << "he is coming";

  // The rows build on each other and must keep their order. Fruit appears when a watering empties
  // a list that had entries, stays through a donation, and goes with the next watering. A list
  // emptied under Open brings none.
  const struct {
    const char* watering;
    int action;
    bool hasBorneFruit;
  } cases[] = {{"7,0,5,0", LeagueAction::Water, false},
               {"", LeagueAction::Water, true},
               {"", LeagueAction::Donate, true},
               {"5", LeagueAction::Water, false},
               {"", LeagueAction::Open, false}};  // at midnight
  for (const auto& [watering, action, hasBorneFruit] : cases) {
    handle(league(watering));
    end(action);
    EXPECT_EQ(sees("lb_fruit"), hasBorneFruit) << watering << action;
  }
}

TEST_F(LeagueDeeds, aCallToWaterIsNotRepeatedAtOnce) {
  enter(OPEN_BUND_WATER, "btn_zhmybutton");
  press("btn_zhmybutton");
  EXPECT_THAT(sent(), ElementsAre("16 08 05 10 05 28 0E"));
  press("btn_zhmybutton");
  EXPECT_THAT(sent(), IsEmpty());
  stage.pass(5s);
  press("btn_zhmybutton");
  EXPECT_THAT(sent(), SizeIs(1));
}

TEST_F(LeagueDeeds, theTreeLeadsToTheLeague) {
  enter(OPEN_BUND_WATER, "btn_djggbutton");
  press("btn_guanbibutton");
  EXPECT_FALSE(isOpen(OPEN_BUND_WATER));
  EXPECT_TRUE(isOpen(BUND));

  // Eight have watered and the player is not among them, so it is the number that closes the tree
  // to him.
  handle(league("1,2,3,4,6,7,8,9"));
  open(OPEN_BUND_WATER);
  stage.pass(1s);
  EXPECT_FALSE(isOpen(OPEN_BUND_WATER)) << "it is full";
  EXPECT_TRUE(isOpen(BUND));
}

TEST_F(LeagueDeeds, theWheelTurnsToThePrize) {
  enter(BIG_DIAL, "btn_kscjbutton");
  EXPECT_EQ(textOf("lb_gongxian"), "我的贡献：400");
  press("btn_kscjbutton");
  // A second touch while the first request is pending must not pay for another turn.
  tap(*find("btn_kscjbutton"));
  EXPECT_THAT(sent(), ElementsAre("13 08 12"));
  draw(8);
  handle(membership(0));
  answer(souls(140));
  server.say(frame(ended(LeagueAction::SpinWheel)));
  ASSERT_TRUE(soon([this] { return lit() == 2; }));
  // The light has reached field 2, so one advance is already behind it. If it goes on by one field
  // each time, 47 advances from field 1 are 40 fields in whole turns and 7 more, which ends on 8.
  int advances = 1, steps = 1;
  for (int at = 2; !isAlertOpen() && steps < 300; ++steps) {
    stage.step();
    if (const int now = lit(); std::exchange(at, now) != now) ++advances;
  }
  EXPECT_EQ(advances, 47);
  EXPECT_EQ(lit(), 8);
  EXPECT_EQ(user.battleSoul, 140);
  constexpr int REST = 48;
  // The steps run until the alert opens, and 48 of them are taken off as rest. At 60 a second, 126
  // to 150 steps are the 2.1 to 2.5 seconds.
  EXPECT_THAT(steps - REST, AllOf(Ge(126), Le(150))) << "2.1 to 2.5 seconds";
  stage.pass(100ms);
  EXPECT_EQ(textOf("lb_infomation"), "恭喜您获得140战魂！");
  press("btn_quedingbutton");
  press("btn_kscjbutton");
  EXPECT_EQ(textOf("lb_infomation"), lang("bund_ccc8"));
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(LeagueDeeds, aPrizeIsThePlayersWheneverTheWheelCloses) {
  // At both moments the prize has come but is still held back, so that the number does not give
  // away the result. Closing must credit it at once, and the three seconds after that must not add
  // it again.
  for (const milliseconds after : {1000ms, 2200ms}) {
    user.battleSoul = 0;
    enter(BIG_DIAL, "btn_kscjbutton");
    press("btn_kscjbutton");
    draw(8);
    answer(souls(140));
    end(LeagueAction::SpinWheel);
    stage.pass(after);
    ASSERT_EQ(user.battleSoul, 0);
    close(BIG_DIAL);
    EXPECT_EQ(user.battleSoul, 140);
    stage.pass(3s);
    EXPECT_EQ(user.battleSoul, 140);
    EXPECT_EQ(textOf("lb_infomation"), "恭喜您获得140战魂！") << "he has paid for it";
    removeAlert();
  }
  // 140 are there from the last turn; without a turn to wait for, 60 are added immediately.
  answer(souls(60));
  EXPECT_EQ(user.battleSoul, 200) << "no wheel is there to wait for";
}

TEST_F(LeagueDeeds, whoHasLeftTheWheelHearsWhatItBrings) {
  for (const bool comesBack : {false, true}) {
    enter(BIG_DIAL, "btn_kscjbutton");
    press("btn_kscjbutton");
    close(BIG_DIAL);
    if (comesBack) enter(BIG_DIAL, "btn_kscjbutton");
    // No message with souls is sent here, so the 140 in the text follow from field 8 alone.
    // Whoever has come back gets five seconds, whoever stays away only one.
    draw(8);
    end(LeagueAction::SpinWheel);
    stage.pass(comesBack ? 5s : 1s);
    EXPECT_TRUE(reads("恭喜您获得140战魂！"));
    removeAlert();
    stage.pass(100ms);
  }
}

TEST_F(LeagueDeeds, whoseLineBreaksBehindTheWheelHearsWhetherItHasTurned) {
  for (const bool hasTurned : {true, false}) {
    handle(membership(400));
    enter(BIG_DIAL, "btn_kscjbutton");
    press("btn_kscjbutton");
    // The lost answer is inferred from the contribution: if it has fallen from 400 to 0 the turn
    // was paid for, and if it is unchanged nothing is said.
    if (hasTurned) handle(membership(0));  // as the next login tells
    reconnect();
    stage.pass(1s);
    EXPECT_EQ(reads(lang("bund_wheelLost")), hasTurned);
    removeAlert();
    close(BIG_DIAL);
  }
}

TEST_F(LeagueDeeds, aWheelThatDoesNotTurnCanBeTriedAgain) {
  enter(BIG_DIAL, "btn_kscjbutton");
  press("btn_kscjbutton");
  msg::ErrorResMsg no;
  no.set_errorcode(0);
  answer(no);
  // The button has to work after an error, and once more after a turn that has ended.
  press("btn_kscjbutton");
  draw(9);
  end(LeagueAction::SpinWheel);
  press("btn_kscjbutton");
  EXPECT_THAT(sent(), ElementsAre("13 08 12"));
}

TEST_F(LeagueDeeds, whoIsSentAwayWhileARoomOpensDoesNotComeIn) {
  for (const Module<>& room : {BUND_DONATE, OPEN_BUND_WATER, BIG_DIAL}) {
    handle(membership(400));
    open(room);
    ASSERT_TRUE(isOpen(room));
    // An empty message means league 0, no membership. It arrives while the room is still opening,
    // which must then not come up after all.
    handle(msg::MyLeagueResMsg());
    end(LeagueAction::Quit);
    stage.pass(1s);
    EXPECT_FALSE(isOpen(room)) << room.name;
    EXPECT_TRUE(reads("您已不再是同盟「」的成员。"));
    press("btn_ok");
  }
}

TEST_F(LeagueDeeds, whoBelongsToNoLeagueHasNoneOfThis) {
  enter(BUND_DONATE, "btn_cjjxbutton");
  handle(msg::MyLeagueResMsg());
  end(LeagueAction::Quit);
  stage.step();
  EXPECT_FALSE(isOpen(BUND_DONATE));
  open(OPEN_BUND_WATER);
  EXPECT_FALSE(isOpen(OPEN_BUND_WATER));
}
