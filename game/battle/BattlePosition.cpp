#include "game/battle/BattlePosition.h"

#include <array>
#include <map>
#include <pugixml.hpp>
#include <string>

#include "engine/platform/Files.h"
#include "game/core/Cell.h"

namespace {

std::map<std::string, Point> readPositions() {
  std::map<std::string, Point> positions;
  pugi::xml_document document;
  const std::string xml = readFile("config/battlePosition.xml").value_or("");
  document.load_buffer(xml.data(), xml.size());
  for (pugi::xml_node seat : document.child("Bposition").children("text")) {
    const std::array<int, 2> place = Cell(seat.text().get());
    positions[seat.attribute("id").value()] = {static_cast<float>(place[0]), static_cast<float>(place[1])};
  }
  return positions;
}

}  // namespace

Point battlePosition(int camp, int seat) {
  static const auto positions = readPositions();
  return positions.at((camp == 1 ? "A_BM_" : "B_ZM_") + std::to_string(seat));
}
