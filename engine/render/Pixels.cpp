#include "engine/render/Pixels.h"

#include <SDL_image.h>

namespace {

// The first byte counts most.
float numberAt(std::string_view file, size_t at, size_t bytes) {
  uint32_t number = 0;
  for (const char byte : file.substr(at, bytes)) number = number << 8 | static_cast<uint8_t>(byte);
  return static_cast<float>(number);
}

std::optional<Size> sizeOfPng(std::string_view file) {
  constexpr std::string_view BEGIN{"\x89PNG\r\n\x1A\n\0\0\0\rIHDR", 16};
  if (file.size() < 24 || !file.starts_with(BEGIN)) return {};
  return Size{numberAt(file, 16, 4), numberAt(file, 20, 4)};
}

// Its segments follow each other up to the one that describes the picture. What a decoder might read in
// another way is refused.
std::optional<Size> sizeOfJpg(std::string_view file) {
  if (!file.starts_with("\xFF\xD8")) return {};
  for (size_t at = 2; at + 9 <= file.size() && file[at] == '\xFF';) {
    const auto kind = static_cast<uint8_t>(file[at + 1]);
    if (kind >= 0xC0 && kind <= 0xC2) return Size{numberAt(file, at + 7, 2), numberAt(file, at + 5, 2)};
    const bool isTable = kind == 0xC4 || (kind > 0xDA && kind < 0xFF);
    if (!isTable) return {};
    at += 2 + static_cast<size_t>(numberAt(file, at + 2, 2));
  }
  return {};
}

void multiplyByAlpha(std::span<uint8_t> pixels) {
  for (size_t pixel = 0; pixel < pixels.size(); pixel += 4)
    if (int alpha = pixels[pixel + 3]; alpha != 255)
      for (size_t i = pixel; i < pixel + 3; ++i)
        pixels[i] = static_cast<uint8_t>((pixels[i] * alpha + 127) / 255);
}

}  // namespace

// Many pictures are as large as the screen, so none is copied that is in the right order already.
std::optional<Pixels> decodePicture(std::string_view file, bool isMultiplied) {
  const auto owned = [](SDL_Surface* surface) {
    return std::shared_ptr<SDL_Surface>(surface, SDL_FreeSurface);
  };
  auto surface = owned(IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1));
  if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
    surface = owned(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!surface) return {};
  const std::span bytes(static_cast<uint8_t*>(surface->pixels),  // rows without padding
                        static_cast<size_t>(surface->h) * static_cast<size_t>(surface->pitch));
  if (!isMultiplied) multiplyByAlpha(bytes);
  return Pixels{surface->w, surface->h, bytes, surface};
}

std::optional<Size> sizeInHead(std::string_view file) {
  const auto png = sizeOfPng(file);
  return png ? png : sizeOfJpg(file);
}
