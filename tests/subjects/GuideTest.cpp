#include <gmock/gmock.h>

#include "game/battle/FightModel.h"
#include "game/growth/BookModel.h"
#include "game/guide/GuidInfo.h"
#include "game/guide/GuidRemindView.h"
#include "game/guide/Guide.h"
#include "game/guide/GuideModel.h"
#include "game/main/MainIconButtonInfo.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/Buildings.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "proto/connection.pb.h"
#include "proto/home.pb.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

struct Quest {
  int id, steps;
};

class Guide : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    followGuide();
    for (const auto& button : table<MainIconButtonInfo>()) functions().push_back(button.id);
    open(HOME);
    ASSERT_TRUE(comes("btn_open"));
    stage.pass(1s);
    sent();
  }
  static std::vector<int>& functions() { return model<UserModel>().userVo.openMainIconButtonIds; }

  void tell(const std::vector<Quest>& quests) {
    msg::GuideResMsg list;
    for (const Quest& quest : quests) {
      msg::Quest& told = *list.add_quests();
      told.set_questid(quest.id);
      told.set_actionid(quest.id);
      told.set_nowcount(quest.steps);
    }
    answer(list);
    stage.pass(600ms);
  }

  // Until he says so. The answer to it is that it can't be, so that the next lesson finds nothing changed.
  bool obeysUntil(const std::string& wish) {
    constexpr int PATIENCE = 8;
    std::vector<std::string> said;
    for (int taps = 0; taps < PATIENCE && !std::ranges::count(said, wish); ++taps) {
      if (hint().empty()) return false;
      obey();
      stage.pass(1200ms);
      std::ranges::copy(sent(), std::back_inserter(said));
    }
    msg::ErrorResMsg no;
    no.set_errorcode(0);
    answer(no);
    return std::ranges::count(said, wish) > 0;
  }
};

}  // namespace

TEST_F(Guide, offersTheFirstTaskThatRunsAndThenTheLastOneDone) {
  tell({{GuidActionId::LightBookStar, 1}, {GuidActionId::DigInQuarry, 0}, {GuidActionId::FightInArena, 0}});
  EXPECT_TRUE(sees("btn_chengzrwbutton"));
  EXPECT_EQ(taskToOffer()->id, GuidActionId::DigInQuarry);

  tell({{GuidActionId::LightBookStar, 1}, {GuidActionId::DigInQuarry, 1}});
  EXPECT_EQ(taskToOffer()->id, GuidActionId::DigInQuarry);
  tapOn("btn_lingqujianglibutton");
  ASSERT_TRUE(comes("btn_lqjlhbutton"));
  stage.pass(500ms);
  tapOn("btn_lqjlhbutton");  // of the first in the list
  tapOn("btn_lqjlhbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 26 10 04")) << "once";

  tell({});
  EXPECT_FALSE(isOpen(TEACH_TASK));
  EXPECT_FALSE(find("btn_lingqujianglibutton"));
}

TEST_F(Guide, pointsAtTheWayToATask) {
  struct Case {
    int task;
    std::string hint;
  };
  for (const Case& each : std::vector<Case>{{GuidActionId::StrengthenEquipment, "guid_btn_zhuangbei"},
                                            {GuidActionId::TrainHero, "guid_btn_wjbutton"},
                                            {GuidActionId::DigInQuarry, "guid_btn_helper"},
                                            {GuidActionId::BackToCampaign, "guid_btn_zhengzhan"}}) {
    tell({{each.task, 0}});
    tapOn("btn_chengzrwbutton");
    stage.pass(500ms);
    EXPECT_EQ(hint(), lang(each.hint));
    EXPECT_FALSE(sees("btn_chengzrwbutton"));
  }

  for (const char* button : {"btn_hufu", "btn_home"})
    std::erase(functions(), getMainIconButtonInfoByButtonName(button)->id);
  emit(UserLoginDataOk{});
  tell({{GuidActionId::TrainGem, 0}});
  tapOn("btn_chengzrwbutton");
  EXPECT_TRUE(sees("btn_chengzrwbutton")) << "nothing leads there";
}

TEST_F(Guide, aTaskThatWasDoneOffersItsRewardWhenItsScreenCloses) {
  tell({{GuidActionId::LightBookStar, 0}});
  carryTask(GuidActionId::LightBookStar);
  open(BOOK);
  ASSERT_TRUE(comes("btn_guanbibutton"));
  tell({{GuidActionId::LightBookStar, 1}});
  close(BOOK);
  stage.step();
  EXPECT_TRUE(isOpen(TEACH_TASK));
  EXPECT_EQ(model<GuideModel>().currentGuidId, -1);
}

TEST_F(Guide, aRewardFloatsByWithoutAnotherPanel) {
  tell({{GuidActionId::LightBookStar, 1}});
  tapOn("btn_lingqujianglibutton");
  ASSERT_TRUE(comes("btn_lqjlhbutton"));
  tapOn("btn_lqjlhbutton");
  tell({});
  EXPECT_FALSE(isOpen(TEACH_TASK) || isOpen(REWARD));
  EXPECT_TRUE(reads("+2000"));
  stage.pass(2s);
  EXPECT_FALSE(reads("+2000"));
}

TEST_F(Guide, theNextTaskIsPointedAtWhenThePanelsHaveClosed) {
  tell({{GuidActionId::LightBookStar, 1}});
  tapOn("btn_lingqujianglibutton");
  ASSERT_TRUE(comes("btn_lqjlhbutton"));
  tell({{GuidActionId::LightBookStar, 1}, {GuidActionId::StrengthenEquipment, 0}});
  EXPECT_FALSE(hintInSight());
  close(TEACH_TASK);
  EXPECT_EQ(hint(), lang("xinshourenwu_start"));
  open(GUID_HOIST);
  ASSERT_TRUE(comes("lb_gbzx"));
  tell({{GuidActionId::StrengthenEquipment, 0}});
  EXPECT_FALSE(hintInSight());
  close(GUID_HOIST);
  EXPECT_EQ(hint(), lang("xinshourenwu_start"));
}

TEST_F(Guide, aLoginLeavesTheWayToATaskInSight) {
  tell({{GuidActionId::StrengthenEquipment, 0}});
  tapOn("btn_chengzrwbutton");
  tell({{GuidActionId::StrengthenEquipment, 0}});  // as at each login
  EXPECT_EQ(hint(), lang("guid_btn_zhuangbei"));
}

TEST_F(Guide, remindsOfWhatIsLackingAfterALostFight) {
  struct Case {
    int point, battleType;
    bool canLight;
    std::string reminder;  // "" none, "all" the panel with all there is
  };
  std::string reminder;
  const Owner listener;
  on<OpenRemind>(listener, [&](const OpenRemind& remind) { reminder = std::to_string(int(remind.type)); });
  const std::string star = std::to_string(int(GuidRemindType::LightBookStar));
  for (const Case& lost : std::vector<Case>{{20008, BattleType::Storyline, true, star},
                                            {20008, BattleType::Storyline, false, ""},
                                            {20005, BattleType::Storyline, true, "all"},
                                            {20008, BattleType::Arena, true, "all"},
                                            {20005, BattleType::BoardPoint, true, ""}}) {
    model<UserModel>().userStorylineVo.storylineNowPointId = lost.point;
    model<UserModel>().userVo.battleSoul = lost.canLight ? 100000 : 0;
    model<BookModel>().currentNowId = table<BookInfo>().begin()->id;
    reminder.clear();
    emit(BattleLeft{.battleType = lost.battleType});
    if (isOpen(GUID_HOIST)) reminder = "all";
    close(GUID_HOIST);
    EXPECT_EQ(reminder, lost.reminder) << lost.point << " " << lost.battleType;
  }
  emit(BattleLeft{.battleType = BattleType::Arena, .isReport = true});
  EXPECT_FALSE(isOpen(GUID_HOIST)) << "only looked at again";
}

TEST_F(Guide, whoeverChoosesNothingIsRemindedOfWhatIsLackingWhereHeStands) {
  model<UserModel>().userStorylineVo.storylineNowPointId = 20008;
  model<UserModel>().userVo.battleSoul = 100'000;
  model<BookModel>().currentNowId = table<BookInfo>().begin()->id;
  for (const char* button : {"btn_tianshu", "btn_guanbibutton"}) {
    emit(OpenHoist{});
    emit(BattleLeft{.battleType = BattleType::Storyline});
    ASSERT_TRUE(comes("lb_gbzx"));
    Node& panel = *find("lb_gbzx")->parent();
    tap(*panel.find(button));
    close(BOOK);
  }
  EXPECT_TRUE(comes("img_jhtszi"));
  EXPECT_EQ(all<GuidRemindView>(stage).size(), 1);
}
