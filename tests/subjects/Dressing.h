/*
 * Builds the messages with which the server gives a player heroes and items, and runs them through
 * the ordinary handlers so that the models fill as they do in play. own and meet apply their
 * messages at once, while moved and asked just build something for a test to deliver or compare.
 */
#pragma once

#include "game/formation/FormationModel.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"
#include "proto/Codec.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "proto/hero.pb.h"
#include "proto/item.pb.h"
#include "tests/net/Hex.h"

// Heroes and what they can wear, as the server tells of them.

struct Owned {
  int id, type, row, container = Bag::Equip, cell = 0, level = 1;
};

inline void own(const std::vector<Owned>& things) {
  msg::ItemListResMsg list;
  for (const Owned& thing : things) {
    msg::ItemInfoResMsg& item = *list.add_item();
    item.set_signalid(thing.id);
    item.set_itemtype(thing.type);
    item.set_itemid(thing.row);
    item.set_count(1);
    item.set_containerid(thing.container);
    item.set_containerindex(thing.cell);
    // The level of a magic weapon travels in a message of its own, handled before the list that
    // brings the item. Other types ignore level.
    if (thing.type != ItemType::MagicWeapon) continue;
    msg::MagicStageResMsg state;
    state.set_signalid(thing.id);
    state.set_msgtype(MagicAction::State);
    state.set_level(thing.level);
    handle(state);
  }
  handle(list);
}

inline msg::ItemMoveResMsg moved(int item, int container, int cell) {
  msg::ItemMoveResMsg moves;
  msg::ItemMove& move = *moves.add_itemmove();
  move.set_signalid(item);
  move.set_tocontainerid(container);
  move.set_tocontainerindex(cell);
  return moves;
}

// Gives a request in the form in which sent() lists it, so the two compare as text.
inline std::string asked(int request, const std::vector<int>& values) {
  return "3 " + hex(encode(::request(request, values)));
}

inline void meet(const std::vector<int>& heroes, const std::vector<int>& inLineUp = {ROLE_HERO}) {
  msg::HeroListResMsg list;
  for (const int id : heroes) list.add_hero()->set_id(id);
  list.set_whole(true);
  handle(list);
  std::string seats;
  // The comma goes before every id but the first: {5, 7} becomes "5,7".
  for (const int id : inLineUp) seats += (seats.empty() ? "" : ",") + std::to_string(id);
  model<FormationModel>().setFormations({{1, LineUp::read(seats)}});
}
