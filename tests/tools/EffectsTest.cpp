/*
 * Checks how rows of an effects table become the frames of an animated picture, and how light is
 * added to pixels. A test writes its drawings and its table first and then calls paintHit(), which
 * reads them from the folder and returns the pack. Most checks search the SVG text of the frames;
 * the last ones work on bitmaps directly.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "tools/paint/Effects.h"

using testing::HasSubstr;
using testing::Not;

namespace {

class Effects : public testing::Test {
 protected:
  Effects() {
    create_directories(folder / "shared");
    // A move that changes nothing from start to end, so that differences between frames come from
    // the layers alone.
    write("moves.tsv",
          "move\tat\tx\ty\tturn\tsize\tsight\nstand\t0\t0\t0\t0\t1\t1\nstand\t1\t0\t0\t0\t1\t1\n");
  }
  ~Effects() override { std::filesystem::remove_all(folder); }

  void write(const char* file, const std::string& text) const { std::ofstream(folder / file) << text; }
  Pack paintHit() const {
    Packs packs;
    addEffects(packs, Drawings(folder), folder);
    return packs.at("battle/Hit");
  }

  const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "effects";
};

}  // namespace

// One spark that lives in the second half of a clip, and a ring that never ends.
TEST_F(Effects, LayersLiveInTheirOwnTime) {
  write("shared/fx.svg", R"(<svg><path id="spark" fill="{tint}"/><path id="ring" stroke="#00ff00"/></svg>)");
  write("effects.tsv",
        "pack\tpart\tframes\twidth\theight\tdrawing\tmove\tfrom\tto\tspan\tcopies\twith\n"
        "battle/Hit\tSK_T\t5\t40\t40\tspark\tstand\t0.5\t1\t\t\ttint=#ff0000\n"
        "\t\t\t\t\tring\tstand\t\t\tloop\t2\n");
  // Five frames stand at 0, 0.25, 0.5, 0.75 and 1 of the clip. The spark starts at 0.5, so frame 1
  // lacks it and frame 2 has it. The second row leaves the pack and part empty and still adds its
  // ring to the same picture.
  const auto frames = paintHit().frames;
  ASSERT_EQ(frames.size(), 5u);
  EXPECT_EQ(frames[4].name, "SK_T0004");
  EXPECT_THAT(frames[1].svg, Not(HasSubstr("#ff0000")));
  EXPECT_THAT(frames[2].svg, HasSubstr("#ff0000"));
  for (const Frame& frame : frames) EXPECT_THAT(frame.svg, HasSubstr("#00ff00"));
}

// Over a red square that hides what lies behind it, and beyond it over nothing.
TEST_F(Effects, LightIsAddedAndMoves) {
  write("shared/fx.svg",
        R"(<svg><g id="fading"/><rect id="square" x="-9" y="-9" width="9" height="18" fill="#ff0000"/>)"
        R"(<rect id="lit-beam" x="-9" y="{90*time-9}" width="18" height="18" fill="#0000ff"/></svg>)");
  write("effects.tsv",
        "pack\tpart\tframes\twidth\theight\tscale\tdrawing\tmove\n"
        "battle/Hit\tSK_T\t2\t40\t40\t1\tsquare\tstand\n"
        "\t\t\t\t\t\tlit-beam\tstand\n");
  const Pack pack = paintHit();
  ASSERT_EQ(pack.frames.size(), 2u);
  EXPECT_TRUE(pack.shines());
  // The layer named lit-beam is kept apart from the ordinary drawing, in light. With two frames
  // the second stands at time 1, so its y is 90 * 1 - 9 = 81.
  EXPECT_THAT(pack.frames[0].svg, Not(HasSubstr("#0000ff")));
  EXPECT_THAT(pack.frames[1].light, HasSubstr("y=\"81\""));

  Bitmap square(2, 1), light(2, 1);
  // Pixels hold alpha in the highest byte, then red, green and blue. Blue light on opaque red
  // gives magenta; on an empty pixel it leaves blue that is not fully opaque.
  square.pixels = {0xffff0000, 0};
  light.pixels = {0xff0000ff, 0xff0000ff};
  square.shine(light);
  EXPECT_EQ(square.pixels[0], 0xffff00ffu);
  EXPECT_EQ(square.pixels[1] & 0xffffff, 0xffu);
  EXPECT_LT(square.pixels[1] >> 24, 0xffu);  // what lies behind it still shows
}
