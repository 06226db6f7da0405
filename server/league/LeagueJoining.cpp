/*
 * Brings players into leagues: by founding one, by asking a certain one, or by taking the first
 * that lets anybody in. A request goes through apply, which takes the player in at once or puts
 * him on the league's list, where officers or a lord as leader settle it later with takeIn or
 * turnDown. Both ways in end in belong, which sets the allegiance and clears his other requests.
 * When there is no room for another league, found first dissolves one whose leader is alone and
 * long away.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/guide/Guide.h"
#include "server/league/LeagueAnswers.h"
#include "server/player/Names.h"
#include "server/player/Uses.h"
#include "server/social/Letters.h"

namespace {

// Others whom he has asked need not answer any more.
void belong(Session& session, League& league, int news) {
  const int64_t id = session.player.id;
  session.player.allegiance = {.league = league.number};
  session.player.leagueSignUp = {};  // in older worlds it has outlived the league that it was for
  note(league, news, session.player.name);
  // This takes him off the list of his new league too, but only the officers of others hear of it
  // here; takeIn tells the new league's members itself.
  for (auto& [number, each] : changeLeagues(session.world).all)
    if (std::erase_if(each.applicants, [id](const Visit& one) { return one.player == id; }) &&
        number != league.number)
      tellOfficers(session.world, each);
}

bool isNameFree(const World& world, const std::string& name) {
  return std::ranges::none_of(leagues(world).all,
                              [&](const auto& league) { return league.second.name == name; });
}

// Of whom nobody would miss his league. Null: there is nobody.
const Player* longestAwayAlone(const World& world) {
  constexpr int64_t LONG = 14 * DAY;
  const Player* longest = nullptr;
  for (const auto& [number, league] : leagues(world).all) {
    const Player& leader = leaderOf(world, league);
    const bool isAway = !world.isHere(leader) && World::cameAt(leader) < wallClock() - LONG;
    if (isAway && (!longest || World::cameAt(leader) < World::cameAt(*longest)) &&
        membersOf(world, league).size() == 1)
      longest = &leader;
  }
  return longest;
}

// The leader must be alone: part then dissolves the league, which is why the letter with its name
// is written first.
void giveWay(Session& leader) {
  League& league = changeLeagues(leader.world).all.at(leader.player.allegiance.league);
  writeIfAway(leader, "同盟解散", "主公，您久未归来，同盟「" + league.name + "」无人打理，已经解散。");
  part(leader, league);
}

League& newLeague(World& world) {
  Leagues& leagues = changeLeagues(world);
  // While there are no leagues no day begins, so the stored day may be long past; left so, its
  // midnight would be due at once.
  if (leagues.all.empty()) leagues.day = wallClock();
  League& league = leagues.all[++leagues.last];
  league.number = leagues.last;
  return league;
}

// All that can be refused comes before giveWay, with the payment last, so a refusal neither costs
// coins nor dissolves a league. The name of the league that gives way still counts as taken.
void found(Session& session, const msg::LeagueReqMsg& wish) {
  constexpr int BANNERS = 6, PRICE = 100'000;
  const int banner = numberOf(wish, 0);
  const std::string name = textOf(wish, 0);
  if (banner < 1 || banner > BANNERS) return session.refuse();
  if (!isName(name) || !isNameFree(session.world, name))
    return confirm(session, LeagueAction::FoundNameRefused);
  const bool areTooMany = leagues(session.world).all.size() >= MOST_LEAGUES;
  const Player* away = areTooMany ? longestAwayAlone(session.world) : nullptr;
  if (areTooMany && !away) return refuseLeague(session, LeagueRefusal::TooManyLeagues);
  if (!pay(session, {.coin = PRICE})) return session.refuse();
  if (away) giveWay(session.world.session(away->id));
  League& league = newLeague(session.world);
  league.name = name;
  league.banner = banner;
  league.officers = {session.player.id};
  // From then on beAsked may send lords who want to join.
  league.nextLord = wallClock() + MINUTE;
  belong(session, league, LeagueNews::Founded);
  announce(session.world, ChatText::FoundedLeague, {session.player, Piece::text(name)});
  tellLeague(session);
  confirm(session, LeagueAction::Found);
}

// Only what he lacks.
void tellCondition(Session& session, const League& league) {
  // The rank is put to isWelcome by itself, and only what he fails is sent. If rank 50 and level
  // 20 are needed and he fails just the rank, being of level 25, he is told of rank 50 and no
  // level.
  League lacks{.needsRank = league.needsRank};
  if (isWelcome(session.world, lacks, session.player)) lacks.needsRank = 0;
  if (session.player.level < league.needsLevel) lacks.needsLevel = league.needsLevel;
  msg::LeagueActionSucResMsg refusal;
  refusal.set_action(LeagueAction::ConditionNotMet);
  refusal.set_condition(conditionOf(lacks));
  session.send(refusal);
}

// Others hear of each who comes, asks or goes.
bool mayAsk(const Session& session) { return session.world.manners[session.player.id].linesToOne.take(); }

void applyToOne(Session& session, const msg::LeagueReqMsg& wish) {
  if (!mayAsk(session)) return refuseLeague(session, LeagueRefusal::TooFast);
  auto& all = changeLeagues(session.world).all;
  const auto league = all.find(numberOf(wish, 0));
  league == all.end() ? refuseLeague(session, LeagueRefusal::Dissolved) : apply(session, league->second);
}

void joinAny(Session& session, const msg::LeagueReqMsg&) {
  if (!mayAsk(session)) return refuseLeague(session, LeagueRefusal::TooFast);
  const World& world = session.world;
  // Leagues come in order of rank, and the loop ends with the first fit, so it does not go on
  // after takeIn has changed them.
  for (const League* league : leaguesByRank(world))
    if (league->takesAnybody && isWelcome(world, *league, session.player) && !isFull(world, *league))
      return takeIn(session, changeLeagues(session.world).all.at(league->number));
  confirm(session, LeagueAction::QuickJoinFailed);
}

const AnswersLeague answers[] = {
    {LeagueAction::Found, found}, {LeagueAction::Apply, applyToOne}, {LeagueAction::QuickJoin, joinAny}};

const GuideStep look{GuidActionId::LookAtLeague,
                     [](Player& player) { return hasFunction(player, "btn_tongmeng"); },
                     [](Player& player) { return player.allegiance.league > 0; }};

}  // namespace

// Whoever was turned down is refused until newDay clears that list. Asking again while still
// waiting adds nothing, yet is confirmed like the first time.
void apply(Session& session, League& league) {
  if (std::ranges::count(league.turnedDown, session.player.id))
    return refuseLeague(session, LeagueRefusal::TurnedDown);
  if (!isWelcome(session.world, league, session.player)) return tellCondition(session, league);
  if (isFull(session.world, league)) return refuseLeague(session, LeagueRefusal::Full);
  // Counted before the list is looked at, so a request that finds it full counts as well.
  countGuideStep(session, GuidActionId::LookAtLeague);
  if (league.takesAnybody) return takeIn(session, league);
  if (!std::ranges::count(league.applicants, session.player.id, &Visit::player)) {
    if (league.applicants.size() >= MOST_APPLICANTS)
      return refuseLeague(session, LeagueRefusal::TooManyApplicants);
    // New ones go to the end, since answerFirst takes the front as the oldest.
    league.applicants.push_back({session.player.id, wallClock()});
    tellOfficers(session.world, league);
    for (Session* officer : officersHere(session.world, league))
      notify(*officer, session.player.name + "申请加入同盟，请去审核。");
  }
  confirm(session, LeagueAction::Apply);
}

// The player may be away. belong takes him off the list, or a lord as leader would answer the same
// request again.
void takeIn(Session& session, League& league) {
  belong(session, league, LeagueNews::Joined);
  announce(session.world, league, ChatText::JoinedLeague, {session.player});
  tellMembers(session.world, league, LeagueAction::Accept);
  confirm(session, LeagueAction::Joined);
  writeIfAway(session, "加入同盟",
              "主公，同盟「" + league.name + "」接受了您的申请。盟友们正等着您，快去看看吧！");
}

// part relies on the erase: it calls this until no applicant is left.
void turnDown(Session& session, League& league) {
  std::erase_if(league.applicants, [&](const Visit& one) { return one.player == session.player.id; });
  league.turnedDown.push_back(session.player.id);
  notify(session, "同盟「" + league.name + "」没有接受您的申请。");
  tellMembers(session.world, league, LeagueAction::Refuse);
  writeIfAway(session, "入盟申请",
              "主公，同盟「" + league.name + "」没有接受您的申请。天下同盟众多，不妨另选一家。");
}

void writeIfAway(Session& player, const std::string& title, const std::string& words) {
  if (!player.isHeard() && !player.player.isLord) writeLetter(player, {.title = title, .content = words});
}
