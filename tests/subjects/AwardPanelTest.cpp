/*
 * Opens the award panel with rewards made up by the tests, drives it with taps and stage time, and
 * checks the player's account and the screen. show hands in a reward and waitForPanel steps the
 * stage until the buttons exist; fill and list may be called only after that, since they
 * dereference what find returns. The later tests put reward lists and rows on the stage without
 * the panel, to check scrolling, clipping and taps.
 */
#include <gmock/gmock.h>

#include "engine/controls/Button.h"
#include "engine/controls/ProgressBar.h"
#include "game/award/AwardImageListUI.h"
#include "game/award/AwardList.h"
#include "game/award/RewardListPanel.h"
#include "game/award/RewardVo.h"
#include "game/core/Language.h"
#include "game/growth/BookModel.h"
#include "game/hero/HeroMaterialInfo.h"
#include "game/player/LvAndExpInfo.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Awards.h"
#include "proto/Items.h"
#include "tests/ui/WithCommonParts.h"

using namespace testing;

namespace {

class AwardPanelTest : public WithCommonParts {
 protected:
  AwardPanelTest() {
    readLanguage(readFile("config/language.xml").value_or(""));
    user.level = 1;
    model<BookModel>().currentNowId = 2;
  }
  ~AwardPanelTest() override { forgetModels(); }

  template <class Change>
  void show(Change change) {
    AwardInfo award;
    change(award);
    open(AWARD, ordinaryReward(award));
  }
  void waitForPanel() {
    // The limit of 600 steps makes a panel that never comes a failure instead of an endless loop.
    for (int steps = 0; !stage.find("btn_yuanjiantoubutton") && steps < 600; ++steps) stage.step();
    ASSERT_TRUE(sees("btn_quedingbutton"));
  }
  // The part is a picture inside the bar, so the value is read from its parent. The cast to a
  // reference throws if that parent is no ProgressBar.
  float fill(const char* part) { return dynamic_cast<ProgressBar&>(*stage.find(part)->parent()).value(); }
  // Searches the siblings of the arrow button and gives null if no list is among them, as when the
  // award is experience alone.
  AwardList* list() {
    const Node& panel = *stage.find("btn_yuanjiantoubutton")->parent();
    for (int i = 0; i < panel.children(); ++i)
      if (auto* found = dynamic_cast<AwardList*>(&panel.child(i))) return found;
    return nullptr;
  }

  UserVo& user = model<UserModel>().userVo;
};

TEST_F(AwardPanelTest, oneAfterTheOtherAndEachIsTakenOnce) {
  show([](AwardInfo& award) { award.coin = 500; });
  show([](AwardInfo& award) { award.coin = 30; });
  show([](AwardInfo& award) { award.minStone = -7; });  // nothing to show
  show([](AwardInfo& award) { award.anima = 2; });
  waitForPanel();
  // Opening credits nothing; the confirming tap does, first 500 and then 30 more.
  EXPECT_EQ(user.coin, 0);
  tapOn("btn_quedingbutton");
  EXPECT_EQ(user.coin, 500);
  waitForPanel();
  tapOn("btn_quedingbutton");
  EXPECT_EQ(user.coin, 530);
  // The negative stones get no panel to confirm, yet they are credited by now, and the next panel
  // is already that of the anima.
  EXPECT_EQ(user.minStone, -7);
  waitForPanel();
  tapOn("btn_quedingbutton");
  EXPECT_EQ(user.anima, 2);
  EXPECT_FALSE(isOpen(AWARD));
}

TEST_F(AwardPanelTest, theBarGoesOnInTheNextLevel) {
  const int need = table<LvAndExpInfo>().find(1)->exp, next = table<LvAndExpInfo>().find(2)->exp;
  // Half a level is there, and the award brings the other half and a quarter of the next, so the
  // bar runs from 0.5 past the end to 0.25.
  user.exp = need / 2;
  show([&](AwardInfo& award) { award.exp = need / 2 + next / 4; });
  waitForPanel();
  EXPECT_NEAR(fill("img_jindutiaof"), 0.5, 0.05);
  stage.pass(3s);
  EXPECT_NEAR(fill("img_jindutiaof"), 0.25, 0.01);
  EXPECT_EQ(list(), nullptr);
  EXPECT_FALSE(sees("img_zhanhunzi"));
}

TEST_F(AwardPanelTest, aStarThatCanBePaidLeadsToTheBook) {
  const int price = model<BookModel>().nextStar()->battleSoul;
  // Both sides of the limit are tried: one soul short of the price, and the price itself.
  for (const auto& [gained, leads] : {std::pair{price - 1, false}, {price, true}}) {
    show([&, gained = gained](AwardInfo& award) { award.battleSoul = gained; });
    waitForPanel();
    stage.pass(2s);
    EXPECT_EQ(sees("btn_yuanjiantoubutton"), leads) << gained;
    close(AWARD);
  }
}

TEST_F(AwardPanelTest, whatIsTooLongScrolls) {
  show([](AwardInfo& award) {
    for (int level = 1; level <= 35; ++level) award.otherItems.push_back({level, ItemType::Weapon, 1});
  });
  waitForPanel();
  ASSERT_TRUE(list());
  EXPECT_EQ(list()->data().size(), 35u);
  EXPECT_GT(list()->farthest().y, 0);
  EXPECT_LT(stage.find("btn_quedingbutton")->bounds(stage).bottom(), stage.height());
  EXPECT_GT(stage.root().add<RewardListPanel>(list()->data(), Size{318, 87}).farthest().y, 0);
}

TEST_F(AwardPanelTest, noAmountIsCutOffOrInTheWayOfATip) {
  std::vector<ItemShowVo> gains;
  for (const int amount : {46, 1500, 30'000, 270'000})
    for (const int kind : {int{AwardKind::Coin}, int{AwardKind::Exp}})
      gains.push_back(EasyGet::getAward(kind, amount));
  gains.push_back(EasyGet::getHeroMaterial(table<HeroMaterialInfo>().begin()->id, 12));
  auto& list = stage.root().add<RewardListPanel>(gains, Size{208, 400});
  stage.step();
  // The scroll bar is the list's last child, and entries must end at its left edge or before it.
  const Node &content = list.content(), &bar = list.child(list.children() - 1);
  for (int i = 0; i < content.children(); ++i) EXPECT_LE(content.child(i).bounds().right(), bar.x());

  const int before = stage.children();
  const Rect material = content.child(content.children() - 1).bounds(stage);
  // Aims 8 inside the lower right corner of the last entry, the material, where its amount must
  // not catch the tap.
  tap({material.right() - 8, material.bottom() - 8});
  EXPECT_EQ(stage.children(), before + 1) << "its tip";
}

TEST_F(AwardPanelTest, whatAFightHasBroughtCoversNoButton) {
  Node& panel = stage.root().add();
  auto& ok = panel.add<Button>("");
  ok.size(119, 38);
  ok.position(386, 166);
  // A height of 138 would reach down to 194 and cover the button, which starts at 166. The list
  // therefore gets 166 - 56 = 110.
  listRewards(panel, {EasyGet::getAward(AwardKind::Coin, 46)}, {308, 56, 274, 138});
  EXPECT_EQ(panel.child(1).bounds(), (Rect{308, 56, 274, 110}));
}

TEST_F(AwardPanelTest, anArrowLeadsToTheRestOfARow) {
  constexpr Size ROW{330, 71}, TILE{54, 54};
  const std::vector<ItemShowVo> five(5, EasyGet::getAward(AwardKind::Coin));
  auto& row = stage.root().add<AwardImageListUI>(five, ROW, TILE, 32.f);
  stage.pass(100ms);
  ASSERT_TRUE(sees("more"));
  tapOn("more");
  stage.pass(1s);
  // Five tiles with their gaps need 5 * 54 + 4 * 32 = 398, more than 330. The arrow moves the row
  // by a whole tile and gap, 86, not by the 68 that are lacking.
  EXPECT_EQ(row.scrolled(), (Point{86, 0}));
  EXPECT_FALSE(sees("more"));
  // Four tiles need 312 and fit, so no arrow is due.
  row.data({five.begin(), five.end() - 1});
  stage.pass(100ms);
  EXPECT_FALSE(sees("more"));
}

}  // namespace
