#include "tests/content/Rules.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <pugixml.hpp>

#include "engine/Unicode.h"
#include "engine/platform/Files.h"
#include "game/battle/SkillImpact.h"
#include "game/battle/SkillScope.h"
#include "game/core/Language.h"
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
    const std::string file = std::filesystem::relative(entry.path(), assets);
    const std::string text = readFile(file).value();
    if (text.starts_with("\uFEFF")) tables.fault(file + " begins with a byte order mark");
    if (text.find('\r') != text.npos) tables.fault(file + " has carriage returns");
    if (characters(text).find(U'\uFFFD') != std::u32string::npos) tables.fault(file + " is no UTF-8");
  }
}

void checkKeys(Tables& tables, const std::filesystem::path& folder) {
  for (const auto& file : std::filesystem::directory_iterator(folder))
    if (file.path().extension() == ".tsv") tables.keys(file.path().stem());
}

// Names that players read. In the first tables each belongs to one thing alone.
void checkNames(Tables& tables) {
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
}

void checkLineUps(Tables& tables) {
  for (const auto& table : NODES) {
    tables.refer(table, "generals", "hero");
    tables.equallyLong(table, {"generals", "formation", "addHp"});
    tables.each(table, "formation", [](Cell cell, const Complain& complain) {
      const std::vector<int> seats = cell;
      if (seats.empty() || seats.size() > 8) complain("a line-up has 1 to 8 units");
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

// What a skill says is what it does.
void checkSkills(Tables& tables) {
  tables.keepWord("skill", "skillDes", {"power"});
  tables.keepWord("commanderSkill", "skillDes", {"power", "stateValue"});
  tables.keepWord("heroTrainPro", "des", {"value"});
  for (const char grade : {'1', '2', '3', '4', '5'})
    tables.keepWord("magicWeaponProperty", std::string("des") + grade, {std::string("value") + grade});
  tables.refer("skill", "followUp", "skill");
  tables.refer("skill", "ownStates", "buff");
  Sheet& skills = tables.sheet("skill");
  std::size_t line = 0;
  tables.each("skill", "skillDes", [&](Cell cell, const Complain& complain) {
    const std::string sentence = cell;
    const auto number = [&](const char* column) { return int(skills.cell(line, column)); };
    const auto says = [&](const char* word) { return sentence.find(word) != std::string::npos; };
    const bool strikes = number("kind") == SkillKind::Weapons || number("kind") == SkillKind::Magic;
    if (strikes && number("maxAngerValue") && !says("%")) complain("doesn't say how strong it is");
    if (says("物理伤害") && strikes && number("kind") != SkillKind::Weapons) complain("is no magic");
    if (says("法术伤害") && strikes && number("kind") != SkillKind::Magic) complain("is magic");
    if (says("有几率") != (number("chance") > 0 && number("chance") < 100)) complain("is no matter of luck");
    if (number("effectObject") == SkillSide::Other &&
        (number("attackAimRule") < 1 || number("attackAimRule") > 3))
      complain("aims at nobody");
    ++line;
  });
  for (const char* table : {"skill", "commanderSkill"})
    tables.each(table, "states", [&](Cell cell, const Complain& complain) {
      for (const int state : std::vector<int>(cell))
        if (!tables.keys("buff").contains(std::to_string(std::abs(state))))
          complain("there is no such state");
    });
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

// So high above a point ends what is said there.
int mouthOf(int height) { return height ? 60 + 30 * height : 120; }

// What somebody says ends over his own head, and not on another's.
void checkCalls(Tables& tables, const char* chapters, const char* nodes) {
  constexpr int HALF_FIGURE = 34, HEAD = 74, FEET = 18;
  struct Speaker {
    int x, y, mouth;
  };
  std::map<int, Speaker> speakers;
  Sheet& points = tables.sheet(nodes);
  std::size_t line = 0;
  tables.each(nodes, "position", [&](Cell cell, const Complain&) {
    const auto [x, y] = std::array<int, 2>(cell);
    const int mouth = mouthOf(points.cell(line, "height"));
    speakers[Cell(points.key(line++))] = {x, y, y - mouth};
  });
  tables.each(chapters, "allPoint", [&](Cell cell, const Complain& complain) {
    const std::vector<int> all = cell;
    for (const int one : all)
      for (const int other : all) {
        const Speaker &speaks = speakers[one], &stands = speakers[other];
        if (one != other && std::abs(speaks.x - stands.x) <= HALF_FIGURE && speaks.mouth > stands.y - HEAD &&
            speaks.mouth < stands.y + FEET)
          complain(std::to_string(one) + " speaks over " + std::to_string(other));
      }
  });
}

// Along the top of the storyline's maps lie the player's wealth and the day's offers, and the lower left
// corner has the chat's button.
void checkStorylineMaps(Tables& tables) {
  constexpr int PANELS = 104, BUBBLE_HEIGHT = 66, BUTTON_RIGHT = 96, BUTTON_TOP = 812, HALF_FIGURE = 34;
  std::size_t line = 0;
  tables.each("storylineNode", "position", [&](Cell cell, const Complain& complain) {
    const int mouth = mouthOf(tables.sheet("storylineNode").cell(line++, "height"));
    const auto [x, y] = std::array<int, 2>(cell);
    if (y - mouth - BUBBLE_HEIGHT < PANELS) complain("speaks behind the main screen");
    if (x - HALF_FIGURE < BUTTON_RIGHT && y > BUTTON_TOP) complain("stands behind the chat's button");
  });
}

// The screen shows the same part of a challenge map all the time. Whoever stands there is to be seen in it,
// beside the others and above the buttons at its foot, and what he says too, below the bar at its top.
void checkChallengeMaps(Tables& tables) {
  constexpr int LEFT = 200, RIGHT = 914, TOP = 60, BAR = 50, BUTTONS = 422;
  constexpr int HALF_FIGURE = 34, BUBBLE_HEIGHT = 74, APART = 90;
  std::map<int, std::array<int, 2>> others;
  Sheet& points = tables.sheet("challengeNode");
  std::size_t line = 0;
  tables.each("challengeNode", "position", [&](Cell cell, const Complain& complain) {
    const auto [x, y] = std::array<int, 2>(cell);
    const int mouth = mouthOf(points.cell(line, "height"));
    if (x - HALF_FIGURE < LEFT || x + HALF_FIGURE > RIGHT || y > BUTTONS) complain("is out of sight");
    if (y - mouth - BUBBLE_HEIGHT < TOP + BAR) complain("speaks out of sight");
    others[Cell(points.key(line++))] = {x, y};
  });
  tables.each("challengeChapter", "allPoint", [&](Cell cell, const Complain& complain) {
    const std::vector<int> all = cell;
    for (const int one : all)
      for (const int other : all) {
        const auto [x, y] = others[one];
        if (one < other && std::hypot(x - others[other][0], y - others[other][1]) < APART)
          complain(std::to_string(one) + " stands in the way of " + std::to_string(other));
      }
  });
}

// All holes of a gold mine are seen at once, each with its holder's name below it: apart from each other, and
// from what else lies on the screen.
void checkGoldMines(Tables& tables) {
  struct Box {
    int left, top, right, bottom;
    bool meets(const Box& other) const {
      return left < other.right && other.left < right && top < other.bottom && other.top < bottom;
    }
  };
  constexpr Box SCREEN{0, 0, 800, 450};
  constexpr Box TAKEN[] = {{0, 0, 800, 46},
                           {80, 50, 160, 78},
                           {711, 292, 800, 450},
                           {8, 400, 140, 446}};  // bar, name, way out, news
  pugi::xml_document looks;
  looks.load_string(readFile("ui/UIGoldOreTitle.xml").value_or("").c_str());
  Sheet& mines = tables.sheet("goldmine");
  std::size_t line = 0;
  tables.each("goldmine", "places", [&](Cell cell, const Complain& complain) {
    constexpr int PLATE = 140, BELOW = 22, BELOW_LARGEST = 8;
    const std::string button = "btn_" + std::to_string(line) + "jibutton";
    const auto look = looks.first_child().first_child().find_child_by_attribute("name", button.c_str());
    const int width = look.attribute("width").as_int(), height = look.attribute("height").as_int();
    const std::vector<int> places = cell;
    if (static_cast<int>(places.size()) != 2 * int(mines.cell(line, "count"))) complain("has other holes");
    std::vector<Box> holes;
    for (std::size_t i = 0; i + 1 < places.size(); i += 2) {
      const int x = places[i], y = places[i + 1], overhang = std::max(0, (width - PLATE) / 2);
      const Box hole{x - overhang, y, x + PLATE + overhang, y + height + (line ? BELOW : BELOW_LARGEST)};
      const std::string name = "hole " + std::to_string(holes.size());
      if (hole.left < SCREEN.left || hole.right > SCREEN.right || hole.bottom > SCREEN.bottom)
        complain(name + " is out of sight");
      for (const Box& taken : TAKEN)
        if (hole.meets(taken)) complain(name + " lies behind the screen's own");
      for (const Box& other : holes)
        if (hole.meets(other)) complain(name + " covers another");
      holes.push_back(hole);
    }
    ++line;
  });
}

// Whoever is told of the challenges can enter the first of them.
void checkFirstChallenge(Tables& tables) {
  constexpr int CHALLENGES = 22;  // the function
  const int level = tables.sheet("challengeChapter").cell(0, "openLv");
  Sheet& points = tables.sheet("storylineNode");
  for (std::size_t i = 0; i < points.size(); ++i)
    for (const int opened : std::vector<int>(points.cell(i, "openFunctionId")))
      if (opened == CHALLENGES && int(points.cell(i, "pointLevel")) < level)
        tables.fault("storylineNode", i, ", column openFunctionId: no challenge is open by then");
}

// A first win brings things by their kind, magic weapons by their row.
void checkWonThings(Tables& tables) {
  Sheet& points = tables.sheet("storylineNode");
  for (std::size_t i = 0; i < points.size(); ++i)
    for (const int thing : std::vector<int>(points.cell(i, "item"))) {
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
  const std::string script = readFile("story/" + std::string(id) + ".xml").value_or("");
  if (!document.load_string(script.c_str())) return complain("its story is missing or no XML");
  if (!document.child("story").child("speak")) complain("its story is empty");
  for (const auto& bubble : document.child("story").children("speak")) {
    for (const char* part : {"showType", "roleImageRes", "roleName", "roleSpeak"})
      if (!*bubble.attribute(part).value()) complain("its story has a bubble without " + std::string(part));
    const std::string face = bubble.attribute("roleImageRes").value();
    if (face != "role" && !pictures.has(face)) complain("nobody has painted " + face);
  }
}

void checkStories(Tables& tables, const Pictures& pictures) {
  const auto rule = [&](Cell id, const Complain& complain) { checkStory(id, pictures, complain); };
  tables.each("storylineChapter", "startMovieId", rule);
  tables.each("storylineNode", "triggerMovieId", rule);
  tables.each("storylineNode", "nextMovieId", rule);
}

// The layout in which the main screen looks for a new function's button.
std::string layoutOf(int position) {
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
  for (int day = 0; day < 7; ++day) tables.has("awardInfo", 50000 + day);  // for recharging on seven days
}

// What the two lists of an activity name.
void checkActivities(Tables& tables) {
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
        for (const int key : std::vector<int>(activities.cell(i, column))) tables.has(target, key);
}

// The colours of a portrait tell how precious its hero is.
void checkPortraits(Tables& tables) {
  const std::string figures = readFile("art/figures/figures.tsv").value_or("");
  std::size_t quality = 0;
  std::map<std::string_view, std::string_view> painted;
  for (const auto line : split(figures, '\n')) {
    const auto cells = split(line, '\t');
    if (cells.empty()) continue;
    if (cells[0] == "figure") quality = std::ranges::find(cells, "quality") - cells.begin();
    if (quality < cells.size()) painted[cells[0]] = cells[quality];
  }
  Sheet& heroes = tables.sheet("hero");
  for (std::size_t i = 0; i < heroes.size(); ++i) {
    const std::string model = heroes.cell(i, "modelRes");
    if (tables.keys("heroHire").contains(std::string(heroes.key(i))) &&
        painted[model] != std::string(heroes.cell(i, "quality")))
      tables.fault("hero", i, ", column quality: " + model + " is painted in the colours of another");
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
    const std::string hero = cell;
    if (hero != "0" && hero != std::to_string(ROLE_HERO) && !heroes.contains(hero))
      complain("no hero " + hero);
  });
  Sheet& properties = tables.sheet("magicWeaponProperty");
  for (int level = 1; level <= 32; ++level)
    tables.each("magicWeapon", "level" + std::to_string(level), [&](Cell cell, const Complain& complain) {
      const auto [type, value] = std::array<int, 2>(cell);
      if (type == 0) return;
      if (type > static_cast<int>(properties.size())) return complain("no property " + std::to_string(type));
      if (type == 12) complain("no screen shows property 12");
      if (type == 17 && (value < 1 || value > 14)) complain("no kind of troops " + std::to_string(value));
      const bool graded = type >= 10 && type <= 16;
      if (graded && std::string(properties.cell(type - 1, "level" + std::to_string(value))).empty())
        complain("property " + std::to_string(type) + " has no grade " + std::to_string(value));
    });
}

// Whoever turns cards would mint money if they brought any.
void checkTreasury(Tables& tables) {
  const auto kinds = tables.values("awardType", "awardType");
  tables.each("treasures", "cards", [&](Cell cell, const Complain& complain) {
    const std::vector<ItemCount> cards = cell;
    if (cards.size() != TREASURY_CARDS - 1) complain("eight cards bring something, the ninth is the way out");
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
  std::map<int, int> levelsOfGrade;
  tables.each("jewelgrow", "quality", [&](Cell quality, const Complain&) { ++levelsOfGrade[quality]; });
  tables.each("jewel", "quality", [&](Cell quality, const Complain& complain) {
    if (levelsOfGrade[quality] != 10) complain("jewelgrow must have ten levels of this grade");
  });
  Sheet& goods = tables.sheet("store");
  for (std::size_t i = 0; i < goods.size(); ++i) {
    if (goods.key(i) != std::to_string(i + 1)) tables.fault("tables/store.tsv: ids must run 1, 2, 3 …");
    if (int(goods.cell(i, "type")) == 11) tables.has("jewel", goods.cell(i, "ids"));
  }
  Sheet& mystical = tables.sheet("mstore2");
  for (std::size_t i = 0; i < mystical.size(); ++i) {
    const int type = mystical.cell(i, "itemType");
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

// The server sends the names and things that a line tells of, at least one: {0}.
void checkChat(Tables& tables) {
  tables.each("chat", "content", [](Cell cell, const Complain& complain) {
    const std::string text = cell;
    const auto holes = std::max<std::ptrdiff_t>(1, std::ranges::count(text, '{'));
    for (int i = 0; i < holes; ++i) {
      const std::string hole = "{" + std::to_string(i) + "}";
      if (text.find(hole) == text.npos) complain("no " + hole);
    }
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
    if (occasion == "tip" && quotes.empty()) complain("nothing bears it out");
    std::set<std::string> numbers = {"0"};  // {0}
    for (const std::string& quote : quotes) {
      const std::string quoted = tables.quoted(quote);
      if (quoted.empty() || text.find(quoted) == text.npos) complain(quote + " is " + quoted);
      numbers.insert(quoted);
    }
    for (const std::string& number : numbersIn(text))
      if (!numbers.contains(number)) complain("says " + number + ", but quotes nothing of it");
    ++line;
  });
}

// Tables lean on texts by an id made of a word and a number of theirs.
void checkTexts(Tables& tables) {
  if (!readLanguage(readFile("config/language.xml").value_or("")))
    return tables.fault("config/language.xml is missing or unreadable");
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
      const std::string id = "hero_texing_" + std::to_string(std::array<int, 2>(cell)[0]);
      if (lang(id).empty()) complain("the text \"" + id + "\" has no sentence");
    });

  // The upgrade panel knows a property by its name alone.
  std::set<std::string> names;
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
    int level = 0;
    tables.each("vip", column, [&, deed = deed](Cell times, const Complain& complain) {
      const std::string said = deed + std::string(times) + "次";
      const std::string words = lang("vip_lvInfo" + std::to_string(level));
      if (level++ && int{times} && words.find(said) == words.npos) complain("no \"vip_lvInfo\" says " + said);
    });
  }
}

}  // namespace

std::vector<std::string> contentFaults(const std::filesystem::path& assets) {
  readFilesFrom({assets});
  Tables tables;
  const Pictures pictures(assets);
  checkFiles(tables, assets);
  checkNames(tables);
  checkKeys(tables, assets / "tables");
  checkLineUps(tables);
  checkHeroes(tables);
  checkSkills(tables);
  checkCampaign(tables);
  checkStorylineMaps(tables);
  checkChallengeMaps(tables);
  checkCalls(tables, "storylineChapter", "storylineNode");
  checkCalls(tables, "challengeChapter", "challengeNode");
  checkGoldMines(tables);
  checkFirstChallenge(tables);
  checkWonThings(tables);
  checkStories(tables, pictures);
  checkPictures(tables, pictures);
  checkButtons(tables);
  checkGuide(tables);
  checkAwards(tables);
  checkActivities(tables);
  checkAdviser(tables);
  checkMagicWeapons(tables);
  checkPortraits(tables);
  checkTreasury(tables);
  checkItems(tables);
  checkPrices(tables);
  checkChat(tables);
  checkSayings(tables);
  checkTexts(tables);
  checkPrivileges(tables);
  return tables.faults();
}
