/*
 * Measures each thing's body against river, road and pools, and moves what falls badly. flood()
 * and pave() store water and road first; settle() then changes the whole list in place.
 * standsWell() is the judgement, and stepAside() repeats it from spot to spot. y grows downwards,
 * so what has the larger y stands in front and may hide what is behind.
 */
#include "tools/paint/Footing.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <map>
#include <numbers>

namespace {

struct Body {
  double reach = 10, height = 0;  // to each side of its foot, and above it
};

// Of whatever is larger than its trunk or its pole.
const std::map<std::string, Body> BODIES{
    {"altar", {48, 40}},    {"brokenwall", {66, 36}}, {"cottage", {26, 30}},   {"deer", {15, 20}},
    {"field", {46, 16}},    {"gatetower", {56, 90}},  {"greathall", {54, 80}}, {"herd", {20, 20}},
    {"karst", {28, 100}},   {"loess", {86, 50}},      {"mountain", {92, 96}},  {"paddy", {46, 16}},
    {"palisade", {42, 20}}, {"poison", {36, 14}},     {"pool", {36, 14}},      {"redcliff", {72, 90}},
    {"sailboat", {30, 30}}, {"shrine", {38, 44}},     {"snowpeak", {92, 96}},  {"stall", {30, 34}},
    {"tent", {26, 30}},     {"tower", {18, 80}},      {"townhouse", {26, 34}}, {"wall", {60, 40}},
    {"warship", {64, 40}},  {"yurt", {26, 26}}};

// A name that the table lacks gets the default body, 10 to each side and no height. A tower of
// size 2 reaches 36 to each side and 160 up.
Body bodyOf(const Thing& thing) {
  const auto found = BODIES.find(thing.name);
  const Body body = found == BODIES.end() ? Body() : found->second;
  return {body.reach * thing.size, body.height * thing.size};
}

// Whether somebody at that spot would stand in it or behind it.
bool hides(const Thing& thing, const Spot& spot, double edge) {
  // The body counts as an ellipse around the foot: as tall as the thing behind it, but only 1.5
  // times the edge before it. For a tower of size 1 and an edge of 16, a spot 17 aside and 60
  // above gives 17/34 and 60/96, together 0.8, so it is hidden. The edge must be above 0.
  const Body body = bodyOf(thing);
  const double up = thing.spot.y - spot.y;
  return std::hypot((spot.x - thing.spot.x) / (body.reach + edge),
                    up / (up > 0 ? body.height + edge : 1.5 * edge)) < 1;
}

bool isPool(const Thing& thing) { return thing.name == "pool" || thing.name == "poison"; }
bool isFireOfShips(const Thing& thing) { return thing.floats && thing.shines; }
// Size stands on both sides, so only the table's height decides: karst with 100 is a mountain at
// any size, a tower with 80 is none.
bool isMountain(const Thing& thing) { return bodyOf(thing).height > 85 * thing.size; }
bool isLandmark(const Thing& thing) { return thing.stays && bodyOf(thing).height >= 40 * thing.size; }
bool isInTheAir(const Thing& thing) {
  return thing.name == "cloud" || thing.name == "mist" || thing.name == "crane";
}

// Each takes the nearest place on a deck.
void burnShips(std::vector<Thing>& things) {
  constexpr std::array<std::array<double, 3>, 4> PLACES{
      {{4, -22, 1.3}, {-34, -12, 0.8}, {36, -12, 0.7}, {-14, -30, 1}}};
  // Every warship offers four decks, which grow with it: one of size 2 at 100,200 has its first at
  // 108,156, for a fire of size 2.6.
  std::vector<Thing> decks;
  for (const Thing& ship : things)
    if (ship.name == "warship")
      for (const auto& [x, y, size] : PLACES)
        decks.push_back(
            {.spot = {ship.spot.x + x * ship.size, ship.spot.y + y * ship.size}, .size = ship.size * size});
  for (Thing& fire : things) {
    if (fire.stays || !isFireOfShips(fire) || decks.empty()) continue;
    const auto deck = std::ranges::min_element(
        decks, {}, [&](const Thing& free) { return distance(free.spot, fire.spot); });
    fire.spot = deck->spot;
    fire.size = deck->size;
    // A deck takes one fire. Fires choose in the order of the list, and when the decks run out,
    // the rest stay where they are.
    decks.erase(deck);
  }
}

}  // namespace

void Footing::flood(std::vector<Spot> way, double width) {
  stream = std::move(way);
  breadth = width;
}

void Footing::pave(std::vector<Spot> way) { road = std::move(way); }

bool Footing::isWet(const Spot& spot, double shore) const {
  // Distance is taken to the stream's points, not to the lines between them, so they must lie
  // close together. With a breadth of 80, a shore of 4 makes it wet up to 44 from the middle, one
  // of -12 only up to 28. Pools take no shore.
  const auto flows = [&](const Spot& at) { return distance(at, spot) < breadth / 2 + shore; };
  const auto lies = [&](const Thing& pool) {
    return std::hypot((spot.x - pool.spot.x) / 36, (spot.y - pool.spot.y) / 15) < pool.size;
  };
  return std::ranges::any_of(stream, flows) || std::ranges::any_of(pools, lies);
}

bool Footing::isDry(const Thing& thing) const {
  const double reach = bodyOf(thing).reach, depth = isPool(thing) ? 15 * thing.size : 0;
  for (const double side : {-1.0, -0.5, 0.0, 0.5, 1.0})
    for (const double down : {-depth, depth})
      if (isWet({thing.spot.x + side * reach, thing.spot.y + down}, 4)) return false;
  return true;
}

bool Footing::isAfloat(const Thing& thing) const {
  const double reach = bodyOf(thing).reach;
  const auto swims = [&](double side) { return isWet({thing.spot.x + side, thing.spot.y}, -12); };
  return stream.empty() || (swims(-reach) && swims(reach));  // without a river, water is all there is
}

bool Footing::standsWell(const Thing& thing, const std::vector<Thing>& others) const {
  constexpr double ROADSIDE = 16;
  const auto isHidden = [&](const Spot& spot) { return hides(thing, spot, ROADSIDE); };
  if (std::ranges::any_of(road, isHidden)) return false;
  if (isMountain(thing)) {
    // The list may hold the thing itself. It is no landmark that it could hide, because
    // stepAside() is called only for things without stays.
    const auto isHiddenMark = [&](const Thing& other) { return isLandmark(other) && isHidden(other.spot); };
    if (std::ranges::any_of(stream, isHidden) || std::ranges::any_of(others, isHiddenMark)) return false;
  }
  return thing.floats ? isAfloat(thing) : isDry(thing);
}

// To the nearest spot where it stands well, and where nobody stands behind or before it.
void Footing::stepAside(Thing& thing, const std::vector<Thing>& others) const {
  if (standsWell(thing, others)) return;
  const Spot wanted = thing.spot;
  const double room = thing.floats ? 30 : 10;
  const auto isInTheWay = [&](const Thing& other) {
    return &other != &thing && !isInTheAir(other) &&
           (hides(thing, other.spot, room) || hides(other, thing.spot, room));
  };
  // Rings lie 6 apart, with 16 directions each, out to 594. What stood well at the start was not
  // moved, even if others crowd it; where no ring has room, the thing returns to its wanted spot.
  for (double far = 6; far < 600; far += 6)
    for (double turn = 0; turn < 2; turn += 0.125) {
      thing.spot = {wanted.x + far * std::cos(turn * std::numbers::pi),
                    wanted.y + far * std::sin(turn * std::numbers::pi)};
      if (standsWell(thing, others) && std::ranges::none_of(others, isInTheWay)) return;
    }
  thing.spot = wanted;
}

void Footing::settle(std::vector<Thing>& things) {
  // Where the road comes through, a wall ends.
  std::erase_if(things, [&](const Thing& thing) { return thing.name == "wall" && !standsWell(thing, {}); });
  const auto settleAll = [&](bool ofPools) {
    for (Thing& thing : things)
      if (isPool(thing) == ofPools && !thing.stays && !isInTheAir(thing) && !isFireOfShips(thing))
        stepAside(thing, things);
  };
  // Pools settle before they are noted as water, or each would find its own spot wet. The others
  // then avoid them. Fires wait until the ships lie still, since their decks move with them.
  settleAll(true);
  std::ranges::copy_if(things, std::back_inserter(pools), isPool);
  settleAll(false);
  burnShips(things);
}
