// A first evening: somebody comes home, starts the game, and wins the whole first map, by taps alone. It
// tells what each stronghold has asked of him, and fails where the road is closed.

#include <cstdio>
#include <stdexcept>

#include "game/campaign/StorylinePointInfo.h"
#include "game/player/UserModel.h"
#include "tools/tour/Beginner.h"

namespace {

constexpr int FIRST_MAP = 301;

void makeAccount(Tour& tour) {
  tour.leaveGame();
  tour.tap("btn_zhuce");
  for (const char* field : {"txt_account", "txt_password", "txt_repeat"}) {
    tour.tap(field);
    tour.type(field == std::string_view("txt_account") ? "evening" : "taoyuan3");
  }
  tour.tap("btn_zhuce");
  tour.waitFor("the servers", there("btn_jinru"));
  tour.pass(100ms);
  tour.tap("btn_jinru");
  tour.waitFor("the role creation", there("img_skip"));
}

// Until he has won at the stronghold where he stands.
void winNext(Tour& tour, Beginner& player) {
  constexpr int PATIENCE = 150;  // taps
  const UserStorylineVo& progress = model<UserModel>().userStorylineVo;
  const int point = progress.storylineNowPointId;
  const Beginner::Diary before = player.diary();
  while (progress.storylineNowPointId == point) {
    player.act();
    if (player.diary().taps - before.taps > PATIENCE || player.diary().time - before.time > 30min)
      throw std::runtime_error("the road is closed before " + std::to_string(point) + ":" +
                               player.latestTaps());
  }
  const StorylinePointInfo* stronghold = table<StorylinePointInfo>().find(point);
  tell(std::to_string(point) + " " + (stronghold ? stronghold->pointName : ""), before, player.diary());
  constexpr int MILESTONE = 10;  // strongholds
  if (point % MILESTONE == 0) tour.picture("106-evening-at-" + std::to_string(point));
}

const TourPart evening(95, [](Tour& tour) {
  makeAccount(tour);
  Beginner player(tour);
  while (model<UserModel>().userStorylineVo.storylineMapId <= FIRST_MAP) winNext(tour, player);
  tour.picture("106-evening-is-won");
  tell("The first evening", {}, player.diary());
  std::printf("%d battles cost him more than a third of his soldiers\n", player.diary().hardBattles);
  std::printf("The first blow falls after %.1f minutes\n", minutes(player.diary().firstBlow.value_or(0ms)));
});

}  // namespace
