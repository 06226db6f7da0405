#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>

struct Settings {
  std::filesystem::path folder = "build/server";  // accounts and players
  std::filesystem::path players;                  // prepared ones who are there from the start
  int lords = 0;                                  // who live in a world from its start
  std::optional<int> clock;                       // the minute of the day at which it starts, and runs on
  std::string address = "127.0.0.1";              // for both ports, and what clients are told
  uint16_t loginPort = 7110, gamePort = 7111;     // 0: any that is free
  uint16_t gatewayPort = 0;      // where one stands before the game port, clients are told this
  std::string model = "tessar";  // first word of the login server's paths
  std::string salt;              // signs registrations
  int recharge = 0;            // gold for each order of the client's shop, which sells for no money; 0: none
  bool takesCommands = false;  // from players who test: Ask::Test, and lines to the console
  std::chrono::milliseconds pingEvery = std::chrono::seconds(10);
  std::chrono::milliseconds loginWithin = std::chrono::seconds(10);  // else a client has to leave
};
