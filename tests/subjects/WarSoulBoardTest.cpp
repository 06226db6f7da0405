/*
 * Trains war souls on their board and checks when gains become visible. The souls' state comes in
 * through `told`; the button sends a request, and the gains in the answer fly as balls that change
 * a soul only when they land. Reading `levels()` right after an answer can therefore still give
 * the old values. The last two tests look at the curves of the flight and at the board on which a
 * curve is shaped.
 */
#include "game/growth/CurveBoard.h"
#include "game/growth/DanceSoulItem.h"
#include "game/growth/DanceSoulLvInfo.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/home.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

class WarSoulBoard : public PlayedScreen {
 protected:
  using Souls = std::vector<DanceSoulLvUp>;

  static msg::BookUpgradeResMsg told(const Souls& souls) {
    msg::BookUpgradeResMsg message;
    for (const DanceSoulLvUp& soul : souls) {
      msg::BookPro& row = *message.add_souls();
      row.set_id(soul.id);
      row.set_level(soul.level);
      row.set_exp(soul.exp);
    }
    return message;
  }
  // The souls are handled before the board opens, so they stand there from the start and nothing
  // flies. The closing `sent()` drops the requests made by opening.
  void openBoard(const Souls& souls, int battleSouls) {
    handle(told(souls));
    model<UserModel>().userVo.battleSoul = battleSouls;
    open(DANCE_SOUL);
    ASSERT_TRUE(comes("btn_xiulianbutton"));
    stage.pass(1s);
    sent();
  }
  // One number for each soul in stage order; a soul that the server has not named reads 0.
  std::string levels() {
    std::string read;
    for (DanceSoulItem* soul : all<DanceSoulItem>(stage))
      read += dynamic_cast<Label&>(*soul->find("lb_text")).text() + " ";
    return read;
  }
  // Ids begin at 1 and the list at 0.
  DanceSoulItem& soul(int id) { return *all<DanceSoulItem>(stage).at(static_cast<size_t>(id) - 1); }
};

using WarSoulPath = OnStage;

}  // namespace

TEST_F(WarSoulBoard, eachBallBringsItsOwnSoulWhatItHasGained) {
  openBoard({{1, 4, 500}, {2, 1, 40}}, 100);
  tapOn("btn_xiulianbutton");
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::TrainWarSouls, {})));
  handle(told({{1, 5, 30}, {2, 1, 90}}));
  stage.pass(500ms);
  EXPECT_EQ(levels(), "4 1 0 0 0 0 0 0 ") << "they are on their way";
  EXPECT_FALSE(sees("img_yongwh"));
  // Repeats the first two and adds soul 8 while their balls are in the air. The repeats must not
  // start new balls, and soul 8 lands later than the others.
  handle(told({{1, 5, 30}, {2, 1, 90}, {8, 1, 0}}));
  stage.pass(600ms);
  EXPECT_EQ(levels(), "5 1 0 0 0 0 0 0 ");
  EXPECT_EQ(soul(1).light(), 0) << "a new level bursts";
  EXPECT_GT(soul(2).light(), 0) << "experience gleams";
  stage.pass(1s);
  EXPECT_EQ(levels(), "5 1 0 0 0 0 0 1 ");
  EXPECT_TRUE(sees("img_yongwh"));
  EXPECT_TRUE(sees("img_1xian3"));
  EXPECT_FALSE(sees("img_2xian2"));
}

TEST_F(WarSoulBoard, gainsAddUpOverLevels) {
  openBoard({}, 0);
  EXPECT_EQ(soul(1).applyUpdate({1, 1, 40}), 40) << "nothing is needed to wake up";
  // Level 4 needs 564 exp, so from 500 there are 64 left to the next level, and with the 30 beyond
  // it the gain is 94.
  soul(1).applyUpdate({1, 4, 500});
  EXPECT_EQ(soul(1).applyUpdate({1, 5, 30}), 94);
  // This is older than what is shown and must change nothing. The next line proves it: from 30 to
  // 90 is 60, where a step back to 10 would have made it 80.
  EXPECT_EQ(soul(1).applyUpdate({1, 5, 10}), 0) << "a ball that a refresh has overtaken";
  EXPECT_EQ(soul(1).applyUpdate({1, 5, 90}), 60);
}

TEST_F(WarSoulBoard, manyGainsShowAtOnce) {
  openBoard({}, 0);
  // Three souls change in one message and are read with no time passed; the two in the first test
  // had to fly.
  handle(told({{1, 1, 5}, {2, 2, 5}, {3, 3, 5}}));
  EXPECT_EQ(levels(), "1 2 3 0 0 0 0 0 ");
}

TEST_F(WarSoulBoard, saysWhyNothingCanBeCultivated) {
  // One battle soul short of the 100 that cultivation takes.
  openBoard({}, 99);
  tapOn("btn_xiulianbutton");
  EXPECT_TRUE(isAlertOpen());
  removeAlert();
  stage.pass(500ms);

  model<UserModel>().userVo.battleSoul = 100;
  tapOn("btn_xiulianbutton");
  model<UserModel>().userVo.battleSoul = 0;  // they were on their way to a star
  // The request went out while there were enough, so the reason is looked up again when the
  // refusal comes.
  answer(msg::ErrorResMsg());
  EXPECT_EQ(question(), lang("danceSoul_noBattleSoul"));
  dismiss();
  sent();

  Souls top;
  // All eight souls at the highest level: even 5000 battle souls send no request.
  for (int id = 1; id <= 8; ++id) top.push_back({id, table<DanceSoulLvInfo>().highest().level, 0});
  handle(told(top));
  model<UserModel>().userVo.battleSoul = 5000;
  tapOn("btn_xiulianbutton");
  EXPECT_TRUE(isAlertOpen());
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(WarSoulBoard, aClosedBoardHearsNoBall) {
  openBoard({{1, 1, 0}}, 100);
  handle(told({{1, 1, 50}}));
  // The board closes while a ball is under way. Two seconds outlast the flight, so a ball that
  // still called the closed board would show itself here.
  tapOn("btn_tsbutton");
  stage.pass(2s);
  EXPECT_FALSE(isOpen(DANCE_SOUL));
  EXPECT_TRUE(isOpen(BOOK));
}

TEST_F(WarSoulPath, leadsFromTheButtonToTheSoul) {
  const CubeBezier first = DanceSoulConfigEffect().curves[0];
  // The two ends check only the outer points. At 0.5 a cubic curve is (start + 3 * first + 3 *
  // second + end) / 8, so the middle value depends on both control points as well.
  for (const auto& [t, at] : {std::pair(0.f, Point{408, 415}), std::pair(0.5f, Point{233.375, 279.125}),
                              std::pair(1.f, Point{118, 156})})
    EXPECT_LT((first.getPos(t) - at).length(), 0.001) << t;
}

TEST_F(WarSoulPath, isShapedByItsPoints) {
  // A copy, so the configured curve stays as it is; the board works on this very object, which
  // must outlive the drag.
  CubeBezier curve = DanceSoulConfigEffect().curves[1];
  stage.root().add<CurveBoard>(curve);
  press({159, 422});
  for (const Point to : {Point{165, 410}, Point{170, 400}}) {
    // A step after each move lets the stage handle it before the next one comes.
    move(to);
    stage.step();
  }
  lift({170, 400});
  stage.step();
  EXPECT_LT((curve.points[1] - Point{170, 400}).length(), 1);
}
