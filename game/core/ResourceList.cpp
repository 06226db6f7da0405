#include <map>
#include <pugixml.hpp>

#include "engine/platform/Log.h"
#include "game/core/Resources.h"
#include "game/core/Split.h"

bool readResourceList(std::string_view xml) {
  static const std::map<std::string_view, ResourceType> types = {{"img", ResourceType::Img},
                                                                 {"pack", ResourceType::Pack},
                                                                 {"txt", ResourceType::Txt},
                                                                 {"bin", ResourceType::Bin}};
  pugi::xml_document document;
  if (!document.load_buffer(xml.data(), xml.size())) return false;
  for (pugi::xml_node row : document.document_element().children()) {
    auto type = types.find(row.attribute("type").value());
    if (type == types.end()) {
      trace(std::string("此资源类型不被支持:") + row.attribute("type").value());
      continue;
    }
    Resource resource{row.attribute("name").value(), type->second, row.attribute("src").value()};
    for (std::string_view group : split(row.attribute("relateList").value(), ','))
      resource.groups.emplace_back(group);
    resource.weight = row.attribute("weight").as_uint();
    addResource(std::move(resource));
  }
  return true;
}
