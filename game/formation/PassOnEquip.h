#pragma once

#include "game/net/GameSocket.h"
#include "proto/Ask.h"
#include "proto/formation.pb.h"

// The equipment of a hero who leaves the field goes to the one who comes, or into the bags (0). Our server
// gives him the seat in that formation along with it, so that nobody stands there unarmed.
struct PassOnEquip {
  int to, from, formation;
  auto message() const {
    return request(Ask::PassOnEquip,
                   hasOurRules() ? std::vector{to, from, formation} : std::vector{to, from});
  }
  bool isAnswer(const msg::ZhenfaAutoResMsg&) const { return true; }
  bool operator==(const PassOnEquip&) const = default;
};
