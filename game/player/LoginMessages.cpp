#include <algorithm>
#include <optional>

#include "engine/scene/Stage.h"
#include "game/campaign/InstanceModel.h"
#include "game/campaign/StorylineMapInfo.h"
#include "game/core/Bounded.h"
#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/escort/DeliveryModel.h"
#include "game/formation/FormationModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/HeroSoulModel.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"
#include "game/net/Notes.h"
#include "game/net/Questions.h"
#include "game/net/ServerClock.h"
#include "game/player/ArmyTold.h"
#include "game/player/Currencies.h"
#include "game/player/UserModel.h"
#include "game/social/ChatModel.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/board.pb.h"

namespace {

void tellUser(UserVo& user, const msg::PlayerInfoResMsg& message) {
  user.userId = message.userid();
  user.serverId = message.serverid();
  user.name = message.name();
  user.sex = message.sex();
  user.level = upTo(MOST_LEVEL, message.level());
  user.exp = message.exp();
  user.maxExp = message.expmax();

  user.heroSoul = 0;  // unless told otherwise; of the other souls he keeps what a server does not tell
  for (const CurrencyRow& currency : CURRENCIES)
    if ((message.*currency.isTold)()) user.*currency.amount = (message.*currency.total)();
  user.anima = std::min(user.anima, UserVo::MAX_ANIMA);
  user.heroItems = itemCounts(message.heroitems());

  user.prestigeLevel = upTo(MOST_LEVEL, message.prestigelevel());
  user.vipLevel = upTo(MOST_LEVEL, message.viplevel());
  user.testVipLevel = message.testviplevel();
  user.testVipExpired = message.testvipexpired();
  user.payAmount = std::max(0, message.payamount());
  user.roleHeroId = message.roleheroid();
  user.roleSkillId = message.roleskillid();
  user.serverTime = message.servertime();
  user.openMainIconButtonIds.assign(message.funcids().begin(), message.funcids().end());
}

// A reconnected player can stand further than he knows: then the answer to his win was lost.
void tellLostWin(UserStorylineVo& storyline, StorylinePlace now, std::vector<int> opened) {
  const bool isSameMap = now.map == storyline.storylineMapId;
  if (isSameMap && now.point == storyline.storylineNowPointId) return;
  std::erase_if(opened, [&](int point) {
    return isSameMap && std::ranges::count(storyline.storylineOpenPointIdList, point);
  });
  storyline.updateData(now.map, now.point, opened);
}

void tellStoryline(UserModel& user, const msg::PlayerInfoResMsg& message) {
  UserStorylineVo& storyline = user.userStorylineVo;
  const StorylinePlace now = storylinePlaceOf(message.zzchapterid(), message.zznodeid());
  if (user.logins) tellLostWin(storyline, now, Cell(message.zzcurrentlyids()));
  storyline.storylineMapId = now.map;
  storyline.storylineNowPointId = now.point;
  storyline.storylineOpenPointIdList = Cell(message.zzcurrentlyids());
  storyline.storylineOpenMovieFlag = message.zzdialogflag() == 0 && !isOnItsWay(request(Ask::StorySeen));
}

// A win that waits for its reward is in here already, but the map is to hear of it with the reward.
void tellProgress(UserModel& user, const msg::PlayerInfoResMsg& message) {
  const auto& won = model<InstanceModel>().nextNodes;
  if (!won || won->battletype() != BattleType::Storyline) tellStoryline(user, message);
  if (won && won->battletype() == BattleType::Challenge) return;
  user.userChallengeVo.challengeMapId = message.tzchapterid();
  user.userChallengeVo.challengeNowPointId = message.tznodeid();
}

void tellSoulTraining(const msg::PlayerInfoResMsg& message) {
  HeroSoulModel& souls = model<HeroSoulModel>();
  souls.areUntold = !message.has_bluesoul() && !message.has_purplesoul();
  souls.currentTrainType = message.collecttype();
  if (message.has_cursoul()) souls.begin(message.cursoul());
}

void goOnWithIdleTraining(UserVo& user, const msg::PlayerInfoResMsg& message) {
  if (!message.has_keepolexp() || !message.has_keepoltime()) return;
  user.keepOLExp = message.keepolexp();
  user.keepOLTime = message.keepoltime();
  constexpr int64_t JUST_BEGUN = 12000;
  if (serverTime() > Bounded(user.keepOLTime) + JUST_BEGUN)
    emit(IdleTraining{user.keepOLTime});
  else
    send(request(Ask::EndIdleTraining));  // nobody would see it
}

struct LookAtBoard {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::BoardGame, {BoardAction::Enter, 2}); }
  bool isAnswer(const msg::MyZillionaireResMsg&) const { return true; }
};

void endLogin() {
  model<UserModel>().isLoginComplete = true;
  emit(ArmyTold{});
  emit(LoginComplete{});
}

// Of some servers nobody knows when they have told everything, nor in what order. But the player's army comes
// with every login, and the rest not much later.
class UntoldEnd : public Model {
 public:
  UntoldEnd() {
    on<ConnectionLost>([this](auto&) { waits_.reset(); });
  }
  void await() {
    waits_.emplace(*this);
    stage().steadyClock().every(*waits_, A_MOMENT, [this, left = MOMENTS]() mutable {
      if (isArmyTold()) emit(ArmyTold{});
      if (--left) return;
      waits_->end();
      endLogin();
    });
  }

 private:
  static constexpr auto A_MOMENT = 1s;
  static constexpr int MOMENTS = 10;  // who has no army by then can go elsewhere

  std::optional<Lease> waits_;
};

// Our server answers behind all that a login brings, however long that takes on a thin line. Others needn't
// answer at all.
void hearAll() {
  if (!hasOurRules()) model<UntoldEnd>().await();
  ask(model<UserModel>(), LookAtBoard(), [](Ending how) {
    if (how == Ending::Lost || !hasOurRules()) return;
    how == Ending::Late ? hearAll() : endLogin();
  });
}

void askForTheRest() {
  model<UserModel>().isLoginComplete = false;
  send(request(Ask::Activities));
  hearAll();
  sendDelivery(EscortAction::Enter);
  sendDelivery(EscortAction::Leave);  // elsewhere he need not hear of each cart
}

const Handles<msg::PlayerInfoResMsg> player{[](const msg::PlayerInfoResMsg& message) {
  UserModel& user = model<UserModel>();
  setServerTime(message.servertime());
  tellUser(user.userVo, message);
  tellProgress(user, message);
  tellSoulTraining(message);
  user.userVo.tryVip(serverTime(), message.testviplevel(), message.testvipexpired());
  askForTheRest();
  user.loginOk();  // whoever was in a room enters it again, and is nowhere else then
  startSecondTick();
  goOnWithIdleTraining(user.userVo, message);
  model<ChatModel>().setFirst();
}};

const Handles<msg::ChooseSexResMsg> roleChosen{[](const msg::ChooseSexResMsg& message) {
  if (message.issuc() == NewRole::Created)
    emit(ChooseSexSuccess{});
  else
    emit(ChooseSexFailure{.isNameUnlawful = message.issuc() == NewRole::NameNotAllowed});
}};

}  // namespace

bool isArmyTold() {
  const UserModel& user = model<UserModel>();
  const bool isThere =
      !model<HeroModel>().getHeroList().empty() && !model<FormationModel>().getAllFormation().empty();
  const bool hasLord = !user.userVo.sex.empty();  // before that nobody has an army
  return user.isLoginComplete || (!hasOurRules() && (isThere || !hasLord));
}
