/*
 * Plays the login server over plain HTTP and checks what the client makes of its JSON replies.
 * Failures have to reach the caller as words from the language file, and the platform data of a
 * login has to travel on into the ticket for the game server. Each exchange runs the same way: the
 * client calls, answer() waits for the request and replies, and hangUp() frees the fake server for
 * the next connection.
 */
#include "game/net/AccountServer.h"

#include "game/core/Language.h"
#include "game/core/TessarConfig.h"
#include "tests/net/Online.h"

class AccountServerTest : public Online {
 protected:
  void SetUp() override { useLoginServer("127.0.0.1:" + std::to_string(server.port())); }
  void answer(const std::string& text) {
    // Reading the request first is what accepts the client, and say() has nobody to write to
    // before that.
    ASSERT_NE(hear(), "");
    server.say("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(text.size()) + "\r\n\r\n" + text);
  }
};

TEST_F(AccountServerTest, WhateverIsNoSuccessIsAFailure) {
  readLanguage(
      R"(<language id="zh"><text id="login_error_1">密码不对</text><text id="login_error">%code%</text>
                  <text id="login_error_-1">没有回应</text></language>)");
  // Code 1 has a text of its own, while 77 falls back to login_error with its number put in for
  // %code%. A success without the rest of its fields counts as no answer, just like a body that is
  // no JSON.
  const std::pair<const char*, const char*> cases[] = {{R"({"code": 1})", "密码不对"},
                                                       {R"({"code": 77})", "77"},
                                                       {R"({"code": 0})", "没有回应"},
                                                       {"?", "没有回应"}};
  const Owner player;
  for (const auto& [told, words] : cases) {
    std::optional<AccountReply<LoggedIn>> reply;
    logInAccount(player, "tom", "secret", [&](const auto& heard) { reply = heard; });
    answer(told);
    ASSERT_TRUE(soon([&] { return reply.has_value(); }));
    EXPECT_FALSE(*reply) << told;
    EXPECT_EQ(reply->failure, words) << told;
    server.hangUp();
  }
}

TEST_F(AccountServerTest, WhoSellsGoldLearnsWhereTheAccountComesFrom) {
  struct Case {
    const char *pf, *platform, *known;
  };
  const Owner player;
  for (const auto& [pf, platform, known] :
       {Case{R"(, "pf": "qzone")", R"(, "platform": {"zone": 7})", R"(qzone {"zone":7})"},
        Case{"", "", " null"}}) {
    std::optional<Ticket> ticket;
    logInAccount(player, "tom", "secret", [&](const auto& account) {
      goToGame(player, account.good, 1, [&](const auto& way) { ticket = way.good; });
    });
    // pf belongs to the user object, platform stands beside it at the top level.
    answer(std::string(R"({"code": 0, "token": "t", "servers": [], "user": {"name": "tom")") + pf + "}" +
           platform + "}");
    server.hangUp();
    answer(R"({"code": 0, "host": "127.0.0.1", "port": 1, "userName": "tom", "k": "k1"})");
    ASSERT_TRUE(soon([&] { return ticket.has_value(); }));
    // Without either field accountPf is empty and platform is JSON null, hence " null" with its
    // leading space.
    EXPECT_EQ(ticket->accountPf + " " + ticket->platform.dump(), known);
    server.hangUp();
  }
}
