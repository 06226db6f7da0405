/*
 * Plays the talisman screen, where heroes wear talismans whose holes take gems, and checks the
 * requests that dragging, tapping and confirming produce. The helpers come in two groups: those
 * that read what the player sees, such as cells, holes and labels, and those that speak for the
 * server. Things move only when the server answers, so a typical test carries something, compares
 * the request and then feeds in the move. Places count from zero in requests and answers, but
 * holes are numbered from one on the screen: place 2 in a talisman is hole 3.
 */
#include <gmock/gmock.h>

#include "game/core/Language.h"
#include "game/guide/GuideModel.h"
#include "game/item/Bags.h"
#include "game/item/HufuListItemRender.h"
#include "game/item/TalismanGemstoneBtnsView.h"
#include "game/item/TalismanModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/connection.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

// Tests that fill the bag number their gems from GEM upwards, so GEM + 1 is the same id as BETTER;
// they do without BETTER.
constexpr int TALLY = 10'001, OTHER = 10'002, GEM = 10'011, BETTER = 10'012, ZHOU_CANG = 1;
enum { Stone = 2, Bronze = 3, Iron = 4, Gold = 6 };  // talismans of 3, 4, 5 and 7 holes
// Gems and their holes
enum { RedFirst = 1, RedSecond = 4, RedThird = 7, RedFifth = 13, JadeThird = 31, Crystal = 49 };

class TalismanScreen : public PlayedScreen {
 protected:
  void openTalismans(std::optional<int> hero = {}) {
    open(HUFU, hero);
    ASSERT_TRUE(comes("con_heroTalisman"));
    stage.pass(1s);
    // Forgets what opening has sent, so that the first check of a test sees only its own requests.
    sent();
  }

  // ---- What the player sees
  HufuListItemRender& cell(int index) {
    // Looks a cell up by its index in the bag, not by its position on the screen. A cell that is
    // scrolled out of sight counts as missing and throws, which some tests use to prove that the
    // list has moved. Call it again after scrolling rather than keep the reference.
    for (auto* each : all<HufuListItemRender>(stage))
      if (each->visible() && each->place().containerIndex == index) return *each;
    throw std::out_of_range("no cell " + std::to_string(index));
  }
  // The holes are nodes named by their numbers. Searching inside con_heroTalisman first keeps
  // other nodes with such names out.
  static Node& ring() { return *find("con_heroTalisman")->find("1")->parent(); }
  // Counts from 1 to GemstoneView::HOLES.
  static GemstoneView& hole(int number) {
    return dynamic_cast<GemstoneView&>(*ring().find(std::to_string(number)));
  }
  // Lists the holes in order, with -1 for one without a gem.
  static std::vector<int> gemsInHoles() {
    std::vector<int> gems;
    for (int number = 1; number <= GemstoneView::HOLES; ++number)
      gems.push_back(hole(number).place().signalId);
    return gems;
  }
  // A hole counts as open when it can be touched, so a hero without a talisman has none.
  static int openHoles() {
    int open = 0;
    for (int number = 1; number <= GemstoneView::HOLES; ++number) open += hole(number).touchable();
    return open;
  }
  // Each label's text, green ones with a mark.
  std::vector<std::string> lines() {
    std::vector<std::string> texts;
    // The mark lets one list compare wording and colour together: "攻击+60" is an effect at rest,
    // "*攻击+60" the same one at work.
    for (const Label* label : all<Label>(ring()))
      texts.push_back((label->style().color == Color(0x41F015) ? "*" : "") + label->text());
    return texts;
  }
  HeroListItemRender& row(int index) {
    std::vector<HeroListItemRender*> rows = all<HeroListItemRender>(stage);
    // Sorted by height on the stage, so that 0 is the top row whatever the order of the nodes.
    std::ranges::sort(rows, {}, [this](const Node* each) { return each->bounds(stage).y; });
    return *rows.at(static_cast<size_t>(index));
  }

  // ---- What the server says
  static void describe(int talisman, const std::string& effect) {
    // An effect is a group of four numbers closed by a semicolon. In "1,160,0,222;" the 1 is shown
    // as attack, 160 is the amount, 0 means not active yet, and the digits of 222 are read one by
    // one as 2, 2 and 2.
    msg::ProtectItemDescListResMsg list;
    msg::ProtectItemDescResMsg& state = *list.add_protectitemdesc();
    state.set_signalid(talisman);
    state.set_effect(effect);
    state.set_jeweleffect("");
    // Sets the four remaining numbers to zero through pointers to their setters.
    for (const auto set :
         {&msg::ProtectItemDescResMsg::set_piece1, &msg::ProtectItemDescResMsg::set_piece2,
          &msg::ProtectItemDescResMsg::set_jewelcount, &msg::ProtectItemDescResMsg::set_jewelcolor})
      (state.*set)(0);
    handle(list);
  }
  // Level 1 stands for an untrained gem. From level 2 on, taking it apart leads to a choice
  // between two ways.
  static void train(int gem, int level) {
    msg::JewelDescListResMsg list;
    msg::JewelResMsg& state = *list.add_jewel();
    state.set_signalid(gem);
    state.set_effect("1,20;");
    state.set_level(level);
    state.set_exp(0);
    state.set_addeffect(10);
    state.set_piece1(40);
    state.set_piece2(5);
    handle(list);
  }
  void has(int gold) {
    model<UserModel>().userVo.goldCoin = gold;
    emit(UserBaseDataChange{});
  }
  void agree(const char* button = "btn_quedingbutton") {
    stage.pass(500ms);
    ASSERT_TRUE(isAlertOpen());
    // Every question answered through this helper thereby also proves that nothing was sent before
    // the player agreed.
    EXPECT_THAT(sent(), IsEmpty());
    tapOn(button);
    stage.pass(500ms);
  }
};

}  // namespace

TEST_F(TalismanScreen, aTalismanFromTheBagIsPutOnAndOpensItsHoles) {
  meet({ROLE_HERO, ZHOU_CANG});
  own({{TALLY, ItemType::Talisman, Bronze, Bag::Talisman}});
  describe(TALLY, "1,60,0,100;1,160,0,222;");
  openTalismans();
  EXPECT_EQ(openHoles(), 0);
  EXPECT_THAT(lines(), IsEmpty());
  EXPECT_THROW(cell(12), std::out_of_range) << "even an empty bag has twelve cells";
  // The screen opens on the gems, so the bag has to be switched before a talisman can be picked
  // up.
  tapOn("btn_talisman");
  // Dropping on a hero's row is enough: the request itself names slot 3, where talismans are worn.
  carry(cell(0), middle(row(0)));
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::MoveItem, {Bag::Talisman, 0, ROLE_HERO, 3})));
  EXPECT_EQ(openHoles(), 0) << "the server has not decided";
  answer(moved(TALLY, ROLE_HERO, 3));
  EXPECT_EQ(openHoles(), 4);
  // Three gem counts come first, then five labels for each effect: the amount, its state and the
  // three digits. 100 gives 1, 0, 0.
  EXPECT_THAT(lines(), ElementsAre("*x0", "*x0", "*x0", "攻击+60", "未激活", "1", "0", "0", "攻击+160",
                                   "未激活", "2", "2", "2"));
  // This child of the ring is the talisman itself, not a gem, as the request for slot 3 shows.
  carry(hole(1).parent()->child(2), middle(cell(5)));
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::MoveItem, {ROLE_HERO, 3, Bag::Talisman, 5, 1})));
}

TEST_F(TalismanScreen, everyGemFindsItsOwnHole) {
  meet({ROLE_HERO});
  own({{TALLY, ItemType::Talisman, Bronze, ROLE_HERO, 3},
       {GEM, ItemType::Gem, RedThird, Bag::Gem, 7},
       {BETTER, ItemType::Gem, RedFifth, Bag::Gem, 8}});
  describe(TALLY, "1,60,0,100;");
  openTalismans();
  // Bronze has four holes, and a gem for the fifth finds no place whichever hole it is dropped on.
  carry(cell(8), middle(hole(1)));
  EXPECT_THAT(sent(), IsEmpty()) << "a fifth hole is what it needs";
  carry(cell(7), middle(hole(1)));
  // The request names the talisman but no hole. The gem was dropped on hole 1, and the answer puts
  // it into place 2, its own third hole.
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::SetGem, {Bag::Gem, 7, ROLE_HERO, 3, 0})));
  answer(moved(GEM, TALLY, 2));
  // The third number turns from 0 to 1, which makes the lines of this effect green.
  describe(TALLY, "1,60,1,100;");
  EXPECT_THAT(gemsInHoles(), ElementsAre(-1, -1, GEM, -1, -1, -1, -1, -1));
  EXPECT_THAT(lines(), ElementsAre("*x1", "*x0", "*x0", "*攻击+60", "*已激活", "*1", "*0", "*0"));
  EXPECT_TRUE(cell(7).isEmpty());
}

TEST_F(TalismanScreen, anEmptyTalismanWithRoomTakesOverTheGemsOfTheOld) {
  struct Case {
    int dropped;
    bool asks;
  };
  // The old talisman has four holes. Five or four are room enough and lead to the question; three
  // are not, although the only gem sits in the first hole and would fit.
  for (const auto& [dropped, asks] : {Case{Iron, true}, Case{Bronze, true}, Case{Stone, false}}) {
    meet({ROLE_HERO});
    own({{TALLY, ItemType::Talisman, Bronze, ROLE_HERO, 3},
         {GEM, ItemType::Gem, RedFirst, TALLY, 0},
         {OTHER, ItemType::Talisman, dropped, Bag::Talisman, 0}});
    openTalismans();
    tapOn("btn_talisman");
    carry(cell(0), middle(ring()));
    if (asks) agree();
    EXPECT_THAT(sent(), ElementsAre(asked(asks ? Ask::ReplaceTalisman : Ask::MoveItem,
                                          {Bag::Talisman, 0, ROLE_HERO, 3})))
        << dropped;
    // The answer is one message with all moves: the new talisman to the hero, the old one to the
    // bag and, only after a question, the gem into the new one. Otherwise the gem stays in the old
    // talisman and hole 1 ends up empty.
    msg::ItemMoveResMsg swap = moved(OTHER, ROLE_HERO, 3);
    *swap.add_itemmove() = moved(TALLY, Bag::Talisman, 0).itemmove(0);
    if (asks) *swap.add_itemmove() = moved(GEM, OTHER, 0).itemmove(0);
    answer(swap);
    EXPECT_EQ(gemsInHoles()[0], asks ? GEM : -1);
    close(HUFU);
    stage.pass(1s);
  }
}

TEST_F(TalismanScreen, aGemComesOffForGoldAfterTwoQuestions) {
  meet({ROLE_HERO});
  own({{TALLY, ItemType::Talisman, Bronze, ROLE_HERO, 3}, {GEM, ItemType::Gem, RedThird, TALLY, 2}});
  openTalismans();
  // Taking a gem off costs 10 gold, so 9 leads from the first question to an alert and no request.
  has(9);
  carry(hole(3), middle(cell(4)));
  agree();
  EXPECT_TRUE(isAlertOpen()) << "he is too poor";
  removeAlert();
  stage.pass(500ms);
  EXPECT_THAT(sent(), IsEmpty());

  has(10);
  EXPECT_NE(hole(3).cursor(), "") << "it looks as if it can be chosen";
  EXPECT_EQ(hole(1).cursor(), "");
  tap(hole(3));
  tapOn("btn_peiyangbutton");
  EXPECT_TRUE(isOpen(GEMSTONE_TRAIN));
  close(GEMSTONE_TRAIN);
  stage.pass(500ms);
  carry(hole(3), middle(cell(4)));
  agree();
  // The second question has a button of its own. The request may leave only after both.
  agree("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 16 10 84 07 10 03 10 02"));
  answer(moved(GEM, Bag::Gem, 0));
  EXPECT_THAT(gemsInHoles(), Each(-1));
  // The gem chosen earlier is in the bag now, so the training button has to forget the choice and
  // ask instead of opening the training.
  tapOn("btn_peiyangbutton");
  stage.pass(500ms);
  EXPECT_TRUE(isAlertOpen()) << "nobody wears the gem that was chosen";
}

TEST_F(TalismanScreen, nothingDearIsTakenApartUnasked) {
  meet({ROLE_HERO});
  own({{TALLY, ItemType::Talisman, Bronze, ROLE_HERO, 3},
       {GEM, ItemType::Gem, RedThird, TALLY, 2},
       {10'020, ItemType::Gem, RedFirst, Bag::Gem, 0},
       {10'021, ItemType::Gem, Crystal, Bag::Gem, 1},
       {10'022, ItemType::Gem, RedFirst, Bag::Gem, 2}});
  for (const int gem : {GEM, 10'020, 10'021}) train(gem, 1);
  train(10'022, 3);
  openTalismans();
  const Point furnace = middle(*find("btn_factory"));
  // A plain untrained gem goes without a question, and the refusal that follows must leave it in
  // its cell.
  carry(cell(0), furnace);
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::TakeApart, {Bag::Gem, 0, 0, 0})));
  msg::ErrorResMsg no;
  no.set_errorcode(0);
  answer(no);
  EXPECT_FALSE(cell(0).isEmpty()) << "it is still his";

  carry(cell(1), furnace);
  // The crystal is untrained too, but it is dear enough to be asked about.
  agree();
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::TakeApart, {Bag::Gem, 1, 0, 0})));
  carry(cell(2), furnace);
  stage.pass(500ms);
  EXPECT_TRUE(sees("lb_suipian_normal")) << "a trained one goes in one of two ways";
  EXPECT_THAT(sent(), IsEmpty());
  tapOn("btn_close");
  stage.pass(500ms);

  carry(hole(3), furnace);
  // A worn gem is named by its wearer and slot 3; the final 2 is the place of hole 3.
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::TakeApart, {ROLE_HERO, 3, 0, 1, 2})));
}

// The server melts whatever lies in the cell that it is told.
TEST_F(TalismanScreen, nothingIsCarriedOffAsLongAsSomethingIsOnItsWay) {
  meet({ROLE_HERO});
  own({{TALLY, ItemType::Talisman, Bronze, ROLE_HERO, 3},
       {GEM, ItemType::Gem, RedThird, Bag::Gem, 0},
       {BETTER, ItemType::Gem, JadeThird, Bag::Gem, 1}});
  for (const int gem : {GEM, BETTER}) train(gem, 1);
  openTalismans();
  // Both gems belong in the third hole, which matters further down when one of them is already
  // set.
  carry(cell(0), middle(cell(1)));
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::MoveItem, {Bag::Gem, 0, Bag::Gem, 1})));
  const Point furnace = middle(*find("btn_factory"));
  // The screen still shows BETTER in cell 1, but once the server has carried out the move GEM lies
  // there. A request for cell 1 would melt the wrong gem.
  carry(cell(1), furnace);
  EXPECT_THAT(sent(), IsEmpty()) << "another gem lies there by now";
  msg::ItemMoveResMsg swap = moved(GEM, Bag::Gem, 1);
  *swap.add_itemmove() = moved(BETTER, Bag::Gem, 0).itemmove(0);
  answer(swap);

  carry(cell(1), middle(hole(1)));
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::SetGem, {Bag::Gem, 1, ROLE_HERO, 3, 0})));
  // The hole still looks empty because the first gem is unanswered. Only after the answer can the
  // screen see that it is taken and put the question.
  carry(cell(0), middle(hole(1)));
  EXPECT_THAT(sent(), IsEmpty()) << "it would melt the first one";
  answer(moved(GEM, TALLY, 2));
  carry(cell(0), middle(hole(1)));
  EXPECT_NE(question(), "");
}

TEST_F(TalismanScreen, aTalismanThatCostsGoldIsNotMeltedUnasked) {
  meet({ROLE_HERO});
  own({{TALLY, ItemType::Talisman, Bronze, Bag::Talisman, 0},
       {OTHER, ItemType::Talisman, Gold, Bag::Talisman, 1}});
  for (const int talisman : {TALLY, OTHER}) describe(talisman, "");
  openTalismans();
  tapOn("btn_talisman");
  const Point furnace = middle(*find("btn_factory"));
  carry(cell(0), furnace);
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::TakeApart, {Bag::Talisman, 0, 0, 0})));
  msg::ErrorResMsg no;
  // The refusal closes the first request. While it was open, the next talisman could not be
  // carried off.
  no.set_errorcode(0);
  answer(no);
  carry(cell(1), furnace);
  agree();
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::TakeApart, {Bag::Talisman, 1, 0, 0})));
}

TEST_F(TalismanScreen, whatIsInTheHoleIsTakenApartAsThePlayerChooses) {
  meet({ROLE_HERO});
  own({{TALLY, ItemType::Talisman, Bronze, ROLE_HERO, 3},
       {GEM, ItemType::Gem, RedThird, TALLY, 2},
       {BETTER, ItemType::Gem, JadeThird, Bag::Gem, 0}});
  train(GEM, 1);
  openTalismans();
  // Dropped on hole 4, but it is the third hole that counts, so the question names the gem lying
  // there.
  carry(cell(0), middle(hole(4)));
  stage.pass(500ms);
  EXPECT_EQ(textOf("lb_infomation"), "换上赤焰玑玉，孔里的赤焰玑石会被拆解，是否替换？");
  agree();
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::SetGem, {Bag::Gem, 0, ROLE_HERO, 3, 0})));
  msg::ErrorResMsg no;
  no.set_errorcode(0);
  answer(no);
  // Now the gem in the hole is trained. Agreeing to the exchange is not enough: the choice of how
  // to take it apart comes next, and nothing is sent before that.
  train(GEM, 2);
  carry(cell(0), middle(hole(4)));
  agree();
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_TRUE(sees("lb_suipian_normal"));
}

TEST_F(TalismanScreen, theBagShowsItsLastGemAndARestingFingerLiftsOne) {
  std::vector<Owned> gems;
  for (int i = 0; i < BagSize::Gem; ++i) gems.push_back({GEM + i, ItemType::Gem, RedFirst, Bag::Gem, i});
  meet({ROLE_HERO});
  own(gems);
  openTalismans();
  Point at = middle(cell(4));
  press(at);
  // Twenty moves of 6, one for each step, drag the list up by 120. A finger that moves at once
  // scrolls, whereas one that rests first lifts a gem.
  for (int i = 0; i < 20; ++i, stage.step()) move(at = at - Point{0, 6});
  lift(at);
  stage.pass(2s);
  EXPECT_THROW(cell(0), std::out_of_range) << "it has scrolled";
  stage.roll(200, middle(cell(12)));
  stage.pass(3s);
  EXPECT_FALSE(cell(119).isEmpty());
  carry(cell(119), middle(cell(118)));
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::MoveItem, {Bag::Gem, 119, Bag::Gem, 118})));
}

TEST_F(TalismanScreen, theSelectedHeroStaysUntilHeLeavesTheSquad) {
  meet({ZHOU_CANG, ROLE_HERO});
  own({{TALLY, ItemType::Talisman, Iron, ZHOU_CANG, 3}, {OTHER, ItemType::Talisman, Stone, ROLE_HERO, 3}});
  openTalismans(ZHOU_CANG);
  EXPECT_EQ(openHoles(), 5);
  // The main hero has the top row although he was met second: three holes are his Stone talisman,
  // five are Zhou Cang's Iron one.
  tap(row(0));
  EXPECT_EQ(openHoles(), 3);
  tap(row(1));
  close(HUFU);
  stage.pass(1s);
  openTalismans();
  EXPECT_EQ(openHoles(), 5);
  close(HUFU);
  stage.pass(1s);
  // After this login the squad comes without Zhou Cang, so the remembered choice must give way to
  // the main hero.
  model<UserModel>().loginOk();
  meet({ROLE_HERO});
  openTalismans();
  EXPECT_EQ(openHoles(), 3);
}

TEST_F(TalismanScreen, aLessonTurnsToSomebodyWhoWearsWhatItIsAbout) {
  meet({ROLE_HERO, ZHOU_CANG});
  own({{TALLY, ItemType::Talisman, Stone, ZHOU_CANG, 3},
       {BETTER, ItemType::Gem, RedFifth, Bag::Gem, 0},
       {GEM, ItemType::Gem, RedFirst, Bag::Gem, 1}});
  model<GuideModel>().setGuidArr({{.questId = GuidActionId::SetGems, .actionId = GuidActionId::SetGems}});
  openTalismans();
  // No hero was asked for. Three holes mean that the lesson turned to Zhou Cang, as the main hero
  // wears no talisman.
  EXPECT_EQ(openHoles(), 3);
  EXPECT_EQ(hint(), lang("guidbtnhufu3"));
  // Cell 0 holds a gem for the fifth hole, which is no use with three holes; the lesson can be
  // done only with cell 1.
  carry(cell(1), middle(hole(1)));
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::SetGem, {Bag::Gem, 1, ZHOU_CANG, 3, 0})));
}

TEST_F(TalismanScreen, aLessonShowsAGemThatLiesOutOfSight) {
  constexpr int FAR = 40;
  std::vector<Owned> things = {{TALLY, ItemType::Talisman, Stone, ROLE_HERO, 3}};
  // Forty gems that do not fit a talisman of three holes push the only fitting one out of sight.
  for (int i = 0; i < FAR; ++i) things.push_back({GEM + i, ItemType::Gem, RedFifth, Bag::Gem, i});
  things.push_back({GEM + FAR, ItemType::Gem, RedFirst, Bag::Gem, FAR});
  meet({ROLE_HERO});
  own(things);
  model<GuideModel>().setGuidArr({{.questId = GuidActionId::SetGems, .actionId = GuidActionId::SetGems}});
  openTalismans();
  EXPECT_EQ(hint(), lang("guidbtnhufu3"));
  // cell throws for anything out of view, so this line passes only if the lesson itself has
  // scrolled to the gem.
  carry(cell(FAR), middle(ring()));
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::SetGem, {Bag::Gem, FAR, ROLE_HERO, 3, 0})));
}

TEST_F(TalismanScreen, aLessonInTrainingTurnsToAGemOnceAndThenLetsThePlayerLookAround) {
  meet({ROLE_HERO, ZHOU_CANG});
  own({{TALLY, ItemType::Talisman, Stone, ZHOU_CANG, 3}, {GEM, ItemType::Gem, RedFirst, TALLY, 0}});
  model<GuideModel>().setGuidArr({{.questId = GuidActionId::TrainGem, .actionId = GuidActionId::TrainGem}});
  openTalismans();
  EXPECT_EQ(hint(), lang("guidbtnhufu6"));
  // The lesson brought up Zhou Cang when the screen opened. It must not pull the player back when
  // he looks at somebody else.
  tap(row(0));
  EXPECT_EQ(openHoles(), 0) << "he has no talisman";
  tap(row(1));
  tap(hole(1));
  EXPECT_EQ(hint(), lang("guidbtnhufu7"));
}

TEST_F(TalismanScreen, aLessonInSettingGemsGoesOnWhenATalismanIsWorn) {
  meet({ROLE_HERO, ZHOU_CANG});
  own({{TALLY, ItemType::Talisman, Stone, Bag::Talisman}, {GEM, ItemType::Gem, RedFirst, Bag::Gem}});
  const GuidVo lesson{.questId = GuidActionId::SetGems, .actionId = GuidActionId::SetGems};
  model<GuideModel>().setGuidArr({lesson});
  openTalismans();
  EXPECT_EQ(hint(), lang("guidbtnhufu1")) << "there is no hole yet";
  carry(cell(0), middle(row(0)));
  answer(moved(TALLY, ROLE_HERO, 3));
  EXPECT_EQ(hint(), lang("guidbtnhufu3"));
  // He turns to the hero without a talisman. When the list of lessons changes, the one about gems
  // is still in it but must not take him back to the wearer, so no holes stay open.
  tap(row(1));
  model<GuideModel>().setGuidArr(
      {lesson, {.questId = GuidActionId::DigInQuarry, .actionId = GuidActionId::DigInQuarry}});
  EXPECT_EQ(openHoles(), 0) << "another lesson's news leave him whom he looks at";
}

TEST_F(TalismanScreen, theTipOfAGemStaysUnderTheFingerWhateverIsAnswered) {
  meet({ROLE_HERO});
  own({{TALLY, ItemType::Talisman, Bronze, ROLE_HERO, 3}, {GEM, ItemType::Gem, RedThird, TALLY, 2}});
  train(GEM, 1);
  openTalismans();
  // The finger stays down until the end of the test, because the tip shows only as long as it
  // rests there.
  press(middle(hole(3)));
  stage.pass(500ms);
  ASSERT_TRUE(reads(lang("talisman_title_exchange")));
  describe(TALLY, "1,60,1,100;");
  train(GEM, 2);
  stage.pass(100ms);
  EXPECT_TRUE(reads(lang("talisman_title_exchange")));
  lift(middle(hole(3)));
}

TEST_F(TalismanScreen, aWornTalismanSwapsWithNothingThatIsOutOfSight) {
  meet({ROLE_HERO});
  own({{TALLY, ItemType::Talisman, Bronze, ROLE_HERO, 3},
       {OTHER, ItemType::Talisman, Stone, Bag::Talisman, 0}});
  openTalismans();
  ASSERT_EQ(cell(0).place().containerId, Bag::Gem);
  // The cell under the finger belongs to the gem bag, while talisman cell 0 is taken by OTHER. The
  // request has to name 1, the first free cell, or the two talismans would be swapped unseen.
  carry(hole(1).parent()->child(2), middle(cell(0)));
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::MoveItem, {ROLE_HERO, 3, Bag::Talisman, 1, 1})));
}

TEST_F(TalismanScreen, theHoleOfAGemIsLitAsLongAsItIsCarried) {
  meet({ROLE_HERO});
  own({{TALLY, ItemType::Talisman, Bronze, ROLE_HERO, 3}, {GEM, ItemType::Gem, RedSecond, Bag::Gem, 0}});
  openTalismans();
  std::vector<int> lit;
  // Declared after the list that its handler fills, so it is destroyed first.
  const Owner listener;
  on<ShowLightState>(listener, [&](const ShowLightState& light) { lit.push_back(light.place); });
  carry(cell(0), middle(hole(3)));
  // Picking the gem up lights hole 2, where it belongs, although it is carried to hole 3; dropping
  // it sends 0, which puts the light out.
  EXPECT_THAT(lit, ElementsAre(2, 0));
}

TEST_F(TalismanScreen, anAnswerLeavesWhatIsCarriedOnTheFinger) {
  meet({ROLE_HERO});
  own({{TALLY, ItemType::Talisman, Bronze, ROLE_HERO, 3},
       {GEM, ItemType::Gem, RedSecond, Bag::Gem, 0},
       {BETTER, ItemType::Gem, RedThird, Bag::Gem, 1}});
  openTalismans();
  const Point from = middle(cell(0)), to = middle(hole(5));
  press(from);
  stage.pass(200ms);
  // Carried by hand instead of with carry, so that answers can arrive while the gem is in the air.
  // The rest of 200 ms lifts it, and the small first move starts the way.
  for (const Point at : {from + Point{1, 0}, to}) {
    move(at);
    stage.step();
  }
  answer(moved(BETTER, TALLY, 2));
  answer(moved(GEM, Bag::Gem, 4));
  lift(to);
  stage.step();
  // The gem was picked up in cell 0 but has been moved to cell 4 meanwhile. The request must use
  // its place at the moment of dropping.
  EXPECT_THAT(sent(), ElementsAre(asked(Ask::SetGem, {Bag::Gem, 4, ROLE_HERO, 3, 0})));
}
