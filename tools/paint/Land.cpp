/*
 * Writes the pieces of an SVG picture into one stream, so what comes later lies on top. paint()
 * sets the order: ground, river, road, things, light, and last what shines. River and road leave
 * their places in water, taken and footing, which plant() needs to scatter things and settle them.
 * All lots come from one generator seeded by the picture's name, so one draw more or less shifts
 * those that follow.
 */
#include "tools/paint/Land.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <random>
#include <sstream>
#include <stdexcept>

#include "tools/paint/Fill.h"
#include "tools/paint/Footing.h"

namespace {

constexpr double ROADSIDE = 62;  // nothing grows nearer to a road: a figure stands on each of its points

// "pine:30", "tent:8:900,200,400,300" or "gatetower:1:700,180:1.6": what, how many, where and how large. An
// area without width and height is a place; without an area the whole land serves. A "~warship" floats, and
// no light dims a "*fire". A "_puddle" lies on the ground: whatever stands there stands on it.
struct Wish {
  std::string name;
  int count = 1;
  double x = 0, y = 0, width = 0, height = 0, size = 1;
  bool floats = false, shines = false, lies = false;
};

// What is left out, or an empty area, keeps its default: one piece, the whole land, size 1.
// "tent:8:900,200,400,300" asks for eight tents in an area 400 wide and 300 high that begins at
// 900,200. Fewer than two numbers are no place and throw.
Wish readWish(const std::string& word, double width, double height) {
  std::vector<std::string> parts;
  std::istringstream rest(word);
  for (std::string part; std::getline(rest, part, ':');) parts.push_back(part);
  Wish wish{parts[0], parts.size() > 1 ? std::stoi(parts[1]) : 1, 0, 0, width, height, 1};
  if (parts.size() > 2 && !parts[2].empty()) {
    wish.width = wish.height = 0;
    if (std::sscanf(parts[2].c_str(), "%lf,%lf,%lf,%lf", &wish.x, &wish.y, &wish.width, &wish.height) < 2)
      throw std::runtime_error("\"" + word + "\" has no place");
  }
  if (parts.size() > 3) wish.size = std::stod(parts[3]);
  // Marks add up: "~*fire" floats and shines, and such a thing is what Footing puts on the decks
  // of ships. Any mark but these two means that it lies on the ground.
  for (; !std::isalpha(wish.name[0]); wish.name.erase(0, 1))
    (wish.name[0] == '~' ? wish.floats : wish.name[0] == '*' ? wish.shines : wish.lies) = true;
  return wish;
}

// A river comes from beyond the picture's edge and goes on beyond it.
std::vector<Spot> prolonged(std::vector<Spot> way) {
  // Mirrors the last but one point in the last: an end at 100,50 that comes from 300,80 goes on to
  // -100,20. The way needs at least two points.
  const auto beyond = [](Spot last, Spot before) {
    return Spot{2 * last.x - before.x, 2 * last.y - before.y};
  };
  way.insert(way.begin(), beyond(way[0], way[1]));
  way.push_back(beyond(way[way.size() - 1], way[way.size() - 2]));
  return way;
}

class Land {
 public:
  Land(const Row& scene, const std::vector<Spot>& road, const std::string& drawn)
      : scene(scene), road(road), drawn(drawn), width(scene.number("width")), height(scene.number("height")) {
    // Each letter seeds the engine anew from its next number plus the letter, so the order of the
    // letters counts as well.
    for (char letter : scene["picture"]) chance.seed(chance() + letter);  // a land of its own for each name
  }

  std::string paint() {
    paintGround();
    // The river has to come before the road, which looks into water to learn whether it needs a
    // bridge, and both before plant(), which keeps clear of them.
    if (!scene["river"].empty()) paintRiver(prolonged(spots(scene["river"])));
    if (road.size() > 1) paintRoad();
    plant();
    scorch();
    show(false);
    // The light covers everything written so far. What shines is drawn after it and keeps its full
    // colours.
    if (scene["light"] != "even") cover("url(#daylight)");
    if (scene["light"].starts_with('#')) cover(scene["light"]);
    show(true);
    return out.str();
  }

 private:
  // The standard's distributions differ from library to library, its engines don't.
  double random(double from, double to) { return from + (to - from) * (chance() % 10000) / 10000.0; }

  void cover(const std::string& fill) {
    out << "<rect width=\"" << width << "\" height=\"" << height << "\" fill=\"" << fill << "\"/>";
  }

  void paintGround() {
    // A ground that somebody drew uses no lots, so the same row plants its things elsewhere than
    // on a painted one.
    if (!drawn.empty()) {
      out << drawn;
      return;
    }
    cover(scene["ground"]);
    const std::string stop = "<stop stop-color=\"" + scene["shade"] + "\" ";
    out << "<radialGradient id=\"soil\">" << stop << "/>" << stop << "offset=\".5\" stop-opacity=\".6\"/>"
        << stop << "offset=\"1\" stop-opacity=\"0\"/></radialGradient>";
    // The number of patches follows the area: a land of 1600 by 900 gets 160, every third a
    // highlight, and 206 tufts of grass below. Paving covers the patches and leaves out the grass.
    for (int i = 0; i < width * height / 9000; ++i)
      out << "<ellipse cx=\"" << random(0, width) << "\" cy=\"" << random(0, height) << "\" rx=\""
          << random(60, 240) << "\" ry=\"" << random(16, 64) << "\" fill=\"url(#"
          << (i % 3 ? "soil" : "highlight") << ")\" fill-opacity=\""
          << (i % 3 ? random(0.3, 0.8) : random(0.1, 0.32)) << "\"/>";
    if (!scene["paving"].empty()) return cover("url(#" + scene["paving"] + ")");
    for (int i = 0; i < width * height / 7000; ++i)
      out << "<use xlink:href=\"#grass\" x=\"" << random(0, width) << "\" y=\"" << random(0, height)
          << "\"/>";
  }

  void stroke(const std::string& path, const std::string& colour, double breadth,
              const std::string& more = "") {
    out << "<path d=\"" << path << "\" fill=\"none\" stroke=\"" << colour << "\" stroke-width=\"" << breadth
        << "\" stroke-linejoin=\"round\" " << more << "/>";
  }

  void paintRiver(const std::vector<Spot>& course) {
    const std::vector<Spot> stream = riverAlong(course);
    const std::string path = pathAlong(stream);
    const double breadth = scene.number("breadth");
    footing.flood(stream, breadth);
    // From wide to narrow, each stroke leaves a rim of the one before. With a breadth of 80 the
    // shadow is 96 wide, the bank 88, the water 80, and the paler strips shrink from 72 to 33.6.
    stroke(path, "#000", breadth + 16, "stroke-opacity=\".16\"");
    stroke(path, "#e6d6a8", breadth + 8, "stroke-opacity=\".55\"");
    stroke(path, scene["water"], breadth);
    for (double depth : {0.9, 0.76, 0.6, 0.42})
      stroke(path, "#fff", breadth * depth, "stroke-opacity=\".05\"");
    stroke(path, "#fff", 2.4, "stroke-opacity=\".4\" stroke-dasharray=\"34 60 14 90\"");
    // White shows and the rest hides: the mask lets the bridge appear only on the water.
    out << "<mask id=\"river\">";
    stroke(path, "#fff", breadth);
    out << "</mask>";
    // Lots are kept off the straight legs of the course, while footing got the finished stream and
    // later judges by that.
    keepFree(water, course, breadth / 2 + 12);
  }

  void paintRoad() {
    std::vector<Spot> way = roadThrough(road);
    const std::string path = pathAlong(way);
    // Footing also gets a point 26 to each side of every figure, so that nothing hides its flanks.
    // The path was made before, so the drawn road doesn't bend to them.
    for (const Spot& spot : road)  // somebody stands there
      for (double side : {-26, 26}) way.push_back({spot.x + side, spot.y});
    footing.pave(way);
    const std::string round = "stroke-linecap=\"round\"";
    layRoad(path, 40, "#3a2c14", round + " stroke-opacity=\".22\"", "fill-opacity=\".22\"");
    layRoad(path, 34, "#b08c54", round);
    layRoad(path, 29, "#dcc390", round);
    layRoad(path, 20, "#ecdbb0", round);
    stroke(path, "#b08c54", 13, "stroke-opacity=\".4\"");  // two ruts
    stroke(path, "#ecdbb0", 9);
    markPlaces("#b08c54");
    if (!water.empty()) paintBridge(path);
    keepFree(taken, road, ROADSIDE);
  }

  // A layer of the way, and of the places where somebody stands on it.
  void layRoad(const std::string& path, double breadth, const std::string& colour, const std::string& more,
               const std::string& ofPlaces = "") {
    stroke(path, colour, breadth, more);
    // The ellipses are filled, not stroked, so a stroke-opacity in "more" doesn't reach them; they
    // take their own through "ofPlaces". A breadth of 40 makes them 52 by 28 from the middle.
    for (const Spot& spot : road)
      out << "<ellipse cx=\"" << spot.x << "\" cy=\"" << spot.y << "\" rx=\"" << 32 + breadth / 2
          << "\" ry=\"" << 8 + breadth / 2 << "\" fill=\"" << colour << "\" " << ofPlaces << "/>";
  }

  void markPlaces(const std::string& colour) {
    for (const Spot& spot : road)
      out << "<ellipse cx=\"" << spot.x << "\" cy=\"" << spot.y
          << "\" rx=\"37\" ry=\"14\" fill=\"#ecdbb0\" stroke=\"" << colour
          << "\" stroke-opacity=\".6\" stroke-width=\"1.6\" stroke-dasharray=\"7 5\"/>";
  }

  // Where the road crosses the river.
  void paintBridge(const std::string& path) {
    // Lays the whole road once more in wood and leaves it to the mask to cut out the crossings, so
    // nobody has to compute where they are.
    out << "<g mask=\"url(#river)\">";
    layRoad(path, 38, "#4a2e18", "");
    layRoad(path, 32, "#8a5c30", "");
    layRoad(path, 28, "#b5854a", "");
    stroke(path, "#8a5c30", 28, "stroke-dasharray=\"1.6 9\"");
    out << "</g>";
  }

  using Places = std::vector<std::pair<Spot, double>>;  // what is taken, and how far around

  static void keepFree(Places& places, const std::vector<Spot>& way, double distance) {
    for (std::size_t i = 0; i + 1 < way.size(); ++i) {
      // Points at most 30 apart: a leg of 100 gets 5 steps of 20. The added 1 keeps a leg without
      // length from dividing by zero.
      const double steps = std::ceil(std::hypot(way[i + 1].x - way[i].x, way[i + 1].y - way[i].y) / 30) + 1;
      for (double step = 0; step <= steps; ++step)
        places.push_back({{way[i].x + (way[i + 1].x - way[i].x) * step / steps,
                           way[i].y + (way[i + 1].y - way[i].y) * step / steps},
                          distance});
    }
  }

  // What stands in front hides more than what stands behind.
  static bool isFree(const Places& places, const Spot& spot) {
    return std::ranges::none_of(places, [&](const auto& place) {
      // Around a road point with a distance of 62, a thing right in front must keep about 69 away,
      // one right behind only about 44, and one beside it the full 62.
      const double across = spot.x - place.first.x, down = spot.y - place.first.y;
      return std::hypot(across, down * (down > 0 ? 0.9 : 1.4)) < place.second;
    });
  }

  void plant() {
    std::istringstream words(scene["things"]);
    for (std::string word; words >> word;) {
      const Wish wish = readWish(word, width, height);
      const std::size_t before = things.size();
      // What lies is written out at once and never enters the list, so it is beneath all things
      // and footing doesn't move it.
      for (int i = 0; i < wish.count; ++i) wish.lies ? lay(wish) : plantOne(wish);
      if (wish.name == "wall" && wish.width > 0) closeRanks(wish, before);
    }
    footing.settle(things);
    // From back to front, so that nearer things cover farther ones. It must follow settle(), which
    // still changes y; things of equal y keep the row's order.
    std::ranges::stable_sort(things, {}, [](const Thing& thing) { return thing.spot.y; });
  }

  // A wall has no gaps: as many pieces as there is room for stand side by side.
  void closeRanks(const Wish& wish, std::size_t first) {
    constexpr double LENGTH = 120;
    // Replaces the pieces that lots had placed. A width of 500 gives 4 pieces, each 125 long and
    // so of size 1.04, the first with its middle 62.5 from the left end. As they stay, settle()
    // may drop one but not shift it.
    const auto pieces = static_cast<std::size_t>(std::round(wish.width / LENGTH));
    const double length = wish.width / static_cast<double>(pieces);
    things.resize(first);
    for (std::size_t i = 0; i < pieces; ++i)
      things.push_back({.name = wish.name,
                        .spot = {wish.x + (static_cast<double>(i) + 0.5) * length, wish.y + wish.height / 2},
                        .size = length / LENGTH,
                        .stays = true});
  }

  void lay(const Wish& wish) {
    // One try only: a puddle that falls into water is left out. Half of the others are mirrored by
    // a negative scale.
    const Spot spot{wish.x + random(0, wish.width), wish.y + random(0, wish.height)};
    const double size = wish.size * random(0.85, 1.2);
    if (!isFree(water, spot)) return;
    out << "<use xlink:href=\"#" << wish.name << "\" transform=\"translate(" << spot.x << ' ' << spot.y
        << ") scale(" << (chance() % 2 ? size : -size) << ' ' << size << ")\"/>";
  }

  // A fire that nobody laid leaves its mark on the ground, also where a tree hides it.
  void scorch() {
    // Runs when the places are final, but before show(), so that the mark lies beneath whatever
    // stands there.
    constexpr double SIZE = 0.4;
    for (const Thing& thing : things)
      if (thing.name == "wildfire" && !thing.floats) draw("scorch", thing.spot, SIZE * thing.size);
  }

  void show(bool shining) {
    for (const Thing& thing : things)
      if (thing.shines == shining) draw(thing.name, thing.spot, thing.size);
  }

  void draw(const std::string& name, const Spot& spot, double size) {
    out << "<use xlink:href=\"#" << name << "\" transform=\"translate(" << spot.x << ' ' << spot.y
        << ") scale(" << size << ")\"/>";
  }

  // Figures are drawn over the land: behind a building one would stand on its roof.
  void refuseRoofs(const Wish& wish) const {
    const auto isOnRoof = [&](const Spot& spot) {
      // Positive when the figure is behind the thing's foot. At size 1.6 a figure is refused less
      // than 80 aside and less than 72 behind.
      const double down = wish.y - spot.y;
      return std::abs(spot.x - wish.x) < 50 * wish.size && down > 0 && down < 45 * wish.size;
    };
    const auto spot = std::ranges::find_if(road, isOnRoof);
    if (spot == road.end() || wish.name == "bridge") return;
    throw std::runtime_error("somebody stands on the " + wish.name + ", at " + std::to_string(int(spot->x)) +
                             "," + std::to_string(int(spot->y)));
  }

  void plantOne(const Wish& wish) {
    // A fixed thing lands exactly on its place at the first attempt, keeps its exact size and
    // isn't tested against what is taken.
    const bool fixed = wish.width == 0 && wish.height == 0;
    if (fixed) refuseRoofs(wish);
    // After 12 bad spots the thing is left out, so the count in a wish is an upper limit.
    for (int attempt = 0; attempt < 12; ++attempt) {
      const Spot spot{wish.x + random(0, wish.width), wish.y + random(0, wish.height)};
      if (!fixed && !(isFree(taken, spot) && (wish.floats || isFree(water, spot)))) continue;
      things.push_back({wish.name, spot, fixed ? wish.size : wish.size * random(0.85, 1.2), wish.shines,
                        wish.floats, fixed});
      // Later things keep away from this one, so what a row names first has the wider choice.
      taken.push_back({spot, 20 * wish.size});
      return;
    }
  }

  // These are references: row, road and drawing must outlive the Land, as they do in landscape(),
  // which makes and uses it in one expression.
  const Row& scene;
  const std::vector<Spot>& road;
  const std::string& drawn;
  double width, height;
  std::mt19937 chance;
  // Kept apart because what floats must avoid the road and other things, but not the water.
  Places taken, water;
  std::vector<Thing> things;
  Footing footing;
  std::ostringstream out;
};

}  // namespace

std::string landscape(const Row& scene, const std::vector<Spot>& road, const std::string& drawn) {
  return Land(scene, road, drawn).paint();
}
