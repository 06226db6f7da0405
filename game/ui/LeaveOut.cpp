/*
 * Removes the direct children with the listed names, last first, so that no removal shifts a child
 * still to be looked at.
 */
#include "game/ui/LeaveOut.h"

#include <algorithm>

void leaveOut(const Node& view, std::initializer_list<std::string_view> names) {
  for (int i = view.children(); i-- > 0;)
    if (std::ranges::count(names, view.child(i).name())) view.child(i).remove();
}
