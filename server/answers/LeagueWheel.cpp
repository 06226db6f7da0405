/*
 * Sells a member one turn of the league's wheel for 400 contribution: the slot is drawn and sent
 * first, then turned into a reward whose amount depends on slot and league level.
 */
#include <array>

#include "game/league/BundAwardInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "server/Dice.h"
#include "server/LeagueAnswers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"

namespace {

// By slot. Those with a purple frame come up half as often.
constexpr int KINDS[] = {AwardKind::Coin, AwardKind::BattleSoul, AwardKind::Gold,
                         AwardKind::Exp,  AwardKind::Peach,      AwardKind::StrengthenStone,
                         AwardKind::Coin, AwardKind::BattleSoul};
// Slots count from 1, hence the - 1 when KINDS is read. Of these 13 entries three lead to coins:
// slot 1 twice and slot 7 once.
constexpr std::array DRAWN = {1, 1, 2, 2, 3, 4, 4, 5, 5, 6, 6, 7, 8};

const AnswersMember spin{
    LeagueAction::SpinWheel, Post::Member, [](Session& session, League& league, const msg::LeagueReqMsg&) {
      constexpr int PRICE = 400;
      int& contribution = session.player.allegiance.contribution;
      if (contribution < PRICE) return session.refuse();
      contribution -= PRICE;
      msg::LeagueAwardResMsg prize;
      prize.set_type(pick(DRAWN));
      session.send(prize);
      tellLeague(session);
      const int amount = getBundAwardNum(prize.type(), league.level);
      give(session, rewardOf({{KINDS[prize.type() - 1], amount}}), AwardShowType::LeagueWheel);
      confirm(session, LeagueAction::SpinWheel);
    }};

}  // namespace
