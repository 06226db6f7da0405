/*
 * Gathers the names of the art and sounds that the game has, and complains of table cells that
 * name something else. The constructor fills one set with the stems of the files under art and
 * sound and of the cells in the .tsv tables there. has() looks names up in that set, also without
 * folder and extension. checkPictures goes through the columns in NAMED and asks has() about each
 * name that a cell lists.
 */
#include "tests/content/Pictures.h"

#include <filesystem>
#include <map>

#include "engine/platform/Files.h"
#include "game/core/Split.h"

namespace {

// Columns whose cells name pictures, figures, clips and sounds.
const std::map<std::string, std::vector<std::string>> NAMED = {
    {"storylineChapter", {"mapRes", "titleRes", "battleSceneRes"}},
    {"storylineNode", {"modelRes", "pointInfoIcon"}},
    {"challengeChapter", {"mapRes", "headIcon", "battleSceneRes"}},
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
    {"weeklyTask", {"icon", "title"}},
};

// "img/ZZ_HuLao.jpg" is painted as ZZ_HuLao.
std::string stem(const std::string& name) { return std::filesystem::path(name).stem(); }

}  // namespace

Pictures::Pictures(const std::filesystem::path& assets) {
  for (const char* folder : {"art", "sound"})
    for (const auto& file : std::filesystem::recursive_directory_iterator(assets / folder)) {
      names.insert(stem(file.path()));
      if (file.path().extension() != ".tsv") continue;
      // readFile takes a path from the root that readFilesFrom has set, so that root has to be the
      // assets folder before a Pictures is made.
      const std::string lines = readFile(std::filesystem::relative(file.path(), assets).string()).value();
      for (const auto line : split(lines, '\n'))
        for (const auto cell : split(line, '\t')) names.insert(stem(std::string(cell)));
    }
}

bool Pictures::has(const std::string& file) const {
  const std::string name = stem(file);
  // For Face_LvBu this is 5, so Face_{figure} and LvBu must both be there. Without an underscore
  // rfind gives npos, and adding 1 wraps to 0: the last test then asks for the whole name again,
  // which has just failed.
  const auto figure = name.rfind('_') + 1;
  return names.contains(name) || names.contains("M" + name) ||
         (names.contains(name.substr(0, figure) + "{figure}") && names.contains(name.substr(figure)));
}

void checkPictures(Tables& tables, const Pictures& pictures) {
  for (const auto& [table, columns] : NAMED)
    for (const auto& column : columns)
      tables.each(table, column, [&](Cell cell, const Tables::Complain& complain) {
        for (const std::string& name : Listed<std::string>(cell))
          if (!pictures.has(name)) complain("nobody has made " + name);
      });
}
