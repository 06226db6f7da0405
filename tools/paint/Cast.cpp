#include "tools/paint/Cast.h"

#include <stdexcept>

namespace {

// The first line's cells stand where a figure's own are empty.
Values dress(const Row& usual, const Row& figure) {
  Values looks;
  for (const auto& [column, cell] : usual.all())
    looks[column] = figure[column].empty() ? cell : figure[column];
  looks["legs"] = looks["mount"] == "none" ? looks["body"] : "none";  // a rider's are part of the mount
  looks["scalp"] = looks["hairstyle"] == "none" ? looks["skin"] : looks["hair"];
  looks.insert({{"view", "front"}, {"slope", "12"}, {"look", "6"}, {"slim", "1"}});
  return looks;
}

}  // namespace

Cast::Cast(const std::filesystem::path& folder) : moves(folder / "moves.tsv") {
  const auto rows = readRows(folder / "figures.tsv");
  for (std::size_t i = 1; i < rows.size(); ++i) {
    Values looks = dress(rows.front(), rows[i]);
    looks.merge(moves.pose("hold", 0));
    all.push_back(looks.at("figure"));
    figures[all.back()] = std::move(looks);
  }
}

Values Cast::looks(const std::string& name) const {
  const auto figure = figures.find(name);
  if (figure == figures.end()) throw std::runtime_error("nobody is called \"" + name + "\"");
  return figure->second;
}
