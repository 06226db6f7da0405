/*
 * Checks the way from tables and SVG templates to the packed pictures that a game loads. The
 * Studio fixture builds a small project in a temporary folder; partsOf() writes the tables and
 * returns the packs, and paint() or a Commission turns a pack into a picture and its atlas. Other
 * tests cover the ledger of finished work, the report of missing pictures and the errors for bad
 * rows. The last two need no files: they check the packing of boxes and the filling of
 * placeholders.
 */
#include <SDL_image.h>
#include <gmock/gmock.h>

#include <fstream>
#include <pugixml.hpp>

#include "tools/paint/Ledger.h"
#include "tools/paint/Wanted.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class Studio : public testing::Test {
 protected:
  Studio() {
    // Clears what an interrupted run may have left, since old files could make a test pass or fail
    // wrongly.
    std::filesystem::remove_all(folder);
    write("art/shared/pieces.svg", R"(<svg><rect id="dot" width="4" height="4" fill="{ink}"/></svg>)");
    write("art/templates/dot.svg",
          R"(<svg xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="0 0 20 10" ink="#ff0000">)"
          R"(<use xlink:href="#dot" x="{width-6}" y="3"/></svg>)");
  }
  ~Studio() override { std::filesystem::remove_all(folder); }

  void write(const std::string& file, const std::string& text) const {
    create_directories((folder / file).parent_path());
    std::ofstream(folder / file) << text;
  }

  // Writes the tables anew at each call, so a test can call it twice and compare two versions of a
  // part. The rows must follow the header of bag.tsv, with tabs for the cells they leave empty.
  Packs partsOf(const std::string& rows) const {
    write("art/figures/moves.tsv", "move\tat\tarm\nhold\t0\t-38\nhold\t1\t-38\n");
    write("art/figures/bearings.tsv", "bearing\ttilt\nproud\t3\nweary\t-6\n");
    // The row without a name holds the defaults. GuanYu fills in only his robe, quality and
    // bearing and takes the rest from it.
    write("art/figures/figures.tsv",
          "figure\trobe\tmount\tbody\thairstyle\tskin\thair\tquality\tbearing\n"
          "\t#8e2a1e\tnone\trobe\tshort\t#f0c9a0\t#2a1a14\t1\tproud\nGuanYu\t#1f7a4c\t\t\t\t\t\t6\tweary\n");
    write("art/parts/bag.tsv", "pack\tpart\ttemplate\twidth\theight\tgrid\tcaption\twith\n" + rows);
    Packs packs;
    addParts(packs, Drawings(folder / "art"), Cast(folder / "art/figures"), folder / "art/parts");
    return packs;
  }

  std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "studio";
};

}  // namespace

TEST_F(Studio, PaintsAPackWithItsFramesAndGrids) {
  const Packs packs = partsOf("UIResBag\timg_dot\tdot\t\t\t2,2,16,6\n");
  paint(packs.at("uiRes/UIResBag"), folder / "UIResBag");

  pugi::xml_document atlas, grids;
  atlas.load_file((folder / "UIResBag.xml").c_str());
  const pugi::xml_node frame = atlas.child("atlas").child("frame");
  EXPECT_STREQ(frame.attribute("name").value(), "img_dot0000");
  // 4 x 4 units at 14, 3 of 20 x 10, each unit two pixels.
  EXPECT_EQ(frame.attribute("width").as_int(), 8);
  // Only the painted area goes into the atlas. The offset and the full size say where it lay, so
  // the game can put it back in place.
  EXPECT_EQ(frame.attribute("offsetX").as_int(), 28);
  EXPECT_EQ(frame.attribute("offsetY").as_int(), 6);
  EXPECT_EQ(frame.attribute("fullWidth").as_int(), 40);

  SDL_Surface* picture = IMG_Load((folder / "UIResBag.png").c_str());
  ASSERT_TRUE(picture);
  // The pitch is the length of a row in bytes and may exceed the width, so the row is reached
  // through it; each pixel takes 4 bytes. This is the upper left pixel of the dot, opaque red.
  const auto* pixel = static_cast<uint8_t*>(picture->pixels) +
                      frame.attribute("y").as_int() * picture->pitch + frame.attribute("x").as_int() * 4;
  EXPECT_THAT(std::vector(pixel, pixel + 4), ElementsAre(255, 0, 0, 255));
  SDL_FreeSurface(picture);

  // The grid goes into a second XML file beside the atlas, under the name of the part without a
  // frame number.
  grids.load_file((folder / "UIResBagBase.xml").c_str());
  EXPECT_STREQ(grids.select_node("//ui[@name='img_dot']").node().attribute("scale9").value(), "2,2,16,6");
}

TEST_F(Studio, LetsFiltersSeeBeyondTheEdgeOfAPicture) {
  // The filter shifts the wall 3 units to the left. Cut off at the edge, it would leave a strip of
  // 3 empty units on the right, and the frame would shrink to 17 units, 34 pixels. The bleed of 4
  // units covers the shift, so all 40 remain. The second literal needs its own delimiter because
  // the url ends in the characters that would close a plain raw string.
  write("art/templates/wall.svg",
        R"(<svg bleed="4" viewBox="0 0 20 10"><filter id="aside"><feOffset dx="-3"/></filter>)"
        R"x(<g filter="url(#aside)"><rect x="-10" y="-10" width="40" height="30"/></g></svg>)x");
  const Packs packs = partsOf("UIResBag\timg_wall\twall\n");
  paint(packs.at("uiRes/UIResBag"), folder / "UIResBag");

  pugi::xml_document atlas;
  atlas.load_file((folder / "UIResBag.xml").c_str());
  const pugi::xml_node frame = atlas.child("atlas").child("frame");
  EXPECT_EQ(frame.attribute("width").as_int(), 40);
  EXPECT_EQ(frame.attribute("height").as_int(), 20);
}

TEST_F(Studio, GivesAButtonFourLooksFromOneDrawing) {
  write("art/shared/looks.svg", R"(<svg><filter id="chosen"/></svg>)");
  // The prefix btn_ brings four frames per part. The second button names a filter of its own for
  // the disabled look, so its last frame, index 7, is drawn with it and carries no look for the
  // game to apply.
  const Packs packs = partsOf("UIResBag\tbtn_dot\tdot\nUIResBag\tbtn_tab\tdot\t\t\t\t\tdisabled=chosen\n");
  const auto& frames = packs.at("uiRes/UIResBag").frames;
  std::vector<std::string> names;
  for (const Frame& frame : frames) names.push_back(frame.name);
  EXPECT_THAT(names, ElementsAre("btn_dot0000", "btn_dot0001", "btn_dot0002", "btn_dot0003", "btn_tab0000",
                                 "btn_tab0001", "btn_tab0002", "btn_tab0003"));
  EXPECT_EQ(frames[3].svg, frames[1].svg);  // painted once: the game greys it when it draws it
  EXPECT_EQ(frames[3].look, "disabled");
  EXPECT_EQ(frames[7].look, "");
  EXPECT_THAT(frames[7].svg, HasSubstr("url(#chosen)"));
}

TEST_F(Studio, DressesAPartLikeAFigure) {
  write("art/templates/hero.svg",
        R"(<svg viewBox="0 0 9 9"><path fill="{robe}" stroke="{hair}"/>{arm} {tilt} {aura}</svg>)");
  const Packs packs = partsOf("UIResBag\timg_hero\thero\t\t\t\t\tfigure=GuanYu\n");
  const std::string& svg = packs.at("uiRes/UIResBag").frames.at(0).svg;
  EXPECT_THAT(svg, HasSubstr("#1f7a4c"));         // his own
  EXPECT_THAT(svg, HasSubstr("#2a1a14"));         // everybody's
  EXPECT_THAT(svg, HasSubstr("-38 -6 #d01307"));  // his pose, his bearing, the colour of his quality
}

TEST_F(Studio, NamesWhatNobodyPainted) {
  const Packs packs = partsOf("UIResBag\timg_dot\tdot\n");
  write("ui/UIBag.xml", R"(<UICoord><uis><ui name="a" textureId="UIResBag_t1" textureType="img_dot"/>)"
                        R"(<ui name="b" textureId="UIResBag_t1" textureType="img_moon"/>)"
                        R"(<ui name="lb_c" textureId="" textureType="label"/></uis></UICoord>)");
  write("tables/item.tsv", "id\ticon\n1\tMoon.png\n");
  // The entry with img_dot is painted and the label names no pack, so neither is reported.
  EXPECT_THAT(unpainted(packs, folder), ElementsAre("UIBag shows img_moon, which UIResBag lacks",
                                                    "item names Moon.png, which nobody painted"));
}

TEST_F(Studio, SaysWhichPartCannotBeDrawn) {
  // Returns the message of the error, or an empty text if the row was accepted, which then fails
  // the check.
  const auto fault = [&](const std::string& row) -> std::string {
    try {
      partsOf(row);
    } catch (const std::exception& error) {
      return error.what();
    }
    return "";
  };
  EXPECT_THAT(fault("UIResBag\timg_moon\tmoon\n"), HasSubstr("line 2, img_moon"));
  EXPECT_THAT(fault("UIResBag\timg_dot\tdot\twide\n"), HasSubstr("\"wide\" is no width"));
}

TEST_F(Studio, RefusesAPictureThatShowsNothing) {
  // Without ink the dot leaves no visible pixel. The row itself is valid, so the error comes from
  // paint() and not from reading the table.
  const Packs packs = partsOf("UIResBag\timg_dot\tdot\t\t\t\t\tink=none\n");
  EXPECT_THROW(paint(packs.at("uiRes/UIResBag"), folder / "UIResBag"), std::runtime_error);
}

TEST_F(Studio, PaintsOnlyWhatChanged) {
  const Pack red = partsOf("UIResBag\timg_dot\tdot\n").at("uiRes/UIResBag");
  const Pack blue = partsOf("UIResBag\timg_dot\tdot\t\t\t\t\tink=#0000ff\n").at("uiRes/UIResBag");
  // An empty file is enough, because the ledger looks at whether the picture exists and not at
  // what is in it.
  write("UIResBag.png", "");
  Ledger ledger(folder);
  EXPECT_FALSE(ledger.isPainted("UIResBag", red));
  ledger.note("UIResBag", red);
  ledger.save();
  // A new Ledger reads what was saved. The pack counts as painted only if its content is the noted
  // one and its picture is still there: blue fails the first condition, the removed file the
  // second.
  EXPECT_TRUE(Ledger(folder).isPainted("UIResBag", red));
  EXPECT_FALSE(Ledger(folder).isPainted("UIResBag", blue));
  std::filesystem::remove(folder / "UIResBag.png");
  EXPECT_FALSE(Ledger(folder).isPainted("UIResBag", red));
}

// When a drawing is taken back, half of what it had become must not pass for the old picture.
TEST_F(Studio, KeepsWhatIsDoneWhenItIsStopped) {
  const Pack bag = partsOf("UIResBag\timg_dot\tdot\n").at("uiRes/UIResBag");
  for (const char* picture : {"done.png", "half.png"}) write(picture, "");
  Ledger ledger(folder);
  ledger.note("half", bag);
  ledger.forget("half");
  ledger.save();
  // Noted after the last save, yet a new Ledger must know it. So note() has to reach the disk at
  // once, or a stopped run would lose its finished pictures.
  ledger.note("done", bag);
  EXPECT_TRUE(Ledger(folder).isPainted("done", bag));
  EXPECT_FALSE(Ledger(folder).isPainted("half", bag));
}

TEST_F(Studio, PaintsOnceWhatTwoFramesShow) {
  Pack pack = partsOf("UIResBag\timg_dot\tdot\n").at("uiRes/UIResBag");
  // A twin with the same drawing under another name.
  pack.frames.push_back(pack.frames[0]);
  pack.frames[1].name = "img_twin0000";
  Commission commission(pack, folder / "UIResBag");
  // Returns true for the call that completes the pack; the atlas is read right after it. The twin
  // is taken first here, before the frame it was copied from.
  EXPECT_FALSE(commission.paint(1));  // in whatever order they are taken
  EXPECT_TRUE(commission.paint(0));
  pugi::xml_document atlas;
  atlas.load_file((folder / "UIResBag.xml").c_str());
  const auto frames = atlas.child("atlas").children("frame");
  ASSERT_EQ(std::distance(frames.begin(), frames.end()), 2);
  for (const char* place : {"x", "y", "width", "height"})
    EXPECT_EQ(frames.begin()->attribute(place).as_int(),
              std::next(frames.begin())->attribute(place).as_int());
}

TEST(Arrange, KeepsFramesApart) {
  std::vector<Box> sizes;
  // Gives widths from 5 to 94 and heights from 5 to 74, mixed but the same in every run: for i = 3
  // the box is 26 by 24.
  for (int i = 0; i < 200; ++i) sizes.push_back({0, 0, 5 + i * 37 % 90, 5 + i * 53 % 70});
  const Arrangement arranged = arrange(sizes);
  for (std::size_t i = 0; i < sizes.size(); ++i) {
    const Box& a = arranged.places[i];
    // One pixel at least stays free along each border.
    EXPECT_TRUE(a.x >= 1 && a.y >= 1 && a.x + a.width < arranged.width && a.y + a.height < arranged.height);
    for (std::size_t j = 0; j < i; ++j) {
      const Box& b = arranged.places[j];
      // Two boxes are apart if a gap of 2 pixels lies between them on either axis, whichever of
      // them comes first.
      EXPECT_TRUE(a.x + a.width + 2 <= b.x || b.x + b.width + 2 <= a.x || a.y + a.height + 2 <= b.y ||
                  b.y + b.height + 2 <= a.y)
          << i << " and " << j;
    }
  }
}

TEST(Fill, PutsValuesIntoPlaces) {
  const Values values{{"width", "30"}, {"caption", "招募"}, {"robe", "#804020"}};
  // With width 30 the sum is 26 / 2 * 3 + 1 = 40, worked from left to right. The expected dark
  // colour fits a factor of 0.65 per channel: 128 becomes 83, or 53 in hex.
  EXPECT_EQ(fill("{caption} {(width-4)/2*3+1} {robe.dark}", values), "招募 40 #532a15");
  // The sine takes degrees: 4 * sin(30) - 1 = 1.
  EXPECT_EQ(fill("{4*sin(width)-1}", values), "1");
  // Shades can be chained, the second working on the result of the first. The light one fits a
  // step of 30 percent towards white: 128 becomes 166, or a6.
  EXPECT_EQ(fill("{robe.dark.dark} {robe.light} {robe.warm}", values), "#361b0e #a67963 #883923");
  // An unknown name and arithmetic on a text both throw, so a misspelt template cannot pass
  // unnoticed into a picture.
  EXPECT_THROW(fill("{height}", values), std::runtime_error);
  EXPECT_THROW(fill("{caption+1}", values), std::runtime_error);
}
