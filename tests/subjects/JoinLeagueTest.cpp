/*
 * Plays the window in which a player looks through the leagues, applies to one, joins quickly or
 * founds his own. enter() delivers the list, opens the window and drops the requests sent by then;
 * each test then presses buttons, compares the outgoing bytes and answers through end() or
 * toldAfter(). Membership comes in a message of its own and decides whether the player may apply
 * or only look. The list, the user and the guide live in shared models, so what a test needs at
 * the start is set before enter().
 */
#include <gmock/gmock.h>

#include "engine/controls/TextInput.h"
#include "game/guide/GuideModel.h"
#include "game/league/BundModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/league.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

class JoinLeague : public PlayedScreen {
 protected:
  static msg::LeagueListResMsg leagues() {
    const struct {
      const char* name;
      int level, members;
    } leagues[] = {{"桃园", 5, 30}, {"虎牢", 8, 29}, {"赤壁", 2, 3}};
    msg::LeagueListResMsg list;
    for (const auto& [name, level, members] : leagues) {
      msg::LeagueSingle& league = *list.add_list();
      // The new entry is already counted, so the ids run 71, 72, 73. The first league is full with
      // 30 members; the second, with 29, still has room.
      league.set_leagueid(70 + list.list_size());
      league.set_name(name);
      league.set_level(level);
      league.set_membernum(members);
      league.set_introduce(std::string(name) + "欢迎您");
      league.set_mastername("盟主" + std::to_string(level));
      league.set_vip(10);
    }
    return list;
  }

  // Waits until the window has settled, then empties the requests, so that sent() later returns
  // just what the test has caused.
  void enter(const msg::LeagueListResMsg& list = leagues()) {
    handle(list);
    open(OTHER_BUND);
    ASSERT_TRUE(comes("btn_cjtmbutton"));
    stage.pass(300ms);
    sent();
  }
  // Id 0 means that the player belongs to no league.
  void belongTo(int league) {
    msg::MyLeagueResMsg mine;
    mine.set_leagueid(league);
    handle(mine);
  }
  void end(int action, const std::string& condition = "") {
    msg::LeagueActionSucResMsg done;
    done.set_action(action);
    done.set_condition(condition);
    answer(done);
    stage.pass(100ms);
  }
  // Closes the alert after reading it, since an open one would lie over the buttons the test
  // presses next.
  std::string toldAfter(int action, const std::string& condition = "") {
    end(action, condition);
    const std::string told = textOf("lb_infomation");
    press("btn_quedingbutton");
    return told;
  }
  // Sorting rearranges the model's own list, so the order is read there and not from the labels.
  std::vector<std::string> namesInOrder() {
    std::vector<std::string> names;
    for (const OtherBundVo& league : model<BundModel>().otherBunds) names.push_back(league.name);
    return names;
  }

  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

TEST_F(JoinLeague, aFullLeagueIsNotAsked) {
  enter();
  EXPECT_EQ(textOf("lb_name"), "桃园");
  EXPECT_EQ(textOf("lb_introduce"), "桃园欢迎您");
  // The league chosen at the start is full. The refusal is decided on the spot and no request
  // leaves.
  press("btn_sqjrbutton");
  EXPECT_EQ(textOf("lb_infomation"), lang("bund_ccc24"));
  press("btn_quedingbutton");
  EXPECT_THAT(sent(), IsEmpty());

  for (const Label* label : all<Label>(stage))
    if (label->text() == "虎牢") tap(*label);
  EXPECT_EQ(textOf("lb_hostName"), "盟主8");
  press("btn_sqjrbutton");
  // After the leading byte, 08 04 is the action and 10 48 the league: hexadecimal 48 is 72, the
  // second one.
  EXPECT_THAT(sent(), ElementsAre("13 08 04 10 48"));
  // The second number of the condition is the level required, hence 30 in the text.
  EXPECT_EQ(toldAfter(LeagueAction::ConditionNotMet, "0,30"), lang("bund_ccc25") + "\n需要达到30级。");
  press("btn_sqjrbutton");
  EXPECT_THAT(sent(), ElementsAre("13 08 04 10 48"));
  EXPECT_EQ(toldAfter(LeagueAction::Apply), lang("bund_ccc23"));
  press("btn_ksjrbutton");
  // Joining quickly names no league, so the request ends after its action.
  EXPECT_THAT(sent(), ElementsAre("13 08 05"));
  EXPECT_EQ(toldAfter(LeagueAction::QuickJoinFailed), lang("bund_ccc4"));
}

TEST_F(JoinLeague, whoIsRefusedReadsWhy) {
  enter();
  for (const Label* label : all<Label>(stage))
    if (label->text() == "虎牢") tap(*label);
  for (int refusal = LeagueRefusal::Dissolved; refusal <= LeagueRefusal::TooFast; ++refusal) {
    press("btn_sqjrbutton");
    // Another alert opens between the request and its answer. The refusal's words must be readable
    // all the same, and both have to be dismissed before the next round.
    alert(mainView(), "first");
    stage.pass(100ms);
    msg::LeagueActionSucResMsg refused;
    refused.set_action(LeagueAction::Refused);
    refused.set_refusal(refusal);
    answer(refused);
    stage.pass(100ms);
    const std::string words = lang("bund_refusal" + std::to_string(refusal));
    EXPECT_NE(words, "");
    EXPECT_TRUE(reads(words)) << refusal;
    press("btn_quedingbutton");  // which lies above what has come later
    press("btn_ok");
  }
}

TEST_F(JoinLeague, whoIsAskedSomethingElseReadsBesideItWhatHasComeOfHisWish) {
  enter();
  press("btn_ksjrbutton");
  alert(mainView(), "first");
  stage.pass(100ms);
  end(LeagueAction::QuickJoinFailed);
  // The earlier alert keeps its own text; the result of the quick join has to appear next to it,
  // not in its place.
  EXPECT_EQ(textOf("lb_infomation"), "first");
  EXPECT_TRUE(reads(lang("bund_ccc4")));
}

TEST_F(JoinLeague, theChosenLeagueStaysChosenInAnyOrder) {
  enter();
  press("btn_tmanniubutton1");
  // The levels 8, 5 and 2 give this order. The chosen league is no longer the first, and its
  // details must stay on the panel.
  EXPECT_THAT(namesInOrder(), ElementsAre("虎牢", "桃园", "赤壁"));
  EXPECT_EQ(textOf("lb_name"), "桃园");
  tap(find("img_paimingzi")->bounds(stage).center());
  EXPECT_THAT(namesInOrder(), ElementsAre("桃园", "虎牢", "赤壁"));
}

TEST_F(JoinLeague, aLeagueThatIsGoneLeavesTheChoiceToTheFirst) {
  enter();
  // Removes the chosen league behind the window's back; sorting must then settle on the first one
  // left instead of looking for the lost one.
  std::erase_if(model<BundModel>().otherBunds,
                [](const OtherBundVo& league) { return league.name == "桃园"; });
  press("btn_tmanniubutton1");
  press("btn_tmanniubutton");
  EXPECT_EQ(textOf("lb_name"), "虎牢");
}

TEST_F(JoinLeague, whoIsAcceptedGoesToHisLeague) {
  // Word of the membership may come before the acceptance or not at all, and the league's window
  // has to open either way. Each round starts by leaving the league again.
  for (const bool isToldFirst : {true, false}) {
    belongTo(0);
    enter();
    if (isToldFirst) belongTo(72);
    end(LeagueAction::Joined);
    EXPECT_FALSE(isOpen(OTHER_BUND));
    EXPECT_TRUE(isOpen(BUND));
    close(BUND);
  }
}

TEST_F(JoinLeague, aMemberOnlyLooks) {
  belongTo(72);
  enter();
  EXPECT_FALSE(sees("btn_sqjrbutton") || sees("btn_ksjrbutton") || sees("btn_cjtmbutton"));
  // For a member, closing this window leads to that of his own league.
  press("btn_guanbibutton");
  EXPECT_FALSE(isOpen(OTHER_BUND));
  EXPECT_TRUE(isOpen(BUND));
}

TEST_F(JoinLeague, whereThereIsNoneYetHeCanOnlyFoundOne) {
  // With an empty list these buttons have no league to work on, so pressing them must do nothing;
  // founding one is still possible.
  enter({});
  EXPECT_FALSE(dynamic_cast<Button*>(find("btn_sqjrbutton"))->enabled());
  press("btn_ksjrbutton");
  press("btn_tmanniubutton");
  EXPECT_THAT(sent(), IsEmpty());
  press("btn_cjtmbutton");
  EXPECT_TRUE(sees("btn_qrcjbutton"));
}

TEST_F(JoinLeague, theTutorialAsksToApply) {
  constexpr int LESSON = GuidActionId::LookAtLeague;
  model<GuideModel>().setGuidArr({{LESSON, LESSON, 0}});
  model<GuideModel>().currentGuidId = LESSON;
  msg::LeagueListResMsg list = leagues();
  // Entry 1 is the second league, the only one marked as taking this player. The choice at the
  // start must pass over the first because of it.
  list.mutable_list(1)->set_takesplayer(1);
  enter(list);
  EXPECT_EQ(textOf("lb_name"), "虎牢") << "the first would refuse him";
  EXPECT_EQ(hint(), lang("guidtongmeng1"));
}

TEST_F(JoinLeague, aLeagueOfHisOwnHasANameAFlagAndAPrice) {
  enter();
  press("btn_cjtmbutton");
  press("btn_qrcjbutton");
  EXPECT_EQ(textOf("lb_infomation"), lang("bund_ccc20"));
  press("btn_quedingbutton");

  auto& name = dynamic_cast<TextInput&>(*find("txt_name"));
  tap(name);
  stage.typist()->typed("龙虎风云会");
  // Five characters are typed and four are kept.
  EXPECT_EQ(name.text(), "龙虎风云");
  // The later choice counts: the request below carries flag 3, not 6.
  press("btn_djkuangbutton6");
  press("btn_djkuangbutton3");
  // One coin below the price of 100'000, so founding stops before anything is asked or sent.
  user.coin = 99'999;
  press("btn_qrcjbutton");
  EXPECT_EQ(textOf("lb_infomation"), lang("bund_ccc21"));
  press("btn_quedingbutton");
  EXPECT_THAT(sent(), IsEmpty());

  user.coin = 100'000;
  name.text("龙虎");
  press("btn_qrcjbutton");
  // The price has to be confirmed; backing out sends nothing, and the name and flag remain for the
  // next attempt.
  press("btn_quxiaobutton");
  EXPECT_THAT(sent(), IsEmpty());
  press("btn_qrcjbutton");
  press("btn_quedingbutton");
  // 08 02 is the action, 10 03 the flag, and 1A 06 opens the name's six bytes, three for each of
  // its two characters in UTF-8.
  EXPECT_THAT(sent(), ElementsAre("13 08 02 10 03 1A 06 E9 BE 99 E8 99 8E"));
  EXPECT_EQ(toldAfter(LeagueAction::FoundNameRefused), lang("bund_ccc2"));
  EXPECT_TRUE(sees("btn_qrcjbutton")) << "he may try another one";
  press("btn_qrcjbutton");
  press("btn_quedingbutton");
  // The window closes before the answer comes, so the refusal must be told without relying on it.
  close(OTHER_BUND);
  EXPECT_EQ(toldAfter(LeagueAction::FoundNameRefused), lang("bund_ccc2")) << "wherever he is";
}
