/*
 * Tells for each button that a rule names whether a badge belongs on it, and puts it there. A rule
 * joins a module and a button to a function that reads the models at that moment; 0 means no
 * badge. carryBadges() applies all rules at once and after each login, and those of a single
 * module when a RefreshBadge names it. Values are not watched, so whoever changes one has to send
 * that event before the badge follows.
 */
#include "game/main/IconBadges.h"

#include <algorithm>

#include "engine/controls/Label.h"
#include "game/activity/ActiveHelp.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/adviser/ArmyAdviserModel.h"
#include "game/arena/ArenaModel.h"
#include "game/award/AwardModel.h"
#include "game/economy/MysticalStoreModel.h"
#include "game/economy/ReputationLvInfo.h"
#include "game/escort/DeliveryModel.h"
#include "game/escort/GoldOreModel.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/growth/BookModel.h"
#include "game/growth/HeroStars.h"
#include "game/hero/HeroExtractModel.h"
#include "game/item/BestItem.h"
#include "game/player/UserModel.h"
#include "game/player/VipInfo.h"
#include "game/player/VipModel.h"
#include "game/social/ChatModel.h"
#include "game/social/HailFellowModel.h"
#include "game/social/MailBoxModel.h"
#include "game/training/TrainingModel.h"
#include "game/training/WorldBossModel.h"
#include "game/ui/Badges.h"
#include "game/ui/Parts.h"
#include "game/ui/Placing.h"
#include "game/welfare/DailyModel.h"
#include "game/welfare/GiftModel.h"
#include "game/welfare/OnLineModel.h"
#include "game/welfare/SignModel.h"
#include "proto/Activities.h"
#include "proto/Awards.h"
#include "proto/Friends.h"
#include "proto/VipFunc.h"

namespace {

constexpr auto PACK = "UIResCommon";

enum class Badge { Number, Arrow, New };

// A badge does not change once built. It remembers its kind and number so that show() can tell
// whether it still fits, and is replaced when it does not.
class IconAdditionView : public Node {
 public:
  IconAdditionView(Badge kind, int number) : kind_(kind), number_(number) {
    // show() finds the badge again by this name.
    name("badge");
    // The badge covers part of its button, and taps there have to reach the button.
    touchable(false);
    Node& ground = adopt(groundFor(kind, number));
    if (kind == Badge::Number) {
      const std::string digits = std::to_string(number);
      // Two digits make it 12 + 14 = 26 wide, three make it 33. This comes before the label is
      // centred and the pivot set, as both go by the final width.
      if (digits.size() > 1) ground.width(12 + 7 * static_cast<float>(digits.size()));
      Label& label = add<Label>(digits, TextStyle{.size = 12, .bold = true});
      centerAt(label, ground.bounds().center());
    }
    // With the pivot in the middle, position() places the badge's middle, which is what the rules
    // give. Truncated to keep it on whole units.
    pivot(std::trunc(ground.width() / 2), std::trunc(ground.height() / 2));
  }
  // The number matters only where it can be read: an arrow whose value goes from 1 to 2 stays as
  // it is.
  bool shows(Badge kind, int number) const {
    return kind == kind_ && (number == number_ || kind != Badge::Number);
  }

 private:
  static std::unique_ptr<Node> groundFor(Badge kind, int number) {
    if (kind == Badge::Arrow) return makeButton("btn_yuanjiantoubutton", PACK);  // as it looks untouched
    if (kind == Badge::New) return makePicture("img_yuanxin", PACK);
    // One digit fits the first picture. Anything longer, a negative number too, takes the other,
    // which the constructor then widens.
    return makePicture(number >= 0 && number < 10 ? "img_yuan" : "img_chang", PACK);
  }

  Badge kind_;
  int number_;
};

// ---- What waits

const VipInfo& vip() {
  // Stands in for a level without a row in the table. It is static because a reference to it is
  // returned.
  static const VipInfo none;
  const VipInfo* info = table<VipInfo>().find(user().vipLevel);
  return info ? *info : none;
}
int usesOf(int function) { return model<VipModel>().getVipFunc(function); }

int trainings() {
  constexpr int MOST = 20;
  // However many fights are left, the badge counts no further than 20.
  return std::min(model<TrainingModel>().fightsLeft(), MOST);
}
int dailyAwards() {
  const auto& quests = model<DailyModel>().questV;
  // Counts quests that are complete but whose award has not been taken; those already rewarded
  // drop out.
  return static_cast<int>(std::ranges::count_if(
      quests, [](const auto& quest) { return quest.second.percent() == 100 && !quest.second.awardGained; }));
}
int canRiseInReputation() {
  // At the highest level there is no next row, and so nothing to rise to.
  const auto* next = table<ReputationLvInfo>().ifAny(user().prestigeLevel + 1);
  return next && user().prestige >= next->pre;
}
int canStudy() {
  constexpr int MOST_STUDIES = 20, HIGHEST = 100;
  const int studies = usesOf(VipFunc::OfferPeaches);
  const auto& adviser = model<ArmyAdviserModel>().adviser;
  // All of it must hold at once. The adviser is tested before his level is read, since there may
  // be none.
  return studies < MOST_STUDIES && vip().offerUpFreeNum != studies && user().peach > 0 && adviser &&
         adviser->level < HIGHEST;
}
int arenaNews() {
  const ArenaModel& arena = model<ArenaModel>();
  // The condition on the awards adds one to the attack, so the button can show 2 where the rule
  // for con_icon, which looks at the attack alone, shows 1.
  return arena.unnoticedAttack() + !arena.isNotGetAllAward();
}
int firstRechargeAward() {
  const ActiveVo* activity = model<ExcitingActivityModel>().getActive(Activity::FirstRecharge);
  // The activity may be missing, and its first parameter is text, so it is compared with "1" and
  // not with a number.
  return activity && activity->param(0) == "1";
}
int membershipGifts() {
  const LusterPassModel& pass = model<LusterPassModel>();
  const AwardModel& awards = model<AwardModel>();
  // The two gifts have the numbers 1 and 2 and each needs its own membership. The result is 1 even
  // when both wait.
  return (pass.isLusterVip && !awards.isGiftReceived(GiftType::Membership, 1)) ||
         (pass.isLusterYearVip && !awards.isGiftReceived(GiftType::Membership, 2));
}
int unreadMails() { return model<MailBoxModel>().canIsRead(); }

// From a button's left upper corner to the badge's middle.
constexpr Point UP{65, 16}, DOWN{57, 16};

// The functions take no arguments and hold nothing, which lets the whole table be constant. Each
// is called anew whenever its badge is shown.
struct Rule {
  std::string_view module;
  const char* button;
  Badge kind;
  int (*value)();  // 0: nothing waits
  Point place = UP;
};

// A module may have several rules, as ARENA does for two buttons. The helper's rule also looks at
// mails and membership gifts, but a refresh of MAIL_BOX or LUSTER_PASS does not reach it; HELPER
// has to be refreshed as well.
constexpr Rule RULES[] = {
    {QUARRY.name, "btn_caishi", Badge::Number, [] { return static_cast<int>(user().hoe); }},
    {TRAINING_UI.name, "btn_xunlian", Badge::Number, trainings},
    {DAILY.name, "btn_rican", Badge::Number, dailyAwards},
    {MONEY_TREE.name, "btn_zhaocai", Badge::Number,
     [] { return std::max(0, model<VipModel>().usesLeft(VipFunc::MoneyTree, &VipInfo::moneyTreeNum)); }},
    {GONGXUN.name, "btn_gongxun", Badge::Number, [] { return int{usesOf(VipFunc::CollectMerit) == 0}; }},
    {REPUTATION.name, "btn_shengwang", Badge::Arrow, canRiseInReputation},
    {EQUIPMENT.name, "btn_zhuangbei", Badge::Arrow, [] { return int{isSomebodyUnarmed()}; }, DOWN},
    {HERO_UP_STAR.name, "btn_wjbutton", Badge::Arrow, [] { return int{canSomebodyGrow()}; }, DOWN},
    {BOOK.name, "btn_tianshu", Badge::Arrow, [] { return int{model<BookModel>().canLightStar()}; }, DOWN},
    {ARMY_ADVISER.name, "btn_junshi", Badge::Arrow, canStudy, DOWN},
    {CHALLENGE.name, "btn_tiaozhan", Badge::Number, [] { return user().morale; }},
    {ARENA.name, "btn_jinji", Badge::Number, arenaNews},
    {ARENA.name, "con_icon", Badge::Number, [] { return model<ArenaModel>().unnoticedAttack(); }, {}},
    {MYSTICAL_STORE.name, "btn_shenmishangdian", Badge::New,
     [] { return int{model<MysticalStoreModel>().isXin()}; }},
    {SALARY.name, "btn_fenglu", Badge::Number, [] { return int{usesOf(VipFunc::Salary) == 0}; }},
    {ONLINE.name, "btn_zaixianjiangli", Badge::Number,
     [] { return int{model<OnLineModel>().isNextGainable()}; }},
    {EXCITING_ACTIVITY.name, "btn_jingcaihuodong", Badge::New, [] { return int{isActiveReward()}; }},
    {LANDING_AWARD.name, "btn_denglulibao", Badge::Number,
     [] { return int{model<ExcitingActivityModel>().isGet7Award()}; }},
    {DAY_SIGN.name, "btn_meiriqiandao", Badge::Number, [] { return int{!model<SignModel>().isSign()}; }},
    {LUSTER_PASS.name, "btn_lusterpasslibao", Badge::Number, membershipGifts},
    {BACK_GIFT.name, "btn_libao", Badge::New, [] { return int{model<GiftModel>().isReward()}; }},
    {FIRST_RECHARGE_GIFT.name, "btn_shouconglibao", Badge::New, firstRechargeAward},
    {MAIL_BOX.name, "btn_youjian", Badge::Number, unreadMails},
    {GOLDORE.name, "btn_jinkuang", Badge::Number, [] { return model<GoldOreModel>().getSurplusNum(); }},
    {HELPER.name, "btn_helper", Badge::New,
     [] { return int{unreadMails() > 0 || membershipGifts() || model<HelperNews>().isThere}; }},
    {XIAOYAOYOU.name, "btn_xyybutton", Badge::Number, [] { return model<XiaoYaoYouModel>().energyNow(); }},
    {HERO_EXTRACT.name, "btn_zmbutton", Badge::Arrow, [] { return int{model<HeroExtractModel>().isFree()}; },
     DOWN},
    {HAILFELLOW.name, "btn_haoyou", Badge::Number,
     [] { return static_cast<int>(model<HailFellowModel>().getHailFellowList(FriendList::Requests).size()); },
     DOWN},
    {CHAT.name, "btn_chat", Badge::Number, [] { return model<ChatModel>().unheard; }},
    {WORLD_BOSS.name, "btn_taofalvbu", Badge::Number, [] { return model<WorldBossModel>().attemptsNow(); }},
    {DELIVERY.name, "btn_yunbiao", Badge::Number, [] { return model<DeliveryModel>().escortsNow(); }},
};

void show(Node& buttons, const Rule& rule) {
  Node* button = buttons.find(rule.button);
  // Not every node holds every button, so one table serves the main screen and the helper alike.
  // The value is not even asked for when the button is absent.
  if (!button) return;
  const int value = rule.value();
  if (auto* badge = dynamic_cast<IconAdditionView*>(button->find("badge"))) {
    // A badge that still tells the truth is left alone. Any other goes before a new one is added,
    // so that two never lie on each other here.
    if (value && badge->shows(rule.kind, value)) return;
    badge->remove();
  }
  // Everything but 0 gets a badge, negative numbers too, so a count that can fall below 0 must be
  // cut off in its rule, as the money tree's is.
  if (value) button->add<IconAdditionView>(rule.kind, value).position(rule.place.x, rule.place.y);
}

}  // namespace

// The 0 is not shown, as arrows carry no number. No earlier badge is looked for, so a second call
// adds a second arrow.
void addArrow(Node& button, Point middle) {
  button.add<IconAdditionView>(Badge::Arrow, 0).position(middle.x, middle.y);
}

void carryBadges(Node& buttons) {
  // Takes any arguments or none, so the same function serves for the direct call and as handler of
  // the login event. It refers to the node, on which the handlers hang too.
  const auto showAll = [&buttons](const auto&...) {
    for (const Rule& rule : RULES) show(buttons, rule);
  };
  showAll();
  buttons.on<UserLoginDataOk>(showAll);
  buttons.on<RefreshBadge>([&buttons](const RefreshBadge& refresh) {
    // Goes through the whole table and does not stop at the first match, because a module can have
    // more than one rule.
    for (const Rule& rule : RULES)
      if (rule.module == refresh.module) show(buttons, rule);
  });
}
