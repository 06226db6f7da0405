#pragma once

#include <algorithm>

#include "game/item/ItemModel.h"
#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/Gems.h"
#include "proto/Items.h"
#include "proto/item.pb.h"

// What the player asks for with his talismans and gems, beside MoveItem. He means a thing, by its signalId;
// the server is told where it lies now. About one that is gone he need not ask.

inline ItemVo thingNow(int signalId) {
  const ItemVo* thing = model<ItemModel>().getItem(signalId);
  return thing ? *thing : ItemVo{};
}

inline bool moves(const msg::ItemMoveResMsg& moved, int signalId) {
  return std::ranges::count(moved.itemmove(), signalId, &msg::ItemMove::signalid) > 0;
}

// The gems of the one that the hero wears move over into the new one.
struct ReplaceTalisman {
  int talisman, hero;
  auto message() const {
    const ItemVo thing = thingNow(talisman);
    return request(Ask::ReplaceTalisman, {thing.containerId, thing.containerIndex, hero, TALISMAN_SLOT});
  }
  bool isAnswer(const msg::ItemMoveResMsg& moved) const { return moves(moved, talisman); }
};

// Into the hole that it fits. A gem that is in there is taken apart, in that way.
struct SetGem {
  int gem, hero;
  int way = GemWay::Plain;
  auto message() const {
    const ItemVo thing = thingNow(gem);
    return request(Ask::SetGem, {thing.containerId, thing.containerIndex, hero, TALISMAN_SLOT, way});
  }
  bool isAnswer(const msg::ItemMoveResMsg& moved) const { return moves(moved, gem); }
};

// Out of its hole, for GemPrice::Remove.
struct RemoveGem {
  int gem;
  auto message() const {
    const ItemVo thing = thingNow(gem), talisman = thingNow(thing.containerId);
    return request(Ask::RemoveGem, {talisman.containerId, TALISMAN_SLOT, thing.containerIndex});
  }
  bool isAnswer(const msg::ItemMoveResMsg& moved) const { return moves(moved, gem); }
};

// One that is set in a worn talisman: for fragments, or for gold.
struct TrainGem {
  int gem, way;
  auto message() const {
    const ItemVo talisman = thingNow(thingNow(gem).containerId);
    return request(Ask::TrainGem, {talisman.containerId, TALISMAN_SLOT, gem, way});
  }
  bool isAnswer(const msg::JewelDescListResMsg& gems) const {
    return std::ranges::count(gems.jewel(), gem, &msg::JewelResMsg::signalid) > 0;
  }
};

// A talisman with its gems, or a gem.
struct TakeApart {
  int thing;
  int way = GemWay::Plain;
  auto message() const {
    const ItemVo item = thingNow(thing);
    if (!item.isSet()) return request(Ask::TakeApart, {item.containerId, item.containerIndex, way, 0});
    const ItemVo talisman = thingNow(item.containerId);
    return request(Ask::TakeApart,
                   {talisman.containerId, talisman.containerIndex, way, 1, item.containerIndex});
  }
  bool isAnswer(const msg::ItemInfoResMsg& item) const {
    return item.signalid() == thing && item.itemid() == ITEM_GONE;
  }
};
