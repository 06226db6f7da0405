/*
 * Measures heroes by chance: lords of four levels fight with companions drawn at random against
 * themselves with other companions, and each hero gathers wins, harm and healing. Draw chooses the
 * companions, ledBy() puts them into the seats and the gear of the lord's own, and count() reads
 * the course of the fight once for each side. tell() then prints the sums beside quality and
 * price.
 */
#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <random>

#include "game/growth/HeroTrainModel.h"
#include "game/growth/HeroTrainProInfo.h"
#include "game/hero/CorpsInfo.h"
#include "game/hero/HeroInfo.h"
#include "game/hero/RecruitHeroInfo.h"
#include "proto/Battle.h"
#include "server/battle/Armies.h"
#include "tools/odds/Odds.h"

namespace {

struct Worth {
  Mean wins, harm, healing;  // a fight; the latter as shares of an army
};

bool isNear(int hero) {
  const CorpsInfo* troops = table<CorpsInfo>().find(table<HeroInfo>().find(hero)->corpsId);
  return std::ranges::count(troops->type, "near") > 0;
}

// Guan Yu has no stars, but lines of his own, as far as he would have come.
void trainLines(Player& player, int hero) {
  const auto trained = std::ranges::find(player.heroes, hero, &Hero::id);
  if (hero != GUAN_YU || trained == player.heroes.end()) return;
  for (const int line : {1, 2, 3})
    for (int level = 1; level <= trained->training && levelOfLine(line, level); ++level)
      player.specialHeroes[hero].lines[line] = level;
}

// The same lord with others at his side, who wear and have learnt what his companions did.
Contender ledBy(const Player& lord, const std::vector<int>& heroes) {
  Player player = lord;
  const auto lineUp = std::ranges::find(player.lineUps, player.formation, &SavedLineUp::formation);
  // From each old companion to the one who takes his place. The lord himself is his own heir, so
  // that he and his things outlast the erasing below.
  std::map<int, int> heirs = {{ROLE_HERO, ROLE_HERO}};
  auto next = heroes.begin();
  // The right side is evaluated first, so heirs is still asked for the old hero. Seats with 12 and
  // 7 and the new heroes 31 and 45 give 12 to 31 and 7 to 45; empty seats stay empty.
  for (int& seat : lineUp->seats)
    if (seat > 0 && seat != ROLE_HERO && next != heroes.end()) seat = heirs[seat] = *next++;
  // Whoever has no heir goes before the renaming. Otherwise a drawn hero whom the lord already had
  // on the bench would be there twice, and at() below would throw.
  std::erase_if(player.heroes, [&](const Hero& hero) { return !heirs.contains(hero.id); });
  // Only things in containers between 0 and ROLE_HERO can go with their wearer; the others stay
  // with the player.
  std::erase_if(player.items, [&](const Item& item) {
    return item.container > 0 && item.container < ROLE_HERO && !heirs.contains(item.container);
  });
  for (Hero& hero : player.heroes) hero.id = heirs.at(hero.id);
  // Each thing is looked up once by its old wearer, so with 12 to 7 and 7 to 45 the things of 12
  // stop at 7.
  for (Item& item : player.items)
    if (const auto heir = heirs.find(item.container); heir != heirs.end()) item.container = heir->second;
  // Comes after the renaming, since it looks for the hero under his new id.
  for (const int hero : heroes) trainLines(player, hero);
  return Contender(std::move(player));
}

double soldiersOf(const Army& army) {
  double soldiers = 0;
  for (const Fighter& fighter : army.fighters) soldiers += fighter.soldiers;
  return soldiers;
}

// Adds one fight to the worth of each fighter of one side. The army has to be as it was before the
// fight, for its soldiers are the measure.
void count(const Outcome& outcome, int side, const Army& army, std::map<int, Worth>& worths) {
  std::map<int, std::pair<double, double>> deeds;  // harm and healing, by seat
  const auto add = [&](int seat, const auto& results) {
    for (const msg::SkillResult& result : results) {
      // The number comes as text, and text that is no number counts as 0. The sign is dropped: the
      // side that is hit decides between healing and harm.
      const double change = std::atof(result.hp().c_str());
      (result.sd() == side ? deeds[seat].second : deeds[seat].first) += std::abs(change);
    }
  };
  for (const msg::BattleResult& action : outcome.course.bre())
    if (action.sd() == side)
      for (const msg::AttackResult& hit : action.atk()) {
        add(action.aid(), hit.sre());
        add(action.aid(), hit.sex());
      }
  const double soldiers = soldiersOf(army);
  for (const Fighter& fighter : army.fighters) {
    Worth& worth = worths[fighter.id];
    worth.wins.add(outcome.winner == side);
    // Harm of 500 by one of an army of 10000 is 0.05. Who did nothing gets a 0, which lowers his
    // mean as it should.
    worth.harm.add(deeds[fighter.seat].first / soldiers);
    worth.healing.add(deeds[fighter.seat].second / soldiers);
  }
}

// Half of them fight from near.
class Draw {
 public:
  Draw() {
    for (const RecruitHeroInfo& row : table<RecruitHeroInfo>())
      (isNear(row.heroId) ? near_ : far_).push_back(row.heroId);
  }

  Contender companionsFor(const Contender& lord) {
    // The lord is one of the fighters, so the rest are companions. An odd one goes to the front:
    // three make two near and one far. Both lists need at least that many heroes.
    const auto count = std::ssize(lord.army.fighters) - 1, inFront = (count + 1) / 2;
    std::ranges::shuffle(near_, dice_);
    std::ranges::shuffle(far_, dice_);
    std::vector<int> heroes(near_.begin(), near_.begin() + inFront);
    heroes.insert(heroes.end(), far_.begin(), far_.begin() + count - inFront);
    return ledBy(lord.player, heroes);
  }

 private:
  std::vector<int> near_, far_;
  std::mt19937 dice_{1};
};

void tell(std::map<int, Worth>& worths) {
  std::vector<std::array<int, 3>> heroes;
  for (const RecruitHeroInfo& row : table<RecruitHeroInfo>())
    heroes.push_back({table<HeroInfo>().find(row.heroId)->quality, row.heroSoul, row.heroId});
  // By quality, then by souls, then by id.
  std::ranges::sort(heroes);
  std::puts("quality  souls   wins    harm  healing   hero");
  for (const auto& [quality, souls, hero] : heroes) {
    // A hero who was never drawn gets an empty entry here and prints as zeros.
    const Worth& worth = worths[hero];
    std::printf("%7d %6d %4.0f %% %5.1f %% %6.1f %%   %s\n", quality, souls, 100 * worth.wins.of(),
                100 * worth.harm.of(), 100 * worth.healing.of(),
                table<HeroInfo>().find(hero)->heroName.c_str());
  }
}

const Odds heroes{
    "heroes", "what each hero is worth beside his price, when chance chooses whom lords lead", [] {
      constexpr int LEVELS[] = {30, 45, 60, 75}, FIGHTS = 6000;  // for each lord
      Draw draw;
      std::map<int, Worth> worths;
      for (const Contender& lord : allLords())
        for (int number = 0; std::ranges::count(LEVELS, lord.player.level) && number < FIGHTS; ++number) {
          // Both sides are drawn anew for each fight from the same dice, one first.
          const Contender one = draw.companionsFor(lord), other = draw.companionsFor(lord);
          const Outcome outcome =
              fight(BattleType::Arena, one.army, other.army, static_cast<uint32_t>(number));
          count(outcome, 1, one.army, worths);
          count(outcome, 2, other.army, worths);
        }
      tell(worths);
    }};

}  // namespace
