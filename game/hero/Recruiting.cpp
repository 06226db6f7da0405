/*
 * Carries out what the player decides about recruits. Recruiting, dismissing and calling back each
 * make a HireHero out of the hero and his present state, look for an obstacle that is known on
 * this side, and pass the wish to hire, which sends it and handles its ending. The first two ask
 * the player before they send, calling back doesn't. The last three functions are about where a
 * hero is to be won: whether that place is open, what to say when it is shut, and how to get
 * there.
 */
#include "game/hero/Recruiting.h"

#include <algorithm>

#include "engine/scene/Sequence.h"
#include "game/activity/ActiveHelp.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/award/SpecialAward.h"
#include "game/core/Language.h"
#include "game/hero/HeroModel.h"
#include "game/hero/HeroSoulModel.h"
#include "game/hero/RecruitModel.h"
#include "game/item/Bags.h"
#include "game/main/MainButtons.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"
#include "proto/HeroDeeds.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "proto/Souls.h"
#include "proto/hero.pb.h"

namespace {

constexpr int DIAO_CHAN = 300, SUN_SHANG_XIANG = 500, GUAN_YU = 520;

struct HireHero {
  int heroId;
  int state;  // RecruitState::… as he is: it says what becomes of him
  auto message() const {
    msg::HireHeroReqMsg wish;
    wish.set_msgtype(state);
    wish.set_heroid(heroId);
    return wish;
  }
  // The answer lists those who left apart from those who are there, so a dismissal looks for the
  // hero among the absent and the other wishes among the present. A list without his id isn't
  // taken for the answer to this wish.
  bool isAnswer(const msg::HeroHireResMsg& squad) const {
    const auto& moved = state == RecruitState::InSquad ? squad.absentheros() : squad.heros();
    return std::ranges::count(moved, heroId) > 0;
  }
};

// Other servers may let him have more.
bool isSquadFull() {
  return hasOurRules() && model<RecruitModel>().squadSize() >= RecruitModel::MAXRECRUITHEROS;
}

// Whoever leaves puts what he wears into the bags. Says which of them can't take it; null: both can.
const char* fullBagFor(int heroId) {
  // Whatever isn't a talisman counts for the equipment bag. With three such things and one
  // talisman on him, the first bag needs three free places and the second one; the equipment bag
  // is named first if both are short.
  int equipment = 0, talismans = 0;
  for (const ItemVo* worn : model<ItemModel>().getHeroItemList(heroId))
    ++(worn->itemType == ItemType::Talisman ? talismans : equipment);
  if (!hasRoom(Bag::Equip, equipment)) return "equip_fullBagTip1";
  return hasRoom(Bag::Talisman, talismans) ? nullptr : "equip_fullBagTip2";
}

// Why the player can't have it so; null: nothing that he knows of speaks against it.
const char* obstacleTo(const HireHero& wish) {
  // Only a dismissal fills the bags and only the other wishes need a place in the squad, so the
  // two tests never meet.
  if (wish.state == RecruitState::InSquad) return fullBagFor(wish.heroId);
  if (isSquadFull()) return "recruit_teamFull";
  const RecruitHeroInfo* hero = table<RecruitHeroInfo>().find(wish.heroId);
  // Souls are looked up just for a hero who is Open, so one who comes back after leaving costs
  // nothing here. A hero without a row, or without a price in souls, passes as well.
  const RecruitSouls* souls = hero && wish.state == RecruitState::Open ? soulsFor(*hero) : nullptr;
  if (!souls || model<HeroSoulModel>().areEnough(user().*souls->owned, hero->heroSoul)) return nullptr;
  return souls->lacking;
}

// Compares the hero alone and not the state, so a dismissal under way also holds up a recruitment
// of the same hero.
bool isOnItsWay(int heroId) { return std::ranges::count(onTheirWay<HireHero>(), heroId, &HireHero::heroId); }

// Each of two wishes may have been possible, and not both: then he reads why, wherever he is by then.
void hire(const HireHero& wish, const std::function<void(Ending)>& ended = {}) {
  // The wish and the callback are captured by value, because the ending comes after hire has
  // returned. The obstacle is looked for again at that time, from what the models hold by then; a
  // refusal that they can't explain stays without a text.
  ask(model<RecruitModel>(), wish, [wish, ended](Ending how) {
    if (ended) ended(how);
    const char* obstacle = how == Ending::Refused ? obstacleTo(wish) : nullptr;
    if (obstacle) alert(mainView(), lang(obstacle));
  });
}

void announceRecruit(int heroId) {
  ItemShowVo hero = EasyGet::getHero({.id = heroId});
  hero.desc = lang("recruit_recruitSuccessTxt");
  announce({SpecialAward::Kind::General, hero, seatSomebody});
}

// A broken line leaves open whether he has come.
Sequence announceAfterLogin(int heroId) {
  // Waits for the login to complete before it looks for the hero, and says nothing if he isn't
  // there.
  co_await heard<LoginComplete>();
  if (model<HeroModel>().getHeroVo(heroId)) announceRecruit(heroId);
}

// The activity that wins a special hero. None for whom only others have: the centre opens at its first page.
std::optional<int> activityFor(const RecruitHeroInfo& hero) {
  if (hero.heroId == DIAO_CHAN) return Activity::ThreeSteps;
  if (hero.heroId == ZhaoYun::Id) return Activity::Vip7Tasks;
  return {};
}

}  // namespace

const RecruitSouls* soulsFor(const RecruitHeroInfo& hero) {
  // Static, since callers get a pointer to one of the two and keep reading it after the return.
  static constexpr RecruitSouls BLUE{&UserVo::blueSoul, "recruit_blueSoul", "recruit_blueSoulCost",
                                     "recruit_recruitNeedBluesoulNotEnough"};
  static constexpr RecruitSouls PURPLE{&UserVo::purpleSoul, "recruit_purpleSoul", "recruit_purpleSoulCost",
                                       "recruit_recruitNeedPurplesoulNotEnough"};
  if (hero.soulType == SoulKind::Blue) return &BLUE;
  return hero.soulType == SoulKind::Purple ? &PURPLE : nullptr;
}

bool canRecruit(const RecruitHeroInfo& hero) {
  // The test for null has to come first: the member pointer behind it is read through souls.
  const RecruitSouls* souls = soulsFor(hero);
  return souls && user().*souls->owned >= hero.heroSoul && !isSquadFull() &&
         model<RecruitModel>().getRecruitHeroVo(hero).is(RecruitState::Open);
}

void recruitHero(const Owner& screen, const RecruitHeroInfo& hero, std::function<void()> recruited) {
  const RecruitSouls* souls = soulsFor(hero);
  const HireHero wish{hero.heroId, RecruitState::Open};
  // Past this line souls is never null, which the price in the question below relies on.
  if (!souls || isOnItsWay(hero.heroId)) return;
  if (const char* obstacle = obstacleTo(wish)) return alert(screen, lang(obstacle));
  // Runs when the player agrees, perhaps long after the checks above, which aren't repeated. If
  // things have changed and the wish is refused, hire gives the reason.
  const auto agreed = [wish, tell = Callback<>(screen, std::move(recruited))] {
    hire(wish, [id = wish.heroId, tell](Ending how) {
      // Played on the main view and not on the screen that asked, as the wait may outlast that
      // screen.
      if (how == Ending::Lost) play(mainView(), announceAfterLogin(id));
      // Only an answered wish goes on to the callback and the announcement.
      if (how != Ending::Answered) return;
      tell();
      announceRecruit(id);
    });
  };
  alert(screen, lang("recruit_recruitCost") + std::to_string(hero.heroSoul) + lang(souls->price),
        {.mode = AlertMode::ButtonOkAndCancel, .agreed = agreed});
}

void dismissHero(const Owner& screen, const RecruitHeroInfo& hero) {
  const HireHero wish{hero.heroId, RecruitState::InSquad};
  if (isOnItsWay(hero.heroId)) return;
  // Other servers may find a place for what he wears.
  const char* obstacle = hasOurRules() ? obstacleTo(wish) : nullptr;
  if (obstacle) return alert(screen, lang(obstacle));
  alert(screen, lang("recruit_tipLeaveTeam"),
        {.mode = AlertMode::ButtonOkAndCancel, .agreed = [wish] { hire(wish); }});
}

void callBackHero(const Owner& screen, const RecruitHeroInfo& hero) {
  // As Left he is tested for a place in the squad only, not for souls.
  const HireHero wish{hero.heroId, RecruitState::Left};
  if (const char* obstacle = obstacleTo(wish)) return alert(screen, lang(obstacle));
  hire(wish);
}

bool isWayOpen(const RecruitHeroInfo& hero) {
  if (hero.heroQuality != RecruitHeroInfo::SPECIAL) return isRoomOpen(CHALLENGE_SELECT.name);
  if (hero.heroId == GUAN_YU) return isRoomOpen(HERO_TRAIN.name);
  if (hero.heroId != SUN_SHANG_XIANG) {
    const std::optional<int> activity = activityFor(hero);
    // Diao Chan, 300, needs both the centre and her own activity to be open; a hero without an
    // activity needs the centre alone.
    return isRoomOpen(EXCITING_ACTIVITY.name) && (!activity || isActivityOpen(*activity));
  }
  const ActiveVo* gift = model<ExcitingActivityModel>().getActive(Activity::FirstRecharge);
  // Without a record of the gift the way counts as open; only a first parameter of "2" shuts it.
  return isRoomOpen(FIRST_RECHARGE_GIFT.name) && !(gift && gift->param(0) == "2");  // it is over
}

std::string whyShut(const RecruitHeroInfo& hero) {
  return lang(hero.heroId == GUAN_YU ? "recruit_wayShut" : "recruit_notYet");
}

void openWayTo(const RecruitHeroInfo& hero) {
  // The branches must match those of isWayOpen, or the player is sent to another place than the
  // one that was tested. Quality isn't looked at here: an ordinary hero would lead to the activity
  // centre.
  if (hero.heroId == SUN_SHANG_XIANG) return open(FIRST_RECHARGE_GIFT);
  if (hero.heroId == GUAN_YU) return open(HERO_TRAIN);
  open(EXCITING_ACTIVITY, activityFor(hero));
}
