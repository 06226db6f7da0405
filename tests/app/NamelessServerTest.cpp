/*
 * Plays against a server whose frames do not say what they answer, and checks that the client
 * still logs in, buys and fights. Nameless rewrites what the server in FarServer says on its way
 * to the client. It must be in place before startUp(), or the first frames would pass unchanged.
 * From then on Tour taps, and waits until a screen or a model shows the result.
 */
#include "engine/controls/TextInput.h"
#include "game/app/StartUp.h"
#include "game/campaign/InstanceDataMotor.h"
#include "game/campaign/InstanceEnemyInfoPanel.h"
#include "game/campaign/InstanceModel.h"
#include "game/core/Model.h"
#include "game/formation/FormationModel.h"
#include "game/net/GameSocket.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Battle.h"
#include "proto/Codec.h"
#include "tests/TestFolder.h"
#include "tests/app/FarServer.h"
#include "tests/engine/OnStage.h"
#include "tools/tour/Tour.h"

namespace {

// A server of somebody else's: none of its frames says what it answers.
class Nameless {
 public:
  // Takes the stream in whatever pieces it comes and gives back the frames that are complete,
  // packed anew. The cutter stays between calls, and the result may be empty.
  std::string operator()(const std::string& said) {
    frames_.add(said);
    std::string told;
    while (auto frame = frames_.next()) {
      const auto message = decode(frame->id, frame->body);
      if (auto* player = dynamic_cast<msg::PlayerInfoResMsg*>(message.get())) {
        // Without this field the client takes the server for one that does not name what it
        // answers, as the test checks after the login.
        player->clear_namesanswered();
        frame->body = encode(*player);
      }
      // A plain count, 1, 2, 3, takes the place of the server's value and tells nothing about the
      // question.
      frame->check = ++count_;
      told += pack(*frame);
    }
    return told;
  }

 private:
  FrameCutter frames_;
  int32_t count_ = 0;
};

class NamelessServerTest : public Drawn {
 protected:
  // The body runs before the members are destroyed, so the models go while the server and the
  // folder still exist.
  ~NamelessServerTest() override { forgetModels(); }

  TestFolder folder;
  FarServer far{folder.path / "server", PROJECT_ROOT "/server/prepared"};
  Tour tour{window, folder.path};
};

}  // namespace

TEST_F(NamelessServerTest, opensAndFightsAndSells) {
  far.game.retell(Nameless());
  startUp(far.address());
  tour.waitFor("the login panel", there("btn_denglu"));
  tour.playAs("veteran");
  ASSERT_TRUE(isOpen(HOME));
  EXPECT_FALSE(model<GameSocket>().namesAnswered());

  open(STORE);
  tour.waitFor("the goods", there("btn_goumai1button"));
  const int64_t coins = user().coin;
  tour.tap("btn_goumai1button");
  tour.tap("btn_quedingbutton");
  tour.waitFor("what it cost", [=] { return user().coin < coins; });
  close(STORE);

  constexpr int MAP = 304, POINT = 20077;
  open(STORYLINE, MAP);
  // Gives null until the data of the map has come. The fight below reads through it, so the wait
  // is needed.
  const auto enemy = [] { return model<InstanceDataMotor>().getPointData(POINT); };
  tour.waitFor("the map", [&] { return enemy() != nullptr; });
  model<FormationModel>().fight = fightAt(*enemy());
  sendBattle(BattleType::Storyline, {POINT, MAP});
  tour.waitFor("the fight", there("btn_jieguobutton"));
  tour.tap("btn_jieguobutton");
  tour.waitFor("its reward", there("img_guang"));
  // A line lost and taken up again would have made it 2.
  EXPECT_EQ(model<UserModel>().logins, 1) << "the line has held";
}
