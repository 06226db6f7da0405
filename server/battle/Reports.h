#pragma once

#include <optional>
#include <string>
#include <vector>

struct Army;
class World;
namespace msg {
class OnceBattleRes;
}

// A fight that somebody has won at a point, as others may watch it.
struct WonFight {
  int number = 0;  // of those at that point; the later, the higher
  int64_t player = 0;
  std::string name;
  int level = 0, power = 0;
  std::string report;  // JSON
};

// What lists of a point name, and nothing else.
struct PointRecords {
  std::vector<WonFight> fights;

  const WonFight* first() const;                 // null: nobody has won there
  std::vector<const WonFight*> weakest() const;  // both of different players
  std::vector<const WonFight*> latest() const;
  void add(WonFight fight);
};

// A fight with all that is known of its heroes, key for key as reports are kept.
std::string reportOf(const msg::OnceBattleRes& course, const Army& first, const Army& second);

// A file for each point.
class Reports {
 public:
  explicit Reports(World& world) : world_(world) {}

  PointRecords at(int battleType, int point) const;
  void add(int battleType, int point, WonFight fight) const;  // within a deed

  // Clients name a report by such a text.
  static std::string name(int battleType, int point, const WonFight& fight);
  std::optional<std::string> named(const std::string& name) const;

 private:
  World& world_;
};
