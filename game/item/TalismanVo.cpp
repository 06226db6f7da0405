/*
 * Finds the table row of a talisman, by the owned item if there is one, and parses the text of its
 * bonuses.
 */
#include "game/item/TalismanVo.h"

#include "game/core/Cell.h"
#include "game/core/Split.h"
#include "game/item/ItemModel.h"

const TalismanInfo* TalismanVo::talismanInfo() const {
  const ItemVo* owned = model<ItemModel>().getItem(signalId);
  return table<TalismanInfo>().find(owned ? owned->itemId : itemId);
}

std::vector<TalismanBonus> readBonuses(std::string_view text) {
  std::vector<TalismanBonus> bonuses;
  for (const std::string_view entry : split(text, ';')) {
    const auto parts = split(entry, ',');
    // Skips what has no value, such as the empty piece after a last semicolon.
    if (parts.size() < 2) continue;
    // One digit for each colour: 213 means 2 purple, 1 orange and 3 blue.
    const int needs = Cell(parts.size() > 3 ? parts[3] : "");
    bonuses.push_back({{Cell(parts[0]), std::string(parts[1])},
                       parts.size() < 3 || int(Cell(parts[2])) != 0,
                       needs / 100,
                       needs / 10 % 10,
                       needs % 10});
  }
  return bonuses;
}
