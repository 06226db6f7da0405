/*
 * Adds up the provisions in a gift and takes it at once if they fit, else only after the player
 * has agreed.
 */
#include "game/award/TakeWithRoom.h"

#include <algorithm>

#include "game/core/Language.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "proto/Awards.h"

void takeWithRoom(const Owner& owner, const std::vector<ItemShowVo>& gift, std::function<void()> take) {
  int64_t provisions = 0;
  for (const ItemShowVo& item : gift)
    if (!item.itemType && item.id == AwardKind::Anima) provisions += item.number;
  // A granary that is already overfull counts as no room, not as negative room.
  const int64_t room = std::max<int64_t>(0, UserVo::MAX_ANIMA - user().anima);
  if (provisions <= room) return take();
  alert(owner, lang("award_noRoom", {{"num", room}}),
        {.mode = AlertMode::ButtonOkAndCancel, .agreed = std::move(take)});
}
