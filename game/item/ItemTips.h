#pragma once

#include "game/item/GemstoneVo.h"
#include "game/item/MagicWeaponTipVo.h"
#include "game/item/TalismanVo.h"
#include "game/ui/PictureTip.h"

// What equipment is worth. A thing comes with its state: it may be another player's, whose numbers mean other
// things than one's own.

// Weapons and armour, and what the next level adds.
struct TipEquip : PictureTip {
  TipEquip(int itemType, int level);
};

class MagicWeaponTip : public PictureTip {
 protected:
  explicit MagicWeaponTip(int itemId);

  enum class Titles { All, First };  // of abilities and troops
  void tell(const std::vector<ItemProperty>& properties, Titles titles = Titles::All);
  void tellInGrey(const std::vector<ItemProperty>& properties);
  void tellKeeper(int itemId);

 private:
  struct Colors {
    Color title, value, words;
  };
  void tell(const ItemProperty& property, bool hasTitle, const Colors& colors);
};

struct TipMagicWeapon : MagicWeaponTip {
  TipMagicWeapon(int itemId, const MagicWeaponTipVo& state);
};
struct TipMinLevelMagicweapon : MagicWeaponTip {  // and what its further levels add
  explicit TipMinLevelMagicweapon(int itemId);
};
struct TipMaxLevelMagicweapon : MagicWeaponTip {
  explicit TipMaxLevelMagicweapon(int itemId);
};

// Both tell what taking the thing apart brings.
class TalismanTip : public PictureTip {
 protected:
  using PictureTip::PictureTip;
  void tellYield(const std::string& texts, Color color, int fragments, int essence, const char* comma);
};

// ownFragments() are those for the player's own and for those on sale.
class TipTalisman : public TalismanTip {
 public:
  TipTalisman(int itemId, const TalismanVo& talisman, int fragments);

 private:
  void tell(const std::vector<ItemProperty>& gems);
};
int ownFragments(const TalismanVo& talisman);

// A store may call it by a name of its own.
struct TipGemstone : TalismanTip {
  explicit TipGemstone(const GemstoneVo& gem, const std::string& name = "");
};
