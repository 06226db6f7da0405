#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/core/Model.h"

struct GiftReceived {};  // another list of gifts that the player has had
struct GoldCoinAwardData {};
struct PrivilegeDataCom {};
struct MembershipUpdate {};
struct BackGiftUpdate {};
struct SevenDayAwardDataCom {};

// A gift for certain players.
struct PrivilegeAwardVo {
  int id = 0;
  int awardId = 0;
  int type = 0;  // its picture
  std::string title;
  int cdk = 0;  // above 0: it asks for a code
};

// A gift that makes up for something.
struct BackGiftVo {
  struct Award {
    int type = 0;  // AwardKind::…
    int count = 0;
  };
  int compenId = 0;
  std::vector<Award> awards;
  bool isclose = false;
  std::string title;
  std::string content;
};

class GiftModel : public Model {
 public:
  bool isCanAward() const;  // there is a gift for gold that the player has not bought
  std::optional<std::vector<PrivilegeAwardVo>> privileges;  // none: the server has not told them yet
  std::optional<BackGiftVo> backGift;
  struct RechargeDay {
    int gold = 0;        // bought today
    bool isGet = false;  // today's award is taken
  } rechargeDay;
  bool isReward() const { return backGift && !backGift->isclose; }  // it can be taken
};

// Membership of the platform.
struct LusterPassModel : Model {
  bool isLusterVip = false;
  bool isLusterYearVip = false;
  int lusterVipLevel = 0;
};
