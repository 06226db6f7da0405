/*
 * Receives what players ask of leagues and builds the messages that show them their own league and
 * all the others. A request is looked up by its action in a map that AnswersLeague objects fill
 * when they are constructed; the wrapper stored there checks membership and post before it calls
 * the real function. tellLeague and tellLeagues read the current record and send it whole.
 * Confirmations go out after the data, so that a screen which reacts to them already has the new
 * state. What a session was last told about its fellows is kept in fellowsTold, for followFellows
 * to compare.
 */
#include <nlohmann/json.hpp>
#include <ranges>

#include "proto/Ask.h"
#include "proto/Frame.h"
#include "server/Answers.h"
#include "server/Welcome.h"
#include "server/arena/Ladder.h"
#include "server/league/LeagueAnswers.h"

namespace {

using Function = std::function<void(Session&, const msg::LeagueReqMsg&)>;

// Made when the first answer registers, which may be before anything in this file.
std::map<int, Function>& functions() {
  // A static inside the function is made on first use. As a global it might not exist yet when an
  // AnswersLeague of another source is constructed before it.
  static std::map<int, Function> all;
  return all;
}

const Answers<msg::LeagueReqMsg> league{[](Session& session, const msg::LeagueReqMsg& wish) {
  const auto function = functions().find(wish.action());
  // Open is answered right here and for everybody, also for players in no league, so a function
  // registered under it would not be called.
  if (wish.action() == LeagueAction::Open) {
    tellLeague(session);
    tellLeagues(session);
    confirm(session, LeagueAction::Open);
  } else {
    // An action that nobody has registered is refused just like one that the player may not ask
    // for.
    function == functions().end() ? session.refuse() : function->second(session, wish);
  }
}};

// ---- What a member sees of his league

std::string joined(const std::vector<int64_t>& numbers) {
  std::string text;
  for (const int64_t number : numbers) text += (text.empty() ? "" : ",") + std::to_string(number);
  return text;
}

std::string donationsOf(const League& league) {
  std::string text;
  // Player and tier are parted by a bar and donations by commas: player 12 with tier 3 and then
  // player 15 with tier 1 give "12|3,15|1".
  for (const Donation& donation : league.donations)
    text += (text.empty() ? "" : ",") + std::to_string(donation.player) + '|' + std::to_string(donation.tier);
  return text;
}

std::string logOf(const League& league) {
  std::string text;
  // Each note becomes a JSON object, since every inner pair begins with a string; the library
  // would otherwise make an array of them. Here the bar stands between whole notes, and an empty
  // log gives an empty text.
  for (const LeagueNote& note : league.log)
    text += (text.empty() ? "" : "|") +
            nlohmann::json{{"u", note.name}, {"t", note.time}, {"c", note.news}, {"d", note.words}}.dump();
  return text;
}

msg::LeagueInfoResMsg infoOf(const World& world, const League& league) {
  msg::LeagueInfoResMsg info;
  info.set_leagueid(league.number);
  info.set_members(joined(membersOf(world, league)));
  info.set_level(league.level);
  info.set_exp(league.exp);
  info.set_notice(league.notice);
  info.set_introduce(league.introduction);
  info.set_name(league.name);
  // Applicants travel in a message of their own, which tellLeague and tellOfficers send to
  // officers alone.
  info.set_requests("");
  info.set_watering(joined(league.watering));
  info.set_wateringtime(0);
  info.set_master(joined(league.officers));
  info.set_logs(logOf(league));
  info.set_condition(conditionOf(league));
  info.set_autojoin(league.takesAnybody);
  info.set_devotemembers(donationsOf(league));
  info.set_flag(league.banner);
  return info;
}

void tellFellows(Session& session, const League& league) {
  const World& world = session.world;
  msg::LeagueMembersResMsg list;
  // Emptied first, so that somebody who has left the league since is not compared any more.
  session.fellowsTold.clear();
  for (const int64_t id : membersOf(world, league)) {
    const Player& player = *world.known(id);
    msg::LeagueMember& member = *list.add_members();
    member.set_userid(id);
    member.set_name(player.name);
    member.set_level(player.level);
    member.set_devotetoday(player.today.contribution);
    member.set_devotetotal(player.allegiance.total);
    member.set_sex(player.sex);
    member.set_logintime(World::cameAt(player));
    // Stores and sends the same value in one go. followFellows compares with it later, so what is
    // remembered must be exactly what the client got.
    member.set_isonline(session.fellowsTold[id] = world.isHere(player));
    member.set_vip(player.vipLevel);
  }
  session.send(list);
}

msg::LeagueRequestsResMsg applicantsOf(const World& world, const League& league) {
  msg::LeagueRequestsResMsg applicants;
  // Takes those at the front of the list. Each must still be a known player, which leaveOutUnknown
  // sees to.
  for (const auto& [id, time] : league.applicants | std::views::take(MOST_APPLICANTS)) {
    const Player& player = *world.known(id);
    msg::LeagueRequest& applicant = *applicants.add_requests();
    applicant.set_userid(id);
    applicant.set_name(player.name);
    applicant.set_level(player.level);
    applicant.set_rank(rankOf(world, id));
    applicant.set_time(time);
  }
  return applicants;
}

}  // namespace

AnswersLeague::AnswersLeague(int action, void (*function)(Session&, const msg::LeagueReqMsg&)) {
  functions()[action] = [function](Session& session, const msg::LeagueReqMsg& wish) {
    // Asked at the time of the request and not at registration, so it follows the player in and
    // out of leagues.
    leagueOf(session.world, session.player) ? session.refuse() : function(session, wish);
  };
}

AnswersLeague::AnswersLeague(int action, int post,
                             void (*function)(Session&, League&, const msg::LeagueReqMsg&)) {
  functions()[action] = [post, function](Session& session, const msg::LeagueReqMsg& wish) {
    const League* own = leagueOf(session.world, session.player);
    // Posts are ordered Member, Deputy, Leader: asking for Deputy lets the leader through too, and
    // asking for Member lets in the whole league.
    if (!own || postOf(*own, session.player.id) < post) return session.refuse();
    // leagueOf gives a league that can just be read. The one to change is fetched from
    // changeLeagues by its number, and only after the checks, so a refused request does not touch
    // the record.
    function(session, changeLeagues(session.world).all.at(own->number), wish);
  };
}

int numberOf(const msg::LeagueReqMsg& wish, int place) {
  return place < wish.intparams_size() ? wish.intparams(place) : 0;
}
std::string textOf(const msg::LeagueReqMsg& wish, int place) {
  return place < wish.strparams_size() ? wish.strparams(place) : "";
}

void tellLeague(Session& session) {
  if (!session.isHeard()) return;
  const Player& player = session.player;
  const League* league = leagueOf(session.world, player);
  msg::MyLeagueResMsg own;
  own.set_devotetoday(player.today.contribution);
  own.set_devotetotal(player.allegiance.total);
  own.set_devotecurrent(player.allegiance.contribution);
  own.set_wateringtime(0);
  own.set_isdevotetime(player.today.hasDonated);
  // A league of 0 tells the client that he is in none, and nothing more follows then. This message
  // has to go out in both cases, or somebody who was expelled would still see his old league.
  own.set_leagueid(league ? league->number : 0);
  session.send(own);
  if (!league) return;
  session.send(infoOf(session.world, *league));
  tellFellows(session, *league);
  if (postOf(*league, player.id) > Post::Member) session.send(applicantsOf(session.world, *league));
}

void followFellows(Session& session) {
  const World& world = session.world;
  const League* league = leagueOf(world, session.player);
  // Compares who is here now with what this session was told. One difference is enough to send the
  // whole list again, which also renews fellowsTold; a player who is no longer known does not
  // count as a difference.
  const auto hasChanged = [&world](const auto& fellow) {
    const Player* player = world.known(fellow.first);
    return player && world.isHere(*player) != fellow.second;
  };
  if (league && std::ranges::any_of(session.fellowsTold, hasChanged)) tellFellows(session, *league);
}

// Of very many only the best introduce themselves.
void tellLeagues(Session& session) {
  constexpr size_t ROOM = LONGEST_FRAME / 3;
  size_t words = 0;
  const World& world = session.world;
  std::map<int, size_t> members;
  // Counts all leagues in one pass, where membersOf would go through everybody again for each
  // league. Players in none are counted under 0, which is not read.
  for (const Player* player : world.everybody()) ++members[player->allegiance.league];
  msg::LeagueListResMsg list;
  for (const League* league : leaguesByRank(world) | std::views::take(MOST_LEAGUES)) {
    const Player& leader = leaderOf(world, *league);
    msg::LeagueSingle& each = *list.add_list();
    each.set_leagueid(league->number);
    each.set_membernum(static_cast<int>(members[league->number]));
    each.set_level(league->level);
    // Added before it is compared, so the introduction that reaches the limit is itself left out,
    // and so are those after it, because the sum doesn't shrink. With room for 1000, lengths of
    // 600, 300, 200 and 50 show the first two: 600 and 900 fit, 1100 and 1150 don't.
    words += league->introduction.size();
    each.set_introduce(words < ROOM ? league->introduction : "");
    each.set_name(league->name);
    each.set_mastername(leader.name);
    each.set_vip(leader.vipLevel);
    each.set_takesplayer(isWelcome(world, *league, session.player) && members[league->number] < MOST_MEMBERS);
  }
  session.send(list);
}

void tellMembers(World& world, const League& league, int action) {
  // Goes by the league that each player carries at this moment. Whoever has just joined is told if
  // his allegiance was set before the call, and whoever has just left is not.
  for (Session* each : world.everybodyHere())
    if (each->player.allegiance.league == league.number) {
      tellLeague(*each);
      confirm(*each, action);
    }
}

std::vector<Session*> officersHere(const World& world, const League& league) {
  std::vector<Session*> officers;
  // Keeps the order of the officers, so the leader comes first if he is here.
  for (const int64_t id : league.officers)
    if (const auto here = world.here.find(id); here != world.here.end()) officers.push_back(here->second);
  return officers;
}

// It is no question of theirs, so that only what they look at follows.
void tellOfficers(World& world, const League& league) {
  for (Session* officer : officersHere(world, league)) {
    officer->send(applicantsOf(world, league));
    confirm(*officer, LeagueAction::Apply);
  }
}

void confirm(Session& session, int action) {
  msg::LeagueActionSucResMsg done;
  done.set_action(action);
  session.send(done);
}

void refuseLeague(Session& session, int refusal) {
  msg::LeagueActionSucResMsg done;
  // Uses the same message as confirm; the action Refused marks it, and the refusal says why.
  done.set_action(LeagueAction::Refused);
  done.set_refusal(refusal);
  session.send(done);
}
