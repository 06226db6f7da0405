/*
 * Reads, writes and changes the grid of seats. Seats are counted from 1 outside and from 0 in the
 * array, and 0 as a seat means none. A hero stands on one seat at most, because place takes him
 * down first.
 */
#include "game/formation/LineUp.h"

#include <algorithm>

#include "game/core/Cell.h"
#include "game/core/Split.h"

LineUp LineUp::read(std::string_view text) {
  LineUp lineUp;
  int seat = 0;
  for (const std::string_view value : split(text, ',')) {
    if (++seat > SEATS) break;
    const int hero = Cell(value);
    // The seat has to be opened before place, which refuses closed ones. A hero named twice keeps
    // the later seat: "900,900" reads as 0,900.
    lineUp.seats[seat - 1] = hero < 0 ? CLOSED : OPEN;
    if (hero > 0) lineUp.place(hero, seat);
  }
  return lineUp;
}

std::string LineUp::text() const {
  std::string text;
  for (const int seat : seats) text += std::to_string(seat) + ",";
  text.pop_back();
  return text;
}

int LineUp::seatOf(int heroId) const {
  // Without this check 0 or -1 would match an open or closed seat.
  const auto seat = heroId > 0 ? std::ranges::find(seats, heroId) : seats.end();
  return seat == seats.end() ? 0 : static_cast<int>(seat - seats.begin()) + 1;
}

int LineUp::freeSeat() const {
  const auto seat = std::ranges::find(seats, OPEN);
  return seat == seats.end() ? 0 : static_cast<int>(seat - seats.begin()) + 1;
}

int LineUp::openSeats() const {
  return static_cast<int>(std::ranges::count_if(seats, [](int seat) { return seat != CLOSED; }));
}

void LineUp::place(int heroId, int seat) {
  // Also keeps the index in range, as heroOn calls any seat outside 1 to 16 closed.
  if (heroOn(seat) == CLOSED) return;
  takeDown(heroId);
  seats[seat - 1] = heroId;
}

void LineUp::exchange(int seat, int other) {
  if (heroOn(seat) != CLOSED && heroOn(other) != CLOSED) std::swap(seats[seat - 1], seats[other - 1]);
}

void LineUp::takeDown(int heroId) {
  if (const int seat = seatOf(heroId)) seats[seat - 1] = OPEN;
}
