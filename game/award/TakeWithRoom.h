#pragma once

#include <functional>
#include <vector>

#include "engine/Owner.h"
#include "game/award/ItemShowVo.h"

// For gifts that can wait. Provisions that find no room in the granary are lost, so the player is asked
// before he takes more of them, and may leave the gift for later:
//   btn_get.onTap([this] { takeWithRoom(*this, getAwardList(award), [] { ask(TakeDailyAward{3}); }); });
void takeWithRoom(const Owner& owner, const std::vector<ItemShowVo>& gift, std::function<void()> take);
