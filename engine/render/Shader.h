#pragma once

#include <array>

// What a program makes of a picture's colours.
struct Coloring {
  float gain = 1;
  float light = 0;  // added to every channel
  float grey = 0;   // 1 takes the colours away
};

// A program of the graphics card that colours quads. Its vertices are those of the painter.
class Shader {
 public:
  enum Kind {
    Plain,  // one colour for each quad
    Rich    // a colour for each corner, and coloring
  };
  explicit Shader(Kind kind);
  ~Shader();
  Shader(const Shader&) = delete;
  Shader& operator=(const Shader&) = delete;

  // The stage's scale and shift to the card's space, from −1 to 1.
  void use(const std::array<float, 4>& stage, const Coloring& coloring) const;

 private:
  unsigned program_;
  int stage_, coloring_;
};
