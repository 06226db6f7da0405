/*
 * Tests the game's tables and texts, both as they are and with mistakes planted in them. Tests of
 * the real assets expect no faults and check sums and steps that the tables must yield. Tests on
 * BrokenContent work in a temporary copy, change single passages there and expect contentFaults()
 * to name each one. Which folder is read is a setting shared by the whole process, so every test
 * that loads tables chooses its folder first.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "game/core/Table.h"
#include "game/growth/BookInfo.h"
#include "game/growth/HeroUpStarProInfo.h"
#include "game/item/GemstoneGrowInfo.h"
#include "game/item/GemstoneInfo.h"
#include "tests/content/Rules.h"

using namespace testing;
namespace fs = std::filesystem;

namespace {

const fs::path ASSETS = fs::path(PROJECT_ROOT) / "assets";

// A copy of the tables and texts to break things in.
class BrokenContent : public Test {
 protected:
  void SetUp() override {
    fs::create_directories(copy);
    for (const char* folder : {"tables", "config", "story", "art", "sound"})
      fs::copy(ASSETS / folder, copy / folder, fs::copy_options::recursive);
    // From here on readFile() finds the files of the copy, which replace() relies on. The setting
    // outlives the test, although TearDown() deletes the folder.
    readFilesFrom({copy});
  }

  void TearDown() override { fs::remove_all(copy); }

  // Changes only the first occurrence, so the old text must be long enough to hit the right row.
  // It reads the copy and writes back to it, so several changes to one file add up. A text that is
  // not found fails the test with that text as the message, but the assertion leaves just this
  // function and the test runs on.
  void replace(const std::string& file, const std::string& old, const std::string& with) {
    std::string content = readFile(file).value();
    const auto at = content.find(old);
    ASSERT_NE(at, std::string::npos) << old;
    ASSERT_TRUE(writeWhole(copy / file, content.replace(at, old.size(), with)));
  }

  // The process id keeps test programs that run at the same time out of each other's copies.
  const fs::path copy = fs::temp_directory_path() / ("content" + std::to_string(getpid()));
};

}  // namespace

TEST(Content, hasNoFaults) { EXPECT_THAT(contentFaults(ASSETS), IsEmpty()); }

TEST(Content, startsWithoutAFaultAndWithSixUnreadColumns) {
  readFilesFrom({ASSETS});
  // Static, so that the callback can reach it without capturing anything.
  static std::vector<std::string> lines;
  traceTo([](std::string_view line) { lines.emplace_back(line); });
  // Faults come back as text, whereas unread columns are only traced. The trace must therefore be
  // on before this call, and it is switched off again before the lines are compared.
  EXPECT_EQ(checkTables().missing + checkTables().others, "");
  traceTo(nullptr);
  const auto unread = [](const std::string& row, const std::string& column) {
    return "数据解析：静态数据类" + row + "中缺少表字段：" + column;
  };
  std::vector<std::string> expected;
  for (const char* column : {"itemCount", "posInc", "dailyAction"})
    expected.push_back(unread("StorylinePointInfo", column));
  // Here the name of the unread column is empty, so the message ends after the colon.
  expected.push_back(unread("ArmyAdviserSkillNameInfo", ""));
  // The odd spelling belongs to the column's name and is compared letter by letter.
  expected.push_back(unread("HeroMaterialInfo", "allPiont"));
  expected.push_back(unread("HeroUpStarItemInfo", "allPiont"));
  EXPECT_THAT(lines, UnorderedElementsAreArray(expected));
}

TEST(Content, theWholeHeavenlyBookGivesAndCostsWhatItPromises) {
  readFilesFrom({ASSETS});
  int attack = 0, defence = 0, hp = 0, magic = 0, souls = 0;
  for (const BookInfo& star : Table<BookInfo>()) {
    attack += star.atk;
    defence += star.dfs;
    hp += star.hp;
    magic += star.mp;
    souls += star.battleSoul;
  }
  // Health stands before magic here, but after it in the test of the training levels.
  EXPECT_THAT((std::array{attack, defence, hp, magic, souls}), ElementsAre(2800, 2800, 1680, 2800, 32970));
}

TEST(Content, everyLevelOfAGemGivesMore) {
  readFilesFrom({ASSETS});
  const Table<GemstoneGrowInfo> levels;
  for (const GemstoneInfo& gem : Table<GemstoneInfo>()) {
    // Starts empty, so the first level of a gem has to have some effect too.
    std::string before;
    for (const GemstoneGrowInfo& level : levels) {
      // A gem grows by the levels of its own quality alone. Each is compared with the last one
      // that matched, so the order of the rows in the table counts.
      if (level.quality != gem.quality) continue;
      const std::string now = effectOf(raised(gem.properties, level.properties));
      EXPECT_NE(now, before) << gem.name << " " << level.lv;
      before = now;
    }
  }
}

TEST_F(BrokenContent, aSkillThatPromisesTooMuch) {
  // The first change makes the sentence promise 140 where the numbers still give 130. The second
  // removes the words for a chance from a skill that does depend on luck.
  replace("tables/skill.tsv", "造成130%物理伤害，并降低其防御", "造成140%物理伤害，并降低其防御");
  replace("tables/skill.tsv", "对一列敌人造成90%法术伤害，有几率", "对一列敌人造成90%法术伤害，");
  EXPECT_THAT(contentFaults(copy),
              AllOf(Contains(HasSubstr("skill.tsv, line 2, column skillDes: says 140, but no number")),
                    Contains(HasSubstr("skill.tsv, line 3, column skillDes: is no matter of luck"))));
}

// The bars of a hero's growth are full when all levels below a star add up to these.
TEST(Content, trainingLevelsFillTheGrowthBars) {
  readFilesFrom({ASSETS});
  // Both ends of a tier belong to it, and the tiers follow each other without a gap from level 1
  // to 200.
  struct {
    int first, last, attack, defence;
  } const tiers[] = {{1, 20, 1000, 800}, {21, 60, 2200, 1760}, {61, 120, 3600, 2880}, {121, 200, 5200, 4160}};
  const Table<HeroUpStarProInfo> levels;
  for (const int type : {1, 2})
    for (const auto& tier : tiers) {
      int attack = 0, defence = 0, magic = 0, hp = 0;
      for (const auto& level : levels) {
        if (level.type != type || level.level < tier.first || level.level > tier.last) continue;
        attack += level.atk;
        defence += level.dfs;
        magic += level.mp;
        hp += level.hp;
      }
      // Magic has to reach the same sum as attack, and health the same as defence, so each tier
      // lists only two numbers. For levels 1 to 20 these are 1000, 800, 1000 and 800, for both
      // types.
      EXPECT_THAT((std::array{attack, defence, magic, hp}),
                  ElementsAre(tier.attack, tier.defence, tier.attack, tier.defence));
    }
}

TEST_F(BrokenContent, namesEachMistake) {
  // Each row names a file, a passage in it, what replaces that passage and part of the fault
  // expected. The line numbers are those of the real tables, so a row added to the assets above
  // such a line shifts them and the expectation must follow.
  struct {
    const char *file, *right, *wrong, *fault;
  } const mistakes[] = {
      {"tables/hero.tsv", "skillId", "skill", "tables/hero.tsv has no column \"skillId\""},
      {"tables/storylineNode.tsv", "1046,", "9999,", "generals: 9999 has no row in hero"},
      {"tables/storylineNode.tsv", "Face_HuaXiong.png", "Face_HuaXong.png", "has made Face_HuaXong.png"},
      {"tables/storylineNode.tsv", "\t波才\t", "\t\t", "line 3, column pointName: nothing there"},
      {"tables/challengeNode.tsv", "\t0,0,0,0\t", "\t0,0,0\t", "line 2, column generals: 4 elements"},
      {"tables/challengeNode.tsv", "262,422", "262,468", "line 2, column position: is out of sight"},
      {"tables/challengeNode.tsv", "385,412", "385,200", "line 3, column position: speaks out of sight"},
      {"tables/challengeNode.tsv", "\t1654,1655,", "\t1654,1642,",
       "line 21, column generals: 韩遂 does not fight"},
      {"tables/challengeNode.tsv", "120:3;\t6\n", "120:3;\t0\n",
       "magicWeapon.tsv, line 7: nobody can win it"},
      {"tables/magicWeapon.tsv", "\t4\t18\t", "\t4\t24\t", "line 12, column heroId: another one keeps it"},
      {"tables/challengeNode.tsv", "\t126:3;", "\t26:3;", "line 13, column itemIds: an easier point brings"},
      {"tables/awardInfo.tsv", "\"316\":2", "\"216\":2", "line 29, column awardId: an easier point brings"},
      {"tables/heroUpItem.tsv", "\t5\n", "\t6\n", "line 22, column allPiont: it is won elsewhere"},
      {"tables/storylineNode.tsv", "\t38\t24\t", "\t38\t\t", "column guide: lesson 24 is missing"},
      {"tables/weeklyTask.tsv", "18级起", "24级起", "line 4, column text: it is possible 18级起"},
      {"tables/storylineChapter.tsv", "20001,20002", "20002,20001", "allPoint: 20001 after 20002"},
      {"tables/storylineChapter.tsv", ",20100,", ",", "storylineChapter.tsv: no allPoint names 20100"},
      {"tables/awardInfo.tsv", "\n2\t45\t", "\n2\t40\t", "line 3, column awardId: no more experience"},
      {"tables/trialChapter.tsv", "31,32,33", "31,32,32", "nodeIds: 32 is there twice"},
      {"tables/skill.tsv", "横刀断阵", "横扫千军", "column skillName: 横扫千军 is there twice"},
      {"tables/magicWeapon.tsv", "\t16,4\t", "\t16,3\t", "column level24: gives what is there already"},
      {"tables/magicWeapon.tsv", "\t14,3", "\t16,5", "column level32: its hero holds 4 anger, no more"},
      {"tables/heroUpItem.tsv", "金镶玉玺", "传国玉玺", "column name: a magic weapon is called so"},
      {"tables/skill.tsv", "并使其中毒", "并使其灼烧", "the sentence says otherwise of 中毒"},
      {"art/figures/figures.tsv", "GanNing\t\t4", "GanNing\t\t5",
       "GanNing is painted in the colours of another"},
      {"tables/hero.tsv", "\t0\tdao\tdazhan\t1\t1\tsi_nan\n", "\t1\tdao\tdazhan\t1\t1\tsi_nan\n",
       "column cavalry: ZhouCang is painted otherwise"},
      {"tables/guide.tsv", "\n7\t7\t", "\n7\t8\t", "guide.tsv, line 8: the key differs from the action"},
      {"tables/prestige.tsv", "\t540\t", "\t54\t", "line 5, column pre: 54 after 230"},
      {"tables/activeParam.tsv", "931\t500", "931\t5000", "hero.tsv has no row 5000"},
      {"tables/chat.tsv", "{0}加入", "加入", "line 17, column content: no {0}"},
      {"tables/chat.tsv", "招募了名将", "招募到了名将", "line 3, column content: is longer than"},
      {"tables/saying.tsv", "江东猎场25级", "江东猎场26级", "says 26, but quotes nothing of it"},
      {"tables/vip.tsv", "level", "\uFEFFlevel", "tables/vip.tsv begins with a byte order mark"},
      {"tables/exp.tsv", "exp\n", "exp\r\n", "tables/exp.tsv has carriage returns"},
      {"tables/zhenfa.tsv", "天覆阵", "\xCC\xEC\xB8\xB2", "tables/zhenfa.tsv is no UTF-8"},
      {"config/language.xml", "\"corp_3\">弓骑兵", "\"corp_3\">",
       "line 4, column corpsId: the text \"corp_3\""},
      {"config/language.xml", "占领金矿2次", "占领金矿9次",
       "line 3, column goldMineTimes: no \"vip_lvInfo\""},
  };
  // All mistakes go into one copy, in this order, and are checked in one run. A new one must not
  // hide another, nor change a passage that a later row still looks for.
  for (const auto& [file, right, wrong, fault] : mistakes) replace(file, right, wrong);
  // Missing files are faults too: this one is noticed through the column that refers to the story,
  // the next one by its own name.
  fs::remove(copy / "story/125.xml");
  fs::remove(copy / "tables/buff.tsv");

  const auto faults = contentFaults(copy);
  // Asks only that each fault is among those found, since one mistake may cause several.
  for (const auto& mistake : mistakes) EXPECT_THAT(faults, Contains(HasSubstr(mistake.fault)));
  EXPECT_THAT(faults, Contains(HasSubstr("column triggerMovieId: its story is missing")));
  // Without HasSubstr the whole message has to match.
  EXPECT_THAT(faults, Contains("tables/buff.tsv is missing"));
}
