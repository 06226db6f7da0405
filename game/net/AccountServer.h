#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/Owner.h"
#include "game/net/Login.h"
#include "proto/Account.h"

// The login server: accounts, and the list of game servers. proto/Account.h has what is said.

struct GameServer {
  int sid = 0;
  std::string name;
  int state = 0;  // ServerState::…
};

struct LoggedIn {
  std::string name, token;  // the token stands for the password on this device
  std::vector<GameServer> servers;
  int last = 0;  // the one of the last time
  std::string pf;
  Json platform;
};

// Either what was asked for, or why not, in words for the player.
template <class Good>
struct AccountReply {
  Good good;
  std::string failure;
  int code = -1;  // LoginCode::…, −1 when no answer came
  explicit operator bool() const { return code == LoginCode::Good; }
};

using LoginDone = std::function<void(const AccountReply<LoggedIn>&)>;
void registerAccount(const Owner& owner, const std::string& name, const std::string& password,
                     LoginDone done);
void logInAccount(const Owner& owner, const std::string& name, const std::string& password, LoginDone done);
void logInDevice(const Owner& owner, const std::string& name, const std::string& token, LoginDone done);

// A question to the keepers of the server, proto/Support.h: the fields that the player fills. Good is when he
// can ask again.
void askKeepers(const Owner& owner, std::map<std::string, std::string> question,
                std::function<void(const AccountReply<int64_t>&)> done);

// Opens a game server to the player, and gives the way there.
void goToGame(const Owner& owner, const LoggedIn& account, int sid,
              std::function<void(const AccountReply<Ticket>&)> done);
