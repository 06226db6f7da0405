/*
 * Works out the daily salary from the row of the player's prestige level and asks the server for
 * it. The reputation view and the offer popup share isSalaryDue() and takeSalary().
 */
#include "game/economy/Salary.h"

#include "game/award/AwardPopup.h"
#include "game/economy/ReputationLvInfo.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/ModuleSpec.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/VipFunc.h"
#include "proto/player.pb.h"

namespace {

struct TakeSalary {
  int amount;
  auto message() const { return request(Ask::TakeSalary, {amount}); }
  bool isAnswer(const msg::ConsumeListResMsg&) const { return true; }
};

int salary() {
  const auto* level = table<ReputationLvInfo>().find(user().prestigeLevel);
  return level ? level->rev : 0;
}

// The main screen's way to it.
struct SalaryOffer : Node {
  SalaryOffer() {
    if (isSalaryDue())
      open(AWARD_POPUP,
           {AwardNotice::Kind::Salary, {EasyGet::getAward(AwardKind::Coin, salary())}, takeSalary});
    // The node removes itself whether or not it has opened the popup.
    remove();
  }
};

const ModuleSpec offer = module<SalaryOffer>(SALARY, {.form = Form::Free});

}  // namespace

// Not due while a question is still unanswered, which hides the button meanwhile.
bool isSalaryDue() { return !waiting<TakeSalary>() && model<VipModel>().getVipFunc(VipFunc::Salary) == 0; }

void takeSalary() { ask(TakeSalary{salary()}); }
