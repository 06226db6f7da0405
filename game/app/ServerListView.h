/*
 * Declares the screen on which a logged-in player picks a server. A row shows one ServerChoice and
 * can be marked as selected; the view holds a list of such rows, the login's result and two
 * callbacks, one of which is given a Ticket.
 */
#pragma once

#include "engine/controls/List.h"
#include "game/net/AccountServer.h"
#include "game/ui/View.h"

struct ServerChoice {
  GameServer server;
  bool last;  // the player was there the last time
};

class ServerRow : public View {
  static constexpr auto UI_NAME = "UIServerRow";
  ELEMENT(Node, img_xuanzhong);
  ELEMENT(Label, lb_name);
  ELEMENT(Label, lb_last);
  ELEMENT(Node, con_state);

 public:
  ServerRow() : View(UI_NAME) {}
  void show(const ServerChoice& choice);
  void selected(bool selected);
};

// Where to play: the server of the last time is chosen already.
class ServerListView : public View {
  static constexpr auto UI_NAME = "UIServerList";
  ELEMENT(Node, con_list);
  ELEMENT(Button, btn_jinru);
  ELEMENT(Button, btn_huanzhanghao);
  ELEMENT(Label, lb_notice);

 public:
  ServerListView(LoggedIn account, std::function<void(const Ticket&)> chosen,
                 std::function<void()> otherAccount);

 private:
  void enter();

  LoggedIn account_;
  std::function<void(const Ticket&)> chosen_;
  // A reference, so the constructor has to bind it in its initializer list.
  List<ServerRow, ServerChoice>& servers_;
  bool asking_ = false;
};
