#pragma once

#include <filesystem>
#include <string>

#include "tools/paint/Fill.h"

// One picture to paint: a piece of SVG and its size in logical units.
struct Drawing {
  std::string svg;
  double width = 0, height = 0;
  Values defaults;   // what its places hold when a table says nothing: the attributes of its root
  double bleed = 0;  // painted beyond each side and cut off: filters see no edge where the picture ends
};

// All that assets/art has drawn. A drawing is an SVG file; gradients, filters and pieces that several
// drawings share lie in assets/art/shared and are found by their id.
class Drawings {
 public:
  explicit Drawings(const std::filesystem::path& folder);

  // A drawing by its path below assets/art, without ".svg", sized by its viewBox.
  Drawing read(const std::string& name) const;
  const std::string& shared(const std::string& id) const;  // a piece, its places still open

  // A whole document: the places filled, and with it each shared piece that it uses.
  std::string document(const Drawing& drawing, const Values& values) const;

 private:
  void addUsed(const std::string& svg, const Values& values, Values& used) const;

  std::filesystem::path folder;
  Values pieces;
};
