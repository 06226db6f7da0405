/*
 * Drives the cart along the road to a house, leg by leg. The direction of each leg picks one of
 * eight headings, and these are drawn with five clips, the remaining three being mirrored. Any new
 * road has to fit the numbering of houses, which starts its roads at the second one.
 */
#include "game/games/TreasuryCartoon.h"

#include <cmath>
#include <numbers>

#include "game/ui/Effects.h"
#include "game/ui/Placing.h"

namespace {

// In the order of the directions 1 to 5, from up clockwise to down; the number less one is the
// index.
constexpr std::array CLIPS = {"UPMaChe", "URMaChe", "RIGHTMaChe", "DRMaChe", "DOWNMaChe"};
constexpr int DIRECTIONS = 8;

bool isMirrored(int direction) { return direction > std::ssize(CLIPS); }

}  // namespace

std::vector<TreasuryConfigScene::Leg> TreasuryConfigScene::getPathByTarLv(int level) {
  static const std::array<std::vector<Leg>, 9> WAYS = {{{{{945, 187}, {895, 231}}},
                                                        {{{855, 273}, {775, 309}}},
                                                        {{{706, 304}, {669, 150}}},
                                                        {{{664, 146}, {578, 192}}},
                                                        {{{539, 236}, {460, 291}}},
                                                        {{{424, 324}, {319, 418}}},
                                                        {{{269, 414}, {190, 358}}},
                                                        {{{110, 327}, {91, 245}}},
                                                        {{{113, 195}, {245, 112}}, {{266, 106}, {206, 66}}}}};
  // House 2 has the first way and house 10 the last; any other level gives an empty path.
  const int way = level - 2;
  return way >= 0 && way < std::ssize(WAYS) ? WAYS[static_cast<size_t>(way)] : std::vector<Leg>();
}

int getCartoonDirect(double angle) {
  constexpr double PI = std::numbers::pi;
  // Every direction covers 45 degrees around its axis. To the right, angle 0, gives 3.5, rounded
  // up to 4, less one: 3. Up and to the left comes out as 0 and becomes 8 below.
  const int direction = static_cast<int>(std::ceil((angle + PI - PI / 8) / (PI / 4))) - 1;
  return direction < 1 ? direction + DIRECTIONS : direction;
}

std::string getCartoonResName(int direction) {
  // 6, 7 and 8 borrow the clips of 4, 3 and 2: what leads down to the left is what leads down to
  // the right, mirrored.
  const int clip = isMirrored(direction) ? DIRECTIONS + 2 - direction : direction;
  return CLIPS[static_cast<size_t>(clip) - 1];
}

std::vector<std::string> TreasuryCartoon::clips() {
  std::vector<std::string> names;
  for (const char* clip : CLIPS) names.push_back(movie(clip));
  return names;
}

Sequence TreasuryCartoon::animatPath(int level) {
  constexpr float SPEED = 50, RATE = 16;  // units and frames a second
  const std::vector<TreasuryConfigScene::Leg> legs = TreasuryConfigScene::getPathByTarLv(level);
  for (const auto& [from, to] : legs) {
    const Point way = to - from;
    const int direction = getCartoonDirect(std::atan2(way.y, way.x));
    Clip& cart = addEffect(*this, movie(getCartoonResName(direction)), RATE);
    centerAt(cart, {});
    if (isMirrored(direction)) cart.scaleX(-1);
    // Set anew for each leg, as one need not begin where the last ended: on the way to house 10
    // the cart leaves off at 245, 112 and goes on from 266, 106.
    position(from.x, from.y);
    // The first leg to house 2 is about 67 units long and so takes about 1.3 s.
    co_await over(tween(*this, way.length() / SPEED * 1s).x(to.x).y(to.y));
    cart.remove();
  }
}
