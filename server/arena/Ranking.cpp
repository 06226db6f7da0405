/*
 * Answers a request for the ranking by sorting the players by level, then experience, and sending
 * the first hundred with their leagues. Equal players keep the order in which the world lists
 * them.
 */
#include <algorithm>
#include <tuple>

#include "proto/Ask.h"
#include "proto/social.pb.h"
#include "server/Answers.h"
#include "server/league/League.h"

namespace {

constexpr size_t LISTED = 100;

const AnswersAsk ranking(Ask::Ranking, [](Session& session, const msg::IntReqMsg&) {
  std::vector<const Player*> players = session.world.everybody();
  std::ranges::stable_sort(players, [](const Player* a, const Player* b) {
    return std::tuple(a->level, a->exp) > std::tuple(b->level, b->exp);
  });
  msg::RankingListResMsg list;
  for (size_t i = 0; i < players.size(); ++i) {
    const Player& player = *players[i];
    // Passes over the rest but goes on looking for the asker: if he is 150th, he becomes row 101
    // with rank 150.
    if (i >= LISTED && player.id != session.player.id) continue;  // himself below the others
    msg::RankingObj& row = *list.add_list();
    row.set_userid(player.id);
    row.set_rank(static_cast<int>(i) + 1);
    row.set_name(player.name);
    row.set_level(player.level);
    const League* league = leagueOf(session.world, player);
    row.set_leaguename(league ? league->name : "");
  }
  session.send(list);
});

}  // namespace
