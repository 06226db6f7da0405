/*
 * Keeps the connection to the game server and takes messages both ways. It goes from Offline to
 * LoggingIn when TCP connects, and to Playing when the player's data arrive; send() lets through
 * only what fits the state. Outgoing messages are numbered, encoded and packed into frames;
 * incoming bytes are cut into frames, decoded, handled, and then passed to Questions, which
 * matches answers to what was asked. Every way of losing the connection ends in closed(), which
 * stops the countdowns and emits ConnectionLost.
 */
#include "game/net/GameSocket.h"

#include "engine/platform/Log.h"
#include "game/core/Countdowns.h"
#include "game/net/Handles.h"
#include "game/net/Login.h"
#include "game/net/Notes.h"
#include "game/net/Questions.h"
#include "proto/Codec.h"

namespace {

constexpr auto LOGIN_ANSWER = "loginAnswer", ANY_WORD = "anyWord";
constexpr int PATIENCE = 200;         // ticks: 20 seconds
constexpr int LONGEST_SILENCE = 600;  // not every server pings often
constexpr int SILENCE_OF_OURS = 120;  // which pings every ten seconds

std::string timeStamp() {
  const LocalTime now = localTime(wallClock());
  return "[" + std::to_string(now.hour) + ":" + std::to_string(now.minute) + ":" +
         std::to_string(now.second) + "]";
}

std::string nameOf(const Message& message) { return message.GetDescriptor()->full_name(); }

void traceSent(const Message& message) {
  if (const auto* request = dynamic_cast<const msg::IntReqMsg*>(&message))
    trace("send发送数据:IntReqMsg(msgType:" + timeStamp() + ":  " + std::to_string(request->msgtype()) + ")");
  else
    trace("send发送数据:" + timeStamp() + ":  " + nameOf(message));
}

void traceReceived(int id, const Message* message) {
  trace("receive收到数据：" + timeStamp() + ":  " + (message ? nameOf(*message) : "null") +
        " type:" + std::to_string(id));
}

// What may go out before the player's data are there: the login itself, and pings.
bool belongsToLogin(const Message& message) {
  return dynamic_cast<const msg::UserLoginReqMsg*>(&message) ||
         dynamic_cast<const msg::PingReqMsg*>(&message);
}

}  // namespace

GameSocket::GameSocket() {
  tcp_.onConnected = [this] { opened(); };
  tcp_.onReceived = [this](std::string_view bytes) { receive(bytes); };
  tcp_.onClosed = [this] {
    trace("socket连接关闭..................." + address_);
    closed();
  };
  tcp_.onFailed = [this](const std::string& why) {
    trace("Net Error:" + why);
    closed();
  };
}

void GameSocket::connect(const std::string& host, uint16_t port) {
  // So a second call can't disturb a running connection; to change servers the old one has to be
  // given up first.
  if (tcp_.connected()) return;
  address_ = host + "==" + std::to_string(port);
  tcp_.connect(host, port);
}

void GameSocket::opened() {
  trace("socket连接成功...................");
  // Half a frame left from an earlier connection would garble the first one of this.
  frames_.clear();
  sent_ = 0;
  // Set before Connected is emitted, or send() would refuse the login that a listener sends in
  // answer to it.
  state_ = State::LoggingIn;
  startCountdown(*this, LOGIN_ANSWER, PATIENCE, [this] { lose("the server does not answer the login"); });
  emit(Connected{});
}

void GameSocket::closed(ConnectionLost lost) {
  // Otherwise a countdown of this connection could run out later and give up the next one.
  dropCountdown(LOGIN_ANSWER);
  dropCountdown(ANY_WORD);
  state_ = State::Offline;
  emit(lost);
}

void GameSocket::lose(const std::string& why, ConnectionLost lost) {
  trace("Net Error:" + why);
  tcp_.close();
  frames_.clear();
  closed(lost);
}

// The server's check code becomes the number to count on from: after a code of 500 the next
// message is checked as 501. Until then the login's own frames count from 0.
void GameSocket::letIn(const msg::PlayerInfoResMsg& player) {
  dropCountdown(LOGIN_ANSWER);
  sent_ = player.msgcheckcode();
  namesAnswered_ = player.namesanswered();
  state_ = State::Playing;
}

bool GameSocket::send(const Message& message) {
  const bool open = state_ == State::Playing || (state_ == State::LoggingIn && belongsToLogin(message));
  // Traced even when it is refused below, so a line in the log doesn't prove that the message went
  // out.
  traceSent(message);
  if (!open) return false;
  const std::string body = encode(message);
  // The check value is made from the number this frame will have. sent_ rises only for frames that
  // go out, so a refused message leaves no gap in the count.
  std::string frame = pack({checkValue(sent_ + 1, body), idOf(message), body});
  ++sent_;
  // Pings use up a number as well but are left out of latest_, which stands for the last real
  // message.
  if (!dynamic_cast<const msg::PingReqMsg*>(&message)) latest_ = static_cast<int32_t>(sent_);
  tcp_.send(std::move(frame));
  return true;
}

void GameSocket::sendUnframed(std::string greeting) { tcp_.send(std::move(greeting)); }

void GameSocket::expectWord() {
  // At ten ticks a second this allows 12 seconds for a server that names what it answers, and 60
  // for others.
  startCountdown(*this, ANY_WORD, namesAnswered_ ? SILENCE_OF_OURS : LONGEST_SILENCE,
                 [this] { lose("the server has fallen silent"); });
}

void GameSocket::receive(std::string_view bytes) {
  // Any bytes will do as a sign of life, even a part of a frame.
  dropCountdown(ANY_WORD);
  frames_.add(bytes);
  try {
    while (const auto frame = frames_.next()) guarded("message", [&] { take(*frame); });
  } catch (const std::exception& unreadable) {
    // Once the stream can't be cut into frames there is no telling where the next one begins, so
    // the connection is given up.
    lose(unreadable.what());
  }
}

void GameSocket::take(const Frame& frame) {
  const auto message = decode(frame.id, frame.body);
  traceReceived(frame.id, message.get());
  int32_t answered = 0;
  if (const auto* player = dynamic_cast<const msg::PlayerInfoResMsg*>(message.get())) {
    // The state is Playing before LetIn is emitted, so listeners can send at once. answered stays
    // 0 here, as the player's data are not matched to a question.
    letIn(*player);
    emit(LetIn{player->userid()});
  } else {
    // Before it does anything: who asks the next question because of it doesn't have his answer yet.
    answered = namesAnswered_ ? frame.check : model<Questions>().whichIsAnsweredBy(message.get());
  }
  if (answered) readUntil(answered);
  if (message) guarded("message", [&] { handle(*message); });
  // Comes after the handlers, so whoever waits for this answer finds the models already up to
  // date. It is told of a message that could not be decoded too, as null.
  model<Questions>().hear(message.get(), answered);
}

bool send(const Message& message) { return model<GameSocket>().send(message); }

bool hasOurRules() { return model<GameSocket>().namesAnswered(); }

msg::IntReqMsg request(int ask, const std::vector<int>& params, const std::vector<std::string>& texts) {
  msg::IntReqMsg request;
  request.set_msgtype(ask);
  // Add() with two iterators appends the whole range; empty params add nothing.
  request.mutable_params()->Add(params.begin(), params.end());
  for (const std::string& text : texts) request.add_strparams(text);
  return request;
}
