#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

struct Account {
  std::string name;
  std::string password;  // sealed
  int64_t player = 0;
  std::vector<std::string> devices;  // fingerprints of their tokens, the latest first
  std::string game;                  // fingerprint of the key to the game server
  int last = 0;                      // the game server of the last time
};

struct LoginRefused {
  int code;  // LoginCode::…
};

// Who may play. Login server and game server ask at the same time, each on its own threads.
class Accounts {
 public:
  explicit Accounts(std::filesystem::path folder);

  void giveNumbersAbove(int64_t player);  // who has lost his account keeps his number

  // Both give a token for this device.
  std::string enroll(const std::string& name, const std::string& password, const std::string& address);
  std::string logIn(const std::string& name, const std::string& password, const std::string& address);

  bool isPlayer(int64_t number) const;
  Account check(const std::string& name, const std::string& token) const;
  std::string openGame(const std::string& name, const std::string& token, int server);  // gives the key

  std::optional<int64_t> playerOf(const std::string& name, const std::string& gameKey) const;

 private:
  struct Guesses {
    int count = 0;
    int64_t last = 0;
  };

  std::string enrollAgain(const std::string& name, const std::string& password, const std::string& address);
  bool isTaken(const std::string& name) const;
  std::optional<Account> find(const std::string& name) const;
  using Guesser = std::pair<std::string, std::string>;  // at which account, from which address
  void countGuess(const Guesser& guesser);
  void keep(const Account& account);

  std::filesystem::path folder_;
  std::mutex writing_;        // taken first: whoever has it alone changes accounts
  mutable std::mutex mutex_;  // never held while the disk works, since the game itself asks for players
  std::map<std::string, Account> accounts_;
  std::map<Guesser, Guesses> guesses_;  // at passwords
  int64_t lastPlayer_ = 10000;
};
