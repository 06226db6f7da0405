/*
 * Spends battle souls on training the war souls and derives from their levels what they add to the
 * heroes. A request pays, spreads one to three random gains over the souls that can grow, wakes
 * those that the new levels unlock and only then tells the client, which so gets the final state
 * once.
 */
#include <algorithm>

#include "game/growth/DanceSoulLvInfo.h"
#include "game/growth/DanceSoulTypeVo.h"
#include "proto/Ask.h"
#include "proto/Souls.h"
#include "proto/home.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/hero/Heroes.h"

namespace {

constexpr int FIRST = 1;

int topLevel() { return table<DanceSoulLvInfo>().highest().level; }

// The first soul wakes when it is trained.
bool canTrain(Player& player, int id) {
  // The lookup adds an entry for a soul that the player lacks, so level 0 means asleep just as a
  // missing entry does.
  const int level = player.warSouls[id].level;
  return (id == FIRST || level > 0) && level < topLevel();
}

void gain(Growth& soul, int exp) {
  soul.level = std::max(soul.level, 1);
  soul.exp += exp;
  // Experience counts from the current level: if levels 1 and 2 cost 50 and 60, a soul of level 1
  // with 40 that gains 75 pays both out of 115 and stands at level 3 with 5.
  for (auto* level = table<DanceSoulLvInfo>().find(soul.level);
       soul.level < topLevel() && soul.exp >= level->exp; level = table<DanceSoulLvInfo>().find(soul.level)) {
    soul.exp -= level->exp;
    ++soul.level;
  }
}

const AnswersAsk trainWarSouls(Ask::TrainWarSouls, [](Session& session, const msg::IntReqMsg&) {
  Player& player = session.player;
  std::vector<int> growing;
  for (const DanceSoulTypeVo& soul : table<DanceSoulTypeVo>())
    if (canTrain(player, soul.id)) growing.push_back(soul.id);
  if (growing.empty() || !pay(session, {.battleSoul = TrainingPrice::WarSouls})) return session.refuse();
  for (int i = 1 + roll(3); i > 0; --i)
    gain(player.warSouls[growing[roll(static_cast<int>(growing.size()))]], 20 + roll(60));
  wakeWarSouls(player);
  tellWarSouls(session);
  tellHeroes(session);
});

}  // namespace

void wakeWarSouls(Player& player) {
  for (const DanceSoulTypeVo& soul : table<DanceSoulTypeVo>()) {
    const auto own = player.warSouls.find(soul.id);
    if (own == player.warSouls.end() || soul.condition.size() != 2 || own->second.level < soul.condition[1])
      continue;
    // The condition is a pair: {2, 5} lifts soul 2 from 0 to 1 once this soul has level 5, and max
    // leaves it alone if it is higher.
    int& next = player.warSouls[soul.condition[0]].level;
    next = std::max(next, 1);
  }
}

double warSoul(const Player& player, int id) {
  const DanceSoulTypeVo* soul = table<DanceSoulTypeVo>().find(id);
  const auto own = player.warSouls.find(id);
  if (!soul || own == player.warSouls.end() || own->second.level == 0) return 0;
  // Level 1 brings init alone; with init 10 and grow 2.5, level 3 brings 15.
  return soul->init + soul->grow * (own->second.level - 1);
}

void tellWarSouls(Session& session) {
  const Player& player = session.player;
  const auto whole = [&](int id) { return static_cast<int>(warSoul(player, id)); };
  msg::BookUpgradeResMsg souls;
  souls.set_atk(whole(WarSoul::Attack));
  souls.set_dfs(whole(WarSoul::Defence));
  souls.set_mp(whole(WarSoul::Magic));
  souls.set_hp(whole(WarSoul::Troops));
  souls.set_crit(warSoul(player, WarSoul::Crit));
  souls.set_avoidcrit(warSoul(player, WarSoul::NoCrit));
  souls.set_heroic(whole(WarSoul::Heroic));
  souls.set_tenacity(whole(WarSoul::Tenacity));
  for (const auto& [id, growth] : player.warSouls) {
    msg::BookPro& soul = *souls.add_souls();
    soul.set_id(id);
    soul.set_level(growth.level);
    soul.set_exp(growth.exp);
  }
  session.send(souls);
}
