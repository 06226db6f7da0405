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
  bool isAnswer(const msg::SignInfoResMsg& news) const { return news.actionid() == SignNews::Signed; }
};

// A box tells what it has brought, wherever the player is by then: the day's award, what VIPs get besides,
// and that of a tier, or in how many days the next one is reached.
void signIn(int action);

// What it brings, in three paragraphs.
void explainSigning(const std::array<Label*, 3>& paragraphs);
