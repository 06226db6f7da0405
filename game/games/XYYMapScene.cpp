/*
 * Draws the board as a scrolling map picture with a marker for each point but the start, the marks
 * of the way and the figure of the player. Positions, routes and directions come from
 * XiaoYaoYouModel, which this code reads and doesn't change. stand() puts the figure where the
 * model has it and clears the old way; walk() lays the marks of a new way and moves figure and map
 * along it together. pointAt() decides which markers take taps, and a tap hands the point's id to
 * the callback given to the constructor.
 */
#include "game/games/XYYMapScene.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Gestures.h"
#include "engine/scene/Stage.h"
#include "game/core/Resources.h"
#include "game/ui/Effects.h"
#include "game/ui/Parts.h"

namespace {

constexpr auto PACK = "UIResXYYBtn", ARROW = "XYYJianMovie";
constexpr int UP_RIGHT = 2;

Point pointOf(const std::array<int, 2>& place) {
  return {static_cast<float>(place[0]), static_cast<float>(place[1])};
}

bool leadsLeft(int direction) { return direction == 6 || direction == 8; }

std::string landOf(const XYYMapInfo& map) { return img(map.name, "img/" + map.name); }
Size sizeOf(const XYYMapInfo& map) {  // not every server tells it
  if (map.w <= 0 || map.h <= 0) return pictureOf(landOf(map)).size;
  return {static_cast<float>(map.w), static_cast<float>(map.h)};
}

// On the way, between two points.
struct Mark {
  const char* picture;
  Point offset;  // from the middle of its step
};
Mark markOf(int direction) {
  switch (direction) {
    case 4:
      return {"img_yx", {-30, -20}};
    case 6:
      return {"img_zx", {-30, -20}};
    case 8:
      return {"img_zs", {-32, -15}};
  }
  return {"img_ys", {-30, -15}};
}

}  // namespace

void TanagerCharacterView::show(const std::string& clip, int direction) {
  constexpr Point FOOT{110, 105};
  constexpr float RATE = 20;
  // Directions 2 and 8 share a clip and differ only in mirroring, so the direction has to be part
  // of the key.
  std::string looks = clip + std::to_string(direction);
  if (looks == looks_) return;  // he doesn't stumble between two steps
  looks_ = std::move(looks);
  removeChildren();
  addEffect(*this, movie(clip), RATE).pivot(FOOT.x, FOOT.y);
  // The clip's pivot at the feet lies on this node's origin, so mirroring turns him on the spot.
  scaleX(leadsLeft(direction) ? -1 : 1);
}

XYYBuildView::XYYBuildView(const XYYPointInfo& point, int type, std::function<void()> tapped) {
  constexpr Point FOOT{44, 62};
  name("point" + std::to_string(point.id));
  const Point place = pointOf(point.coords);
  position(place.x, place.y);
  Button& marker = adopt(makeButton("btn_even" + std::to_string(type), PACK));
  // Shifted by the foot, so that the node's own position stays the point on the map, which
  // reveal() reads back.
  marker.position(-FOOT.x, -FOOT.y);
  onTap(*this, [tapped = std::move(tapped)](Touch&) { tapped(); });  // the arrow too
  touchable(false);
}

void XYYBuildView::invite(bool invites) {
  constexpr Point ABOVE{0, -92};
  touchable(invites);
  if (invites == bool(arrow_)) return;
  // arrow_ isn't reset here: the test above relies on it reading as empty once the arrow is
  // removed.
  if (arrow_) return arrow_->remove();
  arrow_ = addEffect(*this, movie(ARROW), stage().clock(), ABOVE);
}

std::vector<std::string> XYYMapScene::pictures() {
  std::vector<std::string> names = {movie(ARROW)};
  // Two directions do for all of them: 2 and 8 share one pair of clips, the rest share the other.
  for (const int direction : {2, 4})
    for (const std::string& clip : {getAvatarName(direction), getAvatarDJName(direction)})
      names.push_back(movie(clip));
  if (const XYYMapInfo* map = model<XiaoYaoYouModel>().nowMap()) names.push_back(landOf(*map));
  return names;
}

// Needs a model for which isWhole() holds, since the map and the event of each point but the start
// are used without a test for null. The base class is built before game_, so its size comes from
// model() directly.
XYYMapScene::XYYMapScene(const std::function<void(int point)>& tapped)
    : DragScrollSprite(sizeOf(*model<XiaoYaoYouModel>().nowMap())) {
  const XYYMapInfo& map = *game_.nowMap();
  // Goes to place 0, beneath the markers, the way and the figure, which the member initialisers
  // have added already.
  adopt(std::make_unique<Image>(pictureOf(landOf(map))), 0).size(sizeOf(map).width, sizeOf(map).height);
  std::vector<const XYYPointInfo*> places;
  for (const auto& [id, point] : map.points)
    if (id != map.startPoint) places.push_back(&point);
  std::ranges::stable_sort(places, {}, [](const XYYPointInfo* point) { return point->coords[1]; });
  for (const XYYPointInfo* place : places) {
    const int id = place->id, type = game_.getMapOneEvent(map.id, id)->type;
    points_[id] = &marks_.add<XYYBuildView>(*place, type, [tapped, id] { tapped(id); });
  }
  way_.touchable(false);
  stand();
}

void XYYMapScene::stand() {
  way_.removeChildren();
  const std::vector<int> next = game_.getNextAllRoutePoint();
  figure_.stand(next.empty() ? UP_RIGHT : game_.getAvatarDirection(game_.nowPoint, next.front()));
  const XYYPointInfo* point = game_.getPoint(game_.nowMapId, game_.nowPoint);
  // At an unknown point he has turned, but keeps his old position.
  if (!point) return;
  const Point place = pointOf(point->coords) + beside(point->id);
  figure_.position(place.x, place.y);
}

Point XYYMapScene::beside(int point) const {
  if (!points_.contains(point)) return {};
  // One way leading left into the point is enough to put him on its right: for a marker at (400,
  // 300) he stands at (436, 314), otherwise at (364, 314). Points without a way to it report
  // direction 2 and so don't count.
  const bool comesFromRight = std::ranges::any_of(game_.nowMap()->points, [&](const auto& before) {
    return leadsLeft(game_.getAvatarDirection(before.first, point));
  });
  return {comesFromRight ? 36.f : -36.f, 14};
}

void XYYMapScene::pointAt(const std::set<int>& points) {
  for (const auto& [id, mark] : points_) mark->invite(points.contains(id));
}

void XYYMapScene::reveal(const std::set<int>& points, const std::vector<Rect>& covered) {
  constexpr Rect LOOKS{-34, -98, 68, 116};  // with its arrow
  std::vector<Rect> markers;
  for (const int id : points)
    if (const auto marker = points_.find(id); marker != points_.end()) {
      // A marker at (400, 300) takes x 366 to 434 and y 202 to 318. The start has no marker and is
      // passed over.
      const Point at = marker->second->position();
      markers.push_back({at.x + LOOKS.x, at.y + LOOKS.y, LOOKS.width, LOOKS.height});
    }
  const Point best = cornerToSee(markers, covered, corner());
  if (!(best == corner())) glideTo(best, 600ms);
}

void XYYMapScene::follow() { glideTo(cornerAt(figure_.position())); }

// He is seen a little below the middle of the screen.
Point XYYMapScene::cornerAt(Point place) {
  constexpr float LOWER = 40;
  return place - Point{stage().width() / 2, stage().height() / 2 + LOWER};
}

Sequence XYYMapScene::walk() {
  constexpr auto STEP = 750ms;
  // Copied before the first wait, because news of the arrival clears runRoute, perhaps while he is
  // still walking.
  const std::vector<XYYLineVo> way = game_.getNextAllRouteLine();
  const Point aside = way.empty() ? Point() : beside(game_.runRoute.back());
  for (const XYYLineVo& line : way) addMark(line);
  for (const XYYLineVo& line : way) {
    figure_.run(line.direction);
    // Measured from where he really is, which may be beside a point rather than on it. The last
    // step ends with the offset that stand() uses too, so he doesn't jump afterwards.
    const Point from = figure_.position();
    const Point step = pointOf(line.endPoint) + (&line == &way.back() ? aside : Point()) - from;
    co_await over(
        tween(*this, STEP).number(0, 1, [this, from, step](float part) { put(from + step * part); }));
  }
  figure_.stand(way.empty() ? UP_RIGHT : way.back().direction);
}

// The map moves by whole pixels, and so he must.
void XYYMapScene::put(Point place) {
  figure_.position(std::trunc(place.x), std::trunc(place.y));
  moveTo(cornerAt(figure_.position()));
}

void XYYMapScene::addMark(const XYYLineVo& line) {
  const Mark mark = markOf(line.direction);
  // From (100, 200) to (200, 100) in direction 2 the middle is (150, 150), and the mark goes to
  // (120, 135).
  const Point place = pointOf(line.averagePoint) + mark.offset;
  way_.adopt(makePicture(mark.picture, PACK)).position(place.x, place.y);
}
