/*
 * Checks that the ranking panel asks the server for its list and shows rank, name and league from
 * the answer.
 */
#include <gmock/gmock.h>

#include "engine/controls/AnyList.h"
#include "game/ui/Modules.h"
#include "proto/social.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

using RankingScreen = PlayedScreen;

TEST_F(RankingScreen, listsWhoeverTheServerNames) {
  open(RANK_LIST);
  EXPECT_THAT(sent(), ElementsAre("3 08 33"));
  msg::RankingListResMsg ranking;
  for (int rank = 1; rank <= 101; ++rank) {
    msg::RankingObj& player = *ranking.add_list();
    player.set_userid(rank);
    // The last row is number 101 but has rank 437, so a rank counted from the rows would be
    // noticed.
    player.set_rank(rank <= 100 ? rank : 437);
    player.set_name(rank <= 100 ? "主公" : "赵云");
    player.set_level(5);
    player.set_leaguename(rank <= 100 ? "桃园" : "");
  }
  answer(ranking);
  ASSERT_TRUE(comes("btn_rank1"));
  auto& list = dynamic_cast<AnyList&>(find("btn_rank1")->parent()->find("con_1")->child(0));
  EXPECT_EQ(list.count(), 101);
  // Rows count from 0: 100 is the last of 101.
  list.scrollToRow(100);
  stage.pass(100ms);
  EXPECT_TRUE(reads("437") && reads("赵云") && reads("无"));
}
