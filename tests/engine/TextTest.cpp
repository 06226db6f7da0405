/*
 * Checks text on its whole way from bytes and markup to painted pixels. The layout tests need no
 * stage or window: they ask a TextLayout for sizes, character places and caret positions, and
 * linesOf rebuilds the lines from those places. The markup tests turn runs into short strings that
 * can be compared. The drawing tests put a layout on the stage in a Words node, take a screenshot
 * and let inked find the painted area, which must agree with what was measured.
 */
#include "engine/render/Text.h"

#include "engine/Unicode.h"
#include "tests/engine/OnStage.h"

namespace {

constexpr TextStyle PLAIN{.size = 20};

// The lines as a reader sees them, from where each character stands.
std::vector<std::string> linesOf(const std::string& text, float width) {
  TextLayout layout(text, PLAIN, {.width = width, .wrap = true});
  // The number of lines comes from the layout and not from the characters, so an empty last line
  // keeps its entry: "一\n" gives "一\n" and "".
  std::vector<std::string> lines(static_cast<size_t>(layout.lines()));
  int index = 0;
  for (char32_t character : characters(text)) {
    Rect place = layout.character(index++);
    // PLAIN asks for no line spacing, so y is about a multiple of the height. Adding a half before
    // the cut rounds to the nearest line, whatever small error the floats carry.
    lines[static_cast<size_t>(place.y / place.height + 0.5f)] += utf8({&character, 1});
  }
  return lines;
}

// A Chinese character is 20 wide at this size, so a width of 60 holds three. In "主公有，三位" the first
// three would fit, but the comma may not begin a line, so 有 moves down with it.
TEST(Text, wrapsChineseAnywhereAndWordsAtSpaces) {
  using Lines = std::vector<std::string>;
  struct {
    const char* text;
    float width;
    Lines lines;
  } cases[] = {
      {"主公有三位名士", 60, {"主公有", "三位名", "士"}},
      {"主公有，三位", 60, {"主公", "有，三", "位"}},  // no line begins with a comma
      {"主公（三位）", 60, {"主公", "（三", "位）"}},  // and none ends with an opening bracket
      {"第一回", 20, {"第", "一", "回"}},
      {"好，，，", 20, {"好", "，", "，", "，"}},  // where there is no choice
      {"第一回", 3, {"第", "一", "回"}},
      {"one two three", 80, {"one two ", "three"}},
      {"得到gold 12", 60, {"得到", "gold ", "12"}},
      {"一\n\n二", 60, {"一\n", "\n", "二"}},
      {"一\n", 60, {"一\n", ""}},
  };
  for (auto& each : cases) EXPECT_EQ(linesOf(each.text, each.width), each.lines) << each.text;
}

TEST(Text, measuresWithoutAScreen) {
  EXPECT_EQ(TextLayout("", PLAIN).size().width, 0);
  EXPECT_EQ(TextLayout("三位", PLAIN).size().width, 40);
  EXPECT_GT(TextLayout("三位", {.size = 20, .bold = true}).size().width, 40);
  // The width is that of the widest line, 40 for 三位, and not the 60 of all three characters.
  EXPECT_EQ(TextLayout("三<br>三位", PLAIN, {.markup = true}).size().width, 40);

  float line = TextLayout("三", PLAIN).size().height;
  // A width of 20 holds one character, which makes two lines. The spacing counts once, between
  // them, and not after the last.
  EXPECT_EQ(TextLayout("三位", {.size = 20, .lineSpacing = 5}, {.width = 20, .wrap = true}).size().height,
            2 * line + 5);

  const char* text = "主公，Level 27 (6200/10000)";
  float width = TextLayout(text, {.size = 13, .bold = true}).size().width;
  // Measuring and wrapping must add up widths alike, or a text given exactly its own width would
  // break.
  EXPECT_EQ(TextLayout(text, {.size = 13, .bold = true}, {.width = width, .wrap = true}).lines(), 1);
}

TEST(Text, placesEveryCharacter) {
  // Tags take no index and an entity takes one, so the five are a, 三, <, the line break and 位.
  TextLayout layout("a<b>三</b>&lt;\n位", PLAIN, {.markup = true});
  EXPECT_EQ(layout.length(), 5);
  EXPECT_EQ(layout.character(2).x, layout.character(1).right());
  Rect last = layout.character(4);
  EXPECT_EQ(last.x, 0);
  EXPECT_GT(last.y, 0);
  // The index just past the end is valid too: it gives a place without width behind the last
  // character.
  EXPECT_EQ(layout.character(5), (Rect{20, last.y, 0, last.height}));

  EXPECT_EQ(layout.caretAt({-5, -5}), 0);
  EXPECT_EQ(layout.caretAt({300, 0}), 3);  // before the line break
  // 8 lies in the left half of 位, which is 20 wide, so the caret goes before it.
  EXPECT_EQ(layout.caretAt({8, 30}), 4);
  EXPECT_EQ(layout.caretAt({300, 300}), 5);
}

TEST(Text, alignsEachLine) {
  TextBox box{.width = 100, .align = Align::Center};
  // Each line shares out its own free space: (100 - 20) / 2 is 40 and (100 - 40) / 2 is 30. The
  // break has index 1, so index 2 begins the second line.
  TextLayout layout("三\n三位", PLAIN, box);
  EXPECT_EQ(layout.character(0).x, 40);
  EXPECT_EQ(layout.character(2).x, 30);
  box.align = Align::Right;
  EXPECT_EQ(TextLayout("三", PLAIN, box).character(0).x, 80);
}

TEST(Markup, readsTagsAndLeavesAllElseAlone) {
  // A run is written as colour/size, "!" if bold, a colon and its text. Of two equal attributes
  // the later wins, an unreadable value changes nothing, and a size of 9000 is held to 100.
  struct {
    const char* markup;
    const char* runs;
  } cases[] = {
      {"", "ffffff/20:"},
      {"a<font color=\"#41f015\">b</font>c", "ffffff/20:a 41f015/20:b ffffff/20:c"},
      {"<font color='0xD73AED' size='16'>a<font size='12'>b</font>c</font>",
       "d73aed/16:a d73aed/12:b d73aed/16:c"},
      {"<font color=#ff9710 size='16'>a</font>", "ff9710/16:a"},
      {"<FONT COLOR='#0' color='255'>a", "0000ff/20:a"},
      {"<font color='red' size='x'>a", "ffffff/20:a"},
      {"a<b>b</b></b><br/>c", "ffffff/20:a ffffff/20!:b ffffff/20:\nc"},
      {"<u><a href=\"event:1\">a</a></u><p align='left'>b</p>", "ffffff/20:ab"},
      {"3 < 5 <张飞> <", "ffffff/20:3 < 5 <张飞> <"},
      {"a<b", "ffffff/20:a<b"},
      {"&lt;b&gt; &amp;&#20027;&#x516C; &nope; & &#;", "ffffff/20:<b> &主公 &nope; & &#;"},
      {"<font size='9000'>a", "ffffff/100:a"},
  };
  for (auto& each : cases) {
    std::string seen;
    for (const TextRun& run : readMarkup(each.markup, 20, WHITE, false)) {
      char look[32];
      std::snprintf(look, sizeof look, "%06x/%.0f%s:", run.color, run.size, run.bold ? "!" : "");
      seen += (seen.empty() ? "" : " ") + std::string(look) + utf8(run.text);
    }
    EXPECT_EQ(seen, each.runs) << each.markup;
  }
}

TEST(Markup, escapedWordsStayWords) {
  // The &lt; in the words must come back as four characters, so the ampersand needs escaping as
  // well as the brackets.
  auto runs = readMarkup(escaped("<b>&lt;\"老王\"</b>"), 20, WHITE, false);
  ASSERT_EQ(runs.size(), 1u);
  EXPECT_EQ(utf8(runs[0].text), "<b>&lt;\"老王\"</b>");
}

TEST(Unicode, brokenBytesDoNoHarm) {
  EXPECT_EQ(characters("a\xFF三\xE4\xB8"), U"a\uFFFD三\uFFFD");
  // An overlong form and a lone surrogate: both are refused, though their bytes have the pattern
  // of UTF-8.
  EXPECT_EQ(characters("\xC0\xAF\xED\xA0\x80"), U"\uFFFD\uFFFD\uFFFD");
  // These take one, two, three and four bytes.
  EXPECT_EQ(utf8(characters("aß三𠀀")), "aß三𠀀");
  EXPECT_EQ(gb2312Length(U"ab三位"), 6u);
}

class Words : public Node {
 public:
  explicit Words(TextLayout layout) : layout_(std::move(layout)) {}

 private:
  void draw(Painter& painter, const Look& look) override { layout_.draw(painter, look); }
  TextLayout layout_;
};

// Where anything was drawn, in logical units.
Rect inked(const Screenshot& shot) {
  Rect all;
  for (int y = 0; y < shot.height; ++y)
    for (int x = 0; x < shot.width; ++x)
      if (shot.color(x, y)) {
        Rect pixel{static_cast<float>(x), static_cast<float>(y), 1, 1};
        // The first lit pixel starts the rectangle and later ones widen it. If nothing was drawn,
        // it stays empty.
        all = all.empty() ? pixel : all.united(pixel);
      }
  // The stage is 800 units wide, so in a window of 1600 pixels the scale is 2 and pixel 800
  // becomes unit 400.
  float scale = static_cast<float>(shot.width) / 800;
  return {all.x / scale, all.y / scale, all.width / scale, all.height / scale};
}

TEST(Text, isDrawnWhereItWasMeasured) {
  for (bool bold : {false, true})
    for (int screen : {1, 2}) {
      Stage stage;
      Window window{{.title = "test", .width = 800 * screen, .height = 450 * screen, .shown = false}};
      TextLayout layout("国国国国国国国国\n国国", {.size = 15, .bold = bold});
      stage.root().add<Words>(layout).position(10.3f, 20);
      Rect ink = inked(window.screenshot());
      EXPECT_NEAR(ink.x, 10.3, 2);
      EXPECT_NEAR(ink.y, 20, 4);
      EXPECT_NEAR(ink.right(), 10.3 + layout.size().width, 2);
      EXPECT_NEAR(ink.bottom(), 20 + layout.size().height, 4);
    }
}

TEST_F(Drawn, coloursOutlinesAndTurnedText) {
  TextStyle style{.size = 60, .color = 0xFF0000, .outline = 3, .outlineColor = 0x0000FF};
  Node& words = stage.root().add<Words>(TextLayout("一", style));
  words.position(400, 200);
  // This tint lacks only green, which neither the red fill nor the blue outline contains, so both
  // must keep their colour.
  words.tint(0xFF00FF);
  Screenshot shot = window.screenshot();
  Rect lying = inked(shot);
  int middle = static_cast<int>(lying.center().y);
  EXPECT_EQ(shot.color(430, middle), 0xFF0000u);
  EXPECT_EQ(shot.color(430, static_cast<int>(lying.y) + 1), 0x0000FFu);

  // After a quarter turn, in radians, width and height change places.
  words.rotation(1.5707963f);
  Rect standing = inked(window.screenshot());
  EXPECT_NEAR(standing.width, lying.height, 2);
  EXPECT_NEAR(standing.height, lying.width, 2);
}

}  // namespace
