// Not kept: whole battles, a picture every tenth of a second or so.

#include "engine/scene/Stage.h"
#include "game/app/Tour.h"
#include "game/app/tour/Opponents.h"
#include "game/app/tour/Stories.h"
#include "game/battle/FightModel.h"
#include "game/ui/Modules.h"

namespace {

// Takes a picture after each step until the battle is over or there are most of them, then waits
// for the end without pictures. 160 pictures at 150 ms cover 24 seconds.
void watch(Tour& tour, const std::string& name, milliseconds step, int most) {
  tour.waitFor("the battle", [] { return stage().find("btn_jieguobutton") != nullptr; });
  // Holds the subscription for as long as this function runs, since the handler writes to a local.
  const Owner listener;
  bool isOver = false;
  on<BattleOver>(listener, [&](const BattleOver&) { isOver = true; });
  for (int i = 0; i < most && !isOver; ++i) {
    char number[8];
    // Three digits, so the pictures sort in their order: 009 comes before 010.
    std::snprintf(number, sizeof number, "%03d", i);
    tour.picture(name + "-" + number);
    tour.pass(step);
  }
  while (!isOver) tour.pass(100ms);
  tour.pass(3s);
  tour.picture(name + "-end");
  close(REWARD);
  close(BATTLE);
  tour.pass(1s);
}

void fight(Tour& tour, const std::string& name, int map, int point, milliseconds step = 150ms,
           int most = 160) {
  // The opponent has to be set before the line-up opens, which is shown for this battle.
  meet(map, point);
  open(ZHENGFA, FormationMode::BeforeBattle);
  tour.waitFor("the line-up", [] { return Tour::find("btn_kaishizdbutton") != nullptr; });
  tour.pass(1s);
  tour.picture(name + "-lineup");
  tour.tap("btn_kaishizdbutton");
  watch(tour, name, step, most);
}

const TourPart fights(18, [](Tour& tour) {
  tour.playAs("veteran");
  registerOnceBattle();
  // This battle starts without a line-up, so it is watched directly and not through fight.
  watch(tour, "first", 200ms, 160);
  // 240 pictures at 150 ms cover 36 seconds, for a longer battle than the usual 160 would show.
  fight(tour, "v1", 303, 20069, 150ms, 240);
  fight(tour, "v2", 302, 20048, 150ms, 200);
  tour.playAs("champion");
  fight(tour, "c1", 303, 20069, 150ms, 200);
});

}  // namespace
