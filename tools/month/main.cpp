#include <cstdio>
#include <cstdlib>

#include "engine/platform/Files.h"
#include "proto/Awards.h"
#include "tools/march/Month.h"

namespace {

struct Column {
  const char* name;
  std::vector<int> kinds;  // AwardKind::…
};
const std::vector<Column> COLUMNS = {
    {"coins", {AwardKind::Coin}},
    {"gold", {AwardKind::Gold}},
    {"souls", {AwardKind::BlueSoul, AwardKind::PurpleSoul, AwardKind::OrangeSoul}},
    {"exp", {AwardKind::Exp}}};

int64_t gotOf(const Takings& takings, const Column& column) {
  int64_t sum = 0;
  for (const int kind : column.kinds)
    if (const auto got = takings.got.find(kind); got != takings.got.end()) sum += got->second;
  return sum;
}

void tellDays(const std::vector<Evening>& evenings) {
  std::puts("day level  power minutes      coins  gold  souls        exp");
  int number = 0;
  for (const Evening& evening : evenings) {
    double minutes = 0;
    std::vector<int64_t> all(COLUMNS.size());
    for (const auto& [name, takings] : evening.takings) {
      minutes += takings.minutes;
      for (size_t i = 0; i < all.size(); ++i) all[i] += gotOf(takings, COLUMNS[i]);
    }
    std::printf("%3d %5d %6d %7.0f %10ld %5ld %6ld %10ld\n", ++number, evening.level, evening.power, minutes,
                all[0], all[1], all[2], all[3]);
  }
}

void tellRooms(const std::vector<Evening>& evenings) {
  std::map<std::string, Takings> all;
  std::vector<double> sums(COLUMNS.size());
  for (const Evening& evening : evenings)
    for (const auto& [name, takings] : evening.takings) {
      Takings& room = all[name];
      room.minutes += takings.minutes;
      room.visits += takings.visits;
      room.fights += takings.fights;
      for (const auto& [kind, amount] : takings.got) room.got[kind] += amount;
      for (size_t i = 0; i < sums.size(); ++i) sums[i] += static_cast<double>(gotOf(takings, COLUMNS[i]));
    }
  std::printf("\n%-14s minutes a day  fights", "");
  for (const Column& column : COLUMNS) std::printf(" %6s", column.name);
  std::puts("");
  for (const auto& [name, takings] : all) {
    std::printf("%-14s %13.1f %7.1f", name.c_str(), takings.minutes / static_cast<double>(evenings.size()),
                takings.fights / static_cast<double>(evenings.size()));
    for (size_t i = 0; i < sums.size(); ++i)
      std::printf(" %5.1f%%", sums[i] ? 100 * static_cast<double>(gotOf(takings, COLUMNS[i])) / sums[i] : 0);
    std::puts("");
  }
}

}  // namespace

int main(int argc, char** argv) {
  readFilesFrom({"build/art", "assets"});
  Life life;
  if (argc > 1) life.days = std::atoi(argv[1]);
  if (argc > 2) life.luck = static_cast<uint32_t>(std::atoi(argv[2]));
  const std::vector<Evening> evenings = live(life);
  tellDays(evenings);
  tellRooms(evenings);
}
