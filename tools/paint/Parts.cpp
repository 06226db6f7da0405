#include "tools/paint/Parts.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "tools/paint/Rows.h"

namespace {

// The filters in the order of a button's frames; a button that is up is painted as it is drawn.
constexpr const char* LOOKS[] = {"down", "", "hover", "disabled"};

int lettersIn(const std::string& text) {
  return std::ranges::count_if(text, [](char byte) { return (byte & 0xc0) != 0x80; });
}

// "colour=jade piece=coin"
void addWishes(Values& values, const Row& row) {
  std::istringstream wishes(row["with"]);
  for (std::string wish; wishes >> wish;) {
    const auto equals = wish.find('=');
    if (equals == std::string::npos) throw std::runtime_error("\"" + wish + "\" lacks its =");
    values[wish.substr(0, equals)] = wish.substr(equals + 1);
  }
}

Values valuesOf(const Row& row, const Drawing& drawing) {
  Values values = drawing.defaults;
  if (!row["caption"].empty()) values["caption"] = row["caption"];
  addWishes(values, row);
  values["width"] = shortNumber(drawing.width);
  values["height"] = shortNumber(drawing.height);
  // The largest letters with which the caption fits.
  const int letters = std::max(1, lettersIn(row["caption"]));
  values["letter"] = shortNumber(std::min(drawing.height * 0.56, (drawing.width - 8) / letters));
  return values;
}

void addFrames(Pack& pack, const std::string& part, const Drawing& drawing, const Drawings& drawings,
               const Values& values) {
  const auto add = [&](int number, const Drawing& look) {
    pack.frames.push_back(
        {frameName(part, number), drawings.document(look, values), look.width, look.height});
  };
  if (!part.starts_with("btn_")) return add(0, drawing);
  for (int i = 0; i < 4; ++i) {
    Drawing look = drawing;
    if (*LOOKS[i]) look.svg = "<g filter=\"url(#" + std::string(LOOKS[i]) + ")\">" + drawing.svg + "</g>";
    add(i, look);
  }
}

void addPart(Packs& packs, const Drawings& drawings, const Row& row) {
  const std::string &packName = row["pack"], &part = row["part"], &pattern = row["template"];
  Drawing drawing = drawings.read(pattern.empty() ? packName + "/" + part : "templates/" + pattern);
  drawing.width = row.number("width", drawing.width);
  drawing.height = row.number("height", drawing.height);
  Pack& pack = packs["uiRes/" + packName];
  addFrames(pack, part, drawing, drawings, valuesOf(row, drawing));
  if (!row["grid"].empty()) pack.grids[part] = row["grid"];
}

}  // namespace

void addParts(Packs& packs, const Drawings& drawings, const std::filesystem::path& table) {
  for (const Row& row : readRows(table)) try {
      addPart(packs, drawings, row);
    } catch (const std::exception& error) {
      throw std::runtime_error(row.where() + ", " + row["part"] + ": " + error.what());
    }
}
