#pragma once

#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/Items.h"
#include "proto/item.pb.h"

// What the player asks for with his items. Containers and cells are those of ItemVo. Which of them an answer
// names counts only where the server doesn't say what it answers.

struct StrengthenEquip {
  int container, cell;
  auto message() const { return request(Ask::StrengthenEquip, {container, cell}); }
  bool isAnswer(const msg::ItemInfoResMsg& item) const {
    return item.containerid() == container && item.containerindex() == cell;
  }
};

struct SellEquip {
  int container, cell;
  auto message() const { return request(Ask::SellEquip, {container, cell}); }
  bool isAnswer(const msg::ItemInfoResMsg& item) const { return item.itemid() == ITEM_GONE; }
};

struct MoveItem {
  int container, cell, toContainer, toCell;
  bool isFree = false;  // that cell, as far as he knows: else our server takes another one
  auto message() const {
    auto wish = request(Ask::MoveItem, {container, cell, toContainer, toCell});
    if (isFree && hasOurRules()) wish.add_params(1);
    return wish;
  }
  bool isAnswer(const msg::ItemMoveResMsg&) const { return true; }
};

// A magic weapon: raised by a level, brought back to the first, or sold.
struct ChangeMagicWeapon {
  int signalId;
  int action;        // MagicAction::…
  int downType = 0;  // of a downgrade: MagicDowngrade::…
  auto message() const {
    msg::MagicStageReqMsg wish;
    wish.set_signalid(signalId);
    wish.set_msgtype(action);
    if (downType) wish.set_downtype(downType);
    return wish;
  }
  bool isAnswer(const msg::MagicStageResMsg& state) const {
    return state.signalid() == signalId && state.msgtype() == action;
  }
};
