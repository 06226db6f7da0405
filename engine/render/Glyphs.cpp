/*
 * Draws each look of a character once and keeps it on a shared texture page. find() answers from
 * the map or has draw() place the image in the next free spot, row by row. A new pixel scale or a
 * full page starts an empty page and forgets all pictures on the former one.
 */
#include "engine/render/Glyphs.h"

#include <utility>
#include <vector>

#include "engine/render/Font.h"

namespace {

constexpr int PAGE = 2048;

// All that tells one look of a character from another.
uint64_t keyOf(char32_t character, float size, bool bold, float outline) {
  auto sixteenths = [](float length) { return static_cast<uint64_t>(length * 16 + 0.5f); };
  // Bits 0 to 20 hold the character, up to 0x10FFFF, 21 to 41 the size, 42 to 62 the outline, 63
  // bold. Size 20 becomes 320; sizes that round to the same sixteenth share a picture. The pixel
  // scale is left out because a new one empties the map.
  return character | sixteenths(size) << 21 | sixteenths(outline) << 42 | static_cast<uint64_t>(bold) << 63;
}

}  // namespace

const Picture& Glyphs::find(char32_t character, float size, bool bold, float outline, float pixelScale) {
  if (!page_ || page_->scale() != pixelScale) startPage(pixelScale);
  uint64_t key = keyOf(character, size, bold, outline);
  if (auto known = drawn_.find(key); known != drawn_.end()) return known->second;
  Picture picture = draw(character, size, bold, outline);
  // draw() may have emptied the map for a new page, so the entry is made only afterwards. The
  // reference holds until the next page is started. Characters without an image are stored too, as
  // empty pictures, and not tried again.
  return drawn_[key] = std::move(picture);
}

// Whoever still draws from the old page keeps it as long.
void Glyphs::startPage(float pixelScale) {
  page_ = std::make_shared<Texture>(PAGE, PAGE, nullptr, pixelScale, Texture::Kind::Mask);
  drawn_.clear();
  x_ = y_ = rowHeight_ = 0;
}

Picture Glyphs::draw(char32_t character, float size, bool bold, float outline) {
  float scale = page_->scale();
  GlyphImage image = drawGlyph(character, size * scale, bold, outline * scale);
  int width = image.width + 2, height = image.height + 2;  // with a clear border, for when it is drawn turned
  if (image.coverage.empty() || width > PAGE || height > PAGE) return {};

  if (x_ + width > PAGE) {
    x_ = 0;
    // The next row begins below the tallest character of this one.
    y_ += std::exchange(rowHeight_, 0);
  }
  if (y_ + height > PAGE) startPage(scale);

  std::vector<uint8_t> pixels(static_cast<size_t>(width * height));
  for (int y = 0; y < image.height; ++y)
    std::copy_n(&image.coverage[static_cast<size_t>(y * image.width)], image.width,
                &pixels[static_cast<size_t>((y + 1) * width + 1)]);
  page_->update(x_, y_, width, height, pixels.data());

  auto pixel = [](int count) { return static_cast<float>(count); };
  Picture picture(page_);
  picture.area = {pixel(x_), pixel(y_), pixel(width), pixel(height)};
  // One pixel back for the clear border, then into logical units: at scale 2, left 3 and top -20
  // give {1, -10.5}.
  picture.offset = {pixel(image.left - 1) / scale, pixel(image.top - 1) / scale};
  x_ += width;
  rowHeight_ = std::max(rowHeight_, height);
  return picture;
}
