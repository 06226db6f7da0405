/*
 * Moves a player's things between places and tells the client. A place is a container and a cell,
 * where the container is a bag, a hero's id or, for gems, a talisman's id. Requests find things by
 * place, check that they fit, then write the new places and gather them into one message, followed
 * by the heroes where their gear may have changed. New things enter through putIntoBag, which
 * gives them an id and the first free cell, and leave through lose. Pointers to items hold only
 * until one is added or erased.
 */
#include "server/item/Items.h"

#include <algorithm>

#include "game/item/EquipInfo.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/TalismanInfo.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/Refusal.h"
#include "proto/formation.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/formation/LineUps.h"
#include "server/guide/Guide.h"
#include "server/hero/Heroes.h"
#include "server/item/Gems.h"
#include "server/social/Letters.h"

namespace {

constexpr int SLOTS = 4;  // of a hero

Place placeOf(const Item& item) { return {item.container, item.cell}; }

// Magic weapons share the bag of weapons and armor, as everything does that is neither a talisman
// nor a gem.
int bagOf(int type) {
  if (type == ItemType::Talisman) return Bag::Talisman;
  return type == ItemType::Gem ? Bag::Gem : Bag::Equip;
}

int sizeOf(int bag) {
  if (bag == Bag::Talisman) return BagSize::Talisman;
  return bag == Bag::Gem ? BagSize::Gem : BagSize::Equip;
}

// Each kind has its bag, and its slot on a hero. Some magic weapons serve one hero only.
bool fits(const Player& player, const Item& item, Place place) {
  // In its own bag a thing may lie in any cell within the size. Whether the cell is free is not
  // asked here.
  if (place.container == bagOf(item.type)) return place.cell >= 0 && place.cell < sizeOf(place.container);
  // On a hero the slot follows from the kind: type 1 goes into cell 0, type 2 into cell 1. Gems
  // are kept off heroes.
  if (!isHere(player, place.container) || item.type == ItemType::Gem || place.cell != item.type - 1)
    return false;
  const auto* magic = item.type == ItemType::MagicWeapon ? table<MagicWeaponInfo>().find(item.row) : nullptr;
  // A hero's id is also his container, so the two can be compared directly. Zero means that anyone
  // may wear it.
  return !magic || magic->heroId == 0 || magic->heroId == place.container;
}

// Writes the place and adds it to the message, but checks and sends nothing. Thus a swap, or a
// talisman with all its gems, reaches the client as one message.
void moveTo(Place place, Item& item, msg::ItemMoveResMsg& moves) {
  item.container = place.container;
  item.cell = place.cell;
  msg::ItemMove* move = moves.add_itemmove();
  move->set_signalid(item.id);
  move->set_tocontainerid(place.container);
  move->set_tocontainerindex(place.cell);
}

// Whatever lies there takes its place.
bool canChange(Player& player, const Item& item, Place to) {
  const Item* other = itemAt(player, to);
  // A swap needs both to fit: the thing in its new place, and whatever lies there in the place
  // that it leaves. Moving a thing onto itself is refused.
  return other != &item && fits(player, item, to) && (!other || fits(player, *other, placeOf(item)));
}

// What a hero takes off finds a cell in its bag, also when it is put on one that holds another kind, or that
// was free when the player last heard of it. A gem leaves its hole only for gold.
void moveAsked(Session& session, const msg::IntReqMsg& ask) {
  Player& player = session.player;
  Place from{numberOf(ask, 0), numberOf(ask, 1)}, to{numberOf(ask, 2), numberOf(ask, 3)};
  Item* item = itemAt(player, from);
  // Taken off means from a hero into the bag of its own kind, whatever cell was named.
  const bool isTakenOff = item && isHere(player, item->container) && to.container == bagOf(item->type);
  // The fifth number asks that a filled cell not be swapped with. Without it, a talisman dropped
  // on another that the hero can wear changes places with it; with it, the talisman goes to the
  // first free cell.
  const bool isTaken = numberOf(ask, 4) && itemAt(player, to);
  if (isTakenOff && (isTaken || !canChange(player, *item, to))) {
    const std::optional<Place> free = freePlace(player, item->type);
    if (!free) return session.refuse();
    to = *free;
  }
  const bool isSet = item && item->type == ItemType::Gem && item->container != Bag::Gem;
  // Checked again because the target may now be another cell, and because moves that take nothing
  // off have not been checked yet.
  if (!item || isSet || !canChange(player, *item, to)) return session.refuse();
  // Looked up before the first move: afterwards two things share the place, and the search could
  // return the moved one itself.
  Item* other = itemAt(player, to);
  msg::ItemMoveResMsg moves;
  moveTo(to, *item, moves);
  if (other) moveTo(from, *other, moves);
  session.send(moves);
  tellHeroes(session);
}

const AnswersAsk moveItem{Ask::MoveItem, moveAsked};

// Whether it can take over what is in the other one.
bool hasRoomFor(const Player& player, const Item& talisman, const Item& other) {
  const auto* info = talisman.type == ItemType::Talisman ? table<TalismanInfo>().find(talisman.row) : nullptr;
  // The new talisman must be empty, so that no two gems meet in one hole, and have enough holes:
  // with 3 it takes gems from cells 0 to 2.
  return info && gemsIn(player, talisman.id).empty() &&
         std::ranges::all_of(gemsIn(player, other.id),
                             [&](const Item* gem) { return gem->cell < info->hole; });
}

// The gems of the one that the hero takes off move into the one that he puts on.
const AnswersAsk replaceTalisman(Ask::ReplaceTalisman, [](Session& session, const msg::IntReqMsg& ask) {
  Player& player = session.player;
  const Place bag{numberOf(ask, 0), numberOf(ask, 1)}, hero{numberOf(ask, 2), numberOf(ask, 3)};
  Item *next = itemAt(player, bag), *worn = itemAt(player, hero);
  if (!next || !worn || !canChange(player, *next, hero) || !hasRoomFor(player, *next, *worn))
    return session.refuse();
  msg::ItemMoveResMsg moves;
  moveTo(hero, *next, moves);
  moveTo(bag, *worn, moves);
  // The gems keep their cells and change only their container. They go into the same message as
  // the talismans.
  for (Item& gem : player.items)
    if (gem.type == ItemType::Gem && gem.container == worn->id) moveTo({next->id, gem.cell}, gem, moves);
  session.send(moves);
  tellTalismans(session);
  tellHeroes(session);
});

// Whether a hero wears a thing of one of these kinds, and whether one in the bag would fit somebody.
bool isWorn(const Player& player, const std::vector<int>& types) {
  return std::ranges::any_of(player.items, [&](const Item& item) {
    return std::ranges::count(types, item.type) && isHere(player, item.container);
  });
}
bool canBeWorn(const Player& player, const std::vector<int>& types) {
  return std::ranges::any_of(player.items, [&](const Item& item) {
    return std::ranges::count(types, item.type) && item.container == bagOf(item.type) &&
           std::ranges::any_of(player.heroes, [&](const Hero& hero) {
             // Asks only whether the slot suits the thing, not whether something is worn there
             // already.
             return fits(player, item, {hero.id, item.type - 1});
           });
  });
}

// The kinds are copied into both checks, because these outlive the list that the constructor is
// given.
struct WearStep : GuideStep {
  WearStep(int task, const std::vector<int>& types)
      : GuideStep(
            task, [types](Player& player) { return canBeWorn(player, types); },
            [types](Player& player) { return isWorn(player, types); }) {}
};
const WearStep equip{GuidActionId::WearEquipment, {ItemType::Weapon, ItemType::Armor}};
const WearStep wearMagicWeapon{GuidActionId::WearMagicWeapon, {ItemType::MagicWeapon}};
const WearStep wearTalisman{GuidActionId::WearTalisman, {ItemType::Talisman}};

Purse priceOf(const BaseEquipInfo& level) {
  return {.coin = level.coinConsume, .strengthenStone = level.stoneConsume};
}

// Null: the player cannot take it further yet.
const BaseEquipInfo* nextLevel(const Player& player, const Item& item) {
  const BaseEquipInfo* next = nextEquipInfo(item.type, item.row);
  // The next row names the player level that it needs; one that equals his level is enough.
  return next && next->level <= player.level ? next : nullptr;
}

const AnswersAsk strengthen(Ask::StrengthenEquip, [](Session& session, const msg::IntReqMsg& ask) {
  Item* item = itemAt(session.player, {numberOf(ask, 0), numberOf(ask, 1)});
  const BaseEquipInfo* next = item ? nextLevel(session.player, *item) : nullptr;
  if (!next || !pay(session, priceOf(*next))) return session.refuse();
  // How far a thing is strengthened lies in its row number, so one step up is the next row. The
  // heroes are sent after it, as their values depend on it.
  ++item->row;
  session.send(itemTold(*item));
  tellHeroes(session);
  countGuideStep(session, GuidActionId::StrengthenEquipment);
});

const GuideStep strengthenOne{GuidActionId::StrengthenEquipment, [](Player& player) {
                                return std::ranges::any_of(player.items, [&](const Item& item) {
                                  // The same tests as for the request itself, with canPay in place
                                  // of pay, so looking for a hint takes nothing.
                                  const BaseEquipInfo* next = nextLevel(player, item);
                                  return next && canPay(player, priceOf(*next));
                                });
                              }};

const AnswersAsk sell(Ask::SellEquip, [](Session& session, const msg::IntReqMsg& ask) {
  Item* item = itemAt(session.player, {numberOf(ask, 0), numberOf(ask, 1)});
  const BaseEquipInfo* row = item ? equipInfo(item->type, item->row) : nullptr;
  // What a hero wears cannot be sold, nor can a thing without an equipment row.
  if (!row || item->container != Bag::Equip) return session.refuse();
  // Erasing makes the item pointer stale. The price is still good, as it is read from the table's
  // row.
  lose(session, item->id);
  give(session, {.purse = {.coin = row->sellPrice}});
});

// Who takes another's seat takes over what that one wears, and gives his own things for it. Who only leaves
// his seat puts his things away. The seat changes along with them where it is said in which formation.
const AnswersAsk passOn(Ask::PassOnEquip, [](Session& session, const msg::IntReqMsg& ask) {
  Player& player = session.player;
  const int to = numberOf(ask, 0), from = numberOf(ask, 1);
  // Zero as the first number means that nobody takes the seat. Otherwise both heroes must be his
  // and must differ.
  if (!isHere(player, from) || (to && !isHere(player, to)) || to == from) return session.refuse();
  msg::ItemMoveResMsg moves;
  for (int cell = 0; to && cell < SLOTS; ++cell) {
    const Place worn{from, cell}, taken{to, cell};
    Item *item = itemAt(player, worn), *other = itemAt(player, taken);
    // Goes slot by slot: where the leaving hero wears nothing, the other keeps his own thing. A
    // magic weapon that serves one hero only stays where it is, and the other slots still change.
    if (!item || !fits(player, *item, taken) || (other && !fits(player, *other, worn))) continue;
    moveTo(taken, *item, moves);
    if (other) moveTo(worn, *other, moves);
  }
  if (moves.itemmove_size()) session.send(moves);
  // Comes before the seat is touched, so that a full bag leaves the formation as it was.
  if (!to && !undress(session, from)) return session.refuse();
  // Zero stands for no formation; then only the things change hands.
  if (const int formation = numberOf(ask, 2)) {
    succeed(player, formation, from, to);
    tellLineUps(session);
  }
  tellHeroes(session);
  session.send(msg::ZhenfaAutoResMsg());
});

}  // namespace

// Two numbers are easily confused here: the signal id is the thing's own, unique to the player,
// while the item id is its row in the table of its kind.
msg::ItemInfoResMsg itemTold(const Item& item) {
  msg::ItemInfoResMsg info;
  info.set_signalid(item.id);
  info.set_itemtype(item.type);
  info.set_itemid(item.row);
  info.set_count(item.count);
  info.set_containerid(item.container);
  info.set_containerindex(item.cell);
  return info;
}

// Searches all things in turn. The pointer leads into the player's items, so look it up again
// after one is added or erased.
Item* itemAt(Player& player, Place place) {
  auto found = std::ranges::find(player.items, place, placeOf);
  return found == player.items.end() ? nullptr : &*found;
}

// Counts up from cell 0 to the first that holds nothing. In a full bag that lies past the end,
// hence the check of the size afterwards.
std::optional<Place> freePlace(Player& player, int type) {
  Place place{bagOf(type), 0};
  while (itemAt(player, place)) ++place.cell;
  return place.cell < sizeOf(place.container) ? std::optional(place) : std::nullopt;
}

// Does not look whether the place suits or is free; the caller must have made sure.
void move(Session& session, Item& item, Place to) {
  msg::ItemMoveResMsg moves;
  moveTo(to, item, moves);
  session.send(moves);
}

bool putAway(Session& session, Item& item) {
  const auto place = freePlace(session.player, item.type);
  if (!place) return false;
  move(session, item, *place);
  return true;
}

// The id must belong to one of his things, as the result of the search is used unchecked. Gems in
// a talisman are not taken along, so callers that want them gone pass their ids too.
void lose(Session& session, int id) {
  std::vector<Item>& items = session.player.items;
  const auto item = std::ranges::find(items, id, &Item::id);
  msg::ItemInfoResMsg gone = itemTold(*item);
  // A row of -1 tells the client that the thing is gone.
  gone.set_itemid(-1);
  items.erase(item);
  session.send(gone);
}

std::optional<msg::ItemInfoResMsg> receive(Session& session, const Item& thing, int source) {
  auto info = putIntoBag(session, thing);
  // Replaces the silent source that putIntoBag has set.
  if (info) info->set_source(source);
  info ? session.send(*info) : sendAfter(session, thing);
  return info;
}

// Takes a copy, since it fills in the id and the place; the caller's thing stays unchanged.
std::optional<msg::ItemInfoResMsg> putIntoBag(Session& session, Item thing) {
  Player& player = session.player;
  const auto place = freePlace(player, thing.type);
  if (!place) return std::nullopt;
  // The counter only goes up here, so the id of a thing that was lost is not given out again.
  thing.id = ++player.lastItem;
  thing.container = place->container;
  thing.cell = place->cell;
  player.items.push_back(thing);
  // The client shows a new item together with what it can do.
  if (thing.type == ItemType::MagicWeapon) tellMagicWeapon(session, thing);
  if (thing.type == ItemType::Gem) tellGem(session, thing);
  if (thing.type == ItemType::Talisman) tellTalismans(session);
  msg::ItemInfoResMsg info = itemTold(thing);
  info.set_source(ItemSource::Silent);
  return info;
}

bool sellTo(Session& session, const Item& thing, const Purse& price) {
  const bool hasRoom = freePlace(session.player, thing.type).has_value();
  // Room is checked before payment, so nobody pays for what he cannot get. It also means that
  // putIntoBag below surely returns something.
  if (!hasRoom || !pay(session, price)) {
    session.refuse(!hasRoom && thing.type == ItemType::Gem ? Refusal::GemBagFull : 0);
    return false;
  }
  session.send(*putIntoBag(session, thing));
  return true;
}

bool undress(Session& session, int heroId) {
  Player& player = session.player;
  // Kept for the case that one bag turns out full after other things have already moved: then all
  // places are put back and the gathered message is dropped unsent.
  const std::vector<Item> before = player.items;
  msg::ItemMoveResMsg moves;
  for (Item& item : player.items) {
    if (item.container != heroId) continue;
    const auto place = freePlace(player, item.type);
    if (!place) {
      player.items = before;
      return false;
    }
    // The new place counts at once, so the next search for a free cell does not return the same
    // one.
    moveTo(*place, item, moves);
  }
  if (moves.itemmove_size()) session.send(moves);
  return true;
}

void tellItems(Session& session) {
  msg::ItemListResMsg items;
  for (const Item& item : session.player.items) *items.add_item() = itemTold(item);
  // Marks the list as complete, unlike the messages that tell of a single thing.
  items.set_whole(true);
  session.send(items);
}
