/*
 * Draws a plain rectangle with an edge for controls without pictures.
 */
#pragma once

#include "engine/controls/Control.h"

// What controls look like until they are given pictures.

inline constexpr Color PLATE = 0x5A4632, PLATE_LIT = 0x7A6046, PLATE_PRESSED = 0x3C2E20, PLATE_OFF = 0x4A4A4A;
inline constexpr Color PLATE_EDGE = 0xC8A060;

inline void drawPlate(Painter& painter, const Look& look, const Rect& area, Color color) {
  // The edge is what the second fill leaves uncovered, one unit on each side, so the order
  // matters.
  painter.fill(look, area, PLATE_EDGE);
  painter.fill(look, {area.x + 1, area.y + 1, area.width - 2, area.height - 2}, color);
}

class Plate : public Control {
 public:
  Plate(float width, float height) { resize({width, height}); }

 protected:
  void draw(Painter& painter, const Look& look) override { drawPlate(painter, look, *area(), PLATE); }
};
