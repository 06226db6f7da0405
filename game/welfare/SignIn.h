#pragma once

#include <array>

#include "engine/controls/Label.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "proto/Ask.h"
#include "proto/SignIn.h"
#include "proto/welfare.pb.h"

// What the panels share on which the player signs in.

// Today, or a missed day for gold: SignAction::…
struct SignDay {
  int action;
  auto message() const {
    msg::SignActionReqMsg wish;
    wish.set_actionid(action);
    wish.set_userid(user().userId);
    wish.set_param("");
    return wish;
  }
  bool isAnswer(const msg::SignInfoResMsg& told) const { return told.actionid() == SignNews::Signed; }
};

// What it brings, in three paragraphs.
void explainSigning(const std::array<Label*, 3>& paragraphs);

// What it has brought: the day's award, what VIPs get besides, and that of a tier, or in how many days the
// next one is reached. The box goes with whoever opens it.
void showSignAward(const Owner& opener, int tier = 0);
