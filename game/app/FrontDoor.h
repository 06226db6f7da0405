#pragma once

#include <future>
#include <string>
#include <vector>

#include "engine/scene/Sequence.h"
#include "game/app/EntryView.h"
#include "game/core/Table.h"
#include "game/net/AccountServer.h"

// What the player passes before the game: the login, the list of servers, the loading. It lies above the
// first scene and below the pop-ups, and goes when that scene stands.
class FrontDoor : public Node {
 public:
  FrontDoor();

 private:
  void showLogin();
  void chooseServer(const LoggedIn& account);
  void enter(const Ticket& ticket);

  // The steps after the first part of the loading. Each begins when the one before is done.
  void startGame();
  void loadFirstScreen();
  void openFirstScreen();
  Sequence enterGame();
  Sequence giveWay();  // an empty scene stands there while the first one loads

  void loadGroups(const std::vector<std::string>& groups, float from, float to, void (FrontDoor::*next)());
  void fail(const std::string& why);  // for good: says so, and goes no further

  template <class Screen, class... Args>
  Screen& show(Args&&... args) {
    if (screen_) screen_->remove();
    Screen& shown = add<Screen>(std::forward<Args>(args)...);
    screen_ = shown;
    return shown;
  }

  bool areTablesThere();

  std::future<TableFaults> tableFaults_;  // they are checked while the pictures are read
  Ref<Node> screen_;
  Ref<EntryView> loading_;
  Ticket ticket_;
};
