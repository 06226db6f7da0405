/*
 * Plays reports on the real battle view and checks places, bars, icons, floating numbers and
 * transparency as time goes on. begin sets up a fight: it loads the pictures, builds the attribute
 * manager, then the view and the controller, and starts the replay on a node inside the field.
 * Tests may also change heroes through the manager or play single moves of the view, then step the
 * stage and look at the result. expectTheEnd describes the field at rest and needs a fight that
 * settle has finished.
 */
#include "game/battle/BattleSceneView.h"

#include <cmath>

#include "game/battle/BattleController.h"
#include "game/battle/BattlePosition.h"
#include "game/battle/BattleReader.h"
#include "game/battle/SkillEffect.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/player/UserModel.h"
#include "proto/Battle.h"
#include "tests/subjects/TenActions.h"
#include "tests/ui/WithCommonParts.h"

namespace {

// The example on the real field, on a clock that the test drives.
struct Battlefield : WithCommonParts {
  Battlefield() {
    readLanguage(readFile("config/language.xml").value_or(""));
    model<UserModel>().userVo.name = "玄德";
    begin(readReport(TEN_ACTIONS));
  }
  ~Battlefield() override { forgetModels(); }

  void begin(BattleResList told) {
    // A test may begin again, and the old field was built on the fight and heroes replaced below,
    // so it goes first and takes its replay along.
    if (field) field->remove();
    fight = std::move(told);
    heroes.emplace(fight);
    // The stage must be stepped until the pictures are there, because the field is built right
    // after.
    bool loaded = false;
    load(stage, battlePacks(fight), [&](const auto&) { loaded = true; });  // as many as there are
    while (!loaded) stage.step();
    loadNow({layout("Battle_comm"), layout("BattleHero_Tip"), pack("battleCommUI")});
    field = stage.root().add<BattleSceneView>(fight, *heroes, clock, "", FieldExtras{.sounds = false});
    controller.emplace(fight, *heroes, *field, clock);
    // With a node of its own the replay can be removed while the field stays. Once that node has
    // no children left, the fight is over.
    replay = field->add();
    play(*replay, controller->fight(*replay));
  }

  // As the player sees them.
  AvatarView& body(BattleSeat at) const { return *field->getAvatarView(at); }
  Node& bar(BattleSeat at) const { return *field->outLayer.find(at.key()); }
  Node& shadow(BattleSeat at) const { return *field->shadowLayer.find(at.key()); }
  // Reads whichever of the two pictures is visible. A full bar is 58 wide, so 600 of 900 gives
  // 38.67, cut to 38.
  float fill(BattleSeat at) const {
    const Node *few = bar(at).find("img_hp2"), *many = bar(at).find("img_hpValue");
    return few->visible() ? few->width() : many->visible() ? many->width() : 0;
  }
  // Icons lie two levels below the bar and are told from its other pictures by the start of their
  // name.
  int icons(BattleSeat at) const {
    int count = 0;
    const Node& all = bar(at);
    for (int i = 0; i < all.children(); ++i)
      for (int j = 0; j < all.child(i).children(); ++j)
        count += all.child(i).child(j).name().starts_with("buf_");
    return count;
  }

  void expectTheEnd() const {
    for (const auto& hero : heroes->fighters()) {
      const BattleSeat at = hero.hero.at;
      SCOPED_TRACE(at.key());
      // Null for the fallen: their avatar must be gone, while bar and shadow still exist and are
      // only hidden.
      const BattleHeroVo* survivor = fight.survivor(at);
      AvatarView* left = field->getAvatarView(at);
      ASSERT_EQ(left != nullptr, survivor != nullptr);
      EXPECT_EQ(bar(at).visible(), survivor != nullptr);
      EXPECT_EQ(shadow(at).visible(), survivor != nullptr);
      if (!survivor) continue;
      EXPECT_EQ(left->position(), battlePosition(at.camp, at.seat));
      // One factor below 1, left over from a fade that was cut short, is enough to spoil the
      // product.
      EXPECT_EQ(left->alpha() * left->avatarMC.alpha() * bar(at).alpha() * shadow(at).alpha(), 1);
      EXPECT_EQ(left->avatarMC.tint(), WHITE);
      EXPECT_EQ(left->avatarMC.lastFrame(), left->avatarMC.film().action("DJ").last);
      EXPECT_EQ(left->hitSprite.children(), 0);
      EXPECT_EQ(fill(at), std::floor(58.f * static_cast<float>(survivor->health) /
                                     static_cast<float>(survivor->maxHealth)));
    }
    for (Node* layer :
         {&field->skillDownLayer, &field->skillUPLayer, &field->pointOutFloat, &field->commanderLayer})
      EXPECT_EQ(layer->children(), 0);
    // A shake that was cut short must not leave the field shifted.
    EXPECT_EQ(field->pivot(), Point());
  }

  Clock clock{stage.clock()};
  BattleResList fight;
  // Optional, because begin builds both anew for each fight.
  std::optional<BattleAttributeManager> heroes;
  std::optional<BattleController> controller;
  Ref<BattleSceneView> field;
  Ref<Node> replay;
};

TEST_F(Battlefield, everythingHasItsPlace) {
  const BattleSeat actor{1, 2}, target{2, 2};
  EXPECT_EQ(body(target).position(), (Point{335, 210}));
  // The bar hangs 25 to the left of the hero's position and 78 above it: 335 - 25 and 210 - 78.
  EXPECT_EQ(bar(target).position(), (Point{310, 132}));
  EXPECT_EQ(shadow(target).position(), (Point{280, 185}));
  EXPECT_EQ(fill(target), 58);
  while (heroes->fighter(target)->hp == 900) stage.step();
  // He strikes from 55 to the right of his target and 25 below, 335 + 55 and 210 + 25, and his bar
  // has come along at the usual distance.
  EXPECT_EQ(body(actor).position(), (Point{390, 235}));
  EXPECT_EQ(bar(actor).position(), (Point{365, 157}));
  EXPECT_EQ(fill(target), 38);
  EXPECT_NE(body(target).avatarMC.tint(), WHITE);
  EXPECT_EQ(field->pointOutFloat.children(), 1);

  while (!heroes->has({1, 5}, 117)) stage.step();  // poisoned
  EXPECT_EQ(icons({1, 5}), 1);
  EXPECT_EQ(body({1, 5}).buffSprite.children(), 1);
  while (heroes->fighter(actor)->anger < 3) stage.step();
  EXPECT_EQ(body(actor).downBuffSprite.children(), 1);
  EXPECT_EQ(icons({1, 5}), 1);
}

TEST_F(Battlefield, aBossIsTallerThanHisSeat) {
  std::string json = TEN_ACTIONS;
  begin(readReport(json.replace(json.find("\"bt\":1"), 6, "\"bt\":15")));
  // Type 15 lifts the enemy's bar by 63 more; our own stays 78 above the seat.
  EXPECT_EQ(bar({2, 2}).position(), (Point{310, 132 - 63}));
  EXPECT_EQ(bar({1, 2}).y(), 276 - 78);
}

TEST_F(Battlefield, atTheEndItIsAsTheServerSaid) {
  while (replay->children()) stage.step();
  heroes->settle(fight);
  expectTheEnd();
}

TEST_F(Battlefield, nobodyWaitsForAStrangerWithoutPictures) {
  auto length = [this](const std::string& json) {
    begin(readReport(json));
    const double start = clock.now();
    while (replay->children()) stage.step();
    return clock.now() - start;
  };
  const double usual = length(TEN_ACTIONS);
  std::string json = TEN_ACTIONS;
  // Only the first 1007 becomes a hero without pictures. A wait for him would show as a longer
  // fight.
  EXPECT_NEAR(length(json.replace(json.find("1007"), 4, "9999")), usual, 1000);
  heroes->settle(fight);
  expectTheEnd();
}

TEST_F(Battlefield, whereverItIsSkippedItIsAtRest) {
  // 55 moments, from 500 to 39920 ms, so that the cut falls into many different steps.
  for (auto moment = 500ms; moment < 40s; moment += 730ms) {
    SCOPED_TRACE(std::to_string(moment.count()) + " ms");
    begin(readReport(TEN_ACTIONS));
    stage.pass(moment);
    // True for each third moment, the first being 1230 ms, which is then also cut in the middle of
    // a shake.
    if (moment.count() % 3 == 0) field->cameraShake(2);
    stage.step();
    replay->remove();
    heroes->settle(fight);
    expectTheEnd();
    // Anything still running after the cut would move or fade something by now.
    stage.pass(1500ms);
    expectTheEnd();
  }
}

TEST_F(Battlefield, whoStandsBeforeTheTargetIsSeenThrough) {
  // Without bRe the report has no actions, so only the moves played below happen.
  begin(readReport(R"({"bt":1,"mN":"玄德,m,10","eN":"20002",
    "mH":[{"id":10,"hp":9,"mhp":9,"pos":0}],
    "eH":[{"id":1007,"hp":9,"mhp":9,"pos":1},{"id":1008,"hp":9,"mhp":9,"pos":5}]})"));
  const BattleSeat before{2, 2};
  play(*replay, field->runUp({1, 1}, {2, 6}));
  stage.pass(1s);
  EXPECT_LT(body(before).alpha(), 1);
  play(*replay, field->goHome({1, 1}));
  stage.pass(1s);
  EXPECT_EQ(body(before).alpha(), 1);
  EXPECT_EQ(bar(before).alpha(), 1);
}

TEST_F(Battlefield, whoRunsTakesAllThatIsHisAlong) {
  const BattleSeat runner{1, 2};
  heroes->changeHeroBuff({{.at = runner, .buffId = 112, .round = 2}}, BattleSkillVo::After);
  const auto expectAlpha = [&](float alpha) {
    for (const Node* part :
         {&bar(runner), &shadow(runner), &body(runner).buffSprite, &body(runner).downBuffSprite})
      EXPECT_EQ(part->alpha(), alpha);
  };
  play(*field, field->runUp(runner, {2, 6}));
  // By now he has vanished but not yet left his seat; two seconds later he stands elsewhere in
  // full view. Parts that did not fade with him would hang over an empty place.
  stage.pass(250ms);
  EXPECT_EQ(body(runner).position(), battlePosition(1, 2));
  expectAlpha(0);
  stage.pass(2s);
  EXPECT_NE(body(runner).position(), battlePosition(1, 2));
  expectAlpha(1);
}

TEST_F(Battlefield, theBarsOfBystandersMakeRoomForWhoStrikes) {
  begin(readReport(R"({"bt":1,"mN":"玄德,m,10","eN":"20002",
    "mH":[{"id":10,"hp":9,"mhp":9,"pos":1},{"id":10,"hp":9,"mhp":9,"pos":6},{"id":10,"hp":9,"mhp":9,"pos":12}],
    "eH":[{"id":1007,"hp":9,"mhp":9,"pos":1}]})"));
  const BattleSeat inFront{1, 7}, farAway{1, 13};
  play(*field, field->attack({.who = {1, 2}, .target = {2, 2}}, [] {}));
  stage.pass(300ms);
  EXPECT_LT(bar(inFront).alpha(), 0.5f);
  EXPECT_EQ(bar(farAway).alpha() * bar({1, 2}).alpha() * bar({2, 2}).alpha(), 1);
  // A hit makes the bystander one of the fighters: his bar must be back within 200 ms, and the
  // running attack must not dim it again.
  heroes->changeHp(inFront, -1);
  stage.pass(200ms);
  EXPECT_EQ(bar(inFront).alpha(), 1) << "whoever is struck is none";
  stage.pass(2s);
  EXPECT_EQ(bar(inFront).alpha(), 1);
}

TEST_F(Battlefield, numbersDoNotRiseBehindTheStripAtTheTop) {
  begin(
      readReport(R"({"bt":1,"mN":"玄德,m,10","eN":"20002","eH":[{"id":1007,"hp":900,"mhp":900,"pos":12}]})"));
  heroes->changeHp({2, 13}, -123, HitStatus::Crit);
  const Ref<Node> number = field->pointOutFloat.child(0);
  // Followed until the number is removed, which empties the Ref.
  while (number) {
    EXPECT_GE(number->bounds(stage).y, 50);
    stage.step();
  }
}

TEST_F(Battlefield, whatTellsOfTheLastRowHangsBelowThatStrip) {
  constexpr float STRIP = 36;
  // Seats far up on the screen, and the boss, whose bar hangs higher, already on seat 6.
  for (const auto& [type, seat] : {std::pair{1, 9}, {1, 13}, {1, 14}, {int{BattleType::WorldBoss}, 6}}) {
    begin(readReport(R"({"bt":)" + std::to_string(type) + R"(,"mN":"玄德,m,10","eN":"20002",
      "mH":[{"id":10,"hp":900,"mhp":900,"pos":0}],"eH":[{"id":1007,"hp":900,"mhp":900,"pos":)" +
                     std::to_string(seat - 1) + "}]}"));
    const BattleSeat enemy{2, seat}, own{1, 1};
    heroes->changeHeroBuff({{.at = enemy, .buffId = 111, .round = 2}}, BattleSkillVo::After);
    EXPECT_GE(bar(enemy).bounds(stage).y, STRIP) << seat;

    play(*replay, field->runUp(own, enemy));
    stage.pass(1s);
    // Our hero stands beside the enemy now, so his number starts just as close to the top.
    heroes->changeHp(own, -123);
    const Ref<Node> number = field->pointOutFloat.child(0);
    while (number) {
      EXPECT_GE(number->bounds(stage).y, STRIP) << seat;
      stage.step();
    }
  }
}

TEST_F(Battlefield, eachStateHasAnIconAsLongAsThereIsRoom) {
  const BattleSeat hero{1, 2};
  auto change = [&](int buff) {
    heroes->changeHeroBuff({{.at = hero, .buffId = buff, .round = 2}}, BattleSkillVo::After);
  };
  for (int buff = 101; buff <= 105; ++buff) change(buff);  // they look alike
  EXPECT_EQ(icons(hero), 5);
  EXPECT_EQ(body(hero).buffSprite.children(), 1);
  // Six more make 11 states, of which 8 are shown. When 101 goes, 10 are left and one of the three
  // without an icon moves up.
  for (int buff = 111; buff <= 116; ++buff) change(buff);
  EXPECT_EQ(icons(hero), 8);
  change(-101);
  EXPECT_EQ(icons(hero), 8);  // one had waited
  EXPECT_EQ(heroes->fighter(hero)->buffs.size(), 10u);
}

TEST_F(Battlefield, aTapOnAHeroTellsOfHimAsHeFares) {
  const BattleSeat hero{2, 2};
  // Aims 30 above the position, at the figure itself.
  tap(body(hero).position() - Point{0, 30});
  auto text = [&](const char* label) { return dynamic_cast<Label&>(*stage.find(label)).text(); };
  ASSERT_TRUE(sees("lb_HPTxt"));
  EXPECT_EQ(text("lb_NameTxt"), fight.hero(hero)->heroInfo->heroName);
  EXPECT_EQ(text("lb_HPTxt"), "900/900");
  while (heroes->fighter(hero)->hp == 900) stage.step();
  // The open tip follows the blow without another tap.
  EXPECT_EQ(text("lb_HPTxt"), "600/900");
  tap({5, 5});
  EXPECT_FALSE(stage.find("lb_HPTxt"));
}

TEST_F(Battlefield, anotherFightMovesNobodyHere) {
  const BattleSeat hero{2, 2};
  // A second manager over the same fight. Its losses, states and end must not show on this field,
  // which belongs to the first one.
  BattleAttributeManager others(fight);
  others.changeHp(hero, -600);
  others.changeHeroBuff({{.at = hero, .buffId = 112, .round = 2}}, BattleSkillVo::After);
  others.settle(fight);
  EXPECT_EQ(fill(hero), 58);
  EXPECT_EQ(icons(hero) + field->pointOutFloat.children(), 0);
  EXPECT_TRUE(bar(hero).visible()) << "there he has fallen";
}

TEST_F(Battlefield, aDodgeIsAWordAlone) {
  const BattleSeat hero{1, 2};
  // Status 1 without a loss of health brings up a single floating piece, which is gone after 400
  // ms.
  heroes->changeHeroAttribute({{.at = hero, .skillStatus = 1}}, BattleSkillVo::After);
  EXPECT_EQ(field->pointOutFloat.children(), 1);
  stage.pass(400ms);
  EXPECT_EQ(field->pointOutFloat.children(), 0);
  EXPECT_EQ(fill(hero), 58);
}

}  // namespace
