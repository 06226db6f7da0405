// Who stands on the ways of the campaign and the challenges, and what a player gets there.

#include <algorithm>

#include "proto/ActivityGifts.h"
#include "proto/Awards.h"
#include "proto/GuidActionId.h"
#include "proto/Items.h"
#include "tests/content/Rules.h"
#include "tests/content/Tables.h"

namespace {

using Complain = Tables::Complain;

// Soldiers without a name have the face of their troops.
bool isSomebody(Tables& tables, Sheet& points, std::size_t line) {
  // Goes by the picture alone: a point whose icon occurs in headImageRes of heroCorps counts as
  // nameless, whatever its pointName says.
  return !tables.values("heroCorps", "headImageRes").contains(points.cell(line, "pointInfoIcon"));
}

// Whoever gives a point his name and his face fights there.
void checkPersons(Tables& tables) {
  Sheet& heroes = tables.sheet("hero");
  // An id that hero lacks gets two empty strings from operator[], and so cannot fit a point that
  // has an icon.
  std::map<int, std::pair<std::string, std::string>> known;  // names and faces
  for (std::size_t i = 0; i < heroes.size(); ++i)
    known[heroes.cell(i, "heroId")] = {heroes.cell(i, "heroName"), heroes.cell(i, "headImageRes")};
  for (const char* table : {"storylineNode", "challengeNode"}) {
    Sheet& points = tables.sheet(table);
    for (std::size_t i = 0; i < points.size(); ++i) {
      const std::string name = points.cell(i, "pointName"), face = points.cell(i, "pointInfoIcon");
      const std::vector<int> enemies = points.cell(i, "generals");
      // The face has to be equal, but the name need only occur in that of the point, which may say
      // more: 吕布 is found in 虎牢关吕布.
      const auto isHe = [&](int enemy) {
        return known[enemy].second == face && name.find(known[enemy].first) != name.npos;
      };
      // One fitting enemy is enough. A point with a face of its own and an empty generals list is
      // complained of too, since none_of holds for an empty range.
      if (isSomebody(tables, points, i) && std::ranges::none_of(enemies, isHe))
        tables.fault(table, i, ", column generals: " + name + " does not fight");
    }
  }
}

// What is kept at the challenges that this hero gives his name to.
std::set<std::string> weaponsAt(Tables& tables, const std::string& hero) {
  // The hero comes as the text of his key. The result is empty if no row has that key or no
  // point's name ends with his.
  Sheet &heroes = tables.sheet("hero"), &points = tables.sheet("challengeNode");
  std::string name;
  for (std::size_t i = 0; i < heroes.size(); ++i)
    if (hero == heroes.key(i)) name = std::string(heroes.cell(i, "heroName"));
  std::set<std::string> weapons;
  // A place may stand before the name, so the ends are compared. Every text ends with an empty
  // name, hence the check before it. A point without a weapon adds "0", which keeps the set from
  // being empty: checkKeepers can then tell that the hero does stand on the way.
  for (std::size_t i = 0; i < points.size(); ++i)
    if (!name.empty() && std::string(points.cell(i, "pointName")).ends_with(name))
      weapons.insert(points.cell(i, "magicWeapon"));
  return weapons;
}

// Each magic weapon comes from somewhere, and from one keeper at most, who has a name.
void checkKeepers(Tables& tables) {
  // Gathers as text the weapons that can be had, starting with what lies outside the challenges:
  // the fb column of prestige, two gifts and the points of the story.
  std::set<std::string> won = tables.values("prestige", "fb");
  won.insert({std::to_string(VipGift::MagicWeapon), std::to_string(MemberGift::MAGIC_WEAPON)});
  Sheet& story = tables.sheet("storylineNode");
  for (std::size_t i = 0; i < story.size(); ++i)
    if (int(story.cell(i, "type")) == ItemType::MagicWeapon)
      for (const std::string& thing : Listed<std::string>(story.cell(i, "item"))) won.insert(thing);
  Sheet& points = tables.sheet("challengeNode");
  std::set<std::string> kept;
  for (std::size_t i = 0; i < points.size(); ++i) {
    const std::string weapon = points.cell(i, "magicWeapon");
    // 0 means that the point keeps none. It is left out before the insert, or the second such
    // point would count as another keeper of the same weapon.
    if (weapon == "0") continue;
    // insert tells in second whether the weapon is new, so of two points with one weapon the later
    // line gets the fault.
    if (!kept.insert(weapon).second)
      tables.fault("challengeNode", i, ", column magicWeapon: another one keeps " + weapon);
    if (!isSomebody(tables, points, i))
      tables.fault("challengeNode", i, ", column magicWeapon: its keeper has no name");
  }
  // Joined only here, because kept by itself is needed below to tell the weapons of the challenges
  // from those won elsewhere.
  won.insert(kept.begin(), kept.end());
  Sheet& weapons = tables.sheet("magicWeapon");
  for (std::size_t i = 0; i < weapons.size(); ++i) {
    const std::string weapon{weapons.key(i)};
    if (!won.contains(weapon)) tables.fault("magicWeapon", i, ": nobody can win it");
    const std::set<std::string> own = weaponsAt(tables, weapons.cell(i, "heroId"));
    // If weapon 7 names a hero whose own points give {"0"} while another's point keeps 7, that is
    // a fault. A hero without a point may leave his weapon to anyone, and a weapon that no
    // challenge keeps is not bound to his points.
    if (kept.contains(weapon) && !own.empty() && !own.contains(weapon))
      tables.fault("magicWeapon", i, ", column heroId: another one keeps it, though he stands on the way");
  }
}

// The materials that a point brings: one of a list, or all of a bundle.
struct Yield {
  std::size_t line = 0;
  int level = 0;
  int worst = 0, best = 0;  // qualities
  // For a list the mean of its counts, for a bundle their sum, so the two kinds must not be
  // compared with each other.
  double count = 0;
};

void compare(Tables& tables, const std::string& column, const std::vector<Yield>& yields) {
  for (const Yield& hard : yields) {
    // Only a strictly lower level is easier, so a point is never held against itself or its
    // equals. Take a hard point with worst 3 and count 2: an easier one with best 4 is a fault at
    // any count, one with best 3 only if its count is above 2, and one with best 2 never.
    const auto isBetter = [&hard](const Yield& easy) {
      const bool isMore = easy.best == hard.worst && easy.count > hard.count;
      return easy.level < hard.level && (easy.best > hard.worst || isMore);
    };
    if (std::ranges::any_of(yields, isBetter))
      tables.fault("challengeNode", hard.line, ", column " + column + ": an easier point brings better");
  }
}

// What is harder brings no worse materials, and no fewer.
void checkMaterials(Tables& tables) {
  Sheet &materials = tables.sheet("heroUpItem"), &awards = tables.sheet("awardInfo"),
        &points = tables.sheet("challengeNode");
  std::map<int, int> qualities;
  for (std::size_t i = 0; i < materials.size(); ++i)
    qualities[materials.cell(i, "id")] = materials.cell(i, "quality");
  std::map<int, std::vector<ItemCount>> bundles;
  for (std::size_t i = 0; i < awards.size(); ++i) bundles[awards.cell(i, "id")] = awards.cell(i, "heroItems");

  std::set<int> lastOfMaps;
  tables.each("challengeChapter", "allPoint",
              [&](Cell points, const Complain&) { lastOfMaps.insert(Listed<int>(points).back()); });

  // Filled by yieldOf on the side, from lists and bundles alike, and held against allPiont at the
  // end.
  std::map<int, std::set<int>> places;  // of each material
  std::vector<Yield> lists, gifts;
  for (std::size_t i = 0; i < points.size(); ++i) {
    const auto yieldOf = [&](const std::vector<ItemCount>& items) {
      // Needs at least one item because of front(). worst starts from the first item, as a start
      // at 0 would stay below all positive qualities.
      Yield yield{.line = i, .level = points.cell(i, "pointLevel"), .worst = qualities[items.front().id]};
      for (const ItemCount& item : items) {
        yield.worst = std::min(yield.worst, qualities[item.id]);
        yield.best = std::max(yield.best, qualities[item.id]);
        yield.count += item.count;
        places[item.id].insert(points.cell(i, "pointId"));
      }
      return yield;
    };
    const std::vector<ItemCount> list = points.cell(i, "itemIds"), gift = bundles[points.cell(i, "awardId")];
    // Every point needs a list, and the last one of a map a bundle as well; an awardId without a
    // row gives an empty bundle. A point at fault is skipped whole, so its materials are missing
    // from places too.
    if (list.empty() || (gift.empty() && lastOfMaps.contains(points.cell(i, "pointId")))) {
      tables.fault("challengeNode", i, ": brings no materials");
      continue;
    }
    lists.push_back(yieldOf(list));
    // A player gets one of the list, so the mean counts: 2 and 4 make 3, while in a bundle they
    // make 6. The check above keeps the divisor from being 0.
    lists.back().count /= static_cast<double>(list.size());
    if (!gift.empty()) gifts.push_back(yieldOf(gift));
  }
  compare(tables, "itemIds", lists);
  compare(tables, "awardId", gifts);
  // The rule carries its own line counter, hence mutable. It must go up exactly once in each call
  // to stay in step with the rows of heroUpItem.
  tables.each("heroUpItem", "allPiont",
              [&, line = std::size_t{}](Cell told, const Complain& complain) mutable {
                const std::vector<int> points = told;
                // As sets, order and repeats in the cell don't matter. A material that no point
                // brings needs an empty cell.
                if (std::set(points.begin(), points.end()) != places[materials.cell(line++, "id")])
                  complain("it is won elsewhere");
              });
}

// ---- What opens on the way

constexpr int CITY = 9, ADVISER = 4, LEAGUE = 5, SOULS = 32, CARTS = 33, ARENA = 36, TRAINING = 37,
              MERIT = 38, PALACE = 39, BOSS = 40, QUARRY = 30;  // functions

// The line of the stronghold that opens it.
std::size_t openingOf(Sheet& story, int function) {
  // Stops at the last line at the latest, so that a table with rows always yields a line that can
  // be read.
  std::size_t line = 0;
  while (line + 1 < story.size() &&
         !std::ranges::count(Listed<int>(story.cell(line, "openFunctionId")), function))
    ++line;
  return line;
}

// A room's lesson comes as soon as it opens.
void checkLessons(Tables& tables) {
  Sheet& story = tables.sheet("storylineNode");
  for (const auto& [function, lesson] :
       {std::pair(ADVISER, GuidActionId::StudyWithAdviser), std::pair(CITY, GuidActionId::VisitHome),
        std::pair(QUARRY, GuidActionId::DigInQuarry), std::pair(ARENA, GuidActionId::FightInArena),
        std::pair(MERIT, GuidActionId::FightForMerit), std::pair(PALACE, GuidActionId::EnterPalace)}) {
    const std::size_t line = openingOf(story, function);
    // The lesson has to stand in the very line that opens the function; in a later one it counts
    // as missing.
    if (!std::ranges::count(Listed<int>(story.cell(line, "guide")), int{lesson}))
      tables.fault("storylineNode", line, ", column guide: lesson " + std::to_string(lesson) + " is missing");
  }
}

// A task of the week says from which level on players can do it. Nobody below the first hears of any.
void checkWeeklyTasks(Tables& tables) {
  constexpr int FIRST_LEVEL = 10;
  // Actions may share a room, as 10 and 11 do. One that isn't listed here is a fault, so a new
  // action needs its entry.
  const std::map<int, int> rooms = {{3, CITY},    {4, ADVISER},  {5, QUARRY},  {7, MERIT},
                                    {8, ARENA},   {9, TRAINING}, {10, LEAGUE}, {11, LEAGUE},
                                    {14, PALACE}, {15, SOULS},   {17, BOSS},   {18, CARTS}};  // by action
  Sheet &tasks = tables.sheet("weeklyTask"), &story = tables.sheet("storylineNode");
  for (std::size_t i = 0; i < tasks.size(); ++i) {
    const auto room = rooms.find(tasks.cell(i, "action"));
    if (room == rooms.end()) {
      tables.fault("weeklyTask", i, ", column action: nobody knows when its room opens");
      continue;
    }
    const int level = story.cell(openingOf(story, room->second), "pointLevel");
    // A room that opens at level 6 asks for 10级起, because FIRST_LEVEL is the least, and one that
    // opens at 25 for 25级起.
    const std::string words = std::to_string(std::max(level, FIRST_LEVEL)) + "级起";
    if (!std::string(tasks.cell(i, "text")).starts_with(words))
      tables.fault("weeklyTask", i, ", column text: it is possible " + words);
  }
}

}  // namespace

void checkWays(Tables& tables) {
  // The checks share nothing but tables, where they leave their faults. None ends at its first
  // one, so a single run tells of them all.
  checkPersons(tables);
  checkKeepers(tables);
  checkMaterials(tables);
  checkLessons(tables);
  checkWeeklyTasks(tables);
}
