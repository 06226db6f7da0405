/*
 * Turns an XML list into registrations in three passes: rows go into a local map by name, a
 * picture and a description that belong together are merged into a pack, and what is left goes to
 * addResource(). Nothing is registered before the merge, so the halves of a merged pack don't
 * appear under their own names. False means that the text could not be parsed, and then nothing
 * has been registered.
 */
#include <map>
#include <optional>
#include <pugixml.hpp>

#include "engine/platform/Log.h"
#include "game/core/Resources.h"
#include "game/core/Split.h"

namespace {

std::optional<Resource> read(pugi::xml_node row) {
  static const std::map<std::string_view, ResourceType> types = {{"img", ResourceType::Img},
                                                                 {"pack", ResourceType::Pack},
                                                                 {"txt", ResourceType::Txt},
                                                                 {"bin", ResourceType::Bin}};
  // A row without a type gives an empty text here, which the table doesn't hold, so the row is
  // skipped.
  const auto type = types.find(row.attribute("type").value());
  if (type == types.end()) {
    trace(std::string("此资源类型不被支持:") + row.attribute("type").value());
    return {};
  }
  Resource resource{row.attribute("name").value(), type->second, row.attribute("src").value()};
  for (std::string_view group : split(row.attribute("relateList").value(), ','))
    resource.groups.emplace_back(group);
  resource.weight = row.attribute("weight").as_uint();
  return resource;
}

// A pack may be two rows, for the picture X_png and its description X_xml.
void joinPack(std::map<std::string, Resource>& resources, const std::string& name) {
  const auto picture = resources.find(name + "_png"), description = resources.find(name + "_xml");
  if (picture == resources.end() || description == resources.end()) return;
  if (picture->second.type != ResourceType::Img) return;
  Resource pack = std::move(picture->second);
  pack.name = name;
  pack.type = ResourceType::Pack;
  // A pack's source has no ending, since both files are found from it: uiRes/a.png becomes
  // uiRes/a.
  pack.source = pack.source.substr(0, pack.source.rfind('.'));
  pack.weight += description->second.weight;
  resources.erase(picture);
  resources.erase(description);
  resources.emplace(name, std::move(pack));
}

}  // namespace

bool readResourceList(std::string_view xml) {
  constexpr std::string_view PICTURE = "_png";
  pugi::xml_document document;
  if (!document.load_buffer(xml.data(), xml.size())) return false;
  std::map<std::string, Resource> resources;
  std::vector<std::string> pictures;
  for (pugi::xml_node row : document.document_element().children()) {
    std::optional<Resource> resource = read(row);
    if (!resource) continue;
    const std::string name = resource->name;
    if (name.ends_with(PICTURE)) pictures.push_back(name.substr(0, name.size() - PICTURE.size()));
    // Of two rows with the same name the first stays: emplace() does not overwrite.
    resources.emplace(name, std::move(*resource));
  }
  // Only after all rows, since a description may stand below its picture.
  for (const std::string& name : pictures) joinPack(resources, name);
  for (auto& [name, resource] : resources) addResource(std::move(resource));
  return true;
}
