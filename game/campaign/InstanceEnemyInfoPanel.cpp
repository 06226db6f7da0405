/*
 * Shows what awaits the player at a point of a storyline or challenge map and lets him act on it.
 * enableOf works out how the point stands to him, fightAt packs this with the enemies and the
 * battlefield into a Fight, and the panel shows the awards or the missing level accordingly. The
 * button he taps passes that same Fight to begin, which stores it for the formation module. Which
 * tables are read depends on the battle type held in InstanceDataMotor, so a map must have been
 * put there first.
 */
#include "game/campaign/InstanceEnemyInfoPanel.h"

#include <array>

#include "game/award/AwardImageListUI.h"
#include "game/battle/FightModel.h"
#include "game/campaign/BattleReportModel.h"
#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/ChallengeModel.h"
#include "game/campaign/ChallengePointInfo.h"
#include "game/campaign/PointEnemies.h"
#include "game/campaign/StorylineMapInfo.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/core/Language.h"
#include "game/main/MainButtons.h"
#include "game/player/UserModel.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/Modules.h"
#include "game/ui/NameColor.h"
#include "game/ui/Placing.h"
#include "game/ui/PopUpLayer.h"
#include "game/ui/SmallPanel.h"
#include "game/ui/View.h"
#include "proto/Battle.h"
#include "proto/Strongholds.h"

namespace {

bool isStoryline() { return model<InstanceDataMotor>().mapData().battleType == BattleType::Storyline; }

template <class Row>
std::vector<FormationVo> enemiesOf(int pointId) {
  std::vector<FormationVo> enemies;
  // Seats are counted from 1 in the result: seat 0 becomes 1. An unknown point yields no enemies.
  if (const Row* row = table<Row>().find(pointId))
    for (const PointEnemy& enemy : enemiesAt(*row, user().level))
      enemies.push_back({enemy.hero.heroId, enemy.seat + 1, enemy.soldiers, enemy.anger});
  return enemies;
}

template <class Map>
std::string fieldOn(int mapId) {
  const Map* map = table<Map>().find(mapId);
  return map ? map->battleSceneRes : "";
}
std::string fieldOf(const InstancePointData& point) {
  return isStoryline() ? fieldOn<StorylineMapInfo>(point.mapId) : fieldOn<ChallengeMapInfo>(point.mapId);
}

std::vector<ItemShowVo> awardsOf(const InstancePointData& point) {
  // A storyline point names an award list by id, a challenge point lists its materials itself.
  // These are taken as they stand, without the merging of duplicates that getMapAwardItemIdList
  // does.
  if (isStoryline()) return getAwardList(point.awardId);
  std::vector<ItemShowVo> materials;
  if (const auto* row = table<ChallengePointInfo>().find(point.pointId))
    for (const ItemCount& item : row->itemIds) materials.push_back(EasyGet::getHeroMaterial(item.id, 0));
  return materials;
}

void begin(Fight fight) {
  // The first point of the storyline skips the formation module and goes straight to
  // registerOnceBattle.
  if (fight.type == BattleType::Storyline && fight.stronghold == FirstStronghold::Point)
    return registerOnceBattle(fight.battleMapUrl);
  // Stored before the module opens, so that the fight is already there when it starts. The
  // parameter is a copy, which leaves the panel's own fight_ intact.
  model<FormationModel>().fight = std::move(fight);
  open(ZHENGFA, FormationMode::BeforeBattle);
}

// The state is settled once, on opening: fight_.enable decides between awards and missing level,
// the colour of the words and the buttons on offer.
class InstanceEnemyInfoPanelView : public View {
  static constexpr auto UI_NAME = "UIInstanceEnemyInfo";
  ELEMENT(Node, img_mojidi1);
  ELEMENT(Node, img_mojidi2);
  ELEMENT(Node, img_hongmoji1);
  ELEMENT(Node, img_hongmoji2);
  ELEMENT(Label, lb_enemyNameInfo);
  ELEMENT(Label, lb_enemyName);
  ELEMENT(Label, lb_enemyLvInfo);
  ELEMENT(Label, lb_enemyLv);
  ELEMENT(Node, img_diaoluozi);
  ELEMENT(Node, img_shoushengzi);
  ELEMENT(Node, img_yilingqu);
  ELEMENT(Node, btn_djkuangbutton1);
  ELEMENT(Node, btn_djkuangbutton2);
  ELEMENT(Node, btn_djkuangbutton3);
  ELEMENT(Node, btn_djkuangbutton4);
  ELEMENT(Button, btn_attack);
  ELEMENT(Button, btn_refight);
  ELEMENT(Button, btn_see);
  ELEMENT(Button, btn_practise);
  ELEMENT(Button, btn_seeFight);
  ELEMENT(Button, btn_guanbibutton);

 public:
  explicit InstanceEnemyInfoPanelView(const InstancePointData& point)
      : View(UI_NAME), point_(point), fight_(fightAt(point)) {
    add<DisplayImageLoader>(point.pointInfoIcon, Size{70, 70}).position(48, 90);
    lb_enemyName.text(point.pointName);
    // Must be set before showAwards, which reads this visibility to decide whether to fade the
    // awards.
    img_yilingqu.visible(isStoryline() && fight_.enable == FightEnable::Again);
    isLocked() ? showWhatLacks() : showAwards();
    for (Label* words : {&lb_enemyNameInfo, &lb_enemyLvInfo, &lb_enemyName, &lb_enemyLv})
      words->color(isLocked() ? LACKING : YELLOW);
    offer();
    on<BattleBegins>([this](auto&) { remove(); });
  }

 private:
  static constexpr Color YELLOW = 0xFFFF00, ADVICE = 0xADDEDC;
  static bool canTrain() { return isButtonOpen("btn_xunlian"); }
  bool isLocked() const { return fight_.enable == FightEnable::LevelTooLow; }

  std::array<Node*, 4> frames() {
    return {&btn_djkuangbutton1, &btn_djkuangbutton2, &btn_djkuangbutton3, &btn_djkuangbutton4};
  }

  void showAwards() {
    hide({&img_hongmoji1, &img_hongmoji2});
    (isStoryline() ? img_diaoluozi : img_shoushengzi).visible(false);  // only the first win brings something
    lb_enemyLvInfo.text(lang("instance_enemyInfo3"));
    lb_enemyLv.text(std::to_string(point_.pointLevel) + lang("instance_enemyInfo5"));
    constexpr Size ROW{330, 71}, TILE{54, 54};
    const std::vector<ItemShowVo> awards = awardsOf(point_);
    // Frames are shown from the left for as many awards as there are: two awards light the first
    // two of four.
    for (size_t taken = 0; Node * frame : frames()) frame->visible(taken++ < awards.size());
    Node& row = add<AwardImageListUI>(awards, ROW, TILE, 32.f);
    row.position(128, 196);
    if (img_yilingqu.visible()) row.alpha(0.5f);
    // The clamp keeps the index within the four frames: no awards give the first, three the third,
    // six the fourth.
    const Node& last = *frames()[std::clamp<size_t>(awards.size(), 1, 4) - 1];
    // Halfway between the centres of the first frame and the last one in use, so the mark sits in
    // the middle of the awards.
    centerAt(img_yilingqu, (btn_djkuangbutton1.bounds().center() + last.bounds().center()) * 0.5f);
    // The row of awards was added later and would otherwise lie over the mark.
    img_yilingqu.raise();
  }

  void showWhatLacks() {
    hide({&img_mojidi1, &img_mojidi2, &img_diaoluozi, &img_shoushengzi});
    for (Node* frame : frames()) frame->visible(false);
    lb_enemyNameInfo.text(lang("instance_enemyInfo6"));
    lb_enemyLvInfo.text(lang("instance_enemyInfo4"));
    lb_enemyLv.text(std::to_string(point_.unlockLevel) + lang("instance_enemyInfo5"));
    // y moves on only after a line has been added, so the lines stand at 209 and 231, and a
    // skipped one leaves no gap.
    for (float y = 209; const char* advice : {"instance_enemyInfo1", "instance_enemyInfo2"}) {
      // The string_view makes this compare the text; two plain pointers would compare addresses.
      // Advice to train is left out while training is closed to the player.
      if (advice == std::string_view("instance_enemyInfo2") && !canTrain()) continue;
      Label& words = add<Label>("", TextStyle{.size = 14, .color = ADVICE});
      words.markup(lang(advice));
      words.align(Align::Center);
      words.width(376);
      words.position(49, y);
      y += 22;
    }
  }

  // Whatever is chosen, the panel goes.
  void offer() {
    // enableOf returns one of these four states, so at most one of the buttons is visible; none is
    // if the level is too low and training is closed. The reports and close buttons stand outside
    // this choice.
    const std::pair<Button*, int> ways[] = {{&btn_attack, FightEnable::Attack},
                                            {&btn_refight, FightEnable::Again},
                                            {&btn_see, FightEnable::LookOnly},
                                            {&btn_practise, FightEnable::LevelTooLow}};
    for (const auto& [button, enable] : ways) button->visible(enable == fight_.enable);
    if (!canTrain()) btn_practise.visible(false);
    leads(btn_attack, [this] { attack(); });
    leads(btn_refight, [this] { begin(fight_); });
    leads(btn_see, [this] { begin(fight_); });
    leads(btn_practise, [] { open(TRAINING_UI); });
    leads(btn_seeFight, [this] { showReports(); });
    // Nothing is left to do, as leads itself removes the panel.
    leads(btn_guanbibutton, [] {});
  }
  void leads(Button& button, std::function<void()> way) {
    button.onTap([this, way = std::move(way)] {
      remove();
      way();
    });
  }

  void attack() {
    // Morale matters only on challenge maps. Where no maximum is known isTired is false, and the
    // fight goes ahead.
    !isStoryline() && isTired() ? openSmallPanel(lang("instanceChallengeMapNotMorale")) : begin(fight_);
  }

  void showReports() {
    BattleReportModel& reports = model<BattleReportModel>();
    // The reports module takes no argument here: type and point reach it through the model, so
    // both are set before it opens.
    reports.nowBattleType = fight_.type;
    reports.nowPointId = point_.pointId;
    open(BATTLE_REPORT);
  }

  // A copy, because a reference into the motor's points would dangle once init replaces them.
  const InstancePointData point_;
  const Fight fight_;
};

}  // namespace

int enableOf(const InstancePointData& point) {
  const InstanceDataMotor& motor = model<InstanceDataMotor>();
  // The level is tested first, so it outweighs everything else, even for a point that lies behind
  // the player.
  if (point.unlockLevel > user().level) return FightEnable::LevelTooLow;
  // False for a point of another map and also when the held map is finished (-1); both lead to
  // Again.
  const bool isHere = point.mapId == motor.mapData().mapId && motor.currentPointId != -1;
  if (!isHere || point.pointId < motor.currentPointId) return FightEnable::Again;
  // Ids must rise along the map. With 20003 as the current point, 20002 is Again, 20003 is Attack
  // and 20004 is LookOnly.
  return point.pointId == motor.currentPointId ? FightEnable::Attack : FightEnable::LookOnly;
}

// The battle type comes from the motor and not from the point, so the point should belong to a map
// of the type held there.
Fight fightAt(const InstancePointData& point) {
  return {.type = model<InstanceDataMotor>().mapData().battleType,
          .stronghold = point.pointId,
          .mapId = point.mapId,
          .strongholdName = point.pointName,
          .pointLevel = point.pointLevel,
          .enemies = isStoryline() ? enemiesOf<StorylinePointInfo>(point.pointId)
                                   : enemiesOf<ChallengePointInfo>(point.pointId),
          .battleMapUrl = fieldOf(point),
          .enable = enableOf(point)};
}

void openEnemyInfoPanel(const InstancePointData& point) { popUp<InstanceEnemyInfoPanelView>(point); }
