#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "engine/render/Texture.h"

// How everything below a node is drawn: what it got from its parents.
struct Look {
  Matrix place;  // from the node's own space to the screen's logical units
  float alpha = 1;
  Color tint = WHITE;

  Look moved(const Matrix& inner) const { return {place * inner, alpha, tint}; }
};

// Gathers quads and hands them to the graphics card in as few calls as the order allows.
class Painter {
 public:
  Painter();
  ~Painter();

  void begin(int pixelWidth, int pixelHeight, Size logical, Color background = BLACK);
  void end();
  float pixelScale() const { return pixelScale_; }  // pixels to one logical unit

  void picture(const Look& look, const Picture& picture) { this->picture(look, picture, {{}, picture.size}); }
  void picture(const Look& look, const Picture& picture, const Rect& at);  // `at` holds the untrimmed picture
  void fill(const Look& look, const Rect& area, Color color, float alpha = 1);
  void fill(const Look& look, const Rect& area, Color color, const std::array<float, 4>& cornerAlphas);
  void line(const Look& look, Point from, Point to, float thickness, Color color);  // with soft edges

  // Corners in the order left top, right top, left bottom, right bottom. Colours multiplied by alpha.
  struct Vertex {
    float x, y;
    uint16_t u, v;  // 65535 is the texture's far edge
    uint32_t color;
  };
  void quad(const std::shared_ptr<const Texture>& texture, const std::array<Vertex, 4>& corners);

  // Cuts what follows to an area, which must be upright on the screen, until popped.
  void pushClip(const Rect& onScreen);
  void popClip();

  // Adds light to what follows: −1 makes it black, 1 white.
  void brightness(float light);
  float brightness() const { return light_; }

  // What is drawn between these two lands in a texture of that logical size instead of the screen.
  void beginPicture(Size logical);
  Picture endPicture();

 private:
  struct Target;
  void flush();
  void useTarget();
  void useClip();

  std::vector<Vertex> vertices_;
  std::vector<std::shared_ptr<const Texture>> used_;  // alive until drawn
  std::shared_ptr<const Texture> texture_, white_;
  std::vector<Rect> clips_;
  std::vector<Target> targets_;
  float pixelScale_ = 1, light_ = 0;
  unsigned program_ = 0, buffer_ = 0, indices_ = 0, array_ = 0;
  int stageUniform_ = -1, lightUniform_ = -1;
};

uint32_t ink(Color color, float alpha);  // as a vertex wants it
