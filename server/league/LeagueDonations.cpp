/*
 * Takes a member's daily gift to his league. A wish names one of three tiers; giveOnce checks and
 * charges it, then donate books it for giver and league and tells the members. Lords come straight
 * to donate, which neither charges nor checks, so its callers must.
 */
#include "proto/Ask.h"
#include "server/Rewards.h"
#include "server/league/LeagueAnswers.h"
#include "server/welfare/DailyQuests.h"

namespace {

const struct {
  Purse price;
  const char* words;
  int contribution, prestige, exp;  // the league's
} TIERS[] = {{{.coin = 1000}, "1000钱币", 100, 10, 10},
             {{.coin = 100'000}, "10万钱币", 1000, 100, 30},
             {{.gold = 80}, "80元宝", 1200, 800, 100}};

void giveOnce(Session& session, League& league, const msg::LeagueReqMsg& wish) {
  const int tier = numberOf(wish, 0);
  const bool isTier = tier >= 1 && tier <= static_cast<int>(std::size(TIERS));
  // The tier is checked before it picks a price, and pay comes last, so that a refused wish costs
  // nothing.
  if (!isTier || session.player.today.hasDonated || !pay(session, TIERS[tier - 1].price))
    return session.refuse();
  donate(session, league, tier);
}

const AnswersLeague answer(LeagueAction::Donate, Post::Member, giveOnce);

}  // namespace

// The tier must be 1 to 3. Newest gifts stand first, so pop_back drops the oldest.
void donate(Session& session, League& league, int tier) {
  constexpr size_t LISTED = 2 * MOST_MEMBERS;
  const auto& [price, words, contribution, prestige, exp] = TIERS[tier - 1];
  session.player.today.hasDonated = true;
  league.donations.insert(league.donations.begin(), {session.player.id, tier});
  if (league.donations.size() > LISTED) league.donations.pop_back();  // many have come, given and left
  contribute(session.player, contribution);
  give(session, {.purse = {.prestige = prestige}});
  countDailyAction(session, DailyAction::Donate);
  note(league, LeagueNews::Donated, session.player.name, {words});
  announce(session.world, league, ChatText::Donated, {session.player, Piece::text(words)});
  gainExperience(session.world, league, exp);
  tellMembers(session.world, league, LeagueAction::Donate);
}
