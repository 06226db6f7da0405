#pragma once

#include <httplib.h>

#include <thread>

#include "server/Accounts.h"
#include "server/Settings.h"

// Answers what proto/Account.h describes, on threads of its own.
class LoginServer {
 public:
  LoginServer(Accounts& accounts, const Settings& settings);
  ~LoginServer();

  int port() const { return port_; }

 private:
  httplib::Server http_;
  int port_;
  std::thread thread_;
};
