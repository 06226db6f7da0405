#pragma once

#include <atomic>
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
  std::string look = {};   // "down", "hover" or "disabled": the game changes the colours when it draws it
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

// The same for several threads: each paints whatever frame is next, and the last one puts them together.
class Commission {
 public:
  struct Painted {
    Box full;   // the whole frame
    Box inked;  // what is left of it without its transparent border
    Bitmap picture;
    bool isOpaque = false;
    std::size_t same;  // the first frame that looks like this one
  };

  Commission(const Pack& pack, std::filesystem::path path);

  std::size_t frames() const { return painted.size(); }
  bool paint(std::size_t frame);  // true when with it the pack is written; throws once for a pack

 private:
  void findTwins();
  void assemble();

  const Pack& pack;
  std::filesystem::path path;
  std::vector<Painted> painted;
  std::atomic<std::size_t> left;
  std::atomic<bool> isSpoilt = false;
};
