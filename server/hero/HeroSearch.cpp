/*
 * Answers searches for heroes, which cost coins or gold unless a free one is due. The handler
 * settles the payment first, then lets find and findForSure fill a Finds, which gathers the
 * client's message, the reward and the new heroes side by side. Nothing found reaches the player
 * until all searches are drawn; then the reward is given, the heroes join and the message goes
 * out. The times of the free searches and the counts that mark a first search are kept in
 * player.heroSearch.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "game/hero/HeroMaterialInfo.h"
#include "game/hero/RecruitHeroInfo.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/guide/Guide.h"
#include "server/hero/Heroes.h"

namespace {

constexpr int TEN = 2;  // first parameter of Ask::SearchHeroes
constexpr int FREE_A_DAY = 5;
constexpr int64_t COIN_PAUSE = 10 * MINUTE, GOLD_PAUSE = 2 * DAY;

constexpr int HERO_OF_THE_STORY = 1;  // the campaign greets him after the first search for coins

enum { Blue = 3, Purple = 4 };

// Returned by reference so that the handler can raise it; the kinds count apart, and each has a
// first search of its own.
int& searchesFor(HeroSearch& search, SearchKind kind) {
  return kind == SearchKind::Gold ? search.searchesForGold : search.searches;
}

// Free searches are single ones.
bool isFree(const Player& player, SearchKind kind) {
  const int64_t now = wallClock();
  if (kind == SearchKind::Gold) return now >= player.heroSearch.freeForGold;
  // Coins need both: a free search left today and the pause since the last one over.
  return player.today.freeSearches < FREE_A_DAY && now >= player.heroSearch.freeForCoins;
}

void useFree(Player& player, SearchKind kind) {
  HeroSearch& search = player.heroSearch;
  if (kind == SearchKind::Gold) {
    search.freeForGold = wallClock() + GOLD_PAUSE;
    return;
  }
  ++player.today.freeSearches;
  search.freeForCoins = wallClock() + COIN_PAUSE;
}

// The number of searches only chooses between the single price and the one for ten; nothing is
// multiplied here.
Purse priceOf(int times, SearchKind kind) {
  const int price = searchPrice(kind, times > 1);
  return kind == SearchKind::Gold ? Purse{.gold = price} : Purse{.coin = price};
}

struct Amounts {
  int materials;  // and up to two more
  int heroSouls, stones, merit, prestige, peaches;
};

// What is paid for would cost as much in the mystical store.
const Amounts& amountsOf(SearchKind kind, bool isPaid) {
  // These must be static, since Finds holds a reference to the one chosen.
  static constexpr Amounts FREE_FOR_COINS{1, 5, 10, 20, 10, 2}, FREE_FOR_GOLD{1, 25, 50, 100, 50, 10},
      FOR_COINS{5, 10, 75, 45, 200, 23}, FOR_GOLD{15, 150, 1100, 670, 3000, 335};
  if (kind == SearchKind::Gold) return isPaid ? FOR_GOLD : FREE_FOR_GOLD;
  return isPaid ? FOR_COINS : FREE_FOR_COINS;
}

struct Finds {
  Session& session;
  const Amounts& amounts;
  msg::HeroLotteryResMsg message;
  Reward reward;
  std::vector<int> heroes;

  msg::HeroLottery& add(int type, int id, int count) {
    msg::HeroLottery& find = *message.add_result();
    find.set_type(type);
    find.set_itemid(id);
    find.set_itemcount(count);
    return find;
  }

  // One whom the player has already leaves souls instead, never fewer than a find of souls alone.
  void addHero(int heroId) {
    // Heroes found in the same ten have not joined yet, so hasWon alone would miss them: the
    // second find of one hero must already turn into souls.
    const bool isKnown = hasWon(session.player, heroId) || std::ranges::count(heroes, heroId);
    if (isKnown) {
      constexpr int LEAST = 60;
      // A free search for gold has 25 souls in its row and is raised to 60 here, while a paid one
      // keeps its 150.
      const int souls = std::max(LEAST, amounts.heroSouls);
      add(LotteryPrize::HeroSouls, heroId, souls).set_ten(1);
      reward.purse.heroSoul += souls;
      return;
    }
    heroes.push_back(heroId);
    msg::HeroLottery& find = add(LotteryPrize::Hero, heroId, 1);
    find.set_ten(1);
    find.set_star(1);
  }

  void addMaterial(int quality) {
    std::vector<int> materials;
    for (const HeroMaterialInfo& material : table<HeroMaterialInfo>())
      if (material.quality == quality) materials.push_back(material.id);
    // The table needs at least one material of the quality asked for. A paid search for gold
    // yields 15 to 17 pieces.
    const int id = materials[roll(static_cast<int>(materials.size()))], count = amounts.materials + roll(3);
    add(LotteryPrize::Material, id, count);
    reward.materials[id] += count;
  }

  // The member pointer names the currency to raise, so the message and the reward get the same
  // count; id 0 is sent because no item or hero belongs to it.
  void addAmount(int type, int Purse::*currency, int count) {
    add(type, 0, count);
    reward.purse.*currency += count;
  }
};

// May return one whom the player has already; addHero sorts that out.
int anyHero(int quality) {
  std::vector<int> heroes;
  for (const RecruitHeroInfo& hero : table<RecruitHeroInfo>())
    if (hero.heroQuality == quality) heroes.push_back(hero.heroId);
  return heroes[roll(static_cast<int>(heroes.size()))];
}

// By chance.
void find(Finds& finds, SearchKind kind) {
  const bool isGold = kind == SearchKind::Gold;
  // A single roll decides among adjoining ranges. For gold 0 to 11 is a hero and 12 to 49 a
  // material, for coins 0 to 2 and 3 to 49; from 50 on, each kind of amount has ten values.
  const int luck = roll(100);
  const Amounts& amounts = finds.amounts;
  if (luck < (isGold ? 12 : 3)) return finds.addHero(anyHero(isGold && chance(40) ? Purple : Blue));
  if (luck < 50) return finds.addMaterial(isGold ? 2 + roll(3) : 1 + roll(2));
  if (luck < 60) return finds.addAmount(LotteryPrize::HeroSouls, &Purse::heroSoul, amounts.heroSouls);
  if (luck < 70)
    return finds.addAmount(LotteryPrize::StrengthenStones, &Purse::strengthenStone, amounts.stones);
  if (luck < 80) return finds.addAmount(LotteryPrize::Merit, &Purse::merit, amounts.merit);
  if (luck < 90) return finds.addAmount(LotteryPrize::Prestige, &Purse::prestige, amounts.prestige);
  finds.addAmount(LotteryPrize::Peaches, &Purse::peach, amounts.peaches);
}

// As the player was promised: something in ten searches, and in his first one.
void findForSure(Finds& finds, SearchKind kind, bool isFirst) {
  if (kind == SearchKind::Gold) return finds.addHero(anyHero(Purple));
  if (isFirst) return finds.addHero(HERO_OF_THE_STORY);
  // A material of quality 3 is more than an ordinary search for coins can bring, since find draws
  // only 1 or 2 there.
  chance(20) ? finds.addHero(anyHero(Blue)) : finds.addMaterial(Blue);
}

void tell(Session& session, msg::HeroLotteryResMsg& message) {
  const HeroSearch& state = session.player.heroSearch;
  message.set_freecoin(FREE_A_DAY - session.player.today.freeSearches);
  message.set_freecointime(state.freeForCoins);
  message.set_freeyuanbaotime(state.freeForGold);
  session.send(message);
}

const AnswersAsk search(Ask::SearchHeroes, [](Session& session, const msg::IntReqMsg& ask) {
  const int times = numberOf(ask, 0) == TEN ? 10 : 1;
  const auto kind = static_cast<SearchKind>(numberOf(ask, 1));
  const bool isKnown = kind == SearchKind::Coins || kind == SearchKind::Gold;
  const bool hasReadPrice = numberOf(ask, 2);
  // Ten searches are paid for in any case, and so is a single one if the client sends the third
  // parameter, even while a free one is due.
  const bool isPaid = times > 1 || hasReadPrice || !isFree(session.player, kind);
  if (!isKnown || (isPaid && !pay(session, priceOf(times, kind)))) return session.refuse();
  if (!isPaid) useFree(session.player, kind);
  int& searches = searchesFor(session.player.heroSearch, kind);
  const bool isFirst = searches == 0;
  constexpr int NONE = -1;
  // One position is drawn for the sure find: 0 to 9 among ten, and 0 for a single first search.
  // NONE matches no index, so other single searches are left to chance.
  const int sure = isFirst || times > 1 ? roll(times) : NONE;
  Finds finds{session, amountsOf(kind, isPaid), {}, {}, {}};
  for (int i = 0; i < times; ++i) i == sure ? findForSure(finds, kind, isFirst) : find(finds, kind);
  // Raised only after isFirst was read, as searches refers to the stored count.
  searches += times;

  give(session, finds.reward);
  for (const int hero : finds.heroes) join(session, {.id = hero}, ChatText::FoundHero);
  tell(session, finds.message);
  countGuideStep(session, kind == SearchKind::Gold ? GuidActionId::SecondSearch : GuidActionId::FirstSearch);
});

// Mirrors what the handler accepts for a single search, so that the guide shows the step only when
// it can be done.
bool canSearch(Player& player, SearchKind kind) {
  return isFree(player, kind) || canPay(player, priceOf(1, kind));
}
const GuideStep searchForCoins{GuidActionId::FirstSearch,
                               [](Player& player) { return canSearch(player, SearchKind::Coins); }};
const GuideStep searchForGold{GuidActionId::SecondSearch,
                              [](Player& player) { return canSearch(player, SearchKind::Gold); }};

}  // namespace

void tellHeroSearch(Session& session) {
  // A message without results still carries the free searches and their times.
  msg::HeroLotteryResMsg nothingFound;
  tell(session, nothingFound);
}
