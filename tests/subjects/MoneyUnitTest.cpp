/*
 * Binds a currency to a label and checks that the label follows each change, while a gain alone
 * adds a rising node to the stage, which is gone again after 1100 ms.
 */
#include "game/player/MoneyUnit.h"

#include "game/player/UserModel.h"
#include "tests/ui/OnMainView.h"

namespace {

TEST_F(OnMainView, ACurrencyIsFollowedAndItsGainsRise) {
  forgetModels();
  auto& label = stage.root().add<Label>();
  auto become = [](int64_t coins) {
    model<UserModel>().userVo.coin = coins;
    emit(UserBaseDataChange{});
  };
  become(500);
  MoneyUnit coins(label, MoneyUnit::COIN);
  const int others = stage.children();
  EXPECT_EQ(label.text(), "500");
  become(800);
  EXPECT_EQ(label.text(), "800");
  EXPECT_EQ(stage.children(), others + 1);
  // Neither an unchanged amount nor a loss may add another.
  become(800);
  become(300);
  EXPECT_EQ(label.text(), "300");
  EXPECT_EQ(stage.children(), others + 1);
  stage.pass(1100ms);
  EXPECT_EQ(stage.children(), others);
}

}  // namespace
