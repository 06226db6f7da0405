/*
 * Turns enemies into a line-up, answers who fights, and merges told formations into the player's
 * map, announcing what has opened.
 */
#include "game/formation/FormationModel.h"

LineUp Fight::enemyLineUp() const {
  LineUp lineUp;
  for (const FormationVo& enemy : enemies)
    if (enemy.position >= 1 && enemy.position <= LineUp::SEATS)
      lineUp.seats[enemy.position - 1] = enemy.heroId;
  return lineUp;
}

bool FormationModel::isUpFormation(int heroId) const {
  const LineUp* active = lineUps.find(currentlyZhenfaId);
  return active && active->seatOf(heroId);
}

void FormationModel::setFormations(const std::vector<std::pair<int, LineUp>>& list) {
  if (list.empty()) return;
  const auto formationsBefore = lineUps.size();
  bool hasSeatOpened = false;
  for (const auto& [id, lineUp] : list) {
    const LineUp* before = lineUps.find(id);
    hasSeatOpened |= before && before->openSeats() < lineUp.openSeats();
    lineUps.put(id, lineUp);
  }
  if (hasSeatOpened) emit(SeatOpened{});
  // A first list fills an empty map, so nothing counts as new. Later, growth from 3 to 4 marks the
  // list's last entry.
  if (!formationsBefore || formationsBefore == lineUps.size()) return;
  newFormationId = list.back().first;
  emit(FormationOpened{newFormationId});
}
