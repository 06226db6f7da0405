/*
 * Plays a client over real connections, so that tests see what a player's machine would see. An
 * account is made or opened at the login server by HTTP, which then hands out a key and the game's
 * port; with these the guest connects by TCP and logs in. Nothing arrives in the background: bytes
 * are delivered only while soon() runs, and what they contain is queued until hear() or
 * hearUntil() takes it out. The key stays after a connection ends, which is why comeBack() can
 * skip the login server, but only after an earlier arrive() or arriveAgain().
 */
#pragma once

#include <gmock/gmock.h>

#include <deque>
#include <memory>
#include <nlohmann/json.hpp>
#include <thread>

#include "engine/platform/Files.h"
#include "engine/platform/Network.h"
#include "proto/Codec.h"
#include "proto/Frame.h"
#include "proto/Md5.h"
#include "proto/connection.pb.h"
#include "proto/player.pb.h"
#include "server/Server.h"
#include "tests/engine/Folder.h"

using nlohmann::json;

// Delivers what arrives until it is so, or too much time has passed.
template <class Condition>
bool soon(Condition condition) {
  // A minute of real time, measured on a clock that no change of the date affects. The short sleep
  // keeps the waiting from using up a processor.
  for (auto end = std::chrono::steady_clock::now() + 60s; std::chrono::steady_clock::now() < end;) {
    deliverNetwork();
    if (condition()) return true;
    std::this_thread::sleep_for(1ms);
  }
  return false;
}

// Somebody who plays: a client of the server without any of the client's code.
class Guest : public Owner {
 public:
  // The callback holds this, so a guest has to stay where he was made. The settings are copied,
  // because the port is changed later.
  explicit Guest(const Settings& server) : server_(server) {
    tcp_.onReceived = [this](std::string_view bytes) { receive(bytes); };
  }

  // To the login server.
  json post(const std::string& action, const std::map<std::string, std::string>& form) {
    return postTo("user!" + action, form);
  }
  json postTo(const std::string& path, const std::map<std::string, std::string>& form) {
    std::optional<HttpAnswer> answer;
    std::string url = "http://" + server_.address + ":" + std::to_string(server_.loginPort) + "/tessar/" +
                      path + ".mtomobile";
    httpPost(*this, url, form, [&](const HttpAnswer& given) { answer = given; });
    EXPECT_TRUE(soon([&] { return answer.has_value(); }));
    // Without an answer the empty text is parsed with exceptions off, which gives a discarded
    // value and no throw.
    return json::parse(answer ? answer->body : "", nullptr, false);
  }
  // The signature is the MD5 of the name and the time field together: "tom" with the time "1"
  // signs "tom1".
  json enroll(const std::string& name, const std::string& password = "secret") {
    return post("register", {{"name", name}, {"password", password}, {"t", "1"}, {"k", md5(name + "1")}});
  }

  // To the game server.
  bool connect() {
    // Count and frames start afresh for each connection. Half a frame left from the last one would
    // garble the first of the new. Messages already queued stay and can still be heard.
    tcp_.connect(server_.address, server_.gamePort);
    count_ = 0;
    frames_.clear();
    return soon([this] { return tcp_.connected(); });
  }
  // Sends the bytes as they are, without a frame or a count, for whoever wants to send something
  // unusual.
  void say(const std::string& bytes) { tcp_.send(bytes); }
  void send(const Message& message) {
    std::string body = encode(message);
    // The check value depends on the number of the message as well as on its body. Messages
    // therefore have to go out in the order in which they are counted.
    say(pack({checkValue(++count_, body), idOf(message), body}));
  }
  void sendLogin(const std::string& name, const std::string& key) {
    msg::UserLoginReqMsg login;
    login.set_openid(name);
    login.set_openkey("qzv");
    login.set_pf("0");
    login.set_appcustom(key + ",");
    send(login);
  }

  // Waits for the next message of this kind and takes it with all before it. None when none comes.
  template <class Answer>
  std::unique_ptr<Answer> hear() {
    // The queue is searched before the connection is looked at, so what came just before a hang-up
    // is still heard. Messages of other kinds on the way are lost. A kind that never comes costs
    // the full waiting time, unless the connection closes.
    std::unique_ptr<Answer> heard;
    soon([&] {
      while (!heard && !heard_.empty()) {
        auto next = std::move(heard_.front());
        heard_.pop_front();
        // The cast first tests the message, and only then does it change owners. With the base
        // type as Answer, the very next message is taken.
        if (dynamic_cast<Answer*>(next.get())) heard.reset(static_cast<Answer*>(next.release()));
      }
      return heard || !tcp_.connected();
    });
    return heard;
  }
  // The names of all messages up to and with the first of this kind.
  template <class Last>
  std::vector<std::string> hearUntil() {
    // Takes the messages out as hear() does and keeps only their names. If the last kind never
    // comes, the names so far are returned.
    std::vector<std::string> names;
    soon([&] {
      for (; !heard_.empty() && (names.empty() || names.back() != Last().GetTypeName()); heard_.pop_front())
        names.push_back(heard_.front()->GetTypeName());
      return (!names.empty() && names.back() == Last().GetTypeName()) || !tcp_.connected();
    });
    return names;
  }
  void leave() { tcp_.close(); }
  bool isConnected() const { return tcp_.connected(); }
  // Waits for the connection to end, while isConnected() tells the state at once.
  bool left() {
    return soon([this] { return !tcp_.connected(); });
  }

  // All of it: a new account, the way to the game and the login there.
  std::unique_ptr<msg::PlayerInfoResMsg> arrive(const std::string& name) { return enter(name, enroll(name)); }
  // The same for whoever has one.
  std::unique_ptr<msg::PlayerInfoResMsg> arriveAgain(const std::string& name,
                                                     const std::string& password = "secret") {
    return enter(name, post("login", {{"name", name}, {"password", password}}));
  }
  std::unique_ptr<msg::PlayerInfoResMsg> comeBack(const std::string& name) {
    // None when the connection fails, and also when it closes before the player's data has come.
    if (!connect()) return nullptr;
    sendLogin(name, key);
    return hear<msg::PlayerInfoResMsg>();
  }

  const Settings& server() const { return server_; }

  std::string key;

 private:
  std::unique_ptr<msg::PlayerInfoResMsg> enter(const std::string& name, const json& account) {
    json game = post("gotogame", {{"name", name}, {"token", account.value("token", "")}, {"sid", "1"}});
    key = game.value("k", "");
    // The port stays as it was when the answer names none.
    server_.gamePort = game.value("port", server_.gamePort);
    return comeBack(name);
  }

  void receive(std::string_view bytes) {
    frames_.add(bytes);
    while (auto frame = frames_.next()) {
      auto message = decode(frame->id, frame->body);
      // The server says where the count begins. It is taken over on arrival and not when a test
      // hears the message, so a request sent in between already carries the right number.
      if (auto* player = dynamic_cast<msg::PlayerInfoResMsg*>(message.get())) count_ = player->msgcheckcode();
      heard_.push_back(std::move(message));
    }
  }

  Settings server_;
  TcpClient tcp_;
  FrameCutter frames_;
  int32_t count_ = 0;
  std::deque<std::unique_ptr<Message>> heard_;
};
