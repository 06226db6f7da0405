#include "game/campaign/InstanceModel.h"

#include <utility>

#include "engine/scene/Sequence.h"
#include "game/battle/FightModel.h"
#include "game/campaign/ChallengeModel.h"
#include "game/campaign/StorylineMapInfo.h"
#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/core/Settings.h"
#include "game/formation/LineUpDraft.h"
#include "game/net/Login.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/training/WorldBossModel.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "game/ui/SmallPanel.h"
#include "game/ui/TellAbove.h"
#include "proto/Battle.h"

namespace {

// What a win leaves as it is the server leaves out. Without a word of the map that was fought, the player is
// led on where he stands.
void applyChallenge(const msg::NextNodesResMsg& next) {
  const bool isTold = next.has_rechapterid();
  const int map = isTold ? next.rechapterid() : next.chapterid();
  const ChallengeMapValue* known = model<ChallengeModel>().getMapValue(map);
  ChallengeMapValue fought = known ? *known : ChallengeMapValue();
  if (!isTold) fought.nowFightPointId = next.nodeid();
  if (isTold && next.has_renodeid()) fought.nowFightPointId = next.renodeid();
  if (isTold && next.has_lefttimes()) fought.remainFightTime = next.lefttimes();
  model<UserModel>().userChallengeVo.updateData(next.chapterid(), next.nodeid(), map, fought.nowFightPointId,
                                                fought.remainFightTime,
                                                next.has_morale() ? next.morale() : -1);
}

// Against whom the player lines up, and has fought as soon as he asks for it. All others wait until he has
// seen the end.
bool isDecidedAtOnce(int battleType) {
  return battleType == BattleType::Training || battleType == BattleType::WorldBoss ||
         battleType == BattleType::BoardPoint;
}

// Where players meet, a box mostly tells why, such as that the ranks have changed.
Sequence tellRefusal() {
  co_await pause(100ms);
  if (!isAlertOpen()) openSmallPanel(lang("rivalRefused"));
}

}  // namespace

void InstanceModel::applyNextNodes() {
  const auto next = std::exchange(nextNodes, {});
  if (!next) return;
  if (next->battletype() == BattleType::Storyline) {
    const auto [map, point] = storylinePlaceOf(next->chapterid(), next->nodeid());
    model<UserModel>().userStorylineVo.updateData(map, point, Cell(next->currentlyids()));
  }
  if (next->battletype() == BattleType::Challenge) applyChallenge(*next);
}

void sendBattle(int battleType, const std::vector<int>& params, int64_t rival, const LineUpDraft* changed) {
  if (waiting<BattleRequest>())  // the next one's refusal would tell how that ends
    return tellAbove(lang("battleUnderWay"));
  msg::BattleReqMsg battle;
  battle.set_battletype(battleType);
  battle.mutable_battleparams()->Add(params.begin(), params.end());
  if (rival) battle.set_relateduid(rival);
  if (changed) changed->addTo(battle);
  ask(mainView(), BattleRequest{std::move(battle), model<FormationModel>().fight}, [battleType](Ending how) {
    if (how == Ending::Lost && isDecidedAtOnce(battleType))
      close(ZHENGFA);  // whoever stands there may be beaten
    if (how != Ending::Refused || isTold(how)) return;
    if (isBetweenPlayers(battleType)) return void(play(mainView(), tellRefusal()));
    // When the boss has been driven off, his room says so.
    if (battleType == BattleType::WorldBoss && model<WorldBossModel>().bossNowHp <= 0) return;
    close(ZHENGFA);  // midnight has brought others, or somebody was quicker
    openSmallPanel(lang("battleRefused"));
  });
}

bool playsForTesting() {
  const auto account = savedVar<std::string>("debugOpenId", "");
  return !account.empty() && account == ticket().openId;
}

void sendTestBattle() { sendBattle(-1, {222}); }
