/*
 * Answers the web requests of the login. serve reads one form from a connection and either answers
 * at once or leaves that to one of the password queues, which then writes to the socket itself.
 * Both ways lead through answer, which sends a picture or calls the handler that the constructor
 * has put into answers_ for the path. After the constructor that map is only read, so the threads
 * share it without a lock.
 */
#include "server/login/LoginServer.h"

#include <nlohmann/json.hpp>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "engine/platform/Time.h"
#include "proto/Account.h"
#include "proto/Md5.h"
#include "server/Port.h"

using asio::ip::tcp;
using nlohmann::json;

namespace {

constexpr int SERVER = 1;  // the one game server there is
constexpr size_t THREADS = 4;

// As many as there are players may come through one proxy, though not all at once.
constexpr int ACCOUNTS_AT_ONCE = 50;
// Together with the line above: 50 registrations at once from one address, then one more for every
// 5 seconds that pass.
constexpr int64_t ACCOUNTS_PAUSE = 5 * SECOND;

json welcome(const Account& account, const std::string& token) {
  json server = {{"sid", SERVER}, {"name", "桃园结义"}, {"state", ServerState::Smooth}};
  return {{"token", token},
          {"user", {{"name", account.name}, {"pf", ""}}},
          {"servers", json::array({server})},
          {"last", account.last}};
}

std::string said(const json& content) { return webAnswer("application/json; charset=utf-8", content.dump()); }

}  // namespace

LoginServer::LoginServer(Accounts& accounts, Newcomers& newcomers, const Settings& settings)
    : newcomers_(newcomers),
      newAccounts_(ACCOUNTS_AT_ONCE, ACCOUNTS_PAUSE),
      questions_(settings.folder / "questions.jsonl", settings.salt, accounts),
      threads_(THREADS),
      port_(openPort(threads_.get_executor(), settings.address, settings.loginPort)) {
  // Gives the place in answers_ for a name and creates it, for the assignments below.
  auto action = [&](const std::string& name) -> auto& {
    return answers_["/" + settings.model + "/user!" + name + ".mtomobile"];
  };
  action("register") = [this, &accounts, salt = settings.salt](Form& form, const std::string& address) {
    // The signature comes before the pace, so a request with a bad one uses up nothing of what its
    // address may do.
    if (form["k"] != md5(form["name"] + form["t"] + salt)) throw LoginRefused{LoginCode::BadSignature};
    if (!newAccounts_.allows(address)) throw LoginRefused{LoginCode::TooManyAccounts};
    std::string token = accounts.enroll(form["name"], form["password"], address);
    return welcome(accounts.check(form["name"], token), token);
  };
  action("login") = [&accounts](Form& form, const std::string& address) {
    std::string token = form["token"];
    // With a token no password is tried. queueFor makes the same distinction, and the two must
    // agree, or slow work would land on the threads that serve connections.
    if (token.empty()) token = accounts.logIn(form["name"], form["password"], address);
    return welcome(accounts.check(form["name"], token), token);
  };
  // The settings are copied, since the handler outlives the constructor's argument; the accounts
  // are referred to and must outlive this server.
  action("gotogame") = [&accounts, settings](Form& form, auto&) {
    if (form["sid"] != std::to_string(SERVER)) throw LoginRefused{LoginCode::NoSuchServer};
    std::string key = accounts.openGame(form["name"], form["token"], SERVER);
    // A gateway port of 0 means that players connect to the game server directly.
    int port = settings.gatewayPort ? settings.gatewayPort : settings.gamePort;
    return json{{"userName", form["name"]}, {"host", settings.address}, {"port", port}, {"k", key}};
  };
  answers_["/" + settings.model + "/support!commit.mtomobile"] = [this](Form& form,
                                                                        const std::string& address) {
    return json{{"next_time", questions_.take(form, address)}};
  };

  auto take = [this](tcp::socket client) {
    auto kept = std::make_shared<tcp::socket>(std::move(client));
    // A strand for each connection, so its steps don't overlap although several threads run them.
    asio::co_spawn(asio::make_strand(threads_), serve(kept), asio::detached);
  };
  // Last, when the handlers are in place: from here on other threads may call them.
  asio::co_spawn(threads_, acceptAll(port_, newcomers_, take), asio::detached);
}

LoginServer::~LoginServer() {
  // The threads must have ended before the members go, since serve uses the queues, and those are
  // destroyed ahead of the pool.
  threads_.stop();
  threads_.join();
}

asio::awaitable<void> LoginServer::serve(std::shared_ptr<tcp::socket> client) try {
  const auto isNewcomer = newcomers_.add(client);
  FormPost post = co_await readFormPost(*client);
  const std::string address = client->remote_endpoint().address().to_string();
  std::string text;
  if (PasswordQueue* queue = queueFor(post)) {
    // The task shares the socket and has its own copies, because this coroutine ends as soon as
    // the task is queued. Writing may block there: it is the queue's thread. Whoever has hung up
    // while waiting costs no password.
    const auto task = [this, client, post, address] {
      if (!hasHungUp(*client)) asio::write(*client, asio::buffer(answer(post, address)));
    };
    // A full queue is answered right away instead of letting the client wait.
    if (queue->add(address, task)) co_return;
    text = said({{"code", LoginCode::OutOfOrder}});
  } else {
    text = answer(std::move(post), address);
  }
  co_await asio::async_write(*client, asio::buffer(text), asio::use_awaitable);
} catch (const std::exception& end) {
  trace(std::string("nothing for the login server: ") + end.what());
}

// None for whoever is answered at once.
PasswordQueue* LoginServer::queueFor(const FormPost& post) {
  if (post.path.ends_with("/user!register.mtomobile")) return &registrations_;
  if (post.path.ends_with("/user!gotogame.mtomobile")) return &entries_;
  const auto token = post.form.find("token");
  const bool hasToken = token != post.form.end() && !token->second.empty();
  return post.path.ends_with("/user!login.mtomobile") && !hasToken ? &logins_ : nullptr;
}

std::string LoginServer::answer(FormPost post, const std::string& address) const {
  // Only paths from the list reach the disk; the file's name is the path without its first slash.
  // The form was taken by value because handlers add missing fields to it when they look for them.
  if (!pictures_.contains(post.path)) return said(answer(post.path, post.form, address));
  const auto picture = readFile(post.path.substr(1));
  if (!picture) throw std::runtime_error("nobody has painted " + post.path);
  return webAnswer("image/png", *picture);
}

json LoginServer::answer(const std::string& path, Form& form, const std::string& address) const try {
  // An unknown path throws something other than LoginRefused, so it gets no code; in serve it is
  // traced and the connection closes without an answer.
  json answer = answers_.at(path)(form, address);
  answer["code"] = LoginCode::Good;
  return answer;
} catch (const LoginRefused& refused) {
  return {{"code", refused.code}};
}
