// The board with its dice: a throw, a way, and what waits at its end.

#include "game/core/ServerTime.h"
#include "game/games/XYYPopUps.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/net/Handles.h"
#include "proto/BoardNews.h"
#include "proto/board.pb.h"
#include "tools/tour/Tour.h"

namespace {

// As if he came back to a point where that waits.
msg::MyZillionaireResMsg stateAt(int kind) {
  const XiaoYaoYouModel& game = model<XiaoYaoYouModel>();
  msg::MyZillionaireResMsg state;
  // The answer is built by hand and later given to handle(), so the game takes it for one from the
  // server. What is set here is a rested player's: 12 energy and 2 teleports, which showPrices()
  // takes away again.
  state.set_type(BoardNews::Entered);
  state.set_nowmapid(game.nowMapId);
  state.set_energy(12);
  state.set_telecontrol(2);
  state.set_reversetime(serverTime() - 1'000'000);
  state.set_runroute("[]");
  // The loop runs to the end, so when several points hold that kind of event, the last one decides
  // where he stands. When none does, nowpoint stays unset. The map that is open must have its
  // events in the model already.
  for (const auto& [point, event] : game.mapEvents.at(game.nowMapId))
    if (event == kind) state.set_nowpoint(point);
  return state;
}

void come(Tour& tour, const msg::MyZillionaireResMsg& state, const std::string& name) {
  handle(state);
  // The pop-up opens by itself once the state has been handled. The pause gives it time to come to
  // rest before the picture is taken.
  tour.pass(2500ms);
  tour.picture("219-" + name);
}

// The nearest ones stand three steps from the start.
void fightRobbers(Tour& tour) {
  // The teleport spares the tour a random throw: the point is chosen by hand, so he surely ends
  // among the robbers. The choice counts on his standing at the start, which is why this runs
  // before stateAt() has put him elsewhere.
  show(tour, "btn_telecontrolDice", "219-where-a-teleport-leads");
  tour.tap("point4");
  tour.waitFor("the die", there("die"));
  tour.pass(2s);
  tour.picture("219-the-die-has-fallen");
  tour.pass(1500ms);
  tour.picture("219-on-his-way");
  tour.waitFor("the robbers", there("btn_kaishizdbutton"));
  tour.pass(1s);
  tour.picture("219-robbers");
  tour.tap("btn_kaishizdbutton");
  tour.waitFor("the battle", there("btn_jieguobutton"));
  tour.tap("btn_jieguobutton");
  tour.waitFor("what it brings", there("btn_quedingbutton"));
  tour.pass(1s);
  tour.picture("219-what-they-had");
  tour.tap("btn_quedingbutton");
  tour.pass(500ms);
}

void showPopUps(Tour& tour) {
  msg::MyZillionaireResMsg riddles = stateAt(XYYEvenInfo::Quiz);
  for (int id = 1; id <= 5; ++id) {
    riddles.add_answer()->set_id(id);
    // rbegin() is the answer just added. Ids 1 and 2 get status 1 and ids 3 to 5 get 0, so both
    // kinds are in one picture.
    riddles.mutable_answer()->rbegin()->set_status(id < 3);
  }
  come(tour, riddles, "a-riddle");
  close(XYY_ANSWER);

  msg::MyZillionaireResMsg merchant = stateAt(XYYEvenInfo::Store);
  for (const auto& [id, goods] : model<XiaoYaoYouModel>().storeInfos) {
    if (merchant.store_size() == 6) break;
    merchant.add_store()->set_id(id);
    // The size is read after the new item has been added, so it is 2 for the second one alone:
    // that one gets status 1, the others 0. The loop stops at six goods, or earlier if the model
    // knows fewer.
    merchant.mutable_store()->rbegin()->set_status(merchant.store_size() == 2);
  }
  come(tour, merchant, "a-merchant");
  close(XYY_STORE);

  for (const int kind : {4, 9, 10, 11}) {
    msg::MyZillionaireResMsg wait = stateAt(kind);
    // The end of the wait lies ahead of the server's time, so he is still gathering when come()
    // takes the picture. The pop-up is closed before the next kind comes, as all four use the same
    // one.
    wait.set_timewait(serverTime() + 20'000);
    come(tour, wait, "gathering-" + std::to_string(kind));
    close(XYY_MINING);
  }
}

void showPrices(Tour& tour) {
  msg::MyZillionaireResMsg tired = stateAt(XYYEvenInfo::Nothing);
  // With nothing left of either, both buttons lead to an offer for gold. The first offer has to be
  // declined before the second button is tapped.
  tired.set_energy(0);
  tired.set_telecontrol(0);
  come(tour, tired, "tired");
  show(tour, "btn_dice", "219-energy-for-gold");
  tour.tap("btn_quxiaobutton");
  show(tour, "btn_telecontrolDice", "219-a-teleport-for-gold");
  tour.tap("btn_quxiaobutton");
}

// However strong his enemies are.
void visitIn(Tour& tour, int map, std::string_view name) {
  open(HOME);
  tour.waitFor("the city", there("btn_chat"));
  // It owns the handler below and goes out of scope with this visit, so that one season's handler
  // does not meddle with the next.
  const Owner season;
  on<XYYEnter>(season, [map](auto&) {
    XiaoYaoYouModel& game = model<XiaoYaoYouModel>();
    // The events are copied while nowMapId still names the old map; after the change the map would
    // be copied onto itself. The new map thus has events at the same points as the one he came
    // from.
    game.mapEvents[map] = game.mapEvents[game.nowMapId];
    game.nowMapId = map;
  });
  tour.visit(XIAOYAOYOU, "btn_dice", name);
}

const TourPart boardGame(77, [](Tour& tour) {
  tour.playAs("veteran");
  tour.visit(XIAOYAOYOU, "btn_dice", "219-the-board-in-spring");
  fightRobbers(tour);
  showPopUps(tour);
  showPrices(tour);
  visitIn(tour, 2, "219-the-board-in-autumn");
  visitIn(tour, 3, "219-the-board-in-winter");
});

}  // namespace
