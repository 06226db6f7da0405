#include "game/guide/Guide.h"

#include <algorithm>

#include "game/battle/FightModel.h"
#include "game/guide/GuidInfo.h"
#include "game/guide/GuidRemindView.h"
#include "game/guide/GuideModel.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"
#include "proto/GuidActionId.h"

namespace {

struct Way {
  int task;
  const char* button;
  bool isInHelper = false;
};
constexpr Way WAYS[] = {{GuidActionId::WearEquipment, "btn_zhuangbei"},
                        {GuidActionId::StrengthenEquipment, "btn_zhuangbei"},
                        {GuidActionId::WearMagicWeapon, "btn_zhuangbei"},
                        {GuidActionId::UpgradeMagicWeapon, "btn_zhuangbei"},
                        {GuidActionId::SwitchLeadSkill, "btn_zhenxing"},
                        {GuidActionId::FillLineUp, "btn_zhenxing"},
                        {GuidActionId::LightBookStar, "btn_tianshu"},
                        {GuidActionId::StudyWithAdviser, "btn_junshi"},
                        {GuidActionId::VisitHome, "btn_home"},
                        {GuidActionId::BackToCampaign, "btn_zhengzhan"},
                        {GuidActionId::WearTalisman, "btn_hufu"},
                        {GuidActionId::SetGems, "btn_hufu"},
                        {GuidActionId::TrainGem, "btn_hufu"},
                        {GuidActionId::FirstSearch, "btn_zmbutton"},
                        {GuidActionId::SecondSearch, "btn_zmbutton"},
                        {GuidActionId::PlayBoardGame, "btn_xyybutton"},
                        {GuidActionId::OpenChallenges, "btn_tiaozhan"},
                        {GuidActionId::TrainHero, "btn_wjbutton"},
                        {GuidActionId::RaiseHeroStar, "btn_wjbutton"},
                        {GuidActionId::RaiseReputation, "btn_shengwang", true},
                        {GuidActionId::DigInQuarry, "btn_caishi", true},
                        {GuidActionId::FightForMerit, "btn_gongxun", true},
                        {GuidActionId::EnterPalace, "btn_tanbao", true},
                        {GuidActionId::FightInArena, "btn_jinji", true}};

// Where tasks are done. When one of them closes, its task may be over.
constexpr std::string_view WORKPLACES[] = {
    EQUIPMENT.name,    ZHENGFA.name, BOOK.name,   RECRUIT.name,    ARMY_ADVISER.name,
    HERO_EXTRACT.name, HUFU.name,    ARENA.name,  GONGXUN.name,    CHALLENGE_SELECT.name,
    HERO_UP_STAR.name, QUARRY.name,  DIGONG.name, REPUTATION.name, XIAOYAOYOU.name};

bool pointAt(const std::string& button) {
  const OpenGuid guid{button};
  emit(guid);
  return guid.isTaken;
}

void leave(std::string_view module) {
  if (module == HELPER.name || module == TEACH_TASK.name) return emit(GuiComplete{});
  if (!std::ranges::count(WORKPLACES, module)) return;
  GuideModel& guide = model<GuideModel>();
  const int task = std::exchange(guide.currentGuidId, -1);
  const GuidInfo* info = table<GuidInfo>().find(task);
  const bool isRewarded = info && info->awardId && guide.isComplete(task) == GuideModel::Done;
  if (isRewarded && !model<FightModel>().isFight()) return open(TEACH_TASK);
  emit(GuiComplete{});
}

}  // namespace

const GuidInfo* taskToOffer() {
  const GuideModel& guide = model<GuideModel>();
  const std::vector<GuidVo> tasks = guide.getAwardGuid();
  if (tasks.empty()) return nullptr;
  const auto running =
      std::ranges::find_if(tasks, [&](const GuidVo& task) { return guide.isRunning(task.questId); });
  return table<GuidInfo>().find(running == tasks.end() ? tasks.back().questId : running->questId);
}

bool carryTask(int task) {
  GuideModel& guide = model<GuideModel>();
  guide.currentGuidId = task;
  if (task == GuidActionId::RecruitHero) {  // no bar has a button for it
    open(RECRUIT);
    return true;
  }
  if (task == GuidActionId::VisitHome && isOpen(HOME)) return pointAt("");
  if (task == GuidActionId::WearMagicWeapon && guide.isRunning(GuidActionId::RaiseReputation)) return false;
  if (task == GuidActionId::BackToCampaign && guide.isRunning(GuidActionId::VisitHome)) return false;

  const auto* way = std::ranges::find(WAYS, task, &Way::task);
  if (way == std::end(WAYS)) return false;
  if (way->isInHelper && isOpen(HELPER)) return pointAt(way->button);
  // A map hides some buttons; the city has them all.
  return pointAt(way->isInHelper ? "btn_helper" : way->button) || pointAt("btn_home");
}

Node* buttonFor(const OpenGuid& guid, const Node& bar) {
  Node* button = guid.button.empty() ? nullptr : bar.find(guid.button);
  if (!button || !button->shown()) return nullptr;
  guid.isTaken = true;
  return button;
}

void pointIntoHelper() {
  const auto* way = std::ranges::find(WAYS, model<GuideModel>().currentGuidId, &Way::task);
  if (way != std::end(WAYS) && way->isInHelper) pointAt(way->button);
}

void followGuide() {
  Node& main = mainView();
  main.on<GuidListChanged>([](auto&) { emit(GuiComplete{}); });
  main.on<CarryTask>([](auto&) { emit(GuiComplete{}); });
  main.on<ModuleClosed>([](const ModuleClosed& closed) { leave(closed.module); });
  main.on<OpenHoist>([](auto&) { open(GUID_HOIST); });
  main.on<BattleLeft>([](const BattleLeft& left) {
    if (!left.isWin && !left.isReport && !isOpen(GUID_HOIST)) remindOfStrength(left.battleType);
  });
}
