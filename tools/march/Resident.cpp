/*
 * Keeps the books of a simulated player by comparing what he owns after each request with what he
 * owned before. notice() gets every answer and every step of time, and books the difference for a
 * room or an errand. The minutes that this costs pile up in busy_ and reach the clock only with
 * enter().
 */
#include "tools/march/Resident.h"

#include <algorithm>

#include "game/player/LvAndExpInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/battle.pb.h"
#include "proto/social.pb.h"
#include "server/Lords.h"
#include "server/Rewards.h"
#include "tools/march/Errands.h"

namespace {

constexpr double MINUTES_OF_A_TAP = 0.05;  // to see what it is about, too
constexpr double MINUTES_OF_A_FIGHT = 0.7;

// All that he has ever learnt counts as his.
std::map<int, int64_t> belongings(const Player& player) {
  std::map<int, int64_t> amounts;
  for (const auto& [kind, amount] : amountsOf({.purse = player.purse})) amounts[kind] = amount;
  // Exp starts anew with each level, so what the passed levels took is added; else a rise would
  // look like a loss. If level 2 takes 200, going from 190 there to 10 on level 3 gives 200 + 10 -
  // 190 = 20 gained.
  amounts[AwardKind::Exp] = player.exp;
  for (const LvAndExpInfo& level : table<LvAndExpInfo>())
    if (level.level < player.level) amounts[AwardKind::Exp] += level.exp;
  return amounts;
}

}  // namespace

Resident::Resident(int neighbours, int level) : Lord(Manner::Diligent, {}, neighbours) {
  if (level > 1) {
    constexpr int ALL = 1000;
    const std::vector<Player> known = lords(ALL);
    // The first lord of that level is the model, so the level has to occur among these.
    Player like = *std::ranges::find(known, level, &Player::level);
    like.id = player.id;
    like.name = player.name;
    like.isLord = false;
    like.cameAt = player.cameAt;
    player = std::move(like);
  }
  // What he begins with is no gain, so it is noted before anything is booked.
  known_ = belongings(player);
}

void Resident::enter(const std::string& room) {
  // Only whole minutes pass: of 3.7 three go by, and 0.7 wait for the next time. They pass before
  // room_ changes, so that costs noticed meanwhile still fall to the old room.
  const auto late = static_cast<int>(busy_);
  busy_ -= late;
  if (late) pass(std::chrono::minutes(late));
  room_ = room;
}

void Resident::stayAwayUntil(std::chrono::minutes ofADay) {
  enter("away");
  ask(Ask::StartIdleTraining);
  passUntil(ofADay);
  ask(Ask::EndIdleTraining);
}

std::optional<bool> Resident::fight(int battleType, const std::vector<int>& params, int64_t rival) {
  msg::BattleReqMsg wish;
  wish.set_battletype(battleType);
  wish.set_relateduid(rival);
  wish.mutable_battleparams()->Add(params.begin(), params.end());
  const int before = takings[room_].fights;
  send(wish);
  // notice() has counted the fight if there was one, so an unchanged number means that the request
  // led to none. This works only while such fights are booked for room_ itself.
  if (takings[room_].fights == before) return {};
  // Read before EndBattle is sent, so that its answer can't disturb the result.
  const bool isWon = !player.fight.report.empty();
  ask(Ask::EndBattle, {player.fight.type, player.fight.point});
  return isWon;
}

void Resident::takeLetters() {
  static const std::map<std::string, std::string> senders = {{"讨伐吕布", "boss"},
                                                             {"比武大会", "tournament"},
                                                             {"同盟战战报", "league battle"},
                                                             {"押镖排行奖励", "carts"}};
  const std::string room = room_;
  // From a copy, since an answer may change the mails. room_ is set directly and not by enter(),
  // so no time passes between letters.
  for (const Mail& letter : std::vector(player.mails)) {
    if (letter.taken) continue;
    const auto sender = senders.find(letter.title);
    room_ = sender == senders.end() ? room : sender->second;
    msg::MailActionReqMsg take;
    take.set_actionid(MailAction::TakeAttachment);
    take.set_id(letter.id);
    take.set_receiverid(player.id);
    send(take);
  }
  room_ = room;
}

void Resident::spendTime(double minutes) {
  takings[room_].minutes += minutes;
  busy_ += minutes;
}

void Resident::notice(const Message* answered) {
  const std::string errand(answered ? errandOf(*answered) : "");
  Takings& here = takings[errand.empty() ? room_ : errand];
  // The exchange has to stand left of ||: on the right it would be skipped when the fights differ,
  // and the old number would make the next request look like a new fight.
  const bool isNewFight = std::exchange(knownFightNumber_, player.fightNumber) != player.fightNumber ||
                          player.fight != knownFight_;
  knownFight_ = player.fight;
  if (isNewFight && dynamic_cast<const msg::BattleReqMsg*>(answered)) {
    ++here.fights;
    spendTime(MINUTES_OF_A_FIGHT);
  }
  auto now = belongings(player);
  // A kind that is no longer listed counts as 0: 5 known and none left are 5 spent.
  for (const auto& [kind, amount] : known_) now.try_emplace(kind, 0);
  bool isAnything = false;
  for (const auto& [kind, amount] : now) {
    const int64_t more = amount - known_[kind];
    // Only gains are moved when time has passed; losses stay with the room.
    Takings& from = answered ? here : takings[kind == AwardKind::Coin ? "carts" : "friends"];
    if (more > 0) from.got[kind] += more;
    if (more < 0) here.spent[kind] -= more;
    isAnything |= more != 0;
  }
  // Those who look first don't ask for what they can't have.
  if (isAnything) {
    here.minutes += MINUTES_OF_A_TAP;
    busy_ += MINUTES_OF_A_TAP;
  }
  known_ = std::move(now);
}
