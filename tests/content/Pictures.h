#pragma once

#include <filesystem>
#include <set>
#include <string>

#include "tests/content/Tables.h"

// The pictures, clips and sounds that the game has: each is a drawing or a score of its own, or a line in
// one of their tables.
class Pictures {
 public:
  explicit Pictures(const std::filesystem::path& assets);

  // A portrait such as Face_LvBu is made of the pattern Face_{figure} and a figure; the player's own figures
  // are there for a man and a woman.
  bool has(const std::string& file) const;

 private:
  std::set<std::string> names;
};

// Whatever a table names is there.
void checkPictures(Tables& tables, const Pictures& pictures);
