/*
 * Holds two questions to the server about the adviser, each of which builds its own request and
 * takes any CommanderResMsg as its answer.
 */
#pragma once

#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/home.pb.h"

// What the player asks of his adviser.

struct StudyWithAdviser {
  enum Way { ForPages = 1, ForGold = 2 } way;
  auto message() const { return request(Ask::OfferToAdviser, {way}); }
  bool isAnswer(const msg::CommanderResMsg&) const { return true; }
};

struct SwapAdviserSkills {
  int dragged, target;  // places in skillSeq
  auto message() const { return request(Ask::SwapAdviserSkills, {dragged, target}); }
  bool isAnswer(const msg::CommanderResMsg&) const { return true; }
};
