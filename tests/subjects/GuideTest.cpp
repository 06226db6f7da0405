#include <gmock/gmock.h>

#include "game/battle/FightModel.h"
#include "game/growth/BookModel.h"
#include "game/guide/GuidInfo.h"
#include "game/guide/GuidRemindView.h"
#include "game/guide/Guide.h"
#include "game/guide/GuideModel.h"
#include "game/item/ItemCell.h"
#include "game/item/ItemModel.h"
#include "game/main/MainIconButtonInfo.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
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
  static std::string hint() { return textOf("lb_txt"); }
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
    bool stays = false;
  };
  for (const Case& each : std::vector<Case>{{GuidActionId::StrengthenEquipment, lang("guid_btn_zhuangbei")},
                                            {GuidActionId::TrainHero, lang("guid_btn_wjbutton")},
                                            {GuidActionId::DigInQuarry, lang("guid_btn_helper")},
                                            {GuidActionId::BackToCampaign, lang("guid_btn_zhengzhan")}}) {
    tell({{each.task, 0}});
    tapOn("btn_chengzrwbutton");
    stage.pass(1s);
    EXPECT_EQ(hint(), each.hint);
    EXPECT_FALSE(find("btn_chengzrwbutton"));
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
  EXPECT_NE(hint(), lang("xinshourenwu_start"));
  close(TEACH_TASK);
  stage.pass(500ms);
  EXPECT_EQ(hint(), lang("xinshourenwu_start"));
  open(GUID_HOIST);
  ASSERT_TRUE(comes("lb_gbzx"));
  tell({{GuidActionId::StrengthenEquipment, 0}});
  close(GUID_HOIST);
  stage.pass(500ms);
  EXPECT_EQ(hint(), lang("xinshourenwu_start"));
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

// Whoever does as he is told finds below the arrow what is meant.
TEST_F(Guide, hintsPointAtWhatTheyMean) {
  constexpr int ZHOU_CANG = 1, SWORD = 4711, RING = 4712;
  meet({ROLE_HERO, ZHOU_CANG});
  own({{SWORD, ItemType::Weapon, 1, ROLE_HERO, ItemType::Weapon - 1},
       {RING, ItemType::MagicWeapon, 1, ROLE_HERO, ItemType::MagicWeapon - 1}});
  model<UserModel>().userVo.level = 10;
  model<UserModel>().userVo.prestige = 100;
  model<UserModel>().userChallengeVo.challengeMapId = 1;

  const auto pointsAt = [this](int task, const Module<>& screen, const char* tab, auto isMeant) {
    tell({{task, 0}});
    open(screen);
    EXPECT_TRUE(comes("btn_guanbibutton"));
    stage.pass(1s);
    if (tab) tapOn(tab);
    EXPECT_TRUE(comes("img_ydkuang"));
    const Node& box = *find("img_ydkuang")->parent();
    const Node& below = *box.find("img_youxia");
    const Rect arrow = (below.shown() ? below : *box.find("img_youshang")).bounds(stage);
    const bool isLeft = arrow.center().x < find("img_ydkuang")->bounds(stage).center().x;
    constexpr Point INSET{16, 10};  // of its tip, in its picture
    const Point tip{isLeft ? arrow.x + INSET.x : arrow.right() - INSET.x,
                    below.shown() ? arrow.bottom() - INSET.y : arrow.y + INSET.y};
    const Node* met = stage.hit(tip);
    while (met && !isMeant(*met)) met = met->parent();
    EXPECT_TRUE(met) << screen.name << " " << tip.x << "," << tip.y;
    close(screen);
    stage.pass(500ms);
  };
  pointsAt(GuidActionId::RaiseReputation, REPUTATION, nullptr,
           [](const Node& node) { return node.name() == "btn_shengjibutton"; });
  pointsAt(GuidActionId::RecruitHero, RECRUIT, "btn_blue",
           [](const Node& node) { return node.name() == "btn_recruit"; });
  for (const auto& [task, item] : std::map<int, int>{{GuidActionId::StrengthenEquipment, SWORD},
                                                     {GuidActionId::UpgradeMagicWeapon, RING}})
    pointsAt(task, EQUIPMENT, nullptr, [item = item](const Node& node) {
      const auto* cell = dynamic_cast<const ItemCell*>(&node);
      return cell &&
             model<ItemModel>().getCell(cell->place().containerId, cell->place().containerIndex).signalId ==
                 item;
    });
}
