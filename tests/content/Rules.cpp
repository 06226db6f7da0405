/*
 * Applies the rules that the game's tables, stories and layouts must keep, and returns the
 * breaches as a list of texts. contentFaults sets the folder to read from and passes one Tables
 * through the checks; they report into it and go on, so that one run can show many faults. Simple
 * rules are calls such as refer, filled or equallyLong, while others go through a sheet row by row
 * or give each() a lambda that judges a cell. One Pictures answers the checks that need to know
 * whether something is painted.
 */
#include "tests/content/Rules.h"

#include <algorithm>
#include <filesystem>
#include <pugixml.hpp>

#include "engine/Unicode.h"
#include "engine/platform/Files.h"
#include "game/core/Split.h"
#include "proto/Awards.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "proto/Treasury.h"
#include "proto/VipFunc.h"
#include "tests/content/Pictures.h"
#include "tests/content/Tables.h"

namespace {

using Complain = Tables::Complain;

const std::string NODES[] = {"storylineNode", "challengeNode", "trialNode", "zillionaireNode"};

// Editors for other systems add marks and carriage returns, or write Chinese in a way of their own.
void checkFiles(Tables& tables, const std::filesystem::path& assets) {
  for (const auto& entry : std::filesystem::recursive_directory_iterator(assets)) {
    if (!entry.is_regular_file()) continue;
    // Cut down to begin below assets, since readFile starts at the folder that contentFaults has
    // set.
    const std::string file = std::filesystem::relative(entry.path(), assets);
    const std::string text = readFile(file).value();
    if (text.starts_with("\uFEFF")) tables.fault(file + " begins with a byte order mark");
    if (text.find('\r') != text.npos) tables.fault(file + " has carriage returns");
    // Relies on characters() putting U+FFFD in place of bytes that it can't decode. A file that
    // holds this character itself is reported too.
    if (characters(text).find(U'\uFFFD') != std::u32string::npos) tables.fault(file + " is no UTF-8");
  }
}

void checkKeys(Tables& tables, const std::filesystem::path& folder) {
  // Lists the folder itself, not its subfolders. The keys returned are dropped here; the call
  // makes sure that tables which no other rule names are looked at too.
  for (const auto& file : std::filesystem::directory_iterator(folder))
    if (file.path().extension() == ".tsv") tables.keys(file.path().stem());
}

// Names that players read. In the first tables each belongs to one thing alone.
void checkNames(Tables& tables) {
  // A name from these columns has to be there and to be the only one of its kind in the column. In
  // the second list it only has to be there, since several rows may share it.
  const std::pair<const char*, const char*> own[] = {{"skill", "skillName"},
                                                     {"commanderSkill", "skillName"},
                                                     {"heroCorps", "corpsName"},
                                                     {"zhenfa", "name"},
                                                     {"magicWeapon", "name"},
                                                     {"protectItem", "name"},
                                                     {"jewel", "name"},
                                                     {"heroUpItem", "name"},
                                                     {"book", "name"},
                                                     {"awardType", "awardName"},
                                                     {"storylineChapter", "mapName"},
                                                     {"challengeChapter", "mapName"},
                                                     {"challengeNode", "pointName"},
                                                     {"trialNode", "pointName"},
                                                     {"templeNode", "pointName"}};
  const std::pair<const char*, const char*> shared[] = {{"hero", "heroName"},
                                                        {"storylineNode", "pointName"},
                                                        {"zillionaireNode", "pointName"},
                                                        {"weapon", "name"},
                                                        {"armor", "name"},
                                                        {"store", "name"}};
  for (const auto& [table, column] : own) {
    tables.filled(table, column);
    tables.distinct(table, column);
  }
  for (const auto& [table, column] : shared) tables.filled(table, column);
  // Whoever owns the seal of the empire would not use it up for a star.
  const auto weapons = tables.values("magicWeapon", "name");
  tables.each("heroUpItem", "name", [&](Cell name, const Complain& complain) {
    if (weapons.contains(std::string(name))) complain("a magic weapon is called so");
  });
}

void checkLineUps(Tables& tables) {
  for (const auto& table : NODES) {
    tables.refer(table, "generals", "hero");
    // The nth entries of these lists belong to the same unit, so lists of different lengths would
    // leave a unit without its seat.
    tables.equallyLong(table, {"generals", "formation", "addHp"});
    tables.each(table, "formation", [](Cell cell, const Complain& complain) {
      const std::vector<int> seats = cell;
      if (seats.empty() || seats.size() > 8) complain("a line-up has 1 to 8 units");
      // A set keeps equal seats once: 3, 5, 3 becomes two seats for three units.
      if (std::set<int>(seats.begin(), seats.end()).size() != seats.size()) complain("two units on one seat");
      for (const int seat : seats)
        if (seat < 0 || seat > 15) complain("there is no seat " + std::to_string(seat));
    });
  }
  tables.equallyLong("storylineNode", {"generals", "initialAnger", "addAttack", "addMagic", "addDefence"});
  tables.equallyLong("challengeNode", {"generals", "initialAnger", "addAttack", "addMagic", "addDefence"});
  tables.equallyLong("zillionaireNode", {"generals", "initialAnger", "addAttack", "addMagic", "addDefence"});
  tables.equallyLong("storylineNode", {"item", "itemCount"});
  tables.refer("worldBossNode", "generals", "hero");
  tables.refer("zillionairePoint", "next", "zillionairePoint");
}

void checkHeroes(Tables& tables) {
  tables.refer("hero", "skillId", "skill");
  tables.refer("hero", "corpsId", "heroCorps");
  tables.refer("heroCorps", "skillId", "skill");
  tables.each("skill", "skillEffectID", [](Cell cell, const Complain& complain) {
    const int effect = cell;
    // Leaves -1 to 9999 and 10001 to 10006. Of these only 1 to 9999 need a row in effectInfo,
    // which the loop below sees to.
    if (effect < -1 || effect == 10000 || effect > 10006) complain("there is no such effect");
  });
  for (const std::string& effect : tables.values("skill", "skillEffectID"))
    if (const int id = Cell(effect); id > 0 && id < 10000) tables.has("effectInfo", id);
  tables.refer("heroSkillList", "skillId", "skill");
  tables.refer("heroSkillList", "roleId", "hero");
  tables.refer("book", "skillId", "skill");
  tables.refer("heroHire", "heroId", "hero");
  tables.refer("heroHire", "pointId", "challengeChapter");
  tables.refer("heroTrain", "id", "hero");
  tables.refer("heroUpGrow", "heroId", "hero");
  tables.refer("heroUpgradeQuest", "heroId", "hero");
  for (int star = 1; star <= 5; ++star) tables.referToItems("heroUpGrow", "item" + std::to_string(star));
}

void checkCampaign(Tables& tables) {
  tables.shareOut("storylineChapter", "allPoint", "storylineNode");
  tables.shareOut("challengeChapter", "allPoint", "challengeNode");
  tables.shareOut("trialChapter", "nodeIds", "trialNode");
  tables.rising("storylineChapter", "allPoint");  // a point with a smaller id counts as an earlier one
  tables.rising("challengeChapter", "allPoint");
  tables.refer("storylineNode", "triggerPoints", "storylineNode");
  tables.refer("storylineNode", "guide", "guide");
  tables.refer("storylineNode", "openFunctionId", "mainButton");  // without its row a win would never end
  tables.refer("gameWjfa", "pointId", "storylineNode");
  tables.referToItems("challengeNode", "itemIds");
}

// Whoever is told of the challenges can enter the first of them.
void checkFirstChallenge(Tables& tables) {
  constexpr int CHALLENGES = 22;  // the function
  // The first challenge is the first row of challengeChapter, so the order of its rows matters. If
  // it opens at level 12, a point of level 10 may not open the function, but one of level 12 may.
  const int level = tables.sheet("challengeChapter").cell(0, "openLv");
  Sheet& points = tables.sheet("storylineNode");
  for (std::size_t i = 0; i < points.size(); ++i)
    for (const int opened : Listed<int>(points.cell(i, "openFunctionId")))
      if (opened == CHALLENGES && int(points.cell(i, "pointLevel")) < level)
        tables.fault("storylineNode", i, ", column openFunctionId: no challenge is open by then");
}

// Each point of the campaign brings more experience than the one before.
void checkExperience(Tables& tables) {
  std::map<std::string, int> experience;
  Sheet& awards = tables.sheet("awardInfo");
  for (std::size_t i = 0; i < awards.size(); ++i)
    experience[std::string(awards.key(i))] = awards.cell(i, "exp");
  int last = 0;
  tables.each("storylineNode", "awardId", [&](Cell award, const Complain& complain) {
    // An award without a row brings 0 here, because the map makes the missing entry.
    const int brings = experience[award];
    if (brings <= last) complain("no more experience than the point before brings");
    // Set even after a complaint, so that each point is measured against the one directly before
    // it: with 100, 90, 95 only the 90 is a fault.
    last = brings;
  });
}

// A first win brings things by their kind, magic weapons by their row.
void checkWonThings(Tables& tables) {
  Sheet& points = tables.sheet("storylineNode");
  for (std::size_t i = 0; i < points.size(); ++i)
    for (const int thing : Listed<int>(points.cell(i, "item"))) {
      // The type decides how the numbers in item are read: for magic weapons as keys of
      // magicWeapon, for type 1 as kinds from Weapon to Gem, without MagicWeapon, which goes the
      // first way. Under any other type a listed thing is a fault.
      const int type = points.cell(i, "type");
      if (type == ItemType::MagicWeapon)
        tables.has("magicWeapon", thing);
      else if (type != 1 || thing < ItemType::Weapon || thing > ItemType::Gem ||
               thing == ItemType::MagicWeapon)
        tables.fault("storylineNode", i, ", column item: nobody knows what " + std::to_string(thing) + " is");
    }
}

// A story that can't be read would leave the player in front of an empty stage.
void checkStory(Cell id, const Pictures& pictures, const Complain& complain) {
  if (int(id) == 0) return;
  pugi::xml_document document;
  // A missing file becomes an empty text, which pugixml refuses, so both cases end in the
  // complaint below. Its return keeps the rest from judging a document that could not be read.
  const std::string script = readFile("story/" + std::string(id) + ".xml").value_or("");
  if (!document.load_string(script.c_str())) return complain("its story is missing or no XML");
  if (!document.child("story").child("speak")) complain("its story is empty");
  for (const auto& bubble : document.child("story").children("speak")) {
    // value() gives an empty string for a missing attribute too, so looking at the first character
    // covers both cases.
    for (const char* part : {"showType", "roleImageRes", "roleName", "roleSpeak"})
      if (!*bubble.attribute(part).value()) complain("its story has a bubble without " + std::string(part));
    const std::string face = bubble.attribute("roleImageRes").value();
    // The word "role" is let through without a picture of that name.
    if (face != "role" && !pictures.has(face)) complain("nobody has painted " + face);
  }
  // Unlike a bubble's face, a scene's picture may be left out.
  for (const auto& scene : document.child("story").children("scene"))
    if (const std::string place = scene.attribute("sceneRes").value(); !place.empty() && !pictures.has(place))
      complain("nobody has painted " + place);
}

void checkStories(Tables& tables, const Pictures& pictures) {
  const auto rule = [&](Cell id, const Complain& complain) { checkStory(id, pictures, complain); };
  tables.each("storylineChapter", "startMovieId", rule);
  tables.each("storylineNode", "triggerMovieId", rule);
  tables.each("storylineNode", "nextMovieId", rule);
}

// The layout in which the main screen looks for a new function's button.
std::string layoutOf(int position) {
  // Positions other than 2 and 5 fall to the lower icons. checkButtons sorts out position 0 before
  // it asks.
  if (position == 2) return "ui/UIMainUpIcons.xml";
  return position == 5 ? "ui/UIHelper.xml" : "ui/UIMainDownIcons.xml";
}

// A function without a button would hold the campaign for good after the win that opens it.
void checkButtons(Tables& tables) {
  Sheet& buttons = tables.sheet("mainButton");
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    if (std::string(buttons.cell(i, "position")) == "0") continue;  // other screens lead there
    const std::string button = buttons.cell(i, "btn"), layout = layoutOf(buttons.cell(i, "position"));
    const auto elements = readFile(layout);
    // The quotes make the whole name count: "shop" is not found in "shopList".
    if (elements && elements->find('"' + button + '"') == std::string::npos)
      tables.fault("mainButton", i, ", column btn: " + layout + " has no " + button);
  }
}

// The campaign names a task by its key, a screen by the action that finishes it.
void checkGuide(Tables& tables) {
  Sheet& tasks = tables.sheet("guide");
  for (std::size_t i = 0; i < tasks.size(); ++i)
    if (std::string(tasks.cell(i, "actionId")) != tasks.key(i))
      tables.fault("guide", i, ": the key differs from the action");
}

void checkAwards(Tables& tables) {
  tables.refer("storylineNode", "awardId", "awardInfo");
  tables.refer("challengeNode", "awardId", "awardInfo");
  tables.refer("vip", "gift", "awardInfo");
  tables.refer("signAward", "awardid", "awardInfo");
  tables.refer("guide", "awardId", "awardInfo");
  tables.refer("dailyQuest", "award", "awardInfo");
  tables.refer("weeklyTask", "awards", "awardInfo");
  tables.refer("weeklyTask", "action", "dailyAction");
  tables.refer("inviteFriends", "awardid", "awardInfo");
  tables.refer("transrankinfo", "awardid", "awardInfo");
  tables.referToItems("awardInfo", "heroItems");
  // The keys are 50000 to 50006. They are asked for by number, not through a column that refers to
  // them.
  for (int day = 0; day < 7; ++day) tables.has("awardInfo", 50000 + day);  // for recharging on seven days
}

// What the two lists of an activity name.
void checkActivities(Tables& tables) {
  // Which list holds keys, and of which table, differs by activity. One activity stands here
  // twice, with awards in param_value and heroes in param_count. Rows of activities that are not
  // listed are passed over, so a new one needs its own entry to be checked.
  const struct {
    std::string_view activity;
    const char *column, *target;
  } references[] = {{"20131002recruit", "param_count", "awardInfo"},
                    {"20131004levelaward", "param_count", "awardInfo"},
                    {"20131006commanderaward", "param_count", "awardInfo"},
                    {"20131010chapteraward", "param_count", "awardInfo"},
                    {"20131014payaward", "param_value", "awardInfo"},
                    {"20131014payaward", "param_count", "hero"},
                    {"20131017sevenlogin", "param_value", "awardInfo"},
                    {"20131022threedays1", "param_count", "awardInfo"},
                    {"20131022threedays2", "param_count", "awardInfo"},
                    {"20131022threedays3", "param_count", "awardInfo"},
                    {"20131023chapteraward", "param_value", "awardInfo"}};
  Sheet& activities = tables.sheet("activeParam");
  for (std::size_t i = 0; i < activities.size(); ++i)
    for (const auto& [activity, column, target] : references)
      if (activities.key(i) == activity)
        for (const int key : Listed<int>(activities.cell(i, column))) tables.has(target, key);
}

// What this column says of each figure.
std::map<std::string, std::string> painted(std::string_view column) {
  const std::string figures = readFile("art/figures/figures.tsv").value_or("");
  std::size_t place = 0;
  std::map<std::string, std::string> cellsOf;
  for (const auto line : split(figures, '\n')) {
    const auto cells = split(line, '\t');
    if (cells.empty()) continue;
    // A line that begins with "figure" is a heading and tells where the column is; this holds for
    // the lines below it until the next heading. If the heading lacks the column, the place lies
    // just past its end.
    if (cells[0] == "figure") place = std::ranges::find(cells, column) - cells.begin();
    // Lines too short to reach the column get no entry.
    if (place < cells.size()) cellsOf[std::string(cells[0])] = cells[place];
  }
  return cellsOf;
}

// The colours of a portrait tell how precious its hero is, and whoever rides is painted so.
void checkFigures(Tables& tables) {
  // Not const, because operator[] adds an empty text for a figure that has no entry. Such a hero
  // then fits no filled quality and counts as one on foot.
  auto qualities = painted("quality"), mounts = painted("mount");
  const std::set<std::string> ridden = {"horse", "barded", "elephant"};
  Sheet& heroes = tables.sheet("hero");
  for (std::size_t i = 0; i < heroes.size(); ++i) {
    // With isNotRole set, the model LvBu is looked up among the mounts as MLvBu, while the
    // qualities go by the plain model.
    const std::string model = heroes.cell(i, "modelRes"),
                      figure = (int(heroes.cell(i, "isNotRole")) ? "M" : "") + model;
    if (tables.keys("heroHire").contains(std::string(heroes.key(i))) &&
        qualities[model] != std::string(heroes.cell(i, "quality")))
      tables.fault("hero", i, ", column quality: " + model + " is painted in the colours of another");
    // Both sides are truth values, so a mismatch shows either way: painted on a mount without
    // cavalry, or on foot with it.
    if (ridden.contains(mounts[figure]) != (int(heroes.cell(i, "cavalry")) != 0))
      tables.fault("hero", i, ", column cavalry: " + model + " is painted otherwise");
  }
}

void checkAdviser(Tables& tables) {
  tables.refer("commanderLevel", "skillId", "commanderSkill");
  tables.refer("commanderSkill", "skillEffectId", "commanderEffect");
  tables.refer("commanderEffect", "skillName", "commanderSkillName");
}

void checkMagicWeapons(Tables& tables) {
  const auto heroes = tables.values("hero", "heroId");
  tables.each("magicWeapon", "heroId", [&](Cell cell, const Complain& complain) {
    // 0 and ROLE_HERO need no row in hero: angerHeldBy reads them as nobody in particular and as
    // the player's figure.
    const std::string hero = cell;
    if (hero != "0" && hero != std::to_string(ROLE_HERO) && !heroes.contains(hero))
      complain("no hero " + hero);
  });
  Sheet& properties = tables.sheet("magicWeaponProperty");
  for (int level = 1; level <= 32; ++level)
    tables.each("magicWeapon", "level" + std::to_string(level), [&](Cell cell, const Complain& complain) {
      // A cell is a pair, the number of a property and its value. With number 0 the level has
      // nothing to check.
      const auto [type, value] = std::array<int, 2>(cell);
      if (type == 0) return;
      // Has to return before the grades are read: property n is row n - 1 of magicWeaponProperty,
      // so a larger number would point past the last row.
      if (type > static_cast<int>(properties.size())) return complain("no property " + std::to_string(type));
      if (type == 12) complain("no screen shows property 12");
      if (type == 17 && (value < 1 || value > 14)) complain("no kind of troops " + std::to_string(value));
      // For properties 10 to 16 the value is a grade, and the grade names a column: 16 with value
      // 3 reads row 15, column level3, which must be filled.
      const bool graded = type >= 10 && type <= 16;
      if (graded && std::string(properties.cell(type - 1, "level" + std::to_string(value))).empty())
        complain("property " + std::to_string(type) + " has no grade " + std::to_string(value));
    });
}

// What all can hold who may wear a weapon of this hero, of the player's figure or of nobody.
int angerHeldBy(Tables& tables, const std::string& owner) {
  // This start value comes back if no hero in the table can wear the weapon.
  int least = 1000;
  Sheet& heroes = tables.sheet("hero");
  for (std::size_t i = 0; i < heroes.size(); ++i) {
    const std::string hero(heroes.key(i));
    const bool isFigure = int(heroes.cell(i, "isNotRole"));
    // Owner 0 admits the player's figures and the heroes for hire. With ROLE_HERO the figures
    // qualify, whatever their own keys are. Another number admits the hero with that key, if he is
    // no figure.
    const bool canWear = owner == "0" ? isFigure || tables.keys("heroHire").contains(hero)
                                      : owner == (isFigure ? std::to_string(ROLE_HERO) : hero);
    if (canWear) least = std::min(least, int(heroes.cell(i, "maxAnger")));
  }
  return least;
}

// No step of a weapon costs merit for nothing.
void checkGifts(Tables& tables) {
  constexpr int FIRST = 10, ANGER = 16;  // of the properties that have grades
  Sheet &weapons = tables.sheet("magicWeapon"), &properties = tables.sheet("magicWeaponProperty");
  for (std::size_t i = 0; i < weapons.size(); ++i) {
    const int held = angerHeldBy(tables, weapons.cell(i, "heroId"));
    std::map<int, int> grades;
    for (int level = 1; level <= 32; ++level) {
      const std::string column = "level" + std::to_string(level);
      const auto [type, grade] = std::array<int, 2>(weapons.cell(i, column));
      if (type < FIRST || type > ANGER) continue;
      // exchange() stores the new grade and returns the one before, which is 0 at first. So a
      // property has to rise each time it comes back: with grades 1, 2, 2 the third is a fault.
      if (grade <= std::exchange(grades[type], grade))
        tables.fault("magicWeapon", i, ", column " + column + ": gives what is there already");
      // Not the grade is compared but what it stands for: grade 3 is looked up in column value3.
      // The limit is the least maxAnger among those who can wear the weapon, so that the step is
      // of use to each of them.
      if (type == ANGER && int(properties.cell(type - 1, "value" + std::to_string(grade))) > held)
        tables.fault("magicWeapon", i,
                     ", column " + column + ": its hero holds " + std::to_string(held) + " anger, no more");
    }
  }
}

// Whoever turns cards would mint money if they brought any.
void checkTreasury(Tables& tables) {
  const auto kinds = tables.values("awardType", "awardType");
  tables.each("treasures", "cards", [&](Cell cell, const Complain& complain) {
    const std::vector<ItemCount> cards = cell;
    if (cards.size() != TREASURY_CARDS - 1) complain("eight cards bring something, the ninth is the way out");
    // Three faults share this message: a kind that awardType doesn't have, coins or gold, and a
    // count below 1.
    for (const auto& [kind, count] : cards)
      if (!kinds.contains(std::to_string(kind)) || kind == AwardKind::Coin || kind == AwardKind::Gold ||
          count < 1)
        complain("no card brings " + std::to_string(count) + " of kind " + std::to_string(kind));
  });
}

void checkItems(Tables& tables) {
  tables.rising("prestige", "pre");
  tables.refer("prestige", "zf", "zhenfa");
  tables.refer("prestige", "fb", "magicWeapon");
  tables.refer("challengeNode", "magicWeapon", "magicWeapon");
  tables.refer("building", "productId", "product");
  tables.equallyLong("product", {"productNum", "cost"});
  // Counts the rows of jewelgrow for each quality. A jewel's quality without rows gives 0, which
  // is a fault like any number but 10.
  std::map<int, int> levelsOfGrade;
  tables.each("jewelgrow", "quality", [&](Cell quality, const Complain&) { ++levelsOfGrade[quality]; });
  tables.each("jewel", "quality", [&](Cell quality, const Complain& complain) {
    if (levelsOfGrade[quality] != 10) complain("jewelgrow must have ten levels of this grade");
  });
  Sheet& goods = tables.sheet("store");
  for (std::size_t i = 0; i < goods.size(); ++i) {
    // Row i must hold id i + 1, so a gap, a duplicate or a swap of rows breaks the rule.
    if (goods.key(i) != std::to_string(i + 1)) tables.fault("tables/store.tsv: ids must run 1, 2, 3 …");
    if (int(goods.cell(i, "type")) == 11) tables.has("jewel", goods.cell(i, "ids"));
  }
  Sheet& mystical = tables.sheet("mstore2");
  for (std::size_t i = 0; i < mystical.size(); ++i) {
    const int type = mystical.cell(i, "itemType");
    // Offers with itemType 0 are passed over. The quality of gems is sought in jewel, that of the
    // other types in protectItem.
    if (type && !tables.values(type == ItemType::Gem ? "jewel" : "protectItem", "quality")
                     .contains(mystical.cell(i, "quality")))
      tables.fault("tables/mstore2.tsv: nothing is of the quality of row " + std::string(mystical.key(i)));
  }
  const auto names = tables.values("store", "name");
  tables.each("storeProcess", "protectItem", [&](Cell cell, const Complain& complain) {
    const std::string name = cell;
    if (!name.empty() && !names.contains(name)) complain("the store sells no " + name);
  });
}

void checkPrices(Tables& tables) {
  // The table's cells are compared as text, hence to_string below. The list of functions is kept
  // by hand: one that begins to cost something has to be added here to be checked.
  const auto priced = tables.values("consume", "featureId");
  for (const int function :
       {VipFunc::MoneyTree, VipFunc::CollectMerit, VipFunc::ForgeSoulForGold, VipFunc::GoldHoe,
        VipFunc::OfferGold, VipFunc::BuyPalaceAttempt, VipFunc::BuyMorale, VipFunc::BuyGoldMine,
        VipFunc::BuyWorldBossAttempt, VipFunc::BuyBoardEnergy, VipFunc::BuyTeleport,
        VipFunc::BuyTrainingEnergy, VipFunc::BuyArenaAttempt, VipFunc::TreasuryForGold,
        VipFunc::RefreshMysticalGoods, VipFunc::BuyEscort, VipFunc::BuyRobbery})
    if (!priced.contains(std::to_string(function)))
      tables.fault("tables/consume.tsv has no price for function " + std::to_string(function));
}

}  // namespace

std::vector<std::string> contentFaults(const std::filesystem::path& assets) {
  // Comes first, since Pictures and the checks read files by paths from this folder.
  readFilesFrom({assets});
  Tables tables;
  const Pictures pictures(assets);
  checkFiles(tables, assets);
  checkNames(tables);
  checkKeys(tables, assets / "tables");
  checkLineUps(tables);
  checkHeroes(tables);
  checkCampaign(tables);
  checkPlaces(tables);
  checkFirstChallenge(tables);
  checkExperience(tables);
  checkWays(tables);
  checkWonThings(tables);
  checkStories(tables, pictures);
  checkPictures(tables, pictures);
  checkButtons(tables);
  checkGuide(tables);
  checkAwards(tables);
  checkActivities(tables);
  checkAdviser(tables);
  checkMagicWeapons(tables);
  checkGifts(tables);
  checkFigures(tables);
  checkTreasury(tables);
  checkItems(tables);
  checkPrices(tables);
  checkSentences(tables);
  return tables.faults();
}
