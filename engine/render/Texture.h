#pragma once

#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Geometry.h"

// Pixels on the graphics side, freed soon after the last one who draws them has let go.
class Texture {
 public:
  // Colours are RGBA, one byte each, already multiplied by alpha. A mask has one byte a pixel, and is drawn
  // white.
  enum class Kind { Colours, Mask };
  Texture(int width, int height, const uint8_t* pixels, float scale = 1, Kind kind = Kind::Colours);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  void update(int x, int y, int width, int height, const uint8_t* pixels);

  int width() const { return width_; }
  int height() const { return height_; }
  float scale() const { return scale_; }  // pixels to one logical unit
  void scale(float scale) { scale_ = scale; }
  unsigned id() const { return id_; }

  // A picture too tall for one texture goes on in another. Both hold the rows on either side of the seam, so
  // that it does not show.
  static constexpr int SHARED_ROWS = 2;
  void goOnIn(std::shared_ptr<const Texture> below) { below_ = std::move(below); }
  const std::shared_ptr<const Texture>& below() const { return below_; }
  int wholeHeight() const { return below_ ? height_ - SHARED_ROWS + below_->wholeHeight() : height_; }

 private:
  int width_, height_;
  float scale_;
  Kind kind_;
  unsigned id_ = 0;
  std::shared_ptr<const Texture> below_;
};

// Gives the memory of unused textures back, until then: for all that a screen was drawn from it takes longer
// than a step.
void freeTextures(std::chrono::steady_clock::time_point enough);
void forgetTextures();  // the graphics side that they lay on has gone, and they with it

// What becomes of a picture's colours when it is drawn: one painting serves a button in all its states.
enum class Tone : uint8_t { AsPainted, Down, Hover, Disabled };

// A texture, or a part of it, as it is drawn. Cheap to copy; a copy holds its share of the texture.
struct Picture {
  std::shared_ptr<const Texture> texture;
  Rect area;     // in pixels of the texture
  Point offset;  // logical: where the area lies in the untrimmed picture
  Size size;     // logical, untrimmed
  Tone tone = Tone::AsPainted;
  bool isOpaque = false;  // nothing shines through; false also where its pack doesn't say

  Picture() = default;
  explicit Picture(std::shared_ptr<const Texture> whole);
  explicit operator bool() const { return texture != nullptr; }

  // A part of the untrimmed picture, in logical units.
  Picture part(Rect logical) const;
};

// A picture may lie in several textures, one below the other. Whoever draws a part of it holds them all.
struct TextureStrip {
  int top = 0;  // in pixels of the picture
  std::shared_ptr<Texture> texture;
};
using TextureStrips = std::vector<TextureStrip>;

// The middles of parts that are drawn as nine slices, in logical units, by name.
using Grids = std::map<std::string, Rect, std::less<>>;
Grids readGrids(std::string_view xml);

// Pictures by name, from one pack. Its description gives the frames and the textures' scale.
class Atlas {
 public:
  // Null, and a line in the trace, when either is no use. The grids are a text of their own, or none.
  static std::shared_ptr<const Atlas> read(std::string_view xml, std::shared_ptr<const TextureStrips> strips,
                                           std::string_view grids = "");

  // The rows between whose frames its picture may be cut into strips, from the top.
  static std::vector<int> cuts(std::string_view xml);

  void put(const std::string& name, Picture picture) { pictures_[name] = std::move(picture); }

  // The frames of one part, in order: its name plus exactly four digits, or, when there are none,
  // all that begin with its name.
  std::vector<Picture> frames(std::string_view part) const;
  Picture frame(std::string_view part) const;  // the first one, or none
  std::vector<std::string> names(std::string_view beginning = "") const;

  std::optional<Rect> grid(std::string_view part) const;

 private:
  std::map<std::string, Picture, std::less<>> pictures_;
  Grids grids_;
};

// "x,y,width,height", as layouts and packs write the middle of a nine-slice picture; nothing for anything
// else.
std::optional<Rect> readGrid(const char* text);
