/*
 * Turns one JSON piece of a chat message into markup and, where it leads somewhere, a link.
 * chatWord() first asks invitation() for a fixed phrase; for other types wordOf() finds a name and
 * a colour in the tables or in the piece itself. The link gets its type, number and plain name
 * here, while its place in the line is left to whoever joins the words.
 */
#include "game/social/ChatWords.h"

#include <cstdio>

#include "engine/render/Markup.h"
#include "game/adviser/ArmyAdviserLevelInfo.h"
#include "game/adviser/ArmyAdviserSkillInfo.h"
#include "game/arena/ArenaModel.h"
#include "game/award/ItemShowVo.h"
#include "game/campaign/ChallengeMapInfo.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/core/QualityColor.h"
#include "game/formation/FormationTypeInfo.h"
#include "game/hero/HeroModel.h"
#include "game/hero/SkillInfo.h"
#include "proto/Chat.h"

namespace {

constexpr uint32_t GREEN = 0x41F015, BLUE = 0x3C6DF0, PURPLE = 0xD73AED, ORANGE = 0xFF9900;

struct Word {
  std::string text;
  std::optional<uint32_t> color = {};
};

// What no table knows goes by its number.
Word named(int id, const std::string& name, uint32_t color) {
  // An empty name stands for an unknown row: hero 42 without a name reads "42", with no colour.
  return name.empty() ? Word{std::to_string(id)} : Word{name, color};
}

template <class Info>
Word nameIn(int id, std::string Info::*name, uint32_t color) {
  // The member pointer picks the column that holds the name, so one template serves tables whose
  // columns are called differently.
  const Info* info = table<Info>().find(id);
  return named(id, info ? info->*name : "", color);
}

Word itemWord(const ItemShowVo& item) { return named(item.id, item.name, getHeroColor(item.quality)); }

Word heroWord(int id) {
  const HeroInfo* hero = getHeroInfo(id);
  // Quality 0 for an unknown hero has no effect, as named() drops the colour when the name is
  // empty.
  return named(id, hero ? hero->heroName : "", getHeroColor(hero ? hero->quality : 0));
}

std::string dailyAward(int arenaRank) {
  const ArenaAwardInfo* award = getArenaAward(arenaRank);
  // An empty text makes named() show the rank itself.
  if (!award) return "";
  std::string text;
  const auto add = [&text](const std::string& amount, const char* name) {
    // The separator goes before each amount but the first, so amounts left out as zero leave no
    // stray mark.
    text += (text.empty() ? "" : "、") + amount + lang(name);
  };
  if (award->coin > 0) add(getAb(award->coin, 6), "coin");
  if (award->prestige > 0) add(std::to_string(award->prestige), "prestige");
  if (award->yuanbao > 0) add(std::to_string(award->yuanbao), "goldCoin");
  return text;
}

Word wordOf(int type, int id, const Json& piece) {
  switch (type) {
    case ChatPiece::Text: {
      // A quality other than zero sets the colour; zero means green.
      const int quality = static_cast<int>(numberIn(piece, "property"));
      return {textIn(piece, "name"), quality ? getHeroColor(quality) : GREEN};
    }
    case ChatPiece::Player:
      return {textIn(piece, "name"), ORANGE};
    case ChatPiece::Hero:
      return heroWord(id);
    case ChatPiece::HeroSkill:
      return nameIn(id, &SkillInfo::skillName, PURPLE);
    case ChatPiece::Adviser:
      return nameIn(id, &ArmyAdviserLevelInfo::name, BLUE);
    case ChatPiece::AdviserSkill:
      return nameIn(id, &ArmyAdviserSkillInfo::skillName, BLUE);
    case ChatPiece::Weapon:
      return itemWord(EasyGet::getWeapon(id));
    case ChatPiece::Armor:
      return itemWord(EasyGet::getArmor(id));
    case ChatPiece::MagicWeapon:
      return itemWord(EasyGet::getFabao(id));
    case ChatPiece::Talisman:
      return itemWord(EasyGet::getAmulet(id));
    case ChatPiece::Gem:
      return itemWord(EasyGet::getGem(id));
    case ChatPiece::Formation:
      return nameIn(id, &FormationTypeInfo::name, GREEN);
    case ChatPiece::Challenge:
      return nameIn(id, &ChallengeMapInfo::mapName, PURPLE);
    case ChatPiece::ArenaReward:
      // Here the id is a rank in the arena, and the word is the award for it.
      return named(id, dailyAward(id), PURPLE);
    case ChatPiece::BossAward:
      return {"5万钱币、5个残卷、5个将魂石", PURPLE};
  }
  // A type without a case reads as nothing.
  return {};
}

// What such a piece invites to do.
const char* invitation(int type) {
  switch (type) {
    case ChatPiece::LeagueTree:
      return "chatAction1";
    case ChatPiece::Activity:
    case ChatPiece::Membership:
    case ChatPiece::Escort:
      return "chatAction3";
    case ChatPiece::BattleReport:
      return "chatAction4";
  }
  return nullptr;
}

// Lists the types that lead nowhere; any other counts as a link. A type left out here needs a case
// in follow() or tipOf() of ChatLinks.cpp, or its tap does nothing.
bool isLink(int type) {
  switch (type) {
    case ChatPiece::Text:
    case ChatPiece::Adviser:
    case ChatPiece::Talisman:
    case ChatPiece::Gem:
    case ChatPiece::Challenge:
    case ChatPiece::ArenaReward:
    case ChatPiece::BossAward:
      return false;
  }
  return true;
}

}  // namespace

std::string colored(std::string_view markup, uint32_t color) {
  char tag[32];
  // Six digits with leading zeros, so 0x0000FF gives 0000ff. The tag takes 22 characters, and the
  // buffer has room even for a number of eight digits.
  std::snprintf(tag, sizeof tag, "<font color='#%06x'>", color);
  return tag + std::string(markup) + "</font>";
}

ChatWord chatWord(const Json& piece) {
  const int type = static_cast<int>(numberIn(piece, "type"));
  // Kept in 64 bits for the link; only the table lookups below narrow it to int.
  const int64_t id = numberIn(piece, type == ChatPiece::Player ? "userId" : "id");
  ChatWord word;
  std::string name;
  if (const char* text = invitation(type)) {
    word.markup = name = lang(text);
  } else {
    const Word known = wordOf(type, static_cast<int>(id), piece);
    name = known.text;
    // What comes without colour is a bare number or empty, so only the coloured name needs
    // escaping.
    word.markup = known.color ? colored(escaped(name), *known.color) : name;
  }
  if (isLink(type)) word.link = {.type = type, .currencyId = id, .name = name};
  return word;
}
