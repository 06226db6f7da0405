/*
 * Decides a battle in full when it begins, sends its course at once, and settles it only when the
 * client asks to end it. In between, the outcome waits in player.fight, where a non-empty report
 * stands for a victory. Ending and giving up both take it out through finish, so a stored fight is
 * used up once. Victories that are ended also enter the world's reports, from which the last two
 * answers read.
 */
#include <limits>
#include <nlohmann/json.hpp>

#include "proto/Ask.h"
#include "proto/Battle.h"
#include "server/Answers.h"
#include "server/Armies.h"
#include "server/Campaign.h"
#include "server/Dice.h"
#include "server/LineUps.h"

namespace {

constexpr int FIRST_POINT = 20001;  // which the client fights by itself

// The line-up that comes with the request fights; to save it is a request of its own.
const Answers<msg::BattleReqMsg> begin{[](Session& session, const msg::BattleReqMsg& wish) {
  Player& player = session.player;
  // A request without a point counts as point 0.
  const int point = wish.battleparams_size() ? wish.battleparams(0) : 0;
  const Army enemies = opponents(player, wish.battletype(), point);
  // Without enemies the line-up is not even tried, and the request is refused just as for a bad
  // line-up.
  const std::optional<Player> ready = enemies.fighters.empty() ? std::nullopt : linedUp(player, wish);
  if (!ready) return session.refuse();
  const Army army = armyOf(*ready);
  Outcome outcome = fight(wish.battletype(), army, enemies, player.fightNumber);
  // The report has to be made here, before the course is moved into the message below. A lost
  // fight keeps an empty one.
  player.fight = {wish.battletype(), point, powerOf(army),
                  outcome.winner == 1 ? reportOf(outcome.course, army, enemies) : ""};
  msg::BattleResMsg battle;
  battle.set_type(wish.battletype());
  *battle.add_list() = std::move(outcome.course);
  session.send(battle);
}};

// ---- After it

void tellOver(Session& session) {
  msg::BattleOverResMsg over;
  over.set_isover(1);
  session.send(over);
}

// The fight that the player reports, if it is the one that he has fought. Another one awaits him.
DecidedFight finish(Player& player, const msg::IntReqMsg& ask) {
  if (player.fight.type != numberOf(ask, 0) || player.fight.point != numberOf(ask, 1)) return {};
  // The number feeds fight() and changes only here, so beginning again without finishing fights
  // under the same number.
  player.fightNumber = static_cast<uint32_t>(roll(std::numeric_limits<int>::max()));
  return std::exchange(player.fight, {});
}

void keepReport(Session& session, const DecidedFight& fight) {
  const Player& player = session.player;
  session.world.reports.add(fight.type, fight.point,
                            {.player = player.id,
                             .name = player.name,
                             .level = player.level,
                             .power = fight.power,
                             .report = fight.report});
}

const AnswersAsk end(Ask::EndBattle, [](Session& session, const msg::IntReqMsg& ask) {
  const int type = numberOf(ask, 0), point = numberOf(ask, 1);
  const DecidedFight fight = finish(session.player, ask);
  const bool isWon = !fight.report.empty();
  const bool isFirst = type == BattleType::Storyline && point == FIRST_POINT;
  if (isWon) keepReport(session, fight);
  // The point that the client fights by itself has no report, so it passes without one; at any
  // other point a missing report means defeat. If win() returns false, the client still hears that
  // the battle is over.
  if (!(isWon || isFirst) || !win(session, type, point)) tellOver(session);
});

const AnswersAsk giveUp(Ask::GiveUpBattle, [](Session& session, const msg::IntReqMsg& ask) {
  // The result is dropped, so giving up a fight that was already won brings nothing.
  finish(session.player, ask);
  tellOver(session);
});

// ---- Reports

std::string recordOf(const msg::IntReqMsg& ask, const WonFight& fight) {
  return nlohmann::json{{"0", fight.name},
                        {"1", fight.level},
                        {"2", fight.power},
                        {"3", Reports::name(numberOf(ask, 0), numberOf(ask, 1), fight)}}
      .dump();
}

const AnswersAsk reportsOfPoint(Ask::PointReports, [](Session& session, const msg::IntReqMsg& ask) {
  const PointRecords records = session.world.reports.at(numberOf(ask, 0), numberOf(ask, 1));
  msg::PveRecordResMsg list;
  // A point that nobody has won has no first record, and the field then stays unset.
  if (const WonFight* first = records.first()) list.set_fastest(recordOf(ask, *first));
  for (const WonFight* fight : records.weakest()) list.add_lowest(recordOf(ask, *fight));
  for (const WonFight* fight : records.latest()) list.add_latest(recordOf(ask, *fight));
  session.send(list);
});

const AnswersAsk report(Ask::BattleReport, [](Session& session, const msg::IntReqMsg& ask) {
  const std::optional<std::string> json = session.world.reports.named(textOf(ask, 0));
  if (!json) return session.refuse();
  msg::BatReportResMsg report;
  report.set_json(*json);
  session.send(report);
});

}  // namespace
