/*
 * Colours names, prices and strength comparisons on labels, choosing by the brightness of the
 * colour asked for.
 */
#include "game/ui/NameColor.h"

#include "game/core/Language.h"

namespace {

constexpr Color EDGE = 0x1C0E07;

uint32_t brightness(Color color) {  // up to 255000
  return (color >> 16 & 0xFF) * 299 + (color >> 8 & 0xFF) * 587 + (color & 0xFF) * 114;
}

// Blue, purple and red are too dark for small letters: they get some white.
Color readable(Color color) {
  const uint32_t red = color >> 16 & 0xFF, green = color >> 8 & 0xFF, blue = color & 0xFF;
  constexpr uint32_t MIDDLE = 140000;
  if (brightness(color) >= MIDDLE) return color;
  // Moves each part two fifths of the way to 255: pure blue, brightness 29070, turns from 0x0000FF
  // into 0x6666FF.
  const auto lit = [](uint32_t part) { return part + (255 - part) * 2 / 5; };
  return lit(red) << 16 | lit(green) << 8 | lit(blue);
}

}  // namespace

void colorName(Label& name, Color color) {
  name.color(readable(color));
  name.outline(EDGE);
}

void colorPrice(Label& price, bool canPay, Color usual) {
  // A usual colour darker than this is taken for ink on paper and set as it is, without outline.
  // LACKING has a brightness of 141717, so readable leaves it unchanged.
  constexpr uint32_t INK = 100000;
  constexpr Color LACKING_ON_PAPER = 0xB3200F;
  if (brightness(usual) < INK)
    price.color(canPay ? usual : LACKING_ON_PAPER);
  else
    colorName(price, canPay ? usual : LACKING);
}

void compareStrength(Label& label, int theirs, int own) {
  label.text(lang("arena_compare", {{"value", theirs}, {"own", own}}));
  label.color(theirs <= own ? 0x88FF64 : 0xFF9070);
}
