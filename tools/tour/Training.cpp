// The ladder of the training: its levels, a fight on the drill ground, the boss, and what gold buys there.

#include "engine/scene/Stage.h"
#include "game/battle/FightModel.h"
#include "game/net/Handles.h"
#include "game/training/TrainingModel.h"
#include "game/training/TrainingSceneInfo.h"
#include "game/ui/Alert.h"
#include "proto/Battle.h"
#include "proto/campaign.pb.h"
#include "tools/tour/Tour.h"

namespace {

constexpr Point OPPONENTS[] = {{274, 177}, {397, 244}, {414, 158}};  // in the middle of the screen

// The points are measured on a stage of the base size. Half of what the stage has beyond that is
// added, which keeps them right for a centred scene: with 100 more in width, x = 274 becomes 324.
void tapOn(Tour& tour, Point opponent) {
  tour.tapAt({opponent.x + (stage().width() - Stage::BASE_WIDTH) / 2,
              opponent.y + (stage().height() - Stage::BASE_HEIGHT) / 2});
}

// Only the question is pictured: the alert is taken away without an answer.
void buy(Tour& tour, std::string_view picture) {
  tour.tap("btn_goumaibutton");
  tour.pass(500ms);
  tour.picture(picture);
  removeAlert();
  tour.pass(500ms);
}

// As the server tells it when that point of that level is next; the sixth level is the boss.
msg::TrialResMsg ladder(int level, int point) {
  // The model must hold its levels before this is called, since pop_back() below needs at least
  // one id to have been written.
  const std::vector<int>& levels = model<TrainingModel>().chapterIds;
  msg::TrialResMsg state;
  state.set_level(model<TrainingModel>().trainingLv);
  for (const int id : levels) state.mutable_chapterids()->append(std::to_string(id) + ",");
  state.mutable_chapterids()->pop_back();
  state.set_bossnodeid(model<TrainingModel>().bossNodeId);
  state.set_energy(7);
  // The level counts from 0, so the number of levels itself stands for the boss: with five levels
  // that is 5. The chapter is then 0 and the point is not looked at. A higher level would read
  // past the end.
  const bool isBoss = level == std::ssize(levels);
  state.set_nowchapterid(isBoss ? 0 : levels[static_cast<size_t>(level)]);
  // Reads the chapter and the boss's point back from the state, so both must be set before. The
  // point is an unchecked index into the nodeIds of the chapter.
  state.set_nownodeid(isBoss ? state.bossnodeid()
                             : table<TrainingSceneInfo>().find(state.nowchapterid())->nodeIds[point]);
  return state;
}

void fight(Tour& tour) {
  tapOn(tour, OPPONENTS[0]);
  tour.waitFor("the line-up", there("btn_kaishizdbutton"));
  tour.pass(1s);
  tour.picture("203-against-an-opponent");
  tour.tap("btn_kaishizdbutton");
  tour.waitFor("the battle", there("btn_jieguobutton"));
  tour.pass(3s);
  tour.picture("203-a-fight-on-the-drill-ground");
  tour.tap("btn_jieguobutton");
  tour.waitFor("its end", there("btn_quedingbutton"));
  tour.pass(2s);
  tour.picture("203-what-a-fight-brings");
  // The number of confirmations is not fixed: the button is tapped whenever it is there, until the
  // battle has closed. The pause gives the game time to go on between two looks.
  while (isOpen(BATTLE)) {
    if (there("btn_quedingbutton")()) tour.tap("btn_quedingbutton");
    tour.pass(500ms);
  }
}

const TourPart training(63, [](Tour& tour) {
  tour.playAs("veteran");
  tour.visit(TRAINING_UI, "btn_kstgbutton", "203-levels-of-the-day");
  buy(tour, "203-energy-for-gold");
  tour.tap("btn_kstgbutton");
  tour.pass(500ms);
  tour.picture("203-who-may-pass-at-once");
  removeAlert();
  tour.pass(500ms);
  tour.tap("con_1");
  tour.waitFor("the drill ground", there("btn_xunlian2button"));
  tour.pass(3s);
  tour.picture("203-drill-ground");
  fight(tour);
  tour.pass(2s);
  tour.picture("203-after-the-first-fight");
  buy(tour, "203-more-energy");

  handle(ladder(0, 1));
  tour.pass(1s);
  // No second battle is fought; the event alone reports that one was left. It comes after the new
  // state because it takes the current point from the model.
  emit(BattleLeft{.battleType = BattleType::Training, .stronghold = model<TrainingModel>().nowNodeId});
  tour.pass(1s);
  close(GUID_HOIST);  // if the guide has shown more than a reminder
  tour.pass(1s);
  tour.picture("203-after-a-loss");
  tour.tap("btn_quedingbutton");
  handle(ladder(3, 0));
  tour.waitFor("the next level", there("btn_kstgbutton"));
  tour.pass(2s);
  tour.picture("203-the-next-level");
  handle(ladder(5, 0));
  tour.pass(1s);
  tour.picture("203-the-boss");
  // The boss's state again with only the passed mark added, so that the two pictures differ by
  // that alone.
  msg::TrialResMsg passed = ladder(5, 0);
  passed.set_passed(1);
  handle(passed);
  tour.pass(1s);
  tour.picture("203-all-is-passed");
  tour.tap("btn_quedingbutton");
  tour.waitFor("the city", [] { return isOpen(HOME); });
});

}  // namespace
