#include "tools/paint/Bitmap.h"

#include <SDL_image.h>
#include <png.h>

#include <algorithm>
#include <stdexcept>

namespace {

constexpr int JPG_QUALITY = 90;

uint8_t alphaOf(uint32_t pixel) { return pixel >> 24; }

// Files keep colours as they are, not multiplied by alpha.
std::vector<uint8_t> straight(const Bitmap& picture) {
  std::vector<uint8_t> bytes;
  bytes.reserve(picture.pixels.size() * 4);
  for (uint32_t pixel : picture.pixels) {
    const int alpha = alphaOf(pixel);
    for (int shift : {16, 8, 0}) {
      const int colour = pixel >> shift & 0xff;
      bytes.push_back(alpha ? std::min(255, (colour * 255 + alpha / 2) / alpha) : 0);
    }
    bytes.push_back(alpha);
  }
  return bytes;
}

void savePng(const Bitmap& picture, const std::filesystem::path& file) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = picture.width;
  image.height = picture.height;
  image.format = PNG_FORMAT_RGBA;
  image.flags = PNG_IMAGE_FLAG_FAST;
  if (!png_image_write_to_file(&image, file.c_str(), 0, straight(picture).data(), 0, nullptr))
    throw std::runtime_error(file.string() + ": " + image.message);
}

void saveJpg(const Bitmap& picture, const std::filesystem::path& file) {
  auto bytes = straight(picture);
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(bytes.data(), picture.width, picture.height, 32,
                                                            picture.width * 4, SDL_PIXELFORMAT_RGBA32);
  const bool saved = surface && IMG_SaveJPG(surface, file.c_str(), JPG_QUALITY) == 0;
  SDL_FreeSurface(surface);
  if (!saved) throw std::runtime_error(file.string() + ": " + SDL_GetError());
}

}  // namespace

Box Bitmap::inked() const {
  int left = width, right = -1, top = height, bottom = -1;
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x)
      if (alphaOf(row(y)[x])) {
        left = std::min(left, x);
        right = std::max(right, x);
        top = std::min(top, y);
        bottom = y;
      }
  if (right < 0) return {};
  return {left, top, right - left + 1, bottom - top + 1};
}

Bitmap Bitmap::cut(Box box) const {
  Bitmap part(box.width, box.height);
  for (int y = 0; y < box.height; ++y) std::copy_n(row(box.y + y) + box.x, box.width, part.row(y));
  return part;
}

void Bitmap::put(const Bitmap& picture, int x, int y) {
  for (int line = 0; line < picture.height; ++line)
    std::copy_n(picture.row(line), picture.width, row(y + line) + x);
}

void save(const Bitmap& picture, const std::filesystem::path& file) {
  if (file.extension() == ".jpg")
    saveJpg(picture, file);
  else
    savePng(picture, file);
}
