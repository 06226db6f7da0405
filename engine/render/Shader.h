#pragma once

#include <array>

// A program of the graphics card that colours quads. Its vertices are those of the painter.
class Shader {
 public:
  enum Kind {
    Plain,  // one colour for each quad
    Rich    // a colour for each corner, and light
  };
  explicit Shader(Kind kind);
  ~Shader();
  Shader(const Shader&) = delete;
  Shader& operator=(const Shader&) = delete;

  // The stage's scale and shift to the card's space, from −1 to 1.
  void use(const std::array<float, 4>& stage, float light) const;

 private:
  unsigned program_;
  int stage_, light_;
};
