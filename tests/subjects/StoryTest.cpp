/*
 * Plays stories written as XML on the test stage and checks what a player's taps do to them. tell
 * writes a story to a file, opens the dialogue on it and steps the stage until a speech bubble
 * appears or the dialogue closes; from there the tests tap and read labels. The end of a story is
 * known through ModuleClosed events, which the fixture counts in told.
 */
#include <gmock/gmock.h>

#include "engine/controls/Label.h"
#include "game/core/Model.h"
#include "game/hero/HeroModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Closed.h"
#include "game/ui/Parts.h"
#include "tests/ui/WithCommonParts.h"

using namespace testing;

namespace {

constexpr int STORY = 7;
constexpr auto SPEECH =
    R"(<speak showType="1" roleImageRes="role" roleName="role" roleSpeak="role，你好！我也叫role。"/>)";
constexpr Point MIDDLE{400, 225};

class StoryTest : public WithCommonParts {
 protected:
  StoryTest() {
    model<UserModel>().userVo.name = "玄德";
    on<ModuleClosed>(listener,
                     [this](const ModuleClosed& closed) { told += closed.module == STORY_DIALOGUE.name; });
  }
  ~StoryTest() override { forgetModels(); }

  // Until it speaks, or is over already.
  void tell(const std::string& parts, int story = STORY) {
    folder.write("story/" + std::to_string(story) + ".xml", "<story>" + parts + "</story>");
    // Comparing sums lets stories overlap: with one bubble already standing, the wait ends only
    // when the sum rises from 1 to 2.
    const int before = told + bubbles();
    open(STORY_DIALOGUE, story);
    ASSERT_TRUE(soon([&] { return told + bubbles() > before; }));
  }
  int bubbles() {
    int count = 0;
    for (int i = 0; i < stage.children(); ++i) count += stage.child(i).find("lb_txt") != nullptr;
    return count;
  }
  template <class Condition>
  bool soon(Condition condition) {
    // Gives up after 600 steps, so a story that hangs fails its test instead of blocking the run.
    for (int steps = 0; !condition() && steps < 600; ++steps) stage.step();
    return condition();
  }
  std::string textOf(std::string_view label) {
    const auto* words = dynamic_cast<Label*>(stage.find(label));
    return words ? words->text() : "";
  }

  int told = 0;

 private:
  // Declared after told, so it is destroyed before the counter that its handler writes to.
  Owner listener;
};

}  // namespace

TEST_F(StoryTest, aTapShowsTheWholeLineAndTheNextGoesOn) {
  int touches = 0;
  stage.root().add<Fill>(800, 450).onTouch([&](const Touch&) { ++touches; });
  tell(std::string(SPEECH) +
       R"(<speak showType="2" roleImageRes="TX_KP_GuanYu.png" roleName="关羽" roleSpeak="好"/>)");
  EXPECT_EQ(textOf("lb_name"), "玄德");
  const std::string whole = "玄德，你好！我也叫玄德。";
  EXPECT_TRUE(whole.starts_with(textOf("lb_txt")));
  EXPECT_LT(textOf("lb_txt").size(), whole.size());
  tap(MIDDLE);
  EXPECT_EQ(textOf("lb_txt"), whole);
  tap(MIDDLE);
  EXPECT_EQ(textOf("lb_name"), "关羽");
  // The second line is a single character, so 100 ms complete it and the next tap ends the story
  // instead of filling in text.
  stage.pass(100ms);
  EXPECT_EQ(told, 0);
  tap(MIDDLE);  // all of it is there
  EXPECT_EQ(told, 1);
  EXPECT_EQ(stage.find("lb_txt"), nullptr);
  EXPECT_EQ(touches, 0) << "what lies below hears of none of it";
}

TEST_F(StoryTest, aPlayerMayBeCalledRole) {
  // This name contains the very word it replaces. Replacing again inside the result would give
  // role22 or not end at all.
  model<UserModel>().userVo.name = "role2";
  tell(SPEECH);
  tap(MIDDLE);
  EXPECT_EQ(textOf("lb_txt"), "role2，你好！我也叫role2。");
}

TEST_F(StoryTest, whoeverServesHimSpeaksAsAFriend) {
  constexpr auto BOTH = R"(<speak showType="1" roleImageRes="role" roleName="friend" with="2" roleSpeak="!"/>
                           <speak showType="1" roleImageRes="role" roleName="stranger" without="2" roleSpeak="?"/>)";
  tell(BOTH);
  EXPECT_EQ(textOf("lb_name"), "stranger");
  tap(MIDDLE);
  tap(MIDDLE);
  EXPECT_EQ(told, 1);
  HeroVo hero;
  hero.id = 2;
  model<HeroModel>().putHero(hero);
  tell(BOTH, STORY + 1);
  EXPECT_EQ(textOf("lb_name"), "friend");
}

TEST_F(StoryTest, whatCannotBeShownIsSkippedAndTheEndIsToldOnce) {
  const std::string before[] = {"",
                                R"(<song file="pipa"/>)",
                                R"(<movie movieRes="nowhere"/>)",
                                "<movie/>",
                                R"(<scene sceneRes="nowhere.jpg"/><scene/>)",
                                "only words",
                                R"(<speak showType="3" roleImageRes="role" roleName="role" roleSpeak="!"/>)",
                                "<speak/>"};
  // story is raised before each use, so every telling gets its own file: 8 and 9 for the first
  // part, 10 and 11 for the second.
  for (int story = STORY; const std::string& part : before) {
    SCOPED_TRACE(part);
    told = 0;
    tell(part, ++story);
    EXPECT_EQ(told, 1);
    tell(part + R"(<speak showType="2" roleImageRes="TX_KP_Nobody.png" roleName="" roleSpeak=""/>)", ++story);
    EXPECT_EQ(told, 1);
    tap(MIDDLE);
    EXPECT_EQ(told, 2);
  }
  // tell would write the file, so open is called directly. told stands at 2 from the last round,
  // hence 3.
  open(STORY_DIALOGUE, 99999);
  EXPECT_TRUE(soon([&] { return told == 3; })) << "there is no such story";
}

TEST_F(StoryTest, aMovieIsSeenToItsEnd) {
  const double before = stage.clock().now();
  tell(R"(<movie movieRes="FanPai"/>)" + std::string(SPEECH));
  const int frames = dynamic_cast<Clip&>(*makeClip("", "FanPai")).frames();
  // tell returns at the bubble that follows the movie, so the time passed covers the clip: n
  // frames span n - 1 frame times.
  EXPECT_GE(stage.clock().now() - before, 1000 / Clip::USUAL_RATE * static_cast<float>(frames - 1));
  EXPECT_EQ(told, 0);
}

TEST_F(StoryTest, makesRoomForAQuestion) {
  tell(SPEECH);
  // Completes the line first, so that one tap at the end is enough to close the story.
  tap(MIDDLE);
  bool isAgreed = false;
  alert(stage, "士气不足", {.agreed = [&] { isAgreed = true; }});
  stage.pass(100ms);
  EXPECT_FALSE(sees("lb_txt"));
  tapOn("btn_quedingbutton");
  EXPECT_TRUE(isAgreed);
  stage.pass(100ms);
  EXPECT_TRUE(sees("lb_txt")) << "the answer was no tap on the story";
  tap(MIDDLE);
  EXPECT_EQ(told, 1);
}

TEST_F(StoryTest, twoAtOnceAreTappedThroughTogether) {
  tell(SPEECH);
  tell(SPEECH, STORY + 1);
  tap(MIDDLE);
  tap(MIDDLE);
  EXPECT_EQ(told, 2);
}
