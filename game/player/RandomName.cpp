#include "game/player/RandomName.h"

#include <cmath>
#include <random>

#include "game/player/RandomNameInfo.h"

namespace {

std::string drawFrom(std::string RandomNameInfo::*column) {
  static std::mt19937 random{std::random_device{}()};
  const auto& names = table<RandomNameInfo>();
  size_t count = 0;
  while (count < names.size() && !(names[count].*column).empty()) ++count;
  if (!count) return "";
  const double place = std::uniform_real_distribution<>(0, static_cast<double>(count - 1))(random);
  return names[static_cast<size_t>(std::lround(place))].*column;
}

}  // namespace

std::string getRandomName(std::string_view sex) {
  return drawFrom(&RandomNameInfo::familyName) +
         drawFrom(sex == "w" ? &RandomNameInfo::womanName : &RandomNameInfo::manName);
}
