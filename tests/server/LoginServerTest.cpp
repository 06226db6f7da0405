#include "proto/Account.h"
#include "tests/server/Hosted.h"

using testing::IsEmpty;
using testing::Not;

namespace {

using LoginServerTest = Hosted;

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

  json again = tom.post("login", {{"name", "tom"}, {"password", "secret"}});
  EXPECT_EQ(code(again), LoginCode::Good);
  EXPECT_EQ(again["last"], 1);
  EXPECT_NE(again["token"], account["token"]);
}

TEST_F(LoginServerTest, saysWhatIsWrong) {
  Guest tom = guest();
  std::string token = tom.enroll("tom")["token"];
  EXPECT_EQ(code(tom.enroll("tom")), LoginCode::NameTaken);
  EXPECT_EQ(code(tom.enroll("../tom")), LoginCode::BadName);
  EXPECT_EQ(code(tom.enroll("tim", "short")), LoginCode::BadPassword);
  EXPECT_EQ(code(tom.post("register", {{"name", "tim"}, {"password", "secret"}, {"t", "1"}, {"k", "?"}})),
            LoginCode::BadSignature);
  EXPECT_EQ(code(tom.post("login", {{"name", "tom"}, {"password", "Secret"}})), LoginCode::WrongPassword);
  EXPECT_EQ(code(tom.post("login", {{"name", "tim"}, {"password", "secret"}})), LoginCode::WrongPassword);
  EXPECT_EQ(code(tom.post("login", {{"name", "tom"}, {"token", "guessed"}})), LoginCode::LogInAgain);
  EXPECT_EQ(code(tom.post("gotogame", {{"name", "tom"}, {"token", "guessed"}, {"sid", "1"}})),
            LoginCode::LogInAgain);
  EXPECT_EQ(code(tom.post("gotogame", {{"name", "tom"}, {"token", token}, {"sid", "2"}})),
            LoginCode::NoSuchServer);
}

TEST(Accounts, restAfterTooManyGuesses) {
  int64_t now = 1'000'000;
  driveWallClock([&] { return now; });
  Folder folder;
  Accounts accounts(folder);
  accounts.enroll("tom", "secret");
  auto guess = [&](const char* password, const char* address = "10.0.0.1") {
    try {
      accounts.logIn("tom", password, address);
      return int{LoginCode::Good};
    } catch (const LoginRefused& refused) {
      return refused.code;
    }
  };
  for (int i = 0; i < 5; ++i) EXPECT_EQ(guess("sesame"), LoginCode::WrongPassword);
  EXPECT_EQ(guess("secret"), LoginCode::TooManyGuesses);
  EXPECT_EQ(guess("secret", "10.0.0.2"), LoginCode::Good) << "the owner is elsewhere";
  now += 61'000;
  EXPECT_EQ(guess("sesame"), LoginCode::WrongPassword);
  EXPECT_EQ(guess("secret"), LoginCode::Good);
  driveWallClock({});
}

TEST_F(LoginServerTest, keepsAccountsButNoSecretInTheClear) {
  std::string token = guest().enroll("tom", "open sesame")["token"];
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
  for (TcpClient& client : slow) client.send("POST /tessar/user!login.mtomobile HTTP/1.1\r\nX: ");
  const auto start = std::chrono::steady_clock::now();
  EXPECT_EQ(code(guest().enroll("tom")), LoginCode::Good);
  server.reset();
  EXPECT_LT(std::chrono::steady_clock::now() - start, 4s)
      << "nobody waits for them, the server's end neither";
}
