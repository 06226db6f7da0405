#include "engine/controls/TextInput.h"

#include <SDL_clipboard.h>

#include "engine/scene/Mouse.h"
#include "tests/engine/OnStage.h"

namespace {

constexpr auto NAME_CHARACTERS = "a-zA-Z0-9_一-龥";

class Writing : public Drawn {
 protected:
  TextInput& input = stage.root().add<TextInput>(200.f, 30.f, TextStyle{.size = 20});
  int changes = 0;

  Writing() {
    input.position(100, 100);
    input.onChange([this] { ++changes; });
  }

  void write(const std::string& text) { stage.typist()->typed(text); }
  void key(Key key, bool shift = false, bool control = false) {
    stage.key({.key = key, .control = control, .shift = shift});
  }
};

TEST_F(Writing, keysMoveSelectAndErase) {
  tap({150, 110});
  write("abcd");
  key(Key::Left);
  key(Key::Backspace);
  EXPECT_EQ(input.text(), "abd");
  key(Key::Home);
  key(Key::Delete);
  EXPECT_EQ(input.text(), "bd");
  key(Key::End, true);
  write("三");
  EXPECT_EQ(input.text(), "三");
  EXPECT_EQ(changes, 4);

  key(Key::Home);
  key(Key::Backspace);
  key(Key::Enter);
  EXPECT_EQ(input.text(), "三");
  EXPECT_EQ(changes, 4);
}

TEST_F(Writing, copiesCutsAndPastes) {
  tap({150, 110});
  write("主公");
  key(Key::A, false, true);
  key(Key::X, false, true);
  EXPECT_EQ(input.text(), "");
  key(Key::V, false, true);
  key(Key::V, false, true);
  EXPECT_EQ(input.text(), "主公主公");

  input.hidden();
  key(Key::A, false, true);
  key(Key::C, false, true);
  key(Key::End);
  key(Key::V, false, true);
  EXPECT_EQ(input.text(), "主公主公主公");  // a hidden word cannot be copied
}

TEST_F(Writing, takesTheBeginningOfALongText) {
  SDL_SetClipboardText(std::string(1 << 20, 'a').c_str());
  tap({150, 110});
  key(Key::V, false, true);
  EXPECT_EQ(input.text(), std::string(1000, 'a'));
}

TEST_F(Writing, takesWhatIsAllowedAndFits) {
  struct {
    std::vector<const char*> written;
    const char* text;
  } cases[] = {
      {{"a", "b", "c", "d", "e", "f", "g", "h", "i"}, "abcdefgh"},
      {{"诸葛孔明亮"}, "诸葛孔明"},
      {{"ab", "诸葛孔", "c"}, "ab诸葛孔"},
      {{"a b-[c]。_"}, "abc_"},
      {{"abcdefg", "亮", "h"}, "abcdefgh"},
  };
  input.allow(NAME_CHARACTERS);
  input.limit(Draft::UNLIMITED, 8);
  tap({150, 110});
  for (auto& each : cases) {
    input.text("");
    for (auto* written : each.written) write(written);
    EXPECT_EQ(input.text(), each.text);
  }

  input.allow("0-9");
  input.limit(3);
  input.text("");
  write("1x234");
  EXPECT_EQ(input.text(), "123");
}

TEST_F(Writing, isNotCutWhileAnInputMethodComposes) {
  input.limit(2);
  tap({150, 110});
  write("主");
  stage.typist()->composing("gong'hao", 8);
  key(Key::Backspace);  // the input method's
  EXPECT_EQ(input.text(), "主");
  EXPECT_GT(stage.typist()->caretOnStage().x, 160);  // where the candidates open
  stage.typist()->composing("", 0);
  write("公好");
  EXPECT_EQ(input.text(), "主公");
  EXPECT_EQ(changes, 2);
}

TEST_F(Writing, whatIsBeingComposedStaysWhenHeLeavesUnlessItIsHidden) {
  int losses = 0;
  input.onLoss([&] { ++losses; });
  for (const bool isHidden : {false, true}) {
    input.text("");
    input.hidden(isHidden);
    tap({150, 110});
    write("你好");
    stage.typist()->composing("pengyou", 7);
    tap({500, 400});
    EXPECT_EQ(input.text(), isHidden ? "你好" : "你好pengyou");
    EXPECT_EQ(losses, isHidden);
  }
}

TEST_F(Writing, thePromptStandsWhileNothingIsWritten) {
  std::vector<bool> focus;
  input.onFocus([&](bool gained) { focus.push_back(gained); });
  auto isEmpty = [this] {
    Screenshot shot = window.screenshot();
    for (int y = 100; y < 130; ++y)
      for (int x = 110; x < 300; ++x)
        if (shot.color(x, y)) return false;
    return true;
  };
  EXPECT_TRUE(isEmpty());
  input.prompt("请输入好友名称");
  EXPECT_FALSE(isEmpty());
  tap({150, 110});
  EXPECT_TRUE(isEmpty());
  write("  ");
  tap({500, 400});
  EXPECT_EQ(stage.typist(), nullptr);
  EXPECT_FALSE(isEmpty());
  EXPECT_EQ(input.text(), "");
  EXPECT_EQ(focus, (std::vector{true, false}));
}

TEST_F(Writing, theCaretStaysInSight) {
  tap({150, 110});
  write("一二三四五六七八九十一二三四五六七八九十");
  Rect field = input.bounds();
  auto inSight = [&] {
    Rect caret = stage.typist()->caretOnStage();
    return field.common(caret).width > 0.9f;
  };
  EXPECT_TRUE(inSight());
  key(Key::Home);
  EXPECT_TRUE(inSight());

  input.multiline();
  input.height(60);
  field = input.bounds();
  key(Key::End);
  EXPECT_TRUE(inSight());
  key(Key::Home);
  EXPECT_TRUE(inSight());
  key(Key::Down);
  key(Key::Enter);
  EXPECT_EQ(input.text(), "一二三四五六七八九十\n一二三四五六七八九十");
  EXPECT_TRUE(inSight());
}

// What is written next lands where the player has tapped or selected.
TEST_F(Writing, allOfItIsWithinReach) {
  const std::string digits = "0123456789";
  const std::string longWords = digits + digits + digits + digits;
  const Point left{101, 105}, right{299, 105};
  const auto slide = [this](int finger, Point from, Point to) {
    stage.touch(finger, Phase::Began, from);
    stage.touch(finger, Phase::Moved, to);
    stage.steps(60);
    stage.touch(finger, Phase::Ended, to);
  };
  const struct {
    const char* how;
    bool multiline;
    std::function<void()> reach;
    std::string text;
  } cases[] = {
      {"a finger that drags", false,
       [&] {
         slide(0, left, {700, 105});
         tap(left);
       },
       "x" + longWords},
      {"the wheel", false,
       [&] {
         stage.roll(-20, left);
         tap(left);
       },
       "x" + longWords},
      {"the wheel, over many lines", true,
       [&] {
         stage.roll(-20, left);
         tap(left);
       },
       "x" + longWords},
      {"a mouse that selects", false,
       [&] {
         slide(MOUSE, right, {50, 105});
       },
       "x"},
      {"a mouse that selects many lines", true,
       [&] {
         slide(MOUSE, {299, 129}, {50, 50});
       },
       "x"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.how);
    input.multiline(each.multiline);
    stage.dropFocus();
    input.text(longWords);
    stage.step();
    each.reach();
    ASSERT_NE(stage.typist(), nullptr);
    write("x");
    EXPECT_EQ(input.text(), each.text);
  }
}

TEST_F(Writing, scrollingWritesNowhereElse) {
  tap({150, 110});
  write("0123456789012345678901234567890123456789");
  press({150, 110});
  move({250, 110});
  lift({250, 110});
  write("x");
  EXPECT_TRUE(input.text().ends_with("x"));
}

TEST_F(Writing, givesUpTheFocusWhenItLeaves) {
  tap({150, 110});
  EXPECT_NE(stage.typist(), nullptr);
  input.remove();
  EXPECT_EQ(stage.typist(), nullptr);
}

}  // namespace
