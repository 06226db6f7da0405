/*
 * Builds the scene of one challenge map: a fixed stretch of land, the bar along its top and a
 * reduced main interface. The map's points are put into InstanceDataMotor first, then lead marks
 * the one to be fought, and only then is the land added that shows them. Later changes come as
 * events: a change of the player's progress may lead back to the list of maps, a new list of map
 * values works out the next point again.
 */
#include "engine/scene/Sequence.h"
#include "game/award/RewardVo.h"
#include "game/campaign/ChallengeInstanceTopUIView.h"
#include "game/campaign/ChallengeList.h"
#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/ChallengeModel.h"
#include "game/campaign/ChallengePointInfo.h"
#include "game/campaign/InstanceMapView.h"
#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuideModel.h"
#include "game/main/MainUIView.h"
#include "game/ui/MainView.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/ScreenBorder.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"

namespace {

constexpr Point WINDOW{200, 60};  // this part of the land is shown, whatever the player does

const UserChallengeVo& progress() { return model<UserModel>().userChallengeVo; }

// A map of which no value is known does not count as done.
bool isDone(const ChallengeMapInfo& map) {
  const ChallengeMapValue* value = model<ChallengeModel>().getMapValue(map.mapId);
  return value && value->nowFightPointId == -1;
}

// To be fought next. Where a run is over the next one begins, if the day has one left.
int nextPoint(const ChallengeMapInfo& map) {
  const ChallengeMapValue* value = model<ChallengeModel>().getMapValue(map.mapId);
  // isDone is false without a value, so value is never null behind the &&.
  if (isDone(map) && value->remainFightTime <= 0) return -1;
  if (map.mapId == progress().challengeMapId) return progress().challengeNowPointId;
  // Reached for maps other than the one of the player's progress. A finished one with a try left
  // starts again at its first point, as does one without a value, so allPoint must not be empty.
  return value && !isDone(map) ? value->nowFightPointId : map.allPoint.front();
}

// Nobody else on the map can be fought.
void lead(int pointId) {
  // With -1 no point matches: all figures stay visible, but none can be clicked or speaks.
  // currentPointId is a plain field that emits nothing; listeners hear of the flags through set,
  // and only of those that really change.
  InstanceDataMotor& motor = model<InstanceDataMotor>();
  motor.currentPointId = pointId;
  for (const InstancePointData& point : motor.pointsData()) {
    motor.set(point.pointId, &InstancePointData::ifVisible, true);
    motor.set(point.pointId, &InstancePointData::ifClick, point.pointId == pointId);
    motor.set(point.pointId, &InstancePointData::ifShowPop, point.pointId == pointId);
  }
}

Sequence backToList(int mapId) {
  if (isOpen(REWARD)) co_await heard<RewardExit>();  // else he has taken it before the server told his place
  open(CHALLENGE_SELECT, mapId);
}

void followWin(const ChallengeMapInfo& map) {
  // A finished map gets -1 here and not nextPoint, which could already name the first point of
  // another run while the player is still being led back to the list.
  lead(isDone(map) ? -1 : nextPoint(map));
  if (isDone(map)) play(mainView(), backToList(map.mapId));
}

class ChallengeInstanceView : public Node {
 public:
  explicit ChallengeInstanceView(int mapId) : land_(showLand(mapId)) {
    // mapId must have a row in the table, as it is dereferenced unchecked here and in showLand.
    // The listeners below keep a reference to that row.
    const ChallengeMapInfo& map = *table<ChallengeMapInfo>().find(mapId);
    land_.draggable(false);
    land_.moveTo(WINDOW);
    buildScreenBorder(*this);
    add<MainUIView>(Hidden{"con_upIcon", "con_userInfo", "btn_wujiangliezhuan", "btn_tiaozhan", "btn_guanqia",
                           "btn_jiangli"});
    add<ChallengeInstanceTopUIView>();
    on<UserChallengeDataChange>([&map](auto&) { followWin(map); });
    on<MapValueDataChange>([this, &map](auto&) {
      lead(nextPoint(map));
      teach();
    });
    keepListed(*this);
    teach();
  }

 private:
  InstanceMapView& showLand(int mapId) {
    const ChallengeMapInfo& map = *table<ChallengeMapInfo>().find(mapId);
    // holdMap leaves every flag false and the current point at -1, so lead has to come after it.
    holdMap<ChallengePointInfo>(BattleType::Challenge, map);
    lead(nextPoint(map));
    return add<InstanceMapView>();
  }

  void teach() {
    constexpr int LESSON = GuidActionId::OpenChallenges;
    const InstanceDataMotor& motor = model<InstanceDataMotor>();
    // Null when the map is finished, as -1 names no point; then there is no bubble to point the
    // lesson at.
    const InstancePointData* next = motor.getPointData(motor.currentPointId);
    if (next && model<GuideModel>().isRunning(LESSON))
      openGuid(*this, land_.callOf(next->pointId), lang("guidtiaozhan2"), LESSON);
  }

  InstanceMapView& land_;
};

const ModuleSpec challenge = module<ChallengeInstanceView>(
    CHALLENGE, {.form = Form::Scene,
                .layouts = MainUIView::getLoadUIResList({"UIInstanceEnemyInfo", "UIFightPass2",
                                                         "UIChallengeTop", "UIChallengeInstanceAwardShow"}),
                .takes = from<int>(isMap<ChallengeMapInfo>),
                .optional = from<int>(landOf<ChallengeMapInfo>),
                .loadsBehind = LoadsBehind::BattleLoading,
                .music = "tiaozhan"});

}  // namespace
