#include "engine/render/Pixels.h"

#include <SDL_image.h>

namespace {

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
