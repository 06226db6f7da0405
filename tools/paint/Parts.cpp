/*
 * Turns the lines of the parts tables into frames inside packs. addParts() hands each line to
 * addPart(), which reads the drawing, settles its size and finds the pack through packFor().
 * valuesOf() gathers what the drawing is filled with, and addFrames() appends one frame, or four
 * for a button, to whatever the pack already holds.
 */
#include "tools/paint/Parts.h"

#include <algorithm>
#include <set>
#include <stdexcept>

#include "tools/paint/Rows.h"

namespace {

// In the order of a button's frames; a button that is up is shown as it is painted.
constexpr const char* LOOKS[] = {"down", "", "hover", "disabled"};

// In UTF-8 each byte of a letter after its first has the form 10xxxxxx, so counting the others
// counts letters: three bytes of one Chinese letter make 1.
int lettersIn(const std::string& text) {
  return std::ranges::count_if(text, [](char byte) { return (byte & 0xc0) != 0x80; });
}

// merge() and insert() keep what is already there, so the line's own values beat the figure's
// looks, and those beat the drawing's defaults. Size and letter are assigned, and replace what the
// column "with" says of them.
Values valuesOf(const Row& row, const Drawing& drawing, const Cast& cast) {
  Values values = readValues(row["with"]);
  if (!row["caption"].empty()) values["caption"] = row["caption"];
  values["width"] = shortNumber(drawing.width);
  values["height"] = shortNumber(drawing.height);
  // The largest letters with which the caption fits.
  const int letters = std::max(1, lettersIn(row["caption"]));
  const double margin = std::min(8.0, drawing.width * 0.15);
  // At 100 by 40 the margin is 8: four letters would allow 92 / 4 = 23, so the height decides with
  // 22.4; five letters get 92 / 5 = 18.4.
  values["letter"] = shortNumber(std::min(drawing.height * 0.56, (drawing.width - margin) / letters));
  if (const auto figure = values.find("figure"); figure != values.end())
    values.merge(cast.looks(std::string(figure->second)));
  values.insert(drawing.defaults.begin(), drawing.defaults.end());
  return values;
}

void addFrames(Pack& pack, const std::string& part, bool button, const Drawing& drawing,
               const Drawings& drawings, const Values& values) {
  const auto add = [&](int number, const Drawing& painted) -> Frame& {
    return pack.frames.emplace_back(frameName(part, number), drawings.document(painted, values),
                                    painted.width, painted.height);
  };
  if (!button) {
    add(0, drawing);
    return;
  }
  for (int i = 0; i < 4; ++i) {
    // A value named after a look takes its place: the frame's look stays unset, and the value,
    // unless empty, names the filter put around the drawing.
    const auto own = values.find(LOOKS[i]);  // disabled="chosen" on a tab: only the open one can't be tapped
    if (own == values.end()) {
      add(i, drawing).look = LOOKS[i];
      continue;
    }
    Drawing filtered = drawing;
    if (!own->second.empty())
      filtered.svg = "<g filter=\"url(#" + own->second + ")\">" + drawing.svg + "</g>";
    add(i, filtered);
  }
}

void addPart(Packs& packs, const Drawings& drawings, const Cast& cast, const Row& row) {
  const std::string &packName = row["pack"], &part = row["part"], &pattern = row["template"];
  Drawing drawing = drawings.read(pattern.empty() ? packName + "/" + part : "templates/" + pattern);
  drawing.width = row.number("width", drawing.width);
  drawing.height = row.number("height", drawing.height);
  const bool picture = packName.starts_with("img/");  // a picture of a button is no button
  Pack& pack = packFor(packs, picture ? packName : "uiRes/" + packName, part);
  if (packName == "img/web/") pack.scale = 1;  // whoever loads them by an address shows each pixel
  addFrames(pack, part, part.starts_with("btn_") && !picture, drawing, drawings,
            valuesOf(row, drawing, cast));
  if (!row["grid"].empty()) pack.grids[part] = row["grid"];
}

}  // namespace

// With the part "sun", "img/web/" leads to "img/web/sun.png", while a name without the slash is
// one pack for all its parts. A pack that isn't there yet is created.
Pack& packFor(Packs& packs, const std::string& name, const std::string& part) {
  return packs[name.ends_with('/') ? name + part + ".png" : name];
}

void addParts(Packs& packs, const Drawings& drawings, const Cast& cast, const std::filesystem::path& folder) {
  const std::filesystem::directory_iterator files(folder);
  const std::set<std::filesystem::path> tables(begin(files), end(files));  // always in the same order
  for (const auto& table : tables)
    for (const Row& row : readRows(table)) try {
        addPart(packs, drawings, cast, row);
      } catch (const std::exception& error) {
        throw std::runtime_error(row.where() + ", " + row["part"] + ": " + error.what());
      }
}
