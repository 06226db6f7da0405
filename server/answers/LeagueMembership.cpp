/*
 * Brings players into leagues and out of them, and lets officers deal with applicants, deputies
 * and settings. Founding calls belong() directly; applying to an open league, quick joining and
 * being accepted reach it through takeIn(), while quitting and expulsion both end in part().
 * Membership is written in the player's allegiance, the officers in the league's own list with the
 * leader first, so the two must change together. takeIn(), turnDown() and part() want the session
 * of the player concerned, not that of the officer who acts.
 */
#include <algorithm>

#include "engine/Unicode.h"
#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/GuidActionId.h"
#include "server/Guide.h"
#include "server/LeagueAnswers.h"
#include "server/Names.h"
#include "server/Rewards.h"
#include "server/Uses.h"
#include "server/Welcome.h"

namespace {

bool isFull(const World& world, const League& league) {
  return membersOf(world, league).size() >= MOST_MEMBERS;
}

void refuseFull(Session& session) {
  notify(session, "这个同盟的人数已满。");
  session.refuse();
}

// ---- Into a league

// Others whom he has asked need not answer any more.
void belong(Session& session, League& league, int news) {
  // Replaces the whole allegiance, so nothing from an earlier league is carried over.
  session.player.allegiance = {.league = league.number};
  note(league, news, session.player.name);
  // The league he joins is searched too, so an accepted applicant leaves its list here. Officers
  // are told only where something was struck out.
  for (auto& [number, each] : changeLeagues(session.world).all)
    if (std::erase_if(each.applicants, [&](const Visit& one) { return one.player == session.player.id; }))
      tellOfficers(session.world, each);
}

const AnswersLeague found{
    LeagueAction::Found, [](Session& session, const msg::LeagueReqMsg& wish) {
      constexpr int BANNERS = 6, PRICE = 100'000;
      constexpr int64_t MINUTE = 60'000;
      const int banner = numberOf(wish, 0);
      const std::string name = textOf(wish, 0);
      if (leagueOf(session.world, session.player) || banner < 1 || banner > BANNERS) return session.refuse();
      const bool isTaken = std::ranges::any_of(leagues(session.world).all,
                                               [&](const auto& each) { return each.second.name == name; });
      if (isTaken || !isName(name)) return confirm(session, LeagueAction::FoundNameRefused);
      // The price is the last check, so a bad banner or name costs nothing.
      if (!pay(session, {.coin = PRICE})) return session.refuse();

      Leagues& all = changeLeagues(session.world);
      if (all.all.empty()) all.day = wallClock();
      // Numbers only count up here, so a new league doesn't get the number of a dissolved one,
      // which a late request may still name.
      League& league = all.all[++all.last];
      // The founder is the only officer and thereby the leader. nextLord lies one minute ahead, in
      // milliseconds.
      league = {.number = all.last,
                .name = name,
                .banner = banner,
                .officers = {session.player.id},
                .nextLord = wallClock() + MINUTE};
      belong(session, league, LeagueNews::Founded);
      announce(session.world, ChatText::FoundedLeague, {session.player, Piece::text(name)});
      tellLeague(session);
      confirm(session, LeagueAction::Found);
    }};

const AnswersLeague application{LeagueAction::Apply, [](Session& session, const msg::LeagueReqMsg& wish) {
                                  auto& all = changeLeagues(session.world).all;
                                  const auto league = all.find(numberOf(wish, 0));
                                  if (league == all.end()) notify(session, "这个同盟已经解散。");
                                  if (league == all.end() || leagueOf(session.world, session.player))
                                    return session.refuse();
                                  apply(session, league->second);
                                }};

const AnswersLeague anyLeague{
    LeagueAction::QuickJoin, [](Session& session, const msg::LeagueReqMsg&) {
      const World& world = session.world;
      if (leagueOf(world, session.player)) return session.refuse();
      // Takes the first league in this order that needs no consent, finds him welcome and has
      // room. The list is read-only, so the league is fetched again by its number to be changed.
      // If none fits, no application is left anywhere.
      for (const League* league : leaguesByRank(world))
        if (league->takesAnybody && isWelcome(world, *league, session.player) && !isFull(world, *league))
          return takeIn(session, changeLeagues(session.world).all.at(league->number));
      confirm(session, LeagueAction::QuickJoinFailed);
    }};

// The second test holds for whoever is in a league. apply() counts the same step for a player
// whose application still waits for an answer.
const GuideStep look{GuidActionId::LookAtLeague,
                     [](Player& player) { return hasFunction(player, "btn_tongmeng"); },
                     [](Player& player) { return player.allegiance.league > 0; }};

// ---- Out of it

void part(Session& session, League& league) {
  // Nothing is erased for a plain member, who isn't in this list. When a leader goes, the next
  // officer moves to the front: of 7, 9, 12 there remain 9, 12, and 9 leads.
  std::erase(league.officers, session.player.id);
  session.player.allegiance = {};
  session.player.today.contribution = 0;
  if (league.officers.empty()) {  // then he was the last
    // The key is copied because league.number lies inside the entry being erased. After this the
    // reference league is dead, so neither the lines below nor a caller may use it once part() has
    // run.
    changeLeagues(session.world).all.erase(int{league.number});
  } else {
    announce(session.world, league, ChatText::LeftLeague, {session.player});
    tellMembers(session.world, league, LeagueAction::Expel);
  }
  tellLeague(session);
  tellLeagues(session);
  confirm(session, LeagueAction::Quit);
}

const AnswersMember quit{
    LeagueAction::Quit, Post::Member, [](Session& session, League& league, const msg::LeagueReqMsg&) {
      const bool leads = postOf(league, session.player.id) == Post::Leader;
      const bool isFollowed = league.officers.size() > 1;
      // Without a deputy to follow him, a leaving leader would empty the list of officers, and
      // part() would dissolve the league under its other members. If he is alone he may go, and
      // the league ends with him.
      if (leads && !isFollowed && membersOf(session.world, league).size() > 1)
        return confirm(session, LeagueAction::QuitRefused);
      // Noted before part(), which may erase the league.
      note(league, LeagueNews::Left, session.player.name);
      if (leads && isFollowed) {
        // The successor stands second only until part() takes the leader out, so he is read before
        // that. known() must find him, as the result is used without a test.
        const Player& next = *session.world.known(league.officers[1]);
        note(league, LeagueNews::LeadsNow, next.name);
        announce(session.world, league, ChatText::Appointed, {next, Piece::text("盟主")});
      }
      part(session, league);
    }};

// ---- What officers do

const AnswersMember accept{LeagueAction::Accept, Post::Deputy,
                           [](Session& session, League& league, const msg::LeagueReqMsg& wish) {
                             // belong() strikes a player off the lists of all leagues when he
                             // joins one, so an applicant who has gone elsewhere meanwhile is
                             // refused here and not taken in twice.
                             if (!std::ranges::count(league.applicants, wish.userid(), &Visit::player))
                               return session.refuse();
                             if (isFull(session.world, league)) return refuseFull(session);
                             takeIn(session.world.session(wish.userid()), league);
                           }};

const AnswersMember refuse{LeagueAction::Refuse, Post::Deputy,
                           [](Session& session, League& league, const msg::LeagueReqMsg& wish) {
                             if (!std::ranges::count(league.applicants, wish.userid(), &Visit::player))
                               return session.refuse();
                             turnDown(session.world.session(wish.userid()), league);
                           }};

// Null stands for an unknown player as well as for one of another league, so callers need only one
// test.
const Player* memberOf(const World& world, const League& league, int64_t id) {
  const Player* player = world.known(id);
  return player && player->allegiance.league == league.number ? player : nullptr;
}

const AnswersMember appoint{
    LeagueAction::MakeViceLeader, Post::Leader,
    [](Session& session, League& league, const msg::LeagueReqMsg& wish) {
      const Player* member = memberOf(session.world, league, wish.userid());
      if (!member || postOf(league, member->id) != Post::Member) return session.refuse();
      // Added at the end, behind earlier deputies, which sets the order in which they follow the
      // leader. Whoever holds a post was refused above, so nobody is listed twice.
      league.officers.push_back(member->id);
      note(league, LeagueNews::Appointed, member->name);
      announce(session.world, league, ChatText::Appointed, {*member, Piece::text("副盟主")});
      tellMembers(session.world, league, LeagueAction::MakeViceLeader);
    }};

const AnswersMember expel{LeagueAction::Expel, Post::Deputy,
                          [](Session& session, League& league, const msg::LeagueReqMsg& wish) {
                            const Player* member = memberOf(session.world, league, wish.userid());
                            // The other's post must be lower: a deputy can expel plain members,
                            // but neither another deputy nor himself. The officer who expels stays
                            // in the list, so part() doesn't dissolve the league on this path.
                            if (!member || postOf(league, member->id) >= postOf(league, session.player.id))
                              return session.refuse();
                            note(league, LeagueNews::Expelled, member->name, {session.player.name});
                            part(session.world.session(member->id), league);
                          }};

const AnswersMember settings{LeagueAction::Settings, Post::Leader,
                             [](Session& session, League& league, const msg::LeagueReqMsg& wish) {
                               constexpr int MOST = 999;
                               constexpr size_t LONGEST_NOTICE = 20, LONGEST_INTRODUCTION = 60;
                               const int rank = numberOf(wish, 1), level = numberOf(wish, 2);
                               const std::string notice = textOf(wish, 0), introduction = textOf(wish, 1);
                               // Everything is checked before the first field is set, so a refused
                               // request changes nothing. Texts are measured by characters(), not
                               // by their bytes.
                               if (rank < 0 || rank > MOST || level < 0 || level > MOST ||
                                   characters(notice).size() > LONGEST_NOTICE ||
                                   characters(introduction).size() > LONGEST_INTRODUCTION)
                                 return session.refuse();
                               league.takesAnybody = numberOf(wish, 0) == 1;
                               league.needsRank = rank;
                               league.needsLevel = level;
                               league.notice = notice;
                               league.introduction = introduction;
                               tellMembers(session.world, league, LeagueAction::Settings);
                             }};

}  // namespace

// Callers must have made sure that the player is in no league, since that isn't tested here. The
// conditions and the room are checked before the guide step counts, so a failed attempt doesn't
// count.
void apply(Session& session, League& league) {
  if (!isWelcome(session.world, league, session.player))
    return confirm(session, LeagueAction::ConditionNotMet);
  if (isFull(session.world, league)) return refuseFull(session);
  countGuideStep(session, GuidActionId::LookAtLeague);
  if (league.takesAnybody) return takeIn(session, league);
  // Whoever asks again is not listed twice and the officers aren't told again, but he gets the
  // same confirmation.
  if (!std::ranges::count(league.applicants, session.player.id, &Visit::player)) {
    league.applicants.push_back({session.player.id, wallClock()});
    tellOfficers(session.world, league);
  }
  confirm(session, LeagueAction::Apply);
}

// Room isn't tested here, so callers ask isFull() first. belong() comes before the messages so
// that the newcomer is already a member when they go out.
void takeIn(Session& session, League& league) {
  belong(session, league, LeagueNews::Joined);
  announce(session.world, league, ChatText::JoinedLeague, {session.player});
  tellMembers(session.world, league, LeagueAction::Accept);
  confirm(session, LeagueAction::Joined);
}

void turnDown(Session& session, League& league) {
  // Only this league's list is touched; his applications elsewhere stay open.
  std::erase_if(league.applicants, [&](const Visit& one) { return one.player == session.player.id; });
  notify(session, "同盟" + league.name + "没有接受您的申请。");
  tellMembers(session.world, league, LeagueAction::Refuse);
}
