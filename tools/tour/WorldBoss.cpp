// Everybody against Lü Bu.

#include "engine/platform/Time.h"
#include "engine/scene/Stage.h"
#include "game/core/ServerTime.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/training/WorldBossModel.h"
#include "game/ui/Modules.h"
#include "proto/contest.pb.h"
#include "tools/tour/Tour.h"

namespace {

void tellBoss(int soldiers, int64_t next = 0) {
  msg::WorldBossHpResMsg boss;
  boss.set_bossmaxhp(2'500'000);
  boss.set_bossnowhp(soldiers);
  boss.set_level(25);
  // For 0 the field stays unset. Only the call for the boss without soldiers gives a time.
  if (next) boss.set_next(next);
  handle(boss);
}

void tellOwn(int damage, int cheers, int attempts, int64_t pause) {
  msg::WorldBossUserResMsg own;
  own.set_damage(damage);
  own.set_goldbuffcount(cheers);
  own.set_times(attempts);
  // The pause comes in as a length but is sent as the server time at which it ends; without a
  // pause 0 is sent.
  own.set_cd(pause ? serverTime() + pause : 0);
  handle(own);
}

void tellRanking() {
  // The empty name, second in the list, keeps the place for the player; his own name is put in
  // below.
  constexpr const char* NAMES[] = {"江东小霸王", "", "长坂坡之狼", "云中鹤", "小乔流水", "踏雪无痕", "卧龙"};
  msg::WorldBossRankResMsg ranking;
  for (const std::string name : NAMES) {
    msg::WorldBossPlayerRankItem& row = *ranking.add_players();
    row.set_id(ranking.players_size());
    row.set_name(name.empty() ? user().name : name);
    row.set_damage(275'000 - 40'567 * row.id());
  }
  handle(ranking);
}

const TourPart worldBoss(65, [](Tour& tour) {
  tour.playAs("challenger");
  tour.visit(WORLD_BOSS, "btn_kstzbutton", "207-lu-bu-has-come");
  show(tour, "btn_ybgwbutton", "207-a-cheer-for-gold");
  tour.tap("btn_quxiaobutton");
  tour.tap("btn_kstzbutton");
  tour.waitFor("the line-up", there("btn_kaishizdbutton"));
  tour.pass(1s);
  tour.picture("207-lining-up-against-him");
  tour.tap("btn_kaishizdbutton");
  tour.waitFor("the battle", [] { return isOpen(BATTLE); });
  tour.pass(6s);
  tour.picture("207-a-fight-against-him");
  // Each look first lets two seconds pass, so the fight runs on between the checks.
  tour.waitFor("its end", [&] {
    tour.pass(2s);
    return Tour::find("btn_quedingbutton") != nullptr;
  });
  tour.pass(2s);
  tour.picture("207-what-it-brings");
  tour.tap("btn_quedingbutton");
  tour.pass(1s);
  tour.picture("207-the-pause");
  // This price and the next are only shown; both are declined, so neither the pause nor the
  // attempts change by them.
  show(tour, "btn_kstzbutton", "207-the-end-of-the-pause-for-gold");
  tour.tap("btn_quxiaobutton");
  show(tour, "btn_goumaibutton", "207-another-attempt-for-gold");
  tour.tap("btn_quxiaobutton");

  // From here the state is told, not fought for: five cheers, two attempts, no pause, and
  // 1,234,567 of 2,500,000 soldiers, a little under half.
  tellRanking();
  tellOwn(234'567, 5, 2, 0);
  tellBoss(1'234'567);
  tour.pass(300ms);
  tour.picture("207-five-cheers");
  show(tour, "img_bx", "207-what-it-would-bring");
  tour.tapAt({400, 250});
  // A quick pull of 35 downwards folds the ranking; the same pull upwards after the picture opens
  // it again.
  tour.drag({610, 165}, {610, 200}, 60ms);
  tour.pass(1s);
  tour.picture("207-ranking-folded");
  tour.drag({610, 165}, {610, 130}, 60ms);
  tellBoss(120'000);
  tour.pass(800ms);
  tour.picture("207-few-are-left");
  // The time is counted from the server's present one, so the wait on the picture is about the
  // same whenever the tour runs.
  tellBoss(0, serverTime() + 3 * HOUR + 5 * MINUTE);
  tour.pass(2s);
  tour.picture("207-he-is-driven-off");
  show(tour, "btn_kstzbutton", "207-nobody-to-fight");
  tour.tap("btn_quedingbutton");
});

}  // namespace
