/*
 * Reads moments from a table, grouped by movement, and blends the two around a given time. The
 * rows of a movement must stand in order of time.
 */
#include "tools/paint/Moves.h"

#include <algorithm>
#include <stdexcept>

Moves::Moves(const std::filesystem::path& table) {
  for (Row& row : readRows(table)) moves[row["move"]].push_back(std::move(row));
}

Values Moves::pose(const std::string& name, double time) const {
  const auto move = moves.find(name);
  if (move == moves.end()) throw std::runtime_error("there is no move \"" + name + "\"");
  const std::vector<Row>& moments = move->second;
  auto next = std::ranges::find_if(moments, [&](const Row& moment) { return moment.number("at") >= time; });
  if (next == moments.end()) --next;
  const Row& to = *next;
  const Row& from = next == moments.begin() ? to : *(next - 1);

  const double span = to.number("at") - from.number("at");
  // Before the first moment both ends are the same, so its pose holds.
  const double share = span > 0 ? (time - from.number("at")) / span : 1;
  // Starts and ends softly: a quarter of the time covers only 0.156 of the way.
  const double glide = share * share * (3 - 2 * share);
  Values pose;
  for (const auto& [joint, cell] : to.all())
    if (joint != "move" && joint != "at")
      pose[joint] = shortNumber(from.number(joint) + (to.number(joint) - from.number(joint)) * glide);
  return pose;
}
