/*
 * Decides which points of the storyline and of the challenges a player may fight at, and what a
 * win there changes. opponents() gives the army of an open point, else an empty one; win() first
 * moves the progress on, then tells the client and gives the reward. The Contest objects near the
 * end tie both to the battle types. Progress lies in player.campaign, except for the challenge
 * maps finished today, which player.today holds. catchUp() derives functions, lessons and magic
 * weapons from that progress.
 */
#include "server/campaign/Campaign.h"

#include <algorithm>
#include <set>

#include "game/campaign/ChallengeMapInfo.h"
#include "game/campaign/StorylineMapInfo.h"
#include "game/item/GemstoneInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "proto/Items.h"
#include "proto/campaign.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/battle/Armies.h"
#include "server/battle/Contest.h"
#include "server/guide/Guide.h"
#include "server/item/Items.h"
#include "server/player/Uses.h"
#include "server/social/Letters.h"
#include "server/welfare/Gifts.h"

namespace {

// Null: no map has this point.
template <class Map>
const Map* mapOf(int point) {
  const auto map = std::ranges::find_if(
      table<Map>(), [point](const Map& map) { return std::ranges::count(map.allPoint, point) > 0; });
  return map == table<Map>().end() ? nullptr : &*map;
}

// 0: it is the last one of its map.
int pointAfter(int point, const std::vector<int>& points) {
  // The point must be in the list, else this steps beyond its end. Of {11, 12, 13}, 12 gives 13
  // and 13 gives 0.
  const auto next = std::ranges::find(points, point) + 1;
  return next == points.end() ? 0 : *next;
}

// ---- The storyline

bool isOpen(const Player& player, const StorylinePointInfo& point) {
  const StorylineMapInfo* map = mapOf<StorylineMapInfo>(point.pointId);
  const Campaign& campaign = player.campaign;
  if (!map || map->mapId > campaign.map || point.unlockLevel > player.level) return false;
  if (map->mapId < campaign.map) return true;
  // On the current map the order of campaign.open counts: a point is open if it stands no later
  // than the current one. With {7, 9, 8} and current point 8 all three are open; with current
  // point 9, 8 is not yet.
  const auto open = std::ranges::find(campaign.open, point.pointId);
  return open != campaign.open.end() && open <= std::ranges::find(campaign.open, campaign.point);
}

// Moves the player to the next point of the map or to the next map. The points that open with it.
std::vector<int> leadOn(Campaign& campaign, const StorylinePointInfo& won) {
  // The triggered points go in front of the next one, so isOpen() lets the player fight there at
  // once. If 7 is won, triggers 9 and is followed by 8, open grows from {7} to {7, 9, 8} and the
  // current point is 8.
  std::vector<int> opened = won.triggerPoints;
  if (const int next = pointAfter(won.pointId, mapOf<StorylineMapInfo>(won.pointId)->allPoint)) {
    campaign.point = next;
    if (!std::ranges::count(opened, next) && !std::ranges::count(campaign.open, next)) opened.push_back(next);
  } else if (const auto* map = table<StorylineMapInfo>().ifAny(campaign.map + 1)) {
    // The old map's points can be forgotten, since isOpen() takes every map below the current one
    // as open, level permitting.
    campaign.map = map->mapId;
    campaign.point = map->allPoint.front();
    campaign.storySeen = false;
    campaign.open.clear();
    opened = {campaign.point};
  } else {
    // Map and point stay at the last ones. This flag alone tells pointsWon() that the last point
    // is won too, and win() that nothing more is to be had.
    campaign.isOver = true;
  }
  campaign.open.insert(campaign.open.end(), opened.begin(), opened.end());
  return opened;
}

// The things that a first win brings, as its reward shows them. They lie in the bag already; what a full one
// doesn't take comes by letter.
std::vector<msg::PropertiesItem> receiveThings(Session& session, const StorylinePointInfo& won) {
  const bool isMagic = won.type == ItemType::MagicWeapon;  // then things are named by their row, else by type
  msg::StorylineAwardResMsg award;
  std::vector<msg::PropertiesItem> shown;
  int gems = 0;
  for (const int thing : won.item) {
    Item item{.type = isMagic ? won.type : thing, .row = isMagic ? thing : 1};
    if (item.type == ItemType::Gem) item.row = plainGem(1, ++gems)->id;  // each finds a hole of its own
    if (const auto info = putIntoBag(session, item)) {
      *award.add_items() = *info;
      shown.push_back(gainOf(*info));
    } else {
      sendAfter(session, item);
    }
  }
  if (!shown.empty()) session.send(award);
  return shown;
}

// Adds only what is missing, so catchUp() may run it again for points won long ago.
void openFunctions(Player& player, const StorylinePointInfo& won) {
  for (const int function : won.openFunctionId)
    if (!std::ranges::count(player.functions, function)) player.functions.push_back(function);
}

std::vector<const StorylinePointInfo*> pointsWon(const Campaign& campaign) {
  std::vector<const StorylinePointInfo*> points;
  for (const StorylineMapInfo& map : table<StorylineMapInfo>())
    for (const int point : map.allPoint) {
      // Relies on the table being in the order of play, as the first point not yet won ends the
      // walk. With maps {1, 2, 3} and {4, 5} and current point 5, the result is 1 to 4, and once
      // the campaign is over 1 to 5.
      if (map.mapId > campaign.map || (point == campaign.point && !campaign.isOver)) return points;
      if (const auto* won = table<StorylinePointInfo>().find(point)) points.push_back(won);
    }
  return points;
}

// What those had taught who came by before anybody kept count: the merit field's lesson came later than now.
std::vector<int> lessonsBefore(const std::vector<const StorylinePointInfo*>& won) {
  constexpr int LESSON_OF_MERIT = 20075;
  const bool knowsMerit = std::ranges::count(won, LESSON_OF_MERIT, &StorylinePointInfo::pointId) > 0;
  std::vector<int> lessons;
  for (const StorylinePointInfo* point : won)
    for (const int task : point->guide)
      if (task != GuidActionId::FightForMerit || knowsMerit) lessons.push_back(task);
  return lessons;
}

// Only for the current point. leadOn() has to come first, because the progress message below reads
// map and point from the campaign that it has changed.
msg::PropertiesResMsg winStoryline(Session& session, const StorylinePointInfo& point) {
  Campaign& campaign = session.player.campaign;
  const std::vector<int> opened = leadOn(campaign, point);
  openFunctions(session.player, point);
  // These states are sent anew only when the point opens a function, and after openFunctions() has
  // noted it.
  if (!point.openFunctionId.empty()) {
    tellTraining(session);
    tellPalace(session);
    tellMeritField(session);
    tellWorldBoss(session);
    tellArena(session);
    tellGiftsForGold(session);
  }

  handOut(session, point.guide);  // first, since the client leads on from here when it knows the next point
  msg::NextNodesResMsg progress;
  progress.set_battletype(BattleType::Storyline);
  progress.set_chapterid(campaign.map);
  progress.set_nodeid(campaign.next());
  if (!opened.empty()) progress.set_currentlyids(joined(opened));
  session.send(progress);
  Reward reward = rewardOf(point.awardId);
  reward.things = receiveThings(session, point);
  return give(session, reward, AwardShowType::Campaign);
}

const AnswersAsk storySeen(Ask::StorySeen, [](Session& session, const msg::IntReqMsg&) {
  session.player.campaign.storySeen = true;
});

// ---- Challenges

// Where the player goes next on this map; 0: nowhere today.
int challengeOf(const Player& player, const ChallengeMapInfo& map) {
  // A map finished today comes first, whatever else is stored. Then counts the point of a run
  // already begun, then the frontier if this is the furthest map; any other map begins at its
  // first point.
  if (std::ranges::count(player.today.challenges, map.mapId)) return 0;
  const Campaign& campaign = player.campaign;
  const auto known = campaign.challenges.find(map.mapId);
  if (known != campaign.challenges.end() && known->second) return known->second;  // 0: in older files
  return map.mapId == campaign.challengeMap ? campaign.challengePoint : map.allPoint.front();
}

// Unlike in the storyline, only the very next point of a run is open, so a point already won can't
// be fought again until the map's next run.
bool isOpen(Player& player, const ChallengePointInfo& point) {
  const ChallengeMapInfo* map = mapOf<ChallengeMapInfo>(point.pointId);
  return map && hasFunction(player, "btn_tiaozhan") && map->mapId <= player.campaign.challengeMap &&
         map->openLv <= player.level && point.unlockLevel <= player.level &&
         challengeOf(player, *map) == point.pointId && moraleOf(player) > 0;
}

// Each map has one run a day.
msg::ChallengeInfo stateOf(const Player& player, const ChallengeMapInfo& map) {
  const int next = challengeOf(player, map);
  msg::ChallengeInfo state;
  state.set_chapterid(map.mapId);
  // The client gets -1 and no runs left where challengeOf() gives 0.
  state.set_nodeid(next ? next : -1);
  state.set_lefttimes(next ? 1 : 0);
  return state;
}

// The last point of a map ends its run, and the first time it opens the next map.
void leadOn(Player& player, const ChallengePointInfo& won, const ChallengeMapInfo& map, bool isOfToday) {
  Campaign& campaign = player.campaign;
  const int next = pointAfter(won.pointId, map.allPoint);
  if (next) {
    // Kept for each map, so several runs can be under way at once and go on later where they
    // stopped.
    campaign.challenges[map.mapId] = next;
  } else {
    campaign.challenges.erase(map.mapId);
    if (isOfToday) player.today.challenges.push_back(map.mapId);  // else it was yesterday's run
  }
  // A repeated run on an earlier map leaves the frontier alone.
  if (map.mapId != campaign.challengeMap) return;
  // The number rises even behind the last map. If that is 9, its last win leaves challengeMap at
  // 10 and challengePoint at 0; map 9 then counts as an earlier one and can be run again from its
  // first point.
  const auto* following = next ? nullptr : table<ChallengeMapInfo>().ifAny(++campaign.challengeMap);
  campaign.challengePoint = following ? following->allPoint.front() : next;
}

// Who has won some before anybody kept count wears them still, has sold them, or finds them in his letters.
// The book alone may have come from elsewhere, and had another keeper then.
std::vector<int> magicWeaponsBefore(const Player& player) {
  constexpr int BOOK = 23, ITS_KEEPER = 56;
  std::set<int> has(player.soldMagicWeapons.begin(), player.soldMagicWeapons.end());
  const auto note = [&has](const Item& thing) {
    if (thing.type == ItemType::MagicWeapon) has.insert(thing.row);
  };
  for (const Item& item : player.items) note(item);
  for (const Mail& letter : player.mails)
    if (!letter.taken) note(letter.thing);
  // Compares point ids as if they rose along the maps. With 40 next, an owned weapon of point 30
  // counts as won and one of point 45 does not; the book counts only when the next point is above
  // 56.
  const int next = player.campaign.challengePoint;  // 0 behind the last map
  std::vector<int> won;
  for (const ChallengePointInfo& point : table<ChallengePointInfo>()) {
    const int keeper = point.magicWeapon == BOOK ? ITS_KEEPER : point.pointId;
    if (has.contains(point.magicWeapon) && (!next || keeper < next)) won.push_back(point.magicWeapon);
  }
  return won;
}

// Each comes once, whatever has become of it. Shown with the rest of the reward.
void receiveMagicWeapon(Session& session, int row, Reward& reward) {
  // Row 0 means that the point has no weapon. The row is noted before receive(), so it counts as
  // had even if that returns nothing to show.
  std::vector<int>& won = session.player.campaign.magicWeapons;
  if (!row || std::ranges::count(won, row)) return;
  won.push_back(row);
  if (const auto weapon = receive(session, {.type = ItemType::MagicWeapon, .row = row}))
    reward.things.push_back(gainOf(*weapon));
}

msg::PropertiesResMsg winChallenge(Session& session, const ChallengePointInfo& point, bool isOfToday) {
  const ChallengeMapInfo& map = *mapOf<ChallengeMapInfo>(point.pointId);
  const Campaign& campaign = session.player.campaign;
  // leadOn() raises challengeMap only with the first win of the furthest map's last point, so the
  // comparison announces each map once for a player.
  const int before = campaign.challengeMap;
  leadOn(session.player, point, map, isOfToday);
  if (campaign.challengeMap != before)
    announce(session.world, ChatText::PassedChallenge, {session.player, Piece::challenge(map.mapId)});
  // Before the message below, which tells the morale that is left.
  spendMorale(session);

  // The message carries two places: the frontier, and the map just fought on with its own next
  // point. They differ when an earlier map is run again.
  const msg::ChallengeInfo fought = stateOf(session.player, map);
  msg::NextNodesResMsg progress;
  progress.set_battletype(BattleType::Challenge);
  progress.set_chapterid(campaign.challengeMap);
  progress.set_nodeid(campaign.challengePoint);
  progress.set_rechapterid(fought.chapterid());
  progress.set_renodeid(fought.nodeid());
  progress.set_lefttimes(fought.lefttimes());
  progress.set_morale(moraleOf(session.player));
  session.send(progress);

  Reward reward = rewardOf(point.awardId);
  if (!point.itemIds.empty()) {
    // One entry of the list is drawn, not all, and added to what the reward may already hold of
    // that material.
    const ItemCount& material = point.itemIds[roll(static_cast<int>(point.itemIds.size()))];
    reward.materials[material.id] += material.count;
  }
  receiveMagicWeapon(session, point.magicWeapon, reward);
  msg::PropertiesResMsg brought = give(session, reward, AwardShowType::Challenge);
  countGuideStep(session, GuidActionId::OpenChallenges);
  return brought;
}

// The condition holds while at least one challenge point is open to the player, with morale, level
// and today's runs all counted.
const GuideStep openChallenges{GuidActionId::OpenChallenges, [](Player& player) {
                                 return std::ranges::any_of(
                                     table<ChallengePointInfo>(),
                                     [&](const ChallengePointInfo& point) { return isOpen(player, point); });
                               }};

const AnswersAsk challenges(Ask::Challenges,
                            [](Session& session, const msg::IntReqMsg&) { tellChallenges(session); });

// Nobody: the player may not fight there.
template <class Point>
Army armyAt(Player& player, int pointId) {
  // An unknown id ends here like a closed point, with an army without fighters.
  const Point* point = table<Point>().find(pointId);
  return point && isOpen(player, *point) ? armyOf(*point, player.level) : Army();
}

}  // namespace

Army opponents(Player& player, int battleType, int point) {
  switch (battleType) {
    case BattleType::Storyline:
      return armyAt<StorylinePointInfo>(player, point);
    case BattleType::Challenge:
      return armyAt<ChallengePointInfo>(player, point);
  }
  return {};
}

void catchUp(Player& player) {
  const std::vector<const StorylinePointInfo*> points = pointsWon(player.campaign);
  // Worked out only while the list is empty, and before the loop below hands out the tasks of the
  // same points. The weapons are treated likewise, so what has been counted since is not
  // overwritten.
  if (player.campaign.lessons.empty()) player.campaign.lessons = lessonsBefore(points);
  if (player.campaign.magicWeapons.empty()) player.campaign.magicWeapons = magicWeaponsBefore(player);
  for (const StorylinePointInfo* won : points) {
    openFunctions(player, *won);
    handOut(player, won->guide);
  }
}

// Nothing comes back for a storyline point other than the current one: earlier and triggered
// points may be fought at, but bring neither progress nor reward here. Challenges always bring
// theirs. The point must exist in its table.
std::optional<msg::PropertiesResMsg> win(Session& session, int battleType, int point, bool isOfToday) {
  const Campaign& campaign = session.player.campaign;
  if (battleType == BattleType::Challenge)
    return winChallenge(session, *table<ChallengePointInfo>().find(point), isOfToday);
  if (point != campaign.point || campaign.isOver) return {};
  return winStoryline(session, *table<StorylinePointInfo>().find(point));
}

namespace {

// The type is captured by value, since both functions outlive this call.
Contest::Rules pointsOf(int battleType) {
  return {.opponents =
              [battleType](Session& session, const msg::BattleReqMsg& wish) {
                const int point = numberOf(wish, 0);
                return opponents(session.player, battleType, point);
              },
          .won =
              [battleType](Session& session, const DecidedFight& fight) {
                // A fight begun on one day may be decided on the next. Comparing its date with the
                // player's day keeps such a win from using up today's run.
                return win(session, battleType, fight.point, fight.date == session.player.today.date);
              }};
}

const Contest storyline(BattleType::Storyline, pointsOf(BattleType::Storyline));
const Contest challenge(BattleType::Challenge, pointsOf(BattleType::Challenge));

}  // namespace

void tellChallenges(Session& session) {
  msg::ChallengeListResMsg list;
  // Lists every map, even those not yet reached: they show their first point and one run, and
  // isOpen() is what keeps the player out.
  for (const ChallengeMapInfo& map : table<ChallengeMapInfo>())
    *list.add_list() = stateOf(session.player, map);
  session.send(list);
}
