/*
 * Gathers waiting times by kind of request and reads medians and other shares from them by rank,
 * for each kind in a table or for all together.
 */
#include "tests/bench/Waits.h"

#include <algorithm>
#include <cstdio>

namespace {

double at(std::vector<double> ms, double share) {
  if (ms.empty()) return 0;
  // Rounds down: among ten values a share of 0.5 gives 4.5 and thus the fifth smallest, and 1
  // gives the largest. The vector is a copy because nth_element reorders it.
  const auto place = static_cast<size_t>(share * static_cast<double>(ms.size() - 1));
  std::ranges::nth_element(ms, ms.begin() + static_cast<ptrdiff_t>(place));
  return ms[place];
}

}  // namespace

void Waits::add(const std::string& what, double ms, bool isRefused) {
  all_[what].ms.push_back(ms);
  all_[what].refused += isRefused;
}

double Waits::of(double share) const {
  std::vector<double> together;
  for (const auto& [what, kind] : all_) together.insert(together.end(), kind.ms.begin(), kind.ms.end());
  return at(std::move(together), share);
}

size_t Waits::count() const {
  size_t count = 0;
  for (const auto& [what, kind] : all_) count += kind.ms.size();
  return count;
}

std::string Waits::slowest(size_t most) const {
  std::vector<std::pair<double, std::string>> rows;
  for (const auto& [what, kind] : all_) {
    char row[120];
    std::snprintf(row, sizeof row, "%8.1f %8.1f %7zu %7d  ", at(kind.ms, 0.5), at(kind.ms, 1), kind.ms.size(),
                  kind.refused);
    // Negated, so that the ascending sort puts the longest worst wait first.
    rows.emplace_back(-at(kind.ms, 1), row + what + "\n");
  }
  std::ranges::sort(rows);
  std::string table = "  median    worst   times refused  (ms)\n";
  for (size_t i = 0; i < std::min(most, rows.size()); ++i) table += rows[i].second;
  return table;
}
