/*
 * Builds one message about another player and sends it to the one who asks. A single pass over his
 * heroes collects the ids of all, but details, worn items and power only for those that stand
 * ready. The star and adviser parts are added only if he has those functions.
 */
#include "server/social/Profile.h"

#include <algorithm>

#include "proto/Items.h"
#include "proto/player.pb.h"
#include "server/Answers.h"
#include "server/arena/Ladder.h"
#include "server/formation/LineUps.h"
#include "server/hero/Heroes.h"
#include "server/item/Items.h"
#include "server/player/Uses.h"

namespace {

// Magic weapons and talismans are told twice: in the common list and, with their details, in one
// of their own.
void add(msg::RolerInfoResMsg& profile, const Player& other, const Item& worn) {
  *profile.add_item() = itemTold(worn);
  if (worn.type == ItemType::MagicWeapon) *profile.add_m() = magicWeaponTold(worn);
  if (worn.type == ItemType::Talisman) *profile.add_protectitemdesc() = talismanTold(other, worn);
}

}  // namespace

void showProfile(Session& session, const Player& other) {
  msg::RolerInfoResMsg profile;
  profile.set_name(other.name);
  profile.set_lv(other.level);
  profile.set_sex(other.sex);
  profile.set_rank(rankOf(session.world, other.id));
  std::vector<int> all;
  int power = 0;
  for (const Hero& hero : other.heroes) {
    all.push_back(hero.id);
    if (!standsReady(other, hero.id)) continue;
    *profile.add_herolist() = heroTold(other, hero);
    // Read back from the entry just added, so the total matches the powers shown for each hero.
    power += profile.herolist().rbegin()->combatpower();
    for (const Item& item : other.items)
      if (item.container == hero.id) add(profile, other, item);
  }
  profile.set_heros(joined(all));
  profile.set_f(power);
  if (hasFunction(other, "btn_tianshu")) profile.mutable_book()->set_nowid(other.star);
  if (hasFunction(other, "btn_junshi")) *profile.mutable_c() = adviserTold(other);
  session.send(profile);
}
