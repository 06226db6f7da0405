#pragma once

#include "tools/paint/Moves.h"

// Everyone who can be painted, by name, and how they move.
class Cast {
 public:
  explicit Cast(const std::filesystem::path& folder);

  const std::vector<std::string>& names() const { return all; }

  // What a figure wears and holds, standing at ease and seen from the front.
  Values looks(const std::string& name) const;
  Values pose(const std::string& move, double time) const { return moves.pose(move, time); }

 private:
  Moves moves;
  std::vector<std::string> all;
  std::map<std::string, Values, std::less<>> figures;
};
