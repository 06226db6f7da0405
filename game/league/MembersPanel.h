#pragma once

#include <any>

#include "game/league/BundModel.h"
#include "game/league/LeagueQuestions.h"
#include "game/player/UserModel.h"
#include "game/ui/UIPanelBase.h"

inline bool isMember(const std::any&) { return model<BundModel>().isAddBund(); }

// Lies over the league's panel, and goes when the player belongs to no league any more.
class MembersPanel : public UIPanelBase {
 public:
  explicit MembersPanel(std::string_view layout) : UIPanelBase(layout) {
    on<BundAction>([this](auto&) {
      if (!model<BundModel>().isAddBund()) remove();
    });
    on<UserLoginDataOk>([](auto&) { ask(OpenLeague()); });  // much can have changed meanwhile
  }
};
