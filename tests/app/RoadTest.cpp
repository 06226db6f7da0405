#include <gmock/gmock.h>

#include "engine/controls/Button.h"
#include "engine/controls/TextInput.h"
#include "game/app/StartUp.h"
#include "game/app/Tour.h"
#include "game/core/Language.h"
#include "game/core/Model.h"
#include "game/core/Settings.h"
#include "game/core/TessarConfig.h"
#include "game/net/GameSocket.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "server/Server.h"
#include "tests/TestFolder.h"
#include "tests/app/SlowLink.h"
#include "tests/engine/OnStage.h"

namespace {

// The program as it starts, with a server of its own behind a way that can be bad.
class Road : public Drawn {
 protected:
  ~Road() override { forgetModels(); }

  void startServer(SlowLink::Trouble trouble = {}) {
    login.emplace(trouble);
    game.emplace(trouble);
    server.emplace(Settings{
        .folder = folder.path / "server", .loginPort = 0, .gamePort = 0, .gatewayPort = game->port()});
    login->leadTo(server->settings().loginPort);
    game->leadTo(server->settings().gamePort);
  }
  std::string loginServer() const { return "127.0.0.1:" + std::to_string(login->port()); }

  void waitFor(const char* element) {
    tour.waitFor(element, [&] { return stage.find(element) != nullptr; });
    tour.pass(100ms);
  }
  void write(const char* field, const char* text) {
    tour.tap(field);
    tour.type(text);
  }
  std::string notice() const { return dynamic_cast<Label*>(stage.find("lb_notice"))->text(); }

  void makeAccount() {
    waitFor("btn_zhuce");
    tour.tap("btn_zhuce");
    for (const char* field : {"txt_account", "txt_password", "txt_repeat"}) write(field, "secret");
    tour.tap("btn_zhuce");
  }
  void goToRoleCreation() {
    waitFor("btn_jinru");
    tour.tap("btn_jinru");
    waitFor("img_skip");
    tour.pass(7s);  // the intro
    tour.tapAt({400, 225});
    tour.pass(3s);
  }

  TestFolder folder;
  std::optional<SlowLink> login, game;
  std::optional<Server> server;
  Tour tour{window, folder.path};
};

class AnyRoad : public Road, public testing::WithParamInterface<SlowLink::Trouble> {};

TEST_P(AnyRoad, leadsFromTheIconToANewHero) {
  startServer(GetParam());
  startUp(loginServer());
  makeAccount();
  goToRoleCreation();
  write("txt_name", "关羽张飞");
  tour.tap("btn_go");
  tour.waitFor("the first map", [] { return isOpen(STORYLINE); });
  EXPECT_EQ(model<UserModel>().userVo.name, "关羽张飞");
  EXPECT_EQ(model<UserModel>().userVo.sex, "w");
}

INSTANTIATE_TEST_SUITE_P(Ways, AnyRoad,
                         testing::Values(SlowLink::Trouble{}, SlowLink::Trouble{.delay = 200ms},
                                         SlowLink::Trouble{.atOnce = 1}));

TEST_F(Road, theLoginSaysWhatIsWrong) {
  SlowLink nowhere({});
  startUp("127.0.0.1:" + std::to_string(nowhere.port()));
  waitFor("btn_denglu");
  write("txt_account", "tom");
  write("txt_password", "secret");
  tour.tap("btn_denglu");
  tour.waitFor("the failure", [&] { return notice() == lang("login_error_-1"); });

  startServer();  // up at last
  useLoginServer(loginServer());
  tour.tap("btn_denglu");
  tour.waitFor("the refusal", [&] { return notice() == lang("login_error_1"); });
}

TEST_F(Road, theDeviceStaysKnownWhileTheServerIsAway) {
  saveVar("voluntarilyLanding", true);
  saveVar("token", "kept");
  SlowLink nowhere({});
  startUp("127.0.0.1:" + std::to_string(nowhere.port()));
  waitFor("btn_denglu");
  tour.waitFor("the failure", [&] { return notice() == lang("login_error_-1"); });
  EXPECT_EQ(savedVar<std::string>("token", ""), "kept");
}

TEST_F(Road, aBrokenConnectionOffersTheWayBackOnce) {
  startServer();
  startUp(loginServer());
  makeAccount();
  goToRoleCreation();
  Node* scene = mainView().sceneView();

  model<GameSocket>().lose("the test pulls the plug");
  emit(ConnectionLost{});
  waitFor("btn_chonglbutton");
  int panels = 0;
  for (int i = 0; i < mainView().popLayer.children(); ++i)
    panels += mainView().popLayer.child(i).find("btn_chonglbutton") != nullptr;
  EXPECT_EQ(panels, 1);

  tour.tap("btn_chonglbutton");
  tour.waitFor("the next login", [] { return model<UserModel>().logins == 2; });
  EXPECT_EQ(mainView().sceneView(), scene);  // the open screen stays
}

TEST_F(Road, aNameIsCheckedWhereItIsWritten) {
  startServer();
  startUp(loginServer());
  makeAccount();
  goToRoleCreation();
  auto& name = *dynamic_cast<TextInput*>(stage.find("txt_name"));
  std::string drawn = name.text();
  EXPECT_NE(drawn, "");

  tour.tap("txt_name");
  EXPECT_EQ(name.text(), "");  // a drawn name makes room
  tour.tapAt({400, 30});
  EXPECT_EQ(name.text(), drawn);

  tour.tap("txt_name");
  stage.typist()->composing("zhaoyunzilong", 13);  // unfinished, and longer than it may be
  stage.step();
  stage.typist()->typed("赵云赵子龙");
  EXPECT_EQ(name.text(), "赵云赵子");
  name.text("abcdefg");
  tour.tap("btn_go");
  EXPECT_TRUE(isAlertOpen());
}

}  // namespace
