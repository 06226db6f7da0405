/*
 * Loads drawings and joins them with shared pieces into whole SVG documents. The constructor
 * collects the pieces as text with their places still open, read() takes one drawing from its
 * file, and document() fills it and adds what it refers to, directly or through other pieces.
 * Nothing changes after construction, so the threads that paint figures can use one object
 * together.
 */
#include "tools/paint/Drawings.h"

#include <algorithm>
#include <cstdio>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

#include "tools/paint/Rows.h"

namespace {

std::string print(const pugi::xml_node& node) {
  std::ostringstream text;
  node.print(text, "", pugi::format_raw);
  return text.str();
}

// The node belongs to the document, which the caller must keep alive while using it.
pugi::xml_node root(pugi::xml_document& document, const std::filesystem::path& file) {
  // Text of nothing but spaces is dropped by default, yet it can separate words in a caption.
  const auto read = document.load_file(file.c_str(), pugi::parse_default | pugi::parse_ws_pcdata);
  if (!read) throw std::runtime_error(file.string() + ": " + read.description());
  return document.document_element();
}

bool isIdLetter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '-' || c == '_'; }

// "#abc" may be a colour; behind these it is the id of something drawn.
bool isReference(const std::string& svg, std::size_t hash) {
  const std::string_view before(svg.data(), hash);
  return before.ends_with("url(") || before.ends_with("href=\"");
}

}  // namespace

Drawings::Drawings(const std::filesystem::path& folder) : folder(folder) {
  for (const auto& file : std::filesystem::directory_iterator(folder / "shared")) {
    if (file.path().extension() != ".svg") continue;
    pugi::xml_document document;
    // Pieces without an id are passed over, as nothing could refer to them; an id must be unique
    // across the whole folder.
    for (pugi::xml_node piece : root(document, file.path()).children())
      if (piece.attribute("id") && !pieces.emplace(piece.attribute("id").value(), print(piece)).second)
        throw std::runtime_error(file.path().string() + ": a second \"" + piece.attribute("id").value() +
                                 "\"");
  }
}

Drawing Drawings::read(const std::string& name) const {
  const auto file = folder / (name + ".svg");
  pugi::xml_document document;
  const pugi::xml_node svg = root(document, file);
  Drawing drawing;
  for (pugi::xml_node child : svg.children()) drawing.svg += print(child);
  for (pugi::xml_attribute value : svg.attributes()) drawing.defaults[value.name()] = value.value();
  // Comes after the attributes, so a root with its own ink keeps it.
  drawing.defaults.insert({"ink", "1"});  // how thick outlines are
  // The first two numbers are skipped: "0 0 120 80" gives 120 by 80, and document() sets the
  // corner itself.
  std::sscanf(svg.attribute("viewBox").value(), "%*f %*f %lf %lf", &drawing.width, &drawing.height);
  drawing.bleed = svg.attribute("bleed").as_double();
  return drawing;
}

const std::string& Drawings::shared(const std::string& id) const {
  const auto piece = pieces.find(id);
  if (piece == pieces.end()) throw std::runtime_error("nobody drew #" + id);
  return piece->second;
}

std::string Drawings::document(const Drawing& drawing, const Values& values) const {
  // Filled before the search for ids, because a value may be the name of a piece.
  const std::string svg = fill(drawing.svg, values);
  Values used;
  addUsed(svg, values, used);
  // Subtracting from 0 prints "0" without bleed, where a negated zero would print "-0". With a
  // bleed of 5, a width of 100 becomes 110, starting at -5.
  const std::string corner = shortNumber(0 - drawing.bleed);
  std::string whole = R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" )"
                      R"(font-family="WenQuanYi Micro Hei" viewBox=")" +
                      corner + " " + corner + " " + shortNumber(drawing.width + 2 * drawing.bleed) + " " +
                      shortNumber(drawing.height + 2 * drawing.bleed) + "\"><defs>";
  for (const auto& [id, piece] : used) whole += piece;
  return whole + "</defs>" + svg + "</svg>";
}

void Drawings::addUsed(const std::string& svg, const Values& values, Values& used) const {
  for (auto at = svg.find('#'); at != std::string::npos; at = svg.find('#', at + 1)) {
    const auto end = std::find_if_not(svg.begin() + at + 1, svg.end(), isIdLetter);
    const std::string id(svg.begin() + at + 1, end);
    const auto piece = pieces.find(id);
    // An unknown id may be a colour or something defined in the same text; only a true reference
    // to neither is an error.
    if (piece == pieces.end()) {
      if (isReference(svg, at) && svg.find("id=\"" + id + "\"") == std::string::npos)
        throw std::runtime_error("nobody drew #" + id);
      continue;
    }
    if (used.contains(id)) continue;
    // Entered before going deeper, so pieces that refer to each other do not recurse forever. The
    // reference stays valid, since a map does not move its elements when it grows.
    const std::string& text = used[id] = fill(piece->second, values);
    addUsed(text, values, used);
  }
}
