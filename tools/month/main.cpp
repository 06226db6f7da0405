/*
 * Lives a month and prints it twice: day by day with the best sources, then as an average day with
 * the share of each room. Both tables come from the evenings that live() returns, and the second
 * adds them up by room first. GOODS says which kinds make up a column, and gotOf() reduces takings
 * to such a column, so gains are counted alike in both.
 */
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>

#include "engine/platform/Files.h"
#include "proto/Awards.h"
#include "tools/march/Month.h"

namespace {

// Kinds of one good are added without weights: 3 blue souls and 1 orange one make 4.
struct Good {
  const char* name;
  std::vector<int> kinds;  // AwardKind::…
};
// The order matters: the first three are the sources in the daily table, and the second table has
// a column for each, from left to right.
const Good GOODS[] = {{"coins", {AwardKind::Coin}},
                      {"gold", {AwardKind::Gold}},
                      {"souls", {AwardKind::BlueSoul, AwardKind::PurpleSoul, AwardKind::OrangeSoul}},
                      {"exp", {AwardKind::Exp}},
                      {"prestige", {AwardKind::Prestige}},
                      {"war souls", {AwardKind::BattleSoul}},
                      {"merit", {AwardKind::Merit}},
                      {"pages", {AwardKind::Peach}},
                      {"stones", {AwardKind::StrengthenStone}},
                      {"anima", {AwardKind::Anima}},
                      {"hoes", {AwardKind::Hoe}},
                      {"wills", {AwardKind::HeroSoul}},
                      {"gems", {AwardKind::Piece1, AwardKind::Piece2}}};

// A kind that never came isn't in the map and adds nothing.
double gotOf(const Takings& takings, const Good& good) {
  double sum = 0;
  for (const int kind : good.kinds)
    if (const auto got = takings.got.find(kind); got != takings.got.end())
      sum += static_cast<double>(got->second);
  return sum;
}

double coinsSpent(const Takings& takings) {
  const auto spent = takings.spent.find(AwardKind::Coin);
  return spent == takings.spent.end() ? 0 : static_cast<double>(spent->second);
}

double sumOf(const std::map<std::string, Takings>& rooms, const Good& good) {
  double sum = 0;
  for (const auto& [name, takings] : rooms) sum += gotOf(takings, good);
  return sum;
}

// "1036k: story 27%, carts 14%, city 13%"
std::string sourcesOf(const std::map<std::string, Takings>& rooms, const Good& good) {
  constexpr size_t MOST = 3;
  const double all = sumOf(rooms, good);
  std::vector<std::pair<double, std::string>> sources;
  // Rooms that brought nothing are left out, which also keeps the division from meeting a total of
  // 0.
  for (const auto& [name, takings] : rooms)
    if (const double got = gotOf(takings, good); got > 0) sources.emplace_back(got / all, name);
  // By share, the greatest first; where shares are equal the names decide, in reverse order.
  std::ranges::sort(sources, std::greater());
  constexpr double MANY = 10'000;
  // 9999 is written in full, 10400 as 10k.
  std::string text =
      all < MANY ? std::to_string(std::lround(all)) : std::to_string(std::lround(all / 1000)) + 'k';
  // Sources after the third are dropped, so the percentages may add up to less than 100: 600, 250,
  // 100 and 50 out of 1000 give 60%, 25% and 10%.
  for (size_t i = 0; i < std::min(MOST, sources.size()); ++i)
    text += (i ? ", " : ": ") + sources[i].second + ' ' +
            std::to_string(std::lround(100 * sources[i].first)) + '%';
  return text;
}

void tellDays(const std::vector<Evening>& evenings) {
  std::puts("day level  power  map minutes  has: coins  gold  and what came that day, from where");
  int number = 0;
  for (const Evening& evening : evenings) {
    // Only what kept him busy counts; waiting for the next hour adds nothing.
    double minutes = 0;
    for (const auto& [name, takings] : evening.takings) minutes += takings.minutes;
    std::printf("%3d %5d %6d %4d %7.0f %10d %5d", ++number, evening.level, evening.power, evening.map,
                minutes, evening.purse.coin, evening.purse.gold);
    for (const Good& good : {GOODS[0], GOODS[1], GOODS[2]})
      std::printf("  %-52s", sourcesOf(evening.takings, good).c_str());
    std::puts("");
  }
}

// The share of each room in all that came, in the coins that went, and in his time.
void tellRooms(const std::vector<Evening>& evenings) {
  const std::map<std::string, Takings> rooms = together(evenings);
  double minutes = 0, spent = 0;
  for (const auto& [name, takings] : rooms) {
    minutes += takings.minutes;
    spent += coinsSpent(takings);
  }
  // A double, so that the divisions below keep their fractions: 45 fights in 30 days are 1.5.
  // There has to be at least one evening.
  const auto days = static_cast<double>(evenings.size());
  std::printf("\n%-14s minutes fights     spent", "a day");
  for (const Good& good : GOODS) std::printf(" %9s", good.name);
  // This row has amounts for a day. Those below it have percentages of the whole, except for the
  // fights, which are again a number for a day.
  std::printf("\n%-14s %7.1f %6s %9.0f", "all", minutes / days, "", spent / days);
  for (const Good& good : GOODS) std::printf(" %9.0f", sumOf(rooms, good) / days);
  std::puts("");
  for (const auto& [name, takings] : rooms) {
    std::printf("%-14s %6.1f%% %6.1f", name.c_str(), 100 * takings.minutes / minutes, takings.fights / days);
    const double paid = coinsSpent(takings);
    // A room that cost nothing gets a blank of the same width, so the columns stay in line. Where
    // something was paid, `spent` is above 0 and can divide.
    paid ? std::printf(" %8.1f%%", 100 * paid / spent) : std::printf(" %9s", "");
    for (const Good& good : GOODS) {
      const double got = gotOf(takings, good);
      // Likewise for goods: 250 of 1000 stones are 25.0%, and none leave a blank.
      got ? std::printf(" %8.1f%%", 100 * got / sumOf(rooms, good)) : std::printf(" %9s", "");
    }
    std::puts("");
  }
}

}  // namespace

// Takes days, luck and level in this order, so a level can't be given without the two before it;
// what is left out stays as Life has it. A std::exception from reading, living or telling ends
// here, with its text printed and exit code 1.
int main(int argc, char** argv) try {
  readFilesFrom({"build/art", "assets"});
  Life life;
  if (argc > 1) life.days = std::atoi(argv[1]);
  if (argc > 2) life.luck = static_cast<uint32_t>(std::atoi(argv[2]));
  if (argc > 3) life.level = std::atoi(argv[3]);
  const std::vector<Evening> evenings = live(life);
  tellDays(evenings);
  tellRooms(evenings);
} catch (const std::exception& fault) {
  std::puts(fault.what());
  return 1;
}
