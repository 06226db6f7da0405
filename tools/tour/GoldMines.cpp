// The gold mines: their levels, the holes of each, what is done with one, and the news of a lost one.

#include <algorithm>
#include <stdexcept>

#include "engine/platform/Time.h"
#include "engine/scene/Stage.h"
#include "game/core/ServerTime.h"
#include "game/escort/GoldOreInfo.h"
#include "game/escort/GoldOreViews.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/player.pb.h"
#include "proto/road.pb.h"
#include "tools/tour/Tour.h"

namespace {

// As if the server had said so.
void hear(const Message& message) {
  // Nothing passes over the network: the message goes straight to its handlers, and after them to
  // Questions.
  handle(message);
  model<Questions>().hear(&message, model<GameSocket>().latest());
}

void tellOverview(const char* own) {
  msg::IntResMsg overview;
  overview.set_msgtype(Told::GoldMine);
  // A repeated field keeps the order of adding, so what the caller gives is the second of three
  // texts.
  for (const char* text : {"1,9,12,7,12,8,4", own, "龙虎"}) overview.add_strparams(text);
  hear(overview);
}

// Three of four are taken, some for double yield, and one by the player if he holds one.
void tellHoles(int level, int own = -1) {
  constexpr const char* HOLDERS[] = {"云中鹤", "小乔流水", "霸王", "踏雪无痕", "长坂坡之狼", "貂蝉"};
  // The result of find is used unchecked, so the level must be one that the table has.
  const GoldOreInfo& mine = *table<GoldOreInfo>().find(level);
  msg::GoldMineListResMsg holes;
  holes.set_level(level);
  for (int i = 0; i < mine.count; ++i) {
    msg::GoldMineResMsg& hole = *holes.add_goldmine();
    // Holes 3, 7, 11 and so on stay free unless one is the player's, and 1, 6, 11 give double. The
    // default of -1 matches no index, so then no hole is his.
    const bool isTaken = i == own || i % 4 != 3, isDouble = i % 5 == 1;
    hole.set_name(!isTaken ? "" : i == own ? user().name : HOLDERS[i % 6]);
    hole.set_userid(!isTaken ? 0 : i == own ? user().userId : 90'000 + i);
    hole.set_leaguename(i % 2 ? "" : "龙虎");
    hole.set_isdouble(isDouble);
    // The bool counts as 0 or 1, so a double hole holds twice the gold of a plain one.
    hole.set_gold(mine.coinPerTime * 12 * (1 + isDouble));
    hole.set_power(isTaken ? 26'800 + 3'700 * (i % 4) : 0);
    hole.set_win(0);
    hole.set_lose(0);
    hole.set_accumulategold(i % 3 * 650);
    // The product is taken before the remainder, so digging began 7 to 486 minutes ago. Hole 1
    // gives 7 + 61 = 68 minutes, and hole 8 gives 488 % 480 = 8, so 15 minutes.
    hole.set_begintime(serverTime() - (7 + 61 * i % 480) * MINUTE);
  }
  hear(holes);
}

void tapHole(Tour& tour, int index) {
  // The index counts from 0, as in the list of holes, and the button's name ends with the same
  // number.
  tour.tap("btn_kdds" + std::to_string(index));
  tour.pass(400ms);
}

void lookAt(Tour& tour, int level) {
  // The level is chosen before the event, and the invented holes are told last, so that they are
  // what the picture shows.
  model<GoldOreModel>().selectedType = level;
  emit(EnterKdds{});
  tour.breathe();
  tellHoles(level);
  tour.pass(600ms);
  tour.picture("210-mine-" + std::to_string(level));
}

void showHoles(Tour& tour) {
  for (int level = 1; level <= 7; ++level) lookAt(tour, level);
  // The loop has ended on level 7, so level 2 is opened again. By the rule in tellHoles its hole 3
  // is free and its hole 1 is taken.
  lookAt(tour, 2);
  tapHole(tour, 3);
  tour.picture("210-a-free-hole");
  tour.tap("btn_chabutton");
  tapHole(tour, 1);
  tour.picture("210-whom-to-rob");
  tour.tap("btn_chabutton");
  // The same level is told once more while it is open, now with hole 5 as the player's own.
  tellHoles(2, 5);
  tapHole(tour, 5);
  tour.picture("210-his-own-hole");
  tour.tap("btn_chabutton");
}

// Against whoever really holds the first hole there.
void fight(Tour& tour, int level, const std::string& name) {
  // Cleared first, or holes told earlier would end the wait below at once and an invented holder
  // would be attacked.
  model<GoldOreModel>().holes.clear();
  model<GoldOreModel>().selectedType = level;
  emit(EnterKdds{});
  // A reference and not a copy, so that the wait sees the list being filled.
  const std::vector<GoldOreVo>& holes = model<GoldOreModel>().holes;
  tour.waitFor("the holes", [&holes] { return !holes.empty(); });
  tour.pass(300ms);
  const auto held = std::ranges::find_if(holes, [](const GoldOreVo& hole) { return hole.heroId != 0; });
  if (held == holes.end()) throw std::runtime_error("nobody digs on level " + std::to_string(level));
  // The distance from the start of the list is the number in the button's name.
  tapHole(tour, static_cast<int>(held - holes.begin()));
  tour.tap("btn_zlbutton");
  tour.waitFor("the battle", there("btn_jieguobutton"));
  tour.pass(3s);
  tour.picture("210-" + name + "-fight");
  tour.tap("btn_jieguobutton");
  // A fight can end with either of two buttons, and this function serves both the lost one and the
  // won one.
  tour.waitFor("how it ended",
               [] { return Tour::find("btn_quedingbutton") || Tour::find("btn_woyaobianq"); });
  tour.pass(3s);
  tour.picture("210-" + name);
}

void showHarvest(Tour& tour) {
  msg::PropertiesResMsg harvest;
  harvest.set_type(AwardShowType::Panel);
  harvest.set_coin(44'000);
  hear(harvest);
  tour.waitFor("the harvest", there("btn_quedingbutton"));
  tour.pass(700ms);
  tour.picture("210-a-harvest");
  tour.tap("btn_quedingbutton");
}

void showNews(Tour& tour) {
  open(HOME);
  tour.waitFor("the city", there("btn_chat"));
  msg::IntResMsg robbery;
  robbery.set_msgtype(Told::GoldMineRobbed);
  // The sums agree with each other: 1920 is a fifth of 9600, and 7680 is the rest.
  robbery.add_strparams("霸王夺走了您在1级金矿的矿洞！洞中的9600钱币被抢走1920，其余7680已送还给您。");
  hear(robbery);
  tour.pass(5s);
  tour.picture("210-news-of-a-lost-hole");
  show(tour, "gold", "210-who-has-it-now");
  tour.tap("btn_quedingbutton");
}

const TourPart goldMines(68, [](Tour& tour) {
  tour.playAs("challenger");
  tour.visit(GOLDORE, "btn_wfsmbutton", "210-gold-mines");
  tellOverview("3");
  tour.pass(300ms);
  tour.picture("210-levels");
  show(tour, "btn_wfsmbutton", "210-how-it-goes");
  tour.tapAt({400, 60});
  tour.tap("btn_youjtbutton");
  tour.pass(1500ms);
  tour.picture("210-the-richest");
  show(tour, "btn_gmcsbutton", "210-one-more-attempt");
  tour.tap("btn_quxiaobutton");
  showHoles(tour);
  showNews(tour);

  tour.visit(GOLDORE, "btn_wfsmbutton", "210-and-again");
  // The name only labels the pictures. Who plays and which level he attacks decide how it ends, so
  // a change to either can leave a label that no longer fits.
  fight(tour, 7, "lost");
  tour.playAs("champion");
  tour.visit(GOLDORE, "btn_wfsmbutton", "210-levels-of-a-champion");
  fight(tour, 2, "won");
  tour.tap("btn_quedingbutton");
  tour.waitFor("the way back", [] { return !isOpen(BATTLE); });
  tour.pass(1s);
  tour.picture("210-the-hole-is-his");
  showHarvest(tour);
});

}  // namespace
