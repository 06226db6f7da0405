/*
 * Keeps the rules of each battle type in one map, which Contest objects fill and contestOf()
 * reads.
 */
#include "server/battle/Contest.h"

#include <map>
#include <stdexcept>

#include "server/battle/Reports.h"

namespace {

auto& contests() {
  // Created at first use, so contests defined as globals in other files can register in whatever
  // order they are built.
  static std::map<int, Contest::Rules> all;
  return all;
}

}  // namespace

std::string Battle::report() const { return reportOf(outcome.course, army, enemies); }

Contest::Contest(int battleType, Rules rules) {
  // A second contest of the same type throws.
  if (!contests().emplace(battleType, std::move(rules)).second)
    throw std::logic_error("Two contests have the battle type " + std::to_string(battleType));
}

void strengthenAttacker(Session&, Army& army) { army.vigour = 1.1; }

int numberOf(const msg::BattleReqMsg& wish, int place) {
  return place < wish.battleparams_size() ? wish.battleparams(place) : 0;
}

const Contest::Rules* contestOf(int battleType) {
  const auto known = contests().find(battleType);
  return known == contests().end() ? nullptr : &known->second;
}
