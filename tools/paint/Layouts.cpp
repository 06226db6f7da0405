/*
 * Lists the parts that layout files show but no pack holds, one sentence for each find; a folder
 * that doesn't exist counts as having none.
 */
#include "tools/paint/Layouts.h"

#include <pugixml.hpp>
#include <stdexcept>

std::vector<std::string> unpainted(const Packs& packs, const std::filesystem::path& layouts) {
  std::vector<std::string> missing;
  if (!exists(layouts)) return missing;
  for (const auto& file : std::filesystem::directory_iterator(layouts)) {
    if (file.path().extension() != ".xml") continue;
    pugi::xml_document document;
    if (const auto read = document.load_file(file.path().c_str()); !read)
      throw std::runtime_error(file.path().string() + ": " + read.description());
    for (const auto& found : document.select_nodes("//uis/ui[@textureId != '']")) {
      const std::string id =
          found.node().attribute("textureId").value();  // the pack and a serial: "UIResVip_t4"
      // "UIResVip_t4" becomes "UIResVip" and is looked up as "uiRes/UIResVip"; an id without an
      // underscore is taken whole.
      const std::string packName = id.substr(0, id.find('_'));
      const std::string part = found.node().attribute("textureType").value();
      const auto pack = packs.find("uiRes/" + packName);
      // A part is there when some frame's name begins with it, since frames carry digits behind
      // it.
      if (pack == packs.end() || !pack->second.has(part))
        missing.push_back(file.path().stem().string() + " shows " + part + ", which " + packName + " lacks");
    }
  }
  return missing;
}
