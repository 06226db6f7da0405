#pragma once

#include <array>

// What a program makes of a picture's colours.
struct Coloring {
  float gain = 1;
  float light = 0;  // added to every channel
  float grey = 0;   // 1 takes the colours away
};

// Towards the edges of an area, pictures fade.
struct Fading {
  std::array<float, 4> whole{};  // inside they are seen in full: left, top, right, bottom
  std::array<float, 4> loss{};   // with each unit beyond

  bool operator==(const Fading&) const = default;
};

// A program of the graphics card that colours quads. Its vertices are those of the painter.
class Shader {
 public:
  enum Kind {
    Plain,  // one colour for each quad
    Rich    // a colour for each corner, coloring, and fading
  };
  explicit Shader(Kind kind);
  ~Shader();
  Shader(const Shader&) = delete;
  Shader& operator=(const Shader&) = delete;

  // The stage's scale and shift to the card's space, from −1 to 1.
  void use(const std::array<float, 4>& stage, const Coloring& coloring, const Fading& fading) const;

 private:
  unsigned program_;
  int stage_, coloring_, whole_, loss_;
};
