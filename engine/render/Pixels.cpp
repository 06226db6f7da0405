#include "engine/render/Pixels.h"

#include <SDL_image.h>

namespace {

void multiplyByAlpha(std::vector<uint8_t>& pixels) {
  for (size_t pixel = 0; pixel < pixels.size(); pixel += 4)
    if (int alpha = pixels[pixel + 3]; alpha != 255)
      for (size_t i = pixel; i < pixel + 3; ++i)
        pixels[i] = static_cast<uint8_t>((pixels[i] * alpha + 127) / 255);
}

}  // namespace

std::optional<Pixels> decodePicture(std::string_view file, bool isMultiplied) {
  SDL_Surface* read = IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1);
  SDL_Surface* surface = read ? SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
  SDL_FreeSurface(read);
  if (!surface) return {};
  auto* first = static_cast<uint8_t*>(surface->pixels);
  Pixels pixels{
      surface->w, surface->h, {first, first + surface->h * surface->pitch}};  // rows without padding
  SDL_FreeSurface(surface);
  if (!isMultiplied) multiplyByAlpha(pixels.bytes);
  return pixels;
}
