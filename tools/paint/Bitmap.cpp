/*
 * Writes pictures to PNG or JPEG files and does the pixel work around them: finding the inked box,
 * cutting, pasting and adding light. Files go through save(), which picks a writer by extension;
 * both writers share straight() to undo the multiplied alpha, unless a PNG is to keep it. The
 * methods index rows directly, so callers keep boxes and positions inside the picture.
 */
#include "tools/paint/Bitmap.h"

#include <SDL_image.h>
#include <png.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace {

constexpr int JPG_QUALITY = 90;

// Files keep colours as they are, not multiplied by alpha.
std::vector<uint8_t> straight(const Bitmap& picture) {
  std::vector<uint8_t> bytes(picture.pixels.size() * 4);
  uint8_t* byte = bytes.data();
  for (const uint32_t pixel : picture.pixels) {
    const uint32_t alpha = pixel >> 24;
    for (const int shift : {16, 8, 0}) {
      // Half of alpha is added to round: 64 at alpha 128 gives (16320 + 64) / 128 = 128. Lit
      // colours can exceed their alpha, hence the cap; alpha 0 writes black and avoids a division
      // by zero.
      const uint32_t colour = pixel >> shift & 0xff;
      *byte++ = uint8_t(alpha ? std::min(255u, (colour * 255 + alpha / 2) / alpha) : 0);
    }
    *byte++ = uint8_t(alpha);
  }
  return bytes;
}

void savePng(const Bitmap& picture, const std::filesystem::path& file, bool isMultiplied) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = picture.width;
  image.height = picture.height;
  // On a little-endian machine a pixel word lies in memory as blue, green, red, alpha, so
  // multiplied pixels go out without a copy; straight() puts red first.
  image.format = isMultiplied ? PNG_FORMAT_BGRA : PNG_FORMAT_RGBA;
  image.flags = PNG_IMAGE_FLAG_FAST;
  const auto bytes = isMultiplied ? std::vector<uint8_t>() : straight(picture);
  const void* pixels = isMultiplied ? static_cast<const void*>(picture.pixels.data()) : bytes.data();
  if (!png_image_write_to_file(&image, file.c_str(), 0, pixels, 0, nullptr))
    throw std::runtime_error(file.string() + ": " + image.message);
}

void saveJpg(const Bitmap& picture, const std::filesystem::path& file) {
  auto bytes = straight(picture);
  // The surface only borrows the bytes, so they must live until it is freed.
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(bytes.data(), picture.width, picture.height, 32,
                                                            picture.width * 4, SDL_PIXELFORMAT_RGBA32);
  const bool saved = surface && IMG_SaveJPG(surface, file.c_str(), JPG_QUALITY) == 0;
  SDL_FreeSurface(surface);
  if (!saved) throw std::runtime_error(file.string() + ": " + SDL_GetError());
}

}  // namespace

Box Bitmap::inked() const {
  const std::vector<uint32_t> blank(width);
  const auto isBlank = [&](int y) {
    return std::memcmp(row(y), blank.data(), width * sizeof(uint32_t)) == 0;
  };
  int top = 0, bottom = height;
  while (top < bottom && isBlank(top)) ++top;
  while (bottom > top && isBlank(bottom - 1)) --bottom;

  // Both sides start inside out and move outwards: ink at 3 and 6 gives left 3 and right 7, one
  // past the ink, so the width is 4.
  int left = width, right = 0;
  for (int y = top; y < bottom; ++y) {  // each row only as far as it can still widen the box
    const auto isInk = [line = row(y)](int x) { return line[x] != 0; };
    for (int x = 0; x < left; ++x)
      if (isInk(x)) left = x;
    for (int x = width; x > right; --x)
      if (isInk(x - 1)) right = x;
  }
  if (top == bottom) return {};
  return {left, top, right - left, bottom - top};
}

bool Bitmap::isOpaque() const {
  return std::ranges::all_of(pixels, [](uint32_t pixel) { return pixel >> 24 == 0xff; });
}

Bitmap Bitmap::cut(Box box) const {
  Bitmap part(box.width, box.height);
  for (int y = 0; y < box.height; ++y) std::copy_n(row(box.y + y) + box.x, box.width, part.row(y));
  return part;
}

// Replaces what was there, transparent pixels included; nothing is blended.
void Bitmap::put(const Bitmap& picture, int x, int y) {
  for (int line = 0; line < picture.height; ++line)
    std::copy_n(picture.row(line), picture.width, row(y + line) + x);
}

// Both pictures must have the same size, as pixels are paired by index.
void Bitmap::shine(const Bitmap& light) {
  constexpr uint32_t COVER = 190;  // of 255: much, so that fire keeps its colour on a bright field
  for (std::size_t i = 0; i < pixels.size(); ++i) {
    const uint32_t mine = pixels[i], added = light.pixels[i];
    if (added == 0) continue;
    const uint32_t alpha = mine >> 24;
    // Light fills only part of the alpha still open: full light over nothing gives 190, over an
    // opaque pixel it stays 255.
    uint32_t sum = (alpha + (255 - alpha) * (added >> 24) / 255 * COVER / 255) << 24;
    for (const int shift : {16, 8, 0})
      sum |= std::min(255u, (mine >> shift & 255) + (added >> shift & 255)) << shift;
    pixels[i] = sum;
  }
}

void save(const Bitmap& picture, const std::filesystem::path& file, bool isMultiplied) {
  if (file.extension() == ".jpg")
    saveJpg(picture, file);
  else
    savePng(picture, file, isMultiplied);
}
