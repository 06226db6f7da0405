// The campaign's first battle and its reward, somebody's report with advisers and states, a win and a defeat.

#include "engine/scene/Stage.h"
#include "game/battle/BattleAttributeManager.h"
#include "game/battle/FightModel.h"
#include "game/net/Handles.h"
#include "game/ui/Modules.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "tools/tour/FirstRoad.h"
#include "tools/tour/Opponents.h"
#include "tools/tour/Stories.h"
#include "tools/tour/Tour.h"

namespace {

// The sums must agree by hand: hero 902 loses 1120 of 9600 and ends with 8480 in "mHRe", and the
// enemy at "pos" 1 comes to 7800 - 870 - 4270 - 2660 = 0. Two hits carry "sts", and the tour waits
// for the one that arrives as HitStatus::Crit. Line breaks belong to the raw string, so they may
// stand between JSON tokens but not within a quoted text.
constexpr auto REPORT = R"({"bt":11,"mN":"刘玄德,m,36","eN":"江东小乔,w,35","fv":"1260,1185",
"cl":"51|2,4,1:36|1,2",
"mH":[{"id":23,"hp":9600,"mhp":9600,"pos":0,"rg":1},{"id":902,"hp":9600,"mhp":9600,"pos":1,"rg":2},
{"id":520,"hp":9600,"mhp":9600,"pos":2,"rg":3},{"id":501,"hp":9600,"mhp":9600,"pos":5,"rg":2},
{"id":300,"hp":7200,"mhp":7200,"pos":6,"rg":3}],
"eH":[{"id":1056,"hp":7800,"mhp":7800,"pos":0,"rg":1,"str":168,"cmd":121,"inte":74,"bP":48360,"atk":2140,
"dfs":1320,"mp":310,"h":0.96,"e":0.08,"c":0.15,"ac":0.06,"pv":0.12,"sv":0.1,"hi":180,"ti":165},{"id":1060,"hp":7800,"mhp":7800,"pos":1,"rg":2},
{"id":1090,"hp":7800,"mhp":7800,"pos":2},{"id":1178,"hp":6400,"mhp":6400,"pos":5,"rg":3}],
"com":[{"rd":1,"sd":1,"sId":2,"sRe":[{"sd":2,"pos":0,"hp":"-900"},{"sd":2,"pos":1,"hp":"-870"},
{"sd":2,"pos":2,"hp":"-910"},{"sd":2,"pos":5,"hp":"-1020"}]}],
"bRe":[
{"rd":1,"sd":1,"aid":2,"rg":-3,"atk":[{"did":1,"sId":520,"sRe":[{"sd":2,"pos":0,"t":2,"hp":"-1830"},
{"sd":2,"pos":1,"t":2,"hp":"-4270","sts":4},{"sd":2,"pos":2,"t":2,"hp":"-1790"}],
"sEx":[{"sd":2,"pos":0,"t":2,"bId":116,"rd":1},{"sd":2,"pos":1,"t":2,"bId":117,"rd":2},
{"sd":1,"pos":0,"t":2,"bId":101,"rd":2},{"sd":1,"pos":1,"t":2,"bId":111,"rd":2}]}]},
{"rd":1,"sd":2,"aid":1,"rg":1,"atk":[{"did":1,"sId":204,"sRe":[{"sd":1,"pos":1,"t":2,"hp":"-1120"}]}]},
{"rd":1,"sd":1,"aid":6,"rg":-3,"atk":[{"did":0,"sId":300,"sRe":[{"sd":2,"pos":0,"t":2,"hp":"-2400"},
{"sd":2,"pos":1,"t":2,"hp":"-2660"},{"sd":2,"pos":2,"t":2,"sts":1},{"sd":2,"pos":5,"t":2,"hp":"-2350"}]}]}],
"mHRe":[{"id":23,"hp":9600,"mhp":9600,"pos":0},{"id":902,"hp":8480,"mhp":9600,"pos":1},
{"id":520,"hp":9600,"mhp":9600,"pos":2},{"id":501,"hp":9600,"mhp":9600,"pos":5},
{"id":300,"hp":7200,"mhp":7200,"pos":6}]})";

// As fast as it goes.
void passUntil(Tour& tour, const std::function<bool()>& condition) {
  // The condition is asked before the first step, then every 20 ms. After a minute of waiting it
  // gives up without a word, and the caller goes on as if the condition had come true.
  for (milliseconds waited{0}; waited < 1min && !condition(); waited += 20ms) tour.pass(20ms);
}
// Hears just what happens during the call. An event that came earlier is missed, and then the
// whole minute passes, so call it before the event is due. Without isMeant the first event of the
// type will do.
template <class Event>
void passUntilHeard(
    Tour& tour, std::function<bool(const Event&)> isMeant = [](auto&) { return true; }) {
  // The handler writes to the local isHeard, so it is tied to an owner that lives no longer than
  // this call.
  const Owner listener;
  bool isHeard = false;
  // With |= a later event that is not meant cannot wipe out the one that was.
  on<Event>(listener, [&](const Event& event) { isHeard |= isMeant(event); });
  passUntil(tour, [&] { return isHeard; });
}

// The way to the second point begins with a search that costs nothing. The tutorial leads there.
void searchFirstHero(Tour& tour) {
  // Each tap needs the screen that the one before it brought, so the order is fixed. Where a new
  // panel must come, waitFor() holds the walk up; plain pauses let movements end.
  tour.waitFor("the first task", there("btn_chengzrwbutton"));
  tour.pass(1s);
  tour.picture("022-first-task");
  tour.tap("btn_chengzrwbutton");
  tour.pass(500ms);
  tour.picture("022-way-to-the-search");
  tour.tap("btn_zmbutton");
  tour.waitFor("the search", there("btn_annioubutton1"));
  tour.tap("btn_annioubutton1");
  tour.pass(1500ms);
  tour.tap("lb_txtone");
  tour.waitFor("the first hero", there("lb_texing"));
  tour.pass(2s);
  tour.picture("022-first-hero");
  tour.tap("lb_texing");
  tour.waitFor("his place among the finds", there("btn_quding"));
  tour.picture("022-first-find");
  tour.tap("btn_quding");
  tour.tap("btn_guanbibutton");
  tour.pass(1s);
  tour.picture("022-way-back");
  // One close may already have led back to the award. A second tap is made only if its button is
  // not there yet.
  if (!Tour::find("btn_lqjlhbutton")) tour.tap("btn_guanbibutton");
  tour.waitFor("its award", there("btn_lqjlhbutton"));
  tour.pass(500ms);
  tour.picture("022-first-award");
  tour.tap("btn_lqjlhbutton");
  // Being found is not enough here: the button must also be shown before it can be photographed
  // and tapped.
  tour.waitFor("the next task", [] { return Tour::the("btn_qwzwbutton").shown(); });
  tour.pass(700ms);
  tour.picture("022-what-it-brings");
  tour.tap("btn_qwzwbutton");
  tour.pass(1s);
}

const TourPart firstBattle(11, [](Tour& tour) {
  // If the story is already open, the road has been walked and is not walked again. Either way the
  // story must be heard out before the battle begins.
  if (!isOpen(STORY_DIALOGUE)) walkFirstRoad(tour);
  hearOut(tour);
  tour.waitFor("the first battle", there("btn_jieguobutton"));
  tour.pass(500ms);
  tour.picture("020-first-battle");
  // A single loss beyond 100,000 marks the moment. Common blows, such as the few thousand in
  // REPORT, do not reach it.
  passUntilHeard<HeroHpChange>(tour, [](const HeroHpChange& change) { return change.change < -100'000; });
  tour.pass(400ms);
  tour.picture("021-three-heroes-fall");
  passUntilHeard<BattleOver>(tour);
  tour.waitFor("the victory", there("img_guang"));
  tour.pass(1500ms);
  tour.picture("022-victory");
  tour.tap("btn_quedingbutton");
  hearOut(tour);
  searchFirstHero(tour);
  tour.pass(1s);
  tour.picture("022-first-map");
});

const TourPart report(12, [](Tour& tour) {
  // The report is handed straight to the handler, so this battle needs neither an opponent nor a
  // line-up.
  msg::BatReportResMsg message;
  message.set_json(REPORT);
  handle(message);
  tour.waitFor("the report", there("btn_jieguobutton"));
  tour.pass(1300ms);
  tour.picture("023-adviser");
  // Stops at the critical hit itself. The 200 ms after it are for the numbers to rise over the
  // row.
  passUntilHeard<HeroHpChange>(
      tour, [](const HeroHpChange& change) { return change.skillStatus == HitStatus::Crit; });
  tour.pass(200ms);
  tour.picture("024-skill-over-a-row");
  tour.pass(2s);
  tour.tap("img_zidi4");
  tour.pass(300ms);
  tour.picture("025-states-and-adviser-tip");
  tour.tapAt({400, 300});
  tour.tap("lb_txtName1");
  tour.pass(300ms);
  tour.picture("026-attributes");
  tour.tap("lb_txtName1");
  // Asks for the result at once instead of waiting for the last blow.
  tour.tap("btn_jieguobutton");
  tour.waitFor("its end", there("lb_jinggongzhe"));
  tour.pass(500ms);
  tour.picture("027-seen-again");
  tour.tap("btn_quedingbutton");
});

// From the line-up into a fight that the server decides.
void fight(Tour& tour, int map, int point) {
  // open() is told the mode but not the enemy, so map and point must be set first.
  meet(map, point);
  open(ZHENGFA, FormationMode::BeforeBattle);
  tour.waitFor("the line-up", there("btn_kaishizdbutton"));
  tour.tap("btn_kaishizdbutton");
  tour.waitFor("the battle", there("btn_jieguobutton"));
}

// The three seconds must be shorter than the battle: if it ended before passUntilHeard() starts to
// listen, BattleOver would be missed.
const TourPart victory(13, [](Tour& tour) {
  fight(tour, 301, 20002);
  tour.pass(3s);
  tour.picture("028-fight-at-20002");
  passUntilHeard<BattleOver>(tour);
  tour.waitFor("the victory", there("img_guang"));
  tour.pass(1500ms);
  tour.picture("028-victory");
  tour.tap("btn_quedingbutton");
  hearOut(tour);
});

// The same point as in the victory, so the outcome hangs on the account, which must be chosen
// before the fight. The way out is the defeat's own button, not the one that closes a victory.
const TourPart defeat(19, [](Tour& tour) {
  tour.playAs("unlucky");
  fight(tour, 301, 20002);
  passUntilHeard<BattleOver>(tour);
  tour.waitFor("the defeat", there("btn_woyaobianq"));
  tour.pass(500ms);
  tour.picture("029-defeat");
  tour.tap("btn_woyaobianq");
  tour.pass(500ms);
});

}  // namespace
