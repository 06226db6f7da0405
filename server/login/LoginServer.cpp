#include "server/login/LoginServer.h"

#include <nlohmann/json.hpp>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "proto/Account.h"
#include "proto/Md5.h"
#include "server/Port.h"

using asio::ip::tcp;
using nlohmann::json;
using namespace std::chrono_literals;

namespace {

constexpr int SERVER = 1;      // the one game server there is
constexpr size_t THREADS = 4;  // each password takes one of them a tenth of a second
constexpr auto PATIENCE = 5s;  // for everything that a client has to say

json welcome(const Account& account, const std::string& token) {
  json server = {{"sid", SERVER}, {"name", "桃园结义"}, {"state", ServerState::Smooth}};
  return {{"token", token},
          {"user", {{"name", account.name}, {"pf", ""}}},
          {"servers", json::array({server})},
          {"last", account.last}};
}

}  // namespace

LoginServer::LoginServer(Accounts& accounts, const Settings& settings)
    : questions_(settings.folder / "questions.jsonl", settings.salt),
      threads_(THREADS),
      port_(openPort(threads_.get_executor(), settings.address, settings.loginPort)) {
  auto action = [&](const std::string& name) -> auto& {
    return answers_["/" + settings.model + "/user!" + name + ".mtomobile"];
  };
  action("register") = [&accounts, salt = settings.salt](Form& form, auto&) {
    if (form["k"] != md5(form["name"] + form["t"] + salt)) throw LoginRefused{LoginCode::BadSignature};
    std::string token = accounts.enroll(form["name"], form["password"]);
    return welcome(accounts.check(form["name"], token), token);
  };
  action("login") = [&accounts](Form& form, const std::string& address) {
    std::string token = form["token"];
    if (token.empty()) token = accounts.logIn(form["name"], form["password"], address);
    return welcome(accounts.check(form["name"], token), token);
  };
  action("gotogame") = [&accounts, settings](Form& form, auto&) {
    if (form["sid"] != std::to_string(SERVER)) throw LoginRefused{LoginCode::NoSuchServer};
    std::string key = accounts.openGame(form["name"], form["token"], SERVER);
    int port = settings.gatewayPort ? settings.gatewayPort : settings.gamePort;
    return json{{"userName", form["name"]}, {"host", settings.address}, {"port", port}, {"k", key}};
  };
  answers_["/" + settings.model + "/support!commit.mtomobile"] = [this](Form& form, auto&) {
    return json{{"next_time", questions_.take(form)}};
  };

  auto take = [this](tcp::socket client) {
    auto kept = std::make_shared<tcp::socket>(std::move(client));
    asio::co_spawn(asio::make_strand(threads_), serve(kept), asio::detached);
  };
  asio::co_spawn(threads_, acceptAll(port_, take), asio::detached);
}

LoginServer::~LoginServer() {
  threads_.stop();
  threads_.join();
}

asio::awaitable<void> LoginServer::serve(std::shared_ptr<tcp::socket> client) try {
  asio::steady_timer patience(co_await asio::this_coro::executor, PATIENCE);
  patience.async_wait([client](auto cancelled) {
    asio::error_code unimportant;
    if (!cancelled) client->close(unimportant);
  });
  FormPost post = co_await readFormPost(*client);
  const std::string address = client->remote_endpoint().address().to_string();
  const std::string text = answer(std::move(post), address);
  co_await asio::async_write(*client, asio::buffer(text), asio::use_awaitable);
} catch (const std::exception& end) {
  trace(std::string("nothing for the login server: ") + end.what());
}

std::string LoginServer::answer(FormPost post, const std::string& address) const {
  if (!pictures_.contains(post.path))
    return webAnswer("application/json; charset=utf-8", answer(post.path, post.form, address).dump());
  const auto picture = readFile(post.path.substr(1));
  if (!picture) throw std::runtime_error("nobody has painted " + post.path);
  return webAnswer("image/png", *picture);
}

json LoginServer::answer(const std::string& path, Form& form, const std::string& address) const try {
  json answer = answers_.at(path)(form, address);
  answer["code"] = LoginCode::Good;
  return answer;
} catch (const LoginRefused& refused) {
  return {{"code", refused.code}};
}
