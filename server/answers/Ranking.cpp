/*
 * Sends the hundred foremost of all players, ordered by level and then by experience, with those
 * who are equal staying in the order of everybody().
 */
#include <algorithm>
#include <tuple>

#include "proto/Ask.h"
#include "proto/social.pb.h"
#include "server/Answers.h"

namespace {

const AnswersAsk ranking(Ask::Ranking, [](Session& session, const msg::IntReqMsg&) {
  constexpr size_t LISTED = 100;
  std::vector<const Player*> players = session.world.everybody();
  std::ranges::stable_sort(players, [](const Player* a, const Player* b) {
    return std::tuple(a->level, a->exp) > std::tuple(b->level, b->exp);
  });
  if (players.size() > LISTED) players.resize(LISTED);
  msg::RankingListResMsg list;
  for (const Player* player : players) {
    msg::RankingObj& row = *list.add_list();
    row.set_userid(player->id);
    // The row has already been added, so the size of the list is its rank, starting at 1.
    row.set_rank(list.list_size());
    row.set_name(player->name);
    row.set_level(player->level);
    row.set_leaguename("");
  }
  session.send(list);
});

}  // namespace
