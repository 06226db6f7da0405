/*
 * Converts between the forms that amounts take (a Purse, rows of awards, maps by kind, fields of
 * messages) and changes what a player owns. AMOUNTS ties these forms together, and nearly every
 * function here walks through it. Costs are rewards with negative amounts: pay() checks the price,
 * costOf() turns its signs, and give() counts spent gold, calls gain() for the change itself and
 * tells the client. gain() alone changes the player silently and ends with learn(), which raises
 * the level.
 */
#include "server/Rewards.h"

#include <algorithm>
#include <array>
#include <bit>
#include <limits>
#include <nlohmann/json.hpp>

#include "game/award/AwardInfo.h"
#include "game/player/Currencies.h"
#include "game/player/LvAndExpInfo.h"
#include "proto/Activities.h"
#include "proto/Awards.h"
#include "proto/Items.h"
#include "server/Welcome.h"
#include "server/activity/ActivityRow.h"

namespace {

// One row for each amount. With `kind` 0 it is left out of maps by AwardKind, and without `award`
// a row of the table of awards cannot grant it.
struct Currency {
  int Purse::*amount;
  int total, change;                // fields of PlayerInfoResMsg and of PropertiesResMsg
  int kind = 0;                     // AwardKind::…
  int AwardInfo::*award = nullptr;  // no award has the others
};

#define FIELD(Name) msg::PlayerInfoResMsg::k##Name##FieldNumber, msg::PropertiesResMsg::k##Name##FieldNumber
constexpr Currency AMOUNTS[] = {
    {&Purse::coin, FIELD(Coin), AwardKind::Coin, &AwardInfo::coin},
    {&Purse::gold, FIELD(Yuanbao), AwardKind::Gold, &AwardInfo::goldCoin},
    {&Purse::anima, FIELD(Anima), AwardKind::Anima, &AwardInfo::anima},
    {&Purse::peach, FIELD(Peach), AwardKind::Peach, &AwardInfo::peach},
    {&Purse::prestige, FIELD(Prestige), AwardKind::Prestige, &AwardInfo::prestige},
    {&Purse::battleSoul, FIELD(BattleSoul), AwardKind::BattleSoul, &AwardInfo::battleSoul},
    {&Purse::heroSoul, FIELD(HeroSoul), AwardKind::HeroSoul, &AwardInfo::heroSoul},
    {&Purse::blueSoul, FIELD(BlueSoul), AwardKind::BlueSoul, &AwardInfo::generalSoulBlue},
    {&Purse::purpleSoul, FIELD(PurpleSoul), AwardKind::PurpleSoul, &AwardInfo::generalSoulPurple},
    {&Purse::orangeSoul, FIELD(OrangeSoul), AwardKind::OrangeSoul, &AwardInfo::generalSoulOrange},
    {&Purse::wuSoul, FIELD(WuSoul), AwardKind::WuSoul},
    {&Purse::strengthenStone, FIELD(StrengthenStone), AwardKind::StrengthenStone,
     &AwardInfo::strengthenStone},
    {&Purse::merit, FIELD(MinStone), AwardKind::Merit, &AwardInfo::minStone},
    {&Purse::hoe, FIELD(Hoe), AwardKind::Hoe, &AwardInfo::hoe},
    {&Purse::gemFragments, FIELD(Piece1), AwardKind::Piece1, &AwardInfo::piece1},
    {&Purse::gemEssence, FIELD(Piece2), AwardKind::Piece2, &AwardInfo::piece2},
    {&Purse::magicFragments, FIELD(MagicItemPiece)},
};
#undef FIELD

// What has no row would cost nothing.
constexpr bool hasEachOnce() {
  // Uses a Purse as a set of counters: each row adds 1 to its own amount, so a missing row leaves
  // 0 and a double one gives 2. This needs a Purse that consists of ints alone, all 0 at first.
  Purse rows;
  for (const Currency& currency : AMOUNTS) ++(rows.*currency.amount);
  const auto counts = std::bit_cast<std::array<int, sizeof(Purse) / sizeof(int)>>(rows);
  return std::ranges::all_of(counts, [](int count) { return count == 1; });
}
static_assert(hasEachOnce(), "each amount in a Purse needs its row in AMOUNTS");

// What has no row there would be dropped by the client, which does without magic fragments.
static_assert(std::ranges::all_of(AMOUNTS,
                                  [](const Currency& currency) {
                                    return currency.amount == &Purse::magicFragments ||
                                           std::ranges::count(CURRENCIES, currency.kind, &CurrencyRow::kind);
                                  }),
              "each kind in AMOUNTS needs its row in game/player/Currencies.h");

// The field must be an int32 of this very message: `total` belongs to PlayerInfoResMsg and
// `change` to PropertiesResMsg, and their numbers are not interchangeable.
void set(Message& message, int field, int amount) {
  message.GetReflection()->SetInt32(&message, message.GetDescriptor()->FindFieldByNumber(field), amount);
}

// Amounts are never negative, and none gets so large that it wraps.
int sum(int amount, int change, int most = std::numeric_limits<int>::max()) {
  // Added as 64 bits and then clamped: 5 and -8 give 0, and the largest int plus 10 stays the
  // largest int. A shortage is thus swallowed here, which is why pay() asks canPay() first.
  return static_cast<int>(std::clamp<int64_t>(int64_t{amount} + change, 0, most));
}

// Keys are ids as text, in the order of the container: 3 and then 10 stay so, where a plain json
// object would sort "10" before "3".
std::string counts(const auto& materials) {
  auto object = nlohmann::ordered_json::object();
  for (const auto& [id, count] : materials) object[std::to_string(id)] = count;
  return object.dump();
}

Reward costOf(const Purse& price) {
  Reward cost;
  for (const Currency& currency : AMOUNTS) cost.purse.*currency.amount = -(price.*currency.amount);
  return cost;
}

// Whether a level was reached.
bool learn(Player& player, int exp) {
  int before = player.level;
  player.exp = sum(player.exp, exp);
  const auto& levels = table<LvAndExpInfo>();
  // Experience counts from the start of the level, and one reward can raise several. If levels 1
  // and 2 need 100 and 200, a player of level 1 with 350 reaches level 3 and keeps 50. Without a
  // row for the next level he stays, and the experience goes on adding up.
  for (auto* level = levels.find(player.level);
       level && player.exp >= level->exp && levels.ifAny(player.level + 1);
       level = levels.find(player.level)) {
    player.exp -= level->exp;
    ++player.level;
  }
  return player.level != before;
}

}  // namespace

Reward rewardOf(int award) {
  const AwardInfo* row = table<AwardInfo>().find(award);
  // An unknown award is an empty reward, not an error.
  if (!row) return {};
  Reward reward{.exp = row->exp};
  for (const Currency& currency : AMOUNTS)
    if (currency.award) reward.purse.*currency.amount = row->*currency.award;
  for (const auto& [id, count] : row->heroItems) reward.materials[id] += count;
  return reward;
}

Reward rewardOf(const std::map<int, int>& amounts) {
  Reward reward;
  // Kinds that match neither Exp nor a row are ignored. The check for 0 keeps an entry under 0
  // from reaching the amounts that have no kind.
  for (const auto& [kind, amount] : amounts) {
    if (kind == AwardKind::Exp) reward.exp += amount;
    for (const Currency& currency : AMOUNTS)
      if (currency.kind && currency.kind == kind) reward.purse.*currency.amount += amount;
  }
  return reward;
}

bool isNothing(const Reward& reward) {
  return reward.purse == Purse() && !reward.exp && reward.materials.empty() && reward.things.empty();
}

std::map<int, int> amountsOf(const Reward& reward) {
  std::map<int, int> amounts;
  if (reward.exp) amounts[AwardKind::Exp] = reward.exp;
  // Amounts of 0 are left out, and so is what has no kind, such as magic fragments.
  for (const Currency& currency : AMOUNTS)
    if (const int amount = reward.purse.*currency.amount; currency.kind && amount)
      amounts[currency.kind] = amount;
  return amounts;
}

std::map<std::string, int> amountsOf(const Purse& purse) {
  std::map<std::string, int> amounts;
  const auto& fields = *msg::PropertiesResMsg::descriptor();
  // Unlike the map by kind, this one names every amount, also those that are 0.
  for (const Currency& currency : AMOUNTS)
    amounts[fields.FindFieldByNumber(currency.change)->name()] = purse.*currency.amount;
  return amounts;
}

// Weapons and armour are known by their level.
msg::PropertiesItem gainOf(const msg::ItemInfoResMsg& item) {
  msg::PropertiesItem gain;
  gain.set_id(item.itemtype() <= ItemType::Armor ? item.itemid() : item.signalid());
  gain.set_type(item.itemtype());
  gain.set_count(item.count());
  return gain;
}

bool gain(Player& player, const Reward& reward) {
  for (const Currency& currency : AMOUNTS)
    player.purse.*currency.amount = sum(player.purse.*currency.amount, reward.purse.*currency.amount);
  // The granary's limit applies after the sum: with room for 30, a reward of 50 adds 30 and the
  // rest is lost.
  player.purse.anima = std::min(player.purse.anima, MOST_ANIMA);
  for (const auto& [id, count] : reward.materials) countOf(player.materials, id) += count;
  // The level comes last, and its result is what give() needs to know whether to tell more.
  return learn(player, reward.exp);
}

void give(Session& session, const Reward& reward) { give(session, reward, AwardShowType::None); }

// The message is put together before gain() changes the player, because the room for anima must be
// measured on the old purse. Level and current experience follow afterwards, since only then are
// they known.
msg::PropertiesResMsg give(Session& session, const Reward& reward, int show) {
  Player& player = session.player;
  msg::PropertiesResMsg news;
  news.set_type(show);
  // The client adds what it shows when the player takes it, who may have spent some by then: what finds no
  // room now would find it there.
  Purse change = reward.purse;
  // With room for 30 and a reward of 50, the client hears of 30, just what gain() will add. A cost
  // is negative and passes unchanged.
  change.anima = std::min(change.anima, MOST_ANIMA - player.purse.anima);
  for (const Currency& currency : AMOUNTS)
    if (const int amount = change.*currency.amount) set(news, currency.change, amount);
  if (!reward.materials.empty()) news.set_heroitems(counts(reward.materials));
  if (reward.exp) news.set_exp(reward.exp);
  news.mutable_otheritems()->Add(reward.things.begin(), reward.things.end());
  // Only a net loss of gold counts as spending: a price of 20 arrives as -20 and counts as 20.
  if (reward.purse.gold < 0) count(session, Activity::GoldSpent, -reward.purse.gold);
  if (gain(player, reward)) {
    news.set_level(player.level);
    news.set_currentexp(player.exp);
    tellHeroes(session);
    tellBuildings(session);
  }
  session.send(news);  // last, since it may open a panel that shows all this
  return news;
}

bool hasRoomFor(const Player& player, const Purse& goods) {
  // Goods without anima fit as long as the granary is not above its limit, which gain() sees to.
  return goods.anima <= MOST_ANIMA - player.purse.anima;
}

// Every amount must suffice before any is taken, so a price in two currencies is never half paid.
bool canPay(const Player& player, const Purse& price) {
  return std::ranges::all_of(AMOUNTS, [&](const Currency& currency) {
    return player.purse.*currency.amount >= price.*currency.amount;
  });
}

bool pay(Session& session, const Purse& price) {
  if (!canPay(session.player, price)) return false;
  give(session, costOf(price));
  return true;
}

void tellTotals(const Player& player, msg::PlayerInfoResMsg& message) {
  // All totals are set, zeros too, whereas give() sends only changes.
  for (const Currency& currency : AMOUNTS) set(message, currency.total, player.purse.*currency.amount);
  message.set_heroitems(counts(player.materials));
}
