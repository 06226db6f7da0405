#pragma once

#include <string_view>

#include "server/Player.h"

// Somebody who has played for a while, for tests and for the tour. The JSON names only what differs from a
// new player, in the words of server/Player.h; server/prepared/ shows how. Three things make it shorter:
//   "now", "today" and "thisHour" are times as the server counts them; "now-90min", "today-1d"
//   a hero "wears" the rows of a weapon, an armour, a magic weapon and a talisman; 0 he has none
//   an item without an id gets one, and without a container it lies in its bag
// What goes by numbers, such as "specialHeroes", stands in their order.
// Throws what derives from std::exception, also when it names what no player has.
Player preparedPlayer(std::string_view json);
