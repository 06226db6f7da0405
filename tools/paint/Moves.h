#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "tools/paint/Fill.h"
#include "tools/paint/Rows.h"

// Movements as tables write them: a line for each moment, with a number for whatever moves.
class Moves {
 public:
  explicit Moves(const std::filesystem::path& table);

  // Where everything is at a time from 0 to 1, gliding from moment to moment.
  Values pose(const std::string& move, double time) const;

 private:
  std::map<std::string, std::vector<Row>, std::less<>> moves;
};
