/*
 * Keeps the accounts in memory and as one JSON file each, read back at the start. A change holds
 * writing_, copies the account, alters the copy and passes it to keep, which writes the file
 * before the map. Passwords are sealed and tried outside both locks, because that is slow;
 * whatever was looked up before is therefore looked up again under writing_. Tokens and game keys
 * go out in full once, and only their fingerprints stay.
 */
#include "server/login/Accounts.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/platform/Files.h"
#include "engine/platform/Time.h"
#include "proto/Account.h"
#include "server/Records.h"
#include "server/login/Secrets.h"

// These names are the keys in the files, and reading demands all of them: a field that is added or
// renamed here makes the existing files fail to load.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Account, name, password, player, devices, game, last)

namespace {

constexpr size_t DEVICES = 5;  // that log in by themselves
constexpr int GUESSES = 5;     // at a password, then the account rests for that address
constexpr int64_t REST = MINUTE;

// The name becomes a file name in keep, so a dot or a slash must not get through.
bool isName(const std::string& name) {
  constexpr auto ALLOWED = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_";
  return name.size() >= 3 && name.size() <= 20 && name.find_first_not_of(ALLOWED) == name.npos;
}

// Counted in bytes, so a letter outside ASCII counts more than once.
bool isPassword(const std::string& password) { return password.size() >= 6 && password.size() <= 64; }

}  // namespace

Accounts::Accounts(std::filesystem::path folder) : folder_(std::move(folder)) {
  readRecords(folder_, [this](const std::string&, const std::string& text) {
    auto account = nlohmann::json::parse(text).get<Account>();
    // The highest number in the files, so that enroll goes on above it.
    lastPlayer_ = std::max(lastPlayer_, account.player);
    accounts_[account.name] = std::move(account);
  });
}

void Accounts::giveNumbersAbove(int64_t player) {
  std::lock_guard writing(writing_);
  lastPlayer_ = std::max(lastPlayer_, player);
}

std::string Accounts::enroll(const std::string& name, const std::string& password,
                             const std::string& address) {
  if (!isName(name)) throw LoginRefused{LoginCode::BadName};
  if (!isPassword(password)) throw LoginRefused{LoginCode::BadPassword};
  // Whoever repeats a registration with the right password is simply logged in.
  if (isTaken(name)) return enrollAgain(name, password, address);
  std::string token = newKey();
  Account account{.name = name, .password = sealPassword(password), .devices = {fingerprint(token)}};

  std::lock_guard writing(writing_);
  // Somebody else may have taken the name while the password was being sealed.
  if (isTaken(name)) throw LoginRefused{LoginCode::NameTaken};
  account.player = ++lastPlayer_;
  keep(account);
  return token;
}

// The answer was lost, or the name is somebody else's.
std::string Accounts::enrollAgain(const std::string& name, const std::string& password,
                                  const std::string& address) try {
  return logIn(name, password, address);
} catch (const LoginRefused& refused) {
  // Other refusals, such as too many guesses, pass through unchanged.
  throw LoginRefused{refused.code == LoginCode::WrongPassword ? LoginCode::NameTaken : refused.code};
}

std::string Accounts::logIn(const std::string& name, const std::string& password,
                            const std::string& address) {
  countGuess({name, address});
  const auto known = find(name);
  // An unknown name is tried against a seal that nothing opens, so it takes as long and is refused
  // in the same way as a wrong password.
  if (!opens(password, known ? known->password : sealOfNobody()))
    throw LoginRefused{LoginCode::WrongPassword};
  std::string token = newKey();

  std::lock_guard writing(writing_);
  // Read afresh, since another login may have changed the account meanwhile. The value is there:
  // accounts are added and replaced, but not removed.
  Account account = find(name).value();
  account.devices.insert(account.devices.begin(), fingerprint(token));
  // With five devices known, a sixth login drops the oldest, whose token check then refuses.
  account.devices.resize(std::min(account.devices.size(), DEVICES));
  keep(account);
  // keep has let go of mutex_ by now; it cannot be taken twice by one thread.
  std::lock_guard lock(mutex_);
  guesses_.erase({name, address});
  return token;
}

bool Accounts::isPlayer(int64_t number) const {
  std::lock_guard lock(mutex_);
  return std::ranges::any_of(accounts_, [&](const auto& each) { return each.second.player == number; });
}

bool Accounts::isTaken(const std::string& name) const {
  std::lock_guard lock(mutex_);
  return accounts_.contains(name);
}

Account Accounts::check(const std::string& name, const std::string& token) const {
  auto account = find(name);
  if (!account || std::ranges::count(account->devices, fingerprint(token)) == 0)
    throw LoginRefused{LoginCode::LogInAgain};
  return *account;
}

std::string Accounts::openGame(const std::string& name, const std::string& token, int server) {
  check(name, token);
  std::string key = newKey();

  std::lock_guard writing(writing_);
  Account account = find(name).value();
  // Replaces the key of the last time, which playerOf no longer accepts from here on.
  account.game = fingerprint(key);
  account.last = server;
  keep(account);
  return key;
}

std::optional<int64_t> Accounts::playerOf(const std::string& name, const std::string& gameKey) const {
  std::lock_guard lock(mutex_);
  auto known = accounts_.find(name);
  if (known == accounts_.end() || known->second.game != fingerprint(gameKey)) return {};
  return known->second.player;
}

std::optional<Account> Accounts::find(const std::string& name) const {
  std::lock_guard lock(mutex_);
  auto known = accounts_.find(name);
  if (known == accounts_.end()) return {};
  return known->second;
}

// Before it is tried, or many at the same time would all be allowed.
void Accounts::countGuess(const Guesser& guesser) {
  std::lock_guard lock(mutex_);
  // The rest runs from the last counted try. Five tries within a minute of one another fill the
  // count, and it is forgotten once more than a minute has passed since the fifth.
  std::erase_if(guesses_, [](const auto& guesses) { return wallClock() - guesses.second.last > REST; });
  Guesses& guesses = guesses_[guesser];
  // Thrown before the time is renewed, so refused tries don't prolong the rest.
  if (guesses.count == GUESSES) throw LoginRefused{LoginCode::TooManyGuesses};
  guesses = {guesses.count + 1, wallClock()};
}

void Accounts::keep(const Account& account) {
  std::string text = nlohmann::json(account).dump(1);
  // The caller holds writing_. The disk comes first: if it fails, the map still shows what the
  // file holds.
  if (!writeWhole(folder_ / (account.name + ".json"), text)) throw LoginRefused{LoginCode::OutOfOrder};
  std::lock_guard lock(mutex_);
  accounts_[account.name] = account;
}
