#pragma once

namespace ItemType {
enum { Weapon = 1, Armor = 2, MagicWeapon = 3, Talisman = 4, Gem = 5 };
}

// ItemInfoResMsg.source: how a new item is announced; any other at once
namespace ItemSource {
enum { Granted = 1, GrantedToo = 5, AfterBattle = 6, Silent = 8 };
}

inline constexpr int ITEM_GONE = -1;  // ItemInfoResMsg.itemId: the player has it no more

// Containers that are nobody's: ItemInfoResMsg.containerId
namespace Bag {
enum { Equip = -1, Talisman = -2, Gem = -3 };
}

// Cells of each bag.
namespace BagSize {
enum { Equip = 100, Talisman = 60, Gem = 120 };
}

inline constexpr int MAGIC_WEAPON_PRICE = 1000;  // coins, for which the store buys one and sells it back

// MagicStageReqMsg.msgType and MagicStageResMsg.msgType; State comes only from the server
namespace MagicAction {
enum { State = 0, Upgrade = 1, Downgrade = 2, Sell = 3 };
}

// MagicStageReqMsg.downType
namespace MagicDowngrade {
enum { Free = 1, ForGold = 2 };
inline constexpr int GOLD = 10;  // its price
}  // namespace MagicDowngrade
