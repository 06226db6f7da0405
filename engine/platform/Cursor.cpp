/*
 * Sets the mouse's cursor by name and keeps each one it has made, so that a picture is read once.
 * A name goes from showCursor() to make(), which picks a system cursor or has read() load the
 * file.
 */
#include "engine/platform/Cursor.h"

#include <SDL_image.h>

#include <map>
#include <memory>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"

namespace {

using SystemCursor = std::unique_ptr<SDL_Cursor, decltype(&SDL_FreeCursor)>;

SDL_Cursor* read(const std::string& file) {
  auto bytes = readFile(file);
  SDL_Surface* picture =
      bytes ? IMG_Load_RW(SDL_RWFromConstMem(bytes->data(), static_cast<int>(bytes->size())), 1) : nullptr;
  SDL_Cursor* cursor = picture ? SDL_CreateColorCursor(picture, 0, 0) : nullptr;
  SDL_FreeSurface(picture);
  if (!cursor) trace("no cursor, the arrow stays: " + file);
  return cursor;
}

SDL_Cursor* make(const std::string& name) {
  if (name.empty()) return SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_ARROW);
  if (name == HAND) return SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND);
  return read(name);
}

}  // namespace

void showCursor(const std::string& name) {
  static std::map<std::string, SystemCursor> made;
  static std::string shown;
  // At first shown is empty, which is the arrow's name, so asking for the arrow then changes
  // nothing.
  if (name == shown) return;
  shown = name;
  auto known = made.find(name);
  // A failed cursor is kept as null, so its file is not tried again and the default stands in
  // below.
  if (known == made.end()) known = made.emplace(name, SystemCursor(make(name), SDL_FreeCursor)).first;
  SDL_SetCursor(known->second ? known->second.get() : SDL_GetDefaultCursor());
}
