/*
 * Runs a card game that leads through a row of houses. enterHouse deals the cards, draw turns one,
 * and the way out among them lets goOn lead to the next house, or past the last one to a gem and
 * back to the first. All state lies in session.player.treasury, where cards maps places to card
 * numbers, turned lists the places opened and found keeps what lay there. Each ask is either
 * refused or answered with the new state by tell.
 */
#include <algorithm>
#include <numeric>

#include "game/games/TreasuryLvInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Items.h"
#include "proto/Treasury.h"
#include "proto/VipFunc.h"
#include "proto/welfare.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/item/Gems.h"
#include "server/item/Items.h"
#include "server/player/Uses.h"
#include "server/welfare/DailyQuests.h"

namespace {

constexpr int WAY_OUT = TREASURY_CARDS - 1;  // the others are the rewards of their house

// Replaces the whole state, so the turned places and their rewards are forgotten along with the
// old cards. The cards are the numbers from 0 to WAY_OUT in random order, each once.
void enterHouse(Treasury& treasury, int house) {
  treasury = {.house = house, .cards = std::vector<int>(TREASURY_CARDS)};
  std::iota(treasury.cards.begin(), treasury.cards.end(), 0);
  std::ranges::shuffle(treasury.cards, dice());
}

// Works only once a house has been entered, since house must be a row of the table.
const TreasuryLvInfo& houseOf(const Treasury& treasury) {
  return *table<TreasuryLvInfo>().find(treasury.house);
}

bool isTurned(const Treasury& treasury, int place) { return std::ranges::count(treasury.turned, place) > 0; }

bool isWayOutFound(const Treasury& treasury) {
  return std::ranges::any_of(treasury.turned, [&](int place) { return treasury.cards[place] == WAY_OUT; });
}

ItemCount rewardAt(const Treasury& treasury, int place) {
  const auto found = treasury.found.find(place);
  // A turned card keeps the reward noted by draw. For a hidden one it is looked up by the card's
  // number in the table of the house.
  if (found != treasury.found.end()) return found->second;
  const int number = treasury.cards[place];
  return number == WAY_OUT ? ItemCount{AwardKind::TreasuryExit, 1} : houseOf(treasury).cards.at(number);
}

msg::BonusItem cardAt(const Treasury& treasury, int place) {
  const ItemCount reward = rewardAt(treasury, place);
  msg::BonusItem card;
  card.set_id(place);
  card.set_type(reward.id);
  card.set_count(reward.count);
  return card;
}

// All cards of a fresh deal, since he may see them before they are shuffled; later those that he has turned.
void tell(Session& session) {
  Treasury& treasury = session.player.treasury;
  const int turned = static_cast<int>(treasury.turned.size());
  msg::TreasureResMsg state;
  state.set_level(treasury.house);
  // How many cards can still be turned for coins; after that the count stays at zero and gold is
  // asked.
  state.set_lefttimes(std::max(0, CARDS_FOR_COINS - turned));
  for (int place = 0; !turned && place < TREASURY_CARDS; ++place)
    *state.add_bonusitems() = cardAt(treasury, place);
  for (const int place : treasury.turned) *state.add_bonusitems() = cardAt(treasury, place);
  session.send(state);
}

const AnswersAsk state(Ask::Treasury, [](Session& session, const msg::IntReqMsg&) {
  Treasury& treasury = session.player.treasury;
  // No cards means that he has never entered a house. Otherwise the game goes on as he left it.
  if (treasury.cards.empty()) enterHouse(treasury, 1);
  tell(session);
});

// ---- The cards

// Which of them lies there is decided now: where he saw it before the shuffle tells him nothing.
void draw(Treasury& treasury, int place) {
  std::vector<int> hidden;
  // The chosen place is still hidden and so among the candidates; the card may stay where it is.
  // If only places 2 and 5 are hidden and he turns 2, he gets either card and the other one lies
  // at 5.
  for (int other = 0; other < TREASURY_CARDS; ++other)
    if (!isTurned(treasury, other)) hidden.push_back(other);
  std::swap(treasury.cards[place], treasury.cards[pick(hidden)]);
  // Only after the swap, which must leave the places turned earlier untouched.
  treasury.turned.push_back(place);
  // The right side is evaluated first, so rewardAt finds no entry for this place yet and reads the
  // card.
  treasury.found[place] = rewardAt(treasury, place);
}

const AnswersAsk turn(Ask::TurnCard, [](Session& session, const msg::IntReqMsg& ask) {
  Treasury& treasury = session.player.treasury;
  const int place = numberOf(ask, 0), turned = static_cast<int>(treasury.turned.size());
  // Before the first house cards is empty, so every place is refused and houseOf isn't reached.
  const bool canBeTurned = place >= 0 && place < std::ssize(treasury.cards) && !isTurned(treasury, place);
  if (!canBeTurned) return session.refuse();
  // The number of cards turned so far sets both the price and the currency: coins at first, gold
  // from CARDS_FOR_COINS on.
  const int price = houseOf(treasury).priceAfter(turned);
  if (!pay(session, turned < CARDS_FOR_COINS ? Purse{.coin = price} : Purse{.gold = price}))
    return session.refuse();
  draw(treasury, place);
  countDailyAction(session, DailyAction::HuntForTreasure);
  // The way out is no thing to be given; it only allows goOn.
  if (const auto [kind, count] = treasury.found[place]; kind != AwardKind::TreasuryExit)
    give(session, rewardOf({{kind, count}}), AwardShowType::TreasuryCards);
  tell(session);
});

const AnswersAsk dealAgain(Ask::DealCards, [](Session& session, const msg::IntReqMsg&) {
  Treasury& treasury = session.player.treasury;
  // A new deal of the same house is open only after all the turns for coins, while the way out is
  // hidden, and not in the last house.
  const bool mayDeal = std::ssize(treasury.turned) >= CARDS_FOR_COINS && !isWayOutFound(treasury) &&
                       treasury.house < TREASURY_HOUSES;
  if (!mayDeal || !pay(session, {.coin = houseOf(treasury).resetCoin})) return session.refuse();
  enterHouse(treasury, treasury.house);
  tell(session);
});

// ---- From house to house

// Behind the last one.
void openHoard(Session& session) {
  constexpr int PURPLE = 4;
  const Item gem{.type = ItemType::Gem, .row = anyGem(PURPLE)};
  announce(session.world, ChatText::FoundTreasure, {session.player, gem});
  // The panel shows the item as receive returned it, and nothing when it returned none.
  if (const auto received = receive(session, gem))
    give(session, {.things = {gainOf(*received)}}, AwardShowType::Panel);
}

void goOn(Session& session) {
  Treasury& treasury = session.player.treasury;
  // Also refuses whoever has turned no card yet.
  if (!isWayOutFound(treasury)) return session.refuse();
  const bool isLast = treasury.house == TREASURY_HOUSES;
  if (isLast) openHoard(session);
  enterHouse(treasury, isLast ? 1 : treasury.house + 1);
  tell(session);
}

void startAgain(Session& session, bool forGold) {
  Treasury& treasury = session.player.treasury;
  // Kept as a function because asking already buys or uses up a start; it must not run for a
  // player in the first house.
  const auto mayStart = [&] {
    return forGold ? buy(session, VipFunc::TreasuryForGold, vipOf(session.player).treasuresLifeNum)
                   : use(session, VipFunc::TreasuryFree, FREE_TREASURY_STARTS);
  };
  if (treasury.house == 1 || !mayStart()) return session.refuse();
  enterHouse(treasury, 1);
  tell(session);
}

const AnswersAsk move(Ask::MoveInTreasury, [](Session& session, const msg::IntReqMsg& ask) {
  constexpr int ONWARDS = 1;
  // Every first number but 1 asks for a new start, and then the second one chooses gold when it
  // isn't zero.
  numberOf(ask, 0) == ONWARDS ? goOn(session) : startAgain(session, numberOf(ask, 1) != 0);
});

}  // namespace
