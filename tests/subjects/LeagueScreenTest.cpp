/*
 * Walks through the league's main window as leader, deputy, plain member and outsider, and checks
 * who may do what and which window follows when a membership begins or ends. The fixture loads
 * five members and a league whose master list holds the posts; changing the player's id is enough
 * to change his post, even with the window open. Membership and league data go into the models
 * first, and an action message then tells the window to act on them. Whoever leaves by his own
 * wish gets the list of other leagues, whoever is sent away only reads about it.
 */
#include <gmock/gmock.h>

#include "engine/controls/TextInput.h"
#include "game/core/Resources.h"
#include "game/league/BundModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/social/HailFellowModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "game/ui/UIPanelBase.h"
#include "proto/Ask.h"
#include "proto/Friends.h"
#include "proto/league.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

// 300 does not fit into the seven bits of one varint byte, so in a request it is AC 02: 0x2C plus
// 2 times 128. The smaller ids take one byte, as 9 does in 20 09.
constexpr int64_t LEADER = 5, DEPUTY = 7, OTHER_DEPUTY = 8, MEMBER = 9, OTHER_MEMBER = 300;

class LeagueScreen : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    play(LEADER);
    msg::LeagueMembersResMsg members;
    for (const auto& [id, name, level] : {std::tuple{LEADER, "赵云", 40},
                                          {DEPUTY, "貂蝉", 30},
                                          {OTHER_DEPUTY, "周瑜", 20},
                                          {MEMBER, "张飞", 50},
                                          {OTHER_MEMBER, "小乔", 60}}) {
      msg::LeagueMember& member = *members.add_members();
      member.set_userid(id);
      member.set_name(name);
      member.set_level(level);
    }
    handle(members);
    handle(league());
  }

  using PlayedScreen::play;
  // Only the id changes, with no new login and no message, so the next press or tap is judged by
  // the new post. Without the using above, this would hide the inherited play.
  static void play(int64_t who) { model<UserModel>().userVo.userId = who; }

  static msg::LeagueInfoResMsg league() {
    msg::LeagueInfoResMsg league;
    league.set_leagueid(3);
    league.set_name("龙虎");
    league.set_level(1);
    league.set_exp(1200);
    league.set_notice("今晚浇灌");
    // The first id is the leader, the others are deputies; 9 and 300 stand only among the members
    // and hold no post.
    league.set_master("5,7,8");
    league.set_members("5,7,8,9,300");
    // The rank and the level asked of newcomers, in this order, as the request in
    // theLeaderSetsItUp shows.
    league.set_condition("50,30");
    league.set_flag(4);
    return league;
  }
  static void belongTo(int league) {
    msg::MyLeagueResMsg mine;
    mine.set_leagueid(league);
    handle(mine);
  }
  void end(int action) {
    msg::LeagueActionSucResMsg done;
    done.set_action(action);
    answer(done);
    stage.pass(300ms);
  }
  // The membership is set before the answer, because the window decides by it whether to stay.
  // With league 0 it gives way to the other leagues, so there is no button to wait for.
  void enter(int leagueId = 3) {
    open(BUND);
    EXPECT_THAT(sent(), ElementsAre("13 08 01"));
    belongTo(leagueId);
    end(LeagueAction::Open);
    if (!leagueId) return;
    ASSERT_TRUE(comes("btn_huodongbutton"));
    stage.pass(300ms);
  }
  // The latest of several that read so.
  const Label& word(const std::string& text) {
    const Label* found = nullptr;
    for (const Label* label : all<Label>(stage))
      if (label->shown() && label->text() == text) found = label;
    // Throwing ends the test at once; a reference could not stand for a missing label.
    if (!found) throw std::runtime_error("nobody reads " + text);
    return *found;
  }
  void tapWord(const std::string& text) {
    tap(word(text));
    stage.pass(300ms);
  }
  // The rows of the open menu as digits, "1234" for the first four, or an empty string when no
  // menu is open.
  std::string menu() {
    std::string rows;
    for (int row = 1; row <= 6; ++row)
      if (reads(lang("bund_popup" + std::to_string(row)))) rows += std::to_string(row);
    return rows;
  }
  // Reads the alert and removes it, so a second call gives an empty string unless something new
  // has been said.
  std::string told() {
    std::string text = isAlertOpen() ? textOf("lb_infomation") : "";
    removeAlert();
    stage.pass(300ms);
    return text;
  }
};

}  // namespace

TEST_F(LeagueScreen, whoHasNoLeagueSeesAllOfThem) {
  enter(0);
  EXPECT_FALSE(isOpen(BUND));
  EXPECT_TRUE(isOpen(OTHER_BUND));
  // It is not enough that the window closes: its resources must not even have been loaded for
  // somebody without a league.
  EXPECT_FALSE(isLoaded("UIBundMain"));
  EXPECT_FALSE(isAlertOpen());
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(LeagueScreen, aMemberSeesWhatItIs) {
  enter();
  EXPECT_EQ(textOf("lb_name"), "龙虎");
  EXPECT_EQ(textOf("lb_hostName"), "赵云");
  EXPECT_EQ(textOf("lb_number"), "5");
  EXPECT_EQ(textOf("lb_exp"), "1200/5000");
  EXPECT_TRUE(reads("今晚浇灌"));
  EXPECT_FALSE(find("btn_jstmbutton"));
  open(BUND);
  // Opening what is already open must not ask the server again.
  EXPECT_THAT(sent(), IsEmpty());

  msg::LeagueInfoResMsg changed = league();
  changed.set_notice("明天再来");
  handle(changed);
  end(LeagueAction::Settings);
  EXPECT_TRUE(reads("明天再来"));
}

TEST_F(LeagueScreen, whatAMemberIsAskedDependsOnBothPosts) {
  enter();
  press("btn_chengyuanbutton");
  const struct {
    int64_t who;
    const char *touched, *rows;
  } cases[] = {{LEADER, "貂蝉", "12346"}, {LEADER, "张飞", "123456"}, {LEADER, "赵云", "1"},
               {DEPUTY, "赵云", "1234"},  {DEPUTY, "周瑜", "1234"},   {DEPUTY, "张飞", "12346"},
               {MEMBER, "小乔", "1234"}};
  for (const auto& [who, touched, rows] : cases) {
    play(who);
    tapWord(touched);
    EXPECT_EQ(menu(), rows) << who << touched;
    // A touch beside the menu closes it, so the next row of the table starts without one.
    tap({400, 20});
    stage.pass(100ms);
    EXPECT_EQ(menu(), "");
  }
  EXPECT_THAT(sent(), IsEmpty());

  play(LEADER);
  // For a friend row 4 disappears, and "123456" becomes "12356".
  model<HailFellowModel>().addHailFellow({.userId = MEMBER, .name = "张飞", .type = FriendList::Friends});
  tapWord("张飞");
  EXPECT_EQ(menu(), "12356");
  tapWord(lang("bund_popup5"));
  EXPECT_THAT(sent(), ElementsAre("13 08 0E 20 09"));
  tapWord("小乔");
  tapWord(lang("bund_popup6"));
  EXPECT_EQ(textOf("lb_infomation"), "你确定要把小乔踢出同盟？");
  press("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("13 08 0F 20 AC 02"));
}

TEST_F(LeagueScreen, thePanelsButtonExpelsWhoIsChosen) {
  enter();
  EXPECT_FALSE(dynamic_cast<Button*>(find("btn_tctmabutton"))->enabled());
  press("btn_chengyuanbutton");
  // Nobody has been touched yet, and the choice then falls on the player himself, for whom the
  // button does nothing.
  press("btn_tctmabutton");
  EXPECT_EQ(told(), "") << "himself";
  tapWord("张飞");
  // The choice of 张飞 stays while the player changes. The same press thus meets himself, a member
  // without a post and at last a deputy, who may go on to the question.
  play(MEMBER);
  press("btn_tctmabutton");
  EXPECT_EQ(told(), "") << "himself";
  play(OTHER_MEMBER);
  press("btn_tctmabutton");
  EXPECT_EQ(told(), "只有盟主才能进行该操作");
  play(DEPUTY);
  press("btn_tctmabutton");
  EXPECT_EQ(textOf("lb_infomation"), "你确定要把张飞踢出同盟？");
  press("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("13 08 0F 20 09"));
}

TEST_F(LeagueScreen, membersStandInTheChosenOrder) {
  enter();
  press("btn_chengyuanbutton");
  // Labels are looked up anew at each call, so the comparison also holds after the list has built
  // its rows again.
  const auto isAbove = [&](const char* upper, const char* lower) {
    return word(upper).bounds(stage).y < word(lower).bounds(stage).y;
  };
  EXPECT_TRUE(isAbove("赵云", "张飞"));
  tap(*find("img_xiajiantou1"));  // which lies on the head of its column
  stage.pass(100ms);
  EXPECT_TRUE(isAbove("张飞", "赵云"));
  end(LeagueAction::Donate);
  EXPECT_TRUE(isAbove("张飞", "赵云")) << "also when somebody has done something";
  tap(*find("btn_tmanniubutton2"));
  stage.pass(100ms);
  EXPECT_TRUE(isAbove("赵云", "张飞"));
}

TEST_F(LeagueScreen, officersAnswerWhoWantsToJoin) {
  msg::LeagueRequestsResMsg requests;
  msg::LeagueRequest& request = *requests.add_requests();
  request.set_userid(300);
  request.set_name("孙尚香");
  handle(requests);
  play(MEMBER);
  enter();
  press("btn_shenhebutton");
  EXPECT_FALSE(reads("孙尚香"));
  play(DEPUTY);
  // The new id alone does not redraw the open list; the action message makes it check the post and
  // show the requests.
  end(LeagueAction::MakeViceLeader);
  EXPECT_TRUE(reads("孙尚香"));
  press("btn_jujuebutton");
  EXPECT_THAT(sent(), ElementsAre("13 08 0D 20 AC 02"));
  EXPECT_FALSE(reads("孙尚香")) << "he can't be taken in any more";
  // An error means that the refusal did not happen, so the request comes back and can still be
  // accepted.
  answer(msg::ErrorResMsg());
  stage.pass(100ms);
  press("btn_tongyibutton");
  EXPECT_THAT(sent(), ElementsAre("13 08 0C 20 AC 02"));
  handle(msg::LeagueRequestsResMsg());
  end(LeagueAction::Accept);
  EXPECT_FALSE(reads("孙尚香"));
}

TEST_F(LeagueScreen, theLeaderSetsItUp) {
  msg::LeagueInfoResMsg silent = league();
  // With an empty notice both texts at the end of the request are empty, 1A 00 each, which leaves
  // the numbers to be compared.
  silent.set_notice("");
  silent.set_autojoin(1);
  handle(silent);
  enter();
  play(DEPUTY);
  press("btn_shezhibutton");
  EXPECT_EQ(told(), lang("bund_ccc6"));
  play(LEADER);
  press("btn_shezhibutton");
  press("btn_quxiao2button");
  EXPECT_THAT(sent(), IsEmpty());
  press("btn_shezhibutton");
  press("btn_qrszbutton");
  // Three numbers under the same tag 10: joining without being asked 1, rank 0x32 or 50, level
  // 0x1E or 30.
  EXPECT_THAT(sent(), ElementsAre("13 08 0B 10 01 10 32 10 1E 1A 00 1A 00"));
  end(LeagueAction::Settings);

  press("btn_shezhibutton");
  // An empty field is sent as 0, not as the former 30.
  dynamic_cast<TextInput&>(*find("txt_level")).text("");
  press("btn_qrszbutton");
  EXPECT_THAT(sent(), ElementsAre("13 08 0B 10 01 10 32 10 00 1A 00 1A 00"));
  press("btn_shezhibutton");
  dynamic_cast<TextInput&>(*find("txt_rank")).text("7");
  press("btn_qrszbutton");
  // The level of 0 is kept from the request before, although no answer has confirmed it and the
  // league in the model still says 30.
  EXPECT_THAT(sent(), ElementsAre("13 08 0B 10 01 10 07 10 00 1A 00 1A 00")) << "what he wrote last stays";
  press("btn_shezhibutton");
  dynamic_cast<TextInput&>(*find("txt_rank")).text("50");
  press("btn_qrszbutton");
  // 50 equals the league's old rank but not the 7 sent last. It must therefore count as a change.
  EXPECT_THAT(sent(), ElementsAre("13 08 0B 10 01 10 32 10 00 1A 00 1A 00")) << "also when it is the old one";
}

TEST_F(LeagueScreen, whoLeavesSeesTheOthers) {
  enter();
  press("btn_tctmbutton");
  EXPECT_EQ(textOf("lb_infomation"), lang("bund_ccc5"));
  press("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("13 08 09 10 03"));
  // A refusal leaves him where he is, and he can try again by the same way.
  end(LeagueAction::QuitRefused);
  EXPECT_EQ(told(), lang("bund_ccc26"));
  EXPECT_TRUE(isOpen(BUND));
  press("btn_tctmbutton");
  press("btn_quedingbutton");
  belongTo(0);
  end(LeagueAction::Quit);
  EXPECT_FALSE(isOpen(BUND));
  EXPECT_TRUE(isOpen(OTHER_BUND));
}

TEST_F(LeagueScreen, whoLeavesHasLeftThoughTheServerSaysNoMore) {
  enter();
  press("btn_tctmbutton");
  press("btn_quedingbutton");
  // No message has set his league to 0 here. Since he asked to leave, the action alone must be
  // enough to take him to the others.
  end(LeagueAction::Quit);
  EXPECT_FALSE(isOpen(BUND));
  EXPECT_TRUE(isOpen(OTHER_BUND));
}

TEST_F(LeagueScreen, theOthersComeUpBelowWhatHeHasOpenedMeanwhile) {
  // Looks at the last of the open panels, the topmost, so it is true only while the donation room
  // covers the rest.
  const auto isReading = [this] {
    return !openPanels().empty() && openPanels().back()->find("btn_cjjxbutton");
  };
  enter();
  press("btn_qttmbutton");
  press("btn_juanxian");
  ASSERT_TRUE(soon(isReading));
  // The other leagues were asked for before the donation room was opened. Their window may replace
  // the league's but must slip in below the room being used.
  end(LeagueAction::Open);
  ASSERT_TRUE(comes("btn_cjtmbutton"));
  EXPECT_FALSE(isOpen(BUND));
  EXPECT_TRUE(isReading());
}

TEST_F(LeagueScreen, whoIsSentAwayReadsItWithNothingAbove) {
  enter();
  press("btn_juanxian");
  ASSERT_TRUE(comes("btn_cjjxbutton"));
  // He has not asked to leave, so the same action means that he was sent away. Every window of the
  // league closes, and the list of others stays shut.
  belongTo(0);
  end(LeagueAction::Quit);
  EXPECT_TRUE(reads("您已不再是同盟「龙虎」的成员。"));
  EXPECT_FALSE(isOpen(BUND) || isOpen(BUND_DONATE) || isOpen(OTHER_BUND));
}

TEST_F(LeagueScreen, whoWasSentAwayBehindABrokenLineReadsItToo) {
  enter();
  belongTo(0);
  // The action is only Open, as after a new login. The news must be drawn from the membership,
  // which was 3 and is now 0.
  end(LeagueAction::Open);
  EXPECT_TRUE(reads("您已不再是同盟「龙虎」的成员。"));
  EXPECT_FALSE(isOpen(BUND) || isOpen(OTHER_BUND));
}

TEST_F(LeagueScreen, whoIsSentAwayWhileItOpensReadsThatAlone) {
  belongTo(3);
  open(BUND);
  belongTo(0);
  end(LeagueAction::Open);
  EXPECT_TRUE(reads("您已不再是同盟「龙虎」的成员。"));
  EXPECT_FALSE(isOpen(BUND) || isOpen(OTHER_BUND));
}

TEST_F(LeagueScreen, theListFollowsWhoComesAndGoes) {
  enter();
  press("btn_chengyuanbutton");
  EXPECT_FALSE(reads(lang("bund_ccc15")));
  msg::LeagueMembersResMsg members;
  msg::LeagueMember& member = *members.add_members();
  member.set_userid(MEMBER);
  member.set_name("张飞");
  member.set_isonline(1);
  // No action message follows: unlike the league's data, the list of members is redrawn by its own
  // arrival.
  handle(members);
  stage.step();
  EXPECT_TRUE(reads(lang("bund_ccc15")));
}

TEST_F(LeagueScreen, anywhereElseHeReadsThatHeCameOrWent) {
  belongTo(3);
  end(LeagueAction::Joined);
  EXPECT_TRUE(reads("您已加入同盟「龙虎」。"));
  EXPECT_FALSE(isOpen(BUND));
  belongTo(0);
  end(LeagueAction::Quit);
  EXPECT_TRUE(reads("您已不再是同盟「龙虎」的成员。"));
  EXPECT_FALSE(isOpen(OTHER_BUND));
}

TEST_F(LeagueScreen, whatHisWateringBroughtIsToldOnce) {
  msg::LeagueWaterResMsg result;
  result.set_devote(50);
  // The result arrives with no window open and has to wait in the model until one can tell it. The
  // action afterwards makes the window look again and must find nothing left.
  handle(result);
  enter();
  EXPECT_EQ(told(), "浇灌成功，获得50点贡献！");
  end(LeagueAction::Donate);
  EXPECT_EQ(told(), "");
}

TEST_F(LeagueScreen, itAsksAnewWhenWhatLayAboveHasClosed) {
  enter();
  press("btn_juanxian");
  EXPECT_TRUE(isOpen(BUND_DONATE));
  // Takes out whatever the donation room has asked, so that the request below can only come from
  // closing it.
  sent();
  close(BUND_DONATE);
  EXPECT_TRUE(isOpen(BUND));
  EXPECT_THAT(sent(), ElementsAre("13 08 01"));
}
