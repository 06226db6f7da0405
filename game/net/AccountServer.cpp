/*
 * Speaks with the login server over HTTP: registering, logging in, getting the way to a game
 * server, and sending questions to the keepers. Each function fills a form and hands it to
 * askServer() with a reader for its kind of answer. Whatever comes back ends as an AccountReply,
 * so callers look at code and failure and need not catch JSON errors.
 */
#include "game/net/AccountServer.h"

#include <nlohmann/json.hpp>

#include "engine/platform/Log.h"
#include "engine/platform/Network.h"
#include "engine/platform/Time.h"
#include "game/core/Language.h"
#include "game/core/TessarConfig.h"
#include "proto/Md5.h"
#include "proto/Support.h"

using nlohmann::json;

namespace {

constexpr int NO_ANSWER = -1;
using Form = std::map<std::string, std::string>;

// A text of its own for the code if the language table has one, else the general text with the
// number in it.
std::string failureOf(int code) {
  const std::string known = lang("login_error_" + std::to_string(code));
  return known.empty() ? lang("login_error", {{"code", code}}) : known;
}

// Good is what read makes of the JSON. It is called only for LoginCode::Good, and done is called
// for a bad answer too.
template <class Good>
void askServer(const Owner& owner, const std::string& action, const Form& form,
               std::function<Good(const json&)> read, std::function<void(const AccountReply<Good>&)> done) {
  std::string address = tessarConfig().loginServer + "/" + action + ".mtomobile";
  trace("asks the login server: " + action);
  httpPost(owner, address, form, [read, done](const HttpAnswer& answer) {
    AccountReply<Good> reply;
    try {
      // A failed request is turned into an answer with NO_ANSWER as its code, so that it takes the
      // same path as a refusal.
      json data = answer.good() ? json::parse(answer.body) : json{{"code", NO_ANSWER}};
      reply.code = data.at("code");
      if (reply.code == LoginCode::Good) reply.good = read(data);
    } catch (const json::exception&) {
      // Reached when the body is no JSON, has no code, or lacks a field that read insists on. An
      // answer that says Good but can't be read therefore counts as none, and reply.good keeps its
      // default.
      reply.code = NO_ANSWER;
    }
    if (reply.code != LoginCode::Good) reply.failure = failureOf(reply.code);
    if (reply.code == NO_ANSWER) trace("no answer from the login server: " + answer.failure);
    done(reply);
  });
}

// Fields read by at() must be there, or the whole login fails as NO_ANSWER. Those read by value()
// may be missing: last is then 0.
LoggedIn readAccount(const json& data) {
  LoggedIn account{data.at("user").at("name"), data.at("token"), {}, data.value("last", 0)};
  account.pf = textIn(data.at("user"), "pf");
  account.platform = data.value("platform", Json());
  for (const json& server : data.at("servers"))
    account.servers.push_back({server.at("sid"), server.at("name"), server.at("state")});
  return account;
}

}  // namespace

void registerAccount(const Owner& owner, const std::string& name, const std::string& password,
                     LoginDone done) {
  // The same text goes into the form as t and into the hash k, so it is made once; two readings of
  // the clock could differ.
  std::string now = std::to_string(wallClock());
  askServer<LoggedIn>(owner, "user!register",
                      {{"name", name},
                       {"password", password},
                       {"t", now},
                       {"k", md5(name + now + tessarConfig().signingSalt)}},
                      readAccount, std::move(done));
}

void logInAccount(const Owner& owner, const std::string& name, const std::string& password, LoginDone done) {
  askServer<LoggedIn>(owner, "user!login", {{"name", name}, {"password", password}}, readAccount,
                      std::move(done));
}

void logInDevice(const Owner& owner, const std::string& name, const std::string& token, LoginDone done) {
  askServer<LoggedIn>(owner, "user!login", {{"name", name}, {"token", token}}, readAccount, std::move(done));
}

void goToGame(const Owner& owner, const LoggedIn& account, int sid,
              std::function<void(const AccountReply<Ticket>&)> done) {
  // pf and platform are copied into the reader, since the answer comes later and account is only a
  // reference. They go from the login into the ticket, as this answer isn't read for them.
  auto read = [pf = account.pf, platform = account.platform](const json& data) {
    Ticket ticket;
    ticket.accountPf = pf;
    ticket.platform = platform;
    ticket.host = data.at("host");
    ticket.port = data.at("port");
    ticket.loginName = data.at("userName");
    ticket.appCustom = data.at("k");
    // Follows from the platform this build is set to, not from the answer.
    ticket.gateway = tessarConfig().platform == "mine" || tessarConfig().platform == "kiv";
    return ticket;
  };
  askServer<Ticket>(owner, "user!gotogame",
                    {{"name", account.name}, {"token", account.token}, {"sid", std::to_string(sid)}}, read,
                    std::move(done));
}

void askKeepers(const Owner& owner, std::map<std::string, std::string> question,
                std::function<void(const AccountReply<int64_t>&)> done) {
  // Has to be in the question before it is signed.
  question["pf"] = ticket().accountPf;
  // The right side is worked out first, so the signed fields include pf but not yet k itself.
  question["k"] = signatureOf(question, tessarConfig().signingSalt);
  // The default is an int64_t on purpose: value() returns the type of its default, and a plain 0
  // would cut the time down to an int. Without next_time the result is 0.
  askServer<int64_t>(
      owner, "support!commit", question, [](const json& data) { return data.value("next_time", int64_t{0}); },
      std::move(done));
}
