// What the game says is true: of skills, of what others are told, of privileges.

#include <algorithm>

#include "engine/Unicode.h"
#include "engine/platform/Files.h"
#include "game/battle/SkillImpact.h"
#include "game/battle/SkillScope.h"
#include "game/core/Language.h"
#include "proto/Battle.h"
#include "tests/content/Rules.h"
#include "tests/content/Tables.h"

namespace {

using Complain = Tables::Complain;

// What a skill says is what it does.
void checkSkills(Tables& tables) {
  // A number in the sentence must stand in one of the columns listed, in the same row: with a
  // power of 120 the sentence may say 120, while 130 is reported.
  tables.keepWord("skill", "skillDes", {"power"});
  tables.keepWord("commanderSkill", "skillDes", {"power", "stateValue"});
  tables.keepWord("heroTrainPro", "des", {"value"});
  // Grade 3 pairs des3 with value3, so a number that only another grade's column holds doesn't
  // count.
  for (const char grade : {'1', '2', '3', '4', '5'})
    tables.keepWord("magicWeaponProperty", std::string("des") + grade, {std::string("value") + grade});
  tables.refer("skill", "followUp", "skill");
  tables.refer("skill", "ownStates", "buff");
  Sheet& skills = tables.sheet("skill");
  // each() hands over a cell but not its row, so this counter follows along to reach the other
  // columns of the same row. It goes up last, because number() reads it until then.
  std::size_t line = 0;
  tables.each("skill", "skillDes", [&](Cell cell, const Complain& complain) {
    const std::string sentence = cell;
    const auto number = [&](const char* column) { return int(skills.cell(line, column)); };
    const auto says = [&](const char* word) { return sentence.find(word) != std::string::npos; };
    const bool strikes = number("kind") == SkillKind::Weapons || number("kind") == SkillKind::Magic;
    if (strikes && number("maxAngerValue") && !says("%")) complain("doesn't say how strong it is");
    if (says("物理伤害") && strikes && number("kind") != SkillKind::Weapons) complain("is no magic");
    if (says("法术伤害") && strikes && number("kind") != SkillKind::Magic) complain("is magic");
    // Holds both ways: the words must be there for a chance of 1 to 99 and must be absent
    // otherwise. A chance of 30 without them is reported, and so is one of 100 with them.
    if (says("有几率") != (number("chance") > 0 && number("chance") < 100)) complain("is no matter of luck");
    if (number("effectObject") == SkillSide::Other &&
        (number("attackAimRule") < 1 || number("attackAimRule") > 3))
      complain("aims at nobody");
    ++line;
  });
  // Just these three states are compared with the sentence; another state only needs its row in
  // buff.
  constexpr std::pair<int, const char*> STATES[] = {
      {Buff::Stunned, "眩晕"}, {Buff::Poisoned, "中毒"}, {Buff::Sealed, "封技"}};
  for (const char* table : {"skill", "commanderSkill"}) {
    std::size_t place = 0;
    tables.each(table, "states", [&](Cell cell, const Complain& complain) {
      // Read for each row, even one that brings no state, so that place keeps step with the walk
      // of each().
      const std::string sentence = tables.sheet(table).cell(place++, "skillDes");
      std::set<int> brought;
      // The sign is dropped before the lookup, so 7 and -7 both lead to the buff row 7.
      for (const int state : Listed<int>(cell)) {
        brought.insert(std::abs(state));
        if (!tables.keys("buff").contains(std::to_string(std::abs(state))))
          complain("there is no such state");
      }
      // A state that the sentence keeps quiet about is reported, and so is a word for a state that
      // the skill doesn't bring.
      for (const auto& [state, word] : STATES)
        if (brought.contains(state) != (sentence.find(word) != sentence.npos))
          complain("the sentence says otherwise of " + std::string(word));
    });
  }
}

// The server sends the names and things that a line tells of, at least one: {0}. With them, mostly of up to
// four characters, it is to be read whole on the main screen.
void checkChat(Tables& tables) {
  // That leaves 14 characters. "{0}" with ten more is 13 long, and a name of four in place of the
  // three of "{0}" makes 14, which still fits; with eleven more it is reported.
  constexpr std::ptrdiff_t LONGEST = 18 - 4, NAME = 4;  // after 【系统】
  tables.each("chat", "content", [](Cell cell, const Complain& complain) {
    const std::string text = cell;
    // Counting at least one hole makes a text without braces fail for want of {0}. Two braces ask
    // for {0} and {1}, so holes must be numbered from 0 without a gap.
    const auto holes = std::max<std::ptrdiff_t>(1, std::ranges::count(text, '{'));
    std::ptrdiff_t length = std::ssize(characters(text));
    for (int i = 0; i < holes; ++i) {
      const std::string hole = "{" + std::to_string(i) + "}";
      if (text.find(hole) == text.npos) complain("no " + hole);
      // The hole itself is already in the length, so only the difference to a name is added: 4 - 3
      // = 1 for {0}.
      length += NAME - std::ssize(hole);
    }
    if (length > LONGEST) complain("is longer than the main screen shows");
  });
}

// What lords tell of the game is true: the cells that a tip quotes stand in it, and no number besides.
void checkSayings(Tables& tables) {
  const std::set<std::string> occasions = {"tip",     "day",   "morning", "noon",
                                           "evening", "night", "answer",  "flowers"};
  Sheet& sayings = tables.sheet("saying");
  std::size_t line = 0;
  tables.each("saying", "content", [&](Cell cell, const Complain& complain) {
    std::string text = cell;
    const std::string occasion = sayings.cell(line, "occasion");
    const std::vector<std::string> quotes = sayings.cell(line, "quotes");
    if (!occasions.contains(occasion)) complain("nobody says it: " + occasion);
    // Only a tip has to quote something, but the numbers in what is said on other occasions need
    // their quotes too.
    if (occasion == "tip" && quotes.empty()) complain("nothing bears it out");
    // numbersIn() also finds the 0 inside a {0}, which would be reported if it weren't let through
    // from the start.
    std::set<std::string> numbers = {"0"};  // {0}
    for (const std::string& quote : quotes) {
      // Comes back empty if the place is misspelt or has no such row, which is reported below like
      // a quote that the text lacks.
      const std::string quoted = tables.quoted(quote);
      if (quoted.empty() || text.find(quoted) == text.npos) complain(quote + " is " + quoted);
      // Goes in whole, so a quoted cell "30" covers the number 30 in the text, while a quoted
      // sentence with a 30 in it does not.
      numbers.insert(quoted);
    }
    for (const std::string& number : numbersIn(text))
      if (!numbers.contains(number)) complain("says " + number + ", but quotes nothing of it");
    ++line;
  });
}

// Tables lean on texts by an id made of a word and a number of theirs.
void checkTexts(Tables& tables) {
  // lang() needs the sentences read here. Without them each id below would be reported, so one
  // fault stands for them all.
  if (!readLanguage(readFile("config/language.xml").value_or("")))
    return tables.fault("config/language.xml is missing or unreadable");
  // The cell is the tail of the id: a corpsId of 3 asks for the text "corp_3".
  const auto needs = [&](const std::string& table, const std::string& column, const std::string& word) {
    tables.each(table, column, [&](Cell cell, const Complain& complain) {
      const std::string id = word + std::string(cell);
      if (lang(id).empty()) complain("the text \"" + id + "\" has no sentence");
    });
  };
  needs("heroCorps", "corpsId", "corp_");
  needs("heroTrainPro", "type", "hero_train");
  needs("bookUpPro", "type", "danceSoul_good");
  needs("book", "bg", "book_");
  for (int star = 1; star <= 5; ++star)
    tables.each("heroUpGrow", "star" + std::to_string(star), [](Cell cell, const Complain& complain) {
      // Only the first of the cell's two numbers belongs to the id: a cell that starts with 12
      // asks for "hero_texing_12".
      const std::string id = "hero_texing_" + std::to_string(std::array<int, 2>(cell)[0]);
      if (lang(id).empty()) complain("the text \"" + id + "\" has no sentence");
    });

  // The upgrade panel knows a property by its name alone.
  std::set<std::string> names;
  // The comparison runs from the name to the sentences: a name in the table has to equal one of
  // these texts to the letter, and it doesn't matter which.
  for (const char* id : {"magic_gongji1", "magic_fangyu1", "magic_fali1", "magic_mingzhong1", "magic_shanbi1",
                         "magic_baoji1", "magic_mianbao1", "magic_didang1", "magic_xianzhi1", "magic_beishui",
                         "magic_zhansha", "magic_miaosha", "magic_yibingbudao", "magic_xianji",
                         "magic_gushou", "magic_qishi", "magic_bingzhongshuxing"})
    names.insert(lang(id));
  tables.each("magicWeaponProperty", "name", [&](Cell name, const Complain& complain) {
    if (!names.contains(name)) complain("no text \"magic_…\" says " + std::string(name));
  });
}

// The VIP screen tells in words how often each level may do what.
void checkPrivileges(Tables& tables) {
  // Two columns that share their words, such as buyTransFood and buyTransRob, are told in one
  // phrase with one number ("各" is "each"). Both are looked for, so if the columns differ, a
  // phrase with a single number fails one of them.
  constexpr std::pair<const char*, const char*> DEEDS[] = {
      {"moneyTreeNum", "摇招财树"},
      {"offerUpFreeNum", "残卷研习兵书"},
      {"offerUpYBNum", "元宝研习兵书"},
      {"moraleBuyNum", "挑战士气"},
      {"goldHoeBuyNum", "金铲采石"},
      {"arenaBuyNum", "竞技次数"},
      {"ugBuyNum", "地宫次数"},
      {"exp2soul", "炼化战魂"},
      {"goldMineTimes", "占领金矿"},
      {"buyTransFood", "购买押镖和劫镖各"},
      {"buyTransRob", "购买押镖和劫镖各"},
      {"refreshVehicleNum", "刷新镖车"},
      {"treasuresLifeNum", "重新寻宝"},
      {"zillBuyEnergy", "逍遥游体力和传送各"},
      {"zillBuyTele", "逍遥游体力和传送各"},
      {"bossBuyTimes", "讨伐吕布次数"},
      {"slEnergyBuyNum", "演武场体力"},
      {"msCollectNum", "采集功勋"},
      {"purpleSoul", "培养紫魂"},
  };
  for (const auto& [column, deed] : DEEDS) {
    // Rows are taken as levels from 0 on, so the row after the first is held against
    // "vip_lvInfo1". It starts anew for each column.
    int level = 0;
    tables.each("vip", column, [&, deed = deed](Cell times, const Complain& complain) {
      const std::string said = deed + std::string(times) + "次";
      const std::string words = lang("vip_lvInfo" + std::to_string(level));
      // The first row is passed over, as level is still 0 there. The increment stands first so
      // that it happens in each row, also where the cell is 0 and nothing needs to be told. With 5
      // in moneyTreeNum the text must contain "摇招财树5次".
      if (level++ && int{times} && words.find(said) == words.npos) complain("no \"vip_lvInfo\" says " + said);
    });
  }
}

}  // namespace

// checkTexts() must come before checkPrivileges(), because it reads the language file from which
// lang() then answers.
void checkSentences(Tables& tables) {
  checkSkills(tables);
  checkChat(tables);
  checkSayings(tables);
  checkTexts(tables);
  checkPrivileges(tables);
}
