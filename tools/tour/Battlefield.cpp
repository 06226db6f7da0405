// Eight against eight on a battlefield, with all that can be seen of them.

#include "game/battle/BattleSceneView.h"
#include "game/battle/SkillEffect.h"
#include "game/core/Resources.h"
#include "game/hero/HeroModel.h"
#include "game/player/UserModel.h"
#include "proto/Battle.h"
#include "tools/tour/Tour.h"

namespace {

constexpr auto MAP = "ZZ_ZD_GuanKou.jpg";

// Health falls from seat to seat while the maximum stays: seat 1 has 9600 - 700 = 8900 and seat 12
// has 1200, so the bars differ. Rage runs through 0 to 3.
BattleResList muster() {
  BattleResList fight{.battleType = BattleType::Storyline};
  fight.mine = {.name = "刘玄德", .sex = "m", .level = 36};
  auto join = [&fight](int camp, std::initializer_list<std::pair<int, int>> heroes) {
    for (const auto& [seat, id] : heroes)
      fight.heroes.push_back({.id = id,
                              .at = {camp, seat},
                              .health = 9600 - 700 * seat,
                              .maxHealth = 9600,
                              .rage = seat % 4,
                              .heroInfo = getHeroInfo(id)});
  };
  // The blows below need heroes at seats 2 and 3 of camp 1 and at seats 1 to 4 and 7 of camp 2.
  join(1, {{1, 23}, {2, 902}, {3, 520}, {4, 12}, {6, 501}, {7, 300}, {10, 24}, {11, 13}});
  join(2, {{1, 1056}, {2, 1060}, {3, 1090}, {4, 1075}, {5, 1178}, {7, 1089}, {9, 1088}, {12, 1035}});
  return fight;
}

const TourPart battlefield(2, [](Tour& tour) {
  model<UserModel>().userVo.level = 36;
  const BattleResList fight = muster();
  // Everything the view will draw is gathered and loaded before the view is made.
  std::vector<std::string> names = battlePacks(fight);
  for (const std::string& name : {layout("Battle_comm"), layout("BattleHero_Tip"), pack("battleCommUI"),
                                  img(MAP, std::string("img/") + MAP), pack("UIResCommon")})
    names.push_back(name);
  tour.load(names);

  Clock clock(stage().clock());
  BattleAttributeManager heroes(fight);
  Node& scene = stage().root().add();
  auto& field = scene.add<BattleSceneView>(fight, heroes, clock, MAP);
  tour.pass(300ms);
  tour.picture("002-battlefield");

  std::vector<BattleSkillVo> states;
  // Six pairs for both camps make twelve states, three of them on each seat 1. The next loop heaps
  // ten more, 101 to 110, on seat 7 of camp 1.
  for (const auto& [seat, buff] : {std::pair{1, 101}, {1, 112}, {1, 117}, {2, 116}, {3, 111}, {4, 118}})
    for (const int camp : {1, 2}) states.push_back({.at = {camp, seat}, .buffId = buff, .round = 2});
  for (int buff = 101; buff < 111; ++buff) states.push_back({.at = {1, 7}, .buffId = buff, .round = 2});
  heroes.changeHeroBuff(states, BattleSkillVo::After);
  tour.pass(600ms);
  tour.picture("002-battlefield-states");

  play(field, field.runUp({1, 3}, {2, 7}));
  tour.pass(1200ms);
  // Changes the numbers first and then plays how the hero takes it. The change travels as text, so
  // -3480 becomes "-3480".
  auto strike = [&](BattleSeat at, int change, int status) {
    heroes.changeHeroAttribute({{.at = at, .hp = std::to_string(change), .skillStatus = status}},
                               BattleSkillVo::After);
    play(field, field.suffer(at, 110));
  };
  // The runner already stands before his target, hence standsBeside. The blows wait in the
  // callback until the attack calls it, so they land together in one picture.
  play(field, field.attack({.who = {1, 3}, .target = {2, 7}, .skillId = 110, .standsBeside = true}, [&] {
    strike({2, 7}, -3480, HitStatus::Crit);
    strike({2, 3}, -1234, HitStatus::None);
    strike({2, 4}, -875, HitStatus::Block);
    // Far more than the 8200 that seat 2 has, so this hero is sure to be out and fall() may
    // follow.
    strike({2, 2}, -99999, HitStatus::None);
    play(field, field.fall({2, 2}, 0));
    strike({2, 1}, 0, HitStatus::Dodge);
    // A gain without suffer(): 8200 + 560 stays below the maximum of 9600.
    heroes.changeHeroAttribute({{.at = {1, 2}, .hp = "560"}}, BattleSkillVo::After);
  }));
  tour.pass(1000ms);
  tour.picture("002-battlefield-blow");
  tour.pass(300ms);
  tour.picture("002-battlefield-falls");

  tour.tap(*field.getAvatarView({1, 3}));
  tour.pass(200ms);
  tour.picture("002-battlefield-hero");
  tour.tapAt({5, 5});
  // The scene goes before heroes and clock leave scope, so the view does not outlive what it was
  // made with.
  scene.remove();
});

}  // namespace
