#pragma once

#include "engine/controls/TextInput.h"
#include "engine/controls/TickBox.h"
#include "game/net/AccountServer.h"
#include "game/ui/View.h"

// The login panel for our own accounts: a name and a password, or a new account. This device remembers the
// name, and for the automatic login a token of the server's, never the password.
class LoginView : public View {
  static constexpr auto UI_NAME = "UILogin";
  ELEMENT(Label, lb_title);
  ELEMENT(Node, img_account);
  ELEMENT(Node, img_password);
  ELEMENT(Label, lb_repeat);
  ELEMENT(Node, img_repeat);
  ELEMENT(Node, con_remember);
  ELEMENT(Node, con_automatic);
  ELEMENT(Label, lb_notice);
  ELEMENT(Button, btn_denglu);
  ELEMENT(Button, btn_zhuce);

 public:
  explicit LoginView(std::function<void(const LoggedIn&)> loggedIn);

 private:
  TextInput& addField(Node& frame, const char* name);
  TickBox& addChoice(Node& place, const char* text, const char* setting);
  bool isPasswordLost() const;
  void logIn();
  void enroll();
  void showNewAccount(bool shown);
  bool begin(const std::string& notice);
  void take(const AccountReply<LoggedIn>& reply);

  std::function<void(const LoggedIn&)> loggedIn_;
  TextInput &account_, &password_, &repeat_;
  TickBox &remember_, &automatic_;
  bool asking_ = false, newAccount_ = false;
};

void forgetLogin();  // the next panel waits for the player, whatever he chose
