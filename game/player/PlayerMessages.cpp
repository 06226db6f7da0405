/*
 * Takes in what the server tells of the player and passes it to the models, then to whoever
 * listens. A PlayerInfoResMsg replaces the state as a whole at login, and a PropertiesResMsg
 * brings gains, which are either booked at once or handed on as a reward. The other handlers deal
 * with use counts, the choice of a role and morale. They share UserModel and VipModel, and fill
 * these before they emit events or refresh badges that depend on them.
 */
#include <algorithm>

#include "game/award/RewardVo.h"
#include "game/core/Countdowns.h"
#include "game/hero/HeroSoulModel.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"
#include "game/net/News.h"
#include "game/net/ServerClock.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/social/ChatModel.h"
#include "game/ui/Badges.h"
#include "proto/Ask.h"
#include "proto/Numbers.h"
#include "proto/player.pb.h"
#include "proto/road.pb.h"

namespace {

constexpr int64_t MAX_ANIMA = 8000;

// The trial counts while it runs. Nothing lowers the level when it ends: the server tells the new one.
void tryVip(UserVo& user, int testLevel, int64_t expires) {
  // Takes the higher of the two levels: a running trial of 4 lifts level 2 to 4 but leaves level 6
  // alone. It compares with serverTime(), so the clock has to be set first.
  if (serverTime() < expires) user.vipLevel = std::max(user.vipLevel, testLevel);
}

void tellUser(UserVo& user, const msg::PlayerInfoResMsg& message) {
  user.userId = message.userid();
  user.serverId = message.serverid();
  user.name = message.name();
  user.sex = message.sex();
  user.level = message.level();
  user.exp = message.exp();
  user.maxExp = message.expmax();

  user.coin = message.coin();
  user.goldCoin = message.yuanbao();
  // The type is spelled out because the two arguments differ in theirs and std::min could not
  // deduce one. An anima of 9000 is stored as 8000.
  user.anima = std::min<int64_t>(message.anima(), MAX_ANIMA);
  user.peach = message.peach();
  user.battleSoul = message.battlesoul();
  user.strengthenStone = message.strengthenstone();
  user.minStone = message.minstone();
  user.hoe = message.hoe();
  user.piece1 = message.piece1();
  user.piece2 = message.piece2();
  // A field that was not sent reads as its default, so without these checks a silent message would
  // overwrite the souls that are already known.
  if (message.has_bluesoul()) user.blueSoul = message.bluesoul();
  if (message.has_purplesoul()) user.purpleSoul = message.purplesoul();
  if (message.has_orangesoul()) user.orangeSoul = message.orangesoul();
  if (message.has_wusoul()) user.wuSoul = message.wusoul();
  user.heroSoul = message.herosoul();
  // Emptied first, or items that the player no longer has would survive a second login.
  user.heroItems.clear();
  for (const auto& [id, count] : itemCounts(message.heroitems())) user.heroItems[id] = count;

  user.prestige = message.prestige();
  user.prestigeLevel = message.prestigelevel();
  // This is the level without the trial. The login handler has to call tryVip() afterwards, or a
  // running trial would not count.
  user.vipLevel = message.viplevel();
  user.testVipLevel = message.testviplevel();
  user.testVipExpired = message.testvipexpired();
  user.payAmount = message.payamount();
  user.roleHeroId = message.roleheroid();
  user.roleSkillId = message.roleskillid();
  user.serverTime = message.servertime();
  user.openMainIconButtonIds.assign(message.funcids().begin(), message.funcids().end());
}

void tellProgress(UserModel& user, const msg::PlayerInfoResMsg& message) {
  UserStorylineVo& storyline = user.userStorylineVo;
  storyline.storylineMapId = message.zzchapterid();
  storyline.storylineNowPointId = message.zznodeid();
  storyline.storylineOpenPointIdList = Cell(message.zzcurrentlyids());
  storyline.storylineOpenMovieFlag = message.zzdialogflag() == 0;
  user.userChallengeVo.challengeMapId = message.tzchapterid();
  user.userChallengeVo.challengeNowPointId = message.tznodeid();
  model<InstanceModel>().nextNodes.reset();  // what waited there is in here already
}

// A message without cursoul still sets the type of training, but begins nothing.
void tellSoulTraining(const msg::PlayerInfoResMsg& message) {
  HeroSoulModel& souls = model<HeroSoulModel>();
  souls.currentTrainType = message.collecttype();
  if (message.has_cursoul()) souls.begin(message.cursoul());
}

void goOnWithIdleTraining(UserVo& user, const msg::PlayerInfoResMsg& message) {
  // Both values are needed; with only one of them the earlier pair stays untouched.
  if (!message.has_keepolexp() || !message.has_keepoltime()) return;
  user.keepOLExp = message.keepolexp();
  user.keepOLTime = message.keepoltime();
  constexpr int64_t JUST_BEGUN = 12000;
  // With a keepOLTime of 100000, nothing is emitted up to a server time of 112000, and
  // IdleTraining from 112001 on.
  if (serverTime() > user.keepOLTime + JUST_BEGUN) emit(IdleTraining{user.keepOLTime});
}

// Only sends. The answers come later as messages of their own, so nothing after this call may
// count on them.
void askForTheRest() {
  send(request(Ask::Activities));
  send(request(Ask::BoardGame, {BoardAction::Enter, 2}));
  msg::TransFoodReqMsg escorts;
  escorts.set_msgtype(EscortAction::Enter);
  send(escorts);
}

// The order matters: the clock comes first because tryVip() and goOnWithIdleTraining() compare
// with it, and tellUser() comes before tryVip(), which raises the level just told. loginOk()
// follows when user, progress and soul training are filled in.
const Handles<msg::PlayerInfoResMsg> player{[](const msg::PlayerInfoResMsg& message) {
  UserModel& user = model<UserModel>();
  setServerTime(message.servertime());
  tellUser(user.userVo, message);
  tellProgress(user, message);
  tellSoulTraining(message);
  tryVip(user.userVo, message.testviplevel(), message.testvipexpired());
  user.loginOk();
  startSecondTick();
  goOnWithIdleTraining(user.userVo, message);
  askForTheRest();
  model<ChatModel>().setFirst();
}};

// Only translates the message; nothing is added to the player here. That is left to updateData()
// or to the reward made from these gains.
AwardInfo gainsOf(const msg::PropertiesResMsg& message) {
  AwardInfo gains;
  gains.showType = message.type();
  gains.exp = message.exp();
  gains.anima = message.anima();
  gains.coin = message.coin();
  gains.goldCoin = message.yuanbao();
  gains.battleSoul = message.battlesoul();
  gains.generalSoulBlue = message.bluesoul();
  gains.generalSoulPurple = message.purplesoul();
  gains.generalSoulOrange = message.orangesoul();
  gains.hoe = message.hoe();
  gains.minStone = message.minstone();
  gains.peach = message.peach();
  gains.prestige = message.prestige();
  gains.prestigeLevel = message.prestigelevel();
  gains.strengthenStone = message.strengthenstone();
  gains.piece1 = message.piece1();
  gains.piece2 = message.piece2();
  gains.heroSoul = message.herosoul();
  gains.wuSoul = message.wusoul();
  gains.heroItems = itemCounts(message.heroitems());
  gains.currentLv = message.level();
  gains.currentExp = message.currentexp();
  for (const msg::PropertiesItem& item : message.otheritems())
    gains.otherItems.push_back({item.id(), item.type(), item.count()});
  return gains;
}

// A gain that is shown is the player's when he takes it.
void show(const AwardInfo& gains) {
  // Gains go one of three ways: straight to the player, into a reward panel at once, or into the
  // RewardPool under their type until they are fetched.
  switch (gains.showType) {
    case AwardShowType::None:
    case AwardShowType::Sign:
      return model<UserModel>().updateData(gains);

    case AwardShowType::Campaign:
    case AwardShowType::Merit:
    case AwardShowType::Challenge:
      return open(REWARD, battleReward(gains));

    case AwardShowType::Training:
      // With the training panel open, the break leads to the ordinary reward at the end; otherwise
      // the gain is kept in the pool like those below.
      if (isOpen(TRAINING_UI)) break;
      [[fallthrough]];
    case AwardShowType::Palace:
    case AwardShowType::TreasuryCards:
    case AwardShowType::GoldMine:
    case AwardShowType::BoardGame:
    case AwardShowType::WorldBoss:
    case AwardShowType::LeagueWheel:
      return model<RewardPool>().keep(gains.showType, battleReward(gains));
  }
  // There is no default case, so a type that is not listed above ends here too.
  open(REWARD, ordinaryReward(gains));
}

const Handles<msg::PropertiesResMsg> gains{[](const msg::PropertiesResMsg& message) {
  UserVo& user = model<UserModel>().userVo;
  // The VIP fields take effect at once, even if the gains of the same message wait in a reward.
  // The plain level goes first because tryVip() builds on it: level 3 with a running trial of 5
  // gives 5.
  if (message.has_viplevel()) user.vipLevel = message.viplevel();
  if (message.has_payamount()) user.payAmount = message.payamount();
  if (message.has_testvipexpired()) tryVip(user, message.testviplevel(), message.testvipexpired());
  show(gainsOf(message));
}};

const Handles<msg::ConsumeListResMsg> useCounts{[](const msg::ConsumeListResMsg& message) {
  VipModel& vip = model<VipModel>();
  std::vector<int> changed;
  for (const msg::ComsumeResMsg& use : message.list()) {
    // Must come before addVipFunc(), which stores the new count; afterwards no difference could be
    // found.
    if (use.nowcount() != vip.getVipFunc(use.funcid())) changed.push_back(use.funcid());
    vip.addVipFunc(use.funcid(), use.nowcount());
  }
  for (const msg::ConsumeTipsMsg& tip : message.tips()) vip.funcTipMap[tip.funcid()] = tip.tip();

  if (std::ranges::count(changed, VipFunc::ForgeSoul)) emit(ForgeSoulCountChanged{});
  // Emitted after the loop over the tips, since a listener may erase entries from funcTipMap, as
  // the panel for choosing what asks does. Entries from earlier messages count as well.
  if (!vip.funcTipMap.empty()) emit(UpdateStateRes{});
  for (const int func : changed) {
    if (func == VipFunc::MoneyTree) refreshBadge(MONEY_TREE);
    if (func == VipFunc::CollectMerit) refreshBadge(GONGXUN);
    if (func == VipFunc::OfferPeaches) refreshBadge(ARMY_ADVISER);
    if (func == VipFunc::Salary) refreshBadge(SALARY);
  }
  // Goes out even if no count has changed.
  emit(VipCountUpData{});
}};

const Handles<msg::ChooseSexResMsg> roleChosen{[](const msg::ChooseSexResMsg& message) {
  // 1 is success and 2 a name that is not allowed; any other value is a failure that does not
  // blame the name.
  if (message.issuc() == 1)
    emit(ChooseSexSuccess{});
  else
    emit(ChooseSexFailure{.isNameUnlawful = message.issuc() == 2});
}};

const News morale{Told::Morale, [](const msg::IntResMsg& news) {
                    // The wait is relative and is turned into a point in server time: 3000 at
                    // 50000 becomes 53000. A wait of -1 is passed on as it is, not added.
                    const int wait = numberOf(news, 2);
                    model<UserModel>().updateMorale(numberOf(news, 0), numberOf(news, 1),
                                                    wait == -1 ? -1 : serverTime() + wait);
                  }};

}  // namespace
