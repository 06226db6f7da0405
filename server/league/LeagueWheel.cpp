/*
 * Sells a turn of the league's wheel for contribution. The price is taken first, then a slot is
 * drawn and sent to the player, and the award that belongs to the slot follows, its amount
 * depending on slot and league level.
 */
#include <array>

#include "game/league/BundAwardInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/league/LeagueAnswers.h"

namespace {

// By slot. Those with a purple frame come up half as often.
constexpr int KINDS[] = {AwardKind::Coin, AwardKind::BattleSoul, AwardKind::Gold,
                         AwardKind::Exp,  AwardKind::Peach,      AwardKind::StrengthenStone,
                         AwardKind::Coin, AwardKind::BattleSoul};
// A slot's chance is how often it stands here: slot 1 has 2 in 13, slot 3 has 1 in 13.
constexpr std::array DRAWN = {1, 1, 2, 2, 3, 4, 4, 5, 5, 6, 6, 7, 8};

void spin(Session& session, League& league, const msg::LeagueReqMsg&) {
  constexpr int PRICE = 400;
  int& contribution = session.player.allegiance.contribution;
  if (contribution < PRICE) return session.refuse();
  contribution -= PRICE;
  const int slot = pick(DRAWN), amount = getBundAwardNum(slot, league.level);
  msg::LeagueAwardResMsg prize;
  prize.set_type(slot);
  session.send(prize);
  tellLeague(session);
  // Slots count from 1 and KINDS from 0, so slot 3 is KINDS[2], gold.
  give(session, rewardOf({{KINDS[slot - 1], amount}}), AwardShowType::LeagueWheel);
  confirm(session, LeagueAction::SpinWheel);
}

const AnswersLeague answer(LeagueAction::SpinWheel, Post::Member, spin);

}  // namespace
