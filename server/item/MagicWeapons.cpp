/*
 * Handles the growth and sale of magic weapons and works out what they give to a hero. A weapon
 * stores just its row and level; its properties are summed from the table each time they are
 * needed, for the client and for the hero's values alike. One request covers upgrading,
 * downgrading and selling: it is paid in merit or gold, and the weapon's new state and then the
 * heroes are sent back. Property numbers tie the code together, as they decide how levels add up
 * and which hero value each one feeds.
 */
#include <algorithm>
#include <map>

#include "game/item/MagicWeaponInfo.h"
#include "game/item/MagicWeaponPropertyInfo.h"
#include "game/item/MagicWeaponStageInfo.h"
#include "proto/GuidActionId.h"
#include "proto/Items.h"
#include "proto/item.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/guide/Guide.h"
#include "server/hero/Heroes.h"
#include "server/item/Items.h"

namespace {

// Used both to cap the level by quality and to find the stage that is shown ahead.
constexpr int LEVELS_OF_A_STAGE = 8;
constexpr int MOST_AMOUNT = 9;  // properties up to here are amounts, those above grades

// What the properties add to, in the order of their table: amounts, percentages and what has grades.
constexpr int HeroValues::*AMOUNTS[] = {&HeroValues::attack, &HeroValues::defence, &HeroValues::magic};
// The order in these lists is the property number: 1 to 3 are amounts, 4 to 9 shares, 10 to 16
// gifts. Moving an entry would send a property to the wrong value.
constexpr double HeroValues::*SHARES[] = {&HeroValues::hit,    &HeroValues::dodge, &HeroValues::crit,
                                          &HeroValues::noCrit, &HeroValues::block, &HeroValues::firstStrike};
constexpr int HeroValues::*GIFTS[] = {
    &HeroValues::lastStand, &HeroValues::finishing,  &HeroValues::killing, &HeroValues::lastSoldier,
    &HeroValues::sacrifice, &HeroValues::steadiness, &HeroValues::anger};
constexpr int TROOPS = 17;        // the property that names those whom it suits
constexpr double SUITABLE = 1.2;  // in their hands

// The last level that gives something, but no more than eight for each point of quality: with
// entries up to level 20, quality 2 stops at 16. Empty levels in between do no harm.
int topLevel(const MagicWeaponInfo& info) {
  int top = 1;
  for (size_t i = 0; i < info.levels.size(); ++i)
    if (info.levels[i][0]) top = static_cast<int>(i) + 1;
  return std::min(top, info.quality * LEVELS_OF_A_STAGE);
}

// What the levels from one to another give: amounts add up, a higher grade takes the place of a lower.
std::map<int, int> gains(const MagicWeaponInfo& info, int from, int to) {
  std::map<int, int> properties;
  // Level 1 is the first entry. A range that runs past the table is cut short, and one that starts
  // behind it gives nothing.
  for (int level = from; level <= to && level <= static_cast<int>(info.levels.size()); ++level) {
    const auto [type, value] = info.levels[level - 1];
    // If property 1 gives 10 and later 5, the sum is 15; if property 12 has grade 1 and later 2,
    // it is 2. Type zero marks a level that gives nothing.
    if (type) properties[type] = value + (type <= MOST_AMOUNT ? properties[type] : 0);
  }
  return properties;
}

void write(const std::map<int, int>& properties,
           google::protobuf::RepeatedPtrField<msg::MagicPropertyResMsg>& list) {
  for (const auto& [type, value] : properties) {
    msg::MagicPropertyResMsg& property = *list.Add();
    property.set_type(type);
    property.set_value(std::to_string(value));
  }
}

msg::MagicStageResMsg stateOf(const Item& item, int action = MagicAction::State) {
  msg::MagicStageResMsg state;
  state.set_signalid(item.id);
  state.set_msgtype(action);
  state.set_level(item.level);
  const MagicWeaponInfo* info = table<MagicWeaponInfo>().find(item.row);
  // Without a row the client still gets the id, the action and the level.
  if (!info) return state;
  // Rounds up to the end of the present stage: level 8 gives 8, level 9 gives 16. At level 9 the
  // first list then covers levels 1 to 9 and the second the whole next stage, 17 to 24.
  const int stageEnd = (item.level + LEVELS_OF_A_STAGE - 1) / LEVELS_OF_A_STAGE * LEVELS_OF_A_STAGE;
  write(gains(*info, 1, item.level), *state.mutable_hasproperty());
  write(gains(*info, stageEnd + 1, stageEnd + LEVELS_OF_A_STAGE), *state.mutable_notproperty());
  return state;
}

// Null: it is at its top.
const MagicWeaponStageInfo* nextLevel(const Item& item) {
  const MagicWeaponInfo* info = table<MagicWeaponInfo>().find(item.row);
  // The row is that of the level to be reached, so its price is what the step there costs.
  return info && item.level < topLevel(*info) ? table<MagicWeaponStageInfo>().find(item.level + 1) : nullptr;
}

bool upgrade(Session& session, Item& item) {
  const MagicWeaponStageInfo* next = nextLevel(item);
  // At the top it fails before merit is asked for.
  if (!next || !pay(session, {.merit = next->needMingStone})) return false;
  ++item.level;
  countGuideStep(session, GuidActionId::UpgradeMagicWeapon);
  return true;
}

const GuideStep upgradeOne{GuidActionId::UpgradeMagicWeapon, [](Player& player) {
                             return std::ranges::any_of(player.items, [&](const Item& item) {
                               // The type comes first, because rows are numbered by kind and
                               // another thing's row could match that of a magic weapon.
                               const auto* next =
                                   item.type == ItemType::MagicWeapon ? nextLevel(item) : nullptr;
                               return next && canPay(player, {.merit = next->needMingStone});
                             });
                           }};

// Only gold saves the last tenth.
int meritLeft(const Item& item) { return meritIn(item.level) * 9 / 10; }

// Back to the first level.
bool downgrade(Session& session, Item& item, int way) {
  const bool forGold = way == MagicDowngrade::ForGold;
  // A weapon of the first level has nothing to give back, so it is turned away before any gold is
  // taken.
  if (item.level <= 1 || (forGold && !pay(session, {.gold = MagicDowngrade::GOLD}))) return false;
  // Worked out before the level is reset, since the merit depends on it. For 95 merit, gold
  // returns all 95, the free way 85, as the fraction is dropped.
  const int merit = forGold ? meritIn(item.level) : meritLeft(item);
  item.level = 1;
  give(session, {.purse = {.merit = merit}});
  return true;
}

// All that depends on the weapon is read before it is erased: the message, the reward and the row.
// The merit comes back as in a downgrade without gold.
void sell(Session& session, int id) {
  std::vector<Item>& items = session.player.items;
  const auto item = std::ranges::find(items, id, &Item::id);
  const msg::MagicStageResMsg sold = stateOf(*item, MagicAction::Sell);
  const Reward reward{.purse = {.coin = MAGIC_WEAPON_PRICE, .merit = meritLeft(*item)}};
  // Only the row is remembered for buying back, not the level, whose merit has been paid out.
  session.player.soldMagicWeapons.push_back(item->row);
  items.erase(item);
  session.send(sold);
  tellBuyBack(session);
  give(session, reward);
}

// The weapon is found by its id, wherever it lies, but must be in the bag to be sold. Selling
// sends its own message, since no state is left to tell afterwards.
const Answers<msg::MagicStageReqMsg> change{[](Session& session, const msg::MagicStageReqMsg& wish) {
  std::vector<Item>& items = session.player.items;
  const auto item = std::ranges::find(items, wish.signalid(), &Item::id);
  if (item == items.end() || item->type != ItemType::MagicWeapon) return session.refuse();
  if (wish.msgtype() == MagicAction::Sell) {
    if (item->container != Bag::Equip) return session.refuse();
    sell(session, item->id);
  } else {
    // Every action other than selling and upgrading counts as a downgrade.
    const bool done = wish.msgtype() == MagicAction::Upgrade ? upgrade(session, *item)
                                                             : downgrade(session, *item, wish.downtype());
    if (!done) return session.refuse();
    session.send(stateOf(*item, wish.msgtype()));
  }
  tellHeroes(session);
}};

}  // namespace

// Needs the corps of the wearer for the extra fifth. Returns a bonus without additions if the row
// is unknown.
HeroValues bonusOfMagicWeapon(const Item& item, int corps) {
  HeroValues bonus;
  const MagicWeaponInfo* info = table<MagicWeaponInfo>().find(item.row);
  if (!info) return bonus;
  std::map<int, int> properties = gains(*info, 1, item.level);
  // A property that the weapon lacks reads as 0 from the map, here and below.
  const double use = properties[TROOPS] == corps ? SUITABLE : 1;
  // Runs on through all three lists, so their order and this order of loops must stay together.
  int property = 0;
  // The fraction is dropped: 52 attack in suitable hands gives 62.
  for (const auto amount : AMOUNTS) bonus.*amount = static_cast<int>(properties[++property] * use);
  // The table holds percentages: 10 becomes 0.1, or 0.12 in suitable hands.
  for (const auto share : SHARES) bonus.*share = properties[++property] * use / 100;
  for (const auto gift : GIFTS)
    if (const int grade = properties[++property])
      bonus.*gift = table<MagicWeaponPropertyInfo>().find(property)->values[grade - 1];
  return bonus;
}

msg::MagicStageResMsg magicWeaponTold(const Item& item) { return stateOf(item); }

void tellMagicWeapon(Session& session, const Item& item) { session.send(magicWeaponTold(item)); }

// Sends one message for each magic weapon, worn or in the bag.
void tellMagicWeapons(Session& session) {
  for (const Item& item : session.player.items)
    if (item.type == ItemType::MagicWeapon) tellMagicWeapon(session, item);
}
