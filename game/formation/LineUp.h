#pragma once

#include <array>
#include <string>
#include <string_view>

// The 4×4 grid where heroes stand. Seats 1 to 4 are the front row, 13 to 16 the back row.
struct LineUp {
  static constexpr int SEATS = 16, OPEN = 0, CLOSED = -1;

  std::array<int, SEATS> seats = allClosed();  // a hero's id, OPEN or CLOSED; seat 1 comes first

  // As messages write it: "900,0,-1,…"
  static LineUp read(std::string_view text);
  std::string text() const;

  int heroOn(int seat) const { return seat >= 1 && seat <= SEATS ? seats[seat - 1] : CLOSED; }
  int seatOf(int heroId) const;  // 0: he is not there
  int freeSeat() const;          // the first open one, 0 none
  int openSeats() const;         // how many, taken or not

  void place(int heroId, int seat);    // he leaves the seat where he stood
  void exchange(int seat, int other);  // whoever stands there; a closed seat stays as it is
  void takeDown(int heroId);

  bool operator==(const LineUp&) const = default;

 private:
  static constexpr std::array<int, SEATS> allClosed() {
    std::array<int, SEATS> closed{};
    closed.fill(CLOSED);
    return closed;
  }
};
