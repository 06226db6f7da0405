#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/Model.h"
#include "game/league/BundAwardInfo.h"

// The server has done what the player asked of his league, and told all that it changed.
struct BundAction {
  int action;  // LeagueAction::…
};
struct BundWaterSuc {};
struct BundMembersCome {};  // the list of them, as it is now

// The player's membership.
struct MyBundVo {
  int leagueId = 0;                                         // 0 none
  int devoteCurrent = 0, devoteToday = 0, devoteTotal = 0;  // contribution: to be spent, and gained
  bool isDevote = false;                                    // he has donated today
};

struct DevoteVo {
  int64_t userId = 0;
  int tier = 0;  // 1 to 3
};

// The player's league. Members are known by their numbers.
struct MyBundInfoVo {
  int id = 0;
  std::string name;
  int level = 0;
  int exp = 0;
  std::string notice;
  std::string introduce;
  std::array<int, 2> condition{};  // whom it takes: up to this arena rank, from this level on
  bool autoJoin = false;
  std::vector<int64_t> master;  // the leader, then the vice leaders
  std::vector<int64_t> members;
  std::vector<int64_t> watering;        // who has watered the tree
  std::vector<DevoteVo> devoteMembers;  // today
  std::string logs;
  int flag = 0;  // 1 to 6
};

struct MyBundMemberVo {
  int64_t userId = 0;
  std::string name;
  int level = 0;
  int devoteToday = 0, devoteTotal = 0;
  std::string sex;
  int64_t loginTime = 0;
  bool isOnline = false;
  int vip = 0;
};

// A line of the league's log.
struct BundIncidentVo {
  std::string name;  // who did it, if anybody
  std::string onTime;
  std::string content;
};

// Somebody who wants to join.
struct BundAuditingVo {
  int64_t id = 0;
  std::string name;
  int level = 0;
  int sportsRan = 0;  // in the arena
  int64_t applyTime = 0;
};

// A league to choose from.
struct OtherBundVo {
  int bundId = 0;
  int placing = 0;
  int level = 0;
  std::string name;
  std::string bundHost;
  int number = 0;  // of members
  std::string bundIntroduce;
  int vip = 0;
  bool takesPlayer = false;  // if he applies
};

// What the player's watering has brought.
struct PrevWateringVo {
  int devote = 0;
  int exp = 0;  // of the league
};

class BundModel : public Model {
 public:
  enum Place { Member = 0, ViceLeader = 1, Leader = 2 };

  MyBundVo myBund;
  bool isAddBund() const { return myBund.leagueId > 0; }

  MyBundInfoVo bundInfo;
  Place getPlace(int64_t userId) const;
  bool isJiaoGuan(int64_t userId) const;               // has watered the tree
  std::vector<BundIncidentVo> getIncidentArr() const;  // the log

  std::vector<MyBundMemberVo> members;
  const MyBundMemberVo* getBundMemberVo(int64_t userId) const;
  std::string nameOf(int64_t userId) const;  // also of an immortal, and of whoever has left
  bool isNameBund(std::string_view name) const;

  std::vector<BundAuditingVo> auditingList;
  std::vector<OtherBundVo> otherBunds;
  std::optional<PrevWateringVo> prevWatering;  // until the player has read it
  int bigDialType = 0;                         // the slot of the wheel that he won, 1 to 8, until he sees it
};

std::string flagPicture(int flag);    // "" for none
std::string getOnTime(int64_t time);  // "today", "yesterday" …
void callCacheAward();                // the wheel has stopped
