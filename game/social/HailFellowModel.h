#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "game/core/Model.h"
#include "game/core/OrderedMap.h"

struct HailFellowDataCom {};  // the lists
struct FlowerCom {};          // somebody sent flowers

// Who is to get some.
struct FlowerReceiver {
  int64_t id = 0;
  std::string name;
};

// Another player in one of the lists.
struct HailFellowVo {
  static constexpr int OFFLINE = 0, UNKNOWN = -1;

  int64_t userId = 0;
  std::string name;
  int type = 0;  // FriendList::…
  int level = 0;
  bool isMan = false;
  int param = UNKNOWN;  // friends: whether he is online; senders of flowers: how many
  int fightForce = 0;
  std::optional<int> prestige;  // that flowers have brought, where it is less than usual
};

class HailFellowModel : public Model {
 public:
  using List = OrderedMap<int64_t, HailFellowVo>;

  // By FriendList::…
  const List& getHailFellowList(int kind) const;
  const HailFellowVo* getHailFellow(int kind, int64_t userId) const;
  bool isStayList(int kind, int64_t userId) const { return getHailFellow(kind, userId); }
  int canList(int64_t userId) const;  // the first list that he is in, 0 none

  void addHailFellow(const HailFellowVo& fellow) { lists[fellow.type].put(fellow.userId, fellow); }
  void removeHailFellow(int kind, int64_t userId) { lists[kind].remove(userId); }
  void removeAll(int kind) { lists[kind].clear(); }

  int flowerCount = 0;
  bool hasSentFlower = false;  // today

 private:
  std::map<int, List> lists;
};
