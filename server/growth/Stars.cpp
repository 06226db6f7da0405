/*
 * Raises heroes in two ways that take turns: training step by step for hero souls, and rising to
 * the next star for materials once the star's levels are used up. trainHero finds the hero and
 * what lies ahead of him, then hands over to train or rise. The guide steps ask the same
 * conditions through priceOfTraining and canRise, without paying. bonusOfTraining works out the
 * values from hero.star and hero.training alone.
 */
#include <algorithm>

#include "game/growth/HeroUpStarInfo.h"
#include "game/growth/HeroUpStarProInfo.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/hero.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/guide/Guide.h"
#include "server/hero/Heroes.h"

namespace {

enum { Train = 1, NextStar = 2 };  // first parameter of Ask::TrainHero

constexpr int FAMOUS_STAR = 3;

// What a trait adds to: the texts "hero_texing_…" name them in this order.
void addTrait(HeroValues& bonus, const Listed<std::string>& trait) {
  // These are added as whole numbers, the SHARES below as percent.
  constexpr std::pair<int, int HeroValues::*> AMOUNTS[] = {{1, &HeroValues::moreAttack},
                                                           {2, &HeroValues::moreDefence},
                                                           {3, &HeroValues::moreMagic},
                                                           {4, &HeroValues::moreTroops},
                                                           {8, &HeroValues::initiative}};
  constexpr std::pair<int, double HeroValues::*> SHARES[] = {{5, &HeroValues::crit},
                                                             {6, &HeroValues::dodge},
                                                             {7, &HeroValues::block},
                                                             {9, &HeroValues::skillHarm},
                                                             {10, &HeroValues::lessHarm}};
  // The first cell is the number of the property, the second its value. 1 and 120 add 120 to
  // moreAttack, 5 and 20 add 0.2 to crit. A number in neither list adds nothing.
  const int property = Cell(trait[0]);
  const double value = Cell(trait[1]);
  for (const auto& [number, amount] : AMOUNTS)
    if (number == property) bonus.*amount += static_cast<int>(value);
  for (const auto& [number, share] : SHARES)
    if (number == property) bonus.*share += value / 100;
}

// A hero trains to the end of his star's levels; then only the next star leads on.
bool isAtTheEnd(const Hero& hero) { return hero.training >= STAR_LEVELS[hero.star - 1].last; }

// What his next training costs; nothing when there is none.
std::optional<Purse> priceOfTraining(const Hero& hero, const HeroUpStarInfo& info) {
  // Looks for the row of his type one level above his training. At the end of his star there is no
  // price even if the table goes on.
  for (const HeroUpStarProInfo& step : table<HeroUpStarProInfo>())
    if (step.type == info.type && step.level == hero.training + 1 && !isAtTheEnd(hero))
      return Purse{.heroSoul = step.itemCount};
  return {};
}

void train(Session& session, Hero& hero, const HeroUpStarInfo& info) {
  const auto price = priceOfTraining(hero, info);
  if (!price || !pay(session, *price)) return session.refuse();
  ++hero.training;
  tellHeroes(session);
  countGuideStep(session, GuidActionId::TrainHero);
}

bool canRise(Player& player, const Hero& hero, const HeroUpStarInfo& info) {
  // The present star is the index of what the next one costs. Each material must be owned in full,
  // and a list without materials is met at once.
  return isAtTheEnd(hero) && std::ranges::all_of(info.items[hero.star], [&](const ItemCount& material) {
           const auto owned = std::ranges::find(player.materials, material.id, &ItemCount::id);
           return owned != player.materials.end() && owned->count >= material.count;
         });
}

void rise(Session& session, Hero& hero, const HeroUpStarInfo& info) {
  if (!canRise(session.player, hero, info)) return session.refuse();
  Reward cost;
  // Negative counts make give take the materials away. They are read before the star goes up,
  // since the index would then point to the next cost.
  for (const auto& [id, count] : info.items[hero.star]) cost.materials[id] = -count;
  give(session, cost);
  ++hero.star;
  msg::HeroStarResMsg star;
  star.set_heroid(hero.id);
  star.set_star(hero.star);
  // The new star is told by itself first, then the heroes with their changed values.
  session.send(star);
  tellHeroes(session);
  if (hero.star >= FAMOUS_STAR)
    announce(session.world, ChatText::RaisedStar, {session.player, Piece::hero(hero.id)});
  countGuideStep(session, GuidActionId::RaiseHeroStar);
}

// Null: nothing leads him further.
const HeroUpStarInfo* growthAhead(const Hero& hero) {
  // Keeps the star within STAR_LEVELS for isAtTheEnd, which reads it at star - 1. With five
  // entries the stars 1 to 5 can go on and 6 gives null, so this has to be asked before any price
  // or canRise.
  return hero.star <= static_cast<int>(STAR_LEVELS.size()) ? getHeroUpStarInfo(hero.id) : nullptr;
}

template <class Test>
auto someHero(Test test) {
  // Holds its own copy of the test, because it is called long after someHero has returned. It is
  // met as soon as one hero passes.
  return [test](Player& player) {
    return std::ranges::any_of(player.heroes, [&](const Hero& hero) {
      const HeroUpStarInfo* info = growthAhead(hero);
      return info && test(player, hero, *info);
    });
  };
}
const GuideStep raiseOne{GuidActionId::RaiseHeroStar, someHero(canRise)};
const GuideStep trainOne{GuidActionId::TrainHero,
                         someHero([](const Player& player, const Hero& hero, const HeroUpStarInfo& info) {
                           // An empty price means that there is nothing to train, which differs
                           // from a price of zero.
                           const auto price = priceOfTraining(hero, info);
                           return price && canPay(player, *price);
                         })};

const AnswersAsk trainHero(Ask::TrainHero, [](Session& session, const msg::IntReqMsg& ask) {
  const auto hero = std::ranges::find(session.player.heroes, numberOf(ask, 1), &Hero::id);
  if (hero == session.player.heroes.end()) return session.refuse();
  const HeroUpStarInfo* info = growthAhead(*hero);
  if (!info) return session.refuse();
  // Any first number other than Train is taken as a wish for the next star.
  if (numberOf(ask, 0) == Train) return train(session, *hero, *info);
  rise(session, *hero, *info);
});

}  // namespace

HeroValues bonusOfTraining(const Hero& hero) {
  HeroValues bonus;
  // Asked directly and not through growthAhead, so a hero past the last star keeps his bonus.
  const HeroUpStarInfo* info = getHeroUpStarInfo(hero.id);
  if (!info) return bonus;
  // A hero of star 3 has the traits 0, 1 and 2.
  for (int star = 0; star < hero.star; ++star) addTrait(bonus, info->stars[star]);
  for (const HeroUpStarProInfo& step : table<HeroUpStarProInfo>()) {
    // Each step up to his training adds its own share: at 12 the rows of his type up to level 12
    // are summed.
    if (step.type != info->type || step.level > hero.training) continue;
    bonus.attack += step.atk;
    bonus.defence += step.dfs;
    bonus.magic += step.mp;
    bonus.troops += step.hp;
  }
  return bonus;
}
