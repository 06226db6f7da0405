#pragma once

#include <map>

#include "game/award/AwardInfo.h"
#include "game/campaign/UserChallengeVo.h"
#include "game/campaign/UserStorylineVo.h"
#include "game/core/Model.h"
#include "game/player/UserVo.h"

struct UserLoginDataOk {};     // the server has told who the player is, at every login
struct LoginComplete {};       // and all else that a login brings, such as his heroes and line-ups
struct UserBaseDataChange {};  // anything in UserVo
struct UserChangeLevel {};
struct GoldSpent {
  int amount;
};
struct UpdatePower {};  // of the line-up
struct UpdateMorale {};
struct GainHeroSoulSuccess {};  // blue, purple or orange souls

// The new role
struct ChooseSexSuccess {};
struct ChooseSexFailure {
  bool isNameUnlawful;  // otherwise somebody has it
};

class UserModel : public Model {
 public:
  UserModel();

  UserVo userVo;
  UserStorylineVo userStorylineVo;
  UserChallengeVo userChallengeVo;
  int logins = 0;  // and reconnections
  bool isLoginComplete = false;
  int gains = 0;              // that the server has told
  double gainedAt = -10'000;  // the last of them, on the steady clock

  void loginOk();

  // The one place where gains and costs reach the player.
  void updateData(const AwardInfo& award);

  // -1 keeps what there is.
  void updateMorale(int morale, int max = -1, int64_t recoverTime = -1);

 private:
  void gainExp(const AwardInfo& award);
  void levelUp(const AwardInfo& award);
  void askForMorale() const;

  int levelUp_ = 0;           // the number of the gain that told the present level
  std::map<int, int> taken_;  // experience of gains that came after it, by their numbers
};

// Who plays.
inline const UserVo& user() { return model<UserModel>().userVo; }
