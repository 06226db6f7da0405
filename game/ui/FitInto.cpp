/*
 * Wraps a label to the room's width and takes one off its font size until its height fits or the
 * size is 10 or less.
 */
#include "game/ui/FitInto.h"

#include <cmath>

void fitInto(const Rect& room, Label& words, float size) {
  constexpr float SMALLEST = 10;
  words.width(room.width);
  words.wrap();
  words.fontSize(size);
  while (words.layout().size().height > room.height && size > SMALLEST) words.fontSize(--size);
  words.y(std::round(room.center().y - words.layout().size().height / 2));
}
