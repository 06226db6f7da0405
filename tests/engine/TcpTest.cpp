#include <memory>

#include "tests/engine/Loopback.h"

namespace {

class Tcp : public testing::Test {
 protected:
  Tcp() {
    client->onConnected = [this] { heard += "connected."; };
    client->onReceived = [this](std::string_view bytes) { received += bytes; };
    client->onClosed = [this] { heard += "closed."; };
    client->onFailed = [this](const std::string&) { heard += "failed."; };
  }
  void meet() {
    client->connect(server.host(), server.port());
    ASSERT_TRUE(deliverUntil([this] { return client->connected(); }));
    server.accept();
  }
  bool hears(const std::string& what) {
    return deliverUntil([&] { return heard == what; });
  }

  Loopback server;
  std::unique_ptr<TcpClient> client = std::make_unique<TcpClient>();
  std::string heard, received;
};

}  // namespace

TEST_F(Tcp, speaksBothWaysUntilTheServerHangsUp) {
  client->connect(server.host(), server.port());
  client->send("too early");
  EXPECT_EQ(heard, "");
  ASSERT_TRUE(hears("connected."));
  server.accept();
  client->send("how are ");
  client->send("you?");
  EXPECT_EQ(server.read(12), "how are you?");
  server.write("well");
  server.hangUp();
  ASSERT_TRUE(hears("connected.closed."));
  EXPECT_EQ(received, "well");
  EXPECT_FALSE(client->connected());
}

TEST_F(Tcp, bringsALongAnswerInOrderAndInPortions) {
  meet();
  std::string sent;
  for (int i = 0; sent.size() < 300'000; ++i) sent += std::to_string(i) + " ";
  std::thread writing([&] { server.write(sent); });
  EXPECT_TRUE(deliverUntil([&] { return !received.empty(); }));
  EXPECT_LT(received.size(), sent.size()) << "a step must not last as long as the server sends";
  EXPECT_TRUE(deliverUntil([&] { return received.size() == sent.size(); }));
  writing.join();
  EXPECT_EQ(received, sent);
}

TEST_F(Tcp, aRefusedClientMayTryAgainWithoutHoldingUpTheStep) {
  server.listening().close();
  uint16_t nobody = Loopback().port();
  int tries = 0;
  client->onFailed = [&](const std::string&) {
    if (++tries < 3) client->connect(server.host(), nobody);
  };
  client->connect(server.host(), nobody);
  EXPECT_EQ(tries, 0);
  EXPECT_TRUE(deliverUntil([&] { return tries == 3; }));
}

TEST_F(Tcp, losesItsPatience) {
  // Nobody accepts, and the two others fill the queue of those who wait.
  server.listening().listen(0);
  TcpClient first, second;
  first.connect(server.host(), server.port());
  second.connect(server.host(), server.port());
  ASSERT_TRUE(deliverUntil([&] { return first.connected(); }));
  client->connect(server.host(), server.port(), 50ms);
  EXPECT_TRUE(hears("failed."));
}

TEST_F(Tcp, whoClosesHearsNothingMore) {
  meet();
  server.write("late");
  client->close();
  EXPECT_FALSE(client->connected());
  server.hangUp();
  for (int i = 0; i < 20; ++i) deliverNetwork();
  EXPECT_EQ(received, "");
  EXPECT_EQ(heard, "connected.");
}

TEST_F(Tcp, canBeDestroyedByWhatItBrings) {
  std::string last;
  client->onReceived = [this, &last, guest = std::make_shared<std::string>("guest")](std::string_view bytes) {
    client.reset();
    last = *guest + " " + std::string(bytes);
  };
  meet();
  server.write("goodbye");
  EXPECT_TRUE(deliverUntil([&] { return last == "guest goodbye"; }));
}
