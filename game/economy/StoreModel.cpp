/*
 * Picks what the store sells and keeps the list of magic weapons that can be bought back. The
 * goods are looked up anew on each call, by the chosen star or hole and the palace floor, and are
 * pointers to table rows. The buy-back list is dropped at login, asked for while it is missing,
 * and announced with BuyBackUpdate once it arrives.
 */
#include "game/economy/StoreModel.h"

#include "game/core/Cell.h"
#include "game/economy/StoreProcessInfo.h"
#include "game/item/GemstoneInfo.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/training/DiGongModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/store.pb.h"

namespace {

struct BuyBackList {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::BuyBackList); }
  bool isAnswer(const msg::StoreResMsg&) const { return true; }
};

const Handles<msg::StoreResMsg> buyBack{[](const msg::StoreResMsg& message) {
  // Replaces the whole list. An empty one also counts as known, so it is not asked for again.
  model<StoreModel>().buyBackList.emplace(message.fblist().begin(), message.fblist().end());
  emit(BuyBackUpdate{});
}};

int palaceFloor() { return model<DiGongModel>().passLevel; }

StoreModel::Goods rows(int from, int to) {
  StoreModel::Goods goods;
  for (int id = from; id <= to; ++id)
    if (const StoreItemInfo* item = table<StoreItemInfo>().find(id)) goods.push_back(item);
  return goods;
}

}  // namespace

StoreModel::StoreModel() {
  on<UserLoginDataOk>([this](auto&) {
    buyBackList.reset();
    if (isOpen(STORE)) askForBuyBackList();
  });
}

StoreModel::Goods StoreModel::getWeaponAndArmor() const { return rows(1, 2); }

StoreModel::Goods StoreModel::getGemsByPosition() const {
  // These rows are offered for every star; gems of a fixed position join them only if the star is
  // on sale.
  Goods goods = rows(3, 8);
  if (selectedXing > selectable()) return goods;
  for (const StoreItemInfo& item : table<StoreItemInfo>()) {
    const GemstoneInfo* gem =
        item.type == StoreItemInfo::GEM ? table<GemstoneInfo>().find(item.ids) : nullptr;
    if (gem && gem->position == selectedXing) goods.push_back(&item);
  }
  return goods;
}

StoreModel::Goods StoreModel::getProtectItem() const {
  Goods goods;
  const StoreProcessInfo* process = table<StoreProcessInfo>().find(selectedKong);
  if (!process) return goods;
  for (const StoreItemInfo& item : table<StoreItemInfo>())
    if (item.name == process->protectItem) goods.push_back(&item);
  return goods;
}

int StoreModel::selectable() const {
  int last = 0;
  // The last passing row wins, so the table has to run from shallow to deep. With floors 0, 5 and
  // 10 for ids 1, 2 and 3, floor 7 gives 2, but floor 5 gives 1.
  for (const StoreProcessInfo& process : table<StoreProcessInfo>())
    if (process.process < palaceFloor()) last = process.id;
  return last;
}

int StoreModel::getLvReq(int starOrHole) const {
  const StoreProcessInfo* process = table<StoreProcessInfo>().find(starOrHole);
  return process ? process->process : 0;
}

bool StoreModel::isBtnGemClickable() const { return palaceFloor() != 0; }

void StoreModel::askForBuyBackList() const {
  if (!buyBackList) ask(BuyBackList{});
}
