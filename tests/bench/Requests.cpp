/*
 * Makes the requests that simulated players send, each a label with a function that builds a fresh
 * protobuf message for one player. Small builders choose the message type and set its action code,
 * while callbacks fill in what depends on the sender. Those callbacks run when a message is made,
 * not when the list is built, so they see the player's state of that moment and draw new random
 * targets each time. allRequests() joins everything into one list, built once and shared by its
 * callers.
 */
#include "tests/bench/Requests.h"

#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/Chat.h"
#include "proto/Items.h"
#include "proto/SignIn.h"
#include "proto/Souls.h"
#include "proto/VipFunc.h"
#include "proto/battle.pb.h"
#include "proto/connection.pb.h"
#include "proto/formation.pb.h"
#include "proto/hero.pb.h"
#include "proto/item.pb.h"
#include "proto/league.pb.h"
#include "proto/road.pb.h"
#include "proto/social.pb.h"
#include "proto/welfare.pb.h"
#include "server/Answers.h"
#include "server/formation/LineUps.h"
#include "tests/bench/Crowd.h"

namespace {

using Numbers = std::vector<int>;

constexpr int ONCE = 1, FOR_GOLD = 0, FIRST_LORD = 1001, LAST_LORD = 1400;

int64_t anybody(Somebody& he) { return he.any(FIRST_LORD, LAST_LORD); }
// Has the signature of league()'s fill callback and can therefore be passed by name. It draws a
// new league for each message.
void anyLeague(Somebody& he, msg::LeagueReqMsg& wish) { wish.add_intparams(he.any(101, 110)); }
// The order counts: first the battle type, then the point. The point is read for each message, so
// it follows the player's campaign if that moves on.
Numbers hisPoint(Somebody& he) { return {BattleType::Storyline, he.player.campaign.point}; }

// ---- Requests of one form each

Request ask(std::string what, int ask, std::function<Numbers(Somebody&)> params) {
  // The general form, for parameters that depend on the player. The closure keeps copies of the
  // code and the callback, since it outlives this call, and runs the callback once per message.
  // The numbers go into the message in the order that the callback returns them. Inside, the
  // parameter hides the function of the same name.
  return {std::move(what), [=](Somebody& he) {
            auto wish = std::make_unique<msg::IntReqMsg>();
            wish->set_msgtype(ask);
            for (const int number : params(he)) wish->add_params(number);
            return wish;
          }};
}

// For parameters that are the same for everybody: it wraps them in a callback that ignores the
// player and leaves the rest to the overload above. Called without a third argument, it sends no
// parameters at all.
Request ask(std::string what, int kind, Numbers params = {}) {
  return ask(std::move(what), kind, [=](auto&) { return params; });
}

// The type is set first, then the callback adds the opponent or the place. The default callback
// adds nothing, so the request against the boss carries its type alone.
Request fight(
    std::string what, int type,
    std::function<void(Somebody&, msg::BattleReqMsg&)> whom = [](auto&, auto&) {}) {
  return {std::move(what), [=](Somebody& he) {
            auto wish = std::make_unique<msg::BattleReqMsg>();
            wish->set_battletype(type);
            whom(he, *wish);
            return wish;
          }};
}

// The callback gets the message with its action already set and appends what else is needed.
// anyLeague is used this way for leaving and for applying.
Request league(std::string what, int action, std::function<void(Somebody&, msg::LeagueReqMsg&)> fill) {
  return {std::move(what), [=](Somebody& he) {
            auto wish = std::make_unique<msg::LeagueReqMsg>();
            wish->set_action(action);
            fill(he, *wish);
            return wish;
          }};
}

// Turns fixed numbers into a callback for the overload above: {1} becomes a single entry in
// intparams, and an omitted list leaves intparams empty.
Request league(std::string what, int action, Numbers params = {}) {
  return league(std::move(what), action, [=](auto&, msg::LeagueReqMsg& wish) {
    for (const int number : params) wish.add_intparams(number);
  });
}

// Parameters of this message are text, not numbers. An empty one means that none is added, which
// differs from adding an empty entry; only the request that passes "1" has a parameter.
Request road(std::string what, int action, std::string param = "") {
  return {std::move(what), [=](Somebody&) {
            auto wish = std::make_unique<msg::TransFoodReqMsg>();
            wish->set_msgtype(action);
            if (!param.empty()) wish->add_params(param);
            return wish;
          }};
}

// All friend actions share this form, so even opening the list names a random lord and carries one
// parameter.
Request friends(std::string what, int action) {
  return {std::move(what), [=](Somebody& he) {
            auto wish = std::make_unique<msg::FriendReqMsg>();
            wish->set_act(action);
            wish->set_fuid(anybody(he));
            wish->add_params(ONCE);
            return wish;
          }};
}

// The receiver is filled in for every channel, not just for the private one, and drawn anew for
// each line. The sender must be the player's own id.
Request say(std::string what, int channel) {
  return {std::move(what), [=](Somebody& he) {
            auto line = std::make_unique<msg::ChatReqMsg>();
            line->set_channel(channel);
            line->set_sender(he.player.id);
            line->set_receiver(anybody(he));
            line->set_content("有人一起去打吕布吗？");
            return line;
          }};
}

// The count is fixed at one, so a caller chooses only the kind of gain.
Request souls(std::string what, int gain) {
  return {std::move(what), [=](Somebody&) {
            auto wish = std::make_unique<msg::ReceiveHeroSoulReqMsg>();
            wish->set_msgtype(gain);
            wish->set_count(ONCE);
            return wish;
          }};
}

// ---- What they name

int hero(Somebody& he) { return he.anyOf(he.player.heroes).id; }

// A single draw supplies both numbers, so that container and cell belong to the same thing. Two
// separate draws could pair the container of one with the cell of another.
Numbers placeOfThing(Somebody& he) {
  const Item thing = he.anyOf(he.player.items);
  return {thing.container, thing.cell};
}

// Picks the cell without looking at what the player owns, so the request can name a cell with
// nothing in it.
Numbers cellOfBag(Somebody& he) { return {Bag::Equip, he.any(0, 9)}; }

// The first entry of the ranking is never chosen: with five entries the index lies between 1 and
// 4. With fewer than two there is nobody left to draw, and the range would run backwards, so the
// request goes out with its battle type only. User id and rank come from the same entry and must
// stay together.
void rival(Somebody& he, msg::BattleReqMsg& wish) {
  if (he.arena.ranklist_size() < 2) return;
  const msg::RankObject& rival = he.arena.ranklist(he.any(1, he.arena.ranklist_size() - 1));
  wish.set_relateduid(rival.userid());
  wish.add_battleparams(rival.rank());
}

// The 4 is added in any case, but an opponent only when the player's list of holes has one. The
// same 4 stands second in the requests to look at, occupy and harvest below.
void holder(Somebody& he, msg::BattleReqMsg& wish) {
  wish.add_battleparams(4);
  if (he.holes.goldmine_size()) wish.set_relateduid(he.anyOf(he.holes.goldmine()).userid());
}

// Without any carts in the player's list, the message names nobody and is sent all the same.
void owner(Somebody& he, msg::BattleReqMsg& wish) {
  if (he.carts.translist_size()) wish.set_relateduid(he.anyOf(he.carts.translist()).userid());
}

// Makes a callback for fight() that draws one number between the limits for each message. The
// limits are captured by value, because the callback is kept long after this call has returned.
auto at(int from, int to) {
  return [=](Somebody& he, msg::BattleReqMsg& wish) { wish.add_battleparams(he.any(from, to)); };
}

// ---- The rest

std::unique_ptr<Message> lineUp(Somebody& he) {
  auto wish = std::make_unique<msg::ZhenfaReqMsg>();
  // A copy of one of the player's own line-ups, so the request sends back seats that he has
  // already. Within this function the variable hides the function's name.
  const SavedLineUp lineUp = he.anyOf(he.player.lineUps);
  wish->set_currentlyzhenfaid(lineUp.formation);
  // The formation's id goes into the message twice, once as the current formation and once in the
  // entry that carries its seats. Both have to come from the same saved line-up.
  msg::ZhenfaParams& changed = *wish->add_params();
  changed.set_id(lineUp.formation);
  changed.set_position(joined(seatsOf(he.player, lineUp)));
  return wish;
}

std::unique_ptr<Message> upgrade(Somebody& he) {
  auto wish = std::make_unique<msg::MagicStageReqMsg>();
  // Draws from everything the player owns, without asking what kind of thing it is, so the request
  // may name something other than a magic weapon.
  wish->set_signalid(he.anyOf(he.player.items).id);
  wish->set_msgtype(MagicAction::Upgrade);
  return wish;
}

std::unique_ptr<Message> trainSouls(Somebody&) {
  auto wish = std::make_unique<msg::InitHeroSoulReqMsg>();
  wish->set_collecttype(SoulKind::Blue);
  return wish;
}

std::unique_ptr<Message> sign(Somebody& he) {
  auto wish = std::make_unique<msg::SignActionReqMsg>();
  wish->set_actionid(SignAction::Sign);
  wish->set_userid(he.player.id);
  wish->set_param("");
  return wish;
}

std::unique_ptr<Message> readLetter(Somebody& he) {
  auto wish = std::make_unique<msg::MailActionReqMsg>();
  wish->set_actionid(MailAction::Read);
  // Everybody asks for letter 1, whatever letters he has; only the receiver differs.
  wish->set_id(ONCE);
  wish->set_receiverid(he.player.id);
  return wish;
}

}  // namespace

// The list is made at the first call and lives until the program ends, so references to it and to
// its entries stay valid. Functions that already return a finished message stand in braces beside
// their label; the others go through the builders above. Order matters to nothing in this
// function, so a new request can join whichever group suits it.
const std::vector<Request>& allRequests() {
  static const std::vector<Request> all = {
      // Fights
      fight("fight in the campaign", BattleType::Storyline,
            [](Somebody& he, msg::BattleReqMsg& wish) { wish.add_battleparams(he.player.campaign.point); }),
      fight("fight in a challenge", BattleType::Challenge, at(1, 12)),
      fight("fight in the palace", BattleType::Palace,
            [](Somebody& he, msg::BattleReqMsg& wish) { wish.add_battleparams(he.player.palace.floor); }),
      fight("fight on the merit field", BattleType::Merit, at(1, 5)),
      fight("fight in the arena", BattleType::Arena, rival),
      fight("fight the boss", BattleType::WorldBoss),
      fight("fight for a mine", BattleType::GoldMine, holder),
      fight("rob a cart", BattleType::Escort, owner),
      ask("end a fight", Ask::EndBattle, hisPoint),
      ask("give up a fight", Ask::GiveUpBattle, {BattleType::Arena}),
      ask("who fought there", Ask::PointReports, hisPoint),
      ask("challenges", Ask::Challenges),
      ask("buy morale", Ask::BuyMorale),
      ask("pass a training", Ask::PassTraining, {1}),
      ask("collect merit", Ask::CollectMerit),
      ask("open a box", Ask::OpenPalaceBox, {10}),

      // The others
      say("talk to all", ChatChannel::World),
      say("talk to the league", ChatChannel::League),
      say("talk to a lord", ChatChannel::Private),
      friends("friends", FriendAction::Open),
      friends("want a friend", FriendAction::Add),
      friends("leave a friend", FriendAction::Remove),
      friends("look at somebody", FriendAction::Profile),
      friends("send flowers", FriendAction::SendFlowers),
      ask("ranking", Ask::Ranking),
      ask("arena", Ask::Arena),
      ask("buy an arena fight", Ask::BuyArenaAttempt),
      ask("end the arena's pause", Ask::ClearArenaPause),
      ask("enter the boss", Ask::EnterWorldBoss),
      ask("leave the boss", Ask::LeaveWorldBoss),
      ask("cheer at the boss", Ask::CheerWorldBoss),
      ask("end the boss's pause", Ask::ClearWorldBossPause),
      ask("enter the tournament", Ask::EnterTournament),
      ask("leave the tournament", Ask::LeaveTournament),
      ask("join the tournament", Ask::JoinTournament),
      ask("cheer in the tournament", Ask::CheerTournament, {FOR_GOLD}),

      // Leagues
      league("league", LeagueAction::Open),
      league("join any league", LeagueAction::QuickJoin),
      league("leave the league", LeagueAction::Quit, anyLeague),
      league("want to join a league", LeagueAction::Apply, anyLeague),
      league("donate", LeagueAction::Donate, {1}),
      league("water", LeagueAction::Water, {1}),
      league("turn the wheel", LeagueAction::SpinWheel),
      ask("league battle", Ask::LeagueBattle),
      ask("join the league battle", Ask::JoinLeagueBattle),
      ask("cheer for the league", Ask::CheerLeagueBattle, {1}),

      // Road and mines
      road("enter the road", EscortAction::Enter),
      road("leave the road", EscortAction::Leave),
      road("draw a cart", EscortAction::DrawCart),
      road("buy the best cart", EscortAction::BuyTopCart),
      road("cheer for a cart", EscortAction::BuyCheer),
      road("send a cart", EscortAction::Start),
      road("carts by themselves", EscortAction::SetAutomatic, "1"),
      ask("mines", Ask::GoldMine, {MineAction::Overview}),
      ask("look at a mine", Ask::GoldMine, {MineAction::Holes, 4}),
      ask("occupy a hole", Ask::GoldMine,
          [](Somebody& he) {
            // Only ten numbers for the whole crowd, so several players may well ask for the same
            // hole.
            return Numbers{MineAction::Occupy, 4, he.any(1, 10)};
          }),
      ask("harvest a hole", Ask::GoldMine, {MineAction::Harvest, 4}),

      // Heroes and things
      {"line up", lineUp},
      ask("strengthen", Ask::StrengthenEquip, placeOfThing),
      ask("sell", Ask::SellEquip, cellOfBag),
      ask("pass on", Ask::PassOnEquip,
          [](Somebody& he) {
            // Two independent draws, which can hit the same hero twice. The braces evaluate them
            // from left to right.
            return Numbers{hero(he), hero(he)};
          }),
      ask("train a gem", Ask::TrainGem, {900, 3, 0, 0}),
      {"raise a magic weapon", upgrade},
      ask("train a hero", Ask::TrainHero,
          [](Somebody& he) {
            // The fixed 1 comes first and the hero's id second; swapped, the numbers would say
            // something else.
            return Numbers{1, hero(he)};
          }),
      ask("search heroes", Ask::SearchHeroes, {2, 1}),
      {"train souls", trainSouls},
      souls("take souls", SoulGain::Take),
      ask("advice", Ask::OfferToAdviser, {1}),
      ask("light a star", Ask::LightStar, [](Somebody& he) { return Numbers{he.player.star}; }),
      ask("train war souls", Ask::TrainWarSouls),
      ask("forge a soul", Ask::ForgeSoul, {1}),

      // City and stores
      ask("produce", Ask::Produce, {1, 1}),
      ask("harvest", Ask::Harvest, {1}),
      ask("train idly", Ask::StartIdleTraining),
      ask("end idle training", Ask::EndIdleTraining),
      ask("dig", Ask::Dig, {1}),
      ask("choose after digging", Ask::ChooseAfterDig, {1}),
      ask("shake the money tree", Ask::ExchangeMoneyTree, {1}),
      ask("raise prestige", Ask::RaisePrestige),
      ask("salary", Ask::TakeSalary),
      ask("buy a weapon", Ask::BuyGoods, {1, ItemType::Weapon}),
      ask("mystical goods", Ask::MysticalGoods),
      ask("buy mystical goods", Ask::BuyMysticalGoods, {1}),
      ask("new mystical goods", Ask::RefreshMysticalGoods),

      // Games
      ask("treasury", Ask::Treasury),
      ask("turn a card", Ask::TurnCard, [](Somebody& he) { return Numbers{he.any(0, 8)}; }),
      ask("deal cards", Ask::DealCards),
      ask("board", Ask::BoardGame, {BoardAction::Enter, 1}),
      ask("throw the die", Ask::BoardGame, {BoardAction::Roll}),
      ask("arrive on the board", Ask::BoardGame, {BoardAction::Arrived}),

      // Gifts
      ask("activities", Ask::Activities),
      ask("new activities", Ask::NewActivities),
      ask("an activity's award", Ask::TakeActivityAward, {Activity::Recruit, 1}),
      ask("a quest's award", Ask::TakeDailyAward, {1}),
      ask("gifts for gold", Ask::GiftsForGold),
      {"sign in", sign},
      {"read a letter", readLetter},
  };
  return all;
}
