#pragma once

#include <cstdint>
#include <string>

#include "game/core/Json.h"

// What the login server gave for the chosen game server, and what the platform says of the player.
struct Ticket {
  std::string host;
  uint16_t port = 0;
  bool gateway = false;  // the web platform and our own accounts stand behind one
  std::string loginName;
  std::string appCustom;  // the login server's key
  std::string openId;
  std::string openKey = "qzv";
  std::string pf = "0";
  std::string pfKey = "0";
  std::string taskId;
  std::string accountPf;  // of the account, for whoever sells gold
  Json platform;          // the same; null: there is none
};

struct LetIn {  // the way to the game server is open for all else
  int64_t userId;
};

// Connects and logs the player in. The server answers with the player's data.
void logIn(Ticket ticket);

// The same once more, after the connection was lost.
void logInAgain();

bool isLoggingIn();  // and has not heard how that ends

const Ticket& ticket();
