/*
 * Paints the figures: their actions in each facing, their portraits and the looping clips.
 * Everything ends in add(), which completes the values with the drawing's defaults and appends a
 * frame to a pack. Moving pictures pass through addMoment() first, which lays a pose over the
 * figure's looks. Worker threads paint the actions into packs of their own while the calling
 * thread does portraits and clips, and the results are joined at the end.
 */
#include "tools/paint/Figures.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <future>
#include <stdexcept>
#include <thread>

#include "tools/paint/Rows.h"

namespace {

bool playsIn(const Row& facing, const Row& action, const std::string& style) {
  if (action["style"] != "any" && action["style"] != style) return false;
  // The duel style plays its actions in every facing. Spaces around both texts make whole words
  // match: "run" is found in "walk run" but not in "runaway".
  return style == "duel" || facing["actions"] == "all" ||
         (" " + facing["actions"] + " ").find(" " + action["action"] + " ") != std::string::npos;
}

// Ahead is along the way of the facing, which climbs or falls on the screen.
void walk(Values& looks, double slope) {
  const double ahead = std::stod(looks["x"]), down = std::stod(looks["y"]);
  // With a slope of 12 degrees, 100 units ahead add about 21.26 to y, which is downwards in SVG.
  looks["y"] = shortNumber(down + ahead * std::tan(slope * M_PI / 180));
}

void turn(Values& looks, const Row& facing) {
  for (const char* column : {"view", "slope", "look", "slim"}) looks[column] = facing[column];
}

// Keeps references to packs, drawings and cast, which must outlive it, but reads its own tables.
class Painter {
 public:
  Painter(Packs& packs, const Drawings& drawings, const Cast& cast, const std::filesystem::path& folder)
      : packs(packs),
        drawings(drawings),
        cast(cast),
        facings(readRows(folder / "facings.tsv")),
        actions(readRows(folder / "actions.tsv")),
        portraits(readRows(folder / "portraits.tsv")) {}

  void addMoves(const std::string& figure) {
    const Drawing drawing = drawings.read("figures/figure");
    Values looks = cast.looks(figure);
    for (const Row& facing : facings) {
      // The same looks serve each facing in turn; that works because turn() sets the same four
      // values every time.
      turn(looks, facing);
      Pack& pack = packs["avatar/" + facing["facing"] + figure];
      for (const Row& action : actions)
        if (playsIn(facing, action, looks["style"])) addAction(pack, drawing, facing, action, looks);
    }
  }

  // Clips that go round: the moment after their last frame is their first.
  void addClips(const std::vector<Row>& clips) {
    const Drawing drawing = drawings.read("figures/traveller");
    for (const Row& clip : clips) {
      Values looks = cast.looks(clip["figure"]);
      const auto facing =
          std::ranges::find(facings, clip["facing"], [](const Row& row) { return row["facing"]; });
      if (facing == facings.end()) throw std::runtime_error(clip.where() + ": there is no such facing");
      turn(looks, *facing);
      const int frames = int(clip.number("frames"));
      // Divides by the number of frames: four fall on 0, 0.25, 0.5 and 0.75, and time 1 is left to
      // the next round.
      for (int i = 0; i < frames; ++i)
        addMoment(packs[clip["pack"]], "MOV_T", i, drawing, clip["move"], double(i) / frames, looks);
    }
  }

  void addPortraits(const std::string& figure) {
    const Values looks = cast.looks(figure);
    for (const Row& portrait : portraits) {
      const std::string& who = portrait["who"];
      // A portrait line can be meant for all, for one figure or for a kind of figure.
      if (who != "all" && who != figure && who != looks.at("kind")) continue;
      const Drawing drawing = drawings.read("figures/" + portrait["drawing"]);
      const std::string name = fill(portrait["name"], looks);
      add(packFor(packs, portrait["pack"], name), name, 0, drawing, looks);
    }
  }

 private:
  void addAction(Pack& pack, const Drawing& drawing, const Row& facing, const Row& action,
                 const Values& looks) {
    const int frames = int(action.number("frames"));
    // Unlike a looping clip, an action ends on its final pose: five frames run from 0 to 1 in
    // quarters. This expects two frames or more.
    for (int i = 0; i < frames; ++i)
      addMoment(pack, facing["facing"] + "_" + action["action"], i, drawing, action["move"],
                double(i) / (frames - 1), looks);
  }

  void addMoment(Pack& pack, const std::string& name, int number, const Drawing& drawing,
                 const std::string& move, double time, Values looks) {
    // The looks are a copy, so one moment's joints do not reach the next. The pose replaces the
    // resting one, and walk() must follow because it reads the x and y set here.
    for (auto& [joint, value] : cast.pose(move, time)) looks[joint] = value;
    walk(looks, std::stod(looks["slope"]));
    add(pack, name, number, drawing, looks);
  }

  void add(Pack& pack, const std::string& name, int number, const Drawing& drawing, Values looks) {
    // Insert fills gaps only: what the figure or pose says beats the drawing's defaults.
    looks.insert(drawing.defaults.begin(), drawing.defaults.end());
    pack.frames.push_back(
        {frameName(name, number), drawings.document(drawing, looks), drawing.width, drawing.height});
  }

  Packs& packs;
  const Drawings& drawings;
  const Cast& cast;
  std::vector<Row> facings, actions, portraits;
};

}  // namespace

void addFigures(Packs& packs, const Drawings& drawings, const Cast& cast,
                const std::filesystem::path& folder) {
  const auto tryFor = [](const std::string& figure, const auto& what) {
    try {
      what();
    } catch (const std::exception& error) {
      throw std::runtime_error("figures, " + figure + ": " + error.what());
    }
  };
  // Moves are some thousand documents, and each figure's have packs of their own: several threads write them.
  const std::vector<std::string>& names = cast.names();
  // Each thread takes the next free index until none is left. The counter is declared before the
  // futures because they are destroyed first and wait for their threads, which still use it if
  // something throws below.
  std::atomic<std::size_t> next = 0;
  // The number of threads may be reported as 0, but one is needed.
  std::vector<std::future<Packs>> moves(std::max(1u, std::thread::hardware_concurrency()));
  for (auto& share : moves)
    share = std::async(std::launch::async, [&] {
      Packs own;
      Painter painter(own, drawings, cast, folder);
      for (std::size_t i; (i = next++) < names.size();) tryFor(names[i], [&] { painter.addMoves(names[i]); });
      return own;
    });

  Painter painter(packs, drawings, cast, folder);
  for (const std::string& figure : names) tryFor(figure, [&] { painter.addPortraits(figure); });
  painter.addClips(readRows(folder / "clips.tsv"));
  // Waits for each thread and rethrows what it threw; the shared packs are touched by this thread
  // alone.
  for (auto& share : moves) packs.merge(share.get());
}
