/*
 * Describes three activities as rows with callbacks: Zhao Yun, Diao Chan and the wanted men. For
 * each, one function builds the steps from the player's present state, with what a step needs,
 * costs and brings. The two hero activities close once their hero is won, and their afterwards
 * callback brings the hero when the last deed is claimed. The wanted men have no such callback:
 * their awards hang on challenge maps and on a limit of login days, which the steps and the state
 * text must reckon alike.
 */
#include "proto/HeroDeeds.h"

#include <nlohmann/json.hpp>

#include "game/activity/ActiveParamInfo.h"
#include "game/campaign/ChallengeMapInfo.h"
#include "proto/Ask.h"
#include "server/Announce.h"
#include "server/Welcome.h"
#include "server/activity/ActivityRow.h"
#include "server/hero/Heroes.h"

// Two heroes who come to whoever does what they ask for, and nine men whom the player hunts.

namespace {

using Steps = std::vector<ActivityStep>;

// The hero is captured by value because the returned function outlives this call.
std::function<Span(const Session&)> untilWon(int hero) {
  return
      [hero](const Session& session) { return hasWon(session.player, hero) ? Span() : hisDays(1)(session); };
}

void bring(Session& session, int hero) {
  join(session, {.id = hero}, ChatText::Recruited);
  tellSpecialTraining(session);  // his deeds there are done as well
}

// ---- Zhao Yun. He takes nothing but gold.

Steps deedsForZhaoYun(const Session& session) {
  const Player& player = session.player;
  // The place in this list is the deed's number, counted from 1, so a change of order changes what
  // a recorded number means. Gold of 0 marks a deed that cannot be bought, and deeds[0] is asked
  // for again below.
  const struct {
    bool isDone;
    int gold;  // in its place
  } deeds[] = {{hasWon(player, ZhaoYun::Friend), 0},
               {player.level >= ZhaoYun::Level, ZhaoYun::GoldForLevel},
               {player.purse.strengthenStone >= ZhaoYun::StrengthenStones, ZhaoYun::GoldForStones},
               {player.purse.purpleSoul >= ZhaoYun::PurpleSouls, ZhaoYun::GoldForSouls}};
  Steps steps;
  for (int number = 0; const auto& deed : deeds) {
    ++number;
    steps.push_back({.number = number, .claim = {number, ZhaoYun::Free}, .isReached = deed.isDone});
    // A deed with a price gets a second entry under the same number. Deed 2, for example, is open
    // as {2, Free} once the level is reached, and as {2, ForGold} from the start for GoldForLevel.
    if (deed.gold)
      steps.push_back({.number = number,
                       .claim = {number, ZhaoYun::ForGold},
                       .isReached = true,
                       .price = {.gold = deed.gold}});
  }
  // This entry asks for the VIP level and the first deed together, and the other three deeds do
  // not matter to it.
  steps.push_back({.number = ZhaoYun::AT_ONCE,
                   .claim = {ZhaoYun::AT_ONCE},
                   .isReached = player.vipLevel >= ZhaoYun::VipLevel && deeds[0].isDone,
                   .chain = 1});
  return steps;
}

const RunsActivity zhaoYun({.id = Activity::Vip7Tasks,
                            .name = "七进七出",
                            .when = untilWon(ZhaoYun::Id),
                            .steps = deedsForZhaoYun,
                            .state =
                                [](const Session&, const std::vector<int>& taken) {
                                  // An untouched json value dumps as "null", so an empty list is
                                  // answered apart, with no text at all. Deeds 1 and 3 give
                                  // {"1":1,"3":1}.
                                  nlohmann::json done;
                                  for (const int deed : taken) done[std::to_string(deed)] = 1;
                                  return taken.empty() ? std::vector<std::string>()
                                                       : std::vector{done.dump()};
                                },
                            .afterwards =
                                [](Session& session, int deed) {
                                  // He comes for the last deed and for whatever number lies above
                                  // it, not for the earlier ones.
                                  if (deed >= ZhaoYun::LAST_DEED) bring(session, ZhaoYun::Id);
                                }});

// ---- Diao Chan. She takes what she asks for.

Reward given(size_t deed) {
  // Deeds count from 1 and the list from 0, so deed 2 reads counts[1]; a deed of 0 must not be
  // passed. A missing row or a short list leaves a default ItemCount, and an id that is neither of
  // the two below brings nothing.
  const ActiveParamInfo* info = table<ActiveParamInfo>().find("20131013diaochan");
  const ItemCount given = info && deed <= info->counts.size() ? countIn(info->counts[deed - 1]) : ItemCount();
  if (given.id == DiaoChan::Gives::PurpleSouls) return {.purse = {.purpleSoul = given.count}};
  if (given.id == DiaoChan::Gives::Experience) return {.exp = given.count};
  return {};
}

// The last deed stands here twice under one number, once for souls and once for gold, so the
// claim's second part tells which price is paid. Apart from the first deed, the price is the sole
// condition.
Steps deedsForDiaoChan(const Session& session) {
  return {{.number = 1,
           .claim = {1},
           .isReached = hasWon(session.player, DiaoChan::Friend),
           .reward = given(1),
           .price = {.coin = DiaoChan::Coins}},
          {.number = 2,
           .claim = {2},
           .isReached = true,
           .reward = given(2),
           .price = {.strengthenStone = DiaoChan::StrengthenStones}},
          {.number = DiaoChan::LAST_DEED,
           .claim = {DiaoChan::LAST_DEED, DiaoChan::ForSouls},
           .isReached = true,
           .price = {.purpleSoul = DiaoChan::PurpleSouls}},
          {.number = DiaoChan::LAST_DEED,
           .claim = {DiaoChan::LAST_DEED, DiaoChan::ForGold},
           .isReached = true,
           .price = {.gold = DiaoChan::Gold}}};
}

const RunsActivity diaoChan({.id = Activity::ThreeSteps,
                             .name = "闭月貂蝉",
                             .when = untilWon(DiaoChan::Id),
                             .steps = deedsForDiaoChan,
                             .afterwards = [](Session& session, int deed) {
                               // The two earlier deeds have their own rewards and bring nobody.
                               if (deed != DiaoChan::LAST_DEED) return;
                               bring(session, DiaoChan::Id);
                               session.tell(Told::HeroGranted, {DiaoChan::Id});
                             }});

// ---- The wanted men. Each stands in the last fight of a challenge map, and has a week more than the one
// before.

constexpr int FIRST_DAY = 4, FIRST_LIMIT = 14, WEEK = 7;

// Maps count from 1: map 1 has until login day 14, map 2 until 21, map 3 until 28.
int limitOf(int map) { return FIRST_LIMIT + (map - 1) * WEEK; }

// Awards are matched to maps by their order in the row: the first belongs to map 1, the second to
// map 2. A row that is moved or left out would shift the rest.
Steps wantedMen(const Session& session) {
  const Player& player = session.player;
  Steps steps;
  for (int map = 0; const int award : activityCounts("20131010chapteraward")) {
    ++map;
    // The player must stand beyond the map, so a challengeMap of 3 reaches men 1 and 2 but not 3.
    // The limit day itself still counts.
    steps.push_back(
        {.number = map,
         .claim = {map},
         .isReached = player.campaign.challengeMap > map && player.activities.loginDays <= limitOf(map),
         .reward = rewardOf(award),
         .chain = map,
         .comesByLetter = true});
  }
  return steps;
}

// "1:桃园试炼，还剩4天:0" for each: the map, its name and how long, and whether he was caught or is gone.
std::vector<std::string> fates(const Session& session, const std::vector<int>& caught) {
  // The order matters twice: it picks from words below, and the number itself ends the text that
  // is sent.
  enum { Open, Caught, Gone };
  std::vector<std::string> fates;
  for (const ChallengeMapInfo& map : table<ChallengeMapInfo>()) {
    // The added 1 counts the limit day as a day left, in step with the <= in wantedMen. For map 1,
    // login day 14 leaves 1 day and is open, and day 15 leaves 0 and is gone.
    const int days = limitOf(map.mapId) + 1 - session.player.activities.loginDays;
    // Caught is asked first, so a man who was caught does not turn to gone when his days run out.
    const int fate = std::ranges::count(caught, map.mapId) ? Caught : days > 0 ? Open : Gone;
    const std::string words[] = {"还剩" + std::to_string(days) + "天", "奖励已寄", "已过期"};
    fates.push_back(std::to_string(map.mapId) + ":" + map.mapName + "，" + words[fate] + ":" +
                    std::to_string(fate));
  }
  return fates;
}

const RunsActivity wanted({.id = Activity::ChapterHeroes,
                           .name = "悬赏令",
                           .when = hisDays(FIRST_DAY, 70),
                           .steps = wantedMen,
                           .state = fates});

}  // namespace
