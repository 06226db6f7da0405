#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/render/Glyphs.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

// How everything below a node is drawn: what it got from its parents.
struct Look {
  Matrix place;  // from the node's own space to the screen's logical units
  float alpha = 1;
  Color tint = WHITE;

  Look moved(const Matrix& inner) const { return {place * inner, alpha, tint}; }
};

// Gathers quads and hands them to the graphics card in as few calls as their order allows.
class Painter {
 public:
  Painter();
  ~Painter();
  Painter(const Painter&) = delete;
  Painter& operator=(const Painter&) = delete;

  void begin(int pixelWidth, int pixelHeight, Size logical, Color background = BLACK);
  void end();
  float pixelScale() const { return target_.pixelScale; }  // pixels to one logical unit
  Glyphs& glyphs() { return glyphs_; }

  void picture(const Look& look, const Picture& picture) {
    this->picture(look, picture, {0, 0, picture.size.width, picture.size.height});
  }
  void picture(const Look& look, const Picture& picture, const Rect& at);  // `at` holds the untrimmed picture
  void fill(const Look& look, const Rect& area, Color color, float alpha = 1);
  void line(const Look& look, Point from, Point to, float thickness, Color color);  // with soft edges

  // Corners are named in the order left top, right top, left bottom, right bottom.
  void fill(const Look& look, const Rect& area, Color color, const std::array<float, 4>& cornerAlphas);

  struct Vertex {
    float x, y;      // the screen's logical units
    uint16_t u, v;   // eighths of a pixel of the texture
    uint32_t color;  // from ink()
  };
  void quad(const std::shared_ptr<const Texture>& texture, const std::array<Vertex, 4>& corners,
            Tone tone = Tone::AsPainted);

  // Cuts what follows to an area of the screen, until popped. Clips lie within each other. Between the part
  // that is seen in full and the edges, what follows fades.
  void pushClip(const Rect& onScreen, const Rect& whole);
  void popClip();

  // Adds light to every channel of what follows: −1 makes it black, 1 white.
  void light(float light);
  float light() const { return target_.light; }

  // What is drawn between these two lands in a picture of that logical size instead of the screen.
  void beginPicture(Size logical);
  Picture endPicture();

 private:
  struct Cut {
    Rect area;
    Fading fading;
  };
  struct Batch {
    std::shared_ptr<const Texture> texture;
    size_t firstQuad;
    Cut clip;
    float light;
    Tone tone;
    bool graded = false;  // some quad's corners differ in colour
  };
  struct Target {
    unsigned frameBuffer = 0;
    std::shared_ptr<Texture> texture;  // none: the screen
    int pixelWidth = 0, pixelHeight = 0;
    Size logical;
    float pixelScale = 1;
    float light = 0;
    std::vector<Cut> clips;
  };

  void flush();  // draws what was gathered for the current target
  void upload();
  void draw(const Batch& batch, size_t endQuad) const;
  void startBatch(std::shared_ptr<const Texture> texture, Tone tone = Tone::AsPainted);
  void useClip(const Rect& clip) const;
  Cut clip() const;

  std::vector<Vertex> vertices_;
  std::vector<Batch> batches_;
  std::shared_ptr<const Texture> white_;
  Glyphs glyphs_;
  Target target_;
  std::vector<Target> outerTargets_;
  Shader plain_{Shader::Plain}, rich_{Shader::Rich};
  unsigned vertexArray_ = 0, vertexBuffer_ = 0, indexBuffer_ = 0;
  size_t indexedQuads_ = 0;
};

// A colour as a vertex wants it: multiplied by its alpha.
uint32_t ink(Color color, float alpha);
