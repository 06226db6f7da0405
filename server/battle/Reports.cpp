/*
 * Keeps, for each point, the few won fights that its lists name, and turns a fight into the JSON
 * that is stored with them. reportOf() writes the course and adds the values of both armies;
 * Reports::add() reads a point's records, lets PointRecords::add() number the fight and drop what
 * no list names, and stores the file anew. named() goes the other way, from a text made by name()
 * to the report.
 */
#include "server/battle/Reports.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "game/core/Cell.h"
#include "server/World.h"
#include "server/battle/Fight.h"

using nlohmann::json;

// WITH_DEFAULT: a key that a stored file lacks leaves the member at its default instead of
// throwing.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(WonFight, number, player, name, level, power, report)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(PointRecords, fights)

namespace {

constexpr size_t LISTED = 2;

std::string fileOf(int battleType, int point) {
  return "reports/" + std::to_string(battleType) + "-" + std::to_string(point) + ".json";
}

// The first ones in this order, each of another player.
template <class Order>
std::vector<const WonFight*> listed(const std::vector<WonFight>& fights, Order isBefore) {
  // The pointers lead into fights and hold only until that vector changes. With the stable sort,
  // equal fights stay in the order in which they were added.
  std::vector<const WonFight*> all, list;
  for (const WonFight& fight : fights) all.push_back(&fight);
  std::ranges::stable_sort(all, [&](const WonFight* a, const WonFight* b) { return isBefore(*a, *b); });
  for (const WonFight* fight : all)
    if (list.size() < LISTED && !std::ranges::count(list, fight->player, &WonFight::player))
      list.push_back(fight);
  return list;
}

// Goes through the fields by reflection, so even unset ones appear, with their defaults. It knows
// three kinds only: repeated messages, strings and int32; a field of another kind needs a branch
// of its own here.
json jsonOf(const google::protobuf::Message& message) {
  json object = json::object();
  const auto& values = *message.GetReflection();
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    const auto* field = message.GetDescriptor()->field(i);
    json& value = object[field->name()];
    if (field->is_repeated()) {
      value = json::array();
      for (int j = 0; j < values.FieldSize(message, field); ++j)
        value.push_back(jsonOf(values.GetRepeatedMessage(message, field, j)));
    } else if (field->cpp_type() == field->CPPTYPE_STRING) {
      value = values.GetString(message, field);
    } else {
      value = values.GetInt32(message, field);
    }
  }
  return object;
}

// Heroes and fighters are matched by seat. Each hero of the course must have his fighter in this
// army, since the search result is used as it is.
void tellValues(json& heroes, const Army& army) {
  for (json& hero : heroes) {
    const auto& fighter = *std::ranges::find(army.fighters, hero["pos"].get<int>(), &Fighter::seat);
    const HeroValues& values = fighter.values;
    hero.update({{"str", values.force},
                 {"cmd", values.command},
                 {"inte", values.intelligence},
                 {"bP", powerOf(values)},
                 {"atk", values.attack},
                 {"dfs", values.defence},
                 {"mp", values.magic},
                 {"h", values.hit},
                 {"e", values.dodge},
                 {"c", values.crit},
                 {"ac", values.noCrit},
                 {"pv", values.block},
                 {"sv", values.firstStrike},
                 {"hi", values.heroic},
                 {"ti", values.tenacity}});
  }
}

}  // namespace

const WonFight* PointRecords::first() const {
  const auto first = std::ranges::min_element(fights, {}, &WonFight::number);
  return first == fights.end() ? nullptr : &*first;
}

std::vector<const WonFight*> PointRecords::weakest() const {
  return listed(fights, [](const WonFight& a, const WonFight& b) { return a.power < b.power; });
}

std::vector<const WonFight*> PointRecords::latest() const {
  return listed(fights, [](const WonFight& a, const WonFight& b) { return a.number > b.number; });
}

void PointRecords::add(WonFight fight) {
  const auto newest = latest();
  // Must come before push_back(), which may move the fights that newest points to. The newest
  // fight is always listed and so never dropped, hence no number comes twice.
  fight.number = newest.empty() ? 1 : newest.front()->number + 1;
  fights.push_back(std::move(fight));
  // Numbers and not pointers, since erase_if() moves the fights. Say 1 to 4 are of different
  // players with powers 50, 40, 30 and 60, and another player adds number 5 with power 20: first
  // is 1, weakest are 5 and 3, latest 5 and 4, so 2 goes.
  std::set<int> named = {first()->number};
  for (const auto& list : {weakest(), latest()})
    for (const WonFight* each : list) named.insert(each->number);
  std::erase_if(fights, [&](const WonFight& each) { return !named.contains(each.number); });
}

std::string reportOf(const msg::OnceBattleRes& course, const Army& first, const Army& second) {
  json report = jsonOf(course);
  tellValues(report["mH"], first);
  tellValues(report["eH"], second);
  // Text that is not valid UTF-8, in a name for instance, gets replacement characters; by default
  // dump() would throw.
  return report.dump(-1, ' ', false, json::error_handler_t::replace);
}

PointRecords Reports::at(int battleType, int point) const {
  // Without exceptions, empty or broken text parses to a discarded value, which is no object and
  // so gives empty records.
  const json records = json::parse(world_.content(fileOf(battleType, point)), nullptr, false);
  return records.is_object() ? records.get<PointRecords>() : PointRecords();
}

void Reports::add(int battleType, int point, WonFight fight) const {
  PointRecords records = at(battleType, point);
  records.add(std::move(fight));
  world_.keep(fileOf(battleType, point), [records] { return json(records).dump(); });
}

std::string Reports::name(int battleType, int point, const WonFight& fight) {
  return std::to_string(battleType) + "," + std::to_string(point) + "," + std::to_string(fight.number);
}

std::optional<std::string> Reports::named(const std::string& name) const {
  const auto [battleType, point, number] = std::array<int, 3>(Cell(name));
  const PointRecords records = at(battleType, point);
  const auto fight = std::ranges::find(records.fights, number, &WonFight::number);
  return fight == records.fights.end() ? std::nullopt : std::optional(fight->report);
}
