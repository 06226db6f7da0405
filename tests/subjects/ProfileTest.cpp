/*
 * Checks the profile panel, ROLEINFO, for another player and for oneself. Another player's profile
 * is asked of the server, so a test calls look(), finds the request in sent() and then lets
 * tells() answer; one's own comes up without a message. What the panel shows has to come from that
 * answer, even where the player's own models hold something under the same number.
 */
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/player.pb.h"
#include "tests/subjects/Completed.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int GUAN_YU_HIMSELF = 2, LAMP = 2;

class Profile : public PlayedScreen {
 protected:
  void look(int64_t player) {
    open(ROLEINFO, player);
    stage.pass(300ms);
  }
  void tells(const msg::RolerInfoResMsg& profile) {
    answer(completed(profile));
    ASSERT_TRUE(comes("btn_BaseInfo"));
    stage.pass(500ms);
  }
  static msg::RolerInfoResMsg profile(const std::string& name) {
    msg::RolerInfoResMsg profile;
    profile.set_name(name);
    profile.set_lv(35);
    profile.set_f(4700);
    profile.set_rank(7);
    profile.set_sex("w");
    profile.set_heros("900,2");
    profile.add_herolist()->set_id(GUAN_YU_HIMSELF);
    return profile;
  }
  // The tip is the stage's last child and is read while the finger is still down, before lift().
  // Each text gets a space behind it, so that "命中 29 " cannot match 290.
  std::string tipOn(std::string_view element) {
    press(middle(*find(element)));
    std::string text;
    for (const Label* label : all<Label>(stage.child(stage.children() - 1))) text += label->text() + " ";
    lift(middle(*find(element)));
    return text;
  }
};

}  // namespace

TEST_F(Profile, ofAnotherPlayerIsAskedFor) {
  look(77);
  // Message 22, then protobuf field 1 with 10 and field 3 with 0x4D, which is 77, the player asked
  // for.
  EXPECT_THAT(sent(), ElementsAre("22 08 0A 18 4D"));
  EXPECT_FALSE(sees("btn_BaseInfo"));
  tells(profile("阿布"));
  EXPECT_TRUE(reads("阿布"));
  EXPECT_TRUE(reads("35级"));
  EXPECT_TRUE(reads("第7名"));
  EXPECT_FALSE(sees("btn_tianshu") || sees("btn_junshi"));

  look(300);
  tells(profile("貂蝉"));
  EXPECT_TRUE(reads("貂蝉"));
  EXPECT_FALSE(reads("阿布"));
  tapOn("btn_close");
  answer(completed(profile("吕布")));
  stage.pass(1s);
  EXPECT_FALSE(isOpen(ROLEINFO)) << "nobody waits for it any more";
}

TEST_F(Profile, ofOneselfIsAskedOfNobody) {
  model<UserModel>().userVo.userId = 77;
  look(77);
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_TRUE(comes("btn_BaseInfo"));
}

// Both players have a thing of number 5.
TEST_F(Profile, tellsOfThingsAsTheirOwnerHasThem) {
  own({{5, ItemType::MagicWeapon, LAMP}});
  look(77);
  msg::RolerInfoResMsg role = profile("阿布");
  // 0.29 has no exact binary form: cut off instead of rounded, its percentage may come out as 28.
  // The strength shown is the sum 80 + 7 = 87.
  role.mutable_herolist(0)->set_hit(0.29);
  role.mutable_herolist(0)->set_strength(80);
  role.mutable_herolist(0)->set_strengthadd(7);
  msg::ItemInfoResMsg& worn = *role.add_item();
  worn.set_signalid(5);
  worn.set_itemtype(ItemType::MagicWeapon);
  worn.set_itemid(LAMP);
  worn.set_containerid(GUAN_YU_HIMSELF);
  msg::MagicStageResMsg& state = *role.add_m();
  // Number 5 ties this state to the lamp in the same message, not to the lamp the player himself
  // owns.
  state.set_signalid(5);
  msg::MagicPropertyResMsg& attack = *state.add_hasproperty();
  attack.set_type(1);
  attack.set_value("1234");
  tells(role);
  tapOn("btn_wujiangInfo");
  stage.step();
  EXPECT_THAT(tipOn("img_faBao"), HasSubstr("1234"));
  EXPECT_THAT(tipOn("img_heroIcon"), AllOf(HasSubstr("命中 29 "), HasSubstr("武力 87 ")));
  EXPECT_EQ(textOf("lb_huFu"), "虎符");
}

TEST_F(Profile, ofANewPlayerHasTwoPages) {
  model<UserModel>().userVo.sex = "m";
  open(ROLEINFO);
  ASSERT_TRUE(comes("btn_wujiangInfo"));
  stage.pass(500ms);
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_TRUE(sees("btn_wujiangInfo") && sees("img_nanx"));
  EXPECT_FALSE(sees("btn_tianshu") || sees("btn_junshi"));
  // The stage is lower than the panel.
  for (const char* edge : {"btn_close", "btn_BaseInfo", "con_1"}) {
    const Rect seen = find(edge)->bounds(stage);
    EXPECT_TRUE(seen.y >= 0 && seen.bottom() <= Stage::BASE_HEIGHT) << edge;
  }
}
