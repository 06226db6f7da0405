#pragma once

#include "game/economy/StoreItemVo.h"
#include "game/ui/Modules.h"

const char* fullBagFor(const ItemShowVo& goods);  // the text that names what has no room for them
bool canPay(const StoreItemVo& goods);
bool canBuy(const Owner& owner, const Module<>& store, const StoreItemVo& goods);  // or he is told why not

// Asks the player whether he buys it. Who has too little, or no room for it, is told so instead, and led to
// where there is more. The question ends with its owner, the store's screen:
//   offer(*this, STORE, goods, [] { ask(BuyGoods{…}); });
// Null: it does not stand there.
Node* offer(const Owner& owner, const Module<>& store, const StoreItemVo& goods,
            std::function<void()> agreed);
