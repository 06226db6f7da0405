/*
 * Compares what the game's files name with what the packs hold. unpainted() goes through the
 * layouts, whose pictures are looked up by pack and part, and then through the tables, where any
 * word that ends like a picture counts as one. Both checks append to the same list of lines, which
 * stays empty when nothing is lacking.
 */
#include "tools/paint/Wanted.h"

#include <fstream>
#include <pugixml.hpp>
#include <set>
#include <stdexcept>

namespace {

using Lines = std::vector<std::string>;

// A folder that doesn't exist counts as empty, and folders inside it are not searched.
std::vector<std::filesystem::path> filesIn(const std::filesystem::path& folder, const char* extension) {
  std::vector<std::filesystem::path> files;
  if (!exists(folder)) return files;
  for (const auto& file : std::filesystem::directory_iterator(folder))
    if (file.path().extension() == extension) files.push_back(file);
  return files;
}

// A layout that can't be parsed throws and ends the whole check, instead of adding a line.
void checkLayout(const std::filesystem::path& file, const Packs& packs, Lines& missing) {
  pugi::xml_document document;
  if (const auto read = document.load_file(file.c_str()); !read)
    throw std::runtime_error(file.string() + ": " + read.description());
  for (const auto& found : document.select_nodes("//uis/ui[@textureId != '']")) {
    const std::string id =
        found.node().attribute("textureId").value();  // the pack and a serial: "UIResVip_t4"
    // "UIResVip_t4" gives "UIResVip"; an id without _ is taken whole, since substr() then runs to
    // the end.
    const std::string packName = id.substr(0, id.find('_'));
    const std::string part = found.node().attribute("textureType").value();
    const auto pack = packs.find("uiRes/" + packName);
    if (pack == packs.end() || !pack->second.has(part))
      missing.push_back(file.stem().string() + " shows " + part + ", which " + packName + " lacks");
  }
}

// Pictures are files of their own or lie in the pack of icons, without their extension.
bool isPainted(const std::string& picture, const Packs& packs) {
  for (const char* folder : {"img/", "img/ImageIcon/", "img/ImageFace/", "img/web/"})
    if (packs.contains(folder + picture)) return true;
  // "sword.png" is looked for as the frame "sword0000". This needs a name of at least four
  // characters, and checkTable() passes only longer ones.
  const std::string frame = picture.substr(0, picture.size() - 4) + "0000";
  const auto icons = packs.find("img/ImageIcon");
  return icons != packs.end() && icons->second.has(frame);
}

void checkTable(const std::filesystem::path& file, const Packs& packs, Lines& missing) {
  std::ifstream in(file);
  std::string text{std::istreambuf_iterator<char>(in), {}};
  // A set, so that a picture named in many cells of a table is reported once.
  std::set<std::string> pictures;
  for (std::size_t begin = 0; begin < text.size();) {
    // After the last separator the search finds nothing, and the end of the text closes the word.
    // Two separators in a row give an empty word, which the check of its size drops.
    const auto end = std::min(text.find_first_of("\t\n,;:", begin), text.size());
    const std::string word = text.substr(begin, end - begin);
    if (word.size() > 4 && (word.ends_with(".png") || word.ends_with(".jpg"))) pictures.insert(word);
    begin = end + 1;
  }
  for (const std::string& picture : pictures)
    if (!isPainted(picture, packs))
      missing.push_back(file.stem().string() + " names " + picture + ", which nobody painted");
}

}  // namespace

Lines unpainted(const Packs& packs, const std::filesystem::path& assets) {
  Lines missing;
  for (const auto& layout : filesIn(assets / "ui", ".xml")) checkLayout(layout, packs, missing);
  for (const auto& table : filesIn(assets / "tables", ".tsv")) checkTable(table, packs, missing);
  return missing;
}
