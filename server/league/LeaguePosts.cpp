/*
 * Carries out what members wish within their league: settling requests, appointing, expelling,
 * leaving and changing the settings. Where a wish names a player, he is looked up among the
 * league's applicants or members before anything changes. Requests end in takeIn or turnDown;
 * whoever goes, by his own will or not, goes through part, which also dissolves a league left
 * without officers.
 */
#include <algorithm>

#include "engine/Unicode.h"
#include "proto/Ask.h"
#include "server/Welcome.h"
#include "server/league/LeagueAnswers.h"

namespace {

bool hasApplied(const League& league, int64_t player) {
  return std::ranges::count(league.applicants, player, &Visit::player) > 0;
}

// takeIn would take in whoever is named, hence the first check. Rank and level are not looked at
// again, so officers may take one who no longer meets them; if the league is full, he stays on the
// list.
void accept(Session& session, League& league, const msg::LeagueReqMsg& wish) {
  if (!hasApplied(league, wish.userid())) return session.refuse();
  if (isFull(session.world, league)) return refuseLeague(session, LeagueRefusal::Full);
  takeIn(session.world.session(wish.userid()), league);
}

void refuse(Session& session, League& league, const msg::LeagueReqMsg& wish) {
  if (!hasApplied(league, wish.userid())) return session.refuse();
  turnDown(session.world.session(wish.userid()), league);
}

// Null: he is none.
const Player* memberOf(const World& world, const League& league, int64_t id) {
  const Player* player = world.known(id);
  return player && player->allegiance.league == league.number ? player : nullptr;
}

void appoint(Session& session, League& league, const msg::LeagueReqMsg& wish) {
  const Player* member = memberOf(session.world, league, wish.userid());
  if (!member || postOf(league, member->id) != Post::Member) return session.refuse();
  // Deputies stand in the order of their appointment, which quit goes by when a leader leaves.
  league.officers.push_back(member->id);
  note(league, LeagueNews::Appointed, member->name);
  announce(session.world, league, ChatText::Appointed, {*member, Piece::text("副盟主")});
  writeIfAway(session.world.session(member->id), "出任副盟主",
              "主公，同盟「" + league.name + "」的盟主请您出任副盟主。今后谁来加入、谁该离开，您也能做主。");
  tellMembers(session.world, league, LeagueAction::MakeViceLeader);
}

void expel(Session& session, League& league, const msg::LeagueReqMsg& wish) {
  const Player* member = memberOf(session.world, league, wish.userid());
  // Only someone of a lower post can be expelled: a deputy expels plain members, a leader deputies
  // too, and nobody himself.
  if (!member || postOf(league, member->id) >= postOf(league, session.player.id)) return session.refuse();
  note(league, LeagueNews::Expelled, member->name, {session.player.name});
  Session& expelled = session.world.session(member->id);
  // The league outlives this, since whoever expels is an officer and stays; its name can still be
  // used below.
  part(expelled, league);
  writeIfAway(expelled, "离开同盟",
              "主公，您已不再是同盟「" + league.name + "」的成员，在那里的贡献也随之清零。不妨另选一家。");
}

// His first deputy follows a leader.
void quit(Session& session, League& league, const msg::LeagueReqMsg&) {
  const bool leads = postOf(league, session.player.id) == Post::Leader;
  const bool isFollowed = league.officers.size() > 1;
  // A leader without deputies must appoint one before he leaves the others; alone he may go, and
  // the league ends with him.
  if (leads && !isFollowed && membersOf(session.world, league).size() > 1)
    return confirm(session, LeagueAction::QuitRefused);
  note(league, LeagueNews::Left, session.player.name);
  if (leads && isFollowed) {
    // He is second now and moves to the front when part removes the leader.
    const Player& next = *session.world.known(league.officers[1]);
    note(league, LeagueNews::LeadsNow, next.name);
    announce(session.world, league, ChatText::Appointed, {next, Piece::text("盟主")});
    writeIfAway(session.world.session(next.id), "出任盟主",
                "主公，" + session.player.name + "离开了同盟「" + league.name +
                    "」，如今由您出任盟主。今后同盟里的事，都听您的。");
  }
  part(session, league);
}

// Each has a place of its own on the screen, which a text of many short lines would leave.
std::string inOneParagraph(std::string text) {
  std::ranges::replace_if(
      text, [](char each) { return each == '\n' || each == '\r'; }, ' ');
  return text;
}

void setUp(Session& session, League& league, const msg::LeagueReqMsg& wish) {
  constexpr int MOST = 999;
  constexpr size_t LONGEST_NOTICE = 20, LONGEST_INTRODUCTION = 60;  // characters
  const int rank = numberOf(wish, 1), level = numberOf(wish, 2);
  const std::string notice = inOneParagraph(textOf(wish, 0));
  const std::string introduction = inOneParagraph(textOf(wish, 1));
  // Everything is checked before anything is set, so a refused wish changes nothing. clamp gives
  // back the same value only from 0 to 999.
  if (std::clamp(rank, 0, MOST) != rank || std::clamp(level, 0, MOST) != level ||
      characters(notice).size() > LONGEST_NOTICE || characters(introduction).size() > LONGEST_INTRODUCTION)
    return session.refuse();
  league.takesAnybody = numberOf(wish, 0) == 1;
  league.needsRank = rank;
  league.needsLevel = level;
  league.notice = notice;
  league.introduction = introduction;
  tellMembers(session.world, league, LeagueAction::Settings);
}

// The post is the least that is needed: a leader can quit too.
const AnswersLeague answers[] = {{LeagueAction::Accept, Post::Deputy, accept},
                                 {LeagueAction::Refuse, Post::Deputy, refuse},
                                 {LeagueAction::MakeViceLeader, Post::Leader, appoint},
                                 {LeagueAction::Expel, Post::Deputy, expel},
                                 {LeagueAction::Quit, Post::Member, quit},
                                 {LeagueAction::Settings, Post::Leader, setUp}};

}  // namespace

// When the last officer goes, no member may be left: quit refuses that, and giveWay is for leaders
// who are alone. The league is gone afterwards, and callers must not touch it.
void part(Session& session, League& league) {
  std::erase(league.officers, session.player.id);
  session.player.allegiance = {};
  session.player.today.contribution = 0;
  session.player.leagueSignUp = {};
  if (league.officers.empty()) {  // then he was the last, and nobody will answer any more
    while (!league.applicants.empty())
      turnDown(session.world.session(league.applicants.front().player), league);
    // The number is copied, because the league that holds it goes with the erase.
    changeLeagues(session.world).all.erase(int{league.number});
  } else {
    announce(session.world, league, ChatText::LeftLeague, {session.player});
    tellMembers(session.world, league, LeagueAction::Expel);
  }
  tellLeague(session);
  tellLeagues(session);
  confirm(session, LeagueAction::Quit);
}
