/*
 * Puts pictures on the graphics card and finds them by name in an atlas. Atlas::cuts() gives the
 * rows where a sheet can be divided without cutting a frame; Atlas::read() places each frame of
 * the XML in a strip and derives its logical size. A Picture is only a view: an area of a shared
 * texture and where it lies in the untrimmed picture. Destroying a texture merely queues its
 * number, and freeTextures() deletes what is queued.
 */
#include "engine/render/Texture.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstdio>
#include <pugixml.hpp>

#include "engine/platform/Log.h"

namespace {

// By their numbers. What is freed at the very end of the program still finds the list.
std::vector<unsigned>& unused() {
  // There is no lock, so textures must be destroyed on the thread that frees them.
  static auto& textures = *new std::vector<unsigned>;
  return textures;
}

bool isFrameOf(std::string_view name, std::string_view part) {
  return name.size() == part.size() + 4 && name.starts_with(part) &&
         name.find_first_not_of("0123456789", part.size()) == std::string_view::npos;
}

Tone toneOf(std::string_view look) {
  if (look == "down") return Tone::Down;
  if (look == "hover") return Tone::Hover;
  return look == "disabled" ? Tone::Disabled : Tone::AsPainted;
}

}  // namespace

std::optional<Rect> readGrid(const char* text) {
  Rect grid;
  char more;
  // The extra character catches whatever follows the fourth number: "1,2,3,4" reads four values,
  // "1,2,3,4,5" reads five and is refused.
  if (std::sscanf(text, "%f,%f,%f,%f%c", &grid.x, &grid.y, &grid.width, &grid.height, &more) != 4) return {};
  return grid;
}

Grids readGrids(std::string_view xml) {
  pugi::xml_document document;
  document.load_buffer(xml.data(), xml.size());
  Grids grids;
  for (const auto& row : document.select_nodes("//ui[@scale9]"))
    if (auto grid = readGrid(row.node().attribute("scale9").value()))
      grids[row.node().attribute("name").value()] = *grid;
  return grids;
}

Texture::Texture(int width, int height, const uint8_t* pixels, float scale, Kind kind)
    : width_(width), height_(height), scale_(scale), kind_(kind) {
  glGenTextures(1, &id_);
  glBindTexture(GL_TEXTURE_2D, id_);
  // Rows are packed. With the default of 4, a mask whose width is no multiple of 4 would be read
  // askew; update() relies on this setting too.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  if (kind == Kind::Mask) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width, height, 0, GL_RED, GL_UNSIGNED_BYTE, pixels);
    // A mask answers with its one value in all four channels, so that an ink times it is still
    // multiplied by its alpha.
    for (GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
      glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
  } else {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
  }
  // There are no smaller levels, which the default filter would ask for.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

Texture::~Texture() { unused().push_back(id_); }

// The time is checked before each deletion, so a moment already past frees nothing and the rest
// stays queued.
void freeTextures(std::chrono::steady_clock::time_point enough) {
  while (!unused().empty() && std::chrono::steady_clock::now() < enough) {
    glDeleteTextures(1, &unused().back());
    unused().pop_back();
  }
}

void forgetTextures() { unused().clear(); }

void Texture::update(int x, int y, int width, int height, const uint8_t* pixels) {
  glBindTexture(GL_TEXTURE_2D, id_);
  GLenum format = kind_ == Kind::Mask ? GL_RED : GL_RGBA;
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, format, GL_UNSIGNED_BYTE, pixels);
}

Picture::Picture(std::shared_ptr<const Texture> whole) : texture(std::move(whole)) {
  if (!texture) return;
  area = {0, 0, static_cast<float>(texture->width()), static_cast<float>(texture->wholeHeight())};
  size = {area.width / texture->scale(), area.height / texture->scale()};
}

// Offset 10, scale 2 and an area 80 wide from 100 show the units 10 to 50. Asked for 0 to 30, the
// part sees 10 to 30: an area 40 wide from 100, with offset 10 and size 30.
Picture Picture::part(Rect logical) const {
  Picture part;
  if (!texture) return part;
  float scale = texture->scale();
  Rect whole{offset.x, offset.y, area.width / scale, area.height / scale};
  Rect seen = logical.common(whole);
  part.texture = texture;
  part.area = {area.x + (seen.x - offset.x) * scale, area.y + (seen.y - offset.y) * scale, seen.width * scale,
               seen.height * scale};
  part.offset = {seen.x - logical.x, seen.y - logical.y};
  part.size = {logical.width, logical.height};
  part.tone = tone;
  return part;
}

std::shared_ptr<const Atlas> Atlas::read(std::string_view xml, std::shared_ptr<const TextureStrips> strips,
                                         std::string_view grids) {
  pugi::xml_document document;
  auto parsed = document.load_buffer(xml.data(), xml.size());
  pugi::xml_node root = document.child("atlas");
  if (!strips || !parsed || !root) {
    trace(std::string("not an atlas: ") + (strips ? parsed.description() : "its picture is missing"));
    return nullptr;
  }
  auto atlas = std::make_shared<Atlas>();
  float scale = root.attribute("scale").as_float(1);
  for (const TextureStrip& strip : *strips) strip.texture->scale(scale);
  for (pugi::xml_node frame : root.children("frame")) {
    auto number = [&](const char* name, float missing = 0) {
      return frame.attribute(name).as_float(missing);
    };
    const float y = number("y");
    // The strips must be sorted by their tops. With tops 0, 512 and 1024, a frame at 700 finds
    // 1024, steps back to 512 and lies 188 below that strip's top.
    const auto below = std::ranges::find_if(
        *strips, [y](const TextureStrip& each) { return static_cast<float>(each.top) > y; });
    const TextureStrip& strip = below == strips->begin() ? *below : *std::prev(below);
    Picture picture;
    // Points at one texture but shares ownership of the whole list, so a single picture keeps all
    // strips alive.
    picture.texture = {strips, strip.texture.get()};
    picture.area = {number("x"), y - static_cast<float>(strip.top), number("width"), number("height")};
    picture.offset = {number("offsetX") / scale, number("offsetY") / scale};
    picture.size = {number("fullWidth", picture.area.width) / scale,
                    number("fullHeight", picture.area.height) / scale};
    picture.tone = toneOf(frame.attribute("look").value());
    picture.isOpaque = frame.attribute("opaque").as_bool();
    atlas->put(frame.attribute("name").value(), std::move(picture));
  }
  atlas->grids_ = readGrids(grids);
  return atlas;
}

std::vector<int> Atlas::cuts(std::string_view xml) {
  constexpr int EDGE = 1;  // around each frame, so that no neighbour shines in
  pugi::xml_document document;
  document.load_buffer(xml.data(), xml.size());
  std::vector<std::pair<int, int>> frames;  // from … to
  for (const pugi::xml_node frame : document.child("atlas").children("frame")) {
    const int y = frame.attribute("y").as_int();
    frames.emplace_back(y - EDGE, y + frame.attribute("height").as_int() + EDGE);
  }
  std::ranges::sort(frames);
  std::vector<int> cuts;
  int end = 0;  // of all frames so far
  for (const auto& [top, bottom] : frames) {
    // A frame that begins at or after the end of all before it can start a strip. With the edge, a
    // frame at 0 that is 100 high reaches from −1 to 101 and one at 102 begins at 101, so the cut
    // is at 101.
    if (top >= end && top > 0) cuts.push_back(top);
    end = std::max(end, bottom);
  }
  return cuts;
}

// Names are sorted, so those with the same beginning lie together. Names with exactly four digits
// after the part win: "run" finds "run0000" and leaves out "runner0000", which counts only when
// there is no such name.
std::vector<Picture> Atlas::frames(std::string_view part) const {
  std::vector<Picture> exact, loose;
  for (auto at = pictures_.lower_bound(part); at != pictures_.end() && at->first.starts_with(part); ++at) {
    loose.push_back(at->second);
    if (isFrameOf(at->first, part)) exact.push_back(at->second);
  }
  return exact.empty() ? loose : exact;
}

Picture Atlas::frame(std::string_view part) const {
  auto all = frames(part);
  return all.empty() ? Picture() : all.front();
}

std::optional<Rect> Atlas::grid(std::string_view part) const {
  auto known = grids_.find(part);
  return known == grids_.end() ? std::nullopt : std::optional(known->second);
}

std::vector<std::string> Atlas::names(std::string_view beginning) const {
  std::vector<std::string> names;
  for (auto at = pictures_.lower_bound(beginning); at != pictures_.end() && at->first.starts_with(beginning);
       ++at)
    names.push_back(at->first);
  return names;
}
