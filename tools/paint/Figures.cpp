#include "tools/paint/Figures.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "tools/paint/Moves.h"
#include "tools/paint/Rows.h"

namespace {

struct Stage {
  std::vector<Row> facings, actions, portraits;
  Moves moves;
  Drawing body;
};

// What a figure wears, with the first line's cells where its own are empty.
Values looksOf(const Row& usual, const Row& figure) {
  Values looks;
  for (const auto& [column, cell] : usual.all())
    looks[column] = figure[column].empty() ? cell : figure[column];
  looks["legs"] = looks["mount"] == "none" ? looks["body"] : "none";  // a rider's are part of the mount
  looks["scalp"] = looks["hairstyle"] == "none" ? looks["skin"] : looks["hair"];
  return looks;
}

bool playsIn(const Row& facing, const Row& action, const std::string& style) {
  if (action["style"] != "any" && action["style"] != style) return false;
  return style == "duel" || facing["actions"] == "all" ||
         (" " + facing["actions"] + " ").find(" " + action["action"] + " ") != std::string::npos;
}

void addAction(Pack& pack, const Drawings& drawings, const Stage& stage, const Row& facing, const Row& action,
               Values looks) {
  const int frames = int(action.number("frames"));
  for (int i = 0; i < frames; ++i) {
    for (auto& [joint, value] : stage.moves.pose(action["move"], double(i) / (frames - 1)))
      looks[joint] = value;
    const double climb = std::tan(facing.number("slope") * M_PI / 180);
    looks["y"] = shortNumber(std::stod(looks["y"]) + std::stod(looks["x"]) * climb);
    pack.frames.push_back({frameName(facing["facing"] + "_" + action["action"], i),
                           drawings.document(stage.body, looks), stage.body.width, stage.body.height});
  }
}

void addPortraits(Packs& packs, const Drawings& drawings, const Stage& stage, const std::string& figure,
                  Values looks) {
  for (auto& [joint, value] : stage.moves.pose("hold", 0)) looks[joint] = value;
  looks.insert({{"figure", figure}, {"view", "front"}, {"slope", "12"}, {"look", "6"}});
  for (const Row& portrait : stage.portraits) {
    if (portrait["who"] != "all" && portrait["who"] != figure) continue;
    const Drawing drawing = drawings.read("figures/" + portrait["drawing"]);
    packs[portrait["pack"]].frames.push_back({frameName(fill(portrait["name"], looks), 0),
                                              drawings.document(drawing, looks), drawing.width,
                                              drawing.height});
  }
}

}  // namespace

void addFigures(Packs& packs, const Drawings& drawings, const std::filesystem::path& folder) {
  const Stage stage{readRows(folder / "facings.tsv"), readRows(folder / "actions.tsv"),
                    readRows(folder / "portraits.tsv"), Moves(folder / "moves.tsv"),
                    drawings.read("figures/figure")};
  const auto figures = readRows(folder / "figures.tsv");
  for (std::size_t i = 1; i < figures.size(); ++i) {
    Values looks = looksOf(figures.front(), figures[i]);
    addPortraits(packs, drawings, stage, figures[i]["figure"], looks);
    for (const Row& facing : stage.facings) {
      for (const char* column : {"view", "slope", "look"}) looks[column] = facing[column];
      Pack& pack = packs["avatar/" + facing["facing"] + figures[i]["figure"]];
      for (const Row& action : stage.actions) try {
          if (playsIn(facing, action, looks["style"]))
            addAction(pack, drawings, stage, facing, action, looks);
        } catch (const std::exception& error) {
          throw std::runtime_error(figures[i].where() + ", " + figures[i]["figure"] + ": " + error.what());
        }
    }
  }
}
