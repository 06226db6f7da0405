#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "tools/paint/Bitmap.h"

struct Frame {
  std::string name;
  std::string svg;  // a whole document
  double width = 0, height = 0;
  std::string light = {};  // another one, or none: it brightens what lies behind it, as fire does
};

std::string frameName(const std::string& part, int number);  // the part and four digits

// Frames that lie in one picture and are found by name.
struct Pack {
  std::vector<Frame> frames;
  int scale = 2;  // pixels to one unit, so that it is sharp in a window of 1600 x 900
  std::map<std::string, std::string> grids;  // the middle of what is drawn as nine slices, by part

  bool has(std::string_view part) const;
  bool shines() const;
};

// Places for boxes of these sizes in one picture, and the picture's size. Throws when they don't fit into
// what every graphics card takes.
struct Arrangement {
  int width = 0, height = 0;
  std::vector<Box> places;
};
Arrangement arrange(const std::vector<Box>& sizes);

// Writes <path>.png, <path>.xml and, where parts have grids, <path>Base.xml. A path with an extension is a
// single picture.
void paint(const Pack& pack, const std::filesystem::path& path);
