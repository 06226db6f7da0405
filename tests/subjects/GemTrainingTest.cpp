/*
 * Plays the training of a gem and the dialogs for taking talismans and gems apart. A test gives
 * the player his things, delivers the gem's state, taps buttons on the stage, and then compares
 * what was sent or feeds in an answer and reads the labels. sent() hands over what has gone out
 * since it was last called, so helpers call it to throw away the traffic of opening. Player and
 * item models are shared with the screen, so setting gold or fragments there takes effect at the
 * next tap.
 */
#include <gmock/gmock.h>

#include "game/item/ExchangeStyleView.h"
#include "game/item/TalismanQuestions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int TALISMAN = 10'001, GEM = 10'002, BRONZE = 3, OF_DEFENCE = 4;

class GemTraining : public PlayedScreen {
 protected:
  UserVo& user = model<UserModel>().userVo;

  // As the server tells it.
  static msg::JewelDescListResMsg state(int level, int exp, const std::string& effect = "2,32;8,2;",
                                        int gem = GEM) {
    // The effect holds pairs of kind and value, divided by semicolons. From "2,38;8,2;" the screen
    // shows the first pair as a defence of 38.
    msg::JewelDescListResMsg gems;
    msg::JewelResMsg& state = *gems.add_jewel();
    state.set_signalid(gem);
    state.set_level(level);
    state.set_exp(exp);
    state.set_effect(effect);
    state.set_addeffect(10);
    state.set_piece1(12);
    state.set_piece2(2);
    return gems;
  }
  // The things and the gem's state have to be there before the screen opens, as it is opened for
  // the id of that gem. The ASSERT leaves just this helper, so a test goes on after it fails.
  void openTraining(int level, int exp) {
    // The talisman is worn by the hero. The gem's place is the talisman's own id, and its position
    // there is hole 1.
    own({{TALISMAN, ItemType::Talisman, BRONZE, ROLE_HERO, TALISMAN_SLOT},
         {GEM, ItemType::Gem, OF_DEFENCE, TALISMAN, 1}});
    handle(state(level, exp));
    open(GEMSTONE_TRAIN, GEM);
    ASSERT_TRUE(comes("btn_normalTrain"));
    stage.pass(1s);
    sent();
  }
  // An alert left from before would be mistaken for the new one, so it goes first and gets time to
  // vanish. An empty string means that the tap raised none.
  std::string alertAfter(std::string_view button) {
    removeAlert();
    stage.pass(500ms);
    tapOn(button);
    stage.pass(500ms);
    return isAlertOpen() ? textOf("lb_infomation") : "";
  }
  // The result follows the order of this list and not the order in which the words appeared.
  std::vector<std::string> words() {
    std::vector<std::string> seen;
    for (const char* word : {"img_double", "img_baoji", "img_shengjizi"})
      if (sees(word)) seen.push_back(word);
    return seen;
  }
};

}  // namespace

TEST_F(GemTraining, fragmentsRaiseTheGem) {
  user.piece1 = 100;
  openTraining(1, 150);
  EXPECT_EQ(textOf("lb_currentExpTxt"), "150/160");
  tapOn("btn_normalTrain");
  EXPECT_THAT(sent(), ElementsAre("3 08 17 10 84 07 10 03 10 92 4E 10 00"));
  // The answer carries the new level and starts its experience from 0. The goal beside it changes
  // from 160 to 280 because it depends on the level.
  answer(state(2, 0, "2,38;8,2;"));
  EXPECT_EQ(textOf("lb_level"), "Lv.2");
  EXPECT_EQ(textOf("lb_addProperty") + textOf("lb_addValue"), "防御+38");
  EXPECT_EQ(textOf("lb_currentExpTxt"), "0/280");
  EXPECT_EQ(textOf("lb_addExp"), "+10");
  EXPECT_THAT(words(), IsEmpty());
}

TEST_F(GemTraining, theWordsTellWhichTrainingWasAnswered) {
  user.piece1 = user.goldCoin = 1000;
  openTraining(1, 0);
  tapOn("btn_normalTrain");
  // The number has to be taken before the second tap, as latest() would then name the gold
  // request. Both are needed to answer the two in a chosen order.
  const int32_t first = model<GameSocket>().latest();
  tapOn("btn_extremTrain");
  const int32_t second = model<GameSocket>().latest();
  // The experience rises by 20, and the word must be that of fragment training although the latest
  // tap was for gold.
  answer(state(1, 20), first);
  EXPECT_THAT(words(), ElementsAre("img_double")) << "though gold came last";
  stage.pass(2s);
  EXPECT_THAT(words(), IsEmpty());
  answer(state(1, 120), second);
  EXPECT_THAT(words(), ElementsAre("img_shengjizi"));
  stage.pass(2s);
  tapOn("btn_normalTrain");
  // The gain is counted across the level: from 120 to the 160 that level 1 needs are 40, and 10
  // more in level 2 make 50. Comparing 10 with 120 alone would look like a loss.
  answer(state(2, 10));
  EXPECT_THAT(words(), ElementsAre("img_baoji"));
  answer(state(9, 0, "1,1;", GEM + 1));
  EXPECT_EQ(textOf("lb_level"), "Lv.2") << "another gem";
}

TEST_F(GemTraining, nothingIsSentThatCannotBePaid) {
  // One short of the 100 fragments with which the first test trains; the same 99 is too little
  // gold as well.
  user.piece1 = user.goldCoin = 99;
  openTraining(1, 0);
  EXPECT_EQ(alertAfter("btn_normalTrain"), "宝石碎片不足，无法培养。");
  EXPECT_EQ(alertAfter("btn_extremTrain"), "元宝不足，请去充值。");
  answer(state(10, 0));
  EXPECT_EQ(textOf("lb_currentExpTxt"), "已达到最高等级");
  // He still has just 99 of both, so the alerts also show that the highest level is looked at
  // before the price.
  for (const char* button : {"btn_normalTrain", "btn_extremTrain"})
    EXPECT_EQ(alertAfter(button), "这颗宝石已培养到最高等级。");
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(GemTraining, whatIsTakenApartLosesLessForGold) {
  openTraining(3, 0);
  handle(state(2, 0, "1,48;", GEM + 1));
  own({{TALISMAN, ItemType::Talisman, BRONZE, ROLE_HERO, TALISMAN_SLOT},
       {GEM, ItemType::Gem, OF_DEFENCE, TALISMAN, 1},
       {GEM + 1, ItemType::Gem, 1, TALISMAN, 0}});
  model<ItemModel>().talismans.put(TALISMAN, {.signalId = TALISMAN, .scrap = 64, .digest = 7});
  bool loaded = false;
  // The dialog is opened straight on the stage and not as a module, so its layout and pictures
  // have to be loaded by hand first.
  load(stage, {layout("UITalismanExchangeSuipianPop"), pack("UIResTalismanExchangeSuipianPop")},
       [&](auto&) { loaded = true; });
  ASSERT_TRUE(soon([&] { return loaded; }));

  std::vector<int> chosen;
  // Opens the dialog afresh, compares both offers, taps a part of it and makes sure that it has
  // gone. The plain way returns 59 of 64 scrap, the way for gold the full 64; the digest is 7
  // either way.
  const auto choose = [&](const char* frame) {
    chooseExchangeStyle(stage.root(), TALISMAN, [&](int way) { chosen.push_back(way); });
    stage.pass(500ms);
    EXPECT_EQ(textOf("lb_suipian_normal") + " " + textOf("lb_jinghua_normal"), "59 7");
    EXPECT_EQ(textOf("lb_suipian_money") + " " + textOf("lb_jinghua_money"), "64 7");
    tapOn(frame);
    stage.pass(500ms);
    EXPECT_FALSE(sees("img_pic_normal"));
  };
  choose("btn_close");
  EXPECT_THAT(chosen, IsEmpty());
  choose("img_pic_normal");
  EXPECT_THAT(chosen, ElementsAre(GemWay::Plain));
  // With 9 gold the choice ends in an alert, with 10 it leads to a question. In both cases the
  // callback has not run; it waits for the confirming tap.
  user.goldCoin = 9;
  choose("img_pic_money");
  EXPECT_THAT(textOf("lb_infomation"), HasSubstr("元宝不足"));
  removeAlert();
  user.goldCoin = 10;
  choose("img_pic_money");
  EXPECT_THAT(chosen, SizeIs(1)) << "he is asked first";
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(chosen, ElementsAre(GemWay::Plain, GemWay::ForGold));
}

// A thing is named to the server by its place. The gem in the talisman takes the talisman's place
// and adds 1 and its hole 4, while the loose gem gives the bag and position 7 followed by 0. The
// third number is the way, 1 for gold.
TEST_F(GemTraining, eachThingIsTakenApartWhereItLies) {
  own({{TALISMAN, ItemType::Talisman, BRONZE, ROLE_HERO, TALISMAN_SLOT},
       {GEM, ItemType::Gem, OF_DEFENCE, TALISMAN, 4},
       {GEM + 1, ItemType::Gem, 1, Bag::Gem, 7}});
  for (const auto& [thing, way] :
       {std::pair(TALISMAN, GemWay::ForGold), {GEM, GemWay::Plain}, {GEM + 1, GemWay::Plain}})
    ask(TakeApart{thing, way});
  ask(RemoveGem{GEM});
  EXPECT_THAT(
      sent(),
      ElementsAre(asked(Ask::TakeApart, {ROLE_HERO, 3, 1, 0}), asked(Ask::TakeApart, {ROLE_HERO, 3, 0, 1, 4}),
                  asked(Ask::TakeApart, {Bag::Gem, 7, 0, 0}), asked(Ask::RemoveGem, {ROLE_HERO, 3, 4})));
}
