#include <algorithm>
#include <atomic>
#include <cstdio>
#include <memory>
#include <mutex>
#include <thread>

#include "tools/paint/Effects.h"
#include "tools/paint/Figures.h"
#include "tools/paint/Ledger.h"
#include "tools/paint/Scenery.h"
#include "tools/paint/Wanted.h"

namespace {

using Work = std::vector<const Packs::value_type*>;

struct Task {
  const Packs::value_type* entry;
  std::shared_ptr<Commission> commission;
  std::size_t frame;
};

// Every frame of the packs that changed, the largest pack first, on all processors. The faults, one a line.
std::string paintAll(const Work& work, const std::filesystem::path& out, Ledger& ledger) {
  std::vector<Task> tasks;
  std::atomic<std::size_t> next = 0;
  std::mutex door;
  std::string faults;
  const auto tryFor = [&](const Packs::value_type& entry, const auto& what) {
    try {
      what();
    } catch (const std::exception& error) {
      std::lock_guard inside(door);
      faults += entry.first + ": " + error.what() + '\n';
    }
  };
  const auto worker = [&] {
    for (std::size_t i; (i = next++) < tasks.size();) {
      const Task task = std::move(tasks[i]);  // a pack's pictures go with its last task
      tryFor(*task.entry, [&] {
        if (!task.commission->paint(task.frame)) return;
        std::lock_guard inside(door);
        ledger.note(task.entry->first, task.entry->second);
      });
    }
  };

  for (const auto* entry : work)
    tryFor(*entry, [&] {
      const auto commission = std::make_shared<Commission>(entry->second, out / entry->first);
      for (std::size_t i = 0; i < commission->frames(); ++i) tasks.push_back({entry, commission, i});
    });
  std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
  for (auto& thread : workers) thread = std::jthread(worker);
  workers.clear();
  return faults;
}

int run(const std::filesystem::path& assets, const std::filesystem::path& out) {
  const auto art = assets / "art";
  const Drawings drawings(art);
  Packs packs;
  const Cast cast(art / "figures");
  addParts(packs, drawings, cast, art / "parts");
  addFigures(packs, drawings, cast, art / "figures");
  addEffects(packs, drawings, art / "effects");
  addScenes(packs, drawings, art / "scenes.tsv", assets / "tables");

  Ledger ledger(out);
  Work work;
  for (const auto& entry : packs) {
    create_directories((out / entry.first).parent_path());
    if (ledger.isPainted(entry.first, entry.second)) continue;
    work.push_back(&entry);
    ledger.forget(entry.first);
  }
  ledger.save();  // whoever is stopped in the middle leaves them half painted
  std::ranges::sort(work, std::greater(), [](const auto* entry) { return entry->second.frames.size(); });
  std::string faults = paintAll(work, out, ledger);
  for (const std::string& line : unpainted(packs, assets)) faults += line + '\n';
  if (!work.empty()) std::printf("Painted %zu of %zu packs\n", work.size(), packs.size());
  std::fputs(faults.c_str(), stderr);
  return faults.empty() ? 0 : 1;
}

}  // namespace

// paint ASSETS OUT: turns ASSETS/art into texture packs in the folder OUT, and fails when a layout in
// ASSETS/ui or a table in ASSETS/tables wants something that nobody painted.
int main(int count, char** words) {
  if (count != 3) {
    std::fputs("paint ASSETS OUT\n", stderr);
    return 2;
  }
  try {
    return run(words[1], words[2]);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
