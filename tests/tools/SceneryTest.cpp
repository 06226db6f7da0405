/*
 * Draws small landscapes as SVG text and checks where things end up in it. scene() builds the row
 * that describes a picture, landscape() turns that row and the spots of a road into SVG, and
 * placesOf() reads the positions of one kind of thing back out of the text. Since SVG paints in
 * document order, comparing two offsets in the text tells which thing lies on top.
 */
#include <gmock/gmock.h>

#include <cmath>
#include <cstdio>

#include "tools/paint/Land.h"

namespace {

// The picture is 800 by 600 with a river breadth of 80, and the limits in the tests rest on these
// numbers. An empty river leaves the course unset.
Row scene(const std::string& things, const std::string& river = "") {
  return {{{"picture", "img/Test.jpg"},
           {"width", "800"},
           {"height", "600"},
           {"ground", "#aabbcc"},
           {"shade", "#778899"},
           {"river", river},
           {"breadth", "80"},
           {"water", "#336699"},
           {"things", things}},
          "here"};
}

// It matches the exact text that follows the name of a thing, so a change in the order or spacing
// of the attributes makes it find nothing.
std::vector<Spot> placesOf(const std::string& thing, const std::string& svg) {
  const std::string use = "#" + thing + "\" transform=\"translate(";
  std::vector<Spot> places;
  for (auto at = svg.find(use); at != std::string::npos; at = svg.find(use, at + 1)) {
    Spot place;
    std::sscanf(svg.c_str() + at + use.size(), "%lf %lf", &place.x, &place.y);
    places.push_back(place);
  }
  return places;
}

}  // namespace

TEST(Land, KeepsTheRoadFree) {
  const std::vector<Spot> road = spots("100,100 400,300 700,500");
  const auto pines = placesOf("pine", landscape(scene("pine:200"), road));
  // Without this count the loops below would pass on a picture with no pines at all. Of the 200
  // asked for, some may find no place.
  EXPECT_GT(pines.size(), 50u);
  for (const Spot& pine : pines)
    for (const Spot& point : road) EXPECT_GT(std::hypot(pine.x - point.x, pine.y - point.y), 40);
}

TEST(Land, LetsNobodyStandOnARoof) {
  const std::vector<Spot> road = spots("100,100 400,300 700,500");
  // The road's spot 400,300 lies 20 to the left of the hall's place and 30 above it, which is
  // refused. With the hall at 420,280 the same spot lies 20 below, which is accepted.
  EXPECT_THROW(landscape(scene("greathall:1:420,330:1.5"), road), std::runtime_error);
  EXPECT_NO_THROW(landscape(scene("greathall:1:420,280:1.5 bridge:1:400,310"), road));
}

TEST(Land, PutsThingsWhereTheyBelong) {
  const std::string svg = landscape(scene("gate:1:300,200 tent:20:500,100,200,50"), {});
  const auto gates = placesOf("gate", svg);
  ASSERT_EQ(gates.size(), 1u);
  EXPECT_EQ(gates[0].x, 300);
  for (const Spot& tent : placesOf("tent", svg)) {
    // The four numbers of the tents are x, y, width and height: 500 + 200 gives 700 and 100 + 50
    // gives 150.
    EXPECT_TRUE(tent.x >= 500 && tent.x <= 700 && tent.y >= 100 && tent.y <= 150);
  }
  // Drawing the same row twice must give the same text, so scattered things may not depend on
  // anything outside the arguments.
  EXPECT_EQ(svg, landscape(scene("gate:1:300,200 tent:20:500,100,200,50"), {}));
}

TEST(Land, LaysWhatIsFlatUnderWhatStands) {
  // The pine comes first in the list and also lies higher in the picture, so neither order alone
  // would put the puddle first.
  const std::string svg = landscape(scene("pine:1:400,100 _puddle:1:400,300"), {});
  EXPECT_LT(svg.find("#puddle"), svg.find("#pine"));
}

TEST(Land, StandsOnADrawnGroundInPlaceOfItsColours) {
  const std::string svg = landscape(scene("pine:1:400,100"), {}, "<path id=\"gorge\"/>");
  EXPECT_LT(svg.find("gorge"), svg.find("#pine"));
  EXPECT_EQ(svg.find("#aabbcc"), std::string::npos);
}

// It cuts the corner of its course: at x = 400 its middle lies at y = 150.
TEST(Land, LeavesTheRiverToBoats) {
  const std::string svg = landscape(scene("tent:300 ~sailboat:9", "0,300 400,100 800,300"), {});
  const auto isInTheMiddle = [](const Spot& spot) { return std::abs(spot.x - 400) < 40; };
  const auto swims = [](const Spot& spot) { return std::abs(spot.y - 150) < 40; };
  // The 40 is half the river's breadth of 80. Things further than 40 from x = 400 are not judged,
  // because the course lies at another height there.
  for (const Spot& tent : placesOf("tent", svg)) EXPECT_FALSE(isInTheMiddle(tent) && swims(tent)) << tent.y;
  for (const Spot& boat : placesOf("sailboat", svg))
    EXPECT_TRUE(!isInTheMiddle(boat) || swims(boat)) << boat.y;
}

TEST(Land, BurnsShipsAndNoWater) {
  const std::string svg = landscape(scene("~warship:1:200,300 ~warship:1:600,200 ~*wildfire:4"), {});
  for (const Spot& fire : placesOf("wildfire", svg))
    EXPECT_LT(std::min(std::hypot(fire.x - 200, fire.y - 300), std::hypot(fire.x - 600, fire.y - 200)), 40);
}
