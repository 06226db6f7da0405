#include "server/Tournament.h"

#include <numeric>
#include <set>

#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/Lords.h"
#include "tests/server/Neighbours.h"
#include "tests/server/Prepared.h"

using testing::ElementsAre;

namespace {

constexpr auto STRONG = "champion";  // see server/players/

msg::IntReqMsg asked(int what, const std::vector<int>& params = {}) {
  msg::IntReqMsg ask;
  ask.set_msgtype(what);
  ask.mutable_params()->Add(params.begin(), params.end());
  return ask;
}

// On the day of Neighbours, from noon on.
class TournamentTest : public Neighbours {
 protected:
  static constexpr int64_t BEGINS = 1'799'971'200'000 + 15 * HOUR;

  void settle(const std::vector<std::string>& players, int lords = 60) {
    settings.players = folder / "prepared";
    std::filesystem::create_directories(settings.players);
    for (const std::string& name : players)
      std::filesystem::copy_file(PROJECT_ROOT "/server/players/" + name + ".json",
                                 settings.players / (name + ".json"));
    settings.lords = lords;
    open();
  }

  struct Visitor : Guest {
    Visitor(const Settings& server, const std::string& name) : Guest(server) {
      EXPECT_TRUE(arriveAgain(name, name));
    }
    void ask(int what, const std::vector<int>& params = {}) { send(asked(what, params)); }
    msg::MyTournamentResMsg own() {
      const auto own = hear<msg::MyTournamentResMsg>();
      EXPECT_TRUE(own);
      return own ? *own : msg::MyTournamentResMsg();
    }
  };
};

}  // namespace

TEST_F(TournamentTest, whoeverSignsUpFightsEveryFiftySeconds) {
  settle({STRONG});
  Visitor player(server->settings(), STRONG);
  player.ask(Ask::EnterTournament);
  EXPECT_EQ(player.own().isjoin(), 1);
  player.ask(Ask::CheerTournament, {1});
  EXPECT_TRUE(player.hear<msg::ErrorResMsg>()) << "for whom?";
  player.ask(Ask::JoinTournament);
  EXPECT_EQ(player.own().isjoin(), 2);
  player.ask(Ask::CheerTournament, {1});
  EXPECT_EQ(player.hear<msg::PropertiesResMsg>()->coin(), -15'000);
  EXPECT_EQ(player.own().hearten(), 0.01);

  now = BEGINS;
  auto pairing = player.hear<msg::TournamentOrderResMsg>();
  ASSERT_TRUE(pairing);
  EXPECT_EQ(pairing->lista_size(), 0) << "sign-up is over";
  pairing = player.hear<msg::TournamentOrderResMsg>();
  EXPECT_EQ(pairing->round(), 1);
  EXPECT_EQ(pairing->nexttime(), 50'000);
  EXPECT_EQ(pairing->lista_size(), 13);
  player.ask(Ask::CheerTournament, {1});
  EXPECT_TRUE(player.hear<msg::ErrorResMsg>());

  now += 50 * SECOND;
  EXPECT_EQ(player.hear<msg::TournamentOrderResMsg>()->round(), 1);
  EXPECT_EQ(player.hear<msg::BattleResMsg>()->type(), BattleType::Tournament);
  EXPECT_EQ(player.hear<msg::TournamentRankResMsg>()->list_size(), 26);
  EXPECT_EQ(player.own().myrank().win() + 0, 1);
}
