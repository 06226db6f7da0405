// The ladder of the arena, what its panels tell, and who is the strongest of all.

#include "engine/platform/Time.h"
#include "engine/scene/Stage.h"
#include "game/arena/ArenaModel.h"
#include "game/core/ServerTime.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/contest.pb.h"
#include "proto/social.pb.h"
#include "tools/tour/Tour.h"

namespace {

// The sex is "m" or "w", the letters that the battle data of these tours use too.
struct Lord {
  const char *name, *sex;
};
// The order counts: ladder() gives the first seven to the rivals and the eighth to the leader, and
// the ranking reads the table backwards, so the same lord leads both.
constexpr Lord LORDS[] = {{"云中鹤", "m"},     {"小乔流水", "w"}, {"霸王", "m"}, {"踏雪无痕", "m"},
                          {"长坂坡之狼", "m"}, {"貂蝉", "w"},     {"卧龙", "m"}, {"江东小霸王", "m"}};

// The message goes through the handlers first and then to Questions, together with the socket's
// latest().
void hear(const Message& message) {
  handle(message);
  model<Questions>().hear(&message, model<GameSocket>().latest());
}

// Strength falls with the rank: rank 1 gets level 36, power 51700 and first value 1395; rank 32
// gets 36 - 32 / 8 = 32, 42400 and 1240.
msg::RankObject lord(int rank, int64_t id, const std::string& name, const std::string& sex) {
  msg::RankObject lord;
  lord.set_userid(id);
  lord.set_rank(rank);
  lord.set_name(name);
  lord.set_sex(sex);
  lord.set_level(36 - rank / 8);
  lord.set_combatpower(52'000 - 300 * rank);
  lord.set_firstvalue(1'400 - 5 * rank);
  return lord;
}

void addLog(msg::ArenaResMsg& state, int type, int result, int change, int64_t age) {
  msg::ArenaLogResMsg& log = *state.add_logs();
  // The new log is counted already, so the first one gets 501 and LORDS[1]. The remainder by 7
  // keeps LORDS[7], the leader, out of the reports.
  log.set_reportid(500 + state.logs_size());
  log.set_relatedname(LORDS[state.logs_size() % 7].name);
  log.set_type(type);
  log.set_result(result);
  log.set_rankchange(change);
  log.set_createtime(serverTime() - age);
}

msg::ArenaResMsg ladder() {
  // Distances from the player's own place: 32 - 20 = 12, then 17, 22, 25, 28, 30 and 31.
  constexpr int RANK = 32, ABOVE[] = {20, 15, 10, 7, 4, 2, 1};
  msg::ArenaResMsg state;
  *state.add_ranklist() = lord(RANK, user().userId, user().name, user().sex);
  for (int i = 0; const int places : ABOVE) {
    *state.add_ranklist() = lord(RANK - places, 20'000 + i, LORDS[i].name, LORDS[i].sex);
    ++i;
  }
  *state.mutable_firstone() = lord(1, 30'000, LORDS[7].name, LORDS[7].sex);
  state.set_leavetimes(4);
  state.set_coin("85000");
  state.set_prestige("420");
  addLog(state, ArenaLogVo::ATTACKED, 1, 4, 12 * MINUTE);
  addLog(state, ArenaLogVo::WAS_ATTACKED, 1, 2, 3 * HOUR);
  addLog(state, ArenaLogVo::WAS_ATTACKED, 0, 0, DAY + HOUR);
  addLog(state, ArenaLogVo::ATTACKED, 2, 0, 2 * DAY);
  return state;
}

msg::LatelyAwardsMsg awards(const std::vector<int>& ranks) {
  msg::LatelyAwardsMsg awards;
  // The date is a plain number counted down from the newest day. It starts on a 24th, so more than
  // 24 ranks would run out of the month.
  for (int date = 20261224; const int rank : ranks) {
    msg::LateLyAward& award = *awards.add_awards();
    award.set_rank(rank);
    award.set_date(date--);
  }
  return awards;
}

const TourPart arena(62, [](Tour& tour) {
  tour.goOnAs("veteran");
  const msg::ArenaResMsg state = ladder();
  open(ARENA);
  hear(state);
  tour.waitFor("the arena", there("con_down"));
  tour.breathe();
  hear(state);  // over what the server has said
  tour.pass(3s);
  tour.picture("202-arena");
  // 31 is also the rank of the nearest rival, 32 - 1.
  show(tour, "31", "202-somebody-to-challenge");
  tour.tap("btn_cancel");
  show(tour, "btn_tzjlbutton", "202-fights-won-lost-and-drawn");
  tour.tap("btn_guanbibutton");
  show(tour, "btn_awardbutton", "202-what-ranks-bring");
  tour.tap("btn_guanbibutton");

  // The newest day comes first: here it has rank 32, in the next list it has 0 and the ranks
  // belong to older days.
  hear(awards({32, 0, 34, 0, 0, 0, 0}));
  show(tour, "btn_award", "202-award-of-today");
  hear(awards({0, 30, 0, 34, 40, 0, 51}));
  tour.pass(300ms);
  tour.picture("202-awards-of-older-days");
  tour.tap("btn_close");

  msg::ArenaResMsg pause;
  pause.set_leavetimes(3);
  pause.set_coin("85000");
  pause.set_prestige("420");
  // A moment and not a length of time, hence the server's time is added.
  pause.set_cd(serverTime() + 4 * MINUTE);
  hear(pause);
  tour.pass(300ms);
  tour.picture("202-arena-with-a-pause");
  show(tour, "31", "202-what-the-pause-costs");
  tour.tap("btn_quxiaobutton");
  open(HOME);
  tour.waitFor("the city", there("btn_chat"));

  open(RANK_LIST);
  msg::RankingListResMsg ranking;
  for (int rank = 1; rank <= 9; ++rank) {
    msg::RankingObj& player = *ranking.add_list();
    player.set_userid(rank);
    // Ranks 1 to 8 take LORDS[7] down to LORDS[0]. The ninth entry is the player, far below at
    // 212, and the same test keeps the index from becoming -1.
    player.set_rank(rank < 9 ? rank : 212);
    player.set_name(rank < 9 ? LORDS[8 - rank].name : user().name);
    player.set_level(46 - rank);
    player.set_leaguename(rank % 3 ? "桃园" : "");
  }
  tour.waitFor("the ranking", there("btn_rank1"));
  tour.breathe();
  hear(ranking);
  tour.pass(500ms);
  tour.picture("202-ranking");
  tour.leave(RANK_LIST.name);
});

}  // namespace
