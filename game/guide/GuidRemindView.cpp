/*
 * Chooses one piece of advice after a lost fight and builds the notice that shows it.
 * remindOfStrength decides between the panel and a reminder; remindOfStronghold then takes the
 * first reason that holds and emits OpenRemind with its type. What the line-up is to point at
 * travels separately, through fields of GuideModel that are set before the event goes out.
 * GuidRemindView turns the type into pictures, text and a destination, and untilAdvised lets a
 * sequence wait until all of this is over.
 */
#include "game/guide/GuidRemindView.h"

#include <algorithm>

#include "engine/scene/Stage.h"
#include "game/campaign/StorylinePointInfo.h"
#include "game/core/Cell.h"
#include "game/core/Language.h"
#include "game/core/Split.h"
#include "game/formation/FormationModel.h"
#include "game/formation/FormationTypeInfo.h"
#include "game/growth/BookModel.h"
#include "game/guide/Guide.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "game/hero/HeroModel.h"
#include "game/item/BestItem.h"
#include "game/player/UserModel.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"
#include "proto/Battle.h"

namespace {

struct GuidRemindVo {
  const char *titleImg, *img, *info;
  const char* goTo;
  const char* parameter = "";
};

constexpr GuidRemindVo getGuidRemindVo(GuidRemindType type) {
  switch (type) {
    case GuidRemindType::EquipHeroes:
      return {"img_wzqjzi", "img_wuzhuangqjtu", "guidRemind_1", EQUIPMENT.name};
    case GuidRemindType::SwitchLeadSkill:
      return {"img_qhjnzi", "img_qiehuanjntu", "guidRemind_2", ZHENGFA.name, "2"};
    case GuidRemindType::ChangeFormation:
      return {"img_gbzxzi", "img_gaibianzxtu", "guidRemind_3", ZHENGFA.name, "2"};
    case GuidRemindType::FillLineUp:
      return {"img_gbzxzi", "img_gaibianzxtu", "guidRemind_5", ZHENGFA.name, "2"};
    case GuidRemindType::LightBookStar:
      break;
  }
  return {"img_jhtszi", "img_jihuotstu", "guidRemind_4", BOOK.name};
}

// Learnt after the lead skill that the player uses.
bool isNewer(int skill) {
  // The order of this list is the order of learning. With 3, 5, 8 learnt and 5 in use, 8 is newer,
  // while 3 and 5 itself are not, because the stretch from them to the end contains 5. A skill
  // that is not learnt is never newer.
  const std::vector<int>& learnt = model<BookModel>().bookSkillIds;
  const auto place = std::ranges::find(learnt, skill);
  return place != learnt.end() && !std::count(place, learnt.end(), user().roleSkillId);
}

// Open to the player, and heroes are stronger in it than in the one that he uses.
bool isBetter(int formation) {
  const FormationModel& formations = model<FormationModel>();
  const FormationTypeInfo* other = table<FormationTypeInfo>().find(formation);
  const FormationTypeInfo* inUse = table<FormationTypeInfo>().find(formations.currentlyZhenfaId);
  // An equal value is not enough, so the formation in use is never advised against itself.
  return other && inUse && other->attributeValue > inUse->attributeValue &&
         formations.getAllFormation().find(formation);
}

// A lead skill that is new to the player, or else a better formation. The line-up will point at it.
std::optional<GuidRemindType> changeOf(int formation, int role) {
  // Only the field that belongs to the returned type is written, and the skill goes first: where
  // both would be new, the formation is not mentioned.
  GuideModel& guide = model<GuideModel>();
  if (const int skill = getSkillId(role); isNewer(skill)) {
    guide.leadSkill = skill;
    return GuidRemindType::SwitchLeadSkill;
  }
  if (isBetter(formation)) {
    guide.formation = formation;
    return GuidRemindType::ChangeFormation;
  }
  return {};
}

// Nothing where the hint is not true of this player. That somebody is unarmed, -1, he is told without it.
std::optional<GuidRemindType> reminderFrom(const std::string& hint) {
  // Three forms have a meaning. "1" stands for a star in the book, "2,4:7" stores the pair 4 and
  // 7, and in any other pair such as "5,3" the first number is a formation and the second goes to
  // getSkillId.
  const std::vector<std::string_view> parts = split(hint, ',');
  if (parts.size() > 2) return {};
  const int first = Cell(parts.front());
  if (parts.size() == 1) {
    if (first == 1 && model<BookModel>().canLightStar()) return GuidRemindType::LightBookStar;
  } else if (first == 2) {
    const std::vector<std::string_view> place = split(parts[1], ':');
    // The pair is only stored and no reminder comes of it, so the caller goes on to its later
    // checks.
    if (place.size() == 2) model<GuideModel>().changeHeroes = {{Cell(place[0]), Cell(place[1])}};
  } else {
    return changeOf(first, Cell(parts[1]));
  }
  return {};
}

std::string whatIsLacking() {
  const auto* point =
      table<StorylinePointInfo>().find(model<UserModel>().userStorylineVo.storylineNowPointId);
  // A point without a row counts as one without a hint.
  return point ? point->newRoleGuider : "";
}

}  // namespace

void remindOfStrength(int battleType) {
  if (battleType == BattleType::BoardPoint || battleType == BattleType::BoardRival) return;
  if (battleType == BattleType::WorldBoss) return;  // nobody beats him alone
  // The campaign's hint does not count for a fight in the arena; there only idle or unarmed heroes
  // can lead to a reminder instead of the panel.
  const bool isHintThere = battleType != BattleType::Arena && !whatIsLacking().empty();
  const bool isLacking = isHintThere || isSomebodyIdle() || isSomebodyUnarmed();
  if (isLacking && isBetweenTasks())  // rooms have boxes of their own
    remindOfStronghold();
  else
    open(GUID_HOIST);
}

// No star makes up for a hero who stays at home.
void remindOfStronghold() {
  // The order of the branches is their rank, and at most one reminder is emitted. When none of
  // them holds, nothing appears. reminderFrom may write to GuideModel, so it is not asked while
  // somebody is idle.
  const std::string hint = whatIsLacking();
  if (isSomebodyIdle()) {
    model<GuideModel>().isSomebodyNew = true;  // the line-up will point at his seat
    emit(OpenRemind{GuidRemindType::FillLineUp});
  } else if (const auto reminder = hint.empty() ? std::nullopt : reminderFrom(hint)) {
    emit(OpenRemind{*reminder});
  } else if (isSomebodyUnarmed()) {
    emit(OpenRemind{GuidRemindType::EquipHeroes});
  } else if (model<BookModel>().canLightStar()) {
    emit(OpenRemind{GuidRemindType::LightBookStar});
  }
}

Sequence untilAdvised() {
  co_await untilClosed(GUID_HOIST);
  // The panel's close button removes it first and calls remindOfStronghold afterwards. Without
  // this pause the search below could come before the reminder is there.
  co_await pause(1ms);
  if (Node* reminder = mainView().find(REMINDER)) co_await gone(*reminder);
  for (const std::string_view room :
       {ZHENGFA.name, EQUIPMENT.name, BOOK.name, RECRUIT.name, HUFU.name, HERO_UP_STAR.name})
    co_await untilClosed(room);
}

bool isSomebodyIdle() {
  const FormationModel& formations = model<FormationModel>();
  const LineUp* lineUp = formations.getAllFormation().find(formations.currentlyZhenfaId);
  // It takes both a free seat in the formation in use and a hero without one. A full line-up gives
  // false however many heroes wait, and so does a formation that is not found.
  return lineUp && lineUp->freeSeat() &&
         std::ranges::any_of(model<HeroModel>().getHeroList(),
                             [lineUp](const auto& hero) { return !lineUp->seatOf(hero.first); });
}

GuidRemindView::GuidRemindView(GuidRemindType type) : View(UI_NAME) {
  const GuidRemindVo remind = getGuidRemindVo(type);
  auto title = spare(remind.titleImg);
  // Centred on a width of 400: a title 150 wide starts at 125. It is placed before adopt takes it
  // over, since the pointer is empty after that.
  title->position(std::round((400 - title->width()) / 2), 19);
  adopt(std::move(title));
  adopt(spare(remind.img)).position(40, 70);
  lb_txt.wrap();
  lb_txt.markup(lang(remind.info));
  // Centres the text on 125, so a height of 50 puts it at 100. The height is known only once wrap
  // and markup have run.
  lb_txt.y(std::round(125 - lb_txt.height() / 2));
  btn_ljckbutton.onTap([this, remind] {
    // The room opens before the notice goes, so that untilAdvised, which waits for the notice
    // first, finds the room already open. The parent is removed because it is the node that holds
    // the notice.
    openByText(remind.goTo, remind.parameter);
    parent()->remove();
  });
  // Whoever taps anything else has read it.
  stage().onTouch(*this, [this](const Touch& touch) {
    // Touches within the notice are left alone, or it would vanish before its button could be
    // tapped.
    if (touch.phase == Phase::Began && !bounds(stage()).contains(touch.at)) parent()->remove();
  });
  // Who has been there by himself needs no reminder.
  on<ModuleClosed>([this, remind](const ModuleClosed& closed) {
    if (closed.module == remind.goTo) parent()->remove();
  });
}
