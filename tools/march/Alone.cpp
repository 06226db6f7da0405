/*
 * What a resident does alone in a day, as a list of names, times and functions. The functions act
 * through the Resident, and his player's state changes with the answers, so they read it anew
 * between requests. Most of the fighting goes through goOn, which repeats a fight until it gives
 * no result, a limit is reached or too many losses follow each other.
 */
#include <limits>
#include <numeric>

#include "game/campaign/ChallengeMapInfo.h"
#include "game/hero/RecruitHeroInfo.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/MeritField.h"
#include "proto/Palace.h"
#include "proto/Souls.h"
#include "proto/hero.pb.h"
#include "server/hero/Heroes.h"
#include "tools/march/Climb.h"
#include "tools/march/Month.h"

// What he does for himself.

namespace {

using namespace std::chrono_literals;

// Until there is nobody to fight, or he has lost often enough: then he comes back tomorrow.
template <class Fight>
void goOn(Fight fight, int most = std::numeric_limits<int>::max()) {
  constexpr int PATIENCE = 3;
  // Only losses in a row count, since a win sets them back to 0: after two losses and a win, three
  // more losses are needed to stop.
  for (int fights = 0, losses = 0; fights < most && losses < PATIENCE; ++fights) {
    const std::optional<bool> isWon = fight();
    if (!isWon) return;
    losses = *isWon ? 0 : losses + 1;
  }
}

void followStory(Resident& lord) {
  constexpr int OF_AN_EVENING = 15;
  // The point is read inside the lambda, so when a win moves the campaign on, the next fight is
  // for the new point.
  const auto fight = [&] {
    lord.prepare();
    return lord.fight(BattleType::Storyline, {lord.player.campaign.point});
  };
  goOn(fight, OF_AN_EVENING);
}

// From the hardest map on, since that brings most.
void challenge(Resident& lord) {
  const auto& maps = table<ChallengeMapInfo>();
  // The iterator steps back in the inner loop's range, which is evaluated once per map; that is
  // why the outer loop has no step of its own. Each point gets one try, whatever comes of it.
  for (auto map = maps.end(); map != maps.begin();)
    for (const int point : (--map)->allPoint) lord.fight(BattleType::Challenge, {point});
}

void climbTraining(Resident& lord) {
  goOn([&] { return climb(lord); });
}

void fightForMerit(Resident& lord) {
  // Each place has its own patience, so three losses at one don't keep him from the next.
  for (int point = 1; point <= static_cast<int>(std::size(MERIT_PLACES)); ++point)
    goOn([&] { return lord.fight(BattleType::Merit, {point}); });
  lord.ask(Ask::CollectMerit);
}

void explorePalace(Resident& lord) {
  const Palace& palace = lord.player.palace;
  goOn([&]() -> std::optional<bool> {
    // palace refers to the live state, so the floor must be copied before the fight. What fight
    // returns only tells here whether there was one; the win shows in the floor having risen.
    const int floor = palace.floor;
    if (!lord.fight(BattleType::Palace, {floor})) return {};
    return palace.floor > floor;
  });
  // The box of the floor he stands on is left out, as only those below it are asked for.
  for (int box = PALACE_BOX_EVERY; box < palace.floor; box += PALACE_BOX_EVERY)
    lord.ask(Ask::OpenPalaceBox, {box});
}

// What those cost who would come soon, and he has not.
int soulsMissing(const Player& player, int kind) {
  constexpr int SOON = 6;  // levels
  int price = 0;
  for (const RecruitHeroInfo& hero : table<RecruitHeroInfo>())
    if (hero.soulType == kind && !isHere(player, hero.heroId) && hero.viewLevel <= player.level + SOON)
      price += hero.heroSoul;
  return price - (kind == SoulKind::Blue ? player.purse.blueSoul : player.purse.purpleSoul);
}

// With coins that he can spare. Purple souls are dear enough to let them grow.
void trainSouls(Resident& lord) {
  constexpr int PATIENCE = 5, ENOUGH = 6 * SoulRule::Balls;
  const Player& player = lord.player;
  const int kind = player.level >= SoulRule::PurpleLevel ? SoulKind::Purple : SoulKind::Blue;
  const int price = kind == SoulKind::Blue ? TrainingPrice::BlueSouls : TrainingPrice::PurpleSouls;
  if (!lord.has("btn_zmbutton")) return;
  // Need and coins are checked again before each round, because the souls just taken and the price
  // just paid change both.
  for (int times = 0; times < PATIENCE && soulsMissing(player, kind) > 0 && lord.canSpare(price); ++times) {
    msg::InitHeroSoulReqMsg train;
    train.set_collecttype(kind);
    lord.send(train);
    msg::GrowHeroSoulReqMsg grow;
    grow.set_collecttype(kind);
    const std::vector<int>& balls = player.souls.balls;
    // Purple balls grow until they reach ENOUGH together or a request fails; the sending in the
    // condition is the whole work of the loop. Blue souls skip it and are taken at once.
    while (kind == SoulKind::Purple && std::accumulate(balls.begin(), balls.end(), 0) < ENOUGH &&
           lord.send(grow)) {
    }
    msg::ReceiveHeroSoulReqMsg take;
    take.set_msgtype(SoulGain::Take);
    lord.send(take);
  }
}

}  // namespace

std::vector<Pastime> pastimesAlone() {
  return {{"city", {8h, 19h}, [](Resident& lord) { lord.visit(); }},
          {"challenges", {19h + 5min}, challenge},
          {"story", {19h + 25min}, followStory},
          {"ladder", {19h + 45min}, climbTraining},
          {"merit field", {20h + 5min}, fightForMerit},
          {"palace", {20h + 5min}, explorePalace},
          {"souls for coins", {20h + 25min}, trainSouls}};
}
