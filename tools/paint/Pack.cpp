/*
 * Paints a pack's frames, packs them into one sheet and writes where each lies. A Commission lets
 * several threads call paint(), each with its own index; results wait in painted until the last
 * frame is done, and that call writes the files. Frames with the same drawing or the same pixels
 * share one place through "same".
 */
#include "tools/paint/Pack.h"

#include <algorithm>
#include <cmath>
#include <pugixml.hpp>
#include <set>
#include <stdexcept>

#include "tools/paint/Svg.h"

namespace {

using Painted = Commission::Painted;

void paintFrame(const Frame& frame, int scale, bool isTrimmed, Painted& painted) {
  // Sizes are rounded to whole pixels: 40.3 units at scale 2 become 81. The border is trimmed
  // after the light is added, so that its glow isn't cut off.
  const Box full{0, 0, int(std::lround(frame.width * scale)), int(std::lround(frame.height * scale))};
  Bitmap whole = paintSvg(frame.svg, full.width, full.height);
  if (!frame.light.empty()) whole.shine(paintSvg(frame.light, full.width, full.height));
  painted.full = full;
  painted.inked = isTrimmed ? whole.inked() : full;
  painted.picture = whole.cut(painted.inked);
  painted.isOpaque = whole.isOpaque();
}

struct SamePixels {
  using Key = std::pair<int, const std::vector<uint32_t>*>;
  // Compares the pixels, not the pointers. Width goes first, or a picture of 2 by 8 could pass for
  // one of 4 by 4. The pictures must stay in place while a map uses these keys.
  bool operator()(const Key& a, const Key& b) const {
    return a.first != b.first ? a.first < b.first : *a.second < *b.second;
  }
};

// A clip may begin and end with nothing, but what never shows anything has a fault in its drawing.
void refuseInvisible(const Pack& pack, const std::vector<Painted>& painted) {
  constexpr std::size_t DIGITS = 4;
  std::map<std::string, bool> shows;
  for (std::size_t i = 0; i < painted.size(); ++i) {
    const std::string& name = pack.frames[i].name;
    // Without its four digits "flag0003" counts for "flag", and one visible frame is enough for
    // the whole part.
    shows[name.substr(0, name.size() - DIGITS)] |= painted[i].inked.width > 0;
  }
  for (const auto& [part, isSeen] : shows)
    if (!isSeen) throw std::runtime_error(part + " shows nothing");
}

void putWithEdge(Bitmap& sheet, const Bitmap& picture, const Box& place) {
  // Nine copies, shifted by a pixel each way, give the picture a rim of its own border colours.
  // The unshifted one comes last, to lie over the others.
  for (int y : {-1, 1, 0})
    for (int x : {-1, 1, 0}) sheet.put(picture, place.x + x, place.y + y);
}

void describe(pugi::xml_node atlas, const Frame& frame, int scale, const Painted& painted, const Box& place) {
  pugi::xml_node node = atlas.append_child("frame");
  node.append_attribute("name") = frame.name.c_str();
  node.append_attribute("x") = place.x;
  node.append_attribute("y") = place.y;
  node.append_attribute("width") = place.width;
  node.append_attribute("height") = place.height;
  if (!frame.look.empty()) node.append_attribute("look") = frame.look.c_str();
  // A pressed frame sits one unit lower, which is 2 pixels at scale 2. It then no longer fills its
  // box, so it isn't called opaque and needs its offsets even when nothing was trimmed.
  const int sinks = frame.look == "down" ? scale : 0;
  if (painted.isOpaque && !sinks) node.append_attribute("opaque") = true;
  if (painted.inked == painted.full && !sinks) return;
  node.append_attribute("offsetX") = painted.inked.x;
  node.append_attribute("offsetY") = painted.inked.y + sinks;
  node.append_attribute("fullWidth") = painted.full.width;
  node.append_attribute("fullHeight") = painted.full.height;
}

void saveGrids(const Pack& pack, const std::filesystem::path& path) {
  pugi::xml_document document;
  pugi::xml_node rows = document.append_child("grids").append_child("attribute");
  for (const auto& [part, grid] : pack.grids) {
    pugi::xml_node row = rows.append_child("ui");
    row.append_attribute("name") = part.c_str();
    row.append_attribute("scale9") = grid.c_str();
  }
  if (!document.save_file((path.string() + "Base.xml").c_str()))
    throw std::runtime_error("can't write its grids");
}

}  // namespace

std::string frameName(const std::string& part, int number) {
  const std::string digits = std::to_string(number);
  // "flag" and 7 make "flag0007". The number must lie between 0 and 9999.
  return part + std::string(4 - digits.size(), '0') + digits;
}

bool Pack::has(std::string_view part) const {
  for (const Frame& frame : frames)
    if (frame.name.starts_with(part)) return true;
  return false;
}

bool Pack::shines() const {
  return std::ranges::any_of(frames, [](const Frame& frame) { return !frame.light.empty(); });
}

void paint(const Pack& pack, const std::filesystem::path& path) {
  Commission commission(pack, path);
  for (std::size_t i = 0; i < commission.frames(); ++i) commission.paint(i);
}

Commission::Commission(const Pack& pack, std::filesystem::path path)
    : pack(pack), path(std::move(path)), painted(pack.frames.size()), left(pack.frames.size()) {
  std::set<std::string_view> names;
  std::map<std::pair<std::string_view, std::string_view>, std::size_t> drawings;
  for (std::size_t i = 0; i < pack.frames.size(); ++i) {
    const Frame& frame = pack.frames[i];
    if (!names.insert(frame.name).second) throw std::runtime_error(frame.name + " is painted twice");
    // The first frame with the same drawing and light is the one to be painted, so "same" never
    // points forward. The keys only view the pack's strings, and the pack must outlive the
    // Commission.
    painted[i].same = drawings.try_emplace({frame.svg, frame.light}, i).first->second;
  }
}

bool Commission::paint(std::size_t i) {
  if (isSpoilt) return false;
  try {
    if (painted[i].same == i) paintFrame(pack.frames[i], pack.scale, !path.has_extension(), painted[i]);
  } catch (const std::exception& error) {
    // Of several threads that fail, only the first to set the flag throws; the others return
    // quietly.
    if (isSpoilt.exchange(true)) return false;
    throw std::runtime_error(pack.frames[i].name + ": " + error.what());
  }
  // Repeated drawings count too, so each index must be passed once. Exactly one thread brings this
  // to 0, and by then the others have stored their frames. A failed frame never counts down, so a
  // spoilt pack isn't written.
  if (--left > 0) return false;
  if (path.has_extension())
    save(painted.at(0).picture, path);
  else
    assemble();
  return true;
}

void Commission::findTwins() {
  std::map<std::pair<int, const std::vector<uint32_t>*>, std::size_t, SamePixels> seen;
  for (std::size_t i = 0; i < painted.size(); ++i) {
    const std::size_t drawn = painted[i].same;
    if (drawn != i) {
      painted[i].full = painted[drawn].full;
      painted[i].inked = painted[drawn].inked;
      painted[i].isOpaque = painted[drawn].isOpaque;
      // The earlier frame is already resolved, so this leads straight to the final one: if 2
      // repeats 1, and 1 has the pixels of 0, both end at 0.
      painted[i].same = painted[drawn].same;
      continue;
    }
    const Bitmap& picture = painted[i].picture;
    // Only the picture is shared. Each frame keeps its own trimmed box, so equal pictures may sit
    // at different offsets.
    painted[i].same = seen.try_emplace({picture.width, &picture.pixels}, i).first->second;
  }
}

void Commission::assemble() {
  // Must come first: it fills in the boxes of repeated frames, which the next check reads.
  findTwins();
  refuseInvisible(pack, painted);
  std::vector<Box> sizes;
  for (std::size_t i = 0; i < painted.size(); ++i)
    sizes.push_back(painted[i].same == i ? painted[i].inked : Box{});
  const Arrangement arranged = arrange(sizes);

  Bitmap sheet(arranged.width, arranged.height);
  pugi::xml_document document;
  pugi::xml_node atlas = document.append_child("atlas");
  atlas.append_attribute("picture") = (path.filename().string() + ".png").c_str();
  atlas.append_attribute("scale") = pack.scale;
  if (pack.shines()) atlas.append_attribute("colours") = "multiplied";  // by alpha: light has none
  for (std::size_t i = 0; i < painted.size(); ++i) {
    const Box& place = arranged.places[painted[i].same];
    if (painted[i].same == i) putWithEdge(sheet, painted[i].picture, place);
    // Every frame is described, twins too: they share a place but have names, looks and offsets of
    // their own.
    describe(atlas, pack.frames[i], pack.scale, painted[i], place);
  }

  save(sheet, path.string() + ".png", pack.shines());
  if (!document.save_file((path.string() + ".xml").c_str()))
    throw std::runtime_error("can't write its frames");
  if (!pack.grids.empty()) saveGrids(pack, path);
}
