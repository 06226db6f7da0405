#include "game/campaign/AfterWin.h"

#include <algorithm>

#include "game/campaign/InstanceDataMotor.h"
#include "game/campaign/InstancePanels.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroExtractModel.h"
#include "game/main/MainButtons.h"
#include "game/player/UserModel.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"

namespace {

constexpr int SECOND_POINT = 20002;  // where the player stands after his first battle, and needs a hero

const UserStorylineVo& progress() { return model<UserModel>().userStorylineVo; }

int currentPoint() {
  const bool isHere = model<InstanceDataMotor>().mapData().mapId == progress().storylineMapId;
  return isHere && progress().storylineNowPointId ? progress().storylineNowPointId : -1;
}

bool shows(int mapId) {
  const InstanceMapData& map = model<InstanceDataMotor>().mapData();
  return isOpen(STORYLINE) && map.battleType == BattleType::Storyline && map.mapId == mapId;
}

// What the win has brought comes first: a reward that waits to be taken, and the level that it may raise.
Sequence tellStory(int id) {
  if (!id) co_return;
  co_await pause(1ms);           // both come right after
  co_await untilClosed(BATTLE);  // the next one, when the server was slow to tell of the win
  co_await untilClosed(REWARD);
  const Ref<Node> lock = lockStage(mainView());  // nobody marches off meanwhile
  co_await pause(1ms);
  co_await untilClosed(LEVEL_UP);
  lock->remove();
  open(STORY_DIALOGUE, id);
  co_await untilClosed(STORY_DIALOGUE);
}

// Whoever comes back over a broken line is told all that is open, also what his win has opened and its story
// has still to bring.
struct KnownFunctions : Model {
  KnownFunctions() {
    on<UserLoginDataOk>([this](auto&) {
      if (model<UserModel>().logins == 1) ids = user().openMainIconButtonIds;
    });
  }
  std::vector<int> ids;
};

bool add(std::vector<int>& ids, int id) {  // false: it is there already
  if (std::ranges::count(ids, id)) return false;
  ids.push_back(id);
  return true;
}

Sequence openFunctions(std::vector<int> ids) {
  for (const int id : ids) {
    const bool isOpening = add(model<UserModel>().userVo.openMainIconButtonIds, id);
    if (!add(model<KnownFunctions>().ids, id) && !isOpening) continue;
    if (const auto* button = table<MainIconButtonInfo>().find(id)) co_await announced(*button);
  }
}

Wait<> searched() {
  return Wait<>([](const Owner& wait, const std::function<void()>& go) {
    on<GetHeroSuccess>(wait, [go](auto&) { go(); });
    on<GuidListChanged>(wait, [go](auto&) { go(); });  // an answer that was lost is told by the next login
  });
}

// The guide leads there, and the way goes on when the player has found somebody, be it for gold where the
// guide means coins. A player without that task is taken there.
Sequence searchFirstHero() {
  const GuideModel& guide = model<GuideModel>();
  if (!guide.isRunning(GuidActionId::FirstSearch)) open(HERO_EXTRACT);
  while (guide.isRunning(GuidActionId::FirstSearch) && !guide.isSomebodyNew) co_await searched();
  co_await untilClosed(HERO_EXTRACT);
}

// From now on the way leads elsewhere, though the map shows it later.
void leaveWonPoint(int pointId) {
  InstanceDataMotor& motor = model<InstanceDataMotor>();
  motor.set(pointId, &InstancePointData::ifShowPop, false);
  motor.currentPointId = currentPoint();
}

void openPoints() {
  showProgress();
  emit(MoveToCurrentNowPoint{model<InstanceDataMotor>().currentPointId});
}

// The player has won at the point where he stood: its story, the functions of the main screen that it opens,
// the next points, a second story, and the way to the next map.
Sequence followWin(UserStorylineDataChange change) {
  const StorylinePointInfo* won = table<StorylinePointInfo>().find(change.oldPointId);
  if (!won) co_return;
  const bool isFirst = progress().storylineNowPointId == SECOND_POINT;
  const bool leadsAway =
      change.oldMapId != progress().storylineMapId || !progress().storylineNowPointId;  // or there is no more

  if (shows(change.oldMapId)) leaveWonPoint(won->pointId);
  co_await tellStory(won->triggerMovieId);
  co_await openFunctions(won->openFunctionId);
  if (isFirst) {
    emit(StorylinePointFinish{});
    co_await searchFirstHero();
  }
  if (shows(change.oldMapId)) openPoints();
  co_await tellStory(won->nextMovieId);
  if (leadsAway && shows(change.oldMapId)) openFinishPanel();
  if (!isFirst) emit(StorylinePointFinish{});
}

// After each fight some servers tell where the player stands: only a new place is won.
void follow(const UserStorylineDataChange& change) {
  const bool isWin =
      change.oldMapId != progress().storylineMapId || change.oldPointId != progress().storylineNowPointId;
  if (isWin)
    play(mainView(), followWin(change));
  else if (shows(change.oldMapId))
    showProgress();
}

}  // namespace

void showProgress() {
  InstanceDataMotor& motor = model<InstanceDataMotor>();
  const int map = motor.mapData().mapId;
  motor.currentPointId = currentPoint();
  for (const InstancePointData& point : motor.pointsData()) {
    const int id = point.pointId;
    motor.set(id, &InstancePointData::ifVisible, progress().checkIfOpenPoint(map, id));
    motor.set(id, &InstancePointData::ifClick, progress().checkIfCanBattlePoint(map, id));
    motor.set(id, &InstancePointData::ifShowPop, id == motor.currentPointId);
  }
}

void followWins() {
  model<KnownFunctions>();
  mainView().on<UserStorylineDataChange>(follow);
}
