/*
 * Draws a picture as a grid of three columns by three rows. The fit methods store the wanted size
 * and ask for a new picture; draw() then derives the strips afresh, and each crossing of a row
 * with a column becomes one part to paint.
 */
#include "engine/scene/NineSlice.h"

#include <array>

namespace {

// A column or a row: a stretch of the picture, and the room it is drawn in.
struct Strip {
  float from, length;
  float at, room;
};
using Strips = std::array<Strip, 3>;

// With a picture of 100, its middle from 20 to 80 and a room of 20, both edges of 20 are halved to
// 10 and the middle gets 0.
Strips stretched(float whole, float from, float length, float room, bool squeezeEdges) {
  float first = from, last = whole - from - length;
  if (squeezeEdges && first + last > room) {
    float fit = room / (first + last);
    first *= fit;
    last *= fit;
  }
  return {{{0, from, 0, first},
           {from, length, first, room - first - last},
           {from + length, whole - from - length, room - last, last}}};
}

// The left end is served first. With the same picture, a room of 50 gives 20, 10 and 20; a room of
// 10 gives 10, 0 and 0.
Strips cutOff(float whole, float from, float length, float room, bool cutMiddle) {
  float left = std::min(from, room);
  float right = std::min(whole - from - length, room - left);
  float middle = room - left - right;
  return {{{0, left, 0, left},
           {from, cutMiddle ? std::min(length, middle) : length, left, middle},
           {from + length, whole - from - length, room - right, right}}};
}

}  // namespace

NineSlice::NineSlice(Picture picture, const Rect& middle)
    : Image(std::move(picture)), middle_(middle), size_(this->picture().size) {}

void NineSlice::fixEdges(float middleMaskThreshold) {
  edgesFixed_ = true;
  middleMaskThreshold_ = middleMaskThreshold;
  redraw();
}

void NineSlice::fitWidth(float width) {
  size_.width = std::max(0.f, width);
  redraw();
}

void NineSlice::fitHeight(float height) {
  size_.height = std::max(0.f, height);
  redraw();
}

void NineSlice::draw(Painter& painter, const Look& look) {
  Size whole = picture().size;
  bool cutMiddle = middleMaskThreshold_ == 0 || middleMaskThreshold_ > size_.width;
  Strips columns = edgesFixed_ ? cutOff(whole.width, middle_.x, middle_.width, size_.width, cutMiddle)
                               : stretched(whole.width, middle_.x, middle_.width, size_.width, true);
  for (const Strip& row : stretched(whole.height, middle_.y, middle_.height, size_.height, !edgesFixed_))
    for (const Strip& column : columns) {
      // Rows that may not squeeze their edges can leave the middle a negative room.
      if (row.room <= 0 || column.room <= 0) continue;
      painter.picture(look, picture().part({column.from, row.from, column.length, row.length}),
                      {column.at, row.at, column.room, row.room});
    }
}
