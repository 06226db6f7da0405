/*
 * Tests clips in two ways. Shapes hands made-up table rows to areaClips() and hitClips() and
 * compares the places and looks that come back, without playing anything. SkillsInBattle takes the
 * game's own tables, loads the packs a fight needs, plays attack() or cast() on a BattleSceneView
 * and counts or times the calls that say a blow has landed. The switch for skill effects is global
 * and outlives a test, so whoever turns it off has to turn it on again.
 */
#include "game/battle/SkillEffect.h"

#include <gmock/gmock.h>

#include "game/battle/BattlePosition.h"
#include "game/battle/GlobalBattleInfo.h"
#include "game/battle/SkillScope.h"
#include "game/battle/SkillShape.h"
#include "game/core/Cell.h"
#include "game/core/Split.h"
#include "game/hero/CorpsInfo.h"
#include "game/hero/HeroModel.h"
#include "game/ui/Effects.h"
#include "tests/ui/WithCommonParts.h"

// Skills and advisers' casts: where their clips lie, when they strike, and that each comes to its end.

namespace {

// Puts the same hero on each seat, so that only the seats tell them apart.
BattleResList muster(const std::vector<BattleSeat>& seats) {
  BattleResList fight;
  for (const BattleSeat at : seats)
    fight.heroes.push_back({.id = 520, .at = at, .health = 9, .maxHealth = 9, .heroInfo = getHeroInfo(520)});
  return fight;
}

// The middles of a skill's clips, none of which has an offset of its own.
struct Shapes : testing::Test {
  enum { EachSeat = 1, TheRow = 2, TheCentre = 4 };  // what a row of the table asks for

  Shapes() { readFilesFrom({PROJECT_ROOT "/assets"}); }

  // Fills the columns for the area and those for the hits alike, so that "hits" alone decides
  // which of the two functions is tested.
  std::vector<Point> clips(int scope, int type, Blow blow, bool hits = false) {
    SkillInfo skill;
    skill.effectScope = scope;
    EffectInfo effect;
    effect.attEffectTwoName = effect.attedEffectName = {"SKTZhan"};
    effect.attEffectTwoType = effect.attedEffectType = type;
    effect.effectTwoDir = effect.effectThreeDir = 1;
    // The point is where the actor stands, far enough from the seats to be known again when a clip
    // is laid on him.
    const SkillHit hit{skill, effect, blow, {390, 235}, heroes};
    std::vector<Point> middles;
    for (const EffectClip& clip : hits ? hitClips(hit) : areaClips(hit)) middles.push_back(clip.middle);
    return middles;
  }
  // Seats count from 1, four to a row, and the height is taken off y. The order of the seats
  // matters, since whole lists are compared.
  static std::vector<Point> over(int camp, const std::vector<int>& seats, float height) {
    std::vector<Point> points;
    for (const int seat : seats) points.push_back(battlePosition(camp, seat) - Point{0, height});
    return points;
  }

  // Has to be declared before "heroes", which is built from it.
  BattleResList fight = muster({{1, 1}, {1, 2}, {1, 6}, {2, 2}, {2, 3}, {2, 6}, {2, 7}, {2, 14}});
  BattleAttributeManager heroes{fight};
  const BattleSeat actor{1, 6};
};

TEST_F(Shapes, areaClipsCoverTheSeatsOfTheSkill) {
  // Seat 7 is now empty of the living: scopes that go by seats still cover it, and those that go
  // by heroes leave it out.
  heroes.fall({2, 7});
  const auto each = [this](int scope, BattleSeat target, bool beside = false) {
    return clips(scope, EachSeat, {.who = actor, .target = target, .standsBeside = beside});
  };
  EXPECT_EQ(each(SkillScope::Single, {2, 7}), over(2, {7}, 50));
  EXPECT_EQ(each(SkillScope::Cross, {2, 6}), over(2, {2, 5, 6, 7, 10}, 50));
  EXPECT_EQ(each(SkillScope::Cross, {2, 6}, true), over(2, {5, 6, 7, 10}, 50));  // he stands on 2
  // A plain number, because over() asks battlePosition() itself and would share its mistakes. Seat
  // 2 is dropped, so seat 5 comes first.
  EXPECT_EQ(each(SkillScope::Cross, {2, 6}, true).front(), (Point{328, 105}));
  // Seat 3 is in the front row, so the actor beside it stands outside the grid and no seat is
  // dropped.
  EXPECT_EQ(each(SkillScope::Cross, {2, 3}, true), over(2, {2, 3, 4, 7}, 50));
  EXPECT_EQ(each(SkillScope::Row, {2, 6}), over(2, {6}, 0));  // only the living
  EXPECT_EQ(each(SkillScope::Column, {2, 11}), over(2, {3, 7, 11, 15}, 50));
  EXPECT_EQ(each(SkillScope::Through, {2, 3}), over(2, {3, 7}, 50));
  // Behind seat 14 would be 18, which is beyond the 16 seats.
  EXPECT_EQ(each(SkillScope::Through, {2, 14}), over(2, {14}, 50));
  // The clips fill the whole square around the target, not only the diagonals that getSkillScope()
  // names for X.
  EXPECT_EQ(each(SkillScope::X, {2, 6}), over(2, {1, 2, 3, 5, 6, 7, 9, 10, 11}, 50));
  EXPECT_EQ(each(SkillScope::NineSquare, {1, 6}), over(1, {1, 2, 6}, 50));  // helps those who are there
  // Camp 2 has heroes on 2, 3, 6, 7 and 14, and 7 has fallen.
  EXPECT_EQ(each(SkillScope::All, {2, 2}), over(2, {2, 3, 6, 14}, 0));
  // Of camp 1's heroes on 1, 2 and 6, the actor on 6 is left out, while the target is not.
  EXPECT_EQ(each(SkillScope::AllOthers, {1, 1}), over(1, {1, 2}, 0));
}

TEST_F(Shapes, oneClipStandsForAll) {
  const auto one = [this](int scope, int type, Blow blow) { return clips(scope, type, blow); };
  const Blow mine{.who = actor, .target = {2, 7}}, theirs{.who = {2, 6}, .target = {1, 7}};
  // Both targets are on seat 7, in the row from 5 to 8, but the clip lies at one end of the row
  // for camp 2 and at the other for camp 1.
  EXPECT_EQ(one(SkillScope::Row, 3, mine), over(2, {5}, 0));
  EXPECT_EQ(one(SkillScope::Row, 3, theirs), over(1, {8}, 0));
  EXPECT_EQ(one(SkillScope::Row, TheRow, {.who = actor, .target = {2, 10}}), (std::vector{Point{277, 130}}));
  EXPECT_EQ(one(SkillScope::All, TheCentre, mine), (std::vector{Point{235, 182}}));
  EXPECT_EQ(one(SkillScope::All, 0, mine), (std::vector{Point{390, 235}}));  // where the actor stands
  for (const int scope : {SkillScope::Cross, SkillScope::Column, SkillScope::Through, SkillScope::NineSquare})
    EXPECT_EQ(one(scope, 0, mine), over(2, {7}, 50)) << scope;
  // The hit of a column lies on its front seat: 11 belongs to 3, 7, 11 and 15, so it is 3.
  EXPECT_EQ(clips(SkillScope::Column, 2, {.who = actor, .target = {2, 11}}, true), over(2, {3}, 0));
}

// Tables say how a clip is seen, and each shape heeds a part of it: "o" for its own opacity, then the offset,
// "m" turned around.
TEST_F(Shapes, eachHeedsWhatItsRowSays) {
  enum { Turned = 2 };
  SkillInfo skill;
  EffectInfo effect;
  effect.attEffectTwoName = effect.attedEffectName = {"SKTDaoFeng"};
  // Sideways by 1 for one side and by 2 for the other, so that the result tells which pair was
  // used.
  effect.attPositionTwo = effect.attedPosition = {1, 0, 2, 0};
  effect.imgAlphaTwo = effect.imgAlphaThree = 0.5;
  effect.effectTwoDir = effect.effectThreeDir = Turned;
  // Makes the clip twice, with the offset and without it, and keeps the difference, so that the
  // seat itself doesn't count. Only the first clip is looked at.
  const auto looks = [&](BattleSeat who, BattleSeat target, bool hits) {
    const SkillHit hit{skill, effect, {.who = who, .target = target}, {390, 235}, heroes};
    const EffectClip seen = (hits ? hitClips(hit) : areaClips(hit)).front();
    // The hit made above refers to this row, so the next call already sees the zeros.
    effect.attPositionTwo = effect.attedPosition = {0, 0, 0, 0};
    const float middle = (hits ? hitClips(hit) : areaClips(hit)).front().middle.x;
    // Put back for the next call, which would otherwise measure no offset.
    effect.attPositionTwo = effect.attedPosition = {1, 0, 2, 0};
    return (seen.alpha < 1 ? "o" : "") + std::to_string(std::lround(seen.middle.x - middle)) +
           (seen.isMirrored ? "m" : "");
  };
  // The cross turns its hits the other way from its area: "o2m" for the player's side and "o1" for
  // the enemy's. With a clip on each seat, "All" heeds neither the side nor the opacity, and so
  // gives "1" four times.
  const struct {
    int scope, type;
    const char *area, *hits;  // of the player's side
    const char *enemysArea, *enemysHits;
  } cases[] = {{SkillScope::Single, EachSeat, "o1", "o1", "o2m", "o2m"},
               {SkillScope::Cross, EachSeat, "o1", "o2m", "o2m", "o1"},
               {SkillScope::Row, EachSeat, "o1", "o1", "o2m", "o2m"},
               {SkillScope::Column, EachSeat, "1", "1", "2m", "2m"},
               {SkillScope::Through, EachSeat, "1", "1", "2m", "2m"},
               {SkillScope::NineSquare, EachSeat, "1", "1", "2m", "2m"},
               {SkillScope::All, EachSeat, "1", "1", "1", "1"},
               {SkillScope::All, TheCentre, "1", "1m", "1m", "1"}};
  for (const auto& [scope, type, area, hits, enemysArea, enemysHits] : cases) {
    SCOPED_TRACE(scope * 10 + type);
    skill.effectScope = scope;
    effect.attEffectTwoType = effect.attedEffectType = type;
    EXPECT_EQ(looks({1, 6}, {2, 2}, false), area);
    EXPECT_EQ(looks({1, 6}, {2, 2}, true), hits);
    EXPECT_EQ(looks({2, 6}, {1, 2}, false), enemysArea);
    EXPECT_EQ(looks({2, 6}, {1, 2}, true), enemysHits);
  }
}

// Everything that the tables hold, on a field with few heroes.
struct SkillsInBattle : WithCommonParts {
  // The packs are loaded before the view is made. The view goes into the stage's tree, and "field"
  // merely points to it.
  SkillsInBattle() {
    loadNow({layout("Battle_comm"), pack("battleCommUI"), "ImageIcon"});
    field = &stage.root().add<BattleSceneView>(fight, heroes, clock, "", FieldExtras{.sounds = false});
  }

  // How often it strikes until it is over.
  int hitsOf(const std::function<Sequence(std::function<void()> lands)>& show) {
    constexpr int PATIENCE = 4 * 60;  // steps after which a fight goes on without it
    int hits = 0;
    // The reference turns empty when the sequence is over, which is what ends the loop below.
    const Ref<Node> playing = play(*field, show([&hits] { ++hits; }));
    for (int steps = 0; playing && steps < PATIENCE; ++steps) stage.step();
    EXPECT_FALSE(playing);
    return hits;
  }
  int hitsOf(const Blow& blow) {
    return hitsOf([&](auto lands) { return field->attack(blow, lands); });
  }
  // Clips may outlast the sequence that started them, so they get 3 seconds to go before the
  // layers are counted.
  void expectNothingLeft() {
    stage.pass(3s);
    for (const Node* layer : {&field->skillUPLayer, &field->skillDownLayer, &field->commanderLayer})
      EXPECT_EQ(layer->children(), 0);
  }

  BattleResList fight = muster({{1, 1}, {1, 6}, {2, 1}, {2, 6}});
  BattleAttributeManager heroes{fight};
  // Runs by the stage's clock, so time in the fight goes on only as the stage steps.
  Clock clock{stage.clock()};
  BattleSceneView* field;
};

TEST_F(SkillsInBattle, eachStrikesOnceAndEnds) {
  for (const SkillInfo& skill : table<SkillInfo>())
    for (const int camp : {1, 2}) {
      // Skills without an effect of their own are passed over.
      if (!getEffectInfo(skill)) continue;
      SCOPED_TRACE(skill.skillName + " of camp " + std::to_string(camp));
      // A copy names this one skill, so that its packs are loaded while the fight on the field
      // stays as it is.
      BattleResList needed = fight;
      needed.actions = {{.actor = {camp, 6}, .attacks = {{.skillId = skill.skillId}}}};
      loadNow(battlePacks(needed));
      // 3 - camp is the other camp: 2 for 1, and 1 for 2.
      const int targets = skill.effectObject == SkillSide::Own ? camp : 3 - camp;
      EXPECT_EQ(hitsOf({.who = {camp, 6}, .target = {targets, 1}, .skillId = skill.skillId}), 1);
    }
  expectNothingLeft();
}

TEST_F(SkillsInBattle, allThatStrikeHaveTheirClips) {
  constexpr int ARROW = 201, FIRE = 211;
  // One skill is among the attacks and the other among the strikes, so both lists have to be
  // searched for packs.
  fight.actions = {{.actor = {1, 1}, .attacks = {{.skillId = ARROW}}, .strikes = {{.skillId = FIRE}}}};
  EXPECT_THAT(battlePacks(fight), testing::IsSupersetOf({battleMovie("SKTGongJianPuTongShouJi"),
                                                         battleMovie("SKTHuoXiPuTongShouJi")}));
}

TEST_F(SkillsInBattle, eachIsHeardAsItLands) {
  std::map<std::string, double, std::less<>> landing;  // where a sound is loudest
  const std::string scores = readFile("sound/scores.tsv").value();
  for (const std::string_view line : split(scores, '\n'))
    if (const auto cells = split(line, '\t'); cells.size() == 7)
      landing[std::string(cells[0])] = Cell(cells[6]);

  // Plays a skill just until it lands and gives the seconds that took, the clock counting in
  // milliseconds. What is left is removed, so that it doesn't run on into the next one.
  const auto blowOf = [&](int skillId) {
    double landed = 0;
    const double begun = clock.now();
    const Blow blow{.who = {1, 6}, .target = {2, 1}, .skillId = skillId};
    const Ref<Node> playing = play(*field, field->attack(blow, [&] { landed = clock.now(); }));
    while (playing && !landed) stage.step();
    if (playing) playing->remove();
    return (landed - begun) / 1000;
  };
  constexpr double FRAME = 1.0 / Clip::USUAL_RATE;
  for (const bool withEffects : {true, false}) {
    globalBattleInfo().openSkillEffect = withEffects;
    // Many heroes may share a skill, so each is played once a round. The map starts empty in each
    // round, because the switch changes when a blow lands.
    std::map<int, double> blows;
    for (const HeroInfo& hero : table<HeroInfo>())
      for (const int id : {hero.skillId, table<CorpsInfo>().find(hero.corpsId)->skillId}) {
        const SkillInfo& skill = *table<SkillInfo>().find(id);
        // A skill with an effect is heard by the hero's skill sound, any other by his attack
        // sound. A sound without a line in the scores counts as 0 seconds, which fails for a blow
        // that lands later.
        const std::string& sound = getEffectInfo(skill) ? hero.skillSound : hero.attackSound;
        if (!blows.contains(id)) blows[id] = blowOf(id);
        // A plain blow goes by the figure, and some draw back further than others.
        EXPECT_NEAR(landing[sound], blows[id], (withEffects ? 1.2 : 2) * FRAME)
            << hero.heroName << ", " << skill.skillName << ": " << sound;
      }
  }
  globalBattleInfo().openSkillEffect = true;
}

TEST_F(SkillsInBattle, eachCastStrikesOnceAndEnds) {
  for (const ArmyAdviserSkillInfo& skill : table<ArmyAdviserSkillInfo>()) {
    SCOPED_TRACE(skill.skillName);
    // Lets both camps have their turn: even numbers are cast by camp 1 and odd ones by camp 2.
    const CommanderVo cast{.camp = 1 + skill.skillId % 2, .skillId = skill.skillId};
    BattleResList needed = fight;
    needed.casts = {cast};
    loadNow(battlePacks(needed));
    EXPECT_EQ(hitsOf([&](auto lands) { return field->cast(cast, lands); }), 1);
  }
  expectNothingLeft();
}

TEST_F(SkillsInBattle, whatIsSwitchedOffIsAPlainBlow) {
  globalBattleInfo().openSkillEffect = false;
  EXPECT_EQ(hitsOf({.who = {1, 6}, .target = {2, 1}, .skillId = 520}), 1);
  // Looked at as soon as the blow is over, without waiting for clips to go, since none should have
  // been there.
  EXPECT_EQ(field->skillUPLayer.children(), 0);
  globalBattleInfo().openSkillEffect = true;
}

}  // namespace
