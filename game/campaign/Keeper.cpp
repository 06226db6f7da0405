/*
 * Finds the hint for a magic weapon: the membership's gift first, where our rules hold, else the
 * first challenge point that gives it, named together with its map.
 */
#include "game/campaign/Keeper.h"

#include <algorithm>

#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/ChallengePointInfo.h"
#include "game/core/Language.h"
#include "game/net/GameSocket.h"
#include "proto/Awards.h"

std::string howToWin(int magicWeapon) {
  if (magicWeapon == MemberGift::MAGIC_WEAPON && hasOurRules()) return lang("magic_member");
  const auto& points = table<ChallengePointInfo>();
  const auto keeper = std::ranges::find(points, magicWeapon, &ChallengePointInfo::magicWeapon);
  // A search for 0 could match a point that gives no weapon.
  if (!magicWeapon || keeper == points.end()) return "";
  for (const ChallengeMapInfo& map : table<ChallengeMapInfo>())
    if (std::ranges::count(map.allPoint, keeper->pointId))
      return lang("magic_keeper", {{"map", map.mapName}, {"keeper", keeper->pointName}});
  return "";
}
