#include <gmock/gmock.h>

#include <fstream>

#include "tools/paint/Effects.h"

using testing::HasSubstr;
using testing::Not;

// One spark that lives in the second half of a clip, and a ring that never ends.
TEST(Effects, LayersLiveInTheirOwnTime) {
  const auto folder = std::filesystem::path(testing::TempDir()) / "effects";
  create_directories(folder / "shared");
  const auto write = [&](const char* file, const std::string& text) { std::ofstream(folder / file) << text; };
  write("shared/fx.svg", R"(<svg><path id="spark" fill="{tint}"/><path id="ring" stroke="#00ff00"/></svg>)");
  write("moves.tsv", "move\tat\tx\ty\tturn\tsize\tsight\nstand\t0\t0\t0\t0\t1\t1\nstand\t1\t0\t0\t0\t1\t1\n");
  write("effects.tsv",
        "pack\tpart\tframes\twidth\theight\tdrawing\tmove\tfrom\tto\tspan\tcopies\twith\n"
        "battle/Hit\tSK_T\t5\t40\t40\tspark\tstand\t0.5\t1\t\t\ttint=#ff0000\n"
        "\t\t\t\t\tring\tstand\t\t\tloop\t2\n");
  Packs packs;
  addEffects(packs, Drawings(folder), folder);
  std::filesystem::remove_all(folder);

  const auto& frames = packs.at("battle/Hit").frames;
  ASSERT_EQ(frames.size(), 5u);
  EXPECT_EQ(frames[4].name, "SK_T0004");
  EXPECT_THAT(frames[1].svg, Not(HasSubstr("#ff0000")));
  EXPECT_THAT(frames[2].svg, HasSubstr("#ff0000"));
  for (const Frame& frame : frames) EXPECT_THAT(frame.svg, HasSubstr("#00ff00"));
}
