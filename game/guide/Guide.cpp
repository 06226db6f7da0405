#include "game/guide/Guide.h"

#include <algorithm>

#include "engine/scene/Sequence.h"
#include "game/battle/FightModel.h"
#include "game/core/Language.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuidInfo.h"
#include "game/guide/GuidRemindView.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroExtractModel.h"
#include "game/main/MainButtons.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"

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
                        {GuidActionId::RecruitHero, "btn_zhaomu", true},
                        {GuidActionId::RaiseReputation, "btn_shengwang", true},
                        {GuidActionId::DigInQuarry, "btn_caishi", true},
                        {GuidActionId::FightForMerit, "btn_gongxun", true},
                        {GuidActionId::EnterPalace, "btn_tanbao", true},
                        {GuidActionId::FightInArena, "btn_jinji", true}};

const Way* wayTo(int task) {
  const auto* way = std::ranges::find(WAYS, task, &Way::task);
  return way == std::end(WAYS) ? nullptr : way;
}

// Where tasks are done. When one of them closes, its task may be over.
bool isWorkplace(std::string_view module) {
  return module != HOME.name && module != STORYLINE.name &&
         std::ranges::any_of(WAYS, [&](const Way& way) { return roomBehind(way.button) == module; });
}
bool isAtWork() {
  return std::ranges::any_of(WAYS, [](const Way& way) {
    return isWorkplace(roomBehind(way.button)) && isModuleOpen(roomBehind(way.button));
  });
}

bool pointAt(const std::string& button) {
  const OpenGuid guid{button};
  emit(guid);
  return guid.isTaken;
}

// ---- When a task is done

// The close button of what lies on top.
Node* wayOut() {
  for (const Node* layer : {&mainView().popLayer, &mainView().sceneLayer})
    for (int i = layer->children() - 1; i >= 0; --i)
      if (Node* out = layer->child(i).find("btn_guanbibutton"); out && out->shown()) return out;
  return nullptr;
}

int screensInSight() { return mainView().sceneLayer.children() + mainView().popLayer.children(); }

// The next lesson goes on where the player is, or else he is shown the way out. What he opens himself after
// the lesson, such as its reward, is not to be left at once.
Sequence leadOn() {
  int ofLesson = screensInSight();
  while (isAtWork()) {
    co_await pause(200ms);  // the screen that is open knows first, or it may still be loading
    if (isGuidInSight()) co_return;
    if (screensInSight() > ofLesson) continue;
    ofLesson = screensInSight();
    Node* out = isAtWork() ? wayOut() : nullptr;
    if (!out) continue;
    openGuid(*out->parent(), *out, lang("guid_btn_guanbibutton"));
    co_await gone(*out);
  }
}

// A search ends with a button of its own, when the player has seen whom he has found. And on the board the
// first throw only begins it all.
bool endsHere(int task) {
  const Way* way = wayTo(task);
  const std::string_view room = way ? roomBehind(way->button) : "";
  return room != HERO_EXTRACT.name && room != XIAOYAOYOU.name && isModuleOpen(room);
}

// He may have gone straight to the next one. And what he did last may still have to reach the server.
Sequence leave() {
  GuideModel& guide = model<GuideModel>();
  co_await pause(1ms);
  if (guide.isRunning(guide.currentGuidId)) co_await pause(700ms);
  if (isAtWork()) co_return;
  const int task = std::exchange(guide.currentGuidId, -1);
  const GuidInfo* info = table<GuidInfo>().ifAny(task);
  const bool isRewarded = info && info->awardId && guide.isComplete(task) == GuideModel::Done;
  isRewarded && !model<FightModel>().isFight() ? open(TEACH_TASK) : emit(GuiComplete{});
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

bool isBetweenTasks() { return isOpen(HOME) || isOpen(STORYLINE); }

bool carryTask(int task) {
  GuideModel& guide = model<GuideModel>();
  guide.currentGuidId = task;
  if (task == GuidActionId::VisitHome && isOpen(HOME)) return pointAt("");
  for (const auto& [here, room] : {std::pair(GuidActionId::FightInArena, ARENA.name),
                                   {GuidActionId::FightForMerit, GONGXUN.name},
                                   {GuidActionId::EnterPalace, DIGONG.name}})
    if (task == here && isModuleOpen(room)) return pointAt("");  // which has a hint of its own
  if (task == GuidActionId::WearMagicWeapon && guide.isRunning(GuidActionId::RaiseReputation)) return false;
  if (task == GuidActionId::BackToCampaign && guide.isRunning(GuidActionId::VisitHome)) return false;

  const Way* way = wayTo(task);
  if (!way) return false;
  if (way->isInHelper && isOpen(HELPER)) return pointAt(way->button);
  // A map hides some buttons; the city has them all.
  if (pointAt(way->isInHelper ? "btn_helper" : way->button) || pointAt("btn_home")) return true;
  if (task != GuidActionId::RecruitHero) return false;
  open(RECRUIT);  // the helper comes later
  return true;
}

Node* buttonFor(const OpenGuid& guid, const Node& bar) {
  Node* button = guid.button.empty() ? nullptr : bar.find(guid.button);
  if (!button || !button->shown()) return nullptr;
  guid.isTaken = true;
  return button;
}

void pointIntoHelper() {
  GuideModel& guide = model<GuideModel>();
  const GuidInfo* next = taskToOffer();  // he may have come here without a word
  if (!guide.isRunning(guide.currentGuidId) && next && guide.isRunning(next->id))
    guide.currentGuidId = next->id;
  const Way* way = guide.isRunning(guide.currentGuidId) ? wayTo(guide.currentGuidId) : nullptr;
  if (way && way->isInHelper) pointAt(way->button);
}

void followGuide() {
  Node& main = mainView();
  main.on<GuidListChanged>([&main](const GuidListChanged& change) {
    emit(GuiComplete{});
    if (std::ranges::any_of(change.finished, endsHere)) play(main, leadOn());
  });
  main.on<ModuleClosed>([&main](const ModuleClosed& closed) {
    if (closed.module == HELPER.name || closed.module == TEACH_TASK.name) emit(GuiComplete{});
    if (isWorkplace(closed.module)) play(main, leave());
  });
  main.on<GetHeroSuccess>([](auto&) {
    GuideModel& guide = model<GuideModel>();
    const auto& finds = model<HeroExtractModel>().seekFruitList;
    const bool isLesson =
        guide.isRunning(GuidActionId::FirstSearch) || guide.isRunning(GuidActionId::SecondSearch);
    if (isLesson && std::ranges::count(finds, LotteryPrize::Hero, &HeroExtractVo::type))
      guide.isSomebodyNew = true;
  });
  main.on<OpenHoist>([](auto&) { open(GUID_HOIST); });
  main.on<BattleLeft>([](const BattleLeft& left) {
    if (!left.isWin && !left.isReport && !isOpen(GUID_HOIST)) remindOfStrength(left.battleType);
  });
}
