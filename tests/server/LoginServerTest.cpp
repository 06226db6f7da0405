/*
 * Checks registration, login and the hand-over to a game server over HTTP, and the account store,
 * rate limit and password queue behind them directly. The HTTP tests enroll a Guest and compare
 * the code in each JSON answer, and a token from one answer opens the next request. Two of the
 * direct tests run on a wall clock that reads a local variable, so minutes and hours pass without
 * waiting.
 */
#include <ctime>
#include <latch>

#include "proto/Account.h"
#include "server/login/Pace.h"
#include "server/login/PasswordQueue.h"
#include "tests/server/Hosted.h"

using testing::IsEmpty;
using testing::Not;

namespace {

using LoginServerTest = Hosted;

// An answer without a code counts as -1 instead of throwing, so the comparison in the test fails
// and shows it.
int code(const json& answer) { return answer.value("code", -1); }

}  // namespace

TEST_F(LoginServerTest, leadsFromANewAccountToTheGameServer) {
  Guest tom = guest();
  json account = tom.enroll("tom");
  ASSERT_EQ(code(account), LoginCode::Good);
  EXPECT_EQ(account["user"]["name"], "tom");
  EXPECT_EQ(account["servers"][0]["sid"], 1);
  EXPECT_EQ(account["last"], 0);

  json game = tom.post("gotogame", {{"name", "tom"}, {"token", account["token"]}, {"sid", "1"}});
  ASSERT_EQ(code(game), LoginCode::Good);
  EXPECT_EQ(game["userName"], "tom");
  EXPECT_EQ(game["port"], server->settings().gamePort);

  // The password brings a new token, and last has gone from 0 to 1 because tom chose server 1 in
  // between.
  json again = tom.post("login", {{"name", "tom"}, {"password", "secret"}});
  EXPECT_EQ(code(again), LoginCode::Good);
  EXPECT_EQ(again["last"], 1);
  EXPECT_NE(again["token"], account["token"]);
}

TEST_F(LoginServerTest, saysWhatIsWrong) {
  Guest tom = guest();
  std::string token = tom.enroll("tom")["token"];
  // The password has to differ here, since enrolling again with the right one lets the player in.
  EXPECT_EQ(code(tom.enroll("tom", "sesame")), LoginCode::NameTaken);
  EXPECT_EQ(code(tom.enroll("../tom")), LoginCode::BadName);
  EXPECT_EQ(code(tom.enroll("tim", "short")), LoginCode::BadPassword);
  // A request is signed with k, the md5 of the name followed by t, which "?" cannot be.
  EXPECT_EQ(code(tom.post("register", {{"name", "tim"}, {"password", "secret"}, {"t", "1"}, {"k", "?"}})),
            LoginCode::BadSignature);
  EXPECT_EQ(code(tom.post("login", {{"name", "tom"}, {"password", "Secret"}})), LoginCode::WrongPassword);
  // Every attempt to enroll tim was refused, so there is no such account, yet the code is that of
  // a wrong password.
  EXPECT_EQ(code(tom.post("login", {{"name", "tim"}, {"password", "secret"}})), LoginCode::WrongPassword);
  for (const char* name : {"tom", "tim"})  // nobody learns who has an account
    EXPECT_EQ(code(tom.post("login", {{"name", name}, {"token", "guessed"}})), LoginCode::LogInAgain);
  EXPECT_EQ(code(tom.post("gotogame", {{"name", "tom"}, {"token", "guessed"}, {"sid", "1"}})),
            LoginCode::LogInAgain);
  // The token is genuine, so the request gets past the login check and fails for the server's
  // number alone.
  EXPECT_EQ(code(tom.post("gotogame", {{"name", "tom"}, {"token", token}, {"sid", "2"}})),
            LoginCode::NoSuchServer);
}

TEST(Accounts, letInWhoeverEnrollsAgain) {
  Folder folder;
  Accounts accounts(folder);
  // Gives the player's id if the new token passes check(), otherwise the code of the refusal, both
  // as one number that can be compared.
  const auto enroll = [&](const char* password) {
    try {
      return accounts.check("tom", accounts.enroll("tom", password, "10.0.0.1")).player;
    } catch (const LoginRefused& refused) {
      return int64_t{refused.code};
    }
  };
  const int64_t player = enroll("secret");
  EXPECT_EQ(enroll("secret"), player) << "he has not heard the answer";
  // Enrolling under a taken name counts as guessing its password. Five wrong ones use up the
  // guesses, and then even the right one is refused.
  for (int i = 0; i < 5; ++i) EXPECT_EQ(enroll("sesame"), LoginCode::NameTaken);
  EXPECT_EQ(enroll("secret"), LoginCode::TooManyGuesses);
}

TEST(Accounts, restAfterTooManyGuesses) {
  int64_t now = 1'000'000;
  driveWallClock([&] { return now; });
  Folder folder;
  Accounts accounts(folder);
  accounts.enroll("tom", "secret", "");
  auto guess = [&](const char* password, const char* address = "10.0.0.1", const char* name = "tom") {
    try {
      accounts.logIn(name, password, address);
      return int{LoginCode::Good};
    } catch (const LoginRefused& refused) {
      return refused.code;
    }
  };
  for (int i = 0; i < 5; ++i) EXPECT_EQ(guess("sesame"), LoginCode::WrongPassword);
  EXPECT_EQ(guess("secret"), LoginCode::TooManyGuesses);
  EXPECT_EQ(guess("secret", "10.0.0.2"), LoginCode::Good) << "the owner is elsewhere";
  for (int i = 0; i < 5; ++i) EXPECT_EQ(guess("secret", "10.0.0.1", "nobody"), LoginCode::WrongPassword);
  EXPECT_EQ(guess("secret", "10.0.0.1", "nobody"), LoginCode::TooManyGuesses) << "as if there were one";
  // The clock counts milliseconds, so this is 61 seconds, enough for the earlier guesses to be
  // forgotten.
  now += 61'000;
  EXPECT_EQ(guess("sesame"), LoginCode::WrongPassword);
  EXPECT_EQ(guess("secret"), LoginCode::Good);
  // The clock function refers to the local now, so it has to be taken away before the test
  // returns.
  driveWallClock({});
}

TEST(Accounts, takeAsLongForAnUnknownName) {
  Folder folder;
  Accounts accounts(folder);
  accounts.enroll("tom", "secret", "");
  const auto workFor = [&](const char* name) {
    const std::clock_t start = std::clock();
    EXPECT_THROW(accounts.logIn(name, "sesame", ""), LoginRefused);
    return std::clock() - start;
  };
  // Both names are refused, so time is all that could tell them apart. A third leaves room for
  // measuring noise, but not for skipping the costly work on the password.
  EXPECT_GT(workFor("nobody"), workFor("tom") / 3);
}

TEST(Pace, isEvenForEachAddress) {
  int64_t now = 1'000'000;
  driveWallClock([&] { return now; });
  Pace pace(3, SECOND);
  // Asks until it is refused, so the address has nothing left afterwards.
  const auto allowed = [&](const char* address) {
    int times = 0;
    while (pace.allows(address)) ++times;
    return times;
  };
  EXPECT_EQ(allowed("10.0.0.1"), 3);
  EXPECT_EQ(allowed("10.0.0.2"), 3);
  // One second gives back one of the three uses. The hour below fills them up to three again, not
  // beyond.
  now += SECOND;
  EXPECT_EQ(allowed("10.0.0.1"), 1);
  now += HOUR;
  EXPECT_EQ(allowed("10.0.0.1"), 3);
  now -= HOUR;
  EXPECT_EQ(allowed("10.0.0.1"), 3) << "the clock was set back";
  driveWallClock({});
}

TEST(PasswordQueue, letsAddressesTakeTurns) {
  std::vector<std::string> done;
  // Five jobs count down over: the three that the queue takes from "a", and one each from "b" and
  // "c".
  std::latch asked(1), over(5);
  // Declared after the list and the latches that its jobs refer to, so it is destroyed before
  // them.
  PasswordQueue queue(1, 3);
  // Keeps the queue busy until all others have been added. Without it the order would depend on
  // how fast jobs are run.
  queue.add("somebody", [&] { asked.wait(); });
  while (queue.add("a", [&] {
    done.push_back("a");
    over.count_down();
  })) {
  }
  // The job keeps its own copy of who, because the loop variable is gone by the time it runs.
  for (const std::string who : {"b", "c"})
    queue.add(who, [&, who] {
      done.push_back(who);
      over.count_down();
    });
  asked.count_down();
  over.wait();
  EXPECT_THAT(done, testing::ElementsAre("a", "b", "c", "a", "a"));
}

TEST_F(LoginServerTest, letsPlayersInWhileManyRegister) {
  guest().enroll("tom");
  const Owner hostile;
  int made = 0;
  for (int i = 0; i < 30; ++i) {
    const std::string name = "many" + std::to_string(i);
    const std::string url = "http://127.0.0.1:" + std::to_string(server->settings().loginPort) +
                            "/tessar/user!register.mtomobile";
    httpPost(hostile, url, {{"name", name}, {"password", "secret"}, {"t", "1"}, {"k", md5(name + "1")}},
             [&](auto&) { ++made; });
  }
  // Waits for the first answer, so that the login below really competes with registrations under
  // way.
  ASSERT_TRUE(soon([&] { return made > 0; }));
  EXPECT_EQ(code(guest().post("login", {{"name", "tom"}, {"password", "secret"}})), LoginCode::Good);
  // Had the login stood in line behind all thirty, nearly all of them would have been answered by
  // now.
  EXPECT_LT(made, 15);
}

TEST_F(LoginServerTest, makesSoManyAccountsForAnAddress) {
  Guest tom = guest();
  // Refused names use up the allowance of the address as well, so it can be counted without making
  // accounts. Reaching 60 would mean that nothing stopped him.
  int asked = 0;
  while (asked < 60 && code(tom.enroll("?")) == LoginCode::BadName) ++asked;
  EXPECT_GE(asked, 50);
  EXPECT_LT(asked, 60) << "a few more, since that took its time";
}

TEST_F(LoginServerTest, keepsAccountsButNoSecretInTheClear) {
  std::string token = guest().enroll("tom", "open sesame")["token"];
  // The token has to be recognised after the server was opened again, though the file does not
  // hold it as it is.
  open();
  json answer = guest().post("login", {{"name", "tom"}, {"token", token}});
  EXPECT_EQ(code(answer), LoginCode::Good);

  std::string kept = content(folder / "accounts/tom.json");
  EXPECT_THAT(kept, testing::HasSubstr("tom"));
  EXPECT_THAT(kept, Not(testing::HasSubstr("open sesame")));
  EXPECT_THAT(kept, Not(testing::HasSubstr(token)));
}

TEST_F(LoginServerTest, servesOthersBesideNonsenseAndSlowness) {
  TcpClient garbage, slow[40];
  garbage.connect(settings.address, server->settings().loginPort);
  for (TcpClient& client : slow) client.connect(settings.address, server->settings().loginPort);
  ASSERT_TRUE(soon([&] {
    return garbage.connected() && std::ranges::all_of(slow, [](auto& client) { return client.connected(); });
  }));
  garbage.send(std::string(100'000, '\xFE'));
  // The blank line that ends the headers never comes, so these requests stay unfinished.
  for (TcpClient& client : slow) client.send("POST /tessar/user!login.mtomobile HTTP/1.1\r\nX: ");
  const auto start = std::chrono::steady_clock::now();
  EXPECT_EQ(code(guest().enroll("tom")), LoginCode::Good);
  // Stopping the server falls within the measured time, with all 41 connections still open.
  server.reset();
  EXPECT_LT(std::chrono::steady_clock::now() - start, 4s)
      << "nobody waits for them, the server's end neither";
}
