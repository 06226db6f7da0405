/*
 * Lets a test play as somebody whose state it chooses. The state is written to the player's file
 * while no server runs, then a server opens on the folder and tom comes back and listens up to
 * HeroHireResMsg. Use play or playAs first, for they enrol the account and choose the ports that
 * playAgain relies on.
 */
#pragma once

#include "proto/hero.pb.h"
#include "server/PreparedPlayer.h"
#include "tests/server/Hosted.h"

// Somebody who has played for a while. He has every button, unless he names his.
class Playing : public Hosted {
 protected:
  void play(const json& has) {
    json player = {{"functions", allFunctions()}};
    if (has.is_object()) player.update(has);
    playAs(preparedPlayer(player.dump()));
  }
  void playAs(Player player) {
    json account = tom.enroll("tom");
    // Enrolling needs a running server, but the file must be replaced without one, lest it save
    // over it.
    server.reset();
    player.id = 10001;
    player.sex = "m";
    ASSERT_TRUE(writeWhole(folder / "players/10001.json", written(player)));
    // The next server takes the ports of the last, which tom already knows.
    settings = {.folder = folder, .loginPort = tom.server().loginPort, .gamePort = tom.server().gamePort};
    open();
    json game = tom.post("gotogame", {{"name", "tom"}, {"token", account["token"]}, {"sid", "1"}});
    tom.key = game["k"];
    ASSERT_TRUE(tom.comeBack("tom"));
    ASSERT_TRUE(tom.hear<msg::HeroHireResMsg>());
  }

  // The same account, as somebody else.
  void playAgain(Player player) {
    server.reset();
    player.id = 10001;
    player.sex = "m";
    ASSERT_TRUE(writeWhole(folder / "players/10001.json", written(player)));
    open();
    ASSERT_TRUE(tom.comeBack("tom"));
    ASSERT_TRUE(tom.hear<msg::HeroHireResMsg>());
  }

  void ask(int what, const std::vector<int>& params) {
    msg::IntReqMsg ask;
    ask.set_msgtype(what);
    ask.mutable_params()->Add(params.begin(), params.end());
    tom.send(ask);
  }
  bool refused() { return tom.hear<msg::ErrorResMsg>() != nullptr; }

  Guest tom = guest();
};
