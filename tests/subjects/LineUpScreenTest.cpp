#include <gmock/gmock.h>

#include <thread>

#include "game/battle/BattlePosition.h"
#include "game/battle/SkillScope.h"
#include "game/core/Language.h"
#include "game/formation/FormationModel.h"
#include "game/hero/HeroAllSkillInfo.h"
#include "game/hero/HeroModel.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"
#include "game/net/Login.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Codec.h"
#include "proto/Frame.h"
#include "proto/Numbers.h"
#include "proto/battle.pb.h"
#include "proto/formation.pb.h"
#include "proto/hero.pb.h"
#include "proto/player.pb.h"
#include "tests/net/Hex.h"
#include "tests/net/LoopbackServer.h"
#include "tests/ui/WithCommonParts.h"

using namespace testing;

namespace {

constexpr auto BEGINNER = "-1,0,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1";
constexpr int PLAIN_LEAD = 1903, RIDING_LEAD = 1904;

// The screen as the player taps it, and every message that goes out.
class LineUpScreen : public WithCommonParts {
 protected:
  LineUpScreen() {
    readLanguage(readFile("config/language.xml").value_or(""));
    logIn({.host = "127.0.0.1", .port = server.port(), .loginName = "tom", .appCustom = "k1"});
    EXPECT_TRUE(soon([this] { return !server.heard().empty(); }));
    msg::PlayerInfoResMsg player;
    player.set_name("玄德");
    player.set_sex("m");
    player.set_zzcurrentlyids("");
    player.set_userid(1);
    player.set_servertime(1);
    server.say(::pack(Frame{0, idOf(player), encode(player)}));
    EXPECT_TRUE(soon([] { return send(msg::PingReqMsg()); }));
    sent();
  }
  ~LineUpScreen() override { forgetModels(); }

  template <class Condition>
  bool soon(Condition condition) {
    for (int i = 0; i < 3000; ++i) {
      stage.step();
      if (condition()) return true;
      std::this_thread::sleep_for(1ms);
    }
    return false;
  }

  // "12 08 01 …" for each message since the last call.
  std::vector<std::string> sent() {
    std::vector<std::string> messages;
    for (int i = 0; i < 30; ++i) {
      stage.step();
      requests_.add(server.heard());
      std::this_thread::sleep_for(1ms);
    }
    while (const auto frame = requests_.next())
      if (frame->id != idOf(msg::PingReqMsg())) messages.push_back(std::to_string(frame->id) + " " + hex(frame->body));
    return messages;
  }
  static std::string save(const std::string& seats, int skill, int from = 0) {
    msg::ZhenfaReqMsg request;
    request.set_currentlyzhenfaid(1);
    msg::ZhenfaParams& formation = *request.add_params();
    formation.set_id(1);
    formation.set_position(seats);
    request.set_skillid(skill);
    if (from) request.set_datasrc(from);
    return "12 " + hex(encode(request));
  }

  void know(const std::string& seats, const std::vector<int>& heroes = {}, int lead = PLAIN_LEAD) {
    msg::HeroListResMsg list;
    for (const int id : heroes) list.add_hero()->set_id(id);
    list.add_hero()->set_id(ROLE_HERO);
    handle(list);
    msg::ZhenfaResMsg lineUps;
    lineUps.set_currentlyzhenfaid(1);
    lineUps.set_roleheroid(getHeroSkillInfo(lead)->roleId);
    lineUps.set_roleskillid(lead);
    msg::Zhenfa& formation = *lineUps.add_list();
    formation.set_id(1);
    formation.set_position(seats);
    handle(lineUps);
  }

  void openLineUp(FormationMode mode = FormationMode::EditOnly) {
    open(ZHENGFA, mode);
    ASSERT_TRUE(soon([] { return isOpen(ZHENGFA); }));
    for (int i = 0; i < 30; ++i) stage.step();
  }
  void closeLineUp() {
    tapOn("btn_guanbibutton");
    ASSERT_TRUE(soon([] { return !isOpen(ZHENGFA); }));
  }
  void tapSeat(int seat, int camp = 1) { tap(battlePosition(camp, seat)); }

  LoopbackServer server;

 private:
  FrameCutter requests_;
};

}  // namespace

TEST_F(LineUpScreen, aBeginnerTakesAnotherSeat) {
  know(BEGINNER);
  openLineUp();
  tapSeat(6);
  tapOn("btn_huanweibutton");
  tapSeat(2);
  closeLineUp();
  EXPECT_THAT(sent(), ElementsAre(save("-1,900,0,-1,-1,0,0,-1,-1,0,-1,-1,-1,-1,-1,-1", PLAIN_LEAD)));
  openLineUp();
  closeLineUp();
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(LineUpScreen, theBattleTakesTheLineUpAlongAndIsAskedForOnce) {
  know(BEGINNER);
  model<FormationModel>().fight = {.type = BattleType::Storyline, .stronghold = 20003, .mapId = 301};
  openLineUp(FormationMode::BeforeBattle);
  tapOn("btn_kaishizdbutton");
  tapOn("btn_kaishizdbutton");
  EXPECT_THAT(sent(), ElementsAre(Eq("2 08 01 10 A3 9C 01 10 AD 02"), StartsWith("12 ")));
}
