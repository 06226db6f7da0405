// The tournament, from the sign-up through a bout to the result. The server's part is played here: its own
// one takes twenty minutes.

#include <google/protobuf/util/json_util.h>

#include "engine/scene/Stage.h"
#include "game/arena/GongFuMatchModel.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "proto/contest.pb.h"
#include "proto/player.pb.h"
#include "tools/tour/Tour.h"

namespace {

constexpr const char* LORDS[] = {"江东小霸王", "云中鹤", "小乔流水", "长坂坡之狼", "踏雪无痕",
                                 "卧龙",       "貂蝉",   "霸王",     "白马银枪"};

// One fight as JSON; its line breaks fall between the values, where JSON takes them for blanks.
// The hits count down from the hp of the line-ups: pos 1 of eH starts with 7800, loses 870 in com,
// then 4270 and 2660 in bRe, and ends at exactly 0.
constexpr auto BOUT = R"({"bt":12,"mN":"","eN":"江东小乔,w,35","fv":"1260,1185","cl":"51|2,4,1:36|1,2",
"mH":[{"id":23,"hp":9600,"mhp":9600,"pos":0,"rg":1},{"id":902,"hp":9600,"mhp":9600,"pos":1,"rg":2},
{"id":520,"hp":9600,"mhp":9600,"pos":2,"rg":3},{"id":501,"hp":9600,"mhp":9600,"pos":5,"rg":2},
{"id":300,"hp":7200,"mhp":7200,"pos":6,"rg":3}],
"eH":[{"id":1056,"hp":7800,"mhp":7800,"pos":0,"rg":1},{"id":1060,"hp":7800,"mhp":7800,"pos":1,"rg":2},
{"id":1090,"hp":7800,"mhp":7800,"pos":2,"rg":0},{"id":1178,"hp":6400,"mhp":6400,"pos":5,"rg":3}],
"com":[{"rd":1,"sd":1,"did":0,"sId":2,"sRe":[{"sd":2,"pos":0,"hp":"-900"},{"sd":2,"pos":1,"hp":"-870"},
{"sd":2,"pos":2,"hp":"-910"},{"sd":2,"pos":5,"hp":"-1020"}]}],
"bRe":[{"rd":1,"sd":1,"aid":2,"rg":-3,"atk":[{"did":1,"sId":520,"sRe":[{"sd":2,"pos":0,"t":2,"hp":"-1830"},
{"sd":2,"pos":1,"t":2,"hp":"-4270","sts":4},{"sd":2,"pos":2,"t":2,"hp":"-1790"}]}]},
{"rd":1,"sd":2,"aid":1,"rg":1,"atk":[{"did":1,"sId":204,"sRe":[{"sd":1,"pos":1,"t":2,"hp":"-1120"}]}]},
{"rd":1,"sd":1,"aid":6,"rg":-3,"atk":[{"did":0,"sId":300,"sRe":[{"sd":2,"pos":0,"t":2,"hp":"-2400"},
{"sd":2,"pos":1,"t":2,"hp":"-2660"},{"sd":2,"pos":5,"t":2,"hp":"-2350"}]}]},
{"rd":1,"sd":2,"aid":0,"rg":1,"atk":[{"did":0,"sId":204,"sRe":[{"sd":1,"pos":0,"t":2,"hp":"-2310"}]}]}],
"mHRe":[{"id":23,"hp":7290,"mhp":9600,"pos":0,"rg":0},{"id":902,"hp":4480,"mhp":9600,"pos":1,"rg":0},
{"id":520,"hp":9600,"mhp":9600,"pos":2,"rg":0},{"id":300,"hp":7200,"mhp":7200,"pos":6,"rg":0}]})";

// Plays a message in as if the server had sent it: first to its handler, then the same message to
// Questions, along with the latest socket.
void hear(const Message& message) {
  handle(message);
  model<Questions>().hear(&message, model<GameSocket>().latest());
}

constexpr int PLACE = 1;  // the player's

// As a real one looks: half of all have won the first round.
msg::TournamentRank standing(int place, int round) {
  // The first place has the player's own id and name. Elsewhere the place serves as the id, while
  // the nine names come round again: place 9 takes the first of them, place 10 the second.
  const bool isPlayer = place == PLACE;
  msg::TournamentRank rank;
  rank.set_userid(isPlayer ? user().userId : place);
  rank.set_name(isPlayer ? user().name : LORDS[place % std::size(LORDS)]);
  rank.set_rank(place);
  // This is round * (27 - place) / 27, rounded to the nearest whole number by doubling first, then
  // adding one and halving. In round 1 places 1 to 13 get one win and places 14 to 26 none. After
  // 25 rounds the first place has 1300 / 27 = 48, then 49 / 2 = 24. It cannot exceed the round, so
  // the losses do not go below zero.
  rank.set_win((2 * round * (27 - place) / 27 + 1) / 2);
  rank.set_lose(round - rank.win());
  // A third of the wins, rounded up: 24 wins give 8, one gives 1, none gives 0.
  rank.set_winstreak((rank.win() + 2) / 3);
  // Nobody has a status in the first round. Later it is the remainder of the place by three, so
  // the list shows 1, 2, 0 in turn.
  rank.set_status(round > 1 ? place * 7 % 3 : 0);
  return rank;
}

// At round 0 nothing has been fought, so myrank stays unset. Each cheer counts a hundredth: 7
// cheers give 0.07.
msg::MyTournamentResMsg own(int round, int cheers) {
  constexpr int SIGNED_UP = 2;
  msg::MyTournamentResMsg state;
  state.set_round(round);
  state.set_isjoin(SIGNED_UP);
  state.set_hearten(0.01 * cheers);
  if (round > 0) *state.mutable_myrank() = standing(PLACE, round);
  return state;
}

msg::TournamentOrderResMsg pairing(int round) {
  msg::TournamentOrderResMsg pairing;
  pairing.set_round(round);
  pairing.set_nexttime(50'000);
  pairing.add_lista()->set_userid(user().userId);
  pairing.add_listb()->set_userid(1);
  return pairing;
}

msg::TournamentRankResMsg standings(int round) {
  msg::TournamentRankResMsg standings;
  standings.set_round(round);
  for (int place = 1; place <= 26; ++place) *standings.add_list() = standing(place, round);
  return standings;
}

msg::BattleResMsg bout() {
  msg::BattleResMsg battle;
  battle.set_type(BattleType::Tournament);
  google::protobuf::util::JsonParseOptions asFarAsKnown;
  // Keys of BOUT that OnceBattleRes does not know are passed over; text that cannot be parsed
  // still ends in the exception below.
  asFarAsKnown.ignore_unknown_fields = true;
  msg::OnceBattleRes& fight = *battle.add_list();
  if (!google::protobuf::util::JsonStringToMessage(BOUT, &fight, asFarAsKnown).ok())
    throw std::runtime_error("the tour's bout is none");
  // Has to follow the parse: BOUT holds an empty mN, and the player's name is known only at run
  // time.
  fight.set_mn(user().name + ",m,36");
  return battle;
}

// All four messages go in with no time passing between them. The pairing is already that of the
// next round, while the standings and his own state tell of the one just fought: fight(1) sends
// pairing 2 and the results of round 1.
void fight(int round) {
  hear(pairing(round + 1));
  hear(bout());
  hear(standings(round));
  hear(own(round, 7));
}

const TourPart tournament(66, [](Tour& tour) {
  tour.playAs("champion");
  open(GONGFU_MATCH);
  tour.breathe();
  // With isjoin left unset he counts as not signed up. The same message serves again below to take
  // the sign-up back.
  msg::MyTournamentResMsg stranger;
  stranger.set_round(0);
  hear(stranger);
  tour.waitFor("the stage", there("btn_bmbutton"));
  tour.pass(2s);
  tour.picture("208-sign-up");
  hear(own(0, 0));
  tour.pass(300ms);
  tour.picture("208-signed-up");
  hear(own(0, 7));
  tour.pass(300ms);
  tour.picture("208-cheers");
  hear(stranger);
  // An order without round or pairs. After the picture his own state and the first pairing are
  // told again, so that the first round can follow.
  hear(msg::TournamentOrderResMsg());
  tour.pass(300ms);
  tour.picture("208-closed");
  hear(own(0, 7));
  hear(pairing(1));
  tour.pass(300ms);
  tour.picture("208-before-the-first-round");

  fight(1);
  tour.waitFor("a bout", there("img_hpbg"));
  tour.pass(900ms);
  tour.picture("208-what-an-adviser-casts");
  tour.pass(4s);
  tour.picture("208-a-bout");
  tour.waitFor("its end", there("img_dilun"));
  tour.pass(500ms);
  tour.picture("208-standings");

  fight(GongFuMatchModel::totalRound);
  msg::TournamentAwardResMsg award;
  award.set_rank(PLACE);
  // The same figures as standing() works out for the first place after 25 rounds: 24 wins, one
  // loss, a streak of 8.
  award.set_win(24);
  award.set_lose(1);
  award.set_winstreak(8);
  award.set_finals(2);
  award.set_award1("130声望");
  award.set_award2("24000钱币");
  award.set_award3("40战魂");
  award.set_award4("10强化石");
  // The four awards once more in a single text; a change to one of them above has to be made here
  // too.
  award.set_award("130声望，24000钱币，40战魂，10强化石");
  hear(award);
  tour.pass(1s);
  tour.waitFor("its end", there("img_dilun"));
  tour.pass(500ms);
  tour.picture("208-after-the-last-round");
  tour.pass(6s);
  tour.picture("208-result");
  open(HOME);
  tour.waitFor("the city", [] { return isOpen(HOME) && Tour::find("btn_chat"); });
});

}  // namespace
