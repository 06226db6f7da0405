/*
 * Answers questions about the player's league from the data in BundModel: a member's rank, his
 * name, and the log as readable entries. The log is a string of JSON records, which
 * getIncidentArr() splits and incidentOf() turns into text with the help of the language table.
 * Beside the model stand free functions for flag pictures, for days in words and for rewards that
 * were held back.
 */
#include "game/league/BundModel.h"

#include <algorithm>
#include <cmath>

#include "engine/platform/Time.h"
#include "game/award/RewardVo.h"
#include "game/core/Format.h"
#include "game/core/Json.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/core/Split.h"
#include "proto/Awards.h"
#include "proto/League.h"

namespace {

// Noon stands for the whole day, so that differences count calendar days and not hours.
int64_t noonOf(int64_t time) {
  const LocalTime day = localTime(time);
  return sinceEpoch({day.year, day.month, day.day, 12});
}

// What fills a log line is a name from the table of texts, or it stands for itself.
std::string told(const Json& argument) {
  const std::string text = argument.is_string() ? argument.get<std::string>() : argument.dump();
  const std::string known = lang(text);
  return known.empty() ? text : known;
}

// The record's code chooses a sentence, and the entries of "d" fill its places in order: the first
// goes to {0}, the second to {1}. A name has its own column, so {u} is then taken out of the
// sentence.
BundIncidentVo incidentOf(const Json& record) {
  BundIncidentVo incident{.name = textIn(record, "u"),
                          .onTime = getOnTime(numberIn(record, "t")),
                          .content = lang("bund_code" + textIn(record, "c"))};
  int place = 0;
  for (const Json& argument : record.value("d", Json::array()))
    replaceFirst(incident.content, "{" + std::to_string(place++) + "}", told(argument));
  if (!incident.name.empty()) replaceFirst(incident.content, "{u}", "");
  return incident;
}

}  // namespace

// Rank follows from the position in master: the first is the leader, later ones are vice leaders,
// and whoever is absent is a plain member. The order of that list must therefore be kept.
BundModel::Place BundModel::getPlace(int64_t userId) const {
  const auto officer = std::ranges::find(bundInfo.master, userId);
  if (officer == bundInfo.master.end()) return Member;
  return officer == bundInfo.master.begin() ? Leader : ViceLeader;
}

bool BundModel::isJiaoGuan(int64_t userId) const { return std::ranges::count(bundInfo.watering, userId); }

std::vector<BundIncidentVo> BundModel::getIncidentArr() const {
  std::vector<BundIncidentVo> incidents;
  // A piece that does not yield a JSON object is skipped, so one bad record does not cost the rest
  // of the log.
  for (const std::string_view text : split(bundInfo.logs, '|'))
    if (const Json record = readJson(text); record.is_object()) incidents.push_back(incidentOf(record));
  return incidents;
}

// The pointer leads into members, so it must not be kept across a change of that list. It is null
// for an unknown id.
const MyBundMemberVo* BundModel::getBundMemberVo(int64_t userId) const {
  const auto member = std::ranges::find(members, userId, &MyBundMemberVo::userId);
  return member == members.end() ? nullptr : &*member;
}

std::string BundModel::nameOf(int64_t userId) const {
  const MyBundMemberVo* member = getBundMemberVo(userId);
  return member ? member->name : lang(userId == IMMORTAL ? "bund_ccc3" : "bund_hasLeft");
}

bool BundModel::isNameBund(std::string_view name) const {
  return std::ranges::count(members, name, &MyBundMemberVo::name);
}

// Flags outside 1 to 6 give an empty name.
std::string flagPicture(int flag) {
  constexpr int FLAGS = 6;
  return flag >= 1 && flag <= FLAGS ? "tongMengQiZhi_" + std::to_string(flag) + ".png" : "";
}

std::string getOnTime(int64_t time) {
  // From 23:00 yesterday to 1:00 today is one day, which gives bund_ccc12. Rounding absorbs days
  // of 23 or 25 hours, as 23/24 still becomes 1. The clamp takes future times as today and
  // anything older than three days as three, so the keys run from 11 to 14.
  const auto days = std::lround(static_cast<double>(noonOf(serverTime()) - noonOf(time)) / DAY);
  return lang("bund_ccc" + std::to_string(11 + std::clamp(days, 0L, 3L)));
}

// Takes the wheel's rewards from the pool one by one and grants each, until take() yields none.
void callCacheAward() {
  while (const Reward reward = model<RewardPool>().take(AwardShowType::LeagueWheel)) gainReward(*reward);
}
