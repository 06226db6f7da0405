/*
 * Drives the chapter list and the report panel with the test in the server's place. A test opens a
 * module, hands in a message with answer(), waits with comes() until an element exists, and then
 * reads labels or taps. What the client has sent comes from silence() as text, in which the tests
 * look for encoded requests. SetUp() names the point whose reports are asked for.
 */
#include "engine/controls/List.h"
#include "game/campaign/BattleReportModel.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "tests/subjects/PlayedScreen.h"
#include "tests/subjects/TenActions.h"

using namespace testing;

namespace {

constexpr int POINT = 20003;

// The chapters of the campaign, and who has won at its points.
class CampaignLists : public PlayedScreen {
 protected:
  // The request for reports is expected to carry these two values, so they are set before a test
  // opens the panel.
  void SetUp() override {
    PlayedScreen::SetUp();
    BattleReportModel& reports = model<BattleReportModel>();
    reports.nowBattleType = BattleType::Storyline;
    reports.nowPointId = POINT;
  }

  // Handles the message and then tells Questions that the latest one sent has been answered. It
  // hides the base's function of the same name, which is why the last test writes
  // PlayedScreen::answer for a message that answers nothing.
  template <class Answer>
  static void answer(const Answer& message) {
    handle(message);
    model<Questions>().hear(&message, model<GameSocket>().latest());
  }
  // Builds the JSON by hand, so a name must not hold quotes. report("关羽", 1) gives
  // {"0":"关羽","1":5,"2":1200,"3":"1"}. The id in "3" is what the client sends back when the fight
  // is to be watched.
  static std::string report(const char* name, int id) {
    return R"({"0":")" + std::string(name) + R"(","1":5,"2":1200,"3":")" + std::to_string(id) + "\"}";
  }
  // Keeps the order given. Each element must exist, shown or not, so wait for the panel first.
  static std::vector<std::string> visible(const std::vector<const char*>& elements) {
    std::vector<std::string> seen;
    for (const char* element : elements)
      if (find(element)->shown()) seen.emplace_back(element);
    return seen;
  }
  // Goes depth first, a node before its children, so the names come in the order of the tree, on
  // which ElementsAre relies.
  static std::vector<std::string> names(const Node& node) {
    std::vector<std::string> found;
    if (node.name() == "lb_text3") found.push_back(dynamic_cast<const Label&>(node).text());
    for (int i = 0; i < node.children(); ++i)
      std::ranges::copy(names(node.child(i)), std::back_inserter(found));
    return found;
  }
};

}  // namespace

TEST_F(CampaignLists, theChaptersLeadToAllButTheNextOne) {
  UserStorylineVo& progress = model<UserModel>().userStorylineVo;
  progress.storylineMapId = 301;
  progress.storylineNowPointId = 20013;
  open(STORYLINE_SELECT);
  ASSERT_TRUE(comes("list_storyline"));
  AnyList& list = dynamic_cast<AnyList&>(*find("list_storyline"));
  ASSERT_EQ(list.count(), 2);
  const Node& rows = list.content();
  EXPECT_EQ(textOf("lb_programValue"), "41%");
  EXPECT_FALSE(rows.child(0).find("img_noOpenMask")->visible());
  EXPECT_TRUE(rows.child(1).find("img_noOpenMask")->visible());
  // The closed chapter goes first, because a tap on the open one closes this screen together with
  // its rows.
  tap(rows.child(1));
  EXPECT_TRUE(isOpen(STORYLINE_SELECT));
  EXPECT_FALSE(isOpen(STORYLINE));
  tap(rows.child(0));
  EXPECT_FALSE(isOpen(STORYLINE_SELECT));
  EXPECT_TRUE(isOpen(STORYLINE));
}

TEST_F(CampaignLists, theReportsAreAskedForOnceAndWatched) {
  open(BATTLE_REPORT);
  open(BATTLE_REPORT);
  const std::string question = encode(request(Ask::PointReports, {BattleType::Storyline, POINT}));
  const std::string heard = silence();
  // This must hold before the next line means anything: if the question were missing, find and
  // rfind would both give npos and be equal.
  EXPECT_NE(heard.find(question), heard.npos);
  EXPECT_EQ(heard.find(question), heard.rfind(question));
  EXPECT_EQ(find("img_zuizaozi"), nullptr);

  msg::PveRecordResMsg list;
  list.set_fastest(report("关羽", 1));
  // Three are sent but two are shown: 马超 is absent from the names expected below.
  for (const char* name : {"张飞", "赵云", "马超"}) list.add_lowest(report(name, 2));
  list.add_latest(report("黄忠", 3));
  answer(list);
  ASSERT_TRUE(comes("img_zuizaozi"));
  EXPECT_THAT(names(mainView()), ElementsAre("关羽", "张飞", "赵云", "黄忠"));
  EXPECT_THAT(visible({"img_icozuizao", "img_icoguanjun", "img_icoyajun"}), SizeIs(3));

  tapOn("btn_guanzhanbutton");
  EXPECT_FALSE(isOpen(BATTLE_REPORT));
  EXPECT_THAT(silence(), HasSubstr(encode(request(Ask::BattleReport, {}, {"1"}))));
  msg::BatReportResMsg fight;
  fight.set_json(TEN_ACTIONS);
  answer(fight);
  ASSERT_TRUE(comes("btn_jieguobutton"));
  tapOn("btn_jieguobutton");
  ASSERT_TRUE(comes("btn_quedingbutton"));
  tapOn("btn_quedingbutton");
  // Going through the replay to its end sends nothing to the server.
  EXPECT_EQ(silence(), "") << "nobody wants to know that it is over";
}

TEST_F(CampaignLists, aFightThatIsGoneIsToldToBeSo) {
  msg::PveRecordResMsg list;
  list.set_fastest(report("关羽", 1));
  open(BATTLE_REPORT);
  answer(list);
  ASSERT_TRUE(comes("img_zuizaozi"));
  tapOn("btn_guanzhanbutton");
  msg::ErrorResMsg no;
  no.set_errorcode(0);
  server.say(frame(no));
  EXPECT_TRUE(soon([&] { return reads(lang("battleReport_gone")); }));
}

TEST_F(CampaignLists, withoutReportsThePanelIsEmptyAndWithoutAnAnswerThereIsNone) {
  open(BATTLE_REPORT);
  // An empty message is still an answer, so the panel comes, only without icons and names.
  answer(msg::PveRecordResMsg());
  ASSERT_TRUE(comes("img_zuizaozi"));
  EXPECT_THAT(visible({"img_icozuizao", "img_icoguanjun", "img_icoyajun"}), IsEmpty());
  EXPECT_THAT(names(mainView()), IsEmpty());
  tapOn("btn_guanbibutton");

  open(BATTLE_REPORT);
  // With the 11 seconds below this makes 21 without an answer. The ping between them shows that a
  // server that still speaks does not keep the question open.
  stage.pass(10s);
  msg::PingResMsg ping;  // the server speaks, but says nothing to that
  ping.set_time(1);
  PlayedScreen::answer(ping, BY_ITSELF);
  stage.pass(11s);
  EXPECT_FALSE(isOpen(BATTLE_REPORT));
  tapOn("btn_ok");
  open(BATTLE_REPORT);
  answer(msg::PveRecordResMsg());
  EXPECT_TRUE(comes("img_zuizaozi")) << "the next try is not in vain";
}
