#include "game/net/AccountServer.h"

#include "game/core/Language.h"
#include "game/core/TessarConfig.h"
#include "tests/net/Online.h"

using AccountServerTest = Online;

TEST_F(AccountServerTest, WhateverIsNoSuccessIsAFailure) {
  readLanguage(
      R"(<language id="zh"><text id="login_error_1">密码不对</text><text id="login_error">%code%</text>
                  <text id="login_error_-1">没有回应</text></language>)");
  useLoginServer("127.0.0.1:" + std::to_string(server.port()));
  const std::pair<const char*, const char*> cases[] = {{R"({"code": 1})", "密码不对"},
                                                       {R"({"code": 77})", "77"},
                                                       {R"({"code": 0})", "没有回应"},
                                                       {"?", "没有回应"}};
  const Owner player;
  for (const auto& [answer, words] : cases) {
    std::optional<AccountReply<LoggedIn>> reply;
    logInAccount(player, "tom", "secret", [&](const auto& told) { reply = told; });
    ASSERT_NE(hear(), "");
    server.say("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(std::string(answer).size()) +
               "\r\n\r\n" + answer);
    ASSERT_TRUE(soon([&] { return reply.has_value(); }));
    EXPECT_FALSE(*reply) << answer;
    EXPECT_EQ(reply->failure, words) << answer;
    server.hangUp();
  }
}
