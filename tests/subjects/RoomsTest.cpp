#include <gmock/gmock.h>

#include "game/ui/Modules.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

using Rooms = PlayedScreen;

// An empty screen would last as long as the server thinks.
TEST_F(Rooms, theCityStaysUntilTheServerHasAnswered) {
  open(HOME);
  ASSERT_TRUE(comes("btn_chat"));
  const Node* city = mainView().sceneView();
  for (const Module<>& room : {ARENA, GONGFU_MATCH, DELIVERY, GOLDORE, TREASURY, XIAOYAOYOU}) {
    open(room);
    EXPECT_EQ(mainView().sceneView(), city) << room.name;
    close(room);
  }
}
