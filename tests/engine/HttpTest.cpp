/*
 * Sends HTTP requests to a small server inside the test and checks what the caller's handler gets.
 * Results do not arrive by themselves: the test has to deliver them, and only then does the
 * handler fill answer. A status of 0 means that no usable answer came, and failure says why.
 */
#include <cstdlib>
#include <optional>

#include "tests/engine/Loopback.h"

namespace {

class Http : public testing::Test {
 protected:
  HttpDone keep() {
    return [this](const HttpAnswer& given) { answer = given; };
  }
  bool answered() {
    return deliverUntil([this] { return answer.has_value(); });
  }
  // Reads one request up to its end and gives the answer.
  std::string serve(const std::string& reply) {
    server.accept();
    std::string request;
    // The condition does the reading itself and takes only the bytes that wait, so deliveries go
    // on between the reads.
    deliverUntil([&] {
      if (size_t waiting = server.peer().available()) request += server.read(waiting);
      return request.ends_with("\r\n\r\n") || request.find("\r\n\r\n") != request.npos;
    });
    server.write(reply);
    return request;
  }

  Owner owner;
  Loopback server;
  std::optional<HttpAnswer> answer;
};

}  // namespace

TEST_F(Http, postsAForm) {
  httpPost(owner, server.url("/login"), {{"name", "张 飞&co"}, {"sex", "m"}}, keep());
  std::string request = serve("HTTP/1.1 200 OK\r\nContent-Length: 11\r\n\r\n{\"ok\":true}");
  EXPECT_TRUE(request.starts_with("POST /login HTTP/1.1\r\n")) << request;
  // The & inside the value must become %26, or it would begin a new field.
  EXPECT_TRUE(request.ends_with("name=%E5%BC%A0%20%E9%A3%9E%26co&sex=m")) << request;
  EXPECT_FALSE(answer) << "an answer waits for its step";
  ASSERT_TRUE(answered());
  EXPECT_TRUE(answer->good());
  EXPECT_EQ(answer->body, "{\"ok\":true}");
}

TEST_F(Http, tellsAFailureFromAnAnswer) {
  httpGet(owner, server.url("/none"), keep());
  serve("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\nnone");
  ASSERT_TRUE(answered());
  EXPECT_EQ(answer->status, 404);
  EXPECT_EQ(answer->body, "none");
  // A 404 still brings its status and body; it is just not good.
  EXPECT_FALSE(answer->good());
}

TEST_F(Http, reportsWhyNoAnswerCame) {
  // The temporary Loopback is gone after this statement, so nobody listens at its address.
  std::string nobody = Loopback().url("/");
  for (const std::string& url : {nobody, std::string("file:///etc/hostname"), std::string("no address")}) {
    answer.reset();
    httpGet(owner, url, keep());
    ASSERT_TRUE(answered()) << url;
    EXPECT_EQ(answer->status, 0) << url;
    EXPECT_NE(answer->failure, "") << url;
    EXPECT_EQ(answer->body, "") << url;
  }
}

TEST_F(Http, reachesThisMachineWithoutAnyProxy) {
  // This proxy is gone already, so a request sent through it would fail.
  setenv("http_proxy", Loopback().url("").c_str(), 1);
  httpGet(owner, server.url("/"), keep());
  serve("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
  EXPECT_TRUE(answered() && answer->good());
  // The environment belongs to the whole process, and later tests must not inherit the proxy.
  unsetenv("http_proxy");
}

TEST_F(Http, keepsItsLimits) {
  httpGet(owner, server.url("/long"), keep(), {.size = 10});
  // One byte over the limit of 10: the status 200 is dropped along with the body.
  serve("HTTP/1.1 200 OK\r\nContent-Length: 11\r\n\r\n12345678901");
  ASSERT_TRUE(answered());
  EXPECT_EQ(answer->failure, "the answer is too long");
  EXPECT_EQ(answer->status, 0);

  answer.reset();
  // Nobody serves this request, so only the 50 ms end it.
  httpGet(owner, server.url("/slow"), keep(), {.time = 50ms});
  ASSERT_TRUE(answered());
  EXPECT_EQ(answer->status, 0);
}

TEST_F(Http, anOwnerThatEndedHearsNothing) {
  {
    Owner brief;
    httpGet(brief, server.url("/"), keep());
    // Lets the request get under way before its owner ends.
    for (int i = 0; i < 20; ++i) deliverNetwork();
  }
  // Nobody listens at this address, so the connection that serve accepts is the one made for
  // brief. Its answer comes when brief is gone.
  httpGet(owner, Loopback().url("/"), [](const HttpAnswer&) {});
  serve("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
  for (int i = 0; i < 20; ++i) deliverNetwork();
  EXPECT_FALSE(answer);
}
