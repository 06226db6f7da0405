#include <filesystem>

#include "engine/platform/Files.h"
#include "game/core/Split.h"
#include "tests/content/Rules.h"
#include "tests/content/Tables.h"

namespace {

// Columns whose cells name pictures, figures, clips and sounds.
const std::pair<const char*, const char*> NAMED[] = {{"storylineChapter", "mapRes"},
                                                     {"storylineChapter", "titleRes"},
                                                     {"storylineChapter", "battleSceneRes"},
                                                     {"storylineNode", "modelRes"},
                                                     {"storylineNode", "pointInfoIcon"},
                                                     {"challengeChapter", "mapRes"},
                                                     {"challengeChapter", "headIcon"},
                                                     {"challengeNode", "modelRes"},
                                                     {"challengeNode", "pointInfoIcon"},
                                                     {"trialChapter", "icon"},
                                                     {"trialNode", "modelRes"},
                                                     {"hero", "modelRes"},
                                                     {"hero", "headImageRes"},
                                                     {"hero", "bigHeadImg"},
                                                     {"hero", "attackSound"},
                                                     {"hero", "skillSound"},
                                                     {"hero", "dieSound"},
                                                     {"heroCorps", "headImageRes"},
                                                     {"heroSkillList", "Icon1"},
                                                     {"heroSkillList", "Icon2"},
                                                     {"heroHire", "icon"},
                                                     {"heroUpItem", "icon"},
                                                     {"effectInfo", "attEffectOneName"},
                                                     {"effectInfo", "attEffectTwoName"},
                                                     {"effectInfo", "attedEffectName"},
                                                     {"buff", "buffMovUrl"},
                                                     {"buff", "buffCleanUrl"},
                                                     {"commanderLevel", "icon"},
                                                     {"commanderLevel", "battleIcon"},
                                                     {"commanderSkill", "skillIcon"},
                                                     {"commanderSkill", "skillsound"},
                                                     {"commanderSkillName", "icon"},
                                                     {"commanderEffect", "effectOneName"},
                                                     {"commanderEffect", "effectTwoName"},
                                                     {"weapon", "icon"},
                                                     {"armor", "icon"},
                                                     {"magicWeapon", "icon"},
                                                     {"protectItem", "icon"},
                                                     {"jewel", "icon"},
                                                     {"awardType", "awardIamgeRes"},
                                                     {"zhenfa", "icon"},
                                                     {"store", "icon"},
                                                     {"mstore2", "icon"},
                                                     {"mainButton", "btn"},
                                                     {"gameWjfa", "icon"}};

std::string stem(const std::string& name) { return name.substr(0, name.find('.')); }

// All that has a drawing or a score of its own, or a line in one of their tables.
std::set<std::string> made() {
  std::set<std::string> names;
  for (const char* folder : {"art", "sound"}) {
    const auto root = findFile(folder);
    if (!root) continue;
    for (const auto& file : std::filesystem::recursive_directory_iterator(*root)) {
      names.insert(stem(file.path().filename()));
      if (file.path().extension() != ".tsv") continue;
      const auto name = std::filesystem::relative(file.path(), root->parent_path()).string();
      const std::string lines = readFile(name).value_or("");
      for (const auto line : split(lines, '\n'))
        for (const auto cell : split(line, '\t')) names.insert(stem(std::string(cell)));
    }
  }
  return names;
}

}  // namespace

std::vector<std::string> stillToMake() {
  Tables tables;
  const auto known = made();
  std::set<std::string> missing;
  for (const auto& [table, column] : NAMED)
    tables.each(table, column, [&](Cell cell, const Tables::Complain&) {
      for (const std::string& name : std::vector<std::string>(cell))
        if (!known.contains(stem(name))) missing.insert(name);
    });
  for (const auto& [table, column] : {std::pair{"storylineNode", "triggerMovieId"},
                                      {"storylineNode", "nextMovieId"},
                                      {"storylineChapter", "startMovieId"}})
    tables.each(table, column, [&](Cell cell, const Tables::Complain&) {
      const std::string story = "story/" + std::string(cell) + ".xml";
      if (int(cell) != 0 && !findFile(story)) missing.insert(story);
    });
  for (const char* layout : {"ui/UIMainUpIcons.xml", "ui/UIMainDownIcons.xml", "ui/UIHelper.xml"})
    if (!findFile(layout)) missing.insert(layout);
  return {missing.begin(), missing.end()};
}
