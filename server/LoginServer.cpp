/*
 * Serves three HTTP requests, register, login and gotogame, and answers each in JSON with a code.
 * The constructor sets up the routes, binds the port and only then starts the thread that listens;
 * requests run on a pool beside it. Register and login lead to a token, which gotogame hands in
 * for a key and the address of the game. The handlers share one Accounts by reference, so it has
 * to outlive the server.
 */
#include "server/LoginServer.h"

#include <functional>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "proto/Account.h"
#include "proto/Md5.h"

using nlohmann::json;

namespace {

constexpr int SERVER = 1;  // the one game server there is
constexpr size_t AT_ONCE = 16;

using Form = std::function<std::string(const char* field)>;

// Text without a number gives 0, which is not SERVER, so gotogame refuses it.
int number(const std::string& text) { return std::atoi(text.c_str()); }

// The library's own choice would let a second server take some of the players.
void shareNoPort(socket_t socket) {
  int yes = 1;
  setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
}

json welcome(const Account& account, const std::string& token) {
  json server = {{"sid", SERVER}, {"name", "桃园结义"}, {"state", ServerState::Smooth}};
  return {{"token", token},
          {"user", {{"name", account.name}, {"pf", ""}}},
          {"servers", json::array({server})},
          {"last", account.last}};
}

}  // namespace

LoginServer::LoginServer(Accounts& accounts, const Settings& settings) {
  // Wraps a function into a handler: its JSON gets the code Good, while a LoginRefused thrown
  // anywhere in it replaces the whole answer by its own code.
  auto answer = [&](const std::string& action, std::function<json(const Form&)> function) {
    auto handler = [function = std::move(function)](const httplib::Request& request,
                                                    httplib::Response& response) {
      json answer;
      try {
        answer = function([&](const char* field) { return request.get_param_value(field); });
        answer["code"] = LoginCode::Good;
      } catch (const LoginRefused& refused) {
        answer = {{"code", refused.code}};
      }
      response.set_content(answer.dump(), "application/json; charset=utf-8");
    };
    http_.Post("/" + settings.model + "/user!" + action + "\\.mtomobile", handler);
  };

  answer("register", [&accounts, salt = settings.salt](const Form& form) {
    std::string name = form("name");
    if (form("k") != md5(name + form("t") + salt)) throw LoginRefused{LoginCode::BadSignature};
    std::string token = accounts.enroll(name, form("password"));
    return welcome(accounts.check(name, token), token);
  });
  answer("login", [&accounts](const Form& form) {
    std::string name = form("name"), token = form("token");
    // A token that came along goes straight to check(); the password is read only without one.
    if (token.empty()) token = accounts.logIn(name, form("password"));
    return welcome(accounts.check(name, token), token);
  });
  // The settings are copied, since this handler runs when the constructor's argument may be gone.
  answer("gotogame", [&accounts, settings](const Form& form) {
    if (number(form("sid")) != SERVER) throw LoginRefused{LoginCode::NoSuchServer};
    std::string name = form("name"), key = accounts.openGame(name, form("token"), SERVER);
    int port = settings.gatewayPort ? settings.gatewayPort : settings.gamePort;
    return json{{"userName", name}, {"host", settings.address}, {"port", port}, {"k", key}};
  });

  http_.set_socket_options(shareNoPort);
  http_.new_task_queue = [] { return new httplib::ThreadPool(AT_ONCE); };
  http_.set_keep_alive_max_count(1);  // a client that stays would keep its thread
  http_.set_keep_alive_timeout(2);    // seconds, for the first word
  http_.set_read_timeout(2);
  http_.set_payload_max_length(8192);
  port_ = settings.loginPort;
  // Port 0 takes any free one. Failure of either way ends as -1, and the throw comes before there
  // is a thread to join.
  if (port_ == 0)
    port_ = http_.bind_to_any_port(settings.address);
  else if (!http_.bind_to_port(settings.address, port_))
    port_ = -1;
  if (port_ < 0)
    throw std::runtime_error("the login port " + std::to_string(settings.loginPort) + " is taken");
  thread_ = std::thread([this] { http_.listen_after_bind(); });
}

LoginServer::~LoginServer() {
  while (!http_.is_running()) std::this_thread::yield();  // stopping earlier would be forgotten
  http_.stop();
  thread_.join();
}
