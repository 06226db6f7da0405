/*
 * Lets a player climb floor by floor and open a box at regular floors. palace.floor is the floor
 * he has yet to beat, so those below it are behind him. The contest takes its army from nextFloor,
 * counts the attempt, and on a win climb moves him up and pays. Boxes are known by their floor
 * number; whether one can be opened follows from palace.floor and the list of opened ones, which a
 * paid refill empties. After a change tellPalace sends the whole state again.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/item/GemstoneInfo.h"
#include "game/training/DiGongConfigInfo.h"
#include "game/training/DiGongPointInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "proto/Items.h"
#include "proto/Palace.h"
#include "proto/Refusal.h"
#include "proto/VipFunc.h"
#include "proto/campaign.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/battle/Contest.h"
#include "server/guide/Guide.h"
#include "server/item/Gems.h"
#include "server/item/Items.h"
#include "server/player/Uses.h"
#include "server/training/Guards.h"
#include "server/welfare/DailyQuests.h"

namespace {

int attemptsLeft(Player& player) {
  constexpr int FREE = 5, BOUGHT = 5;
  // Worked out from today's counts and not stored: after two purchases and 8 fights, 5 + 10 - 8 =
  // 7 are left.
  return FREE + BOUGHT * player.today.uses[VipFunc::BuyPalaceAttempt] - player.today.palaceFights;
}

int refillsLeft(const Player& player) { return 1 - player.today.palaceRefills; }

// Null: there is nobody on his floor, or he may not fight there yet.
const DiGongPointInfo* nextFloor(Player& player) {
  const int floor = player.palace.floor;
  const auto* config = table<DiGongConfigInfo>().find(floor);
  const bool mayFight = config && config->needLevel <= player.level && attemptsLeft(player) > 0;
  // Behind the last floor there is no row, which ends the climb.
  return mayFight ? table<DiGongPointInfo>().ifAny(floor) : nullptr;
}

// ---- The floors

// Each is named after the first of them. Their lord waits on every tenth.
std::vector<int> soldiersOn(int floor) {
  constexpr int FIRST = 1501, SOLDIERS = 9;
  const int kind = (floor - 1) % PALACE_BOX_EVERY;
  std::vector<int> soldiers = {FIRST + kind};
  // Floor 4 has kind 3: 1504 leads, then come 1505 to 1509 and 1501 to 1503, each once. On a tenth
  // floor 1510 leads and 1502 to 1509 follow.
  for (int i = 1; i < SOLDIERS; ++i) soldiers.push_back(FIRST + (kind + i) % SOLDIERS);
  return soldiers;
}

Army enemies(Session& session, const msg::BattleReqMsg& wish) {
  const DiGongPointInfo* floor = nextFloor(session.player);
  // The wish has to name the very floor he is at, so one sent from an outdated panel gets an empty
  // army.
  if (!floor || !wish.battleparams_size() || wish.battleparams(0) != floor->id) return {};
  return Guards(soldiersOn(floor->id), floor->pointLevel).army(floor->id);
}

void climb(Session& session) {
  int& floor = session.player.palace.floor;
  // Read before the step up, since floor refers to the player's own value: the coins are for the
  // floor just beaten, 3000 at level 30.
  const int level = table<DiGongPointInfo>().find(floor)->pointLevel;
  ++floor;
  give(session, {.purse = {.coin = 100 * level, .purpleSoul = 12, .gemFragments = 20, .gemEssence = 3}},
       AwardShowType::Palace);
  // Here floor is already the next one, so this tells that he stands before a box floor, not that
  // he has beaten it.
  if (floor % PALACE_BOX_EVERY == 0)
    announce(session.world, ChatText::ReachedFloor, {session.player, Piece::number(floor)});
  countGuideStep(session, GuidActionId::EnterPalace);
}

const Contest palace(BattleType::Palace,
                     {.opponents = enemies,
                      .decided = [](Session& session, const msg::BattleReqMsg&, const Battle& battle) {
                        // Lost fights use up an attempt too. It is counted before tellPalace,
                        // which sends what is left.
                        ++session.player.today.palaceFights;
                        if (battle.isWon()) climb(session);
                        countDailyAction(session, DailyAction::ExplorePalace);
                        tellPalace(session);
                      }});

const GuideStep enter{GuidActionId::EnterPalace,
                      [](Player& player) { return hasFunction(player, "btn_tanbao") && nextFloor(player); }};

// He stands behind the last floor, or before one for higher levels.
const NothingLeftToDo explored{DailyAction::ExplorePalace, [](Player& player) {
                                 // Also true once today's attempts are spent, as nextFloor looks
                                 // at those as well.
                                 return hasFunction(player, "btn_tanbao") && !nextFloor(player);
                               }};

const AnswersAsk buyAttempts(Ask::BuyPalaceAttempt, [](Session& session, const msg::IntReqMsg&) {
  // No attempts are added here: attemptsLeft derives them from today's uses.
  if (!buy(session, VipFunc::BuyPalaceAttempt, vipOf(session.player).ugBuyNum)) return session.refuse();
  tellPalace(session);
});

// ---- The boxes

int stateOf(const Palace& palace, int box) {
  // The box's own floor must be beaten: at floor 10 box 10 is out of reach, at floor 11 it can be
  // opened.
  if (palace.floor <= box) return PalaceBox::OutOfReach;
  return std::ranges::count(palace.opened, box) ? PalaceBox::Opened : PalaceBox::CanOpen;
}

// Higher boxes ask anyGem for more: box 60 passes 2, box 70 passes 3 and box 140 passes 4.
Item gemOf(int box) { return {.type = ItemType::Gem, .row = anyGem(box >= 140 ? 4 : box >= 70 ? 3 : 2)}; }

const AnswersAsk openBox(Ask::OpenPalaceBox, [](Session& session, const msg::IntReqMsg& ask) {
  constexpr int FAMOUS = 3;
  Palace& palace = session.player.palace;
  const int box = numberOf(ask, 0);
  // Zero divides evenly too, so it has to be ruled out by itself.
  const bool isBox = box > 0 && box <= LAST_PALACE_FLOOR && box % PALACE_BOX_EVERY == 0;
  if (!isBox || stateOf(palace, box) != PalaceBox::CanOpen) return session.refuse();
  // Drawn once and kept, so the gem in the bag is the one that is announced.
  const Item gem = gemOf(box);
  // Comes before the box is marked: with a full bag it stays closed and can be tried again.
  const auto received = putIntoBag(session, gem);
  if (!received) return session.refuse(Refusal::GemBagFull);
  palace.opened.push_back(box);
  session.send(*received);
  if (table<GemstoneInfo>().find(gem.row)->quality >= FAMOUS)
    announce(session.world, ChatText::OpenedChest, {session.player, gem});
  tellPalace(session);
  give(session, {.things = {gainOf(*received)}}, AwardShowType::Panel);
});

const AnswersAsk refill(Ask::RefreshPalaceBoxes, [](Session& session, const msg::IntReqMsg&) {
  Player& player = session.player;
  const bool isWorthIt = refillsLeft(player) > 0 && !player.palace.opened.empty();
  // Payment is the last condition, so no gold is taken when the refill is used up or no box was
  // opened.
  if (!isWorthIt || !pay(session, {.gold = priceOfPalaceBoxes(player.palace.floor)})) return session.refuse();
  ++player.today.palaceRefills;
  player.palace.opened.clear();
  tellPalace(session);
});

}  // namespace

void tellPalace(Session& session) {
  Player& player = session.player;
  if (!hasFunction(player, "btn_tanbao")) return;
  nlohmann::json boxes;
  // The keys are strings, which makes this a JSON object from box number to state and not an
  // array.
  for (int box = PALACE_BOX_EVERY; box <= LAST_PALACE_FLOOR; box += PALACE_BOX_EVERY)
    boxes[std::to_string(box)] = stateOf(player.palace, box);
  msg::TempleResMsg palace;
  palace.set_passlevel(player.palace.floor);
  palace.set_leavetimes(attemptsLeft(player));
  palace.set_boxes(boxes.dump());
  palace.set_nodeid(player.palace.floor);
  palace.set_refreshbox(refillsLeft(player));
  session.send(palace);
}
