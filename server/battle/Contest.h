#pragma once

#include <functional>
#include <optional>

#include "proto/battle.pb.h"
#include "server/World.h"
#include "server/battle/Fight.h"

struct Battle {
  Army army, enemies;
  Outcome outcome;

  bool isWon() const { return outcome.winner == 1; }
  std::string report() const;  // as it is kept
};

// A kind of battle that a player can begin, BattleType::… Its subject registers it:
//   const Contest arena(BattleType::Arena, {.opponents = rivalOf, .decided = settle});
struct Contest {
  struct Rules {
    // Who stands there, a player's army or enemies of our own. Nobody: he may not fight now, or cannot pay.
    std::function<Army(Session&, const msg::BattleReqMsg&)> opponents;

    // Refusal::… that tells him why nobody stands there.
    std::function<int(const Session&, const msg::BattleReqMsg&)> refusal = nullptr;

    // What makes the player's own side stronger, such as cheers.
    std::function<void(Session&, Army&)> strengthen = nullptr;

    // What it costs and what follows as soon as it is decided, whether or not he watches it to its end. It is
    // called right after he is told of the battle.
    std::function<void(Session&, const msg::BattleReqMsg&, const Battle&)> decided = nullptr;

    // What follows when he has seen himself win, and what he gets. None: nothing new.
    std::function<std::optional<msg::PropertiesResMsg>(Session&, const DecidedFight&)> won = nullptr;

    // What he is told when he has seen a fight that leads nowhere, or has given it up.
    std::function<void(Session&)> over = nullptr;
  };

  Contest(int battleType, Rules rules);
};

// For fights against other players: whoever dares to attack his equal wins a little more often than not.
void strengthenAttacker(Session& session, Army& army);

// What he says of whom he wants to fight. 0: he does not.
int numberOf(const msg::BattleReqMsg& wish, int place);

const Contest::Rules* contestOf(int battleType);  // null: there is no such contest yet
