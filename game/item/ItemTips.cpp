/*
 * Builds the tips of equipment, magic weapons, talismans and gems from top to bottom: write starts
 * a new line, beside adds to the present one and skip leaves a gap, so the order of the calls is
 * the layout. The constructors that write a head look up the table row first and leave the tip
 * empty if there is none. Magic weapons share a base that writes the head, after which each kind
 * of tip chooses the properties to tell.
 */
#include "game/item/ItemTips.h"

#include "game/campaign/Keeper.h"
#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/core/QualityColor.h"
#include "game/core/Split.h"
#include "game/hero/HeroVo.h"
#include "game/item/EquipInfo.h"
#include "game/item/GemstoneGrowInfo.h"
#include "game/item/ItemModel.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/MagicWeaponPropertyInfo.h"
#include "game/ui/NameColor.h"
#include "game/ui/Parts.h"
#include "proto/Gems.h"
#include "proto/Heroes.h"

namespace {

constexpr float WIDTH = 282;
// The types in between, 10 to 16, have a grade instead of an amount.
enum { Amount = 9, Troops = 17 };  // rows of MagicWeaponPropertyInfo: up to the first one, and the last

// The row must exist, as the result of find is not checked. TipEquip therefore asks for the next
// level only when there is one. Whatever is not a weapon counts as armour.
int strikeOf(int itemType, int level) {
  if (itemType == ItemType::Weapon) return table<WeaponInfo>().find(level)->attack;
  return table<ArmorInfo>().find(level)->defense;
}

// The digits stand for red, yellow and blue in this order, as the three pairs show: "101" is red
// and blue.
std::string twoColours(std::string_view color) {  // empty for a gem of one
  if (color == "011") return "，" + lang("talisman_blue_yellow");
  if (color == "101") return "，" + lang("talisman_red_blue");
  return color == "110" ? "，" + lang("talisman_red_yellow") : "";
}

// A gem at full level has no progress to show. Below it the text ends in what is gained and what
// is needed, such as "30/100)", with 0 for the need if the growth table has no row.
std::string trainingOf(const GemstoneVo& gem, int quality) {
  if (gem.level >= GemstoneVo::FULL_LEVEL) return lang("talisman_title_trainComplete");
  const GemstoneGrowInfo* grown = getGemstoneGrow(gem.level, quality);
  return lang("talisman_title_trainValue") + std::to_string(gem.exp) + "/" +
         std::to_string(grown ? grown->exp : 0) + ")";
}

}  // namespace

TipEquip::TipEquip(int itemType, int level) : PictureTip(WIDTH) {
  // next is null at the highest level; the tip then leaves out all growth.
  const BaseEquipInfo *info = equipInfo(itemType, level), *next = nextEquipInfo(itemType, level);
  if (!info) return;
  head(lang("equip_equipTip_itemName", {{"name", info->name}, {"strenghthenLevel", info->level}}),
       getItemColor(info->equipQuality), info->icon, iconPackOf(itemType));
  write(lang("equip_equipTip_itemLevel", {{"level", info->itemLevel}}), WHITE);
  skip(12);

  // place names the gap in the text that takes the value. The growth is a difference: 120 now and
  // 150 later gives 30. The 0 that callers pass as later when there is no next level is never
  // shown.
  const auto tell = [&](const char* text, const char* place, int value, int later) {
    constexpr float COLUMN = 130;
    write(lang(text, {{place, value}}), CAPTION);
    if (next) beside(lang("equip_equipTip_strenghthenGrow", {{"growth", later - value}}), GROWS, COLUMN);
  };
  const int strike = strikeOf(itemType, level), stronger = next ? strikeOf(itemType, level + 1) : 0;
  itemType == ItemType::Weapon ? tell("equip_equipTip_attack", "attack", strike, stronger)
                               : tell("equip_equipTip_defence", "defence", strike, stronger);
  tell("equip_equipTip_magic", "magic", info->magic, next ? next->magic : 0);
  tell("equip_equipTip_hp", "hp", info->hp, next ? next->hp : 0);
  skip(8);
  write(lang("equip_equipTip_sell", {{"price", info->sellPrice}}), CAPTION);
}

// ---- Magic weapons

MagicWeaponTip::MagicWeaponTip(int itemId) : PictureTip(WIDTH) {
  const MagicWeaponInfo* info = table<MagicWeaponInfo>().find(itemId);
  if (!info) return;
  head(info->name, getItemColor(info->quality), info->icon, iconPackOf(ItemType::MagicWeapon));
  // A heroId of 0 binds the weapon to nobody, and no line is written.
  if (info->heroId == ROLE_HERO) {
    write(lang("magic_roleSpecial"), WHITE);
  } else if (info->heroId) {
    write(HeroVo{.id = info->heroId}.roleName() + lang("magic_Special"), WHITE);
  }
  skip(8);
}

// With Titles::First the title goes to the first property above Amount. Plain amounts have none
// and don't use it up: of the types 3, 10 and 11, it is 10 that gets its title and 11 that goes
// without.
void MagicWeaponTip::tell(const std::vector<ItemProperty>& properties, Titles titles) {
  bool isFirst = true;
  for (const ItemProperty& property : properties) {
    tell(property, titles == Titles::All || isFirst, {CAPTION, GROWS, WHITE});
    if (property.type > Amount) isFirst = false;
  }
}

void MagicWeaponTip::tellInGrey(const std::vector<ItemProperty>& properties) {
  // The troops go without their title here, and so without indent; the others keep theirs.
  for (const ItemProperty& property : properties)
    tell(property, property.type != Troops, {FAINT, FAINT, FAINT});
}

void MagicWeaponTip::tellKeeper(int itemId) {
  const std::string way = howToWin(itemId);
  // Leaves before the gap, so that a weapon without a known way doesn't end in empty space.
  if (way.empty()) return;
  skip(8);
  write(way, HEADING);
}

void MagicWeaponTip::tell(const ItemProperty& property, bool hasTitle, const Colors& colors) {
  constexpr float INDENT = 15;
  const auto& [type, value] = property;
  const MagicWeaponPropertyInfo* info = table<MagicWeaponPropertyInfo>().find(type);
  // A type that the table doesn't have is passed over.
  if (!info) return;
  if (type <= Amount) {
    // For an amount, the first entry of levels is the text before the number, and unit the text
    // after it.
    write(info->levels.front() + value + info->unit, colors.value);
  } else if (type == Troops) {
    if (hasTitle) write(lang("equip_tipMagicweapon_dress"), colors.title);
    // The value is a list: "1;3" gives two lines, one for each corps.
    for (const std::string_view corps : split(value, ';'))
      write(getCorpPropertyName(Cell(corps)), colors.value, hasTitle ? INDENT : 0);
  } else {
    if (hasTitle)
      write(info->title, colors.title);
    else
      skip(8);  // apart from the troops above
    // Grades count from 1, so "2" takes levels[1] and descriptions[1]. Both lists must reach that
    // far, and a grade of 0 is not allowed.
    const int grade = Cell(value);
    write(info->levels[grade - 1], colors.value, INDENT);
    write(info->descriptions[grade - 1], colors.words, INDENT);
  }
}

TipMagicWeapon::TipMagicWeapon(int itemId, const MagicWeaponTipVo& state) : MagicWeaponTip(itemId) {
  // Tells what the given state lists for its present stage, where the two tips below work from the
  // itemId alone.
  tell(state.currStageProperties);
}

TipMinLevelMagicweapon::TipMinLevelMagicweapon(int itemId) : MagicWeaponTip(itemId) {
  constexpr int SECOND_LEVEL = 2;
  // The list is split at the second level: the first part is told in colour as what the weapon
  // gives at once, the rest in grey as what upgrades add.
  tell(getAllPropertyArr(itemId, 1, SECOND_LEVEL));
  const auto later = getAllPropertyArr(itemId, SECOND_LEVEL);
  // Without later properties the heading would stand alone, so it goes too.
  if (!later.empty()) {
    skip(10);
    write(lang("equip_tipMagicweapon_upgrade"), LACKING);
    tellInGrey(later);
  }
  tellKeeper(itemId);
}

TipMaxLevelMagicweapon::TipMaxLevelMagicweapon(int itemId) : MagicWeaponTip(itemId) {
  tell(getAllPropertyArr(itemId), Titles::First);
  tellKeeper(itemId);
}

// ---- Talismans and gems

void TalismanTip::tellYield(const std::string& texts, Color color, int fragments, int essence,
                            const char* comma) {
  skip(6);
  // The heading is kept because its right edge decides where the pieces go when they share its
  // line.
  const Label& heading = write(lang(texts + "exchange"), color);
  const std::string pieces = std::to_string(fragments) + lang(texts + "suipian");
  // Both yields together get a line of their own; pieces alone stand 4 behind the heading. texts
  // is the start of the language keys, so that talismans and gems can use their own wording.
  if (essence)
    write(pieces + comma + std::to_string(essence) + lang(texts + "jinghua"), color);
  else
    beside(pieces, color, heading.bounds().right() + 4);
}

TipTalisman::TipTalisman(int itemId, const TalismanVo& talisman, int fragments) : TalismanTip(WIDTH) {
  const TalismanInfo* info = table<TalismanInfo>().find(itemId);
  if (!info) return;
  head(info->name, getItemColor(info->quality), info->icon, iconPackOf(ItemType::Talisman));
  write(lang("talisman_tip_exitGemstone") + std::to_string(talisman.gemstoneCount) + "／" +
            std::to_string(info->hole),
        WHITE);
  skip(12);
  write(lang("talisman_tip_multyProperty"), HEADING);
  // Bonuses that are not active are listed as well, but faint, with the gems they count.
  for (const TalismanBonus& bonus : talisman.bonuses) {
    const Color color = bonus.isActive ? GROWS : FAINT;
    write(getGemstonePropertyName(bonus.type) + "＋" + valueOf(bonus), color);
    beside(lang(bonus.isActive ? "talisman_tip_Active" : "talisman_tip_notActive"), color, 96);
    constexpr float STEP = 38, GEM = 16;
    float x = 154;
    // The three colours stand at x 154, 192 and 230, with their counts 19 further right. A colour
    // with a count of 0 gets the grey picture.
    for (const auto& [gem, count] :
         {std::pair("img_zi1", bonus.purple), std::pair("img_cheng1", bonus.orange),
          std::pair("img_lan1", bonus.blue)}) {
      beside(makePicture(count ? gem : "img_hui1", "UIResCommonMobile"), x).size(GEM, GEM);
      beside(std::to_string(count), color, x + GEM + 3);
      x += STEP;
    }
  }
  if (!talisman.gemstoneProperties.empty()) {
    skip(6);
    write(lang("talisman_tip_gemstoneProperty"), HEADING);
    tell(talisman.gemstoneProperties);
  }
  // The fragments are handed in, as the talisman's own scrap is not always what the player would
  // get; ownFragments works that out.
  tellYield("talisman_tip_", HEADING, fragments, talisman.digest, "，");
}

// Eight gems can give a dozen, which side by side still fit on the screen.
void TipTalisman::tell(const std::vector<ItemProperty>& gems) {
  constexpr auto FEW = 6;
  constexpr float COLUMN = 130;
  bool isBeside = false;
  for (const ItemProperty& gain : gems) {
    const std::string text = getGemstonePropertyName(gain.type) + "＋" + valueOf(gain);
    isBeside ? beside(text, GROWS, COLUMN) : write(text, GROWS);
    // Up to six gains this stays false and each has its own line. With more, it flips after each
    // gain: seven fill four lines, the last one half.
    isBeside = !isBeside && std::ssize(gems) > FEW;
  }
}

// What the player has trained loses a fifth, and so does all that is still on sale.
int ownFragments(const TalismanVo& talisman) {
  // worn is the share that gets reduced. Without a signalId that is the whole scrap; for a
  // talisman of the player it starts at 0 and grows with the gems in it.
  int worn = talisman.signalId > 0 ? 0 : talisman.scrap;
  const ItemModel& items = model<ItemModel>();
  for (const auto& [signalId, item] : items.allItemList()) {
    const GemstoneVo* gem = items.gemstones.find(signalId);
    // Gems still at level 1 are untrained and count in full. If a talisman has 100 scrap and 40 of
    // it comes from a gem at level 3, 60 stay whole and the 40 lose a fifth, which makes 92.
    if (talisman.signalId > 0 && item.containerId == talisman.signalId && gem && gem->level > 1)
      worn += gem->scrap;
  }
  return talisman.scrap - worn + withoutGold(worn);
}

TipGemstone::TipGemstone(const GemstoneVo& gem, const std::string& name) : TalismanTip(WIDTH) {
  const GemstoneInfo* info = gem.gemstoneInfo();
  if (!info) return;
  // A name that is passed in goes before the one in the table.
  head(name.empty() ? info->name : name, getItemColor(info->quality), info->icon, iconPackOf(ItemType::Gem));
  write(lang("talisman_title_hole", {{"hole", holeName(info->position)}}) + twoColours(info->color), WHITE);
  write(lang("talisman_title_gemstoneProperty"), CAPTION);
  const bool isFull = gem.level >= GemstoneVo::FULL_LEVEL;
  if (!gem.properties.empty()) {
    // The first property alone is told, and the level and training progress follow on its line.
    const ItemProperty& gain = gem.properties.front();
    write(getGemstonePropertyName(gain.type) + "+" + valueOf(gain) + lang("talisman_title_level") +
              std::to_string(gem.level) + trainingOf(gem, info->quality),
          GROWS);
  }
  skip(6);
  write(lang("talisman_title_maxtrainAddValue"), CAPTION);
  // Shown before it is reached as well, in faint; it turns to the colour of gains at full level.
  write(lang("talisman_title_attackAdd") + std::to_string(gem.maxTrainValue) +
            lang("talisman_title_activeAfterMaxTrain"),
        isFull ? GROWS : FAINT);
  tellYield("talisman_title_", CAPTION, ownFragments(gem), gem.digest, ",");
}
