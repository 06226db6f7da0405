#pragma once

#include <cstddef>
#include <functional>

#include "game/net/GameSocket.h"
#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/formation.pb.h"

// The equipment of a hero who leaves the field goes to the one who comes, or into the bags (0).
struct PassOnEquip {
  int to, from;
  auto message() const { return request(Ask::PassOnEquip, {to, from}); }
  bool isAnswer(const msg::ZhenfaAutoResMsg&) const { return true; }
};

// How many he wears by the time that all of it has changed hands.
size_t thingsOf(int hero);

// Also over a broken line, and wherever the player is by then. Whoever has given away what he wears gives up
// his seat in what is saved, too. Late: he still wears it, and nobody says why.
void passOn(const Owner& asker, const PassOnEquip& wish, int formation, int source,
            std::function<void(Ending)> ended);
