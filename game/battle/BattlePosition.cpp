/*
 * Finds a seat's point in a table that is read from the config files on the first call and then
 * kept. Camp 1, seat 3 is looked up as A_BM_3; a seat that no file names makes at throw.
 */
#include "game/battle/BattlePosition.h"

#include <array>
#include <map>
#include <pugixml.hpp>
#include <string>

#include "engine/platform/Files.h"
#include "game/core/Cell.h"

namespace {

// A newer file may leave out seats, which stay where they are.
std::map<std::string, Point> readPositions() {
  std::map<std::string, Point> positions;
  for (const std::string& xml : readEach("config/battlePosition.xml")) {
    pugi::xml_document document;
    document.load_buffer(xml.data(), xml.size());
    for (pugi::xml_node seat : document.child("Bposition").children("text")) {
      const std::array<int, 2> place = Cell(seat.text().get());
      // try_emplace leaves an existing entry alone, so the first file to name a seat wins.
      positions.try_emplace(seat.attribute("id").value(),
                            Point{static_cast<float>(place[0]), static_cast<float>(place[1])});
    }
  }
  return positions;
}

}  // namespace

Point battlePosition(int camp, int seat) {
  static const auto positions = readPositions();
  return positions.at((camp == 1 ? "A_BM_" : "B_ZM_") + std::to_string(seat));
}
