/*
 * Collects message numbers from two optional XML files and hands them to renumber() in one go.
 * Both files share the set of taken numbers, so a number belongs to the first row that has it.
 */
#include "game/net/MessageNumbers.h"

#include <map>
#include <pugixml.hpp>
#include <set>
#include <string>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "proto/Messages.h"

namespace {

void read(const char* file, std::multimap<std::string, int>& agreed, std::set<int>& taken) {
  const std::string xml = readFile(file).value_or("");
  if (xml.empty()) return;
  pugi::xml_document document;
  if (!document.load_buffer(xml.data(), xml.size())) return trace(std::string(file) + " cannot be read");
  for (pugi::xml_node row : document.child("messages").children("message")) {
    const int id = row.attribute("id").as_int();
    // as_int() gives 0 for a missing or unreadable id, so such a row is skipped and traced like a
    // duplicate.
    if (id && taken.insert(id).second)
      agreed.emplace(row.attribute("name").value(), id);
    else
      trace("重复添加消息映射类型：" + std::to_string(id));
  }
}

}  // namespace

void agreeOnNumbers() {
  std::multimap<std::string, int> agreed;
  std::set<int> taken;
  for (const char* file : {"config/messageClient.xml", "config/messageServer.xml"}) read(file, agreed, taken);
  if (!agreed.empty()) renumber(agreed);
}
