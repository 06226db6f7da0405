/*
 * Keeps fight reports as JSON files, in one folder per expiry date, and finds them again by
 * number. keepReplay() draws the next number from a shared count and files the report under its
 * last day; replay() knows only the number, so it tries each folder whose day is not over. Old
 * days go as whole folders.
 */
#include "server/battle/Replays.h"

#include "engine/platform/Time.h"
#include "server/Shared.h"

namespace fs = std::filesystem;

namespace {

struct ReplayCount {
  int last = 0;
  bool operator==(const ReplayCount&) const = default;
};
KEPT(ReplayCount, last)
const Shared<ReplayCount> count("replays");

// A folder for each day on which fights are there for the last time.
fs::path folderOf(const World& world) { return world.settings.folder / "replays"; }

std::string fileOf(const std::string& day, int number) {
  return "replays/" + day + "/" + std::to_string(number) + ".json";
}

bool isOver(const fs::path& day) { return std::atoll(day.filename().c_str()) < dateOf(wallClock()); }

void removeOld(const fs::path& folder) {
  std::error_code unimportant;  // then they go the next time
  for (const auto& day : fs::directory_iterator(folder, unimportant))
    if (isOver(day)) fs::remove_all(day.path(), unimportant);
}

}  // namespace

int keepReplay(World& world, std::string report, int days) {
  const int number = ++count.change(world).last;
  const std::string lastDay = std::to_string(dateOf(wallClock() + days * DAY));
  // create_directories() is true only when it has made a folder, so the clean-up runs with the
  // first fight of a new last day and not with each one.
  if (std::error_code unimportant; fs::create_directories(folderOf(world) / lastDay, unimportant))
    removeOld(folderOf(world));
  world.keep(fileOf(lastDay, number), [report = std::move(report)] { return report; });
  return number;
}

std::optional<std::string> replay(const World& world, int number) {
  std::error_code none;
  for (const auto& day : fs::directory_iterator(folderOf(world), none))
    if (!isOver(day))
      if (auto report = world.content(fileOf(day.path().filename(), number)); !report.empty()) return report;
  return {};
}
