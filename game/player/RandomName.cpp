/*
 * Puts a random name together from two separate draws, a family name and then a given name that
 * suits the sex.
 */
#include "game/player/RandomName.h"

#include <cmath>

#include "game/core/Random.h"
#include "game/player/RandomNameInfo.h"

namespace {

std::string drawFrom(std::string RandomNameInfo::*column) {
  const auto& names = table<RandomNameInfo>();
  // Counts up to the first empty cell, so names below a gap are not drawn.
  size_t count = 0;
  while (count < names.size() && !(names[count].*column).empty()) ++count;
  if (!count) return "";
  const double place = randomShare() * static_cast<double>(count - 1);
  return names[static_cast<size_t>(std::lround(place))].*column;
}

}  // namespace

std::string getRandomName(std::string_view sex) {
  return drawFrom(&RandomNameInfo::familyName) +
         drawFrom(sex == "w" ? &RandomNameInfo::womanName : &RandomNameInfo::manName);
}
