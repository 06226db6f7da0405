// The battle of the leagues: the way there, a round with its riders, and how it ends. The tour is at noon, so
// it tells of the evening itself.

#include "game/core/ServerTime.h"
#include "game/league/BundBattleModel.h"
#include "game/league/BundBattleQuestions.h"
#include "game/league/BundModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/connection.pb.h"
#include "proto/league.pb.h"
#include "tools/tour/Tour.h"

namespace {

// Sets every event time up to SecondBossEnd to 0, so no start lies ahead and the battle counts as
// begun whatever the hour. The extra 1 is needed because SecondBossEnd is itself an index.
void beginBattle() {
  msg::TheTimeResMsg times;
  times.mutable_time()->Resize(EventTime::SecondBossEnd + 1, 0);
  handle(times);
}

// The loser has no health left, while the winner keeps 0.6 if he is ours and 0.4 if not. The
// length of a name in bytes picks the sex, which gives a fixed mixture: in UTF-8 云中鹤 has 9 bytes
// and gets "w" as an opponent, 霸王 has 6 and gets "m".
void addDuel(msg::LeagueRoundRes& round, const std::string& own, const std::string& other, bool isWon) {
  msg::LeagueDetailRes& duel = *round.add_details();
  duel.set_namea(own);
  duel.set_nameb(other);
  duel.set_winner(isWon ? own : other);
  duel.set_sexa(own.size() % 2 ? "m" : "w");
  duel.set_sexb(other.size() % 2 ? "w" : "m");
  duel.set_hpa(isWon ? 0.6 : 0);
  duel.set_hpb(isWon ? 0 : 0.4);
}

// The player wins, and then loses.
void tellRound(int number, bool isOut, bool isLast) {
  const BundModel& bund = model<BundModel>();
  const std::string me = user().name;
  // The player is left out, as he has duels of his own. The two calls of at() below throw if he
  // has fewer than two fellows, so the league's members must be known by now.
  std::vector<std::string> fellows;
  for (const MyBundMemberVo& member : bund.members)
    if (member.name != me) fellows.push_back(member.name);
  msg::LeagueBattleResMsg rounds;
  msg::LeagueRoundRes& round = *rounds.add_result();
  round.set_action(LeagueRound::Fought);
  round.set_round(number);
  round.mutable_leaguea()->set_leagueid(bund.bundInfo.id);
  round.mutable_leaguea()->set_name(bund.bundInfo.name);
  // Exactly one of the two leagues is out, because the other gets the opposite value. The duels
  // are the same in every round, two won and two lost, so this flag alone tells who is beaten.
  round.mutable_leaguea()->set_isout(isOut);
  round.mutable_leagueb()->set_leagueid(-1);
  round.mutable_leagueb()->set_name("青龙偃月");
  round.mutable_leagueb()->set_isout(!isOut);
  addDuel(round, me, "踏雪无痕", true);
  addDuel(round, me, "霸王", false);
  addDuel(round, fellows.at(0), "云中鹤", true);
  addDuel(round, fellows.at(1), "长坂坡之狼", false);
  // Only a round that has a successor names a next time. Its absence marks the last one.
  if (!isLast) rounds.set_nexttime(serverTime() + 120'000);
  handle(rounds);
}

void tellKills() {
  msg::LeagueBattleRankResMsg ranking;
  // Counts down from 7 by one for each member and stops at 0, so at most seven are listed and
  // nobody without a kill.
  int kills = 7;
  for (const MyBundMemberVo& member : model<BundModel>().members) {
    msg::LeaguePlayerRes& fighter = *ranking.add_ranklist();
    fighter.set_userid(member.userId);
    fighter.set_name(member.name);
    fighter.set_wintimes(kills);
    if (!--kills) break;
  }
  handle(ranking);
}

const TourPart leagueBattle(64, [](Tour& tour) {
  tour.playAs("veteran");
  tour.visit(BUND, "btn_tongmengzhan", "206-what-members-do-together");
  tour.tap("btn_tongmengzhan");
  tour.waitFor("the battle's panel", there("btn_baomingbutton"));
  tour.pass(500ms);
  tour.picture("206-before-the-league-battle");
  tour.tap("btn_baomingbutton");
  // Waits for the model and not for a moment, since the answer has to come from the server.
  tour.waitFor("his place", [] { return model<BundBattleModel>().state == LeagueBattleState::SignedUp; });
  tour.pass(300ms);
  tour.picture("206-he-has-signed-up");
  tour.tap("btn_qbgwbutton");
  tour.pass(300ms);
  tour.picture("206-what-a-cheer-costs");
  tour.tap("btn_quedingtwobutton");
  tour.waitFor("the cheer", [] { return model<BundBattleModel>().harm > 0; });

  beginBattle();
  tour.pass(1s);
  // The server's own answer must be in before anything is told, or it could arrive later and
  // replace the invented round.
  tour.waitFor("the evening", [] { return !waiting<LookAtBundBattle>(); });
  tellKills();
  tellRound(1, false, false);
  tour.pass(2s);
  tour.picture("206-two-leagues-meet");
  tour.pass(5900ms);
  tour.picture("206-riders-charge");
  tour.pass(3s);
  tour.picture("206-riders-fight");
  tour.pass(3s);
  tour.picture("206-riders-who-have-won");
  tour.pass(12s);
  tour.picture("206-until-the-next-round");
  tour.tap("btn_zdxqbutton");
  tour.pass(500ms);
  tour.picture("206-his-own-duels");
  tour.tapAt({577, 122});  // its close button: the panel's has the same name
  tour.pass(300ms);

  tellRound(2, true, true);
  tour.pass(40s);
  tour.picture("206-the-league-is-beaten");
  // Told although the round before was a last one too, so that one visit shows both endings.
  tellRound(3, false, true);
  tour.pass(40s);
  tour.picture("206-the-league-has-won");
  tour.leave(BUND_BATTLE.name);
  close(BUND);
});

}  // namespace
