/*
 * Answers a player's requests to begin a battle, to report its end, to give it up and to see
 * reports. A fight is decided completely when it begins; the player's fight record then waits for
 * his report, which is matched against it before a win brings anything. What differs between kinds
 * of battle comes from the rules that contestOf() finds. The player's fight number seeds the dice,
 * so it must change only once a fight is settled.
 */
#include <google/protobuf/util/json_util.h>

#include <algorithm>
#include <limits>
#include <nlohmann/json.hpp>

#include "engine/platform/Time.h"
#include "game/core/Cell.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/Strongholds.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/battle/Armies.h"
#include "server/battle/Contest.h"
#include "server/battle/Replays.h"
#include "server/escort/Escorts.h"
#include "server/formation/LineUps.h"

using google::protobuf::util::JsonStringToMessage;
using google::protobuf::util::MessageToJsonString;

namespace {

// Of fights that bring their award at once, so that nobody reports their end.
struct Tidings {
  int type;
  const char *won, *lost;
};
constexpr Tidings TIDINGS[] = {
    {BattleType::Training, "演武战报：您胜了，奖励已到手。", "演武战报：您败了，来日再战。"},
    {BattleType::Palace, "地宫战报：您闯过了一层，奖励已到手。", "地宫战报：您没能闯过这一层。"},
    {BattleType::WorldBoss, "讨伐战报：您击退了吕布，奖励已到手！", "讨伐战报：您重创了吕布，奖励已到手。"},
    {BattleType::GoldMine, "金矿战报：您夺下了矿洞！", "金矿战报：您没能夺下矿洞。"},
    {BattleType::BoardPoint, "逍遥游战报：您胜了，奖励已到手。", "逍遥游战报：您败了。"},
    {BattleType::BoardRival, "逍遥游战报：您胜了，奖励已到手。", "逍遥游战报：您败了。"},
};

// Only whoever is back so soon may not have seen it.
void noteNews(Player& player, const Battle& battle) {
  const auto tidings = std::ranges::find(TIDINGS, player.fight.type, &Tidings::type);
  if (player.isLord || tidings == std::end(TIDINGS)) return;
  // A draw counts as lost here, since only winner 1 is a win.
  player.fight.news = battle.isWon() ? tidings->won : tidings->lost;
  player.fight.newsUntil = wallClock() + MINUTE;
}

uint32_t anyNumber() { return static_cast<uint32_t>(roll(std::numeric_limits<int>::max())); }

// The line-up that comes with the request fights; to save it is a request of its own.
const Answers<msg::BattleReqMsg> begin{[](Session& session, const msg::BattleReqMsg& wish) {
  Player& player = session.player;
  const Contest::Rules* contest = contestOf(wish.battletype());
  if (!contest) return session.refuse();
  // A copy of the player with the wished line-up. Only the army is built from it; what follows is
  // noted on the session's player.
  const std::optional<Player> ready = linedUp(player, wish);
  if (!ready) return session.refuse();
  Battle battle{.enemies = contest->opponents(session, wish)};  // last: some note that he fights them
  if (battle.enemies.fighters.empty())
    return session.refuse(contest->refusal ? contest->refusal(session, wish) : 0);
  battle.army = armyOf(*ready);
  if (contest->strengthen) contest->strengthen(session, battle.army);
  // The number is not replaced yet. Until the fight is settled, beginning it again with the same
  // armies takes the same course.
  battle.outcome = fight(wish.battletype(), battle.army, battle.enemies, player.fightNumber);
  // Replaces the whole record, with whatever an earlier win had left in it. The report is filled
  // only for a win that has still to be reported, and the end request takes a filled report as the
  // sign of a win.
  player.fight = {.type = wish.battletype(),
                  .point = numberOf(wish, 0),
                  .power = powerOf(battle.army),
                  .date = player.today.date,
                  .report = battle.isWon() && contest->won ? battle.report() : ""};
  // Such a contest is settled now, so the next fight needs new dice without waiting for a report.
  if (contest->decided) player.fightNumber = anyNumber();
  msg::BattleResMsg told;
  told.set_type(wish.battletype());
  *told.add_list() = battle.outcome.course;
  session.send(told);
  noteNews(player, battle);
  if (contest->decided) contest->decided(session, wish, battle);
}};

// ---- After it

void tellOver(Session& session, int type, const std::string& brought = {}) {
  const Contest::Rules* contest = contestOf(type);
  // The type comes from the request, so there may be no contest for it.
  if (contest && contest->over) contest->over(session);
  msg::BattleOverResMsg over;
  over.set_isover(1);
  if (!brought.empty()) JsonStringToMessage(brought, over.mutable_brought());
  session.send(over);
}

// The fight that the player reports, if it is the one that he has fought. Another one awaits him. What was
// settled at once, such as a duel, has no point that a report could name. What a win has brought he may ask
// again, since his line may break before he hears it.
DecidedFight finish(Player& player, const msg::IntReqMsg& ask) {
  const int type = numberOf(ask, 0);
  const Contest::Rules* contest = contestOf(type);
  const bool isAtPoint = contest && contest->won;
  // An empty record has no report, so the caller sees no win. The player's own record and number
  // stay as they were.
  if (player.fight.type != type || (isAtPoint && player.fight.point != numberOf(ask, 1))) return {};
  // This win has already been granted. The record stays, so he can ask again, and its report is
  // empty, so the win is not granted twice.
  if (!player.fight.brought.empty()) return player.fight;
  player.fightNumber = anyNumber();
  // The record is emptied as it is handed out, so the same report sent again finds no win.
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
  DecidedFight fight = finish(session.player, ask);
  // For the first stronghold finish() may return an empty record, yet the contest needs the point.
  fight.point = point;  // the first one needs no server
  const bool isWon = !fight.report.empty();
  const bool isFirst = type == BattleType::Storyline && point == FirstStronghold::Point;
  if (isWon) session.world.attempt("report", [&] { keepReport(session, fight); });
  // A filled report implies that the contest has a won rule, because begin stores one only then.
  const auto brought = isWon || isFirst ? contestOf(type)->won(session, fight) : std::nullopt;
  // The flag belongs to the session. Asked again on a new connection, the first report still gets
  // the stored award; later ones in the same session get an empty answer, as he may have heard it.
  const bool mayHaveHeard = std::exchange(session.hasReported, true);
  if (!brought) return tellOver(session, type, mayHaveHeard ? "" : fight.brought);
  // Written without a report on purpose: finish() then returns what was brought, but nobody takes
  // it for a new win.
  session.player.fight = {.type = type, .point = point};
  MessageToJsonString(*brought, &session.player.fight.brought);
});

const AnswersAsk giveUp(Ask::GiveUpBattle, [](Session& session, const msg::IntReqMsg& ask) {
  // The result is dropped, so a win given up before its report brings nothing. If the request
  // matches no fight, nothing changes, but he is still told that it is over.
  finish(session.player, ask);
  tellOver(session, numberOf(ask, 0));
});

// ---- Reports

std::string recordOf(const msg::IntReqMsg& ask, const WonFight& fight) {
  // The last entry is the name under which the report can be asked for.
  return nlohmann::json{{"0", fight.name},
                        {"1", fight.level},
                        {"2", fight.power},
                        {"3", Reports::name(numberOf(ask, 0), numberOf(ask, 1), fight)}}
      .dump();
}

const AnswersAsk reportsOfPoint(Ask::PointReports, [](Session& session, const msg::IntReqMsg& ask) {
  const PointRecords records = session.world.reports.at(numberOf(ask, 0), numberOf(ask, 1));
  msg::PveRecordResMsg list;
  // A point that nobody has won yet has no first fight, and the field stays unset.
  if (const WonFight* first = records.first()) list.set_fastest(recordOf(ask, *first));
  for (const WonFight* fight : records.weakest()) list.add_lowest(recordOf(ask, *fight));
  for (const WonFight* fight : records.latest()) list.add_latest(recordOf(ask, *fight));
  session.send(list);
});

const AnswersAsk report(Ask::BattleReport, [](Session& session, const msg::IntReqMsg& ask) {
  const std::string name = textOf(ask, 0);
  // A comma marks the name of a kept campaign report; any other name is read as the cell of a
  // replay.
  const bool isOfCampaign = name.find(',') != name.npos;
  const std::optional<std::string> json =
      isOfCampaign ? session.world.reports.named(name) : replay(session.world, Cell(name));
  // Done before the refusal, so it happens even when there is no replay.
  if (numberOf(ask, 0) == BattleType::Escort) seeRobbery(session, Cell(name));
  if (!json) return session.refuse();
  msg::BatReportResMsg report;
  report.set_json(*json);
  session.send(report);
});

}  // namespace
