#pragma once

#include <optional>

#include "proto/Items.h"
#include "proto/item.pb.h"
#include "server/Session.h"

struct Place {
  int container, cell;
  bool operator==(const Place&) const = default;
};
Item* itemAt(Player& player, Place place);                 // null: it is empty
std::optional<Place> freePlace(Player& player, int type);  // in the bag for such things; none: it is full

// These tell the client.
void move(Session& session, Item& item, Place to);
bool putAway(Session& session, Item& item);  // into its bag; false: that is full
void lose(Session& session, int item);       // by its id

// A new item goes into the first free cell of its bag, and the client is told. Into a full one it comes
// later, by letter.
std::optional<msg::ItemInfoResMsg> receive(Session& session, const Item& thing,
                                           int source = ItemSource::Silent);  // nothing: by letter

// The same, but whoever calls tells the client. Nothing: the bag is full.
std::optional<msg::ItemInfoResMsg> putIntoBag(Session& session, Item thing);

// False, and the player is refused: he has no room for it, or too little money.
bool sellTo(Session& session, const Item& thing, const Purse& price);

// What a hero wears goes into the bags. False, and nothing has moved, when one is full.
bool undress(Session& session, int heroId);

// As messages tell them, to their owner or to others.
msg::ItemInfoResMsg itemTold(const Item& item);
msg::MagicStageResMsg magicWeaponTold(const Item& item);
msg::ProtectItemDescResMsg talismanTold(const Player& owner, const Item& item);

void tellMagicWeapon(Session& session, const Item& item);
void tellGem(Session& session, const Item& gem);
void tellBuyBack(Session& session);  // the magic weapons that the store gives back
