/*
 * Replaces the whole ranking with the server's answer and sorts it by rank, equal ranks staying in
 * the order they came. The event follows last, when the list is complete.
 */
#include <algorithm>

#include "game/arena/RankListModel.h"
#include "game/net/Handles.h"
#include "proto/social.pb.h"

namespace {

const Handles<msg::RankingListResMsg> ranking{[](const msg::RankingListResMsg& message) {
  std::vector<RankListVo>& ranks = model<RankListModel>().rankList;
  ranks.clear();
  for (const msg::RankingObj& player : message.list())
    ranks.push_back({player.userid(), player.rank(), player.name(), player.level(), player.leaguename()});
  std::ranges::stable_sort(ranks, {}, &RankListVo::rank);
  emit(RankListDataChange{});
}};

}  // namespace
