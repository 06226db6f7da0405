/*
 * Decides whether a player may already make a request, by the button of the main screen that leads
 * to it. ROOMS lists for each button what is asked behind it; mayAsk() looks for the row that
 * isAskedIn() matches and leaves the answer to hasFunction(). A request in no row is allowed.
 */
#include "server/Rooms.h"

#include <algorithm>
#include <typeindex>

#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "proto/connection.pb.h"
#include "proto/league.pb.h"
#include "proto/road.pb.h"
#include "proto/welfare.pb.h"
#include "server/player/Uses.h"

namespace {

// The three lists stand for three ways to recognise a request: by the number in an IntReqMsg, by
// the battle type in a BattleReqMsg, or by the type of the message itself. A list left out matches
// nothing.
struct Room {
  std::string_view button;   // of the main screen
  std::vector<int> asks;     // Ask::…
  std::vector<int> battles;  // BattleType::…
  std::vector<std::type_index> messages;
};

// The line-up, equipment, the book, talismans, the city and friends are missing: advice, a won thing or the
// chat lead there earlier than their buttons.
const Room ROOMS[] = {
    {.button = "btn_zmbutton", .asks = {Ask::SearchHeroes}},
    {.button = "btn_shengwang", .asks = {Ask::RaisePrestige}},
    {.button = "btn_zhaocai", .asks = {Ask::ExchangeMoneyTree}},
    {.button = "btn_tequanlibao", .asks = {Ask::PrivilegeGifts, Ask::TakePrivilegeGift}},
    {.button = "btn_rican", .asks = {Ask::TakeDailyAward}},
    {.button = "btn_junshi", .asks = {Ask::OfferToAdviser, Ask::SwapAdviserSkills}},
    {.button = "btn_meiriqiandao", .messages = {typeid(msg::SignActionReqMsg)}},
    {.button = "btn_wjbutton", .asks = {Ask::TrainHero}},
    {.button = "btn_caishi", .asks = {Ask::Dig, Ask::ChooseAfterDig}},
    {.button = "btn_xunlian",
     .asks = {Ask::BuyTrainingEnergy, Ask::PassTraining},
     .battles = {BattleType::Training}},
    {.button = "btn_shenmishangdian",
     .asks = {Ask::MysticalGoods, Ask::BuyMysticalGoods, Ask::RefreshMysticalGoods}},
    {.button = "btn_tongmeng",
     .asks = {Ask::LeagueBattle, Ask::JoinLeagueBattle, Ask::CheerLeagueBattle},
     .messages = {typeid(msg::LeagueReqMsg)}},
    {.button = "btn_jinji",
     .asks = {Ask::Arena, Ask::BuyArenaAttempt, Ask::ClearArenaPause, Ask::TakeArenaAward},
     .battles = {BattleType::Arena}},
    {.button = "btn_tanbao",
     .asks = {Ask::OpenPalaceBox, Ask::BuyPalaceAttempt, Ask::RefreshPalaceBoxes},
     .battles = {BattleType::Palace}},
    {.button = "btn_paihangbang", .asks = {Ask::Ranking}},
    {.button = "btn_gongxun", .asks = {Ask::CollectMerit}, .battles = {BattleType::Merit}},
    {.button = "btn_lianhun", .asks = {Ask::ForgeSoul}},
    {.button = "btn_tiaozhan", .battles = {BattleType::Challenge}},
    {.button = "btn_yunbiao", .battles = {BattleType::Escort}, .messages = {typeid(msg::TransFoodReqMsg)}},
    {.button = "btn_jinkuang", .asks = {Ask::GoldMine}, .battles = {BattleType::GoldMine}},
    {.button = "btn_taofalvbu",
     .asks = {Ask::EnterWorldBoss, Ask::LeaveWorldBoss, Ask::CheerWorldBoss, Ask::BuyWorldBossAttempt,
              Ask::ClearWorldBossPause},
     .battles = {BattleType::WorldBoss}},
    {.button = "btn_xyybutton",
     .asks = {Ask::BoardGame},
     .battles = {BattleType::BoardPoint, BattleType::BoardRival}},
    {.button = "btn_mijingxunbao",
     .asks = {Ask::Treasury, Ask::TurnCard, Ask::DealCards, Ask::MoveInTreasury}},
    {.button = "btn_shenjiang", .asks = {Ask::TrainHeroLine, Ask::AdvanceHero}},
    {.button = "btn_biwudahui",
     .asks = {Ask::EnterTournament, Ask::LeaveTournament, Ask::JoinTournament, Ask::CheerTournament}}};

// The two general messages are decided by their number alone and never reach the list of types, so
// naming them under `messages` would have no effect. A BattleReqMsg for BattleType::Escort and a
// TransFoodReqMsg both lead to "btn_yunbiao", the one by its number, the other by its type.
bool isAskedIn(const Room& room, const Message& request) {
  if (const auto* ask = dynamic_cast<const msg::IntReqMsg*>(&request))
    return std::ranges::count(room.asks, ask->msgtype()) > 0;
  if (const auto* battle = dynamic_cast<const msg::BattleReqMsg*>(&request))
    return std::ranges::count(room.battles, battle->battletype()) > 0;
  // typeid of a reference to a polymorphic object gives its actual type, not Message. The match is
  // exact: a derived type would not count.
  return std::ranges::count(room.messages, std::type_index(typeid(request))) > 0;
}

}  // namespace

bool mayAsk(const Player& player, const Message& request) {
  // The first match decides, so a request listed under two buttons would depend on the upper one
  // only.
  const auto* room = std::ranges::find_if(ROOMS, [&](const Room& each) { return isAskedIn(each, request); });
  // Whatever is added to the protocol is open to all players from the start until it gets an entry
  // in ROOMS. Ask::TrainHero, for instance, waits for "btn_wjbutton" only because its row says so.
  return room == std::end(ROOMS) || hasFunction(player, room->button);
}
