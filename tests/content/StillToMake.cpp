/*
 * Lists the names of pictures, sounds and the like that the tables use but nothing under the
 * assets provides. made() first gathers what there is, from file names and from the cells of the
 * tables in art and sound. Then the columns in NAMED are walked and each name is tried with
 * isMade(). Story files and a few layouts are looked up directly by path. All that is lacking ends
 * up in one set, which gives the result its order.
 */
#include <filesystem>

#include "engine/platform/Files.h"
#include "game/core/Split.h"
#include "tests/content/Rules.h"
#include "tests/content/Tables.h"

namespace {

// Columns whose cells name pictures, figures, clips and sounds.
const std::map<std::string, std::vector<std::string>> NAMED = {
    {"storylineChapter", {"mapRes", "titleRes", "battleSceneRes"}},
    {"storylineNode", {"modelRes", "pointInfoIcon"}},
    {"challengeChapter", {"mapRes", "headIcon"}},
    {"challengeNode", {"modelRes", "pointInfoIcon"}},
    {"trialChapter", {"icon"}},
    {"trialNode", {"modelRes"}},
    {"hero", {"modelRes", "headImageRes", "bigHeadImg", "attackSound", "skillSound", "dieSound"}},
    {"heroCorps", {"headImageRes"}},
    {"heroSkillList", {"Icon1", "Icon2"}},
    {"heroHire", {"icon"}},
    {"heroUpItem", {"icon"}},
    {"effectInfo", {"attEffectOneName", "attEffectTwoName", "attedEffectName"}},
    {"buff", {"buffMovUrl", "buffCleanUrl"}},
    {"commanderLevel", {"icon", "battleIcon"}},
    {"commanderSkill", {"skillIcon", "skillsound"}},
    {"commanderSkillName", {"icon"}},
    {"commanderEffect", {"effectOneName", "effectTwoName"}},
    {"weapon", {"icon"}},
    {"armor", {"icon"}},
    {"magicWeapon", {"icon"}},
    {"protectItem", {"icon"}},
    {"jewel", {"icon"}},
    {"awardType", {"awardIamgeRes"}},
    {"zhenfa", {"icon"}},
    {"store", {"icon"}},
    {"mstore2", {"icon"}},
    {"mainButton", {"btn"}},
    {"gameWjfa", {"icon"}},
};

// Cuts at the first dot, and a name without one stays whole. Both the known names and those looked
// for pass through here, so a cell may carry an extension or not.
std::string stem(const std::string& name) { return name.substr(0, name.find('.')); }

// All that has a drawing or a score of its own, or a line in one of their tables.
std::set<std::string> made() {
  std::set<std::string> names;
  // Two steps up from tables/hero.tsv is the assets folder, so that table has to exist.
  const auto assets = findFile("tables/hero.tsv")->parent_path().parent_path();
  for (const char* folder : {"art", "sound"}) {
    // The iterator would throw on a folder that isn't there.
    if (!std::filesystem::exists(assets / folder)) continue;
    for (const auto& file : std::filesystem::recursive_directory_iterator(assets / folder)) {
      names.insert(stem(file.path().filename()));
      if (file.path().extension() != ".tsv") continue;
      // readFile() is given the path as seen from the assets, such as one starting with "art/".
      // Each cell of such a table counts as made, whatever its column.
      const std::string lines = readFile(std::filesystem::relative(file.path(), assets).string()).value();
      for (const auto line : split(lines, '\n'))
        for (const auto cell : split(line, '\t')) names.insert(stem(std::string(cell)));
    }
  }
  return names;
}

// A portrait such as Face_LvBu is made of the pattern Face_{figure} and a figure; the player's own figures
// are there for a man and a woman.
bool isMade(const std::string& part, const std::set<std::string>& known) {
  // For Face_LvBu this is 5, which splits it into "Face_" and "LvBu"; "Face_{figure}" and "LvBu"
  // must then both be known. Without an underscore rfind() gives npos, and adding 1 wraps it to 0,
  // so the whole name is taken as the figure.
  const auto figure = part.rfind('_') + 1;
  return known.contains(part) || known.contains("M" + part) ||
         (known.contains(part.substr(0, figure) + "{figure}") && known.contains(part.substr(figure)));
}

}  // namespace

std::vector<std::string> stillToMake() {
  Tables tables;
  const auto known = made();
  std::set<std::string> missing;
  // A cell may name several things. The search goes by the stem, but the list keeps the name as
  // the table has it.
  const auto lookFor = [&](Cell cell, const Tables::Complain&) {
    for (const std::string& name : std::vector<std::string>(cell))
      if (!isMade(stem(name), known)) missing.insert(name);
  };
  for (const auto& [table, columns] : NAMED)
    for (const auto& column : columns) tables.each(table, column, lookFor);

  // 0 stands for no story; 12 asks for story/12.xml.
  const auto lookForStory = [&](Cell cell, const Tables::Complain&) {
    const std::string story = "story/" + std::string(cell) + ".xml";
    if (int(cell) != 0 && !findFile(story)) missing.insert(story);
  };
  tables.each("storylineNode", "triggerMovieId", lookForStory);
  tables.each("storylineNode", "nextMovieId", lookForStory);
  tables.each("storylineChapter", "startMovieId", lookForStory);

  for (const char* layout : {"ui/UIMainUpIcons.xml", "ui/UIMainDownIcons.xml", "ui/UIHelper.xml"})
    if (!findFile(layout)) missing.insert(layout);
  return {missing.begin(), missing.end()};
}
