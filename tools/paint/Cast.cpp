/*
 * Gives each figure one complete set of values when the cast is built, and hands out copies by
 * name. A figure's line is completed from the first line of the table, then joined by the resting
 * pose at time 0 and by its bearing. The later two only add names that are still absent, so the
 * order of these steps decides which source wins.
 */
#include "tools/paint/Cast.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

#include "game/core/QualityColor.h"

namespace {

// The buffer holds the sign, six digits and the closing zero, so a colour must fit in 24 bits.
std::string colourOf(int quality) {
  char text[8];
  std::snprintf(text, sizeof text, "#%06x", getHeroColor(quality));
  return text;
}

const Row& bearingOf(const Values& looks, const std::vector<Row>& bearings) {
  const std::string& wanted = looks.at("bearing");
  const auto bearing =
      std::ranges::find_if(bearings, [&](const Row& row) { return row["bearing"] == wanted; });
  if (bearing == bearings.end()) throw std::runtime_error("there is no bearing \"" + wanted + "\"");
  return *bearing;
}

// The first line's cells stand where a figure's own are empty.
Values dress(const Row& usual, const Row& figure) {
  Values looks;
  for (const auto& [column, cell] : usual.all())
    looks[column] = figure[column].empty() ? cell : figure[column];
  looks["legs"] = looks["mount"] == "none" ? looks["body"] : "none";  // a rider's are part of the mount
  looks["aura"] = colourOf(int(std::stod(looks["quality"])));
  looks["left"] = looks["offhand"] == "none" ? "empty" : "full";  // the hand
  looks["scalp"] = looks["hairstyle"] == "none" ? looks["skin"] : looks["hair"];
  // Insert leaves existing names alone: these stand only where the table has no such column.
  looks.insert({{"view", "front"}, {"slope", "12"}, {"look", "6"}, {"slim", "1"}});
  return looks;
}

}  // namespace

Cast::Cast(const std::filesystem::path& folder) : moves(folder / "moves.tsv") {
  const auto rows = readRows(folder / "figures.tsv"), bearings = readRows(folder / "bearings.tsv");
  for (std::size_t i = 1; i < rows.size(); ++i) {
    Values looks = dress(rows.front(), rows[i]);
    looks.merge(moves.pose("hold", 0));
    const auto& bearing = bearingOf(looks, bearings).all();
    looks.insert(bearing.begin(), bearing.end());
    // This list keeps the order of the table, which the map does not.
    all.push_back(looks.at("figure"));
    figures[all.back()] = std::move(looks);
  }
}

Values Cast::looks(const std::string& name) const {
  const auto figure = figures.find(name);
  if (figure == figures.end()) throw std::runtime_error("nobody is called \"" + name + "\"");
  return figure->second;
}
